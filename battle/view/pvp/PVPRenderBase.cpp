/*
 * Keeps one scene object in step with one PVP entity. InitPoolable starts the loader; when the
 * model arrives, _onModelLoaded attaches it and calls ResetPoolable, which registers the answers
 * to the entity's events. View is null until then, which DoPause and ForceLookAt check. OnUpdate
 * reads position, target and state from the entity and hands them to the scene object and
 * ComAnimation. Remove hides the view and undoes layer, speed and pause; Delete does this first
 * and then gives up the loader and the object.
 */
#include "battle/view/pvp/PVPRenderBase.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/shared/components/ComRender.h"
#include "battle/view/effects/EffectSpeedInfo.h"
#include "core/modules/ConstApp.h"
#include "core/modules/ConstRenderEvent.h"
#include "core/modules/EventKeys.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE_AS(PVPRenderBase, "Orvan.Render.PVPRenderBase")

void AddAssets(ComModelResLoader& loader, const PVPEntity& entity, const Vec3& pos) {
    const PVPComBaseData& base = entity.BaseData();
    const PVPComBaseData::Parts &weapons = base.WeaponDict(), &decorations = base.DecorationDict();
    // An entity without weapons has a null pointer here; the loader gets an empty dictionary
    // instead.
    loader.AddMainAssets(base.Path, pos, weapons ? *weapons : ComModelResLoader::PartDict());
    if (decorations) loader.AddDecoration(*decorations);
}

void PVPRenderBase::InitPoolable(const Value& entity) {
    ComData = entity.AsObject<PVPEntity>();
    _comLoader = std::make_shared<ComModelResLoader>(ShaderType());
    ConfigLoader(*_comLoader);
    _comLoader->Callback = [view = Ref(this)](SceneObject& model) {
        // The loader can finish after the view was removed or destroyed, so the callback holds a
        // Ref and checks for both.
        if (view && !view->IsDelete) view->_onModelLoaded(model);
    };
    _comLoader->SetCheckDirty([view = Ref(this)] { return view && !view->IsDelete; });
    AddAssets(*_comLoader, *ComData, ComData->GetInitPos());
    // Comes last: a model at hand arrives inside this call and needs the callback and ComData in
    // place.
    _comLoader->StartLoad();
}

void PVPRenderBase::_onModelLoaded(SceneObject& model) {
    View = &model;
    // One that a shown skill has hit meanwhile stands above the mask.
    int layer = layerChangeCount > 0 ? GetSceneObject().layer : ConstLayer::Attacker;
    if (IsShouldAddHalfPause()) {
        PVPHalfPauseMgr::AddMask(ComData->ID());
        layer = ConstLayer::FxLayer;
    }
    UtilGameObject::SetLayer(&model, layer, true);
    InitView();
    ResetPoolable(ComData);
    // Set last, because the model has to be attached and the events registered by then.
    mIsFinish = true;
}

void PVPRenderBase::InitView() {
    // Inactive while it is turned and moved, then enabled in its final place.
    View->SetActive(false);
    View->GetTransform().SetLocalEuler({});
    UtilGameObject::AddChildToParent(&GetSceneObject(), View.get(), {}, false, false);
    View->SetActive(true);
}

void PVPRenderBase::ResetPoolable(const Value& entity) {
    IsDelete = false;
    ComData = entity.AsObject<PVPEntity>();
    GetSceneObject().SetActive(true);
    InitRenderEvent();
}

void PVPRenderBase::InitRenderEvent() {
    Register(ConstRenderEvent::RestoreLayer, &PVPRenderBase::RestoreLayer);
    Register(ConstRenderEvent::SetLayer, &PVPRenderBase::OnSetLayer);
}

void PVPRenderBase::Register(int key, std::function<void(const Value&)> answer) {
    // An entity without a ComRenderEvent is passed over, and its view then answers no events.
    if (auto* events = ComData->GetComp<ComRenderEvent>()) events->Register(key, std::move(answer));
}

void PVPRenderBase::Remove() {
    if (_RenderEntity) _RenderEntity->Clear();
    // From here on a model that is still loading is ignored when it arrives.
    IsDelete = true;
    GetSceneObject().SetActive(false);
    ForceRestoreLayer();
    // The model is used again by other views, which must not inherit this speed.
    if (ComAnimation) ComAnimation->ResetSpeed();
    if (pauseRecorder) pauseRecorder->Clear();
}

void PVPRenderBase::Delete() {
    Remove();
    if (_RenderEntity) BattleFactory::DisposeView(*_RenderEntity);
    // Has to come before the destruction below: the model is a child of this scene object and
    // would be destroyed with it.
    _comLoader->Clear();
    EngineObject::Destroy(&GetSceneObject());
}

