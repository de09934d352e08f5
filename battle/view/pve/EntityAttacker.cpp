/*
 * Shows a fighter's state on its model: clip and speed, shadow, magic shield, touch box and other
 * shapes. Once the model is there, InitView adds the parts that need it, ResetPoolable starts the
 * effects and a shape asked for too early, and each OnFrame then pulls from the entity. mState
 * holds the state whose clip was started, so a clip starts only on a change or after a reset to
 * Null. Each change of model goes through ChangeView, which moves layer, animation, hanging points
 * and colour over together. Shadows and models load later than they are asked for, so their
 * callbacks check the view again.
 */
#include "battle/view/pve/EntityAttacker.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/TouchPicking.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComRenderAnimEffect.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "battle/view/effects/EffectSpeedInfo.h"
#include "battle/view/models/RenderComAnimate.h"
#include "core/SceneRoot.h"
#include "core/modules/EventKeys.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "engine/device/Device.h"

namespace Orvan {

ORVAN_DEFINE_AS(EntityAttacker, "Orvan.Render.EntityAttacker")

bool IsHit(const BoxCollider& collider, const Ray& ray) {
    // A distance of exactly 500 still counts as a hit; a ray that misses has no distance and gives
    // false.
    constexpr float kReach = 500;
    const std::optional<float> distance = collider.Raycast(ray);
    return distance && *distance <= kReach;
}

void EntityAttacker::InitPoolable(const Value& entity) {
    auto* fighter = entity.AsObject<AttributeEntity>();
    // The triggers go on before the base call, because that call starts the loading, and a model
    // that is there already runs InitView and ResetPoolable within it.
    fighter->AddTrigger<TriggerChangeShape>();
    fighter->AddTrigger<TriggerShapeChangeBack>();
    EntityBattle::InitPoolable(entity);
}

// The base has to come first: it creates mRenderEntity and hangs the model below the scene object,
// and the lines after it add to both. The box must exist before SetBoxInitSize writes to it.
void EntityAttacker::InitView() {
    EntityBattle::InitView();
    InitAnim();
    boxCollier = GetSceneObject().AddComponent<BoxCollider>();
    SetBoxInitSize();
    ComBattlePoint = mRenderEntity->AddComponent<RenderCompBattlePoint>(*View);
    // Either child may be absent; UpdateAlterShape checks both on each call.
    alterShapeObj = UtilGameObject::FindChild(View.get(), ConstString::AlterShape);
    alterShapeHideObj = UtilGameObject::FindChild(View.get(), ConstString::AlterShapeHide);
}

void EntityAttacker::ResetPoolable(const Value& entity) {
    // The base runs a first OnFrame, which may already start a clip. With mState put back to Null
    // afterwards, the next update takes any other state of the entity as new and starts its clip
    // again.
    EntityBattle::ResetPoolable(entity);
    StartAnimEffect();
    mState = eAnimationState::Null;
    // View is set by now, so the change really begins this time. The exchange empties the field
    // first, so the request is carried out once.
    if (const int shape = std::exchange(mEarlyShape, 0)) OnChangeShape(shape);
}

void EntityAttacker::OnFrame() {
    // The base moves the scene object first; UpdateShadowPos reads the world position of a point
    // on the model and would lag behind if it ran before.
    EntityBattle::OnFrame();
    UpdateAnimation();
    UpdateShadowPos();
    if (mAnimEffect) mAnimEffect->OnUpdate();
    CheckShowBuffTip();
    UpdateAlterShape();
    RefreshMagicShield();
    // The slow countdown and the queue of tips advance only in OnFrame. Without IsModify a fighter
    // that stands still could stay slowed, or keep its remaining tips waiting.
    const bool isSlowed = ComAnimation && ComAnimation->SlowFrame > 0;
    if (isSlowed || !ComAttribute->GetBuffTipList().empty())
        ComAttribute->IsModify = true; // goes on also while the fighter stands
}

// Covers the item's whole life: a shield of 0 or a hidden view ends it, an item that is there gets
// its own data again, and otherwise a new one is made. An end point gets none.
void EntityAttacker::RefreshMagicShield() {
    if (ComAttribute->MagicShield() <= 0 || IsHidden()) {
        if (_magicShieldComp) _magicShieldComp->Dispose();
        _magicShieldComp = {};
    } else if (_magicShieldComp) {
        _magicShieldComp->Set(_magicShieldComp->Data());
    } else if (!ComAttribute->Is(EntityKind::EndPoint)) {
        _magicShieldComp = UIPoolableFactory::Get<MagicShieldItem>({ComAttribute->ID()});
    }
}

// Delete ends up here too, also after an earlier Remove, so each part is taken out of its field
// while it is given back and a second call finds nothing left. The base comes last, as it clears
// the render entity and switches the scene object off.
void EntityAttacker::Remove() {
    if (_magicShieldComp) _magicShieldComp->Dispose();
    _magicShieldComp = {};
    if (const auto effect = std::exchange(mAnimEffect, nullptr)) effect->Clear();
    RemoveShadow();
    for (const Ref<SceneObject>& mark : std::exchange(HitMarks, {}))
        EngineObject::Destroy(mark.get());
    EntityBattle::Remove();
}

void EntityAttacker::Hide() {
    // The base sets the hidden flag that RefreshMagicShield reads, so it must come first. The same
    // flag makes IsShadowWanted turn down a shadow that is still loading.
    EntityBattle::Hide();
    RemoveShadow();
    RefreshMagicShield();
}

void EntityAttacker::DestoryGameObject() {
    // The first model has to be back in View before the base lets go of it, and the other shape
    // has to return to the pool. The class name in front skips any override of RecoverShape.
    EntityAttacker::RecoverShape();
    EntityBattle::DestoryGameObject();
}

void EntityAttacker::DestroyMono() {
    if (ComBattlePoint) ComBattlePoint->Clear();
}

// The pointer belongs to the present model, so ask again after a change of shape.
Transform* EntityAttacker::TurnPoint() const {
    return ComBattlePoint && ComBattlePoint->TurnGo ? &ComBattlePoint->TurnGo->GetTransform() : nullptr;
}

// Unlike the base, which gives the model's local angles, this gives world angles. A model without
// a turning part gives (0, 0, 1), not the angles of the model.
Vec3 EntityAttacker::ViewEuler() const {
    const Transform* turn = View ? TurnPoint() : nullptr;
    return turn ? turn->Euler() : Vec3::Forward;
}

void EntityAttacker::StartAnimEffect() {
    mAnimEffect = ComAttribute->GetComp<ComRenderAnimEffect>();
    if (!mAnimEffect) return;
    // The callback holds a bare this, so the effect must not outlive the view; Remove clears it
    // for that reason. Place and angles are worked out at each call and thus follow the fighter.
    mAnimEffect->Start(*ComAttribute, GetSceneObject(), [this](int point) {
        return ComRenderAnimEffect::Place{Presentation::GetPoint(ComAttribute.get(), point), ViewEuler()};
    });
}

// Touches

void EntityAttacker::SetBoxInitSize() {
    AttributePlayer* fighter = AsKind<AttributePlayer>(ComAttribute);
    // Only an AttributePlayer brings its own box size; for other kinds the collider stays as it
    // was added.
    if (!fighter) return;
    boxCollier->size = fighter->GetColliderSize();
    colliderYOffSet = fighter->colliderYOffset();
    SetColliderToInitSize();
}

void EntityAttacker::SetColliderToInitSize() {
    InitBoxSize = boxCollier->size;
    // Half the height above the offset puts the lower edge exactly at the offset: a size of 2 with
    // an offset of 0.5 gives a centre at 1.5, so the box reaches from 0.5 to 2.5.
    boxCollier->center = {0, colliderYOffSet + boxCollier->size.y * 0.5f, 0};
}

void EntityAttacker::ShowBigCollider(bool big) {
    constexpr float kBig = 1.5f;
    // It grows from the initial size, not the present one, so repeated calls don't add up: a box 2
    // high becomes 3 high, and goes back to 2. The lower edge stays where it was.
    const Vec3 size = big ? InitBoxSize * kBig : InitBoxSize;
    // Heights within 0.1 of each other count as equal, which spares the collider a change when it
    // has the wanted size already.
    if (!boxCollier || std::abs(boxCollier->size.y - size.y) <= 0.1f) return;
    boxCollier->size = size;
    boxCollier->center = {0, colliderYOffSet + size.y * 0.5f, 0};
}

// Clips

void EntityAttacker::UpdateAnimation() {
    if (!ComAnimation || ComAttribute->Category == eEntityCategory::SimpleTower) return;
    // ChangeView sets this flag. With mState at Null the running state looks new, so its clip
    // starts on the new model.
    if (ComAttribute->IsClearAnimation()) {
        ComAnimation->Clear();
        ComAttribute->SetIsClearAnimation(false);
        mState = eAnimationState::Null;
    }
    bool isSpeedNew = ComAttribute->IsAttackSpeedChanged();
    if (const eAnimationState state = ComAttribute->AnimationState(); state != mState) {
        // The speed is set before the clip starts, so the clip doesn't begin at the speed of the
        // state before. That also settles a changed attack speed, hence the reset of isSpeedNew
        // below.
        UpdateAnimationSpeed();
        PlayStateClip(state);
        mState = state;
        isSpeedNew = false;
    }
    ComAnimation->CheckAnimationState();
    // Each update uses up one slow frame. A value of 3 goes to 2, 1 and 0, and on reaching 0 the
    // normal speed is worked out again.
    if (ComAnimation->SlowFrame > 0 && --ComAnimation->SlowFrame == 0) isSpeedNew = true;
    // Compares with the value of the last update, so it also notices a slow phase that was begun
    // or ended from outside in the meantime.
    if (std::exchange(ComAnimation->lastSlowFrame, ComAnimation->SlowFrame) != ComAnimation->SlowFrame)
        isSpeedNew = true;
    const int battleSpeed = BattleModel::GetBattleSpeed();
    if (std::exchange(ComAnimation->lastBattleSpeed, battleSpeed) != battleSpeed) isSpeedNew = true;
    if (isSpeedNew) UpdateAnimationSpeed();
}

void EntityAttacker::PlayStateClip(eAnimationState state) {
    using enum eAnimationState;
    switch (state) {
    case Move:
    case Idle:
    case Dead:
    case GotHurt:
    case Act:
        return ComAnimation->Play(ComAttribute->GetAnimNameWithState());
    case Attack:
    case ActiveSkill:
        // The skill component names the clip; without one the clip before goes on.
        if (ComAttribute->Skills) ComAnimation->PlaySkill(ComAttribute->Skills->AnimationName);
        return;
    case MoveWithUnsetSpeed:
        if (const auto* npc = AsKind<AttributeNpc>(ComAttribute)) ComAnimation->Play(npc->MoveAnimName());
        return;
    case Other:
        return ComAnimation->Play(ComAttribute->OtherAnimationName);
    case Falling:
        return ComAnimation->Play(ConstString::Fall);
    default: // the clip before goes on; a model that has just come has none
        // IsFinish turns true only after ResetPoolable has returned, so Idle can start here only
        // during the view's first update.
        if (!IsFinish) ComAnimation->Play(ConstString::Idle);
    }
}

void EntityAttacker::UpdateAnimationSpeed() {
    using enum eAnimationState;
    const eAnimationState state = ComAttribute->AnimationState();
    const auto battleSpeed = static_cast<float>(BattleModel::GetBattleSpeed());
    const bool isSlowed = ComAnimation->SlowFrame >= 1;
    if (state == Move) ComAnimation->SetSpeed(ComAttribute->AnimationSpeed());
    if (state == Act) ComAnimation->SetSpeed(ComAttribute->AnimationSpeed(), ConstString::Act);
    if (state == GotHurt)
        ComAnimation->SetGotHurtSpeed(isSlowed ? ComAnimation->SlowFrameRatio : battleSpeed);
    if (state == MoveWithUnsetSpeed && !isSlowed) {
        if (const auto* npc = AsKind<AttributeNpc>(ComAttribute))
            ComAnimation->SetSpeed(npc->MoveAnimSpeed(), npc->MoveAnimName());
    }
    const ComPVESkills* skills = ComAttribute->Skills.get();
    if (!skills || (state != Attack && state != ActiveSkill)) return;

    const std::string& clip = skills->AnimationName;
    // A configured time of 1.2 at battle speed 2 gives 0.6 seconds, and a render factor of 0.5
    // makes scaled 0.3. An active skill is then fitted to 0.6 and an attack to 0.3. A slow phase
    // goes before both.
    const float seconds = skills->CurrentConfigAnimTime / battleSpeed;
    const float scaled = skills->AnimationRenderFactor * seconds;
    const float before = ComAnimation->GetSpeed(clip);
    if (isSlowed) {
        ComAnimation->SetAttackSpeed(ComAnimation->SlowFrameRatio * scaled, clip);
    } else if (state == ActiveSkill) {
        ComAnimation->SetAttackPlayLength(seconds, clip);
    } else if (seconds > 0) {
        ComAnimation->SetAttackPlayLength(scaled, clip);
    } else {
        // Without a configured time there is no length to fit the clip to, so it simply runs at
        // battle speed.
        ComAnimation->SetSpeed(battleSpeed, clip);
    }
    const float speed = ComAnimation->GetSpeed(clip);
    // The attacker's effects listen for this and take over the speed. Comparing with the value
    // from before the change keeps updates that alter nothing from telling every listener.
    if (state == Attack && speed != before)
        RunView(ConstView::UpdateEffectSpeed, EffectSpeedInfo{ComAttribute->ID(), speed});
}

void EntityAttacker::UpdateAlterShape() {
    const bool isAlter = ComAttribute->IsInAlterShape();
    if (alterShapeObj) alterShapeObj->SetActive(isAlter);
    if (alterShapeHideObj) alterShapeHideObj->SetActive(!isAlter);
}

// Shadow

void EntityAttacker::InitShadow() {
    if (Device::quality <= 0 || _goShadow) return;
    ModelPoolMgr::Instance().Load(ConstString::ShadowPrefab, ResourceRefType::Effect,
                                  [view = Ref(this)](SceneObject* shadow, Resource*) {
                                      // By the time the shadow arrives the view may be gone,
                                      // removed or hidden, or an earlier request may have brought
                                      // one already. An unwanted shadow goes straight back to the
                                      // pool.
                                      if (view && view->IsShadowWanted()) {
                                          view->ResSetShadow(*shadow);
                                      } else {
                                          ModelPoolMgr::Instance().UnLoad(shadow);
                                      }
                                  });
}

// Bottom is required here because ResSetShadow reads its layer without a check of its own.
bool EntityAttacker::IsShadowWanted() const {
    return !_goShadow && !IsDelete && !IsHidden() && ComBattlePoint && ComBattlePoint->Bottom &&
           ComAttribute && !ComAttribute->IsDeleteFun();
}

void EntityAttacker::ResSetShadow(SceneObject& shadow) {
    _goShadow = &shadow;
    SceneRoot::Instance().AddTo(RootTag::Shadow, &shadow);
    shadow.GetTransform().SetLocalScale({1, 1, 1});
    // The shadow hangs below its own root and not below the model, so it doesn't get the model's
    // layer by itself.
    UtilGameObject::SetLayer(&shadow, ComBattlePoint->Bottom->layer, true);
    UpdateShadowPos();
}

void EntityAttacker::UpdateShadowPos() {
    // A shadow exists only if ComBattlePoint did when it arrived, so that needs no check. Bottom
    // does, since another shape may lack it.
    if (!_goShadow || !ComBattlePoint->Bottom) return;
    Vec3 place = ComBattlePoint->Bottom->GetTransform().Position();
    const eEntityCategory category = ComAttribute->Category;
    const bool isOnGround = category == eEntityCategory::Enemy || category == eEntityCategory::Box ||
                            category == eEntityCategory::Wanderer;
    // For these kinds the shadow stays at height 0 even when the model's lowest point rises; for
    // others it follows that point's height.
    if (isOnGround) place.y = 0;
    _goShadow->GetTransform().SetPosition(place);
}

void EntityAttacker::RemoveShadow() {
    const Ref<SceneObject> shadow = std::exchange(_goShadow, nullptr);
    if (!shadow) return;
    // Layer and scale go back to neutral before the pool gets the shadow, so the next user doesn't
    // inherit them.
    UtilGameObject::SetLayer(shadow.get(), ConstLayer::Default, true);
    shadow->GetTransform().SetLocalScale({1, 1, 1});
    ModelPoolMgr::Instance().UnLoad(shadow.get());
}

// Other shapes

void EntityAttacker::OnChangeShape(int resId) {
    if (!View) {
        // A later request replaces this one, and RecoverShape sets it back to 0, which stands for
        // none.
        mEarlyShape = resId;
        return;
    }
    const std::string id = std::to_string(resId);
    const bool isTower = ComAttribute->Category == eEntityCategory::Tower;
    mShape.Begin(
        View.get(), isTower ? UtilBattle::GetTowerPath(id) : UtilBattle::GetRolePath(id),
        [view = Ref(this)] { return view && !view->IsDelete; },
        [this](SceneObject& model) { ChangeView(model); }, [view = Ref(this)] { view->RecoverShape(); });
}

void EntityAttacker::ChangeView(SceneObject& model) {
    const Transform* before = TurnPoint();
    // The angle must be read first: View changes next, and Clear straightens the former model. It
    // is put on the new turning part after UpdateView, because TurnPoint looks there, so the
    // fighter keeps its aim through the change.
    const Vec3 turned = before ? before->LocalEuler() : Vec3{};
    View = &model;
    // Makes the next UpdateAnimation start the clip anew on this model; IsModify sees to it that
    // an update comes even if the fighter does nothing.
    ComAttribute->SetIsClearAnimation(true);
    ComAttribute->IsModify = true;
    mRenderEntity->GetComponent<RenderComLayer>()->UpdateView(model);
    model.SetActive(true);
    if (ComAnimation) ComAnimation->ResetAnimation(model);
    ComBattlePoint->Clear(); // the former model's next user finds it straight
    ComBattlePoint->UpdateView(model);
    if (Transform* turn = TurnPoint()) turn->SetLocalEuler(turned);
    RestoreShaderComp();
}

// Both models are taken out of mShape first, so a repeated call finds nothing to do.
void EntityAttacker::RecoverShape() {
    mEarlyShape = 0;
    const Ref<SceneObject> first = std::exchange(mShape.own, nullptr);
    const Ref<SceneObject> other = std::exchange(mShape.other, nullptr);
    if (first) {
        // The first model takes over the local position of the other one, so the fighter doesn't
        // jump when they swap.
        if (other) first->GetTransform().SetLocalPosition(other->GetTransform().LocalPosition());
        first->SetActive(true);
        // This has to precede the UnLoad below, as ChangeView still reads the turning angle of the
        // other model and straightens it.
        ChangeView(*first);
    }
    if (!other) return;
    other->GetTransform().SetLocalScale(Vec3::One);
    ModelPoolMgr::Instance().UnLoad(other.get());
}

AttributeEntity* UtilBattle::GetFirstHitEntity(const Vec2& screen) {
    for (const BoxCollider::Hit& hit : GetHits(screen)) {
        // The box sits on the same scene object as the view, so GetComponent finds it there.
        // Colliders that belong to anything else are passed over and the next hit is tried.
        const auto* view = hit.collider->GetComponent<EntityAttacker>();
        if (view && view->ComAttribute) return view->ComAttribute.get();
    }
    return nullptr;
}

} // namespace Orvan
