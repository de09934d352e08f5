/*
 * Carries out tutorial steps for a script controller: it finds a target, shows it over the dark
 * background, lays a touch area on it and sends touches back to the script. Init has to come
 * first, as it builds the root, background and touch area. In a step _doSearching fills
 * _currentRaycastGO, _doUITarget or _doSceneTarget makes it the target, and _doUINormal or
 * _doSceneNormal moves the touch area there. A UI target is raised through UIDepth and released by
 * _clearCurrentUIDepth. A scene target changes layers and camera depth, which _clearSceneTarget
 * restores.
 */
#include "ui/guide/GuideMgr.h"

#include "core/SEntity.h"
#include "core/log/Logger.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/ConstLayer.h"
#include "core/util/Util.h"
#include "core/util/UtilClick.h"
#include "core/util/UtilGameObject.h"
#include "engine/ui/LayoutGroup.h"
#include "platform/GameSettings.h"
#include "ui/LuaPanel.h"
#include "ui/UICamera.h"
#include "ui/ViewMgr.h"
#include "ui/ViewTool.h"
#include "ui/binder/WidgetKind.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/MaskEx.h"
#include "ui/guide/GuideBattle.h"

namespace Orvan {

ORVAN_DEFINE_AS(GuideMgr, "Orvan.Guide.GuideMgr")

namespace {

// Answers while no battle is installed, so callers of Get need no null check. Its empty
// GetPosition leaves TryDoFingerAnim without an end point.
class NoBattle : public IGuideBattle {
    SceneObject* FindViewAt(Vec2) override { return nullptr; }
    Skill GetActiveSkill(const SceneObject&) override { return Skill::None; }
    std::optional<Vec3> GetPosition(int) override { return {}; }
    void ShowRanges(const SceneObject&, Vec2, std::optional<Vec2>, int) override {}
    void HideRanges() override {}
    void SetCastRangeVisible(bool) override {}
    void SetLifted(const SceneObject&, bool) override {}
    float GetEffectCamDepth() override { return 0; }
    void SetEffectCamDepth(float) override {}
};

IGuideBattle* sBattle = nullptr;

} // namespace

// The choice is made at each call, so don't keep the reference beyond the next Install.
IGuideBattle& IGuideBattle::Get() {
    static NoBattle none;
    return sBattle ? *sBattle : none;
}

// The battle is not owned: install null before it is destroyed, and Get falls back to the empty
// one.
void IGuideBattle::Install(IGuideBattle* battle) {
    sBattle = battle;
}

// The table goes first, as the self of the script method. A name without a function is passed over
// silently.
template <class... Args> void GuideMgr::CallCtrl(const char* name, const Args&... args) const {
    if (const ScriptFunction function = _luaCtrl.GetFunction(name)) function(_luaCtrl, args...);
}

SceneObject* GuideMgr::Init(const ScriptTable& luaCtrl) {
    _luaCtrl = luaCtrl;
    _rectRoot = _newTemplateGO("GuideMgr");
    SceneObject& root = _rectRoot->GetSceneObject();
    ViewMgr::Instance().AddToAndCanvas(ROOT_GUIDE, root);

    _rectBg = _newTemplateGO("goBg");
    _rectBg->SetParent(_rectRoot.get(), false);
    _imgBg = _rectBg->AddComponent<ImageEx>();
    _imgBg->color = Color::From({0, 0, 0, 180});
    _imgBg->IsNull = false;
    // Touches on the background go to the script directly, without the UtilClick check that
    // OnTouch makes.
    _rectBg->AddComponent<ButtonEx>()->AddPointerClick(
        [](PointerData& data) { Facade::DispatchLuaCtrl(ConstCtrl::GuideTouchBg, &data); });

    _rectTouch = _newTemplateGO("_goTouch");
    _rectTouch->SetParent(_rectRoot.get(), false);
    _rectTouch->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    _rectTouch->SetOffsets({0, 0}, {0, 0});
    _rectTouch->AddComponent<Empty4Raycast>();
    _btnTouch = _rectTouch->AddComponent<ButtonEx>();
    _btnTouch->AddPointerClick({this, &GuideMgr::OnTouch});
    // The touch area reports twice: clicks go through the button to OnTouch, while presses and
    // drags go straight to _drag.
    auto* trigger = _rectTouch->AddComponent<OrvanEventTrigger>();
    trigger->onDown += {&_drag, &GuideDrag::OnDown};
    trigger->onDragBegin += {&_drag, &GuideDrag::OnDragBegin};
    trigger->onDrag += {&_drag, &GuideDrag::OnDrag};
    trigger->onDragEnd += {&_drag, &GuideDrag::OnDragEnd};
    trigger->onUp += {&_drag, &GuideDrag::OnUp};
    // Comes last so that the background and the touch area, by now children of the root, get the
    // layer too.
    UtilGameObject::ChangeLayerRecursively(_rectRoot.get(), ConstLayer::UI_GUIDE);
    return &root;
}

Transform* GuideMgr::_newTemplateGO(const std::string& name) {
    return &Util::AddRectTransform(*SceneObject::Create(name));
}

// A running drag is broken off before hiding, because the touch area that would report its end
// goes inactive with the root.
void GuideMgr::SetActiveRoot(bool active) {
    if (!active) _drag.BreakOff();
    _rectRoot->GetSceneObject().SetActive(active);
}

// Layers and camera depth of a scene target stay as they are here; putting them back is left to
// _clearSceneTarget.
void GuideMgr::_doStop() {
    SetEffectCamActive(true);
    SetActiveRoot(false);
    _currentRaycastGO = nullptr;
    _currentRaycastTransform = _currentSceneRaycastTransform = nullptr;
    _clearCurrentUIDepth(); // nobody could find it later
}

// Asking for true still switches the camera off while IsNeedActiveCam is false, so set that flag
// first.
void GuideMgr::SetEffectCamActive(bool active) {
    if (const Ref<Camera>& camera = ViewMgr::Instance().Camera2DFront)
        camera->SetEnabled(active && IsNeedActiveCam);
}

// Step and Normal alone are not enough. In Normal with IsChecking false and a background that
// takes no rays this is false, and IsBatttleCanTouch lets the battle have the touches.
bool GuideMgr::IsRunning() const {
    if (_state == eGuideState::Stop || _state == eGuideState::CheckCondition) return false;
    return IsChecking || (_imgBg && _imgBg->raycastTarget);
}

// Buttons are first looked up by panel and node name; if that fails, and for the other search
// types at once, the full path decides. A hidden object gives false but stays in
// _currentRaycastGO.
bool GuideMgr::_doSearching(const std::string& fullPath, int searchType, const std::string& basePath,
                            const std::string& nodeName) {
    _currentRaycastGO = nullptr;
    if (searchType == UI_BTN) _currentRaycastGO = LuaPanel::TryFindGO(basePath, nodeName, btn_);
    if (searchType == UI_LONG_PRESS_BTN) _currentRaycastGO = LuaPanel::TryFindGO(basePath, nodeName, btnLP_);
    if (!_currentRaycastGO) _currentRaycastGO = SceneObject::Find(fullPath);
    return _currentRaycastGO && _currentRaycastGO->ActiveInHierarchy();
}

void GuideMgr::_doUITarget() {
    if (!_currentRaycastGO) return Logger::LogInfo("_currentRaycastGO is null");
    SetEffectCamActive(false);
    UIBehaviour* control = _currentRaycastGO->GetComponentInParents<Button>();
    if (!control) control = _currentRaycastGO->GetComponentInParents<Toggle>();
    // Must run before _currentUIComp is replaced, since it works on the old control. The same
    // control keeps its raised order.
    if (_currentUIComp && _currentUIComp != control) _clearCurrentUIDepth();
    // The layout is rebuilt before the size is read, or the touch area could get the size from
    // before the layout.
    if (const auto* group = _currentRaycastGO->GetComponentInParents<LayoutGroup>())
        Layout::Rebuild(group->GetTransform());
    constexpr float kLeast = 50;
    const Vec2 size = _currentRaycastGO->GetTransform().RectSize();
    // Small targets get at least 50 on each side: 30 by 80 becomes 50 by 80.
    _setTouchSize(std::max(size.x, kLeast), std::max(size.y, kLeast));
    _currentRaycastTransform = &_currentRaycastGO->GetTransform();
    _currentUIComp = control;
}

// Lowers the control that ResetCurrentOrder raised. The member is emptied first, so a second call
// finds nothing to do.
void GuideMgr::_clearCurrentUIDepth() {
    const Ref<UIBehaviour> control = std::exchange(_currentUIComp, nullptr);
    if (!control) return;
    SceneObject& object = control->GetSceneObject();
    for (UIDepth* depth : object.GetComponentsInChildren<UIDepth>(true))
        depth->ClearGuideOrder();
    UIDepth* own = object.GetComponent<UIDepth>();
    if (!own) return;
    UtilGameObject::RemoveComponent(own);
    // Two frames later the object may be gone or hidden, hence the Ref and the check: one hidden
    // meanwhile must not be switched on here.
    Gamer::Get<CompTimer>()->RunFrame(2, [shown = Ref(&object)](const Value&) {
        if (!shown || !shown->ActiveSelf()) return;
        shown->SetActive(false); // its graphics find their canvas again
        shown->SetActive(true);
    });
}

// Needs a current control with a canvas above it; the Ref makes a missing canvas throw instead of
// being read through null.
int GuideMgr::GetCurrentOrder() const {
    return Ref(_currentUIComp->GetSceneObject().GetComponentInParents<Canvas>())->sortingOrder;
}

// The control gets a UIDepth of its own if it has none, and the ones below it receive the same
// order.
void GuideMgr::ResetCurrentOrder(int order) {
    SceneObject& object = _currentUIComp->GetSceneObject();
    UtilGameObject::AddComponetIfNone<UIDepth>(&object);
    for (UIDepth* depth : object.GetComponentsInChildren<UIDepth>(true))
        depth->SetGuideOrder(order);
}

void GuideMgr::ResetOrder(SceneObject& object, int order) {
    if (UIDepth* depth = object.GetComponentInChildren<UIDepth>(true)) depth->SetOrder(order);
    Util::SetUIDepth(&object, true);
}

void GuideMgr::ResetRootOrder(int order) {
    // The component is added at the first call and kept for later ones.
    if (!_compDepthRoot)
        _compDepthRoot = UtilGameObject::AddComponetIfNone<UIDepth>(&_rectRoot->GetSceneObject());
    _compDepthRoot->SetOrder(order);
    _compDepthRoot->ResetOrder(true);
}

void GuideMgr::_doSceneTarget() {
    constexpr float kAboveBackground = 6;
    if (!_currentRaycastGO) return Logger::LogInfo("_currentRaycastGO is null");
    // Set before the camera call, which would otherwise turn the camera off.
    IsNeedActiveCam = true;
    SetEffectCamActive(true);
    _currentSceneRaycastTransform = &_currentRaycastGO->GetTransform();
    // Saved only once until _clearSceneTarget. If the depth was 2, a second target would otherwise
    // save the 6 set below as the original.
    if (!_originEffectDepth) _originEffectDepth = IGuideBattle::Get().GetEffectCamDepth();
    // The former target is put back before the new one is noted, and the same target is not lifted
    // twice. SetLifted runs before the loop below, so parts the battle moves to FxLayer itself are
    // not recorded.
    if (_lifted != _currentSceneRaycastTransform) {
        PutLiftedBack();
        _lifted = _currentSceneRaycastTransform;
        IGuideBattle::Get().SetLifted(*_currentRaycastGO, true);
    }
    for (const Transform* part : _currentRaycastGO->GetComponentsInChildren<Transform>(true)) {
        SceneObject& object = part->GetSceneObject();
        // This also keeps a repeated call for the same target from recording FxLayer as the
        // original layer of a part.
        if (object.layer == ConstLayer::FxLayer) continue; // the battle has lifted it
        _originSceneGOLayer.emplace_back(&object, std::exchange(object.layer, ConstLayer::FxLayer));
    }
    IGuideBattle::Get().SetEffectCamDepth(kAboveBackground);
}

// Clearing the flag does not switch the camera off by itself; the next SetEffectCamActive does.
// Without a saved depth the camera depth is left alone.
void GuideMgr::_clearSceneTarget() {
    ClearFingerTween();
    IsNeedActiveCam = false;
    if (_originEffectDepth) IGuideBattle::Get().SetEffectCamDepth(*_originEffectDepth);
    _originEffectDepth.reset();
    PutLiftedBack();
}

// Undoes the lifting in reverse: first the layers recorded here, then the battle's own part. Both
// members are emptied on the way, so nothing is restored twice.
void GuideMgr::PutLiftedBack() {
    for (const auto& [part, layer] : std::exchange(_originSceneGOLayer, {}))
        if (part) part->layer = layer;
    if (const Ref<Transform> lifted = std::exchange(_lifted, nullptr))
        IGuideBattle::Get().SetLifted(lifted->GetSceneObject(), false);
}

void GuideMgr::_doUINormal(float offsetX, float offsetY, bool isCheckVisibility) {
    if (const Ref<Transform> target = _currentRaycastTransform) {
        // The pivot is dealt with before the position, because the position of a rect is where its
        // pivot lies.
        ViewTool::SetRectPivotByRect(*target, *_rectTouch);
        _rectTouch->SetPosition(target->Position());
        _rectTouch->SetLocalPosition(_rectTouch->LocalPosition() + Vec3{offsetX, offsetY, 0});
        if (target->GetSceneObject().ActiveInHierarchy()) return;
    } else {
        Logger::LogError("_currentRaycastTransform 为空，如果该步骤的跳过已在步骤数据中处理，请忽略");
    }
    // Reached only with a missing or hidden target; the script may then jump over the step.
    if (isCheckVisibility) CallCtrl("_btnJump");
}

void GuideMgr::_doSceneNormal(float offsetX, float offsetY) {
    if (!_rectTouch || !_currentSceneRaycastTransform) return;
    const Vec2 place =
        UICamera::Instance().FromScenePoint(_currentSceneRaycastTransform->Position(), nullptr);
    // The touch area keeps its own z, and the offset is added afterwards in local units.
    _rectTouch->SetPosition(place.ToVec3(_rectTouch->Position().z));
    _rectTouch->SetLocalPosition(_rectTouch->LocalPosition() + Vec3{offsetX, offsetY, 0});
}

void GuideMgr::_setTouchSize(float width, float height) {
    _rectTouch->SetAnchors({0.5f, 0.5f}, {0.5f, 0.5f});
    _rectTouch->SetOffsets({0.5f, 0.5f}, {0.5f, 0.5f});
    // With both anchors on one point sizeDelta is the size itself; with stretched anchors it would
    // be added to the parent's size. It comes after the offsets, which change the size as well.
    _rectTouch->AddRect().sizeDelta = {width, height};
}

void GuideMgr::_setTouchSizeFull() {
    _rectTouch->SetAnchors({0, 0}, {1, 1});
    _rectTouch->SetOffsets({0, 0}, {0, 0});
}

// This also feeds IsRunning: without rays on the background the guide counts as running only while
// IsChecking is set.
void GuideMgr::SetBgRaycast(bool isRaycast) {
    _imgBg->raycastTarget = isRaycast;
}

void GuideMgr::SetBgAlpha(float alpha) {
    _imgBg->SetAlpha(alpha);
}

void GuideMgr::UpdateAntiMask(AntiMask& mask) {
    mask.SetData();
}

void GuideMgr::SetRectAnchor(AntiMask& mask, float minX, float minY, float maxX, float maxY) {
    ViewTool::SetRectAnchor(*mask.targetRectTransform, minX, minY, maxX, maxY);
}

void GuideMgr::OnTouch(PointerData& data) {
    if (UtilClick::IsVaildTouch()) Facade::DispatchLuaCtrl(ConstCtrl::GuideTouch, &data);
}

// Takes the same way as a real touch, so UtilClick may turn it down too. The data is destroyed
// right after, so receivers must not keep it.
void GuideMgr::TestTouch() {
    const Ref<PointerData> data = New<PointerData>();
    OnTouch(*data);
    ObjectHeap::Destroy(*data);
}

void GuideMgr::_doUITouch() {
    if (!_currentUIComp) {
        // With a limit of 3, four calls in a row may fail to find a control; the fifth logs the
        // error and asks the script for the next group.
        if (_countUIError > GameSettings::MaxGuideUIErrorFindCount) {
            CallCtrl("_logError",
                     "current ui component is null. _countUIError " + std::to_string(_countUIError));
            CallCtrl("ToNextGroup");
            return;
        }
        ++_countUIError;
        // If this finds the control, the same call goes on to press it.
        _doUITarget();
        if (!_currentUIComp) return;
    }
    _countUIError = 0;
    if (auto* button = As<Button>(_currentUIComp)) {
        button->onClick();
    } else if (auto* toggle = As<Toggle>(_currentUIComp)) {
        // Sets the toggle on rather than flipping it, so one that is already on stays on.
        toggle->SetIsOn(true);
    }
}

// The scene point is converted once, so the stored point does not follow later camera movement.
void GuideMgr::SetAppointedGuidePos(float x, float y, float z, bool isAdjustPosByAngle) {
    _drag._appointedPos = UICamera::Instance().FromScenePoint({x, y, z}, nullptr);
    _drag._isAdjustPosByAngle = isAdjustPosByAngle;
}

void GuideMgr::SetAppointedTransform(const std::string& path) {
    _drag._appointedTransform = path.empty() ? nullptr : &Ref(SceneObject::Find(path))->GetTransform();
}

void GuideMgr::ShowFinger(bool isShown) {
    if (_rectFinger) _rectFinger->GetSceneObject().SetActive(isShown);
}

void GuideMgr::ClearFingerTween() {
    if (const Ref<Tween> running = std::exchange(_tweenFinger, nullptr)) running->Kill();
}

// The first finger passed in is kept, and later calls move that one while it exists. Without an
// end point the old animation is stopped and no new one begins.
void GuideMgr::TryDoFingerAnim(SceneObject& finger) {
    if (!_rectFinger) _rectFinger = &finger.GetTransform();
    if (_tweenFinger) _rectFinger->SetLocalPosition({0, 0, 0});
    ClearFingerTween();

    std::optional<Vec2> end;
    const auto toScene = [&](const Vec3& place) {
        end = UICamera::Instance().FromScenePoint(place, nullptr);
    };
    // An appointed point counts only while no entity is appointed; then comes the appointed
    // transform, and last the entity's position from the battle.
    if (_drag._appointedAttrID == GuideDrag::kNone && _drag.HasAppointedPos()) {
        end = _drag._appointedPos;
    } else if (_drag._appointedTransform) {
        toScene(_drag._appointedTransform->Position());
    } else if (const auto place = IGuideBattle::Get().GetPosition(_drag._appointedAttrID)) {
        toScene(*place);
    }
    if (!end) return;

    Transform* const rect = _rectFinger.get();
    rect->SetLocalScale({2, 2, 2});
    rect->SetLocalPosition({0, 0, 0});
    Sequence* sequence = Sequence::Create(&rect->GetSceneObject());
    // One round takes 1.2 seconds: 0.2 to shrink from double to normal size, then 1 to move from
    // the parent's origin to the end point.
    sequence->Append(Tween::To(
        rect, 0.2f, Vec3::One, [rect] { return rect->LocalScale(); },
        [rect](const Vec3& scale) { rect->SetLocalScale(scale); }));
    sequence->Append(Tween::To(
        rect, 1, end->ToVec3(), [rect] { return rect->Position(); },
        [rect](const Vec3& place) { rect->SetPosition(place); }));
    // Repeats without end, until ClearFingerTween kills it.
    sequence->loops = -1;
    _tweenFinger = sequence;
}

void GuideMgr::SyncArrow(Transform& arrow, const Transform& target) {
    constexpr float kHeight = 110;
    SceneObject& layer = ViewMgr::Instance().GetCanvasRect(ROOT_ABSOLUTE_TOP).GetSceneObject();
    const Vec2 from = ViewTool::GetLocalPosWith(arrow.GetSceneObject(), layer).ToVec2();
    const Vec2 way = UICamera::Instance().GetRectLocalPos(target.Position()) - from;
    arrow.AddRect().sizeDelta = {way.Length(), kHeight};
    const float angle = Vec2::Angle({1, 0}, way);
    // Vec2::Angle has no sign, so the direction of y supplies it: a way of (0, -100) gives length
    // 100 and angle 90, turned to -90.
    arrow.SetLocalEuler({0, 0, way.y < 0 ? -angle : angle});
}

} // namespace Orvan
