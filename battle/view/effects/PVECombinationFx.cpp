/*
 * Shows a three-point combination as one timed sequence. Init stores the starting places, the
 * target and the callback, sets the lines and glows, and starts a clock that the frame update
 * advances. Once FlyStartTime has passed, the flying objects move towards the target, and Finish
 * then destroys the object and calls the script. Before Init and after Finish the frame update
 * returns at once.
 */
#include "battle/view/effects/PVECombinationFx.h"

#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"
#include "ui/UICamera.h"

namespace Orvan {

ORVAN_DEFINE(PVECombinationFx)

void PVECombinationFx::Describe(TypeInfo& type) {
    using F = PVECombinationFx;
    type.Field("GlowFx", &F::GlowFx)
        .Field("Line1", &F::Line1)
        .Field("Line2", &F::Line2)
        .Field("Line3", &F::Line3)
        .Field("FlyObjs", &F::FlyObjs)
        .Field("FlyStartTime", &F::FlyStartTime)
        .Field("FlyTotalTime", &F::FlyTotalTime)
        .Field("LineYOffset", &F::LineYOffset)
        .Field("DelayHide", &F::DelayHide);
}

void PVECombinationFx::OnObjectCreated() {
    // Init shows only copies of the glow, so the one in the template stays hidden.
    if (GlowFx) GlowFx->SetActive(false);
}

void PVECombinationFx::Init(const Vec3& point1, const Vec3& point2, const Vec3& point3,
                            const Vec3& targetUIPos, Resource* _res, const ScriptFunction& callBack) {
    constexpr float kGlowSeconds = 4;
    res = _res;
    mCallBack = callBack;
    uiPos = targetUIPos;
    ElapseTime = 0;
    mIsRunning = true;
    InitPositions.clear();
    for (const Vec3& point : {point1, point2, point3}) {
        // The flying objects belong to the UI, so each scene point is converted once here; the
        // glows and lines keep the scene's own coordinates.
        InitPositions.push_back(UICamera::Instance().FromScenePoint(point, nullptr).ToVec3());
        if (!GlowFx) continue;
        SceneObject* glow = UtilGameObject::CloneWithInitPos(GlowFx.get(), point);
        glow->SetActive(true);
        EngineObject::Destroy(glow, kGlowSeconds);
    }
    const auto join = [up = Vec3::Up * LineYOffset](const Ref<LineRenderer>& line, const Vec3& a,
                                                    const Vec3& b) {
        if (line) line->points = {a + up, b + up};
    };
    join(Line1, point1, point2);
    join(Line2, point2, point3);
    join(Line3, point1, point3);
    for (std::size_t i = 0; i < std::min(FlyObjs.size(), InitPositions.size()); ++i) {
        FlyObjs[i]->GetTransform().SetPosition(InitPositions[i]);
        FlyObjs[i]->SetActive(false);
    }
}

void PVECombinationFx::OnFrameUpdate() {
    if (!mIsRunning) return;
    ElapseTime += EngineTime::DeltaTime();
    if (ElapseTime <= FlyStartTime) return;
    // Passes 1 on arrival and goes on growing, which also times the end: with the defaults it
    // exceeds 2 after 1.5 + 2 * 0.3 = 2.1 seconds.
    const float part = (ElapseTime - FlyStartTime) / FlyTotalTime;
    for (std::size_t i = 0; i < std::min(FlyObjs.size(), InitPositions.size()); ++i) {
        if (!FlyObjs[i]) continue;
        FlyObjs[i]->SetActive(true);
        FlyObjs[i]->GetTransform().SetPosition(Vec3::Lerp(InitPositions[i], uiPos, part));
    }
    if (part > DelayHide + 1) Finish();
}

void PVECombinationFx::OnObjectDestroyed() {
    if (res) res->Release();
    mCallBack.Release();
}

void PVECombinationFx::Finish() {
    mIsRunning = false;
    EngineObject::Destroy(&GetSceneObject());
    // The member is emptied before the call, so the callback cannot run twice from here.
    if (const ScriptFunction call = std::exchange(mCallBack, {})) call();
}

} // namespace Orvan
