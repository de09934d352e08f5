/*
 * Lets buff effects that share a place take turns at being visible. AddBuffEffect and
 * MinusEffectCount count the users of each effect, and UpdateBuffEffect removes those left unused
 * and moves on to the next turn. While an effect is current, it stands at the front of
 * mBuffFxList.
 */
#include "battle/pvp/entities/PVPBuffRotater.h"

#include <algorithm>

#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/shared/BattleModel.h"

namespace Orvan {

void PVPBuffRotater::AddBuffEffect(int effectId, PVPEntity& attacker, PVPEntity& defense,
                                   PVPSkillBase* sourceSkill) {
    if (effectId == 0) return;
    Turn& turn = mBuffEffect[effectId];
    ++turn.count;
    // A new user within the grace time saves the effect that was about to go.
    turn.isEnding = false;
    if (!turn.effect) {
        turn.effect = PVPEffects::CreateBuffEffect(effectId, &attacker, &defense, sourceSkill);
    }
    if (turn.effect) turn.effect->BaseData().SetAsNotDisapear();
    if (std::ranges::find(mBuffFxList, effectId) == mBuffFxList.end()) mBuffFxList.push_back(effectId);
    // Makes the next update choose again from the front, which also sets the visibility of a new
    // effect.
    mCurrentEffectId = 0;
}

void PVPBuffRotater::MinusEffectCount(int effectId) {
    Turn* turn = mBuffEffect.Find(effectId);
    if (!turn || turn->count <= 0 || --turn->count > 0 || !turn->effect) return;
    turn->isEnding = true;
    // Taken from the effect's own clock, because UpdateBuffEffect compares it with that one.
    turn->endFrame = turn->effect->Now();
}

void PVPBuffRotater::UpdateBuffEffect() {
    constexpr int kEndFrames = 3;
    constexpr int ROTATE_SHIFT_FRAMES = 90;
    for (auto& [id, turn] : mBuffEffect) {
        // An effect last used at its frame 10 goes at frame 14.
        if (!turn.effect || !turn.isEnding || turn.effect->Now() - turn.endFrame <= kEndFrames) continue;
        turn.effect->BaseData().SetDisappear(0);
        std::erase(mBuffFxList, id);
        if (mCurrentEffectId == id) mCurrentEffectId = 0; // or it would keep its turn
        turn = {};
        break; // one a frame
    }
    if (mBuffFxList.empty()) return;

    const int now = BattleModel::Instance().Now;
    if (mCurrentEffectId != 0) {
        if (now - mLastFxFrame <= ROTATE_SHIFT_FRAMES) return;
        // The current effect is the front one, so this moves it to the back.
        mBuffFxList.erase(mBuffFxList.begin());
        mBuffFxList.push_back(mCurrentEffectId);
    }
    mLastFxFrame = now;
    mCurrentEffectId = mBuffFxList.front();
    for (auto& [id, turn] : mBuffEffect) {
        if (turn.effect) turn.effect->SetVisible(id == mCurrentEffectId);
    }
}

void PVPBuffRotater::ForceClearBuffEffect() {
    for (auto& [id, turn] : mBuffEffect) {
        if (turn.effect) turn.effect->BaseData().SetDisappear(turn.effect->Now());
        turn.effect = nullptr;
        turn.isEnding = false;
    }
    mBuffFxList.clear();
}

} // namespace Orvan
