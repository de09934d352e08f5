/*
 * Places two signs at a tower's position, one that asks for taps while the tower is frozen and one
 * with its kill buff level, both read from the tower again at every refresh.
 */
#include "battle/hud/notices/TowerTips.h"

#include "core/util/UtilGameObject.h"
#include "engine/scene/Camera.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(TowerFreezeTip)
ORVAN_DEFINE(BuffLevelInfoUI)

void TowerFreezeTip::InitBody() {
    ViewMgr::Instance().AddTo3D(GetSceneObject());
    const Camera* camera = Camera::Main();
    GetTransform().SetEuler({camera ? camera->GetTransform().Euler().x : 0, 0, 0}); // faces it
}

void TowerFreezeTip::OnRefresh() {
    const AttributeTower* tower = _data.Owner();
    if (!_goMain || !tower) return;
    Main().SetPosition(tower->PosCurrent());
    _goMain->SetActive(tower->FrozenClickCount() > 0 && tower->IsFrozenCanClick());
}

void BuffLevelInfoUI::InitBody() {
    ViewMgr::Instance().AddTo3D(GetSceneObject());
    txtBuffLevel = UtilGameObject::GetChild<Text>(_goMain.get(), "rect_Icon/rect_icon/txt_buffLevel");
}

void BuffLevelInfoUI::OnRefresh() {
    const AttributeTower* tower = _data.Owner.get();
    // This runs every frame, so an unchanged level ends it early. Reset puts curLevel back to -1,
    // which makes a reused label write its text again.
    if (!txtBuffLevel || !tower || curLevel == tower->KillEnemyBuffLevel) return;
    curLevel = tower->KillEnemyBuffLevel;
    Main().SetPosition(tower->PosCurrent());
    txtBuffLevel->text = ToText(curLevel);
}

} // namespace Orvan
