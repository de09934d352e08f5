#pragma once

#include "battle/view/models/ComModelResLoader.h"

namespace Orvan {

class PVPEntity;

// Models of heroes that wait outside the battle. They have no views.
class PVPPreshowMgr {
public:
    void ShowModelAtPos(const PVPEntity& entity, const Vec3& pos, const Vec3& scale, const Vec3& eular);
    void HideModel(const PVPEntity& entity, int effectID); // an effect takes its place; 0: none
    void Clear();

private:
    struct PreshowInfo {
        std::shared_ptr<ComModelResLoader> Loader;
        Vec3 Pos;
    };

    SlotMap<int, PreshowInfo> _dict; // by entity
};

} // namespace Orvan
