// Where the characters, images and links of a rich text stand.

#include <charconv>
#include <optional>

#include "engine/ui/UiSpace.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {
namespace {

// The highest byte is red: "FF800040" gives 255, 128, 0 and 64. Digits that cannot be read leave 0
// for all four parts.
Color ReadColor(std::string_view digits) { // eight hexadecimal ones
    std::uint32_t number = 0;
    std::from_chars(digits.data(), digits.data() + digits.size(), number, 16);
    return Color::From({static_cast<std::uint8_t>(number >> 24), static_cast<std::uint8_t>(number >> 16),
                        static_cast<std::uint8_t>(number >> 8), static_cast<std::uint8_t>(number)});
}

} // namespace

// Walks through the text once. Places are seen from the line's left end and the characters' base line, until
// all lines are known.
class InlineText::LineBuilder {
public:
    explicit LineBuilder(InlineText& text)
        : mOwner(text),
          mPlace(UiSpace::Local(text.GetTransform())),
          mFontSize(std::clamp(text.fontSize, 1, Font::kMaxSize)),
          mWidth(text.isCustomWidthToNewLine ? text.customWidthToNewLine : mPlace.width),
          mSize(mFontSize),
          mTop(text.color),
          mBottom(text.color) {
        mLine.height = text.lineHeght;
    }

    // Needs the tags in the order of their places. A tag that Apply refuses is shown character by
    // character, and the loop below passes over it at the next index.
    void Run(const InlineTextUtil::Parsed& parsed) {
        auto tag = parsed.tags.begin();
        for (std::size_t i = 0; i < parsed.text.size() && !mIsFull; ++i) {
            while (tag != parsed.tags.end() && tag->place < i)
                ++tag; // inside of the last one
            if (tag != parsed.tags.end() && tag->place == i && Apply(*tag)) {
                // One less than the length, because the loop adds the last step.
                i += tag->length - 1;
            } else {
                AddCharacter(CharacterAt(parsed.text, i));
            }
        }
        // Each closed line has added its lineSpacing, so the one after the last line is taken off:
        // two lines of 40 with a spacing of 5 make 90, less 5 is 85. PlaceLines reads this height,
        // so it is set before.
        mOwner.mPreferredSize.y = std::max(mHeight - mOwner.lineSpacing, 0.0f);
        PlaceLines();
    }

private:
    struct WireData {
        CharType wireType;
        float beginX;
        Color uColor;
    };

    struct OpenLink {
        float beginX;
        std::string arg;
    };

    // False when the tag has nothing to act on: then it is text.
    bool Apply(const InlineTextUtil::Tag& tag);
    void AddImage(const InlineTextUtil::Tag& tag);
    void AddCharacter(char32_t code);
    // Begins a new line when the item does not fit on this one.
    void MakeRoom(float advance, bool isNewLine);
    void CloseLine(float width);
    void SetColors(Color top, Color bottom);
    bool AddWire(const WireData& wire);
    bool EndWire(std::optional<WireData>& wire);
    void AddLink();

    void PlaceLines();
    void Place(LineData& line, float row) const; // 0 for the upper one of alignments, 1 for the lower one

    float End() const { return mPen - mOwner.offCharX; } // of the last item

    InlineText& mOwner;
    const Rect mPlace;
    const int mFontSize;
    const float mWidth; // that lines may have

    int mSize;
    FontStyle mBold = FontStyle::Normal, mItalic = FontStyle::Normal;
    Color mTop, mBottom; // of characters
    std::optional<WireData> mUnderline, mStrike;
    std::optional<OpenLink> mLink;

    LineData mLine;
    // Where the next item begins. It grows once the item is placed, mRunning already in MakeRoom;
    // both must grow by the same amount.
    float mPen = 0;
    float mRunning = 0; // width of the line so far
    float mHeight = 0;  // of all lines
    bool mIsFull = false;
};

