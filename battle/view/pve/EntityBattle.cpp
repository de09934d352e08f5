/*
 * Loads the model of an entity and keeps a scene object in step with that entity. InitPoolable
 * starts the loading; OnModel takes the arriving model through InitView and ResetPoolable, and
 * from then on OnFrame copies rotation and position. Remove switches the view off but keeps the
 * model, DestoryGameObject gives the model back, and Delete also destroys the scene object.
 * Derived views hook in through the virtual steps, so the order of these steps is what they rely
 * on. View stays null until the model arrives, and calls may come before that.
 */
#include "battle/view/pve/EntityBattle.h"

#include "battle/hud/texts/TipTexts.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/UtilBattle.h"
#include "battle/view/models/RenderComAnimate.h"
#include "core/SceneRoot.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "platform/GameSettings.h"

namespace Orvan {

ORVAN_DEFINE_AS(EntityBattle, "Orvan.Render.EntityBattle")

void EntityBattle::InitPoolable(const Value& entity) {
    ComAttribute = entity.AsObject<AttributeEntity>();
    mPosInit = ComAttribute->PosCurrent();
    _comLoader = std::make_shared<ComModelResLoader>(ShaderType());
    // The answer may come after the view has ended; the Ref held by the callback lets it check for
    // that.
    _comLoader->Callback = [view = Ref(this)](SceneObject& model) {
        if (view) view->OnModel(model);
    };
    _comLoader->SetCheckDirty([view = Ref(this)] { return view && !view->IsDelete; });
    const std::string path = ComAttribute->FormatViewAssetPath();
    if (const auto* tower = AsKind<AttributeTower>(ComAttribute)) {
        _comLoader->BodyType = ResourceRefType::RoleBody;
        _comLoader->AddMainAssets(path, mPosInit, tower->WeaponDict);
        _comLoader->AddDecoration(tower->DecorationDict);
    } else {
        _comLoader->AddBaseAssets(path, mPosInit);
    }
    // Must stay last: a model that is there already calls back within this line and needs the
    // callback, the check and the assets in place.
    _comLoader->StartLoad();
}

void EntityBattle::OnModel(SceneObject& model) {
    if (IsDelete) return;
    View = &model;
    InitView();
    ResetPoolable(ComAttribute);
    // Set after ResetPoolable, so code that runs during the first update can still tell that the
    // model is new.
    IsFinish = true;
}

void EntityBattle::InitView() {
    if (!mRenderEntity) mRenderEntity = BattleFactory::CreateViewEntity<RenderEntity>();
    mLayer = mRenderEntity->AddComponent<RenderComLayer>(*View);
    // The model stays inactive while it is hung below the scene object and moved, so it first
    // becomes active in its final place.
    View->SetActive(false);
    UtilGameObject::AddChildToParent(&GetSceneObject(), View.get(), {}, false, false);
    View->GetTransform().SetLocalPosition({});
    GetTransform().SetLocalPosition(mPosInit);
    UpdatePos();
    View->SetActive(true);
    // Only enemies get a component for colours. RestoreShaderComp does nothing for the others.
    if (AsKind<AttributeEnemy>(ComAttribute) && !ComAlterColor)
        ComAlterColor = mRenderEntity->AddComponent<RenderCompShader>(*View);
    if (ComAttribute->NeedSetViewAsFxLayer()) {
        mLayer->InitLayer(ConstLayer::FxLayer); // a skill's end doesn't put it below the mask
        UtilGameObject::SetLayer(&GetSceneObject(), ConstLayer::FxLayer, true);
    }
}

void EntityBattle::ResetPoolable(const Value&) {
    IsDelete = false;
    ComAttribute->IsFinishRender = true;
    InitNotifycations();
    GetSceneObject().SetActive(true);
    const bool isColoured = ComAttribute->ColorForce().size() > 1; // the first is its plain look
    if (isColoured) RestoreShaderComp();                           // from before the model came
    // A virtual call, so the first full update of a derived view happens in here, before the rest
    // of its own ResetPoolable.
    OnFrame();
    // Comes after that update on purpose of order: a tip shown in it doesn't hold back the next
    // one.
    lastBuffTipTime = 0;
}

void EntityBattle::OnFrame() {
    UpdateRotation();
    UpdatePos();
}

void EntityBattle::UpdateRotation() {
    ForceLookAt(ComAttribute->PosDst());
}

void EntityBattle::UpdatePos() {
    GetTransform().SetLocalPosition(ComAttribute->PosCurrent());
}

void EntityBattle::ForceLookAt(const Vec3& target) {
    if (!View) return;
    Transform& model = View->GetTransform();
    // The target takes the model's own height, so the model turns without tilting: for a target at
    // (3, 5, 4) and a model at height 1 it looks at (3, 1, 4).
    FaceDst = {target.x, model.Position().y, target.z};
    HasRotateChange = true;
    model.LookAt(FaceDst);
}

void EntityBattle::SetRoot() {
    const bool isEffect = ComAttribute->Category == eEntityCategory::Effect;
    SceneRoot::Instance().AddTo(isEffect ? RootTag::Effect : RootTag::Entity, &GetSceneObject());
}

// It may run before a model has come, and again from DestoryGameObject after an earlier call,
// hence the checks. Model and loader stay in place; only DestoryGameObject lets go of them.
void EntityBattle::Remove() {
    if (mRenderEntity) mRenderEntity->Clear();
    if (View && ComAttribute->NeedSetViewAsFxLayer()) // the model's next user may not
        UtilGameObject::SetLayer(View.get(), CurrentLayer(), true);
    if (_comLoader) _comLoader->UnloadDecoration();
    if (ComAnimation) ComAnimation->ResetSpeed();
    RemoveNotifycations();
    constexpr float kOutOfSight = -9999;
    GetTransform().SetLocalPosition({kOutOfSight, kOutOfSight, kOutOfSight});
    GetSceneObject().SetActive(false);
    IsDelete = true;
}

void EntityBattle::DestoryGameObject() {
    // Remove still needs the model, the render entity and the loader, so these are released after
    // it.
    Remove();
    if (mRenderEntity) BattleFactory::DisposeView(*std::exchange(mRenderEntity, nullptr));
    if (const auto loader = std::exchange(_comLoader, nullptr)) loader->Clear();
    ComAlterColor = nullptr;
    View = nullptr;
}

void EntityBattle::Delete() {
    // The model is a child of the scene object and would be destroyed along with it if it weren't
    // given back first.
    DestoryGameObject();
    UtilGameObject::DestroySelf(&GetSceneObject());
}

std::string EntityBattle::GetPoolType() const {
    if (ViewCachePath.empty()) Logger::LogError("error ViewCachePath:");
    return ViewCachePath;
}

Vec3 EntityBattle::ViewEuler() const {
    return View ? View->GetTransform().LocalEuler() : Vec3::Forward;
}

void EntityBattle::SetLayer(int layer) {
    if (mLayer) mLayer->SetLayer(layer);
}

void EntityBattle::RestoreLayer() {
    if (mLayer) mLayer->SetInitLayer();
}

void EntityBattle::UpdateVisible() {
    // A view that was hidden stays so, whatever the entity's own visibility says later.
    GetSceneObject().SetActive(!mIsHidden && ComAttribute->GetVisible());
}

void EntityBattle::Hide() {
    mIsHidden = true;
    GetSceneObject().SetActive(false);
}

void EntityBattle::AddAnimation(SceneObject& go) {
    // The search includes inactive children, so an Animator on a part that is switched off still
    // decides the kind.
    if (go.GetComponentInChildren<Animator>(true)) {
        ComAnimation = mRenderEntity->AddComponent<RenderComAnimateRole>(go);
    } else {
        ComAnimation = mRenderEntity->AddComponent<RenderComAnimation>(go);
    }
    ComAnimation->id = ComAttribute->ID();
}

void EntityBattle::RestoreShaderComp() {
    if (!ComAlterColor) return;
    // The component may still point to the former model after a change of shape, so it is moved
    // before the colour is set. The last entry of the list is the one that counts. View must not
    // be null here.
    ComAlterColor->UpdateView(*View);
    const std::vector<ShaderDataPtr>& colors = ComAttribute->ColorForce();
    if (colors.empty()) return;
    ComAlterColor->ForceSetShader(*colors.back());
    ComAlterColor->Play();
}

void EntityBattle::CheckShowBuffTip() {
    constexpr int kFramesBetween = 10;
    std::vector<BuffTextData>& tips = ComAttribute->GetBuffTipList();
    const int now = BattleModel::Instance().Now;
    // More than 10 frames must have passed: after a tip at frame 100, frame 110 shows nothing and
    // frame 111 shows the next.
    if (tips.empty() || now - lastBuffTipTime <= kFramesBetween) return;
    lastBuffTipTime = now;
    BuffTextData tip = std::move(tips.front());
    tips.erase(tips.begin());
    // The tip has left the queue by now, so with battle text switched off the tips are used up at
    // the same pace and don't pile up for later.
    if (!GameSettings::IsShowBattleText) return;
    tip.ShowPos = GetBuffTipPos();
    UIPoolableFactory::Get<BuffText>(std::move(tip));
}

} // namespace Orvan
