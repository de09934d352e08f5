#pragma once

#include "battle/pve/entities/AttributeBullet.h"

namespace Orvan {

class AttackLine;

// Jumps from target to target and loses force on the way.
class AttributeBounceBullet : public AttributeBullet {
    ORVAN_TYPE(AttributeBounceBullet, AttributeBullet)

public:
    static constexpr auto Kind = EntityKind::BounceBullet;
    AttributeBounceBullet() { AddKind(Kind); }

    std::vector<Ref<AttributeEntity>> AttackedEntities; // hit so far
    int MaxBounceCount = 5;                             // of them
    float DamageFactor = 0;
    float DamageDecreaseRate = 0; // a bounce
    bool KillLastTarget = false;
    float deadHurFactor = 0; // for the hit after a kill
    int lastDamageFrame = 0;
    int bounceFrameGap = 0;
    bool LinkBounceTarget = false; // the view draws a chain

    // Who is next: chosen by the target row, from around the bullet
    eRangeType RangeType = eRangeType::Circle;
    float RangeWidth = 0, RangeHeight = 0;
    int targetId = 0;
    bool UseBounceTargetId = false; // the row has one for bounces
    Vec3 firstExplodePos;
    bool UseFirstExplodeTargetList = false; // jumps only between those around the first hit
    std::optional<std::vector<Ref<AttributeEntity>>> FirstExplodeTargetList;

    void InitAttri(int configId) override;
    void LoadConfig() override;
    AttributeEntity* GetNextTarget(); // flies on to it; null when it ends here
    int CalculateTargetDamage(int damage, AttributeEntity& def) override;

private:
    const Config::ConfigItemCfgBullet* BullectCfg = nullptr;
};

// Sweeps over the field.
class AttributeScraperByDirectionBullet : public AttributeBullet {
    ORVAN_TYPE(AttributeScraperByDirectionBullet, AttributeBullet)

public:
    static constexpr auto Kind = EntityKind::ScrapeBullet;
    AttributeScraperByDirectionBullet() { AddKind(Kind); }

    using Volley = std::vector<Ref<AttributeScraperByDirectionBullet>>;

    std::vector<int> AttackedEntities; // ids of those it has hit
    float Radius = 5;
    Vec3 PosStart, MoveDir;
    eRangeType RangeType = eRangeType::Circle;
    float RangeWidth = 0, RangeHeight = 0;
    float RangeMin = 0, RangeMax = 0;    // widths at the start and at the end
    int targetId = 0;                    // the target row
    std::shared_ptr<Volley> linkBullets; // those that hit nobody twice between them

    void InitAttri(int configId) override;
    void LoadConfig() override;
    void InitAI(eEntityState explodeWay) override;
    void OnInit() override;
    void ResetPosAtAttackerPos() override {} // it begins where its skill put it
    void SetMoveSpeed(float ms) override;
    bool IsAttacked(const AttributeEntity& attr) const;
};

// Comes back.
class AttributeBoomerang : public AttributeScraperByDirectionBullet {
    ORVAN_TYPE(AttributeBoomerang, AttributeScraperByDirectionBullet)

public:
    static constexpr auto Kind = EntityKind::Boomerang;
    AttributeBoomerang() { AddKind(Kind); }

    bool IsBackward = false;
    float Distance = 30;

    void LoadConfig() override;
    void InitAI(eEntityState explodeWay) override;
};

// Flies out in a spiral, rests there and comes back.
class AttributeSpinningBall : public AttributeBoomerang {
    ORVAN_TYPE(AttributeSpinningBall, AttributeBoomerang)

public:
    float Angle = 1;           // degrees a frame
    int SpinningStayFrame = 0; // left at its farthest point
    bool IsStayAtFarthest = false;

    void LoadConfig() override;
    void InitAI(eEntityState explodeWay) override;
};

// Hits an area.
class AttributeAOEBullet : public AttributeBullet {
    ORVAN_TYPE(AttributeAOEBullet, AttributeBullet)

public:
    static constexpr auto Kind = EntityKind::AOEBullet;
    AttributeAOEBullet() { AddKind(Kind); }

    eRangeType RangeType = eRangeType::Circle;
    float RangeWidth = 0, RangeHeight = 0;
    bool IsAroundSource = false; // so it goes where that looks
    Vec3 SourceDst;              // where its source looked at the cast

    void InitAttri(int configId) override;
    void LoadConfig() override;
};

ORVAN_ENUM(eMissilePhase, MoveForward = 0, MoveOnCircle = 1, ChaseTarget = 2)

// Flies ahead, loops upwards and then homes in.
class AttributeMissileBullet : public AttributeAOEBullet {
    ORVAN_TYPE(AttributeMissileBullet, AttributeAOEBullet)

public:
    eMissilePhase mState = eMissilePhase::MoveForward;
    int ForwardTime = 3; // frames
    int mCurForwardTime = 0;
    float Radius = 5; // of the loop
    Vec3 OriginPos;   // its centre
    float distance = 0;
    float lerpSpeed = 0.05f; // of the turn towards the target
    float lerpProgress = 0;
    Vec3 TargetStartPos; // where the target was when it was fired
    Vec3 MoveDir;

    void InitAI(eEntityState explodeWay) override;
};

// Leaves monsters where it lands; the scripts make them.
class AttributeSpawnBullet : public AttributeAOEBullet {
    ORVAN_TYPE(AttributeSpawnBullet, AttributeAOEBullet)

public:
    Vec3 pos;
    int monsterID = 0;
    int count = 1;
    int distance = 0;
    std::shared_ptr<AttackLine> AttackPaths; // that they walk
    int AttackPathIndex = 0;                 // from here on
};

} // namespace Orvan