void PVPRenderBase::SetLayer(int layer) {
    UtilGameObject::SetLayer(&GetSceneObject(), layer, true);
    ++layerChangeCount;
}

void PVPRenderBase::ForceRestoreLayer() {
    if (std::exchange(layerChangeCount, 0) == 0) return;
    UtilGameObject::SetLayer(&GetSceneObject(), ConstLayer::Attacker, true);
}

void PVPRenderBase::CheckSkillMask() {
    if (!PVPHalfPauseMgr::IsAnyHalfPausingNow() || !IsShouldAddHalfPause()) return;
    SetLayer(ConstLayer::FxLayer);
    PVPHalfPauseMgr::AddMask(ComData->ID());
}

std::shared_ptr<PauseRecorder> PVPRenderBase::DoPause() {
    // Without a model there is nothing to stop; the recorder of an earlier pause, or null, is
    // returned.
    if (!View) return pauseRecorder;
    if (!pauseRecorder) pauseRecorder = std::make_shared<PauseRecorder>();
    pauseRecorder->AddPauseGameObject(*View, this);
    return pauseRecorder;
}

void PVPRenderBase::DoResume() {
    if (pauseRecorder) pauseRecorder->ResumeAll();
}

void PVPRenderBase::PlayAnimation(const std::string& name) {
    if (ComAnimation) ComAnimation->Play(name);
}

void PVPRenderBase::ForceLookAt(const Vec3& target) {
    if (View) GetTransform().LookAt(target);
}

void PVPRenderBase::OnUpdate(PVPDatas& datas, const PVPRenders& renders) {
    // The position comes first, because LookAt turns the object from where it stands now.
    UpdatePos(datas, renders);
    UpdateRotation(datas, renders);
    UpdateAnimation();
}

void PVPRenderBase::UpdatePos(PVPDatas&, const PVPRenders&) {
    GetTransform().SetLocalPosition(ComData->BaseData().GetRenderPos());
}

void PVPRenderBase::UpdateRotation(PVPDatas&, const PVPRenders&) {
    ForceLookAt(ComData->BaseData().NextTargetPos);
}

void PVPRenderBase::UpdateAnimation() {
    PVPComBaseData& base = ComData->BaseData();
    // A clip is started when the state changes, not on every frame. While animation is stopped
    // PrevState stays as it was, so a change made meanwhile is still caught afterwards.
    if (!ComAnimation || PVPController::Instance().IsStopAnimation(*ComData) ||
        base.PrevState == base.AnimationState) {
        return;
    }
    base.PrevState = base.AnimationState;
    UpdateAnimationSpeed();
    switch (base.AnimationState) {
    case eAnimationState::Move:
    case eAnimationState::Idle:
    case eAnimationState::Dead:
    case eAnimationState::GotHurt:
    case eAnimationState::Act:
    case eAnimationState::Stunned:
        ComAnimation->Play(ComData->GetAnimNameWithState());
        break;
    case eAnimationState::Attack:
    case eAnimationState::ActiveSkill:
        // Both states take their clip from the skill; an entity without skill data starts none.
        if (const ComPVPSkills* skills = ComData->SkillData()) ComAnimation->PlaySkill(skills->SkillName);
        break;
    default:
        break;
    }
    if (std::exchange(ComAnimation->lastBattleSpeed, BattleModel::GetBattleSpeed()) !=
        BattleModel::GetBattleSpeed()) {
        UpdateAnimationSpeed();
    }
}

void PVPRenderBase::UpdateAnimationSpeed() {
    const auto speed = static_cast<float>(BattleModel::GetBattleSpeed());
    const eAnimationState state = ComData->AnimationState();
    // Walking follows the battle speed directly, while attacks and active skills are fitted to a
    // length in seconds. The other states leave the speed alone.
    if (state == eAnimationState::Move) return ComAnimation->SetSpeed(speed);
    const ComPVPSkills* skills = ComData->SkillData();
    if (!skills) return;
    // Dividing by the battle speed shortens the clip: a speed of 2 halves its time.
    const float seconds = skills->SkillAnimTime * ConstApp::PVP_RENDER_FACTOR / speed;
    if (state == eAnimationState::Attack) {
        ComAnimation->SetAttackPlayLength(seconds * skills->AnimationRenderFactor, skills->SkillName);
        // Read after the length has been set, so that the effects get the speed the attack now
        // has.
        RunView(ConstView::UpdateEffectSpeed,
                EffectSpeedInfo{ComData->ID(), ComAnimation->GetSpeed(skills->SkillName)});
    } else if (state == eAnimationState::ActiveSkill) {
        ComAnimation->SetSkillPlayLength(seconds, skills->SkillName);
    }
}

} // namespace Orvan
