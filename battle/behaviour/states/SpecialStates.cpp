/*
 * Handles the special turns in the life of monsters, gates and NPCs: a sacrifice, a change of
 * shape, a gate transfer, a planned stop, a fall and a bump. Progress is kept in the entities,
 * since the states themselves hold none. StateGateTransfer marks a monster and writes its
 * destination into it; StateTransfer later moves it there and takes the mark off. StateSacrifice
 * and StateTransfer finish their work from Check or Exit as well, so an interruption can't leave a
 * monster halfway.
 */
#include "battle/behaviour/states/SpecialStates.h"

#include "base/Random.h"
#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/components/ComFallDown.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ShapeShiftData.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/MapObjects.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/shared/buffs/ComBuff.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "engine/EngineTime.h"

namespace Orvan {

namespace {

// The id is a reference and is zeroed here, so ending the same effect twice does nothing the
// second time. Ids of 0 or less stand for no effect.
void EndEffect(BattleDatas& datas, int& effectId) {
    AttributeBase* effect = effectId > 0 ? datas.GetEntity(effectId) : nullptr;
    if (!effect && effectId > 0) effect = datas.OtherQueue.GetEntityById(effectId); // still to appear
    if (effect) Cast<AttributeEntity>(*effect).ClearDisappearTime();
    effectId = 0;
}

void SayAny(const BubbleData* bubbles, int entityId) {
    if (!bubbles || bubbles->BubbleUnits.empty()) return;
    const int index = Random::Global().Range(0, static_cast<int>(bubbles->BubbleUnits.size()));
    SpeechBubbles::GenBubbleCSByData(At(bubbles->BubbleUnits, index), entityId, true);
}

// Both ends count: begin 100 and length 20 hold from frame 100 to 120, which is 21 frames.
bool IsWithin(int now, int begin, int length) {
    return now >= begin && now <= begin + length;
}

} // namespace

bool StateSacrifice::Check(AttributeEntity& entity, BattleDatas& datas) const {
    auto* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster || !monster->IsSacrificed()) return false;
    if (monster->SacrificeData->IsInSacrificeState(datas)) return true;
    // This also takes all its HP, so a sacrifice that runs out of time still costs the monster its
    // life.
    Clear(*monster, datas); // it may not even have risen: a hit held it back
    return false;
}

// Frames 0 to 44 rise, 45 to 74 hover in place, 75 swaps the floating effect for the flying one
// and hides the monster, and from 76 on it flies to the target.
void StateSacrifice::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    constexpr int kRise = 45, kHover = 30; // frames
    constexpr int kFlyEffect = 122402;
    State::Execute(entity, datas);
    auto* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster || !monster->SacrificeData) return;
    SacrificeStatus& status = *monster->SacrificeData;
    AttributeEntity* target = datas.GetEntity(status.targetId);
    // With its target gone the monster dies without healing anyone.
    if (!target) return Clear(*monster, datas);
    const int elapsed = datas.FrameCount() - status.startFrame;
    if (elapsed < kRise) {
        datas.MoveTo(entity, Vec3::Lerp(status.startPos, status.endPos, static_cast<float>(elapsed) / kRise));
    } else if (elapsed == kRise + kHover) {
        EndEffect(datas, status.FloatFxId);
        if (AttributeEffect* effect = UtilEffect::CreateEffectForAttr(kFlyEffect, monster)) {
            // It has to last for a flight of unknown length; Clear ends it by the id stored below.
            effect->SetAsNotDisapear();
            status.FlyFxId = effect->ID();
        }
        monster->HideView();
    } else if (elapsed > kRise + kHover) {
        Fly(*monster, *target, datas);
    }
}

