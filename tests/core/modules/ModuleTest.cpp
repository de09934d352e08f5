/*
 * Checks how Facade opens, reopens and closes registered modules, and how a proxy is found by
 * name. Controllers, mediators and the console sink all write to one global log, so the expected
 * lists show the order of calls across them. Registered modules stay in Facade after a test, which
 * is why names are not reused.
 */
#include <gmock/gmock.h>

#include "core/modules/Mediator.h"
#include "core/modules/Proxy.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using Lines = std::vector<std::string>;

Lines gLog;

// Hands out the lines and empties the log in one step, so each check starts from nothing.
Lines Logged() {
    return std::exchange(gLog, {});
}

class TestController : public UIController {
    ORVAN_LOCAL_TYPE(TestController, UIController, "Test.TestController")

    void Init() override { gLog.push_back("init"); }
};

class TestMediator : public Mediator {
    ORVAN_LOCAL_TYPE(TestMediator, Mediator, "Test.TestMediator")

public:
    explicit TestMediator(std::string name = {}) : name(std::move(name)) {}

    std::string name;
    bool isFinishInit = true;
    bool failsToClose = false;

    void Open(const ValueList& param) override { Log("open", param); }

    void OnReOpen(const ValueList& param) override { Log("reopen", param); }

    void Close(const ValueList& param) override {
        // Logged before the throw, so a failing close still shows that it was tried.
        Log("close", param);
        if (failsToClose) throw FormatError("broken");
    }

    void AddDependRes(const std::string& path) override { gLog.push_back(path); }

    bool IsFinishInit() const override { return isFinishInit; }

    void Clear() override {}

    void SetIsNotify(bool) override {}

    void OnEnter(const ValueList&) override {}

    void OnExit(const ValueList&) override {}

private:
    void Log(const std::string& what, const ValueList& param) {
        gLog.push_back(name + " " + what + " " + std::to_string(param.size()));
    }
};

// Goes through the whole registration and confirms that the controller was initialised exactly
// once. The log must be empty when this is called, or that check fails.
TestMediator* Register(const std::string& name) {
    auto* mediator = New<TestMediator>(name);
    auto item = std::make_shared<FacadeItem>(New<TestController>(), mediator);
    // The name has to be set before registration, because Facade looks modules up by it.
    item->Name = name;
    Facade::RegisterFacade(item);
    EXPECT_THAT(Logged(), ElementsAre("init"));
    return mediator;
}

class ModuleTest : public testing::Test {
protected:
    ModuleTest() {
        // The previous sink is kept, and the destructor puts it back.
        old = Console::SetSink([](ConsoleLevel, const std::string& text) { gLog.push_back(text); });
    }

    ~ModuleTest() override { Console::SetSink(old); }

    Console::Sink old;
};

// The number in each line is the count of parameters passed. Opening an open module reopens it,
// and neither closing a closed one nor opening one still being set up leaves a line.
TEST_F(ModuleTest, AModuleOpensReopensAndCloses) {
    TestMediator* bag = Register("Bag");
    EXPECT_TRUE(Facade::IsHas("Bag"));
    Facade::Close("Bag"); // not opened: nothing happens
    Facade::Open("Bag", false, {1, 2});
    EXPECT_TRUE(Facade::IsOpen("Bag"));
    bag->isFinishInit = false;
    Facade::Open("Bag", false); // still being set up: ignored
    bag->isFinishInit = true;
    Facade::Open("Bag", false, {1});
    Facade::Close("Bag", {1});
    EXPECT_FALSE(Facade::IsOpen("Bag"));
    Facade::Open("Bag", false);
    Facade::Close("Bag");
    Facade::AddDependPath("Bag", "a.png");
    EXPECT_THAT(Logged(), ElementsAre("Bag open 2", "Bag reopen 1", "Bag close 1", "Bag open 0",
                                      "Bag close 0", "a.png"));

    bag->SetMediatorState(eMediatorState::open);
    EXPECT_FALSE(bag->IsOpen()); // only a running one opens
}

// Opening, querying and adding a dependency throw for an unknown name. Close catches the error and
// logs it instead.
TEST_F(ModuleTest, UnknownModulesAreErrorsExceptForClosing) {
    EXPECT_THROW(Facade::Open("Nothing", false), KeyNotFound);
    EXPECT_THROW(Facade::IsOpen("Nothing"), KeyNotFound);
    EXPECT_THROW(Facade::AddDependPath("Nothing", ""), KeyNotFound);
    Facade::Close("Nothing");
    EXPECT_THAT(Logged(), ElementsAre("error close Nothing ex there is no module Nothing"));
}

TEST_F(ModuleTest, ClosingAllGoesOnAfterAFailure) {
    Register("First")->failsToClose = true;
    Register("Second");
    Register("Third");
    // Built by hand because the flag below has to be set on the item, which Register does not hand
    // out.
    auto stays = std::make_shared<FacadeItem>(New<TestController>(), New<TestMediator>("Stays"));
    stays->Name = "Stays";
    stays->CloseOnLoadLevel = false;
    Facade::RegisterFacade(stays);
    for (const char* name : {"Third", "Stays", "First"})
        Facade::Open(name, false);
    // Throws away the lines from registering Stays and from the three opens.
    Logged();
    Facade::CloseAll();
    // Modules are closed in the order they were registered, not opened. First fails and is logged,
    // Second was never open and leaves no line, and Third is still closed.
    EXPECT_THAT(Logged(), ElementsAre("First close 0", "error close First ex broken", "Third close 0"));
    EXPECT_TRUE(Facade::IsOpen("Stays"));
    // CloseAll has left it open, so it is closed here to leave nothing running for other tests.
    Facade::Close("Stays");
    Logged();
}

class BagProxy : public Proxy<BagProxy> {
    ORVAN_LOCAL_TYPE(BagProxy, IProxy, "Test.BagProxy")

public:
    void Clear() override {}
};

TEST(ProxyTest, TheOneInstanceIsKnownByItsName) {
    BagProxy& proxy = BagProxy::Instance();
    EXPECT_EQ(&proxy, &BagProxy::Instance());
    // The key is the bare class name, without the "Test." of the registered type name.
    EXPECT_EQ(ProxyData::mDictionary.Get("BagProxy"), &proxy);
}

} // namespace
} // namespace Orvan
