/*
 * Shows towers from their entrance to their removal. The base class turns the model towards the
 * target each frame, and the player's tower adds its animation, range, tips and the item for its
 * active skill. While ShowingUp is set, EntityTower holds back its frame update, position,
 * animation and first facing, which leaves the model to the entrance. The items on screen are
 * fetched when they are needed and disposed of in Remove, and the range display shares its data
 * object with the tower.
 */
#include "battle/view/pve/EntityTower.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/views/RangeDisplayData.h"
#include "battle/shared/Const.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "battle/view/models/RenderComAnimate.h"
#include "battle/view/scenes/CommonCutSceneController.h"
#include "core/modules/EventKeys.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"
#include "engine/scene/Collider.h"

namespace Orvan {

ORVAN_DEFINE_AS(EntityTowerBase, "Orvan.Render.EntityTowerBase")
ORVAN_DEFINE_AS(EntityTower, "Orvan.Render.EntityTower")
ORVAN_DEFINE_AS(EntitySimpleTower, "Orvan.Render.EntitySimpleTower")
ORVAN_DEFINE_AS(EntitySummonTower, "Orvan.Render.EntitySummonTower")
ORVAN_DEFINE_AS(EntityEmptyTower, "Orvan.Render.EntityEmptyTower")

namespace {

// How a tower enters the field.
enum ShowUpKind { FromAbove = 1, FromBelow = 2, InCutScene = 4 };

constexpr Vec3 kOutOfSight{999, 999, 999};

} // namespace

void EntityTowerBase::ResetPoolable(const Value& entity) {
    InitPosAndDir(); // first: it turns from there
    EntityAttacker::ResetPoolable(entity);
}

void EntityTowerBase::InitPosAndDir() {
    GetTransform().SetLocalEuler({0, AttributeTower::ForwardAngle, 0});
}

void EntityTowerBase::OnFrame() {
    EntityAttacker::OnFrame();
    UpdateAngle();
}

void EntityTowerBase::UpdateAngle() {
    AttributeTower* tower = Attr();
    Transform* turn = tower ? TurnPoint() : nullptr;
    if (!turn || BattleProxy::Instance().IsPause()) return;
    // As the tower itself, but from where it is seen to look: a cut-scene or an aimed skill turns its model.
    const float from = turn->LocalEuler().y;
    turn->SetLocalEuler({}); // without a target it looks where its model does
    Vec3 way = tower->PosDst() - tower->PosCurrent();
    // Without the height the tower turns only about its upright axis. A target straight above or
    // below leaves no direction at all, and the facing of the model then stands.
    way.y = 0;
    if (way != Vec3::Zero) turn->SetRotation(Quaternion::LookRotation(way, Vec3::Up));
    const float to = turn->LocalEuler().y;
    const float angle = AttributeTower::TurnOn(from, to);
    turn->SetLocalEuler({0, angle, 0});
    // Until the turn is complete the entity is marked as modified, so the turning goes on even
    // when nothing else about the tower changes.
    if (angle != to) tower->IsModify = true;
}

// The player's towers

void EntityTower::InitView() {
    EntityTowerBase::InitView();
    // The component is used without a test, so it has to exist once the base InitView has run.
    mRenderEntity->GetComponent<RenderComLayer>()->InitLayer(ConstLayer::Attacker);
}

void EntityTower::InitAnim() {
    if (!UtilGameObject::FindChild(View.get(), ConstString::TurnName))
        Logger::LogWarningOnce(ComAttribute->ViewAssetPath +
                               " has no part turn, so this tower follows no target");
    auto* animation = mRenderEntity->AddComponent<RenderComAnimateRole>(*View);
    animation->id = ComAttribute->ID();
    ComAnimation = animation;
    // The length can be asked for only after the animation component is made, so the tower gets it
    // here and not earlier.
    Attr()->SetActAnimFrameLength(animation->GetLength(ConstString::Act));
}

void EntityTower::ResetPoolable(const Value& entity) {
    constexpr Vec3 kAbove{0, 7, 0}, kBelow{0, -5, 0};
    EntityTowerBase::ResetPoolable(entity);
    AttributeTower& tower = *Attr();
    // Each reset brings a new object, so no range of an earlier use is left in it. Without a
    // normal skill RefreshRangeData leaves it unfilled.
    tower.RangeData = std::make_shared<RangeDisplayData>(); // its normal skill may still come
    tower.RangeData->OwnerId = tower.ID();
    RefreshRangeData();
    // The next update puts it into its place.
    if (tower.ShowUp == FromAbove) GetTransform().SetPosition(tower.PosCurrent() + kAbove);
    if (tower.ShowUp == FromBelow) GetTransform().SetPosition(tower.PosCurrent() + kBelow);
    InitShadow();
    InitActiveSkillInfo();
    // This test has to stand before the next use of tower, whose object may be gone by then.
    if (!ComAttribute) return; // a script has heard of its skill, and cleared the battle
    if (tower.ShowUp != InCutScene) return;
    GetTransform().SetPosition(kOutOfSight);
    CommonCutSceneController::InitCutScene1(*this);
}

void EntityTower::OnRenderInit() {
    const AttributeTower& tower = *Attr();
    // Once the entrance is running this must not happen, or the tower would be thrown out of it.
    if (!tower.ShowingUp && tower.ShowUp == InCutScene) GetTransform().SetPosition(kOutOfSight);
}

void EntityTower::OnFrame() {
    if (Attr()->ShowingUp) return;
    EntityTowerBase::OnFrame();
    UpdateTips();
}

void EntityTower::UpdateTips() {
    AttributeTower& tower = *Attr();
    // Each of the three items is fetched only while its reference is empty, so a condition that
    // holds for many frames brings one item and not one per frame.
    if (!towerFreezeTip && tower.FrozenClickCount() > 0 && tower.IsFrozenCanClick())
        towerFreezeTip = UIPoolableFactory::Get<TowerFreezeTip>({tower.ID()});
    if (towerFreezeTip) towerFreezeTip->RefreshView();
    if (!buffLevelInfo && tower.KillEnemyBuffLevel > 0)
        buffLevelInfo = UIPoolableFactory::Get<BuffLevelInfoUI>({&tower});
    if (!mLightningLink && tower.linkTarget) mLightningLink = UIPoolableFactory::Get<LightningLink>({&tower});
}

void EntityTower::InitPosAndDir() {
    if (!Attr()->ShowingUp) EntityTowerBase::InitPosAndDir();
}

void EntityTower::UpdateAnimation() {
    if (!Attr()->ShowingUp) EntityTowerBase::UpdateAnimation();
}

void EntityTower::UpdatePos() {
    if (!Attr()->ShowingUp) EntityTowerBase::UpdatePos();
}

void EntityTower::Remove() {
    const auto end = [](auto& item) {
        if (item) item->Dispose();
    };
    end(RangeComp);
    end(activeSkillInfo);
    end(towerFreezeTip);
    end(buffLevelInfo);
    end(mLightningLink);
    EntityTowerBase::Remove();
    // ComAttribute is used after the base Remove, so that one must leave it set.
    ComAttribute->RemoveTrigger<TriggerChangeShape>();
    ComAttribute->RemoveTrigger<TriggerShapeChangeBack>();
    ComAttribute->ForceClearBuffEffect();
}

void EntityTower::BackToIdleAnimation() {
    if (ComAnimation) ComAttribute->SetAnimation(eAnimationState::Idle);
    // Looks at the active skill again too, so a tower that has got one since then receives its
    // item now.
    InitActiveSkillInfo();
}

void EntityTower::SetActAnimation() {
    if (ComAnimation) ComAttribute->SetAnimation(eAnimationState::Act);
}

void EntityTower::ShowActiveSkill(bool isShown) {
    if (activeSkillInfo) activeSkillInfo->SetActive(isShown);
}

void EntityTower::InitActiveSkillInfo() {
    const AttributeTower& tower = *Attr();
    if (!activeSkillInfo && tower.IsHasActiveSkill() && !tower.IsDeleteFun() &&
        !BattleProxy::Instance().IsGuaji())
        activeSkillInfo = UIPoolableFactory::Get<ActiveSkillInfo>({tower.ID()}, tower.SkillUIPrefab);
    // Sent on each call, also when there is no item. What listens may change this view, so
    // activeSkillInfo is tested again after it.
    Facade::Channel(NotifyCtrl).DispatchCSAndLua(ConstCtrl::BattleActiveSkillRefresh, ComAttribute.get());
    if (activeSkillInfo) activeSkillInfo->RefreshView();
}

// The range

void EntityTower::InitNotifycations() {
    // The flag keeps adding and removing in pairs: a second call adds no second listener, and
    // RemoveNotifycations does nothing when none was added.
    if (std::exchange(mIsListening, true)) return;
    Facade::AddViewListener<AttributeTower*>(ConstView::ShowTowerRange,
                                             {this, &EntityTower::NotifyShowTowerRange});
    Facade::AddViewListener<>(ConstView::RefreshTowerRange, {this, &EntityTower::RefreshRangeComp});
}

void EntityTower::RemoveNotifycations() {
    if (!std::exchange(mIsListening, false)) return;
    Facade::RemoveViewListener<AttributeTower*>(ConstView::ShowTowerRange,
                                                {this, &EntityTower::NotifyShowTowerRange});
    Facade::RemoveViewListener<>(ConstView::RefreshTowerRange, {this, &EntityTower::RefreshRangeComp});
}

// Each listening tower hears of the one to be shown. That one opens or refreshes its range if it
// has a normal skill, and the others close theirs, so a null closes the range on all that listen.
void EntityTower::NotifyShowTowerRange(std::int32_t, AttributeTower* shown) {
    const AttributeTower* tower = Attr();
    if (!tower || shown != tower || !tower->NormalSkill()) {
        if (RangeComp) RangeComp->Dispose(); // also one that is still loading
    } else if (RangeComp) {
        RangeComp->Set(tower->RangeData);
    } else {
        RangeComp = UIPoolableFactory::Get<RangeDisplayComp>(tower->RangeData);
    }
}

// Works only on a range that is open: it writes the new radii into the shared data and hands them
// over again. The colour stays as it is.
void EntityTower::RefreshRangeComp(std::int32_t) {
    const AttributeTower& tower = *Attr();
    const PVESkill* skill = tower.NormalSkill();
    if (!RangeComp || !skill) return;
    tower.RangeData->Range = skill->AttackRange();
    tower.RangeData->RingRadius = skill->AttackRing();
    RangeComp->Set(tower.RangeData);
}

// Fills only the data and sets the colour back to white, without telling an open display. DoTouch
// calls it just before ShowRange, so the range opens with the present values.
void EntityTower::RefreshRangeData() {
    AttributeTower& tower = *Attr();
    const PVESkill* skill = tower.NormalSkill();
    if (!skill || !tower.RangeData) return;
    tower.RangeData->Range = skill->AttackRange();
    tower.RangeData->RingRadius = skill->AttackRing();
    tower.RangeData->Col = Color::White;
}

void EntityTower::DoTouch() {
    constexpr int kThawFx = 50024;
    AttributeTower& tower = *Attr();
    const int taps = tower.FrozenClickCount();
    // A frozen tower takes a touch as a tap against the ice and shows no range. From a count of 2,
    // two accepted taps lead to 0, and the third touch shows the range. A tap while
    // IsFrozenCanClick is false has no effect.
    if (taps <= 0) {
        RefreshRangeData();
        BattleController::Instance().ShowRange(&tower);
    } else if (tower.IsFrozenCanClick()) {
        tower.SetFrozenClickCount(taps - 1);
        tower.SetLastClickFrozeTime(EngineTime::RealTime());
        UtilEffect::CreateEffectForAttr(kThawFx, &tower);
    }
}

// Towers without clips

void EntitySimpleTower::OnObjectEnabled() {
    // Shadow and skill item are switched along with the object, and either of them may be absent.
    if (_goShadow) _goShadow->SetActive(true);
    if (activeSkillInfo) activeSkillInfo->GetSceneObject().SetActive(true);
}

void EntitySimpleTower::OnObjectDisabled() {
    if (_goShadow) _goShadow->SetActive(false);
    if (activeSkillInfo) activeSkillInfo->GetSceneObject().SetActive(false);
}

// Summoned towers

void EntitySummonTower::InitAnim() {
    // Unlike EntityTower, this uses RenderComAnimation and hands the tower no length for its Act
    // clip.
    ComAnimation = mRenderEntity->AddComponent<RenderComAnimation>(*View);
    ComAnimation->id = ComAttribute->ID();
}

// Places for towers

void EntityEmptyTower::InitView() {
    EntityBattle::InitView();
    // A box that is already there is used again. With a size of 3 and its centre at 1.5 it reaches
    // from 0 to 3 in height, so it stands on the place and not half below it.
    boxCollier = UtilGameObject::AddComponetIfNone<BoxCollider>(&GetSceneObject());
    boxCollier->size = {3, 3, 3};
    boxCollier->center = {0, 1.5f, 0};
}

// Before InitView has made the box, no ray hits.
bool EntityEmptyTower::IsRayHitCollider(const Ray& ray) const {
    return boxCollier && IsHit(*boxCollier, ray);
}

} // namespace Orvan
