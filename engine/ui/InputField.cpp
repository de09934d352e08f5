#include "engine/ui/InputField.h"

#include <algorithm>

#include "base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Input.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

// The caret, and what covers the selected characters.
class TextCaret : public Graphic {
    ORVAN_TYPE(TextCaret, Graphic)

public:
    UiMesh shape;

    void BuildMesh(UiMesh& mesh) const override { mesh = shape; }
};

ORVAN_DEFINE(InputField)
ORVAN_DEFINE(TextCaret)

namespace {

constexpr std::size_t kPart = 4000; // bytes; more of a long text is laid out only where there is room for it

std::string Repaired(const std::string& text) {
    return ToUtf8(ToUtf16(text)); // in which nothing is malformed
}

bool IsControl(char typed) {
    return static_cast<unsigned char>(typed) < ' ' || typed == TextKey::Delete;
}

// Characters have one byte or more.
bool IsLaterByte(char byte) {
    return (static_cast<unsigned char>(byte) & 0xC0) == 0x80;
}

// Of the character that a place lies in.
std::size_t BeginOf(const std::string& text, std::size_t place) {
    while (IsLaterByte(text[place])) // behind the end there is a 0
        --place;
    return place;
}

std::size_t Before(std::string_view text, std::size_t place) {
    while (place > 0 && IsLaterByte(text[--place])) {
    }
    return place;
}

std::size_t Behind(std::string_view text, std::size_t place) {
    while (place < text.size() && ++place < text.size() && IsLaterByte(text[place])) {
    }
    return place;
}

} // namespace

void InputField::Describe(TypeInfo& type) {
    type.Field("textComponent", &InputField::textComponent)
        .Field("placeholder", &InputField::placeholder)
        .Field("characterLimit", &InputField::characterLimit)
        .Property("text", &InputField::GetText, &InputField::Fill);
}

void InputField::SetText(const std::string& text) {
    // A script may have split a character. Its parts go, since a sign in their place could be split again.
    std::string sound = Orvan::Replace(Repaired(text), "\uFFFD", "");
    CutBefore(sound, sound.size());
    Change(std::move(sound));
}

// By a template, whose words in `textComponent` give way to this once the field is seen.
void InputField::Fill(const std::string& text) {
    SetText(text);
    mShown.reset();
}

void InputField::Change(std::string text) {
    const bool isChanged = text != mText;
    mText = std::move(text);
    for (std::size_t* behind : {&mBehind, &mAnchor})
        *behind = mText.size() - BeginOf(mText, mText.size() - std::min(*behind, mText.size()));
    Show(isChanged);
    if (isChanged) onValueChanged(std::string(mText));
}

// Takes away characters before a place until the limit holds, which counts units of UTF-16.
void InputField::CutBefore(std::string& text, std::size_t end) const {
    if (characterLimit <= 0) return;
    std::size_t length = Utf16Length(text), begin = end;
    while (length > static_cast<std::size_t>(characterLimit) && begin > 0) {
        const std::size_t last = Before(text, begin);
        length -= Utf16Length(std::string_view(text).substr(last, begin - last));
        begin = last;
    }
    text.erase(begin, end - begin);
}

void InputField::OnPointerDown(PointerData& data) {
    mWasTyped = IsTyped();
    Selectable::OnPointerDown(data);
    mFinger = &data;
    mBehind = mAnchor = BehindAt(data);
}

bool InputField::TakesDrag(const PointerData& data) const {
    const Vec2 way = data.position - data.pressPosition;
    const bool isPressed = data.pointerPress == &GetSceneObject(); // rather than a button in it
    return isPressed && mWasTyped && std::abs(way.x) > std::abs(way.y);
}

void InputField::OnDeselect() {
    Show(false);
    onEndEdit(std::string(mText));
}

void InputField::OnUpdateSelected() {
    if (!IsInteractable()) return Show(false);
    const EventSystem* system = EventSystem::Current();
    if (system && mFinger && mFinger->pointerPress == &GetSceneObject())
        mBehind = system->HasMoved(*mFinger) ? BehindAt(*mFinger) : mAnchor;
    const std::string typed = Repaired(Input::TypedText());
    std::string text = mText;
    char last = 0;
    for (std::size_t at = 0; at < typed.size() && last != '\n';) {
        const std::size_t next = Behind(typed, at);
        Type(text, std::string_view(typed).substr(at, next - at), last == TextKey::Select);
        last = typed[at];
        at = next;
    }
    Change(std::move(text));
    if (EventSystem* now = EventSystem::Current(); now && last == '\n') now->Select(nullptr);
}

