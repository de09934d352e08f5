// The part of the grid that follows the viewport and goes to items.

#include <algorithm>

#include "engine/EngineTime.h"
#include "engine/ui/Selectable.h"
#include "platform/audio/AudioMgr.h"
#include "ui/widgets/lists/WrapContent.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

// Lets items follow the viewport and fills only those that got another place. The argument is not
// used, so CreateItems can call this with an empty one.
void WrapContent::OnChange(Vec2) {
    if (!initSuccess) return;
    FitView();
    for (int i = 0; i < Size(); ++i) { // filling one may change the list
        const Ref<Transform> item = childTrans[static_cast<std::size_t>(i)];
        if (item && Follow(*item)) Fill(*item, IndexAt(item->Rect()->anchoredPosition));
    }
    OnMoved();
}

// By whole lengths of the pool, until it is as near to the middle as it can be.
bool WrapContent::Follow(Transform& item) const {
    Vec2& place = item.AddRect().anchoredPosition;
    // Both distances run along the scrolling axis. The grid's position counts from the viewport's
    // middle, so adding it to the item's place gives the distance from there.
    const float pool = PoolLength(), way = Way(place), fromMiddle = Way(place + GetGridRootPos());
    if (!(pool > 0) || std::abs(fromMiddle) <= pool / 2) return false;
    const float last = Along(sizeDelta, axis) - static_cast<float>(CellLength()) / 2,
                first = Way(mFirstItemPos);
    // With a pool of 600, an item 700 before the middle gets ceil(1.17 - 0.5) = 1 step onwards and
    // lands 100 before it.
    float steps = -std::copysign(std::ceil(std::abs(fromMiddle) / pool - 0.5f), fromMiddle);
    // The steps are limited to places between the first and the last line. The tolerance keeps a
    // quotient of 1.9999 from losing a whole step.
    steps = std::min(steps, std::floor((last - way) / pool + 0.001f));
    steps = std::max(steps, std::ceil((first - way) / pool - 0.001f));
    const Vec2 next = place + Onwards(steps * pool);
    // The last line may not be full. An item that would land on a place without data stays where
    // it is.
    if (steps == 0 || IndexAt(next) < 0) return false;
    place = next;
    return true;
}

// The centre is looked for only when somebody listens. The new index is stored before the call, so
// a listener that moves the grid does not hear of the same one again.
void WrapContent::OnMoved() {
    const Transform* centre = onCenterItem ? CurCenterChild() : nullptr;
    const int index = centre ? IndexAt(centre->Rect()->anchoredPosition) : -1;
    if (index >= 0 && std::exchange(lastCenterIndex, index) != index)
        onCenterItem(&centre->GetSceneObject(), index);
    ShowArrows();
    if (Config().doScale) ScaleItems();
    if (!Config().IsReverseSibling) return;
    // Putting each in front in turn reverses their order, so items made later lie below earlier
    // ones.
    for (const Ref<Transform>& item : childTrans)
        if (item) item->SetAsFirst();
}

void WrapContent::ShowArrows() {
    const auto show = [](const Ref<SceneObject>& arrow, bool isOn) {
        if (arrow && arrow->ActiveSelf() != isOn) arrow->SetActive(isOn);
    };
    // Content of 1000 in a view of 400 can go 600. The left arrow shows from just over 1 on, the
    // right one until 599. Content shorter than the view shows neither.
    const float passed = Way(mStartGridRootPos - GetGridRootPos()),
                left = Along(sizeDelta, axis) - ViewLength();
    show(Config().DirectLeft, left >= 0 && passed > 1);
    show(Config().DirectRight, left >= 0 && passed < left - 1);
}

// Larger ones lie above.
void WrapContent::ScaleItems() {
    const float least = Config().minScale, most = Config().maxScale;
    _listTsForScale.clear();
    for (const Ref<Transform>& item : childTrans) {
        if (!item) continue;
        _listTsForScale.push_back(item.get());
        if (item->LocalScale() == Vec3::Zero) continue;
        // 0 in the middle of the viewport and 1 at its edge. With scales from 0.5 to 1, the middle
        // gets 1, the edge 0.75 and a whole viewport away 0.5.
        const float far =
            std::abs(Way(item->Rect()->anchoredPosition + GetGridRootPos())) / (ViewLength() / 2);
        const float scale = Lerp(least, most, (1 - far) * (most - least) + least);
        item->SetLocalScale(Vec3::One * (scale * Config().prefabScale));
    }
    std::sort(_listTsForScale.begin(), _listTsForScale.end(),
              [](const Transform* a, const Transform* b) { return a->LocalScale().x < b->LocalScale().x; });
    for (Transform* item : _listTsForScale)
        item->SetAsLast();
}

// Measures both ways from the viewport's middle. Items scaled to zero or without data do not
// count, and of two equally near the earlier made one wins.
Transform* WrapContent::CurCenterChild() const {
    Transform* nearest = nullptr;
    float least = 0;
    for (const Ref<Transform>& item : childTrans) {
        if (!item || item->LocalScale() == Vec3::Zero || IndexAt(item->Rect()->anchoredPosition) < 0)
            continue;
        const float far = (item->Rect()->anchoredPosition + GetGridRootPos()).Length();
        if (nearest && far >= least) continue;
        nearest = item.get();
        least = far;
    }
    return nearest;
}