// Faster and faster, by the time of the rendered frames.
void StateSacrifice::Fly(AttributeEnemy& monster, AttributeEntity& target, BattleDatas& datas) {
    constexpr float kAcceleration = 10;
    constexpr int kArriveEffect = 60103;
    SacrificeStatus& status = *monster.SacrificeData;
    const float seconds = EngineTime::DeltaTime();
    // Speed grows first, then the step is taken: from rest, with frames of 0.02 s, it is 0.2 and
    // moves 0.004 units, then 0.4 and 0.008.
    status.speed += kAcceleration * seconds;
    datas.MoveTo(monster,
                 Vec3::MoveTowards(monster.PosCurrent(), target.PosCurrent(), status.speed * seconds));
    if ((target.PosCurrent() - monster.PosCurrent()).LengthSquared() > 0.01f) return;
    UtilEffect::CreateEffectForAttr(kArriveEffect, &target);
    // Must come before Clear, which takes the HP this reads. With hpPercernt 0.5 and 300 HP left
    // the target gains 150; fractions are cut off.
    target.AddHp(static_cast<std::int64_t>(status.hpPercernt * static_cast<float>(monster.Hp())), nullptr,
                 false);
    Clear(monster, datas);
}

void StateSacrifice::Clear(AttributeEnemy& monster, BattleDatas& datas) {
    if (ComBuff* buffs = monster.GetBuff()) // it would come back unseen, and nothing could hurt it
        buffs->ClearBuffByType(monster, eAttribute::ReBornOnBuff, datas);
    monster.LoseAllHp();
    monster.SetIsHurtable(true); // something may bring it back
    EndEffect(datas, monster.SacrificeData->FlyFxId);
    EndEffect(datas, monster.SacrificeData->FloatFxId);
    // Comes last, as the lines above still read the effect ids from this data.
    monster.SacrificeData->ClearState();
}

// Another state may cut the sacrifice short. The monster then dies all the same, but the target
// gains nothing, as only Fly heals.
void StateSacrifice::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    State::Exit(entity, datas);
    auto* monster = AsKind<AttributeEnemy>(&entity);
    if (monster && monster->IsSacrificed()) Clear(*monster, datas);
}

// The current shape decides which list counts: the points for shifting, or those for shifting
// back. Each index is recorded when it triggers, so standing near a point doesn't restart the
// shift on every check. Height is ignored, so a monster in the air sets it off too.
void StateShifting::CheckPointTriggerShift(AttributeEnemy& monster) {
    ShapeShiftData& data = *monster.ShapeShift;
    const int now = BattleModel::Instance().Now;
    const auto isAt = [&monster](int birthPoint) {
        Vec3 way = BattleProxy::Instance().Map.GetBirthPoint(birthPoint) - monster.PosCurrent();
        way.y = 0;
        return way.Length() < 1;
    };
    // Read once before the loop, so all points are judged by the same shape.
    const bool isBack = monster.IsInAlterShape();
    const std::vector<int>& points = isBack ? data.ShiftBackPoints : data.ShiftPoints;
    for (int i = 0; i < static_cast<int>(points.size()); ++i) {
        if (isBack ? data.IsShiftedBackForPoint(i) : data.IsShiftedForPoint(i)) continue;
        if (!isAt(At(points, i))) continue;
        data.ForceShiftStart = now;
        if (isBack) {
            // The Cd trigger counts its wait from this frame.
            data.LastShiftFrame = now;
            data.AddShiftedBackPoint(i);
        } else {
            data.AddShiftedPoint(i);
        }
    }
}

bool StateShifting::Check(AttributeEntity& entity, BattleDatas& datas) const {
    auto* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster || !monster->ShapeShift) return false;
    // Comes first, so a point reached in this frame can already start the shift in the test below.
    CheckPointTriggerShift(*monster);
    if (IsShifting(*monster->ShapeShift, datas.FrameCount())) return true;
    ActionShifting::CatchUp(entity, *monster->ShapeShift);
    return false;
}

