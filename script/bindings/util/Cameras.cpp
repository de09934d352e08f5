/*
 * Lets scripts steer the cameras: shaking the battle camera, setting up and limiting the
 * exploration camera, moving the school camera and switching bloom. Cameras are looked up anew on
 * each call and not kept between calls. What happens when one is missing depends on the call: it
 * may warn, do nothing, return a default or raise an error.
 */
#include "battle/shared/UtilBattle.h"
#include "battle/view/MainCamera.h"
#include "battle/view/camera/ExplorTargetCam.h"
#include "battle/view/camera/RigCameras.h"
#include "battle/view/camera/SchoolCamProcess.h"
#include "core/SEntity.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "engine/device/Console.h"
#include "script/bindings/util/Arguments.h"

namespace Orvan::Script {
namespace {

// Shakes the battle's camera as a row of the shake table says.
void ShakeCam(int id) {
    const auto* row = Config::ConfigMgr::GetCameraShakeConfig().GetItem(id);
    // An unknown id fails at once, in the script's own call, and not later inside the timer.
    if (!row) throw KeyNotFound("there is no camera shake " + ToText(id));
    // The values are copied out of the row and the curve is built now, so the delayed call does
    // not need the row. The table's y column is passed on as the shake's z.
    const auto shake = [time = row->duration, x = row->x, z = row->y,
                        curve = UtilBattle::CreateCurveFromConfig(row->motionCurve)](const Value&) {
        MainCamera::Instance().ShakeCamera(time, x, z, curve);
    };
    Gamer::Get<CompTimer>()->RunTime(row->delayTime, shake);
}

ExplorTargetCam* FindExplorCam() {
    auto* camera = SceneObject::FindComponent<ExplorTargetCam>();
    // Finding no camera is worth a warning but not an error; callers must test the result for
    // null.
    if (!camera) Console::Warning("找不到探宝相机");
    return camera;
}

const Binding kCameras("Orvan.UtilLua", [](const Module& util) {
    util.members<&ShakeCam>()
        .bind<[](Maybe<SceneObject> role, float px, float py, float pz, float ex, float ey, float ez) {
            ExplorTargetCam* camera = FindExplorCam();
            if (camera) camera->Init(role.object, {px, py, pz}, {ex, ey, ez});
        }>("SetExplorCam")
        .bind<[](bool isEnabled) {
            ExplorTargetCam* camera = FindExplorCam();
            if (camera) camera->SetEnabled(isEnabled);
        }>("SetExplorCamEnable")
        .bind<[](float left, float right, float up, float down) {
            // Limits need the camera to exist, so this raises an error where the two calls above
            // just warn. Left and right go through setters, while up and down are written straight
            // to fields.
            ExplorTargetCam& camera = Need(SceneObject::FindComponent<ExplorTargetCam>());
            camera.SetLeftLimit(left);
            camera.SetRightLimit(right);
            camera.UpLimit = up;
            camera.DownLimit = down;
        }>("SetExplorLimit")
        .bind<[] {
            // Searches directly and not through FindExplorCam, so leaving when there is no camera
            // logs no warning.
            auto* camera = SceneObject::FindComponent<ExplorTargetCam>();
            if (camera) camera->Exit();
        }>("ExplorExit")
        .bind<[](float process, float time) {
            SchoolCamProcess* school = SchoolCamProcess::Instance();
            if (school) school->SetProcessByTime(process, time, true);
        }>("SetSchoolProcess")
        .bind<[] {
            const SchoolCamProcess* school = SchoolCamProcess::Instance();
            // Without a school camera a script reads 0.5, so it can't tell that value from a real
            // one.
            return school ? school->Process : 0.5f;
        }>("GetSchoolProcess")
        .bind<[](bool isEnabled) {
            // Both the camera and its Bloom must be there; either one missing raises a "null
            // object" error that names the type.
            Need(Need(MainCamera::Instance().Camera.get()).GetComponent<Bloom>()).SetEnabled(isEnabled);
        }>("SetCamBloom");
});

const Binding kCameraClasses("Orvan", [](const Module& orvan) {
    using M = MainCamera;
    orvan.BaseOf<M>("QSingleton");
    // The class is bound apart from the helpers above, in the module Orvan and not in
    // Orvan.UtilLua, so scripts call these methods on the camera object itself.
    orvan.Class<M>()
        .members<&M::GetRoot, &M::GetEyesightPos, &M::FromScreenPoint, &M::WorldToScreenPoint, &M::SetTouch,
                 &M::SetCameraParams, &M::SetUseCamera>();
});

} // namespace
} // namespace Orvan::Script
