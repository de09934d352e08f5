/*
 * Runs the game's start against temporary content and a local HTTP server, and checks what is
 * fetched, stored, asked for again and logged. A typical test packs a release into the server's
 * folder, sets the address of the version file, creates a GameRun and lets Await step it until the
 * game says it has started, accepting the update on the way. Where a game has to die midway, the
 * test program starts itself as a second process and kills it. Runs within one test share a device
 * folder, so a later run meets what an earlier one left there.
 */
#include "core/startup/Starter.h"

#include <spawn.h>
#include <sys/wait.h>

#include "core/SEntity.h"
#include "core/Timer.h"
#include "core/content/Cache.h"
#include "core/log/OrvanProfiler.h"
#include "core/modules/Facade.h"
#include "core/modules/FakeScripts.h"
#include "core/startup/DownloadTiming.h"
#include "core/startup/GameFixture.h"
#include "core/startup/TaskMgr.h"
#include "core/util/MD5Util.h"
#include "core/util/UtilGameObject.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "io/devtools/HttpServer.h"
#include "ui/LuaPanel.h"
#include "ui/binder/WidgetKind.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

// The leading slash lets these paths be appended to the server's folder, to the device's bundle
// folder or to the package's, and they name the request on the server as well.
constexpr const char* kField = "/battle/map/field.vexel3d";
constexpr const char* kLogin = "/ui/login.vexel3d";

// What the player does when he is asked for an update.
void Accept() {
    // Called in every round of waiting, mostly when nothing is asked, so a missing panel or button
    // is normal and does nothing.
    const Ref<NativePanel> panel = NativePanel::Instance();
    Button* accept =
        panel ? UtilGameObject::FindChild<Button>(&panel->GetSceneObject(), "btn_update") : nullptr;
    if (accept) accept->Click();
}

// Linux lists one entry per thread of the process in this folder.
std::ptrdiff_t CountThreads() {
    const std::filesystem::directory_iterator threads("/proc/self/task");
    return std::distance(begin(threads), end(threads));
}

// A game in a process of its own, which ends only when it is killed.
class Process {
public:
    // The paths travel in environment variables, which have to be set before the spawn because the
    // child gets its copy of the environment then.
    Process(const std::string& package, const std::string& device, const std::string& versions) {
        setenv("ORVAN_TEST_PACKAGE", package.c_str(), 1);
        setenv("ORVAN_TEST_DEVICE", device.c_str(), 1);
        setenv("ORVAN_TEST_VERSIONS", versions.c_str(), 1);
        // The path leads to the running program itself, so the child is this same test binary,
        // limited to one test. That test is marked as disabled, hence the extra argument. The
        // strings are not const because the argument list takes plain char pointers.
        std::string self = "/proc/self/exe", filter = "--gtest_filter=Process.DISABLED_Play";
        std::string disabled = "--gtest_also_run_disabled_tests";
        char* const arguments[] = {self.data(), filter.data(), disabled.data(), nullptr};
        if (posix_spawn(&mId, self.c_str(), nullptr, nullptr, arguments, environ) != 0)
            throw Error("no process");
    }

    // SIGKILL cannot be caught, so the child has no chance to tidy up or finish a write. Waiting
    // for it makes sure that it is gone before the test looks at the device folder.
    ~Process() {
        kill(mId, SIGKILL);
        waitpid(mId, nullptr, 0);
    }

private:
    pid_t mId = 0;
};

// The body of the second process. Its name keeps it out of ordinary runs, where the three
// variables may be unset and getenv would give null.
TEST(Process, DISABLED_Play) {
    GameSettings::WebRoot = std::getenv("ORVAN_TEST_VERSIONS");
    GameRun game(std::getenv("ORVAN_TEST_PACKAGE"), std::getenv("ORVAN_TEST_DEVICE"), eStarterTag::Normal);
    game.Await([] {
        Accept();
        return false;
    });
}

