/*
 * Checks the parts of the engine that touch the outside world: input, saved preferences and web
 * requests. Input is collected between frames and becomes visible with EngineLoop::Step.
 * Preferences live in memory and reach preferences.json in the persistent folder on Save or Quit,
 * and Forget drops the memory so that the next access reads the file. Requests for files are
 * answered at once, while http addresses go to a client that the host sets.
 */
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "base/File.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/assets/WebRequest.h"
#include "engine/device/Console.h"
#include "engine/device/Input.h"
#include "engine/device/PlayerPreferences.h"

namespace Orvan {
namespace {

class Device : public testing::Test {
protected:
    void SetUp() override {
        EngineLoop::Reset();
        std::filesystem::remove_all(folder);
        std::filesystem::create_directories(folder);
        Forget();
    }

    void TearDown() override {
        EngineLoop::Reset();
        // Sinks and clients set by the tests capture local variables by reference. Left in place,
        // they would be called in later tests after those variables are gone.
        Console::SetSink({});
        WebRequest::SetHttpClient({});
        Application::persistentFolder.clear();
        std::filesystem::remove_all(folder);
    }

    // As at the next start of the program.
    void Forget() {
        Application::persistentFolder.clear();
        // The call matters, not its answer: made while no folder is set, it lets go of the values
        // in memory. Without it the next access would still see them and never prove what the file
        // holds.
        PlayerPreferences::Has("");
        Application::persistentFolder = folder;
    }

