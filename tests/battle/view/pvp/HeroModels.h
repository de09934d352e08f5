/*
 * Serves prefabs without asset files: the first Load of a path makes a template from one of two
 * built-in models, and later loads find it. Paths under Battle/Role/ get the hero, other prefabs
 * the effect, and a path without the .prefab ending gets null.
 */
#pragma once

#include "support/AssetLoader.h"

namespace Orvan {

// Has a model for every hero, bullet and effect.
class HeroModels : public AssetLoader {
public:
    Resource* Load(const std::string& path) override {
        if (!path.ends_with(".prefab")) return nullptr;
        // Retain runs once for a path, with its template.
        if (!assets.Contains(path)) // held until the end
            AddTemplate(path, path.starts_with("Battle/Role/") ? kHero : kEffect).Retain();
        return AssetLoader::Load(path);
    }

private:
    static constexpr const char* kHero = R"({"name": "hero", "children": [
        {"name": "turn", "components": [{"type": "Orvan.Animator",
            "clips": ["stand", "run", "attack_01", "hurt", "die"], "lengths": [1, 1, 1, 1, 1]}]},
        {"name": "shot", "localPosition": [0.5, 1, 0]}, {"name": "hit", "localPosition": [0, 1, 0]},
        {"name": "top", "localPosition": [0, 2, 0]}, {"name": "bottom"}]})";
    static constexpr const char* kEffect = R"({"name": "effect", "components": [
        {"type": "Orvan.ParticleSystem"}, {"type": "Orvan.Animation", "clips": ["a"], "lengths": [1]}]})";
};

} // namespace Orvan
