/*
 * Turns meshes, sprites and lines into textured polygons and paints them from back to front.
 * `Collect` walks the active objects, projects their surfaces and stores them as faces whose
 * corners lie one after another in `mCorners`, then sorts the faces. `DrawUpTo` goes on in that
 * list from where it last stopped, so that a caller with rising sorting orders can draw other
 * things in between. `mPolygon` is the shared workspace: the helpers fill it, and `Add` reads it
 * before the next surface replaces it.
 */
#include "engine/render/ScenePainter.h"

#include <algorithm>
#include <optional>
#include <span>
#include <tuple>

#include "engine/Layers.h"
#include "engine/SceneObject.h"
#include "engine/assets/TexturePlace.h"
#include "engine/render/View.h"
#include "engine/scene/Camera.h"
#include "engine/scene/LineRenderer.h"
#include "engine/scene/MeshRenderer.h"
#include "engine/scene/SpriteRenderer.h"

namespace Orvan {
namespace {

constexpr float kLineWidth = 2; // pixels

// Null for a place outside of the list, negative ones included, so that a mesh may have fewer
// texture places or colours than corners.
template <class T> const T* At(const std::vector<T>& list, int place) {
    return place >= 0 && static_cast<std::size_t>(place) < list.size()
               ? &list[static_cast<std::size_t>(place)]
               : nullptr;
}

// Nothing when the mesh has no such corner.
std::optional<Vertex> CornerOf(const Mesh& mesh, int corner) {
    const Vec3* vertex = At(mesh.vertices, corner);
    if (!vertex) return {};
    const Vec2* uv = At(mesh.uv, corner);
    const Color* color = At(mesh.colors, corner);
    return Vertex{*vertex, uv ? *uv : Vec2(), color ? *color : Color::White};
}

// Whether the fourth corner ends a parallelogram, on the texture as well.
bool IsEven(const DrawnPolygon& triangle, const Vertex& fourth) {
    // In a parallelogram the opposite corners have equal sums, so the fourth is the first plus the
    // third minus the second: (0, 0), (0, 1), (1, 1) ask for (1, 0). Only then does one surface
    // show the same as the two triangles.
    const Vec3 place = triangle[0].place + triangle[2].place - triangle[1].place - fourth.place;
    const Vec2 uv = triangle[0].uv + triangle[2].uv - triangle[1].uv - fourth.uv;
    return place.LengthSquared() < 1e-8f && uv.LengthSquared() < 1e-8f;
}

// Takes a triangle, or two that are one surface: those are drawn faster. Returns the place of the next one.
std::size_t TakeCorners(const Mesh& mesh, std::size_t first, const Placement& place, DrawnPolygon& polygon) {
    polygon.clear();
    // At least three indices must be left; the caller's loop sees to that.
    const std::span<const int> rest = std::span(mesh.triangles).subspan(first);
    for (const int corner : rest.first(3)) {
        if (const std::optional<Vertex> one = CornerOf(mesh, corner)) polygon.push_back(*one);
    }
    // Fits indices like 0 1 2 2 3 0: the second triangle begins where the first one ends and ends
    // where it began, so its middle index is the new corner.
    if (polygon.size() == 3 && rest.size() >= 6 && rest[3] == rest[2] && rest[5] == rest[0]) {
        const std::optional<Vertex> fourth = CornerOf(mesh, rest[4]);
        if (fourth && IsEven(polygon, *fourth)) polygon.push_back(*fourth);
    }
    for (Vertex& one : polygon)
        one.place = place(one.place);
    // Also moves on by 3 when a corner was missing and the polygon is too short to draw; otherwise
    // the caller would never get past that triangle.
    return first + (polygon.size() == 4 ? 6 : 3);
}

void TakeCorners(const SpriteRenderer& renderer, const SpriteRenderer::Pose& pose, const View& view,
                 DrawnPolygon& polygon) {
    polygon.clear();
    const Sprite& sprite = *pose.sprite;
    const Vec2 size = sprite.rect.Size() / SpriteRenderer::PixelsPerUnit * pose.size;
    const auto width = static_cast<float>(sprite.texture->Width());
    const auto height = static_cast<float>(sprite.texture->Height());
    const Placement place = renderer.facesCamera ? view.TowardsCamera(renderer.GetTransform())
                                                 : Placement(renderer.GetTransform());
    const float sine = std::sin(pose.turn * DegToRad), cosine = std::cos(pose.turn * DegToRad);
    Color color = renderer.color;
    color.a *= pose.alpha;
    // From the lower left corner by way of the upper left one. `AddSurface` relies on this order
    // when it takes the second and the fourth corner as the ends of two sides.
    for (const Vec2 corner : {Vec2{0, 0}, Vec2{0, 1}, Vec2{1, 1}, Vec2{1, 0}}) {
        // Measured from the pivot, so that the turn below goes round it; the shift comes after the
        // turn and is not turned with it.
        const Vec2 from{(corner.x - sprite.pivot.x) * size.x, (corner.y - sprite.pivot.y) * size.y};
        polygon.push_back({place({from.x * cosine - from.y * sine + pose.shift.x,
                                  from.x * sine + from.y * cosine + pose.shift.y, 0}),
                           {(sprite.rect.x + corner.x * sprite.rect.width) / width,
                            (sprite.rect.y + corner.y * sprite.rect.height) / height},
                           color});
    }
}

struct LinePlace {
    Vec3 position;
    float along; // 0 to 1: all stretches between two points count alike
};

// Calls back for each part of a line that lies between two of its points or colours.
template <class Call> void ForEachPart(const LineRenderer& line, Call&& call) {
    if (line.points.size() < 2) return;
    // In steps so short that each point and each colour is at the end of one.
    const std::size_t toColor = line.points.size() - 1;
    // With 3 points and 4 colours there are 2 * 3 = 6 steps: the points lie at 0, 3 and 6, the
    // colours at 0, 2, 4 and 6.
    const std::size_t toPoint = std::max<std::size_t>(line.colors.size(), 2) - 1;
    const std::size_t all = toColor * toPoint;
    const auto at = [&](std::size_t step) -> LinePlace {
        const std::size_t point = step / toPoint;
        const float beyond = static_cast<float>(step % toPoint) / static_cast<float>(toPoint);
        // At the last step `point` is already the last one and `beyond` is 0; the limit keeps the
        // second index inside the list.
        return {Vec3::Lerp(line.points[point], line.points[std::min(point + 1, toColor)], beyond),
                static_cast<float>(step) / static_cast<float>(all)};
    };
    for (std::size_t from = 0, to; from < all; from = to) {
        // The next point or the next colour, whichever comes first. In the example above, the
        // parts end at 2, 3, 4 and 6.
        to = std::min((from / toPoint + 1) * toPoint, (from / toColor + 1) * toColor);
        call(at(from), at(to));
    }
}

// Part of a line: projected, and a surface if the line has a width.
void TakeLine(const LineRenderer& line, const LinePlace& from, const LinePlace& to, const View& view,
              DrawnPolygon& polygon) {
    polygon.clear();
    const Vec3 fromCamera = from.position - view.GetCamera()->GetTransform().Position();
    // At right angles to both the line and the way from the camera, so that the flat band turns
    // its face to the camera.
    const Vec3 side = Vec3::Cross(to.position - from.position, fromCamera).Normalized();
    for (const LinePlace* end : {&from, &to}) {
        const Color color = line.ColorAt(end->along);
        const Vec3 half = side * (Lerp(line.startWidth, line.endWidth, end->along) / 2);
        // An end without width gives a single corner: the part becomes a triangle, or two bare
        // points for `Widen` when both ends have none.
        if (half == Vec3()) {
            polygon.push_back({end->position, {end->along, 0}, color});
        } else { // around the surface: there on one side, and back on the other
            const float first = end == &to ? 1.0f : -1.0f;
            polygon.push_back({end->position + half * first, {end->along, 0.5f + first / 2}, color});
            polygon.push_back({end->position - half * first, {end->along, 0.5f - first / 2}, color});
        }
    }
    view.Project(polygon);
}

// Gives a projected line its width.
void Widen(DrawnPolygon& line) {
    // Negative widths get here with more than two corners. The one farthest from the first serves
    // as the other end.
    const auto farther =
        std::max_element(line.begin() + 1, line.end(), [&](const Vertex& a, const Vertex& b) {
            return Vec2::Distance(a.place.ToVec2(), line[0].place.ToVec2()) <
                   Vec2::Distance(b.place.ToVec2(), line[0].place.ToVec2());
        });
    const Vertex from = line[0], to = *farther;
    const Vec2 way = (to.place - from.place).ToVec2().Normalized() * (kLineWidth / 2);
    // The way turned by 90 degrees. For a line to the right it is (0, 1), and the corners lie one
    // pixel below and one above: two pixels in all.
    const Vec3 side{-way.y, way.x, 0};
    line.assign({from, from, to, to});
    line[0].place -= side;
    line[1].place += side;
    line[2].place += side;
    line[3].place -= side;
}

} // namespace

void ScenePainter::Collect(const View& view) {
    mFaces.clear();
    mCorners.clear();
    mDrawn = 0;
    for (const SceneObject* root : SceneObject::Roots())
        Collect(*root, view);
    // The distances have changed sides, so among equal orders and queues 9 comes before 4. The
    // sort must be stable: a face and the colour laid over it tie in everything, and the colour
    // has to stay behind its face in the list.
    std::stable_sort(mFaces.begin(), mFaces.end(), [](const Face& a, const Face& b) {
        return std::tuple(a.sortingOrder, a.renderQueue, b.distance) <
               std::tuple(b.sortingOrder, b.renderQueue, a.distance);
    });
}

void ScenePainter::Collect(const SceneObject& object, const View& view) {
    // Hides the children as well, whereas a layer that the camera leaves out hides only the
    // object's own renderers.
    if (!object.ActiveSelf()) return;
    if (Layers::Has(view.GetCamera()->cullingMask, object.layer)) {
        for (Component* component : object.Components()) {
            const Renderer* renderer = component->IsAlive() ? As<Renderer>(component) : nullptr;
            if (renderer && renderer->IsEnabled()) Collect(*renderer, view);
        }
    }
    const Transform& place = object.GetTransform();
    for (int i = 0; i < place.ChildCount(); ++i) {
        if (const Transform* child = place.Child(i)) Collect(child->GetSceneObject(), view);
    }
}

void ScenePainter::Collect(const Renderer& renderer, const View& view) {
    const Material* material =
        renderer.sharedMaterials.empty() ? nullptr : renderer.sharedMaterials.front().get();
    const Texture* texture = material ? material->MainTexture() : nullptr;
    if (renderer.GetType().IsA(MeshRenderer::StaticType())) {
        const Placement place(renderer.GetTransform());
        const MeshHolder* holder = renderer.GetComponent<MeshHolder>();
        const Mesh* mesh = holder ? holder->mesh.get() : nullptr;
        // The step is made by `TakeCorners`, by 3 or 6 indices. One or two left over at the end
        // are ignored.
        for (std::size_t i = 0; mesh && i + 2 < mesh->triangles.size();) {
            i = TakeCorners(*mesh, i, place, mPolygon);
            if (mPolygon.size() >= 3) AddSurface(renderer, material, texture, view);
        }
    } else if (const SpriteRenderer* sprite = As<SpriteRenderer>(&renderer)) {
        const SpriteRenderer::Pose pose = sprite->GetPose();
        // `TakeCorners` needs both of them.
        if (!pose.sprite || !pose.sprite->texture) return;
        TakeCorners(*sprite, pose, view, mPolygon);
        // The sprite's own texture counts here, not the material's.
        AddSurface(renderer, material, pose.sprite->texture.get(), view);
    } else if (const LineRenderer* line = As<LineRenderer>(&renderer)) {
        ForEachPart(*line, [&](const LinePlace& from, const LinePlace& to) {
            TakeLine(*line, from, to, view, mPolygon);
            if (mPolygon.size() < 2) return;
            // Without a width in the world the line gets a fixed one in pixels, which is why this
            // happens after the projection.
            if (line->startWidth <= 0 && line->endWidth <= 0) Widen(mPolygon);
            Add(renderer, material, texture);
        });
    }
}

// Pictures are drawn without perspective, so a surface that leads away from the camera is drawn in parts.
void ScenePainter::AddSurface(const Renderer& renderer, const Material* material, const Texture* texture,
                              const View& view) {
    constexpr float kMaxRatio = 0.04f; // natural logarithm, of a part
    constexpr int kMaxParts = 24;      // to either side
    const bool isWhole = !texture || mPolygon.size() != 4;
    const float ratio = isWhole ? 0 : std::log(view.DepthRatio(mPolygon));
    // A depth ratio of 2 has the logarithm 0.69, which makes 17 parts to either side, or 289
    // pieces. Below about 1.08 the surface stays whole.
    const int parts = std::clamp(static_cast<int>(ratio / kMaxRatio), 1, kMaxParts);
    if (parts == 1) {
        view.Project(mPolygon);
        return Add(renderer, material, texture);
    }
    // A copy, because `mPolygon` is filled anew for each part while `at` still reads the corners.
    mSurface = mPolygon;
    // Three corners are enough, since surfaces with four are parallelograms here.
    const Vertex &corner = mSurface[0], &up = mSurface[1], &right = mSurface[3];
    const auto at = [&](int x, int y) {
        const float u = static_cast<float>(x) / static_cast<float>(parts);
        const float v = static_cast<float>(y) / static_cast<float>(parts);
        return Vertex{corner.place + (right.place - corner.place) * u + (up.place - corner.place) * v,
                      corner.uv + (right.uv - corner.uv) * u + (up.uv - corner.uv) * v,
                      corner.color + (right.color - corner.color) * u + (up.color - corner.color) * v};
    };
    for (int x = 0; x < parts; ++x) {
        for (int y = 0; y < parts; ++y) {
            // Neighbours compute their common corners from the same numbers, so no gap opens
            // between them.
            mPolygon.assign({at(x, y), at(x, y + 1), at(x + 1, y + 1), at(x + 1, y)});
            view.Project(mPolygon);
            Add(renderer, material, texture);
        }
    }
}

void ScenePainter::Add(const Renderer& renderer, const Material* material, const Texture* texture) {
    // Nothing is left to draw, for instance when a mesh or a line has been cut away by the
    // projection.
    if (mPolygon.size() < 3) return;
    const Look look(material);
    const TexturePlace part = material ? TexturePlace::Of(*material) : TexturePlace();
    Face face{renderer.sortingOrder,
              material ? material->renderQueue : 0,
              0,
              mCorners.size(),
              mPolygon.size(),
              texture ? mPainter.GetImages().Find(*texture, look.image) : nullptr};
    for (Vertex& one : mPolygon) {
        one.color = one.color * look.tint;
        one.uv = Vec2::Scale(one.uv, part.scale) + part.offset;
        // Needs the depth that the projection leaves in `z`.
        face.distance = std::max(face.distance, one.place.z);
        mCorners.push_back(one);
    }
    mFaces.push_back(face);
    if (look.blend.a <= 0) return;
    // Its shape in the colour lies over it.
    if (texture) face.texture = mPainter.GetImages().Find(*texture, ImageKind::White);
    // The second face keeps the order and distance of the first, but has corners of its own,
    // because their colour differs.
    face.corner = mCorners.size();
    for (Vertex one : mPolygon) {
        // The corners already have their tint: an alpha of 0.5 there and 0.5 in the blend colour
        // give 0.25, so the colour fades along with the surface.
        const float alpha = one.color.a * look.blend.a;
        one.color = look.blend;
        one.color.a = alpha;
        mCorners.push_back(one);
    }
    mFaces.push_back(face);
}

void ScenePainter::DrawUpTo(int sortingOrder) {
    // The list is sorted by this order first, so the loop can stop at the first face that is
    // higher. With orders 0, 0 and 3, a call with 0 draws two faces and a later one with 5 draws
    // the third.
    for (; mDrawn < mFaces.size() && mFaces[mDrawn].sortingOrder <= sortingOrder; ++mDrawn) {
        const Face& face = mFaces[mDrawn];
        const auto first = mCorners.begin() + static_cast<std::ptrdiff_t>(face.corner);
        // Drawing uses the polygon up, so it gets a copy of the stored corners.
        mPolygon.assign(first, first + static_cast<std::ptrdiff_t>(face.count));
        mPainter.Draw(mPolygon, face.texture);
    }
}

} // namespace Orvan
