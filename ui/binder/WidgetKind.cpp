/*
 * Holds the table by which the binder turns a declared object into the widget of its kind. Each
 * entry gives the component type and a finder that returns null if the object is no such widget.
 * Most finders just look for the component; those for grids, page views and loop lists may also
 * add it, so finding can change the object.
 */
#include "ui/binder/WidgetKind.h"

#include "engine/ui/Dropdown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/ImageEx.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/lists/PivrowRect.h"
#include "ui/widgets/lists/ZindleScroller.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/ListSettings.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {
namespace {

// Objects with the settings of a list get the list itself.
Component* FindLoopRect(SceneObject& object) {
    // The settings decide: without them the object counts as no list, even if it has a
    // `PivrowRect`.
    const auto* settings = object.GetComponent<WrapPrefabSize>();
    if (!settings) return nullptr;
    // A list that exists is returned as it is. The settings below are applied once, when the list
    // is added, so finding it again doesn't undo later changes.
    if (auto* known = object.GetComponent<PivrowRect>()) return known;
    const bool isVertical = settings->scrollType == WrapPrefabSize::eScrollType::Verticle;
    PivrowRect* list = isVertical ? static_cast<PivrowRect*>(object.AddComponent<PivrowVerticalRect>())
                                  : object.AddComponent<PivrowHorizontalRect>();
    // Without centring, the new list keeps the movement type that it starts with.
    if (settings->IsCenter) list->movementType = MovementType::Center;
    list->reverseDirection = settings->IsReversDirection;
    // Exactly one of the two directions is on.
    list->horizontal = !isVertical;
    list->vertical = isVertical;
    return list;
}

} // namespace

const std::vector<WidgetKind>& WidgetKind::All() {
    static const std::vector<WidgetKind> all = [] {
        // One slot per enum entry, reached by number: with 17 kinds, `btn_` is 0 and `zindle_scv_`
        // is 16. The lines below may stand in any order, but a new kind needs one, or its finder
        // stays null.
        std::vector<WidgetKind> kinds(EnumOf<eUIWidgetName>().Entries().size());
        kinds[btn_] = Of<ButtonEx>();
        // An `InlineText` is preferred to the plain `Text` of the same name.
        kinds[txt_] = {&Text::StaticType(), &Has<Text>, &Has<InlineText>};
        kinds[sld_] = Of<Slider>();
        kinds[img_] = Of<Image>();
        kinds[tog_] = Of<Toggle>();
        kinds[inp_] = Of<InputField>();
        kinds[drop_] = Of<Dropdown>();
        kinds[btnLP_] = Of<LongPressButton>();
        // The widget is the transform itself, and just for objects that have a rectangle.
        kinds[rect_] = {&Transform::StaticType(), [](SceneObject& object) -> Component* {
                            return object.GetTransform().Rect() ? &object.GetTransform() : nullptr;
                        }};
        kinds[tog_group_] = Of<ToggleGroup>();
        kinds[empty_] = Of<Empty4Raycast>();
        kinds[rimg_] = Of<RawImage>();
        // Any declared object becomes a grid or a list of pages.
        kinds[grid_] = {&WrapContent::StaticType(), &HasOrGets<WrapContent>};
        kinds[pageView_] = {&PageView::StaticType(), &HasOrGets<PageView>};
        kinds[center_] = Of<WrapContentCenterChild>();
        kinds[loop_rect_] = {&PivrowRect::StaticType(), &FindLoopRect};
        kinds[zindle_scv_] = Of<ZindleScroller>();
        return kinds;
    }();
    return all;
}

} // namespace Orvan
