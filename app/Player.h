#pragma once

#include <string>

namespace Orvan {

// Tells what the start-up panel shows when that changes. Where nobody can see and touch the screen, accepts
// updates, logs in and has towers cast their skills, in the player's place.
class Player {
public:
    explicit Player(bool isAlone) : mIsAlone(isAlone) {}
    void Look();

private:
    void LogIn();
    void Say(std::string& last, const std::string& text);

    const bool mIsAlone;
    std::string mText, mUpdate;
    int mProgress = 0;     // in tenths
    double mLoginTime = 0; // when the login screen was first seen
};

} // namespace Orvan
