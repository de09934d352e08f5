#pragma once

#include "engine/scene/Collider.h"

namespace Orvan {

class AttributeEntity;
class AttributePlayer;
class AttributeTower;
class PVESkill;

// Shows the range of the active skill that the player drags over the field.
class ISkillRangeDisplay {
public:
    virtual void SetShowSingleTarget(bool show) = 0;
    virtual void SetTargetLink(const Vec3& towerPos, float towerRange, const Vec3& targetPos,
                               float targetRadius) = 0;
    virtual void SetShowAllySingleTarget(bool show) = 0;
    virtual void SetAllyTargetLink(const Vec3& towerPos, float towerRange, const Vec3& targetPos,
                                   float targetRadius) = 0;

protected:
    ~ISkillRangeDisplay() = default;
};

// What an aimed active skill would hit. Screen positions are pixels; distances ignore heights unless they say
// so.
namespace UtilBattle {

Ray ScreenRay(const Vec2& screen);                                        // of the main camera
Vec3 GetPos(const Vec2& screen);                                          // on the ground, below the finger
Vec3 ClampPos(const Vec3& b, const Vec3& center, float radius);           // in space
Vec3 ClampOnGround(const Vec3& center, float radius, const Vec3& target); // at the centre's height

std::vector<BoxCollider::Hit> GetHits(const Vec2& screen); // all below the finger, the nearest first

float GetAOERange(const PVESkill& skill); // the radius of its bullet's area
// Every active skill of the tower is cast there from now on.
void SetActiveSkillPoint(const AttributeTower& tower, const Vec3& point);

// These give null when there is none.
AttributeEntity* GetFirstHitMonster(const Vec2& screen, float aoeRange, const Vec3& center, float radius);
AttributeEntity* GetFirstHitTower(const Vec2& screen, AttributeEntity& owner, const PVESkill& skill);
bool IsVallidTowerTarget(const AttributeEntity& owner, const AttributeEntity& target,
                         const PVESkill& activeSkill);

// Highlights the caster and whom the skill would hit. `rangeComp` may be null.
void AddMask(const PVESkill& curSkill, const Vec3& screenPos, AttributePlayer& attr,
             ISkillRangeDisplay* rangeComp);

} // namespace UtilBattle

} // namespace Orvan
