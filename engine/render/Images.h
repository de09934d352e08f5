#pragma once

#include <map>
#include <memory>
#include <tuple>
#include <unordered_map>
#include <vector>

#include "engine/assets/Texture.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace Orvan {

class Font;
enum class FontStyle;

using SdlTexture = std::unique_ptr<SDL_Texture, void (*)(SDL_Texture*)>;

// A character on a sheet of many.
struct DrawnGlyph {
    SDL_Texture* sheet = nullptr; // null: it has no ink
    Rect uv;
    Rect ink; // pixels, seen from the pen
};

enum class ImageKind { Plain, Gray, White }; // the last one is its shape

// Covers what is not quite transparent with rectangles; places as in `Vertex::uv`.
std::vector<Rect> ShapeOf(const std::vector<Color32>& pixels, int width, int height);

// The drawing device's copies of textures and characters, made when they are first drawn.
class Images {
public:
    explicit Images(SDL_Renderer& renderer);
    bool IsSoftware() const { return mIsSoftware; } // whether there is no graphics card

    void BeginFrame(); // lets go of what has ended
    void Clear();

    SDL_Texture* Find(const Texture& texture, ImageKind kind = ImageKind::Plain);
    // The parts that are not quite transparent; places as in `Vertex::uv`.
    const std::vector<Rect>& Shape(const Texture& texture);
    DrawnGlyph Find(Font& font, char32_t code, int size, FontStyle style);

private:
    struct Image {
        Ref<const Texture> source;
        int revision = -1;
        SdlTexture copies[3]{{nullptr, nullptr}, {nullptr, nullptr}, {nullptr, nullptr}}; // by `ImageKind`
        std::vector<Rect> shape;
        bool hasShape = false;
    };

    Image& Open(const Texture& texture);
    SdlTexture Make(int access, int width, int height, bool isOpaque = false) const;
    SdlTexture Upload(const Texture& texture, ImageKind kind) const;

    SDL_Renderer& mRenderer;
    bool mIsSoftware = false;
    std::unordered_map<int, Image> mImages; // by the texture's number

    std::map<std::tuple<int, char32_t, int, FontStyle>, DrawnGlyph> mGlyphs; // by font, code, size, style
    std::vector<SdlTexture> mSheets;
    int mRowX = 0, mRowY = 0, mRowHeight = 0; // the place for the next character on the last sheet
};

} // namespace Orvan
