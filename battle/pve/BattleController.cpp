/*
 * Carries the PVE battle from start to end and keeps its data in BattleProxy and its picture in
 * IBattleViews in step. The constructor connects the commands and the spawn queues; StartBattle
 * then sets a frame timer that calls Run. EndBattle stops that timer but leaves the field as it
 * is, and Clear ends the battle and empties it. Adding and deleting an entity changes the data
 * first and the views after.
 */
#include "battle/pve/BattleController.h"

#include "battle/behaviour/damage/PVEDamageUtil.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/SkillCasts.h"
#include "battle/pve/TowerBattle.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/pve/views/RangeDisplayData.h"
#include "core/Timer.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

ORVAN_DEFINE(BattleController)

BattleController::BattleController() {
    if (!IBattle::Running) IBattle::Running = &TowerBattle::Instance(); // it may be made in a hero fight
    InitNotify();
    // The callbacks keep `this`, so the controller has to live as long as the queues may call
    // them.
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
    // Without range data or a normal skill nothing is sent, and a range shown earlier stays as it
    // was.
    if (!tower.RangeData || !skill) return;
    tower.RangeData->Col = {0, 1, 1, 1};
    // Only the ring is doubled: a skill with ring 3 and range 5 gives RingRadius 6 and Range 5.
    tower.RangeData->RingRadius = 2 * skill->AttackRing();
    tower.RangeData->Range = skill->AttackRange();
    ShowRange(&tower);
}

void BattleController::Init() {
    IBattleViews::Get().Init();
}

void BattleController::StartBattle() {
    BattleModel::Instance().SetBattleType(BattleType::PVE);
    // The constructor sets Running only when it is empty, so a start after a hero fight must point
    // it back at the tower battle.
    IBattle::Running = &TowerBattle::Instance();
    TowerBattle::Instance().IsOn = true;
    BattleProxy::Instance().IsNpcDead = BattleProxy::Instance().IsNpcArrive = false;
    BattleProxy::Instance().NpcHealth = 1;
    // Removes the timer of an earlier start first; otherwise a second StartBattle would have Run
    // called twice a frame.
    ClearTimer();
    BattleProxy::Instance().Timer = Gamer::Get<CompTimer>()->EveryFrame(1, {this, &BattleController::Run});
    IBattleViews::Get().HideBlackBlock();
    IsBattleRunning = true;
    // Drops a clearing of effects that was asked for before the start. Its callback may still
    // come, but it looks at this flag and then does nothing.
    NeedClearBattleEffect = false;
    SkillMgr::IsSkillPause = false;
    SkillCasts::Reset();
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
    SkillCasts::CheckSkillPauses(true);
    BattleProxy::Instance().ForcePause();
    ClearTimer();
    TowerBattle::Instance().IsOn = IsBattleRunning = false;
}

void BattleController::ClearTimer() {
    // The timer component may be gone already, and then only the stored id is reset. -1 stands for
    // no timer, so ClearTimer may be called again, as Clear does through EndBattle after a battle
    // that had ended.
    if (const Ref<CompTimer> timer = Gamer::Get<CompTimer>())
        timer->RemoveFrame(BattleProxy::Instance().Timer);
    BattleProxy::Instance().Timer = -1;
}

void BattleController::Clear() {
    // Ending first takes away the frame timer, so no tick is started by it on data that is being
    // emptied.
    EndBattle();
    needClearMonster = NeedClearBattleEffect = false;
    IBattleViews::Get().Clear();
    BattleProxy::Instance().Clear();
    IBattleViews::Get().ClearDisplays();
    SpeechBubbles::Forget();
    if (!IBattle::Heroes()) BattleModel::Instance().Clear(); // or it is the clock of a hero fight by now
    // Comes last because EndBattle has forced a pause, which would otherwise be carried over.
    BattleProxy::Instance().ClearPause();
}

void BattleController::ClearBattleEffect() {
    // The flag lets the work be done once, by whoever comes first: the loop or the callback below.
    // Two calls before the next frame also delete once, yet each call pauses, and nothing here
    // resumes.
    NeedClearBattleEffect = true;
    PauseBattle();
    Gamer::Get<CompTimer>()->RunFrame(1, [this](const Value&) { // also when no battle runs
        if (NeedClearBattleEffect) ClearBattleEffectNoLogic();
    });
}

