/*
 * Casts skills described by table rows in a battle simulated tick by tick, and compares the health
 * the monsters lose, the places they end at, the tower's energy and the order of the shots with
 * expected numbers. A case empties the battle, puts its rows in the tables, places a tower or uses
 * the wall, adds monsters and a skill, lets ticks pass and then measures. The rows must be in
 * place before the skill that reads them is added. The battle, its state and the tables are shared
 * between the cases of a test, so a case that changes them has to set or restore what the next one
 * relies on. An attack of 100 makes one full hit cost 100 health, so most results are counted in
 * hits.
 */
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/Level.h"
#include "battle/pve/SkillCasts.h"
#include "battle/pve/entities/AttributeBullet.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/types/Effect.h"

namespace Orvan {
namespace {

// The simplest rows of kinds of skills, cast by a tower at the origin with a monster 5 units away.
class SkillRowsTest : public Level {
protected:
    // The base class is set up first, then the tables that the tests share. Many tests put rows of
    // their own into the skill, bullet or knock table afterwards, so an id here means what is
    // written here only as long as a test doesn't use the same table again.
    void SetUp() override {
        Level::SetUp();
        UseRows<Config::ConfigCfgTarget>(
            R"({1:{"conTypes":[3,0,1,7,8],"num":1}, 2:{"conTypes":[3,0,1],"num":-1},
                3:{"conTypes":[3,0,1,12,7]}})");
        // 1: a shot. 2: a sweep. 3: a boomerang. 4: a shot that throws the monster back. 5: a spinning ball.
        UseRows<Config::ConfigCfgBullet>(R"({
            1:{"moveSpeed":3000,"firstHurtRate":1},
            2:{"moveSpeed":60,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":1},
            3:{"moveSpeed":60,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":1,"boomerangDistance":8},
            4:{"moveSpeed":27,"firstHurtRate":1,"knock":1,"knockProbability":100},
            5:{"moveSpeed":2,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":3,"boomerangDistance":60},
            6:{"moveSpeed":3000,"firstHurtRate":1,"isAOE":1,"targetType":1,"explodeTarget":2,
               "aoeRangeType":1,"aoeRangeWidth":3},
            7:{"firstHurtRate":1,"isAOE":3,"explodeTarget":2,"aoeRangeType":1,"aoeRangeWidth":3}})");
        UseRows<Config::ConfigCfgBuff>(
            R"({1:{"type":4,"mathType":1,"value":1,"probability":100,"duration":100,"targetSelect":1,
               "targetType":-1}})");
        UseRows<Config::ConfigCfgBuffRule>("{0:{}}");
        // One throw goes 1 unit and there are 3 of them, which is why the case with three throws
        // expects the monster 3 units further, at 8 instead of 5.
        UseRows<Config::ConfigCfgKnock>(
            R"({1:{"type":2,"totalTime":0.2,"distance":1,"knockCount":3,"weight":9}})");
        // The obstacle here and the area in the next table both name skill 2, so a test that uses
        // either of them has to define skill row 2 itself.
        UseRows<Config::ConfigCfgObstacle>(R"({1:{"attackSkill":2,"attackType":1,"livetime":9}})");
        UseRows<Config::ConfigCfgAffect>(R"({1:{"skillId":2,"hp":1,"time":3}})");
    }

    // Tests call this at the start of a case, so that no tower, monster or shot of the last one
    // takes part. The tables outlive it: tests that fill a table once before their loop use it in
    // each round. The fixture's own fields aren't touched either.
    static void StartAnew() {
        Battle().Clear();
        Build(10);
        Battle().StartBattle();
    }

    // The energy is full and doesn't recover, so what is left at the end shows exactly what the
    // casts have cost: a cast for 60 leaves 40, and two for 50 leave nothing.
    AttributeTower& PutTower() {
        AttributeTower& tower = MakeTower();
        tower.SetPhysicalAttack(100);
        tower.SetAttackType(1);
        tower.SetMaxEnergy(100);
        tower.SetCurEnergy(100);
        tower.SetEnergyRecovorPerFrame(0);
        Battle().AddEntity(tower);
        return tower;
    }

    // With 100000 health a monster outlives the hits of these tests, unless a test gives it less
    // afterwards. Its speed is taken from the field at this moment, so a test has to change the
    // field before it places the monster.
    AttributeEnemy& PutMonster(const Vec3& place) {
        AttributeEnemy& monster = AddMonster(100000);
        monster.SetMoveSpeed(mWalk);
        monster.SetPosition(place);
        monster.SetDefenseType(1);
        return monster;
    }

    // How often the tower's first skill hits monsters so far away, the first of which is the nearest.
    std::vector<int> Hits(const std::vector<float>& places, float height = 0, float radius = 0,
                          const Vec3& direction = Vec3::Right) {
        // Only the tower is raised by the height. The monsters stand on the ground, on a line from
        // the origin in the given direction, and a negative distance puts one on the opposite side
        // of the tower.
        AttributeTower& tower = PutTower();
        tower.SetPosition(0, height, 0);
        std::vector<AttributeEnemy*> monsters;
        for (const float x : places) {
            monsters.push_back(&PutMonster(direction * x));
            monsters.back()->SetHitRadius(radius);
        }
        // The monsters are in place before the skill is added, so its first cast already finds
        // them. The 90 ticks are three seconds, and whatever the skill does has to be over by
        // then.
        BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
        Tick(90);
        std::vector<int> hits;
        // Lost health divided by the attack of 100 gives the number of hits. A part of a hit would
        // be cut off by the cast, so this only counts rows whose hits do full damage.
        for (AttributeEnemy* monster : monsters)
            hits.push_back(static_cast<int>(monster->MaxHp() - monster->Hp()) / 100);
        return hits;
    }

    // Shots are aimed at the chest of the model.
    Vec3 GetPoint(eHangingPoint::Key point, const AttributeEntity& entity) const override {
        // Only the point where shots hit is moved away from the entity's position. The others stay
        // at its feet, so a direction taken from the chest differs slightly from one taken from
        // the position, and the throws must not be bent by that.
        return entity.PosCurrent() + (point == eHangingPoint::Hit ? mChest : Vec3::Zero);
    }

    // The base class still gets the entity. Ids are joined without anything between them, so a
    // test that compares the text needs skill ids of one digit: two casts of skill 1 and one of
    // skill 2 read "112". Bullets without a source skill leave no trace.
    void AddEntity(AttributeEntity& entity) override {
        HeadlessViews::AddEntity(entity);
        const auto* bullet = AsKind<AttributeBullet>(&entity);
        if (bullet && bullet->SourceSkill) mShots += ToText(bullet->SourceSkill->SkillConfigId);
    }

