/*
 * Creates the player that fits the model and passes the scripts' calls on to it. `Init` has to
 * come before the others, which use the player unchecked; calling it again replaces the earlier
 * player.
 */
#include "battle/view/models/MonoAnimation.h"

#include "core/log/UtilLog.h"

namespace Orvan {

ORVAN_DEFINE(MonoAnimation)

void MonoAnimation::Init(bool isRole) {
    DestroyMono();
    ComAnimate =
        isRole ? static_cast<RenderComAnimateBase*>(New<RenderComAnimateRole>()) : New<RenderComAnimation>();
    ComAnimate->InitView(GetSceneObject());
}

void MonoAnimation::Play(const std::string& name) {
    try {
        ComAnimate->PlayFromStart(name);
    } catch (const std::exception& failure) {
        UtilLog::LogError(failure.what());
    }
}

void MonoAnimation::DestroyMono() {
    if (ComAnimate) ObjectHeap::Destroy(*ComAnimate);
}

} // namespace Orvan
