/*
 * Records who attacks whom, with which bullet or skill, and which targets were damaged. The PVE
 * and PVP attacks are separate classes that fill their target lists through the same helper.
 */
#include "battle/shared/components/ComAttack.h"

#include "core/log/UtilLog.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(ComAttack)
ORVAN_DEFINE(ComBeAttack)
ORVAN_DEFINE(ComDamage)
ORVAN_DEFINE(PVPComAttack)

namespace {

void AddTarget(std::vector<Ref<AttributeBase>>& list, AttributeBase* entity) {
    // A missing target is logged and not stored, though an entry may still become empty later when
    // its entity goes.
    if (entity) {
        list.emplace_back(entity);
    } else {
        UtilLog::LogInfo("error damage target is null ");
    }
}

} // namespace

void ComAttack::SetNormalAttack(AttributeBase* attack, AttributeBase* def) {
    // Clears what an earlier bullet attack may have left in this component.
    BulletId = 0;
    Attack = attack;
    SelectDefense = def;
}

void ComAttack::SetBulletAttack(AttributeBase* bullet, AttributeBase* attack, AttributeBase* def) {
    if (bullet) BulletId = bullet->ID();
    Attack = attack;
    SelectDefense = def;
}

void ComAttack::AddDamageTarget(AttributeBase* enity) {
    AddTarget(mDamageList, enity);
}

void PVPComAttack::AddDamageTarget(AttributeBase* enity) {
    AddTarget(mDamageList, enity);
}

bool PVPComAttack::IsDamageRateZero() const {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(SkillId);
    // An unknown skill or an empty damage list does not count as zero.
    return row && !row->skillDamage.empty() && row->skillDamage.front() == 0;
}

} // namespace Orvan
