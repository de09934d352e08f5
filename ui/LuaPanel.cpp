#include "ui/LuaPanel.h"

namespace Orvan {

ORVAN_DEFINE(LuaPanel, "Orvan.LuaPanel")

void LuaPanel::SetCanvasEnable(bool active, bool isNotifyLua) {
    mCanvas->SetEnabled(active);
    if (!isNotifyLua) return;
    if (const ScriptFunction onCanvas = LuaModule.GetFunction("OnCanvas")) onCanvas(LuaModule, active);
}

} // namespace Orvan
