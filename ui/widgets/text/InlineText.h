#pragma once

#include "engine/ui/PointerData.h"
#include "engine/ui/Text.h"
#include "ui/widgets/text/InlineTextUtil.h"

namespace Orvan {

class ImageEx;

// How a rich text is laid out. A change is seen in the next frame.
struct InlineTextStyle {
    Ref<Font> font; // empty: the default one
    int fontSize = 28;
    float lineHeght = 40; // the least one
    float lineSpacing = 0;
    float offCharX = 8;  // room after each character and image
    int maxChars = 1000; // UTF-16 units; what comes after them is cut off
    bool isCustomWidthToNewLine = false;
    float customWidthToNewLine = 100; // breaks lines there instead of at the rectangle's edge
    TextOverflow horizontalOverflow = TextOverflow::Stop;
    TextOverflow verticalOverflow = TextOverflow::Stop;
    TextAnchor alignment = TextAnchor::UpperLeft;
    bool enableRichText = true;
    bool isAutoAdaptiveWidthHeight = false; // takes its preferred size where it may overflow

    bool operator==(const InlineTextStyle&) const = default;
};

// Shows a text with images, lines and links in it. `InlineTextUtil` knows its tags.
class InlineText : public Graphic, public InlineTextStyle, public IClickHandler {
    ORVAN_TYPE(InlineText, Graphic)
    static void Describe(TypeInfo& type);

public:
    enum class CharType { Normal, UnderWire, DeleteWire };

    struct CharData { // a character, or a bar under or through some
        CharType cType;
        UiMesh::Quad vertices; // clockwise from the upper left
        char32_t code = 0;
        int size = 0;
        FontStyle style = FontStyle::Normal;
    };

    struct AssetData { // an inline image
        int aType;     // its tag's code
        std::string assetPath, spriteName;
        float x, y; // of its middle
        float width, height;
        int frameCount;
    };

    struct LinkData {
        Rect rect;
        std::string arg;
    };

    struct LineData {
        float x = 0, y = 0; // of the upper left corner
        float width = 0, height = 0;
        float charMinY = 0, charMaxY = 0; // of its characters, seen from the base line
        std::vector<CharData> charDatas;
        std::vector<AssetData> assetDatas;
        std::vector<LinkData> linkDatas;
    };

    InlineText() { color = Color::Black; }

    bool isNeedOutLine = false; // around each character
    Color outLineColor = Color::Black;
    Event<const std::string&> onLinkClick; // with the link's argument

    const std::string& GetText() const { return mText; }
    void SetText(const std::string& text); // at once

    void UpdateLines();                                           // at once, too
    const std::vector<LineData>& Lines() const { return mLines; } // in the rectangle's own space
    Vec2 PreferredSize() const { return mPreferredSize; }

    LayoutSize GetLayoutSize(Axis axis) const override;
    void BuildMesh(UiMesh& mesh) const override;
    void OnPointerClick(PointerData& data) override;

private:
    class LineBuilder;
    void OnObjectEnabled() override { UpdateLines(); }
    void OnFrameUpdate() override;
    void OnObjectDisabled() override { ReleaseImages(0); }

    Font& GetFont() const { return font ? *font : Font::Default(); }
    void PlaceImages();
    ImageEx& ImageAt(std::size_t index);
    void ReleaseImages(std::size_t from);

    std::string mText;
    bool mIsFirst = true; // the text has never been set

    // What the lines were made from
    InlineTextStyle mStyle;
    Color mColor;
    Rect mPlace;

    std::vector<LineData> mLines;
    Vec2 mPreferredSize;
    bool mHasNewLines = false; // their images are not placed yet

    std::vector<Ref<ImageEx>> mImages;                   // in the order of the text
    static inline std::vector<Ref<ImageEx>> sIdleImages; // for all texts
};

} // namespace Orvan