bool StateShifting::IsShifting(const ShapeShiftData& data, int now) {
    // A ForceShiftStart of 0 means that nothing has asked for a shift. Cd and BuffTrgger don't
    // look at this at all.
    const bool isAsked = data.ForceShiftStart > 0 && IsWithin(now, data.ForceShiftStart, data.ShiftTime);
    switch (data.ShiftTriggerType) {
    case eShapeShiftTrigger::Cd:
        // With a last shift at frame 100, a wait of 300 and a ShiftTime of 30, it shifts from
        // frame 400 to 430.
        return data.IsInShiftShape()
                   ? ActionShifting::IsShiftingBack(data)
                   : IsWithin(now, data.LastShiftFrame + data.ShiftTriggerCd, data.ShiftTime);
    case eShapeShiftTrigger::AttackedCount:
        return isAsked || ActionShifting::IsShiftingBack(data);
    case eShapeShiftTrigger::HpRatio:
    case eShapeShiftTrigger::PathPoint:
        return isAsked;
    case eShapeShiftTrigger::BuffTrgger:
        // Holds for as long as it is not in the shifted shape, with no time limit here.
        return !data.IsInShiftShape() || ActionShifting::IsShiftingBack(data);
    default:
        return false;
    }
}

bool StateGateTransfer::Check(AttributeEntity& entity, BattleDatas&) const {
    const auto* gate = AsKind<AttributeGate>(&entity);
    return gate && (!gate->IsHasGate() || gate->PosCurrent() != gate->GatePos());
}

void StateGateTransfer::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    const auto* gate = AsKind<AttributeGate>(&entity);
    if (!gate) return;
    datas.Attacks.ForEach([&](AttributeEntity& other) {
        auto* monster = AsKind<AttributeEnemy>(&other);
        // A monster already on its way is left out, or its start time would be set anew each frame
        // and it would never arrive.
        if (!monster || !monster->IsWalker() || monster->IsDead() || monster->IsTransfering()) return;
        if (!gate->IsCanTransfer(*monster)) return;
        // All that the transfer needs goes into the monster, so StateTransfer never has to ask the
        // gate.
        monster->SetIsTransfering(true);
        monster->SettimestampTransfer(datas.FrameCount());
        monster->SettsTransferTotalFrame(gate->TotalFrameTranfer);
        monster->SetgateLineIndex(gate->NextLineIndex());
        monster->gatePos = gate->GatePos();
        monster->SetidEffectOnTransferCompleteFrom(gate->IDEffectOnTransferCompleteFrom);
        monster->SetidEffectOnTransferCompleteTo(gate->IDEffectOnTransferCompleteTo);
        Facade::Command<AttributeBase*>(ConstCtrl::BattleGateClockShow, monster);
    });
}

bool StateTransfer::Check(AttributeEntity& entity, BattleDatas&) const {
    auto* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster || !monster->IsTransfering()) return false;
    if (!monster->IsTransferOver()) return true;
    Arrive(*monster); // even when a hit has held it back all the time
    return false;
}

// Leaving early completes the transfer instead of cancelling it. If Check has already done so, the
// mark is off and nothing happens twice.
void StateTransfer::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    State::Exit(entity, datas);
    auto* monster = AsKind<AttributeEnemy>(&entity);
    if (monster && monster->IsTransfering()) Arrive(*monster);
}

void StateTransfer::Arrive(AttributeEnemy& monster) {
    Facade::Command<AttributeBase*>(ConstCtrl::BattleGateClockHide, &monster);
    // Has to come before PutAt, while PosCurrent is still the place it leaves. An id of 0 shows no
    // effect.
    if (const int effect = monster.idEffectOnTransferCompleteFrom())
        EffectCreation::CreateEffectAtPos(effect, monster.PosCurrent());
    if (const int effect = monster.idEffectOnTransferCompleteTo())
        EffectCreation::CreateEffectAtPos(effect, monster.gatePos);
    // PutAt takes a running knock along; setting the position alone would leave the flight's ends
    // at the old place.
    StateKnock::PutAt(monster, monster.gatePos);
    if (ComForward* forward = monster.Forward.get()) forward->ContinueFrom(monster.gateLineIndex());
    monster.SetIsTransfering(false);
}