bool InlineText::LineBuilder::Apply(const InlineTextUtil::Tag& tag) {
    switch (tag.code) {
    case RICHTEXT_EMOTE_BASE:
    case RICHTEXT_RES_PATH_BASE:
        AddImage(tag);
        return true;
    case RICHTEXT_COLOR_BASE:
        // Eight digits serve as both colours, as the first and the last eight are then the same;
        // sixteen give a gradient from top to bottom. The parameter must not be shorter than
        // eight.
        SetColors(ReadColor(tag.parameter.substr(0, 8)),
                  ReadColor(tag.parameter.substr(tag.parameter.size() - 8)));
        return true;
    case RICHTEXT_COLOR_END:
        SetColors(mOwner.color, mOwner.color);
        return true;
    case RICHTEXT_LINK_BASE:
        mLink = {mPen, tag.parameter};
        return true;
    case RICHTEXT_LINK_END:
        // An end without a beginning stays visible as text.
        if (!mLink) return false;
        AddLink();
        mLink.reset();
        // Set without SetColors, so an underline that is open here is not split and keeps its
        // colour.
        mTop = mBottom = mOwner.color;
        return true;
    case RICHTEXT_UNDER_LINE_BASE:
        mUnderline = {CharType::UnderWire, mPen, mTop};
        return true;
    case RICHTEXT_UNDER_LINE_END:
        return EndWire(mUnderline);
    case RICHTEXT_DELETE_LINE_BASE:
        // Takes the text's own colour and not the current one, which is why SetColors has no need
        // to split it.
        mStrike = {CharType::DeleteWire, mPen, mOwner.color};
        return true;
    case RICHTEXT_DELETE_LINE_END:
        return EndWire(mStrike);
    case RICHTEXT_BOLD_BASE:
    case RICHTEXT_BOLD_END:
        // Kept apart from mItalic, so that the end of one style leaves the other in force.
        mBold = tag.code == RICHTEXT_BOLD_BASE ? FontStyle::Bold : FontStyle::Normal;
        return true;
    case RICHTEXT_ITALIC_BASE:
    case RICHTEXT_ITALIC_END:
        mItalic = tag.code == RICHTEXT_ITALIC_BASE ? FontStyle::Italic : FontStyle::Normal;
        return true;
    case RICHTEXT_SIZE_BASE:
        if (const std::optional<int> size = ParseInt(tag.parameter)) {
            mSize = std::clamp(*size, 1, Font::kMaxSize);
            return true;
        }
        return false;
    case RICHTEXT_SIZE_END:
        mSize = mFontSize;
        return true;
    }
    return false;
}

void InlineText::LineBuilder::SetColors(Color top, Color bottom) {
    mTop = top;
    mBottom = bottom;
    // The underline changes colour with the text, so the piece so far is closed and a new one
    // begins at its very end. With the pen at 56 and offCharX 8 both meet at 48, without a gap. If
    // there was no piece yet, the new one begins at the pen.
    if (mUnderline) mUnderline = {CharType::UnderWire, AddWire(*mUnderline) ? End() : mPen, top};
}

void InlineText::LineBuilder::AddImage(const InlineTextUtil::Tag& tag) {
    const bool isSprite = tag.code == RICHTEXT_EMOTE_BASE;
    MakeRoom(tag.Width, false);
    // The line that was closed did not fit and there is no new one, so nothing may be added.
    if (mIsFull) return;
    mLine.assetDatas.push_back({tag.code, isSprite ? "" : tag.parameter, isSprite ? tag.parameter : "", mPen,
                                0, tag.Width, tag.Height, tag.Frame});
    mLine.height = std::max(mLine.height, tag.Height);
    mPen += mOwner.offCharX + tag.Width;
}

void InlineText::LineBuilder::AddCharacter(char32_t code) {
    if (code == '\n') return MakeRoom(0, true);
    const Glyph& glyph = mOwner.GetFont().GetGlyph(code, mSize, mBold | mItalic);
    const float advance = std::round(glyph.advance);
    MakeRoom(advance, false);
    if (mIsFull) return;
    // Blanks take up room but have no quad.
    if (code != ' ' && code != '\t') {
        const Rect ink = glyph.Ink();
        // Both limits start at 0, so the base line lies within them even when the ink is all above
        // it.
        mLine.charMinY = std::min(mLine.charMinY, ink.y);
        mLine.charMaxY = std::max(mLine.charMaxY, ink.YMax());
        mLine.height = std::max(mLine.height, mLine.charMaxY - mLine.charMinY);
        const float left = mPen + ink.x, right = mPen + ink.XMax();
        mLine.charDatas.push_back({CharType::Normal,
                                   {{{{left, ink.YMax()}, {0, 1}, mTop},
                                     {{right, ink.YMax()}, {1, 1}, mTop},
                                     {{right, ink.y}, {1, 0}, mBottom},
                                     {{left, ink.y}, {0, 0}, mBottom}}},
                                   code,
                                   mSize,
                                   mBold | mItalic});
    }
    mPen += mOwner.offCharX + advance;
}

// With a width of 100, offCharX 8 and items 20 wide, the fourth would end at 84 + 20 = 104 and
// goes to a new line; the closed one is 84 - 8 = 76 wide. An item that ends exactly at the limit
// breaks too. The room after the item itself does not count, and a newline closes even an empty
// line.
void InlineText::LineBuilder::MakeRoom(float advance, bool isNewLine) {
    const float before = mRunning;
    mRunning += advance + mOwner.offCharX;
    const bool isOver = mOwner.horizontalOverflow == TextOverflow::Stop && before + advance >= mWidth;
    if (!isNewLine && !isOver) return;
    CloseLine(std::max(before - mOwner.offCharX, 0.0f));
    mRunning = isNewLine ? 0 : advance + mOwner.offCharX;
}

