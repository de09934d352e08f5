/*
 * Checks the text, level and stamp of log lines and how failures are reported. A replaced console
 * sink turns each line into a level letter and its text, and a fixed clock makes the time stamp
 * predictable. Settings::IsDebug decides whether lines are also kept in memory, where several
 * threads may write at once. Sink, clock and flag are global, so the fixture puts them back after
 * each test.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <mutex>
#include <thread>

#include "core/Settings.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"
#include "core/log/UtilReport.h"
#include "engine/EngineLoop.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::StartsWith;

class LogTest : public testing::Test {
protected:
    void SetUp() override {
        // Noon, at whatever place the machine stands.
        std::tm noon{};
        // Years count from 1900 and months from 0, so these fields mean 6 May 2024.
        noon.tm_year = 124;
        noon.tm_mon = 4;
        noon.tm_mday = 6;
        noon.tm_hour = 12;
        // Lets mktime find out whether daylight saving applies; a fixed answer could shift the
        // stamp by an hour on some machines.
        noon.tm_isdst = -1;
        const auto now = std::chrono::system_clock::from_time_t(std::mktime(&noon));
        EngineTime::SetWallClock([now] { return now; });
        Console::SetSink([this](ConsoleLevel level, const std::string& text) {
            // The level is used as an index into the four letters, so the order of the enum
            // matters here.
            entries.push_back(std::string(1, "IWEX"[static_cast<int>(level)]) + " " + text);
        });
    }

    void TearDown() override {
        Settings::IsDebug = false;
        // The sink captures the fixture, so a line logged after its end would write to a dead
        // object.
        Console::SetSink({});
        EngineTime::SetWallClock({});
    }

    std::vector<std::string> entries;
};

// Typed calls add the time and, except for errors, a colour. LogStr with false as its last
// argument passes the text on bare.
TEST_F(LogTest, TypedLinesAreStampedAndColoured) {
    UtilLog::LogInfo("a");
    UtilLog::LogNet("b");
    UtilLog::LogSpecial(3);
    UtilLog::LogError("d");
    UtilLog::LogStr("e", SCLogType::Warning, false);
    const std::string time = "【Time: 2024/05/06 12:00:00 】 ";
    EXPECT_THAT(entries, ElementsAre("I <color=#ff8a21>" + time + "a</color>",
                                     "I <color=#00ffff>" + time + "b</color>",
                                     "I <color=#00ff00>" + time + "3</color>", "E " + time + "d", "W e"));
}

TEST_F(LogTest, TextsOfLists) {
    EXPECT_EQ(UtilLog::GetLog({}), "");
    EXPECT_EQ(UtilLog::GetLog({Value()}), "");
    EXPECT_EQ(UtilLog::GetLog({"a", Value(), 3}), "a, , 3");
    // Channels are cut, not rounded: 0.5 * 255 = 127.5 becomes 7f. Alpha is not written.
    EXPECT_EQ(UtilLog::GetLog(Color{0, 0.5f, 1, 1}, {"x"}), "<color=#007fff>x</color>");
}

TEST_F(LogTest, DebugBuildsKeepTheLinesOfAllThreads) {
    const int before = UtilLogFile::Count();
    UtilLog::LogStr("lost", SCLogType::Debug, false);
    EXPECT_EQ(UtilLogFile::Count(), before);

    Settings::IsDebug = true;
    UtilLog::LogStr("of no known type", static_cast<SCLogType>(200), false);
    EXPECT_EQ(UtilLogFile::Data(static_cast<SCLogType>(200)), "of no known type\n");
    std::vector<std::thread> threads;
    // All lines are alike because the order of the threads is not fixed. A torn or lost line would
    // still show up in the comparison.
    for (int t = 0; t < 4; ++t) {
        threads.emplace_back([] {
            for (int i = 0; i < 200; ++i)
                UtilLog::LogStr("0123456789", SCLogType::Debug, false);
        });
    }
    for (std::thread& thread : threads)
        thread.join();
    // One line of the unknown type and 4 * 200 from the threads make 801; the line logged before
    // the flag was set is not counted.
    EXPECT_EQ(UtilLogFile::Count(), before + 801);
    std::string expected;
    for (int i = 0; i < 800; ++i)
        expected += "0123456789\n";
    EXPECT_EQ(UtilLogFile::Data(SCLogType::Debug), expected);
}

TEST_F(LogTest, FailuresAreLogged) {
    UtilReport::ReportError(KeyNotFound("no such hero"));
    UtilReport::ReportError(std::runtime_error("plain"));
    Logger::LogException(KeyNotFound("k"));
    // Orvan's own exceptions give their type name and a call stack; a standard one is called just
    // "Exception" and has no stack.
    EXPECT_THAT(entries, ElementsAre(StartsWith("E error KeyNotFound: no such hero\n  at "),
                                     "E error Exception: plain", StartsWith("X KeyNotFound: k\n  at ")));
    EXPECT_THAT(entries[0], HasSubstr("testing::Test::Run()")) << "the callers' names";
}

} // namespace
} // namespace Orvan
