#pragma once

#include "battle/pve/entities/AttributeEnemy.h"

namespace Orvan {

struct NpcFallDownPoint;

// Stands where it was put.
class AttributeBox : public AttributeEnemy {
    ORVAN_TYPE(AttributeBox, AttributeEnemy)

public:
    static constexpr auto Kind = EntityKind::Box;
    AttributeBox() { AddKind(Kind); }

    Vec3 InitedEulerAngles;
    int BoxID = -1;
    void InitAttri(int configId) override;

protected:
    void InitMonster() override {}
};

// A monster that stays in its place.
class AttributeStaticMosnter : public AttributeEnemy {
    ORVAN_TYPE(AttributeStaticMosnter, AttributeEnemy)

public:
    static constexpr auto Kind = EntityKind::StaticMonster;
    AttributeStaticMosnter() { AddKind(Kind); }

    Vec3 InitedEulerAngles;
    int BoxID = -1;
    void InitAttri(int configId) override;
    bool IsMidSide() const override { return true; }
    Vec3 GetNextForwardPos() const override { return PosCurrent(); }
};

// Roams the field and fights once it has been hurt.
class AttributeWanderer : public AttributeEnemy {
    ORVAN_TYPE(AttributeWanderer, AttributeEnemy)

public:
    static constexpr auto Kind = EntityKind::Wanderer;
    AttributeWanderer() { AddKind(Kind); }

    void InitAttri(int configId) override;
    std::int64_t AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool isFromSelf) override;
    bool IsAggressive() const { return mIsAggresive; }
    bool IsMidSide() const override { return true; }
    Vec3 GetNextForwardPos() const override { return PosDst(); }

private:
    bool mIsAggresive = false;
};

// A piece of a monster that has come apart; it flies back to where that stood.
class AttributePieceEnemy : public AttributeEnemy {
    ORVAN_TYPE(AttributePieceEnemy, AttributeEnemy)

public:
    static constexpr auto Kind = EntityKind::PieceEnemy;
    AttributePieceEnemy() { AddKind(Kind); }

    Vec3 startPos, targetPosition;
    int MoveFrames = 0; // of the flight
    int StartFrame = 0;
    int CurMoveFrames = 0;
    int PieceId = 0;        // the group
    int PieceBackSkill = 0; // the first one that arrives casts it

    void InitAttri(int configId) override;
    void InitRenderComp() override;
};

// Walks a path like a monster, and is to be protected. It stumbles at some points.
class AttributeNpc : public AttributeEnemy {
    ORVAN_TYPE(AttributeNpc, AttributeEnemy)

public:
    static constexpr auto Kind = EntityKind::Npc;
    AttributeNpc() { AddKind(Kind); }

    std::shared_ptr<BubbleData> listNpcBubble;
    int falldown = 0; // frames left of a fall
    int falldownTime = 30;
    int fallMoveFrames = 0; // of them, those in which it moves on

    void InitAttri(int configId) override;
    std::int64_t GetFixedHP(std::int64_t hp) override;
    void SetMoveSpeed(float ms) override; // the first one is remembered
    float GetInitMoveSpeed() const { return OriginalMoveSpeed; }

    void SetMoveAnim(const std::string& animName, float animSpeed);
    const std::string& MoveAnimName() const { return mMoveAnimName; }
    float MoveAnimSpeed() const; // with the battle's speed

    void InitFallDownData();
    void AddFallDownPoint(NpcFallDownPoint point);
    bool IsFalledOnIndex(int index) const { return IsFallDowned.GetOr(index, false); }
    void SetAsFalled(int index) { IsFallDowned.Set(index, true); }

private:
    std::string mMoveAnimName = "run";
    float mMoveAnimSpeed = 1;
    float OriginalMoveSpeed = 0;
    bool IsInitMoveSpeed = false;
    SlotMap<int, bool> IsFallDowned; // by index of the point
    bool isFirstProtected = true;
};

} // namespace Orvan
