/*
 * Shows a hero and keeps its model, HP bar, shadow, anger marks, tips and bubbles in step with the
 * entity in ComData. InitView adds the components that work on the model, and OnUpdate then polls
 * the entity for changes. Shadow and anger marks are loaded apart and hang on the model's bottom
 * point, so a change of model goes through ChangeView, which binds the components anew and moves
 * the parts over. Load callbacks may come after the view has gone and therefore hold a Ref and
 * check IsDelete. Facing is set by calls, not by the regular update.
 */
#include "battle/view/pvp/PVPRenderPlayer.h"

#include "base/Random.h"
#include "battle/hud/bars/HpMgr.h"
#include "battle/hud/notices/BuffTips.h"
#include "battle/pve/Bubbles.h"
#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPRenderEvents.h"
#include "battle/pvp/ai/PVPAI.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComRenderAnimEffect.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "battle/view/pvp/ModelScaler.h"
#include "battle/view/pvp/PVPRenders.h"
#include "core/modules/ConstRenderEvent.h"
#include "core/modules/EventKeys.h"
#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE_AS(PVPRenderPlayer, "Orvan.Render.PVPRenderPlayer")

void PVPRenderPlayer::ConfigLoader(ComModelResLoader& loader) {
    loader.BodyType = ResourceRefType::RoleBody;
}

void PVPRenderPlayer::InitView() {
    PVPRenderBase::InitView();
    ComAnimation = AddRenderComp<RenderComAnimateRole>();
    ComAnimation->id = ComData->ID();
    ComBattlePoint = AddRenderComp<RenderCompBattlePoint>();
    ComAlterColor = AddRenderComp<RenderCompShader>();
    ComEnergyEffect = AddRenderComp<RenderCompSkillEnergy>();
    ComEnergyEffect->Owner = ComData;
    InitHp();
    // UpdateRotation is empty for heroes, so a model that has just come has to be turned here.
    ForceUpdateRotation(HeroFight());
}

// Clones, bosses and entities that are not running get no bar. The check of _comHP keeps a
// repeated call from fetching a second one.
void PVPRenderPlayer::InitHp() {
    const bool isHidden =
        !ComData->IsRun || ComData->Is(EntityKind::PVPClone) || ComData->Is(EntityKind::PVPBoss);
    if (!isHidden && !_comHP) _comHP = HpMgr::Instance().GetPVPHpBar(*ComData);
}

void PVPRenderPlayer::ResetPoolable(const Value& entity) {
    PVPRenderBase::ResetPoolable(entity);
    UpdateScale();
    mAnimEffect = ComData->GetComp<ComRenderAnimEffect>();
    if (mAnimEffect) {
        // The callback captures this without a Ref, so it must not be called once the view is
        // gone. Remove calls Clear on the component before the base's Remove.
        mAnimEffect->Start(*ComData, GetSceneObject(), [this](int point) {
            return ComRenderAnimEffect::Place{PVPRenderCtrl::Instance().GetPoint(ComData->ID(), point),
                                              ViewEuler()};
        });
    }
    LoadPart(ConstString::ShadowPrefabBattle, &PVPRenderPlayer::_goShadow);
    const PVPSkillBase* skill = ComData->SkillData() ? ComData->SkillData()->NormalSkill() : nullptr;
    // Only heroes whose normal skill has this formula load the marks; for the others AngerStatus
    // stays null and CheckAngerBarStatus returns at once.
    if (skill && skill->DamageFormula == eDamageFormula::IncreaseHpByHpPercent)
        LoadPart(ConstString::AngerPrefab, &PVPRenderPlayer::AngerStatus);
    // The entity may be frozen before it gets this view, and the view has to start frozen as well.
    if (ComData->IsStopAnimation()) DoPause();
}

void PVPRenderPlayer::OnRenderInit(PVPDatas& datas, PVPRenders&) {
    const PVPEntityReserve* reserve = AsKind<PVPEntityReserve>(ComData);
    // An AppearEffectID of 0 stands for no effect.
    if (reserve && reserve->AppearEffectID != 0) {
        PVPEffects::CreateBattleEffect(PVPEffects::GetEffectAttrById(reserve->AppearEffectID), ComData.get(),
                                       ComData.get(), ComData->Position(), nullptr, 1);
    }
    // Only clones have the countdown; Remove disposes of it.
    if (ComData->Is(EntityKind::PVPClone))
        mLifeCountDownItem = UIPoolableFactory::Get<LifeCountDownItem>({ComData->ID(), &datas});
    CheckSkillMask();
    ComData->AddTrigger<TriggerChangeShape>();
    ComData->AddTrigger<TriggerShapeChangeBack>();
}

