/*
 * Builds the meshes of images: a sprite shown whole, in nine parts, in tiles or partly filled, or
 * a plain texture. Image::BuildMesh takes the rectangle from the transform and the texture place
 * from the sprite, shrinks the rectangle when the aspect is kept, and hands both to the builder
 * for its type. Each builder gives every piece of the rectangle the matching piece of the texture
 * place. Without a sprite the image is a rectangle in its color.
 */
#include "engine/ui/Image.h"

#include <algorithm>

#include "engine/ui/UiSpace.h"

namespace Orvan {

ORVAN_DEFINE(Image)
ORVAN_DEFINE(RawImage)

namespace {

// Cuts by shares from 0 to 1, so the same cut fits both the rectangle and its texture place. From
// 0.25 to 0.75 of a rectangle at 100 with width 200 gives 150 and width 100.
Rect Part(const Rect& whole, Vec2 from, Vec2 to) {
    return {whole.x + whole.width * from.x, whole.y + whole.height * from.y, whole.width * (to.x - from.x),
            whole.height * (to.y - from.y)};
}

// Nine parts, of which the corners keep their size.
void BuildSliced(UiMesh& mesh, const Rect& place, const Sprite& sprite, const Rect& uv, Color color) {
    const Vec4 border = sprite.border;
    // Borders that don't fit share the room.
    const float narrow = std::min(1.0f, place.width / std::max(border.x + border.z, 0.001f));
    const float low = std::min(1.0f, place.height / std::max(border.y + border.w, 0.001f));
    // With borders of 30 and 30 in a width of 40, narrow is 2/3 and each border takes 20. The
    // middle is then left without room.
    const float x[] = {place.x, place.x + border.x * narrow, place.XMax() - border.z * narrow, place.XMax()};
    const float y[] = {place.y, place.y + border.y * low, place.YMax() - border.w * low, place.YMax()};
    // From sprite pixels to texture shares. The borders here are not narrowed, so a corner without
    // enough room is squeezed but shows its whole picture.
    const float perX = uv.width / std::max(sprite.rect.width, 1.0f);
    const float perY = uv.height / std::max(sprite.rect.height, 1.0f);
    const float u[] = {uv.x, uv.x + border.x * perX, uv.XMax() - border.z * perX, uv.XMax()};
    const float v[] = {uv.y, uv.y + border.y * perY, uv.YMax() - border.w * perY, uv.YMax()};
    for (int row = 0; row < 3; ++row) {
        for (int column = 0; column < 3; ++column) {
            const Rect part{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if (part.width <= 0 || part.height <= 0) continue;
            mesh.AddQuad(part, {u[column], v[row], u[column + 1] - u[column], v[row + 1] - v[row]}, color);
        }
    }
}

void BuildTiled(UiMesh& mesh, const Rect& place, const Sprite& sprite, const Rect& uv, Color color) {
    constexpr float kMostTiles = 1 << 20; // of more, one is stretched
    // At least 1, since the divisions and the steps of the loops below rely on a tile that is not
    // zero.
    const Vec2 tile{std::max(sprite.rect.width, 1.0f), std::max(sprite.rect.height, 1.0f)};
    if (std::ceil(place.width / tile.x) * std::ceil(place.height / tile.y) > kMostTiles)
        return mesh.AddQuad(place, uv, color);
    for (float y = 0; y < place.height; y += tile.y) {
        for (float x = 0; x < place.width; x += tile.x) {
            // Tiles start at the lower left, and the last ones are cut, not squeezed. A width of
            // 250 with tiles of 100 gives 100, 100 and 50, the last showing the left half.
            const Vec2 size{std::min(tile.x, place.width - x), std::min(tile.y, place.height - y)};
            const Rect part = Part(uv, {0, 0}, {size.x / tile.x, size.y / tile.y});
            mesh.AddQuad({place.x + x, place.y + y, size.x, size.y}, part, color);
        }
    }
}

// The corners of the unit square, clockwise from the lower left.
constexpr Vec2 kCorners[] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
// The middles of the sides, clockwise from the lower one. fillOrigin picks from these or from the
// corners.
constexpr Vec2 kSides[] = {{0.5f, 0}, {0, 0.5f}, {0.5f, 1}, {1, 0.5f}};

} // namespace

void Image::Describe(TypeInfo& info) {
    info.Field("sprite", &Image::sprite)
        .Field("imageType", &Image::type)
        .Field("fillMethod", &Image::fillMethod)
        .Field("fillOrigin", &Image::fillOrigin)
        .Field("fillClockwise", &Image::fillClockwise)
        .Field("preserveAspect", &Image::preserveAspect)
        .Property("fillAmount", &Image::GetFillAmount, &Image::SetFillAmount);
}

Texture* Image::MainTexture() const {
    return sprite ? sprite->texture.get() : nullptr;
}

void Image::SetNativeSize() {
    if (!sprite) return;
    RectPlacement& rect = GetTransform().AddRect();
    // With both anchors at one point, sizeDelta alone makes the size.
    rect.anchorMax = rect.anchorMin;
    rect.sizeDelta = sprite->rect.Size();
}

LayoutSize Image::GetLayoutSize(Axis axis) const {
    if (!sprite) return {0, 0, -1};
    const Vec4 border = sprite->border;
    if (type == ImageType::Sliced || type == ImageType::Tiled) {
        // Only the borders need room here, as the middle stretches or repeats. Borders of 12 and 8
        // at the sides ask for 20.
        return {0, axis == Axis::Horizontal ? border.x + border.z : border.y + border.w, -1};
    }
    return {0, axis == Axis::Horizontal ? sprite->rect.width : sprite->rect.height, -1};
}

void Image::BuildMesh(UiMesh& mesh) const {
    if (!sprite) return Graphic::BuildMesh(mesh);
    Rect place = UiSpace::Local(GetTransform());
    const Rect uv = sprite->Uv();
    const bool isWhole = type == ImageType::Simple || type == ImageType::Filled;
    // Sliced and tiled images ignore the aspect. A square sprite in 200 by 100 becomes 100 by 100,
    // moved in by 50 at each side. The heights are tested because the ratio divides by one and a
    // flat place has nothing to fit.
    if (preserveAspect && isWhole && sprite->rect.height > 0 && place.height > 0) {
        const float ratio = sprite->rect.width / sprite->rect.height;
        const Vec2 size{std::min(place.width, place.height * ratio),
                        std::min(place.height, place.width / ratio)};
        place = {place.Center().x - size.x / 2, place.Center().y - size.y / 2, size.x, size.y};
    }
    switch (type) {
    case ImageType::Simple:
        return mesh.AddQuad(place, uv, color);
    case ImageType::Sliced:
        return BuildSliced(mesh, place, *sprite, uv, color);
    case ImageType::Tiled:
        return BuildTiled(mesh, place, *sprite, uv, color);
    case ImageType::Filled:
        return BuildFilled(mesh, place, uv);
    }
}

void Image::BuildFilled(UiMesh& mesh, const Rect& place, const Rect& uv) const {
    if (mFillAmount <= 0) return;
    if (mFillAmount >= 1) return mesh.AddQuad(place, uv, color);
    if (fillMethod == FillMethod::Horizontal || fillMethod == FillMethod::Vertical) {
        // An origin other than 0 fills from the far end: an amount of 0.3 shows 0.7 to 1. The
        // texture is cut alike, so the picture is uncovered and not squeezed.
        const float from = fillOrigin == 0 ? 0 : 1 - mFillAmount, to = from + mFillAmount;
        const bool isFlat = fillMethod == FillMethod::Horizontal;
        const Vec2 low = isFlat ? Vec2{from, 0} : Vec2{0, from}, high = isFlat ? Vec2{to, 1} : Vec2{1, to};
        return mesh.AddQuad(Part(place, low, high), Part(uv, low, high), color);
    }
    // A fan of triangles around the middle of the circle, along the border of the unit square.
    struct Turn {
        Vec2 middle;
        float degrees; // where the fan begins, clockwise from the left
        float span;
    };

    // Clamped because it is an index into the four corners or sides.
    const auto origin = static_cast<std::size_t>(std::clamp(fillOrigin, 0, 3));
    const float quarter = 90 * static_cast<float>(origin);
    // 0 degrees is left, 90 up, 180 right and 270 down. Radial90 at origin 0 turns around the
    // lower left corner from up to right, which covers the whole square.
    const Turn turn = fillMethod == FillMethod::Radial90    ? Turn{kCorners[origin], 90 + quarter, 90}
                      : fillMethod == FillMethod::Radial180 ? Turn{kSides[origin], quarter, 180}
                                                            : Turn{{0.5f, 0.5f}, 270 + quarter, 360};
    const int first = static_cast<int>(mesh.vertices.size());
    const auto add = [&](Vec2 at) {
        mesh.vertices.push_back({{place.x + place.width * at.x, place.y + place.height * at.y},
                                 {uv.x + uv.width * at.x, uv.y + uv.height * at.y},
                                 color});
    };
    // The middle must be added first: it is corner 0 of every triangle, and border point i follows
    // as vertex i + 1.
    add(turn.middle);
    constexpr int kSteps = 32;
    for (int i = 0; i <= kSteps; ++i) {
        const float part = mFillAmount * static_cast<float>(i) / kSteps;
        // Counterclockwise begins at the other end of the span. For Radial90 at origin 0 and half
        // filled, clockwise runs from 90 to 135 degrees, otherwise from 180 back to 135.
        const float angle = (turn.degrees + turn.span * (fillClockwise ? part : 1 - part)) * DegToRad;
        const Vec2 way{-std::cos(angle), std::sin(angle)};
        // As far as the border.
        const float x = way.x > 1e-6f    ? (1 - turn.middle.x) / way.x
                        : way.x < -1e-6f ? -turn.middle.x / way.x
                                         : 9;
        const float y = way.y > 1e-6f    ? (1 - turn.middle.y) / way.y
                        : way.y < -1e-6f ? -turn.middle.y / way.y
                                         : 9;
        // The nearer of the two borders ends the ray. A ray along an axis never meets one pair of
        // sides and gets 9, more than any way within the unit square. From the center at 45
        // degrees both are about 0.707, which leads to the upper left corner.
        add(turn.middle + way * std::min(x, y));
        // A triangle needs two border points, so the first makes none: 33 points give 32
        // triangles.
        if (i == 0) continue;
        for (const int corner : {0, i, i + 1})
            mesh.triangles.push_back(first + corner);
    }
}

void RawImage::Describe(TypeInfo& type) {
    type.Field("texture", &RawImage::texture).Field("uvRect", &RawImage::uvRect);
}

void RawImage::BuildMesh(UiMesh& mesh) const {
    // uvRect is used as it is: {0.5, 0, 0.5, 1} stretches the right half of the texture over the
    // whole rectangle.
    mesh.AddQuad(UiSpace::Local(GetTransform()), uvRect, color);
}

} // namespace Orvan
