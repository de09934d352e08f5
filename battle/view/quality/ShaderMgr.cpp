/*
 * Finds shaders by name and puts them, with their parameters, on the materials of whole models.
 * `LoadShader` fetches the collection once and clones its template; from then on `Load` answers
 * from a cache that it fills through `ShaderLoader::GetShader`. The methods that change models
 * walk the renderers below an object. `SetShaderModelTypeData` takes both shader and values from a
 * config table.
 */
#include "battle/view/quality/ShaderMgr.h"

#include "core/util/UtilGameObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "ui/ViewTool.h"

namespace Orvan {

ORVAN_DEFINE(ShaderLoader)

namespace {

template <class F> void ForEachMaterial(const SceneObject& go, const TypeInfo& kind, F&& call) {
    for (Component* renderer : go.GetComponentsInChildren(kind, true)) {
        for (const Ref<Material>& material : static_cast<Renderer*>(renderer)->GetMaterials())
            if (material) call(*material);
    }
}

} // namespace

Shader* ShaderLoader::GetShader(const std::string& name) {
    if (Exists()) {
        for (const Ref<Shader>& shader : Instance().Shaders)
            if (shader && shader->name == name) return shader.get();
    }
    return Shader::Find(name);
}

void ShaderMgr::LoadShader() {
    // Nothing is asked for twice. If the resource arrives without a prefab, `Res` stays null and a
    // later call tries again.
    if (Res || mRequest.IsRunning()) return;
    mRequest.Start("Shader/Shader.prefab", [](Resource* resource, const Value&) {
        if (!resource->Prefab()) return;
        resource->Retain();
        Res = resource;
        _dicName2Shader.Clear();
        UtilGameObject::Clone(resource->Prefab(), "shader");
        ViewTool::LoadShader = &ShaderMgr::Load;
    });
}

Shader* ShaderMgr::Load(const std::string& name) {
    // Returns before the cache is touched, so that no miss from the time before the collection is
    // remembered.
    if (!Res) return nullptr;
    if (const Ref<Shader>* known = _dicName2Shader.Find(name)) return known->get();
    // A null result is cached too: a name that wasn't found isn't looked up again.
    return _dicName2Shader.Set(name, ShaderLoader::GetShader(name)).get();
}

void ShaderMgr::Change(const SceneObject& go, const TypeInfo& kind, Shader* shader, bool hasExceptions) {
    for (Component* renderer : go.GetComponentsInChildren(kind, true)) {
        // Without exceptions the path stays empty, so the test below skips nothing and no path is
        // built.
        const std::string path =
            hasExceptions ? UtilGameObject::GetFullPath(&renderer->GetSceneObject()) : "";
        if (Contains(path, "_shaderExceptEffect")) continue;
        for (const Ref<Material>& material : static_cast<Renderer*>(renderer)->GetMaterials())
            if (material) material->shader = shader;
    }
}

void ShaderMgr::SetStringShader(const SceneObject& go, const std::string& name) {
    if (Shader* shader = Load(name)) SetAllShader<Renderer>(go, shader);
}

void ShaderMgr::SetInt(const SceneObject& go, const std::string& name, int value) {
    ForEachMaterial(go, Renderer::StaticType(), [&](Material& material) { material.Set(name, value); });
}

void ShaderMgr::SetGray(const SceneObject& go, bool isNeedGray) {
    auto* renderer = go.GetComponentInChildren<Renderer>();
    const Material* material = renderer ? renderer->GetMaterial() : nullptr;
    if (!material) return;
    // The first renderer found decides for the whole object: with "Unlit/A" on it, all materials
    // get "Unlit/A-Gray", and "Unlit/A" again on the way back. If there is no shader of that name,
    // nothing changes.
    std::string name = material->ShaderName();
    if (isNeedGray && !Contains(name, GRAY_SHADER_FIX)) name += GRAY_SHADER_FIX;
    if (!isNeedGray) name = Replace(name, GRAY_SHADER_FIX, "");
    SetStringShader(go, name);
}

void ShaderMgr::SetColorBlendAlpha(const SceneObject& go, float alpha) {
    constexpr const char* kColor = "_ColorBlend";
    for (Renderer* renderer : go.GetComponentsInChildren<Renderer>(true)) {
        Material* material = renderer->GetMaterial();
        if (!material || !material->Has(kColor)) continue;
        // Read first, so that just the alpha changes and the tint stays.
        auto color = material->Get<Color>(kColor);
        color.a = alpha;
        material->Set(kColor, color);
    }
}

const Config::ConfigItemCfgGeneralShaderParams*
ShaderMgr::SetShaderModelTypeData(const std::string& path, SceneObject& model, eModelShaderType type) {
    const auto& table = Config::ConfigMgr::GetConfigCfgGeneralShaderParams();
    // "Hero/Knight.prefab" with type `PVP` looks for the row "Knight_1", then for "Default_1". A
    // path without a slash or an extension works as well, since the whole name is then used.
    const std::string name = path.substr(path.rfind('/') + 1);
    const std::string kind = "_" + std::to_string(static_cast<int>(type));
    const auto* row = table.GetItem(name.substr(0, name.rfind('.')) + kind);
    if (!row) row = table.GetItem("Default" + kind);
    if (!row) return nullptr;

    // Asks the loader directly, which works before `Load` gives anything.
    Shader* shader = ShaderLoader::GetShader(row->shaderName);
    for (const TypeInfo* mesh : {&MeshRenderer::StaticType(), &SkinnedMeshRenderer::StaticType()}) {
        // Without a shader the materials keep theirs but still get the values. The values also
        // reach what stands below a "_shaderExceptEffect", which just the shader change leaves
        // out.
        if (shader) Change(model, *mesh, shader, true);
        ForEachMaterial(model, *mesh, [row](Material& material) {
            SetShaderParams(material, row->floatList);
            SetShaderParams(material, row->intList);
            SetShaderParams(material, row->ColorList);
        });
    }
    return row;
}

} // namespace Orvan
