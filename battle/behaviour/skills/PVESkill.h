#pragma once

#include <array>

#include "base/Math.h"
#include "base/SlotMap.h"
#include "battle/shared/BattleEntity.h"
#include "battle/shared/skills/SkillBase.h"

namespace Orvan {

class AttributeEffect;
class AttributeEntity;
class AttributeTower;
class BattleDatas;
struct BulletRenderConfig;
struct ConfigSkillRenderItem;

namespace Config {
class ConfigItemCfgBullet;
}

// A skill of a PVE entity: when it may be cast, what a cast costs and sets off, and what it remembers of its
// targets. The kinds (`kinds/`) say whom it aims at and what a cast does. Times are logic frames.
//
// A state drives it: choose, turn to the target, `Execute` until the cast is over, `Clear`; then the wait
// begins.
class PVESkill : public SkillBase {
    ORVAN_TYPE(PVESkill, SkillBase)

public:
    enum class eSkillState { SkillEnter = 0, SkillCasting = 1, SkillStoring = 2 };
    using Entities = std::vector<AttributeEntity*>;

    static constexpr float CAST_PREVIEW_RANGE = 2.0f;

    explicit PVESkill(int id);

    // What it is; `SkillMgr` fills it in from the row.
    eSkillType SkillType;
    eSkillCastType TriggerType = eSkillCastType::SkillCD; // what a cast waits for
    eCastType CastType = eCastType::ReselectTarget;
    eAttackDamageType DamageType = eAttackDamageType::PhysicalAttack;
    int TargetConfigId = 0; // the target row it selects by
    int TargetNumber = 0;
    int LimitCastCount = 0; // 0: no limit
    int ConfigAtkCount = 1; // hits a cast
    int MinExecuteFrame = 1, MinWaitTime = 1;
    int FirstCastWaitFrames = 0; // besides the usual wait; negative: no wait at all
    std::vector<int> Points;     // birth points that each open one cast, until they are used
    int atkCountTrigger = 0;     // every so many casts
    eAttackCountTrigger atkCountType = eAttackCountTrigger::None; // this happens
    std::shared_ptr<PVESkill> OtherSkill;                         // cast in turn with this one

    // What the battle makes of it
    bool IsTowerNormalSkill = false;
    int NeedEnergy = 60;       // of its tower
    Vec3 ActivePos{-3, 0, -4}; // where an active skill is cast at
    Ref<AttributeBase> Source; // of an artifact skill
    bool PauseOnTotalDamage = false;

    // How a cast looks
    std::string AnimationName;
    float ConfigAnimTime = 0; // seconds
    float RenderFactor = 1;   // of the attack speed
    int ExecuteToIdleFrames = 0;
    int CamShakeIdForCast = 0, CamShakeIdForHit = 0;
    float CamShakeDelayForCast = 0, CamShakeDelayForHit = 0; // seconds

    // What it remembers
    int CastCount = 0;
    bool IsFirstCast = true;
    int CurrentExecuteFrame = -1; // of the last cast
    int CurrentWaitFrame = 0;     // when the wait began
    int CurrentAtkCount = 0;      // hits done in this cast
    int LastTime = 0;             // when the last cast or its storing began
    int NextRemoveBuffTriggerTime = -1000;
    std::vector<int> AttackTargets;                // ids; the first is the main one
    std::vector<Ref<AttributeEntity>> BullectList; // in flight
    int last_attack_target_id = 0;
    int SameTargetHitCount = 1; // in a row

    // Ranges, in units
    float AttackRange() const; // with what its tower adds
    void SetAttackRange(float range) { mConfigAttackRange = range; }
    float AttackRing() const { return mConfigAttackRing; } // the inner radius; 0 for none
    void SetAttackRing(float radius) { mConfigAttackRing = radius; }
    float CastPreviewRange() const { return AttackRange(); }

