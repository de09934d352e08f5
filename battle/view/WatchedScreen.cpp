/*
 * Passes what a battle asks of its screen on to the managers that carry it out, and keeps no state
 * of its own.
 */
#include "battle/view/WatchedScreen.h"

#include "battle/hud/bars/HpMgr.h"
#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/view/MainCamera.h"
#include "core/SEntity.h"
#include "core/SceneRoot.h"
#include "io/assets/ModelPoolMgr.h"

namespace Orvan {

WatchedScreen& WatchedScreen::Instance() {
    static auto* screen = new WatchedScreen; // outlives all objects
    return *screen;
}

void WatchedScreen::SetTimeScale(float scale) {
    PVPRenderCtrl::Instance().SetTimeScale(scale);
}

void WatchedScreen::ClearHpBars() {
    HpMgr::Instance().Clear();
}

void WatchedScreen::ShakeCamera(float seconds, float x, float z, const AnimationCurve& curve) {
    // Without a root, as before MainCamera's Init, a shake would have nothing to move.
    if (MainCamera::Instance().GetRoot()) MainCamera::Instance().ShakeCamera(seconds, x, z, curve);
}

void WatchedScreen::ShowEffect(const std::string& path, const Vec3& pos, float seconds) {
    // Captures by value, since the effect may arrive after this method has returned.
    const auto arrived = [pos, seconds](SceneObject* effect, Resource*) {
        SceneRoot::Instance().AddTo(RootTag::Entity, effect);
        effect->GetTransform().SetPosition(pos);
        // Holds a Ref and not a bare pointer: the effect may be gone when the time is up, and then
        // nothing is unloaded.
        Gamer::Get<CompTimer>()->RunTime(seconds, [effect = Ref(effect)](const Value&) {
            if (effect) ModelPoolMgr::Instance().UnLoad(effect.get());
        });
    };
    ModelPoolMgr::Instance().Load(path, ResourceRefType::Effect, arrived);
}

} // namespace Orvan
