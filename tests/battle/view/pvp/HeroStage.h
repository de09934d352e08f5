/*
 * Builds the surroundings that a pvp fight's views need: models, a main camera, the hud, config
 * rows and the bridging through which the fight reaches its views. HeroStage does this in its
 * constructor, so a kernel must be running by then. Its destructor unhooks the two global hooks,
 * the bridging and DestroySelf, and expects the fight to be cleared before.
 */
#pragma once

#include "battle/hud/HudTemplates.h"
#include "battle/view/MainCamera.h"
#include "battle/view/pvp/PVPVexelBridging.h"
#include "core/modules/Notify.h"
#include "core/modules/VexelFunction.h"
#include "data/ConfigAtlas.h"
#include "data/ConfigMgr.h"
#include "support/UseRows.h"
#include "ui/ViewMgr.h"

namespace Orvan {

// Has a model for every hero, bullet and effect.
class HeroModels : public AssetLoader {
public:
    Resource* Load(const std::string& path) override {
        if (!path.ends_with(".prefab")) return nullptr;
        // A template that a test adds under the same path beforehand is kept, so tests can replace
        // the built-in models.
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

// All that a fight needs to be watched, in a started kernel.
class HeroStage {
public:
    HeroModels models;
    PVPVexelBridging bridging;

    HeroStage() {
        Gamer::Scene().AddComponent<CompNotifyView>();
        VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
        // Made and marked as main before MainCamera's Init runs, so that there is a camera to
        // find.
        SceneObject::Create("camera", &SceneObject::Create("CamRoot")->GetTransform())
            ->AddComponent<Camera>()
            ->isMain = true;
        MainCamera::Instance().Init();
        auto atlas = std::make_unique<Config::ConfigAtlas>();
        atlas->LoadObject(R"({"sword": ["Common", 0, 0, 8, 8, 0, 0, 0, 0]})");
        Config::ConfigMgr::Add(std::move(atlas));
        UseRows<Config::ConfigCfgGeneralShaderParams>(R"({"none":{}})");
        ViewMgr::Instance().Init();
        AddHudTemplates(models);
        AddItemTemplates(models);
        PVPRenderCtrl::SetBridging(&bridging);
    }

    ~HeroStage() { // the fight has been cleared
        PVPRenderCtrl::SetBridging(nullptr);
        VexelFunction::DestroySelf = {};
    }
    // The bridging's address is registered globally, so a copy's destructor would unhook the
    // original's.
    HeroStage(const HeroStage&) = delete;
};

} // namespace Orvan
