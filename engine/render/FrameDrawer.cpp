/*
 * Draws a frame from back to front: cameras with a target texture, cameras on the screen, then the
 * elements without a camera and the GUI. The image cache is tidied before anything is drawn from
 * it.
 */
#include "engine/render/FrameDrawer.h"

#include <algorithm>
#include <climits>

#include "engine/device/Screen.h"
#include "engine/render/View.h"
#include "engine/scene/Camera.h"
#include "engine/ui/UiScene.h"

namespace Orvan {

void FrameDrawer::Draw() {
    mPainter.GetImages().BeginFrame();
    mUi.BeginFrame();
    const std::vector<UiElement>& elements = UiScene::Elements();
    const auto drawElements = [&](const View& view) {
        for (const UiElement& element : elements) {
            if (element.camera != view.GetCamera()) continue;
            // Scene and canvases share one order: what belongs below this element is drawn first,
            // and the rest follows after the last element.
            if (element.camera) mScene.DrawUpTo(element.order);
            mUi.Draw(element, view);
        }
    };

    // Pictures within the picture come first.
    std::vector<Camera*> cameras = Camera::All();
    std::stable_sort(cameras.begin(), cameras.end(), [](const Camera* a, const Camera* b) {
        // False sorts before true, so cameras with a texture lead. Those of equal depth keep their
        // order.
        return std::pair(!a->targetTexture, a->depth) < std::pair(!b->targetTexture, b->depth);
    });
    mPainter.Aim(nullptr);
    mPainter.Clear(Screen::Area(), Color::Black);
    for (const Camera* camera : cameras) {
        const View view(camera);
        mPainter.Aim(camera->targetTexture.get());
        if (camera->clear == CameraClear::Color) mPainter.Clear(view.Pixels(), camera->background);
        mScene.Collect(view);
        drawElements(view);
        mScene.DrawUpTo(INT_MAX);
    }
    mPainter.Aim(nullptr);
    drawElements(View(nullptr));
    mUi.DrawGui();
    mPainter.Flush();
}

} // namespace Orvan
