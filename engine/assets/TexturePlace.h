#pragma once

#include "engine/assets/Material.h"

namespace Orvan {

// The part of a material's texture that its surface shows: its size and its lower left corner, where the
// whole texture has size 1.
struct TexturePlace {
    Vec2 scale{1, 1}, offset;

    static TexturePlace Of(const Material& material, const std::string& texture = "_MainTex") {
        const std::string key = texture + "_ST";
        if (!material.Has(key)) return {};
        const auto place = material.Get<Color>(key); // like all lists of four numbers
        return {{place.r, place.g}, {place.b, place.a}};
    }

    void ApplyTo(Material& material, const std::string& texture = "_MainTex") const {
        material.Set(texture + "_ST", Color{scale.x, scale.y, offset.x, offset.y});
    }
};

} // namespace Orvan
