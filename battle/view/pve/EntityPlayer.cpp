/*
 * Draws a monster from its attributes: health and chant bars, size, height, shadow and the mark of
 * a touch. OnFrame lets the base class update first, then brings the bars and the model up to
 * date, and takes bars and mark away from an entity that is dead or unseen. Changes of size and
 * height run over many frames, with their progress kept in members, so a reset for a new entity
 * has to clear or refill these. The classes at the end change the animation, the bar and the
 * facing for protected persons and for things that stand still.
 */
#include "battle/view/pve/EntityPlayer.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/hud/bars/ChantBars.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComShape.h"
#include "battle/pve/entities/MapObjects.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/view/MainCamera.h"
#include "battle/view/effects/AnimBehaviours.h"
#include "battle/view/models/RenderComAnimate.h"
#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE_AS(EntityPlayer, "Orvan.Render.EntityPlayer")
ORVAN_DEFINE_AS(EntityNpc, "Orvan.Render.EntityNpc")
ORVAN_DEFINE_AS(EntityBox, "Orvan.Render.EntityBox")

namespace {

constexpr int kFlying = 2; // `DefenseType`

} // namespace

// The cast is not checked, so this view may only be given entities that derive from
// AttributeEnemy.
AttributeEnemy& EntityPlayer::Monster() const {
    return static_cast<AttributeEnemy&>(*ComAttribute);
}

void EntityPlayer::InitAnim() {
    AddAnimation(*View);
}

void EntityPlayer::ResetPoolable(const Value& entity) {
    EntityAttacker::ResetPoolable(entity);
    // The members may still hold the size of the last entity. With this cleared, the first
    // UpdateScale takes the new size at once instead of stepping towards it.
    isScaleInit = false;
    if (NeedsHpBar()) CreateHpBar();
    InitShadow();
    UpdateShadow();
    // InitDefendType stays as it is until the next reset, while CurDefendType follows the entity;
    // UpdateHeight needs both.
    InitDefendType = CurDefendType = ComAttribute->DefenseType();
    const ComForward* walk = ComAttribute->Forward.get();
    if (ComAttribute->Category == eEntityCategory::Enemy && walk && walk->BornFrames > 0)
        ComAnimation->Play(ConstString::Born);
}

void EntityPlayer::OnFrame() {
    EntityAttacker::OnFrame();
    UpdateHp();
    UpdateChant();
    if (View) {
        UpdateScale();
        UpdateHeight();
        const bool isShown = !Monster().IsHideModel();
        // This has to come before SetActive: a model that should be shown but is still inactive is
        // just coming back, and its bar comes back with it.
        if (mHpBar && NeedsHpBar() && isShown && !View->ActiveSelf()) mHpBar->SetVisible(true);
        View->SetActive(isShown);
    }
    UpdateShadow();
    UpdateVisible();
    // This holds for many frames in a row, but both helpers empty their members, so from the
    // second frame on they find nothing to do.
    if (ComAttribute->IsDead() || !ComAttribute->GetVisible()) {
        RemoveBar();
        CheckClearFireFx();
    }
    if (IsChangingScale || isChangingHeight) ComAttribute->IsModify = true; // goes on while it stands
}

void EntityPlayer::Remove() {
    IsChangingScale = false;
    // UpdateScale may have left another size on the model, so it is set back before the base class
    // takes the view down.
    if (View) View->GetTransform().SetLocalScale({1, 1, 1});
    EntityAttacker::Remove();
    if (const auto config = std::exchange(mStateConfig, nullptr)) config->Restore();
    RemoveBar();
    CheckClearFireFx();
}

void EntityPlayer::Hide() {
    EntityAttacker::Hide();
    RemoveBar();
}

void EntityPlayer::ChangeState() {
    mStateConfig = GetSceneObject().GetComponentInChildren<StateChangeConfig>(true);
    // A model without this component keeps its material, and Remove then has nothing to restore.
    if (!mStateConfig) return;
    mStateConfig->Change();
    RestoreShaderComp(); // flashes go on with the new material
}

void EntityPlayer::RecoverShape() {
    isScaleInit = IsChangingScale = false; // the other model took the changes of size meanwhile
    EntityAttacker::RecoverShape();
}

