#pragma once

#include "engine/scene/Animator.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {

// Moves the camera of the school along its track, together with a scroll view.
class SchoolCamProcess : public Behaviour {
    ORVAN_TYPE(SchoolCamProcess, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Transform> RootTs;       // moves with the scroll view
    Ref<Transform> RootAnimator; // has the animator of the track
    Ref<ScrollRectEx> SCV;
    float Process = 0.5f; // part of the track, 0 to 1
    float MIN_POS_X = 0, MAX_POS_X = 1136;
    bool IsNeedSetSCV = true;

    static SchoolCamProcess* Instance() { return sInstance.get(); } // null without the scene

    void SetProcessByTime(float process, float time, bool isNeedSetSCV);
    void SetProgressBySCV();

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { SetProgressBySCV(); }
    void OnObjectDestroyed() override { sInstance = nullptr; }
    void OnScroll(Vec2) { SetProgressBySCV(); }

    static inline Ref<SchoolCamProcess> sInstance;
    Ref<Animator> _animator;
};

} // namespace Orvan
