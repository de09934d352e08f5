/*
 * Finds shaders by name and keeps a material's settings in one map. Built-in shaders are made on
 * first request and shared from then on. The description reads and writes a material through
 * private accessors, so that its file holds the shader as a name and the settings as a tree.
 */
#include "engine/assets/Material.h"

#include <array>

#include "engine/assets/Texture.h"

namespace Orvan {

ORVAN_DEFINE(Shader)
ORVAN_DEFINE(Material)

namespace {

constexpr const char* kMainTexture = "_MainTex";

constexpr std::array kBuiltIn = {"UI/Default",
                                 "UI/DefaultGray",
                                 "UI/DefaultSoftClip",
                                 "UI/DefaultSoftClipLeftBottom",
                                 "UI/DefaultSoftClipRightTop",
                                 "Custom/Color",
                                 "Custom/bulingbuling"};

} // namespace

Shader* Shader::Find(std::string_view name) {
    static SlotMap<std::string, Ref<Shader>> shaders;
    // An entry whose reference has become null counts as unknown, and the shader is made anew.
    if (const Ref<Shader>* known = shaders.Find(name); known && *known) return known->get();
    for (const char* builtIn : kBuiltIn) {
        if (name != builtIn) continue;
        Shader* shader = New<Shader>();
        shader->name = name;
        return shaders.Set(shader->name, shader).get();
    }
    return nullptr;
}

void Material::Describe(TypeInfo& type) {
    type.Property("shader", &Material::ShaderName, &Material::SetShaderName)
        .Property("properties", &Material::GetProperties, &Material::SetProperties)
        .Field("renderQueue", &Material::renderQueue);
}

Material* Material::Create(Orvan::Shader* shader) {
    Material* material = New<Material>();
    material->shader = shader;
    return material;
}

Material* Material::Copy(const Material& original) {
    // The copy shares the shader and the textures it refers to, but has its own settings map.
    Material* copy = Create(original.shader.get());
    copy->name = original.name;
    copy->renderQueue = original.renderQueue;
    copy->mProperties = original.mProperties;
    return copy;
}

double Material::GetNumber(const std::string& name) const {
    const Value* value = mProperties.Find(name);
    if (!value) return 0;
    return value->Visit([](const auto& content) -> double {
        // Whatever number is stored is converted, so 2.5 read as an int gives 2. Other content
        // gives 0.
        if constexpr (std::is_arithmetic_v<std::decay_t<decltype(content)>>)
            return static_cast<double>(content);
        return 0;
    });
}

Texture* Material::MainTexture() const {
    // References are stored as `Ref<Object>` and `Get` wants the exact kind, so the cast to a
    // texture comes afterwards.
    return As<Texture>(Get<Ref<Object>>(kMainTexture).get());
}

void Material::SetMainTexture(Texture* texture) {
    Set(kMainTexture, texture);
}

void Material::SetShaderName(const std::string& shaderName) {
    // An unknown name leaves the material without a shader.
    shader = Shader::Find(shaderName);
}

Value Material::GetProperties() const {
    return std::make_shared<TextMap>(mProperties);
}

void Material::SetProperties(const Value& tree) {
    // Settings that the tree lacks do not survive, and an empty tree leaves none.
    mProperties.Clear();
    if (tree.IsNone()) return;
    for (const auto& [key, value] : *tree.Get<Value::Texts>()) {
        // `Get` finds a colour only if it is stored as one, so lists are converted here rather
        // than on reading.
        if (value.AsList()) {
            Set(key, FromValue<Color>(value));
        } else if (value.Is<double>()) {
            Set(key, FromValue<float>(value));
        } else {
            Set(key, value);
        }
    }
}

} // namespace Orvan
