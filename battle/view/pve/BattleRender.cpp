/*
 * Connects the battle's logic with what is seen of it. AddEntity takes a view from the pool and
 * files it in mAllRender under the entity's ID; later orders look it up there and do nothing if it
 * is absent or of an unsuitable class. SafeDeleteEntity removes one view and Clear removes them
 * all. The rest shows effects through ModelPoolMgr, whose callbacks check again what they
 * captured, and passes displays on to their managers.
 */
#include "battle/view/pve/BattleRender.h"

#include "battle/hud/bars/HpMgr.h"
#include "battle/hud/cast/ActiveSkillMgr.h"
#include "battle/hud/cast/AttackerTouchMgr.h"
#include "battle/hud/cast/CastAreaMgr.h"
#include "battle/hud/cast/CastRangeMgr.h"
#include "battle/hud/cast/HeroSkillCastMgr.h"
#include "battle/hud/cast/PVESkillDescView.h"
#include "battle/hud/framework/UIPoolableFactory.h"
#include "battle/hud/lines/CountDowns.h"
#include "battle/hud/lines/MagicShieldItem.h"
#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/hud/texts/SkillDamageTracker.h"
#include "battle/pve/BattleProxy.h"
#include "battle/shared/UtilBattle.h"
#include "battle/view/effects/FlyEffect.h"
#include "battle/view/effects/LoserAnimMgr.h"
#include "battle/view/models/RenderComAnimate.h"
#include "battle/view/pve/EntityEffects.h"
#include "battle/view/pve/EntityEndPoint.h"
#include "battle/view/pve/EntityPlayer.h"
#include "battle/view/scenes/CommonCutSceneController.h"
#include "core/SceneRoot.h"
#include "core/log/Guard.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "io/assets/DelayDestroyObject.h"
#include "platform/audio/AudioMgr.h"

