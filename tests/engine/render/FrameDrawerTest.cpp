/*
 * Builds small scenes, draws them to pictures in memory and compares pixels with values worked out
 * by hand. A test sets the screen size, creates objects and components, usually lets
 * EngineLoop::Step advance the scene, and then has a PictureMaker draw it. Draw hands back a
 * reference that some tests keep and read again after later draws. Scene and screen are global
 * state, so the fixture clears them around each test. Pictures count rows from the top while most
 * expectations count from the lower left, hence the flips by height.
 */
#include "engine/EngineLoop.h"
#include "engine/device/Gui.h"
#include "engine/render/Picture.h"
#include "engine/scene/Animator.h"
#include "engine/scene/LineRenderer.h"
#include "engine/scene/SpriteRenderer.h"
#include "support/DrawnScene.h"

namespace Orvan {
namespace {

// One pixel, without its alpha, as six hexadecimal digits; from the lower left corner.
std::string At(const Picture& picture, int x, int y) {
    // Row 0 of a picture is its top one, so y is flipped: in a picture 200 high, y = 190 reads row
    // 9.
    const Color32 one = picture.At(x, picture.height - 1 - y);
    return fmt::format("{:02x}{:02x}{:02x}", one.r, one.g, one.b);
}

// Holds no data of its own. What the tests share is the engine's global scene and screen, which
// are cleared before as well as after a test, so leftovers of other suites do not show in the
// pictures.
class Drawing : public testing::Test {
protected:
    void SetUp() override { EngineLoop::Reset(); }
    void TearDown() override {
        EngineLoop::Reset();
        // The tests choose their own screen sizes, so a fixed one is set again for whatever runs
        // next in this process.
        Screen::SetResolution(1136, 640, true);
    }

    // In the middle of a canvas that fills the screen.
    template <class T> static T* AddToCanvas(Vec2 size) {
        // Each call makes a canvas of its own. The returned part belongs to the scene, so callers
        // keep a plain pointer that must not be used after the next EngineLoop::Reset.
        auto* canvas = SceneObject::Create("canvas")->AddComponent<Canvas>();
        canvas->mode = CanvasMode::Screen;
        auto* part = SceneObject::Create("part", &canvas->GetTransform())->AddComponent<T>();
        part->GetTransform().AddRect().sizeDelta = size;
        return part;
    }
};

TEST_F(Drawing, AFrameShowsTheSceneTheCanvasesAndTheText) {
    const DrawnScene scene;
    EngineLoop::Step(0.1f);
    PictureMaker maker;
    const Picture& picture = maker.Draw();
    // Naming a file in the ORVAN_PICTURE variable saves the picture for a look by eye; the checks
    // do not depend on it. The ground test further down writes to the same path, so run one of
    // them alone.
    if (const char* file = std::getenv("ORVAN_PICTURE")) picture.SavePng(file);

    struct {
        int x, y; // from the lower left corner
        Color32 color;
    } const kPixels[] = {
        {5, 5, {10, 60, 110}},     {395, 295, {10, 60, 110}}, // the camera's background
        {60, 180, {255, 0, 0}},    {60, 120, {0, 0, 255}},    // the quad's texture
        {98, 180, {0, 255, 0}},    {98, 120, {255, 255, 255}},
        {25, 90, {255, 235, 4}},   {118, 90, {255, 235, 4}},    // the quad behind it
        {110, 180, {0, 128, 0}},   {110, 120, {128, 128, 128}}, // through the panel
        {190, 150, {5, 30, 55}},   {198, 102, {5, 30, 55}},
        {282, 232, {0, 255, 0}},   {253, 232, {0, 255, 0}},   // in the disc
        {252, 202, {10, 60, 110}}, {311, 261, {10, 60, 110}}, // beside it
        {330, 232, {10, 60, 110}}, {240, 232, {10, 60, 110}},
        {25, 30, {255, 0, 0}},     {65, 30, {255, 0, 0}}, // the bar
        {75, 30, {10, 60, 110}},
    };
    // The three channel differences are added up and may reach 6 together, which leaves room for
    // rounding where the panel halves what lies behind it: the background {10, 60, 110} becomes
    // {5, 30, 55}.
    for (const auto& [x, y, color] : kPixels) {
        const Color32 drawn = picture.At(x, 299 - y);
        EXPECT_LE(std::abs(drawn.r - color.r) + std::abs(drawn.g - color.g) + std::abs(drawn.b - color.b), 6)
            << "at " << x << ", " << y << ": " << At(picture, x, y);
    }

    const Rect place = DrawnScene::TextPlace;
    // Counts of clearly white and clearly green pixels. Blended pixels at the edges of letters may
    // fall into neither, so the limits below are lower bounds and not exact numbers.
    int white = 0, green = 0;
    for (int y = 0; y < 95; ++y) {
        for (int x = 130; x < 400; ++x) {
            const Color32 one = picture.At(x, 299 - y);
            // Whatever differs from the background in this strip has to be text, and must
            // therefore lie within TextPlace. The comparison is exact, so even a faint edge pixel
            // outside that place fails the test.
            if (one == Color32{10, 60, 110, 255}) continue;
            EXPECT_TRUE(place.Contains({static_cast<float>(x), static_cast<float>(y)})) << x << ", " << y;
            white += one.r > 200;
            green += one.r < 20 && one.g > 200;
        }
    }
    EXPECT_GT(white, 100);
    EXPECT_GT(green, 50);
}

// Draws a button from OnGui, so that the ground test can check that immediate GUI lands on the
// picture too. Its rectangle counts from the upper left corner: 40 by 20 there covers the pixel at
// 20, 190 from the lower left of a screen 200 high.
class Menu : public Behaviour {
    ORVAN_LOCAL_TYPE(Menu, Behaviour, "Test.Menu")

