/*
 * Measures the battle against monsters: walking, rendering, a busy fight, choosing targets with
 * hits, and an hour of play. The benchmarks share one BattleController and the global settings, so
 * each one pairs Start with End, and those that lift the monster limit put it back to 30. Most
 * hand a step to MeasureSteps, which warms it up and adds the 99th percentile to what Measure
 * does. Monsters from AddMonster wait in a queue first, so a benchmark that walks through
 * Datas.Attacks runs a logic tick before.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "battle/behaviour/damage/DamageActions.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/hud/bars/HpBars.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/view/pve/BattleRender.h"
#include "core/Main.h"
#include "core/modules/VexelFunction.h"
#include "engine/EngineLoop.h"
#include "platform/GameSettings.h"
#include "support/AssetLoader.h"
#include "support/UseRows.h"

namespace Orvan {
namespace {

// Brings up the game and lays out map 1. The two path points lie a million units apart, which
// leaves the monsters room to keep walking while they are measured.
void Start() {
    Main::OnLoad();
    Gamer::Scene().AddComponent<CompNotifyCtrl>();
    Gamer::Scene().AddComponent<CompNotifyView>();
    BattleController::Instance(); // fills the field from the queues
    LevelSetup::SetMap(1);
    LevelSetup::AddAttackPath(1, 0, 0, 0);
    LevelSetup::AddAttackPath(1, 1e6f, 0, 0);
    LevelSetup::AddWall(10, {1}, 1);
}

// Has to follow each Start, because the controller and the scene with its two components would
// otherwise carry over into the next benchmark.
void End() {
    BattleController::Instance().Clear();
    Gamer::Scene().Dispose();
}

// Gives every monster the same 100 hit points and speed 3. Callers that need others, such as
// AddTargets, change them on the returned monster before the next tick.
AttributeEnemy& AddMonster() {
    AttributeEntity& monster = *LevelSetup::GetEnemy(7);
    monster.InitHp(100);
    monster.SetMoveSpeed(3);
    return *LevelSetup::SetEnemyData(monster, 0, 1, 0, nullptr);
}

// Measures a step, after so many to warm up.
template <class Step> void MeasureSteps(benchmark::State& state, int warmUp, Step&& step) {
    for (int i = 0; i < warmUp; ++i)
        step();

    std::vector<double> times;
    // Room for 4194304 samples, 32 MiB, is taken beforehand, so that noting a time doesn't
    // allocate inside the measured step.
    times.reserve(1 << 22);
    Measure(state, [&] {
        const auto begin = std::chrono::steady_clock::now();
        step();
        times.push_back(
            std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - begin).count());
    });
    // With 1000 samples this is index 990, so ten samples lie at or beyond it. nth_element puts
    // just that place in order, which is cheaper than a full sort. At least one sample is needed.
    const auto place = times.begin() + static_cast<std::ptrdiff_t>(times.size() * 99 / 100);
    std::nth_element(times.begin(), place, times.end());
    state.counters["p99_us"] = *place;
}

// One logic tick with so many monsters that walk.
void WalkingMonsters(benchmark::State& state) {
    Start();
    // The limit is lifted so that the benchmark's argument alone decides how many monsters there
    // are.
    GameSettings::PVEMonsterMaxCount = INT32_MAX;
    for (int i = 0; i < state.range(0); ++i)
        AddMonster();
    MeasureSteps(state, 100, [] { BattleController::Instance().Logic(); });
    GameSettings::PVEMonsterMaxCount = 30;
    End();
}

BENCHMARK(WalkingMonsters)->Arg(200)->Unit(benchmark::kMicrosecond);

// One rendered frame of so many monsters with views that all have moved. Nothing is drawn.
void WatchedMonsters(benchmark::State& state) {
    EngineLoop::Reset();
    Settings::IsStarter = true;
    AssetLoader loader;
    loader.AddTemplate("monster", R"({"name": "monster", "children": [
        {"name": "turn", "components": [{"type": "Orvan.Animator", "clips": ["run"], "lengths": [1]}]},
        {"name": "top"}, {"name": "hit"}, {"name": "bottom"}]})");
    loader.AddTemplate("Battle/Role/yingzi.prefab", R"({"name": "shadow"})");
    VexelFunction::DestroySelf = [](SceneObject* object) { EngineObject::Destroy(object); };
    // Views are installed before the battle starts and taken out after End, so they are there for
    // as long as it holds monsters.
    IBattleViews::Install(&BattleRender::Instance());
    Start();
    BattleController& battle = BattleController::Instance();
    GameSettings::PVEMonsterMaxCount = INT32_MAX;
    for (int i = 0; i < state.range(0); ++i) {
        AttributeEnemy& monster = AddMonster();
        monster.ViewAssetPath = "monster";
        monster.SetHpBarType(static_cast<int>(eHpType::Hide)); // bars want the UI's scene
    }
    // Brings the monsters from the queue onto the field, after their view path and bar type are
    // set.
    battle.Logic();
    MeasureSteps(state, 100, [&battle] {
        // Moves every monster a little in each step, so each view has a new position to take over.
        // No logic runs here, so the time is that of the moves and the rendering.
        BattleProxy::Instance().Datas.Attacks.ForEach([](AttributeEntity& monster) {
            monster.SetPosition(monster.PosCurrent() + Vec3{0.1f, 0, 0.1f});
        });
        battle.Render();
    });
    state.counters["views"] = static_cast<double>(BattleRender::Instance().GetAllRenderBattles().size());
    GameSettings::PVEMonsterMaxCount = 30;
    End();
    IBattleViews::Install(nullptr);
    Settings::IsStarter = false;
    EngineLoop::Reset();
    Singletons::DisposeAll();
}

BENCHMARK(WatchedMonsters)->Arg(300)->Unit(benchmark::kMicrosecond);

// Fills the tables for the fight: skill 1 fires the plain bullet 1, and skill 2 fires bullet 2,
// which hits an area and picks its victims by target row 2. Call it before towers or buffs are
// made, since they refer to these rows by id.
void LoadFight() {
    UseRows<Config::ConfigCfgSkill>(R"({
        1:{"type":8,"skillType":1,"damageType":1,"buttleId":1,"target":1,"attackRange":100,"count":30,
           "implementTime":1},
        2:{"type":8,"skillType":1,"damageType":1,"buttleId":2,"target":1,"attackRange":100,"count":30,
           "implementTime":1}})");
    UseRows<Config::ConfigCfgTarget>(
        R"({1:{"conTypes":[3,0,1,2,8],"num":1}, 2:{"conTypes":[3,0,1],"num":-1}})");
    UseRows<Config::ConfigCfgBullet>(R"({
        1:{"moveSpeed":30,"firstHurtRate":1},
        2:{"moveSpeed":30,"firstHurtRate":1,"isAOE":1,"targetType":1,"explodeTarget":2,"aoeRangeType":1,
           "aoeRangeWidth":3}})");
    std::string buffs = "{0:{}";
    // Each row begins with a comma, which works because the empty row 0 always stands before it.
    // The number serves as both id and type, and ShootingTowers adds buffs by the same five ids.
    // The long duration keeps them from running out during the measurement.
    for (const int attribute : {4, 5, 7, 19, 23}) {
        buffs +=
            fmt::format(R"(,{0}:{{"type":{0},"mathType":2,"value":1,"probability":100,"duration":1000000,)"
                        R"("targetType":-1}})",
                        attribute);
    }
    UseRows<Config::ConfigCfgBuff>(buffs + "}");
    UseRows<Config::ConfigCfgBuffRule>("{0:{}}");
}

AttributeTower& AddTower(int place) {
    BattleController& battle = BattleController::Instance();
    auto& tower = Cast<AttributeTower>(*LevelSetup::GetTower(1, 30, 0, static_cast<float>(place), 1));
    tower.SetPhysicalAttack(1);
    tower.SetAttackType(1);
    // Even places get skill 1 and odd places skill 2, so ten towers make five of each.
    BattleSkills::AddNormalSkill(tower, 1 + place % 2, 1, -1, -1);
    battle.AddEntity(tower);
    return tower;
}

// A billion hit points against an attack of 1 keep the monsters alive, so their number stays
// constant. Speeds rise from 0.001 in steps of 0.001, up to 0.2 for the last of 200, so the
// monsters slowly draw apart.
void AddTargets(std::int64_t count) {
    for (std::int64_t i = 0; i < count; ++i) {
        AttributeEnemy& monster = AddMonster();
        monster.InitHp(1000000000);
        monster.SetMoveSpeed(0.001f * static_cast<float>(i + 1));
        monster.SetDefenseType(1);
    }
}

// One frame of a busy fight, which is one logic tick: ten towers, each of which fires a bullet a tick, some
// 300 bullets on their way, and so many monsters with five buffs each.
void ShootingTowers(benchmark::State& state) {
    LoadFight();
    Start();
    GameSettings::PVEMonsterMaxCount = INT32_MAX;
    BattleController& battle = BattleController::Instance();
    for (int i = 0; i < 10; ++i)
        AddTower(i);
    AddTargets(state.range(0));
    battle.Logic();
    BattleDatas& datas = BattleProxy::Instance().Datas;
    // Comes after the tick, as the monsters aren't in Attacks before it. Each monster is both
    // giver and bearer of its buffs.
    datas.Attacks.ForEach([&](AttributeEntity& monster) {
        for (const int id : {4, 5, 7, 19, 23})
            BuffMgr::AddBuff(id, monster, monster, nullptr, datas);
    });
    battle.StartBattle();
    // The 600 steps of warm-up let the number of bullets in flight settle before anything is
    // measured.
    MeasureSteps(state, 600, [&battle] { battle.Run({}); });
    state.counters["bullets"] = datas.Effects.Count();
    // The first monster stands for all, as each got the same buffs.
    state.counters["buffs"] =
        static_cast<double>(datas.Attacks.GetIndex(0)->GetBuff()->GetBuffLinkedList().size());
    GameSettings::PVEMonsterMaxCount = 30;
    End();
}

BENCHMARK(ShootingTowers)->Arg(60)->Arg(200)->Unit(benchmark::kMicrosecond);

// Choosing targets by a tower's row, and a hit on each of 60 monsters.
void TargetsAndHits(benchmark::State& state) {
    LoadFight();
    Start();
    GameSettings::PVEMonsterMaxCount = INT32_MAX;
    AttributeTower& tower = AddTower(0);
    AddTargets(60);
    BattleController::Instance().Logic();
    BattleDatas& datas = BattleProxy::Instance().Datas;
    PVESkill& skill = *tower.Skills->FirstNormalSkill();
    // The skill is called directly and no tick runs, so no bullets or movement mix into the time.
    MeasureSteps(state, 10, [&] {
        skill.ClearAttackTargets();
        skill.SelectTarget(tower, datas);
        // Hits everything on the field, not just what SelectTarget chose, so a step has 60 hits
        // whatever the choice was.
        for (int i = 0; i < datas.Attacks.Count(); ++i)
            ActionDamageEnemy::DamageBy(datas.Attacks.GetIndex(i)->ID(), nullptr, &tower, false, skill,
                                        datas);
    });
    GameSettings::PVEMonsterMaxCount = 30;
    End();
}

BENCHMARK(TargetsAndHits)->Unit(benchmark::kMicrosecond);

// An hour of play without a break: monsters come and go until their ids begin anew.
void HourOfBattle(benchmark::State& state) {
    for (auto _ : state) {
        Start();
        BattleController& battle = BattleController::Instance();
        LevelSetup::SetIsGuaji(true);
        battle.StartBattle();
        // This monster stays in the battle and holds its id. When the numbering begins anew, no
        // later monster may get the same one.
        const AttributeEnemy& first = AddMonster();
        const int firstId = first.ID();
        double warm = 0;
        int last = 0, wraps = 0;
        // 30 ticks a second for 3600 seconds make 108000, with two short-lived monsters in each,
        // or 216000 ids.
        for (int tick = 0; tick < 108000; ++tick) {
            for (int i = 0; i < 2; ++i) {
                AttributeEnemy& monster = AddMonster();
                if (monster.ID() == firstId) state.SkipWithError("two entities have one id");
                // An id below the one before it means that the numbering has started over; the
                // comparison adds 1 then and 0 otherwise.
                wraps += monster.ID() < last;
                last = monster.ID();
                // The monster leaves the queue before it is disposed of, or the next tick would
                // bring a dead entity onto the field.
                BattleProxy::Instance().Datas.EnemyQueue.Remove(monster);
                BattleFactory::Dispose(monster);
            }
            Main::OnUpdate(1.0f / 30);
            // Memory is first read after 20000 ticks, so what the game builds up early on doesn't
            // count as growth.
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
