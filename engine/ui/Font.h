#pragma once

#include "base/Math.h"
#include "engine/EngineObject.h"

namespace Orvan {

enum class FontStyle { Normal, Bold, Italic, BoldAndItalic };

constexpr FontStyle operator|(FontStyle a, FontStyle b) {
    return static_cast<FontStyle>(static_cast<int>(a) | static_cast<int>(b));
}

// A character of a font at one size, in pixels.
struct Glyph {
    float advance = 0;     // to the next character
    int left = 0, top = 0; // of the ink, from the pen on the base line
    int width = 0, height = 0;

    Rect Ink() const; // seen from the pen
};

// Measures and draws characters.
class Font : public EngineObject {
    ORVAN_TYPE(Font, EngineObject)

public:
    explicit Font(const std::string& file = {}); // logs when it cannot be read
    ~Font() override;

    static Font& Default();
    static inline std::string defaultFile = "/usr/share/fonts/truetype/wqy/wqy-microhei.ttc";

    static constexpr int kMaxSize = 512; // larger characters are treated as this large

    // Half a square for each character when the file is no font, a quarter of it below the base line.
    const Glyph& GetGlyph(char32_t code, int size, FontStyle style = FontStyle::Normal);
    // Coverage of the ink, rows from the top. Empty when there is none.
    Bytes Draw(char32_t code, int size, FontStyle style = FontStyle::Normal);
    float LineHeight(int size);
    float Ascent(int size); // of the base line below the line's upper edge

private:
    class Face;
    std::unique_ptr<Face> mFace; // null: no font
    SlotMap<std::uint64_t, Glyph> mGlyphs;
};

} // namespace Orvan
