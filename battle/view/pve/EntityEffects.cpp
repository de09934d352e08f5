/*
 * Shows what fights on its own or lies on the field: bullets, effects and areas. Each kind adds to
 * the life of EntityBattle, collecting what it needs from the model before or after the base step
 * and undoing it in Remove. Bullets look along their flight and may draw a lightning chain;
 * effects take over their attacker's speed through view events and choose what to face; areas fade
 * in and out by frame counters kept in the entity. The base's ResetPoolable already runs one
 * OnFrame and registers listeners, which decides the order in the overrides.
 */
#include "battle/view/pve/EntityEffects.h"

#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/hud/lines/CountDowns.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/shared/UtilBattle.h"
#include "battle/view/effects/EffectSpeedInfo.h"
#include "battle/view/pve/BattleRender.h"
#include "core/modules/EventKeys.h"
#include "core/util/ConstLayer.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Renderer.h"
#include "engine/scene/TweenAnimation.h"

namespace Orvan {

ORVAN_DEFINE_AS(EntityBullet, "Orvan.Render.EntityBullet")
ORVAN_DEFINE_AS(EntityEffect, "Orvan.Render.EntityEffect")
ORVAN_DEFINE_AS(EntityAffect, "Orvan.Render.EntityAffect")

// Bullets

void EntityBullet::InitView() {
    EntityBattle::InitView();
    // The search starts at the scene object, so it finds the model's parts only after the base has
    // hung the model below it. Inactive ones are included.
    for (TweenAnimation* tween : GetSceneObject().GetComponentsInChildren<TweenAnimation>(true))
        tweenAnimations.emplace_back(tween);
    for (Animator* animator : GetSceneObject().GetComponentsInChildren<Animator>(true))
        mAnimators.emplace_back(animator);
}

void EntityBullet::ResetPoolable(const Value& entity) {
    EntityBattle::ResetPoolable(entity);
    SetAnimatorsActive(true);
    SetTweenActive(true);
    if (AsKind<AttributeScraperByDirectionBullet>(ComAttribute)) SetLayer(ConstLayer::FxLayer);
}

void EntityBullet::OnFrame() {
    EntityBattle::OnFrame();
    UpdateChain();
}

void EntityBullet::UpdateChain() {
    auto* bullet = AsKind<AttributeBounceBullet>(ComAttribute);
    // The chain starts once a linked bounce bullet has attacked somebody; until then there is
    // nothing to connect.
    if (!bullet || !bullet->LinkBounceTarget || bullet->AttackedEntities.empty()) return;
    if (!lightningChain) lightningChain = UIPoolableFactory::Get<LightningChain>({bullet});
    lightningChain->UpdateLightning(*bullet);
}

void EntityBullet::Remove() {
    if (!lightningChain) UpdateChain(); // it may have hit and gone within one frame
    // The chain is let go with a delay instead of at once, so it can outlast the bullet.
    if (lightningChain) lightningChain->DelayDispose();
    lightningChain = {};
    EntityBattle::Remove();
}

void EntityBullet::UpdateRotation() {
    // Turns the whole scene object toward the next position, height included, where the base turns
    // only the model and keeps it upright. FaceDst isn't recorded.
    if (const auto* bullet = AsKind<AttributeBullet>(ComAttribute)) GetTransform().LookAt(bullet->PosNext);
}

void EntityBullet::SetTweenActive(bool enable) {
    // Switching on starts the tweens from their beginning and doesn't resume them where they were
    // paused.
    for (const Ref<TweenAnimation>& tween : tweenAnimations)
        if (tween) enable ? tween->Restart() : tween->Pause();
}

void EntityBullet::SetAnimatorsActive(bool active) {
    const auto* bullet = AsKind<AttributeBullet>(ComAttribute);
    // Applies to reflected bullets only; the animators of other bullets are left as they are.
    if (!bullet || bullet->DisappearWay != eBulletDisappearWay::Reflect) return;
    for (const Ref<Animator>& animator : mAnimators)
        if (animator) animator->SetEnabled(active);
}

// Effects

void EntityEffect::InitView() {
    EntityBattle::InitView();
    mES = mRenderEntity->AddComponent<RenderCompEffectSpeed>(*View);
    // It may have followed somebody before its model came: that looks as at first, and goes on from there.
    GetTransform().SetLocalPosition(mPosInit);
    if (!ComAttribute->NoRotation()) ForceLookAt(ComAttribute->PosDst());
}

void EntityEffect::ResetPoolable(const Value& entity) {
    EntityBattle::ResetPoolable(entity);
    // An entity may have been deleted while its model was loading; then neither speed nor layer is
    // worth setting.
    if (ComAttribute->IsDeleteFun()) return;
    const auto* effect = AsKind<AttributeEffect>(ComAttribute);
    // Only an effect with an attacker gets a speed here, and none while a skill or the battle is
    // paused. A render factor of 1.5 at battle speed 2 gives 3.
    if (effect && effect->AttackerId > 0 && !SkillMgr::IsSkillPause && !BattleProxy::Instance().IsPause())
        SetEffectSpeed(effect->AttackerRenderFactor * static_cast<float>(BattleModel::GetBattleSpeed()));
    CheckSkillMask();
    UpdateVisible();
}

void EntityEffect::InitNotifycations() {
    const auto* effect = AsKind<AttributeEffect>(ComAttribute);
    if (!effect || effect->AttackerId <= 0 || ComAttribute->IsDeleteFun()) return;
    // Remembers the registration, since an effect without an attacker has none to take back and
    // Remove can run more than once.
    mIsListening = true;
    Facade::AddViewListener<EffectSpeedInfo>(ConstView::UpdateEffectSpeed,
                                             {this, &EntityEffect::UpdateSpeed});
}

void EntityEffect::RemoveNotifycations() {
    if (std::exchange(mIsListening, false))
        Facade::RemoveViewListener<EffectSpeedInfo>(ConstView::UpdateEffectSpeed,
                                                    {this, &EntityEffect::UpdateSpeed});
}

void EntityEffect::UpdateSpeed(std::int32_t, const EffectSpeedInfo& value) {
    const auto* effect = AsKind<AttributeEffect>(ComAttribute);
    // The event reaches the effects of all attackers, so each one picks out its own by id.
    if (effect && effect->AttackerId == value.AttackerId) SetEffectSpeed(value.speed);
}

void EntityEffect::SetEffectSpeed(float speed) {
    if (mES) mES->SetSpeed(speed);
}

void EntityEffect::CheckSkillMask() {
    const auto* effect = AsKind<AttributeEffect>(ComAttribute);
    AttributeEntity* source = effect ? effect->Source.get() : nullptr;
    // Applies when the skill that made the effect is the one its source masks for now. The effect
    // is then raised to the effect layer, and a tower also counts it among its active skill's
    // targets.
    if (!source || source->MaskSkillId() != effect->SourceSkill) return;
    SetLayer(ConstLayer::FxLayer);
    if (auto* tower = AsKind<AttributeTower>(source)) tower->AddActiveSkillTargets(*ComAttribute);
}

void EntityEffect::OnFrame() {
    EntityBattle::OnFrame();
    // Visibility is pulled again on each update, because the entity may change it at any time.
    UpdateVisible();
}

void EntityEffect::UpdateRotation() {
    if (!View || ComAttribute->NoRotation()) return;
    // Somebody to face goes before everything else, whether the effect moves or not.
    if (const AttributeEntity* face = ComAttribute->GetFaceTarget()) return ForceLookAt(face->PosCurrent());
    // The base turns the view before it moves it, so the scene object still has the position of
    // the last update. Equal positions therefore mean that the entity stands still.
    if (GetTransform().LocalPosition() == ComAttribute->PosCurrent())
        return ForceLookAt(ComAttribute->PosDst());
    const auto* effect = AsKind<AttributeEffect>(ComAttribute);
    const AttributeEntity* target = effect ? BattleProxy::Instance().Datas.GetChaseTarget(*effect) : nullptr;
    // The entity has moved and chases nobody: looking from the old place to the new one gives the
    // direction of movement. From (0, 0, 0) to (1, 0, 0) it faces along x.
    if (!target) return ForceLookAt(ComAttribute->PosCurrent());
    const auto type = static_cast<eEffectChaseType>(effect->chaseType);
    // Only these two ways of chasing copy the target's angles; with the others the model keeps the
    // rotation it has.
    if (type == eEffectChaseType::ChaseHitFollowDir || type == eEffectChaseType::ChaseAttackerFollowDir)
        BattleRender::Instance().SycnDir(View->GetTransform(), *target);
}

// Areas

void EntityAffect::ResetPoolable(const Value& entity) {
    auto* area = AsKind<AttributeAffect>(ComAttribute);
    // The materials must be there before the base runs the first OnFrame, or the area would appear
    // at full strength for a moment. An area without a fade-in collects none, and UpdateFade then
    // leaves it alone.
    if (area && area->fadeInFrame > 0) {
        for (Renderer* renderer : View->GetComponentsInChildren<Renderer>())
            if (Material* material = renderer->GetMaterial()) mMaterials.emplace_back(material);
    }
    EntityBattle::ResetPoolable(entity); // shows the first step
    if (area && area->IsShowClock) ShowClock(*area);
}

void EntityAffect::ShowClock(AttributeAffect& area) {
    const auto* row = Config::ConfigMgr::GetConfigCfgAffect().GetItem(area.ConfigId());
    // Without a row in the table the clock gets 0 frames.
    const int frames = row ? UtilBattle::GetFrameByTime(row->time) : 0;
    UIPoolableFactory::Get<AffectCountDownItem>({&area, frames, area.ChaseTargetId()});
}

void EntityAffect::OnFrame() {
    EntityBattle::OnFrame();
    CheckShowBuffTip();
    UpdateFade();
}

void EntityAffect::Remove() {
    SetAlpha(1); // the model's next user may not fade in
    EntityBattle::Remove();
}

void EntityAffect::UpdateFade() {
    constexpr int kFrames = 13;
    auto* area = AsKind<AttributeAffect>(ComAttribute);
    if (!area || mMaterials.empty()) return; // its model may come later
    // A last frame of -1 marks an area with no set end, which therefore doesn't fade out.
    const bool isStaying = area->LastDisappearFrame() == -1;
    const bool isEnding = !isStaying && area->FramesToDisappear() <= kFrames;
    if (area->fadeInFrame > 0) {
        // The counter drops before it is used: from 13 the first step gives 1 - 12/13, about 0.08,
        // and the last one, at 0, gives exactly 1.
        SetAlpha(1 - static_cast<float>(--area->fadeInFrame) / kFrames);
    } else if (isEnding && area->fadeOutFrame > 0) {
        // Runs the other way within the last 13 frames, from 12/13 down to 0. A fade-in that is
        // still going on is finished first.
        SetAlpha(static_cast<float>(--area->fadeOutFrame) / kFrames);
    }
}

void EntityAffect::SetAlpha(float alpha) {
    for (const Ref<Material>& material : mMaterials) {
        if (!material) continue;
        auto color = material->Get<Color>("_TintColor");
        // Full strength is a tint alpha of 0.5, so 1 gives 0.5 and 0.5 gives 0.25. The colour
        // itself stays as the material has it.
        color.a = alpha * 0.5f;
        material->Set("_TintColor", color);
    }
}

} // namespace Orvan
