/*
 * Lets scripts attach Lua tables to objects as components, open and close views, and take part in
 * touch handling. Attaching goes through LuaComponent::Attach with a type, which comes from a
 * template argument or from a name looked up at run time. Views are passed on to ViewMgr, and
 * touch layers to TouchMgr.
 */
#include "script/bindings/util/Arguments.h"
#include "ui/GameMediator.h"
#include "ui/OrvanExt.h"
#include "ui/ViewMgr.h"
#include "ui/touch/TouchLayerLua.h"

namespace Orvan::Script {
namespace {

using Str = const std::string&;

// T matters only for the type that is handed on. The script gets back the same table it gave, so
// it can attach and keep it in one expression.
template <class T> ScriptTable Attach(SceneObject& go, const ScriptTable& table) {
    LuaComponent::Attach(go, table, T::StaticType());
    return table;
}

ScriptTable AttachByName(SceneObject& go, const ScriptTable& table, std::string_view name) {
    const TypeInfo* type = TypeInfo::Find(name);
    // Tested before anything is attached: an unknown name and a class that isn't a component both
    // throw.
    if (!type || !type->IsA(Component::StaticType()))
        throw KeyNotFound("there is no component class " + std::string(name));
    LuaComponent::Attach(go, table, *type);
    return table;
}

const Binding kViews("Orvan.UtilLua", [](const Module& util) {
    // One script name has two overloads, told apart by the third argument: a type or the name of
    // one.
    util.bind<&LuaComponent::Attach, &AttachByName>("AddComponent")
        .bind<&Attach<LuaComponent>>("AddLuaComponent")
        .bind<&Attach<LuaUIComponent>>("AddUIComponent")
        .bind<&Attach<CubeLuaComponent>>("AddSceneComponent")
        .bind<[](Str path, const ScriptTable& table, GameMediator& mediator) {
            return ViewMgr::Instance().AddLuaView(path, table, mediator);
        }>("AddLuaView")
        .bind<[](LuaPanel& panel, GameMediator& mediator) { ViewMgr::Instance().Open(panel, mediator); }>(
            "Open")
        .bind<[](Maybe<LuaPanel> panel, GameMediator& mediator) {
            // A null panel isn't stopped here but handed on to Close.
            ViewMgr::Instance().Close(panel.object, mediator);
        }>("Close")
        .members<&LuaPanel::TryFindPanel>()
        .bind<[](CANVAS_TAG tag) { return ViewMgr::Instance().GetOpenViewCount(tag); }>(
            "GetOpenViewCountByCanvasTag")
        .bind<[](Str path, CANVAS_TAG tag) { return ViewMgr::Instance().AddPrefabByPath(path, tag); }>(
            "AddPrefabByPath")
        .bind<[](std::uint64_t id) { ViewMgr::Instance().DestroyPrefabByAudoID(id); }>(
            "DestroyPrefabByAudoID");
});

const Binding kTouches("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](int priority, const ScriptTable& module) {
            // The script must keep this object: adding and removing both go by its Layer(), so a
            // layer made anew would not be the one that was added.
            return std::make_shared<TouchLayerLua>(priority, module);
        }>("CreateTouchLayer")
        .bind<[](const TouchLayerLua& layer) { TouchMgr::Instance().AddLayer(layer.Layer()); }>(
            "AddTouchLayer")
        .bind<[](const TouchLayerLua& layer) { TouchMgr::Instance().RemoveLayer(layer.Layer()); }>(
            "RemoveTouchLayer")
        .bind<[](const SceneObject& go, const ScriptFunction& call) {
            // Without the component on the object, the function is dropped and no error is raised.
            if (auto* holder = go.GetComponent<LuaCallBackMono>()) holder->SetCallBack(call);
        }>("SetLuaCallBack");
});

} // namespace
} // namespace Orvan::Script
