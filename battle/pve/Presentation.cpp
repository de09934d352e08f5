/*
 * Passes requests from the battle rules on to the views, the camera helpers and the Lua side,
 * after checking whether the battle's state allows them. Entities that are deleted or have no
 * rendered model yet are filtered here, and camera shakes are dropped in idle mode. Requests that
 * come with an id are resolved through BattleProxy's Datas first, as the entity may be gone.
 */
#include "battle/pve/Presentation.h"

#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeBullet.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/BattleScreen.h"
#include "battle/shared/UtilBattle.h"
#include "battle/types/Effect.h"
#include "core/Timer.h"
#include "core/log/Logger.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

Vec3 Presentation::GetPoint(const AttributeBase* en, int point) {
    const auto* entity = As<AttributeEntity>(en);
    if (!entity) return {};
    // Hanging points belong to the rendered model, so the views are asked only once rendering has
    // finished. Until then, and for the Affect category at any time, the entity's own position
    // stands in.
    if (!entity->IsFinishRender || entity->Category == eEntityCategory::Affect) return entity->PosCurrent();
    return IBattleViews::Get().GetPoint(static_cast<eHangingPoint::Key>(point), *entity);
}

void Presentation::UpdateShadow(AttributeEntity& en) {
    if (!en.IsDeleteFun() && en.IsFinishRender) IBattleViews::Get().UpdateShadow(en);
}

void Presentation::SetColorAutoRestore(AttributeEntity& def) {
    if (!def.IsDeleteFun()) IBattleViews::Get().SetColorAutoRestore(def);
}

void Presentation::SetTweening(AttributeBullet& bullet, bool enable) {
    IBattleViews::Get().SetTweenActive(bullet, enable);
}

void Presentation::PlayCamShake(int shakeId, float delayTime) {
    if (!BattleProxy::Instance().IsGuaji()) UtilBattle::PlayCamShake(shakeId, delayTime);
}

void Presentation::DelayShakeCamera(float time, float x, float z, float delay, const AnimationCurve& curve) {
    if (!BattleProxy::Instance().IsGuaji()) UtilBattle::DelayShakeCamera(time, x, z, delay, curve);
}

void Presentation::FlyEffectByID(int id, const std::string& path, const Value& target) {
    const AttributeEntity* entity = BattleProxy::Instance().Datas.GetEntity(id);
    if (!entity) return Logger::LogError("monster id null");
    IBattleViews::Get().FlyEffect(path, entity->PosCurrent(), target);
}

void Presentation::ShowRandomBoxTip(int id, const std::string& resPath) {
    constexpr float kSeconds = 2;
    if (const AttributeEntity* entity = BattleProxy::Instance().Datas.GetEntity(id))
        BattleScreen::Instance().ShowEffect(resPath, entity->TopPoint(), kSeconds);
}

void Presentation::OnAddAsset(int assetCount, const Vec3& posScene) {
    constexpr float kSecondsUntilDrop = 0.5f, kHeight = 1.5f;
    if (assetCount <= 0) return;
    // The amount is reported at once, while the item drops half a second later. The callback holds
    // its own copy of the place, since `posScene` may be gone by then. An asset at (3, 0, 7) drops
    // at (3, 1.5, 7).
    Facade::DispatchLuaCtrl(ConstCtrl::BattleAddAsset, assetCount);
    const auto drop = [place = Vec3{posScene.x, kHeight, posScene.z}](const Value&) {
        IBattleViews::Get().DropItem(place);
    };
    // The timer is handed to the battle's list rather than left to run on its own.
    BattleProxy::Instance().AddInBattleTimer(Gamer::Get<CompTimer>()->RunTime(kSecondsUntilDrop, drop));
}

} // namespace Orvan