void InlineText::LineBuilder::CloseLine(float width) {
    // Open bars and links are cut here and go on from the left end of the next line. This needs
    // the old line and the old pen, so it comes before both are replaced.
    for (auto* wire : {&mUnderline, &mStrike}) {
        if (!*wire) continue;
        AddWire(**wire);
        (*wire)->beginX = 0;
    }
    if (mLink) {
        AddLink();
        mLink->beginX = 0;
    }
    mHeight += mLine.height;
    // Tested before the spacing is added. In a height of 100, lines of 40 with a spacing of 5
    // reach 40, 85 and 130: the third is dropped and the walk ends.
    mIsFull = mOwner.verticalOverflow == TextOverflow::Stop && mHeight > mPlace.height;
    if (mIsFull) return;
    mLine.width = width;
    mOwner.mPreferredSize.x = std::max(mOwner.mPreferredSize.x, width);
    mOwner.mLines.push_back(std::exchange(mLine, {}));
    mLine.height = mOwner.lineHeght;
    mHeight += mOwner.lineSpacing;
    mPen = 0;
}

bool InlineText::LineBuilder::AddWire(const WireData& wire) {
    const float end = End();
    // Nothing was placed since the bar began, as the pen is still offCharX ahead of End().
    if (wire.beginX > end) return false;
    // Measured at the text's base size, so a size tag does not change the thickness.
    const float thickness = mOwner.GetFont().GetGlyph('_', mFontSize).Ink().height;
    mLine.charDatas.push_back({wire.wireType,
                               {{{{wire.beginX, thickness}, {}, wire.uColor},
                                 {{end, thickness}, {}, wire.uColor},
                                 {{end, 0}, {}, wire.uColor},
                                 {{wire.beginX, 0}, {}, wire.uColor}}}});
    return true;
}

bool InlineText::LineBuilder::EndWire(std::optional<WireData>& wire) {
    if (!wire) return false;
    AddWire(*wire);
    wire.reset();
    return true;
}

void InlineText::LineBuilder::AddLink() {
    // Only x and width are known yet; Place fills in the rest from the finished line.
    mLine.linkDatas.push_back({{mLink->beginX, 0, End() - mLink->beginX, 0}, mLink->arg});
}

void InlineText::LineBuilder::PlaceLines() {
    // Reads the alignment as a grid of three by three, counted row by row: 5 gives column 1, the
    // right edge, and row 0.5, the middle.
    const auto column = static_cast<float>(static_cast<int>(mOwner.alignment) % 3) / 2;
    const auto row = static_cast<float>(static_cast<int>(mOwner.alignment) / 3) / 2;
    // Lines that are higher than the rectangle begin at its upper edge.
    float top = mPlace.YMax() - std::max(mPlace.height - mOwner.mPreferredSize.y, 0.0f) * row;
    for (LineData& line : mOwner.mLines) {
        line.x = mPlace.x + (mPlace.width - line.width) * column;
        line.y = top;
        Place(line, row);
        // The y axis points up, so later lines have smaller values.
        top -= line.height + mOwner.lineSpacing;
    }
}

void InlineText::LineBuilder::Place(LineData& line, float row) const {
    const float bottom = line.y - line.height, charHeight = line.charMaxY - line.charMinY;
    // With a line of 40 and characters from -6 to 22 there are 12 units to spare: all below the
    // characters for row 0, half for 0.5, none for 1.
    const float charBottom = bottom + (line.height - charHeight) * (1 - row);
    for (CharData& one : line.charDatas) {
        // Raises characters by the depth below the base line, 6 in that case, so that the lowest
        // ink touches charBottom. An underline stays at charBottom, and a bar through the text
        // goes to half the height, 14.
        const float up = one.cType == CharType::Normal       ? -line.charMinY
                         : one.cType == CharType::DeleteWire ? charHeight / 2
                                                             : 0;
        for (UiVertex& corner : one.vertices)
            corner.position += {line.x, charBottom + up};
    }
    for (AssetData& image : line.assetDatas) {
        // Until now x was the left edge within the line. Images stand on the line's bottom
        // whatever the alignment.
        image.x += line.x + image.width / 2;
        image.y = bottom + image.height / 2;
    }
    for (LinkData& link : line.linkDatas)
        link.rect = {link.rect.x + line.x, bottom, link.rect.width, line.height};
}

void InlineText::UpdateLines() {
    // The limits are applied before the style is copied; otherwise OnFrameUpdate would see a
    // difference and build the lines again.
    fontSize = std::max(fontSize, 1);
    maxChars = std::max(maxChars, 0);
    mStyle = *this;
    mColor = color;
    mPlace = UiSpace::Local(GetTransform());
    // Raised before the return below, so that an emptied text gives back its images as well.
    mHasNewLines = true;
    mLines.clear();
    // The same height that Run would find for no lines at all.
    mPreferredSize = {0, std::max(-lineSpacing, 0.0f)};
    if (mText.empty()) return;
    // Cut before the tags are parsed, so their characters count towards maxChars too.
    const std::u16string text = ToUtf16(mText).substr(0, static_cast<std::size_t>(maxChars));
    LineBuilder(*this).Run(InlineTextUtil::Parse(text, enableRichText));
}

} // namespace Orvan
