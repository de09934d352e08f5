/*
 * Keeps a ready effect for each tower that a create command has named, and hides, refreshes or
 * disposes of it on further commands. Init registers the handlers and builds a root in the 3D
 * view, under which the effects hang themselves through AddFxItem. Clear drops handlers and
 * effects but keeps the root, so a later Init only has to register again.
 */
#include "battle/hud/cast/ActiveSkillMgr.h"

#include "battle/hud/cast/ActiveSkillInfo.h"
#include "battle/pve/entities/AttributeTower.h"
#include "core/modules/EventKeys.h"
#include "core/util/UtilGameObject.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(ActiveSkillMgr)

void ActiveSkillMgr::Init() {
    // A second Init without a Clear would otherwise register the handlers twice.
    if (!std::exchange(mIsListening, true)) {
        using E = AttributeEntity*;
        RegisterCommand<E>(ConstCtrl::BattleActiveSkillCreate, {this, &ActiveSkillMgr::OnCreate});
        RegisterCommand<E>(ConstCtrl::BattleActiveSkillDestroy, {this, &ActiveSkillMgr::OnDestroy});
        RegisterCommand<E>(ConstCtrl::BattleActiveSkillHide, {this, &ActiveSkillMgr::OnHide});
        RegisterCommand<E>(ConstCtrl::BattleActiveSkillRefresh, {this, &ActiveSkillMgr::OnRefresh});
    }
    if (_root) return;
    _root = SceneObject::Create("ActiveSkillMgr");
    _root->GetTransform().AddRect();
    UtilGameObject::AddPanelCanvas(_root.get());
    ViewMgr::Instance().AddTo3D(*_root);
}

void ActiveSkillMgr::Clear() {
    // Does nothing unless Init has run since the last Clear.
    if (!std::exchange(mIsListening, false)) return;
    using E = AttributeEntity*;
    UnRegisterCommand<E>(ConstCtrl::BattleActiveSkillCreate, {this, &ActiveSkillMgr::OnCreate});
    UnRegisterCommand<E>(ConstCtrl::BattleActiveSkillDestroy, {this, &ActiveSkillMgr::OnDestroy});
    UnRegisterCommand<E>(ConstCtrl::BattleActiveSkillHide, {this, &ActiveSkillMgr::OnHide});
    UnRegisterCommand<E>(ConstCtrl::BattleActiveSkillRefresh, {this, &ActiveSkillMgr::OnRefresh});
    _dicFx.Clear();
}

void ActiveSkillMgr::AddFxItem(ActiveSkillReadyFx& item) {
    // Called from the effect's InitBody; _root is used unchecked, so Init has to come first.
    UtilGameObject::AddViewToParent(&_root->GetTransform(), &item.GetSceneObject());
}

ActiveSkillReadyFx* ActiveSkillMgr::Find(const AttributeEntity* entity) const {
    // The id may be unknown, or its entry may be empty after OnDestroy; both give null, and the
    // handlers then do nothing.
    const auto* item = entity ? _dicFx.Find(entity->ID()) : nullptr;
    return item ? item->get() : nullptr;
}

void ActiveSkillMgr::OnCreate(int, AttributeEntity* entity) {
    if (entity) _dicFx.Set(entity->ID(), UIPoolableFactory::Get<ActiveSkillReadyFx>({entity->ID()}));
}

void ActiveSkillMgr::OnDestroy(int, AttributeEntity* entity) {
    if (ActiveSkillReadyFx* item = Find(entity)) item->Dispose(); // its entry is empty from here on
}

void ActiveSkillMgr::OnHide(int, AttributeEntity* entity) {
    if (ActiveSkillReadyFx* item = Find(entity)) item->SetActive(false);
}

void ActiveSkillMgr::OnRefresh(int, AttributeEntity* entity) {
    if (ActiveSkillReadyFx* item = Find(entity)) item->RefreshView();
}

} // namespace Orvan
