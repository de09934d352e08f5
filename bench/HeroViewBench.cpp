/*
 * Plays a fight up to frame 60, hangs effects on its heroes, plays on to frame 70 and then
 * measures the view update alone. The fight stands still while it is measured, so each iteration
 * works on the same state.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/view/pvp/HeroStage.h"
#include "core/Main.h"
#include "engine/EngineLoop.h"
#include "support/Fight.h"

namespace Orvan {
namespace {

// One frame of the views of 10 heroes and 50 effects that follow them; nothing is drawn.
void SixtyHeroViews(benchmark::State& state) {
    EngineLoop::Reset();
    Main::OnLoad();
    Settings::IsStarter = true;
    Fight::LoadTables();
    std::optional<HeroStage> stage(std::in_place);
    PVPController& pvp = PVPController::Instance();
    PVPDatas& datas = pvp.DatasInstance;
    Fight::SetUp(7);
    pvp.Start(false);
    const auto run = [&pvp](int frame) {
        // Goes by the fight's own clock instead of a number of updates, so it ends only if the
        // updates advance that clock.
        while (pvp.Now() < frame)
            Main::OnUpdate(1.0f / 30);
    };
    run(60);
    // Five effects for each hero of both sides: 10 heroes make 50.
    for (const PVPHeroes* heroes : {&datas.AttackGenerals, &datas.DefenseGenerals}) {
        for (const auto& [id, hero] : *heroes)
            for (int i = 0; i < 5; ++i)
                PVPEffects::CreateBuffEffect(230001002, hero, hero, nullptr);
    }
    run(70);
    Measure(state, [&] { stage->bridging.UpdateRender(datas); });

    pvp.Clear();
    stage.reset();
    Settings::IsStarter = false;
    Gamer::Scene().Dispose();
    EngineLoop::Reset();
    Singletons::DisposeAll();
}

BENCHMARK(SixtyHeroViews)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Orvan
