#pragma once

#include "base/Value.h"
#include "battle/pvp/entities/PVPComBaseData.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/shared/AttributeBase.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComTarget.h"
#include "battle/types/Effect.h"

namespace Orvan {

class ComPVPSkills;
class PVPComMove;
class PVPDatas;

// Queues what happens to an entity, so that its reactions never run inside the damage that caused them.
class PVPBase : public AttributeBase {
    ORVAN_TYPE(PVPBase, AttributeBase)

public:
    Queue<IBattleTrigger*> TriggerQueue; // run after the entity's step; of heroes only
    template <class T> void QueueTrigger() {
        if (Is(EntityKind::PVPRole)) TriggerQueue.Enqueue(&IBattleTrigger::Of<T>());
    }

    virtual void UpdateLogic(PVPDatas& datas) = 0; // one logic frame
    virtual void Init() = 0;                       // the components that all have
    virtual void Init(PVPDatas&) {}
    virtual void Clear(PVPDatas&) {} // after the entity has left the battle
};

// Anything in a PVP fight: heroes, bullets, effects and casters without a body. It counts frames of its own,
// which stop while somebody else's active skill holds the field.
class PVPEntity : public PVPBase {
    ORVAN_TYPE(PVPEntity, PVPBase)

public:
    static constexpr EntityKind Kind = EntityKind::PVPEntity;

    PVPEntity() { AddKind(Kind); }

    bool IsRun = true;
    int PosIndex = 0; // a hero's station, from 1
    eEntityCategory Category{};
    int ConfigId = 0;
    Ref<PVPEntity> Source;     // who has made it in the end; heroes and casters are their own
    int InitFrame = 0;         // at which a reserve came in
    int EntranceNow = 0;       // frames of its entrance so far
    bool IsNowChanged = false; // its clock went on in its last step

    // What skills have left on it.
    bool IsIgnoreAttackRange = false;
    int ForceCritCount = 0; // hits to come that are critical
    int SheepStateCount = 0;
    Ref<PVPEntity> StickyBullet; // gets no other before this one has gone
    bool IsDieSkillCast = false; // for this death
    int DeathCount = 0;          // without those from which it was brought back at once
    std::optional<float> AttackBeforeExplosion;
    int DamageMark = 0;
    std::optional<std::vector<int>> ListBuffOnDamage; // added by the next damage of the skill
    PVPSkillRef SkillBuffOnDamage;
    int MaskEndFrames = 0, MaskSkillId = 0;

    // For its view.
    Value EscapeBubbleData, RandomBubbleData; // `BubbleUnit`, `BubbleData`
    float RndBubbleInterval = 0;              // seconds
    float NomalSkillAnimTime = 0, ActiveSkillAnimTime = 0;
    bool IsShowKillUI = true;
    bool UseDirectionBySide = false;
    eEffectRotateOption RatateOption = eEffectRotateOption::Default;
    Vec3 mInitPos; // where a bullet's view has started
    void SetVisible(bool visible) { mVisible = visible; }
    bool GetVisible() const { return mVisible; }

    bool HasStickyBullet() const { return static_cast<bool>(StickyBullet); }
    int Now() const { return mNow; }
    void SetNow(int now) { mNow = now; }
    int GetNow() const { return mNow; }
    int GetMyTimeNow() const override { return mNow; }
    eBattleSide Side() const { return BaseData().Side; }
    eBattleSide GetSide() const override { return Side(); }
    int GetPosIndex() const override { return PosIndex; }

    // The components that rules ask for. Every entity has the first three, heroes and bullets the others.
    PVPComBaseData& BaseData() const { return *mPVPComBaseData; }
    PVPComAttack& AttackData() const { return *mAttackData; }
    PVPComKnock& KnockData() const { return *mKnockData; }
    ComTarget& TargetData() const { return *mTargetData; }
    ComPVPSkills* SkillData() const { return mSkillData.get(); } // null without any
    PVPComBullet* BulletData() const { return mBulletData.get(); }
    PVPComMove* MoveData() const { return mMoveData.get(); }
    PVPComFear* FearData() const { return mFearData.get(); }
    PVPComSheep* SheepData() const;
    PVPSkillBase* ActiveSkill() const; // or null

