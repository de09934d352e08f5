/*
 * Owns the script VM and passes calls from C++ into it. The constructor makes the VM, Init opens
 * its libraries and starts it, and LoadBind registers the classes before a routine begins to drive
 * the scripts' own routines frame by frame. Files can also be loaded through a thread queue. After
 * Shutdown or Dispose has closed the VM, `luaState` is null: lookups then give empty results,
 * while RequireFile throws.
 */
#include "script/LuaMgr.h"

#include "base/Text.h"
#include "core/SEntity.h"
#include "core/ThreadQueue.h"
#include "core/log/Guard.h"
#include "core/log/UtilLog.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/Util.h"
#include "engine/EngineLoop.h"
#include "platform/UtilPlatform.h"
#include "script/LuaBinder.h"
#include "script/runtime/NativeModules.h"

namespace Orvan {

ORVAN_DEFINE(LuaMgr)

namespace {

// Lets the base script go on with the routines whose waits are over, until the VM closes.
Routine RunScriptRoutines() {
    while (true) {
        co_await NextFrame();
        Script::State* state = Script::State::Current();
        if (!state) co_return;
        // LoadBind can start this loop before InitStart has run, so the VM may exist without
        // having started.
        if (state->HasStarted()) RunGuarded([&] { state->Call("Routine.Update", EngineTime::Time()); });
    }
}

eQueueType LoadingQueue() {
    return UtilPlatform::IsIOS() ? eQueueType::Main : eQueueType::Backstage;
}

} // namespace

LuaMgr::LuaMgr() : luaState(std::make_unique<Script::State>()) {}

Routine LuaMgr::LoadBind(Behaviour* root) {
    mRoot = root;
    co_await root->StartRoutine(LuaBinder::Bind());
    Bind();
}

Routine LuaMgr::Init(Behaviour* root) {
    mRoot = root;
    OpenLibs();
    InitStart();
    co_return;
}

void LuaMgr::Bind() {
    mRoot->StartRoutine(RunScriptRoutines());
}

void LuaMgr::OpenLibs() {
    luaState->OpenLibrary("pb", Script::OpenPb);
    luaState->OpenLibrary("struct", Script::OpenStruct);
    luaState->OpenLibrary("lpeg", Script::OpenLpeg);
}

void LuaMgr::InitStart() {
    luaState->Start();
}

void LuaMgr::RequireFile(const std::string& file) {
    if (!luaState) throw ScriptException("the scripts have ended");
    // "UI/Bag.lua" is required as "UI/Bag".
    luaState->Call("require", Replace(file, ".lua", ""));
}

void LuaMgr::CallFunctionParem(std::string_view funcName, const ValueList* objs) {
    // Null means no arguments. A list must hold 1 to 8 values, else an error is logged and the
    // function isn't called.
    if (!objs) return CallFunctionObj(funcName);
    if (objs->empty() || objs->size() > 8) return UtilLog::LogError("参数过多");
    CallFunctionObj(funcName, Script::Spread{*objs});
}

void LuaMgr::CallLuaFunction(const ScriptTable& luaModule, const std::string& funcName,
                             const ValueList& args) {
    Script::State* state = Script::State::Current();
    if (!state) return;
    // Seven or more values are logged as an error if the function exists; a missing one is then
    // passed over in silence.
    if (args.size() <= 6) {
        state->CallMethod(luaModule, funcName, Script::Spread{args});
    } else if (luaModule.GetFunction(funcName)) {
        UtilLog::LogError("error " + std::to_string(args.size()));
    }
}

bool LuaMgr::IsHasFunction(std::string_view fun, const ValueList&) {
    return static_cast<bool>(GetFunction(fun));
}

ScriptFunction LuaMgr::GetFunction(std::string_view funcName) {
    return luaState ? luaState->FindFunction(funcName) : ScriptFunction();
}

ScriptTable LuaMgr::GetTable(std::string_view file) {
    return luaState ? luaState->FindTable(file) : ScriptTable();
}

void LuaMgr::AddRequire(const std::string& path) {
    // The queue hands the path back as the value from which Load takes the file name.
    Gamer::Get<CompThreadQueue>()->AddMainQueue(
        path, [this](const Value& o) { Load(o); }, LoadingQueue());
}

void LuaMgr::Finish(int index) {
    Gamer::Get<CompThreadQueue>()->AddMainQueue(
        index, [this](const Value& o) { Finish(o); }, LoadingQueue());
}

void LuaMgr::Load(const Value& o) {
    RequireFile(o.ToText());
}

void LuaMgr::Finish(const Value& o) {
    // Set before the message goes out, so that its receivers already find it true.
    mIsFinish = true;
    Facade::DispatchLuaCtrlBySystem(ConstCtrl::LoadLuaFinish, o);
}

void LuaMgr::LuaGC() {
    if (luaState) luaState->Collect();
}

void LuaMgr::Shutdown() {
    try {
        // Without Starter.Quit the method ends here and the VM stays open.
        if (!GetFunction("Starter.Quit")) return UtilLog::LogInfo("Quit func not exit");
        CallFunctionObj("Starter.Quit");
        // Closing now would destroy the VM under the script still running in it. The exception is
        // caught below and reported, and the VM stays.
        if (luaState->IsBusy()) throw ScriptException("a running script can't close the VM");
        luaState.reset();
    } catch (const std::exception& failure) {
        Util::ReportError(failure);
    }
}

void LuaMgr::Dispose() {
    // Unlike Shutdown, this closes the VM without calling Starter.Quit.
    luaState.reset();
    QSingleton::Dispose();
}

} // namespace Orvan
