#pragma once

#include "core/SBehaviour.h"
#include "io/assets/Resource.h"

namespace Orvan {

// Ends its scene object after a time, and holds the object's asset until then.
class DelayDestroyObject : public SBehaviour {
    ORVAN_TYPE(DelayDestroyObject, SBehaviour)

public:
    void InitRef(Resource* resRef, float delayTime); // seconds

protected:
    void OnEnd() override { resReferrence = nullptr; }

private:
    Kept<Resource> resReferrence;
};

} // namespace Orvan
