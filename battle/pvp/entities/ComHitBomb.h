#pragma once

#include "battle/pvp/entities/PVPEntityBullet.h"

namespace Orvan {

// The bombs that hang on an entity.
class ComHitBomb : public ICom {
    ORVAN_TYPE(ComHitBomb, ICom)

public:
    static constexpr float PosGap = 2; // between two of them

    Ref<PVPEntity> Attack; // who has hit the carrier last

    // As many as the list allows for the look of its bullet; an empty list adds none.
    void TryAddHitBomb(PVPEntity& en, PVPEntity& target, PVPSkillBase& srcSkill,
                       const std::vector<int>& data);
    int CountBombById(int bulletId) const;
    void OnGotHit(const PVPEntity& attackUnit, const PVPEntity& defenseUnit);
    void RemoveBomb(const PVPEntityHitBomb& bomb);
    float GetPosOffSet(const PVPEntityHitBomb& hitBomb) const; // beside the middle of the carrier

private:
    std::vector<Ref<PVPEntityHitBomb>> mHitBombList;
};

} // namespace Orvan