    // These fields keep their values when a battle is started anew, so a test with several cases
    // clears or sets them itself. They don't reach the next test, since googletest builds a new
    // fixture for each.
    std::string mShots;       // the skills whose bullets have left, in order
    float mWalk = 0;          // how fast the monsters walk
    Vec3 mChest{0.05f, 1, 0}; // a step behind them
};

// The cases fill this by position, so a new field belongs at the end and needs a default;
// otherwise the numbers of existing cases move into the wrong fields.
struct Case {
    const char* name;
    const char* row;
    int hits;
    // This also chooses how the skill is cast: exactly 100 means that the tower casts it as its
    // normal skill. A case cast by the player therefore has to cost some energy.
    int energy = 100;   // left in the end; less than 100: the player casts it
    int againAfter = 0; // ticks until the player casts it once more
    float x = 5;        // where the monster is
    float speed = 1;    // of its attacks
    float thrown = 0;   // how far the monster is in the end
};

// Runs each row for the same 125 ticks and checks three things at once: the hits, the energy that
// is left and where the monster stands. A case that is only about hits still fails when it costs
// energy or moves its monster.
TEST_F(SkillRowsTest, DoWhatTheirColumnsSay) {
    // Take the second cast after two shots: each cast costs 50, so both leave 0, and the new one
    // after 15 ticks cuts off the third shot of the first, which gives 2 + 3 hits instead of 6. In
    // the case with every other cast a sweep, 50 is left after two casts, because the second is
    // made by row 4, which has no cost of its own.
    const Case cases[] = {
        {"three shots for the energy of one cast", R"("type":8,"skillType":9,"castType":2,"count":3,
          "waitTime":60,"implementTime":1)",
         3, 40},
        {"a second cast after two shots", R"("type":8,"skillType":9,"castType":2,"count":3,
          "waitTime":50,"implementTime":1)",
         2 + 3, 0, 15},
        {"two casts of three shots", R"("type":8,"skillType":1,"count":3,"limitOfReleaseTimes":2,
          "waitTime":0.5,"implementTime":0.5)",
         2 * 3},
        {"another shape after five shots", R"("type":8,"skillType":1,"count":5,"changeShape":[1,9,3,0],
          "waitTime":0.5,"implementTime":0.5)",
         5},
        {"and after four when it is too quick for five", R"("type":8,"skillType":1,"count":5,
          "changeShape":[1,9,3,0],"waitTime":0.5,"implementTime":0.5)",
         4, 100, 0, 5, 4},
        {"an included skill between two waits", R"("type":25,"skillType":1,"atkCountTrigger":1,
          "atkCountType":7,"atkCountSkill":2,"waitTime":0.5,"implementTime":0.5)",
         4},
        {"every other cast a sweep to the player's point", R"("type":2,"skillType":9,"castType":2,
          "waitTime":50,"implementTime":1,"atkCountType":10,"atkCountTrigger":2,"atkCountSkill":4)",
         2, 50, 40},
        {"eight sweeps from the monster's place", R"("type":27,"skillType":9,"castType":7,"buttleId":2,
          "waitTime":60,"implementTime":1)",
         1, 40},
        {"a fan that is charged for three seconds", R"("type":29,"skillType":9,"castType":9,"buttleId":2,
          "count":1,"waitTime":60,"implementTime":1,"storageTime":3)",
         1, 40},
        {"a boomerang", R"("type":36,"skillType":1,"buttleId":3,"limitOfReleaseTimes":1,
          "waitTime":0.5,"implementTime":0.5)",
         2},
        {"an obstacle that shoots", R"("type":7,"skillType":9,"castType":1,"ObstacleId":1,
          "waitTime":60,"implementTime":1)",
         2, 40},
        {"a knock in three throws", R"("type":2,"skillType":1,"buttleId":4,"limitOfReleaseTimes":1,
          "waitTime":0.5,"implementTime":0.5)",
         1, 100, 0, 5, 1, 3},
        {"a sweep over a monster right before the tower",
         R"("type":22,"skillType":9,"castType":5,"buttleId":2,
          "waitTime":60,"implementTime":1)",
         1, 40, 0, 0.6f},
        {"but not over one behind it", R"("type":22,"skillType":9,"castType":5,"buttleId":2,
          "waitTime":60,"implementTime":1)",
         0, 40, 0, -0.3f},
        {"a ball that turns outside the field",
         R"("type":37,"skillType":9,"castType":3,"buttleId":5,"count":1,
          "waitTime":60,"implementTime":1)",
         2, 40},
        {"a missile whose row has no speed", R"("type":2,"skillType":1,"buttleId":7,"limitOfReleaseTimes":1)",
         1},
        {"a shot that leaves an area with a skill", R"("type":2,"skillType":1,"hitAffect":1,
          "limitOfReleaseTimes":1,"waitTime":0.5,"implementTime":0.5)",
         1 + 3},
    };
    for (const Case& test : cases) {
        SCOPED_TRACE(test.name);
        StartAnew();
        // Braces are doubled because fmt would take single ones as places for arguments. The
        // columns of the case go at the end of row 1. Row 2 is what the included skill, the
        // obstacle and the area cast, and row 4 is the sweep that takes every other turn.
        UseRows<Config::ConfigCfgSkill>(fmt::format(R"({{
            1:{{"damageType":1,"target":1,"attackRange":20,"buttleId":1,{}}},
            2:{{"type":2,"damageType":1,"target":1,"attackRange":20,"buttleId":1,
                "waitTime":1,"implementTime":1}},
            3:{{"type":2}}, 4:{{"type":22,"damageType":1,"buttleId":2}}}})",
                                                    test.row));
        AttributeTower& tower = PutTower();
        AttributeEnemy& monster = PutMonster({test.x, 0, 0});
        Tick();
        if (test.energy == 100) {
            BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
            tower.SetAttackSpeed(test.speed);
            // The speed is set on the tower after the skill exists, so the skill has to be told to
            // take it over. Without this the case at speed 4 would not test a quicker attack.
            tower.Skills->NormalSkillList()->front()->RefreshAttackSpeed();
        } else {
            BattleSkills::AddActiveSkillByTower(tower, 1, 5, 0, 0, 1, 1);
            // A skill cast by the player gets its target from outside, so the test hands it the
            // monster and then the place to face, as a player's choice would.
            tower.CurActiveSkill()->SetAttackTarget(monster);
            SkillCasts::CastActiveSkillWithFacePos(tower, monster.PosCurrent());
            Tick(test.againAfter);
            if (test.againAfter > 0) SkillCasts::CastActiveSkillWithFacePos(tower, monster.PosCurrent());
        }
        // The ticks before a second cast are taken off, so that a case lasts 125 ticks with or
        // without one. That is a little over four seconds, enough for the skill that charges for
        // three.
        Tick(125 - test.againAfter);
        EXPECT_EQ((monster.MaxHp() - monster.Hp()) / 100, test.hits);
        EXPECT_EQ(tower.CurEnergy(), test.energy);
        // The tolerance allows for small differences in the way, but not for a missing throw,
        // which would be a whole unit short.
        EXPECT_NEAR(monster.PosCurrent().x, test.x + test.thrown, 0.2f);
    }
}

