/*
 * Flies items to a point, one by one or as a stream of copies. CopyFlight holds what the streams
 * share: it times the copies, takes them from cacheList or clones them, and brings them back there
 * at the end. FlyChildByCount lets each copy fly by its own FlyToScreenPoint and waits until
 * flyList is empty, while FlyEffectTool moves its copies itself towards a node that may move.
 */
#include "battle/view/effects/FlyToScreen.h"

#include "base/Random.h"
#include "battle/view/MainCamera.h"
#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"
#include "ui/UICamera.h"

namespace Orvan {

ORVAN_DEFINE(FlyToScreenPoint)
ORVAN_DEFINE(CopyFlight)
ORVAN_DEFINE(FlyChildByCount)
ORVAN_DEFINE(FlyEffectTool)

// One item

void FlyToScreenPoint::Describe(TypeInfo& type) {
    type.Field("DelayTime", &FlyToScreenPoint::DelayTime)
        .Field("InitSpeed", &FlyToScreenPoint::InitSpeed)
        .Field("Acceleration", &FlyToScreenPoint::Acceleration)
        .Field("FlyTarget", &FlyToScreenPoint::FlyTarget);
}

void FlyToScreenPoint::ResetFly() {
    // Without a part of its own to move, the whole item flies.
    if (!FlyTarget) FlyTarget = &GetTransform();
    FlyTarget->SetLocalPosition({});
    curSpeed = InitSpeed;
    mCurTime = 0;
    IsFlying = true;
}

void FlyToScreenPoint::OnFrameUpdate() {
    if (!IsFlying) return;
    const float seconds = EngineTime::DeltaTime();
    mCurTime += seconds;
    // The speed does not grow during the wait.
    if (mCurTime <= DelayTime) return;
    curSpeed += Acceleration * seconds;
    const Vec3 place = Vec3::MoveTowards(FlyTarget->Position(), targetPos, curSpeed * seconds);
    FlyTarget->SetPosition(place);
    // Less than one more step counts as arrived: with a step of 1.2 and 2 to go, the item stops
    // 0.8 short and is hidden there.
    if (Vec3::Distance(place, targetPos) >= curSpeed * seconds) return;
    IsFlying = false;
    GetSceneObject().SetActive(false);
}

void FlyToScreenPoint::Finish() {
    // Emptied before the call, so the callback runs once even if it leads back here.
    if (const FlyCallBack call = std::exchange(CallBack, nullptr)) call(GetSceneObject());
}

// Many copies

void CopyFlight::Describe(TypeInfo& type) {
    type.Field("Prefab", &CopyFlight::Prefab)
        .Field("Interval", &CopyFlight::Interval)
        .Field("FlyCount", &CopyFlight::FlyCount);
}

void CopyFlight::InitMono() {
    // The template is an object in the scene itself; copies are put under the same parent.
    if (Prefab) Prefab->SetActive(false);
}

void CopyFlight::OnObjectEnabled() {
    curTime = 0;
    curCount = 0;
}

void CopyFlight::Spawn() {
    if (HasSpawnedAll()) return;
    curTime += EngineTime::DeltaTime();
    if (curTime <= Interval) return;
    // The rest is dropped, not carried over: with an interval of 0.1 and frames of 0.04 seconds, a
    // copy comes every 0.12. The first one waits too.
    curTime = 0;
    ++curCount;
    FlyOne();
}

SceneObject* CopyFlight::TakeCopy() {
    // Cached copies may have been destroyed meanwhile; their empty references are thrown away. The
    // caller has to show the copy and enter it in flyList.
    while (!cacheList.empty()) {
        const Ref<SceneObject> idle = cacheList.front();
        cacheList.erase(cacheList.begin());
        if (idle) return idle.get();
    }
    return UtilGameObject::Clone(Prefab.get(), {}, Prefab->GetTransform().Parent());
}

void CopyFlight::Cache(SceneObject& go) {
    std::erase(flyList, &go);
    // A copy entered twice would later be handed out as two items.
    if (std::find(cacheList.begin(), cacheList.end(), &go) == cacheList.end()) cacheList.emplace_back(&go);
    go.SetActive(false);
}

void CopyFlight::Finish() {
    // Cache erases from flyList, so the loop runs over a list taken out of it.
    for (const Ref<SceneObject>& item : std::exchange(flyList, {}))
        if (item) Cache(*item);
    CheckCallBack();
}

// Drops

void FlyChildByCount::InitData(const Vec3& uiPos, int childCount, const ScriptFunction& call) {
    SetTarget(uiPos);
    curTime = 0;
    curCount = 0;
    SetCallBack(call);
    FlyCount = childCount;
}

void FlyChildByCount::SetTarget(const Vec3& uiWorldPoint) {
    // Goes through the screen, as the UI and the battle have different cameras. The point is
    // worked out once and does not follow later camera moves.
    targetPos = MainCamera::Instance().FromScreenPoint(UICamera::Instance().WorldToScreenPoint(uiWorldPoint));
}

void FlyChildByCount::OnFrameUpdate() {
    Spawn();
    // The list is also empty before the first copy and between two of them, so the count has to be
    // full as well.
    if (HasSpawnedAll() && flyList.empty()) Finish();
}

void FlyChildByCount::FlyOne() {
    SceneObject& item = *TakeCopy();
    // Hidden while it is set up, so it does not show at its old place or with its old target.
    item.SetActive(false);
    if (auto* flight = item.GetComponent<FlyToScreenPoint>()) {
        flight->ResetFly();
        flight->targetPos = targetPos;
        // Holds a reference that is tested, not a bare this, for an item that lands after its
        // owner has gone.
        flight->CallBack = [owner = Ref(this)](SceneObject& go) {
            if (owner) owner->FlyItemCallBack(go);
        };
    }
    flyList.emplace_back(&item);
    Transform& place = item.GetTransform();
    place.SetLocalEuler({0, static_cast<float>(Random::Presentation().Range(0, 360)), 0});
    place.SetLocalScale(Vec3::One);
    place.SetLocalPosition({});
    item.SetActive(true);
}

// To a node

void FlyEffectTool::Describe(TypeInfo& type) {
    type.Field("targetPoint", &FlyEffectTool::targetPoint)
        .Field("FlySpeed", &FlyEffectTool::FlySpeed)
        .Field("RndOffset", &FlyEffectTool::RndOffset);
}

void FlyEffectTool::FlyOne() {
    Random& random = Random::Presentation();
    SceneObject& item = *TakeCopy();
    item.SetActive(true);
    // Puts the copies around the template at a distance between the two values of RndOffset.
    const Vec3 offset = random.OnUnitSphere() * random.Range(RndOffset.x, RndOffset.y);
    item.GetTransform().SetLocalPosition(Prefab->GetTransform().LocalPosition() + offset);
    flyList.emplace_back(&item);
}

bool FlyEffectTool::MoveAll() {
    bool hasMoved = false;
    const float step = FlySpeed * EngineTime::DeltaTime();
    for (const Ref<SceneObject>& item : flyList) {
        if (!item || !item->ActiveSelf()) continue;
        Transform& place = item->GetTransform();
        // An item less than a step away is hidden, as are all when there is no target. Hidden ones
        // stay in flyList until Finish.
        if (!targetPoint || step > Vec3::Distance(place.Position(), targetPoint->Position())) {
            item->SetActive(false);
        } else {
            place.SetPosition(Vec3::MoveTowards(place.Position(), targetPoint->Position(), step));
            hasMoved = true;
        }
    }
    return hasMoved;
}

void FlyEffectTool::OnFrameUpdate() {
    Spawn();
    // MoveAll has to stand first: behind HasSpawnedAll it would be skipped, and nothing would move
    // until the last copy was out.
    if (!MoveAll() && HasSpawnedAll()) GetSceneObject().SetActive(false); // that finishes it
}

void FlyEffectTool::Finish() {
    GetSceneObject().SetActive(false); // also when only a parent was hidden
    CopyFlight::Finish();
}

} // namespace Orvan
