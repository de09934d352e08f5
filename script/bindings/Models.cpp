#include "battle/view/models/ComModelResLoader.h"
#include "battle/view/pve/Flag.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kLoader("Orvan.Render", [](const Module& render) {
    using L = ComModelResLoader;
    render.Class<L>()
        .members<&L::NewRole, &L::AddWeapon, &L::StartLoad, &L::AddTo, &L::Clear, &L::ChangeToBlack>()
        .bind<With<const std::string&, const std::string&>(&L::AddDecoration)>("AddDecoration");
});

const Binding kUtil("Orvan.UtilLua", [](const Module& util) {
    using M = ModelPoolMgr;
    util.bind<[](const std::string& path, const ScriptFunction& callBack) {
            M::Instance().Load(path, ResourceRefType::Lua,
                               [callBack](SceneObject* go, Resource*) { callBack(go); });
        }>("LoadGo")
        .bind<[](SceneObject* go) { M::Instance().UnLoad(go); }>("UnLoadGo")
        .bind<[](const std::string& path, int count) { M::Instance().SetCapacicy(path, count); }>(
            "SetPoolCapacity")
        .bind<[](const std::string& path, int count, const ScriptFunction& callback) {
            M::Instance().InitWithTimer(path, count, callback);
        }>("InitPoolWithTimer")
        .members<&Flag::SetFlag, &Flag::RemoveFlag>();
});

} // namespace
} // namespace Orvan::Script
