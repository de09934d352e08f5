/*
 * Changes or builds the meshes of graphics, and places children. `Gradient` and `PolygonImage`
 * rework a mesh that is already there, while `SimpleRoundedImage` adds its own corners and
 * triangles to the one it is given. The order of the effects matters: `Gradient` splits a
 * rectangle of four corners into six, and `PolygonImage` leaves alone what does not have exactly
 * four. `CustomUILayout` is apart from these and sets the transforms of the children in each of
 * its frame updates.
 */
#include "ui/widgets/text/MeshEffects.h"

#include "engine/SceneObject.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

ORVAN_DEFINE(Gradient)
ORVAN_DEFINE(SimpleRoundedImage)
ORVAN_DEFINE(PolygonImage)
ORVAN_DEFINE(ChildLayoutConfig)
ORVAN_DEFINE(CustomUILayout)

void Gradient::Describe(TypeInfo& type) {
    type.Field("topColor", &Gradient::topColor)
        .Field("bottomColor", &Gradient::bottomColor)
        .Field("GradientType", &Gradient::GradientType);
}

void Gradient::ModifyMesh(UiMesh& mesh) const {
    // Each triangle gets corners of its own.
    std::vector<UiVertex> corners;
    // The indices point into the old corners, so these are swapped out only after the loop.
    // Afterwards the indices simply count up, and a rectangle with four corners and six indices
    // has six corners, which the patterns below rely on.
    for (int& corner : mesh.triangles) {
        corners.push_back(mesh.vertices.at(static_cast<std::size_t>(corner)));
        corner = static_cast<int>(corners.size()) - 1;
    }
    mesh.vertices.swap(corners);
    if (GradientType == LeftToRight && GetComponent<Text>()) return BlendAcross(mesh);

    // Which corners of a rectangle's two triangles have the upper colour
    constexpr bool kAcross[] = {false, true, true, true, false, false};
    constexpr bool kOther[] = {true, true, false, false, false, true};
    // `kAcross` is for images from left to right; a graphic that is neither text nor image gets
    // `kOther` in both directions.
    const auto& isTop = GradientType == LeftToRight && GetComponent<Image>() ? kAcross : kOther;
    const Graphic* graphic = GetComponent<Graphic>();
    // Goes by whole groups of six: of 9 corners the last 3 keep their colour. Corner 7 takes entry
    // 1 of the pattern.
    for (std::size_t i = 0; i < mesh.vertices.size() / 6 * 6; ++i) {
        mesh.vertices[i].color = isTop[i % 6] ? topColor : bottomColor;
        // The transparency comes from the graphic's own colour, not from the two of the gradient.
        mesh.vertices[i].color.a = graphic->color.a;
    }
}

void Gradient::BlendAcross(UiMesh& mesh) const {
    const auto isLeft = [](const UiVertex& a, const UiVertex& b) { return a.position.x < b.position.x; };
    const auto [first, last] = std::minmax_element(mesh.vertices.begin(), mesh.vertices.end(), isLeft);
    // Both are the end when the mesh is empty, and must not be read then.
    if (first == last) return;
    const float left = first->position.x, width = last->position.x - left;
    if (width <= 0) return; // nothing but blanks
    // Blends over the whole width of the text, not over each letter: with corners from 10 to 30,
    // one at 15 is a quarter of the way to `bottomColor`.
    for (UiVertex& one : mesh.vertices)
        one.color = Color::Lerp(topColor, bottomColor, (one.position.x - left) / width);
}

void SimpleRoundedImage::Describe(TypeInfo& type) {
    type.Field("Radius", &SimpleRoundedImage::Radius).Field("TriangleNum", &SimpleRoundedImage::TriangleNum);
}

