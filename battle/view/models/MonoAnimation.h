#pragma once

#include "battle/view/models/RenderComAnimate.h"
#include "core/SBehaviour.h"

namespace Orvan {

// Lets scripts play the animations of a model.
class MonoAnimation : public SBehaviour {
    ORVAN_TYPE(MonoAnimation, SBehaviour)

public:
    Ref<RenderComAnimateBase> ComAnimate;

    void Init(bool isRole);             // by its animator; else by its animation component
    void Play(const std::string& name); // a failure is only reported
    void Stop() { ComAnimate->Stop(); }
    float GetLength(const std::string& name) const { return ComAnimate->GetLength(name); } // seconds
    void SetSpeed(float speed) { ComAnimate->SetSpeed(speed); }

private:
    void DestroyMono() override;
};

} // namespace Orvan