// From 5 to 7, whatever flies there, and a beam that hits the monster later doesn't throw it again.
TEST_F(SkillRowsTest, ShotsThrowWhomTheyHitAlongTheirWay) {
    // A hit costs 100 health, so the number chosen decides which hit kills. With 50 the first one
    // does. With 150 the boomerang leaves 50 on its way out and kills on its way back, and the
    // monster must still end at 7, away from the tower, not at 3. One that rises later is expected
    // where it stood, at 5.
    const struct {
        const char* name;
        const char* bullet;
        int hp = 1000;
        int type = 2;    // of the skill
        float speed = 0; // of the monster, which walks towards the tower
        float end = 7;
        bool rises = false; // in the end, after it has died
    } cases[] = {
        {"a slow shot", R"("moveSpeed":5,"knock":1)"},
        {"a fast one", R"("moveSpeed":900,"knock":1)"},
        {"at one who walks", R"("moveSpeed":30,"knock":1)", 1000, 2, 0.03f},
        {"one that kills", R"("moveSpeed":30,"deadKnock":1)", 50},
        {"one that has killed a monster that rises later", R"("moveSpeed":30,"deadKnock":1)", 50, 2, 0, 5,
         true},
        {"one that lies there afterwards", R"("moveSpeed":30,"knock":1,"disappearWay":1,"reflectDelay":3)"},
        {"one that could bounce",
         R"("moveSpeed":30,"knock":1,"isAOE":2,"ejectionTarget":2,"explodeTarget":2)"},
        {"an area around the monster", R"("moveSpeed":30,"knock":1,"isAOE":1,"targetType":1,"explodeTarget":2,
            "aoeRangeType":1,"aoeRangeWidth":2)"},
        {"an area before it", R"("moveSpeed":30,"knock":1,"isAOE":1,"targetType":4,"explodeTarget":2,
            "aoeRangeType":1,"aoeRangeWidth":6)"},
        {"a sweep, which is past it by then", R"("moveSpeed":300,"deadKnock":1,"explodeTarget":2,
            "aoeRangeWidth":1)",
         50, 35},
        {"a boomerang on its way back", R"("moveSpeed":60,"deadKnock":1,"explodeTarget":2,"aoeRangeWidth":1,
            "boomerangDistance":8)",
         150, 36},
        {"a throw that ends in the air", R"("moveSpeed":30,"knock":2)"},
    };
    // Both rows throw 2 units far, from 5 to 7. The second adds a curve that ends above the
    // ground, which is what the check of the height at the end is for. They are set once, as
    // starting anew leaves the tables alone.
    UseRows<Config::ConfigCfgKnock>(R"({1:{"type":3,"totalTime":0.2,"distance":2,"weight":9},
        2:{"type":3,"totalTime":0.2,"distance":2,"weight":9,"motionCurve":[[0,0,0,0],[1,1,0,0]]}})");
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        StartAnew();
        UseRows<Config::ConfigCfgBullet>(
            fmt::format(R"({{1:{{"firstHurtRate":1,"knockProbability":100,{}}}}})", test.bullet));
        UseRows<Config::ConfigCfgSkill>(fmt::format(R"({{
            1:{{"type":{},"skillType":1,"damageType":1,"target":1,"attackRange":20,"buttleId":1,
                "limitOfReleaseTimes":1}},
            2:{{"type":18,"skillType":1,"damageType":1,"target":1,"attackRange":20,"limitOfReleaseTimes":1,
                "waitTime":1.7}}}})",
                                                    test.type));
        AttributeTower& tower = PutTower();
        // A monster that is killed may be gone before the 90 ticks are over, so it is held by a
        // reference that can be tested for that.
        const Ref<AttributeEnemy> monster(&PutMonster({5, 0, 0}));
        monster->SetMoveSpeed(test.speed);
        // Replaces the large health that monsters are placed with, so that the cases with a throw
        // at death can kill with a single shot.
        monster->InitHp(test.hp);
        Tick();
        BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
        // The second tower's only job is the late beam. Its long wait of 1.7 seconds lets the shot
        // arrive and the throw of 0.2 seconds end first, so a second throw would show up as a
        // place beyond 7.
        BattleSkills::AddNormalSkill(PutTower(), 2, 1, -1, -1);
        Vec3 place;
        for (int i = 0; i < 90; ++i) {
            Tick();
            // Keeps the last place that was seen, so that there is something to compare after the
            // monster has been removed.
            if (monster) place = monster->PosCurrent();
            if (test.rises && monster->IsDead())
                i < 30 ? monster->SetAsResurrectable() : monster->Resurrect();
            // This is asked in each tick and not at the end, because the shots are gone by then.
            // Effects that aren't bullets pass, and a bullet whose next place is the present one
            // passes as well.
            State().Datas.Effects.ForEach([](const AttributeEntity& shot) {
                const auto* bullet = AsKind<AttributeBullet>(&shot);
                EXPECT_TRUE(!bullet || bullet->PosNext.x >= bullet->PosCurrent().x) << "it looks back";
            });
        }
        EXPECT_NEAR(place.x, test.end, 0.2f);
        EXPECT_EQ(place.y, 0);
    }
}

