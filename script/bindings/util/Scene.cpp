#include "engine/Scenes.h"
#include "script/bindings/util/Families.h"
#include "ui/ViewMgr.h"

namespace Orvan::Bindings {
namespace {

// Switches the object's behaviours of a class that may have no binding. No object, no effect.
void EnableByName(const Orvan::SceneObject* go, std::string_view className, bool isEnabled) {
    if (!go) return;
    for (Orvan::Component* component : go->GetComponents(Orvan::Behaviour::StaticType())) {
        if (component->IsAlive() && component->GetType().Name() == className) {
            static_cast<Orvan::Behaviour*>(component)->SetEnabled(isEnabled);
        }
    }
}

} // namespace

void Util::Scene(const Module& module) {
    module
        .bind<[](const std::string& name, const ScriptFunction& fun) {
            if (!Scenes::SetActive(name)) throw KeyNotFound("there is no loaded scene " + name);
            fun();
        }>("SetActiveScene")
        .bind<[](bool isEnabled) {
            EnableByName(Orvan::SceneObject::Find("Scene_Lady_Camera"), "Bloom", isEnabled);
        }>("SetLadyCamEff")
        .bind<[](std::string_view className, bool isEnabled) {
            const Ref<Orvan::Camera>& camera = ViewMgr::Instance().Camera2DBack;
            EnableByName(camera ? &camera->GetSceneObject() : nullptr, className, isEnabled);
        }>("SetComEnableOnCameraByName")
        .bind<[](bool isTo3D, float fov) { ViewMgr::Instance().Set2DCamTo3D(isTo3D, fov); }>("Set2DCamTo3D")
        .bind<[](Maybe<Orvan::SceneObject>) {}>("ForceShaderNoRim")
        .bind<[](bool) {}>("SetRenderTextureCamera");
}

} // namespace Orvan::Bindings
