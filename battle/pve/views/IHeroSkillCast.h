#pragma once

#include "battle/types/Bullet.h"

namespace Orvan {

// What the PVE battle asks of the touches on its field: the player places the area of a hero's skill.
class IHeroSkillCast {
public:
    static inline IHeroSkillCast* Current = nullptr; // while a battle is shown

    virtual void OnSelectSkill(float w, float h, eRangeType type) = 0;
    virtual void SetSelectSkillRange(float w, float h, eRangeType type) = 0;
    virtual void OnSelectSkillCancel() = 0;

protected:
    ~IHeroSkillCast() = default;
};

} // namespace Orvan
