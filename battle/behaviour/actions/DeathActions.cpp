#include "battle/behaviour/actions/DeathActions.h"

#include "battle/behaviour/states/SpecialStates.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComAttack.h"
#include "core/Timer.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

constexpr float kSecondsOfBody = 1.67f;

void CheckKillBubble(const AttributeEnemy& monster, int killerId) {
    const int bar = monster.HpBarType();
    if (!BattleProxy::Instance().IsShowKillBubble || (bar != 2 && bar != 3)) return;
    SpeechBubbles::GenTowerKillBubble(killerId);
}

// Some skills make the tower stronger with each of its first kills.
void CheckKillMonsterAddBuff(const Config::ConfigItemCfgSkill& skill, AttributeTower& tower,
                             BattleDatas& datas) {
    if (skill.atkCountType != static_cast<int>(eAttackCountTrigger::AddBuffOnDamage)) return;
    if (tower.KillEnemyBuffLevel >= skill.atkCountTrigger) return;
    BuffMgr::AddBuff(skill.atkCountSkill, tower, tower, nullptr, datas);
    ++tower.KillEnemyBuffLevel;
}

void ReportKill(AttributeEntity& entity, BattleDatas& datas) {
    const AttributeBase* killer = entity.BeAttack ? entity.BeAttack->Attack.get() : nullptr;
    if (entity.Side != eBattleSide::Attack || !killer) return;
    const int killerId = killer->ID();
    if (const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity)) {
        CheckKillBubble(*monster, killerId);
        AttributeTower* tower = datas.Towers.TryGet(killerId);
        const auto* skill = Config::ConfigMgr::GetSkillConfig().GetItemNoCheck(entity.BeAttack->SkillId);
        if (tower && skill) CheckKillMonsterAddBuff(*skill, *tower, datas);
    }
    Facade::DispatchLuaCtrl(ConstCtrl::AttackerDead, ToValue(std::vector<int>{entity.ID(), killerId}));
}

// The body stays on the field a while: seconds go on in a pause. Timers of one moment run in any order, but
// bodies go in the order of their deaths, so that battles repeat.
void DeleteLater(AttributeEntity& entity) {
    BattleProxy::Instance().Bodies.Enqueue(&entity);
    const auto remove = [](const Value&) {
        BattleProxy& battle = BattleProxy::Instance();
        const Ref<AttributeEntity> body = battle.Bodies.empty() ? nullptr : battle.Bodies.Dequeue();
        if (body && !body->IsDelete) battle.AddDeleteAttr(*body);
    };
    BattleProxy::Instance().AddInBattleTimer(Gamer::Get<CompTimer>()->RunTime(kSecondsOfBody, remove));
}

} // namespace

void ActionDead::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    if (entity.IsHandleDead()) return;
    entity.SetAnimation(eAnimationState::Dead);
    entity.Clear(datas);
    if (!entity.IsDead()) return entity.SetAnimation(eAnimationState::Idle); // a buff has brought it back
    const Ref<AttributeEntity> body(&entity);
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    if (monster && monster->IsSacrificed()) StateSacrifice::Clear(*monster, datas); // it hadn't risen yet
    if (monster) {
        BattleProxy::Instance().AddDeadMonster(entity.ID());
        Facade::Channel(NotifyCtrl).DispatchCSAndLua<int>(ConstCtrl::MonsterDeadEvent, entity.ConfigId());
        if (!body) return; // the scripts have cleared the battle
        monster->SetIsStateDead(true);
    }
    ReportKill(entity, datas);
    if (!body) return;
    if (monster && !datas.IsGuaji) IBattleViews::Get().PlayAudio(monster->DeadAudioId());
    entity.SetIsHandleDead(true);
    if (monster && monster->DeadType() != 0) {
        BattleProxy::Instance().AddDeleteAttr(entity);
    } else {
        DeleteLater(entity);
    }
    if (ComBuff* buff = entity.GetBuff()) buff->Clear(entity, datas);
    BattleController::Instance().CheckEnd();
}

// One that a buff had brought back may have died again at once.
void ActionDead::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    if (entity.IsDead() && !entity.IsDelete) OnEnter(entity, datas);
}

void ActionDeleteEntity::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    if (!entity.IsDelete) BattleProxy::Instance().AddDeleteAttr(entity);
}

} // namespace Orvan
