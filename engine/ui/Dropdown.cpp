/*
 * Shows the chosen option in a caption and opens a list with one cloned button for each option. A
 * click on the dropdown opens or closes the list, a click on an item closes it and sets the value,
 * and a touch elsewhere only closes it. `mItems` doubles as the mark of an open list: it is filled
 * in `Show` and emptied in `Hide`.
 */
#include "engine/ui/Dropdown.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiScene.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

ORVAN_DEFINE(Dropdown)

void Dropdown::Describe(TypeInfo& type) {
    type.Field("captionText", &Dropdown::captionText)
        .Field("itemTemplate", &Dropdown::itemTemplate)
        .Field("list", &Dropdown::list)
        .Property("options", &Dropdown::Options, &Dropdown::SetOptions)
        .Property("value", &Dropdown::GetValue, &Dropdown::SetValue);
}

void Dropdown::SetOptions(std::vector<std::string> options) {
    mOptions = std::move(options);
    // Keeps the choice within the new options, or at 0 when there are none. Unlike `SetValue`,
    // this calls no listeners, even if the value changes.
    mValue = std::clamp(mValue, 0, std::max(0, static_cast<int>(mOptions.size()) - 1));
    ShowCaption();
}

void Dropdown::AddOption(const std::string& text) {
    mOptions.push_back(text);
    ShowCaption();
}

void Dropdown::SetValue(int index) {
    // The inner `max` keeps the upper end from falling to -1 without options, as `clamp` needs
    // ordered ends.
    const int inside = std::clamp(index, 0, std::max(0, static_cast<int>(mOptions.size()) - 1));
    if (inside == mValue) return;
    mValue = inside;
    ShowCaption();
    onValueChanged(mValue);
}

void Dropdown::ShowCaption() {
    if (captionText) captionText->text = mOptions.empty() ? "" : mOptions[static_cast<std::size_t>(mValue)];
}

void Dropdown::Show() {
    if (!list || !itemTemplate || !mItems.empty() || mOptions.empty()) return;
    if (!list->GetComponent<Canvas>()) {
        auto* top = list->AddComponent<Canvas>();
        top->overrideSorting = true;
        top->sortingOrder = 30000; // above all views
        list->AddComponent<UiRaycaster>();
    }
    list->GetComponent<Canvas>()->isUncut = true; // the dropdown may stand in a list
    list->SetActive(true);
    Transform* place = itemTemplate->GetTransform().Parent();
    // Items go beside the template only if that place lies within the list and is switched on
    // itself; otherwise they go right under the list.
    if (!place || !place->IsBelow(list->GetTransform()) || !place->GetSceneObject().ActiveSelf())
        place = &list->GetTransform();
    for (std::size_t i = 0; i < mOptions.size(); ++i) {
        SceneObject* item = SceneObject::Clone(*itemTemplate, place);
        mItems.push_back(item);
        item->SetActive(true);
        if (Text* text = item->GetComponentInChildren<Text>()) text->text = mOptions[i];
        Button* button = item->GetComponent<Button>();
        if (!button) button = item->AddComponent<Button>();
        button->onClick += [self = Ref(this), index = static_cast<int>(i)] {
            if (!self) return;
            // Closed first, so listeners of the new value find the list shut. `index` is a copy,
            // as the loop's counter is gone by then.
            self->Hide();
            self->SetValue(index);
        };
    }
    KeepOnScreen();
}

// Moves the open list to where all options can be reached.
void Dropdown::KeepOnScreen() {
    Transform& rect = list->GetTransform();
    // Kept before the shift below, so `Hide` can put it back; otherwise shifts would add up from
    // one opening to the next.
    mListPlace = rect.AddRect().anchoredPosition;
    Layout::Rebuild(rect); // its size may come from the options
    const Camera* camera = list->GetComponent<Canvas>()->EventCamera();
    Vec2 low, high; // ends of the screen
    if (!rect.Parent() || !UiSpace::ToLocal(*rect.Parent(), {0, 0}, camera, low) ||
        !UiSpace::ToLocal(*rect.Parent(), {0, Screen::Size().y}, camera, high))
        return;
    const Rect own = UiSpace::Local(rect);
    const float bottom = rect.LocalPosition().y + own.y;
    // Without room below, it lies above the dropdown: a second tap on that must choose nothing.
    const float top = rect.Parent()->ToLocal(UiSpace::Corners(GetTransform())[1]).y;
    // With the screen from 0 to 1000, a list 300 high whose bottom is at -50, and `top` at 200,
    // `up` is 250 and the bottom lands at 200. If the screen ended at 400, the limit would be 150,
    // and the list would end at its upper edge. The limit can be negative, too, and then moves the
    // list down.
    const float up = bottom < low.y ? top - bottom : 0;
    rect.AddRect().anchoredPosition.y += std::min(up, high.y - own.height - bottom);
}

void Dropdown::Hide() {
    if (list && !mItems.empty()) list->GetTransform().AddRect().anchoredPosition = mListPlace;
    // `mItems` is empty before the first item is destroyed, so the list already counts as closed.
    for (const Ref<SceneObject>& item : std::exchange(mItems, {}))
        EngineObject::Destroy(item.get());
    if (list) list->SetActive(false);
}

void Dropdown::OnFrameUpdate() {
    if (mItems.empty()) return;
    for (const Finger& finger : Input::Fingers()) {
        if (finger.phase != Finger::Down) continue;
        const Graphic* touched = UiScene::At(finger.position);
        const auto isOn = [&](const Transform& part) {
            return touched && touched->GetTransform().IsBelow(part);
        };
        // A touch on the dropdown itself is left to `OnPointerClick`: closing here would let the
        // click that follows open the list again.
        if (!isOn(GetTransform()) && !(list && isOn(list->GetTransform()))) return Hide();
    }
}

void Dropdown::OnPointerClick(PointerData&) {
    if (!IsInteractable()) return;
    mItems.empty() ? Show() : Hide();
}

} // namespace Orvan
