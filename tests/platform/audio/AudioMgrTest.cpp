#include "platform/audio/AudioMgr.h"

#include <gmock/gmock.h>

#include <map>

#include "core/SceneRoot.h"
#include "core/util/UtilFile.h"
#include "support/ConsoleLog.h"
#include "support/FakeLoader.h"
#include "support/KernelFixture.h"
#include "support/UseRows.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Texts = std::vector<std::string>;

auto Near(int volume) {
    return testing::AllOf(testing::Gt(volume - 4), testing::Lt(volume + 4));
}

class Sound : public FakeResource {
    ORVAN_LOCAL_TYPE(Sound, FakeResource, "Test.Sound")

public:
    explicit Sound(const std::string& path = "") : FakeResource(path) {
        if (path != "Audio/9.ogg") mObj = New<AudioClip>(UtilFile::ReadFileContent("sample/Audio/2.ogg"));
    }
};

// Sounds arrive when the test says so.
class SlowLoader : public FakeLoader {
public:
    bool isLoaded = false; // all have arrived long ago

    void LoadAsyncAsset(const std::string& path, LoadHandler handler, const Value&) override {
        if (isLoaded) return handler(New<Sound>(path), {});
        mWaiting.emplace(path, std::move(handler));
    }

    void Arrive(int file) {
        const std::string path = "Audio/" + std::to_string(file) + ".ogg";
        const auto [first, last] = mWaiting.equal_range(path);
        const std::vector<std::pair<std::string, LoadHandler>> handlers(first, last);
        mWaiting.erase(first, last);
        for (const auto& entry : handlers)
            entry.second(New<Sound>(path), {});
    }

    void Fail() { mWaiting.clear(); }
    bool IsAsked() const { return !mWaiting.empty(); }

private:
    std::multimap<std::string, LoadHandler> mWaiting;
};

// Row 10 is the file 1 with priority 0, and so on. All sounds last 0.28 seconds.
class AudioMgrTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        UseRows<Config::ConfigCfgAudio>(R"({
            10: {"audio": 1}, 11: {"audio": 1, "type": 1}, 23: {"audio": 2, "priority": 3},
            35: {"audio": 3, "priority": 5}, 47: {"audio": 4, "priority": 7}, 50: {"audio": 0},
            90: {"audio": 9}, 101: {"audio": 101, "OribgVolume": 0.8}, 102: {"audio": 102, "OribgVolume": 0.5}})");
        Resource::OnZeroRefAsset = [](Resource*) {};
        audio = SceneObject::Create("audio")->AddComponent<AudioMgr>();
    }

    static void Run(float seconds) {
        for (float time = 0; time < seconds; time += 1.0f / 32) {
            EngineLoop::Step(1.0f / 32);
            Tick(1, EngineTime::DeltaTime());
        }
    }

    // The sources' volumes in percent; what has ended by itself counts until it is closed.
    static std::vector<int> Volumes() {
        std::vector<int> volumes;
        for (const AudioSource* source : AudioSource::All())
            if (source->IsAlive()) volumes.push_back(RoundEvenToInt(source->volume * 100));
        return volumes;
    }

    SlowLoader loader;
    Ref<AudioMgr> audio;
};

TEST_F(AudioMgrTest, HigherPrioritiesStopLowerOnesAndRefuseThem) {
    loader.isLoaded = true;
    EXPECT_EQ(audio->PlayAudio(35), 1);
    EXPECT_EQ(audio->PlayAudio(23), -1);
    EXPECT_EQ(audio->PlayAudio(10), 2);
    EXPECT_EQ(Volumes().size(), 2u);
    EXPECT_EQ(audio->PlayAudio(47), 3);
    EXPECT_EQ(Volumes().size(), 2u); // 10 and 47
    const ConsoleLog log;
    EXPECT_EQ(audio->PlayAudio(0), -1);
    EXPECT_EQ(audio->PlayAudio(50), -1);
    EXPECT_EQ(audio->PlayAudio(1), -1);
    EXPECT_THAT(log, ElementsAre("没有txt音效配置1"));
}

TEST_F(AudioMgrTest, AFilePlaysOnceAtATimeUnlessItMayBeAdded) {
    EXPECT_EQ(audio->PlayAudio(10), 1);
    EXPECT_EQ(audio->PlayAudio(10), 2);
    loader.Arrive(1);
    EXPECT_EQ(Volumes().size(), 1u);
    audio->PlayAudio(11);
    audio->PlayAudio(11);
    loader.Arrive(1);
    EXPECT_EQ(Volumes().size(), 3u);
}

