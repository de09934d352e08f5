/*
 * Lets scripts change the active scene, the cameras and the look of objects. Effects on cameras
 * are switched through EnableByName, which finds behaviours by the name of their class.
 * ForceShaderNoRim and SetRenderTextureCamera accept their calls without effect.
 */
#include "battle/view/quality/ShaderMgr.h"
#include "engine/Scenes.h"
#include "engine/scene/Renderer.h"
#include "io/assets/Resource.h"
#include "script/bindings/util/Arguments.h"
#include "ui/ViewMgr.h"

namespace Orvan::Script {
namespace {

// Switches the object's behaviours of a class that may have no binding. No object, no effect.
void EnableByName(const SceneObject* go, std::string_view className, bool isEnabled) {
    if (!go) return;
    // Asking for behaviours only is what makes the static_cast below valid. The loop doesn't stop
    // at the first match, so several behaviours of one class are all switched. The name must be
    // that of the exact class, not of a base.
    for (Component* component : go->GetComponents(Behaviour::StaticType())) {
        if (component->IsAlive() && component->GetType().Name() == className) {
            static_cast<Behaviour*>(component)->SetEnabled(isEnabled);
        }
    }
}

// Nothing when the asset is no texture.
void SetMatByResource(const SceneObject& go, Resource& res) {
    // A missing renderer or material is an error for the script.
    Need(Need(go.GetComponent<Renderer>()).GetMaterial()).SetMainTexture(As<Texture>(res.Obj()));
}

const Binding kScene("Orvan.UtilLua", [](const Module& util) {
    util.bind<[](const std::string& name, const ScriptFunction& fun) {
            // An error leaves `fun` uncalled; otherwise it runs at once, before the script's call
            // returns.
            if (!Scenes::SetActive(name)) throw KeyNotFound("there is no loaded scene " + name);
            fun();
        }>("SetActiveScene")
        .bind<[](bool isEnabled) {
            EnableByName(SceneObject::Find("Scene_Lady_Camera"), "Bloom", isEnabled);
        }>("SetLadyCamEff")
        .bind<[](std::string_view className, bool isEnabled) {
            const Ref<Camera>& camera = ViewMgr::Instance().Camera2DBack;
            // Without the camera a null goes on, which EnableByName ignores.
            EnableByName(camera ? &camera->GetSceneObject() : nullptr, className, isEnabled);
        }>("SetComEnableOnCameraByName")
        .bind<[](bool isTo3D, float fov) { ViewMgr::Instance().Set2DCamTo3D(isTo3D, fov); }>("Set2DCamTo3D")
        .members<&SetMatByResource, &ShaderMgr::SetColorBlendAlpha>()
        .bind<[](Maybe<SceneObject>) {}>("ForceShaderNoRim")
        .bind<[](bool) {}>("SetRenderTextureCamera");
});

} // namespace
} // namespace Orvan::Script
