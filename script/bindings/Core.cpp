#include "core/SEntity.h"
#include "core/content/Cache.h"
#include "core/modules/BaseMono.h"
#include "core/modules/Controller.h"
#include "core/util/UtilGameObject.h"
#include "engine/Console.h"
#include "script/bindings/Bindings.h"

namespace Orvan {

void Bindings::DebugLog(const Module& module) {
    module.Sub("DebugLog")
        .bind<&Console::Info>("Log")
        .bind<&Console::Warning>("LogWarning")
        .bind<&Console::Error>("LogError");
}

void Bindings::SComponent(const Module& module) {
    module.Class<Orvan::SComponent>("SComponent");
    module.Class<SEntity>("SEntity");
}

void Bindings::Controller(const Module& module) {
    module.BaseOf<Orvan::Controller>("Logic");
    module.Class<Orvan::Controller>("Controller", "Orvan.Logic");
}

void Bindings::Behaviours(const Module& module) {
    module.Class<SBehaviour>("SBehaviour");
    module.Class<BaseMono>("BaseMono");
    module.Class<BaseView>("BaseView");
}

void Bindings::Cache(const Module& module) {
    using C = Orvan::Cache;
    module.BaseOf<C>("QSingleton_Orvan_Cache")
        .property<&C::Instance>("Instance")
        .bind<&C::Dispose>("Dispose")
        .bind<&C::OnSingletonInit>("OnSingletonInit");
    module.Class<C>("Cache", "Orvan.QSingleton_Orvan_Cache")
        .bind<&C::SaveStr>("SaveStr")
        .bind<&C::SaveInt>("SaveInt")
        .bind<&C::SaveFloat>("SaveFloat")
        .bind<&C::GetInt>("GetInt")
        .bind<&C::GetStr>("GetStr")
        .bind<&C::GetFloat>("GetFloat")
        .bind<&C::ContainsKey>("ContainsKey")
        .bind<&C::RemoveKey>("RemoveKey")
        .construct<void()>();
}

void Bindings::UtilGameObject(const Module& module) {
    using U = Orvan::UtilGameObject;
    using Object = Orvan::SceneObject;
    using Name = U::Name;
    using Flag = std::optional<bool>;
    module.Sub("UtilGameObject")
        .bind<With<const Object*, const Name&>(&U::Clone),
              With<const Object*, const Name&, Orvan::Transform*>(&U::Clone)>("Clone")
        .bind<&U::CloneWithInitPos>("CloneWithInitPos")
        .bind<&U::AddNewChildTo>("AddNewChildTo")
        .bind<&U::ClearChildren>("ClearChildren")
        .bind<&U::CopyLocalTransform>("CopyLocalTransform")
        .bind<&U::Reset>("Reset")
        .bind<[](const Object* root, std::string_view name) { return U::GetChild(root, name); },
              [](const Object* root, int index) { return U::GetChild(root, index); }>("GetChild")
        .bind<[](const Object* root, std::string_view name) { return U::FindChild(root, name); }>("FindChild")
        .bind<&U::AddMissingChild>("AddMissingChild")
        .bind<&U::ChangeLayerRecursively>("ChangeLayerRecursively")
        .bind<&U::GetChildByIndex>("GetChildByIndex")
        .bind<[](Object* go, const TypeInfo& type) { U::RemoveComponent(go, type); },
              [](Orvan::Component* component) { U::RemoveComponent(component); }>("RemoveComponent")
        .bind<&U::DestroySelf>("DestroySelf")
        .bind<&U::GetChilds>("GetChilds")
        .bind<&U::RemoveAllChildren>("RemoveAllChildren")
        .bind<[](Object* parent, Object* child, const Name& name, Flag worldPositionStays,
                 Flag isUpdateLayer) {
            return U::AddChildToParent(parent, child, name, worldPositionStays.value_or(false),
                                       isUpdateLayer.value_or(true));
        }>("AddChildToParent")
        .bind<&U::AddPrefabChildTo>("AddPrefabChildTo")
        .bind<[](Object* parent, Object* child, Flag worldPositionStays, const Name& name) {
            return U::AddChild(parent, child, worldPositionStays.value_or(false), name);
        }>("AddChild")
        .bind<[](Object* parent, const Object* original, Flag worldPositionStays, const Name& name) {
            return U::AddPrefab(parent, original, worldPositionStays.value_or(false), name);
        }>("AddPrefab")
        .bind<&U::AddNewChild>("AddNewChild")
        .bind<[](Orvan::Transform* parent, Object* child, Flag worldPositionStays) {
            return U::AddViewToParent(parent, child, worldPositionStays.value_or(false));
        }>("AddViewToParent")
        .bind<&U::AddViewToParentRecusive>("AddViewToParentRecusive")
        .bind<&U::ReParent>("ReParent")
        .bind<[](Object* target, int layer, Flag recuresively) {
            U::SetLayer(target, layer, recuresively.value_or(false));
        }>("SetLayer")
        .bind<&U::SyncLayer>("SyncLayer")
        .bind<&U::AddGameObject>("AddGameObject")
        .bind<&U::AddCanvasComponent>("AddCanvasComponent")
        .bind<&U::AddPanelCanvas>("AddPanelCanvas")
        .bind<&U::PlayAnimByName>("PlayAnimByName")
        .bind<&U::GetFullPath>("GetFullPath");
}

} // namespace Orvan
