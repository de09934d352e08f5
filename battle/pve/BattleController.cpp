#include "battle/pve/BattleController.h"

#include "battle/behaviour/damage/PVEDamageUtil.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/TowerBattle.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/RangeDisplayData.h"
#include "core/Timer.h"
#include "core/modules/EventKeys.h"

namespace Orvan {

ORVAN_DEFINE(BattleController, "Orvan.BattleController")

BattleController::BattleController() {
    if (!IBattle::Running) IBattle::Running = &TowerBattle::Instance(); // it may be made in a hero fight
    InitNotify();
    BattleProxy::Instance().Datas.OtherQueue.Callback = [this](AttributeBase& ab, int now) {
        return HandleAddOther(ab, now);
    };
    BattleProxy::Instance().Datas.EnemyQueue.Callback = [this](AttributeBase& ab, int now) {
        return HandleAddEmeny(ab, now);
    };
}

void BattleController::InitNotify() {
    RegisterCommand(ConstCtrl::BattlePause, [this](int) { PauseBattle(); });
    RegisterCommand(ConstCtrl::BattleResume, [this](int) { ResumeBattle(); });
    RegisterCommand(ConstCtrl::BattleEndBattle, [this](int) { EndBattle(); });
    RegisterCommand<std::shared_ptr<PVESkill>>(ConstCtrl::SkillCastEvent, [](int, const auto& skill) {
        BattleProxy::Instance().DamageRecord.AddSkillCastRecord(skill.get());
    });
    RegisterCommand<int>(ConstCtrl::MonsterDeadEvent,
                         [](int, int id) { BattleProxy::Instance().DamageRecord.AddKillMonsterRecord(id); });
    RegisterCommand<std::shared_ptr<PVEMonsterDeadInfo>>(
        ConstCtrl::MonsterDeadBySkillIdEvent, [](int, const auto& info) {
            BattleProxy::Instance().DamageRecord.AddMonsterDeadSkillIdRecord(*info);
        });
    RegisterCommand<AttributeBase*>(ConstCtrl::BattleDamage, [](int, AttributeBase* entity) {
        if (auto* hurt = AsKind<AttributeEntity>(entity))
            PVEDamageUtil::Damage(*hurt, BattleProxy::Instance().Datas);
    });
    RegisterCommand<int>(ConstCtrl::MonsterSkillInterrupt, [](int, int skillId) {
        BattleProxy::Instance().DamageRecord.AddMonsterSkillInterrupt(skillId);
    });
    RegisterCommand<AttributeEntity*>(ConstCtrl::ShowActiveSkillRange, [this](int, AttributeEntity* entity) {
        if (auto* tower = AsKind<AttributeTower>(entity)) OnSelectRange(*tower);
    });
    RegisterCommand<AttributeBase*>(ConstCtrl::BattleForceColor, [](int, AttributeBase* entity) {
        if (entity) IBattleViews::Get().ForceSetColor(*entity);
    });
}

void BattleController::OnSelectRange(AttributeTower& tower) {
    const PVESkill* skill = tower.NormalSkill();
    if (!tower.RangeData || !skill) return;
    tower.RangeData->Col = {0, 1, 1, 1};
    tower.RangeData->RingRadius = 2 * skill->AttackRing();
    tower.RangeData->Range = skill->AttackRange();
    ShowRange(&tower);
}

void BattleController::Init() {
    IBattleViews::Get().Init();
}

void BattleController::StartBattle() {
    BattleModel::Instance().SetBattleType(BattleType::PVE);
    IBattle::Running = &TowerBattle::Instance();
    TowerBattle::Instance().IsOn = true;
    BattleProxy::Instance().IsNpcDead = BattleProxy::Instance().IsNpcArrive = false;
    BattleProxy::Instance().NpcHealth = 1;
    ClearTimer();
    BattleProxy::Instance().Timer = Gamer::Get<CompTimer>()->EveryFrame(1, {this, &BattleController::Run});
    IBattleViews::Get().HideBlackBlock();
    IsBattleRunning = true;
    NeedClearBattleEffect = false;
    SkillMgr::IsSkillPause = false;
    LastCheckAutoSkillFrame = 0;
    BattleProxy::Instance().DamageRecord.ClearHeroSkillRecord();
    BattleProxy::Instance().DamageRecord.ClearMonsterDeadSkillIdRecord();
}

void BattleController::PauseBattle() {
    BattleProxy::Instance().SetIsPause(true);
}

void BattleController::ResumeBattle() {
    BattleProxy::Instance().IsNpcDead = false;
    BattleProxy::Instance().SetIsPause(false);
}

void BattleController::EndBattle() {
    IBattleViews::Get().EndBattle(); // takes back its own pause
    CheckSkillPauses(true);
    BattleProxy::Instance().ForcePause();
    ClearTimer();
    TowerBattle::Instance().IsOn = IsBattleRunning = false;
    NeedClearBattleEffect = false;
}

void BattleController::ClearTimer() {
    if (const Ref<CompTimer> timer = Gamer::Get<CompTimer>())
        timer->RemoveFrame(BattleProxy::Instance().Timer);
    BattleProxy::Instance().Timer = -1;
}

void BattleController::Clear() {
    EndBattle();
    needClearMonster = false;
    IBattleViews::Get().Clear();
    BattleProxy::Instance().Clear();
    IBattleViews::Get().ClearDisplays();
    _dictID2ComBubble.Clear();
    if (!IBattle::Heroes()) BattleModel::Instance().Clear(); // or it is the clock of a hero fight by now
    BattleProxy::Instance().ClearPause();
}

void BattleController::ClearBattleEffect() {
    NeedClearBattleEffect = true;
    PauseBattle();
    Gamer::Get<CompTimer>()->RunFrame(1, [this](const Value&) { // also when no battle runs
        if (NeedClearBattleEffect) ClearBattleEffectNoLogic();
    });
}

void BattleController::ClearBattleEffectNoLogic() {
    NeedClearBattleEffect = false;
    std::vector<AttributeEntity*> list;
    const auto collect = [&list](const PVEAttributes<AttributeEntity>& container) {
        for (int i = 0; i < container.Count(); ++i) {
            AttributeEntity* entity = container.GetIndex(i);
            if (entity->Category != eEntityCategory::EndPoint && !entity->IsDelete) list.push_back(entity);
        }
    };
    collect(BattleProxy::Instance().Datas.Affects);
    collect(BattleProxy::Instance().Datas.Effects);
    for (AttributeEntity* entity : list)
        DeleteEnity(*entity);
}

void BattleController::AddEntity(AttributeEntity& data) {
    const Ref<AttributeEntity> entity(&data);
    BattleProxy::Instance().AddEntity(data);
    if (entity) IBattleViews::Get().AddEntity(data); // the scripts may have cleared the battle
}

void BattleController::DeleteEnity(AttributeEntity& data) {
    data.Clear(BattleProxy::Instance().Datas); // the effects of its buffs would stay
    BattleProxy::Instance().DeleteEntity(data);
    data.IsDelete = true;
    IBattleViews::Get().SafeDeleteEntity(data);
}

void BattleController::SetSource(AttributeEntity* from, AttributeEntity& newAttr) {
    newAttr.Creator = from;
    newAttr.Source = from && from->Source ? from->Source : from;
}

int BattleController::RunFrame(int frame, TimeHandler handler, Value data) {
    return BattleModel::Instance().RunFrame(frame, std::move(handler), std::move(data));
}

int BattleController::EveryFrame(int frame, TimeHandler handler, Value data) {
    return BattleModel::Instance().EveryFrame(frame, std::move(handler), std::move(data));
}

BattleTimerInfo* BattleController::AddFrame(int frame, TimeHandler handler, ScriptFunction function,
                                            int count, Value data) {
    return BattleModel::Instance().AddFrame(frame, std::move(handler), function, count, std::move(data));
}

void BattleController::RemoveTimer(int id) {
    BattleModel::Instance().RemoveTimer(id);
}

} // namespace Orvan
