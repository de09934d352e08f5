#include "engine/render/Painter.h"

#include <algorithm>
#include <cstring>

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

// From 0 to 1, also for not-a-number: the software renderer would read from outside of the texture.
float PartOf(float place) {
    return place > 0 ? Clamp01(place) : 0;
}

// Whether SDL copies upright rectangles. On top of its version 3, when patch numbers begin at 50, it draws
// them as triangles.
bool CopiesRectangles() {
    SDL_version version;
    SDL_GetVersion(&version);
    return version.patch < 50;
}

// Whether the corners show an upright rectangle of the texture upright, and in one colour.
bool IsCopy(const std::vector<SDL_Vertex>& corners, Vec2 texture) {
    constexpr float kSlack = 0.1f; // pixels of the texture
    if (corners.size() != 4) return false;
    for (std::size_t i = 0; i < 4; ++i) {
        const SDL_Vertex &a = corners[i], &b = corners[(i + 1) % 4];
        const float u = (b.tex_coord.x - a.tex_coord.x) * texture.x;
        const float v = (b.tex_coord.y - a.tex_coord.y) * texture.y;
        const bool isLevel = a.position.y == b.position.y && std::abs(v) < kSlack;
        const bool isSteep = a.position.x == b.position.x && std::abs(u) < kSlack;
        if (!isLevel && !isSteep) return false;
        if (std::memcmp(&a.color, &b.color, sizeof(SDL_Color)) != 0) return false;
    }
    return true;
}

// The software renderer counts the texture's pixels from a rectangle's first corner to the third, and cuts
// fractions off. If it found none, it would fill with plain colour: let it find one.
void ShowPixel(std::vector<SDL_Vertex>& corners, float SDL_FPoint::*axis, float pixels) {
    float &from = corners[0].tex_coord.*axis, &to = corners[2].tex_coord.*axis;
    if (std::trunc(to * pixels - std::floor(from * pixels)) != 0) return;
    const float pixel = std::min(std::floor(std::min(from, to) * pixels), pixels - 1);
    from = (pixel + 0.25f) / pixels;
    to = std::min(1.0f, (pixel + 1.25f) / pixels);
}

// A triangle that shows nothing but the texture's very end would be read from behind it.
void KeepInside(SDL_Vertex* triangle, float SDL_FPoint::*axis, float pixels) {
    const auto isAtEnd = [&](const SDL_Vertex& one) { return one.tex_coord.*axis == 1; };
    if (std::all_of(triangle, triangle + 3, isAtEnd)) triangle->tex_coord.*axis -= 0.5f / pixels;
}

} // namespace

Look::Look(const Material* material) {
    if (!material) return;
    if (material->Has("_Color")) tint = material->Get<Color>("_Color");
    // The game writes half of it for all; nothing else of that colour is drawn.
    if (material->Has("_TintColor")) tint.a *= std::min(2 * material->Get<Color>("_TintColor").a, 1.0f);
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
    const Vec2 screen = Screen::Size();
    mScale = {static_cast<float>(width) / screen.x, static_cast<float>(height) / screen.y};
}

void Painter::Clear(const Rect& place, Color color) {
    Flush();
    const SDL_Color fill = ToSdl(color);
    const float top = Screen::Size().y - place.YMax();
    const SDL_FRect area{place.x * mScale.x, top * mScale.y, place.width * mScale.x, place.height * mScale.y};
    SDL_SetRenderDrawColor(mRenderer, fill.r, fill.g, fill.b, 255);
    SDL_SetRenderDrawBlendMode(mRenderer, SDL_BLENDMODE_NONE);
    SDL_RenderFillRectF(mRenderer, &area);
    SDL_SetRenderDrawBlendMode(mRenderer, SDL_BLENDMODE_BLEND);
}

void Painter::Draw(DrawnPolygon& polygon, SDL_Texture* texture) {
    if (polygon.size() < 3) return;
    if (texture != mTexture) {
        Flush();
        mTexture = texture;
        int width = 1, height = 1;
        if (texture) SDL_QueryTexture(texture, nullptr, nullptr, &width, &height);
        mSize = {static_cast<float>(width), static_cast<float>(height)};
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
    for (Vertex& one : polygon)
        one.uv -= {left, low}; // large numbers don't grow by 1
    DrawnPolygon tile;
    for (float v = 0; v < high - low; ++v) {
        for (float u = 0; u < right - left; ++u) {
            tile = polygon;
            CutToUv(tile, {u, v, 1, 1});
            for (Vertex& one : tile)
                one.uv -= {u, v};
            Add(tile);
        }
    }
}

void Painter::Add(const DrawnPolygon& polygon) {
    const float top = Screen::Size().y;
    mCorners.clear();
    for (const Vertex& one : polygon) {
        // The software renderer cuts fractions off: places go to the nearest pixel, texture places a little
        // further than they lie. Corners that differ by a rounding error alone must not part at a half.
        constexpr float kSlack = 0.01f;
        const SDL_FPoint place{std::round(one.place.x * mScale.x + kSlack),
                               std::round((top - one.place.y) * mScale.y + kSlack)};
        const SDL_FPoint uv{PartOf(one.uv.x + 0.02f / mSize.x), PartOf(1 - one.uv.y + 0.02f / mSize.y)};
        mCorners.push_back({place, ToSdl(one.color), uv});
    }
    // The software renderer copies a rectangle exactly when it comes as two triangles that share its upper
    // left and its lower right corner. It takes some others for rectangles, too, unless they share none.
    const auto fromUpperLeft = [](const SDL_Vertex& one) { return one.position.x + one.position.y; };
    if (mCorners.size() == 4)
        std::rotate(mCorners.begin(), std::ranges::min_element(mCorners, {}, fromUpperLeft), mCorners.end());
    // It also multiplies a triangle's surface by texture places in 32 bits: large ones are halved.
    constexpr float kLargest = 4e8f;
    const Rect bounds = BoundsOf(polygon);
    const float surface = bounds.width * mScale.x * bounds.height * mScale.y;
    const bool isLarge = mImages.IsSoftware() && surface * std::max(mSize.x, mSize.y) > kLargest;
    if (IsCopy(mCorners, mSize) && (!isLarge || CopiesRectangles())) {
        if (mImages.IsSoftware()) {
            ShowPixel(mCorners, &SDL_FPoint::x, mSize.x);
            ShowPixel(mCorners, &SDL_FPoint::y, mSize.y);
        }
        const int first = static_cast<int>(mVertices.size());
        mVertices.insert(mVertices.end(), mCorners.begin(), mCorners.end());
        for (const int corner : {0, 1, 2, 0, 2, 3})
            mTriangles.push_back(first + corner);
        return;
    }
    if (isLarge) {
        DrawnPolygon left = polygon, right = polygon;
        Cut(left, {{-1, 0, 0}, {}, bounds.Center().x});
        Cut(right, {{1, 0, 0}, {}, -bounds.Center().x});
        Add(left);
        Add(right);
        return;
    }
    for (std::size_t i = 2; i < mCorners.size(); ++i) {
        for (const std::size_t corner : {std::size_t{0}, i - 1, i}) {
            mTriangles.push_back(static_cast<int>(mVertices.size()));
            mVertices.push_back(mCorners[corner]);
        }
        KeepInside(&mVertices.back() - 2, &SDL_FPoint::x, mSize.x);
        KeepInside(&mVertices.back() - 2, &SDL_FPoint::y, mSize.y);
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