// But whom it is aimed at goes on as the shot flew, also when the model's chest hangs beside it.
TEST_F(SkillRowsTest, AnAreaThrowsAwayFromItsMiddle) {
    // The target at 5 is thrown 2 units along the flight, to 7. The other stands 1.5 beside it,
    // inside the width of 3, and is thrown 2 units straight away from the target, from 1.5 to 3.5.
    UseRows<Config::ConfigCfgKnock>(R"({1:{"type":3,"totalTime":0.2,"distance":2,"weight":9}})");
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":2,"skillType":1,"damageType":1,"target":1,"attackRange":20,
        "buttleId":1,"limitOfReleaseTimes":1}})");
    for (const int aim : {0, 1, 2}) {
        UseRows<Config::ConfigCfgBullet>(fmt::format(R"({{1:{{"moveSpeed":30,"firstHurtRate":1,"isAOE":1,
            "targetType":{},"explodeTarget":2,"aoeRangeType":1,"aoeRangeWidth":3,"knock":1,
            "knockProbability":100}}}})",
                                                     aim));
        for (const float aside : {0.0f, -1.2f, 1.2f}) {
            SCOPED_TRACE(fmt::format("target type {}, the chest is {} aside", aim, aside));
            StartAnew();
            // Has to be set before the shot is fired, since the aim is taken from it. At 1.2 to
            // the side the shot comes in slanting, and the monsters must still end at the same two
            // places as with a chest in the middle.
            mChest = {0, 1, aside};
            const AttributeEnemy& target = PutMonster({5, 0, 0});
            const AttributeEnemy& other = PutMonster({5, 0, 1.5f});
            BattleSkills::AddNormalSkill(PutTower(), 1, 1, -1, -1);
            Tick(30);
            EXPECT_NEAR(Vec3::Distance(target.PosCurrent(), {7, 0, 0}), 0, 0.1f);
            EXPECT_NEAR(Vec3::Distance(other.PosCurrent(), {5, 0, 3.5f}), 0, 0.1f);
        }
    }
}

// The player casts them at the tower itself, so it has no target to look at.
TEST_F(SkillRowsTest, FansAndLinesAtTheTowerItselfGoToItsFront) {
    // The same expectations hold for each of the three shapes that have a direction.
    for (const int shape : {3, 4, 5}) {
        SCOPED_TRACE(shape);
        StartAnew();
        UseRows<Config::ConfigCfgBullet>(fmt::format(R"({{1:{{"moveSpeed":30,"firstHurtRate":1,"isAOE":1,
            "targetType":4,"explodeTarget":2,"aoeRangeType":{},"aoeRangeWidth":9,"aoeRangeHeight":9}}}})",
                                                     shape));
        UseRows<Config::ConfigCfgSkill>(R"({1:{"type":2,"skillType":9,"castType":4,"damageType":1,"target":1,
            "attackRange":20,"buttleId":1,"waitTime":60,"implementTime":1}})");
        AttributeTower& tower = PutTower();
        // The tower's front is towards negative z, so the monster at -5 is hit and the one at 5 is
        // spared.
        AttributeEnemy& before = PutMonster({0, 0, -5});
        AttributeEnemy& behind = PutMonster({0, 0, 5});
        Tick();
        BattleSkills::AddActiveSkillByTower(tower, 1, 0, 0, 0, 1, 1);
        // Target and faced place are both the tower's own position, so there is no direction
        // between them to be used. If one were worked out from their difference it would have no
        // length, and the area has to fall back on the front.
        tower.CurActiveSkill()->SetAttackTarget(tower);
        SkillCasts::CastActiveSkillWithFacePos(tower, tower.PosCurrent());
        Tick(60);
        EXPECT_LT(before.Hp(), before.MaxHp());
        EXPECT_EQ(behind.Hp(), behind.MaxHp());
    }
}

// Nothing but the row decides whom it hits: no speed, and no height of the tower.
TEST_F(SkillRowsTest, AreasLieWhereTheirShapeSays) {
    // In the first row the middle is at 5 and the width 1, so 5.9 is hit and 6.1 is not. In the
    // last one the ring ends at 5: a monster at 4.6 with a radius of 0.5 reaches to 5.1 and is
    // hit, while one at 4.4 reaches only to 4.9. Shape 5 has two rows because its height counts
    // from where it begins: 4 from the target at 5, or 9 from the tower, both end at 9.
    const struct {
        const char* row;
        std::vector<float> places;
        std::vector<int> hits;
        std::vector<int> aims = {1}; // values of `targetType`; 3 and 4 are the tower's own place
        float radius = 0;            // of the monsters
        int ring = 0;                // around the tower, whose inside is safe
    } cases[] = {
        {R"("aoeRangeType":1,"aoeRangeWidth":1)", {5, 5.9f, 6.1f}, {1, 1, 0}},
        {R"("aoeRangeType":3,"aoeRangeWidth":9,"aoeRangeHeight":30)",
         {0.7f, -0.8f, 8.9f, 9.1f},
         {1, 0, 1, 0},
         {1, 3, 4}},
        {R"("aoeRangeType":4,"aoeRangeWidth":1,"aoeRangeHeight":9)",
         {5, -6, 8.9f, 9.1f},
         {1, 0, 1, 0},
         {1, 3, 4}},
        {R"("aoeRangeType":5,"aoeRangeWidth":1,"aoeRangeHeight":4)", {5, -6, 8.9f, 9.1f}, {1, 0, 1, 0}},
        {R"("aoeRangeType":5,"aoeRangeWidth":1,"aoeRangeHeight":9)",
         {5, -6, 8.9f, 9.1f},
         {1, 0, 1, 0},
         {3, 4}},
        {R"("aoeRangeType":1,"aoeRangeWidth":9)", {4.6f, 4.4f}, {1, 0}, {1}, 0.5f, 5},
    };
    for (const auto& test : cases) {
        // The six speeds and two heights are tried with each row and aim, eleven pairs in all,
        // which makes 132 battles. The expected hits don't depend on either, so a failure at only
        // some speeds points to the flight and not to the shape.
        for (const int speed : {5, 12, 29, 30, 150, 900}) {
            for (const float height : {0, 3}) {
                for (const int aim : test.aims) {
                    SCOPED_TRACE(fmt::format("{} at speed {} from a height of {}, targetType {}", test.row,
                                             speed, height, aim));
                    StartAnew();
                    UseRows<Config::ConfigCfgBullet>(fmt::format(R"({{1:{{"firstHurtRate":1,"isAOE":1,
                        "targetType":{},"explodeTarget":2,"moveSpeed":{},{}}}}})",
                                                                 aim, speed, test.row));
                    UseRows<Config::ConfigCfgSkill>(fmt::format(
                        R"({{1:{{"type":2,"skillType":1,"damageType":1,"target":1,"attackRange":20,
                        "ringRange":{},"buttleId":1,"limitOfReleaseTimes":1}}}})",
                        test.ring));
                    EXPECT_EQ(Hits(test.places, height, test.radius), test.hits);
                }
            }
        }
    }
}

