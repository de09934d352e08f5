/*
 * Checks the life of a script module opened and closed through Facade: which functions of
 * BagMediator are called and with how many arguments, what an error leaves behind, whether
 * repeated rounds leak, and a round trip of packets over a socket. The fixture puts the module's
 * script into a bundle and registers a FacadeItem for it; the tests open that item and read the
 * recorded steps with Seen.
 */
#include "script/LuaMediator.h"

#include <gmock/gmock.h>
#include <google/protobuf/descriptor.pb.h>

#include "core/log/OrvanProfiler.h"
#include "core/util/UtilClick.h"
#include "io/AssetsFixture.h"
#include "io/net/CompNetwork.h"
#include "platform/host/ComPlatform.h"
#include "script/LuaController.h"
#include "support/GameScripts.h"
#include "support/GameServer.h"

namespace Orvan {
namespace {

using testing::HasSubstr;

// A game whose scripts lie in a bundle, with the module "Bag".
class ScriptModule : public Assets {
protected:
    // The script has to be written before StartWithBundles, or the bundle lacks it. A step records
    // its name and argument count; select("#", ...) counts nil too, so the arguments 1, nil, 'x'
    // give enter3.
    void SetUp() override {
        Assets::SetUp();
        WriteContent("Lua/Lua/Module/Bag/BagMediator.lua", R"(
            loads = (loads or 0) + 1
            local seen = {}
            local function step(name) return function(...) seen[#seen + 1] = name .. select("#", ...) end end
            BagMediator = {InitUI = step("init"), OnEnter = step("enter"), OnReEnter = step("again"),
                           OnExit = step("exit"), Clear = step("clear")}
            function Seen()
                local text = table.concat(seen, " ")
                seen = {}
                return text
            end)");
        StartWithBundles();
        AssetBundleMgr::Instance().AddPreBundle(UtilPath::LuaAssetBundle);
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        SceneObject::Create("host")->AddComponent<ComPlatform>();
        scripts = std::make_unique<GameScripts>(
            [](const std::string& name) { return GameMgr::Loader().LoadBytes(name + ".lua"); });
        module->Config.ReleaseTime = 10;
        const auto item =
            std::make_shared<FacadeItem>(New<LuaController>("Bag", "Init", "Module"), module.get());
        item->Name = "Bag";
        Facade::RegisterFacade(item);
    }

    // IsAllRelease is static and has to go back to false even after a failed test, or it would
    // carry over into the next one.
    void TearDown() override {
        GameSettings::IsAllRelease = false;
        scripts.reset();
        Assets::TearDown();
    }

    std::string Seen() { return scripts->Do<std::string>("return Seen()"); }

    std::unique_ptr<GameScripts> scripts;
    Ref<LuaMediator> module = New<LuaMediator>("Bag", "Module");
};

TEST_F(ScriptModule, LivesThroughItsWholeLife) {
    scripts->Do("Orvan.UtilLua.OpenFacade('Bag', false, 1, nil, 'x')");
    EXPECT_EQ(Seen(), "init1 enter3");
    Facade::Open("Bag", false);
    EXPECT_EQ(Seen(), "again0");
    Facade::Close("Bag", {1, 2});
    EXPECT_EQ(Seen(), "exit2");
    // Goes past the ReleaseTime of 10, after which the closed module is cleared and has to be
    // initialised anew.
    Tick(2, 11);
    EXPECT_EQ(Seen(), "clear1");
    EXPECT_FALSE(module->IsFinishInit());

    scripts->Do("BagMediator.Clear = nil");
    Facade::Open("Bag", false);
    Facade::Close("Bag");
    EXPECT_EQ(Seen(), "init1 enter0 exit0");
    module->Clear();
    EXPECT_THAT(mLog.back(), HasSubstr("缺少 释放方法 BagMediator.Clear()"));
    Facade::Open("Bag", false);
    EXPECT_EQ(Seen(), "init1 enter0");
    // The module was initialised three times, yet its file ran once: a release drops the module's
    // state, not the loaded script.
    EXPECT_EQ(scripts->Do<int>("return loads"), 1);
}

TEST_F(ScriptModule, AScriptErrorIsListedOnceAndLeavesClicksFree) {
    Facade::Open("Bag", false);
    Facade::Close("Bag");
    scripts->Do("enter = BagMediator.OnEnter function BagMediator.OnEnter() error('deliberate') end");
    const std::size_t errors = OrvanProfiler::Errors().size();
    EXPECT_THROW(Facade::Open("Bag", false), ScriptException);
    EXPECT_EQ(OrvanProfiler::Errors().size(), errors + 1);
    EXPECT_THAT(OrvanProfiler::Errors().back(), HasSubstr("deliberate"));
    EXPECT_TRUE(UtilClick::IsVaildClick);
    // Seen empties the steps of the first round. The next open gives enter0, not again0, so an
    // open that failed doesn't count as open.
    scripts->Do("BagMediator.OnEnter = enter Seen()");
    Facade::Open("Bag", false);
    EXPECT_EQ(Seen(), "enter0");
}

TEST_F(ScriptModule, RoundsLeaveNothingBehind) {
    GameSettings::IsAllRelease = true;
    module->AddDependRes("UI/Login/LoginView.prefab");
    // The file is loaded first, because running it later would put its own functions over these. A
    // round creates a listener, an object with a Lua click handler and a net function; OnExit
    // takes back the first two, and the next round replaces the third.
    scripts->Do(R"(
        require("Module/Bag/BagMediator")
        local U = Orvan.UtilLua
        local function listen() end
        function BagMediator.OnEnter(...)
            U.AddLuaListener(1, 7, listen)
            view = VexelEngine.SceneObject.New("view")
            view:AddComponent(VexelEngine.UI.Button):AddClick(function() return view end)
            U.SetNetFunction(function() end)
            entered = true
        end
        function BagMediator.OnExit()
            U.RemoveLuaListener(1, 7, listen)
            VexelEngine.Object.Destroy(view)
            view, entered = nil, false
        end)");
    const auto round = [&] {
        scripts->Do("Orvan.UtilLua.OpenFacade('Bag', false, {})");
        Await([&] { return scripts->Do<bool>("return entered == true"); });
        EXPECT_EQ(module->Res().size(), 1u);
        Facade::Close("Bag");
        EngineLoop::Step(0.1f);
    };
    // Lua is collected first, since its garbage may still hold engine objects; the step and
    // Collect come after that, so that the two counts can be compared.
    const auto count = [&] {
        scripts->mgr.LuaGC();
        scripts->mgr.LuaGC(); // what the first one's finalisers let go
        EngineLoop::Step(0.1f);
        ObjectHeap::Collect();
        EXPECT_FALSE(AssetMgr::Instance().GetAssetByCache("UI/Login/LoginView.prefab"));
        return std::pair(Script::State::ReferenceCount(), ObjectHeap::AliveCount());
    };
    // The first round is the baseline, so what is created just once doesn't count as a leak. One
    // reference lost per round would add 199 by the end.
    ASSERT_NO_FATAL_FAILURE(round());
    const auto first = count();
    for (int i = 1; i < 200; ++i)
        ASSERT_NO_FATAL_FAILURE(round());
    EXPECT_EQ(count(), first);
    // Facade would otherwise keep a Lua function after TearDown has closed the Lua state.
    Facade::SetNetFunction({});
}

TEST_F(ScriptModule, MessagesGoToAServerAndBack) {
    google::protobuf::FileDescriptorSet set;
    auto* file = set.add_file();
    file->set_name("item.proto");
    auto* message = file->add_message_type();
    message->set_name("Item");
    auto* id = message->add_field();
    id->set_name("id");
    id->set_number(1);
    id->set_type(google::protobuf::FieldDescriptorProto::TYPE_INT64);
    id->set_label(google::protobuf::FieldDescriptorProto::LABEL_OPTIONAL);

    Ref<CompNetwork> network = Gamer::Scene().AddComponent<CompNetwork>();
    GameServer server;
    // big is 2^53 + 1, which a double can't hold, so a detour through one would end in 992.
    // Likewise 513 is 0x0201 and would come back as 258 with its bytes swapped. got.item and
    // got.raw stay nil until their packet is in, so a wrong value ends the wait and then fails in
    // the assert.
    scripts->Do(R"(
        local U = Orvan.UtilLua
        local big = 9007199254740993LL
        got = {}
        function start(set, port)
            pb.load(set)
            U.SetNetFunction(function(packet)
                if packet.type == 1 then
                    U.NetSend("Item", pb.encode("Item", {id = big}))
                    U.NetSend("Raw", struct.pack(">Hls", 513, big, "über"))
                    got.sent = true
                elseif packet.typeName == "Item" then
                    got.item = pb.decode("Item", packet:GetMessage()).id == big
                elseif packet.typeName == "Raw" then
                    local a, b, c = struct.unpack(">Hls", packet:GetMessage())
                    got.raw = a == 513 and b == big and c == "über"
                end
            end)
            U.NetConnect("127.0.0.1", port)
        end)");
    scripts->mgr.CallFunctionObj("start", set.SerializeAsString(), server.Port());
    Peer peer = server.Accept();
    const auto await = [&](const std::string& condition) {
        Await([&] {
            network->OnUpdate();
            return scripts->Do<bool>("return " + condition);
        });
    };
    await("got.sent == true");
    network->OnUpdate();
    // The frames go back unread, one for Item and one for Raw, so what the script decodes is what
    // it sent.
    for (int i = 0; i < 2; ++i)
        peer.Write(peer.ReadFrame());
    await("got.item ~= nil and got.raw ~= nil");
    scripts->Do("assert(got.item and got.raw) Orvan.UtilLua.NetShutdown() Orvan.UtilLua.Logout()");
    Facade::SetNetFunction({});
}

} // namespace
} // namespace Orvan
