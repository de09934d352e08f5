/*
 * Loads summon settings from the config tables into components and cleans up what they gather.
 * Times are converted to frames on loading, so code that reads the plan can count in frames.
 */
#include "battle/pve/components/ComSummon.h"

#include "battle/pve/entities/AttributeEntity.h"
#include "battle/shared/UtilBattle.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(ComSummon)
ORVAN_DEFINE(ComBossSummon)
ORVAN_DEFINE(ComSummonMonster)
ORVAN_DEFINE(ComScrapeBulletData)

void ComSummon::Clear() {
    // The lists belong together by index, so they are emptied together.
    CurPos.clear();
    EndPos.clear();
    NextIndex.clear();
}

const Config::ConfigItemCfgSummon* ComSummon::Config() const {
    const auto* skill = Config::ConfigMgr::GetSkillConfig().GetItem(SkillId);
    // Null if either the skill or its summon row is missing.
    return skill ? Config::ConfigMgr::GetSummonConfig().GetItem(skill->summonId) : nullptr;
}

void ComSummonMonster::SetData(int summonId) {
    const auto* row = Config::ConfigMgr::GetBossSummonMonster().GetItem(summonId);
    // An unknown id leaves the previous plan untouched, counters included.
    if (!row) return;
    MonsterId = row->monster;
    TotalNum = row->num;
    Interval = UtilBattle::GetFrameByTime(row->interval);
    HpPercent = row->hpAddPercent;
    AniStr = row->anim;
    atkEffect = row->effect;
    AnimFrames = UtilBattle::GetFrameByTime(row->animTime);
    ForcePath = row->path;
    StateEffect = row->stateEffect;
    BrushNum = UtilBattle::Cut(row->brushNum, "CfgBossSummonMonster", summonId, "brushNum");
    BrushGap = UtilBattle::GetFrameByTime(row->brushGap);
    // A freshly loaded plan starts with no summons made and no wait.
    CurSommounCount = WaitFrame = 0;
}

void ComSummonMonster::ClearStateFx() {
    // The list is emptied before the loop, so effects added meanwhile are kept and cannot disturb
    // it.
    for (const Ref<AttributeEntity>& effect : std::exchange(StateFxList, {}))
        if (effect) effect->ClearDisappearTime();
}

} // namespace Orvan