int WrapContent::CurIndex() const {
    const Transform* item = CurCenterChild();
    return item ? IndexAt(item->Rect()->anchoredPosition) : -1;
}

void WrapContent::AddCenterListener(const OnCenterItem& listener) {
    onCenterItem += listener;
}

void WrapContent::StopSnapping() {
    if (auto* snapping = GetSceneObject().GetComponentInParents<CenterChild>()) snapping->stop(false);
}

// How far the content has to go, within its bounds.
Vec2 WrapContent::MoveTo(int index) {
    // Top brings the item to where item 0 stands at the start; otherwise it goes to the viewport's
    // middle. From the start of a vertical grid with one cell of 100 per line, Top moves the
    // content by 1000 for item 10.
    const Vec2 goal = Config().curTargeType == WrapPrefabSize::eCurTargeType::Top
                          ? mStartGridRootPos + PlaceOf(0)
                          : Vec2{0, 0};
    const Vec2 move = Onwards(Way(goal - PlaceOf(index) - GetGridRootPos()));
    scroll->UpdateBounds();
    return move + scroll->CalculateOffset(move);
}

// The count itself is accepted as an index, which OnObjectEnabled may pass. When the grid is not
// ready, the goal stays stored for later.
void WrapContent::MoveToIndex(int index) {
    if (index < 0 || index > _cellCount) return;
    StopScroll(false);
    // Set after StopScroll, which clears the goal of a running glide.
    _moveToIndex = index;
    if (!initSuccess || mCreating || !GetSceneObject().ActiveInHierarchy() || childTrans.empty()) return;
    StopSnapping();
    scroll->StopMovement();
    SetGridRootPos(GetGridRootPos() + MoveTo(index));
    // Cleared before the functions called below, which may send the grid elsewhere.
    _moveToIndex = -1;
    for (const Ref<Transform>& item : childTrans)
        if (item) Follow(*item);
    UpdateData();
    OnMoved();
}

void WrapContent::ScrollToIndex(int index) {
    if (index < 0 || index >= _cellCount) return;
    if (!GetSceneObject().ActiveInHierarchy()) return MoveToIndex(index);
    StopScroll(true);
    _moveToIndex = index;
    // While items are still being made only the goal is kept, and CreateItems jumps there at its
    // end instead of gliding.
    if (!initSuccess || mCreating) return;
    StopSnapping();
    const RoutineHandle moving = StartRoutine(Scroll(Along(GetGridRootPos() + MoveTo(index), axis)));
    // If the glide arrived within its start, it has already cleared its state, and a finished
    // handle must not be kept as a running one.
    if (!moving.IsDone()) _coMove = moving;
}

void WrapContent::ScrollWithSpeed(int index, float speed) {
    Config().speed = speed;
    ScrollToIndex(index);
}

void WrapContent::StopScroll(bool isStopScrollRectEx) {
    // The goal is cleared only with a running glide, so one that waits for the grid to be ready
    // survives.
    if (_coMove) {
        StopRoutine(std::exchange(_coMove, {}));
        _moveToIndex = -1;
    }
    if (isStopScrollRectEx && scroll) scroll->StopMovement();
}

Routine WrapContent::Scroll(float end) {
    constexpr float kArrived = 2;
    const float start = Along(GetGridRootPos(), axis);
    for (;; co_await NextFrame()) {
        Vec2 position = GetGridRootPos();
        float& at = Along(position, axis);
        at += GetMoveDelta(at, end, EngineTime::DeltaTime(), start);
        // The last stretch below 2 is taken at once, so the glide ends exactly on its goal.
        const bool isEnd = std::abs(end - at) < kArrived;
        if (isEnd) at = end;
        SetGridRootPos(position);
        if (isEnd) break;
    }
    _coMove = {};
    _moveToIndex = -1;
    scroll->StopMovement();
}

float WrapContent::GetMoveDelta(float current, float end, float seconds, float start) {
    // Never beyond the goal: a speed of 2 over 0.02 seconds gives 14, or less if less is left.
    float step = std::min({std::abs(end - current), Config().speed * seconds * 350, PoolLength()});
    // The curve is read at the part of the way already covered; equal ends would divide by zero.
    if (Config().ScrollCurve.Length() > 0 && end != start)
        step *= Config().ScrollCurve.Evaluate(std::abs((current - start) / (end - start)));
    return current > end ? -step : step;
}

// The arrows of a grid are buttons that scroll it by a line.
void WrapPrefabSize::OnObjectStart() {
    started = true;
    const auto listen = [this](const Ref<SceneObject>& arrow, int way) {
        auto* button = arrow ? arrow->GetComponent<Button>() : nullptr;
        if (!button) return;
        button->onClick += [self = Ref<WrapPrefabSize>(this), way] {
            auto* grid = self ? self->GetSceneObject().GetComponentInParents<WrapContent>() : nullptr;
            // From item 4 with 3 per line the arrows lead to 1 and 7. ScrollToIndex ignores an
            // index outside the data.
            if (grid) grid->ScrollToIndex(grid->CurIndex() + way * self->maxPerLine);
            AudioMgr::Instance().PlayAudio(615);
        };
    };
    listen(DirectLeft, -1);
    listen(DirectRight, 1);
}

} // namespace Orvan
