/*
 * Plays the camera steps of a skill as tweens on up to two cameras and afterwards hands them back
 * to the usual control. PlayCamFocus remembers where each camera stood, switches that control off
 * and has PlayCam plan the whole list at once, each step with its own delay. A last timer on each
 * camera calls End, which forgets the shots and switches the control on again. A nonempty mShots
 * thus means that steps are running; Clear ends them early.
 */
#include "battle/view/pvp/PVPSkillCamera.h"

#include "battle/pvp/PVPController.h"
#include "battle/shared/UtilBattle.h"
#include "battle/view/MainCamera.h"
#include "engine/scene/Tween.h"

namespace Orvan {

namespace {

void KillTweens(const Camera* camera) {
    for (Tween* tween : Tween::Find(camera))
        tween->Kill();
}

constexpr int kStart = 3; // the target type that leads back

// Plans the steps of one camera, which begin when those before are over.
struct CameraSteps {
    using Focus = PVPSkillCamera::Focus;

    Camera* camera;
    const Focus& focus;
    const Vec3 start; // as the camera was before
    const float startView;
    const Vec3 offset; // from what it sees
    const float pace = 1 / static_cast<float>(BattleModel::GetBattleSpeed());
    Vec3 place;
    float fieldOfView = 0;         // 0: not known yet
    float delay = 0, previous = 0; // seconds; `previous` is the length of the step before

    void Move(const CamEventConfig& event) {
        // The null entry stands for kStart, which is handled first, so it is never read. A type
        // outside the table leaves the place as it is.
        constexpr Vec3 Focus::*kPlaces[] = {&Focus::attacker, &Focus::defender, &Focus::center, nullptr,
                                            &Focus::defenders}; // by target type
        if (IsToStart(event)) {
            place = start;
            // A later Zoom without a view of its own then goes back to the first view too.
            fieldOfView = startView;
        } else if (event.TargetType >= 0 && event.TargetType < static_cast<int>(std::size(kPlaces))) {
            place = focus.*kPlaces[event.TargetType] + offset;
        }
        Begin(
            event, place, [camera = camera] { return camera->GetTransform().Position(); },
            [camera = camera](const Vec3& to) { camera->GetTransform().SetPosition(to); });
    }

    // Steps without a wait between them share one delay and run together. At battle speed 2, a
    // move of 0.4 and then an interval of 0.1 put the next step at 0.5 * (0.4 + 0.1) = 0.25
    // seconds.
    void Wait(const CamEventConfig& event) { delay += pace * (previous + event.Interval); }

    void Zoom(const CamEventConfig& event) {
        if (IsToStart(event)) {
            fieldOfView = startView;
        } else if (event.FOV > 0) {
            fieldOfView = event.FOV;
        }
        // No step has set a view yet, so there is nothing to zoom to.
        if (fieldOfView <= 0) return;
        Begin(
            event, fieldOfView, [camera = camera] { return camera->fieldOfView; },
            [camera = camera](float to) { camera->fieldOfView = to; });
    }

private:
    static bool IsToStart(const CamEventConfig& event) { return event.TargetType == kStart; }

    template <class T, class Get, class Set>
    void Begin(const CamEventConfig& event, const T& to, Get get, Set set) const {
        Tween* tween = Tween::To(camera, pace * event.Duration, to, get, set);
        tween->delay = delay;
        tween->ease = Ease::Curve;
        tween->curve = UtilBattle::CreateCurveFromCurveKeyFrame(event.ListCurve);
    }
};

// By the type of the event.
constexpr void (CameraSteps::*kCameraSteps[])(const CamEventConfig& event) = {
    &CameraSteps::Move, &CameraSteps::Wait, &CameraSteps::Zoom};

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
    // Takes the end timer of earlier steps along as well, as that is made on the same camera.
    KillTweens(camera);
    const Vec3 forward = camera->GetTransform().Forward();
    // Leads from the ground point in view, at height 0, up to the camera, so that adding it to a
    // place centers that place. At height 10 with forward.y at -0.5 it is forward * -20. A level
    // view never meets the ground and gets no offset.
    const Vec3 offset = forward.y == 0 ? Vec3() : forward * (shot.position.y / forward.y);
    CameraSteps steps{camera, focus, shot.position, shot.fieldOfView, offset};
    for (const CamEventConfig& event : events) {
        if (event.Type >= 0 && event.Type < static_cast<int>(std::size(kCameraSteps)))
            (steps.*kCameraSteps[event.Type])(event);
        steps.previous = event.Duration;
    }
    Tween* end = Tween::Create(camera, steps.previous + steps.delay, {});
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
