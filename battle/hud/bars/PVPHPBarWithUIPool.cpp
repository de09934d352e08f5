#include "battle/hud/bars/PVPHPBarWithUIPool.h"

#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(PVPHPBarWithUIPool, "Orvan.PVPHPBarWithUIPool")
ORVAN_DEFINE(PVPAttackerHPBar, "Orvan.PVPAttackerHPBar")
ORVAN_DEFINE(PVPDefenderHPBar, "Orvan.PVPDefenderHPBar")

void PVPHPBarWithUIPool::InitBody() {
    ViewMgr::Instance().AddToAndCanvas(ROOT_MAIN, GetSceneObject());
    _com = _goMain->AddComponent<PVPHPBarCom>();
}

} // namespace Orvan
