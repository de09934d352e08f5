#pragma once

#include <vector>

#include "base/InterfaceRef.h"

namespace Orvan {

class Animation;
class Animator;
class ParticleSystem;
class SceneObject;

// What can be paused, and goes on at a speed of its own.
class IRecordElement {
public:
    virtual float GetCurAnimSpeed() const = 0;

protected:
    ~IRecordElement() = default;
};

// Stops whatever moves on a view, and lets it go on later. What has ended meanwhile is left out.
class PauseRecorder {
public:
    void AddPauseGameObject(const SceneObject& go, InterfaceRef<IRecordElement> recordElement);
    void AddAnimatorsToPause(const std::vector<Animator*>& animators);
    void AddAnimtionsToPause(const std::vector<Animation*>& animations); // those with a clip
    void AddParticle(const std::vector<ParticleSystem*>& psArr);

    void ResumeAll(); // at the present speed of the view that was paused last
    void ResumeBySpeed(float targetSpeed);
    void Clear() { ResumeBySpeed(1); }

private:
    std::vector<Ref<Animator>> animatorList;
    std::vector<Ref<Animation>> AnimRecordList;
    std::vector<Ref<ParticleSystem>> PsRecordList;
    InterfaceRef<IRecordElement> mRecordElement;
};

} // namespace Orvan