void EntityPlayer::ForceUpdateRotaion() {
    if (View) UtilBattle::LookAtOnlyRotateYAxi(TurnPoint(), ComAttribute->PosDst());
}

void EntityPlayer::UpdateShadow() {
    const ComKnock* knock = ComAttribute->Knock.get();
    // Without a Knock part the shadow is left as it is.
    if (_goShadow && knock) _goShadow->SetActive(!knock->IsKnock && !Monster().IsHideModel());
}

void EntityPlayer::SetInvisibleState(bool invisible) {
    if (ComAlterColor) ComAlterColor->SetAlpha(invisible ? 0.5f : 1);
}

// Bars

eHpType EntityPlayer::GetHpBarType() const {
    return static_cast<eHpType>(Monster().HpBarType());
}

// With the Normal kind a monster at 100 of 100 gets no bar and one at 99 does. The other kinds,
// except Hide, have theirs at full health too, but a dead entity has none.
bool EntityPlayer::NeedsHpBar() const {
    const eHpType bar = GetHpBarType();
    if (bar == eHpType::Hide || ComAttribute->IsDead()) return false;
    return bar != eHpType::Normal || ComAttribute->Hp() < ComAttribute->MaxHp();
}

void EntityPlayer::CreateHpBar() {
    // Of its own model, even while another one is shown: that goes back to its pool.
    SceneObject* top = View ? UtilGameObject::FindChild(_comLoader->GetView(), "top") : nullptr;
    // The bar hangs on the part named top, so a model without it gets none. A bar that is already
    // there is kept, so repeated calls make no second one.
    if (!top || mHpBar || IsHidden()) return;
    AttributeEnemy& monster = Monster();
    const eEntityCategory category = monster.Category;
    // Only an Enemy can have the special bar, and it then counts as the Attack side whatever its
    // own Side is.
    const bool isSpecial = category == eEntityCategory::Enemy && monster.UseSpecialHp();
    mHpBar = HpMgr::Instance().GetHpBarByType(isSpecial ? eHpBarType::Special : eHpBarType::Normal,
                                              &top->GetTransform(), monster.MaxHp(), monster.Hp(),
                                              GetHpBarType(), isSpecial ? eBattleSide::Attack : monster.Side,
                                              category == eEntityCategory::Npc);
    if (!mHpBar) return;
    mHpBar->SetName(monster.Name);
    mHpBar->SetDefenceImg(monster.PhysicalDefense(), monster.MagicDefense());
    mHpBar->SetHpValueVisible(true);
    mHpBar->CheckDelayHide();
}

void EntityPlayer::UpdateHp() {
    if (!mHpBar) {
        // A bar that was not needed at the reset is made here at the first change of health.
        // CreateHpBar already hands over the current health, so this frame has nothing more to
        // set.
        if (ComAttribute->IsModifyHp() && !ComAttribute->IsDead() && GetHpBarType() != eHpType::Hide)
            CreateHpBar();
        return;
    }
    const std::int64_t hp = ComAttribute->Hp();
    mHpBar->SetCurBlood(hp);
    if (ComAttribute->Category == eEntityCategory::Npc)
        mHpBar->SetHpValue(fmt::format("{}({}/{})", ComAttribute->Name, hp, ComAttribute->MaxHp()));
}

void EntityPlayer::UpdateChant() {
    const ComPVESkills* skills = ComAttribute->Skills.get();
    const auto skill = skills ? skills->SkillCurrent : nullptr;
    // The bar is only switched off here and stays at hand for the next skill; RemoveBar is what
    // gives it back.
    if (!skill || IsHidden() || Monster().IsHideModel() || skill->Config().ChantShow != 1) {
        if (mChantBar) mChantBar->SetActive(false);
        return;
    }
    if (!mChantBar) mChantBar = ChantMgr::GetChantBar();
    if (!ComBattlePoint || !ComBattlePoint->TopGo) return;
    const auto show = [this](int value, int length, float type) {
        mChantBar->SetActive(true);
        mChantBar->Set(&ComBattlePoint->TopGo->GetTransform(), value, length, type);
    };
    // A charge is measured by LastTime against the storage time turned into frames, a cast by its
    // executed frames. When the skill is in neither state, the bar stays as it was.
    if (skill->IsStoring()) {
        // If LastTime differs from the value seen last, the bar is switched off once before show
        // switches it on again.
        if (std::exchange(mChargeStart, skill->LastTime) != skill->LastTime) mChantBar->SetActive(false);
        show(skill->LastTime, UtilBattle::GetFrameByTime(skill->Config().storageTime), 1);
    } else if (skill->IsCasted()) {
        show(skill->CurrentExecuteFrame, skill->ConfigExecuteFrame, 0);
    }
}