void BattleController::ClearBattleEffectNoLogic() {
    NeedClearBattleEffect = false;
    // Entities are gathered first and deleted afterwards, since a deletion during a walk by index
    // could make it skip one. End points stay on the field, and entities already marked as deleted
    // are not deleted twice.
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
    // Made before the proxy is called, since afterwards `data` itself may no longer be there to
    // ask.
    const Ref<AttributeEntity> entity(&data);
    BattleProxy::Instance().AddEntity(data);
    if (entity) IBattleViews::Get().AddEntity(data); // the scripts may have cleared the battle
}

void BattleController::DeleteEnity(AttributeEntity& data) {
    data.Clear(BattleProxy::Instance().Datas); // the effects of its buffs would stay
    BattleProxy::Instance().DeleteEntity(data);
    // This mark is what ClearBattleEffectNoLogic looks at when it passes over entities that are
    // already going.
    data.IsDelete = true;
    IBattleViews::Get().SafeDeleteEntity(data);
}

void BattleController::CommandAttr(int key, int id) {
    if (AttributeEntity* entity = BattleProxy::Instance().Datas.GetEntity(id)) Command(key, entity);
}

void BattleController::SetSource(AttributeEntity* from, AttributeEntity& newAttr) {
    // Creator is the direct maker, Source the first one in the chain. If a tower makes a bullet
    // and the bullet makes an effect, the effect has the bullet as Creator and the tower as
    // Source. This needs the bullet's own Source to be set before. A null `from` empties both.
    newAttr.Creator = from;
    newAttr.Source = from && from->Source ? from->Source : from;
}

// The monster that towers prefer

void BattleController::OnSetFire(AttributeEntity& entity) {
    if (entity.IsDead()) return;
    BattleDatas& datas = BattleProxy::Instance().Datas;
    const int id = entity.ID();
    // Marking the same entity again takes the mark away: with FocusID 7, a call for entity 7 ends
    // in ClearSetFire, while a call for 9 moves the mark.
    if (datas.IsSetedFocusID() && datas.FocusID == id) return ClearSetFire();
    // While IsCanSetFire is false, SetFireId is not called, but the focus still moves and the
    // views still hear of it.
    if (BattleProxy::Instance().IsCanSetFire) datas.SetFireId(id);
    datas.FocusID = id;
    View(ConstView::BattleSetFire, id);
    Facade::DispatchLuaView(ConstView::BattleSetFire, id);
    IBattleViews::Get().RefreshFireEffect();
}

void BattleController::ClearSetFire() {
    // Both ids go together; -1 means that none is set.
    BattleProxy::Instance().Datas.FireId = BattleProxy::Instance().Datas.FocusID = -1;
    View(ConstView::BattleClearSetFire);
    Facade::DispatchLuaView(ConstView::BattleClearSetFire);
    IBattleViews::Get().RefreshFireEffect();
}

void BattleController::ShowRange(AttributeTower* tower) {
    View(ConstView::ShowTowerRange, tower);
}

// What the scripts ask

AttributeTower* BattleController::GetRandomTowerData() const {
    return BattleProxy::Instance().Datas.PickTower([](const AttributeTower&) { return true; });
}

int BattleController::GetBrushMonsterNum() const {
    // With 4 alive and 6 in the queue the answer is 10.
    return GetCurUndeadMonsterNum() + BattleProxy::Instance().Datas.EnemyQueue.Count();
}

int BattleController::GetCurUndeadMonsterNum() const {
    int count = 0;
    BattleProxy::Instance().Datas.Attacks.ForEach([&count](const AttributeEntity& entity) {
        const auto* monster = AsKind<AttributeEnemy>(&entity);
        // Attacks is typed for any AttributeEntity, so others than AttributeEnemy are left out, as
        // are monsters in the dead state that have not been removed yet.
        if (monster && !monster->IsStateDead()) ++count;
    });
    return count;
}

} // namespace Orvan
