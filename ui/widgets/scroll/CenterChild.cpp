/*
 * Brings a scroll view to rest with one of several places in its middle. A finished drag sets
 * isChecking; checkCenter then waits each frame until the content is slow, doCenter picks the
 * nearest place, and OnFrameUpdate steps the content there until stop(true) reports it through
 * onCenter. A new drag or a disabling breaks this off without a report. The derived classes supply
 * the scroll view and the places, and CenterToPoint can also jump without any motion.
 * OnObjectStart must have run first, as it sets the view and the axis.
 */
#include "ui/widgets/scroll/CenterChild.h"

#include <algorithm>

#include "engine/EngineTime.h"
#include "engine/ui/UiSpace.h"
#include "ui/widgets/scroll/ISCVCenter.h"
#include "ui/widgets/scroll/ScrollRectDragEvent.h"

namespace Orvan {

ORVAN_DEFINE(Centring)
ORVAN_DEFINE(CenterChild)
ORVAN_DEFINE(WrapContentCenterChild)
ORVAN_DEFINE(LoopCenterChild)
ORVAN_DEFINE(CenterToPoint)

void Centring::Describe(TypeInfo& type) {
    type.Field("doCenterOnVelocity", &Centring::doCenterOnVelocity)
        .Field("centerSpeed", &Centring::centerSpeed)
        .Field("setMovementTyeCenter", &Centring::setMovementTyeCenter);
}

void Centring::OnObjectStart() {
    if (!_scrollView) _scrollView = FindView();
    if (!_scrollView) return;
    // Lets the first and the last item rest in the middle too, which other bounds may not allow.
    if (setMovementTyeCenter) _scrollView->movementType = MovementType::Center;
    _scrollView->inertia = true;
    // Read only here, so a later change of `horizontal` is not followed.
    axis = _scrollView->horizontal ? Axis::Horizontal : Axis::Vertical;
    auto& drags = ScrollRectDragEvent::Of(_scrollView->GetSceneObject());
    ScrollRectDragEvent::Join(drags.onBeginDrag, {this, &Centring::OnBeginDrag});
    ScrollRectDragEvent::Join(drags.onEndDrag, {this, &Centring::OnEndDrag});
}

Transform* Centring::Content() const {
    return _scrollView ? _scrollView->content.get() : nullptr;
}

// Needs a content: OnFrameUpdate and Jump check for one before they lead here.
float Centring::Position() const {
    return Along(Content()->LocalPosition().ToVec2(), axis);
}

void Centring::MoveTo(float position) {
    Vec3 place = Content()->LocalPosition();
    (axis == Axis::Horizontal ? place.x : place.y) = position;
    Content()->SetLocalPosition(place);
}

void Centring::stop(bool isFinish) {
    if (!_scrollView) return;
    isChecking = _centering = false;
    _scrollView->inertia = true;
    // The call comes last and on a copy, so the callback finds the state settled and may replace
    // onCenter while it runs.
    if (const auto call = onCenter; call && isFinish) call(centerChild.get());
}

void Centring::OnObjectDisabled() {
    // Read before stop, which clears both flags. An unfinished drag counts as well, because its
    // end may not be heard while the object is hidden.
    const bool isBetween = std::exchange(mIsDragged, false) || isChecking || _centering;
    stop(false);
    isChecking = isBetween; // when it is shown again
}

void Centring::OnBeginDrag(PointerData&) {
    stop(false);
    mIsDragged = true;
}

void Centring::OnEndDrag(PointerData& data) {
    if (!_scrollView->IsLedBy(data)) return;
    mIsDragged = false;
    // A content beyond its ends comes back by itself.
    if (_scrollView->CalculateOffset({0, 0}) == Vec2{0, 0}) isChecking = true;
}

void Centring::OnFrameUpdate() {
    if (!Content()) return;
    if (isChecking) return checkCenter();
    if (!_centering) return;
    // Lists move their content when cells come or go, and the chosen place may go itself.
    const std::vector<Transform*> places = Places();
    // A place that was hidden while others are still visible is missing from Places as well, so
    // the nearest one is chosen anew.
    if (!centerChild || std::ranges::find(places, &centerChild->GetTransform()) == places.end())
        return doCenter();
    Aim(centerChild->GetTransform());
    const float position = Position(), left = std::abs(position - _targetPos);
    // Slows down towards the target but covers at least 2 units a frame. With 100 units left, a
    // speed of 3 and frames of 0.02 seconds the step is 6; below about 33 units the minimum takes
    // over. With 2.5 left, a step of 2 would leave 0.5, so the content is set right on the target.
    const float step = std::min(left, std::max(left * centerSpeed * EngineTime::DeltaTime(), 2.0f));
    if (left - step >= 1) return MoveTo(position + std::copysign(step, _targetPos - position));
    MoveTo(_targetPos);
    _scrollView->StopMovement(); // it may have been on its way back inside its bounds
    stop(true);
}

void Centring::checkCenter() {
    const Vec3 middle = Content()->ToLocal(_scrollView->GetTransform().Position());
    const Rect bounds = UiSpace::Local(*Content());
    // If the middle of the view lies outside the content, it centres at once, however fast the
    // content still is.
    const bool isBeyond =
        middle.x < bounds.x || middle.x > bounds.XMax() || middle.y < bounds.y || middle.y > bounds.YMax();
    if (isBeyond || std::abs(Along(_scrollView->velocity, axis)) < doCenterOnVelocity) doCenter();
}

void Centring::doCenter() {
    isChecking = _centering = false;
    _scrollView->StopMovement();
    // A glide would work against the steps of OnFrameUpdate. stop turns it on again.
    _scrollView->inertia = false;
    const auto distance = [this](const Transform* place) {
        return std::abs(Along(_scrollView->GetTransform().ToLocal(place->Position()).ToVec2(), axis));
    };
    const std::vector<Transform*> places = Places();
    // Of two places equally far away, the one earlier in Places wins.
    const auto nearest = std::min_element(places.begin(), places.end(),
                                          [&](auto* a, auto* b) { return distance(a) < distance(b); });
    if (nearest == places.end()) return;
    centerChild = &(*nearest)->GetSceneObject();
    Aim(**nearest);
    _centering = true;
}

void Centring::Aim(const Transform& place) {
    // Moving the content by the negative offset of the place brings that place to the view's
    // origin: with the content at -300 and the place at +40, the target is -340.
    _targetPos = Position() - Along(_scrollView->GetTransform().ToLocal(place.Position()).ToVec2(), axis);
}

ISCVCenter* CenterChild::FindView() const {
    return GetComponent<ISCVCenter>();
}

std::vector<Transform*> CenterChild::Places() const {
    std::vector<Transform*> all, visible;
    for (int i = 0; i < Content()->ChildCount(); ++i) {
        Transform* child = Content()->Child(i);
        if (!child) continue;
        all.push_back(child);
        if (child->GetSceneObject().ActiveInHierarchy() && child->LocalScale() != Vec3::Zero)
            visible.push_back(child);
    }
    // Hidden children count only when there are no visible ones.
    return visible.empty() ? all : visible;
}

void CenterToPoint::Describe(TypeInfo& type) {
    type.Field("Points", &CenterToPoint::Points).Field("_scrollView", &CenterToPoint::_scrollView);
}

ISCVCenter* CenterToPoint::FindView() const {
    return GetSceneObject().GetComponentInParents<ISCVCenter>();
}

std::vector<Transform*> CenterToPoint::Places() const {
    std::vector<Transform*> places;
    for (const Ref<Transform>& point : Points)
        if (point) places.push_back(point.get());
    return places;
}

void CenterToPoint::OnObjectStart() {
    Centring::OnObjectStart();
    // Jump does nothing before this. A choice made earlier by CenterToChildByIndex waits in
    // centerChild and is carried out here, once the view and the axis are known.
    _isStarted = true;
    Jump();
}

void CenterToPoint::CenterToChildByIndex(int index) {
    const Transform* child = GetTransform().Child(index);
    const std::vector<Transform*> places = Places();
    if (!child || places.empty()) return;
    const Vec3 at = child->Position();
    // Compares whole distances in world space, not just those along the axis as doCenter does.
    centerChild = &(*std::min_element(places.begin(), places.end(), [&](auto* a, auto* b) {
                       return Vec3::Distance(a->Position(), at) < Vec3::Distance(b->Position(), at);
                   }))->GetSceneObject();
    Jump();
}

// Does not call onCenter.
void CenterToPoint::Jump() {
    if (!_isStarted || !centerChild || !Content()) return;
    Aim(centerChild->GetTransform());
    MoveTo(_targetPos);
}

} // namespace Orvan
