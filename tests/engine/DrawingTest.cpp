/*
 * Checks what the engine shows and how it answers the pointer: recorded GUI and gizmos, cameras,
 * textures and widgets. Components draw in OnGui and OnGizmos during EngineLoop::Step, and the
 * tests read the recorded items afterwards instead of looking at pixels. Camera tests compare
 * conversions with positions worked out by hand. JpegOf and PngOf make the images for the texture
 * test in memory, so no image files are needed.
 */
#include <gtest/gtest.h>

#include <cstdio>

#include <jpeglib.h>

#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "engine/assets/Texture.h"
#include "engine/device/Gizmos.h"
#include "engine/device/Gui.h"
#include "engine/device/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "support/ClickGui.h"
#include "support/Png.h"

namespace Orvan {
namespace {

// Draws one label outside and two items inside an area, and counts the clicks on its button.
class Panel : public Behaviour {
    ORVAN_LOCAL_TYPE(Panel, Behaviour, "Test.Panel")

public:
    int runs = 0;

private:
    void OnGui() override {
        Gui::Label("title", {30, Color::Red});
        // Items inside are placed from (200, 20) downwards. The button is 100 high, so the label
        // after it starts at 20 + 100 = 120.
        const Gui::Area area({200, 20, 800, 800});
        Gui::SetColor(Color::Blue);
        if (Gui::Button("run", {500, 100})) ++runs;
        Gui::Label("below");
    }

    void OnGizmos() override {
        Gizmos::SetColor(Color::Yellow);
        Gizmos::DrawSphere({1, 2, 3}, 0.8f);
    }
};

class Drawing : public testing::Test {
protected:
    void SetUp() override { EngineLoop::Reset(); }

