#include "engine/ui/Dropdown.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiScene.h"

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
    mValue = std::clamp(mValue, 0, std::max(0, static_cast<int>(mOptions.size()) - 1));
    ShowCaption();
}

void Dropdown::AddOption(const std::string& text) {
    mOptions.push_back(text);
    ShowCaption();
}

void Dropdown::SetValue(int index) {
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
    if (!list || !itemTemplate || !mItems.empty()) return;
    if (!list->GetComponent<Canvas>()) {
        auto* top = list->AddComponent<Canvas>();
        top->overrideSorting = true;
        top->sortingOrder = 30000; // above all views
        list->AddComponent<UiRaycaster>();
    }
    list->SetActive(true);
    for (std::size_t i = 0; i < mOptions.size(); ++i) {
        SceneObject* item = SceneObject::Clone(*itemTemplate, &list->GetTransform());
        mItems.push_back(item);
        item->SetActive(true);
        if (Text* text = item->GetComponentInChildren<Text>()) text->text = mOptions[i];
        Button* button = item->GetComponent<Button>();
        if (!button) button = item->AddComponent<Button>();
        button->onClick += [self = Ref(this), index = static_cast<int>(i)] {
            if (!self) return;
            self->Hide();
            self->SetValue(index);
        };
    }
}

void Dropdown::Hide() {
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
        if (!isOn(GetTransform()) && !(list && isOn(list->GetTransform()))) return Hide();
    }
}

void Dropdown::OnPointerClick(PointerData&) {
    if (!IsInteractable()) return;
    mItems.empty() ? Show() : Hide();
}

} // namespace Orvan
