#include "ui/widgets/text/TypewriterEffect.h"

#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(TypewriterEffect, "Orvan.TypewriterEffect")
ORVAN_DEFINE(PrintTextAnimation, "Orvan.PrintTextAnimation")
ORVAN_DEFINE(TextAnimEvent, "Orvan.TextAnimEvent")

namespace {

constexpr std::u16string_view MARK_START = u"<color", MARK_END = u"</color>";

// The text of the component's object; throws `NullReference` when there is none.
Text& TextOf(const Component& component) {
    return *Ref(component.GetComponent<Text>());
}

// Without the first half of a character that takes two units.
std::string FirstOf(std::u16string_view units, std::size_t count) {
    if (count > 0 && count < units.size() && (units[count] & 0xFC00) == 0xDC00) --count;
    return ToUtf8(units.substr(0, count));
}

} // namespace

void TypewriterEffect::Describe(TypeInfo& type) {
    type.Field("charsPerSecond", &TypewriterEffect::charsPerSecond)
        .Field("words", &TypewriterEffect::words)
        .Field("IsAutoPlay", &TypewriterEffect::IsAutoPlay);
}

void TypewriterEffect::OnObjectEnabled() {
    if (IsAutoPlay) PlayEffect(std::string(words));
}

void TypewriterEffect::PlayEffect(const std::string& txt) {
    TextOf(*this).text.clear();
    words = txt;
    mUnits = ToUtf16(txt);
    timer = 0;
    currentPos = 0;
    isActive = true;
    FindSpan(0);
}

void TypewriterEffect::FindSpan(std::size_t from) {
    const std::size_t begin = mUnits.find(MARK_START, from), end = mUnits.find(MARK_END, from);
    mStart = begin == std::u16string::npos ? 0 : begin + 1;
    // The last character is left for the next step.
    mEnd = std::min(mUnits.size() - 1, end == std::u16string::npos ? from + 7 : end + MARK_END.size());
}

void TypewriterEffect::OnFrameUpdate() {
    if (!isActive) return;
    timer += EngineTime::DeltaTime();
    if (timer < charsPerSecond) return;
    timer = 0;
    ++currentPos;
    if (currentPos == mStart) {
        currentPos = std::max(currentPos, mEnd);
        FindSpan(currentPos + 1);
    }
    if (currentPos >= mUnits.size()) return OnFinish();
    TextOf(*this).text = FirstOf(mUnits, currentPos);
}

void TypewriterEffect::OnFinish() {
    isActive = false;
    timer = 0;
    currentPos = 0;
    TextOf(*this).text = words;
    const Ref self = this;
    OnFinishCall();
    if (!self || !CallbackLua) return;
    const ScriptFunction call = CallbackLua; // it may end this object
    call();
}

void PrintTextAnimation::Rest() {
    text = GetComponent<Text>();
    thisTime = 0;
    oriText = std::exchange(text->text, {});
}

void PrintTextAnimation::OnFrameUpdate() {
    if (text->text == oriText) return;
    thisTime += EngineTime::DeltaTime() / StepTime;
    text->text = FirstOf(ToUtf16(oriText), static_cast<std::size_t>(std::max(FloorToInt(thisTime), 0)));
}

void PrintTextAnimation::OnObjectDisabled() {
    if (text) text->text = oriText;
}

void TextAnimEvent::SetAliment(TextAnchor anchor) {
    TextOf(*this).alignment = anchor;
}

} // namespace Orvan
