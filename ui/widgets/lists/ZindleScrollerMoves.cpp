// The part of the scroller that jumps, snaps and eases.

#include <algorithm>

#include "engine/EngineTime.h"
#include "engine/SceneObject.h"
#include "engine/scene/Tween.h"
#include "ui/widgets/lists/ZindleScroller.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

// Until there is a container and no reload is pending, only the index is kept; the offsets, the
// tween and jumpComplete are not used. Otherwise the target is worked out first and Move carries
// it out.
void ZindleScroller::JumpToDataIndex(int dataIndex, float scrollerOffset, float cellOffset, bool useSpacing,
                                     TweenType tweenType, float tweenTime, std::function<void()> jumpComplete,
                                     LoopJumpDirectionEnum loopJumpDirection) {
    if (!_container || _reloadData) { // its cells are not laid out yet
        mFirstDataIndex = dataIndex;
        return;
    }
    const float target = JumpTarget(dataIndex, scrollerOffset, cellOffset, useSpacing, loopJumpDirection);
    // A running tween must stop before Move, which may store a new routine in mTween. This also
    // ends a snap and gives the inertia back.
    EndTween();
    Move(target, tweenType, tweenTime, std::move(jumpComplete));
}

// The result is the cell's start, plus cellOffset of its size, minus scrollerOffset of the visible
// size. A cell of 100 that starts at 500, with both offsets 0.5 and a view of 400, gives 500 + 50
// - 200 = 350.
float ZindleScroller::JumpTarget(int dataIndex, float scrollerOffset, float cellOffset, bool useSpacing,
                                 LoopJumpDirectionEnum direction) const {
    const int count = NumberOfCells();
    float inCell = 0;
    if (cellOffset != 0 && _delegate) {
        inCell = _delegate->GetCellViewSize(const_cast<ZindleScroller&>(*this), dataIndex);
        // Inner cells count the spacing on both sides, the first and the last on one. With 10
        // cells of 100 and a spacing of 8, cell 4 counts 116 and cell 9 counts 108.
        if (useSpacing) inCell += dataIndex >= 1 && dataIndex < count - 1 ? spacing * 2 : spacing;
        inCell *= cellOffset;
    }
    if (scrollerOffset == 1) inCell += padding.w;
    const float offset = inCell - scrollerOffset * ScrollRectSize();
    const auto startOf = [&](int cell) {
        return GetScrollPositionForCellViewIndex(cell, CellViewPositionEnum::Before) + offset;
    };
    float target = startOf(dataIndex);
    if (mIsLooping) {
        // A looping list holds its data three times. With 10 entries, entry 3 is at cells 3, 13
        // and 23. A direction that is neither Down nor Closest stays with the first of them.
        const float up = target, here = startOf(dataIndex + count), down = startOf(dataIndex + 2 * count);
        const auto way = [this](float position) { return std::abs(position - _scrollPosition); };
        if (direction == LoopJumpDirectionEnum::Down) {
            target = down;
        } else if (direction == LoopJumpDirectionEnum::Closest) { // the later one of equals
            target = way(up) < way(here) ? up : here;
            if (way(target) >= way(down)) target = down;
        }
    }
    target = std::clamp(target, 0.0f, LastPosition());
    // The spacing comes off after the first clamp, so the second one is needed to keep a target of
    // 0 from going below it.
    return useSpacing ? std::clamp(target - spacing, 0.0f, LastPosition()) : target;
}

bool ZindleScroller::CanSnap() const {
    const float part = NormalizedScrollPosition();
    // Without looping, a list that rests at either end is not snapped. A snap under way blocks
    // another.
    return snapping && !_snapJumping && (mIsLooping || (part > 0 && part < 1));
}

void ZindleScroller::_onEndDrag(Vec2) {
    if (LinearVelocity() == 0 && CanSnap()) Snap();
}

void ZindleScroller::Snap() {
    if (NumberOfCells() == 0 || !_scrollRect) return;
    // This goes first: it restores the inertia of a snap that is still running. Saved before that,
    // _snapInertia would take the false which that snap had set.
    EndTween();
    _snapJumping = true;
    SetLinearVelocity(0);
    _snapInertia = std::exchange(_scrollRect->inertia, false);
    // The watched point lies inside the view: at position 300 with a view of 400 and an offset of
    // 0.5 it is 500.
    _snapCellViewIndex =
        GetCellViewIndexAtPosition(_scrollPosition + ScrollRectSize() * Clamp01(snapWatchOffset));
    _snapDataIndex = DataIndex(_snapCellViewIndex);
    const float target = JumpTarget(_snapDataIndex, snapJumpToOffset, snapCellCenterOffset,
                                    snapUseCellSpacing, LoopJumpDirectionEnum::Closest);
    // The indices must be set by now, because Move completes at once when the list is already in
    // place.
    Move(target, snapTweenType, snapTweenTime, [this] { SnapJumpComplete(); });
}