// A StandFrameCount of 0 means it never stops. The wait must be exceeded, not just reached.
bool StateEnemyStand::Check(AttributeEntity& entity, BattleDatas&) const {
    const auto* monster = AsKind<AttributeEnemy>(&entity);
    return monster && monster->StandFrameCount() > 0 &&
           monster->CurStandCDFrameCount() > monster->StandCDFrameCount() &&
           monster->CurStandFrameCount() < monster->StandFrameCount();
}

// With a StandFrameCount of 3 the count goes 0, 1, 2 and back to 0 on the third frame, which also
// restarts the wait. A stop that is cut short keeps its count here, so it resumes later without a
// second bubble.
void StateEnemyStand::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    State::Execute(entity, datas);
    auto* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster) return;
    const int stood = monster->CurStandFrameCount();
    if (stood == 0) CheckBubble(entity);
    const bool isOver = stood + 1 >= monster->StandFrameCount();
    monster->SetCurStandFrameCount(isOver ? 0 : stood + 1);
    if (isOver) monster->SetCurStandCDFrameCount(0);
}

void StateEnemyStand::CheckBubble(AttributeEntity& entity) {
    if (const auto* monster = AsKind<AttributeEnemy>(&entity)) SayAny(monster->listBubble.get(), entity.ID());
}

bool StateNPCFallDown::Check(AttributeEntity& entity, BattleDatas&) const {
    auto* npc = AsKind<AttributeNpc>(&entity);
    if (!npc) return false;
    // The check that starts a fall of 3 frames is true, and so are the next two; the one that
    // reaches 0 is false and looks at no points.
    if (npc->falldown > 0) return --npc->falldown > 0;
    const ComFallDown* falls = npc->GetComp<ComFallDown>();
    if (!falls) return false;
    const std::vector<NpcFallDownPoint>& points = falls->GetFallDownPoints();
    for (int i = 0; i < static_cast<int>(points.size()); ++i) {
        const NpcFallDownPoint& point = At(points, i);
        if (npc->IsFalledOnIndex(i) || (point.pos - npc->PosCurrent()).LengthSquared() >= 1) continue;
        npc->falldown = point.FallDownFrames;
        npc->fallMoveFrames = point.FallDownMoveFrames;
        npc->OtherAnimationName = point.FallDownAnim;
        npc->SetMoveAnim(point.StandUpAnim, point.AnimSpeedRatio);
        // Taken from the initial speed, so ratios don't pile up: 2 with 0.5 at two points gives 1
        // both times.
        npc->SetMoveSpeed(npc->GetInitMoveSpeed() * point.SpeedRatio);
        npc->SetAsFalled(i);
        break;
    }
    // A point with 0 frames still changes the animation and speed but doesn't hold the state.
    return npc->falldown > 0;
}

// Never holds; the check does all the work. Each living monster in reach loses all its HP and
// costs the NPC one, so two at once cost 2.
bool StateNearMonster::Check(AttributeEntity& entity, BattleDatas& datas) const {
    constexpr float kReach = 1.2f;
    constexpr int kBumpEffect = 911702;
    BattleProxy& state = BattleProxy::Instance();
    const auto* npc = AsKind<AttributeNpc>(&entity);
    datas.Attacks.ForEach([&](AttributeEntity& other) {
        if (&other == &entity || other.IsDead()) return;
        if (Vec3::Distance(other.PosCurrent(), entity.PosCurrent()) >= kReach) return;
        other.LoseAllHp();
        entity.AddHp(-1, nullptr, false);
        // Both are cast before dividing, as whole numbers would give 0 for 3 of 4 HP instead of
        // 0.75.
        state.NpcHealth = static_cast<float>(entity.Hp()) / static_cast<float>(entity.MaxHp());
        EffectCreation::CreateEffectAtPos(kBumpEffect, other.PosCurrent());
        if (npc) SayAny(npc->listNpcBubble.get(), entity.ID());
    });
    // Tested after the loop, so that this 0 is the last value written to NpcHealth.
    if (entity.IsDead()) {
        state.IsWin = false;
        state.IsNpcDead = true;
        state.NpcHealth = 0;
    }
    return false;
}

} // namespace Orvan
