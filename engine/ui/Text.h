#pragma once

#include "engine/ui/Font.h"
#include "engine/ui/Graphic.h"

namespace Orvan {

enum class TextAnchor {
    UpperLeft,
    UpperCenter,
    UpperRight,
    MiddleLeft,
    MiddleCenter,
    MiddleRight,
    LowerLeft,
    LowerCenter,
    LowerRight
};
enum class TextOverflow { Stop, Overflow }; // at the edge: new lines, or no more lines; or on beyond it

// A character in its place.
struct TextGlyph {
    char32_t code;
    int size;
    FontStyle style;
    Vec2 pen; // on the base line, in the rectangle's own space
    Color color;
};

// Shows a text.
class Text : public Graphic {
    ORVAN_TYPE(Text, Graphic)
    static void Describe(TypeInfo& type);

public:
    std::string text; // may hold tags for colour, size, bold and italic
    Ref<Font> font;   // empty: the default one
    int fontSize = 14;
    TextAnchor alignment = TextAnchor::UpperLeft;
    TextOverflow horizontalOverflow = TextOverflow::Stop;
    TextOverflow verticalOverflow = TextOverflow::Stop;
    float lineSpacing = 1; // in line heights
    bool supportRichText = true;

    // The width of its longest line when nothing but its own breaks ends one; the height at the rectangle's
    // present width.
    Vec2 PreferredSize() const;
    // `places`: gets the place before each character that is seen, and the one behind the last.
    std::vector<TextGlyph> Glyphs(std::vector<Vec2>* places = nullptr) const;
    void BuildMesh(UiMesh& mesh) const override;
    LayoutSize GetLayoutSize(Axis axis) const override;

private:
    struct Character;
    struct Line;
    std::vector<Character> Read() const;
    std::vector<Line> Break(const std::vector<Character>& characters, float width) const;
    Font& GetFont() const { return font ? *font : Font::Default(); }

    // What the preferred size was worked out from, since layouts ask for it in every frame.
    struct Measured {
        std::string text;
        Ref<Font> font;
        int fontSize = 0;
        float width = 0, lineSpacing = 0;
        bool supportRichText = false;
        bool operator==(const Measured&) const = default;
    };

    mutable Measured mMeasured;
    mutable Vec2 mPreferred;
};

} // namespace Orvan
