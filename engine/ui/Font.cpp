/*
 * Reads a font file through FreeType and gives the measures and pictures of its characters.
 * Measures are kept by character, style and size, while pictures are rendered anew on each request
 * and copied out. All sizes share one face with a single glyph slot, which the next render
 * overwrites. Without a readable face the measures are derived from the size alone, so text can
 * still be laid out.
 */
#include "engine/ui/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_SYNTHESIS_H

#include "engine/device/Console.h"

namespace Orvan {

ORVAN_DEFINE(Font)

class Font::Face {
public:
    explicit Face(const std::string& file) {
        // One library serves all faces and is made with the first. FreeType returns nonzero on
        // failure, and index 0 takes the first face of a collection.
        static const FT_Library library = [] {
            FT_Library made = nullptr;
            FT_Init_FreeType(&made);
            return made;
        }();
        if (!library || FT_New_Face(library, file.c_str(), 0, &mFace)) mFace = nullptr;
    }

    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    ~Face() {
        if (mFace) FT_Done_Face(mFace);
    }

    explicit operator bool() const { return mFace != nullptr; }

    FT_Face At(int size) {
        size = std::clamp(size, 1, kMaxSize);
        // The size is remembered only when it was accepted, so a failed one is tried again at the
        // next call.
        if (size != mSize && FT_Set_Pixel_Sizes(mFace, 0, static_cast<FT_UInt>(size)) == 0) mSize = size;
        return mFace;
    }

    // The character with its picture, until the next call; null when it cannot be drawn.
    FT_GlyphSlot Render(char32_t code, int size, FontStyle style) {
        const FT_GlyphSlot slot = At(size)->glyph;
        if (FT_Load_Char(mFace, code, FT_LOAD_DEFAULT)) return nullptr;
        // Both styles change the loaded glyph, so they must come before it is rendered.
        if (style == FontStyle::Bold || style == FontStyle::BoldAndItalic) FT_GlyphSlot_Embolden(slot);
        if (style == FontStyle::Italic || style == FontStyle::BoldAndItalic) FT_GlyphSlot_Oblique(slot);
        return FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL) ? nullptr : slot;
    }

private:
    FT_Face mFace = nullptr;
    int mSize = 0;
};

Font::Font(const std::string& file) {
    // No file at all means no font, without an error in the log.
    if (file.empty()) return;
    mFace = std::make_unique<Face>(file);
    if (*mFace) return;
    mFace.reset();
    Console::Error("cannot read the font " + file); // texts are measured, but not drawn
}

Font::~Font() = default;

Font& Font::Default() {
    static Ref<Font> font;
    // defaultFile is read at this moment; setting it later has no effect while this font lives.
    if (!font) font = New<Font>(defaultFile);
    return *font;
}

Rect Glyph::Ink() const {
    return {static_cast<float>(left), static_cast<float>(top - height), static_cast<float>(width),
            static_cast<float>(height)};
}

const Glyph& Font::GetGlyph(char32_t code, int size, FontStyle style) {
    // Clamped before the key is built, so all sizes above the limit share one entry. At most 512,
    // the size fits into the 16 bits below the style.
    size = std::clamp(size, 1, kMaxSize);
    const std::uint64_t key = static_cast<std::uint64_t>(code) << 32 |
                              static_cast<std::uint64_t>(style) << 16 | static_cast<std::uint64_t>(size);
    if (const Glyph* known = mGlyphs.Find(key)) return *known;
    // Also used for a single character that cannot be rendered. At size 20 it advances by 10 and
    // reaches from 15 above the base line to 5 below.
    Glyph glyph{static_cast<float>(size) / 2, 0, size * 3 / 4, size / 2, size};
    if (const FT_GlyphSlot slot = mFace ? mFace->Render(code, size, style) : nullptr) {
        // FreeType counts the advance in 64ths of a pixel: 640 is 10 pixels. The bitmap's numbers
        // are whole pixels.
        glyph = {static_cast<float>(slot->advance.x) / 64, slot->bitmap_left, slot->bitmap_top,
                 static_cast<int>(slot->bitmap.width), static_cast<int>(slot->bitmap.rows)};
    }
    return mGlyphs.Set(key, glyph);
}

Bytes Font::Draw(char32_t code, int size, FontStyle style) {
    Bytes ink;
    const FT_GlyphSlot slot = mFace ? mFace->Render(code, size, style) : nullptr;
    if (!slot) return ink;
    const FT_Bitmap& picture = slot->bitmap;
    for (unsigned row = 0; row < picture.rows; ++row) {
        // Rows lie pitch bytes apart, which may be more than the width. Only the width is copied,
        // so the result has no gaps.
        const unsigned char* from = picture.buffer + static_cast<int>(row) * picture.pitch;
        ink.insert(ink.end(), from, from + picture.width);
    }
    return ink;
}

float Font::LineHeight(int size) {
    return mFace ? static_cast<float>(mFace->At(size)->size->metrics.height) / 64 : static_cast<float>(size);
}

float Font::Ascent(int size) {
    return mFace ? static_cast<float>(mFace->At(size)->size->metrics.ascender) / 64
                 : static_cast<float>(size);
}

} // namespace Orvan