    // The process number keeps test programs that run at the same time out of each other's folder.
    const std::string folder = testing::TempDir() + "orvan-device-" + std::to_string(getpid());
};

TEST_F(Device, KeysAndPointerChangeFromFrameToFrame) {
    Input::Press(Key::Escape);
    Input::MovePointer({20, -10});
    // Nothing counts before the next step.
    EXPECT_FALSE(Input::IsHeld(Key::Escape));
    EngineLoop::Step(0.1f);
    EXPECT_TRUE(Input::WasPressed(Key::Escape) && Input::IsHeld(Key::Escape));
    // The axes are a tenth of the movement: (20, -10) gives (2, -1).
    EXPECT_EQ(Input::PointerAxes(), (Vec2{2, -1}));
    Input::Press(Key::Escape); // the host repeats held keys
    Input::Release(Key::Escape);
    EngineLoop::Step(0.1f);
    EXPECT_TRUE(Input::WasReleased(Key::Escape));
    // The repeated press of a held key must not count as a new one.
    EXPECT_FALSE(Input::WasPressed(Key::Escape) || Input::IsHeld(Key::Escape));
    EXPECT_EQ(Input::PointerAxes(), Vec2::Zero);

    // Two swipes from left to right. The second one doesn't take the first one back.
    for (int swipe = 0; swipe < 2; ++swipe) {
        // Putting the finger down is no movement. In the second round it lands at 50 after leaving
        // at 80, which would otherwise give -3.
        Input::Touch(0, {50, 10});
        EngineLoop::Step(0.1f);
        EXPECT_EQ(Input::PointerAxes(), Vec2::Zero);
        Input::Touch(0, {80, 10});
        EngineLoop::Step(0.1f);
        // From 50 to 80 are 30, a tenth of which is 3.
        EXPECT_EQ(Input::PointerAxes(), (Vec2{3, 0}));
        Input::Lift(0);
        EngineLoop::Step(0.1f);
        EXPECT_EQ(Input::PointerAxes(), Vec2::Zero);
    }

    Input::Press(Key::Space); // a tap between two frames
    Input::Release(Key::Space);
    EngineLoop::Step(0.1f);
    // Press and release within one frame must not cancel each other out, or quick taps would be
    // lost.
    EXPECT_TRUE(Input::WasPressed(Key::Space) && Input::WasReleased(Key::Space));
    EngineLoop::Step(0.1f);
    EXPECT_FALSE(Input::WasPressed(Key::Space) || Input::WasReleased(Key::Space));
}

TEST_F(Device, PreferencesOutliveTheProgram) {
    // Quotes and a line break have to survive being written to the file and read back, and so does
    // a key that looks like a number.
    PlayerPreferences::SetText("12", "\"tief\"\n");
    PlayerPreferences::SetInt("level", -7);
    PlayerPreferences::SetFloat("volume", 2);
    PlayerPreferences::SetFloat("endless", INFINITY);
    PlayerPreferences::SetInt("old", 1);
    EXPECT_TRUE(PlayerPreferences::Save());
    // Deleted after the save, so the file still has it.
    PlayerPreferences::Delete("old");
    Forget();
    EXPECT_TRUE(PlayerPreferences::Has("old")) << "a change counts when it is saved";
    PlayerPreferences::Delete("old");
    EngineLoop::Quit();
    Forget();
    EXPECT_FALSE(PlayerPreferences::Has("old")) << "quitting saves";
    EXPECT_EQ(PlayerPreferences::GetText("12"), "\"tief\"\n");
    EXPECT_EQ(PlayerPreferences::GetInt("level"), -7);
    EXPECT_EQ(PlayerPreferences::GetFloat("volume"), 2);
    EXPECT_EQ(PlayerPreferences::GetFloat("endless"), 0) << "a file holds no such number";
    // The value is a text, and asking for a number gives 0 instead of converting it.
    EXPECT_EQ(PlayerPreferences::GetInt("12"), 0);
    EXPECT_EQ(PlayerPreferences::GetText("absent"), "");
}

TEST_F(Device, DamagedPreferencesAreReportedAndReplaced) {
    int reports = 0;
    Console::SetSink([&](ConsoleLevel, const std::string&) { ++reports; });
    // The JSON breaks off inside a key. SetUp has read nothing from the folder yet, so the next
    // line is the first to see this file.
    ReplaceFile(folder + "/preferences.json", R"({"level": 3, "na)");
    EXPECT_EQ(PlayerPreferences::GetInt("level"), 0);
    EXPECT_EQ(reports, 1);
    PlayerPreferences::SetInt("level", 4);
    EXPECT_TRUE(PlayerPreferences::Save());
    Forget();
    EXPECT_EQ(PlayerPreferences::GetInt("level"), 4);
    // The damaged bytes are kept under another name, even after a good file has been saved.
    EXPECT_EQ(AsText(ReadWholeFile(folder + "/preferences.json.damaged")), R"({"level": 3, "na)");
    const auto rightsOf = [](const std::string& path) { return std::filesystem::status(path).permissions(); };
    // Only the owner may enter the folder or read the file.
    EXPECT_EQ(static_cast<int>(rightsOf(folder)), 0700);
    EXPECT_EQ(static_cast<int>(rightsOf(folder + "/preferences.json")), 0600);

    ReplaceFile(folder + "/preferences.json", std::string(8, '\0')); // as after a power cut
    Forget();
    EXPECT_EQ(PlayerPreferences::GetInt("level"), 0);
    EXPECT_EQ(reports, 2);

    // With a file in the folder's place there is nowhere to save. Save has to return false and
    // report it, and the third report is that one.
    std::filesystem::remove_all(folder);
    ReplaceFile(folder, "a file where the folder should be");
    PlayerPreferences::SetInt("level", 5);
    EXPECT_FALSE(PlayerPreferences::Save());
    EXPECT_EQ(reports, 3);
}

TEST_F(Device, WebRequestsReadFilesAndHandHttpOn) {
    ReplaceFile(folder + "/a b.txt", "text");
    // The folder is an absolute path, so the addresses have one, three and four slashes before it
    // ends up as the same file. The space is given as it is, not encoded.
    for (const std::string& url :
         {folder + "/a b.txt", "file://" + folder + "/a b.txt", "file:///" + folder + "/a b.txt"}) {
        const auto request = WebRequest::Get(url);
        // No step is needed for a file.
        EXPECT_TRUE(request->IsDone());
        EXPECT_EQ(request->GetError(), "") << url;
        EXPECT_EQ(request->GetText(), "text") << url;
    }
    EXPECT_NE(WebRequest::Get(folder)->GetError(), "");
    EXPECT_NE(WebRequest::Get(folder + "/absent")->GetError(), "");
    EXPECT_NE(WebRequest::Get("http://host/")->GetError(), "") << "nobody fetches it";

    std::thread transfer;
    // The thread has its own copy of the address and shares ownership of the request, so both
    // outlive this call. Finish is called from that other thread.
    WebRequest::SetHttpClient([&](const std::string& url, std::shared_ptr<WebRequest> request) {
        transfer = std::thread([url, request] { request->Finish("", Bytes(url.begin(), url.end())); });
    });
    const auto request = WebRequest::Get("https://host/x");
    // Get has to call the client before it returns, or there would be no thread to join. Joining
    // also makes sure that Finish has run before the result is checked.
    transfer.join();
    EXPECT_TRUE(request->IsDone());
    EXPECT_EQ(request->GetText(), "https://host/x");
}

} // namespace
} // namespace Orvan
