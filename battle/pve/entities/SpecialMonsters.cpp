/*
 * Gives special monsters their category, AI and a few rules of their own on top of AttributeEnemy.
 * Each InitAttri calls the base first, so what is set here stands over what the base leaves.
 * Beyond that, wanderers turn aggressive when hurt, and an NPC can be kept from dying, remembers
 * its first speed and gathers the points at which it falls.
 */
#include "battle/pve/entities/SpecialMonsters.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComFallDown.h"
#include "battle/pve/components/ComForward.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/shared/components/ComRenderAnimEffect.h"

namespace Orvan {

ORVAN_DEFINE(AttributeBox)
ORVAN_DEFINE(AttributeStaticMosnter)
ORVAN_DEFINE(AttributeWanderer)
ORVAN_DEFINE(AttributePieceEnemy)
ORVAN_DEFINE(AttributeNpc)

void AttributeBox::InitAttri(int configId) {
    AttributeEnemy::InitAttri(configId);
    Category = eEntityCategory::Box;
    SetAI<AIBox>();
}

void AttributeStaticMosnter::InitAttri(int configId) {
    AttributeEnemy::InitAttri(configId);
    Category = eEntityCategory::StaticMonster;
    SetAI<AIStaticMonster>();
    // GetNextForwardPos already returns its own position; knocks are ruled out so that they do not
    // shift it either.
    SetKnockable(false);
}

void AttributeWanderer::InitAttri(int configId) {
    AttributeEnemy::InitAttri(configId);
    SetAI<AIWanderer>();
    Category = eEntityCategory::Wanderer;
}

std::int64_t AttributeWanderer::AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool) {
    if (addHp < 0) {
        // The first wound also sets 60 idle frames; later ones find the flag set and do not stop
        // it again.
        if (!mIsAggresive) SetStayIdleFrames(60);
        mIsAggresive = true;
    }
    return AttributeEnemy::AddHp(addHp, sourceSkill, false);
}

void AttributePieceEnemy::InitRenderComp() {
    AttributeEnemy::InitRenderComp();
    AddComp<ComRenderAnimEffect>();
}

void AttributePieceEnemy::InitAttri(int configId) {
    AttributeEnemy::InitAttri(configId);
    SetAI<AIPieceEnemy>();
}

void AttributeNpc::InitAttri(int configId) {
    AttributeEnemy::InitAttri(configId);
    MonsterType = eMonsterType::Npc;
    Side = eBattleSide::Defense;
    Category = eEntityCategory::Npc;
    SetAI<AINpc>();
}

std::int64_t AttributeNpc::GetFixedHP(std::int64_t hp) {
    // Under protection a value such as -40 becomes 1 before the base sees it. The exchange yields
    // true for the first rescue and false afterwards, so the lasting effect is asked for once.
    if (hp <= 0 && BattleProxy::Instance().IsEndPointProtect) {
        EndPointsMgr::CreateProtectEffect(*this, std::exchange(isFirstProtected, false));
        hp = 1;
    }
    return AttributeEnemy::GetFixedHP(hp);
}

void AttributeNpc::SetMoveSpeed(float ms) {
    // Speeds of 3 and then 1.5 leave GetInitMoveSpeed at 3.
    if (!std::exchange(IsInitMoveSpeed, true)) OriginalMoveSpeed = ms;
    AttributeEnemy::SetMoveSpeed(ms);
}

void AttributeNpc::SetMoveAnim(const std::string& animName, float animSpeed) {
    mMoveAnimName = animName;
    mMoveAnimSpeed = animSpeed;
}

float AttributeNpc::MoveAnimSpeed() const {
    // Scaled at each call, so the stored speed stays independent of the battle speed: 1.2 at
    // double speed gives 2.4.
    return mMoveAnimSpeed * static_cast<float>(BattleModel::GetBattleSpeed());
}

void AttributeNpc::InitFallDownData() {
    CheckAndAddComp<ComFallDown>();
}

void AttributeNpc::AddFallDownPoint(NpcFallDownPoint point) {
    CheckAndAddComp<ComFallDown>()->AddFallDownPoint(std::move(point));
}

} // namespace Orvan
