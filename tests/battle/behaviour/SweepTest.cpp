/*
 * Fires one sweeping bullet or boomerang per case from a tower in a running battle and checks that
 * it is gone after many ticks. No monsters are placed, so the bullet has to end by its own rules,
 * whatever its row leaves out.
 */
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/EntityCreation.h"
#include "battle/pve/Level.h"
#include "battle/pve/entities/BulletKinds.h"

namespace Orvan {
namespace {

struct SweepCase {
    const char* bullet; // columns of its row
    bool isBoomerang;
    Vec3 start, direction;
};

class SweepTest : public Level, public testing::WithParamInterface<SweepCase> {};

// Wherever a bullet flies that nothing stops, it leaves at last.
TEST_P(SweepTest, Ends) {
    UseRows<Config::ConfigCfgSkill>(
        R"({1:{"type":22,"skillType":1,"damageType":1,"buttleId":1,"target":1,"attackRange":10}})");
    UseRows<Config::ConfigCfgTarget>(R"({1:{"conTypes":[3,0,1],"num":1}})");
    // The case holds bare columns, which become row 1 here, for example
    // {1:{"moveSpeed":30,"firstHurtRate":1}}.
    UseRows<Config::ConfigCfgBullet>("{1:{" + std::string(GetParam().bullet) + "}}");
    Build(10);
    Battle().StartBattle();
    const auto [bullet, isBoomerang, start, direction] = GetParam();
    AttributeTower& tower = MakeTower(1, {start.x, 0, start.z});
    BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
    Battle().AddEntity(tower);
    PVESkill& skill = *tower.NormalSkill();
    // The pointer argument is there just to choose T and is not used. Both kinds come back as a
    // reference to their common base, so that the conditional below has one type.
    const auto shoot = [&]<class T>(T*) {
        return Ref<AttributeEntity>(
            EntityCreation::CreateScrapeBullet<T>(tower, skill, 1, start, direction, nullptr, 0));
    };
    const auto shot = isBoomerang ? shoot(static_cast<AttributeBoomerang*>(nullptr))
                                  : shoot(static_cast<AttributeScraperByDirectionBullet*>(nullptr));
    Tick(3);
    // The id is read early, so the check at the end asks the battle's data and not the shot
    // itself.
    const int id = shot->ID();
    Tick(600);
    EXPECT_FALSE(State().Datas.GetEntityByEffect(id));
}

// Two rows have no speed, so distance flown alone could not end them. The last boomerang starts 30
// units out and flies in a direction that is not of unit length.
INSTANTIATE_TEST_SUITE_P(
    Rows, SweepTest,
    testing::Values(SweepCase{R"("moveSpeed":30,"firstHurtRate":1)", false, {}, {1, 0, 0}},
                    SweepCase{R"("firstHurtRate":1)", false, {}, {1, 0, 0}},
                    SweepCase{R"("firstHurtRate":1,"boomerangDistance":9)", true, {}, {1, 0, 0}},
                    SweepCase{R"("moveSpeed":30,"boomerangDistance":9)", true, {}, {1, 0, 0}},
                    SweepCase{R"("moveSpeed":30,"boomerangDistance":30,"boomerangNumber":1)",
                              true,
                              {30, 0, 0},
                              {1, 0, 0.5f}}));

} // namespace
} // namespace Orvan
