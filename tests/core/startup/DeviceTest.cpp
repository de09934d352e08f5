/*
 * Plays one run of the game from login to the last download, with a local HttpServer as the web
 * and HostActivity::replies as the phone's platform. The Lua script drives the run and prints
 * lines that start with "event: ", while the C++ side prepares a package with gaps, answers the
 * script's calls and waits for the last event. Then it compares the events, the calls to the
 * platform and the requests the server got. Package, server and replies have to be ready before
 * GameRun loads the first scene.
 */
#include <fstream>

#include "core/startup/GameFixture.h"
#include "core/util/MD5Util.h"
#include "engine/device/Device.h"
#include "engine/device/HostActivity.h"
#include "engine/device/Screen.h"
#include "engine/scene/AudioSource.h"
#include "io/devtools/HttpServer.h"
#include "platform/host/BeaconHttp.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::EndsWith;

// The steps wait for conditions instead of fixed times, so the order of events doesn't depend on
// how fast something loads. The function await yields before it looks at its condition, and
// therefore has to run inside the routine that Init starts. PlayVideo is over with kind 4 or 6. As
// fetch repeats the download until nothing is missing, a failed file only costs another round.
constexpr const char* kScript = R"lua(
local U, host = Orvan.UtilLua, VexelEngine.SceneObject
local function event(...) print("event: " .. table.concat({...}, " ")) end
local function await(condition) repeat Routine.Wait() until condition() end
Starter = {CSToLua = function() end, Quit = function() end, Pause = function() end}

local function pay()
    U.LoginInPlatform("guest")
    U.Game_Login("9", 0, "", "S1", 12, "Ann")
    U.CallPay("6.5", "S1", "First", "9", "12", "Ann", "gems", "Gems", "A bag", "10", "x")
    U.CheckPay()
    U.CheckPay() -- there is nothing left to report
end

-- The numbers of the files that play.
local function playing()
    local names = {}
    for _, source in ipairs(U.GetAudioMgr().gameObject:GetComponents(VexelEngine.AudioSource)) do
        if source.isPlaying then names[#names + 1] = source.clip.name end
    end
    return table.concat(names, " ")
end

local function sound()
    local audio, isOver = U.GetAudioMgr(), false
    audio:PlayAudioWithCallback(5, function() event("sound 5 ended") end, true)
    await(function() return playing() == "1" end)
    event("priority 3:", audio:PlayAudio(3))
    audio:PlayAudioWithCallback(7, function() isOver = true event("sound 7 ended") end, true)
    await(function() return playing() == "4" end)
    event("only 7 plays")
    await(function() return isOver end)

    -- The first track has to be fetched, from a server that doesn't answer before the second one plays.
    U.VexelToNative("server", "hold")
    audio:PlayAudio(3) -- both tracks are asked for while this loads, and load together
    audio:PlayBgById(200, true)
    audio:PlayBgById(100, false)
    await(function() return playing():find("100") end)
    event("music plays")
    U.VexelToNative("server", "release")
end

local function show(path, parent)
    local isOver = false
    U.PlayVideo(path, parent, function(kind, code)
        event(path, kind, code)
        isOver = kind == 4 or kind == 6
    end)
    await(function() return isOver end)
end

local function fetch()
    event("missing", U.GetDeleteListCount())
    while U.GetDeleteListCount() > 0 do
        local isOver = false
        U.DownloadOtherResource(function(result) isOver = true end, function(current, count, speed) end)
        await(function() return isOver end)
        Routine.Wait(0.5)
    end
    event("missing", U.GetDeleteListCount())
end

function Starter.Init()
    Routine.Start(function()
        pay()
        sound()
        local screen = host.New("screen").transform
        show("Video/First.webm", screen)
        show("Video/Second.webm", screen)
        show("../ResourcesExternal/Video/First.webm", screen)
        U.CloseVideo()
        fetch()
        event("end")
    end)
end)lua";

// Compared as text, so order, indentation and the quotes around numbers count. The values are the
// eleven arguments of CallPay in the script, in the same order.
constexpr const char* kPayment = R"({
   "amount":"6.5",
   "serverId":"S1",
   "serverName":"First",
   "roleId":"9",
   "roleLevel":"12",
   "roleName":"Ann",
   "productId":"gems",
   "productName":"Gems",
   "productDesc":"A bag",
   "strExchange":"10",
   "custom":"x"
})";

