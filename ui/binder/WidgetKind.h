#pragma once

#include "base/Enum.h"
#include "engine/SceneObject.h"

namespace Orvan {

// Like `ORVAN_KEYS`, but without a scope: `btn_` is written all over the UI. Debian 12's clang-tidy can't read
// `using enum` for them.
#define ORVAN_WIDGET_KINDS(Name, ...)                                                                        \
    enum Name : int { __VA_ARGS__ };                                                                         \
    ORVAN_ENUM_INFO(Name, __VA_ARGS__)

// Kinds of the widgets that views declare. The names of their objects begin with them by custom. Scripts have
// them as `Orvan.WidgetKind.btn` and so on, and older ones by number: a new kind comes last.
ORVAN_WIDGET_KINDS(eUIWidgetName, btn_, txt_, sld_, img_, tog_, inp_, drop_, btnLP_, rect_, grid_, tog_group_,
                   center_, empty_, loop_rect_, pageView_, rimg_, zindle_scv_)

#undef ORVAN_WIDGET_KINDS

// How the binder finds the widget on an object that a view has declared.
struct WidgetKind {
    using Finder = Component* (*)(SceneObject& object); // null when the object is no such widget

    const TypeInfo* type = nullptr;
    Finder find = nullptr;
    Finder findBetter = nullptr; // what it finds takes the place of the former's widgets of the same name

    template <class T> static Component* Has(SceneObject& object) { return object.GetComponent<T>(); }
    template <class T> static Component* HasOrGets(SceneObject& object) {
        Component* found = object.GetComponent<T>();
        return found ? found : object.AddComponent<T>();
    }
    template <class T> static WidgetKind Of() { return {&T::StaticType(), &Has<T>, nullptr}; }

    static const std::vector<WidgetKind>& All(); // by their numbers
};

} // namespace Orvan