    AttributeTower* OwnerTower() const { return mOwnerTower.get(); }
    void SetOwnerTower(AttributeTower* tower); // of the other skill, too
    bool IsTalentSkill() const { return SkillType == eSkillType::SpecialTalent; }
    bool IsActive() const;
    bool IsCanSelectStealthMode() const; // towers' own attacks don't see stealthy monsters

    // Whether it can be cast
    virtual bool IsVaildCast(AttributeEntity& owner, BattleDatas& datas);
    bool IsWaitTime() const;
    bool IsVaildCD() const { return !IsWaitTime(); }
    bool IsValidEnergy() const;
    int GetRealProbability() const override;
    bool IsVaildProbalility(int value) const { return GetRealProbability() >= value; }
    // All of it together, target included.
    virtual bool TryCastCheck(AttributeEntity& owner, BattleDatas& data, int ran);

    // The cycle
    virtual void Execute(AttributeEntity& attr, BattleDatas& datas); // one step: begins, stores or goes on
    void DoCastSkill(AttributeEntity& attr, BattleDatas& datas);
    void CastInTurn(AttributeEntity& attr, BattleDatas& datas);   // this one or the other, whose turn it is
    virtual bool Cast(AttributeEntity& attr, BattleDatas& datas); // what the kind does
    virtual void CastBefore(AttributeEntity& owner, BattleDatas& datas);
    virtual void CastAfter(AttributeEntity& owner, BattleDatas& datas);
    virtual void ExecuteCasting(AttributeEntity&, BattleDatas&) {} // each step while it is being cast
    virtual void Casting(AttributeEntity&, BattleDatas&) {}        // the same for towers
    virtual void Clear(AttributeEntity& owner, BattleDatas& datas);
    virtual void ChangeAnimation(AttributeEntity& owner);
    void ForceResetState() { mState = eSkillState::SkillEnter; }

    int SkillState() const { return static_cast<int>(mState); }
    bool IsExecuteTime() const;
    bool IsCasting(BattleDatas& datas) const;
    bool IsStoring() const { return mState == eSkillState::SkillStoring; }
    bool IsStoringEnd(BattleDatas& datas) const;
    bool IsCasted() const { return mState != eSkillState::SkillEnter; }
    int FramesFromLastCast() const;
    int CalcExeuteFrame() const; // how long a cast takes
    int CalcWaitFrame() const;   // and how long the wait

    // Targets. `SetOrientation` turns the owner to them.
    virtual bool SelectTarget(AttributeEntity& owner, BattleDatas& datas);
    virtual bool IsVaildTarget(AttributeEntity& owner, BattleDatas& datas);
    virtual bool IsVaildTarget(AttributeEntity& owner); // throws unless the kind answers
    virtual void SetOrientation(AttributeEntity& owner);
    bool IsVaildTarget(AttributeEntity& owner, AttributeEntity* target) const; // can be attacked from there
    virtual bool IsVaildRange(AttributeEntity& owner, AttributeEntity* target) const;
    void SetAttackTarget(const AttributeEntity& entity);
    void ClearAttackTargets() { AttackTargets.clear(); }
    AttributeEntity* AttackTarget() const;                                 // the main one, or null
    bool IsActiveSkillSelectTheTarget(const AttributeEntity& owner) const; // the player does
    static bool IsForSkillAttack(const AttributeEntity& attr);             // neither dead nor an escorted NPC

    // Hits
    void Record_Attack_Target(int target_id);
    void AddHitCountRecord(int id) { ++DictHitTargetCount[id]; }
    int GetHitCount(int id) const { return DictHitTargetCount.GetOr(id, 0); }
    // This cast is one of those at which `atkCountTrigger` makes something happen.
    bool IsTriggerAtkCount() const { return IsTriggerAtkCount(CastCount); }
    std::span<const int> GetHitBuffs(std::span<const int> buffArr) const override;
    void AddBullect(AttributeEntity& bullet);
    void RemoveBullect(const AttributeEntity& bullet);
    bool IsCheckTotalDamage() const;   // the damage of a cast is shown as one sum
    bool IsShowTotalDamageNow() const; // once no bullet flies any more

