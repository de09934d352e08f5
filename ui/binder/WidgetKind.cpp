#include "ui/binder/WidgetKind.h"

#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

std::array<WidgetKind, WidgetKind::kCount>& WidgetKind::All() {
    static std::array<WidgetKind, kCount> all = [] {
        std::array<WidgetKind, kCount> kinds;
        kinds[btn_] = Of<ButtonEx>();
        kinds[txt_] = Of<Text>();
        kinds[sld_] = Of<Slider>();
        kinds[img_] = Of<Image>();
        kinds[tog_] = Of<Toggle>();
        kinds[inp_] = Of<InputField>();
        kinds[drop_] = Of<Dropdown>();
        kinds[btnLP_] = Of<LongPressButton>();
        kinds[rect_] = {&Transform::StaticType(), [](SceneObject& object) -> Component* {
                            return object.GetTransform().Rect() ? &object.GetTransform() : nullptr;
                        }};
        kinds[tog_group_] = Of<ToggleGroup>();
        kinds[empty_] = Of<Empty4Raycast>();
        kinds[rimg_] = Of<RawImage>();
        return kinds;
    }();
    return all;
}

} // namespace Orvan
