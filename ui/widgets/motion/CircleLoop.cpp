/*
 * Turns a ring of cloned items and lets it come to rest with one of them at the pivot. Init builds
 * the ring; an entry that is asked for earlier waits in mWanted. Drags and clicks set targetEuler,
 * and OnFrameUpdate turns the circle towards it and calls FixSelectIndex after each turn. That
 * measures which item is nearest, tells the scripts and gives the neighbours their entries.
 * Scripts may rebuild the ring from inside such a call, so loops over the items that call them
 * work on a copy of the list.
 */
#include "ui/widgets/motion/CircleLoop.h"

#include "core/util/UtilGameObject.h"
#include "engine/ui/EventSystem.h"
#include "ui/widgets/ScriptCall.h"

namespace Orvan {

ORVAN_DEFINE(CircleLoop)
ORVAN_DEFINE(CircleLoopItemBase)

namespace {

template <class... Args> void Call(const ScriptFunction& function, const Args&... args) {
    // An empty function is skipped, so scripts set just those they need.
    if (function) CallSafely(function, args...);
}

Ref<SceneObject> ObjectOf(const Ref<CircleLoopItemBase>& item) {
    return item ? &item->GetSceneObject() : nullptr;
}

} // namespace

void CircleLoop::Describe(TypeInfo& type) {
    type.Field("AccelerationRate", &CircleLoop::AccelerationRate)
        .Field("LerpRate", &CircleLoop::LerpRate)
        .Field("DragDeltaRate", &CircleLoop::DragDeltaRate)
        .Field("DragDeltaAngleRate", &CircleLoop::DragDeltaAngleRate)
        .Field("ItemBase", &CircleLoop::ItemBase)
        .Field("drag", &CircleLoop::drag)
        .Field("circle", &CircleLoop::circle)
        .Field("Pivot", &CircleLoop::Pivot)
        .Field("HideNotNear", &CircleLoop::HideNotNear)
        .Field("ItemNum", &CircleLoop::ItemNum)
        .Field("CheckNearNum", &CircleLoop::CheckNearNum)
        .Field("R", &CircleLoop::R)
        .Field("SelectNum", &CircleLoop::SelectNum)
        .Field("DragX", &CircleLoop::DragX)
        .Field("DragY", &CircleLoop::DragY)
        .Field("AutoMoveTime", &CircleLoop::AutoMoveTime)
        .Field("JudgeDis", &CircleLoop::JudgeDis);
}

void CircleLoop::DestroyMono() {
    for (ScriptFunction* call : {&OnChangeSelect, &OnResetItemIndex, &OnNearSelect, &OnTweenCompelete})
        call->Release();
}

void CircleLoop::Init() {
    // The list is emptied first, so that nothing finds an old item through it while they are
    // destroyed.
    for (const Ref<Item>& item : std::exchange(Items, {})) {
        if (!item) continue;
        item->GetTransform().SetParent(nullptr); // they don't count among the new ones
        EngineObject::Destroy(&item->GetSceneObject());
    }
    Select = OldSelect = nullptr;
    // Without a template or a positive count the ring stays empty, and a wanted entry is kept for
    // a later Init.
    if (!ItemBase || ItemNum <= 0) return;
    if (circle) {
        // Taken once, since a later Init finds the circle turned. Each Init goes back to this
        // angle.
        if (!isInit) mFirstEuler = circle->LocalEuler();
        Turn(targetEuler = mFirstEuler);
    }
    _isDragging = _isNeedCallOnComplete = false;
    // At scale zero the items share one point, so the FixSelectIndex below finds none nearer than
    // the first, which stays selected. It also hides the ring while it is being built.
    GetTransform().SetLocalScale(Vec3::Zero);
    for (int slot = 0; slot < ItemNum; ++slot)
        AddItem(slot);
    Select = OldSelect = &At(0);
    Call(OnChangeSelect, ObjectOf(Select));
    // This object outlives the items, so a later Init must not add the same handlers to it again.
    if (drag && !isInit) Bind(*drag);
    isInit = true;
    FixSelectIndex();
    for (const Ref<Item>& item : std::vector(Items)) // what appears may make them anew
        if (item) item->GetSceneObject().SetActive(true);
    // Applied once, and only now that there is a selected item to take it.
    if (const std::optional<int> index = std::exchange(mWanted, {})) SelecIndex(*index);
    Call(OnTweenCompelete, ObjectOf(Select));
    GetTransform().SetLocalScale(Vec3::One);
}

void CircleLoop::AddItem(int slot) {
    SceneObject* object = SceneObject::Clone(*ItemBase, &GetTransform());
    // The minus sets them clockwise: with 20 items a step is 18 degrees, and slot 5 lies at -90,
    // right below the centre.
    const float angle = -SingleAngle() * static_cast<float>(slot) * DegToRad;
    object->GetTransform().SetLocalScale(Vec3::One);
    object->GetTransform().SetLocalPosition({R * std::cos(angle), R * std::sin(angle), 0});
    auto* item = object->AddComponent<CircleLoopItemBase>();
    item->GoIndex = slot;
    // With 12 entries, slot 14 starts with entry 2. The lower bound of 1 avoids a remainder by
    // zero when there is no data.
    item->SelectIndex = slot % std::max(SelectNum, 1);
    item->parent = this;
    Items.push_back(item);
    Bind(*object);
    // Bind must come first, as it sees to it that there is a trigger.
    object->GetComponent<EventTrigger>()->onClick += {item, &CircleLoopItemBase::OnClick};
    Call(OnResetItemIndex, Ref(object), item->SelectIndex);
}

void CircleLoop::Bind(SceneObject& object) {
    auto* trigger = UtilGameObject::AddComponetIfNone<EventTrigger>(&object);
    trigger->onDrag += {this, &CircleLoop::OnDragCircle};
    trigger->onEndDrag += {this, &CircleLoop::OnDragCircleEnd};
    trigger->onBeginDrag += {this, &CircleLoop::OnDragCircleBegin};
    trigger->onDown += {this, &CircleLoop::OnPointerDown};
}

void CircleLoopItemBase::OnClick(PointerData& data) {
    // The click at the end of a drag is left out, or it would override the place where the drag
    // snaps.
    if (!data.dragging && parent && parent->isInit) parent->MoveToIndex(SelectIndex);
}

int CircleLoop::GetIndex() const {
    // Before there are items, this is the entry that waits, or 0.
    return Select ? Select->SelectIndex : mWanted.value_or(0);
}

SceneObject* CircleLoop::GetSelect() const {
    return ObjectOf(Select).get();
}

SceneObject* CircleLoop::GetOldSelect() const {
    return ObjectOf(OldSelect).get();
}

void CircleLoop::OnDragCircleBegin(PointerData& data) {
    mFinger = data.pointerId;
    // The press has set this. Left on, the next frame would replace the drag's target with the
    // circle's present angle.
    _isStopAtNextFrame = false;
    _isDragging = true;
    OriPos = data.position;
    DragBeginEuler = circle->LocalEuler();
    if (isInit) FixSelectIndex();
}

void CircleLoop::OnDragCircle(PointerData& data) {
    if (data.pointerId != mFinger) return;
    constexpr float kDegreesPerPixel = 18.0f / 120;
    const Vec2 way = data.position - OriPos;
    // Measured from the start of the drag, not from the last event, so errors don't add up. With
    // DragY at 1 and DragX at 0, 40 pixels up turn it by 6 degrees.
    targetEuler = {0, 0, DragBeginEuler.z + (way.y * DragY - way.x * DragX) * kDegreesPerPixel};
}

void CircleLoop::OnDragCircleEnd(PointerData& data) {
    if (data.pointerId != mFinger) return;
    _isDragging = false;
    // At 20 degrees, a last movement of 4 pixels at a rate of 5 aims at 40; with steps of 18 it
    // snaps to 36.
    const float end = Snap(CircleEuler.z + data.delta.y * DragDeltaAngleRate);
    targetEuler = {0, 0, end};
    // The shorter the way, the higher the rate: 16 degrees give 0.1 * 200 / 16 = 1.25.
    CurAccelerationRate = AccelerationRate * (DragDeltaRate / std::abs(end - CircleEuler.z));
    _isNeedCallOnComplete = true;
}

float CircleLoop::Snap(float angle) const {
    return SingleAngle() * std::nearbyint(angle / SingleAngle());
}

void CircleLoop::Turn(const Vec3& euler) {
    // Both must change together, because the easing compares this copy with the target.
    CircleEuler = euler;
    circle->SetLocalEuler(euler);
}

void CircleLoop::OnFrameUpdate() {
    if (std::exchange(_isStopAtNextFrame, false)) {
        // A finger that is put down stops the ring where it is.
        targetEuler = circle->LocalEuler();
        Turn(targetEuler);
    }
    if ((targetEuler - CircleEuler).LengthSquared() >= 1e-10f) {
        if (_isDragging) {
            Turn(targetEuler);
        } else {
            // The rate grows with each frame, 0.5 to 0.75 and then to about 1.31, so the rest of
            // the way is covered ever faster.
            CurAccelerationRate *= CurAccelerationRate + 1;
            Turn(Vec3::Lerp(CircleEuler, targetEuler, CurAccelerationRate + LerpRate));
        }
        // Clearing the flag makes the end of a drag reported once, and only when the circle has
        // reached its target.
        FixSelectIndex();
    } else if (std::exchange(_isNeedCallOnComplete, false)) {
        FixSelectIndex();
        Call(OnTweenCompelete, ObjectOf(Select));
    }
}

// The end of a drag may get lost now, so it snaps to an item. A finger that is still there leads it on.
void CircleLoop::OnApplicationFocus(bool focused) {
    if (focused || !isInit) return;
    _isDragging = false;
    _isNeedCallOnComplete = true;
    Turn({0, 0, Snap(CircleEuler.z)});
    FixSelectIndex();
}

// A hidden circle doesn't hear of the drag's end, either. It comes to rest when it is shown again.
void CircleLoop::OnObjectDisabled() {
    if (!std::exchange(_isDragging, false)) return;
    // The way to the entry that is already selected is 0, so this just aims at the nearest resting
    // angle.
    MoveToIndex(GetIndex());
    _isNeedCallOnComplete = true;
}

CircleLoop::Item& CircleLoop::At(int slot) const {
    const int count = static_cast<int>(Items.size());
    if (count == 0)
        throw NullReference("the carousel has lost its items"); // to a function that it has called
    // Works for negative slots, too: of 20 items, -1 is the 19th slot and 21 is slot 1.
    return *Items[static_cast<std::size_t>((slot % count + count) % count)];
}

// Two items are tracked. OldSelect is simply the nearest to the pivot, while Select changes only
// to an item closer than kSelected, so between two items the earlier selection stays.
void CircleLoop::FixSelectIndex() {
    constexpr float kSelected = 0.35f;
    if (Items.empty()) return;
    if (!Select) {
        Select = Items.front();
        Call(OnChangeSelect, ObjectOf(Select));
    }
    if (!OldSelect) OldSelect = Select;
    const auto distance = [this](const Ref<Item>& item) {
        return Vec3::Distance(item->GetTransform().Position(), Pivot->Position());
    };
    const Ref<Item> before = Select;
    float toSelected = distance(Select), toNear = distance(OldSelect);
    // Decided before the loop, by the item that was selected until now.
    const bool isInPlace = toSelected < JudgeDis;
    for (const Ref<Item>& item : std::vector(Items)) {
        const float way = distance(item);
        if (way < toSelected) {
            toSelected = way;
            if (way < kSelected) Select = item;
        }
        if (way < toNear) {
            toNear = way;
            OldSelect = item;
        }
        if (isInPlace) { // scripts count on one call for each item
            Call(OnChangeSelect, ObjectOf(Select), ObjectOf(before));
            Call(OnTweenCompelete, ObjectOf(Select));
        } else {
            // On the way, scripts get the pivot in place of an item.
            Call(OnTweenCompelete, Pivot);
        }
    }
    ShowDataAround(*OldSelect);
    for (const int side : {1, -1}) {
        // Closer neighbours get higher places: with 20 items the first on each side go to 19, the
        // next to 18.
        for (int i = 1; i < CheckNearNum; ++i)
            At(OldSelect->GoIndex + side * i).GetTransform().SetSiblingIndex(ItemNum - i);
    }
    // The circle's turn tilts its items, so they are set upright again.
    for (const Ref<Item>& item : Items)
        item->GetTransform().SetRotation(Quaternion::Identity);
    ShowNear();
}

void CircleLoop::SetData(Item& item, int index) const {
    // Scripts refill only those items whose entry has changed.
    if (item.SelectIndex == index) return;
    item.SelectIndex = index;
    Call(OnResetItemIndex, Ref(&item.GetSceneObject()), index);
}

// Entries count round at both ends. With 12 entries and 10 at the centre, the items after it get
// 11, 0, 1, 2 and 3; with 2 at the centre, those before it get 1, 0, 11, 10 and 9.
void CircleLoop::ShowDataAround(Item& center) {
    constexpr int kSide = 5;
    for (int i = 1; i <= kSide; ++i) {
        SetData(At(center.GoIndex + i), (center.SelectIndex + i) % std::max(SelectNum, 1));
        const int before = center.SelectIndex - i;
        SetData(At(center.GoIndex - i), before < 0 ? before + SelectNum : before);
    }
}

void CircleLoop::ShowNear() {
    if (HideNotNear) {
        // Hidden by scale and not switched off, so they keep their places for the next measuring.
        for (const Ref<Item>& item : Items)
            item->GetTransform().SetLocalScale(Vec3::Zero);
    }
    const auto show = [this](Item& item) {
        item.GetTransform().SetLocalScale(Vec3::One);
        Call(OnNearSelect, Ref(&item.GetSceneObject()));
    };
    // Held here, because a script called by show may change OldSelect.
    const Ref<Item> nearest = OldSelect;
    if (OnNearSelect) {
        show(*nearest);
        nearest->GetTransform().SetSiblingIndex(ItemNum);
    }
    for (int i = 1; i < CheckNearNum; ++i) {
        show(At(nearest->GoIndex + i));
        show(At(nearest->GoIndex - i));
    }
}

void CircleLoop::MoveToIndex(int index) {
    if (!Select) return SelecIndex(index);
    // Takes the shorter way round the data. With 12 entries, 11 to 1 is -10 and becomes 2, which
    // with steps of 18 turns the ring by 36 degrees.
    int way = index - GetIndex();
    if (way < 0 && way * -2 > SelectNum) {
        way += SelectNum;
    } else if (way * 2 > SelectNum) {
        way -= SelectNum;
    }
    targetEuler = {0, 0, Snap(CircleEuler.z + SingleAngle() * static_cast<float>(way))};
    CurAccelerationRate = AccelerationRate * 5;
}

void CircleLoop::SelecIndex(int index) {
    if (!Select) {
        mWanted = index;
        return;
    }
    const Ref<Item> selected = Select;
    // Set directly, since SetData would not call the script for an entry that the item already
    // has.
    selected->SelectIndex = index;
    Call(OnResetItemIndex, ObjectOf(selected), index);
    Call(OnChangeSelect, ObjectOf(selected), ObjectOf(selected));
    ShowDataAround(*selected);
    FixSelectIndex();
}

} // namespace Orvan
