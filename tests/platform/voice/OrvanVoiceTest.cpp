/*
 * Takes a voice message through OrvanVoice: recorded from a false microphone, uploaded, downloaded
 * under its id, and played. The callbacks in the script table write their name and arguments into
 * a list, and the tests compare that list after a number of frames. Init has to come first, and
 * its answer needs some frames. The microphone functions and the folder are static, so SetUp sets
 * them for each test.
 */
#include "platform/voice/OrvanVoice.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "core/modules/ScriptHost.h"
#include "core/util/UtilFile.h"
#include "engine/Application.h"
#include "engine/device/Microphone.h"
#include "engine/device/SoundOutput.h"
#include "platform/GameSettings.h"
#include "support/ConsoleLog.h"
#include "support/FakeScripts.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class OrvanVoiceTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        char folder[] = "/tmp/orvan-voice-XXXXXX";
        Application::persistentFolder = mkdtemp(folder);
        Microphone::start = [] { return true; };
        Microphone::stop = [] {};
        // A quarter of a second of sound, as long as one frame of Step, so recorded time keeps
        // pace with the engine's.
        Microphone::take = [] { return std::vector<std::int16_t>(SoundOutput::Rate / 4, 9830); };
        for (const char* name : {"InitCallback", "UploadCallback", "DownloadCallback", "PlayCallback",
                                 "SpeechToTextCallback", "OnVoiceError"})
            table.Set(name, Noting(calls, name));
        voice = SceneObject::Create("voice")->AddComponent<OrvanVoice>();
    }

    void TearDown() override {
        Microphone::start = nullptr;
        std::filesystem::remove_all(Application::persistentFolder);
        KernelFixture::TearDown();
    }

    // Tick comes after the engine's frame, since a finished job reaches the scripts only when the
    // service is polled.
    static void Step(int frames) {
        for (int i = 0; i < frames; ++i) {
            EngineLoop::Step(0.25f);
            Tick();
        }
    }

    // Empties the list as well, so an expectation sees only what came since the last one.
    std::vector<std::string> Calls() { return std::exchange(calls, {}); }

    const ConsoleLog log;
    std::vector<std::string> calls;
    ScriptTable table = MakeTable();
    Ref<OrvanVoice> voice;
};

TEST_F(OrvanVoiceTest, ARecordingIsSentFetchedAndPlayed) {
    EXPECT_EQ(voice->GetVolumnPercent(), 0);
    voice->Init("7", "id", "key", table);
    Step(2);
    voice->Init("7", "id", "key", table); // starts anew
    Step(8);
    EXPECT_THAT(Calls(), ElementsAre("InitCallback 7 id key", "InitCallback 7 id key"));

    const std::string path = voice->StartRecording();
    EXPECT_TRUE(path.starts_with(Application::persistentFolder + "/7/"));
    Step(7);
    EXPECT_NEAR(voice->GetVolumnPercent(), 0.5f, 0.01f);
    voice->StopRecording(path);
    Step(3);
    // Stops the test here if the upload has not come, as the next line reads the first call. The
    // id is its last word.
    ASSERT_EQ(calls.size(), 1u);
    const std::string id = calls[0].substr(calls[0].rfind(' ') + 1);
    EXPECT_THAT(Calls(), ElementsAre("UploadCallback " + path + " " + id));
    // Seven frames of 0.25 seconds are 1.75 seconds, told as 2.
    EXPECT_EQ(voice->GetFileSecond(path), 2);
    const std::string outside = testing::TempDir() + "/outside.mp3";
    std::filesystem::copy(path, outside);
    // Both ways lead to a real recording, so the 0 comes from where it lies and not from a missing
    // file. The second starts within the game's folder and climbs out of it.
    for (const std::string& way : {outside, Application::persistentFolder + "/../../" + outside})
        EXPECT_EQ(voice->GetFileSecond(way), 0) << way;

    const std::string copy = voice->DownloadRecordedFile(id);
    Step(1);
    EXPECT_THAT(Calls(), ElementsAre("DownloadCallback " + copy + " " + id));

    table.Set("DownloadCallback", MakeFunction([&](const ValueList&) -> Value {
                  calls.push_back("download");
                  throw Error("a script's fault");
              }));
    // Both downloads must arrive, though the first callback throws.
    voice->DownloadRecordedFile(id);
    voice->DownloadRecordedFile(id);
    Step(2);
    EXPECT_THAT(Calls(), ElementsAre("download", "download"));
    EXPECT_EQ(UtilFile::ReadFileContent(copy), UtilFile::ReadFileContent(path));
    voice->PlayRecordedFile(copy);
    // The sound lasts 1.75 seconds: after six frames, 1.5 seconds, it still plays, and three more
    // take it past its end.
    Step(6);
    EXPECT_THAT(calls, IsEmpty());
    Step(3);
    EXPECT_THAT(Calls(), ElementsAre("PlayCallback " + copy));
    voice->VoiceToChianese(id);
    EXPECT_THAT(Calls(), ElementsAre("SpeechToTextCallback " + id + " "));
}

TEST_F(OrvanVoiceTest, ARecordingDuringTheStartOrTheEndOfTheServiceHurtsNothing) {
    voice->Init("7", "id", "key", table);
    EngineLoop::Step(0.25f); // ready, but not polled yet
    voice->StopRecording(voice->StartRecording());
    Step(3);
    Calls();
    voice->StopRecording(voice->StartRecording());
    Step(3);
    EXPECT_THAT(Calls(), ElementsAre(testing::StartsWith("UploadCallback")));

    // Static, because the two functions capture nothing.
    static bool isOpen;
    Microphone::start = [] { return isOpen = true; };
    Microphone::stop = [] { isOpen = false; };
    voice->StartRecording();
    // Switched off in the middle of a recording: one frame must close the microphone, and nothing
    // of that recording may be sent once the service is back.
    GameSettings::IsVoice = false;
    Step(1);
    EXPECT_FALSE(isOpen);
    GameSettings::IsVoice = true;
    Step(3);
    EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(OrvanVoiceTest, WhatIsNotToBeSentStaysAndWhatFailsIsTold) {
    voice->Init("7", "id", "key", table);
    Step(8);
    Calls();
    voice->UploadRecordedFile(""); // not recording
    const std::string path = voice->StartRecording();
    // Ends the recording without sending it: the file stays, and no callback comes.
    voice->UploadRecordedFile(path);
    Step(3);
    EXPECT_TRUE(UtilFile::IsExistFile(path));
    EXPECT_THAT(calls, IsEmpty());

    // An id becomes part of a file's name, so one that is empty or could lead to another folder
    // gets no path. No callback follows either, as the list below shows.
    for (const char* id : {"../7/x", "a/b", "a\\b", "..", ""})
        EXPECT_EQ(voice->DownloadRecordedFile(id), "");
    voice->PlayRecordedFile("none");
    Microphone::start = nullptr;
    voice->StartRecording();
    EXPECT_THAT(Calls(), ElementsAre("OnVoiceError PlayRecordedFile, NoFile",
                                     "OnVoiceError StartRecording, NoMicrophone"));
    voice->Init("../8", "id", "key", table);
    Step(8);
    EXPECT_EQ(voice->StartRecording(), "");
}

} // namespace
} // namespace Orvan
