#pragma once

#include "base/Curve.h"
#include "engine/Component.h"

namespace Orvan {

// Holds a curve of a template for others to read.
class AnimationCurveCom : public Behaviour {
    ORVAN_TYPE(AnimationCurveCom, Behaviour)

    static void Describe(auto& type) { type.Field("Curve", &AnimationCurveCom::Curve); }

public:
    AnimationCurve Curve;
};

} // namespace Orvan
