/*
 * Holds SDL copies of textures and characters, made when they are first asked for. A texture has
 * one copy for each way of colouring, and all are dropped when its revision changes. Characters
 * are packed in rows onto shared sheets. `BeginFrame` throws away what is no longer needed, so it
 * has to come before the frame's drawing, and pointers from an earlier frame may not be kept.
 */
#include "engine/render/Images.h"

#include <SDL.h>

#include "engine/ui/Font.h"

namespace Orvan {
namespace {

constexpr int kSheetSide = 1024;
constexpr std::size_t kMaxSheets = 8; // more are thrown away, and the characters drawn anew

// The weights add up to 256, so white stays 255. Full green gives 255 * 151 / 256 = 150.
void Gray(std::vector<Color32>& pixels) {
    for (Color32& one : pixels)
        one.r = one.g = one.b = static_cast<std::uint8_t>((one.r * 77 + one.g * 151 + one.b * 28) / 256);
}

// Repeats each pixel. The software renderer leaves a pixel's width out of a texture: it must not be seen.
void Enlarge(std::vector<Color32>& pixels, int& width, int& height) {
    constexpr int kMinSide = 64;
    // Rounded up, so that the shorter side reaches 64: a side of 10 gives 73 / 10 = 7 and becomes
    // 70. Neither side may be 0.
    const int factor = (kMinSide + std::min(width, height) - 1) / std::min(width, height);
    // Long, thin pictures stay as they are: 8 by 1000 would need a factor of 8 and be 8000 long.
    if (factor == 1 || std::max(width, height) * factor > 4096) return;
    std::vector<Color32> large;
    for (int y = 0; y < height * factor; ++y) {
        for (int x = 0; x < width * factor; ++x)
            large.push_back(pixels[static_cast<std::size_t>(y / factor * width + x / factor)]);
    }
    pixels.swap(large);
    width *= factor;
    height *= factor;
}

} // namespace

// Runs of pixels, as high as they stay the same.
std::vector<Rect> ShapeOf(const std::vector<Color32>& pixels, int width, int height) {
    // Columns from `from` up to but without `to`, visible since the row `top`.
    struct Run {
        int from, to, top;
    };

    std::vector<Rect> shape;
    std::vector<Run> above, row;
    const Vec2 pixel{1 / static_cast<float>(width), 1 / static_cast<float>(height)};
    // One row more than there is: it stays empty and so closes the runs that reach the bottom
    // edge.
    for (int y = 0; y <= height; ++y) {
        row.clear();
        for (int x = 0; x < width && y < height; ++x) {
            if (pixels[static_cast<std::size_t>(y) * static_cast<std::size_t>(width) +
                       static_cast<std::size_t>(x)]
                    .a == 0)
                continue;
            if (row.empty() || row.back().to != x) row.push_back({x, x, y});
            row.back().to = x + 1;
        }
        for (const Run& old : above) {
            const auto same = std::find_if(row.begin(), row.end(), [&](const Run& one) {
                return one.from == old.from && one.to == old.to;
            });
            // Only a run with the same two ends goes on. Any other is closed here, and what
            // follows it starts a rectangle of its own.
            if (same != row.end()) {
                same->top = old.top;
            } else {
                // Rows count from the top, the rectangle from the bottom. In a picture of 4 by 4,
                // columns 1 and 2 of rows 1 and 2 are closed at `y` 3 and give {0.25, 0.25, 0.5,
                // 0.5}.
                shape.push_back({static_cast<float>(old.from) * pixel.x, 1 - static_cast<float>(y) * pixel.y,
                                 static_cast<float>(old.to - old.from) * pixel.x,
                                 static_cast<float>(y - old.top) * pixel.y});
            }
        }
        above.swap(row);
    }
    return shape;
}

Images::Images(SDL_Renderer& renderer) : mRenderer(renderer) {
    SDL_RendererInfo info;
    mIsSoftware = SDL_GetRendererInfo(&renderer, &info) == 0 && info.flags & SDL_RENDERER_SOFTWARE;
}

void Images::BeginFrame() {
    std::erase_if(mImages, [](const auto& entry) { return !entry.second.source; });
    if (mSheets.size() <= kMaxSheets) return;
    // The characters point into the sheets, so both go together. The place in the row needs no
    // reset, as `Find` does that when there is no sheet.
    mSheets.clear();
    mGlyphs.clear();
}

void Images::Clear() {
    mImages.clear();
    mSheets.clear();
    mGlyphs.clear();
}

SdlTexture Images::Make(int access, int width, int height, bool isOpaque) const {
    // Opaque pixels in a software window's own format are copied: that is several times faster. Those of less
    // than 4 bytes would get their tint twice.
    std::uint32_t format = SDL_PIXELFORMAT_RGBA32;
    SDL_Window* window = SDL_RenderGetWindow(&mRenderer);
    if (isOpaque && mIsSoftware && window) {
        const std::uint32_t own = SDL_GetWindowPixelFormat(window);
        if (SDL_BYTESPERPIXEL(own) == 4) format = own;
    }
    SDL_Texture* made = SDL_CreateTexture(&mRenderer, format, access, width, height);
    if (made) SDL_SetTextureBlendMode(made, isOpaque ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND);
    return {made, SDL_DestroyTexture};
}

Images::Image& Images::Open(const Texture& texture) {
    Image& image = mImages[texture.InstanceId()];
    // An entry just created has no source and is filled in here too. A new revision drops the
    // copies and the shape at once.
    if (!image.source || image.revision != texture.Revision()) {
        image = Image();
        image.source = &texture;
        image.revision = texture.Revision();
    }
    return image;
}

SdlTexture Images::Upload(const Texture& texture, ImageKind kind) const {
    std::vector<Color32> pixels = texture.Pixels();
    // Without pixels there is nothing to upload, and the copy is made as a target to draw into.
    if (pixels.empty()) return Make(SDL_TEXTUREACCESS_TARGET, texture.Width(), texture.Height());
    if (kind == ImageKind::Gray) Gray(pixels);
    if (kind == ImageKind::White)
        for (Color32& one : pixels)
            one.r = one.g = one.b = 255;
    int width = texture.Width(), height = texture.Height();
    if (mIsSoftware) Enlarge(pixels, width, height);
    // A single pixel that is not opaque makes the whole texture blend.
    const bool isOpaque = std::ranges::all_of(pixels, [](const Color32& one) { return one.a == 255; });
    SdlTexture made = Make(SDL_TEXTUREACCESS_STATIC, width, height, isOpaque);
    std::uint32_t format = 0;
    // `Make` may have chosen the window's format, so it is asked for. The query also fails when no
    // texture could be made, and nothing is uploaded then.
    if (SDL_QueryTexture(made.get(), &format, nullptr, nullptr, nullptr) == 0) {
        const int pitch = width * static_cast<int>(sizeof(Color32));
        if (format != SDL_PIXELFORMAT_RGBA32) // of as many bytes
            SDL_ConvertPixels(width, height, SDL_PIXELFORMAT_RGBA32, pixels.data(), pitch, format,
                              pixels.data(), pitch);
        SDL_UpdateTexture(made.get(), nullptr, pixels.data(), pitch);
    }
    return made;
}

SDL_Texture* Images::Find(const Texture& texture, ImageKind kind) {
    if (texture.Width() == 0) return nullptr;
    Image& image = Open(texture);
    // With a copy for each kind, what was drawn into one would be missing in the others.
    if (texture.Revision() == 0) kind = ImageKind::Plain; // drawn by the game itself
    SdlTexture& copy = image.copies[static_cast<int>(kind)];
    // A copy that could not be made stays null and is tried again at the next call.
    if (!copy) copy = Upload(texture, kind);
    return copy.get();
}

const std::vector<Rect>& Images::Shape(const Texture& texture) {
    Image& image = Open(texture);
    // A flag of its own, because a wholly transparent texture has an empty shape that would
    // otherwise be worked out each time.
    if (!std::exchange(image.hasShape, true)) {
        const std::vector<Color32> pixels = texture.Pixels();
        image.shape = pixels.empty() ? std::vector<Rect>{{0, 0, 1, 1}}
                                     : ShapeOf(pixels, texture.Width(), texture.Height());
    }
    return image.shape;
}

DrawnGlyph Images::Find(Font& font, char32_t code, int size, FontStyle style) {
    DrawnGlyph& drawn = mGlyphs[std::tuple(font.InstanceId(), code, size, style)];
    // Only a drawn character has a width. Blank, oversized or failed ones come back empty and are
    // looked at again the next time.
    if (drawn.ink.width > 0) return drawn;
    const Glyph& glyph = font.GetGlyph(code, size, style);
    if (glyph.width == 0 || glyph.width >= kSheetSide || glyph.height >= kSheetSide) return drawn;
    const Bytes ink = font.Draw(code, size, style);
    if (ink.empty()) return drawn;
    if (mRowX + glyph.width >= kSheetSide) {
        mRowX = 0;
        mRowY += std::exchange(mRowHeight, 0);
    }
    // Also true after the sheets were thrown away. A character that passed the size check above
    // fits on an empty sheet.
    if (mSheets.empty() || mRowY + glyph.height >= kSheetSide) {
        mSheets.push_back(Make(SDL_TEXTUREACCESS_STATIC, kSheetSide, kSheetSide));
        mRowX = mRowY = mRowHeight = 0;
    }
    std::vector<Color32> pixels;
    // White with the coverage as alpha, so that a tint alone gives the text its colour.
    for (const std::uint8_t coverage : ink)
        pixels.push_back({255, 255, 255, coverage});
    const SDL_Rect place{mRowX, mRowY, glyph.width, glyph.height};
    SDL_UpdateTexture(mSheets.back().get(), &place, pixels.data(),
                      glyph.width * static_cast<int>(sizeof(Color32)));
    const auto width = static_cast<float>(glyph.width), height = static_cast<float>(glyph.height);
    drawn.sheet = mSheets.back().get();
    // The sheet is filled from the top, while `uv` counts from the bottom: a character 256 high in
    // the first row begins at 1 - 256 / 1024 = 0.75.
    drawn.uv = {static_cast<float>(mRowX) / kSheetSide, 1 - (static_cast<float>(mRowY) + height) / kSheetSide,
                width / kSheetSide, height / kSheetSide};
    drawn.ink = glyph.Ink();
    // One free pixel to the right and below keeps neighbours apart.
    mRowX += glyph.width + 1;
    mRowHeight = std::max(mRowHeight, glyph.height + 1);
    return drawn;
}

} // namespace Orvan
