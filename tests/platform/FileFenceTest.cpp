#include "platform/FileFence.h"

#include <fstream>
#include <gmock/gmock.h>

#include <linux/landlock.h>
#include <sys/syscall.h>
#include <unistd.h>

namespace Orvan {
namespace {

namespace fs = std::filesystem;

TEST(FileFenceTest, LeavesTheContentToReadAndTheDeviceToChange) {
    if (syscall(SYS_landlock_create_ruleset, nullptr, 0, LANDLOCK_CREATE_RULESET_VERSION) < 0)
        GTEST_SKIP() << "this kernel has no Landlock";
    const fs::path folder = testing::TempDir() + "orvan_fence";
    for (const char* name : {"content", "device", "player"}) {
        fs::create_directories(folder / name);
        std::ofstream(folder / name / "file") << "x";
    }

    const auto play = [&] {
        FenceFiles(folder / "content", folder / "device");
        const auto look = [&](const fs::path& place, bool isReadable, bool isWritable) {
            std::error_code failure;
            EXPECT_EQ(std::ifstream(place / "file").is_open(), isReadable) << place;
            EXPECT_EQ(std::ofstream(place / "new").is_open(), isWritable) << place;
            EXPECT_EQ(fs::remove(place / "file", failure), isWritable) << place;
        };
        std::thread([&] {
            look(folder / "content", true, false);
            look(folder / "device", true, true);
            look(folder / "device/../player", false, false);
        }).join();
        EXPECT_TRUE(std::ifstream("/etc/resolv.conf").is_open());
        fs::remove(folder / "device/new");
        EXPECT_EQ(rmdir((folder / "device").c_str()), 0) << "it may be one for this run only";
        std::_Exit(testing::Test::HasFailure());
    };
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
    fs::remove_all(folder);
}

} // namespace
} // namespace Orvan
