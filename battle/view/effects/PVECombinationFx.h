#pragma once

#include "engine/SceneObject.h"
#include "engine/scene/LineRenderer.h"
#include "io/assets/Resource.h"

namespace Orvan {

// Joins three points of the scene by lines, then lets something fly from each to an element of the UI.
class PVECombinationFx : public Behaviour {
    ORVAN_TYPE(PVECombinationFx, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> GlowFx; // shown at each point
    Ref<LineRenderer> Line1, Line2, Line3;
    std::vector<Ref<SceneObject>> FlyObjs;          // of the UI, one for each point
    float FlyStartTime = 1.5f, FlyTotalTime = 0.3f; // seconds
    float LineYOffset = 1;                          // height of the lines over the points
    float DelayHide = 1;                            // after the arrival, in times of the flight

    // The caller's hold on the resource passes on to the effect, which ends it.
    void Init(const Vec3& point1, const Vec3& point2, const Vec3& point3, const Vec3& targetUIPos,
              Resource* _res, const ScriptFunction& callBack);

private:
    void OnObjectCreated() override;
    void OnFrameUpdate() override;
    void OnObjectDestroyed() override;
    void Finish();

    std::vector<Vec3> InitPositions; // in the UI
    Vec3 uiPos;
    float ElapseTime = 0;
    bool mIsRunning = false;
    Ref<Resource> res;
    ScriptFunction mCallBack;
};

} // namespace Orvan