// The bullet may hit four times, so the last of five monsters stays unharmed, and two monsters
// that it can return to get two hits each. A monster that is alone is hit once, although row 2
// would find it again: a bounce needs somebody else to go to.
TEST_F(SkillRowsTest, BouncesGoFromOneToAnotherHoweverCloseTheyStand) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":2,"skillType":1,"damageType":1,"target":1,"attackRange":20,
        "buttleId":1,"limitOfReleaseTimes":1}})");
    const struct {
        int next; // the target row of its bounces; 2 finds the one just hit, too
        std::vector<float> places;
        std::vector<int> hits;
        float walk = 0;
    } cases[] = {
        {3, {5, 5.1f, 5.2f, 5.3f, 5.4f}, {1, 1, 1, 1, 0}},
        {3, {5, 6, 7, 8, 9}, {1, 1, 1, 1, 0}},
        {3, {5, 8, 11, 14, 17}, {1, 1, 1, 1, 0}},
        {2, {5}, {1}},
        {2, {5}, {1}, 1.6f},
        {2, {5, 8}, {2, 2}},
    };
    for (const auto& test : cases) {
        // The pauses are texts, as they are pasted into the row. The longest, 0.7 seconds, comes
        // three times between four hits and takes 2.1 of the three seconds that the helper waits,
        // which leaves the rest for the flights.
        for (const char* pause : {"0", "0.1", "0.7"}) {
            SCOPED_TRACE(fmt::format("{} monsters from 5 to {}, {} s between bounces", test.places.size(),
                                     test.places.back(), pause));
            StartAnew();
            // Set in each round, also to 0, since the speed of the case before would otherwise
            // stay and the monsters read it when they are placed.
            mWalk = test.walk;
            UseRows<Config::ConfigCfgBullet>(fmt::format(R"({{1:{{"moveSpeed":20,"firstHurtRate":1,"isAOE":2,
                "aoeRangeType":1,"aoeRangeWidth":4,"ejectionTarget":4,"bounceTaget":{},"ejectionTime":{}}}}})",
                                                         test.next, pause));
            EXPECT_EQ(Hits(test.places), test.hits);
        }
    }
}

// Each cast takes half a second and waits as long, whosever turn it is. Pauses without a monster change
// nothing.
TEST_F(SkillRowsTest, TakeTurnsWithAnotherSkill) {
    // The digits are the skills in the order of their shots. With type 7 and a trigger of 3 the
    // other skill follows after three casts, "1112"; with type 10 it takes the third cast itself,
    // "112". A trigger of -1 gives it each turn and 0 none. When it reaches only 3 units its turns
    // pass without a shot, so eight turns leave "1111".
    const struct {
        const char* row;
        const char* shots;
        const char* other = R"("target":1,"attackRange":20)"; // columns of its row
    } cases[] = {
        {R"("type":25,"atkCountType":7,"atkCountTrigger":1)", "12121212"},
        {R"("type":25,"atkCountType":7,"atkCountTrigger":2)", "11211211"},
        {R"("type":25,"atkCountType":7,"atkCountTrigger":3)", "11121112"},
        {R"("type":25,"atkCountType":9,"atkCountTrigger":2,"triggerSkillCount":2)", "11221122"},
        {R"("type":2,"atkCountType":10,"atkCountTrigger":3)", "11211211"},
        {R"("type":2,"atkCountType":10,"atkCountTrigger":-1)", "22222222"},
        {R"("type":8,"count":2,"atkCountType":10,"atkCountTrigger":2)", "112112112112"},
        {R"("type":2,"atkCountType":10,"atkCountTrigger":0)", "11111111"},
        {R"("type":2,"atkCountType":10,"atkCountTrigger":2)", "1111", R"("target":1,"attackRange":3)"},
        {R"("type":2,"atkCountType":10,"atkCountTrigger":2)", "12121212",
         R"("target":1,"attackRange":20,"limitOfReleaseTimes":1)"},
        {R"("type":2,"atkCountType":10,"atkCountTrigger":2)", "12121212", R"("attackRange":20)"},
        {R"("type":2,"atkCountType":10,"atkCountTrigger":2)", "12121212", R"("castType":2)"},
        {R"("type":25,"atkCountType":7,"atkCountTrigger":1)", "12121212", R"("castType":2)"},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.row);
        StartAnew();
        UseRows<Config::ConfigCfgSkill>(fmt::format(R"({{
            1:{{"skillType":1,"target":1,"attackRange":20,"buttleId":1,"waitTime":0.5,"implementTime":0.5,
                "atkCountSkill":2,{}}},
            2:{{"type":2,"buttleId":1,{}}}}})",
                                                    test.row, test.other));
        AttributeTower& tower = PutTower();
        AttributeEnemy& monster = PutMonster({5, 0, 0});
        BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
        // Shots of the case before are still in the text, because starting anew doesn't empty it.
        mShots.clear();
        // Two rounds of four turns, each after two seconds without a monster in reach, as 40 is
        // beyond the range of 20. The count has to go on where it stopped: "11211211" is "1121"
        // and then "1211", not "1121" twice.
        for (int i = 0; i < 2; ++i) {
            monster.SetPosition({40, 0, 0});
            Tick(60);
            monster.SetPosition({5, 0, 0});
            Tick(4 * 30);
        }
        EXPECT_EQ(mShots, test.shots);
    }
}

