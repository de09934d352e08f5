#include "battle/hud/cast/ActiveSkillMgr.h"

#include "battle/hud/cast/ActiveSkillInfo.h"
#include "core/util/UtilGameObject.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(ActiveSkillMgr, "Orvan.ActiveSkillMgr")

void ActiveSkillMgr::Init() {
    if (_root) return;
    _root = SceneObject::Create("ActiveSkillMgr");
    _root->GetTransform().AddRect();
    UtilGameObject::AddPanelCanvas(_root.get());
    ViewMgr::Instance().AddTo3D(*_root);
}

void ActiveSkillMgr::AddFxItem(ActiveSkillReadyFx& item) {
    Init();
    UtilGameObject::AddViewToParent(&_root->GetTransform(), &item.GetSceneObject());
}

} // namespace Orvan
