#pragma once

#include "battle/pve/map/AttackLine.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

class AttributeEffect;
class AttributeEntity;

namespace Config {
class ConfigItemCfgSummon;
}

// What a monster's summon skill asks of the scripts.
class ComSummon : public ICom {
    ORVAN_TYPE(ComSummon, ICom)

public:
    Ref<AttributeEntity> Owner;
    int AttackPathIndex = 0; // of the summoner's next path point
    int SkillId = 0;
    Vec3 SummonPos;
    eBattleSide side = eBattleSide::Attack;
    std::shared_ptr<AttackLine> AttackPaths;
    int BornTime = 0, BornToMoveTime = 0; // seconds
    // For summons thrown out by their owner: where each starts, where it lands on the path, and the next
    // point from there.
    std::vector<Vec3> CurPos, EndPos;
    std::vector<int> NextIndex;
    int HpPercent = 100;

    void Clear();                                      // the three lists
    const Config::ConfigItemCfgSummon* Config() const; // the skill's summon row, or null
};

// One monster that a boss asks of the scripts.
class ComBossSummon : public Shared {
    ORVAN_TYPE(ComBossSummon, Shared)

public:
    Ref<AttributeEntity> Owner;
    int MonsterId = 0;
    Vec3 SummonPos;
    std::shared_ptr<AttackLine> AttackPaths;
    int AttackPathIndex = 0;
    int Delay = 0; // frames
    int HpPercent = 100;
};

// A boss's plan of summoning.
class ComSummonMonster : public ICom {
    ORVAN_TYPE(ComSummonMonster, ICom)

public:
    int MonsterId = 0;
    int TotalNum = 0;  // summons; negative for no limit
    int Interval = 0;  // frames
    int HpPercent = 0; // added with each summon made
    std::string AniStr;
    int CurSommounCount = 0; // made so far
    int WaitFrame = 0;       // until the next one
    std::vector<int> atkEffect;
    int AnimFrames = 0;
    int CurAnimFrames = 0;
    int ForcePath = -1; // 0 or less: the boss's own path
    std::vector<int> StateEffect;
    int BrushNum = 0; // monsters a summon
    int BrushGap = 0; // frames between them

    void SetData(int summonId); // loads the row
    bool IsNeedToSummon() const { return TotalNum < 0 || CurSommounCount < TotalNum; }
    void EndSummon() { TotalNum = CurSommounCount; } // a plan without limit ends too
    void ResetWaitFrame() { WaitFrame = Interval; }
    void AddStateFx(AttributeEntity& effect) { StateFxList.push_back(&effect); }
    void ClearStateFx(); // they disappear

private:
    std::vector<Ref<AttributeEntity>> StateFxList;
};

// How often a sweeping bullet has turned.
class ComScrapeBulletData : public ICom {
    ORVAN_TYPE(ComScrapeBulletData, ICom)

public:
    int CurrentCount = 0;
    int CurrentNeedWaitFrame = 0; // it rests

    int DirX() const { return CurrentCount % 2 == 0 ? 1 : -1; }
};

} // namespace Orvan
