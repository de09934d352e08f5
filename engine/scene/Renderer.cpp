#include "engine/scene/Renderer.h"

namespace Orvan {

ORVAN_DEFINE(Renderer, "Orvan.Renderer")

void Renderer::Describe(TypeInfo& type) {
    type.Field("sortingOrder", &Renderer::sortingOrder).Field("materials", &Renderer::sharedMaterials);
}

const std::vector<Ref<Material>>& Renderer::GetMaterials() {
    if (!std::exchange(mIsOwn, true)) {
        for (Ref<Material>& material : sharedMaterials)
            if (material) material = Material::Copy(*material);
    }
    return sharedMaterials;
}

Material* Renderer::GetMaterial() {
    return GetMaterials().empty() ? nullptr : GetMaterials().front().get();
}

void Renderer::OnObjectDestroyed() {
    if (!mIsOwn) return;
    for (const Ref<Material>& material : sharedMaterials)
        EngineObject::Destroy(material.get());
}

} // namespace Orvan
