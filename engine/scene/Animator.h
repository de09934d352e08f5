#pragma once

#include "engine/scene/ClipPlayer.h"

namespace Orvan {

// Plays the states of a model's animation controller. Each state has the clip of its name.
class Animator : public ClipPlayer {
    ORVAN_TYPE(Animator, ClipPlayer)
    static void Describe(TypeInfo& type);

public:
    // Starts the state from its beginning, or after that part (0 to 1) of its length.
    void Play(const std::string& state, int layer = 0, float part = 0);
    const std::string& State() const { return Clip(); } // the one played last, its layer and where it began
    int Layer() const { return mLayer; }
    float StartPart() const { return mPart; }

    float Speed() const { return mSpeed; }
    void SetSpeed(float speed);
    bool IsFrozen() const { return mIsFrozen; }
    void SetFrozen(bool isFrozen); // stands still, whatever its speed

    void SetInteger(int, int) {} // a parameter, by the hash of its name: no state here depends on one

private:
    void SetState(const std::string& state) { Play(state); }
    float Pace() const override { return mIsFrozen ? 0 : mSpeed; }

    int mLayer = 0;
    float mPart = 0, mSpeed = 1;
    bool mIsFrozen = false;
};

} // namespace Orvan
