#pragma once

#include <string>

namespace Orvan {

// Opens pages in the player's browser. It couldn't run behind the fence around the game's files, so a process
// of its own waits outside for addresses.
class Browser {
public:
    Browser(); // before there are other threads
    ~Browser();
    Browser(const Browser&) = delete;

    void Open(const std::string& page) const; // nothing but a web address

private:
    int mAddresses = -1; // a pipe
};

} // namespace Orvan
