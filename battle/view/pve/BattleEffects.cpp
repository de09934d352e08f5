/*
 * Starts effects that are not tied to an entity's view, and passes some calls on to the black
 * block and cut scene controllers. The effects come from ModelPoolMgr, and a callback sets each
 * one up when its object arrives. What the callback needs is captured by value, so it can run
 * after the call has returned.
 */
#include "battle/pve/entities/AttributeTower.h"
#include "battle/view/effects/Drops.h"
#include "battle/view/effects/EnergyBallFx.h"
#include "battle/view/effects/FlyEffect.h"
#include "battle/view/effects/PVEEffect.h"
#include "battle/view/pve/BattleRender.h"
#include "battle/view/quality/BlackBlockController.h"
#include "battle/view/scenes/CommonCutSceneController.h"
#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "ui/UICamera.h"

// The effects that belong to no view.
namespace Orvan {

void BattleRender::AddEffectId(int effectId, AttributeEntity& entity, float seconds) {
    PVEEffect::AddEffectId(effectId, entity, seconds, true);
}

void BattleRender::FlyEnergyBall(const Vec3& from, const Vec3& to, AttributeTower& tower, int energy) {
    const auto arrived = [=, tower = Ref(&tower)](SceneObject* ball, Resource*) {
        SceneRoot::Instance().AddTo(RootTag::Entity, ball);
        // A pooled ball may still carry the component from an earlier flight, so every field is
        // set again before ResetFx starts from them.
        auto* flight = UtilGameObject::AddComponetIfNone<EnergyBallFx>(ball);
        flight->circleInitPos = from;
        flight->targetPos = to;
        flight->targetTower = tower;
        flight->EnergyCount = energy;
        flight->ResetFx();
    };
    // Handed over as the last callback, for when no ball comes: the tower gets its energy at once,
    // provided it still exists, so the gain does not depend on the picture.
    const auto missing = [tower = Ref(&tower), energy] {
        if (tower) tower->AddEnergy(energy);
    };
    ModelPoolMgr::Instance().LoadWithInitPos("Battle/Pendant/EnenyFx.prefab", from, ResourceRefType::Effect,
                                             arrived, nullptr, missing);
}

void BattleRender::FlyEffect(const std::string& path, const Vec3& from, const Value& uiTarget) {
    constexpr float kSecondsBefore = 1;
    const auto arrived = [from, target = Ref(FromValue<SceneObject*>(uiTarget))](SceneObject* effect,
                                                                                 Resource*) {
        // The target may have gone while the effect was loading; the effect then goes straight
        // back to the pool.
        if (!target) return ModelPoolMgr::Instance().UnLoad(effect);
        FlyEffectData data;
        data.Type = FlyType::ToTarget;
        data.GOFrom = effect;
        // The start is a place in the battle and is converted for the UI camera; the target is a
        // UI object already, so its position is used as it is.
        data.FromPos = UICamera::Instance().GetRectPos(from);
        data.TargetPos = target->GetTransform().Position();
        data.DelayBeforeFly = kSecondsBefore;
        data.Callback = [effect] { ModelPoolMgr::Instance().UnLoad(effect); };
        // The qualification is needed: inside this class the plain name means the method, not the
        // class.
        Orvan::FlyEffect::Instance().Fly(data);
    };
    ModelPoolMgr::Instance().LoadWithInitPos(path, from, ResourceRefType::Effect, arrived, nullptr);
}

void BattleRender::DropItem(const Vec3& place) {
    const auto arrived = [place](SceneObject* item, Resource* resource) {
        SceneRoot::Instance().AddTo(RootTag::Entity, item);
        // The component is reused if the pooled item already has it, so InitDrop must set the
        // place anew for each drop.
        UtilGameObject::AddComponetIfNone<DropItemEffect>(item)->InitDrop(resource, place);
    };
    ModelPoolMgr::Instance().Load("Battle/Effect/itemdrop.prefab", ResourceRefType::Effect, arrived);
}

void BattleRender::ShowBlackBlock(int frames) {
    BlackBlockController::Show({0, -5, 0}, frames, true, false);
}

void BattleRender::HideBlackBlock() {
    BlackBlockController::Hide();
}

void BattleRender::CutSceneDramaCallBack() {
    CommonCutSceneController::DramaCallBack();
}

} // namespace Orvan