void PVPRenderPlayer::InitRenderEvent() {
    PVPRenderBase::InitRenderEvent();
    Register(ConstRenderEvent::OnChangeShape, &PVPRenderPlayer::OnRenderEventChangeShape);
    Register(ConstRenderEvent::RecoverShape, &PVPRenderPlayer::OnRenderEventRecoverShape);
    Register(ConstRenderEvent::ForceFace, &PVPRenderPlayer::OnRenderEventForceFace);
}

void PVPRenderPlayer::OnRenderEventChangeShape(const Value& payload) {
    // A payload of another type unboxes to null and is ignored.
    if (const auto* data = payload.Unbox<RenderEventChangeShapeData>()) OnChangeShape(data->resId);
}

void PVPRenderPlayer::OnRenderEventForceFace(const Value& payload) {
    const auto* data = payload.Unbox<FacingData>();
    // The event brings its own PVPDatas to look the target up in. Without IsForcing the hero keeps
    // its direction.
    if (data && data->IsForcing) FaceToTarget(data->TargetID, *data->Data);
}

void PVPRenderPlayer::OnUpdate(PVPDatas& datas, const PVPRenders& renders) {
    PVPRenderBase::OnUpdate(datas, renders);
    const auto* scaler = GetComponent<ModelScaler>();
    // A ModelScaler at work has charge of the size; writing the entity's scale in between would
    // undo its steps.
    if (!scaler || !scaler->IsAtWork()) UpdateScale();
    if (ComData->IsModifyHp()) RunView(ConstView::RefreshPVPHP, ComData->ID());
    if (mAnimEffect) mAnimEffect->OnUpdate();
    CheckAngerBarStatus();
    CheckCloneRenderColor();
    _checkShowBuffTip();
    CheckRandomBubble();
    // Asked anew in each update with the battle's time, so the weapon comes back without a further
    // event once the skills no longer hide it.
    if (const ComPVPSkills* skills = ComData->SkillData())
        _comLoader->SetWeaponVisible(!skills->IsShouldHideWeapon(ComData->Now()));
    if (ComEnergyEffect) ComEnergyEffect->UpdateView();
}

// A flash overrides the normal position from StartTime up to, but not including, EndTime: with 100
// and 130 the hero is put at the flash point at 100 and still at 129. Before StartTime the
// transform is left as it is. Once EndTime has passed, IsNeedCheck is cleared and the base places
// the hero again.
void PVPRenderPlayer::UpdatePos(PVPDatas& datas, const PVPRenders& renders) {
    auto* flash = ComData->GetComp<PVPComFlashToTarget>();
    if (!flash || !flash->IsNeedCheck) return PVPRenderBase::UpdatePos(datas, renders);
    const int now = ComData->Now();
    if (flash->StartTime <= now && now < flash->EndTime) {
        // The point is worked out once. Setting TargetId to 0 keeps it fixed, even if the target
        // moves on during the flash.
        if (flash->TargetId != 0) {
            flash->FlashTargetPos = flash->GetFlashTargetPointAndInitLookPoint(*ComData, datas);
            flash->TargetId = 0;
        }
        GetTransform().SetPosition(flash->FlashTargetPos);
    } else if (flash->EndTime < now) {
        flash->IsNeedCheck = false;
        PVPRenderBase::UpdatePos(datas, renders);
    }
}

void PVPRenderPlayer::UpdateScale() {
    const float scale = ComData->Scale();
    GetTransform().SetLocalScale({scale, scale, scale});
}

int PVPRenderPlayer::GetAngerLevel() const {
    const float ratio = ComData->GetHpRatio();
    // Compared as double on purpose of the edge: 0.8f is slightly more than 0.8, so a ratio of
    // exactly 0.8f still gives level 0. As floats the two would be equal and the level 1.
    if (static_cast<double>(ratio) > 0.8 || ComData->IsDead()) return 0;
    // A ratio of 0.7 gives 1, 0.5 gives 2, 0.2 gives 3 and 0.1 gives 4; each lower bound belongs
    // to the milder level.
    return ratio >= 0.6f ? 1 : ratio >= 0.4f ? 2 : ratio >= 0.2f ? 3 : 4;
}

// Level n shows child n - 1 alone, so level 3 shows child 2 and level 0 shows none. The marks are
// loaded apart and may not have come yet.
void PVPRenderPlayer::CheckAngerBarStatus() {
    if (!AngerStatus) return;
    const Transform& levels = AngerStatus->GetTransform();
    const int level = GetAngerLevel();
    for (int i = 0; i < levels.ChildCount(); ++i)
        if (const Transform* child = levels.Child(i)) child->GetSceneObject().SetActive(level == i + 1);
}