// Has the game ask the server for its version, and so for its content, too.
void AskForUpdates(HttpServer& server) {
    // The reply names the server as the source of content and says nothing else, so other settings
    // keep their values.
    server.Put("/version/" + GameSettings::Channel + ".json", R"({"UpdateUrl": ")" + server.Root() + "\"}");
    GameSettings::WebRoot = server.Root() + "/version";
}

class StarterTest : public testing::Test {
protected:
    // mkdtemp writes the unique name over the X characters, so it needs an array that can be
    // changed.
    StarterTest() {
        char folder[] = "/tmp/orvan-start-XXXXXX";
        mFolder = mkdtemp(folder);
        mDevice = mFolder + "/device";
        mManifest = mDevice + "/Compress1180501/NewManifest.txt";
    }

    ~StarterTest() override { std::filesystem::remove_all(mFolder); }

    // The manifest is stored in an encoded form; as text it can be searched for hashes and marks.
    static std::string TextOf(const std::string& manifest) {
        return ManifestModel::MainifestToString(UtilFile::ReadFileContent(manifest));
    }

    // Makes a release with so many new files for the server, and gives their paths there.
    std::vector<std::string> Offer(const Content& content, int files) const {
        // Packing turns the source path into a lower-case bundle path: file 0 is written as
        // Battle/Role/0.prefab and asked for as /battle/role/0.vexel3d.
        std::vector<std::string> paths;
        for (int i = 0; i < files; ++i) {
            content.Write("Battle/Role/" + ToText(i) + ".prefab", R"({"name": "role"})");
            paths.push_back("/battle/role/" + ToText(i) + ".vexel3d");
        }
        content.Pack(mFolder + "/server");
        return paths;
    }

    std::string mFolder, mDevice, mManifest;
};

