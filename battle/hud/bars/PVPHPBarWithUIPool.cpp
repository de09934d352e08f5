/*
 * Puts the loaded bar on the main canvas and adds the component that draws the hero's HP.
 */
#include "battle/hud/bars/PVPHPBarWithUIPool.h"

#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(PVPHPBarWithUIPool)
ORVAN_DEFINE(PVPAttackerHPBar)
ORVAN_DEFINE(PVPDefenderHPBar)

void PVPHPBarWithUIPool::InitBody() {
    ViewMgr::Instance().AddToAndCanvas(ROOT_MAIN, GetSceneObject());
    _com = _goMain->AddComponent<PVPHPBarCom>();
}

} // namespace Orvan
