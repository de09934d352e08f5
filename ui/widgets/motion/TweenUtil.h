#pragma once

#include "base/Value.h"
#include "engine/scene/Tween.h"

namespace Orvan {

class Graphic;
class SceneObject;
class Slider;
class Text;

// Keeps script functions for a tween.
class TweenFunctions {
public:
    void AddFun(const ScriptFunction& f) {
        if (f) mfuns.push_back(f);
    }
    void Clear() { mfuns.clear(); }

private:
    std::vector<ScriptFunction> mfuns;
};

// A tween for its holder to control. It goes on without the holder, and then may be gone.
class MyTeener : public Shared, public TweenFunctions {
    ORVAN_TYPE(MyTeener, Shared)

public:
    explicit MyTeener(Tween* tween) : t(tween) {}
    const Ref<Tween> t;

    void Kill() const;
    void Pause() const;
    void Play() const;
    void OnComplete(const ScriptFunction& f) const; // called once, in place of an earlier one
    void SetEase(const AnimationCurve& curve) const;
};

// The same for a sequence.
class MySequence : public Shared, public TweenFunctions {
    ORVAN_TYPE(MySequence, Shared)

public:
    const Ref<Sequence> seq = Sequence::Create();

    void Append(const MyTeener& m) const { seq->Append(&*m.t); }
    void Join(const MyTeener& m) const { seq->Join(&*m.t); }
    void AppendInterval(float seconds) const { seq->AppendInterval(seconds); }
    void AppendCallback(const ScriptFunction& f);
    void OnComplete(const ScriptFunction& f); // in place of an earlier one
    void Pause() const;
    void Play() const;
    void Kill() const;
    void Restart() const;
};

// Animates parts of the UI. Times are seconds; places, angles and scales are local ones.
class TweenUtil : public Shared {
    ORVAN_TYPE(TweenUtil, Shared)

public:
    using Teener = std::shared_ptr<MyTeener>;

    static Teener PlayMove(SceneObject& object, const std::vector<Vec3>& pos, float duration); // a curve
    static Teener PlayMoveTo(SceneObject& object, const Vec3& pos, float duration);
    static Teener PlayColor(Graphic& graphic, const Vec3& endValue, float duration); // fades away, too
    static Teener PlayScale(SceneObject& object, const Vec3& endValue, float duration);
    static void PlayRoate(SceneObject& object, const Vec3& endValue, float duration);

    // From the number that the text shows.
    static Teener TweenValue(Text& text, std::int64_t endValue, float duration);
    // "{0}" is the value.
    static Tween* TweenValueWithFormat(Text& text, std::int64_t startValue, std::int64_t endValue,
                                       const std::string& fmt, float duration);
    // Counts seconds, as "02:05": down from the start value, or up from 0; the bare start value stands there
    // until then.
    static Teener TweenTimeValue(Text& text, int startValue, int endValue, float duration);
    // A new text in green that grows and shrinks back.
    static void TweenText(Text& text, const std::string& str, float zoomScale, float scaleTime);
    static void TweenTextFont(Text& text, const std::string& str, int targetFontSize, float scaleTime);

    static Tween* TweenSlider(Slider& slider, float targetValue, float totalTime);
    // The child from that scale to its own one, and the object to 1. Nothing when there is no such child.
    static void TweenChildScale(SceneObject& object, int childIndex, float scale, float duration);
    static void TweenCanvasAlpha(SceneObject& object, float fromApha, float toAlpha, float duration);
};

// Animates parts of the UI from a start value, which they take at once, and calls back when that is over.
class AnimationMgr {
public:
    using Call = const ScriptFunction&; // may be empty

    static void LocalMoveUI(SceneObject& go, const Vec3& ori, const Vec3& to, float duration, Call onFinish);
    static void LocalMoveAnchorUI(SceneObject& go, Vec2 ori, Vec2 to, float duration, Call onFinish);
    static void LocalMoveToAnchorUI(SceneObject& go, Vec2 to, float duration, Call onFinish);
    static void LocalScaleUI(SceneObject& go, const Vec3& ori, const Vec3& to, float duration, Call onFinish);
    static void LocalEulerUI(SceneObject& go, const Vec3& ori, const Vec3& to, float duration, Call onFinish);
    static void MoveUI(SceneObject& go, const Vec3& ori, const Vec3& to, float duration, Call onFinish);
    static void FadeImage(SceneObject& go, float ori, float to, float duration, Call onFinish);
    static void FollowTarget(SceneObject& go, const SceneObject& target, float duration,
                             Call onFinish);                                        // to where it is now
    static void Lerp(SceneObject& go, const Vec3& ori, const Vec3& to, float rate); // at once
};

} // namespace Orvan
