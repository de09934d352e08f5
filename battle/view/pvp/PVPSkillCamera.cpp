#include "battle/view/pvp/PVPSkillCamera.h"

#include "battle/pvp/PVPController.h"
#include "battle/shared/UtilBattle.h"
#include "battle/view/MainCamera.h"
#include "engine/scene/Tween.h"

namespace Orvan {

namespace {

enum Step { kMove, kWait, kFieldOfView };
enum Target { kAttacker, kDefender, kCenter, kStart, kDefenders };

void KillTweens(const Camera* camera) {
    for (Tween* tween : Tween::Find(camera))
        tween->Kill();
}

} // namespace

void PVPSkillCamera::PlayCamFocus(const Focus& focus, const std::vector<CamEventConfig>& events) {
    if (events.empty()) return;
    MainCamera& rig = MainCamera::Instance();
    if (mShots.empty()) { // else the steps start where the running ones did
        for (Camera* camera : {rig.Camera.get(), rig.FXCam()})
            if (camera) mShots.push_back({camera, camera->GetTransform().Position(), camera->fieldOfView});
    }
    if (rig.Comp) rig.Comp->SetEnabled(false);
    for (const Shot& shot : mShots)
        if (shot.camera) PlayCam(shot, focus, events);
}

void PVPSkillCamera::PlayCam(const Shot& shot, const Focus& focus,
                             const std::vector<CamEventConfig>& events) {
    Camera* camera = shot.camera.get();
    KillTweens(camera);
    const Vec3 forward = camera->GetTransform().Forward();
    const Vec3 offset =
        forward.y == 0 ? Vec3() : forward * (shot.position.y / forward.y); // from what it sees
    const float pace = 1 / static_cast<float>(BattleModel::GetBattleSpeed());
    const auto start = [&](Tween* tween, const CamEventConfig& event, float delay) {
        tween->delay = delay;
        tween->ease = Ease::Curve;
        tween->curve = UtilBattle::CreateCurveFromCurveKeyFrame(event.ListCurve);
    };
    Vec3 place;
    float delay = 0, previous = 0, fieldOfView = 0;
    for (const CamEventConfig& event : events) {
        const float duration = pace * event.Duration;
        if (event.Type == kMove) {
            switch (event.TargetType) {
            case kAttacker:
                place = focus.attacker + offset;
                break;
            case kDefender:
                place = focus.defender + offset;
                break;
            case kCenter:
                place = focus.center + offset;
                break;
            case kDefenders:
                place = focus.defenders + offset;
                break;
            case kStart:
                place = shot.position;
                fieldOfView = shot.fieldOfView;
                break;
            default:
                break;
            }
            start(Tween::To(
                      camera, duration, place, [camera] { return camera->GetTransform().Position(); },
                      [camera](const Vec3& to) { camera->GetTransform().SetPosition(to); }),
                  event, delay);
        } else if (event.Type == kWait) {
            delay += pace * (previous + event.Interval);
        } else if (event.Type == kFieldOfView) {
            if (event.TargetType == kStart) {
                fieldOfView = shot.fieldOfView;
            } else if (event.FOV > 0) {
                fieldOfView = event.FOV;
            }
            if (fieldOfView > 0) {
                start(Tween::To(
                          camera, duration, fieldOfView, [camera] { return camera->fieldOfView; },
                          [camera](float to) { camera->fieldOfView = to; }),
                      event, delay);
            }
        }
        previous = event.Duration;
    }
    Tween* end = Tween::Create(camera, previous + delay, {});
    end->onComplete += [this] { End(); };
}

void PVPSkillCamera::End() {
    mShots.clear();
    if (MainCamera::Instance().Comp) MainCamera::Instance().Comp->SetEnabled(true);
}

void PVPSkillCamera::Clear() {
    if (mShots.empty()) return;
    for (const Shot& shot : mShots) {
        if (!shot.camera) continue;
        KillTweens(shot.camera.get());
        shot.camera->GetTransform().SetPosition(shot.position);
        shot.camera->fieldOfView = shot.fieldOfView;
    }
    End();
}

} // namespace Orvan