void EntityPlayer::RemoveBar() {
    if (const Ref<HpBars> bar = std::exchange(mHpBar, nullptr)) HpMgr::Instance().CloseHp(bar.get());
    if (const Ref<ChantBars> bar = std::exchange(mChantBar, nullptr)) ChantMgr::Dispose(bar.get());
}

void EntityPlayer::ShowHpValue() {
    if (mHpBar) mHpBar->SetHpValueVisible(true);
}

void EntityPlayer::UpdateVisible() {
    // Read before the base class may switch the object, to notice the frame in which it comes
    // back. RemoveBar may have taken its bar meanwhile, so a new one is made if it is needed.
    const bool wasShown = GetSceneObject().ActiveSelf();
    EntityAttacker::UpdateVisible();
    if (!wasShown && GetSceneObject().ActiveSelf() && NeedsHpBar()) CreateHpBar();
    if (mHpBar && (!ComAttribute->GetVisible() || Monster().IsHideModel())) mHpBar->SetVisible(false);
}

// A selected target gets a bar even at full health, so NeedsHpBar is not asked here. The bar is
// then kept from hiding until OnActiveSkillDeSelectMe.
void EntityPlayer::OnActiveSkillSelectMe() {
    if (!mHpBar && GetHpBarType() != eHpType::Hide) CreateHpBar();
    if (mHpBar) mHpBar->SetTempForceNoHide(true);
}

void EntityPlayer::OnActiveSkillDeSelectMe() {
    if (mHpBar) mHpBar->SetTempForceNoHide(false);
}

void EntityPlayer::SetLayer(int layer) {
    EntityAttacker::SetLayer(layer);
    if (mHpBar) mHpBar->SetHpLayer(CurrentLayer());
}

void EntityPlayer::RestoreLayer() {
    EntityAttacker::RestoreLayer();
    if (mHpBar) mHpBar->SetHpLayer(CurrentLayer());
}

// Size and height

void EntityPlayer::UpdateScale() {
    Transform& model = View->GetTransform();
    const auto set = [&model](float scale) {
        // Comparing x is enough, since the same value is written to all three axes.
        if (model.LocalScale().x != scale) model.SetLocalScale({scale, scale, scale});
    };
    if (ComAttribute->IsInSheepState()) {
        // The size of the sheep goes before the entity's own and is set without steps.
        if (const auto* sheep = ComAttribute->GetComp<ComSheep>()) set(static_cast<float>(sheep->SheepScale));
        isScaleInit = IsChangingScale = false; // its own comes back at once
        return;
    }
    const float scale = ComAttribute->Scale();
    if (!std::exchange(isScaleInit, true)) {
        mScale = scale;
        set(scale);
    } else if (mScale != scale) {
        // A new size during a running change starts the steps over from the size now seen: at 1.2
        // on the way from 1 to 1.5, a change to 2 goes from 1.2 to 2.
        mScale = scale;
        ScaleFrom = model.LocalScale().x;
        IsChangingScale = true;
        IsAtInterval = false;
        curScaleFrameCount = curScaleTimes = 0;
    }
    if (IsChangingScale && !BattleProxy::Instance().IsPause()) set(StepScale());
}

// From 1 to 1.6 the model rests at 1.2 and at 1.4. A counter has to pass its limit before it is
// cleared, so a step takes 21 calls and a pause 11; with the closing call that makes 3 * 21 + 2 *
// 11 + 1 = 86.
float EntityPlayer::StepScale() {
    constexpr int kStepFrames = 20, kPauseFrames = 10, kSteps = 3;
    // Tested before the pause, so none follows the last step, and the change ends exactly on
    // mScale.
    if (curScaleTimes >= kSteps) {
        IsChangingScale = false;
        return mScale;
    }
    const auto after = [this](float steps) { return Lerp(ScaleFrom, mScale, steps / kSteps); };
    // Read before curScaleTimes goes up below, so the call that ends a step still reckons with the
    // ends of that step.
    const auto done = static_cast<float>(curScaleTimes);
    const int frame = ++curScaleFrameCount;
    if (IsAtInterval) {
        if (frame > kPauseFrames) IsAtInterval = false, curScaleFrameCount = 0;
        return after(done);
    }
    if (frame > kStepFrames) {
        IsAtInterval = true;
        curScaleFrameCount = 0;
        ++curScaleTimes;
    }
    return Lerp(after(done), after(done + 1), static_cast<float>(frame) / kStepFrames);
}

