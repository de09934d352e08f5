#include "engine/scene/Animator.h"

namespace Orvan {

ORVAN_DEFINE(Animator, "Orvan.Animator")

void Animator::Describe(TypeInfo& type) {
    type.Field("state", &Animator::mState)
        .Field("clips", &Animator::clips)
        .Field("lengths", &Animator::lengths)
        .Field("speed", &Animator::speed);
}

void Animator::Play(const std::string& state, int layer, float part) {
    mState = state;
    mLayer = layer;
    mPart = part;
}

} // namespace Orvan
