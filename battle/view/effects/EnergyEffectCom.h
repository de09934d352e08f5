#pragma once

#include "engine/Component.h"

namespace Orvan {

// Marks an object of a hero's model that shows one level of energy. Templates set the level.
class EnergyEffectCom : public Behaviour {
    ORVAN_TYPE(EnergyEffectCom, Behaviour)
    static void Describe(TypeInfo& type);

public:
    int Index = 0; // 1 to 5
};

} // namespace Orvan