namespace Orvan {

namespace {

// Each instance has the same signature whatever its view class, so TakerOf can return any of them
// as a plain function pointer.
template <class T> EntityBattle* Take(GOMonoPool& pool, const std::string& name, AttributeEntity& entity) {
    return pool.GetObject<T>(name, &entity);
}

using Taker = EntityBattle* (*)(GOMonoPool&, const std::string&, AttributeEntity&);

Taker TakerOf(const AttributeEntity& entity) {
    using enum eEntityCategory;
    // A category without a case of its own gets an EntityPlayer. A new category that needs another
    // view class must be added here, or Find for that class will return null.
    switch (entity.Category) {
    case Tower:
        return Take<EntityTower>;
    case Bullet:
    case BulletAOE:
    case BulletBounce:
        return Take<EntityBullet>;
    case Effect:
    case Obstacle:
    case Gate:
        return Take<EntityEffect>;
    case Affect:
        return Take<EntityAffect>;
    case SummonAlly:
        return Take<EntitySummonTower>;
    case EndPoint:
        return Take<EntityEndPoint>;
    case Npc:
        return Take<EntityNpc>;
    case Box:
    case StaticMonster:
        return Take<EntityBox>;
    case EmptyTower:
        return Take<EntityEmptyTower>;
    case SimpleTower: // scripts may put others there, too, such as a monster
        return entity.Is(EntityKind::Tower) ? Take<EntitySimpleTower> : Take<EntityPlayer>;
    default:
        return Take<EntityPlayer>;
    }
}

// An effect of its own: it ends after so many seconds.
void EndAfter(SceneObject& effect, Resource* resource, float seconds) {
    effect.AddComponent<DelayDestroyObject>()->InitRef(resource, seconds);
}

} // namespace

BattleRender& BattleRender::Instance() {
    static auto* render = new BattleRender; // outlives all objects
    return *render;
}

// The views

EntityBattle* BattleRender::SafeGetEntityBy(int id) const {
    const Ref<EntityBattle>* view = mAllRender.Find(id);
    // Null stands both for an unknown ID and for an entry whose reference is empty, so callers
    // need one check.
    return view ? view->get() : nullptr;
}

EntityBattle* BattleRender::GetEntityBy(int id) const {
    // For callers that expect a view to exist: a missing one is logged, but null is still returned
    // and has to be handled.
    EntityBattle* view = SafeGetEntityBy(id);
    if (!view) Logger::LogError(fmt::format("error entity is null {}", id));
    return view;
}

EntityBattle* BattleRender::GetEntityBy(const AttributeEntity& entity) const {
    EntityBattle* view = SafeGetEntityBy(entity.ID());
    if (!view) Logger::LogError(fmt::format("error entity is null {} {}", entity.ID(), entity.ToText()));
    return view;
}

template <class T> T* BattleRender::Find(const AttributeEntity& entity) const {
    EntityBattle* view = SafeGetEntityBy(entity.ID());
    // A view of another class also gives null. That is why orders meant for one kind of view can
    // be called for any entity and simply have no effect on the others.
    return view ? As<T>(view) : nullptr;
}

void BattleRender::AddEntity(AttributeEntity& entity) {
    if (ContainKey(entity.ID())) { // the first one keeps its view, the second gets none
        Logger::LogError(fmt::format("render id is error {}", entity.ID()));
        // The entity is still told that its rendering is set up, although it has no view.
        return entity.OnRenderInit();
    }
    const std::string path = entity.ObjectPoolPath();
    // Made before the view is taken, because that step can run scripts that end the entity;
    // afterwards the reference tells whether it is still there.
    const Ref<AttributeEntity> added(&entity);
    EntityBattle* view = TakerOf(entity)(pool, path, entity);
    if (!added) return view->Delete(); // the scripts hear of a tower's skill, and may have cleared the battle
    view->ViewCachePath = path;
    SceneObject& object = view->GetSceneObject();
    object.name = std::to_string(entity.ID());
    object.SetActive(true);
    view->SetRoot();
    // Filed before the two OnRenderInit calls, so that whatever they trigger can already find the
    // view by its ID. The view is set up before the entity is told.
    mAllRender.Set(entity.ID(), view);
    view->OnRenderInit();
    entity.OnRenderInit();
}

void BattleRender::SafeDeleteEntity(AttributeEntity& entity) {
    const Ref<EntityBattle> view = SafeGetEntityBy(entity.ID());
    // IDs alone are not enough. If A has the view for ID 7 and B with the same ID was refused one,
    // deleting B finds A's view here and must leave it alone.
    if (!view || view->ComAttribute != &entity) return;
    // Taken out of the map first, so that a lookup made during Delete no longer finds it; the
    // local reference still holds the view.
    mAllRender.Remove(entity.ID());
    view->Delete();
}

void BattleRender::Clear() {
    // The map is emptied before the first Delete. Calls that come back here meanwhile find no
    // views and cannot change the container this loop runs over.
    for (const auto& [id, view] : std::exchange(mAllRender, {}))
        if (view) view->Delete();
    pool.Clear();
}

void BattleRender::OnFrame(AttributeEntity& entity) {
    // The lookup that does not log is used, as an entity refused by AddEntity has no view and
    // would otherwise report an error every frame.
    if (EntityBattle* view = SafeGetEntityBy(entity.ID())) RunGuarded([view] { view->OnFrame(); });
}

void BattleRender::EndFrame() {
    DamageTextMgr::Instance().UpdateLogic();
}

// Places

Transform* BattleRender::GetPointTransform(int point, const AttributeEntity& entity) const {
    // NewWeapon is refused here although RenderCompBattlePoint::Get knows it, so GetPoint falls
    // back to the entity's own position for it.
    if (point == eHangingPoint::Null || point == eHangingPoint::NewWeapon) return nullptr;
    // These return before GetEntityBy, which would log an error if their view is missing.
    if (entity.Is(EntityKind::Affect) || entity.IsDeleteFun()) return nullptr;
    const auto* view = As<EntityAttacker>(GetEntityBy(entity));
    const SceneObject* place = view && view->ComBattlePoint ? view->ComBattlePoint->Get(point) : nullptr;
    return place ? &place->GetTransform() : nullptr;
}

Vec3 BattleRender::GetPoint(eHangingPoint::Key point, const AttributeEntity& entity) const {
    const Transform* place = GetPointTransform(point, entity);
    // Without a usable point the logical position serves, so callers always get a place.
    return place ? place->Position() : entity.PosCurrent();
}

float BattleRender::GetEulerAngle(eHangingPoint::Key point, const AttributeEntity& entity) const {
    const Transform* place = GetPointTransform(point, entity);
    // Only the turn about the vertical axis is returned, and 0 if there is no such point.
    return place ? place->Euler().y : 0;
}

Vec3 BattleRender::ViewEuler(const AttributeEntity& entity) const {
    const EntityBattle* view = SafeGetEntityBy(entity.ID());
    return view ? view->ViewEuler() : Vec3();
}

std::optional<Vec3> BattleRender::FaceDst(const AttributeEntity& entity) const {
    const EntityBattle* view = SafeGetEntityBy(entity.ID());
    // Empty both when there is no view and when the view has no change of rotation, so the caller
    // can tell this from a real direction.
    return view && view->HasRotateChange ? std::optional(view->FaceDst) : std::nullopt;
}

void BattleRender::SycnDir(Transform& transform, const AttributeEntity& entity) const {
    // Without a view the transform keeps the rotation it has.
    if (const EntityBattle* view = SafeGetEntityBy(entity.ID())) transform.SetLocalEuler(view->ViewEuler());
}

// Orders to one view

void BattleRender::Play(AttributeEntity& entity, const std::string& clip) {
    const auto* view = SafeGetEntityBy(entity.ID());
    if (view && view->ComAnimation) view->ComAnimation->Play(clip);
}

void BattleRender::SetSlowFrame(AttributeEntity& entity, int frames, float ratio) {
    const auto* view = SafeGetEntityBy(entity.ID());
    if (!view || !view->ComAnimation) return;
    view->ComAnimation->SetSlowFrame(frames, ratio);
    // Reached only when an animation was really slowed; the returns above leave the entity
    // unmarked.
    entity.IsModify = true;
}

void BattleRender::ForceLookAt(AttributeEntity& entity, const Vec3& target) {
    if (EntityBattle* view = SafeGetEntityBy(entity.ID())) view->ForceLookAt(target);
    const auto* fighter = Find<EntityAttacker>(entity);
    if (fighter && fighter->ComBattlePoint)
        fighter->ComBattlePoint->Clear(); // the part that turns looks there
}

void BattleRender::ForceUpdateAnimation(AttributeEntity& entity) {
    if (auto* view = Find<EntityAttacker>(entity)) view->ForceUpdateAnimation();
}

void BattleRender::ForceUpdateRotaion(AttributeEntity& entity) {
    if (auto* view = Find<EntityPlayer>(entity)) view->ForceUpdateRotaion();
}

void BattleRender::SetSelected(AttributeEntity& entity, bool selected) {
    EntityBattle* view = SafeGetEntityBy(entity.ID());
    if (!view) return;
    if (selected) {
        view->OnActiveSkillSelectMe(); // first: its bar goes along
        view->SetLayer(ConstLayer::FxLayer);
    } else {
        // The reverse of selecting: the layer goes back first, then the view is told.
        view->RestoreLayer();
        view->OnActiveSkillDeSelectMe();
    }
}

void BattleRender::OnChangeShape(AttributeEntity& entity, int resId) {
    if (auto* view = Find<EntityAttacker>(entity)) view->OnChangeShape(resId);
}

void BattleRender::RecoverShape(AttributeEntity& entity) {
    if (auto* view = Find<EntityAttacker>(entity)) view->RecoverShape();
}

void BattleRender::ChangeState(AttributeEntity& entity) {
    if (auto* view = Find<EntityPlayer>(entity)) view->ChangeState();
}

void BattleRender::SetTweenActive(AttributeEntity& entity, bool active) {
    if (auto* view = Find<EntityBullet>(entity)) view->SetTweenActive(active);
}

void BattleRender::SetAnimatorsActive(AttributeEntity& entity, bool active) {
    if (auto* view = Find<EntityBullet>(entity)) view->SetAnimatorsActive(active);
}

void BattleRender::UpdateShadow(AttributeEntity& entity) {
    if (auto* view = Find<EntityPlayer>(entity)) view->UpdateShadow();
}

void BattleRender::HideView(AttributeEntity& entity) {
    if (EntityBattle* view = SafeGetEntityBy(entity.ID())) view->Hide();
}

void BattleRender::Detach(AttributeEntity& entity) {
    // Only the parent is dropped. The view stays in mAllRender, so later orders and
    // SafeDeleteEntity still reach it.
    if (EntityBattle* view = SafeGetEntityBy(entity.ID())) view->GetTransform().SetParent(nullptr);
}

void BattleRender::ShowColor(const AttributeEntity& entity, const ShaderData* flash) const {
    const EntityBattle* view = GetEntityBy(entity);
    if (!view || !view->ComAlterColor) return;
    // With a null flash nothing new is stored, and Play repeats the one that the last
    // ForceSetShader left.
    if (flash) view->ComAlterColor->ForceSetShader(*flash);
    view->ComAlterColor->Play();
}

void BattleRender::SetColorAutoRestore(AttributeEntity& entity) {
    if (entity.ColorData) ShowColor(entity, entity.ColorData.get());
}

void BattleRender::ForceSetColor(AttributeBase& entity) {
    const auto* shown = AsKind<AttributeEntity>(&entity); // none of a hero fight
    // Of several forced colours the one added last is shown.
    if (shown) ShowColor(*shown, entity.ColorForce().empty() ? nullptr : entity.ColorForce().back().get());
}

void BattleRender::SetEndPointHp(AttributeEntity& entity, int hp) {
    if (auto* view = As<EntityEndPoint>(GetEntityBy(entity))) view->SetCurHp(hp);
}

void BattleRender::SetShowEndPoint(AttributeEntity& entity, bool show) {
    constexpr Vec3 kOutOfSight{999, 999, 0};
    // The view is moved away, not deactivated, and comes back to the entity's current position.
    if (EntityBattle* view = GetEntityBy(entity))
        view->GetTransform().SetLocalPosition(show ? entity.PosCurrent() : kOutOfSight);
}

// Effects

void BattleRender::ShowHitMark(AttributeEntity& target, AttributeEntity& bullet, int markId) {
    const auto* row = Config::ConfigMgr::GetHitMark().GetItem(markId);
    const EntityBattle* source = SafeGetEntityBy(bullet.ID());
    // Needs the row, the bullet's view and a point on the target. If one is missing there is no
    // mark, so row and source can be used freely below.
    Transform* parent = row && source ? GetPointTransform(row->stayPoint, target) : nullptr;
    if (!parent) return;
    // The bullet may be gone by the time the mark arrives, so its angle is read now and captured
    // as a value. The target's view and the point are captured as references and checked on
    // arrival.
    const auto arrived = [view = Ref(Find<EntityAttacker>(target)), parent = Ref(parent),
                          turn = source->ViewEuler(),
                          seconds = row->stayTime](SceneObject* mark, Resource* resource) {
        if (!view || view->IsDelete || !parent) return ModelPoolMgr::Instance().UnLoad(mark);
        // Marks that have ended leave empty references behind; dropping them here keeps the list
        // from growing over a long battle.
        std::erase_if(view->HitMarks, [](const Ref<SceneObject>& old) { return !old; });
        view->HitMarks.emplace_back(mark);
        UtilGameObject::AddChild(&parent->GetSceneObject(), mark);
        // Set after the mark has its new parent, because the position is relative to it: zero puts
        // the mark right on the point.
        mark->GetTransform().SetLocalPosition({});
        mark->GetTransform().SetEuler(turn);
        EndAfter(*mark, resource, seconds);
    };
    ModelPoolMgr::Instance().LoadWithInitPos(fmt::format("Battle/Bullet/{}.prefab", row->effectRes),
                                             parent->Position(), ResourceRefType::Effect, arrived, nullptr);
}

void BattleRender::ShowFxByResId(int resId, float seconds, const Vec3& place) {
    const auto arrived = [=](SceneObject* effect, Resource* resource) {
        EndAfter(*effect, resource, seconds);
    };
    ModelPoolMgr::Instance().LoadWithInitPos(UtilBattle::GetEffectPathByResId(resId), place,
                                             ResourceRefType::Effect, arrived, nullptr);
}

void BattleRender::AddEffectPool(const std::string& path, int count) {
    constexpr int kMost = 1000;
    // Fills the pool ahead of use by loading objects and handing them straight back. The count is
    // capped at 1000, and zero or less loads nothing.
    for (int i = 0; i < std::min(count, kMost); ++i)
        ModelPoolMgr::Instance().Load(path, ResourceRefType::Effect, ModelPoolMgr::JustUnload);
}

void BattleRender::RefreshFireEffect() {
    BattleDatas& datas = BattleProxy::Instance().Datas;
    if (datas.FireId == -1) {
        if (!mSetFireObj) return;
        // The mark is taken off the view it was attached to and kept hidden, so the next fire
        // target can use it without another load.
        SceneRoot::Instance().AddTo(RootTag::Entity, mSetFireObj.get());
        mSetFireObj->SetActive(false);
        return;
    }
    if (!mSetFireObj) {
        // Nothing about the target is captured. OnFireEffect calls this method again, which reads
        // FireId anew, so a change made during the load is respected.
        ModelPoolMgr::Instance().Load(UtilBattle::GetBattleEffectPath("800029"), ResourceRefType::Effect,
                                      [this](SceneObject* mark, Resource*) { OnFireEffect(*mark); });
        return;
    }
    const AttributeEntity* entity = datas.GetFireEntity();
    auto* view = entity ? As<EntityPlayer>(GetEntityBy(*entity)) : nullptr;
    if (view) view->AttachFireEffec(*mSetFireObj);
    // Hidden when the fire entity is gone or its view is not an EntityPlayer, so the mark does not
    // stay visible at an old place.
    mSetFireObj->SetActive(view != nullptr);
}

void BattleRender::OnFireEffect(SceneObject& mark) {
    // Two refreshes before the first mark arrives start two loads; the second mark to arrive goes
    // back to the pool.
    if (mSetFireObj) {
        ModelPoolMgr::Instance().UnLoad(&mark);
    } else {
        mSetFireObj = &mark;
    }
    // This cannot load again, since mSetFireObj is set by now.
    RefreshFireEffect();
}

void BattleRender::PlayAudio(int id) {
    // An ID of 0 means that there is no sound to play.
    if (id != 0) AudioMgr::Instance().PlayAudio(id);
}

// Displays

void BattleRender::ShowDamage(const Vec3& place, int value, int type) {
    DamageTextMgr::Instance().ShowDamage(place, value, static_cast<eDamageTextType>(type));
}

void BattleRender::AddSkillDamage(AttributeEntity& caster, int skillId, int damage, const Vec3& place) {
    // The tracker is created with the caster's first damage, so only entities that deal skill
    // damage carry one.
    caster.CheckAndAddComp<SkillDamageTracker>()->AddSkillDamage(skillId, damage, place);
}

void BattleRender::ShowSkillSum(AttributeEntity& caster, int skillId, bool pause) {
    // Looked up without creating it: a caster with no tracker has no sum to show.
    if (auto* sums = caster.GetComp<SkillDamageTracker>()) sums->CheckShowDamage(skillId, pause);
}

// The battle's beginning and end

void BattleRender::Init() {
    ActiveSkillMgr::Instance().Init();
    GateTransferMgr::Instance().Init();
    MagicShieldMgr::Instance().Init();
    HeroSkillCastMgr::Instance().Init();
    AttackerTouchMgr::Instance().Init();
    CastRangeMgr::Instance().Init();
    PVESkillDescView::Instance().Init();
    CastAreaMgr::Instance().Init();
}

void BattleRender::EndBattle() {
    // Ends only the range selection, the health bars and the damage sums; the remaining displays
    // stay until ClearDisplays.
    CastRangeMgr::Instance().OnClickCancelRect();
    HpMgr::Instance().Clear();
    SkillDamageTracker::Clear();
}

void BattleRender::ClearDisplays() {
    // Covers displays only. The entity views and their pool are released by Clear, so a full
    // teardown needs both.
    ActiveSkillMgr::Instance().Clear();
    AttackerTouchMgr::Instance().Clear();
    CastRangeMgr::Instance().Clear();
    HeroSkillCastMgr::Instance().Clear();
    CommonCutSceneController::Clear();
    GateTransferMgr::Instance().Clear();
    // Qualified for the same reason as in the method FlyEffect, whose name hides the class here.
    Orvan::FlyEffect::Instance().Clear();
    LoserAnimMgr::Instance().Stop();
    UIPoolableFactory::Clear();
    DamageTextMgr::Instance().Clear();
}

} // namespace Orvan
