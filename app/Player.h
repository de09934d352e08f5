#pragma once

#include <string>

#include "base/Math.h"

namespace Orvan {

// Tells what the start-up panel shows when that changes. Where nobody can see and touch the screen, accepts
// updates and plays the sample in the player's place, and takes pictures of what is on the way.
class Player {
public:
    explicit Player(bool isAlone) : mIsAlone(isAlone) {}
    void Look();

private:
    void GoOn();        // through the menus
    void CastInLevel(); // by dragging skills from towers to monsters
    void CastInMatch(); // by the buttons of the heroes
    void MoveFinger();
    void TakePicture(const std::string& name);
    void Say(std::string& last, const std::string& text);

    const bool mIsAlone;
    std::string mText, mUpdate;
    int mProgress = 0;      // in tenths
    std::size_t mSteps = 0; // on the way through the sample
    double mSeen = 0;       // when the next button came into view; 0: it hasn't
    Vec2 mFrom, mTo;        // of a drag
    int mDragged = 0;       // frames of it; 0: the finger is up
    int mCasts = 0;         // in this battle
};

} // namespace Orvan
