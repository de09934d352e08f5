/*
 * Checks that RunParallel visits each index once, accepts a count of zero and passes on a failure.
 */
#include "core/Parallel.h"

#include <gmock/gmock.h>

#include "base/Error.h"
#include "base/Text.h"

namespace Orvan {
namespace {

TEST(ParallelTest, DoesEachOnceAndThrowsTheFirstFailure) {
    std::vector<int> calls(1000);
    RunParallel(calls.size(), [&](std::size_t i) { ++calls[i]; });
    EXPECT_THAT(calls, testing::Each(1));
    RunParallel(0, [](std::size_t) { FAIL(); });

    for (int round = 0; round < 100; ++round) {
        try {
            RunParallel(calls.size(), [](std::size_t i) {
                // Nearly all indices fail, but the lowest, 3, must be the one reported in each
                // round.
                if (i >= 3) throw Error(ToText(i));
            });
            FAIL();
        } catch (const Error& failure) {
            EXPECT_STREQ(failure.what(), "3");
        }
    }
}

} // namespace
} // namespace Orvan