    // Attributes with what buffs add.
    int HitRate() const;
    int Dodge() const;
    int Critic() const;
    int AntiCritic() const;
    float CriticFactor() const;
    float BuffCriticRatio() const;
    float Rebound() const;
    float AntiAttackRate() const;
    float AntiAttackProbability() const;
    float SuckBloodRate() const;
    float SuckBloodRateCrit() const;
    float ShareDamageRate() const;
    float Vulnerability() const;
    int TalentSkillProbability() const;
    float AttackSpeed() const override; // attacks a second
    void SetAttackSpeed(float value) override;
    void RefreshSkillAttackSpeed() override;
    float Scale() const;
    int HurtFrame() const; // it looks hurt until then
    int HurtFrameFromActiveSkill() const;
    float SearchTargetRange() const;
    void SetSearchTargetRange(float range) { searchTargetRange = range; }
    bool IsNotSelectable() const;
    bool IsStopAnimation() const;
    bool IsFullHp() { return Hp() >= MaxHp(); }
    bool IsDead() const override; // not while it is invincible
    int GetMaxDefenseValue() const override { return INT_MAX; }
    void SetDodge(int value);
    void SetTalentSkillProbability(int value);
    void SetScale(float value);
    void SetBaseData(float data, int type); // and works out what follows from it

    virtual bool IsCanReborn() const { return true; }
    virtual bool IsShouldAddHalfPause() const { return false; }
    bool IsMoving() const;
    bool IsEntrancing() const;
    bool IsCanDisplayBuffIcon() const;
    std::string ObjectPoolPath() const; // of its view

    const Vec3& Position() const { return BaseData().Position(); }
    void InitPos(const Vec3& pos) { BaseData().InitPos(pos); } // at once
    virtual void SetPos(const Vec3& pos, PVPDatas& datas);     // at the end of the frame
    void SetRenderPos(const Vec3& pos);
    void Sync() { BaseData().Sync(); }
    const Vec3& GetInitPos() const { return mInitPos; }
    int GetFrame(float distance) const; // that it takes for the way, at least 1
    static int GetTotalFrame(float dis, float speed);

    int GetFaceTargetId() const { return TargetData().MoveTargetId(); }
    Vec3 GetFacceDir(const PVPDatas& datas) const;
    Vec3 DefaultFace() const;
    Vec3 GetRelativePos(const Vec3& relativePos, const PVPDatas& datas) const;

    void SetAnimationState(eAnimationState state);
    eAnimationState AnimationState() const override { return BaseData().AnimationState; }

    using PVPBase::Init;
    void Init() override;
    void UpdateLogic(PVPDatas& datas) override;
    virtual void RealLogicUpdate(PVPDatas& datas);
    virtual void OnEntityCreate(PVPDatas&) {} // on the field
    virtual void OnGotDelete() = 0;           // before it leaves
    void SetReBornWithHp(int hpValue, ISkillAdpator* sourceSkill) override;

    virtual void OnGotBulletHit(PVPEntity& attacker, int addHp, PVPSkillBase* sourceSkill);
    void CheckHitTargetLogic(PVPEntity& defense, const PVPSkillRef& pvpSkill);
    void OnIgniteMark(PVPSkillBase* sourceSkill);
    void HandleRenderEvent(int key, const Value& o); // to its view; the fight doesn't depend on it

protected:
    void InitCaster(); // the components of one without a body
    void StepClock();  // unless a half pause holds the entity
    void QueueTip(TipQueueInfo tip) override;

    Ref<PVPComBaseData> mPVPComBaseData;
    Ref<PVPComAttack> mAttackData;
    Ref<PVPComKnock> mKnockData;
    Ref<ComTarget> mTargetData;
    Ref<ComPVPSkills> mSkillData;
    Ref<PVPComBullet> mBulletData;
    Ref<PVPComMove> mMoveData;
    Ref<PVPComFear> mFearData;

private:
    int mNow = 0;
    float searchTargetRange = 8;
    bool mVisible = true;
};

} // namespace Orvan
