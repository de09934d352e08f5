/*
 * Checks where a quality level set in QualityMgr ends up: in global settings and pool capacities,
 * in scene components that show or hide objects, and in a battle that is already running. The
 * fixture supplies monster limits through a config of its own, and the tests read the results back
 * from static settings and from the list of pool stores. Platform, IsTestPool and the level
 * outlive a test, so TearDown puts them back.
 */
#include "battle/view/quality/QualityMgr.h"

#include "battle/pve/LevelSetup.h"
#include "battle/view/pve/WatchedLevel.h"
#include "battle/view/quality/SceneLook.h"
#include "data/ConfigOther.h"
#include "engine/Application.h"
#include "engine/device/Device.h"
#include "engine/device/Graphics.h"
#include "platform/GameSettings.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class QualityTest : public WatchedLevel {
protected:
    void SetUp() override {
        WatchedLevel::SetUp();
        // A default of 1 differs from the 3, 20 and 30 counted below, so stores left at the
        // default do not add to those counts.
        for (ComObjectPools* pools : ComObjectPools::AllPools()) // some are left of other tests
            pools->SetDefaultCapacity(1);
        // Only two pairs of level and platform get a monster limit. For pairs without an entry,
        // such as high on Android, the tests expect 60.
        auto other = std::make_unique<Config::ConfigOther>();
        other->LoadObject(
            R"({"PVEMonsterMaxCount_low_android": 11, "PVEMonsterMaxCount_superhigh_ios": 44})");
        Config::ConfigMgr::Add(std::move(other));
    }

    // The flag and the platform go back first, because both influence what SetQualityLevel then
    // applies.
    void TearDown() override {
        QualityMgr::IsTestPool = false;
        Application::platform = DevicePlatform::Android;
        quality.SetQualityLevel(QualityMgr::superHigh);
        WatchedLevel::TearDown();
    }

    // The order matters: the expectations compare this list position by position.
    static std::vector<int> Settings() {
        using G = GameSettings;
        return {G::CheckAllPoolFrame, G::ReleaseViewTime, Orvan::Settings::ModelPoolTime,
                G::CheckGCTime,       G::IsShowHitEffect, G::PVEMonsterMaxCount,
                Graphics::maximumLOD};
    }

    static std::ptrdiff_t PoolsOf(int capacity) {
        return std::ranges::count(ComObjectPools::AllPools(), capacity,
                                  [](const ComObjectPools* pools) { return pools->GetCapacity("any"); });
    }

    static constexpr int kPools =
        5; // of behaviours, records, views of towers and monsters, notices and models
    QualityMgr& quality = QualityMgr::Instance();
};

TEST_F(QualityTest, EachLevelSetsWhatFollowsFromIt) {
    quality.SetQualityLevel(QualityMgr::low);
    EXPECT_THAT(Settings(), ElementsAre(10, 5, 40, 3600, 0, 11, 800));
    EXPECT_GE(PoolsOf(3), kPools);
    quality.SetQualityLevel(QualityMgr::high);
    EXPECT_THAT(Settings(), ElementsAre(60, 20, 60, 3600, 1, 60, 1000));
    EXPECT_EQ(PoolsOf(20), kPools);

    // The platform has to change before the level is set: superHigh then takes its limit of 44
    // from the iOS entry.
    Application::platform = DevicePlatform::IPhone;
    quality.SetQualityLevel(QualityMgr::middle);
    EXPECT_THAT(Settings(), ElementsAre(10, 0, 3, 1800, 0, 60, 900));
    quality.SetQualityLevel(QualityMgr::superHigh);
    EXPECT_THAT(Settings(), ElementsAre(20, 20, 3, 3600, 1, 44, 1100));
    EXPECT_EQ(PoolsOf(30), kPools);
    // Setting the same level again is not skipped: with the flag on, no store is left at 30.
    QualityMgr::IsTestPool = true;
    quality.SetQualityLevel(QualityMgr::superHigh);
    EXPECT_EQ(PoolsOf(30), 0);
}

TEST_F(QualityTest, ScenesShowWhatTheLevelHas) {
    std::vector<Ref<SceneObject>> parts;
    for (const char* name : {"low", "middle", "high", "superHigh", "decoration"})
        parts.emplace_back(SceneObject::Create(name));
    SceneObject& scene = *SceneObject::Create("scene");
    auto& item = *scene.AddComponent<QualityItem>();
    item.Low = {parts[0]};
    // The empty slot has to be passed over without harm.
    item.Middle = {parts[1], nullptr};
    item.High = {parts[2]};
    item.SuperHigh = {parts[3]};
    scene.AddComponent<BattleQualityAdapter>()->LowQulityHideArray = {parts[4]};
    // Levels add up. At level 1 the parts low and middle show, high and superHigh stay hidden, and
    // the decoration is hidden too, since it needs level 2.
    for (int level = 0; level < 4; ++level) {
        quality.SetQualityLevel(level);
        scene.SetActive(false);
        scene.SetActive(true);
        for (int i = 0; i < 4; ++i)
            EXPECT_EQ(parts[static_cast<std::size_t>(i)]->ActiveSelf(), i <= level) << level;
        EXPECT_EQ(parts[4]->ActiveSelf(), level >= 2);
    }
}

TEST_F(QualityTest, CanChangeInARunningBattle) {
    constexpr int kMonsters = 20;
    mLoader.AddTemplate("monster", R"({"name": "monster", "components": [
        {"type": "Orvan.Animation", "clips": ["run"], "lengths": [1]}]})");
    LevelSetup::SetMap(1);
    for (const float x : {-10.0f, 10.0f})
        LevelSetup::AddAttackPath(1, x, 0, 0);
    for (int i = 0; i < kMonsters; ++i) {
        AttributeEnemy& monster = MakeMonster(100);
        monster.SetMoveSpeed(1);
        LevelSetup::SetEnemyData(monster, i, 1, 0, nullptr);
    }
    Battle().StartBattle();
    // The level changes before each of the 60 frames, so all four come round fifteen times while
    // the monsters walk.
    for (int i = 0; i < 60; ++i) {
        quality.SetQualityLevel(i % 4);
        EngineLoop::Step(1.0f / 30);
        Tick();
    }
    // Low allows 11 monsters on Android, yet the 20 already in the battle all stay, each with its
    // view.
    EXPECT_EQ(State().Datas.Attacks.Count(), kMonsters);
    EXPECT_EQ(Views().GetAllRenderBattles().size(), static_cast<std::size_t>(kMonsters));
}

} // namespace
} // namespace Orvan
