/*
 * Runs the aiming of a tower's active skill, from the finger going down to the cast or the cancel.
 * OnTouchStart checks the skill and calls InitCast, which pauses the battle and opens the
 * displays. OnDrag redraws through CheckShowDragArea, and OnTouchEnd closes the drag before
 * Release casts. mIsCanDrag is true while a drag runs; mTower and mFinger say whose it is. A drag
 * ends only through EndDrag, which takes back the pause and the stopped animations. The display
 * and the cancel panel may load late, so their callbacks catch up with the drag.
 */
#include "battle/hud/cast/CastRangeMgr.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/hud/cast/AttackerTouchMgr.h"
#include "battle/hud/cast/PVESkillDescView.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/SkillCasts.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/view/models/RenderComAnimate.h"
#include "battle/view/pve/BattleRender.h"
#include "battle/view/quality/BlackBlockController.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/UtilGameObject.h"
#include "core/util/UtilMath.h"
#include "data/Tables.h"
#include "engine/ui/UiSpace.h"
#include "io/assets/ModelPoolMgr.h"
#include "ui/UICamera.h"
#include "ui/ViewMgr.h"
#include "ui/ViewTool.h"
#include "ui/controls/ButtonEx.h"
#include "ui/guide/GuideMgr.h"

namespace Orvan {

ORVAN_DEFINE(CastRangeMgr)

namespace {

using Display = ActiveSkillRangeDisplayComp;

// The parts of the range display.
enum Part : unsigned {
    // Single bits, so that one cast type can ask for several parts: SelfRange | Area is 1 | 4 = 5.
    SelfRange = 1 << 0,
    SingleTarget = 1 << 1,
    Area = 1 << 2,
    WholeField = 1 << 3,
    EightWays = 1 << 4,
    Strip = 1 << 5,
    HorizontalStrip = 1 << 6,
    Fan = 1 << 7,
    Marks = 1 << 8,
    AllySelfRange = 1 << 9,
    AllySingleTarget = 1 << 10,
    AllyArea = 1 << 11,
    AllyWholeField = 1 << 12
};

// SetRangeComState switches only what is listed here, so a new part needs an entry as well as a
// bit.
constexpr std::pair<Part, void (Display::*)(bool)> kParts[] = {
    {SelfRange, &Display::SetShowSelfRange},
    {SingleTarget, &Display::SetShowSingleTarget},
    {Area, &Display::SetShowAOERange},
    {WholeField, &Display::SetShowFullScreenRange},
    {EightWays, &Display::SetShowEightDirRange},
    {Strip, &Display::SetShowScrapeRange},
    {HorizontalStrip, &Display::SetShowScrapeHorizontal},
    {Fan, &Display::SetFanSplitShow},
    {Marks, &Display::SetShowTargetMarks},
    {AllySelfRange, &Display::SetShowAllySelfRange},
    {AllySingleTarget, &Display::SetShowAllySingleTarget},
    {AllyArea, &Display::SetShowAllyAOERange},
    {AllyWholeField, &Display::SetShowAllyFullScreenRange}};

unsigned RangePartsOf(eCastType type, bool isWholeField) {
    switch (type) {
    case eCastType::CurSelectPos:
        return isWholeField ? WholeField : SelfRange | Area;
    case eCastType::CurSelectedTarget:
        // Adds the target to the parts of CurSelectPos: 2 | 1 | 4 = 7, or 2 | 8 = 10 for the whole
        // field.
        return SingleTarget | RangePartsOf(eCastType::CurSelectPos, isWholeField);
    case eCastType::SelfAOE:
        return isWholeField ? WholeField : Area;
    case eCastType::ScrapeByDirection:
        return Strip;
    case eCastType::HorizontalScrape:
        return HorizontalStrip;
    case eCastType::EightDirByPoint:
        return SelfRange | EightWays;
    case eCastType::SelectTower:
        return AllySelfRange | AllySingleTarget | Marks | (isWholeField ? AllyWholeField : AllyArea);
    case eCastType::FanSplit:
        return Fan;
    default:
        // Other cast types show no part at all.
        return 0;
    }
}

} // namespace

void CastRangeMgr::SetRangeComState(const PVESkill& skill, const Vec3& pos, Display& display,
                                    const AttributeTower& tower) {
    const auto& bullet = skill.BulletConfig();
    const auto shape = static_cast<eRangeType>(bullet.aoeRangeType);
    const auto width = static_cast<float>(bullet.aoeRangeWidth);
    const auto height = static_cast<float>(bullet.aoeRangeHeight);
    const Vec3 place = tower.PosCurrent();
    // The finger may point beyond the skill's range; this is the place that is held within it.
    const Vec3 inReach = UtilBattle::ClampPos(pos, place, skill.CastPreviewRange());

    const unsigned shown = RangePartsOf(skill.CastType, bullet.aoeRangeWidth > FullScreenAOE);
    // Goes through all parts, not just the wanted ones, as the display is reused and may still
    // show those of another skill.
    for (const auto& [part, show] : kParts)
        (display.*show)((shown & part) != 0);
    if (shown & Area) {
        const AttributeTower* owner = skill.OwnerTower();
        // The area stays at the owner wherever the finger goes; without an owner it follows the
        // finger like the others.
        const bool isAroundItself = skill.CastType == eCastType::SelfAOE && owner;
        display.SetAOEDrag(isAroundItself ? owner->PosCurrent() : inReach, shape, width, height);
    }
    if (shown & AllyArea) display.SetAllyAOEDrag(inReach, shape, width, height);
    // The strips and the fan take the finger's own point, not the one held within the range.
    if (shown & Strip) display.SetScrapeDirection(pos, width);
    if (shown & HorizontalStrip) display.SetShowScrapeHorizontalPos(width, pos.z);
    if (shown & EightWays) display.SetShowEightDirRangeWidthAndPos(inReach, width);
    if (shown & Fan) display.SetFanSplitPosAndDir(place, pos);
}

void CastRangeMgr::Init() {
    constexpr int kPriority = 9000;
    // Makes a repeated Init harmless: the old layer and listeners go before new ones are added.
    Clear();
    _layer = std::make_shared<LayerInfo>(kPriority);
    LayerInfo& calls = *_layer;
    using T = TouchEventType;
    calls[T::TouchStart] = {this, &CastRangeMgr::OnTouchStart};
    calls[T::TouchEnd] = {this, &CastRangeMgr::OnTouchEnd};
    // Drags and swipes share a handler, so the aim follows a fast finger as well as a slow one.
    for (const int type : {T::DragBegin, T::Drag, T::DragEnd, T::SwipeBegin, T::Swipe, T::SwipeEnd})
        calls[type] = {this, &CastRangeMgr::OnDrag};
    TouchMgr::Instance().AddLayer(_layer);
    CompNotifyLuaAndCS& commands = Facade::Channel(NotifyCtrl);
    commands.AddListener<bool>(ConstCtrl::OnApplicationPause, {this, &CastRangeMgr::OnAppPause});
    commands.AddListener<AttributeEntity*>(ConstCtrl::BattleCastActiveSkillFromLua,
                                           {this, &CastRangeMgr::OnScriptCast});
    ModelPoolMgr::Instance().Load(
        "UI/BattlePanel/SkillCastCancel.prefab", ResourceRefType::UI,
        [self = Ref(this)](SceneObject* panel, Resource*) { self->OnCancelPanel(*panel); });
}

void CastRangeMgr::Clear() {
    // The layer also marks that Init has run; without it there is nothing to undo.
    if (!_layer) return;
    TouchMgr::Instance().RemoveLayer(std::exchange(_layer, nullptr));
    CompNotifyLuaAndCS& commands = Facade::Channel(NotifyCtrl);
    commands.RemoveListener<bool>(ConstCtrl::OnApplicationPause, {this, &CastRangeMgr::OnAppPause});
    commands.RemoveListener<AttributeEntity*>(ConstCtrl::BattleCastActiveSkillFromLua,
                                              {this, &CastRangeMgr::OnScriptCast});
    // Ends a running drag, or the battle would stay paused. It comes before the panel and the
    // display are given up, because EndDrag still hides them.
    OnClickCancelRect();
    if (CastCancelUI) ModelPoolMgr::Instance().UnLoad(std::exchange(CastCancelUI, nullptr).get());
    CancelSelectObj = NotSelectObj = nullptr;
    CancelRect = nullptr;
    if (rangeComp) rangeComp->Dispose();
    rangeComp = {};
}

void CastRangeMgr::OnCancelPanel(SceneObject& panel) {
    // The panel may arrive after Clear, or when there is one already; then it goes straight back
    // to the pool.
    if (CastCancelUI || !_layer) return ModelPoolMgr::Instance().UnLoad(&panel);
    ViewMgr::Instance().AddToAndCanvas(ROOT_ABOVE_MAIN, panel); // also the one that comes out of the pool
    panel.GetTransform().SetLocalScale(Vec3::One);              // parked, it has kept its size in the world
    CastCancelUI = &panel;
    CancelSelectObj = UtilGameObject::FindChild(&panel, "img_Select");
    NotSelectObj = UtilGameObject::FindChild(&panel, "img_NotSelect");
    if (NotSelectObj) ViewTool::SetGrayImage(NotSelectObj->GetComponent<Graphic>(), true);
    if (SceneObject* area = UtilGameObject::FindChild(&panel, "rect_cancel")) {
        CancelRect = &area->GetTransform();
        EventTriggerListener::Get(*area).onClick = [](SceneObject*) { Instance().OnClickCancelRect(); };
    }
    // If the panel loads in the middle of a drag, it has to appear at once.
    ShowCancelPanel(mIsCanDrag);
}

void CastRangeMgr::ShowCancelPanel(bool isShown) {
    if (CastCancelUI) CastCancelUI->SetActive(isShown);
}

bool CastRangeMgr::IsOnCancelRect(const Vec2& screen) const {
    // False until the panel has loaded, so up to then no finger position counts as a cancel.
    return CancelRect && UiSpace::Contains(*CancelRect, screen, UICamera::Instance().UIMainCamera());
}

void CastRangeMgr::OnAppPause(int, bool) {
    // The flag isn't looked at: going to the background and coming back both end the drag.
    OnClickCancelRect();
}

// Casts without a drag, at the first of the skill's current targets. If tower, skill, target or
// camera is missing, nothing happens.
void CastRangeMgr::OnScriptCast(int, AttributeEntity* entity) {
    auto* tower = AsKind<AttributeTower>(entity);
    const auto skill = tower && tower->IsActiveSkillValidNow() ? tower->CurActiveSkill() : nullptr;
    if (!skill || skill->AttackTargets.empty()) return;
    const AttributeEntity* target = BattleProxy::Instance().Datas.GetEntity(skill->AttackTargets.front());
    const Camera* camera = Camera::Main();
    if (!target || !camera) return;
    const Vec3 place = target->PosCurrent();
    // As in Release, the point is set on the tower before the cast.
    UtilBattle::SetActiveSkillPoint(*tower, place);
    SkillCasts::OnCastActiveSkill(*tower, camera->WorldToScreen(place));
}

// The drag

bool CastRangeMgr::IsDragging() {
    // The mode may begin during a drag, which is then ended at the next touch event.
    if (BattleProxy::Instance().IsGuaji()) OnClickCancelRect();
    return mIsCanDrag;
}

bool CastRangeMgr::OnTouchStart(const TouchGesture& gesture) {
    // A further finger during a drag is taken here and starts nothing.
    if (IsDragging()) return true;
    if (BattleProxy::Instance().IsGuaji() || !AttackerTouchMgr::IsCanTouchTower()) return false;
    if (!GuideMgr::Instance().IsBatttleCanTouch()) return false;
    const EntityTower* view = AttackerTouchMgr::GetFirstHitTowerByScreenPos(gesture.position);
    // The ray test goes first and finds a tower even where another object was picked; the picked
    // object is only the second choice.
    if (!view && gesture.pickedObject) view = gesture.pickedObject->GetComponent<EntityTower>();
    AttributeTower* tower = view ? view->Attr() : nullptr;
    const auto skill = tower ? tower->CurActiveSkill() : nullptr;
    if (!skill || !tower->IsActiveSkillValidNow()) return false;
    mFinger = gesture.fingerIndex;
    TouchMgr::Instance().KeepAlone(gesture); // a thumb or palm that rests would make it a pinch
    // Done before InitCast, so that the speeds are recorded before the battle is paused.
    StopAnimations(*view);
    InitCast(*tower, *skill, gesture.position);
    return true;
}

void CastRangeMgr::InitCast(AttributeTower& tower, const PVESkill& skill, const Vec2& screen) {
    constexpr Vec3 kBelowGround{0, -5, 0};
    // Flag and tower are set before the rest: SetRangeVisible reads the one, CheckShowDragArea
    // uses the other unchecked.
    mIsCanDrag = true;
    mTower = &tower;
    Facade::DispatchLuaView(ConstView::HideTopRightUI, true);
    ShowCancelPanel(true);
    BlackBlockController::Show(kBelowGround, std::numeric_limits<int>::max(), true, false);
    BattleController::Instance().PauseBattle();
    const auto data = std::make_shared<ActiveSkillRangeData>();
    data->Owner = &tower;
    data->Center = tower.PosCurrent();
    data->Radius = skill.CastPreviewRange();
    if (rangeComp) {
        rangeComp->Set(data);
    } else {
        rangeComp = UIPoolableFactory::Get<Display>(data);
    }
    // A display that isn't built yet calls back once it is shown. The data is shared, so the
    // callback can still be added after it was handed over.
    if (rangeComp && !rangeComp->IsCreated()) data->OnShown = [this] { OnDisplayLoaded(); };
    SetRangeVisible(true);
    CheckShowDragArea(skill, screen);
    ShowTowerMarks(skill);
    PVESkillDescView::Instance().Show();
    PVESkillDescView::Instance().SetSkillDesc(tower, skill);
}

// The finger may rest meanwhile. Where the tutorial has hidden the display, it stays so.
void CastRangeMgr::OnDisplayLoaded() {
    // By the time the display is there, the drag may be over or the tower may have no active
    // skill.
    const auto skill = mIsCanDrag && rangeComp && mTower ? mTower->CurActiveSkill() : nullptr;
    if (!skill) return;
    // A resting finger sends no new position, so the last one is used again.
    CheckShowDragArea(*skill, mShownFor);
    ShowTowerMarks(*skill);
}

void CastRangeMgr::ShowTowerMarks(const PVESkill& skill) {
    if (skill.CastType != eCastType::SelectTower || !rangeComp) return;
    std::vector<Vec3> places;
    BattleProxy::Instance().Datas.Towers.ForEach([&](AttributeTower& other) {
        // Marks only the towers that this skill may be cast on from mTower.
        if (UtilBattle::IsVallidTowerTarget(*mTower, other, skill)) places.push_back(other.PosCurrent());
    });
    rangeComp->SetTargetMarksPosition(places);
}

bool CastRangeMgr::OnDrag(const TouchGesture& gesture) {
    if (!IsDragging()) return false;
    // Other fingers and an unchanged position need no redraw, but the gesture is still kept from
    // lower layers.
    const bool isNew = gesture.fingerIndex == mFinger && gesture.position != mShownFor;
    // The tower can be removed while the player aims; then nothing more is drawn for it.
    const auto skill = isNew && mTower && !mTower->IsDeleteFun() ? mTower->CurActiveSkill() : nullptr;
    if (skill) {
        SetRangeVisible(true);
        CheckShowDragArea(*skill, gesture.position);
    }
    StopMonsters();
    return true;
}

void CastRangeMgr::CheckShowDragArea(const PVESkill& skill, const Vec2& screen) {
    // Kept for OnDrag, which skips equal positions, and for OnDisplayLoaded.
    mShownFor = screen;
    const Vec3 ground = UtilBattle::GetPos(screen);
    Display* display = rangeComp.get();
    // Only the range needs the display; mask, cancel marks and facing work without it.
    if (display) SetRangeComState(skill, ground, *display, *mTower);
    UtilBattle::AddMask(skill, screen.ToVec3(), *mTower, display);
    const bool isCancel = IsOnCancelRect(screen);
    if (CancelSelectObj) CancelSelectObj->SetActive(isCancel);
    if (NotSelectObj) NotSelectObj->SetActive(!isCancel);
    mTower->ForceFacePos(ground.x, ground.y, ground.z);
}

void CastRangeMgr::SetRangeVisible(bool isVisible) {
    // Outside a drag the display can't be turned on, whatever the caller asks for.
    if (rangeComp) rangeComp->SetShowState(isVisible && mIsCanDrag);
}

bool CastRangeMgr::OnTouchEnd(const TouchGesture& gesture) {
    if (!IsDragging()) return false;
    // Only the finger that began the drag can end it; the others are swallowed.
    if (gesture.fingerIndex != mFinger) return true;
    const Vec2 screen = gesture.position;
    // Vector2Ex::Max as the position means a cancel, as does a release on the cancel area.
    const bool isCancelled = screen == Vector2Ex::Max || IsOnCancelRect(screen);
    // Taken before EndDrag, which empties mTower.
    const Ref<AttributeTower> tower = mTower;
    // Comes before Release, so the pause is lifted when the skill is cast.
    EndDrag();
    if (tower && !tower->IsDeleteFun() && !isCancelled) Release(*tower, screen);
    return true;
}

void CastRangeMgr::OnClickCancelRect() {
    if (mIsCanDrag) EndDrag();
}

void CastRangeMgr::EndDrag() {
    // Cleared first, so a cancel set off by one of the calls below doesn't end the drag a second
    // time.
    mIsCanDrag = false;
    RestoreAnimations();
    BlackBlockController::Hide();
    Facade::DispatchLuaView(ConstView::HideTopRightUI, false);
    ShowCancelPanel(false);
    SetRangeVisible(false);
    BattleProxy::Instance().SetIsPause(false);
    if (const Ref<AttributeTower> tower = std::exchange(mTower, nullptr)) tower->RestoreSkillTargetLayer();
    BattleController::Instance().ShowRange(nullptr);
}

void CastRangeMgr::Release(AttributeTower& tower, const Vec2& screen) {
    const auto skill = tower.CurActiveSkill();
    if (!skill || skill->IsWaitTime()) return; // the scripts may have cast it meanwhile
    const eCastType type = skill->CastType;
    const Vec3 ground = UtilBattle::GetPos(screen), place = tower.PosCurrent();
    const float range = skill->CastPreviewRange();
    // A strip needs the direction or the line of the finger, so its point isn't held within the
    // range, just as in the preview.
    const bool isStrip = type == eCastType::ScrapeByDirection || type == eCastType::HorizontalScrape;
    UtilBattle::SetActiveSkillPoint(tower, isStrip ? ground : UtilBattle::ClampPos(ground, place, range));
    if (type == eCastType::SelectTower || type == eCastType::CurSelectedTarget) {
        AttributeEntity* target =
            type == eCastType::SelectTower
                ? UtilBattle::GetFirstHitTower(screen, tower, *skill)
                : UtilBattle::GetFirstHitMonster(screen, UtilBattle::GetAOERange(*skill), place, range);
        // Without a target nothing is cast. The drag is already over by now, so the player has to
        // aim anew.
        if (!target) return;
        skill->SetAttackTarget(*target);
    }
    SkillCasts::OnCastActiveSkill(tower, screen.ToVec3());
    // Sent only after a cast, not after a cancel or a missed target.
    Facade::DispatchLuaCtrl(ConstCtrl::GuideEventOver);
}

// Animations

void CastRangeMgr::StopAnimations(const EntityTower& tower) {
    // Gives back what an earlier drag stopped, before its record is overwritten.
    RestoreAnimations();
    StopMonsters();
    if (!tower.ComAnimation) return;
    // The speed has to be read before the stop, as RestoreAnimations sets it again.
    towerAnimRecordItem = {tower.ComAnimation, tower.ComAnimation->GetCurAnimSpeed()};
    tower.ComAnimation->ForceStopCurAni();
}

// Some models come, or change, while the player aims.
void CastRangeMgr::StopMonsters() {
    for (const auto& [id, view] : BattleRender::Instance().GetAllRenderBattles()) {
        if (!view || !view->ComAnimation || !AsKind<AttributeEnemy>(view->ComAttribute)) continue;
        RenderComAnimateBase& animation = *view->ComAnimation;
        // Records a speed only when ForceStop was still off. OnDrag comes here again and again,
        // and a later pass would otherwise record the speed of a stopped animation.
        if (!std::exchange(animation.ForceStop, true))
            StopedAnimList.push_back({&animation, animation.GetCurAnimSpeed()});
        // Repeated even for a marked model, as its animation may have changed since the last pass.
        animation.ForceStopCurAni();
    }
}

void CastRangeMgr::RestoreAnimations() {
    // Emptying the list as it is read makes a second call do nothing.
    for (const auto& [animation, speed] : std::exchange(StopedAnimList, {})) {
        // The model may have gone during the drag.
        if (!animation) continue;
        animation->ForceStop = false;
        animation->RecoverCurAniSpeed(speed);
    }
    // The tower was stopped without ForceStop, so only its speed has to come back.
    const auto [animation, speed] = std::exchange(towerAnimRecordItem, {});
    if (animation) animation->RecoverCurAniSpeed(speed);
}

} // namespace Orvan
