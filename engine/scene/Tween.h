#pragma once

#include <functional>
#include <optional>

#include "base/Event.h"
#include "engine/EngineObject.h"

namespace Orvan {

// How a tween speeds up and slows down; `Unset` is `OutQuad`, `Curve` follows the tween's own curve.
enum class Ease {
    Unset,
    Linear,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InElastic,
    OutElastic,
    InOutElastic,
    InBack,
    OutBack,
    InOutBack,
    InBounce,
    OutBounce,
    InOutBounce,
    Zero,
    Curve
};
enum class LoopType { Restart, Yoyo, Incremental };

// Part of the way, from 0 to 1, after a part of the time. Some eases go beyond the ends on their way.
float Eased(Ease ease, float time);

// Changes something over time, in game time unless told otherwise. It runs from the frame after its making,
// and ends quietly with its target. A finished or killed one is gone, unless `autoKill` is off.
class Tween : public Object {
    ORVAN_TYPE(Tween, Object)

public:
    // Shows a state between the begin (0) and the end (1); `Incremental` loops go on above that.
    using Setter = std::function<void(double part)>;

    float delay = 0, duration = 0; // seconds
    Ease ease = Ease::OutQuad;
    AnimationCurve curve;
    int loops = 1; // -1: no end
    LoopType loopType = LoopType::Restart;
    std::string id;
    Ref<EngineObject> target;
    bool isUnscaled = false;
    bool autoKill = true;
    Event<> onStart, onUpdate, onStepComplete, onComplete, onKill;

    // `begin` runs when the delay is over for the first time, so start values are read then.
    static Tween* Create(EngineObject* target, float duration, std::function<Setter()> begin);
    template <class T, class Get, class Set>
    static Tween* To(EngineObject* target, float duration, const T& end, Get get, Set set) {
        return Create(target, duration, Way(end, get, set));
    }

    // Changes the target's value of that name, which one tween leads at a time: the last one that began,
    // until something else sets the value. The others go on to their end, but change nothing. `read` gives
    // the value.
    template <class Read>
    static Tween* Lead(EngineObject& target, std::string_view name, float duration, Read read,
                       std::function<Setter()> begin);

    void Lead(const EngineObject& owner, std::string_view name); // the same, whoever else sets the value

    // A change of the target's values that is no setting: whoever leads them goes on.
    template <class Change> static void Carry(const EngineObject& target, const Change& change) {
        ForLed(target, &Tween::CheckLead);
        change();
        ForLed(target, &Tween::NoteShown);
    }

    // From the value at the begin to that one.
    template <class T, class Get, class Set>
    static std::function<Setter()> Way(const T& end, Get get, Set set);

    void Play(); // on the way that it had; from its begin it goes forward
    void PlayForward();
    void PlayBackwards(); // from where it is to its begin
    void Pause() { mIsPlaying = false; }
    void Rewind();                       // to the begin, paused
    void Restart(bool withDelay = true); // from the begin
    void Complete();                     // jumps to the end
    void Kill(bool complete = false);
    bool IsPlaying() const { return mIsPlaying; }
    bool IsComplete() const { return mIsComplete; }

    // Those that match: by target, by id, or by both; in the order in which they were made. An empty id is
    // that of none.
    static std::vector<Tween*> Find(const EngineObject* target, std::optional<std::string_view> id = {});

protected:
    friend class Sequence;
    virtual void OnKill() {}
    virtual void Show(double part) { // of the way
        if (mShow) mShow(part);
    }

private:
    friend class EngineLoop;
    static void AdvanceAll();
    static void Reset();
    void Advance(float seconds);
    void ShowTime(double seconds);           // the state so long after the delay
    double LoopsAfter(double seconds) const; // with the part of the present one
    float Length() const;                    // of all loops; the largest float for no end
    void TakeLead();                         // from others of the same name
    void CheckLead();                        // gives way when somebody else has set the value
    void NoteShown() {
        if (mNoteShown) mNoteShown();
    }
    static void ForLed(const EngineObject& target, void (Tween::*call)());

    std::function<Setter()> mBegin;
    Setter mShow;
    double mTime = 0;           // after the delay
    float mWaited = 0;          // within it
    const void* mLed = nullptr; // whose part of that name it changes
    std::string_view mLedName;
    std::function<bool()> mIsKept; // the value as it was shown last
    std::function<void()> mNoteShown;
    bool mIsLeading = true, mHasTaken = false;
    bool mHasTarget = false;
    bool mHasBegun = false, mIsPlaying = true, mIsBackwards = false, mIsComplete = false;
    bool mIsInner = false; // a sequence drives it
};

// Tweens, pauses and calls one after the other.
class Sequence : public Tween {
    ORVAN_TYPE(Sequence, Tween)

public:
    static Sequence* Create(EngineObject* target = nullptr);

    Sequence* Append(Tween* tween); // after all there are
    Sequence* Join(Tween* tween);   // beside the last one
    Sequence* AppendInterval(float seconds);
    Sequence* AppendCallback(std::function<void()> call);

protected:
    void OnKill() override;
    void Show(double part) override;

private:
    struct Item {
        float start;
        Ref<Tween> tween; // empty for a call
        std::function<void()> call;
        bool isReached = false;
    };

    Sequence* Add(Tween* tween, float start);

    std::vector<Item> mItems;
    float mLastStart = 0;
    double mLastPart = 0;
};

template <class T, class Get, class Set>
std::function<Tween::Setter()> Tween::Way(const T& end, Get get, Set set) {
    return [=]() -> Setter {
        const T from = get();
        return [=](float part) { set(static_cast<T>(from + (end - from) * part)); };
    };
}

template <class Read>
Tween* Tween::Lead(EngineObject& target, std::string_view name, float duration, Read read,
                   std::function<Setter()> begin) {
    const auto shown = std::make_shared<std::decay_t<decltype(read())>>();
    Tween* tween = Create(&target, duration, std::move(begin));
    tween->Lead(target, name);
    tween->mIsKept = [=] { return read() == *shown; };
    tween->mNoteShown = [=] { *shown = read(); };
    return tween;
}

} // namespace Orvan
