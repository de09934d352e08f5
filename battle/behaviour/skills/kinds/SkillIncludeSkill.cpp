/*
 * A ranged attack that counts its shots and casts OtherSkill once the count reaches ConfigCount.
 * Cast only notes that a shot was fired; the next TryCastCheck adds it to the count, so the two
 * have to alternate. While it is the other skill's turn, target checks go to that skill, to this
 * one or to both.
 */
#include "battle/behaviour/skills/kinds/SkillIncludeSkill.h"

#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/behaviour/skills/kinds/SummonSkills.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillIncludeSkill)

SkillIncludeSkill::SkillIncludeSkill(int id) : SkillRangedAttack(id), ConfigCount(Config().atkCountTrigger) {
    constexpr int kNever = 9999999;
    const int other = Config().atkCountSkill;
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(other);
    if (row && row->type == static_cast<int>(eSkill::IncludeOther)) {
        Logger::LogError("包含其他技能的技能" + ToText(id) + "不可以再包含一个包含其他技能的技能" +
                         ToText(other));
        // The other skill isn't fetched and the count can't practically reach this value, so this
        // one just goes on shooting.
        ConfigCount = kNever;
    } else {
        OtherSkill = SkillMgr::Instance().GetSkill(other);
    }
}

bool SkillIncludeSkill::TryCastCheck(AttributeEntity& owner, BattleDatas& data, int rnd) {
    if (!IsVaildCast(owner, data) || !IsVaildProbalility(rnd)) return false;
    if (IsCastOtherNow()) {
        return SelectTargetOfOther(owner, data) && (!IsOtherForOwnTarget() || SelectTarget(owner, data));
    }
    // A shot counts only once the other skill finds a target; until then hasShot waits. With a
    // ConfigCount of 3, the check after the third shot makes the count 3, and the fourth cast is
    // the other skill.
    if (hasShot && OtherSkill && SelectTargetOfOther(owner, data)) {
        hasShot = false;
        ++count;
    }
    return SelectTarget(owner, data);
}

bool SkillIncludeSkill::Cast(AttributeEntity& caster, BattleDatas& datas) {
    if (!IsCastOtherNow()) {
        hasShot = true;
        return SkillRangedAttack::Cast(caster, datas);
    }
    if (atkCountType == eAttackCountTrigger::CastAnotherSkillWithCount) {
        if (CastAnotherSkillCount <= 0) CastAnotherSkillCount = Config().triggerSkillCount;
        --CastAnotherSkillCount;
    }
    // With a triggerSkillCount of 2, the first cast leaves 1 and keeps the count, and the second
    // leaves 0 and starts the shots over. Without that trigger type the number stays 0, so one
    // cast is enough.
    if (CastAnotherSkillCount <= 0) count = 0;
    CastOther(caster, datas);
    return false;
}

bool SkillIncludeSkill::IsVaildTarget(AttributeEntity& owner) {
    const bool isOthers = IsCastOtherNow() && !IsOtherForOwnTarget();
    return isOthers ? OtherSkill->IsVaildTarget(owner) : SkillRangedAttack::IsVaildTarget(owner);
}

bool SkillIncludeSkill::IsOtherForOwnTarget() const {
    return IsOtherAimedByThis() && !As<SkillOnTheSpot>(OtherSkill.get()); // that needs no target
}

void SkillIncludeSkill::SetOrientation(AttributeEntity& owner) {
    const AttributeEntity* target = DstTarget ? DstTarget.get() : AttackTarget();
    if (!target && OtherSkill) target = OtherSkill->AttackTarget();
    if (target) owner.SetPosDst(target->PosCurrent());
}

} // namespace Orvan
