#pragma once

#include <filesystem>
#include <set>
#include <string>

#include "base/Text.h"

namespace Orvan {

// A folder of assets or a release, which may come from a stranger. A link in it could lead to any file of the
// player's, and the game's scripts could send that off: what lies outside is no part of the content.
class ContentFolder {
public:
    explicit ContentFolder(const std::string& folder) : mFolder(folder) {}

    // By their paths in the folder. Links stand for what they lead to only in "Scene/".
    std::set<std::string> Files() const;
    // Follows none of them: in a release they may lead to the folder that holds them, and so have no end.
    std::set<std::string> LinksOut() const;

    // Throws `Error` when the file can't be read, or when a link leads out by now.
    Bytes Read(const std::string& file) const;

private:
    void LookThrough(const std::string& part, std::set<std::string>& files) const;
    bool LeadsOut(const std::filesystem::path& link) const;
    bool Holds(const std::filesystem::path& place) const;

    const std::filesystem::path mFolder;
};

} // namespace Orvan
