#include <benchmark/benchmark.h>

#include "Memory.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "core/Main.h"
#include "platform/GameSettings.h"

namespace Orvan {
namespace {

void Start() {
    Main::OnLoad();
    Gamer::Scene().AddComponent<CompNotifyCtrl>();
    Gamer::Scene().AddComponent<CompNotifyView>();
    BattleController& battle = BattleController::Instance();
    battle.SetMap(1);
    battle.AddAttackPath(1, 0, 0, 0);
    battle.AddAttackPath(1, 1e6f, 0, 0);
    battle.AddWall(10, {1}, 1);
}

void End() {
    BattleController::Instance().Clear();
    Gamer::Scene().Dispose();
}

AttributeEnemy& AddMonster() {
    AttributeEntity& monster = *BattleController::Instance().GetEnemy(7);
    monster.InitHp(100);
    monster.SetMoveSpeed(3);
    return *BattleController::Instance().SetEnemyData(monster, 0, 1, 0, nullptr);
}

// One logic tick with so many monsters that walk.
void WalkingMonsters(benchmark::State& state) {
    Start();
    GameSettings::PVEMonsterMaxCount = INT32_MAX;
    for (int i = 0; i < state.range(0); ++i)
        AddMonster();
    BattleController& battle = BattleController::Instance();
    for (int i = 0; i < 100; ++i)
        battle.Logic();

    std::vector<double> times;
    times.reserve(1 << 22);
    const std::int64_t before = gAllocations;
    for (auto _ : state) {
        const auto begin = std::chrono::steady_clock::now();
        battle.Logic();
        times.push_back(
            std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin).count());
    }
    state.counters["allocations"] = static_cast<double>(gAllocations - before);
    const auto place = times.begin() + static_cast<std::ptrdiff_t>(times.size() * 99 / 100);
    std::nth_element(times.begin(), place, times.end());
    state.counters["p99_us"] = *place;
    GameSettings::PVEMonsterMaxCount = 30;
    End();
}

BENCHMARK(WalkingMonsters)->Arg(200)->Unit(benchmark::kMicrosecond);

// An hour of play without a break: monsters come and go until their ids begin anew.
void HourOfBattle(benchmark::State& state) {
    for (auto _ : state) {
        Start();
        BattleController& battle = BattleController::Instance();
        battle.SetIsGuaji(true);
        battle.StartBattle();
        const AttributeEnemy& first = AddMonster();
        const int firstId = first.ID();
        double warm = 0;
        int last = 0, wraps = 0;
        for (int tick = 0; tick < 108000; ++tick) {
            for (int i = 0; i < 2; ++i) {
                AttributeEnemy& monster = AddMonster();
                if (monster.ID() == firstId) state.SkipWithError("two entities have one id");
                wraps += monster.ID() < last;
                last = monster.ID();
                BattleProxy::Instance().Datas.EnemyQueue.Remove(monster);
                BattleFactory::Dispose(monster);
            }
            Main::OnUpdate(1.0f / 30);
            if (tick == 20000) warm = Megabytes("VmRSS:");
        }
        state.counters["growth_MB"] = Megabytes("VmRSS:") - warm;
        state.counters["id_wraps"] = wraps;
        End();
    }
}

BENCHMARK(HourOfBattle)->Iterations(1)->Unit(benchmark::kSecond);

} // namespace
} // namespace Orvan
