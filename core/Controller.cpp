/*
 * Passes a controller's enter and exit on to its mediator, which has to be set before either.
 */
#include "core/Controller.h"

#include "core/Mediator.h"

namespace Orvan {

void UIController::SetMediator(Mediator* mediator) {
    mView = mediator;
}

void UIController::OnEnter(const ValueList& param) {
    // Asked before the state changes, so that the answer describes the time before this call.
    const bool wasOpen = mView->IsOpen();
    mView->SetMediatorState(eMediatorState::running);
    if (wasOpen) {
        mView->OnReOpen(param);
    } else {
        mView->Open(param);
    }
}

void UIController::OnExit(const ValueList& param) {
    mView->Close(param);
}

} // namespace Orvan
