/*
 * Measures what one movement of the finger costs while a tower's skill is being aimed among
 * monsters with views. The benchmark sets up templates, rows and a camera, then a battle with one
 * tower and the monsters. A touch on the tower starts the aiming in CastRangeMgr, and the measured
 * step just sends it drags, so the touch has to succeed first.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "UiScope.h"
#include "battle/hud/bars/HpBars.h"
#include "battle/hud/cast/CastRangeMgr.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/Const.h"
#include "battle/view/pve/BattleRender.h"
#include "support/AssetLoader.h"
#include "support/UseRows.h"

namespace Orvan {
namespace {

// One move of the finger that drags a skill over a field of so many monsters.
void DraggedSkill(benchmark::State& state) {
    // Declared first and thus destroyed last, after everything here that needs the UI.
    const UiScope ui;
    AssetLoader loader;
    for (const char* path :
         {"tower", "monster", ConstString::ShadowPrefab, "Battle/Role/ActiveSkillInfo.prefab",
          "Battle/Pendant/skill_area.prefab", "UI/BattlePanel/pnl_SkillDescView.prefab",
          "UI/BattlePanel/SkillCastCancel.prefab"})
        loader.AddTemplate(path, R"({"name": "any", "rect": {}})");
    loader.AddTemplate("Battle/Pendant/ActiveSkillRange.prefab", R"({"name": "range", "children": [
        {"name": "Range"}, {"name": "AOEArea", "children": [{"name": "AOECircle"}]}]})");
    UseRows<Config::ConfigCfgEffect>("{1:{}}");
    UseRows<Config::ConfigCfgEffectTime>("{1:{}}");
    UseRows<Config::ConfigCfgGeneralShaderParams>(R"({"none":{}})");
    UseRows<Config::ConfigCfgBullet>(R"({1:{"aoeRangeType":1,"aoeRangeWidth":5}})");
    UseRows<Config::ConfigCfgSkill>(
        R"({1:{"type":2,"skillType":9,"skillTriggerType":7,"castType":1,"target":1,
        "buttleId":1,"attackRange":30,"waitTime":10}})");
    UseRows<Config::ConfigCfgTarget>(R"({1:{"conTypes":[3,0,1],"num":-1}})");
    auto* camera = SceneObject::Create("battle")->AddComponent<Camera>();
    camera->isMain = camera->orthographic = true;
    camera->orthographicSize = 15;
    camera->GetTransform().SetPosition({0, 50, 0});
    // The camera looks straight down, so the usual up vector would be parallel to its view;
    // Forward takes that part instead.
    camera->GetTransform().SetRotation(Quaternion::LookRotation({0, -1, 0}, Vec3::Forward));

    IBattleViews::Install(&BattleRender::Instance());
    BattleController& battle = BattleController::Instance();
    battle.Init();
    auto& tower = Cast<AttributeTower>(*LevelSetup::GetTower(1, 0, 0, 0, 1));
    tower.ViewAssetPath = "tower";
    BattleSkills::AddActiveSkillByTower(tower, 1, 0, 0, 0, 1, 1);
    // The energy equals the waitTime of 10 in the skill's row; the touch below is refused if the
    // tower isn't ready.
    tower.SetCurEnergy(10);
    battle.AddEntity(tower);
    for (int i = 0; i < state.range(0); ++i) {
        auto& monster = Cast<AttributeEnemy>(*LevelSetup::GetEnemy(7));
        monster.ViewAssetPath = "monster";
        monster.SetHpBarType(static_cast<int>(eHpType::Hide));
        monster.InitHp(100);
        // Spreads the monsters around the tower in columns from -10 to 9, while the last
        // coordinate grows by 0.1 for each one. Monster 25 stands at -5 and -7.5.
        monster.SetPosition(static_cast<float>(i % 20) - 10, 0, static_cast<float>(i) / 10 - 10);
        battle.AddEntity(monster);
    }

    CastRangeMgr& casting = CastRangeMgr::Instance();
    TouchGesture finger;
    const Vec3 middle = camera->WorldToScreen({});
    finger.position = middle.ToVec2();
    if (!casting.OnTouchStart(finger)) state.SkipWithError("the tower isn't ready");
    // Keeps its own counter, so the finger differs from its last position in every call: it goes
    // up to 199 pixels right of the middle and then back to 0.
    auto move = [&, i = 0]() mutable {
        finger.position = middle.ToVec2() + Vec2{static_cast<float>(++i % 200), 50};
        casting.OnDrag(finger);
    };
    // One full sweep over all 200 positions, so what a position needs for the first time is made
    // before the measurement.
    for (int i = 0; i < 200; ++i)
        move();
    Measure(state, move);
    // Clears the battle while the views are still installed.
    battle.Clear();
    IBattleViews::Install(nullptr);
}

BENCHMARK(DraggedSkill)->Arg(200)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Orvan