void SimpleRoundedImage::BuildMesh(UiMesh& mesh) const {
    Rect place = UiSpace::Local(GetTransform()), uv;
    if (sprite && sprite->rect.width > 0 && sprite->rect.height > 0) {
        const Vec4 padding = sprite->padding;
        // The padding is in units of the sprite and has to be scaled: a sprite 100 wide in a place
        // 200 wide has a unit of 2, so paddings of 10 and 5 move the left side by 20 and leave a
        // width of 170.
        const Vec2 unit{place.width / std::round(sprite->rect.width),
                        place.height / std::round(sprite->rect.height)};
        place = {place.x + padding.x * unit.x, place.y + padding.y * unit.y,
                 place.width - (padding.x + padding.z) * unit.x,
                 place.height - (padding.y + padding.w) * unit.y};
        uv = sprite->Uv();
    }
    // Nothing is drawn without an area, and `add` divides by both sides.
    if (place.width <= 0 || place.height <= 0) return;
    // At most half of the shorter side, so that the corners cannot overlap: 30 becomes 20 in a
    // place of 40 by 100. A negative radius becomes 0.
    const float radius = std::max(std::min({Radius, place.width / 2, place.height / 2}), 0.0f);
    const int first = static_cast<int>(mesh.vertices.size());
    const auto add = [&](Vec2 at) { // from the lower left corner
        mesh.vertices.push_back(
            {{place.x + at.x, place.y + at.y},
             {uv.x + uv.width * at.x / place.width, uv.y + uv.height * at.y / place.height},
             color});
    };
    const float right = place.width - radius, top = place.height - radius;
    for (const Vec2 at :
         {Vec2{0, top}, Vec2{0, radius}, Vec2{radius, place.height}, Vec2{radius, top}, Vec2{radius, radius},
          Vec2{radius, 0}, Vec2{right, place.height}, Vec2{right, top}, Vec2{right, radius}, Vec2{right, 0},
          Vec2{place.width, top}, Vec2{place.width, radius}})
        add(at);
    // Three rectangles from the twelve points above, whose order these numbers rely on: the left
    // strip, the middle one in full height, and the right strip. The strips leave out the corners,
    // which the fans fill. `first` is added since the mesh may already have corners.
    for (const int corner : {1, 0, 3, 1, 3, 4, 5, 2, 6, 5, 6, 9, 8, 7, 10, 8, 10, 11})
        mesh.triangles.push_back(first + corner);

    // A fan for each corner, from the right one at the top on
    const int count = std::clamp(TriangleNum, MinTriangleNum, MaxTriangleNum);
    int quarter = 0;
    // The inner points at the upper right, upper left, lower left and lower right, in step with
    // `quarter`, which turns the angle on by 90 degrees each time. With a `count` of 2 the first
    // fan has rim points at 0, 45 and 90 degrees and two triangles.
    for (const int middle : {7, 3, 4, 8}) {
        const int begin = static_cast<int>(mesh.vertices.size());
        const Vec2 center =
            mesh.vertices[static_cast<std::size_t>(first + middle)].position - Vec2{place.x, place.y};
        for (int i = 0; i <= count; ++i) {
            const float angle =
                (static_cast<float>(quarter) + static_cast<float>(i) / static_cast<float>(count)) * Pi / 2;
            add(center + Vec2{std::cos(angle), std::sin(angle)} * radius);
            if (i == 0) continue;
            for (const int corner : {first + middle, begin + i, begin + i - 1})
                mesh.triangles.push_back(corner);
        }
        ++quarter;
    }
}

void PolygonImage::ModifyMesh(UiMesh& mesh) const {
    const Image* image = GetComponent<Image>();
    const Sprite* sprite = image ? image->sprite.get() : nullptr;
    // Six indices are two triangles, as in a plain rectangle, so there is nothing to gain from
    // such a sprite.
    if (!sprite || image->type != ImageType::Simple || mesh.vertices.size() != 4 ||
        sprite->triangles.empty() || sprite->triangles.size() == 6)
        return;
    const Rect place = UiSpace::Local(GetTransform()), uv = sprite->Uv();
    mesh.Clear();
    // Every corner is taken over, in the sprite's order, because the sprite's triangles are copied
    // as they are and count on it. Position and texture use the same share: 50 of 200 is 0.25 in
    // both.
    for (const Vec2 at : sprite->vertices) {
        const Vec2 part{Clamp01(at.x / sprite->rect.width), Clamp01(at.y / sprite->rect.height)};
        mesh.vertices.push_back({{place.x + place.width * part.x, place.y + place.height * part.y},
                                 {uv.x + uv.width * part.x, uv.y + uv.height * part.y},
                                 image->color});
    }
    mesh.triangles = sprite->triangles;
}

void CustomUILayout::OnFrameUpdate() {
    const Transform& own = GetTransform();
    auto config = ChildConfigs.begin();
    for (int i = 0; i < own.ChildCount() && config != ChildConfigs.end(); ++i) {
        Transform* child = own.Child(i);
        // A hidden child uses up no config: with the second of three children hidden, the third
        // one gets the second config. Children beyond the last config keep their place.
        if (!child || !child->GetSceneObject().ActiveSelf()) continue;
        child->SetLocalPosition((*config)->Pos);
        child->SetLocalEuler((*config)->Rot);
        ++config;
    }
}

} // namespace Orvan
