#include "engine/EngineLoop.h"
#include "engine/render/Picture.h"
#include "support/DrawnScene.h"

namespace Orvan {
namespace {

class Drawing : public testing::Test {
protected:
    void SetUp() override { EngineLoop::Reset(); }
    void TearDown() override { EngineLoop::Reset(); }
};

TEST_F(Drawing, AFrameShowsTheSceneTheCanvasesAndTheText) {
    const DrawnScene scene;
    EngineLoop::Step(0.1f);
    PictureMaker maker;
    const Picture& picture = maker.Draw();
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
    for (const auto& [x, y, color] : kPixels) {
        const Color32 drawn = picture.At(x, 299 - y);
        EXPECT_LE(std::abs(drawn.r - color.r) + std::abs(drawn.g - color.g) + std::abs(drawn.b - color.b), 6)
            << "at " << x << ", " << y << ": " << +drawn.r << " " << +drawn.g << " " << +drawn.b;
    }

    const Rect place = DrawnScene::TextPlace;
    int white = 0, green = 0;
    for (int y = 0; y < 95; ++y) {
        for (int x = 130; x < 400; ++x) {
            const Color32 one = picture.At(x, 299 - y);
            if (one == Color32{10, 60, 110, 255}) continue;
            EXPECT_TRUE(place.Contains({static_cast<float>(x), static_cast<float>(y)})) << x << ", " << y;
            white += one.r > 200;
            green += one.r < 20 && one.g > 200;
        }
    }
    EXPECT_GT(white, 100);
    EXPECT_GT(green, 50);
}

} // namespace
} // namespace Orvan