    void TearDown() override {
        EngineLoop::Reset();
        // The resolution is global and one test changes it.
        Screen::SetResolution(1136, 640, true);
    }
};

TEST_F(Drawing, TheGuiIsRecordedAndItsButtonsCanBeClicked) {
    Panel* panel = SceneObject::Create("panel")->AddComponent<Panel>();
    // The first step records the button, so that there is something to click.
    EngineLoop::Step(0.1f);
    ClickGui("run");
    EngineLoop::Step(0.1f);
    EngineLoop::Step(0.1f);
    // Two steps follow the click, and it still counts only once.
    EXPECT_EQ(panel->runs, 1);
    Input::Press(Key::MouseLeft);
    EngineLoop::Step(0.1f);
    // The press was on the button, but the pointer leaves it before the release, which makes it no
    // click.
    Input::MovePointer({0, 0});
    Input::Release(Key::MouseLeft);
    EngineLoop::Step(0.1f);
    EXPECT_EQ(panel->runs, 1) << "let go elsewhere";

    const std::vector<Gui::Item>& items = Gui::Items();
    // Many frames have run, yet there are only the three items of one OnGui: the record starts
    // anew with each frame.
    ASSERT_EQ(items.size(), 3u);
    EXPECT_EQ(items[0].text, "title");
    EXPECT_EQ(items[0].fontSize, 30);
    EXPECT_EQ(items[0].color, Color::Red) << "the tint ends with its callback";
    EXPECT_EQ(items[1].place, (Rect{200, 20, 500, 100}));
    EXPECT_EQ(items[2].place.y, 120);
    EXPECT_EQ(items[2].color, Color::Blue);

    ASSERT_EQ(Gizmos::Record().size(), 1u);
    EXPECT_EQ(Gizmos::Record()[0].color, Color::Yellow);
}

class Errors : public Behaviour {
    ORVAN_LOCAL_TYPE(Errors, Behaviour, "Test.Errors")

public:
    std::vector<std::string> texts;

private:
    void OnGui() override { Gui::NewestLabels(texts, {18, Color::Red}); }
};

TEST_F(Drawing, ALongListShowsItsEndWithinTheScreen) {
    auto* errors = SceneObject::Create("errors")->AddComponent<Errors>();
    // Each text is too wide for one line and there are too many for the screen, so both wrapping
    // and leaving out old entries are put to the test.
    for (int i = 0; i < 100; ++i)
        errors->texts.push_back(std::to_string(i) + std::string(200, 'm') + "\n\tend");
    EngineLoop::Step(0.1f);
    const std::vector<Gui::Item>& items = Gui::Items();
    ASSERT_GT(items.size(), 1u);
    EXPECT_TRUE(items.back().text.starts_with("99m"));
    // The tab has become four spaces.
    EXPECT_TRUE(items.back().text.ends_with("\n    end"));
    // The text itself has one line break, so a second one can come only from wrapping.
    EXPECT_GT(std::count(items[0].text.begin(), items[0].text.end(), '\n'), 1);
    EXPECT_LE(items.back().place.YMax(), Screen::Size().y);
}

TEST_F(Drawing, CamerasConvertBetweenScreenAndScene) {
    Screen::SetResolution(800, 400, true);
    Camera* other = SceneObject::Create("other")->AddComponent<Camera>();
    Camera* camera = SceneObject::Create("main")->AddComponent<Camera>();
    camera->isMain = true;
    EXPECT_EQ(Camera::Main(), camera);
    camera->GetTransform().SetPosition({5, 10, 0});
    // Looking down needs another "up" than usual: here the top of the screen points along +z.
    camera->GetTransform().LookAt({5, 0, 0}, Vec3::Forward); // straight down
    camera->fieldOfView = 90;

    EXPECT_NEAR(Vec3::Distance(camera->WorldToScreen({5, 0, 0}), {400, 200, 10}), 0, 1e-2);
    // At 90 degrees the view 10 units away reaches 10 * tan(45) = 10 up and, at 800 by 400, twice
    // that sideways. The point (5 + 20, 0, 0 + 10) is therefore the upper right corner, and the
    // third number is the depth.
    EXPECT_NEAR(Vec3::Distance(camera->WorldToScreen({25, 0, 10}), {800, 400, 10}), 0, 1e-2);
    EXPECT_NEAR(Vec3::Distance(camera->ScreenToWorld({800, 400, 10}), {25, 0, 10}), 0, 1e-4);
    float along = 0;
    const Ray ray = camera->ScreenRay({800, 200});
    // The right edge at half height meets the ground at 5 + 20 = 25.
    ASSERT_TRUE(Plane{}.Raycast(ray, along));
    EXPECT_NEAR(Vec3::Distance(ray.GetPoint(along), {25, 0, 0}), 0, 1e-3);

    camera->orthographic = true;
    camera->orthographicSize = 4;
    // The size is half the height: 4 up and 8 sideways. From (5, 10, 0) that gives x = 5 + 8, z =
    // 4 and, 3 units down, y = 7.
    EXPECT_NEAR(Vec3::Distance(camera->ScreenToWorld({800, 400, 3}), {13, 7, 4}), 0, 1e-4);
    // Without perspective, even the ray at the corner points straight down.
    EXPECT_NEAR(Vec3::Distance(camera->ScreenRay({800, 400}).direction, Vec3::Down), 0, 1e-5);

    camera->SetEnabled(false);
    // A disabled camera no longer counts, and the other one isn't marked as main, so it doesn't
    // step in.
    EXPECT_EQ(Camera::Main(), nullptr);
    other->isMain = true;
    EXPECT_EQ(Camera::Main(), other);
    EngineObject::Destroy(&other->GetSceneObject());
    EXPECT_EQ(Camera::Main(), nullptr);
}

// Encodes a plain grey JPEG in memory with libjpeg.
Bytes JpegOf(unsigned width, unsigned height) {
    jpeg_compress_struct image;
    jpeg_error_mgr failure;
    image.err = jpeg_std_error(&failure);
    jpeg_create_compress(&image);
    unsigned char* data = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&image, &data, &size);
    image.image_width = width;
    image.image_height = height;
    image.input_components = 1;
    image.in_color_space = JCS_GRAYSCALE;
    // The defaults depend on the colour space, so that is set first.
    jpeg_set_defaults(&image);
    jpeg_start_compress(&image, TRUE);
    Bytes row(width, 77);
    // The same row is written for every line of the image.
    JSAMPROW rows[] = {row.data()};
    while (image.next_scanline < height)
        jpeg_write_scanlines(&image, rows, 1);
    // Only finishing sets data and size to their final values, so they are read after it.
    jpeg_finish_compress(&image);
    jpeg_destroy_compress(&image);
    const Bytes file(data, data + size);
    // libjpeg allocated this buffer because data was null, and destroying the compressor leaves it
    // to the caller.
    free(data);
    return file;
}

TEST_F(Drawing, TexturesTakeTheSizeOfTheirImage) {
    // The total covers all textures, so only the difference to this value is compared.
    const std::size_t before = Texture::TotalByteSize();
    Texture* texture = New<Texture>();
    EXPECT_TRUE(texture->LoadImage(JpegOf(7, 5)));
    // Puts both sizes into one number: 7 * 100 + 5.
    EXPECT_EQ(texture->Width() * 100 + texture->Height(), 705);
    Bytes file = PngOf(6, 4);
    EXPECT_TRUE(texture->LoadImage(file));
    EXPECT_EQ(texture->Width() * 100 + texture->Height(), 604);

    file.resize(file.size() / 2);
    EXPECT_FALSE(texture->LoadImage(file));
    EXPECT_FALSE(texture->LoadImage({}));
    EXPECT_FALSE(texture->LoadImage(PngOf(8193, 1))) << "too large to draw";
    // The failed loads leave the last good image in place: 6 * 4 pixels of 4 bytes are 96. The
    // JPEG before it no longer counts.
    EXPECT_EQ(Texture::TotalByteSize() - before, 96u);
    EngineObject::DestroyNow(texture);
    ObjectHeap::Collect();
    EXPECT_EQ(Texture::TotalByteSize(), before);
}

TEST_F(Drawing, WidgetsAnswerTouchesAndClampTheirValues) {
    SceneObject* object = SceneObject::Create("widget");
    Button* button = object->AddComponent<Button>();
    int clicks = 0;
    button->onClick += [&] { ++clicks; };
    button->Click();
    object->SetActive(false);
    // On an inactive object the click does nothing.
    button->Click();
    EXPECT_EQ(clicks, 1);

    Slider* slider = object->AddComponent<Slider>();
    // NaN needs its own care: every comparison with it is false, so plain limits would let it
    // through.
    for (const auto& [given, kept] : {std::pair{0.25f, 0.25f}, {1.5f, 1.0f}, {-1.0f, 0.0f}, {NAN, 0.0f}}) {
        slider->SetValue(given);
        EXPECT_EQ(slider->GetValue(), kept);
    }
}

} // namespace
} // namespace Orvan
