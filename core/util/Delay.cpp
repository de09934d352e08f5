/*
 * Showing the object triggers a hide and a later `DelayFunc`, whose own activation the flag lets
 * through.
 */
#include "core/util/Delay.h"

namespace Orvan {

ORVAN_DEFINE(Delay)

void Delay::OnObjectEnabled() {
    if (mIsShowing) return;
    CachedGameObject().SetActive(false);
    CallLater("DelayFunc", delayTime);
}

void Delay::DelayFunc() {
    mIsShowing = true;
    CachedGameObject().SetActive(true);
    mIsShowing = false;
}

} // namespace Orvan
