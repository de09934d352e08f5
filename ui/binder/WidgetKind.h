#pragma once

#include <array>

#include "engine/SceneObject.h"

namespace Orvan {

// Kinds of the widgets that views declare. Object names begin with them by custom.
enum eUIWidgetName {
    btn_,
    txt_,
    sld_,
    img_,
    tog_,
    inp_,
    drop_,
    btnLP_,
    rect_,
    grid_,
    tog_group_,
    center_,
    empty_,
    loop_rect_,
    pageView_,
    rimg_,
    zindle_scv_
};

// How the binder finds the widget on an object that a view has declared.
struct WidgetKind {
    static constexpr std::size_t kCount = zindle_scv_ + 1; // the last one
    using Finder = Component* (*)(SceneObject& object);    // null when the object is no such widget

    const TypeInfo* type = nullptr;
    Finder find = nullptr;
    Finder findBetter = nullptr; // what it finds takes the place of the former's widgets of the same name

    template <class T> static Component* Has(SceneObject& object) { return object.GetComponent<T>(); }
    template <class T> static Component* HasOrGets(SceneObject& object) {
        Component* found = object.GetComponent<T>();
        return found ? found : object.AddComponent<T>();
    }
    template <class T> static WidgetKind Of() { return {&T::StaticType(), &Has<T>, nullptr}; }

    static const std::array<WidgetKind, kCount>& All();
};

} // namespace Orvan
