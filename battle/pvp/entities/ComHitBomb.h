#pragma once

#include "battle/pvp/entities/PVPEntityBullet.h"

namespace Orvan {

// The bombs that hang on an entity.
class ComHitBomb : public ICom {
    ORVAN_TYPE(ComHitBomb, ICom)

public:
    void RemoveBomb(const PVPEntityHitBomb& bomb);

private:
    std::vector<Ref<PVPEntityHitBomb>> mHitBombList;
};

} // namespace Orvan
