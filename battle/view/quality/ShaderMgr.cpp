#include "battle/view/quality/ShaderMgr.h"

#include "core/util/UtilGameObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "engine/assets/Mesh.h"

namespace Orvan {

const Config::ConfigItemCfgGeneralShaderParams*
ShaderMgr::SetShaderModelTypeData(const std::string& path, SceneObject& model, eModelShaderType type) {
    const auto& table = Config::ConfigMgr::GetConfigCfgGeneralShaderParams();
    const std::string name = path.substr(path.rfind('/') + 1);
    const std::string kind = "_" + std::to_string(static_cast<int>(type));
    const auto* row = table.GetItem(name.substr(0, name.rfind('.')) + kind);
    if (!row) row = table.GetItem("Default" + kind);
    if (!row) return nullptr;

    Shader* shader = Shader::Find(row->shaderName);
    for (MeshRenderer* renderer : model.GetComponentsInChildren<MeshRenderer>(true)) {
        const bool keepsShader =
            UtilGameObject::GetFullPath(&renderer->GetSceneObject()).find("_shaderExceptEffect") !=
            std::string::npos;
        for (const Ref<Material>& material : renderer->GetMaterials()) {
            if (!material) continue;
            if (shader && !keepsShader) material->shader = shader;
            for (const auto& [key, value] : row->floatList)
                material->Set(key, value);
            for (const auto& [key, value] : row->intList)
                material->Set(key, value);
            for (const auto& [key, value] : row->ColorList)
                material->Set(key, value);
        }
    }
    return row;
}

void ShaderMgr::SetColorBlendAlpha(const SceneObject& go, float alpha) {
    constexpr const char* kColor = "_ColorBlend";
    for (Renderer* renderer : go.GetComponentsInChildren<Renderer>(true)) {
        Material* material = renderer->GetMaterial();
        if (!material || !material->Has(kColor)) continue;
        auto color = material->Get<Color>(kColor);
        color.a = alpha;
        material->Set(kColor, color);
    }
}

} // namespace Orvan
