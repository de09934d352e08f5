/*
 * Binds logging, the game's component and view classes, the cache and the helpers for scene
 * objects. Each constant pairs a module's name with the function that fills it, so control enters
 * through the `Binding` objects. Native functions are mostly listed by pointer; lambdas stand
 * where an optional argument needs a default or one name takes different kinds of arguments.
 */
#include "core/SEntity.h"
#include "core/content/Cache.h"
#include "core/modules/BaseMono.h"
#include "core/modules/Controller.h"
#include "core/util/UtilGameObject.h"
#include "engine/device/Console.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

// The empty name stands for the global module, so scripts write `DebugLog.Log` without a prefix.
const Binding kDebugLog("", [](const Module& global) {
    global.Sub("DebugLog")
        .bind<&Console::Info>("Log")
        .bind<&Console::Warning>("LogWarning")
        .bind<&Console::Error>("LogError");
});

const Binding kCore("Orvan", [](const Module& orvan) {
    orvan.Class<SComponent>();
    orvan.Class<SEntity>();

    orvan.Sub("Logic");
    orvan.Class<Controller>();

    orvan.Class<SBehaviour>();
    orvan.Class<BaseMono>();
    orvan.Class<BaseView>();

    using C = Cache;
    // What belongs to the singleton base goes under "QSingleton"; the next statement adds the
    // cache's own functions. `Instance` is a getter, so scripts read it as a value.
    orvan.BaseOf<Cache>("QSingleton").getters<&C::Instance>().members<&C::Dispose, &C::OnSingletonInit>();
    orvan.Class<Cache>()
        .members<&C::SaveStr, &C::SaveInt, &C::SaveFloat, &C::GetInt, &C::GetStr, &C::GetFloat,
                 &C::ContainsKey, &C::RemoveKey>()
        .construct<void()>();

    using U = UtilGameObject;
    using Name = U::Name;
    using Flag = std::optional<bool>;
    // One script name can carry several native functions that differ in their arguments:
    // `GetChild` takes a name or an index, `RemoveComponent` an object with a type or the
    // component alone. A further variant must differ in its arguments too.
    orvan.Sub("UtilGameObject")
        .bind<With<const SceneObject*, const Name&>(&U::Clone),
              With<const SceneObject*, const Name&, Transform*>(&U::Clone)>("Clone")
        .members<&U::CloneWithInitPos, &U::AddNewChildTo, &U::ClearChildren, &U::CopyLocalTransform,
                 &U::Reset>()
        .bind<[](const SceneObject* root, std::string_view name) { return U::GetChild(root, name); },
              [](const SceneObject* root, int index) { return U::GetChild(root, index); }>("GetChild")
        .bind<[](const SceneObject* root, std::string_view name) { return U::FindChild(root, name); }>(
            "FindChild")
        .members<&U::AddMissingChild, &U::ChangeLayerRecursively, &U::GetChildByIndex>()
        .bind<[](SceneObject* go, const TypeInfo& type) { U::RemoveComponent(go, type); },
              [](Component* component) { U::RemoveComponent(component); }>("RemoveComponent")
        .members<&U::DestroySelf, &U::GetChilds, &U::RemoveAllChildren>()
        .bind<[](SceneObject* parent, SceneObject* child, const Name& name, Flag worldPositionStays,
                 Flag isUpdateLayer) {
            // A script that gives only parent, child and name gets `false` for
            // `worldPositionStays` and `true` for `isUpdateLayer`.
            return U::AddChildToParent(parent, child, name, worldPositionStays.value_or(false),
                                       isUpdateLayer.value_or(true));
        }>("AddChildToParent")
        .members<&U::AddPrefabChildTo>()
        .bind<[](SceneObject* parent, SceneObject* child, Flag worldPositionStays, const Name& name) {
            // The flag stands before the name here, the other way round from `AddChildToParent`.
            return U::AddChild(parent, child, worldPositionStays.value_or(false), name);
        }>("AddChild")
        .bind<[](SceneObject* parent, const SceneObject* original, Flag worldPositionStays,
                 const Name& name) {
            return U::AddPrefab(parent, original, worldPositionStays.value_or(false), name);
        }>("AddPrefab")
        .members<&U::AddNewChild>()
        .bind<[](Transform* parent, SceneObject* child, Flag worldPositionStays) {
            return U::AddViewToParent(parent, child, worldPositionStays.value_or(false));
        }>("AddViewToParent")
        .members<&U::AddViewToParentRecusive, &U::ReParent>()
        .bind<[](SceneObject* target, int layer, Flag recuresively) {
            U::SetLayer(target, layer, recuresively.value_or(false));
        }>("SetLayer")
        .members<&U::SyncLayer, &U::AddGameObject, &U::AddCanvasComponent, &U::AddPanelCanvas,
                 &U::PlayAnimByName, &U::GetFullPath>();
});

} // namespace
} // namespace Orvan::Script
