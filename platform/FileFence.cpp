#include "platform/FileFence.h"

#include <cstdlib>

#include <fcntl.h>
#include <linux/landlock.h>
#include <sys/prctl.h>
#include <sys/syscall.h>
#include <unistd.h>

#include "engine/device/Console.h"

namespace Orvan {
namespace {

namespace fs = std::filesystem;

constexpr std::uint64_t kRead = LANDLOCK_ACCESS_FS_READ_FILE | LANDLOCK_ACCESS_FS_READ_DIR;

// The kernel refuses rights that are newer than itself. Its first version lacks that to move files between
// folders.
std::uint64_t AllRights() {
    const long version = syscall(SYS_landlock_create_ruleset, nullptr, 0, LANDLOCK_CREATE_RULESET_VERSION);
    return (version > 1 ? LANDLOCK_ACCESS_FS_REFER << 1 : LANDLOCK_ACCESS_FS_REFER) - 1;
}

void Allow(int rules, std::uint64_t rights, const fs::path& folder) {
    const int file = open(folder.c_str(), O_PATH | O_CLOEXEC);
    if (file < 0) return; // not every system has all of them
    const landlock_path_beneath_attr below{rights, file};
    syscall(SYS_landlock_add_rule, rules, LANDLOCK_RULE_PATH_BENEATH, &below, 0);
    close(file);
}

} // namespace

void FenceFiles(const fs::path& content, const fs::path& device) {
    landlock_ruleset_attr handled{};
    handled.handled_access_fs = AllRights();
    const int rules = static_cast<int>(syscall(SYS_landlock_create_ruleset, &handled, sizeof(handled), 0));
    for (const char* folder : {"/usr", "/lib", "/lib64", "/etc", "/proc", "/sys"})
        Allow(rules, kRead, folder);
    std::error_code ignored;
    Allow(rules, kRead, fs::canonical("/etc/resolv.conf", ignored).parent_path()); // often below /run
    // The microphone is opened later, by way of the sound server.
    for (const auto& [home, folder] : {std::pair{"XDG_RUNTIME_DIR", "pulse"}, {"HOME", ".config/pulse"}})
        if (const char* place = std::getenv(home)) Allow(rules, kRead, fs::path(place) / folder);
    Allow(rules, kRead, content);
    Allow(rules, handled.handled_access_fs, "/dev"); // sound, graphics and shared memory
    Allow(rules, handled.handled_access_fs, device);
    // A device folder for this run only goes in the end, if it is empty.
    Allow(rules, LANDLOCK_ACCESS_FS_REMOVE_DIR, fs::temp_directory_path(ignored));
    if (prctl(PR_SET_NO_NEW_PRIVS, 1, 0, 0, 0) != 0 || syscall(SYS_landlock_restrict_self, rules, 0) != 0)
        Console::Warning("this system can't keep scripts from the player's files");
    close(rules);
}

} // namespace Orvan
