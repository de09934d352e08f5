/*
 * Opens and closes a UI module's mediator, which SetMediator must supply before OnEnter or OnExit
 * is called.
 */
#include "core/modules/Controller.h"

#include "core/modules/Mediator.h"

namespace Orvan {

ORVAN_DEFINE(Controller)
ORVAN_DEFINE(UIController)

void UIController::SetMediator(Mediator* mediator) {
    mView = mediator;
}

void UIController::OnEnter(const ValueList& param) {
    // Read first, so that the choice below rests on the state before this call.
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