    void OnGui() override { Gui::Button({0, 0, 40, 20}, ""); }
};

TEST_F(Drawing, CharactersKeepAllTheirPixels) {
    Screen::SetResolution(200, 100, true);
    auto* text = AddToCanvas<Text>({100, 50});
    text->color = Color::White;
    text->fontSize = 22;
    text->text = "L";
    EngineLoop::Step(0.1f);
    PictureMaker maker;
    const Picture& picture = maker.Draw();
    // Serves both counts, so faint pixels are dropped alike from the picture and from the font's
    // own bitmap. White text on black makes the red channel equal to the coverage.
    const auto isInk = [](int coverage) { return coverage > 20; };
    int drawn = 0;
    for (int y = 0; y < 100; ++y) {
        for (int x = 0; x < 200; ++x)
            drawn += isInk(picture.At(x, y).r);
    }
    // The same character at the same size, straight from the font. Equal counts mean that no row
    // or column of the glyph was cut off or smeared over its neighbours on the way to the screen.
    const Bytes ink = Font::Default().Draw('L', 22);
    EXPECT_EQ(drawn, std::count_if(ink.begin(), ink.end(), isInk));
}

// Draws an image of three by two coloured fields in eight directions, plain and mirrored, and
// checks the middle of each field as well as the covered area. A gap or a wrong corner would
// change one of the two.
TEST_F(Drawing, TurnedImagesAreWhole) {
    const std::vector<Color32> colors = {{255, 0, 0},   {0, 255, 0},   {0, 0, 255},
                                         {255, 255, 0}, {0, 255, 255}, {255, 0, 255}}; // from the upper left
    struct {
        int size;   // of the screen and the image
        int pixels; // along the side of each colour
    } const kCases[] = {{1, 1}, {16, 341}};
    for (const auto& [size, pixels] : kCases) {
        EngineLoop::Reset();
        Screen::SetResolution(100 * size, 100 * size, true);
        const auto unit = static_cast<float>(size);
        auto* image = AddToCanvas<RawImage>({60 * unit, 40 * unit});
        std::vector<Color32> content;
        // The first term picks the row of fields and the second the column. With pixels = 2 the
        // texture is 6 wide, and i = 15 gives 15 / 12 * 3 + 15 / 2 % 3 = 3 + 1, the middle field
        // of the lower row.
        for (int i = 0; i < 6 * pixels * pixels; ++i)
            content.push_back(
                colors[static_cast<std::size_t>(i / (3 * pixels * pixels) * 3 + i / pixels % 3)]);
        image->texture = New<Texture>();
        image->texture->SetPixels(3 * pixels, 2 * pixels, content);
        PictureMaker maker;
        for (const float side : {1.0f, -1.0f}) {
            image->GetTransform().SetLocalScale({side, 1, 1});
            for (int turn = 0; turn < 8; ++turn) {
                image->GetTransform().SetLocalEuler({0, 0, static_cast<float>(turn) * 45});
                EngineLoop::Step(0.1f);
                const Picture& picture = maker.Draw();
                for (std::size_t i = 0; i < colors.size(); ++i) {
                    // The middle of field i, measured from the image's centre: i = 0 gives -20, 10
                    // and i = 5 gives 20, -10. ToWorld then applies the mirroring and the turn,
                    // and its result is read as a screen pixel because the canvas fills the
                    // screen.
                    const Vec3 from{static_cast<float>(i % 3) * 20 - 20, i < 3 ? 10.0f : -10.0f, 0};
                    const Vec3 place = image->GetTransform().ToWorld(from * unit);
                    const Color32 drawn =
                        picture.At(static_cast<int>(place.x), picture.height - 1 - static_cast<int>(place.y));
                    EXPECT_EQ(drawn, colors[i]) << i << " turned by " << turn * 45 << ", side " << side;
                }
                const auto seen = std::ranges::count_if(
                    picture.pixels, [](const Color32& one) { return one.r + one.g + one.b > 0; });
                // Quarter turns keep the edges on pixel borders, so the area must be exact: 2400
                // pixels for size 1. At odd multiples of 45 degrees the edges cut through pixels,
                // and the tolerance grows with the length of the edges.
                EXPECT_NEAR(static_cast<double>(seen), 60 * 40 * size * size, turn % 2 ? 120 * size : 0)
                    << turn * 45;
            }
        }
    }
}

// Their middle then shows a texture's border between two pixels, or its very end.
TEST_F(Drawing, NineSlicesMayHaveNoMiddle) {
    Screen::SetResolution(150, 150, true);
    auto* image = AddToCanvas<Image>({100, 100});
    image->type = ImageType::Sliced;
    image->sprite = New<Sprite>();
    image->sprite->texture = New<Texture>();
    image->sprite->texture->LoadImage(PngOf(64, 64, std::vector<Color32>(64 * 64, {255, 0, 0})));
    image->sprite->rect = {0, 0, 64, 64};
    PictureMaker maker;
    // The first and third components add up to 64, the sprite's whole width, and so do the second
    // and fourth, which leaves nothing for the middle. The last case adds up to 63 and leaves a
    // single texel. The image must be filled all the same.
    for (const Vec4 border : {Vec4{32, 32, 32, 32}, {64, 64, 0, 0}, {0, 0, 64, 64}, {31, 31, 32, 32}}) {
        image->sprite->border = border;
        for (const float mirror : {1.0f, -1.0f}) {
            image->GetTransform().SetLocalScale({mirror, 1, 1});
            for (const float turn : {0.0f, 30.0f}) {
                image->GetTransform().SetLocalEuler({0, 0, turn});
                EngineLoop::Step(0.1f);
                const auto red = std::ranges::count(maker.Draw().pixels, Color32{255, 0, 0});
                // Unturned, all 10000 pixels must be pure red, so a seam between slices or a
                // blended texel would be noticed. At 30 degrees the slanted outline makes some
                // pixels uncertain.
                EXPECT_NEAR(static_cast<double>(red), 100 * 100, turn > 0 ? 200 : 0)
                    << border.x << ", " << border.z << ", mirror " << mirror << ", turned by " << turn;
            }
        }
    }
}

TEST_F(Drawing, AMaskShowsWhatLiesInItsPicture) {
    Screen::SetResolution(200, 200, true);
    auto* mask = AddToCanvas<RawImage>({150, 150});
    mask->AddComponent<Mask>()->showMaskGraphic = false;
    std::vector<Color32> disc;
    for (int i = 0; i < 64 * 64; ++i) {
        const Vec2 from{static_cast<float>(i % 64) - 31.5f, static_cast<float>(i / 64) - 31.5f};
        // Distances run from the centre of the texture to the centres of its texels. The texel at
        // 0, 31 is about 31.5 away and opaque; the corner at 0, 0 is about 44.5 away and clear.
        disc.push_back({255, 255, 255, static_cast<std::uint8_t>(from.Length() < 32 ? 255 : 0)});
    }
    mask->texture = New<Texture>();
    mask->texture->SetPixels(64, 64, disc);
    auto* inside = SceneObject::Create("inside", &mask->GetTransform())->AddComponent<RawImage>();
    inside->GetTransform().AddRect().sizeDelta = {200, 200};
    // Half green over black gives 128. Drawn a second time it would give about 192, which the
    // count below, accepting 127 to 129, leaves out.
    inside->color = {0, 1, 0, 0.5f}; // so that what is drawn twice can be seen
    PictureMaker maker;
    const auto count = [&] {
        EngineLoop::Step(0.1f);
        const auto isOnce = [](const Color32& one) { return std::abs(one.g - 128) <= 1; };
        return static_cast<double>(std::ranges::count_if(maker.Draw().pixels, isOnce));
    };
    for (const float turn : {0.0f, 0.5f, 15.0f, 45.0f, 90.0f}) {
        mask->GetTransform().SetLocalEuler({0, 0, turn});
        // The disc fills the mask's 150 pixels, so its radius is 75 and its area about 17671.
        // Turning must not change that: the child is 200 wide and still covers the disc at any of
        // these angles.
        EXPECT_NEAR(count(), 75 * 75 * 3.14159, 200) << turn;
    }
    mask->GetTransform().SetLocalPosition({0, 130, 0});
    mask->GetTransform().SetLocalEuler({0, 0, 280});
    // The centre now lies at a height of 230, 30 above the screen's upper edge, so a cap 45 high
    // remains. Its area is 75 * 75 * acos(30 / 75) - 30 * sqrt(75 * 75 - 30 * 30), about 4459.
    EXPECT_NEAR(count(), 4459, 100) << "most of it lies beyond the screen";
    // Back to the middle first, so that the count of 0 comes from the mask's empty size and not
    // from its place. An empty mask has to hide its children rather than let them through.
    mask->GetTransform().SetLocalPosition({});
    mask->GetTransform().AddRect().sizeDelta = {0, 0};
    EXPECT_EQ(count(), 0);
}

TEST_F(Drawing, EvenAPartOfAPixelShowsItsColour) {
    Screen::SetResolution(100, 100, true);
    auto* image = AddToCanvas<RawImage>({60, 40});
    image->texture = New<Texture>();
    image->texture->LoadImage(PngOf(64, 64, std::vector<Color32>(64 * 64, {255, 0, 0})));
    // A thousandth of 64 texels is 0.064 of one, starting right on the border between two texels.
    // So small a part must not be rounded away to nothing.
    image->uvRect = {0.5f, 0.5f, 0.001f, 0.001f};
    EngineLoop::Step(0.1f);
    PictureMaker maker;
    EXPECT_EQ(At(maker.Draw(), 50, 50), "ff0000");
    image->color.a = 0.2f; // so that what lies behind it can be seen
    // 0.2 * 255 is 51, or 33 in hexadecimal, over black. No Step comes between these draws, so
    // Draw itself has to take up the changed fields.
    EXPECT_EQ(At(maker.Draw(), 50, 50), "330000");
    image->color.a = 1;
    EXPECT_EQ(At(maker.Draw(), 50, 50), "ff0000");
    // A width that is not a number must neither stop the drawing nor lose the colour.
    image->uvRect.width = NAN;
    EXPECT_EQ(At(maker.Draw(), 50, 50), "ff0000");
}

TEST_F(Drawing, PlainColoursTurnGray) {
    Screen::SetResolution(100, 100, true);
    auto* image = AddToCanvas<Image>({60, 40});
    image->color = Color::Red;
    image->SetMaterial(Material::Create(Shader::Find("UI/DefaultGray")));
    EngineLoop::Step(0.1f);
    PictureMaker maker;
    // Hexadecimal 4c is 76, about 0.3 of 255, which is the weight of red in the usual gray
    // formula.
    EXPECT_EQ(At(maker.Draw(), 50, 50), "4c4c4c");
    // The property may hold an integer or a float, and both must be understood. One half of 76 is
    // 38, or 26 in hexadecimal.
    for (const auto& [alpha, seen] : {std::pair{Value(std::int64_t{1}), "4c4c4c"}, {Value(0.5f), "262626"}}) {
        image->GetMaterial()->Set("_Alpha", alpha);
        EXPECT_EQ(At(maker.Draw(), 50, 50), seen);
    }
}

TEST_F(Drawing, ALineHasAWidthAndColours) {
    Screen::SetResolution(200, 200, true);
    Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    camera->background = Color::Blue;
    // At 90 degrees, a distance of 1 shows 2 units over 200 pixels. The line at that distance thus
    // runs across the whole picture, with 100 pixels to a unit.
    camera->fieldOfView = 90;
    auto* line = SceneObject::Create("line")->AddComponent<LineRenderer>();
    line->points = {{-1, 0, 1}, {1, 0, 1}};
    line->endWidth = 1;
    line->colors = {Color::Red, Color::Green};
    PictureMaker maker;
    const Picture& picture = maker.Draw();
    const Color32 start = picture.At(60, 100), end = picture.At(190, 100);
    EXPECT_GT(start.r, start.g);
    EXPECT_GT(end.g, end.r);
    EXPECT_EQ(At(picture, 60, 120), "0000ff"); // it is narrow here
    // At x = 190 the line is at least 0.95 wide, so it reaches over 47 pixels above the middle,
    // and the tested spot is 40 above it.
    EXPECT_NE(At(picture, 190, 140), "0000ff");

    // There may be more colours than points.
    line->startWidth = line->endWidth = 0.2f;
    line->colors = {Color::Red, Color::Green, Color::White};
    using Points = std::vector<Vec3>;
    // Colours are spread over the sequence of points, not over the length. Two points put green
    // halfway, at pixel 100; with three it falls on the second point, whose x of -0.5 is pixel 50.
    // The samples lie on green and halfway to each neighbour.
    for (const auto& [points, green] : {std::pair{Points{{-1, 0, 1}, {1, 0, 1}}, 100},
                                        {Points{{-1, 0, 1}, {-0.5f, 0, 1}, {1, 0, 1}}, 50}}) {
        line->points = points;
        // The result is not taken because picture, bound above, refers to what this call draws
        // anew.
        maker.Draw();
        for (const auto& [x, red, blue] :
             {std::tuple{green / 2, 128, 0}, {green, 0, 0}, {(green + 200) / 2, 128, 128}}) {
            EXPECT_NEAR(picture.At(x, 100).r, red, 5) << green << ", " << x;
            EXPECT_NEAR(picture.At(x, 100).b, blue, 5) << green << ", " << x;
        }
    }
}

// Checks depth, clipping, layers, sorting and GUI in one view. The camera stands at the origin, so
// a point at distance z appears 100 * y / z pixels above the middle: the tower at 4 covers 75 to
// 125, and the ground, 1 below the eye, stays under 100.
TEST_F(Drawing, ThingsStandOnTheGroundBeforeTheCamera) {
    Screen::SetResolution(200, 200, true);
    Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    camera->background = Color::Blue;
    camera->fieldOfView = 90;
    const auto addMesh = [](Vec3 a, Vec3 b, Vec3 c, Vec3 d, Color color) {
        SceneObject* object = SceneObject::Create("mesh");
        Mesh* mesh = New<Mesh>();
        object->AddComponent<MeshHolder>()->mesh = mesh;
        mesh->vertices = {a, b, c, d};
        mesh->colors = {color, color, color, color};
        mesh->triangles = {0, 1, 2, 2, 3, 0};
        return object->AddComponent<MeshRenderer>();
    };
    // The ground also lies behind the camera; the tower's corners are nearer than the ground's far ones.
    addMesh({-50, -1, -50}, {-50, -1, 50}, {50, -1, 50}, {50, -1, -50}, Color::Green);
    addMesh({-1, -1, 4}, {-1, 1, 4}, {1, 1, 4}, {1, -1, 4}, Color::Red);
    addMesh({-9, -9, 2}, {-9, 9, 2}, {9, 9, 2}, {9, -9, 2}, Color::White)->GetSceneObject().layer = 3;
    // Leaves out layer 3 alone. The white square on it is nearer than the tower and would
    // otherwise fill the whole view.
    camera->cullingMask = ~(1 << 3);
    LineRenderer* line = SceneObject::Create("line")->AddComponent<LineRenderer>();
    line->points = {{-1, 0.5f, 1}, {1, 0.5f, 1}};
    line->sortingOrder = 1;
    SceneObject::Create("menu")->AddComponent<Menu>();

    SpriteRenderer* sprite = SceneObject::Create("sprite")->AddComponent<SpriteRenderer>();
    sprite->sprite = New<Sprite>();
    sprite->sprite->texture = New<Texture>();
    sprite->sprite->texture->LoadImage(PngOf(2, 1, {{255, 0, 0, 255}, {0, 0, 0, 255}}));
    sprite->sprite->rect = {0, 0, 1, 1}; // the red half
    sprite->sharedMaterials = {Material::Create(Shader::Find("UI/DefaultGray"))};
    sprite->GetTransform().SetLocalScale({40, 40, 1}); // 0.4 high
    sprite->GetTransform().SetPosition({0.5f, 0, 1});

    EngineLoop::Step(0.1f);
    PictureMaker maker;
    const Picture& picture = maker.Draw();
    if (const char* file = std::getenv("ORVAN_PICTURE")) picture.SavePng(file);
    EXPECT_EQ(At(picture, 100, 110), "ff0000"); // the tower
    EXPECT_EQ(At(picture, 100, 80), "ff0000");
    EXPECT_EQ(At(picture, 100, 70), "00ff00"); // the ground before and beside it
    EXPECT_EQ(At(picture, 5, 2), "00ff00");
    EXPECT_EQ(At(picture, 20, 110), "0000ff");  // the sky
    EXPECT_EQ(At(picture, 50, 150), "ffffff");  // the line
    EXPECT_EQ(At(picture, 150, 100), "4c4c4c"); // the sprite, gray
    // The sprite is 40 pixels wide around 150 and ends at 170. Blue right beside it shows that the
    // texture's black half, outside the sprite's rect, is not drawn.
    EXPECT_EQ(At(picture, 172, 110), "0000ff");
    EXPECT_NE(At(picture, 20, 190), "0000ff"); // the button
}

// What is far takes less room than what is near, within one picture, too.
TEST_F(Drawing, APictureOnTheGroundLiesInPerspective) {
    Screen::SetResolution(200, 200, true);
    SceneObject::Create("camera")->AddComponent<Camera>()->fieldOfView = 90;
    auto* ground = SceneObject::Create("ground")->AddComponent<SpriteRenderer>();
    ground->sprite = New<Sprite>();
    ground->sprite->texture = New<Texture>();
    ground->sprite->texture->LoadImage(PngOf(1, 2, {{0, 0, 255, 255}, {255, 0, 0, 255}}));
    ground->sprite->rect = {0, 0, 1, 2};
    ground->GetTransform().SetLocalEuler({90, 0, 0});
    ground->GetTransform().SetLocalScale({800, 400, 1}); // 8 by 8
    ground->GetTransform().SetPosition({0, -1, 5});

    EngineLoop::Step(0.1f);
    PictureMaker maker;
    const Picture& picture = maker.Draw();
    for (const int y : {10, 40, 60, 72}) // the near half ends at 80, the far one at 89
        EXPECT_EQ(At(picture, 100, y), "ff0000") << y;
    EXPECT_EQ(At(picture, 100, 86), "0000ff");
}

// A model that looks to the left runs, is hit and lies down: all by its clips and its material.
TEST_F(Drawing, SpritesFollowTheClipsOfTheirModel) {
    Screen::SetResolution(200, 200, true);
    Camera* camera = SceneObject::Create("camera")->AddComponent<Camera>();
    camera->background = Color::Black;
    camera->orthographic = true;
    camera->orthographicSize = 1; // 100 pixels a unit
    camera->GetTransform().SetPosition({0, 0, -5});

    SceneObject* model = SceneObject::Create("model");
    model->GetTransform().SetLocalEuler({0, 260, 0});
    auto* animator = model->AddComponent<Animator>();
    animator->clips = {"run", "die"};
    animator->lengths = {2, 1};
    auto* body = SceneObject::Create("body", &model->GetTransform())->AddComponent<SpriteRenderer>();
    const auto spriteOf = [](Color32 left, Color32 right) {
        auto* sprite = New<Sprite>();
        sprite->texture = New<Texture>();
        sprite->texture->LoadImage(PngOf(2, 1, {left, right}));
        sprite->rect = {0, 0, 2, 1};
        return sprite;
    };
    const Color32 red{255, 0, 0}, green{0, 255, 0}, blue{0, 0, 255};
    body->sprite = spriteOf(red, green);
    body->GetTransform().SetLocalScale({20, 20, 1}); // 40 by 20 pixels
    body->facesCamera = true;
    // A material without a shader, whose _ColorBlend and _TintColor must still take effect below.
    body->sharedMaterials = {Material::Create(nullptr)};
    auto run = std::make_shared<SpriteClip>(), die = std::make_shared<SpriteClip>();
    run->clip = "run";
    // Curve time is a share of the clip, so 0.5 is one second into the two of "run". The height is
    // scaled with the body: 0.03 * 20 is 0.6 units.
    run->y = AnimationCurve({{0, 0, 0, 0}, {0.5f, 0.03f, 0, 0}, {1, 0, 0, 0}}); // 60 pixels up and down
    die->clip = "die";
    die->isOnce = true;
    die->sprites = {body->sprite, spriteOf(blue, blue)};
    die->turn = AnimationCurve({{0, 0, 90, 90}, {1, 90, 90, 90}});
    body->clips = New<SpriteClips>();
    body->clips->list = {run, die};

    PictureMaker maker;
    // Lets the given seconds pass, then draws and compares. Passing 0 applies changes without
    // moving the clip on.
    const auto expect = [&](float seconds, std::initializer_list<std::tuple<int, int, const char*>> pixels) {
        EngineLoop::Step(seconds);
        const Picture& picture = maker.Draw();
        for (const auto& [x, y, color] : pixels)
            EXPECT_EQ(At(picture, x, y), color) << animator->State() << " at " << x << ", " << y;
    };
    // The texture has red on its left, yet red shows on the right: the sprite is mirrored because
    // its model looks to the left.
    expect(0, {{110, 100, "ff0000"}, {90, 100, "00ff00"}});
    animator->Play("run");
    animator->SetSpeed(2);
    expect(0.5f, {{110, 160, "ff0000"}, {110, 100, "000000"}});
    animator->SetFrozen(true);
    expect(0.5f, {{110, 160, "ff0000"}});
    animator->SetFrozen(false);
    // Twice the speed makes 5 seconds of clip, after the 1 played before the freeze: 6 in all,
    // three whole rounds, so the body is down again. Had the frozen half second counted, it would
    // be at the top.
    expect(2.5f, {{110, 100, "ff0000"}}); // the third time
    body->GetMaterial()->Set("_ColorBlend", Color{1, 1, 1, 0.6f});
    // The alpha says how far to go towards white: 0.6 * 255 is 153, or 99 in hexadecimal.
    expect(0, {{110, 100, "ff9999"}});
    body->GetMaterial()->Set("_ColorBlend", Color::Clear);
    // The tint's green does not show; its alpha counts double as opacity. 0.5 is already opaque,
    // and 0.1 gives 0.2 * 255 = 51, or 33 in hexadecimal, over black.
    for (const auto& [alpha, seen] : {std::pair(0.5f, "ff0000"), {0.1f, "330000"}}) {
        body->GetMaterial()->Set("_TintColor", Color{0, 1, 0, alpha});
        expect(0, {{110, 100, seen}});
    }
    body->GetMaterial()->Set("_TintColor", Color::White);
    animator->Play("die");
    // Five seconds are far beyond the clip's one, and a repeating clip would be back at its start.
    // Played once, it stays at its end: the last sprite, blue, turned upright to 20 by 40 pixels.
    expect(5, {{100, 115, "0000ff"}, {115, 100, "000000"}});
}

} // namespace
} // namespace Orvan
