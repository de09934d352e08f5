#pragma once

#include "engine/scene/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"

namespace Orvan {

// Animates its object whenever that is shown.
class AnimationBase : public Behaviour {
    ORVAN_TYPE(AnimationBase, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::function<void(SceneObject&)> Callback; // called at the end by those kinds that have one
    ScriptFunction Function;                    // the same for scripts
    float Time = 1;                             // seconds
    float StartTime = 0;                        // before it begins

    virtual float GetTime() { return Time; }
    float GetMaxTime() { return GetTime() + StartTime; }
    void SetCallback(std::function<void(SceneObject&)> cb) { Callback = std::move(cb); }
    void SetLunCallback(const ScriptFunction& fn) { Function = fn; }

    void Call(); // back

    // Calls back when the last of the animations on the object and below it is over.
    static void SetAnimationCallback(const SceneObject& object, const ScriptFunction& fn,
                                     const std::function<void(SceneObject&)>& cb = nullptr);

protected:
    // A new sequence that begins after the start time and ends with the object's being hidden. It calls back
    // after the tween.
    void Run(Tween* tween);
    void OnObjectDestroyed() override;

private:
    virtual void OnVisible() = 0;
    virtual void OnInVisible() {}
    void OnObjectEnabled() override { OnVisible(); }
    void OnObjectDisabled() override;

    Ref<Sequence> seq;
};

// Shows an object, and later shows or hides it.
class AnimationActive : public AnimationBase {
    ORVAN_TYPE(AnimationActive, AnimationBase)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> Target;
    bool TargetActive = false;

private:
    void OnVisible() override;
    void SetTargetActive() { Target->SetActive(TargetActive); }
};

// Fades the image on its object when it is told to.
class AnimationImageAlpha : public AnimationBase {
    ORVAN_TYPE(AnimationImageAlpha, AnimationBase)
    static void Describe(TypeInfo& type);

public:
    float StarAlpha = 0, TargetAlpha = 0;

    void CallStarTween(float time); // after so many seconds

private:
    void OnVisible() override {}
    void StarTween();

    Ref<Image> targetImage;
};

// Turns its object by random angles.
class AnimationRadomRotation : public AnimationBase {
    ORVAN_TYPE(AnimationRadomRotation, AnimationBase)
    static void Describe(TypeInfo& type);

public:
    Vec3 min, max; // degrees

private:
    void OnVisible() override;
};

class AnimationScale : public AnimationBase {
    ORVAN_TYPE(AnimationScale, AnimationBase)
    static void Describe(TypeInfo& type);

public:
    Vec3 CurrentScale, TargetScale;

private:
    void OnVisible() override;
};

// Fills the slider on its object as an experience bar: to its end for each level that is gained, then on to
// what is left.
class AnimationSlider : public AnimationBase {
    ORVAN_TYPE(AnimationSlider, AnimationBase)

public:
    // Runs now, or when it is shown. The function is called after each run. Ratios are 0 to 1.
    void CallAnimSliderStar(int runCount, float curRatio, float endRatio, const ScriptFunction& fn);

private:
    void OnVisible() override;
    void OnInVisible() override;
    void OnObjectDestroyed() override;
    void StartRun(float delay);
    void EndRun();

    Ref<Slider> sld_Exp;
    Ref<Tween> tweener;
    int i_RunCount = 0;                   // that are left
    bool mIsAsked = false;                // by a script; others come at each showing
    bool mIsOver = false;                 // stays as it ended until new runs are asked for
    float f_CurRatio = 0, f_EndRatio = 0; // where this run begins, and where the last one ends
    ScriptFunction callback;
};

// Moves its object to a place in the scene.
class AnimationUIMove : public AnimationBase {
    ORVAN_TYPE(AnimationUIMove, AnimationBase)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> Target; // whose place it takes; or empty
    Vec3 TargetVec;
    float Speed = -1; // above 0 it decides the time

    float GetTime() override;

private:
    void OnVisible() override;
};

} // namespace Orvan
