#pragma once

#include "engine/EngineObject.h"

namespace Orvan {

class Texture;

// How surfaces are drawn. Only its name counts here; whoever draws gives it a meaning.
class Shader : public EngineObject {
    ORVAN_TYPE(Shader, EngineObject)

    static void Describe(auto& type) { type.Field("maximumLOD", &Shader::maximumLOD); }

public:
    int maximumLOD = 0; // 0: no limit

    // One that is built in or whose asset is loaded; null when there is none of that name.
    static Shader* Find(std::string_view name);
};

// A shader with its settings: floats, whole numbers, colours, vectors and textures by name.
class Material : public EngineObject {
    ORVAN_TYPE(Material, EngineObject)
    static void Describe(TypeInfo& type);

public:
    Ref<Orvan::Shader> shader;
    int renderQueue = 3000; // lower ones are drawn first

    static Material* Create(Orvan::Shader* shader);
    static Material* Copy(const Material& original);

    void Set(const std::string& name, const Value& value) { mProperties.Set(name, value); }
    bool Has(const std::string& name) const { return mProperties.Contains(name); }

    // Nothing of T when it has no such setting, or one of another kind. All numbers are of one kind.
    template <class T> T Get(const std::string& name) const {
        if constexpr (std::is_arithmetic_v<T>) return static_cast<T>(GetNumber(name));
        const Value* value = mProperties.Find(name);
        const T* content = value ? value->If<T>() : nullptr;
        return content ? *content : T();
    }

    Texture* MainTexture() const; // or null
    void SetMainTexture(Texture* texture);
    std::string ShaderName() const { return shader ? shader->name : std::string(); }

private:
    double GetNumber(const std::string& name) const;
    void SetShaderName(const std::string& shaderName);
    Value GetProperties() const;
    void SetProperties(const Value& tree); // lists of four numbers are colours

    TextMap mProperties;
};

} // namespace Orvan
