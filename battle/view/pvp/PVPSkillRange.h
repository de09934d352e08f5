#pragma once

#include "core/SBehaviour.h"

namespace Orvan {

// The two ends of a marker that shows how far a skill reaches. Templates set them.
class PVPSkillRange : public SBehaviour {
    ORVAN_TYPE(PVPSkillRange, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Transform> TSBegin, TSEnd;
};

} // namespace Orvan
