/*
 * Connects scripts with the UI modules, the event channels and the loading of script files.
 * Opening, closing, listening and commands go to Facade, and required files go to LuaMgr. Dispatch
 * chooses how an event travels by whether it carries values.
 */
#include "core/modules/Facade.h"
#include "script/LuaMgr.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

// Events without values go to native listeners that take none.
void Dispatch(int channel, std::int32_t key, const Rest& datas) {
    // With values, one call to Facade is the whole job.
    if (!datas.empty()) return Facade::Dispatch(channel, key, datas);
    Facade::Dispatch(channel, key);
    CompNotifyLuaAndCS& scripts = Facade::Channel(channel);
    // The dispatch without values is followed by a separate one for script listeners, with an
    // empty list. They are looked up only now, after the native listeners have run.
    if (scripts.ContainsKeyLua(key)) scripts.DispatchLua(key, {});
}

const Binding kModules("Orvan.UtilLua", [](const Module& util) {
    using F = Facade;
    util.bind<[](std::string_view name, bool isNotify, const Rest& param) {
            F::Open(name, isNotify, param);
        }>("OpenFacade")
        .bind<[](std::string_view name) { F::Close(name); }>("CloseFacade")
        .members<&F::AddDependPath, &F::SetNetFunction, &F::AddLuaListener, &F::RemoveLuaListener>()
        .members<&Dispatch>()
        .bind<[](std::int32_t key) { F::Command(key); }>("RunAction")
        .members<&UtilLua::CSToLua>()
        .bind<[](int type, const std::string& data) {
            // Types other than 1 are ignored here, unlike in CSToLua, which scripts can also call
            // directly.
            if (type == 1) UtilLua::CSToLua(type, data);
        }>("LuaToCS")
        .bind<[](const std::string& path) { LuaMgr::Instance().AddRequire(path); }>("AddRequire")
        .bind<[](int index) { LuaMgr::Instance().Finish(index); }>("FinishRequire")
        .bind<[](const ScriptFunction&) {}>("ClearCall"); // references end by themselves
});

} // namespace
} // namespace Orvan::Script
