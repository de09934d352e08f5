#pragma once

#include <filesystem>

namespace Orvan {

// Scripts come from a server. From here on the system itself keeps this thread, and those that it starts,
// from the player's files: they read the content and the system's own folders, and change the device's folder
// only. Nothing takes that back. Where the system can't do it, the log says so.
void FenceFiles(const std::filesystem::path& content, const std::filesystem::path& device);

} // namespace Orvan
