/*
 * Shakes a camera by shifting its viewport at random, at a limited rate, until the time is up.
 * Enabling loads the counters, the frame update runs them down, and disabling, which the update
 * also does at the end, gives the camera the whole screen again. UICamera reaches this through a
 * function set here at program start.
 */
#include "battle/view/camera/ShakeCamera.h"

#include "base/Random.h"
#include "engine/EngineTime.h"
#include "engine/SceneObject.h"
#include "ui/UICamera.h"

namespace Orvan {

ORVAN_DEFINE(ShakeCamera)

namespace {

constexpr float kShakeDelta = 0.005f; // of the screen
constexpr Rect kWholeScreen{0, 0, 1, 1};

// The value is of no use in itself: its initializer runs once and hands the function over.
const bool kShakesUi = [] {
    UICamera::ShakeCamera = [](SceneObject& camera, float level, float time, float fps) {
        ShakeCamera* shake = camera.GetComponent<ShakeCamera>();
        if (!shake) shake = camera.AddComponent<ShakeCamera>();
        shake->SetShakeParams(level, time, fps);
    };
    return true;
}();

} // namespace

void ShakeCamera::Describe(TypeInfo& type) {
    type.Field("shakeLevel", &ShakeCamera::shakeLevel)
        .Field("setShakeTime", &ShakeCamera::setShakeTime)
        .Field("shakeFps", &ShakeCamera::shakeFps);
}

void ShakeCamera::SetShakeParams(float shakeLevelPara, float shakeTimePara, float shakeFpsPara) {
    // The counters are set along with the settings, so a shake that is still running starts over
    // with the new values.
    fps = shakeFps = shakeFpsPara;
    shakeTime = setShakeTime = shakeTimePara;
    shakeLevel = shakeLevelPara;
    SetEnabled(true);
    isshakeCamera = true;
}

void ShakeCamera::OnObjectEnabled() {
    isshakeCamera = true;
    selfCamera = GetComponent<Camera>();
    fps = shakeFps;
    shakeTime = setShakeTime;
    // More than the 0.022 seconds between changes at 45 a second, so the first frame already
    // shifts the picture.
    frameTime = 0.03f;
}

void ShakeCamera::OnFrameUpdate() {
    if (!isshakeCamera || shakeTime <= 0) return;
    shakeTime -= EngineTime::DeltaTime();
    if (shakeTime <= 0) {
        SetEnabled(false);
        return;
    }
    frameTime += EngineTime::DeltaTime();
    if (frameTime <= 1.0 / fps) return;
    frameTime = 0;
    // At level 3 a random 0 gives -0.005 and a random 1 gives 0.01, so the shift is not centred on
    // zero.
    const auto jitter = [this] { return kShakeDelta * (shakeLevel * Random::Presentation().Value() - 1); };
    const float x = jitter(), y = jitter();
    selfCamera->viewport = {x, y, 1, 1};
}

void ShakeCamera::OnObjectDisabled() {
    if (selfCamera) selfCamera->viewport = kWholeScreen;
    isshakeCamera = false;
}

} // namespace Orvan