void PVPRenderPlayer::CheckCloneRenderColor() {
    // Black with an alpha of about 0.69.
    constexpr Color kCloneColor{0, 0, 0, 175 / 255.0f};
    if (ComAlterColor && ComData->Is(EntityKind::PVPClone)) ComAlterColor->SetMatColor(kCloneColor);
}

void PVPRenderPlayer::_checkShowBuffTip() {
    auto* hero = AsKind<PVPEntityRole>(ComData);
    const int now = EngineTime::FrameCount();
    // Counted in rendered frames, not battle time. The comparison includes the interval itself:
    // with an interval of 10 and a tip at frame 100, the next one comes at frame 111 at the
    // earliest. The rest waits in the queue.
    if (!hero || hero->_queueBuffTip.empty() || now - hero->_lastShowBuffFrame <= Const::PVP_BUFF_INTERVAL)
        return;
    hero->_lastShowBuffFrame = now;
    BuffAttriData tip = hero->_queueBuffTip.Dequeue();
    if (tip.TipData.IsDebuff) {
        UIPoolableFactory::Get<BuffAttrTipDebuff>(std::move(tip));
    } else {
        UIPoolableFactory::Get<BuffAttriTip>(std::move(tip));
    }
}

void PVPRenderPlayer::CheckRandomBubble() {
    // The shared pointer keeps the list alive while unit refers into it.
    const auto bubbles = ComData->RandomBubbleData.AsShared<BubbleData>();
    const double now = EngineTime::UnscaledTime();
    if (!bubbles || bubbles->BubbleUnits.empty() || now <= lastShowBubbleTime) return;
    const int count = static_cast<int>(bubbles->BubbleUnits.size());
    const BubbleUnit& unit = At(bubbles->BubbleUnits, Random::Presentation().Range(0, count));
    // Despite its name this is the end of the wait: at 50, with a duration of 3 and an interval of
    // 5, no random bubble comes until after 58. Unscaled time keeps the wait independent of the
    // game's time scale.
    lastShowBubbleTime = now + unit.duration + ComData->RndBubbleInterval;
    PVPRenders::GenBubble(*ComData, unit);
}

// Towards the other side, or back when it goes back to enemies whom it has passed.
void PVPRenderPlayer::DefaultFace() {
    bool isToTheRight = ComData->Side() == eBattleSide::Attack;
    // The AI names a step when it has been made, which is too late here.
    const auto ai = ComData->GetComp<PVPComAI>();
    const bool isEntering =
        ComData->IsEntrancing() || (ai && ai->CurrentName == static_cast<int>(eConstAI::Entrance));
    // A hero with a fear radius does not count as walking and keeps facing by its side.
    const bool isWalking = ComData->AnimationState() == eAnimationState::Move && ComData->FearRadius() <= 0;
    // Only x counts: at x 4 with a target position at x 1 the hero faces left, whatever its side.
    // Equal x also gives the left.
    if (isWalking && !isEntering) isToTheRight = ComData->BaseData().TargetPosition.x > ComData->Position().x;
    GetTransform().SetLocalEuler(isToTheRight ? ConstPVP::AttackRotation : ConstPVP::DefenseRotation);
}

// During a flash its look point goes before any target, in the same time window as in UpdatePos. A
// target that no longer exists leads to DefaultFace.
void PVPRenderPlayer::FaceToTarget(int targetId, PVPDatas& datas) {
    const auto* flash = ComData->GetComp<PVPComFlashToTarget>();
    const int now = ComData->Now();
    if (flash && flash->IsNeedCheck && flash->StartTime <= now && now < flash->EndTime)
        return UtilBattle::LookAtOnlyRotateYAxi(&GetTransform(), flash->LookPos);
    const PVPEntity* target = datas.Get(targetId);
    if (!target) return DefaultFace();
    // A target on the own side does not turn the hero, so the last direction stays. A charmed hero
    // does turn to its own side, but not to itself.
    if (target->Side() != ComData->Side() || (ComData->IsCharmed() && target != ComData))
        UtilBattle::LookAtOnlyRotateYAxi(&GetTransform(), target->BaseData().GetRenderPos());
}

void PVPRenderPlayer::FaceToAttackTarget(const std::vector<int>& targetList, PVPDatas& datas) {
    // front() must not be called on an empty list.
    targetList.empty() ? DefaultFace() : FaceToTarget(targetList.front(), datas);
}

