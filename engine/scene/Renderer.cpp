/*
 * Gives a renderer its own copies of its materials once they are asked for, putting them in the
 * place of the shared ones, and destroys the copies when it ends.
 */
#include "engine/scene/Renderer.h"

#include <algorithm>

namespace Orvan {

ORVAN_DEFINE(Renderer)

void Renderer::Describe(TypeInfo& type) {
    type.Field("sortingOrder", &Renderer::sortingOrder).Field("materials", &Renderer::sharedMaterials);
}

const std::vector<Ref<Material>>& Renderer::GetMaterials() {
    for (Ref<Material>& material : sharedMaterials) {
        // Copies from earlier calls stay, so asking again makes no more; a material put in since
        // then is still copied.
        if (!material || std::ranges::find(mOwn, material) != mOwn.end()) continue;
        material = Material::Copy(*material);
        mOwn.push_back(material);
    }
    return sharedMaterials;
}

Material* Renderer::GetMaterial() {
    return GetMaterials().empty() ? nullptr : GetMaterials().front().get();
}

void Renderer::OnEnd() {
    for (const Ref<Material>& material : mOwn)
        EngineObject::Destroy(material.get());
}

} // namespace Orvan
