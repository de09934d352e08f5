#pragma once

#include "battle/pve/BattleDatas.h"
#include "battle/pve/map/BattleMap.h"
#include "battle/pve/records/BattleDamageRecord.h"
#include "battle/pve/records/BattleMonsterInfo.h"
#include "battle/pve/spawn/CacheEntityQueue.h"
#include "core/modules/Proxy.h"

namespace Orvan {

class AttributePieceEnemy;
class PRandom;

// The state of the one PVE battle there is: its map and entities, the pause counter, and the switches and
// factors that the scripts set.
class BattleProxy : public Proxy<BattleProxy> {
    ORVAN_TYPE(BattleProxy, IProxy)

public:
    BattleProxy();

    BattleMap Map;
    BattleDatas Datas;
    std::vector<Ref<AttributeEntity>> DeleteList; // they leave when the next rendered frame begins
    Queue<Ref<AttributeEntity>> Bodies;           // of the dead, until their time has come
    int DontNeedKillCount = 0;                    // monsters on the field that the end doesn't wait for
    SlotMap<int, std::vector<Ref<AttributePieceEnemy>>> MonsterPieceDict; // by group of pieces
    BattleDamageRecord DamageRecord;
    std::shared_ptr<BattleMonsterInfo> monsterInfo; // since `InitBattleMonsterInfo`
    std::vector<int> ListBuffForEnemy;              // every monster gets these buffs
    int Timer = 0;                                  // runs the battle every frame; -1: none

    // Damage rules; factors count when above 0.
    float PhyAtkDamageFactor = 0;
    float MagAtkDamageFactor = 0;
    float MonsterImmuneSkillDamage = 0; // part of the damage of skills that monsters don't take
    bool IsMonsterImmuneControl = false;
    float NormalSkillMissChance = 0; // kept for the scripts
    int AttackCountCutDamage = 0;    // hits that lower the damage; 0: off
    float AttackCountCutDamageFactor = 0;
    bool IsForceNoCrit = false;
    bool IsEndPointProtect = false; // walls and the escorted NPC keep one hit point

    // The escorted NPC
    bool IsNpcDead = false;
    bool IsNpcArrive = false;
    float NpcHealth = 0; // part of its hit points

    // Switches and texts of the scripts
    std::string BrushInfo; // of the current wave, for error lines
    std::string CutSceneResName;
    int KillAllMonsterAtFrame = 0;
    bool InstanceGetEnergy = false; // energy doesn't fly first
    bool IsWin = false;
    bool IsCanSetFire = false; // a tap marks whom towers prefer
    bool IsShowBlackBlock = true;
    bool IsShowKillBubble = false;
    float FlagHpOffset = 0;

    // Pausing: every pause needs a resume of its own.
    bool IsPause() const { return mPauseCount > 0; }
    void SetIsPause(bool pause);
    void ClearPause() { mPauseCount = 0; }
    void ForcePause() { mPauseCount = 1; }
    bool IsAutoFight() const { return Datas.IsGuaji || mIsAutoFight; }
    void SetIsAutoFight(bool value) { mIsAutoFight = value; }
    bool IsGuaji() const { return Datas.IsGuaji; }

    int Now() const { return Datas.FrameCount(); }
    PRandom& ComRandom() const;
    void Execute();           // one tick of the clock, and of the deleted entities' return
    void SetSpeed(int speed); // ticks a rendered frame

    // Registration
    void AddEntity(AttributeEntity& entity);
    void DeleteEntity(AttributeEntity& entity);
    void AddEntityAfter(AttributeEntity& entity, int delayFrameCount); // waits for so many ticks
    void AddDeleteAttr(AttributeEntity& entity); // deletes it in the next rendered frame
    void AddDeadMonster(int monsterId) { MonsterDeadDict.Set(monsterId, true); }

    // The end: events' monsters count only when asked for.
    bool CheckAllAttackDead(bool ignoreEventBrush) const;
    bool IsAttackAllDead() const { return CheckAllAttackDead(true); }
    bool IsAttackAllDeadAndDisappear() const;
    bool IsHasEmeny() const { return Datas.EnemyQueue.Count() > 0; } // some wait to appear
    int GetRemainEnemyCount() const;

    bool IsEntityDead(int id) const { return MonsterDeadDict.GetOr(id, false); }
    bool IsEntityInBattle(int id) { return Datas.GetEntity(id) != nullptr; }
    bool IsEntityNear(int id, float x, float y, float z); // within 4 units

    // Whom an automatic cast aims at, on the ground; with `needSort` the one furthest along its path. A
    // radius above 100 reaches everywhere. Null when there is none.
    AttributeEntity* GetUndeadMonsterInRange(const Vec3& center, float radius, bool needSort);
    AttributeEntity* GetTowerInRange(const Vec3& center, float radius, bool needSort);

    void AddBirthPoint(float x, float y, float z) { Map.AddBirthPoint(x, y, z); }
    void AddUnNormalLine(int index) { Map.AddUnNormalLine(index); }
    void InitBattleMonsterInfo(); // takes the snapshot
    void AddEnemyBuff(const ScriptTable& ids);

    // Timers of the root entity that end with the battle.
    void AddInBattleTimer(int id) { InBattleTimers.push_back(id); }
    void ClearInBattleTimer();

    void Clear() override;

private:
    SlotMap<int, CacheEntityQueue> mCacheDicToQueue; // by category
    SlotMap<int, bool> MonsterDeadDict;
    std::vector<int> InBattleTimers;
    int mPauseCount = 0;
    bool mIsAutoFight = false;
};

} // namespace Orvan
