#pragma once

#include <string>

#include "base/Curve.h"
#include "base/Math.h"

namespace Orvan {

class AttributeBase;

// What shared battle code asks of the presentation. Nothing happens while a battle runs without one.
class BattleScreen {
public:
    virtual ~BattleScreen() = default;
    virtual void SetTimeScale(float /*scale*/) {} // of the PVP playback
    virtual void ClearHpBars() {}
    // Moves the camera by x and z and back, eased by the curve.
    virtual void ShakeCamera(float /*seconds*/, float /*x*/, float /*z*/, const AnimationCurve& /*curve*/) {}
    virtual void ShowEffect(const std::string& /*path*/, const Vec3& /*pos*/, float /*seconds*/) {}

    static BattleScreen& Instance() { return *mInstance; }
    static void Use(BattleScreen* screen); // null: none

private:
    static BattleScreen mNone;
    static BattleScreen* mInstance;
};

} // namespace Orvan
