#pragma once

#include <string>

namespace Orvan {

// Tells what the start-up panel shows when that changes. Where nobody can see and touch it, accepts updates
// in the player's place.
class Player {
public:
    explicit Player(bool isAlone) : mIsAlone(isAlone) {}
    void Look();

private:
    void Say(std::string& last, const std::string& text);

    const bool mIsAlone;
    std::string mText, mUpdate;
    int mProgress = 0; // in tenths
};

} // namespace Orvan
