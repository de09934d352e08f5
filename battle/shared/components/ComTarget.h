#pragma once

#include <span>

#include "battle/shared/AttributeBase.h"
#include "battle/types/Bullet.h"

namespace Orvan {

// What an entity selects its targets by, and whom it goes for.
class ComTarget : public ICom {
    ORVAN_TYPE(ComTarget, ICom)

public:
    int number = -1; // of targets; -1 for no limit
    Vec3 Pos;
    const std::vector<int>* ExcludeTargetType = nullptr; // of a configuration row
    eRangeType RangeType = eRangeType::Circle;
    float Width = 0; // radius, or size along x
    float Height = 0;
    bool ExcludeStealthMode = false;
    int AttackTargetId = 0;
    bool IsLockTarget = false;
    int AOEConfigId = 0;

    int MoveTargetId() const { return mMoveTargetId; }
    void SetMoveTargetId(int id) { mMoveTargetId = id; }
    const std::vector<int>& MonsterTypes() const { return mMonsterTypes; }
    void SetMonsterTypes(const std::vector<int>& list) { mMonsterTypes = list; }
    void SetRange(eRangeType t, float w, float h);

    // Whether a target that is `hitRaidus` thick touches the shape; all tests ignore heights.
    bool IsInRange(const Vec3& curPos, const Vec3& targetPos, float hitRaidus) const {
        return IsInRange(curPos, targetPos, Width, Height, RangeType, hitRaidus);
    }

    // Circle, rectangle and ring; false for the others.
    static bool IsInRange(const Vec3& curPos, const Vec3& targetPos, float Width, float Height,
                          eRangeType RangeType, float hitRaidus);
    // `angle` is half the opening, in degrees.
    static bool IsInFan(const Vec3& oriPos, const Vec3& forwardDir, const Vec3& targetPos, float radius,
                        float angle, float targetRadius);
    // The four corners in order.
    static bool RectCircleIntersect(std::span<const Vec2> rectPoints, Vec2 circleCenter, float circleRadius);
    // The rectangle begins at the frame's origin: `width` to both sides of it, `height` ahead.
    static bool InInRect(const Matrix4& worldTolocalMatirx, const Vec3& targetWorldPos, float width,
                         float height, float hitRadius);

private:
    int mMoveTargetId = 0;
    std::vector<int> mMonsterTypes;
};

} // namespace Orvan
