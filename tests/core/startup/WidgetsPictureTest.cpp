/*
 * Builds a small scene from a rich text, a carousel and an animated bar, lets it run until the
 * motions have settled, draws it into a picture and checks single pixels. The widgets hang under
 * one canvas of 480 by 320 and are placed from its middle with y pointing up, while the picture
 * counts from its upper left corner, so a helper converts between the two.
 */
#include <gtest/gtest.h>

#include "engine/EngineLoop.h"
#include "engine/device/Screen.h"
#include "engine/render/Picture.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Slider.h"
#include "support/FakeScripts.h"
#include "ui/widgets/motion/AnimationBase.h"
#include "ui/widgets/motion/CircleLoop.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {
namespace {

// Places are seen from the parent's middle.
template <class T> T& Add(Component& parent, const char* name, Vec2 place, Vec2 size, Color color) {
    // The new object belongs to the scene, under the given parent; the reference returned is valid
    // as long as that object lives.
    SceneObject* object = SceneObject::Create(name, &parent.GetTransform());
    RectPlacement& rect = object->GetTransform().AddRect();
    rect.anchoredPosition = place;
    rect.sizeDelta = size;
    auto* graphic = object->AddComponent<T>();
    graphic->color = color;
    return *graphic;
}

// Set ORVAN_PICTURE to a file name to see it.
TEST(Widgets, ARichTextACarouselAndASliderAreDrawn) {
    EngineLoop::Reset();
    Screen::SetResolution(480, 320, true);
    const Color paper{0.93f, 0.89f, 0.78f, 1}, ink{0.2f, 0.15f, 0.1f, 1}, gold{0.85f, 0.6f, 0.1f, 1};
    auto& canvas = *SceneObject::Create("canvas")->AddComponent<Canvas>();
    canvas.mode = CanvasMode::Screen;
    Add<RawImage>(canvas, "paper", {0, 0}, {480, 320}, paper);

    auto& text = Add<InlineText>(canvas, "text", {0, 95}, {440, 100}, ink);
    text.fontSize = 22;
    text.lineHeght = 30;
    text.offCharX = 1;
    text.SetText("Welcome, <color=#C02010FF>traveller</color>! Choose a chapter or ask "
                 "<url=inn><u>the keeper of the inn</u></url> for the way.");

    auto& wheel = Add<RawImage>(canvas, "wheel", {-280, -59.7f}, {1, 1}, Color::Clear);
    auto& carousel = *wheel.AddComponent<CircleLoop>();
    carousel.circle = &wheel.GetTransform();
    // The circle's middle is at x -280 and its radius is 240, so the mark at x -40 lies on its
    // rightmost point.
    carousel.Pivot = &Add<RawImage>(canvas, "mark", {-40, -59.7f}, {1, 1}, Color::Clear).GetTransform();
    carousel.R = 240;
    carousel.CheckNearNum = 2;
    // The pattern for the items is placed far above the visible area, which ends at y 160.
    auto& card = Add<RawImage>(canvas, "card", {0, 2000}, {150, 44}, gold);
    Text& title = Add<Text>(card, "title", {0, 0}, {140, 30}, Color::White);
    title.alignment = TextAnchor::MiddleCenter;
    title.fontSize = 20;
    carousel.ItemBase = &card.GetSceneObject();
    // Indexes count from zero, so index 2 is shown as "Chapter 3".
    carousel.OnResetItemIndex = MakeFunction([](const ValueList& arguments) {
        arguments[0].AsObject<SceneObject>()->GetComponentInChildren<Text>(true)->text =
            "Chapter " + std::to_string(arguments[1].Get<int>() + 1);
        return Value();
    });
    carousel.OnNearSelect = MakeFunction([](const ValueList&) { return Value(); });
    carousel.Init();
    carousel.MoveToIndex(2);

    auto& bar = Add<RawImage>(canvas, "bar", {140, -60}, {160, 16}, ink);
    auto& fill = Add<RawImage>(bar, "fill", {0, 0}, {0, 0}, gold);
    // Anchored to both corners with no size of its own, the fill covers the whole bar until the
    // slider moves its anchors.
    fill.GetTransform().SetAnchors({0, 0}, {1, 1});
    auto& slider = *bar.AddComponent<Slider>();
    slider.fillRect = &fill.GetTransform();
    auto& experience = *bar.AddComponent<AnimationSlider>();
    experience.CallAnimSliderStar(2, 0.25f, 0.5f, {});
    // The animation has to survive being switched off and on after it was asked for.
    bar.GetSceneObject().SetActive(false);
    bar.GetSceneObject().SetActive(true);
    // 100 steps of 1/32 make a little over three seconds, enough for the carousel and the bar to
    // come to rest.
    for (int i = 0; i < 100; ++i)
        EngineLoop::Step(1.0f / 32);

    PictureMaker maker;
    const Picture& picture = maker.Draw();
    if (const char* file = std::getenv("ORVAN_PICTURE")) picture.SavePng(file);
    EXPECT_EQ(carousel.GetIndex(), 2);
    // The middle of the picture is pixel (240, 160), so the place (-110, -60) is read at (130,
    // 220).
    const auto at = [&](Vec2 place) { // from the middle
        return picture.At(static_cast<int>(240 + place.x), static_cast<int>(160 - place.y));
    };
    EXPECT_EQ(at({-110, -60}), gold.ToColor32()) << "the selected card";
    // The bar reaches from x 60 to 220 with its middle at 140, so 130 lies just inside the filled
    // half and 150 just outside.
    EXPECT_EQ(at({130, -60}), gold.ToColor32()) << "the full half of the bar";
    EXPECT_EQ(at({150, -60}), ink.ToColor32());
    // Counts pixels of exactly the word's colour instead of testing one place, since the shapes of
    // the letters depend on the font.
    int red = 0;
    for (int y = 0; y < 90; ++y) {
        for (int x = 0; x < 480; ++x)
            red += picture.At(x, y) == Color32{0xC0, 0x20, 0x10};
    }
    EXPECT_GT(red, 20) << "the coloured word";
    Screen::SetResolution(1136, 640, true);
    EngineLoop::Reset();
}

} // namespace
} // namespace Orvan
