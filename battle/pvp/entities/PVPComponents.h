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

// Lets an entity act by itself.
class PVPComAI : public ComUpdateBase {
    ORVAN_TYPE(PVPComAI, ComUpdateBase)

public:
    const PVPAI* AI = nullptr;
    int CurrentName = -1; // `eConstAI` of the behaviour that ran last

    void Update(AttributeBase& data, int now, IBattleData& datas) override;
};

// Counts a bullet's flight, after its wait.
class PVPComBullet : public ICom {
    ORVAN_TYPE(PVPComBullet, ICom)

public:
    bool IsExplose = false;
    bool IsLooked = false;
    bool DoExplodeNow = false;
    int CurDelayFrames = 0, DelayFrames = 0;
    int TotalMoveFrames = 0, CurMoveFrames = 0;

    bool IsWaitTimeNow() const { return CurDelayFrames <= DelayFrames; }
};

// Ties a clone to its maker, and a maker to its clones.
class PVPComClone : public ICom {
    ORVAN_TYPE(PVPComClone, ICom)

public:
    Ref<PVPEntity> CloneParent; // on a clone
    int CloneLifeTime = 0, LifeStartFrame = 0;
    int DeleteFx = 0;
    std::vector<Ref<PVPEntity>> cloneList; // on a maker
};

// How a sticky bullet hurts whom it clings to.
class PVPComDamageHost : public ICom {
    ORVAN_TYPE(PVPComDamageHost, ICom)

public:
    int DamageInterval = 0;
    float DamagePercent = 0;
    int ExplodeAddDamageInterval = 0, MaxExplodeAddDamageCount = 0;
    float ExplodeDamagePercent = 0;
};

// A chance to come back from a deadly hit.
class PVPComDeadRevive : public ICom {
    ORVAN_TYPE(PVPComDeadRevive, ICom)

public:
    int ReviveProbablity = 0; // percent
    float ReviveHpRatio = 0;
    int DeadSkillEndFrame = 0; // battle frame
    PVPSkillRef SourceSkill;
};

// Where a frightened hero runs.
class PVPComFear : public ICom {
    ORVAN_TYPE(PVPComFear, ICom)

public:
    Vec3 FearCenter, FearTargetPos;

    void InitFearCenter(const PVPEntity& entity);
    void RandomTargetPos(float radius); // draws twice
};

// A blink that the view shows: the model stands beside its target for a while.
class PVPComFlashToTarget : public ICom {
    ORVAN_TYPE(PVPComFlashToTarget, ICom)

public:
    int StartTime = 0, EndTime = 0;
    int TargetId = 0;
    bool IsNeedCheck = false;
    Vec3 LookPos, FlashTargetPos;

    void InitData(const PVPEntity& atk, float startTime, float duration, const std::vector<int>& targetList);
    // A free place beside the target; the entity's own without a target.
    Vec3 GetFlashTargetPointAndInitLookPoint(const PVPEntity& entity, const PVPDatas& datas);
};

// A hero that is thrown back.
class PVPComKnock : public ICom {
    ORVAN_TYPE(PVPComKnock, ICom)

public:
    AnimationCurve KnockCurve;
    int KnockFrames = 0, KnockTotalFrames = 0;
    Vec3 KnockStartPos, KnockEndPos;
    bool IsPulled = false; // the end has room for it, whosever cells lie there

    // Not while it flies already, nor when it is too heavy.
    void SetKnockCfgID(int id, const PVPEntity& atk, const PVPEntity& target);
};

// A bullet that sweeps out and back and hits everybody once each way.
class PVPComScrape : public ICom {
    ORVAN_TYPE(PVPComScrape, ICom)

public:
    Vec3 MoveDir;
    int ForwardFrames = 0;
    float MoveSpeed = 0;
    std::vector<int> mAttackedList;

    void InitMoveCurve(int totalFrame, float moveSpeed);
    bool IsAttacked(int id) const;
    void AddAttacked(int id) { mAttackedList.push_back(id); }
    void GoBack() { mAttackedList.clear(); }
};

// A hero in another shape.
class PVPComSheep : public ICom {
    ORVAN_TYPE(PVPComSheep, ICom)

public:
    int StateEndFrame = 0;
    int ModelId = 0;
    int TurnSheepFx = 0, TurnBackFx = 0;
    int SheepScale = 0;
    PVPSkillRef SourceSkill;

    void InitSheepData(int resId, int duration, int turnSheepFx, int turnBackFx, int scale,
                       const PVPEntity& entity);
    // These nest.
    void TurnSheep(PVPEntity& attr);
    void RestoreShape(PVPEntity& attr);
};

} // namespace Orvan
