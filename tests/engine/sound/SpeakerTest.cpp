/*
 * Judges the mixer by the samples it gives out. A test changes AudioSource objects,
 * Speaker::Update takes their state over, and Mix then writes 16-bit stereo samples at 44100 a
 * second, which are measured. A change to a source therefore needs an Update before it can be
 * heard in the next Mix. Where single samples matter, the test makes a Speaker of its own instead
 * of the opened one, and so knows which samples come first.
 */
#include "engine/sound/Speaker.h"

#include <gtest/gtest.h>

#include "base/File.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"

namespace Orvan {
namespace {

class SpeakerTest : public testing::Test {
protected:
    SpeakerTest() {
        // SDL picks its audio driver when the device is opened, so the name has to stand before
        // Speaker::Open.
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        EngineLoop::Reset();
        speaker = Speaker::Open();
    }

    static AudioSource* Add(const char* file) {
        auto* source = SceneObject::Create("sound")->AddComponent<AudioSource>();
        source->clip = New<AudioClip>(ReadWholeFile(file));
        return source;
    }

    // Whether there is a sound in the next second, after what fades.
    bool Hears() const {
        // The first 2048 samples are 1024 stereo pairs, about 23 ms, and take up the fade of a
        // source that has just fallen silent. The second Mix writes over them, so the search sees
        // just the 88200 samples of the second that follows.
        EngineLoop::Step(0.001f);
        speaker->Update();
        std::vector<std::int16_t> samples(44100 * 2);
        speaker->Mix(std::span(samples).first(2048));
        speaker->Mix(samples);
        return std::ranges::any_of(samples, [](int sample) { return std::abs(sample) > 500; });
    }

    std::unique_ptr<Speaker> speaker;
};

TEST_F(SpeakerTest, FollowsTheSources) {
    ASSERT_TRUE(speaker);
    AudioSource* source = Add("sample/Audio/100.ogg");
    source->loop = true;
    EXPECT_FALSE(Hears());
    source->Play();
    for (int second = 0; second < 100; ++second)
        ASSERT_TRUE(Hears()) << "it begins again and again";
    source->Pause();
    EXPECT_FALSE(Hears());
    source->Play();
    EXPECT_TRUE(Hears());
    // A volume of 0 doesn't stop the source: with the volume back at 1 it is heard without another
    // Play.
    source->volume = 0;
    EXPECT_FALSE(Hears());
    source->volume = 1;
    EXPECT_TRUE(Hears());
    EngineObject::Destroy(source);
    EXPECT_FALSE(Hears());
}

TEST_F(SpeakerTest, MusicIsHeardHoweverManySoundsThereAre) {
    ASSERT_TRUE(speaker);
    // The forty play at volume 0, so they compete for places in the mix while whatever Hears finds
    // must come from the looping source.
    for (int i = 0; i < 40; ++i) {
        AudioSource* sound = Add("sample/Audio/100.ogg");
        sound->volume = 0;
        sound->Play();
    }
    EXPECT_FALSE(Hears());
    AudioSource* music = Add("sample/Audio/100.ogg");
    music->loop = true;
    music->Play();
    EXPECT_TRUE(Hears());
}

TEST_F(SpeakerTest, SoundsOfAnotherRateAreHeardWhole) {
    AudioSource* source = Add("sample/Audio/100.ogg"); // at 32 kHz, with sound from its start to its end
    source->Play();
    Speaker unheard;
    unheard.Update();
    // The 16 samples are the first 8 stereo pairs and must be loud already, so a sound may not be
    // faded in. The 41 seconds of room are more than the clip needs.
    std::vector<std::int16_t> start(16), rest(41 * 44100 * 2);
    unheard.Mix(start);
    EXPECT_GT(*std::ranges::max_element(start), 9000) << "it begins softly";
    unheard.Mix(rest);
    // Silence after the end is cut off, and what remains is the length as mixed. The 50 samples
    // allowed are 25 stereo pairs, about half a millisecond, so neither end may be lost when the
    // rate is converted.
    while (!rest.empty() && rest.back() == 0)
        rest.pop_back();
    EXPECT_NEAR(start.size() + rest.size(), source->clip->Length() * 44100 * 2, 50);
}

TEST_F(SpeakerTest, WhatFallsSilentFades) {
    const std::function<void(AudioSource&)> ways[] = {
        [](AudioSource& source) { source.volume = 0; },
        [](AudioSource& source) { source.Pause(); },
        [](AudioSource& source) { source.Stop(); },
        [](AudioSource& source) { EngineObject::Destroy(&source); },
    };
    for (const auto& way : ways) {
        AudioSource* source = Add("sample/Audio/100.ogg");
        source->Play();
        Speaker unheard;
        unheard.Update();
        std::vector<std::int16_t> samples(2048);
        unheard.Mix(samples);
        EngineLoop::Step(0.001f);
        way(*source);
        unheard.Update();
        unheard.Mix(samples);
        // The first sample after the change is still loud, so the level falls from where it was
        // instead of jumping to 0. The fade must be over within these 2048 samples, as the next
        // 2048 are exactly 0.
        EXPECT_GT(samples.front(), 9000) << "it clicks";
        unheard.Mix(samples);
        EXPECT_EQ(std::ranges::count(samples, 0), 2048);
        EngineObject::Destroy(source);
        EngineLoop::Step(0.001f);
    }
}

} // namespace
} // namespace Orvan
