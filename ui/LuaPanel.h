#pragma once

#include "base/Value.h"
#include "engine/Canvas.h"

namespace Orvan {

// The screen of a module, driven by a script table.
class LuaPanel : public Behaviour {
    ORVAN_TYPE(LuaPanel, Behaviour)

public:
    ScriptTable LuaModule;
    Ref<Canvas> mCanvas; // of the view's root

    // Shows or hides the canvas, and tells the script ("OnCanvas") when asked to.
    void SetCanvasEnable(bool active, bool isNotifyLua);
};

} // namespace Orvan