    // Attack speed; needs a tower
    void EnterAttackSpeedBuff(float /*percent*/) { RefreshAttackSpeed(); }
    void ExitAttackSpeedBuff(float /*percent*/) { RefreshAttackSpeed(); }
    void RefreshAttackSpeed();

    // What displays show
    int CDFrame() const; // until the next cast
    int NextSkillFrameCount() const;
    int NextSkillProgressFrameCount() const;
    float PercentCD() const; // 0..1
    std::string LogSkill() const;

    void LoadRenderConfig();
    virtual const BulletRenderConfig* GetMainBulletRenderData() const {
        return mBulletRenderConfig;
    }                                                                                           // or null
    virtual const ConfigSkillRenderItem* GetRenderConfig() const { return mSkillRenderConfig; } // or null
    const Orvan::Config::ConfigItemCfgBullet& BulletConfig() const; // one of defaults when it has none

    // Whom the skill's area covers, for aimed and automatic casts (SkillAreas.cpp). Monsters first, then
    // the ground areas of their side.
    Entities GetEnemiesInRange(AttributeEntity& owner) const; // monsters only
    bool HasAnyInRange(AttributeEntity& owner) const;
    Entities GetEnemiesInRangeBySkillPos(const Vec3& pos) const;
    Entities GetEnemiesInScrapeDirection(const Vec3& atkPos, const Plane& scrapePlane, const Plane& sidePlane,
                                         bool isPositiveSide) const;
    Entities GetEnemiesInSplitFan(const Vec3& atkPos, const Plane& sidePlane, const Vec3& selectPos,
                                  bool isPositiveSide) const; // empty for other kinds than `SkillFanSplit`
    Entities GetEnemiesInEightScrapeDirection(const Vec3& atkPos) const;
    Entities GetEnemiesInScrapeHorizontal(float zPos) const; // monsters only

    bool IsShowNormalBuffTip() const override { return mIsShowNormalBuffTip; }
    void SetIsShowNormalBuffTip(bool show) { mIsShowNormalBuffTip = show; }
    AttributeBase* GetSource() const override;
    eAttackDamageType GetDamageType() const override;

protected:
    // The skill itself, for what outlives the call.
    template <class T> std::shared_ptr<T> Self(T* self) { return {shared_from_this(), self}; }

    // The other skill chooses its targets. If it leaves that to others, it gets this one's when it is cast.
    bool SelectTargetOfOther(AttributeEntity& owner, BattleDatas& datas);
    bool IsOtherAimedByThis() const { return mIsOtherAimedByThis; }
    void CastOther(AttributeEntity& owner, BattleDatas& datas);

private:
    // One of its points that is near; a cast uses it up.
    std::vector<int>::const_iterator FindCastPoint(const AttributeEntity& attr) const;
    bool IsTriggerAtkCount(int cast) const;
    bool IsOtherSkillAt(int cast) const; // the n-th cast belongs to the other skill
    bool IsOtherSkillNow() const { return IsOtherSkillAt(CastCount); }
    Vec3 AimPoint(const AttributeEntity& owner) const; // the player's, or where its target is
    void CountCast(AttributeEntity& attr);             // whosever turn it is
    void PayForCast(AttributeEntity& attr);            // and record it, when it is this skill's own
    void CheckBuffForAlly(AttributeEntity& owner, BattleDatas& datas);
    bool IsAllyBuffNow();

    eSkillState mState = eSkillState::SkillEnter;
    float mConfigAttackRange = 0, mConfigAttackRing = 0;
    bool mIsShowNormalBuffTip = true;
    bool mIsInit = false; // the trigger effects exist
    bool mIsOtherAimedByThis = false;
    int lastAttackCountTriggerTime = -1000;
    Ref<AttributeTower> mOwnerTower;
    SlotMap<int, int> DictHitTargetCount; // by id
    const BulletRenderConfig* mBulletRenderConfig = nullptr;
    const ConfigSkillRenderItem* mSkillRenderConfig = nullptr;
    Ref<AttributeEffect> _storingEffect;
};

} // namespace Orvan
