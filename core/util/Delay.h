#pragma once

#include "core/SBehaviour.h"

namespace Orvan {

// Hides its scene object when that is shown, and shows it some seconds later.
class Delay : public SBehaviour {
    ORVAN_TYPE(Delay, SBehaviour)

    static void Describe(auto& type) {
        type.Field("delayTime", &Delay::delayTime);
        type.Method("DelayFunc", &Delay::DelayFunc);
    }

public:
    float delayTime = 1; // seconds

    void DelayFunc();

protected:
    void OnObjectEnabled() override;

private:
    bool mIsShowing = false; // the delay is over: stay visible this time
};

} // namespace Orvan
