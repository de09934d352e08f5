/*
 * Lets a finger move a skill's area over the ground and reports the place of release to the
 * scripts. Init registers a touch layer and makes this object the current one; Clear undoes both.
 * The handlers do their work only while _isCanDrag is set, which OnSelectSkill does together with
 * the size and shape that ShowArea draws. SetSelectSkillRange also takes the touch root out of UI
 * mode, and a release or a cancel puts it back.
 */
#include "battle/hud/cast/HeroSkillCastMgr.h"

#include "battle/hud/cast/CastAreaMgr.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/TouchPicking.h"
#include "battle/pve/views/IBattleViews.h"
#include "core/SceneRoot.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

ORVAN_DEFINE(HeroSkillCastMgr)

namespace {

constexpr Color kBlue{0, 0, 1, 1};

void SetUiMode(bool isUiMode) {
    const Ref<SceneObject> event = SceneRoot::Instance().GetRoot(RootTag::Event);
    if (auto* gestures = event ? event->GetComponent<TouchGestures>() : nullptr)
        gestures->isUiMode = isUiMode;
}

} // namespace

void HeroSkillCastMgr::Init() {
    constexpr int kPriority = 80000;
    _layer = std::make_shared<LayerInfo>(kPriority);
    LayerInfo& calls = *_layer;
    using T = TouchEventType;
    calls[T::TouchStart] = {this, &HeroSkillCastMgr::OnTouchStart};
    calls[T::TouchEnd] = {this, &HeroSkillCastMgr::OnTouchEnd};
    calls[T::Drag] = calls[T::Swipe] = {this, &HeroSkillCastMgr::OnDrag};
    calls[T::DragBegin] = calls[T::SwipeBegin] = {this, &HeroSkillCastMgr::OnDragBegin};
    calls[T::DragEnd] = calls[T::SwipeEnd] = {this, &HeroSkillCastMgr::OnDragEnd};
    TouchMgr::Instance().AddLayer(_layer);
    Current = this;
}

void HeroSkillCastMgr::Clear() {
    Current = nullptr;
    OnSelectSkillCancel();
    // The exchange empties _layer as it is removed, so a second Clear, or one without Init,
    // removes nothing.
    if (_layer) TouchMgr::Instance().RemoveLayer(std::exchange(_layer, nullptr));
}

void HeroSkillCastMgr::OnSelectSkill(float w, float h, eRangeType type) {
    width = w;
    height = h;
    rangeType = type;
    _isCanDrag = true;
}

void HeroSkillCastMgr::SetSelectSkillRange(float w, float h, eRangeType type) {
    OnSelectSkill(w, h, type);
    SetUiMode(false);
}

// The finger may still be down.
void HeroSkillCastMgr::OnSelectSkillCancel() {
    // Without a selection this returns early, so a needless cancel leaves the area and the UI mode
    // untouched.
    if (!std::exchange(_isCanDrag, false)) return;
    CastAreaMgr::Instance().Active(false, eRangeType::Circle);
    SetUiMode(true);
}

void HeroSkillCastMgr::ShowArea(const Vec3& place) const {
    CastAreaMgr::Instance().Drag(place, width, height, kBlue);
    CastAreaMgr::Instance().Active(true, rangeType);
}

bool HeroSkillCastMgr::OnTouchStart(const TouchGesture& gesture) {
    if (!_isCanDrag) return false;
    const auto hits = UtilBattle::GetHits(gesture.position);
    // The first touch places the area where the ray meets the first hit, while later drags use the
    // ground under the finger. With no hit nothing is shown until the finger moves, yet the touch
    // is still answered with true.
    if (!hits.empty()) ShowArea(UtilBattle::ScreenRay(gesture.position).GetPoint(hits.front().distance));
    return true;
}

bool HeroSkillCastMgr::OnDrag(const TouchGesture& gesture) {
    if (_isCanDrag) ShowArea(UtilBattle::GetPos(gesture.position));
    return _isCanDrag;
}

// The selection stays on after a release, so further touches move the area again until
// OnSelectSkillCancel.
bool HeroSkillCastMgr::OnTouchEnd(const TouchGesture& gesture) {
    if (!_isCanDrag) return false;
    const Vec3 ground = UtilBattle::GetPos(gesture.position);
    CastAreaMgr::Instance().Active(false, eRangeType::Circle);
    CastAreaMgr::Instance().Drag(ground, width, height, kBlue);
    BattleController::Instance().ShowRange(nullptr);
    Facade::DispatchLuaView(ConstView::BattleSkillTouchEnd, gesture.position, ground);
    SetUiMode(true);
    return false;
}

} // namespace Orvan
