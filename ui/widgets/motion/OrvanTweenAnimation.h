#pragma once

#include "engine/scene/TweenAnimation.h"

namespace Orvan {

enum class TweenAnimationKind {
    None,
    Move,
    LocalMove,
    Rotate,
    LocalRotate,
    Scale,
    Color,
    Fade,
    Text,
    PunchPosition,
    PunchRotation,
    PunchScale,
    ShakePosition,
    ShakeRotation,
    ShakeScale,
    CameraAspect,
    CameraBackgroundColor,
    CameraFieldOfView,
    CameraOrthoSize,
    CameraPixelRect,
    CameraRect
};

// A method that a tween calls on the behaviours of an object.
class TweenCall : public Shared {
    ORVAN_TYPE(TweenCall, Shared)
    static void Describe(TypeInfo& type);

public:
    Ref<SceneObject> target;
    std::string method;
    Value argument;
};

// A tween as its template describes it, built when the object is first shown. Unless something else is said,
// the operations work on all tweens of the object, those of other components included.
class OrvanTweenAnimation : public TweenAnimation {
    ORVAN_TYPE(OrvanTweenAnimation, TweenAnimation)
    static void Describe(TypeInfo& type);

public:
    using Calls = std::vector<std::shared_ptr<TweenCall>>;
    enum class RotationMode { Fast, FastBeyond360, WorldAxisAdd, LocalAxisAdd };
    enum class ScrambleMode { None, All, Uppercase, Lowercase, Numerals, Custom };

    float delay = 0, duration = 1; // seconds
    Ease easeType = Ease::OutQuad;
    AnimationCurve easeCurve = AnimationCurve({{0, 0, 0, 0}, {1, 1, 0, 0}});
    LoopType loopType = LoopType::Restart;
    int loops = 1;
    std::string id;
    bool isRelative = false; // ends are seen from the begin; never for colours
    bool isIndependentUpdate = false;
    bool autoKill = true;                  // when it is over it is gone, and cannot restart
    bool isActive = true, isValid = false; // it is built only with both
    Ref<Component> target;
    TweenAnimationKind animationType = TweenAnimationKind::None;
    bool autoPlay = true;
    float beginValueFloat = 0, endValueFloat = 0;
    Vec3 beginValueV3, endValueV3;
    Color beginValueColor = Color::White, endValueColor = Color::White;
    std::string beginValueString, endValueString;
    Vec4 beginValueRect, endValueRect; // place and size
    bool optionalBool0 = false;        // whole numbers; for scales: the same on all axes; for texts: has tags
    float optionalFloat0 = 0;          // elasticity of punches, randomness of shakes
    int optionalInt0 = 0;              // vibrations a second
    RotationMode optionalRotationMode = RotationMode::Fast;
    ScrambleMode optionalScrambleMode = ScrambleMode::None; // what stands for letters that are still to come
    std::string optionalString;                             // its own characters
    Calls onStart, onPlay, onUpdate, onStepComplete, onComplete;

    void CreateTween();
    std::vector<Tween*> GetTweens() const;

    float Duration() const override { return duration; }
    void Play() override;
    void PlayBackwards() override;
    void PlayForward() override;
    void Pause() override;
    void TogglePause() override;
    void Rewind() override; // one component after the other, the last one first
    void Restart(bool fromHere = false) override;
    void Complete() override;
    void Kill() override;
    bool TellEnd(const std::string& which, const std::function<void()>& call) override;

    void PlayById(const std::string& id);
    static void PlayAllById(const std::string& id); // of all objects
    void RestartById(const std::string& id);
    void RestartAllById(const std::string& id); // of all objects
    void PlayNext();                            // of the object's components; nothing after the last one
    void RewindAndPlayNext();

private:
    void OnObjectCreated() override;
    void OnObjectDestroyed() override;

    void RestartByName() { Restart(); }
    void PlayAllByName(const std::string& which) { PlayAllById(which); }
    // A message reaches every component of the object, and these would do more each time.
    template <void (OrvanTweenAnimation::*Operation)()> void Once() {
        if (GetComponent<OrvanTweenAnimation>() == this) (this->*Operation)();
    }

    bool IsToCome() const { return mIsNew && !tween && isActive && isValid; } // it is built when first shown
    void Raise(const Calls& list, bool isNeeded = true); // not again while one of its calls moves the tween
    void Lead();
    Tween* Build();
    Tween* BuildMove();
    Tween* BuildColor();
    Tween* BuildFade();
    Tween* BuildText();
    Tween* BuildCamera();
    Tween* BuildPath();
    Tween* Rotate(Transform& place, bool isLocal);
    template <class T>
    Tween* Change(Component& owner, std::function<T()> get, std::function<void(const T&)> set, const T& end,
                  const std::type_identity_t<T>* begin);

    int _playCount = -1;            // the component that `PlayNext` has played last
    bool mIsNew = true;             // has never been shown
    std::function<void()> mTellEnd; // in place of `onComplete`, when told before the tween was built
    bool mHasBegun = false;
    int mLastFrame = -2;               // in which the tween ran
    std::vector<const Calls*> mRaised; // whose calls are being made
};

} // namespace Orvan
