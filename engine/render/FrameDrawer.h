#pragma once

#include "engine/render/ScenePainter.h"
#include "engine/render/UiPainter.h"

namespace Orvan {

// Draws what the engine has recorded of the last frame: what the cameras see, the canvases and the
// immediate-mode GUI.
class FrameDrawer {
public:
    explicit FrameDrawer(SDL_Renderer* renderer) : mPainter(renderer) {} // takes it over
    void Draw();
    SDL_Renderer& GetRenderer() const { return mPainter.GetRenderer(); }

private:
    Painter mPainter;
    ScenePainter mScene{mPainter};
    UiPainter mUi{mPainter};
};

} // namespace Orvan