void InputField::Type(std::string& text, std::string_view typed, bool isSelecting) {
    const auto [behind, all] = std::minmax({mBehind, mAnchor}); // the ends of what is selected
    const bool isSelected = behind != all;
    const std::size_t caret = text.size() - mBehind;
    const std::size_t left = text.size() - Before(text, caret), right = text.size() - Behind(text, caret);
    const char key = typed.front();
    switch (key) {
    case TextKey::Left:
        mBehind = isSelected && !isSelecting ? all : left;
        break;
    case TextKey::Right:
        mBehind = isSelected && !isSelecting ? behind : right;
        break;
    case TextKey::Home:
        mBehind = text.size();
        break;
    case TextKey::End:
        mBehind = 0;
        break;
    case TextKey::SelectAll:
        mAnchor = text.size();
        mBehind = 0;
        return;
    case TextKey::Backspace:
    case TextKey::Delete:
        if (!isSelected) mBehind = key == TextKey::Delete ? right : left;
        return Replace(text, {});
    case TextKey::Copy:
    case TextKey::Cut:
        if (!isSelected) return;
        Device::clipboard = text.substr(text.size() - all, all - behind);
        return key == TextKey::Cut ? Replace(text, {}) : void();
    case TextKey::Paste: {
        std::string pasted = Repaired(Device::clipboard);
        std::erase_if(pasted, IsControl);                       // such as the end of a copied line
        return pasted.empty() ? void() : Replace(text, pasted); // a copied picture erases nothing
    }
    default:
        return IsControl(key) ? void() : Replace(text, typed);
    }
    if (!isSelecting) mAnchor = mBehind;
}

// Puts this in place of what is selected, as far as there is room.
void InputField::Replace(std::string& text, std::string_view typed) {
    const auto [behind, all] = std::minmax({mBehind, mAnchor});
    text.replace(text.size() - all, all - behind, typed);
    mBehind = mAnchor = behind;
    CutBefore(text, text.size() - behind);
}

// How many bytes are behind the place in the text that is nearest to the finger.
std::size_t InputField::BehindAt(const PointerData& data) const {
    Vec2 finger;
    if (!textComponent ||
        !UiSpace::ToLocal(textComponent->GetTransform(), data.position, data.pressCamera.get(), finger))
        return mBehind;
    std::vector<Vec2> places;
    textComponent->Glyphs(&places);
    finger.y -= static_cast<float>(textComponent->fontSize) * 0.35f; // the middle of a line is above its base
    const auto nearest = std::ranges::min_element(places, {}, [&](Vec2 place) {
        return std::pair(std::abs(place.y - finger.y), std::abs(place.x - finger.x)); // the line comes first
    });
    if (nearest + 1 == places.end() && textComponent->text != mShown) return 0; // the end of a script's text
    std::size_t place = mFirst;
    for (auto i = places.begin(); i != nearest; ++i)
        place = Behind(mText, place);
    return mText.size() - place;
}

void InputField::OnObjectEnabled() {
    if (placeholder) placeholder->SetEnabled(mText.empty());
    Show(false);
}

bool InputField::IsTyped() const {
    const EventSystem* system = EventSystem::Current();
    return system && system->Selected() == &GetSceneObject() && IsInteractable();
}

std::optional<Rect> InputField::CaretOnScreen() const {
    if (!mCaret || !IsTyped()) return std::nullopt;
    Canvas* canvas = mCaret->GetCanvas();
    const Camera* camera = canvas ? canvas->EventCamera() : nullptr;
    const auto onScreen = [&](const UiVertex& corner) {
        return UiSpace::ToScreen(mCaret->GetTransform().ToWorld(corner.position.ToVec3()), camera);
    };
    const std::vector<UiVertex>& corners = mCaret->shape.vertices; // the caret's own come first
    const Vec2 upperRight = onScreen(corners[0]), lowerLeft = onScreen(corners[2]);
    const Vec2 size = upperRight - lowerLeft;
    return Rect{lowerLeft.x, lowerLeft.y, size.x, size.y};
}

