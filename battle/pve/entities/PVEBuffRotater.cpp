/*
 * Shows the effects of several buffs one after another and counts the uses of each effect id. The
 * last removal merely notes the frame; UpdateBuffEffect later ends what has been unused long
 * enough, drops deleted effects from the queue and moves the turn on. While mCurrentEffectId is 0
 * no turn is running, and the next update picks the front of the queue.
 */
#include "battle/pve/entities/PVEBuffRotater.h"

#include "battle/pve/EffectCreation.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "core/log/Logger.h"
#include "core/util/UtilList.h"

namespace Orvan {

namespace {

constexpr int kFramesToEnd = 3; // a buff that comes again within them keeps its effect
constexpr int kFramesOfTurn = 30;

} // namespace

AttributeEntity* PVEBuffRotater::GetEffect(int effectId) const {
    AttributeEntity* effect = mBuffEffect.GetOr(effectId, nullptr).get();
    return effect && !effect->IsDelete ? effect : nullptr;
}

void PVEBuffRotater::AddBuffEffect(int effectId, AttributeEntity* attacker, AttributeEntity* defense) {
    if (effectId == 0) return;
    ++mEffectRetainCount[effectId];
    if (AttributeEntity* held = GetEffect(effectId)) {
        held->SetAsNotDisapear();
    } else {
        if (AttributeEntity* effect = EffectCreation::CreateBuffEffect(effectId, attacker, defense)) {
            effect->SetAsNotDisapear();
            mBuffEffect.Set(effectId, effect);
        }
        // Forces a new choice at the next update, which also sets the visibility of the newcomer.
        mCurrentEffectId = 0;
    }
    mBuffDelEffect.Remove(effectId);
    UtilList::Add4NotContains(mBuffFxList, effectId);
}

void PVEBuffRotater::RemoveBuffEffect(int effectId) {
    if (effectId == 0 || mEffectRetainCount.empty()) return;
    int* count = mEffectRetainCount.Find(effectId);
    if (!count) {
        Logger::LogError(fmt::format("特效不存在{}", effectId));
    } else if (--*count <= 0) {
        mBuffDelEffect.Set(effectId, BattleModel::Instance().Now);
    }
}

void PVEBuffRotater::EndOldEffect() {
    for (const auto& [id, effect] : mBuffEffect) {
        const int* since = effect ? mBuffDelEffect.Find(id) : nullptr;
        // Unused since frame 100, an effect is kept up to frame 103 and can end from 104 on.
        if (!since || BattleModel::Instance().Now - *since <= kFramesToEnd) continue;
        const int effectId = id;
        effect->ClearDisappearTime();
        mBuffEffect.Remove(effectId);
        std::erase(mBuffFxList, effectId);
        if (mCurrentEffectId == effectId) mCurrentEffectId = 0;
        // The loop must stop here, as the map it walks has just lost an entry; another expired
        // effect waits for the next call.
        return;
    }
}

void PVEBuffRotater::UpdateBuffEffect() {
    EndOldEffect();
    // This also ensures that GetEffect gives no null in the loop below.
    std::erase_if(mBuffFxList, [this](int id) { return !GetEffect(id); });
    if (!mBuffFxList.empty() && mBuffFxList.front() != mCurrentEffectId) mCurrentEffectId = 0;
    if (mBuffFxList.empty() || !IsCalEffect()) return;
    // A finished turn sends the front to the back: 7, 8, 9 becomes 8, 9, 7 and 8 shows. With no
    // turn running the front itself is due, so nothing moves.
    if (mCurrentEffectId != 0) std::rotate(mBuffFxList.begin(), mBuffFxList.begin() + 1, mBuffFxList.end());
    mLastFxFrame = BattleModel::Instance().Now;
    mCurrentEffectId = mBuffFxList.front();
    for (const int id : mBuffFxList)
        GetEffect(id)->SetVisible(id == mCurrentEffectId);
}

void PVEBuffRotater::ForceClearBuffEffect() {
    for (const auto& [id, effect] : mBuffEffect)
        if (effect) effect->ClearDisappearTime();
    mBuffEffect.Clear();
    mBuffDelEffect.Clear();
    mBuffFxList.clear();
}

bool PVEBuffRotater::IsCalEffect() const {
    // After a change at frame 100 the next one is due at 131.
    return mCurrentEffectId == 0 || BattleModel::Instance().Now - mLastFxFrame > kFramesOfTurn;
}

std::string PVEBuffRotater::BuffEffectStr() const {
    std::string text = "buff 特效";
    for (const auto& [id, effect] : mBuffEffect)
        text += fmt::format("ID {}  ", id);
    return text;
}

} // namespace Orvan
