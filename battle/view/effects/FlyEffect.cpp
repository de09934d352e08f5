/*
 * Flies UI objects over a shared panel, which is made when first needed. Fly moves the object onto
 * the panel and builds a sequence of wait, bent path and wait; at its end the object leaves the
 * list and the callback runs. Clear cuts short what is still in the list.
 */
#include "battle/view/effects/FlyEffect.h"

#include "base/Number.h"
#include "battle/view/effects/SmoothPath.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(FlyEffect)

namespace {

constexpr float kSeconds = 0.5f;
constexpr int kSlices = 9;

Vec3 TargetOf(const FlyEffectData& data) {
    // An Offset flight starts away from FromPos and ends there; a ToTarget flight starts at
    // FromPos.
    const Vec3& target = data.Type == FlyType::ToTarget ? data.TargetPos : data.FromPos;
    return {target.x, target.y, 0};
}

// From where it is then, on a bent path.
Tween* FlyTo(SceneObject& object, const Vec3& target) {
    return Tween::Create(&object, kSeconds, [place = &object.GetTransform(), target]() -> Tween::Setter {
        const Vec3 from = place->Position();
        // From (0, 0) to (100, 100) the middle is (67, 34), so the path runs sideways first and
        // climbs later.
        const Vec3 middle{target.x - 0.33f * (target.x - from.x), target.y - 0.66f * (target.y - from.y), 0};
        return [place, path = SmoothPath({from, middle, target}, kSlices)](float part) {
            place->SetPosition(PlaceOnPath(path, part));
        };
    });
}

} // namespace

Transform& FlyEffect::Rect() {
    if (!mPanel) {
        mPanel = SceneObject::Create("FlyEffect");
        mPanel->GetTransform().AddRect();
        ViewMgr::Instance().AddToAndCanvas(ROOT_NOTIFY, *mPanel);
        // Anchors at both corners with no offsets stretch the panel over its whole parent.
        mPanel->GetTransform().SetAnchors({0, 0}, {1, 1});
        mPanel->GetTransform().SetOffsets({0, 0}, {0, 0});
    }
    return mPanel->GetTransform();
}

int FlyEffect::HalfPanelHeight() {
    // A height of 1080 gives -540. A value from SetHalfPanelHeight takes the place of the
    // measuring.
    if (!_halfPanelHeight) _halfPanelHeight = TruncToInt(-Rect().RectSize().y / 2);
    return *_halfPanelHeight;
}

void FlyEffect::Fly(const FlyEffectData& data) {
    SceneObject& object = *data.GOFrom;
    Transform& place = object.GetTransform();
    place.SetParent(&Rect(), false);
    place.SetPosition({data.FromPos.x, data.FromPos.y, 0});
    // Comes after the world position is set, since the offset counts in the panel's own units.
    if (data.Type == FlyType::Offset) place.SetLocalPosition(place.LocalPosition() - data.Offset);

    Sequence* flight = Sequence::Create(&object);
    flight->AppendInterval(data.DelayBeforeFly)
        ->Append(FlyTo(object, TargetOf(data)))
        ->AppendInterval(data.DelayDisappear);
    // The callback is copied, as data may be gone by then. The object leaves the list first, so a
    // Clear from within the callback does not destroy it.
    flight->onComplete += [this, flying = &object, callback = data.Callback] {
        std::erase_if(_list, [flying](const Flight& one) { return one.object == flying; });
        if (callback) callback();
    };
    _list.push_back({&object, flight});
}

void FlyEffect::Clear() {
    for (const Flight& flight : std::exchange(_list, {})) {
        // The flight's setter holds a bare pointer to the transform, so it has to stop before the
        // object goes.
        if (flight.tween) flight.tween->Kill();
        EngineObject::Destroy(flight.object.get());
    }
}

} // namespace Orvan
