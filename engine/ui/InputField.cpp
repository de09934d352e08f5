#include "engine/ui/InputField.h"

#include <algorithm>

#include "engine/device/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiScene.h"

namespace Orvan {

ORVAN_DEFINE(InputField, "Orvan.InputField")
ORVAN_DEFINE(Dropdown, "Orvan.Dropdown")

void InputField::Describe(TypeInfo& type) {
    type.Field("textComponent", &InputField::textComponent)
        .Field("placeholder", &InputField::placeholder)
        .Field("characterLimit", &InputField::characterLimit)
        .Property("text", &InputField::GetText, &InputField::SetText);
}

void InputField::SetText(const std::string& text) {
    std::string cut = text;
    if (std::u16string units = ToUtf16(text);
        characterLimit > 0 && units.size() > static_cast<std::size_t>(characterLimit)) {
        units.resize(static_cast<std::size_t>(characterLimit));
        if (units.back() >= 0xD800 && units.back() < 0xDC00) units.pop_back(); // half a character
        cut = ToUtf8(units);
    }
    if (cut == mText) return;
    mText = std::move(cut);
    ShowText();
    onValueChanged(std::string(mText));
}

void InputField::ShowText() {
    if (textComponent) textComponent->text = mText;
    if (placeholder) placeholder->SetEnabled(mText.empty());
}

void InputField::ShowCaret() {
    const EventSystem* system = EventSystem::Current();
    if (!textComponent || !system || system->Selected() != &GetSceneObject()) return;
    if (!mCaret) {
        mCaret = SceneObject::Create("caret", &textComponent->GetTransform());
        mCaret->AddComponent<Image>()->raycastTarget = false;
    }
    const auto size = static_cast<float>(textComponent->fontSize);
    Vec2 end;
    textComponent->Glyphs(&end);
    mCaret->GetTransform().AddRect().sizeDelta = {2, size};
    mCaret->GetTransform().SetLocalPosition({end.x + 2, end.y + size * 0.35f, 0});
    mCaret->GetComponent<Image>()->color = textComponent->color;
    mCaret->SetActive(true);
}

void InputField::OnDeselect() {
    if (mCaret) mCaret->SetActive(false);
    onEndEdit(std::string(mText));
}

void InputField::OnUpdateSelected() {
    if (!IsInteractable()) return;
    std::string text = mText;
    for (const char letter : Input::TypedText()) {
        if (letter == '\n') {
            SetText(text);
            if (EventSystem* system = EventSystem::Current()) system->Select(nullptr);
            return;
        }
        if (letter != '\b') {
            text += letter;
            continue;
        }
        while (!text.empty() && (static_cast<unsigned char>(text.back()) & 0xC0) == 0x80)
            text.pop_back(); // the later bytes of a character
        if (!text.empty()) text.pop_back();
    }
    SetText(text);
    ShowCaret();
}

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

void Dropdown::ClearOptions() {
    SetOptions({});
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
