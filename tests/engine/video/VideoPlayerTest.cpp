/*
 * Plays short files in engine steps of 1/32 second and compares the events, the picture's revision
 * and the amount of sound with what the files hold. Open just sets the work going; events and
 * errors come out of later steps, so each test opens, runs some frames and then looks. The fixture
 * writes events and errors into one list and replaces SoundOutput::play with a counter. Damaged
 * files may end normally or with an error, but they must end.
 */
#include "engine/video/VideoPlayer.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>
#include <map>

#include "base/File.h"
#include "base/Text.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "engine/device/SoundOutput.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

using testing::AnyOf;
using testing::ElementsAre;

constexpr const char* kVideo = "tests/support/short.webm"; // a second, ten pictures, a tone
constexpr const char* kTwoSounds =
    "tests/support/two-sounds.mkv"; // the same, MPEG-4; mono from the middle on

// Counts both channels, so a second of stereo adds 2 * SoundOutput::Rate.
std::size_t sHeard = 0; // samples

class VideoPlayerTest : public testing::Test {
protected:
    VideoPlayerTest() {
        EngineLoop::Reset();
        player = SceneObject::Create("player")->AddComponent<VideoPlayer>();
        // Errors are stored with a minus sign behind their event, so that one list shows both in
        // order: event 6 with error 1 gives 6, -1.
        player->events += [this](VideoPlayer&, VideoEvent event, VideoError error) {
            events.push_back(static_cast<int>(event));
            if (error != VideoError::None) events.push_back(-static_cast<int>(error));
        };
        sHeard = 0;
        SoundOutput::play = [](std::span<const std::int16_t> samples) { sHeard += samples.size(); };
    }

    ~VideoPlayerTest() override {
        // The function is shared by the whole program and would go on counting for later tests.
        SoundOutput::play = nullptr;
        EngineLoop::Reset();
    }

    // 32 frames make one second. 1/32 has an exact binary form, so adding it up brings no rounding
    // error into the picture times.
    static void Run(int frames) {
        for (int i = 0; i < frames; ++i)
            EngineLoop::Step(1.0f / 32);
    }

    const ConsoleLog log;
    Ref<VideoPlayer> player;
    std::vector<int> events;
};

TEST_F(VideoPlayerTest, ShowsAllPicturesAtTheirTimesAndPlaysTheSound) {
    player->Open(kVideo);
    EXPECT_TRUE(events.empty());
    Run(2);
    EXPECT_THAT(events, ElementsAre(0, 1, 2, 3));
    // The reference is used to the end of the test, even after Close, so the player has to keep
    // the same Texture object and change what is in it.
    const Texture& picture = player->GetTexture();
    ASSERT_EQ(picture.Width(), 64);
    ASSERT_EQ(picture.Height(), 48);
    const int first = picture.Revision();
    // The ten pictures are 0.1 s apart, so these 16 frames, half a second, bring five more. The
    // next 20 frames pass the end and bring the last four: 5 + 4 = 9 after the first.
    Run(16);
    EXPECT_EQ(picture.Revision(), first + 5);
    Run(20);
    EXPECT_EQ(picture.Revision(), first + 9);
    EXPECT_THAT(events, ElementsAre(0, 1, 2, 3, 4));
    EXPECT_NEAR(static_cast<double>(sHeard), 2.0 * SoundOutput::Rate, 3000);

    player->Close();
    // Closing a second time must add no event: the count stays at 6.
    player->Close();
    EXPECT_EQ(events.back(), 5);
    EXPECT_EQ(events.size(), 6u);
    EXPECT_EQ(picture.Width(), 1);
}

TEST_F(VideoPlayerTest, PlaysOnWhenTheSoundChangesItsChannelsAndRate) {
    player->Open(kTwoSounds);
    Run(40);
    EXPECT_THAT(events, ElementsAre(0, 1, 2, 3, 4));
    // The mono half has to be given out as stereo. Passed on as it is, it would leave about 1.5 *
    // Rate samples, which is outside the tolerance.
    EXPECT_NEAR(static_cast<double>(sHeard), 2.0 * SoundOutput::Rate, 12000);
}

TEST_F(VideoPlayerTest, DamagedFilesEndInAnError) {
    player->Open("tests/support/none.webm");
    Run(1);
    // This file exists but holds no video, and it must end just like one that is absent.
    player->Open("tests/support/Png.h");
    Run(1);
    EXPECT_THAT(events, ElementsAre(6, -1, 6, -1));

    const Handler<void(VideoPlayer&, VideoEvent, VideoError)> again =
        [](VideoPlayer& one, VideoEvent, VideoError) { one.Open("tests/support/none.webm"); };
    // The handler opens the next file while the player is still telling of the failure. If that
    // failed at once inside Open, the calls would nest without end; instead each frame brings one
    // failure, so two frames give two pairs.
    player->events += again;
    player->Open("tests/support/none.webm");
    events.clear();
    Run(2); // comes back from each frame
    EXPECT_THAT(events, ElementsAre(6, -1, 6, -1));
    player->events -= again;

    // The process id keeps test programs that run side by side from writing to the same file.
    const std::string file = std::filesystem::temp_directory_path() / ("orvan-damaged" + ToText(getpid()));
    const auto play = [&](const Bytes& bytes) { // gives the last event or error
        std::ofstream(file, std::ios::binary) << AsText(bytes);
        events.clear();
        player->Open(file);
        // 64 frames are two seconds, twice the length of the video, so a file that still plays has
        // time to reach its end.
        Run(64);
        return events.empty() ? 0 : events.back();
    };
    std::map<int, int> ends; // how many files ended with which
    for (const char* video : {kVideo, kTwoSounds}) {
        const Bytes good = ReadWholeFile(video);
        // Each round spoils another 300 bytes and leaves the first 100 and at least the last 100
        // as they were. The damage follows from the position alone, so a failing place can be
        // repeated.
        for (std::size_t at = 100; at + 400 < good.size(); at += 300) {
            Bytes bytes = good;
            for (std::size_t i = at; i < at + 300; ++i)
                bytes[i] = static_cast<std::uint8_t>(bytes[i] * 7 + i);
            const int end = play(bytes);
            EXPECT_THAT(end, AnyOf(4, -1, -2)) << video << " " << at;
            ++ends[end];
        }
    }
    Bytes bytes = ReadWholeFile(kVideo);
    // In a Vorbis header the seven bytes "\1vorbis" are followed by four of version and one of
    // channels, and then comes the rate: 7 + 4 + 1 = 12.
    const std::size_t place = AsText(bytes).find("\1vorbis") + 12;
    for (const std::uint32_t rate : {50u, 1000000000u}) { // samples of its sound a second
        std::memcpy(bytes.data() + place, &rate, sizeof(rate));
        // One rate is far too low and the other far too high. Both must be refused as an error
        // before sound is made from them.
        EXPECT_EQ(play(bytes), -2) << rate;
    }
    EXPECT_GT(ends[-1], 0); // later versions of FFmpeg open some files that earlier ones refuse
    EXPECT_GT(ends[-2], 10);
    std::filesystem::remove(file);
}

} // namespace
} // namespace Orvan