// Also compared character by character. The deviceid and os are what the fixture puts into Device;
// amount, product and role match the PayResult that the test sends.
constexpr const char* kReport = R"({
   "appid":"00000000000000000000000000000000",
   "context":
                {
                   "deviceid":"phone",
                   "channelid":"test_1180000",
                   "os":"system",
                   "resolution":"1137_640",
                   "serverid":"S1",
                   "transactionid":"1",
                   "paymenttype":"RMB",
                   "currencytype":"CNY",
                   "currencyamount":"6.5",
                   "virtualcoinamount":"6.5",
                   "iapname":"gems",
                   "iapamount":"1"
                },
   "who":"9"
})";

// Replies and root are static and outlive a test. The replies set below refer to a server that is
// local to the test, so the destructor puts the former ones back.
class DeviceTest : public testing::Test {
protected:
    DeviceTest() {
        // mkdtemp writes the final name over the six X, which takes a writable array instead of a
        // pointer to a literal.
        char folder[] = "/tmp/orvan-device-XXXXXX";
        mFolder = mkdtemp(folder);
        Screen::SetResolution(1136, 640, true);
        Device::uniqueId = "phone";
        Device::system = "system";
    }

    ~DeviceTest() override {
        std::filesystem::remove_all(mFolder);
        HostActivity::replies = mReplies;
        BeaconHttp::root = "";
    }

    std::string mFolder;
    const std::map<std::string, HostActivity::Reply> mReplies = HostActivity::replies;
};

// Gives the method and its values with spaces between them, such as "CallLogin guest".
std::string ValuesOf(const HostActivity::Request& request) {
    std::string text = request.method;
    for (const Value& value : request.values)
        text += " " + value.ToText();
    return text;
}

