#pragma once

#include "battle/behaviour/skills/kinds/SummonSkills.h"

namespace Orvan {

class AttributeAffect;

// These leave ground areas on the field: here a line of them, cell by cell, ahead on the caster's way.
class SkillSpawnAffectOnGrid : public SkillOnTheSpot {
    ORVAN_TYPE(SkillSpawnAffectOnGrid, SkillOnTheSpot)

public:
    static constexpr int CELL_WIDTH = 3;

    using SkillOnTheSpot::SkillOnTheSpot;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    void SpawnGrids(AttributeEntity& caster);

    std::vector<Ref<AttributeAffect>> mGridAffects; // of the last cast

private:
    // So many cells from the point on; what is left of `total`.
    int GenerateGrid(AttributeEntity& caster, const Vec3& from, const Vec3& direction, int cells, int total);
    void CreateCell(AttributeEntity& caster, const Vec3& position);
};

// At path points, one after the other.
class SkillSummonAffect : public SkillOnTheSpot {
    ORVAN_TYPE(SkillSummonAffect, SkillOnTheSpot)

public:
    using SkillOnTheSpot::SkillOnTheSpot;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

class SkillCreateAffectAtBirthPoint : public SkillOnTheSpot {
    ORVAN_TYPE(SkillCreateAffectAtBirthPoint, SkillOnTheSpot)

public:
    using SkillOnTheSpot::SkillOnTheSpot;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

} // namespace Orvan