void ZindleScroller::EndSnap() {
    // The exchange lets the inertia be restored once for each snap, however often this is called.
    if (std::exchange(_snapJumping, false) && _scrollRect) _scrollRect->inertia = _snapInertia;
}

void ZindleScroller::SnapJumpComplete() {
    // The snap ends before the handler runs, so the handler can start another movement.
    EndSnap();
    if (const auto call = scrollerSnapped)
        call(*this, _snapCellViewIndex, _snapDataIndex, GetCellViewAtDataIndex(_snapDataIndex));
}

// A list that is already there completes without any tweening signal. A time of 0 goes straight to
// Arrive.
void ZindleScroller::Move(float target, TweenType type, float time, std::function<void()> complete) {
    if (target == _scrollPosition) {
        if (complete) complete();
        return;
    }
    // Routines run only on shown objects.
    if (!GetSceneObject().ActiveInHierarchy()) type = TweenType::immediate;
    if (type != TweenType::immediate && time > 0) {
        mTween = StartRoutine(TweenPosition(type, time, _scrollPosition, target, std::move(complete)));
        return;
    }
    Arrive(target, complete);
}

void ZindleScroller::Arrive(float position, const std::function<void()>& complete) {
    SetScrollPosition(position);
    // Cleared before the call, so that an EndTween inside it doesn't stop the very routine that is
    // making the call.
    mIsTweening = false;
    if (complete) complete(); // it may start the next movement
    // If the call has begun a new tween, the flag is on again and the signal for its end must
    // wait.
    if (!mIsTweening) SetTweening(false);
}

void ZindleScroller::SetTweening(bool isOn) {
    mIsTweening = isOn;
    if (const auto call = scrollerTweeningChanged) call(*this, isOn);
}

void ZindleScroller::EndTween() {
    if (mIsTweening) {
        // A stopped routine doesn't reach Arrive, so the signal is sent from here and its
        // completion function is not called.
        StopRoutine(mTween);
        SetTweening(false);
    }
    EndSnap();
}

Routine ZindleScroller::TweenPosition(TweenType type, float time, float start, float end,
                                      std::function<void()> complete) {
    SetVelocity({0, 0});
    SetTweening(true);
    // The loop ends short of the target: a time of 1 with frames of 0.4 draws 0, 0.4 and 0.8, and
    // Arrive then sets the exact end.
    for (float passed = 0; passed < time; passed += EngineTime::UnscaledDeltaTime()) {
        float position = Eased(type, start, end, passed / time);
        if (mIsLooping && end > start && position > _loopLastJumpTrigger) {
            // The overshoot is carried over. With the trigger at 3000 and the first position at
            // 1000, 3050 becomes 1050.
            position = _loopFirstScrollPosition + (position - _loopLastJumpTrigger);
        } else if (mIsLooping && start > end && position < _loopFirstJumpTrigger) {
            position = _loopLastScrollPosition - (_loopFirstJumpTrigger - position);
        }
        SetScrollPosition(position);
        co_await NextFrame();
    }
    Arrive(end, complete);
}

float ZindleScroller::Eased(TweenType type, float start, float end, float value) {
    // The first of three each: in, out, and in and out.
    static constexpr Ease kEases[] = {Ease::InQuad, Ease::InCubic,  Ease::InQuart, Ease::InQuint,
                                      Ease::InSine, Ease::InExpo,   Ease::InCirc,  Ease::InBounce,
                                      Ease::InBack, Ease::InElastic};
    const int index = static_cast<int>(type) - static_cast<int>(TweenType::easeInQuad);
    float part = Clamp01(value);
    if (type == TweenType::spring) {
        // Halfway it is at about 1.05, a little past the end. At 1, left is 0, so the swing and
        // the stretch vanish and it lands exactly.
        const float left = 1 - part;
        part += std::sin(Pi * part * (0.2f + 2.5f * part * part * part)) * std::pow(left, 2.2f);
        part *= 1 + 1.2f * left;
    } else if (type == TweenType::easeInOutBack) { // goes farther back than each half alone
        constexpr float k = 1.70158f * 1.525f;
        const float u = value * 2, v = u - 2;
        part = u < 1 ? u * u * ((k + 1) * u - k) / 2 : (v * v * ((k + 1) * v + k) + 2) / 2;
    } else if (index >= 0) {
        // This relies on both enums listing in, out, and in and out side by side. Index 7 is 2 * 3
        // + 1, the out form of Quart. Types before easeInQuad stay linear.
        part = Orvan::Eased(static_cast<Ease>(static_cast<int>(kEases[index / 3]) + index % 3), value);
    }
    return start + (end - start) * part;
}

} // namespace Orvan
