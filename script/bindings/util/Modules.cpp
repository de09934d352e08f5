#include "core/modules/Facade.h"
#include "script/LuaMgr.h"
#include "script/UtilLua.h"
#include "script/bindings/util/Families.h"

namespace Orvan::Bindings {

void Util::Modules(const Module& module) {
    using F = Facade;
    module
        .bind<[](std::string_view name, bool isNotify, const Rest& param) {
            F::Open(name, isNotify, param);
        }>("OpenFacade")
        .bind<[](std::string_view name) { F::Close(name); }>("CloseFacade")
        .bind<&F::AddDependPath>("AddDependPath")
        .bind<&F::SetNetFunction>("SetNetFunction")
        .bind<&F::AddLuaListener>("AddLuaListener")
        .bind<&F::RemoveLuaListener>("RemoveLuaListener")
        .bind<[](int channel, std::int32_t key, const Rest& datas) { F::Dispatch(channel, key, datas); }>(
            "Dispatch")
        .bind<[](std::int32_t key) { F::Command(key); }>("RunAction")
        .bind<&Orvan::UtilLua::CSToLua>("CSToLua")
        .bind<[](int type, const std::string& data) {
            if (type == 1) Orvan::UtilLua::CSToLua(type, data);
        }>("LuaToCS")
        .bind<[](const std::string& path) { LuaMgr::Instance().AddRequire(path); }>("AddRequire")
        .bind<[](int index) { LuaMgr::Instance().Finish(index); }>("FinishRequire")
        .bind<[](const ScriptFunction&) {}>("ClearCall"); // references end by themselves
}

} // namespace Orvan::Bindings
