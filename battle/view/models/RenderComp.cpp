/*
 * Parts that a view attaches to its pooled model: attachment points, render layer, effect speed
 * and energy markers. RenderEntity calls InitView once when it adds a part, and the part then
 * collects the child objects it works on. Later calls write to those collected references and skip
 * the empty ones. RenderEntity::Clear passes the reset on to each part before the model is used
 * again.
 */
#include "battle/view/models/RenderComp.h"

#include "battle/types/Effect.h"
#include "battle/view/effects/EnergyEffectCom.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ParticleSystem.h"

namespace Orvan {

ORVAN_DEFINE_AS(RenderComp, "Orvan.Render.RenderComp")
ORVAN_DEFINE_AS(RenderEntity, "Orvan.Render.RenderEntity")
ORVAN_DEFINE_AS(RenderCompBattlePoint, "Orvan.Render.RenderCompBattlePoint")
ORVAN_DEFINE_AS(RenderComLayer, "Orvan.Render.RenderComLayer")
ORVAN_DEFINE_AS(RenderCompEffectSpeed, "Orvan.Render.RenderCompEffectSpeed")
ORVAN_DEFINE_AS(RenderCompSkillEnergy, "Orvan.Render.RenderCompSkillEnergy")

namespace {

template <class T> std::vector<Ref<T>> PartsOf(const SceneObject& model) {
    const std::vector<T*> parts = model.GetComponentsInChildren<T>(true);
    return {parts.begin(), parts.end()};
}

} // namespace

void RenderEntity::Clear() {
    // Components that are not a RenderComp are passed over, since they have no Clear to call.
    for (const auto& [type, com] : GetComponents())
        if (auto* part = com ? As<RenderComp>(com.get()) : nullptr) part->Clear();
}

void RenderCompBattlePoint::InitView(SceneObject& model) {
    TurnGo = UtilGameObject::FindChild(&model, "turn");
    ShotGo = UtilGameObject::FindChild(&model, "shot");
    TopGo = UtilGameObject::FindChild(&model, "top");
    Bottom = UtilGameObject::FindChild(&model, "bottom");
    Hit = UtilGameObject::FindChild(&model, "hit");
    NewWeapon = UtilGameObject::FindChild(&model, "newWeapon");
}

void RenderCompBattlePoint::Clear() {
    // The turn object is the one point this part resets; without this the next user of the pooled
    // model would start with the old aim.
    if (TurnGo) TurnGo->GetTransform().SetLocalEuler({});
}

SceneObject* RenderCompBattlePoint::Get(int point) const {
    switch (point) {
    case eHangingPoint::Shot:
        return ShotGo.get();
    case eHangingPoint::Hit:
        return Hit.get();
    case eHangingPoint::Top:
        return TopGo.get();
    case eHangingPoint::Bottom:
        return Bottom.get();
    case eHangingPoint::Turn:
        return TurnGo.get();
    case eHangingPoint::NewWeapon:
        return NewWeapon.get();
    default:
        return nullptr;
    }
}

void RenderComLayer::InitView(SceneObject& model) {
    // All three layers start equal, so until InitLayer is called, RestoreLayer and SetInitLayer
    // lead to the same layer.
    mGo = &model;
    resInitLayer = setInitLayer = curLayer = model.layer;
    mRender = PartsOf<Renderer>(model);
}

void RenderComLayer::UpdateView(SceneObject& model) {
    // Kept aside because Clear and InitView overwrite all three. Clear must run while mRender
    // still holds the old model's renderers, so that they get their own layer back.
    const int shown = curLayer, resting = setInitLayer, changes = layerChangeCount;
    Clear();
    InitView(model);
    setInitLayer = resting;
    layerChangeCount = changes;
    Apply(shown);
}

void RenderComLayer::Apply(int layer) {
    // Child renderers may have layers of their own, and they keep them until the first real
    // change; from then on they all share the model's.
    if (layer != curLayer) {
        for (const Ref<Renderer>& renderer : mRender)
            if (renderer) renderer->GetSceneObject().layer = layer;
        if (mGo) mGo->layer = layer;
    }
    curLayer = layer;
}

void RenderComLayer::InitLayer(int layer) {
    setInitLayer = layer;
    Apply(layer);
}

void RenderComLayer::SetLayer(int layer) {
    ++layerChangeCount;
    Apply(layer);
}

bool RenderComLayer::EndChange() {
    // After two SetLayer calls the count is 2: the first end makes it 1 and returns false, the
    // second makes it 0 and returns true. An end without a change leaves the count at 0 and
    // returns false.
    return layerChangeCount > 0 && --layerChangeCount == 0;
}

void RenderComLayer::RestoreLayer() {
    if (EndChange()) Apply(resInitLayer);
}

void RenderComLayer::SetInitLayer() {
    if (EndChange()) Apply(setInitLayer);
}

void RenderComLayer::Clear() {
    layerChangeCount = 0;
    Apply(resInitLayer);
}

void RenderCompEffectSpeed::InitView(SceneObject& model) {
    ps = PartsOf<ParticleSystem>(model);
    anims = PartsOf<Animator>(model);
    animations = PartsOf<Animation>(model);
    // Called directly, because SetSpeed would skip a speed equal to lastSpeed and the newly found
    // parts would not get it.
    UpdateSpeed();
}

void RenderCompEffectSpeed::SetSpeed(float s) {
    speed = s;
    if (speed != lastSpeed) UpdateSpeed();
}

void RenderCompEffectSpeed::UpdateSpeed() {
    if (IsDestory) return;
    lastSpeed = speed;
    for (const Ref<ParticleSystem>& particles : ps)
        if (particles) particles->playbackSpeed = speed;
    for (const Ref<Animator>& animator : anims)
        if (animator) animator->SetSpeed(speed);
    for (const Ref<Animation>& animation : animations)
        if (animation && animation->DefaultClip()) animation->SetSpeed(*animation->DefaultClip(), speed);
}

void RenderCompSkillEnergy::InitView(SceneObject& model) {
    for (auto& level : _list)
        level.clear();
    for (EnergyEffectCom* marker : model.GetComponentsInChildren<EnergyEffectCom>(true)) {
        // The unsigned cast lets one comparison reject both ends: Index 1 to 5 gives 0 to 4, while
        // Index 0 wraps to a huge number and is left out.
        const auto level = static_cast<std::size_t>(marker->Index - 1);
        if (level < _list.size()) _list[level].push_back(&marker->GetSceneObject());
    }
    UpdateView();
}

void RenderCompSkillEnergy::UpdateView() {
    // Halves go to the even number, so 2.5 shows level 2 and 3.5 shows level 4. Without an owner,
    // -1 matches no level and hides every marker.
    SetActiveByIndex(Owner ? RoundEvenToInt(Owner->SkillEnergy()) : -1);
}

void RenderCompSkillEnergy::SetActiveByIndex(int index) {
    for (int i = 0; i < static_cast<int>(_list.size()); ++i)
        for (const Ref<SceneObject>& marker : _list[static_cast<std::size_t>(i)])
            if (marker) marker->SetActive(i + 1 == index);
}

} // namespace Orvan
