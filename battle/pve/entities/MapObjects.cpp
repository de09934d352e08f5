/*
 * Sets up two things that stand on the field: gates, which pass monsters on to a linked exit, and
 * obstacles, which have an area and may carry a skill. A gate needs InitAttri and then
 * LoadConfigGate, while an obstacle takes its range, skill and lifetime from its row in
 * LoadConfig. The range and time tests merely answer and move nobody.
 */
#include "battle/pve/entities/MapObjects.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComTarget.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(AttributeGate)
ORVAN_DEFINE(AttributeObstacle)

using UtilBattle::GetFrameByTime;

void AttributeGate::InitAttri(int configId) {
    AttributeEntity::InitAttri(configId);
    SetAI<AIGate>();
    Category = eEntityCategory::Gate;
    AddKept(Skills);
    AddKept(Target);
}

// EffectPath must be set before this call, since the asset path is built from it. Without a config
// row the passage stays at 0 frames.
void AttributeGate::LoadConfigGate() {
    ViewAssetPath = fmt::format("Battle/Gate/{}.prefab", EffectPath);
    const auto* row = Config::ConfigMgr::GetGate().GetItem(ConfigId());
    if (!row) return;
    SetDisappearTime(BattleModel::Instance().Now, GetFrameByTime(static_cast<float>(row->liveSecs)));
    TotalFrameTranfer = GetFrameByTime(static_cast<float>(row->duration));
}

void AttributeGate::SetRange() {
    Target->SetRange(eRangeType::Circle, 1, 1);
}

// IsHasGate has to come first, because GatePos throws without an exit. The last test turns away a
// monster that already stands exactly on the exit.
bool AttributeGate::IsCanTransfer(const AttributeEntity& monster) const {
    return IsHasGate() && Target->IsInRange(PosCurrent(), monster.PosCurrent(), monster.HitRadius()) &&
           monster.PosCurrent() != GatePos();
}

// With a passage of 30 frames and a timestamp of 100 this is true from frame 130 on.
bool AttributeGate::IsReadyToTransfer(const AttributeEnemy& monster, int now) const {
    return now >= TotalFrameTranfer + monster.timestampTransfer();
}

void AttributeObstacle::InitAttri(int configId) {
    AttributeEntity::InitAttri(configId);
    Category = eEntityCategory::Obstacle;
    AddKept(Target);
}

void AttributeObstacle::LoadConfig() {
    SetAI<AIObstacle>();
    AddKept(Skills);
    AddKept(Damage);
    AddKept(Attack);
    const auto* row = Config::ConfigMgr::GetCofigObstacle().GetItem(ConfigId());
    if (!row) return;
    ViewAssetPath = UtilBattle::GetRolePath(row->effectRes);
    SetAttackType(row->attackType);
    RangeType = static_cast<eRangeType>(TruncToInt(row->rangeType));
    RangeWidth = row->rangeWidth;
    RangeHeight = row->rangeHeight;
    if (row->attackSkill > 0) Skills->AddSkill(eSkillTriggerType::NormalSkill, row->attackSkill, 1);
    SetDisappearTime(BattleModel::Instance().Now, GetFrameByTime(row->livetime));
    Side = eBattleSide::Defense;
}

// Measures with the obstacle's own range fields, which are 0 until LoadConfig has read the row.
bool AttributeObstacle::IsTarget(const AttributeEntity& target) const {
    return ComTarget::IsInRange(PosCurrent(), target.PosCurrent(), RangeWidth, RangeHeight, RangeType,
                                target.HitRadius());
}

} // namespace Orvan
