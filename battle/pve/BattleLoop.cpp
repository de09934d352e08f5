/*
 * Moves the battle forward by one rendered frame and decides what may happen in it. Run first
 * removes the entities marked for deletion, then either stops because of a pause or makes
 * BattleSpeed logic ticks and draws once. A tick advances the clock, admits waiting entities,
 * steps the containers in order, then lets automatic casts and the battle model run. Scripts are
 * told of events in the middle of this and may clear the battle, so the steps compare Timer, Now
 * or a Ref with what they held before.
 */
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/SkillCasts.h"
#include "battle/pve/TowerBattle.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/BattleFactory.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

void BattleController::Run(const Value&) {
    BattleProxy& state = BattleProxy::Instance();
    const int timer = state.Timer;
    if (timer == -1) return; // ended earlier in this frame
    const IBattle::Step step(TowerBattle::Instance());
    // Deletion comes before the pause test, so entities marked for removal leave even while the
    // battle stands still.
    LogicDeleteEntity();
    if (NeedClearBattleEffect) ClearBattleEffectNoLogic();
    const bool isPaused = state.IsPause(); // a pause that ends now has stopped this frame, too
    SkillCasts::CheckSkillPauses(false);
    if (isPaused) return;
    // A tick may begin a pause, and the scripts may clear the battle when they are told of something.
    for (int i = 0; i < state.Datas.BattleSpeed() && state.Timer == timer; ++i)
        if (!state.IsPause()) Logic();
    // Drawn once however many ticks ran: at a BattleSpeed of 3, three calls of Logic are followed
    // by one Render.
    Render();
    IBattleViews::Get().EndFrame();
}

void BattleController::LogicDeleteEntity() {
    std::vector<Ref<AttributeEntity>>& list = BattleProxy::Instance().DeleteList;
    bool isMonsterGone = false;
    while (!list.empty()) { // one that fails must not come again in every frame
        const Ref<AttributeEntity> entity = list.back();
        list.pop_back();
        if (!entity) continue;
        isMonsterGone |= entity->Is(EntityKind::Enemy);
        DeleteEnity(*entity);
    }
    // The first test needs no deletion: once no attacker holds the battle up, CheckEnd is called
    // in each frame, even with an empty list.
    if (BattleProxy::Instance().CheckAllAttackDead(true) || isMonsterGone) CheckEnd();
}

void BattleController::CheckEnd() {
    BattleProxy& state = BattleProxy::Instance();
    if (!IsBattleRunning || state.IsGuaji()) return;
    if (state.Datas.EndPointsMgr.IsHasDeadEndPoints() && state.Datas.comWallHP.IsEnd()) return;
    Facade::DispatchLuaCtrl(ConstCtrl::BattleCheckEnd);
}

void BattleController::Logic() {
    BattleProxy::Instance().Execute();
    RunLogic();
}

void BattleController::RunLogic() {
    BattleProxy& state = BattleProxy::Instance();
    const int now = state.Now();
    LogicAddEntity();
    for (IAttribues* container : state.Datas.Alllist) {
        if (state.Now() != now) return; // cleared by the scripts: the next battle begins with a whole tick
        container->Execute(state.Datas);
    }
    // The test inside the loop comes before each container, so only this one notices that the last
    // container's step has cleared the battle.
    if (state.Now() != now) return;
    SkillCasts::CheckAutoCastSkill();
    BattleModel::Instance().Execute();
}

void BattleController::LogicAddEntity() {
    BattleProxy& state = BattleProxy::Instance();
    const int now = state.Now();
    state.Datas.OtherQueue.CheckLogic(now);
    state.Datas.EnemyQueue.CheckLogic(now);
    // The flag is taken down as it is read, so one request schedules one kill.
    // KillAllMonsterAtFrame goes to RunFrame as a wait, as in BattleProxy::DeleteEntity.
    if (std::exchange(needClearMonster, false)) {
        BattleModel::Instance().RunFrame(state.KillAllMonsterAtFrame,
                                         [this](const Value&) { KillAllMonster(); });
    }
}

void BattleController::Render() {
    for (IAttribues* container : BattleProxy::Instance().Datas.Alllist)
        container->Render(BattleProxy::Instance().Datas);
}

void BattleController::UpdateRender(AttributeEntity& entity) {
    // The tower turns before its view is updated, so the view gets the new direction in the same
    // frame.
    if (auto* tower = AsKind<AttributeTower>(&entity)) tower->Turn();
    IBattleViews::Get().OnFrame(entity);
}

void BattleController::KillAllMonster() {
    BattleProxy::Instance().Datas.Attacks.ForEach([](AttributeEntity& entity) {
        if (AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity)) monster->LoseAllHp();
    });
}

// True means the entity is settled, either joined or disposed; false means it isn't due yet. With
// an AppearFrame of 120 the answer is false at tick 119, and at 120 the entity is dealt with.
bool BattleController::HandleAddOther(AttributeBase& ab, int now) {
    BattleDatas& datas = BattleProxy::Instance().Datas;
    if (now < ab.AppearFrame) return false;
    auto& entity = static_cast<AttributeEntity&>(ab);
    if (!entity.IsValid(datas) || datas.IsFull(entity)) {
        BattleFactory::Dispose(entity);
        return true;
    }
    entity.Init(datas);
    AddEntity(entity);
    return true;
}

bool BattleController::HandleAddEmeny(AttributeBase& ab, int now) {
    BattleDatas& datas = BattleProxy::Instance().Datas;
    auto& entity = static_cast<AttributeEntity&>(ab);
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    // The limit holds a monster back even when its frame has come; it is asked again on a later
    // call.
    if (monster && monster->IsLimit() && datas.Limit.IsLimit(datas.GetAttacksCount(), datas.FrameCount())) {
        return false;
    }
    // The limit's delay shifts the appearance: AppearFrame 100 with a delay of 30 lets the monster
    // in from tick 130 on.
    if (now < ab.AppearFrame + datas.Limit.GetDelayFrame()) return false;
    if (datas.IsFull(entity)) {
        BattleFactory::Dispose(entity);
        return true;
    }
    // The Ref shows whether the monster outlived the scripts. It is tested before the event reads
    // ConfigId and again before the attributes are calculated.
    const Ref<AttributeEntity> added(&entity);
    AddEntity(entity);
    if (added) Facade::DispatchLuaCtrl(ConstCtrl::OnAddMonster, entity.ConfigId());
    if (!added) return true; // the scripts have cleared the battle
    entity.CalAttribute();
    if (monster && monster->Skills) monster->Skills->Clear(*monster, datas);
    return true;
}

void BattleController::AddDelayEntity(AttributeEntity& data) {
    BattleProxy::Instance().AddEntityAfter(data, data.DelayFrame());
}

} // namespace Orvan
