/*
 * Sets up a battle without its usual data: small tables, an atlas of one sprite and templates
 * written in place stand in for the assets. The measured lambda then plays whole frames: every
 * monster is hurt, coloured and updated, the views close the frame, and the engine and the main
 * loop step after them. The teardown runs roughly backwards, since the views are installed by
 * pointer and belong to a singleton that is disposed last.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "battle/hud/HudTemplates.h"
#include "battle/hud/bars/HpMgr.h"
#include "battle/hud/lines/Lines.h"
#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/LevelSetup.h"
#include "battle/view/MainCamera.h"
#include "battle/view/pve/BattleRender.h"
#include "core/Main.h"
#include "core/modules/Notify.h"
#include "core/modules/VexelFunction.h"
#include "data/ConfigAtlas.h"
#include "engine/EngineLoop.h"
#include "support/UseRows.h"
#include "ui/ViewMgr.h"

namespace Orvan {
namespace {

constexpr int kMonsters = 200, kTexts = 30, kLines = 40;

// One frame of 200 monsters with bars that flash and play their clips, 30 texts that come and go, and 40
// lines between monsters. Nothing is drawn.
void FullScreenOfDisplays(benchmark::State& state) {
    EngineLoop::Reset();
    Settings::IsStarter = true;
    Main::OnLoad();
    Gamer::Scene().AddComponent<CompNotifyCtrl>();
    Gamer::Scene().AddComponent<CompNotifyView>();
    UseRows<Config::ConfigCfgEffect>("{1:{}}");
    UseRows<Config::ConfigCfgEffectTime>("{1:{}}");
    UseRows<Config::ConfigCfgGeneralShaderParams>(R"({"none":{}})");
    auto atlas = std::make_unique<Config::ConfigAtlas>();
    atlas->LoadObject(R"({"sword": ["Common", 0, 0, 8, 8, 0, 0, 0, 0]})");
    Config::ConfigMgr::Add(std::move(atlas));
    SceneObject::Create("battle")->AddComponent<Camera>()->isMain = true;
    ViewMgr::Instance().Init();
    VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
    // Optional, so that the loader can be given up in the midst of the teardown and not at the end
    // of the scope.
    std::optional<AssetLoader> loader(std::in_place);
    AddHudTemplates(*loader);
    AddItemTemplates(*loader);
    loader->AddTemplate("monster", R"({"name": "model", "children": [{"name": "top"}, {"name": "hit"},
        {"name": "turn", "components": [{"type": "Orvan.Animator", "clips": ["stand", "run", "hurt"],
         "lengths": [1, 1, 1]}]}]})");
    loader->AddTemplate("Battle/Effect/1.prefab",
                        R"({"name": "line", "components": [{"type": "Orvan.LineRenderer"}]})");
    // The benchmark's argument, 3 or 30, so the two runs compare a small pool with a larger one.
    GOMonoPoolMgr::Instance().SetDefaultCapacity(static_cast<int>(state.range(0)));
    BattleRender& views = BattleRender::Instance();
    IBattleViews::Install(&views);
    BattleController& battle = BattleController::Instance();

    std::vector<AttributeEnemy*> monsters;
    for (int i = 0; i < kMonsters; ++i) {
        auto& monster = Cast<AttributeEnemy>(*LevelSetup::GetEnemy(7));
        monster.ViewAssetPath = "monster";
        // A frame takes one point from each monster, so a billion points outlast any run.
        monster.InitHp(1000000000);
        // Twenty to a row along x, while z grows by a twentieth each time: monster 45 stands at x
        // = 5, z = 2.25.
        monster.SetPosition({static_cast<float>(i % 20), 0, static_cast<float>(i) / 20});
        battle.AddEntity(monster);
        monsters.push_back(&monster);
    }
    // Line i joins monsters i and i + 1, so 40 lines use the first 41 monsters.
    for (std::size_t i = 0; i < kLines; ++i)
        views.ShowLine(*monsters[i], *monsters[i + 1], 1);

    const auto frame = [&] {
        for (AttributeEnemy* monster : monsters) {
            monster->AddHp(-1, nullptr, false);
            views.SetColorAutoRestore(*monster);
            views.OnFrame(*monster);
        }
        // At most one new text a frame, and only below the limit, so texts that end are replaced
        // one by one.
        if (DamageText::TextCount < kTexts) views.ShowDamage({0, 1, 0}, 7, 1);
        views.EndFrame();
        EngineLoop::Step(1.0f / 30);
        Main::OnUpdate(1.0f / 30);
    };
    // The 30 texts need at least 30 frames to appear; the rest gives bars, clips and pools time to
    // reach a steady state.
    for (int i = 0; i < 200; ++i)
        frame();
    Measure(state, frame);

    battle.Clear();
    IBattleViews::Install(nullptr);
    loader.reset();
    VexelFunction::DestroySelf = {};
    Settings::IsStarter = false;
    Gamer::Scene().Dispose();
    EngineLoop::Reset();
    Singletons::DisposeAll();
}

BENCHMARK(FullScreenOfDisplays)->Arg(3)->Arg(30)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Orvan
