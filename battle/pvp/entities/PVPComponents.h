#pragma once

#include <vector>

#include "base/Curve.h"
#include "base/Math.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

class PVPAI;
class PVPDatas;
class PVPEntity;
class PVPSkillBase;
using PVPSkillRef = std::shared_ptr<PVPSkillBase>;

// A component that is a plain record: all its fields go back to their defaults with it.
template <class Fields> class PVPRecord : public ICom, public Fields {
protected:
    void OnDispose() override { static_cast<Fields&>(*this) = Fields(); }
};

// Lets an entity act by itself.
class PVPComAI : public ComUpdateBase {
    ORVAN_TYPE(PVPComAI, ComUpdateBase)

public:
    const PVPAI* AI = nullptr;
    int CurrentName = -1; // `eConstAI` of the behaviour that ran last

    void Update(AttributeBase& data, int now, IBattleData& datas) override;

protected:
    void OnDispose() override;
};

// Counts a bullet's flight, after its wait.
struct PVPBulletFlight {
    bool IsExplose = false;
    bool IsLooked = false;
    bool DoExplodeNow = false;
    int CurDelayFrames = 0, DelayFrames = 0;
    int TotalMoveFrames = 0, CurMoveFrames = 0;
};

class PVPComBullet : public PVPRecord<PVPBulletFlight> {
    ORVAN_TYPE(PVPComBullet, ICom)

public:
    bool IsWaitTimeNow() const { return CurDelayFrames <= DelayFrames; }
};

// Ties a clone to its maker, and a maker to its clones.
struct PVPClones {
    Ref<PVPEntity> CloneParent; // on a clone
    int CloneLifeTime = 0, LifeStartFrame = 0;
    int DeleteFx = 0;
    std::vector<Ref<PVPEntity>> cloneList; // on a maker
};

class PVPComClone : public PVPRecord<PVPClones> {
    ORVAN_TYPE(PVPComClone, ICom)
};

// How a sticky bullet hurts whom it clings to.
struct PVPStickyDamage {
    int DamageInterval = 0;
    float DamagePercent = 0;
    int ExplodeAddDamageInterval = 0, MaxExplodeAddDamageCount = 0;
    float ExplodeDamagePercent = 0;
};

class PVPComDamageHost : public PVPRecord<PVPStickyDamage> {
    ORVAN_TYPE(PVPComDamageHost, ICom)
};

// A chance to come back from a deadly hit.
struct PVPRevival {
    int ReviveProbablity = 0; // percent
    float ReviveHpRatio = 0;
    int DeadSkillEndFrame = 0; // battle frame
    PVPSkillRef SourceSkill;
};

class PVPComDeadRevive : public PVPRecord<PVPRevival> {
    ORVAN_TYPE(PVPComDeadRevive, ICom)
};

// Where a frightened hero runs.
struct PVPFlight {
    Vec3 FearCenter, FearTargetPos;
};

class PVPComFear : public PVPRecord<PVPFlight> {
    ORVAN_TYPE(PVPComFear, ICom)

public:
    void InitFearCenter(const PVPEntity& entity);
    void RandomTargetPos(float radius); // draws twice
};

// A blink that the view shows: the model stands beside its target for a while.
struct PVPBlink {
    int StartTime = 0, EndTime = 0;
    int TargetId = 0;
    bool IsNeedCheck = false;
    Vec3 LookPos, FlashTargetPos;
};

class PVPComFlashToTarget : public PVPRecord<PVPBlink> {
    ORVAN_TYPE(PVPComFlashToTarget, ICom)

public:
    void InitData(const PVPEntity& atk, float startTime, float duration, const std::vector<int>& targetList);
    // A free place beside the target; the entity's own without a target.
    Vec3 GetFlashTargetPointAndInitLookPoint(const PVPEntity& entity, const PVPDatas& datas);
};

// A hero that is thrown back.
struct PVPKnockBack {
    AnimationCurve KnockCurve;
    int KnockFrames = 0, KnockTotalFrames = 0;
    Vec3 KnockStartPos, KnockEndPos;
};

class PVPComKnock : public PVPRecord<PVPKnockBack> {
    ORVAN_TYPE(PVPComKnock, ICom)

public:
    // Not while it flies already, nor when it is too heavy.
    void SetKnockCfgID(int id, const PVPEntity& atk, const PVPEntity& target);
};

// A bullet that sweeps out and back and hits everybody once each way.
struct PVPSweep {
    Vec3 MoveDir;
    int ForwardFrames = 0;
    float MoveSpeed = 0;
    std::vector<int> mAttackedList;
};

class PVPComScrape : public PVPRecord<PVPSweep> {
    ORVAN_TYPE(PVPComScrape, ICom)

public:
    void InitMoveCurve(int totalFrame, float moveSpeed);
    bool IsAttacked(int id) const;
    void AddAttacked(int id) { mAttackedList.push_back(id); }
    void GoBack() { mAttackedList.clear(); }
};

// A hero in another shape.
struct PVPSheepShape {
    int StateEndFrame = 0;
    int ModelId = 0;
    int TurnSheepFx = 0, TurnBackFx = 0;
    int SheepScale = 0;
    PVPSkillRef SourceSkill;
};

class PVPComSheep : public PVPRecord<PVPSheepShape> {
    ORVAN_TYPE(PVPComSheep, ICom)

public:
    void InitSheepData(int resId, int duration, int turnSheepFx, int turnBackFx, int scale,
                       const PVPEntity& entity);
    // These nest.
    void TurnSheep(PVPEntity& attr);
    void RestoreShape(PVPEntity& attr);
};

} // namespace Orvan