void InputField::Show(bool isChanged) {
    const bool isTyped = IsTyped();
    if (placeholder && isChanged) placeholder->SetEnabled(mText.empty());
    if (mCaret) mCaret->GetSceneObject().SetActive(isTyped);
    if (!textComponent) return;
    Text& shown = *textComponent;
    // Until the text changes, a script may show it in its own way, such as by stars.
    const bool isOwn = isChanged || !mShown || shown.text == mShown;
    if (!isOwn || !isTyped) mFirst = 0;
    if (isOwn && !isTyped) shown.text = mText;
    // A tag is seen as it is typed. Without one, rich text stays on for scripts that show it in colours.
    if (mIsPlain || (isOwn && isTyped && shown.supportRichText)) {
        mIsPlain = Contains(mText, "<");
        shown.supportRichText = !mIsPlain;
    }
    if (isTyped) {
        std::vector<Vec2> places;
        isOwn ? ShowPart(places) : void(shown.Glyphs(&places));
        // Spaces at the end of a line go on beyond the edge; the caret doesn't.
        if (shown.horizontalOverflow == TextOverflow::Stop) {
            const float edge = UiSpace::Local(shown.GetTransform()).XMax();
            for (Vec2& place : places)
                place.x = std::min(place.x, edge);
        }
        ShowCaret(places);
    }
    if (isOwn) mShown = shown.text;
}

// Shows the part that fits with the caret in it. `places` gets those before each of its characters, and the
// one behind the last.
void InputField::ShowPart(std::vector<Vec2>& places) {
    Text& shown = *textComponent;
    shown.text = mText;
    Layout::RebuildAll(); // the room may grow with the text
    const Vec2 room = shown.GetTransform().RectSize();
    // Where there are more lines, a letter that has no room begins the next one.
    const bool isOneLine = shown.horizontalOverflow == TextOverflow::Stop &&
                           shown.verticalOverflow == TextOverflow::Stop &&
                           room.y < 2 * static_cast<float>(shown.fontSize);
    std::size_t most = kPart, laidOut = 0;
    const auto endFrom = [&](std::size_t first) { // of the part that begins there
        laidOut = first;
        while (true) {
            shown.text = mText.substr(first, most);
            shown.Glyphs(&places);
            while (isOneLine && places.size() > 1 && places.back().x - places.front().x > room.x + 0.01f)
                places.pop_back(); // spaces go on beyond the edge
            std::size_t end = first;
            for (std::size_t i = 1; i < places.size(); ++i)
                end = Behind(mText, end);
            if (end == mText.size() || end < first + most) return end;
            most *= 8; // there is room for more
        }
    };
    // The part moves only when the caret would leave it, or when there is room behind the text.
    const std::size_t caret = mText.size() - mBehind;
    mFirst = BeginOf(mText, std::min(mFirst, caret));
    const bool isSeen = endFrom(mFirst) >= caret;
    const std::size_t end = isSeen ? mText.size() : caret; // must be seen
    if (!isSeen) mFirst = caret;
    // Halves the way to the first place from which that is seen. Mostly the part already begins there.
    std::size_t low = 0;
    for (std::size_t next = Before(mText, mFirst); low < mFirst; next = BeginOf(mText, (low + mFirst) / 2)) {
        if (endFrom(next) >= end) {
            mFirst = next;
        } else {
            low = Behind(mText, next);
        }
    }
    if (laidOut != mFirst) endFrom(mFirst);
}

void InputField::ShowCaret(const std::vector<Vec2>& places) {
    if (!mCaret) {
        mCaret = SceneObject::Create("caret", &textComponent->GetTransform())->AddComponent<TextCaret>();
        mCaret->GetTransform().AddRect();
        mCaret->raycastTarget = false;
    }
    const auto placeOf = [&](std::size_t behind) {
        if (behind == 0) return places.size() - 1; // also when a script shows more or fewer characters
        const std::size_t end = std::max(mFirst, mText.size() - behind);
        std::size_t place = 0;
        for (std::size_t at = mFirst; at < end && place + 1 < places.size(); at = Behind(mText, at))
            ++place;
        return place;
    };
    const Vec2 caret = places[placeOf(mBehind)];
    const auto size = static_cast<float>(textComponent->fontSize);
    Color color = textComponent->color;
    mCaret->GetTransform().SetLocalPosition(caret.ToVec3());
    mCaret->shape.Clear();
    mCaret->shape.AddQuad({-1, size * -0.15f, 2, size}, {0, 0, 1, 1}, color);
    color.a *= 0.3f;
    const auto [behind, all] = std::minmax({mBehind, mAnchor});
    const std::size_t end = placeOf(behind);
    for (std::size_t i = placeOf(all); i < end; ++i) {
        const Vec2 from = places[i] - caret, to = places[i + 1] - caret;
        if (from.y != to.y) continue; // the end of a line
        mCaret->shape.AddQuad({from.x, from.y - size * 0.25f, to.x - from.x, size * 1.2f}, {0, 0, 1, 1},
                              color);
    }
}

} // namespace Orvan