TEST_F(AudioMgrTest, WhatIsClosedWhileItLoadsNeverPlaysAndBlocksNothing) {
    const std::function<void()> closings[] = {
        [&] { audio->CloseByAutoID(1); },
        [&] { audio->CloseAudioId(1); },
        [&] { audio->CloseSound(); },
        [&] { loader.Fail(); },
    };
    for (const auto& close : closings) {
        audio->PlayAudio(10);
        close();
        loader.Arrive(1);
        EXPECT_THAT(Volumes(), IsEmpty());
        audio->OpenSound();
        const int id = audio->PlayAudio(10);
        loader.Arrive(1);
        EXPECT_EQ(Volumes().size(), 1u);
        audio->CloseByAutoID(id);
        EXPECT_THAT(Volumes(), IsEmpty());
        EngineObject::Destroy(audio.get());
        audio = SceneObject::Create("audio")->AddComponent<AudioMgr>();
    }
    const ConsoleLog log;
    audio->PlayAudio(90); // no sound
    loader.Arrive(9);
    audio->PlayAudio(90);
    EXPECT_TRUE(loader.IsAsked());
    EXPECT_THAT(log, ElementsAre("error Audio/9.ogg null"));
}

TEST_F(AudioMgrTest, OnlySoundsThatPlayToTheirEndCallBack) {
    loader.isLoaded = true;
    Texts log;
    const auto play = [&](int row, const std::string& name) {
        return audio->PlayAudioWithCallback(
            row, [&log, name](const Value& data) { log.push_back(name + data.ToText()); }, true);
    };
    play(11, "first ");
    play(11, "second ");
    audio->CloseByAutoID(play(11, "closed "));
    audio->FadeByAutoID(play(47, "faded "));
    Run(1.2f);
    EXPECT_THAT(log, IsEmpty());
    Run(0.2f);
    EXPECT_THAT(log, ElementsAre("first 0", "second 0", "faded 0"));
    audio->PlayAudio(11);
    Run(2);
    EXPECT_EQ(log.size(), 3u);

    EngineTime::SetTimeScale(0); // sounds don't stand still with the game
    play(10, "paused ");
    Run(1.4f);
    EXPECT_EQ(log.back(), "paused 0");
}

TEST_F(AudioMgrTest, SoundsFadeFromTheirFirstFrame) {
    const int id = audio->PlayAudio(10);
    audio->FadeByAutoID(id);
    audio->FadeByAutoID(id);
    loader.Arrive(1);
    audio->FadeByAutoID(id);
    Tick(9);
    EXPECT_THAT(Volumes(), ElementsAre(90));
    Tick(82);
    EXPECT_THAT(Volumes(), IsEmpty());
}

TEST_F(AudioMgrTest, MusicFadesIntoTheTrackThatWasAskedForLast) {
    audio->PlayBgById(101, true);
    loader.Arrive(101);
    EXPECT_THAT(Volumes(), ElementsAre(80));
    audio->PlayBgById(102, false);
    audio->PlayBgById(101, false);
    audio->PlayBgById(102, false);
    loader.Arrive(101);
    EXPECT_THAT(Volumes(), ElementsAre(80));
    loader.Arrive(102); // two requests, one track
    EXPECT_THAT(Volumes(), ElementsAre(80, 50));
    Run(1);
    EXPECT_THAT(Volumes(), ElementsAre(Near(40), 50));
    Run(1.1f);
    EXPECT_THAT(Volumes(), ElementsAre(50));

    loader.isLoaded = true;
    audio->PlayPrevBg();
    EXPECT_THAT(Volumes(), ElementsAre(50, 80));
    audio->PlayPrevAudio();
    EXPECT_THAT(Volumes(), ElementsAre(80, 50)); // the fading one is gone at once
}

TEST_F(AudioMgrTest, MusicComesBackWithItsSwitch) {
    loader.isLoaded = true;
    audio->CloseBg();
    audio->PlayBgById(101, true);
    EXPECT_THAT(Volumes(), IsEmpty());
    audio->OpenBg();
    const AudioSource* track = AudioSource::All().at(0);
    EXPECT_TRUE(track->IsPlaying());
    audio->CloseBg();
    EXPECT_FALSE(track->IsPlaying());
    audio->PlayBgById(102, false);
    audio->OpenBg();
    EXPECT_TRUE(track->IsPlaying());
    EXPECT_EQ(AudioSource::All().size(), 1u);

    audio->SetBgVolume(0.2f);
    audio->SetFadeInSeconds(1);
    Run(0.5f);
    EXPECT_THAT(Volumes(), ElementsAre(Near(40)));
    Run(1);
    EXPECT_THAT(Volumes(), ElementsAre(80));
}

} // namespace
} // namespace Orvan
