#pragma once

#include "engine/Component.h"

namespace Orvan {

// Plays the states of a model's animation controller.
class Animator : public Behaviour {
    ORVAN_TYPE(Animator, Behaviour)

    static void Describe(TypeInfo& type) { type.Field("state", &Animator::mState); }

public:
    // Starts the state from its beginning.
    void Play(const std::string& state) { mState = state; }
    const std::string& State() const { return mState; }
    void SetInteger(int id, int value) { mIntegers.Set(id, value); } // a parameter, by the hash of its name
    int GetInteger(int id) const { return mIntegers.GetOr(id, 0); }

private:
    std::string mState;
    SlotMap<int, int> mIntegers;
};

} // namespace Orvan
