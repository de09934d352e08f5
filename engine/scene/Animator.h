#pragma once

#include "engine/Component.h"

namespace Orvan {

// Plays the states of a model's animation controller.
class Animator : public Behaviour {
    ORVAN_TYPE(Animator, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<std::string> clips; // of the controller
    std::vector<float> lengths;     // of the clips, in seconds
    float speed = 1;

    // Starts the state from its beginning, or after that part (0 to 1) of its length.
    void Play(const std::string& state, int layer = 0, float part = 0);
    const std::string& State() const { return mState; } // the one played last, its layer and where it began
    int Layer() const { return mLayer; }
    float StartPart() const { return mPart; }
    void SetInteger(int id, int value) { mIntegers.Set(id, value); } // a parameter, by the hash of its name
    int GetInteger(int id) const { return mIntegers.GetOr(id, 0); }

private:
    std::string mState;
    int mLayer = 0;
    float mPart = 0;
    SlotMap<int, int> mIntegers;
};

} // namespace Orvan
