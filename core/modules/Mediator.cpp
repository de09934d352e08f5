/*
 * Guards the step to open: a closed mediator has to pass through running first.
 */
#include "core/modules/Mediator.h"

namespace Orvan {

ORVAN_DEFINE(Mediator)

void Mediator::SetMediatorState(eMediatorState state) {
    if (state != eMediatorState::open || mMediatorState == eMediatorState::running) mMediatorState = state;
}

} // namespace Orvan
