/*
 * Starts states at a chosen part and has the base class renew its pace when speed or freezing
 * changes.
 */
#include "engine/scene/Animator.h"

namespace Orvan {

ORVAN_DEFINE(Animator)

void Animator::Describe(TypeInfo& type) {
    type.Property("state", &Animator::State, &Animator::SetState)
        .Property("speed", &Animator::Speed, &Animator::SetSpeed);
}

void Animator::Play(const std::string& state, int layer, float part) {
    mLayer = layer;
    mPart = part;
    Start(state, part);
}

void Animator::SetSpeed(float speed) {
    mSpeed = speed;
    UpdatePace();
}

void Animator::SetFrozen(bool isFrozen) {
    mIsFrozen = isFrozen;
    // mSpeed stays untouched, so unfreezing brings it back.
    UpdatePace();
}

} // namespace Orvan
