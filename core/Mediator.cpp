/*
 * Changes a mediator's state, but accepts open only while it is running.
 */
#include "core/Mediator.h"

namespace Orvan {

void Mediator::SetMediatorState(eMediatorState state) {
    if (state != eMediatorState::open || mMediatorState == eMediatorState::running) mMediatorState = state;
}

} // namespace Orvan
