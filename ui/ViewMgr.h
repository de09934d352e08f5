#pragma once

#include <array>

#include "core/Singleton.h"
#include "engine/Camera.h"
#include "engine/Canvas.h"
#include "ui/CanvasTag.h"

namespace Orvan {

class GameMediator;

// Builds, orders and clears the views of the UI modules.
class ViewMgr : public QSingleton<ViewMgr> {
    ORVAN_TYPE(ViewMgr, Object)

public:
    // Builds the UI's part of the scene: its cameras, and one full-screen canvas a layer.
    void Init();
    void _initScreenSize(); // once the canvases are laid out

    Vec2 ScreenSize;           // in UI units
    Ref<Camera> Camera2DBack;  // sees every layer
    Ref<Camera> Camera2DFront; // of the tutorial

    // Gives the back camera a perspective, or takes it away.
    void Set2DCamTo3D(bool isTo3D, float fov);

    Transform& GetCanvasRect(CANVAS_TAG tag) const; // of the layer; throws `NullReference` before `Init`

    void Clear(GameMediator& mediator); // destroys the module's panels

    // Draws the canvas above all others of the layer.
    void Reparent(CANVAS_TAG tag, Canvas& canvas);

private:
    std::array<Ref<Transform>, 10> mLayers; // by layer
    std::array<int, 10> mCanvasOrder{};     // by layer: the last order given, from the layer's base
};

} // namespace Orvan
