#pragma once

#include <filesystem>

namespace Orvan {

// The folder of what the game stores: the given one, or a new one of which only pictures stay in the end. As
// on a phone, the game has its place below "Android", and its album beside that.
class DeviceFolder {
public:
    explicit DeviceFolder(const std::filesystem::path& folder); // empty: a new one
    DeviceFolder(const DeviceFolder&) = delete;
    ~DeviceFolder();

    const std::filesystem::path& Root() const { return mFolder; }
    std::string OfGame() const { return (mFolder / "Android").string(); }

private:
    const bool mIsNew;
    std::filesystem::path mFolder;
};

// The content as a release has it. A plain folder of assets is packed into `place` for that, until the end.
class Package {
public:
    Package(const std::filesystem::path& content, const std::filesystem::path& place);
    Package(const Package&) = delete;
    ~Package();

    void Check() const; // throws `Error` when it is no game's content
    const std::filesystem::path& Folder() const { return mFolder; }

private:
    // Completes the object: it then removes what it has packed even when that fails, as on a full disk.
    explicit Package(const std::filesystem::path& content) : mFolder(content) {}

    std::filesystem::path mFolder, mMade;
};

} // namespace Orvan