// These choose nobody, so they go for the other's target.
TEST_F(SkillRowsTest, TakeTurnsWithEachKindThatHasNoTarget) {
    // The hits are those of one cast of the other skill; kinds with 0 are still expected to take
    // their turns. They use the sweeping bullet 2, apart from type 26, which gets the area of
    // bullet 6.
    struct {
        int type;
        int hits; // a cast
        int bullet = 2;
    } constexpr kOthers[] = {{9, 0},     {10, 0}, {13, 0}, {14, 0}, {20, 0}, {22, 1}, {23, 1},
                             {26, 1, 6}, {27, 1}, {28, 0}, {29, 1}, {31, 0}, {37, 0}, {38, 0}};
    // Two ways to the same alternation: the other skill is added after each cast, or it takes the
    // place of every second one.
    for (const char* row : {R"("type":25,"atkCountType":7,"atkCountTrigger":1)",
                            R"("type":2,"atkCountType":10,"atkCountTrigger":2)"}) {
        for (const auto& other : kOthers) {
            SCOPED_TRACE(fmt::format("type {} in turn with {}", other.type, row));
            StartAnew();
            UseRows<Config::ConfigCfgSkill>(fmt::format(R"({{
                1:{{"skillType":1,"target":1,"attackRange":20,"buttleId":1,"waitTime":0.5,
                    "implementTime":0.5,"atkCountSkill":2,{}}},
                2:{{"type":{},"damageType":1,"buttleId":{},"count":1,"cdPoint":[1]}}}})",
                                                        row, other.type, other.bullet));
            AttributeTower& tower = PutTower();
            // The monster stands off both axes, so a sweep that went in a fixed direction and not
            // to the other skill's target would miss it.
            AttributeEnemy& monster = PutMonster({-5, 0, 3});
            BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
            mShots.clear();
            // Eight turns of one second at 30 ticks, four for each skill, and some more ticks for
            // the flight.
            Tick(8 * 30 + 8); // the last sweep arrives
            EXPECT_EQ(std::count(mShots.begin(), mShots.end(), '1'), 4) << mShots;
            // The shots alone can't show this, since some of these kinds need not send a bullet.
            // The counter proves that they had their turns.
            EXPECT_EQ(tower.NormalSkill()->OtherSkill->CastCount, 4);
            // Row 1 has no damage type and its shots aren't expected to hurt, so the lost health
            // comes from the other skill alone.
            EXPECT_EQ((monster.MaxHp() - monster.Hp()) / 100, 4 * other.hits);
        }
    }
}

TEST_F(SkillRowsTest, TakeTurnsInOrderWhileTheirSpeedChanges) {
    UseRows<Config::ConfigCfgSkill>(R"({
        1:{"type":25,"skillType":1,"target":1,"attackRange":20,"buttleId":1,"waitTime":0.5,
           "implementTime":0.5,"atkCountType":7,"atkCountTrigger":2,"atkCountSkill":2},
        2:{"type":2,"target":1,"attackRange":20,"buttleId":1}})");
    StartAnew();
    AttributeTower& tower = PutTower();
    PutMonster({5, 0, 0});
    BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
    for (int i = 0; i < 400; ++i) {
        // The speed changes in the middle of the waits as well as at their ends, so the skill is
        // refreshed in each tick. The order of the turns must depend on finished casts and not on
        // a length of time that was worked out at an earlier speed.
        tower.SetAttackSpeed(tower.NormalSkill()->IsCasted() ? 1 : 0.4f); // slower between casts
        tower.NormalSkill()->RefreshAttackSpeed();
        Tick();
    }
    // Only the beginning is compared. How many shots fit into the 400 ticks depends on the
    // changing speed and isn't what is tested.
    EXPECT_THAT(mShots, testing::StartsWith("112112"));
}

// Each monster on their way once, also when a bullet flies further in a tick than it is wide.
TEST_F(SkillRowsTest, SweepsHitWhomTheyPass) {
    // These rows take the ids of the common ones with other contents; bullet 3, for example, is no
    // boomerang here. At 300 a bullet flies 10 units in one of the 30 ticks of a second, ten times
    // its width, so testing only the places where it stops would miss monsters between them.
    UseRows<Config::ConfigCfgBullet>(R"({
        1:{"moveSpeed":60,"firstHurtRate":1},
        2:{"moveSpeed":60,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":1},
        3:{"moveSpeed":300,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":1},
        4:{"moveSpeed":300,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":1,"boomerangDistance":15},
        5:{"moveSpeed":300000000,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":1,
           "boomerangDistance":15},
        6:{"moveSpeed":900,"firstHurtRate":1},
        7:{"moveSpeed":10,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":1},
        8:{"moveSpeed":300,"firstHurtRate":1,"explodeTarget":2,"aoeRangeWidth":1,"boomerangNumber":1}})");
    // The boomerang with a distance of 15 moves 10 units a tick, so the first stop beyond 15 is at
    // 20. The monster at 20.9 is less than its width of 1 from there and is hit on both ways, and
    // the one at 23 is never reached. In the row with bullet 6 the monster at -6 stands behind the
    // tower and is spared.
    const struct {
        const char* row;
        std::vector<float> places;
        std::vector<int> hits;
        float height = 0; // of the tower
        float radius = 0; // of the monsters
    } cases[] = {
        {R"("type":24,"buttleId":3)", {3, 8, 14.5f, 18}, {1, 1, 1, 1}},
        {R"("type":36,"buttleId":4)", {14.5f, 18, 20.9f, 23}, {2, 2, 2, 0}}, // it turns at 20
        {R"("type":36,"buttleId":5)", {3, 18, 45}, {2, 2, 2}},
        {R"("type":2,"buttleId":1,"atkCountType":5,"atkCountTrigger":1,"bulletList":[2])",
         {5, 5.8f, 9.5f},
         {1, 1, 1}},
        {R"("type":2,"buttleId":1,"atkCountType":5,"atkCountTrigger":1,"bulletList":[3])",
         {5, 5.8f, 9.5f},
         {1, 1, 1}},
        {R"("type":2,"buttleId":1,"atkCountType":5,"atkCountTrigger":1,"bulletList":[7])",
         {5, 5.8f, 9.5f},
         {1, 1, 1},
         0,
         0.5f},
        {R"("type":2,"buttleId":1,"atkCountType":5,"atkCountTrigger":1,"bulletList":[8])",
         {5, 5.8f, 9.5f},
         {2, 2, 2}}, // it comes back from the field's edge
        {R"("type":2,"buttleId":6,"atkCountType":5,"atkCountTrigger":1,"bulletList":[2])",
         {5, 5.8f, -6},
         {1, 1, 0}},
        {R"("type":35,"buttleId":2)", {1, 8, 18}, {1, 1, 1}, 3},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.row);
        StartAnew();
        UseRows<Config::ConfigCfgSkill>(fmt::format(R"({{1:{{"skillType":1,"damageType":1,"target":1,
            "attackRange":20,"limitOfReleaseTimes":1,"waitTime":0.5,"implementTime":0.5,{}}}}})",
                                                    test.row));
        // The counts are compared exactly, so a monster that is hit twice on one way fails the
        // case just like one that is left out.
        EXPECT_EQ(Hits(test.places, test.height, test.radius), test.hits);
    }
}

