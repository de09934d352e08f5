/*
 * Carries out a boss's summoning from the plan that `SummonData()` returns, which keeps the wave
 * count, the wait and the effects between ticks. `Check` holds while the plan wants more waves,
 * `Enter` puts up the effects, and `Execute` either counts down the wait or sends a wave. `Exit`
 * takes the effects down. No monster is created here: each one is a request dispatched to Lua with
 * its place, path, delay and hit point percentage.
 */
#include "battle/behaviour/states/SpecialStates.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

namespace {

constexpr float kAhead = 3; // where the summoned ones appear

// `to` gives only the direction. From (0,0,0) towards (10,0,0) by 3 is (3,0,0), and a nearer `to`
// is passed, so `PlaceAhead` compares the distance first.
Vec3 Towards(const Vec3& from, const Vec3& to, float distance) {
    return from + (to - from).Normalized() * distance;
}

// On the boss's own path. False when that ends before.
bool PlaceAhead(const AttributeEntity& boss, ComBossSummon& request) {
    // On false the request may already hold the path, so the caller has to drop it.
    const ComForward* forward = boss.Forward.get();
    if (!forward || !forward->AttackPaths) return false;
    request.AttackPaths = forward->AttackPaths;
    const int next = forward->NextAttackPathIndex;
    const Vec3 nextPos = forward->NextPos();
    const float distance = Vec3::Distance(boss.PosCurrent(), nextPos);
    if (distance >= kAhead) {
        request.SummonPos = Towards(boss.PosCurrent(), nextPos, kAhead);
        request.AttackPathIndex = forward->SectionEnd();
        return true;
    }
    // The next point is nearer than `kAhead`, so the rest of the way is laid on the following
    // section: with 1 unit left to the point, the place is 2 units beyond it. After the last point
    // there is no such section.
    if (next >= forward->AttackPaths->Count() - 1) return false;
    request.AttackPathIndex = next + 1;
    request.SummonPos = Towards(nextPos, forward->GetPoint(next + 1), kAhead - distance);
    return true;
}

} // namespace

bool StateSummonMonster::Check(AttributeEntity& entity, BattleDatas&) const {
    ComSummonMonster* plan = entity.SummonData();
    if (!plan) return false;
    // A boss that dies between two waves fails here though its plan still wants more, and its
    // effects go as well.
    if (plan->IsNeedToSummon() && !entity.IsDead()) return true;
    plan->ClearStateFx(); // no other state may follow that would end this one
    return false;
}

void StateSummonMonster::Enter(AttributeEntity& entity, BattleDatas& datas) const {
    State::Enter(entity, datas);
    CreateStateFx(entity);
}

void StateSummonMonster::CreateStateFx(AttributeEntity& entity) {
    ComSummonMonster* plan = entity.SummonData();
    if (!plan || plan->StateEffect.empty()) return;
    Vec3 place = entity.PosCurrent();
    // A forced path puts the effects at its first point, where its monsters get their place too.
    // Without one they stand ahead of the boss, or on it when it has no `ComForward`.
    if (plan->ForcePath > 0) {
        place = BattleProxy::Instance().Map.GetPathPointPos(plan->ForcePath, 0);
    } else if (const ComForward* forward = entity.Forward.get()) {
        place = Towards(place, forward->NextPos(), kAhead);
    }
    for (const int id : plan->StateEffect) {
        AttributeEffect* effect = EffectCreation::CreateEffectAtPos(id, place);
        if (!effect) continue;
        effect->SetAsNotDisapear();
        // The plan has to remember the effects, because this state object is shared by all bosses.
        plan->AddStateFx(*effect);
    }
}

void StateSummonMonster::Execute(AttributeEntity& entity, BattleDatas&) const {
    ComSummonMonster* plan = entity.SummonData();
    if (!plan) return;
    if (entity.IsInterruptAttack()) return plan->EndSummon(); // a stun alone lets the state go on
    // With a wait of 50 and `AnimFrames` 30, the boss turns idle in the 30th waiting tick, and the
    // next wave comes in the tick after the 50th. The equality makes the change happen once per
    // wave.
    if (plan->WaitFrame != 0) {
        if (++plan->CurAnimFrames == plan->AnimFrames) entity.ForceChangeAnimation(eAnimationState::Idle);
        --plan->WaitFrame;
        return;
    }
    entity.ForceChangeAnimation(eAnimationState::Other);
    entity.SetIsClearAnimation(true);
    entity.OtherAnimationName = plan->AniStr;
    for (const int id : plan->atkEffect)
        UtilEffect::CreateEffect(id, &entity, nullptr, -1, entity.PosCurrent(), 1);
    // The monsters of a wave are requested in one tick and spread by their delay: three with a gap
    // of 10 get 0, 10 and 20 frames.
    for (int i = 0; i < plan->BrushNum; ++i)
        SummonMonster(entity, *plan, i * plan->BrushGap);
    // Counted after the loop, since `SummonMonster` reads the count for the hit points and a whole
    // wave must share one value.
    ++plan->CurSommounCount;
    plan->ResetWaitFrame();
    plan->CurAnimFrames = 0;
}

void StateSummonMonster::SummonMonster(AttributeEntity& boss, ComSummonMonster& state, int delay) {
    const auto request = std::make_shared<ComBossSummon>();
    request->Owner = &boss;
    if (state.ForcePath > 0) {
        request->AttackPaths = BattleProxy::Instance().Map.GetPath(state.ForcePath);
        if (request->AttackPaths) request->SummonPos = request->AttackPaths->GetPoint(0);
    } else if (!PlaceAhead(boss, *request)) {
        // The path has no room ahead, so the whole plan ends and no request goes out.
        return state.EndSummon();
    }
    // Later waves are tougher: with `HpPercent` 20, a count of 0 gives 100, 1 gives 120 and 2
    // gives 140.
    request->HpPercent = state.CurSommounCount * state.HpPercent + 100;
    request->Delay = delay;
    request->MonsterId = state.MonsterId;
    Facade::DispatchLuaCtrl(ConstCtrl::BattleBossSummon, request);
}

void StateSummonMonster::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    State::Exit(entity, datas);
    ComSummonMonster* plan = entity.SummonData();
    if (!plan) return;
    plan->ClearStateFx();
    // Leaving with waves still due does not end the plan by itself, so `Check` can let the boss in
    // again. Only an interrupt gives up the rest.
    if (plan->IsNeedToSummon() && entity.IsInterruptAttack()) plan->EndSummon();
}

} // namespace Orvan
