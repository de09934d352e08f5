#include <gtest/gtest.h>

#include <cstdio>
#include <filesystem>
#include <string>

namespace {

// Empties the temporary folder, whatever a test has left there.
class Cleaner : public testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override {
        for (const auto& entry : std::filesystem::directory_iterator(testing::TempDir()))
            std::filesystem::remove_all(entry);
    }
};

} // namespace

// Runs all tests of a program. Their `testing::TempDir()` is a folder of this run alone.
int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    std::string folder = testing::TempDir() + "orvan-test-XXXXXX";
    if (!mkdtemp(folder.data())) {
        std::perror(folder.c_str());
        return 1;
    }
    setenv("TEST_TMPDIR", folder.c_str(), 1);
    testing::UnitTest::GetInstance()->listeners().Append(new Cleaner);
    const int result = RUN_ALL_TESTS();
    std::filesystem::remove_all(folder);
    return result;
}
