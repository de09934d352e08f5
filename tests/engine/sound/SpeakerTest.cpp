#include "engine/sound/Speaker.h"

#include <gtest/gtest.h>

#include <atomic>
#include <thread>

#include <SDL_mixer.h>

#include "base/File.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"

namespace Orvan {
namespace {

std::atomic<int> sPeak = 0; // of what the device was given last

class SpeakerTest : public testing::Test {
protected:
    SpeakerTest() {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        EngineLoop::Reset();
        speaker = Speaker::Open();
        Mix_SetPostMix(
            [](void*, Uint8* bytes, int size) {
                int peak = 0;
                for (int i = 0; i < size / 2; ++i)
                    peak = std::max(peak, std::abs(reinterpret_cast<const std::int16_t*>(bytes)[i]));
                sPeak = peak;
            },
            nullptr);
    }

    // Whether a sound, or silence, is heard before long.
    bool Hears(bool isLoud) const {
        for (int i = 0; i < 500 && (sPeak > 500) != isLoud; ++i) {
            EngineLoop::Step(0.001f);
            speaker->Update();
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        }
        return (sPeak > 500) == isLoud;
    }

    std::unique_ptr<Speaker> speaker;
};

TEST_F(SpeakerTest, FollowsTheSources) {
    ASSERT_TRUE(speaker);
    auto* source = SceneObject::Create("music")->AddComponent<AudioSource>();
    source->clip = New<AudioClip>(ReadWholeFile("sample/Audio/100.ogg"));
    source->loop = true;
    EXPECT_TRUE(Hears(false));
    source->Play();
    EXPECT_TRUE(Hears(true));
    source->Pause();
    EXPECT_TRUE(Hears(false));
    source->Play();
    EXPECT_TRUE(Hears(true));
    source->volume = 0;
    EXPECT_TRUE(Hears(false));
    source->volume = 1;
    EXPECT_TRUE(Hears(true));
    EngineObject::Destroy(source);
    EXPECT_TRUE(Hears(false));
}

} // namespace
} // namespace Orvan
