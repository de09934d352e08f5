#pragma once

#include <string>

namespace Orvan {

// Tells what the start-up panel shows when that changes. Where nobody can see and touch the screen, accepts
// updates, goes through the sample and has towers cast their skills, in the player's place.
class Player {
public:
    explicit Player(bool isAlone) : mIsAlone(isAlone) {}
    void Look();

private:
    void GoOn();
    void Say(std::string& last, const std::string& text);

    const bool mIsAlone;
    std::string mText, mUpdate;
    int mProgress = 0;      // in tenths
    std::size_t mSteps = 0; // on the way through the sample
    double mSeen = 0;       // when the next button came into view; 0: it hasn't
};

} // namespace Orvan
