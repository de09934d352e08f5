#pragma once

#include <string>

#include "base/Enum.h"
#include "core/MonoSingleton.h"
#include "engine/scene/MeshRenderer.h"
#include "io/assets/AssetRequest.h"

namespace Orvan {

namespace Config {
class ConfigItemCfgGeneralShaderParams;
}

// The sets of shader settings that a model can get; `None`: it keeps its own.
ORVAN_ENUM(eModelShaderType, PVE = 0, PVP = 1, VIEWSHOW = 2, None = 99)

// The game's collection of shaders: a template carries it.
class ShaderLoader : public SingletonBehaviour<ShaderLoader> {
    ORVAN_TYPE(ShaderLoader, SBehaviour)

    static void Describe(auto& type) { type.Field("Shaders", &ShaderLoader::Shaders); }

public:
    std::vector<Ref<Shader>> Shaders;

    // Of the collection, else the engine's; null when there is none of that name.
    static Shader* GetShader(const std::string& name);
};

// Gives models their shaders and settings. Operations on a scene object work on all renderers on it and below
// it, inactive ones too.
class ShaderMgr {
public:
    static constexpr const char* GRAY_SHADER_FIX = "-Gray"; // ends the names of gray variants
    static inline Ref<Resource> Res;                        // the collection, once it is loaded

    static void LoadShader();                     // once
    static Shader* Load(const std::string& name); // null before the collection is loaded

    template <class T> static void SetAllShader(const SceneObject& go, Shader* shader) {
        Change(go, T::StaticType(), shader, false);
    }
    // Leaves out what stands below a "_shaderExceptEffect".
    template <class T> static void SetShader(const SceneObject& go, Shader* shader) {
        Change(go, T::StaticType(), shader, true);
    }
    static void SetStringShader(const SceneObject& go, const std::string& name); // if there is one
    static void SetInt(const SceneObject& go, const std::string& name, int value);
    static void SetGray(const SceneObject& go, bool isNeedGray);        // by the variant of its shader
    static void SetColorBlendAlpha(const SceneObject& go, float alpha); // where materials have such a colour

    template <class T>
    static void SetShaderParams(Material& material, const SlotMap<std::string, T>& values) {
        for (const auto& [name, value] : values)
            material.Set(name, value);
    }
    // By the model's row of the table, else the default one. Returns it; null when there is neither.
    static const Config::ConfigItemCfgGeneralShaderParams*
    SetShaderModelTypeData(const std::string& path, SceneObject& model, eModelShaderType type);

private:
    static void Change(const SceneObject& go, const TypeInfo& kind, Shader* shader, bool hasExceptions);

    static inline SlotMap<std::string, Ref<Shader>> _dicName2Shader;
    static inline AssetRequest mRequest; // of the collection
};

} // namespace Orvan
