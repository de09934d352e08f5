#include "engine/ui/InputField.h"

#include "engine/device/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace Orvan {

ORVAN_DEFINE(InputField)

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

} // namespace Orvan
