#include "battle/pve/entities/PVEBuffRotater.h"

#include "battle/pve/BattleController.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "core/log/Logger.h"
#include "core/util/UtilList.h"

namespace Orvan {

namespace {

constexpr int kFramesToEnd = 3; // a buff that comes again within them keeps its effect
constexpr int kFramesOfTurn = 30;

int Now() {
    return BattleModel::Instance().Now;
}

} // namespace

void PVEBuffRotater::AddBuffEffect(int effectId, AttributeEntity* attacker, AttributeEntity* defense) {
    if (effectId == 0) return;
    ++mEffectRetainCount[effectId];
    Ref<AttributeEntity>* held = mBuffEffect.Find(effectId);
    if (held && *held && !(*held)->IsDelete) {
        (*held)->SetAsNotDisapear();
    } else {
        if (AttributeEntity* effect =
                BattleController::Instance().CreateBuffEffect(effectId, attacker, defense)) {
            effect->SetAsNotDisapear();
            mBuffEffect.Set(effectId, effect);
        }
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
        mBuffDelEffect.Set(effectId, Now());
    }
}

void PVEBuffRotater::EndOldEffect() {
    for (const auto& [id, effect] : mBuffEffect) {
        const int* since = effect ? mBuffDelEffect.Find(id) : nullptr;
        if (!since || Now() - *since <= kFramesToEnd) continue;
        const int effectId = id;
        effect->ClearDisappearTime();
        mBuffEffect.Remove(effectId);
        std::erase(mBuffFxList, effectId);
        if (mCurrentEffectId == effectId) mCurrentEffectId = 0;
        return;
    }
}

void PVEBuffRotater::UpdateBuffEffect() {
    EndOldEffect();
    // One that was deleted, or never made, takes no turn.
    std::erase_if(mBuffFxList, [this](int id) {
        const Ref<AttributeEntity>* effect = mBuffEffect.Find(id);
        return !effect || !*effect || (*effect)->IsDelete;
    });
    if (!mBuffFxList.empty() && mBuffFxList.front() != mCurrentEffectId) mCurrentEffectId = 0;
    if (mBuffFxList.empty() || !IsCalEffect()) return;
    if (mCurrentEffectId != 0) std::rotate(mBuffFxList.begin(), mBuffFxList.begin() + 1, mBuffFxList.end());
    mLastFxFrame = Now();
    mCurrentEffectId = mBuffFxList.front();
    for (const auto& [id, effect] : mBuffEffect)
        if (effect && !effect->IsDelete) effect->SetVisible(id == mCurrentEffectId);
}

void PVEBuffRotater::ForceClearBuffEffect() {
    for (const auto& [id, effect] : mBuffEffect)
        if (effect) effect->ClearDisappearTime();
    mBuffEffect.Clear();
    mBuffDelEffect.Clear();
    mBuffFxList.clear();
}

bool PVEBuffRotater::IsCalEffect() const {
    return mCurrentEffectId == 0 || Now() - mLastFxFrame > kFramesOfTurn;
}

std::string PVEBuffRotater::BuffEffectStr() const {
    std::string text = "buff 特效";
    for (const auto& [id, effect] : mBuffEffect)
        text += fmt::format("ID {}  ", id);
    return text;
}

} // namespace Orvan
