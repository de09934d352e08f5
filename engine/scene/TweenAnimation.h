#pragma once

#include "engine/Component.h"
#include "engine/scene/Tween.h"

namespace Orvan {

// Base of components that carry a tween described in a template.
class TweenAnimation : public Behaviour {
    ORVAN_TYPE(TweenAnimation, Behaviour)

public:
    Ref<Tween> tween; // empty until it is built, and when it has ended

    virtual float Duration() const { return tween ? tween->duration : 0; } // seconds
    virtual void Play();
    virtual void PlayBackwards();
    virtual void PlayForward();
    virtual void Pause();
    virtual void TogglePause();
    virtual void Rewind();
    virtual void Restart(bool fromHere = false);
    virtual void Complete();
    virtual void Kill();
    // Calls at the end of its tween, in place of all that were told before. False when the id is not its own.
    virtual bool TellEnd(const std::string& id, const std::function<void()>& call);
};

} // namespace Orvan
