/*
 * Checks the queue that runs start-up tasks frame by frame, the panel that shows download progress
 * and asks the player for an update, and the handling of the version server's reply. The queue
 * test lets its tasks write to a shared list and compares that list after single frames. The other
 * tests share a fixture which resets the engine and the settings, builds a view with named
 * children and collects console output, so a test can check the panel's texts, the global settings
 * and the log after one call.
 */
#include <gmock/gmock.h>

#include "core/startup/NativePanel.h"
#include "core/startup/TaskPackage.h"
#include "core/util/UtilGameObject.h"
#include "core/util/UtilPath.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/device/Console.h"
#include "platform/GameSettings.h"
#include "platform/host/ComPlatform.h"
#include "script/OrvanLua.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using Texts = std::vector<std::string>;

// A task that leaves a trace: its name when it starts, its name and " end" when it ends.
class Step : public TaskBase {
public:
    Step(Texts& log, std::string name, int frames) : mLog(log), mName(std::move(name)), mFrames(frames) {}

    void OnStart() override { mLog.push_back(mName); }

    // The entry is written before the throw, so a failed end shows in the log too. The exchange
    // clears the flag, so a second call succeeds.
    void OnEnd() override {
        mLog.push_back(mName + " end");
        if (std::exchange(mFails, false)) throw Error("once");
    }

    // Counts down with each question: 0 ends the task in its first frame, 1 holds it for one more.
    // Below zero the answer stays false, so asking again after a failed end does no harm.
    bool IsWait() override { return mFrames-- > 0; }

    bool mFails = false;

private:
    // The test's own list, which has to outlive the step.
    Texts& mLog;
    const std::string mName;
    int mFrames;
};

TEST(TaskMgr, EachTaskHasItsFirstFrameForItself) {
    Texts log;
    auto* tasks = New<TaskMgr>();
    // Clears first and returns a copy, so a result holds the entries of one frame. When Frame
    // throws, that frame's entries stay until the next call removes them.
    const auto frame = [&] {
        log.clear();
        tasks->Frame();
        return log;
    };
    auto failing = std::make_shared<Step>(log, "b", 1);
    failing->mFails = true;
    tasks->AddTask(std::make_shared<Step>(log, "a", 0));
    tasks->AddTask(failing);
    EXPECT_THAT(frame(), ElementsAre()); // not running yet
    tasks->Run();
    // "a" waits for nothing and ends in the frame it starts in, yet "b" does not start in what is
    // left of that frame.
    EXPECT_THAT(frame(), ElementsAre("a", "a end"));
    EXPECT_THAT(frame(), ElementsAre("b"));
    // The one wait of "b" is used up, so its end is tried now, and the error passes through Frame
    // to the caller.
    EXPECT_THROW(frame(), Error);
    EXPECT_THAT(frame(), ElementsAre("b end")); // the failed step again
    EXPECT_FALSE(tasks->IsRunning());

    tasks->AddTask(std::make_shared<Step>(log, "c", 0));
    tasks->Run();
    EXPECT_THAT(frame(), ElementsAre("c", "c end"));
    // Though "c" has ended, the manager still runs, so "d" starts without another Run.
    EXPECT_TRUE(tasks->IsRunning());
    tasks->AddTask(std::make_shared<Step>(log, "d", 5));
    EXPECT_THAT(frame(), ElementsAre("d"));
    // Drops "d" in the middle of its waits: its end is not logged, even after a new Run.
    tasks->Clear();
    tasks->Run();
    EXPECT_THAT(frame(), ElementsAre());
}

class PanelTest : public testing::Test {
protected:
    PanelTest() {
        EngineLoop::Reset();
        GameSettings::Init();
        // The sink holds this fixture's address, so the destructor has to take it out again.
        Console::SetSink([this](ConsoleLevel, const std::string& text) { mLog += text + "\n"; });
        SceneObject* view = SceneObject::Create("view");
        for (const char* name : {"Text", "txt_num"})
            SceneObject::Create(name, &view->GetTransform())->AddComponent<Text>();
        SceneObject::Create("sld_progress", &view->GetTransform())->AddComponent<Slider>();
        view->AddComponent<ComPlatform>();
        mPanel = view->AddComponent<NativePanel>();
        mPanel->Init();
    }

    // The reset comes first, while the sink and the list it writes to still exist.
    ~PanelTest() override {
        EngineLoop::Reset();
        Console::SetSink({});
    }

    // Both lookups are used unchecked: the name has to be a child of the panel that carries a
    // Text.
    std::string TextOf(const char* name) {
        return mPanel->GetTransform().Find(name)->GetComponent<Text>()->text;
    }

    // Turns false once the panel is destroyed, which the tests use to see that it is gone.
    Ref<NativePanel> mPanel;
    std::string mLog;
};

TEST_F(PanelTest, ShowsProgressAndGoesAfterItsTime) {
    mPanel->SetProgressUpdate(1, 3);
    EXPECT_EQ(TextOf("Text"), "正在下载更新 <color=#98FF52FF>33%..</color>");
    EXPECT_EQ(TextOf("txt_num"), "1/3");

    mPanel->SetProgressUpdate(53, 100);
    EXPECT_THAT(TextOf("Text"), testing::HasSubstr("53%"));

    // A step of no time leaves the hidden panel in place; one of 2.001 goes past the 2 set here
    // and removes it.
    mPanel->AminationTime = 2;
    mPanel->Hide();
    EngineLoop::Step(0);
    EXPECT_EQ(NativePanel::Instance(), mPanel);
    EngineLoop::Step(2.001f);
    EXPECT_FALSE(mPanel);
    EXPECT_FALSE(NativePanel::Instance());
    NativePanel::DestoryAll();
}

