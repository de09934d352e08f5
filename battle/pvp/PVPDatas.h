#pragma once

#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/pvp/events/PVPBattleRecordMgr.h"
#include "battle/pvp/grid/PVPMap.h"
#include "battle/shared/Attributes.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/EntityQueue.h"
#include "battle/types/Effect.h"
#include "core/Timer.h"

namespace Orvan {

class PVPArtifactSkill;
class PVPElf;
class PVPEntity;
class PVPEntityRole;
class PVPGod;

enum class BattleStatus { None, BattleRunning, BattleEnd, BattleShowResult };
// As the attack side sees it.
enum class eBattleResult { Null, Win, Fail, Equal };

// Where the ids of an entity kind start.
enum class eAutoIdKey { General = 0, Artifact = 100000, Effect = 200000 };

// The state of the one PVP battle. It owns all entities until `Clear`, and says in which order they act: a
// recorded battle comes out the same only in that order.
class PVPDatas final : public IBattleData {
public:
    static constexpr int JumpSpeed = 30;

    // Kept by the controller; `Clear` leaves them.
    int mTimer = 0; // runs the battle; 0 for none
    eBattleResult Result = eBattleResult::Null;
    BattleStatus Status = BattleStatus::None;
    int mPauseCount = 0; // the battle runs while it is 0 or less
    bool IsWatchMode = false;
    bool AutoFight = false;
    int EntryShowFrames = 0; // for scripts
    int Seed = 0;
    int EndTime = 0; // frames to go after the end
    int JumpFrame = 0;
    int StartBattleFrame = 0;

    ComTimer mComTimer;
    PVPBattleRecordMgr Record;
    Ref<PVPEntity> FinalAttackAtkEntity; // who struck the last blow

    PVPHeroes AttackGenerals, DefenseGenerals; // on the field
    SlotMap<eBattleSide, PVPArtifactSkill*> mArtifactSkillDic;
    SlotMap<eBattleSide, PVPElf*> _dictElf;
    PVPGod* God = nullptr;
    Attributes<PVPEntity> mOthers; // everybody else on the field
    int EffectCount = 0;           // among them
    EntityQueue HeroDelayList, OtherDelayList;
    std::vector<PVPEntity*> DeleteList;                                // for the end of this frame
    std::vector<PVPEntity*> DeadRoleList;                              // can come back
    SlotMap<eBattleSide, std::vector<PVPEntityRole*>> ReserveRoleDict; // wait outside
    PVPMap mMap;
    std::vector<int> CowardHeroList; // stations, for scripts

    int EnergyForAtkSide = 0, EnergyForDefSide = 0;
    int AtkEnergyTickCount = 0, DefEnergyTickCount = 0;
    float AtkEnergyTotalFrameRate = 1, DefEnergyTotalFrameRate = 1;

    // A new entity with its id, in no registry yet.
    template <class T> T* CreateEntity() {
        T* entity = BattleFactory::Create<T>();
        Init(*entity);
        return entity;
    }

    int GenerateId(eAutoIdKey key);
    void AddEntity(PVPEntity& entity); // to the field
    void RemoveEntity(PVPEntity& entity);
    void AddDelete(PVPEntity& entity);
    void AddDelayHeroEntity(PVPEntity& entity, int delayTime);
    void AddDelayOtherEntity(PVPEntity& entity, int delayTime); // on its maker's clock
    void SetEntityDelayTime(int id, int delayTime);
    void AddReserveRole(PVPEntityRole& role, eBattleSide side) { ReserveRoleDict[side].push_back(&role); }
    void AddArtifactSkill(eBattleSide side, PVPArtifactSkill& caster) {
        mArtifactSkillDic.Set(side, &caster);
    }
    PVPElf& TryGetElf(eBattleSide side); // made on first use

    // Null when there is none.
    PVPEntity* Get(int id) const;     // anywhere
    PVPEntity* GetRole(int id) const; // a hero on the field
    PVPEntity* GetEntityByDelay(int id) const;
    // Whose station it is, on the field, waiting or in reserve; its clones don't count.
    PVPEntity* GetRoleIncludeDelay(eBattleSide side, int index) const;
    PVPElf* GetElf(eBattleSide side) const { return _dictElf.GetOr(side, nullptr); }
    PVPArtifactSkill* GetArtifactSkill(eBattleSide side) const {
        return mArtifactSkillDic.GetOr(side, nullptr);
    }
    AttributeBase* GetEntity(int id) override;
    PVPGod* GetGod() const { return God; }
    Attributes<PVPEntity>& Others() { return mOthers; }
    PVPMap& GetMap() { return mMap; }
    void SetMapSize(int x, int y) { mMap.SetMapSize(x, y); }

    // The heroes of a side, of the entity's own and of the other.
    const PVPHeroes& Heroes(eBattleSide side) const;
    const PVPHeroes& Partners(const PVPEntity& entity) const;
    const PVPHeroes& Opponents(const PVPEntity& entity) const;

    // 0 when nobody stands there.
    float GetHpPercent(eBattleSide side, int index) const;
    int GetCurHp(eBattleSide side, int index) const;
    int GetMaxHp(eBattleSide side, int index) const;

    int GetReserveCount(eBattleSide side) const;
    // Without clones; with the flag, without reserves that have come in.
    int GetRealPartnerCount(const PVPHeroes& heroes, bool isIncludeReserve) const;
    int GetCampCountByBattleSide(eBattleSide side, int camp) const;
    bool IsAllAttackSideDead() const { return IsAllDead(eBattleSide::Attack); }
    bool IsAllDefenseSideDead() const { return IsAllDead(eBattleSide::Defense); }
    static bool IsNobodyAlive(const PVPHeroes& heroes);
    bool IsHasUndeadAlly(const PVPEntity& entity) const;
    std::vector<PVPEntity*> GetAllyInRange(const PVPEntity& entity, float radius) const; // and itself
    Vec3 GetCenterPos(const PVPEntity* atk, eEffectChaseType chaseType) const;

    int Now() const { return BattleModel::Instance().Now; }
    int RemainingBattleFrame() const;
    void Start() { StartBattleFrame = 0; }
    void Pause() { ++mPauseCount; } // the controller's own ones see to the timer too
    void Resume() { --mPauseCount; }
    void ClearPause() { mPauseCount = 0; }
    bool IsPauseNow() const { return mPauseCount > 0 || RemainingBattleFrame() <= 0; }

    // Energy stays within 0..5 when it is added, not when it is used.
    void AddEnergyForAtkSide(int count);
    void AddEnergyForDefSide(int count);
    void UseEnergyForAtkSide(int count);
    void UseEnergyForDefSide(int count) { EnergyForDefSide -= count; }

    void UpdateLogic(); // one frame of the world
    void RecordFinalDamage(PVPEntity& attacker);
    void ClearFinalDamage() { FinalAttackAtkEntity = nullptr; }
    void NotifyEntityDead(PVPEntity& dead);
    void Clear();

private:
    void Init(PVPEntity& entity);
    void CheckEnergyRecover();
    void HandleTrigger(PVPEntity& hero);
    bool IsAllDead(eBattleSide side) const { return Heroes(side).empty() && GetReserveCount(side) == 0; }

    SlotMap<eAutoIdKey, int> autoKeyToIds;
};

PVPDatas& HeroFight(); // the state of the only one, which the controller holds

} // namespace Orvan