void EntityPlayer::UpdateHeight() {
    constexpr float kFrames = 30;
    Transform& model = View->GetTransform();
    const auto set = [&model](float y) {
        Vec3 place = model.LocalPosition();
        place.y = y;
        model.SetLocalPosition(place);
    };
    const float height = ComAttribute->Height();
    if (mHeight != height) set(mHeight = height);
    const int now = BattleProxy::Instance().Now();
    // An entity that did not begin as a flying one never sinks or rises. Each switch of the type
    // starts the 30 frames anew.
    if (InitDefendType == kFlying && CurDefendType != ComAttribute->DefenseType()) {
        CurDefendType = ComAttribute->DefenseType();
        isChangingHeight = true;
        heightChangeStart = now;
    }
    if (!isChangingHeight || BattleProxy::Instance().IsPause()) return;
    // Counted from the start and not added up, so the place depends only on the battle's time.
    // With a height of 3, ten frames after the switch part is 1/3: a sinking monster is at 2, a
    // rising one at 1.
    const float part = std::min(static_cast<float>(now - heightChangeStart) / kFrames, 1.0f);
    isChangingHeight = part < 1;
    set(height * (CurDefendType == kFlying ? part : 1 - part));
}

// The mark of whom towers prefer

void EntityPlayer::DoTouch() {
    BattleController::Instance().OnSetFire(*ComAttribute);
}

void EntityPlayer::AttachFireEffec(SceneObject& fx) {
    // The holder is made once and used again for later marks; it takes its place from TopPoint
    // only when it is made.
    if (!_goSetFire) {
        _goSetFire = UtilGameObject::AddNewChild(&GetSceneObject(), "setFire");
        _goSetFire->GetTransform().SetPosition(ComAttribute->TopPoint());
    }
    ObjSetFire = &fx;
    UtilGameObject::AddChild(_goSetFire.get(), &fx);
    fx.GetTransform().SetLocalPosition({});
    if (const Ref<Camera>& camera = MainCamera::Instance().Camera)
        fx.GetTransform().SetEuler(camera->GetTransform().Euler());
}

void EntityPlayer::CheckClearFireFx() {
    const Ref<SceneObject> mark = std::exchange(ObjSetFire, nullptr);
    // The one mark may hang on another monster by now. Then its parent is not this holder, and
    // neither the mark nor FocusID may be touched. A mark is only remembered after the holder was
    // made, so the holder exists here.
    if (!mark || mark->GetTransform().Parent() != &_goSetFire->GetTransform()) return;
    // The mark is moved out from under this view before it is switched off, so it doesn't stay a
    // child of a view that goes.
    SceneRoot::Instance().AddTo(RootTag::Entity, mark.get());
    mark->SetActive(false);
    BattleProxy::Instance().Datas.FocusID = -1;
}

// Others

void EntityNpc::InitAnim() {
    ComAnimation = mRenderEntity->AddComponent<RenderComAnimateRole>(*View);
    ComAnimation->id = ComAttribute->ID();
}

void EntityBox::ResetPoolable(const Value& entity) {
    EntityPlayer::ResetPoolable(entity);
    // Comes after the base reset, which may have started the Born clip.
    ComAttribute->ForceChangeAnimation(eAnimationState::Idle);
}

void EntityBox::InitView() {
    EntityPlayer::InitView();
    // UpdateRotation does nothing for a box, so its facing is set here from the entity. Entities
    // of other kinds keep the angles they have.
    if (const auto* box = AsKind<AttributeBox>(ComAttribute)) {
        GetTransform().SetLocalEuler(box->InitedEulerAngles);
    } else if (const auto* monster = AsKind<AttributeStaticMosnter>(ComAttribute)) {
        GetTransform().SetLocalEuler(monster->InitedEulerAngles);
    }
}

} // namespace Orvan