// Steps of 14 degrees give 26 directions, and only the first lies along an axis. The six monsters
// stand one unit apart while the bullet moves two units a tick, so some are passed between two
// stops.
TEST_F(SkillRowsTest, SweepsSpareNobodyInWhateverDirectionTheyGo) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":24,"skillType":1,"damageType":1,"target":1,"attackRange":20,
        "buttleId":2,"limitOfReleaseTimes":1}})");
    for (int degrees = 0; degrees < 360; degrees += 14) {
        SCOPED_TRACE(degrees);
        const Quaternion turn = Quaternion::Euler(0, static_cast<float>(degrees), 0);
        StartAnew();
        EXPECT_EQ(Hits({1, 2, 3, 4, 5, 6}, 0, 0, turn * Vec3::Right), std::vector<int>(6, 1));
    }
}

// Skill 3 is cast after half a second and brings skill 2 for a while. In the second row five of
// ten shots are out by then; the rest is dropped, and when skill 1 returns it starts a new attack,
// not the remainder of the old one.
TEST_F(SkillRowsTest, AnotherShapeBeginsWithItsOwnAttack) {
    const struct {
        const char* row;
        const char* shots; // 3 changes the shape, and its own comes back, too
    } cases[] = {
        {R"("type":2,"implementTime":0.1)", "321"},
        {R"("type":8,"implementTime":4,"count":10)", "11111321111"}, // in the midst of its shots
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.row);
        StartAnew();
        UseRows<Config::ConfigCfgSkill>(fmt::format(R"({{
            1:{{"skillType":1,"target":1,"attackRange":20,"buttleId":1,"waitTime":0.5,{}}},
            2:{{"type":2,"skillType":1,"target":1,"attackRange":20,"buttleId":1,"waitTime":0.5,
                "implementTime":0.1}},
            3:{{"type":2,"skillType":9,"castType":2,"buttleId":1,"changeShape":[1,1,2,0],"waitTime":1}}}})",
                                                    test.row));
        AttributeTower& tower = PutTower();
        AttributeEnemy& monster = PutMonster({5, 0, 0});
        BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
        BattleSkills::AddActiveSkillByTower(tower, 3, 5, 0, 0, 1, 1);
        mShots.clear();
        // Half a second for the normal skill before the player steps in: the first row has not
        // shot yet, and the second is in the middle of its ten shots.
        Tick(15);
        tower.CurActiveSkill()->SetAttackTarget(monster);
        SkillCasts::CastActiveSkillWithFacePos(tower, monster.PosCurrent());
        Tick(60);
        EXPECT_EQ(mShots, test.shots);
    }
}

// The game tries again and again to cast what is ready, also while a tower charges it.
TEST_F(SkillRowsTest, TowersChargeWhatTheGameCastsForThem) {
    // A charge lasts 90 ticks. Begun by the game at tick 0 it ends in a hit at 106. The stun at 50
    // lasts until 80 and throws away what was charged, so the hit comes at 80 + 106 = 186. When
    // the player has begun at 0 and the game takes over at 50, the hit at 91 shows that the charge
    // went on and wasn't started again.
    const struct {
        const char* name;
        int byHand, automatic, stunned; // the ticks of it; -1: never
        int hit;                        // after a charge of 90
    } cases[] = {
        {"from the start", -1, 0, -1, 106},
        {"since the midst of a charge that the player has begun", 0, 50, -1, 91},
        {"begun anew after a stun of 30 ticks", -1, 0, 50, 186},
    };
    for (const auto& test : cases) {
        SCOPED_TRACE(test.name);
        StartAnew();
        UseRows<Config::ConfigCfgSkill>(R"({1:{"type":2,"skillType":9,"castType":2,"damageType":1,"target":1,
            "attackRange":20,"buttleId":1,"waitTime":60,"implementTime":1,"storageTime":3}})");
        AttributeTower& tower = PutTower();
        AttributeEnemy& monster = PutMonster({5, 0, 0});
        BattleSkills::AddActiveSkillByTower(tower, 1, 5, 0, 0, 1, 1);
        Tick();
        int hit = -1;
        // Stops at the first damage and notes the tick of it. If nothing is hit in 300 ticks the
        // value stays -1, which no case expects.
        for (int tick = 0; tick < 300 && hit < 0; ++tick) {
            if (tick == test.byHand) {
                tower.CurActiveSkill()->SetAttackTarget(monster);
                SkillCasts::OnCastActiveSkill(tower, {});
            }
            if (tick == test.automatic) State().SetIsAutoFight(true);
            // The same step begins the stun and ends it 30 ticks later, as the flag is true only
            // at the first of the two. In cases without a stun, -1 + 30 still matches at tick 29,
            // where it just writes that the tower isn't stunned.
            if (tick == test.stunned || tick == test.stunned + 30) {
                tower.SetBuffData(eAttribute::Stunning, tick == test.stunned);
                // The attributes are worked out again at once, so that the stun counts from this
                // tick on.
                tower.CalAttribute();
            }
            Tick();
            if (monster.Hp() < monster.MaxHp()) hit = tick;
        }
        // Switched off before the check, so that the next case starts with casts by hand whatever
        // the result of this one is.
        State().SetIsAutoFight(false);
        EXPECT_EQ(hit, test.hit);
    }
}

// As an answer to damage, at its fall and once in a battle.
TEST_F(SkillRowsTest, AWallCastsThem) {
    for (const int type : {2, 4, 18, 21, 22, 26}) {
        // Trigger 4 is the fall of the wall, 1002 its answer to damage, and 1001 comes without
        // anything being done to the wall. Only the first two need a push from the test below.
        for (const int trigger : {4, 1001, 1002}) {
            const bool isSweep = type == 22; // over the field, at the wall's fall
            if (isSweep && trigger != 4) continue;
            if (type == 26 && trigger == 1001) continue; // it chooses no target
            SCOPED_TRACE(fmt::format("type {}, trigger {}", type, trigger));
            StartAnew();
            UseRows<Config::ConfigCfgSkill>(
                fmt::format(R"({{1:{{"type":{},"skillTriggerType":{},"damageType":1,
                "target":1,"attackRange":20,"buttleId":6,"buffArr":[1],"count":1,"implementTime":1}}}})",
                            type, trigger));
            PutTower();
            // The sweep goes over the field and not to a target, so its monster stands close to
            // the middle. For the other kinds it stands to the side, where something cast at a
            // fixed place would miss it.
            AttributeEnemy& monster = PutMonster(isSweep ? Vec3{0.5f, 0, 0} : Vec3{5, 0, 3});
            BattleSkills::AddEndPointsSkillByTriggerSkill(1);
            Tick();
            if (trigger == 1002) { // one arrives, which is nearer than the other
                // This monster is only there to reach the wall quickly and damage it. Although it
                // is nearer, the first one must still get its damage and its buff.
                AttributeEnemy& next = PutMonster({});
                next.SetMoveSpeed(300);
            }
            if (trigger == 4) {
                AttributeEndPoint& wall = *State().Datas.EndPointsMgr[1];
                wall.Skills->SetTriggerCastSkill(wall, eSkillTriggerType::DeadlyHit);
            }
            Tick(60);
            // Type 4 does no damage. For it the buff, checked next, is the only sign that the cast
            // has reached the monster.
            EXPECT_EQ(monster.MaxHp() - monster.Hp(), type == 4 ? 0 : 100);
            EXPECT_TRUE(monster.GetBuff()->HasBuffByConfigID(1));
        }
    }
}

