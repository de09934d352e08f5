/*
 * Sets up two kinds of tower on top of the common one: a summoned ally, which takes its skill,
 * look, attack type and life time from the summon table, and a simple tower that changes only its
 * category.
 */
#include "battle/pve/entities/AttributeAlly.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/shared/UtilBattle.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(AttributeAlly)
ORVAN_DEFINE(AttributeSimpleTower)

void AttributeAlly::InitAttri(int configId) {
    AttributeTower::InitAttri(configId);
    SetAI<AISummonAlly>();
    Category = eEntityCategory::SummonAlly;
    const auto* row = Config::ConfigMgr::GetSummonAlly().GetItem(configId);
    // A skill id of zero or below leaves the ally without a normal skill.
    if (row && row->attackSkill > 0) Skills->AddSkill(eSkillTriggerType::NormalSkill, row->attackSkill, 1);
}

void AttributeAlly::LoadConfig() {
    const auto* row = Config::ConfigMgr::GetSummonAlly().GetItem(ConfigId());
    if (!row) return;
    ViewAssetPath = UtilBattle::GetRolePath(row->effectRes);
    SetAttackType(row->attackType);
    liveTime = row->liveTime;
    // Needs liveTime, so it comes after that has been read.
    ResetLiveTime();
    Side = eBattleSide::Defense;
}

void AttributeAlly::ResetLiveTime() {
    SetDisappearTime(BattleModel::Instance().Now, UtilBattle::GetFrameByTime(liveTime));
}

void AttributeSimpleTower::InitAttri(int configId) {
    AttributeTower::InitAttri(configId);
    Category = eEntityCategory::SimpleTower;
}

} // namespace Orvan