TEST_F(PanelTest, NoScriptAcceptsAnUpdateForThePlayer) {
    Application::dataFolder = "sample";
    int accepted = 0;
    mPanel->ShowUpdate([&] { ++accepted; });
    auto* accept = UtilGameObject::FindChild<Button>(&mPanel->GetSceneObject(), "btn_update");
    // With this handler in place, both the click and a new request throw and the callback is not
    // reached. The handler is global, so it is set back to null before the click that counts.
    OrvanLua::handler = [](const std::string&) { return std::nullopt; };
    EXPECT_THROW(accept->Click(), Error);
    EXPECT_THROW(mPanel->ShowUpdate([] {}), Error);
    OrvanLua::handler = nullptr;
    EXPECT_EQ(accepted, 0);
    accept->Click();
    EXPECT_EQ(accepted, 1);
}

TEST_F(PanelTest, TheVersionReplySetsWhatItHasAndLeavesTheRest) {
    // Feeds one reply to a fresh task. The break flag is cleared before, so that its value
    // afterwards comes from this reply.
    const auto read = [](const std::string& reply) {
        const auto task = std::make_shared<TaskPackage>();
        task->mState = TaskState::Wait;
        TaskPackage::isBreak = false;
        task->OnRequestFinished(0, reply);
        return task->mState != TaskState::Error;
    };
    EXPECT_TRUE(read(R"({"UpdateUrl": "http://content", "Port": 3000})"));
    EXPECT_TRUE(TaskPackage::isBreak);
    EXPECT_EQ(UtilPath::WebDownloadRoot, "http://content");
    EXPECT_EQ(GameSettings::Port, 3000);
    EXPECT_EQ(GameSettings::ActivityUrl, "ActivityUrl");
    EXPECT_TRUE(GameSettings::IsResourceUpdate);

    // The largest 32-bit int has to arrive unchanged.
    EXPECT_TRUE(read(R"({"Port": 2147483647})"));
    EXPECT_EQ(GameSettings::Port, 2147483647);

    // Values of unexpected types: 2 and "1" count as true for two of the switches, while 5 gives 0
    // for the battle text. A list is no port, so Port leaves 2147483647 for the deployment's
    // default and the log names the key.
    EXPECT_TRUE(read(R"({"IsBattleScene": 2, "IsDebug": 2, "IsTestUpdate": "1", "IsShowBattleText": 5,
                         "Port": [1], "IsMemory": 1, "VersionCode": 1180501})"));
    EXPECT_TRUE(GameSettings::IsBattleScene);
    EXPECT_FALSE(GameSettings::IsNeedFPS);
    EXPECT_TRUE(GameSettings::IsTestUpdate);
    EXPECT_EQ(GameSettings::IsShowBattleText, 0);
    EXPECT_EQ(GameSettings::Port, Deployment::GameServerPort);
    EXPECT_THAT(mLog, testing::HasSubstr("wrong value for Port"));
    EXPECT_TRUE(TaskPackage::IsHasTrue("IsMemory"));
    EXPECT_EQ(TaskPackage::GetValueStr("absent"), "absent");

    EXPECT_TRUE(read(R"({"IsBattleScene": false, "IsShowBattleText": "False", "IsShowBattleBlood": true})"));
    EXPECT_FALSE(GameSettings::IsBattleScene);
    EXPECT_EQ(GameSettings::IsShowBattleText, 0);
    EXPECT_EQ(GameSettings::IsShowBattleBlood, 1);

    // A newer package ends the start; without its address the request is made again.
    EXPECT_TRUE(read(R"({"VersionCode": 1180502, "DownloadUrl": "http://package"})"));
    EXPECT_FALSE(TaskPackage::isBreak);
    EXPECT_THAT(mLog, testing::HasSubstr("http://package"));
    EXPECT_FALSE(read(R"({"VersionCode": 1180502})"));
    EXPECT_FALSE(read(R"({"VersionCode": 1180502, "DownloadUrl": "file:///etc/passwd"})"));
    // Valid JSON, but a list and not an object, so it is refused and the panel tells the player.
    EXPECT_FALSE(read("[1]"));
    EXPECT_THAT(mLog, testing::HasSubstr("the version reply is no JSON object"));
    EXPECT_EQ(TextOf("Text"), "网络异常");
    EXPECT_FALSE(TaskPackage::IsHasTrue("IsMemory"));

    // A reply may leave out UpdateUrl, but one that names it has to give a usable address.
    EXPECT_TRUE(read(R"({"zone": ""})"));
    // There would be nowhere to ask for the content.
    for (const char* url : {R"("")", "5", R"("file:///tmp/x")"})
        EXPECT_FALSE(read(Replace(R"({"UpdateUrl": URL})", "URL", url))) << url;
    // The dictionary is static and would carry the last reply into later tests.
    TaskPackage::mDic = {};
}

} // namespace
} // namespace Orvan
