#include "engine/Scenes.h"
#include "script/bindings/util/Families.h"

namespace Orvan::Bindings {

void Util::Scene(const Module& module) {
    Module(module)
        .bind<[](const std::string& name, const ScriptFunction& fun) {
            if (!Scenes::SetActive(name)) throw KeyNotFound("there is no loaded scene " + name);
            fun();
        }>("SetActiveScene")
        .bind<[](Maybe<Orvan::SceneObject>) {}>("ForceShaderNoRim")
        .bind<[](bool) {}>("SetRenderTextureCamera");
}

} // namespace Orvan::Bindings