void PVPRenderPlayer::ForceUpdateRotation(PVPDatas& datas) {
    FaceToTarget(ComData->GetFaceTargetId(), datas);
}

// The member pointer tells which field the loaded object goes into. A field that is filled already
// starts no new load.
void PVPRenderPlayer::LoadPart(const char* path, Ref<SceneObject> PVPRenderPlayer::*part) {
    if (this->*part) return;
    // Also false when the field has been filled meanwhile, as two loads for the same part may be
    // under way.
    const auto isWanted = [=, view = Ref(this)] { return view && !view->IsDelete && !(view.get()->*part); };
    const auto arrived = [=, view = Ref(this)](SceneObject* go, Resource*) {
        // The view is used unchecked here, so isWanted has to be asked before this callback runs.
        view.get()->*part = go;
        view->AttachParts();
    };
    ModelPoolMgr::Instance().LoadWithInitPos(path, {}, ResourceRefType::Effect, arrived, isWanted);
}

void PVPRenderPlayer::AttachParts() {
    SceneObject* bottom = ComBattlePoint ? ComBattlePoint->Bottom.get() : nullptr;
    // Without a bottom point there is nothing to hang the parts on yet.
    if (!bottom) return;
    for (const Ref<SceneObject>& part : {_goShadow, AngerStatus}) {
        if (!part) continue;
        UtilGameObject::AddChildToParent(bottom, part.get());
        // After the change of parent, so that the reset is relative to the bottom point.
        UtilGameObject::Reset(part.get());
        UtilGameObject::SetLayer(part.get(), bottom->layer, true);
    }
    const eBattleSide side = ComData->Side();
    // Both rings are set, not just the wanted one switched on, since a pooled shadow may last have
    // served the other side.
    if (SceneObject* ring = UtilGameObject::GetChild(_goShadow.get(), "pivotAtk"))
        ring->SetActive(side == eBattleSide::Attack);
    if (SceneObject* ring = UtilGameObject::GetChild(_goShadow.get(), "pivotDef"))
        ring->SetActive(side == eBattleSide::Defense);
}

void PVPRenderPlayer::OnChangeShape(const std::string& resId) {
    mShape.Begin(
        View.get(), UtilBattle::GetTowerPath(resId), [view = Ref(this)] { return view && !view->IsDelete; },
        [this](SceneObject& model) {
            // The own model's layer is read when the new one arrives, so mShape.own must be set by
            // then.
            UtilGameObject::SetLayer(&model, mShape.own->layer, true);
            ChangeView(model);
        },
        [view = Ref(this)] { view->RecoverShape(); });
}

// Both fields of mShape are emptied before anything else happens. A second call, or one without a
// change of shape, finds no own model and leaves the view alone.
void PVPRenderPlayer::RecoverShape() {
    const Ref<SceneObject> shape = std::exchange(mShape.other, {});
    if (const Ref<SceneObject> own = std::exchange(mShape.own, {})) {
        // The hero's size is set on the view's transform by UpdateScale, so the model itself goes
        // back to 1.
        own->GetTransform().SetLocalScale({1, 1, 1});
        ChangeView(*own);
    }
    EngineObject::Destroy(shape.get()); // last: what hung on it has moved
}

// The battle points must be read from the new model before AttachParts, which takes Bottom from
// them. Otherwise the parts would stay on the old model and, when a shape ends, be destroyed along
// with it. InitView must have run, as the components are used unchecked.
void PVPRenderPlayer::ChangeView(SceneObject& model) {
    View = &model;
    ComData->SetAnimationState(eAnimationState::Idle);
    model.SetActive(true);
    ComAnimation->ResetAnimation(model);
    ComBattlePoint->InitView(model);
    AttachParts();
    if (ComData->IsStopAnimation()) DoPause(); // a frozen hero stays so in any shape
}

void PVPRenderPlayer::Remove() {
    if (_comHP) _comHP->Dispose();
    if (mLifeCountDownItem) mLifeCountDownItem->Dispose();
    // Given back and set to null before RecoverShape, whose AttachParts then skips them. The null
    // also lets LoadPart load them again for the next use.
    for (Ref<SceneObject>* part : {&_goShadow, &AngerStatus}) {
        if (*part) ModelPoolMgr::Instance().UnLoad(part->get());
        *part = nullptr;
    }
    // Before the base's Remove, which should find the hero's own model in View and not the
    // borrowed one.
    RecoverShape();
    if (mAnimEffect) mAnimEffect->Clear();
    mAnimEffect = nullptr;
    PVPRenderBase::Remove();
}

} // namespace Orvan
