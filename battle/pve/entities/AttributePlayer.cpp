/*
 * Sets up fighters that have skills, and tracks which entities an aimed skill has highlighted.
 * Initialisation runs down the class chain, each level registering its own parts around the base
 * call. For aiming, AddMaskAttribute selects a target in the views and lists it, and
 * RestoreSkillTargetLayer undoes both.
 */
#include "battle/pve/entities/AttributePlayer.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComTarget.h"

namespace Orvan {

ORVAN_DEFINE(AttributeSkiller)
ORVAN_DEFINE(AttributePlayer)

void AttributeSkiller::InitAttri(int configId) {
    AttributeEntity::InitAttri(configId);
    AddKept(Skills);
}

void AttributePlayer::InitAttri(int configId) {
    AddKept(Target);
    AttributeSkiller::InitAttri(configId);
    SetAI<AIRole>();
    AddKept(Attack);
    AddKept(BeAttack);
    AddKept(Damage);
    AddKept(_comBuff);
    AddKept(mTriggers);
}

const Vec3& AttributePlayer::GetColliderSize() {
    // The zero vector stands for "not set", so setting a size of (0, 0, 0) brings back the default
    // here.
    if (mCollierSize == Vec3::Zero) mCollierSize = {6, 4, 4};
    return mCollierSize;
}

void AttributePlayer::SetColliderSize(float x, float y, float z, float yOffset, float hitRadius) {
    mCollierSize = {x, y, z};
    SetcolliderYOffset(yOffset);
    SetHitRadius(hitRadius);
}

void AttributePlayer::AddMaskAttribute(AttributeEntity& attr) {
    IBattleViews& views = IBattleViews::Get();
    if (attr.IsDeleteFun() || !views.ContainKey(attr.ID()) || attr.IsCanNotAttacked()) return;
    const auto& list = activeSkillDamageList;
    // A target already listed is neither selected nor listed a second time.
    if (std::find(list.begin(), list.end(), &attr) != list.end()) return;
    views.SetSelected(attr, true);
    AddActiveSkillTargets(attr);
}

void AttributePlayer::RestoreSkillTargetLayer() {
    if (IsDestory) return;
    SetMaskSkillId(0);
    // The exchange empties the member before the first view call, so the loop walks its own list,
    // whatever happens to the member meanwhile.
    for (const Ref<AttributeEntity>& target : std::exchange(activeSkillDamageList, {}))
        if (target) IBattleViews::Get().SetSelected(*target, false);
}

} // namespace Orvan
