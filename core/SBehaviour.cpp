#include "core/SBehaviour.h"

#include "core/SEntity.h"
#include "core/Settings.h"

namespace Orvan {

ORVAN_DEFINE(SBehaviour)
ORVAN_DEFINE(SBehaviourForUpdate)
ORVAN_DEFINE(UIBehaviourForUpdate)

bool SBehaviour::IsDestory() const {
    return mIsDestory || !IsAlive() || !GetSceneObject().IsAlive() || !Settings::IsStarter;
}

void SBehaviour::OnObjectDestroyed() {
    if (mIsDestory || !Settings::IsStarter) return;
    mIsDestory = true;
    DestroyMono();
}

void UpdateTimer::Start(TimeHandler handler) {
    _timer = Gamer::Get<CompTimer>()->EveryFrame(1, std::move(handler));
}

void UpdateTimer::Stop() {
    if (const auto timer = Gamer::Get<CompTimer>()) timer->RemoveFrame(_timer);
    _timer = -1;
}

// A timer that is removed within a tick may still run in it: the behaviour must not notice.
void SBehaviourForUpdate::_OnFrame(const Value&) {
    if (IsActiveAndEnabled()) OnFrame();
}

void SBehaviourForUpdate::OnObjectEnabled() {
    mUpdate.Start(TimeHandler(this, &SBehaviourForUpdate::_OnFrame));
}

void SBehaviourForUpdate::OnObjectDisabled() {
    mUpdate.Stop();
}

void UIBehaviourForUpdate::_OnFrame(const Value&) {
    if (IsActiveAndEnabled()) OnFrame();
}

void UIBehaviourForUpdate::OnObjectEnabled() {
    mUpdate.Start(TimeHandler(this, &UIBehaviourForUpdate::_OnFrame));
}

void UIBehaviourForUpdate::OnObjectDisabled() {
    mUpdate.Stop();
}

} // namespace Orvan
