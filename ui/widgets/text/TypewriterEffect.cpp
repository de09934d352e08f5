/*
 * Shows texts bit by bit in two ways that share `FirstOf`, which cuts a text without breaking tags
 * or characters. `TypewriterEffect` is started by `PlayEffect`, moves `currentPos` on by steps,
 * jumps over coloured spans found by `FindSpan`, and ends in `OnFinish`. `PrintTextAnimation`
 * works out its count from the time since `Rest`. Both remember in `mShown` what they have put
 * into the text, and take a difference from it as a sign that someone else has set another text.
 */
#include "ui/widgets/text/TypewriterEffect.h"

#include <algorithm>

#include "engine/EngineTime.h"
#include "ui/controls/GrayMgr.h"

namespace Orvan {

ORVAN_DEFINE(TypewriterEffect)
ORVAN_DEFINE(PrintTextAnimation)
ORVAN_DEFINE(TextAnimEvent)

namespace {

constexpr std::u16string_view MARK_START = u"<color", MARK_END = u"</color>";

// The text of the component's object; throws `NullReference` when there is none.
Text& TextOf(const Component& component) {
    return *Ref(component.GetComponent<Text>());
}

// The first units as they are shown: without a part of a tag or of a character, and with tags that are open
// closed.
std::string FirstOf(std::u16string_view units, std::size_t count) {
    if (count >= units.size()) return ToUtf8(units);
    constexpr std::u16string_view kTags[] = {u"color", u"size", u"b", u"i"};
    std::vector<std::u16string_view> open;
    for (std::size_t begin = units.find(u'<'); begin < count; begin = units.find(u'<', begin + 1)) {
        const std::size_t end = units.find(u'>', begin);
        if (end == std::u16string_view::npos) break;
        const std::u16string_view tag = units.substr(begin + 1, end - begin - 1);
        const std::u16string_view name = tag.substr(0, tag.find(u'='));
        const bool isEnd = !open.empty() && tag.starts_with(u'/') && tag.substr(1) == open.back();
        if (!isEnd && std::find(std::begin(kTags), std::end(kTags), name) == std::end(kTags)) continue;
        if (end >= count) {
            count = begin;
        } else if (isEnd) {
            open.pop_back();
        } else {
            open.push_back(name);
        }
    }
    // The next unit is the second half of a pair, so its first half is dropped as well.
    if (count > 0 && count < units.size() && (units[count] & 0xFC00) == 0xDC00) --count;
    std::u16string shown(units.substr(0, count));
    for (; !open.empty(); open.pop_back())
        shown.append(u"</").append(open.back()).append(u">");
    return ToUtf8(shown);
}

} // namespace

void TypewriterEffect::Describe(TypeInfo& type) {
    type.Field("charsPerSecond", &TypewriterEffect::charsPerSecond)
        .Field("words", &TypewriterEffect::words)
        .Field("IsAutoPlay", &TypewriterEffect::IsAutoPlay);
}

void TypewriterEffect::OnObjectEnabled() {
    // Passes a copy, as `PlayEffect` writes to `words` while it has a reference to its argument.
    if (IsAutoPlay) PlayEffect(std::string(words));
}

void TypewriterEffect::PlayEffect(const std::string& txt) {
    TextOf(*this).text.clear();
    mShown = "";
    words = txt;
    mUnits = ToUtf16(txt);
    timer = 0;
    currentPos = 0;
    isActive = true;
    FindSpan(0);
}

void TypewriterEffect::FindSpan(std::size_t from) {
    const std::size_t begin = mUnits.find(MARK_START, from), end = mUnits.find(MARK_END, from);
    // One behind the "<", since a step to that position would be the first to include it. In
    // "ab<color=#f00>cd</color>ef" the start is 3 and the end 24: the steps show "ab", then all up
    // to "cd", then "e". Positions begin at 1 after a step, so 0 is never met.
    mStart = begin == std::u16string::npos ? 0 : begin + 1;
    // The last character is left for the next step.
    mEnd = std::min(mUnits.size() - 1, end == std::u16string::npos ? from + 7 : end + MARK_END.size());
}

void TypewriterEffect::OnFrameUpdate() {
    if (!isActive) return;
    timer += EngineTime::DeltaTime();
    if (timer < charsPerSecond) return;
    // What is left of the time is dropped, so there is one step in a frame at most: with 0.2
    // seconds for each and frames of 0.15, a step comes every 0.3 seconds.
    timer = 0;
    ++currentPos;
    if (currentPos == mStart) {
        // A closing tag may stand before the opening one, which gives an end behind us; the
        // position must not go back.
        currentPos = std::max(currentPos, mEnd);
        FindSpan(currentPos + 1);
    }
    if (currentPos >= mUnits.size()) return OnFinish();
    Show(FirstOf(mUnits, currentPos));
}

void TypewriterEffect::Show(const std::string& part) {
    Text& text = TextOf(*this);
    if (mShown && GrayText::Plain(text) != *mShown) return; // it has got another one
    GrayText::SetPlain(text, part);
    mShown = part;
}

void TypewriterEffect::OnFinish() {
    // All state is reset before the callbacks, so that one of them can start a new text with
    // `PlayEffect` without having it undone here.
    isActive = false;
    timer = 0;
    currentPos = 0;
    Show(words);
    const Ref self = this;
    OnFinishCall();
    // The handlers of `OnFinishCall` may have destroyed this object, so `self` is tested before
    // any member is read.
    if (!self || !CallbackLua) return;
    const ScriptFunction call = CallbackLua; // it may end this object
    call();
}

void PrintTextAnimation::Rest() {
    text = GetComponent<Text>();
    thisTime = 0;
    // Has to be read before the text is cleared. `mShown` is cleared with it, or the next frame
    // would take the empty text for a new one.
    oriText = GrayText::Plain(*text);
    text->text.clear();
    mShown.clear();
}

void PrintTextAnimation::OnFrameUpdate() {
    const std::string now = GrayText::Plain(*text);
    if (now != mShown) oriText = mShown = now; // it has got another one, which stays
    if (mShown == oriText) return;
    thisTime += EngineTime::DeltaTime() / StepTime;
    // Keeps fractions, unlike the typewriter: at 0.1 seconds for each, 0.25 seconds are 2.5 and
    // show 2 units, and a long frame shows several at once. A negative number would become a huge
    // count, hence the 0.
    mShown = FirstOf(ToUtf16(oriText), static_cast<std::size_t>(std::max(FloorToInt(thisTime), 0)));
    GrayText::SetPlain(*text, mShown);
}

void PrintTextAnimation::OnObjectDisabled() {
    // Puts the whole text back in place of the part, so that `Rest` finds all of it when the
    // object is enabled again.
    if (text && GrayText::Plain(*text) == mShown) GrayText::SetPlain(*text, oriText);
}

void TextAnimEvent::SetAliment(TextAnchor anchor) {
    TextOf(*this).alignment = anchor;
}

} // namespace Orvan
