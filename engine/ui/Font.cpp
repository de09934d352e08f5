#include "engine/ui/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include "base/File.h"
#include "engine/device/Console.h"

namespace Orvan {

ORVAN_DEFINE(Font, "Orvan.Font")

class Font::Face {
public:
    explicit Face(Bytes file) : mFile(std::move(file)) {
        static const FT_Library library = [] {
            FT_Library made = nullptr;
            FT_Init_FreeType(&made);
            return made;
        }();
        if (!library ||
            FT_New_Memory_Face(library, mFile.data(), static_cast<FT_Long>(mFile.size()), 0, &mFace))
            mFace = nullptr;
    }

    Face(const Face&) = delete;
    Face& operator=(const Face&) = delete;

    ~Face() {
        if (mFace) FT_Done_Face(mFace);
    }

    explicit operator bool() const { return mFace != nullptr; }

    FT_Face At(int size) {
        if (size != mSize && FT_Set_Pixel_Sizes(mFace, 0, static_cast<FT_UInt>(std::max(size, 1))) == 0)
            mSize = size;
        return mFace;
    }

private:
    const Bytes mFile; // read as long as the face exists
    FT_Face mFace = nullptr;
    int mSize = 0;
};

Font::Font(Bytes file) {
    if (file.empty()) return;
    mFace = std::make_unique<Face>(std::move(file));
    if (!*mFace) mFace.reset();
}

Font::~Font() = default;

Font& Font::Default() {
    static Ref<Font> font;
    if (!font) {
        Bytes file;
        try {
            file = ReadWholeFile(defaultFile);
        } catch (const std::exception& failure) {
            Console::Exception("font", failure); // texts are measured, but not drawn
        }
        font = New<Font>(std::move(file));
    }
    return *font;
}

const Glyph& Font::GetGlyph(char32_t code, int size) {
    const std::uint64_t key = static_cast<std::uint64_t>(code) << 32 | static_cast<std::uint32_t>(size);
    if (const Glyph* known = mGlyphs.Find(key)) return *known;
    Glyph glyph;
    glyph.advance = static_cast<float>(size) / 2;
    if (mFace && FT_Load_Char(mFace->At(size), code, FT_LOAD_RENDER) == 0) {
        const FT_GlyphSlot slot = mFace->At(size)->glyph;
        glyph.advance = static_cast<float>(slot->advance.x) / 64;
        glyph.left = slot->bitmap_left;
        glyph.top = slot->bitmap_top;
        glyph.width = static_cast<int>(slot->bitmap.width);
        glyph.height = static_cast<int>(slot->bitmap.rows);
        for (int row = 0; row < glyph.height; ++row) {
            const unsigned char* from = slot->bitmap.buffer + row * slot->bitmap.pitch;
            glyph.ink.insert(glyph.ink.end(), from, from + glyph.width);
        }
    }
    return mGlyphs.Set(key, std::move(glyph));
}

float Font::LineHeight(int size) {
    return mFace ? static_cast<float>(mFace->At(size)->size->metrics.height) / 64 : static_cast<float>(size);
}

float Font::Ascent(int size) {
    return mFace ? static_cast<float>(mFace->At(size)->size->metrics.ascender) / 64
                 : static_cast<float>(size);
}

} // namespace Orvan
