#pragma once

#include <optional>

#include "engine/ui/Selectable.h"

namespace Orvan {

class Text;
class TextCaret;

// A line of text that the player types.
class InputField : public Selectable, public IDragHandler {
    ORVAN_TYPE(InputField, Selectable)
    static void Describe(TypeInfo& type);

public:
    Event<const std::string&> onValueChanged; // only when it has really changed
    Event<const std::string&> onEndEdit;      // when it was the selected control, and no longer is
    Ref<Text> textComponent;                  // shows what has been typed, or the part that fits
    Ref<Graphic> placeholder;                 // shown while there is nothing
    int characterLimit = 0;                   // 0: none

    const std::string& GetText() const { return mText; }
    void SetText(const std::string& text); // cut to the limit
    bool IsTyped() const;                  // the player is at it
    // On the screen, where the next letter comes. Nothing unless it is typed in and shows its text.
    std::optional<Rect> CaretOnScreen() const;

    void OnPointerDown(PointerData& data) override;
    bool TakesDrag(const PointerData& data) const override; // to select, once it is typed in
    void OnDeselect() override;
    void OnUpdateSelected() override;

private:
    void OnObjectEnabled() override;
    void Fill(const std::string& text);
    void Change(std::string text);
    void Type(std::string& text, std::string_view typed, bool isSelecting);
    void Replace(std::string& text, std::string_view typed);
    void CutBefore(std::string& text, std::size_t end) const;
    std::size_t BehindAt(const PointerData& data) const;
    void Show(bool isChanged);
    void ShowPart(std::vector<Vec2>& places);
    void ShowCaret(const std::vector<Vec2>& places);

    std::string mText;
    std::optional<std::string> mShown; // what the field itself has last put into `textComponent`
    // How many bytes are behind the caret, and behind the other end of what is selected. So both stay in
    // place when a script changes what has been typed before them.
    std::size_t mBehind = 0, mAnchor = 0;
    std::size_t mFirst = 0;   // where the shown part begins
    Ref<PointerData> mFinger; // has pressed it last
    bool mWasTyped = false;   // before that
    bool mIsPlain = false;    // has switched rich text off, since there is a tag
    Ref<TextCaret> mCaret;
};

} // namespace Orvan