TEST_F(StarterTest, AnInterruptedUpdateGoesOnAndTheGameRuns) {
    const Content content(mFolder);
    content.Write("Battle/Map/Field.vexel", R"([{"name": "new ground"}])");
    // Changes a word in the real view instead of replacing the view, because this test opens the
    // login later and clicks its button.
    content.Write("UI/Login/LoginView.prefab",
                  Replace(content.Read("UI/Login/LoginView.prefab"), "Start", "Go"));
    content.Pack(mFolder + "/server");
    std::thread([] {}).join();                         // a sanitizer adds its own thread to the first
    const std::ptrdiff_t threads = CountThreads() + 1; // the server's
    HttpServer server(mFolder + "/server");
    const std::string version = "/version/" + GameSettings::Channel + ".json";
    server.Put(version, R"({"Port": 3000, "UpdateUrl": ")" + server.Root() + "\"}");
    GameSettings::WebRoot = server.Root() + "/version";
    // The right bytes are kept for later. Until then the server answers with a text whose hash
    // cannot match, so the first game gets no usable login bundle.
    const Bytes bytes = UtilFile::ReadFileContent(mFolder + "/server" + kLogin);
    const std::string login(bytes.begin(), bytes.end());
    server.Put(kLogin, "damaged");

    // The first start gets one of two bundles, and is killed when that is on record.
    const std::string field = MD5Util::GetFileMD5(mFolder + "/server" + kField).value();
    // The manifest may not exist yet when this is first asked, so that is checked before reading
    // it.
    const auto isRecorded = [&] {
        return UtilFile::IsExistFile(mManifest) && Contains(TextOf(mManifest), field);
    };
    {
        // The child is killed at the end of this block. The loop waits at most 12000 times 10
        // milliseconds, two minutes, and the assertion after the block reports a timeout.
        const Process first(content.Package(), mDevice, GameSettings::WebRoot);
        for (int i = 0; i < 12000 && !isRecorded(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    ASSERT_TRUE(isRecorded());
    ASSERT_EQ(server.Requests(kField), 1);
    ASSERT_GE(server.Requests(kLogin), 1);

    // Compared at the end of the test, so that errors from before this run do not count.
    const std::size_t errors = OrvanProfiler::Errors().size();
    {
        server.Fail(version, 1);
        // The killed game's requests are in the server's count already, so new ones are told apart
        // by comparing with this.
        const int before = server.Requests(kLogin);
        GameRun game(content.Package(), mDevice, eStarterTag::Normal);
        game.Await([&] {
            Accept();
            // The first new request is left to meet the damaged text, which gives the md5 message
            // checked below. After it the right bundle is served and the update can finish.
            if (server.Requests(kLogin) > before) server.Put(kLogin, login);
            return GameSettings::IsStarter();
        });
        const auto* failure = game.Find("http request error");
        ASSERT_TRUE(failure);
        // Searching from the failure's frame on skips the version request that failed.
        const auto* retry = game.Find("version url", failure->frame);
        ASSERT_TRUE(retry);
        // The pause is counted in frames: after a failure in frame 40, the next request has to
        // come in frame 71.
        EXPECT_EQ(retry->frame, failure->frame + 31);
        EXPECT_EQ(GameSettings::Port, 3000);
        // The killed game had the field bundle on record, so just the login bundle is left to
        // fetch.
        EXPECT_THAT(game.All("download Count "), ElementsAre("1</color>"));
        EXPECT_TRUE(game.Find("md5 is not equals"));
        // One request over both runs: the recorded bundle was not fetched a second time.
        EXPECT_EQ(server.Requests(kField), 1);
        // ElementsAre also fails when a step is missing, repeated or out of order.
        EXPECT_THAT(game.All("analytics event 2020_11_28_"),
                    ElementsAre("1.启动游戏", "2.检查版本信息", "3.初始化", "4.加载比对的manifest",
                                "5.比对manifest", "6.加载Vexelmanifest", "7.加载lua和配置", "8.加载Facade",
                                "9.启动luastarter"));
        EXPECT_TRUE(game.Find("script init 0"));

        // A module that is closed while it loads gives the clicks back.
        Facade::Open("Login", false, {"guest"});
        // Closed in the same frame it was opened in. Loading goes on to its end, so the log still
        // shows the view and the greeting before "closed", and clicks stay blocked until then.
        Facade::Close("Login");
        EXPECT_FALSE(UtilClick::IsVaildClick);
        game.Await([] { return UtilClick::IsVaildClick; });
        EXPECT_THAT(game.All("login: "), ElementsAre("view built", "hello guest", "closed"));

        Facade::Open("Login", false, {"Ann"});
        const SceneObject* start = LuaPanel::TryFindGO("Login", "btn_start", btn_);
        ASSERT_TRUE(start);
        // Clicks again in each round until the module is no longer open.
        game.Await([&] {
            start->GetComponent<Button>()->Click();
            return !Facade::IsOpen("Login");
        });
        EXPECT_TRUE(game.Find("login: Ann starts as knight"));
        EXPECT_FALSE(game.Find("error ScriptException"));
        EXPECT_FALSE(game.Find("has not been read"));

        // One bundle after the other that the package leaves out comes in the background.
        ManifestModel::DelResModel.Serialize(R"({"path": ["ui/common.vexel3d"]})");
        DownloadTiming::DownloadInterval = 10;
        DownloadTiming::Instance().Start();
        game.Await([] { return ManifestModel::IsLocalFile("ui/common.vexel3d"); });
        // Ends the background downloads before the checks that follow.
        DownloadTiming::Instance().Stop();

        int ticks = 0;
        Gamer::Get<CompTimer>()->EveryFrame(1, [&](const Value&) { ++ticks; });
        // Five steps while paused must not reach the timer; the two after the pause must.
        EngineLoop::Pause(true);
        for (int i = 0; i < 5; ++i)
            EngineLoop::Step(0.1f);
        EXPECT_EQ(ticks, 0);
        EngineLoop::Pause(false);
        EngineLoop::Step(0.1f);
        EngineLoop::Step(0.1f);
        EXPECT_GT(ticks, 0);
        EXPECT_THAT(game.All("script pause "), ElementsAre("true", "false"));

        // A slip in the scripts' call of every frame stops nothing else.
        Starter::Instance().LuaUpdate =
            FakeFunction([](const ValueList&) { throw ScriptException("a slip"); });
        // The failing script function is called during these steps, and the key must still work:
        // holding it does nothing, releasing it asks to quit.
        Input::Press(Key::Escape);
        EngineLoop::Step(0.1f);
        EXPECT_FALSE(Application::IsQuitRequested());
        Input::Release(Key::Escape);
        EngineLoop::Step(0.1f);
        EXPECT_TRUE(Application::IsQuitRequested());
    }
    // Gives the server's threads up to ten seconds to end before they are counted.
    for (int i = 0; i < 1000 && CountThreads() != threads; ++i) // those of its answers end by themselves
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    EXPECT_EQ(CountThreads(), threads);
    // Neither the failed request, nor the damaged bundle, nor the slip adds to the profiler's
    // errors.
    EXPECT_EQ(OrvanProfiler::Errors().size(), errors);
}

TEST_F(StarterTest, ABundleLostByAnUpdateComesBackWhenTheServerDoes) {
    const Content content(mFolder);
    content.Write("UI/Login/LoginView.prefab", R"({"name": "NewView"})");
    content.Pack(mFolder + "/server");
    HttpServer server(mFolder + "/server");
    AskForUpdates(server);
    const std::string offered = mFolder + "/server" + kLogin, lost = offered + ".lost";
    const std::string stored = mDevice + "/Compress1180501/Android" + kLogin;
    // Runs a game until it has started and returns how many frames lie between its first two
    // requests for the manifest, or 0 when it asked once. The search for the second begins one
    // frame later so as not to find the first again.
    const auto update = [&] {
        GameRun game(content.Package(), mDevice, eStarterTag::Normal);
        game.Await([&] {
            Accept();
            return GameSettings::IsStarter();
        });
        const std::string request = "RequestHttp " + server.Url("/NewManifest.txt");
        const int first = game.Find(request)->frame;
        const auto* again = game.Find(request, first + 1);
        return again ? again->frame - first : 0;
    };
    // Puts the login bundle on the device, and its bytes are then kept for comparison.
    update();
    const Bytes good = UtilFile::ReadFileContent(stored);

    // The server's next version lacks the file: what is there goes, and then the game ends.
    const std::string manifest = TextOf(mFolder + "/server/NewManifest.txt");
    const auto offer = [&](const std::string& text) {
        server.Put("/NewManifest.txt", std::string(AsText(ManifestModel::MainifestToByte(text))));
    };
    // The changed hash makes the stored bundle look outdated, and moving the file away means that
    // its successor cannot be fetched. The child is killed as soon as the stored bundle is gone.
    offer(Replace(manifest, MD5Util::GetFileMD5(offered).value(), "other"));
    std::filesystem::rename(offered, lost);
    {
        const Process killed(content.Package(), mDevice, GameSettings::WebRoot);
        for (int i = 0; i < 12000 && UtilFile::IsExistFile(stored); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
    }
    ASSERT_FALSE(UtilFile::IsExistFile(stored));
    // The server is whole again, except that its first answer for the manifest fails, so the pause
    // before the second can be measured.
    std::filesystem::rename(lost, offered);
    offer(manifest);
    server.Fail("/NewManifest.txt", 1);
    EXPECT_GE(update(), 32) << "a failed request is made again after a second";
    EXPECT_TRUE(UtilFile::IsExistFile(stored) && UtilFile::ReadFileContent(stored) == good);

    // Nothing is asked for before the list of what will change is on the disk.
    content.Write("UI/Login/LoginView.prefab", R"({"name": "NewerView"})");
    content.Pack(mFolder + "/server");
    // The answer put earlier stands in front of the packed file, so the new manifest has to be put
    // as well.
    offer(TextOf(mFolder + "/server/NewManifest.txt"));
    // This fails the first attempt to write it, and goes with that.
    std::filesystem::create_directory(mManifest + ".new");
    GameRun game(content.Package(), mDevice, eStarterTag::Normal);
    game.Await([&] {
        Accept();
        return game.Find("AsyncDownload");
    });
    EXPECT_TRUE(game.Find("cannot write " + mManifest));
    // The mark stands where the hash would be. If the game died now, the next start would see from
    // the disk that this bundle is still to be fetched.
    const std::string marked = std::string("ui/login.vexel3d,") + ManifestModel::NoMD5 + ",";
    EXPECT_THAT(TextOf(mManifest), testing::HasSubstr(marked));
    // The failed write only delayed this run, which still reaches its start.
    game.Await([] { return GameSettings::IsStarter(); });
}

TEST_F(StarterTest, AnUpdateFollowsTheServerAndBringsBackWhatIsLost) {
    const Content content(mFolder);
    // Packs a whole release in which the login view is the given one, so a second call changes
    // that bundle and leaves the others alike.
    const auto offer = [&](const char* view) {
        content.Write("UI/Login/LoginView.prefab", view);
        content.Pack(mFolder + "/server");
    };
    content.Write("Battle/Role/Nova.prefab", R"({"name": "nova"})");
    offer(R"({"name": "NewView"})");
    HttpServer server(mFolder + "/server");
    AskForUpdates(server);
    const std::string stored = mDevice + "/Compress1180501/Android", nova = "/battle/role/nova.vexel3d";
    int hurried = 0; // frames
    // Returns the counts that one run logs, one for each comparison with the server. A view passed
    // in is released in the middle of the run, and the exchange sees to it that this happens once.
    const auto update = [&](const char* change) {
        GameRun game(content.Package(), mDevice, eStarterTag::Normal);
        game.Await([&] {
            // Adds one for each round in which the task manager is in a hurry.
            hurried += TaskMgr::Instance().IsInHurry();
            // When the player has agreed, and before anything is asked for.
            if (change && game.Find("download Count")) offer(std::exchange(change, nullptr));
            Accept();
            return GameSettings::IsStarter();
        });
        return game.All("download Count ");
    };
    EXPECT_THAT(update(nullptr), ElementsAre("3</color>"));
    EXPECT_GE(hurried, 2) << "one file is asked for in each";

    // One of these has an older version in the package, the other one has none.
    std::filesystem::remove(stored + kLogin);
    std::filesystem::remove(stored + nova);
    EXPECT_THAT(update(nullptr), ElementsAre("2</color>"));
    EXPECT_TRUE(UtilFile::IsExistFile(stored + kLogin) && UtilFile::IsExistFile(stored + nova));
    // With nothing left to fetch, the run must not hurry in any frame, so the count starts anew.
    hurried = 0;
    EXPECT_THAT(update(nullptr), ElementsAre("0</color>"));
    EXPECT_EQ(hurried, 0);

    offer(R"({"name": "NewerView"})");
    // The first count belongs to NewerView. The server changes after it, so the game compares
    // again and counts the login bundle a second time.
    EXPECT_THAT(update(R"({"name": "NewestView"})"), ElementsAre("1</color>", "1</color>"));
    EXPECT_EQ(MD5Util::GetFileMD5(stored + kLogin), MD5Util::GetFileMD5(mFolder + "/server" + kLogin));

    // What is there is not fetched again, though nothing says so any more.
    std::filesystem::remove(mManifest);
    const int requests = server.Requests(kLogin);
    EXPECT_THAT(update(nullptr), ElementsAre("0</color>"));
    EXPECT_EQ(server.Requests(kLogin), requests);

    // The release is withdrawn when the game has forgotten that it ever ran, and has started without a
    // server.
    Cache::Instance().RemoveKey(ConstCache::IsZip);
    {
        GameRun game(content.Package(), mDevice, eStarterTag::PVEHeroEditor);
        game.Await([] { return GameSettings::IsStarter(); });
    }
    const std::string packed = content.Package() + "/Compress";
    // Writes the package's own bundles and manifest over the newer ones, so the server now offers
    // an older state, and the device has to go back to it.
    std::filesystem::copy(packed, mFolder + "/server",
                          std::filesystem::copy_options::recursive |
                              std::filesystem::copy_options::overwrite_existing);
    EXPECT_THAT(update(nullptr), ElementsAre("2</color>"));
    EXPECT_EQ(MD5Util::GetFileMD5(stored + kLogin), MD5Util::GetFileMD5(packed + kLogin));
}

TEST_F(StarterTest, ManyFailuresOfAnUpdateTakeFewLooksAtTheManifest) {
    const Content content(mFolder);
    constexpr int kFiles = 100;
    const std::vector<std::string> paths = Offer(content, kFiles);
    HttpServer server(mFolder + "/server");
    for (const std::string& path : paths)
        server.Fail(path, 1);
    AskForUpdates(server);
    GameRun game(content.Package(), mDevice, eStarterTag::Normal);
    game.Await([&] {
        Accept();
        return GameSettings::IsStarter();
    });
    // Each of the 100 files fails once. Reading the manifest again for every single failure would
    // take about 100 requests; fewer than 50 shows that failures are handled together.
    EXPECT_LT(server.Requests("/NewManifest.txt"), kFiles / 2);
}

TEST_F(StarterTest, FilesOfABrokenLineAreSoonAskedForAgain) {
    const Content content(mFolder);
    const std::vector<std::string> paths = Offer(content, 15); // more than the longest pause has seconds
    HttpServer server(mFolder + "/server");
    for (const std::string& path : paths)
        server.CutShort(path, 9);
    AskForUpdates(server);
    GameRun game(content.Package(), mDevice, eStarterTag::Normal);
    const auto isEach = [&](const auto& so) { return std::ranges::all_of(paths, so); };
    // Goes on until a failure has been logged for each file, so the pauses have begun for all of
    // them.
    game.Await([&] {
        Accept();
        return isEach(
            [&](const std::string& path) { return game.Find("task finish fail" + server.Url(path)); });
    });
    EngineLoop::Step(3.5f); // then the short pauses are over, and no more time passes
    // Time stands still in these rounds, so a file that still had a longer pause ahead would never
    // be asked for again and the wait could not succeed.
    game.Await([&] { return isEach([&](const std::string& path) { return server.Requests(path) > 1; }); }, 0);
}

TEST_F(StarterTest, AnUpdateFollowsTheServerToItsNewAddress) {
    const Content content(mFolder);
    content.Write("UI/Login/LoginView.prefab", R"({"name": "NewView"})");
    content.Pack(mFolder + "/server");
    HttpServer server(mFolder + "/server");
    // Held by a pointer so that it can be shut down in the middle of the run; the other server
    // answers the version requests throughout.
    auto old = std::make_unique<HttpServer>(mFolder + "/server");
    old->Put(kLogin, "damaged");
    const std::string version = "/version/" + GameSettings::Channel + ".json";
    server.Put(version, R"({"Port": 3000, "UpdateUrl": ")" + old->Root() + "\"}");
    GameSettings::WebRoot = server.Root() + "/version";
    GameRun game(content.Package(), mDevice, eStarterTag::Normal);
    game.Await([&] {
        Accept();
        // Once the old server has handed out the damaged bundle it goes away. The version reply
        // then names 5 as the address, which is refused, so the game has to ask once more.
        if (old && old->Requests(kLogin) > 0) {
            old = nullptr;
            server.Put(version, R"({"UpdateUrl": 5})");
        }
        // The second version request has met the bad address, so the third one gets the right one.
        if (server.Requests(version) == 2) server.Put(version, R"({"UpdateUrl": ")" + server.Root() + "\"}");
        return GameSettings::IsStarter();
    });
    EXPECT_EQ(server.Requests(kLogin), 1);
    // The later replies carry no port.
    EXPECT_EQ(GameSettings::Port, 3000) << "the rest of the first reply counts";
}

TEST_F(StarterTest, AGameStartsAfterOneThatQuitWhileItStarted) {
    const Content content(mFolder);
    {
        // This game is destroyed at the end of the block while it is still loading. The next one
        // runs in the same process on the same device folder and must not stumble over what is
        // left.
        GameRun game(content.Package(), mDevice, eStarterTag::PVEHeroEditor);
        game.Await([&] { return game.Find("7.加载lua和配置"); });
        EXPECT_FALSE(GameSettings::IsStarter());
    }
    GameRun game(content.Package(), mDevice, eStarterTag::PVEHeroEditor);
    game.Await([] { return GameSettings::IsStarter(); });
    EXPECT_TRUE(game.Find("script init 4"));
}

TEST_F(StarterTest, ADamagedManifestCountsAsAbsent) {
    const Content content(mFolder);
    std::size_t bundles = 0;
    const auto start = [&](GameRun& game) { game.Await([] { return GameSettings::IsStarter(); }); };
    {
        // A global switch, set back after this start so that the second game runs without it.
        GameSettings::IsCopyInFirst = true;
        GameRun game(content.Package(), mDevice, eStarterTag::PVEHeroEditor);
        start(game);
        GameSettings::IsCopyInFirst = false;
        EXPECT_TRUE(ManifestModel::IsLocalFile(UtilPath::LuaAssetBundle));
        EXPECT_FALSE(game.Find("version url"));
        EXPECT_TRUE(game.Find("script init 4"));
        // The game may count as started before its manifest is written, so the test waits for the
        // file before cutting it.
        game.Await([&] { return UtilFile::IsExistFile(mManifest); });
        bundles = ManifestModel::Instance().GetLocalData()->size();
    }
    // Keeps the first 20 bytes, so the file exists but cannot be decoded.
    std::filesystem::resize_file(mManifest, 20);
    GameRun game(content.Package(), mDevice, eStarterTag::PVEHeroEditor);
    start(game);
    EXPECT_TRUE(game.Find("the stored manifest is damaged"));
    // The list is built anew and has as many entries as before the damage.
    EXPECT_EQ(ManifestModel::Instance().GetLocalData()->size(), bundles);
}

TEST_F(StarterTest, LargeScreensGetAResolutionNearTheDesign) {
    struct Case {
        int width, height, newWidth, newHeight;
    };

    // The shape stays nearly the same: 2340 by 1080 and 1681 by 775 both have a ratio of about
    // 2.17. Screens no larger than 1136 by 640 keep their height and just gain one in width.
    for (const Case& c : {Case{2340, 1080, 1681, 775}, Case{2048, 1536, 1319, 988},
                          Case{1280, 720, 1167, 656}, Case{1136, 640, 1137, 640}, Case{960, 540, 961, 540}}) {
        SceneObject* object = SceneObject::Create("starter");
        object->SetActive(false);
        auto* starter = object->AddComponent<Starter>();
        Screen::SetResolution(c.width, c.height, true);
        starter->SetDesignContentScale();
        EXPECT_EQ(Screen::width, c.newWidth);
        EXPECT_EQ(Screen::height, c.newHeight);
        // A second call does not shrink the screen again, but moves the width by one: 1681 becomes
        // 1680.
        starter->SetDesignContentScale();
        EXPECT_EQ(Screen::width, c.newWidth - 1);
        // Removed at once, so that the next case does not meet this Starter.
        EngineObject::DestroyNow(object);
    }
    // The resolution is shared by the whole program.
    Screen::SetResolution(1136, 640, true);
}

} // namespace
} // namespace Orvan
