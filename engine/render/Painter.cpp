#include "engine/render/Painter.h"

#include <algorithm>

#include <SDL.h>

#include "engine/assets/Material.h"
#include "engine/device/Screen.h"

namespace Orvan {
namespace {

constexpr float kMaxTiles = 64; // to either side; what repeats more often is stretched

SDL_Color ToSdl(const Color& color) {
    const Color32 c = color.ToColor32();
    return {c.r, c.g, c.b, c.a};
}

// Whether four corners are those of a rectangle that isn't turned.
bool IsUpright(const SDL_Vertex* corners) {
    for (int i = 0; i < 4; ++i) {
        const SDL_FPoint &from = corners[i].position, &to = corners[(i + 1) % 4].position;
        if (from.x != to.x && from.y != to.y) return false;
    }
    return true;
}

// Lets four corners show a whole pixel of their texture when they show less.
void ShowPixel(SDL_Vertex* corners, float SDL_FPoint::*axis, float texel) {
    float low = 1, high = 0;
    for (int i = 0; i < 4; ++i) {
        low = std::min(low, corners[i].tex_coord.*axis);
        high = std::max(high, corners[i].tex_coord.*axis);
    }
    for (int i = 0; i < 4 && high - low < texel; ++i) {
        float& place = corners[i].tex_coord.*axis;
        if (place > (low + high) / 2) place = std::min(1.0f, low + texel);
    }
}

Vec2 ScreenSize() {
    return {static_cast<float>(Screen::width), static_cast<float>(Screen::height)};
}

} // namespace

Look::Look(const Material* material) {
    if (!material) return;
    if (material->Has("_Color")) tint = material->Get<Color>("_Color");
    if (material->Has("_Alpha")) tint.a *= material->Get<float>("_Alpha");
    if (material->Has("_ColorBlend")) blend = material->Get<Color>("_ColorBlend");
    if (material->ShaderName() == "UI/DefaultGray") image = ImageKind::Gray;
}

Painter::Painter(SDL_Renderer* renderer) : mRenderer(renderer), mImages(*renderer) {
    SDL_SetRenderDrawBlendMode(renderer, SDL_BLENDMODE_BLEND);
}

Painter::~Painter() {
    mImages.Clear(); // textures end before their renderer
    SDL_DestroyRenderer(mRenderer);
}

void Painter::Aim(const Texture* target) {
    Flush();
    SDL_SetRenderTarget(mRenderer, target ? mImages.Find(*target) : nullptr);
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(mRenderer, &width, &height);
    if (target) width = target->Width(), height = target->Height();
    const Vec2 screen = ScreenSize();
    mScale = {static_cast<float>(width) / screen.x, static_cast<float>(height) / screen.y};
}

void Painter::Clear(const Rect& place, Color color) {
    Flush();
    const SDL_Color fill = ToSdl(color);
    const float top = ScreenSize().y - place.YMax();
    const SDL_FRect area{place.x * mScale.x, top * mScale.y, place.width * mScale.x, place.height * mScale.y};
    SDL_SetRenderDrawColor(mRenderer, fill.r, fill.g, fill.b, 255);
    SDL_SetRenderDrawBlendMode(mRenderer, SDL_BLENDMODE_NONE);
    SDL_RenderFillRectF(mRenderer, &area);
    SDL_SetRenderDrawBlendMode(mRenderer, SDL_BLENDMODE_BLEND);
}

void Painter::Draw(Polygon& polygon, SDL_Texture* texture) {
    if (polygon.size() < 3) return;
    if (texture != mTexture) {
        Flush();
        mTexture = texture;
        int width = 1, height = 1;
        if (texture) SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
        mTexel = {1 / static_cast<float>(width), 1 / static_cast<float>(height)};
    }
    const Rect uv = UvBoundsOf(polygon);
    constexpr float kSlack = 0.0001f;
    const float left = std::floor(uv.x + kSlack), right = std::ceil(uv.XMax() - kSlack);
    const float low = std::floor(uv.y + kSlack), high = std::ceil(uv.YMax() - kSlack);
    if (!texture || (left >= 0 && low >= 0 && right <= 1 && high <= 1) ||
        !(right - left <= kMaxTiles && high - low <= kMaxTiles)) {
        Add(polygon);
        return;
    }
    Polygon tile;
    for (float v = low; v < high; ++v) {
        for (float u = left; u < right; ++u) {
            tile = polygon;
            CutToUv(tile, {u, v, 1, 1});
            for (Vertex& one : tile)
                one.uv -= {u, v};
            Add(tile);
        }
    }
}

void Painter::Add(const Polygon& polygon) {
    const int first = static_cast<int>(mVertices.size());
    const float top = ScreenSize().y;
    for (const Vertex& one : polygon) {
        // The software renderer cuts fractions off: places go to the nearest pixel, texture places a little
        // further than they lie. Corners that differ by a rounding error alone must not part at a half.
        constexpr float kSlack = 0.01f;
        const SDL_FPoint place{std::round(one.place.x * mScale.x + kSlack),
                               std::round((top - one.place.y) * mScale.y + kSlack)};
        const SDL_FPoint uv{Clamp01(one.uv.x + mTexel.x * 0.02f), Clamp01(1 - one.uv.y + mTexel.y * 0.02f)};
        mVertices.push_back({place, ToSdl(one.color), uv});
    }
    if (polygon.size() == 4) {
        // Otherwise the software renderer would fill it with plain colour.
        SDL_Vertex* corners = &mVertices[static_cast<std::size_t>(first)];
        if (mTexture && mImages.IsSoftware() && IsUpright(corners)) {
            ShowPixel(corners, &SDL_FPoint::x, mTexel.x);
            ShowPixel(corners, &SDL_FPoint::y, mTexel.y);
        }
        // Cut from the upper left to the lower right, a rectangle is copied exactly by the software renderer;
        // cut the other way, it loses its last row and column.
        const auto corner = [&](int i) {
            const SDL_FPoint place = mVertices[static_cast<std::size_t>(first + i)].position;
            return place.x + place.y;
        };
        int cut = std::min(corner(0), corner(2)) < std::min(corner(1), corner(3)) ? 0 : 1;
        // One that shows its picture turned by a quarter would be copied as if it were not turned.
        const Vec2 side = (polygon[1].place - polygon[0].place).ToVec2(),
                   part = polygon[1].uv - polygon[0].uv;
        const float across = std::abs(side.x * part.y) + std::abs(side.y * part.x);
        if (across > std::abs(side.x * part.x) + std::abs(side.y * part.y)) cut = 1 - cut;
        for (const int i : {cut, cut + 1, cut + 2, cut, cut + 2, (cut + 3) % 4})
            mTriangles.push_back(first + i);
        return;
    }
    for (int i = 2; i < static_cast<int>(polygon.size()); ++i) {
        for (const int corner : {0, i - 1, i})
            mTriangles.push_back(first + corner);
    }
}

void Painter::Flush() {
    if (!mTriangles.empty()) {
        // Opaque textures are blended only when they are drawn faintly.
        SDL_BlendMode own = SDL_BLENDMODE_BLEND;
        if (mTexture) SDL_GetTextureBlendMode(mTexture, &own);
        const auto isFaint = [](const SDL_Vertex& one) { return one.color.a < 255; };
        const bool isBlended = own == SDL_BLENDMODE_NONE && std::ranges::any_of(mVertices, isFaint);
        if (isBlended) SDL_SetTextureBlendMode(mTexture, SDL_BLENDMODE_BLEND);
        SDL_RenderGeometry(mRenderer, mTexture, mVertices.data(), static_cast<int>(mVertices.size()),
                           mTriangles.data(), static_cast<int>(mTriangles.size()));
        if (isBlended) SDL_SetTextureBlendMode(mTexture, own);
    }
    mVertices.clear();
    mTriangles.clear();
    mTexture = nullptr; // it may end now, and another one take its place in the memory
}

} // namespace Orvan
