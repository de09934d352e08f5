/*
 * Registers the engine's shaders, materials, renderers, particle systems and box colliders in
 * VexelEngine. Material properties pass through two small templates, bound once for each value
 * type under its own script name.
 */
#include "engine/assets/Texture.h"
#include "engine/scene/Collider.h"
#include "engine/scene/MeshRenderer.h"
#include "engine/scene/ParticleSystem.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

// Taking the address of Set<float> or Set<int> fixes the type, so the script name, and not the
// value passed, decides which one the material stores.
template <class T> void Set(Material& material, const std::string& name, const T& value) {
    material.Set(name, value);
}

// T appears only in the return type and can't be deduced, so each binding has to name it.
template <class T> T Get(const Material& material, const std::string& name) {
    return material.Get<T>(name);
}

const Binding kRendering("VexelEngine", [](const Module& engine) {
    engine.Class<Shader>().members<&Shader::maximumLOD, &Shader::Find>();

    engine.Class<Material>()
        .members<&Material::shader, &Material::renderQueue, &Material::Create, &Material::Copy,
                 &Material::Has>()
        .property<&Material::MainTexture, &Material::SetMainTexture>("mainTexture")
        .bind<&Set<float>>("SetFloat")
        .bind<&Get<float>>("GetFloat")
        .bind<&Set<int>>("SetInt")
        .bind<&Get<int>>("GetInt")
        .bind<&Set<Color>>("SetColor")
        .bind<&Get<Color>>("GetColor");

    // The properties material and materials have a getter and no setter.
    engine.Class<Renderer>()
        .members<&Renderer::sortingOrder, &Renderer::sharedMaterials>()
        .property<&Renderer::GetMaterial>("material")
        .property<&Renderer::GetMaterials>("materials");

    engine.Class<SkinnedMeshRenderer>();
    // Registered inside a callback under a module name of its own, unlike the classes bound
    // directly on the engine module; BoxCollider below is done the same way.
    engine.Preload("VexelEngine.MeshRenderer", [](const Module& module) { module.Class<MeshRenderer>(); });

    engine.Class<ParticleSystem>()
        .members<&ParticleSystem::playbackSpeed, &ParticleSystem::Play, &ParticleSystem::Pause>()
        .property<&ParticleSystem::IsPlaying>("isPlaying");

    engine.Preload("VexelEngine.BoxCollider", [](const Module& module) {
        module.Class<BoxCollider>().members<&BoxCollider::center, &BoxCollider::size>();
    });
});

} // namespace
} // namespace Orvan::Script
