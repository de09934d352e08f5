#pragma once

#include <string>

namespace Orvan {

// Stands in for the player in front of the start-up panel: tells what it shows when that changes, and accepts
// an update.
class Player {
public:
    void Look();

private:
    void Say(std::string& last, const std::string& text);

    std::string mText, mUpdate;
    int mProgress = 0; // in tenths
};

} // namespace Orvan