TEST_F(DeviceTest, OneScriptLogsInPaysPlaysSoundsAndVideosAndFetchesWhatIsMissing) {
    // 25 bundles, a track of music and a video are not in the package.
    const Content content(mFolder);
    content.Write("Lua/Lua/Game/Starter.lua", kScript);
    content.Write("Lua/Lua/Module/Login/LoginController.lua", R"(
        LoginController = {SDKLoginResult = function(data) print("event: login " .. data) end})");
    // The scripts play by id but see the names of files: sound 5 plays file 1, and sound 7 plays
    // file 4.
    content.Write("Config/Json/Gen/CfgAudio.txt", R"({
        3: {"audio": 2, "priority": 3}, 5: {"audio": 1, "priority": 5}, 7: {"audio": 4, "priority": 7},
        100: {"audio": 100, "OribgVolume": 1}, 200: {"audio": 200, "OribgVolume": 1}})");
    std::filesystem::copy(mFolder + "/source/Audio/3.ogg", mFolder + "/source/Audio/200.ogg");
    std::vector<std::string> missing{"audio/200.vexel3d"};
    // 10 to 34 makes 25 bundles. Their names are in lower case with another ending: Hero10.prefab
    // is packed as hero10.vexel3d.
    for (int i = 10; i < 35; ++i) {
        content.Write(fmt::format("Battle/Role/Hero{}.prefab", i), R"({"name": "hero"})");
        missing.push_back(fmt::format("battle/role/hero{}.vexel3d", i));
    }
    const std::string served = mFolder + "/server", packed = content.Package() + "/Compress";
    content.Pack(served);
    std::filesystem::create_directories(served + "/video");
    std::filesystem::create_directories(content.Package() + "/ResourcesExternal/Video");
    std::filesystem::copy("tests/support/short.webm", served + "/video/second.webm");
    std::filesystem::copy("tests/support/short.webm",
                          content.Package() + "/ResourcesExternal/Video/First.webm");
    // Packing lists only bundles, so the video gets its entry by hand, with the MD5 of the real
    // file. This has to come before the copy below, which gives the package the same manifest.
    ManifestModel::WriteManifestByStr(
        ManifestModel::MainifestToString(UtilFile::ReadFileContent(served + "/NewManifest.txt")) +
            ",video/second.webm," + MD5Util::GetFileMD5(served + "/video/second.webm").value() + ",10",
        served + "/NewManifest.txt");
    // Content packed its release before the files above were written, so these bundles are out of
    // date and make way for a copy of the served ones.
    std::filesystem::remove_all(packed);
    std::filesystem::copy(served, packed, std::filesystem::copy_options::recursive);
    std::filesystem::remove_all(packed + "/video");
    std::string list = R"("Video/Second.webm")";
    for (const std::string& name : missing) {
        // The manifest still names what is removed here, and the server still has it.
        std::filesystem::remove(packed + "/" + name);
        list += ", \"" + name + "\"";
    }
    // The stream is a temporary that closes at the end of the statement, so the list is complete
    // before the game reads it.
    std::ofstream(content.Package() + "/Scene/Resources/deleteTxt/deleteResource.txt")
        << R"({"path": [)" << list << R"(], "folder": [], "download": {}})";

    HttpServer server(served);
    server.Put("/version/" + GameSettings::Channel + ".json", R"({"UpdateUrl": ")" + server.Root() + "\"}");
    GameSettings::WebRoot = server.Root() + "/version";
    // One failure makes two requests for this bundle, which is checked at the end.
    server.Fail("/battle/role/hero20.vexel3d", 1);
    BeaconHttp::root = server.Root();
    for (const char* report : {"install", "startup", "loggedin", "payment"})
        server.Put(std::string("/receive/rest/") + report, "{}");

    // Starter is looked up only when a message is sent, so the replies can be set before the game
    // exists.
    const auto tell = [](const char* message, const std::string& data) {
        Starter::Instance().GetSceneObject().SendMessage(message, data);
    };
    HostActivity::replies["CallLogin"] = [&](const ValueList& values) {
        tell("LoginResult", "welcome " + values[0].ToText());
        return Value();
    };
    HostActivity::replies["CallPay"] = [&](const ValueList&) {
        tell("PayResult", R"({"serverId": "S1", "roleId": 9, "amount": 6.5, "productId": "gems"})");
        return Value();
    };
    // While the server holds its answers, track 200 can't arrive. The script releases it once
    // track 100 plays, which makes the first track the later one to load.
    HostActivity::replies["CallVexelToPlatform"] = [&](const ValueList& values) {
        if (Contains(values[0].ToText(), "hold")) server.Hold();
        if (Contains(values[0].ToText(), "release")) server.Release();
        return Value();
    };
    // Calls recorded by earlier tests would otherwise turn up in the comparison.
    HostActivity::requests.clear();

    // Declared after the server, the game is also destroyed before it, so the server is there
    // until the end of the run.
    GameRun game(content.Package(), mFolder + "/device", eStarterTag::Normal);
    // A script error ends the wait as well; the comparison then shows how far the events got,
    // without running into the time limit.
    game.Await([&] { return game.Find("event: end") || game.Find("error ScriptException"); });
    // Sound 3 gets -1 because sound 5 has the higher priority. Sound 7 displaces sound 5, whose
    // callback therefore never reports an end. Of the 27 missing files the track and the second
    // video were fetched when they were played, which leaves 25. The path that leads out of its
    // folder ends at once with kind 6.
    EXPECT_THAT(game.All("event: "),
                ElementsAre("login welcome guest", "priority 3: -1", "only 7 plays", "sound 7 ended",
                            "music plays", "Video/First.webm 0 0", "Video/First.webm 1 0",
                            "Video/First.webm 2 0", "Video/First.webm 3 0", "Video/First.webm 4 0",
                            "Video/Second.webm 0 0", "Video/Second.webm 1 0", "Video/Second.webm 2 0",
                            "Video/Second.webm 3 0", "Video/Second.webm 4 0",
                            "../ResourcesExternal/Video/First.webm 6 1", "missing 25", "missing 0", "end"));

    EXPECT_EQ(server.Requests("/battle/role/hero20.vexel3d"), 2);
    EXPECT_EQ(server.Requests("/video/second.webm"), 1);
    std::vector<std::string> loops;
    for (const AudioSource* source : AudioSource::All())
        if (source->loop && source->IsPlaying()) loops.push_back(source->clip->name);
    // Track 200 was asked for first but arrives last, and must not replace or join the track that
    // was asked for after it.
    EXPECT_THAT(loops, ElementsAre("100"));

    std::vector<std::string> calls;
    for (const HostActivity::Request& request : HostActivity::requests)
        if (request.method == "CallLogin" || request.method == "CallPay") calls.push_back(ValuesOf(request));
    EXPECT_THAT(calls, ElementsAre("CallLogin guest", std::string("CallPay \n") + kPayment));
    // The script calls CheckPay twice, but a payment is reported once.
    EXPECT_EQ(server.Requests("/receive/rest/payment"), 1);
    // The empty line ends the HTTP headers, which may vary; the body behind it starts with one
    // more line break.
    EXPECT_THAT(server.Received("/receive/rest/payment"), EndsWith(std::string("\r\n\r\n\n") + kReport));
}

} // namespace
} // namespace Orvan
