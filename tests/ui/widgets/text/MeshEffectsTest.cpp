/*
 * Checks components that change the mesh of a text or image, and a layout that places children.
 * The mesh tests add the component, ask the graphic for its mesh and compare vertices, without
 * running a frame. The layout test needs a frame before it reads the positions.
 */
#include "ui/widgets/text/MeshEffects.h"
#include "engine/ui/Text.h"
#include "ui/UiFixture.h"

namespace Orvan {
namespace {

class MeshEffects : public UiFixture {
protected:
    static UiMesh MeshOf(const Graphic& graphic) {
        UiMesh mesh;
        graphic.GetMesh(mesh);
        return mesh;
    }

    // The sprite is the right half of a texture of 20 by 20, so its u runs from 0.5 to 1 and its v
    // from 0 to 1.
    static Sprite* AddSprite(Image& image) {
        Sprite* sprite = New<Sprite>();
        sprite->texture = Texture::CreateTarget(20, 20);
        sprite->rect = {10, 0, 10, 20};
        image.sprite = sprite;
        return sprite;
    }
};

TEST_F(MeshEffects, GradientsColorTextsAndImages) {
    Text* text = Add<Text>(Layer(ROOT_TOP), "text");
    text->text = "abc";
    text->color.a = 0.5f;
    auto* gradient = text->AddComponent<Gradient>();
    UiMesh mesh = MeshOf(*text);
    ASSERT_EQ(mesh.vertices.size(), 18u);
    // The colour runs from white at the top to black at the bottom and replaces the text's own,
    // but its alpha of 0.5 is kept.
    for (const UiVertex& one : mesh.vertices)
        EXPECT_EQ(one.color, (one.uv.y == 1 ? Color{1, 1, 1, 0.5f} : Color{0, 0, 0, 0.5f}));

    gradient->GradientType = Gradient::LeftToRight;
    mesh = MeshOf(*text);
    // Each character has six vertices: 0 is at the left of a, 13 at the right of c, and 6 and 7
    // are the two sides of b.
    EXPECT_EQ(mesh.vertices[0].color, Color::White);
    EXPECT_EQ(mesh.vertices[13].color, Color::Black);
    EXPECT_GT(mesh.vertices[6].color.r, mesh.vertices[7].color.r) << "one for the whole text";
    gradient->SetEnabled(false);
    EXPECT_EQ(MeshOf(*text).vertices[0].color, text->color);

    auto* image = Add<Image>(Layer(ROOT_TOP), "image");
    gradient = image->AddComponent<Gradient>();
    for (const UiVertex& one : MeshOf(*image).vertices)
        EXPECT_EQ(one.color, one.uv.y == 1 ? Color::White : Color::Black);
    gradient->GradientType = Gradient::LeftToRight;
    for (const UiVertex& one : MeshOf(*image).vertices)
        EXPECT_EQ(one.color, one.uv.x == 0 ? Color::White : Color::Black);
}

TEST_F(MeshEffects, ImagesGetRoundCorners) {
    auto* image = Add<SimpleRoundedImage>(Layer(ROOT_TOP), "image", {100, 50});
    // The padding takes 4 of the sprite's 20 units, hence 10 of the image's 50, off the top. What
    // remains is 40 high with its middle at -5, and the radius of 100 is cut to half of that, 20.
    AddSprite(*image)->padding = {0, 0, 0, 4};
    image->Radius = 100;
    image->TriangleNum = 8;
    const UiMesh mesh = MeshOf(*image);
    // Three rectangles with four vertices each, then nine arc points for the eight triangles of
    // each corner.
    ASSERT_EQ(mesh.vertices.size(), 12u + 4 * 9);
    EXPECT_EQ(mesh.triangles.size(), 18u + 4 * 8 * 3);
    for (std::size_t i = 12; i < mesh.vertices.size(); ++i) { // half circles at both ends
        const Vec2 at = mesh.vertices[i].position;
        EXPECT_NEAR(Vec2::Distance(at, {at.x > 0 ? 30.0f : -30.0f, -5}), 20, 0.001f);
    }
    // This vertex is one radius from the left edge: 20 of 100 is a fifth of the way from 0.5 to 1.
    EXPECT_EQ(mesh.vertices[2].uv, (Vec2{0.6f, 1})) << "within the sprite's part of the texture";
}

TEST_F(MeshEffects, ImagesTakeTheShapeOfTheirSprite) {
    Image* image = Add<Image>(Layer(ROOT_TOP), "image", {100, 50});
    image->AddComponent<PolygonImage>();
    Sprite* sprite = AddSprite(*image);
    // Without a shape in the sprite, the image keeps its plain rectangle.
    EXPECT_EQ(MeshOf(*image).vertices.size(), 4u);
    sprite->vertices = {{0, 0}, {5, 20}, {10, 0}};
    sprite->triangles = {0, 1, 2};
    const UiMesh mesh = MeshOf(*image);
    ASSERT_EQ(mesh.vertices.size(), 3u);
    // The sprite's point (5, 20) is the middle of its top edge, so it lands there in the image,
    // too. Its u is (10 + 5) / 20.
    EXPECT_EQ(mesh.vertices[1].position, (Vec2{0, 25}));
    EXPECT_EQ(mesh.vertices[1].uv, (Vec2{0.75f, 1}));
    image->type = ImageType::Filled;
    EXPECT_EQ(MeshOf(*image).vertices.size(), 4u);
}

TEST_F(MeshEffects, ShownChildrenAreKeptInPlace) {
    SceneObject* parent = SceneObject::Create("parent");
    std::vector<Transform*> children;
    for (int i = 0; i < 4; ++i)
        children.push_back(&SceneObject::Create("child", &parent->GetTransform())->GetTransform());
    // Configs are dealt out to active children only: the hidden first child uses up none, the next
    // two get 1 and 2, and the last one, with no config left, stays at 0.
    children[0]->GetSceneObject().SetActive(false);
    auto* layout = parent->AddComponent<CustomUILayout>();
    for (const float x : {1.0f, 2.0f}) {
        layout->ChildConfigs.push_back(std::make_shared<ChildLayoutConfig>());
        layout->ChildConfigs.back()->Pos.x = x;
    }
    Step();
    std::vector<float> places;
    for (const Transform* child : children)
        places.push_back(child->LocalPosition().x);
    EXPECT_THAT(places, ElementsAre(0, 1, 2, 0));
}

} // namespace
} // namespace Orvan