// The number at position n - 1 is what each of n monsters loses. With formula 2 and two monsters
// each loses 57, with three each loses 72. Formula 1 ignores the number of monsters and serves as
// the plain case.
TEST_F(SkillRowsTest, AGroundAreasDamageGoesByItsFormula) {
    const struct {
        int formula;
        std::vector<int> damage; // to each of so many monsters
    } cases[] = {
        {1, {100, 100, 100}}, {2, {36, 57, 72}}, {3, {29, 46, 58}}, {5, {19, 39, 60}}, {10, {100, 133, 152}},
    };
    for (const auto& test : cases) {
        for (int count = 1; count <= 3; ++count) {
            SCOPED_TRACE(fmt::format("formula {}, {} monsters", test.formula, count));
            StartAnew();
            // The skill has to be row 2, because the common area row names that one. It is
            // released once, so the lost health is that of a single hit and not a sum over the
            // area's lifetime.
            UseRows<Config::ConfigCfgSkill>(fmt::format(R"({{2:{{"type":2,"damageType":1,"target":1,
                "attackRange":9,"buttleId":6,"limitOfReleaseTimes":1,"formulatype":{}}}}})",
                                                        test.formula));
            AttributeTower& tower = PutTower();
            std::vector<AttributeEnemy*> monsters;
            // They stand at 0, 1 and 2 along z, all within 3 units of the middle of the area, so
            // that the number placed is also the number hit.
            for (int i = 0; i < count; ++i)
                monsters.push_back(&PutMonster({5, 0, static_cast<float>(i)}));
            Tick();
            // The area is laid directly on the ground without a shot before it, as a shot's own
            // damage would be mixed into the result. The tower is passed along because the damage
            // is taken from its attack.
            EffectCreation::CreateAffectByAffectId(nullptr, &tower, nullptr, {5, 0, 0}, 1);
            Tick(30);
            for (AttributeEnemy* monster : monsters)
                EXPECT_EQ(monster->MaxHp() - monster->Hp(), At(test.damage, count - 1));
        }
    }
}

// To its target, else to its front; not to the middle of the field.
TEST_F(SkillRowsTest, AWallCastsFansAndLinesAroundItself) {
    // Type 2 chooses a target and type 26 doesn't, which is how the two halves of the test differ.
    // The monster to be hit stands where the shape should go, and the one near the middle of the
    // field shows whether it was laid there instead.
    for (const bool isAimed : {true, false}) {
        for (const int shape : {3, 4, 5}) {
            for (const int trigger : {4, 1002}) {
                SCOPED_TRACE(fmt::format("aimed {}, shape {}, trigger {}", isAimed, shape, trigger));
                StartAnew();
                UseRows<Config::ConfigCfgBullet>(fmt::format(
                    R"({{1:{{"moveSpeed":30,"firstHurtRate":1,"isAOE":1,"targetType":4,"explodeTarget":2,
                        "aoeRangeType":{},"aoeRangeWidth":4,"aoeRangeHeight":4}}}})",
                    shape));
                UseRows<Config::ConfigCfgSkill>(
                    fmt::format(R"({{1:{{"type":{},"skillTriggerType":{},"damageType":1,"target":1,
                        "attackRange":20,"buttleId":1,"count":1,"implementTime":1}}}})",
                                isAimed ? 2 : 26, trigger));
                PutTower();
                AttributeEnemy& target = PutMonster(isAimed ? Vec3{6, 0, 5} : Vec3{4, 0, 1});
                AttributeEnemy& atMiddle = PutMonster({1.5f, 0, 1.5f});
                BattleSkills::AddEndPointsSkillByTriggerSkill(1);
                Tick();
                AttributeEndPoint& wall = *State().Datas.EndPointsMgr[1];
                // The fall and the damage are reported to the wall directly, so no monster has to
                // walk to it and change the picture.
                if (trigger == 4) wall.Skills->SetTriggerCastSkill(wall, eSkillTriggerType::DeadlyHit);
                if (trigger == 1002) wall.OnDamaged();
                Tick(60);
                EXPECT_LT(target.Hp(), target.MaxHp());
                EXPECT_EQ(atMiddle.Hp(), atMiddle.MaxHp());
            }
        }
    }
}

// Both skills answer the same damage. Row 1 takes the nearest monster, and the ring of 4 makes row
// 2 choose the one further away. If they shared a target or a direction, one monster would lose
// 200 or nothing instead of 100 each.
TEST_F(SkillRowsTest, AWallCastsSeveralFansAtOnceEachToItsTarget) {
    UseRows<Config::ConfigCfgBullet>(R"({1:{"moveSpeed":30,"firstHurtRate":1,"isAOE":1,"targetType":4,
        "explodeTarget":2,"aoeRangeType":3,"aoeRangeWidth":9,"aoeRangeHeight":20}})");
    constexpr const char* kRow = R"("type":2,"skillTriggerType":1002,"damageType":1,"target":1,"buttleId":1,
        "attackRange":9)";
    // The numbered place is used twice, so the two rows have the same columns and differ only in
    // the ring.
    UseRows<Config::ConfigCfgSkill>(fmt::format(R"({{1:{{{0}}}, 2:{{{0},"ringRange":4}}}})", kRow));
    StartAnew();
    PutTower();
    AttributeEnemy &nearest = PutMonster({6, 0, 4}), &behindRing = PutMonster({4, 0, 9});
    for (const int skill : {1, 2})
        BattleSkills::AddEndPointsSkillByTriggerSkill(skill);
    Tick();
    // One call has to set off both skills, so it is made only after both have been added and a
    // tick has passed.
    State().Datas.EndPointsMgr[1]->OnDamaged();
    Tick(60);
    EXPECT_EQ(nearest.MaxHp() - nearest.Hp(), 100);
    EXPECT_EQ(behindRing.MaxHp() - behindRing.Hp(), 100);
}

} // namespace
} // namespace Orvan
