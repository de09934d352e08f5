/*
 * Plays whole fights tick by tick, from the cast through the bullet to the damage, without a
 * display. The fixture fills the skill, target and bullet tables, which refer to each other by id,
 * and listens in place of the views to count bullets, deaths and damage sums. Tests place towers
 * and monsters, let ticks pass and compare hit points; some load their own rows first. The last
 * one clears the battle from inside a notification.
 */
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/Level.h"
#include "battle/pve/SkillCasts.h"
#include "battle/pve/SpecialEntities.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

// Towers at the origin shoot at monsters that stand still. Both skills are cast every 30 ticks.
class ShootingTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        // 1: a single shot at the nearest. 2: a volley of two bombs, for whoever is 3 to 8 units away. 3: a
        // shot that leaves the tower half a second later. 4: the player's shot. 5: one without a bullet.
        UseRows<Config::ConfigCfgSkill>(R"({
            1:{"type":2,"skillType":1,"damageType":1,"buttleId":1,"target":1,"attackRange":10,
               "waitTime":0.5,"implementTime":0.5},
            2:{"type":21,"skillType":1,"damageType":1,"buttleId":2,"target":1,"attackRange":8,"ringRange":3,
               "count":2,"attackInterval":0.1,"waitTime":0.5,"implementTime":0.5},
            3:{"type":2,"skillType":1,"damageType":1,"buttleId":3,"target":1,"attackRange":10,
               "waitTime":0.5,"implementTime":0.5},
            4:{"type":2,"skillType":9,"damageType":1,"buttleId":1,"castType":2,"attackRange":10,
               "waitTime":10,"implementTime":3},
            5:{"type":2,"skillType":1,"buttleId":99,"target":1,"attackRange":10}})");
        // The first row picks one target for a shot; the second, with num -1, sets no limit and
        // serves the explosions.
        UseRows<Config::ConfigCfgTarget>(
            R"({1:{"conTypes":[3,0,1,7,8],"num":1}, 2:{"conTypes":[3,0,1],"num":-1}})");
        // The speed is so high that a bullet arrives within a few ticks, and delayTime alone holds
        // one back noticeably.
        UseRows<Config::ConfigCfgBullet>(R"({
            1:{"moveSpeed":3000,"firstHurtRate":1},
            2:{"moveSpeed":3000,"firstHurtRate":1,"isAOE":1,"targetType":1,"explodeTarget":2,
               "aoeRangeType":1,"aoeRangeWidth":2},
            3:{"moveSpeed":3000,"firstHurtRate":1,"delayTime":0.5}})");
        Build(10);
        Battle().StartBattle();
    }

    AttributeTower& PutTower(int skillId, int attack) {
        AttributeTower& tower = MakeTower(skillId);
        // The damage record is asked by this id, so towers in one test need different skills to be
        // told apart.
        tower.UniqueId = skillId;
        tower.SetPhysicalAttack(attack);
        tower.SetAttackType(1);
        tower.SetMaxEnergy(100);
        // Without recovery, energy comes from kills alone, which lets a test see who made the
        // kill.
        tower.SetEnergyRecovorPerFrame(0);
        BattleSkills::AddNormalSkill(tower, skillId, 1, -1, -1);
        Battle().AddEntity(tower);
        return tower;
    }

    AttributeEnemy& PutMonster(float x, int hp) {
        AttributeEnemy& monster = AddMonster(hp);
        monster.SetMoveSpeed(0);
        monster.SetPosition(x, 0, 0);
        monster.SetDefenseType(1);
        monster.SetEnergy(10);
        return monster;
    }

    void OnNotify(int key) override {
        mDeaths += key == ConstCtrl::AttackerDead;
        // A test sets this to n to clear the battle within the nth event. Starting from 0 it just
        // goes negative, so the other tests aren't affected.
        if (--mClearAfter == 0) Battle().Clear();
    }

    void AddEntity(AttributeEntity& entity) override {
        HeadlessViews::AddEntity(entity);
        if (!entity.Is(EntityKind::Bullet)) return;
        ++mBullets;
        // Taken on arrival, before the bullet has moved, so this is its true starting point.
        mMuzzle = entity.PosCurrent();
        mAim = entity.PosDst();
    }

    void ShowSkillSum(AttributeEntity&, int, bool) override { ++mSums; }

    Vec3 mMuzzle, mAim; // of the last bullet when it began
    int mDeaths = 0, mBullets = 0, mSums = 0;
    int mClearAfter = 0; // events; the scripts end the battle then
};

TEST_F(ShootingTest, AShotBeginsWhereItsTowerStoodWhenThatHasGone) {
    PutTower(3, 100).SetPosition(3, 0, 0);
    PutMonster(5, 1000);
    Tick(20);
    SpecialEntities::RemoveTowerByIndex(0);
    // The delay of 0.5 seconds is 15 ticks at 30 a second, and the cast is still waiting when the
    // tower goes.
    EXPECT_EQ(mBullets, 0);
    Tick(20);
    EXPECT_EQ(mBullets, 1);
    EXPECT_EQ(mMuzzle, Vec3(3, 0, 0));
}

TEST_F(ShootingTest, AShotIsAimedAtAMonsterWhoseModelIsStillToCome) {
    PutTower(1, 100);
    AttributeEnemy& monster = PutMonster(5, 1000);
    Tick(2);
    monster.IsFinishRender = false;
    Tick(20);
    EXPECT_EQ(mBullets, 1);
    // The aim has to be the monster's place even though its model isn't ready.
    EXPECT_EQ(mAim, Vec3(5, 0, 0));
}

TEST_F(ShootingTest, TwoTowersAgainstFiveMonsters) {
    AttributeTower &gun = PutTower(1, 100), &mortar = PutTower(2, 50);
    AttributeEnemy& shielded = PutMonster(2, 1000);
    shielded.SetPhysicalDefense(20);
    AttributeEnemy &near = PutMonster(5, 1000), &far = PutMonster(6, 1000), &weak = PutMonster(7.5f, 100);
    AttributeEnemy& away = PutMonster(30, 1000);
    const auto hp = [&] {
        return std::vector<std::int64_t>{shielded.Hp(), near.Hp(), far.Hp(), weak.Hp(), away.Hp()};
    };
    const auto damage = [](const AttributeTower& tower) {
        return State().DamageRecord.GetDamageByUniqueId(tower.UniqueId);
    };

    // The gun takes the nearest, whose armour keeps a fifth. That one is too near for the mortar.
    Tick(30);
    // The mortar aims at the monster at 5, and its two bombs reach 2 units: the one at 6 is hit as
    // well, for 2 * 50 each, while those at 2 and 7.5 are out of range.
    EXPECT_THAT(hp(), ElementsAre(920, 900, 900, 100, 1000));
    Tick(30);
    EXPECT_THAT(hp(), ElementsAre(840, 800, 800, 100, 1000));

    // The player marks the third one: both aim at it, and the bombs reach the weak one, too.
    State().Datas.SetFireId(far.ID());
    Tick(30);
    // The bombs now fall at 6, which is 1.5 from the weak one. The marked monster loses 100 to the
    // gun and 100 to the bombs.
    EXPECT_THAT(hp(), ElementsAre(840, 700, 600, 0, 1000));
    EXPECT_EQ(damage(gun), 80 + 80 + 100);
    // Two bombs in each of three volleys, which reached 2, 2 and 3 monsters.
    EXPECT_EQ(damage(mortar), 2 * (2 + 2 + 3) * 50);
    EXPECT_EQ(mDeaths, 1);
    // The monster's 10 energy goes to the tower that killed it, and the gun gets no share.
    EXPECT_EQ(gun.CurEnergy(), 0);
    EXPECT_EQ(mortar.CurEnergy(), 10);

    // The body stays for 1.67 seconds, and a pause doesn't keep it longer.
    Battle().PauseBattle();
    // The entity is about to be removed, so it's looked up by id and its reference isn't used
    // again.
    const int id = weak.ID();
    // 1.67 seconds are about 50 ticks, so the body is still there after 40 and gone after 60.
    Tick(40);
    EXPECT_TRUE(State().Datas.GetEntity(id));
    Tick(20);
    EXPECT_FALSE(State().Datas.GetEntity(id));
    EXPECT_EQ(mDeaths, 1);
}

// The bullet has long gone when the last ones are hit.
TEST_F(ShootingTest, ASlowExplosionHitsAllAlike) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":2,"skillType":1,"damageType":1,"buttleId":4,"target":1,
        "attackRange":10,"limitOfReleaseTimes":1,"returnDistance":1,"returnProbability":100}})");
    UseRows<Config::ConfigCfgBullet>(R"({4:{"moveSpeed":3000,"firstHurtRate":0.5,"isAOE":1,"targetType":1,
        "explodeTarget":2,"aoeRangeType":1,"aoeRangeWidth":5,"ejectionTime":1}})");
    PutTower(1, 100);
    std::vector<AttributeEnemy*> monsters;
    for (const float x : {6, 7, 8})
        monsters.push_back(&PutMonster(x, 1000));
    // The skill may be released once, so the losses come from a single explosion: half of 100 for
    // each monster, whatever its distance.
    Tick(100);
    EXPECT_EQ(State().Datas.Effects.Count(), 1) << "the wall alone";
    for (std::size_t i = 0; i < monsters.size(); ++i) {
        EXPECT_EQ(monsters[i]->Hp(), 950);
        EXPECT_EQ(monsters[i]->PosCurrent().x, 5 + static_cast<float>(i)) << "thrown back by 1";
    }
}

TEST_F(ShootingTest, ABulletForTheDeadNeverAppears) {
    const AttributeTower& tower = PutTower(3, 100);
    AttributeEnemy& monster = PutMonster(5, 1000);
    // Enough for the first bullet to wait out its 15 ticks and appear, but too few for the second.
    Tick(40);
    EXPECT_EQ(mBullets, 1);
    Tick(15);
    monster.AddHp(-1000, nullptr, false); // the second one is on its way by now
    Tick(60);
    EXPECT_EQ(mBullets, 1);
    // Bullets that ended or never appeared must not pile up in the skill's list.
    EXPECT_LE(tower.Skills->FirstNormalSkill()->BullectList.size(), 1u);
}

TEST_F(ShootingTest, TheLastBulletOfAnActiveSkillShowsItsDamage) {
    // Skill 5 names a bullet without a row, so the tower's own casts add no bullets or damage to
    // what is counted below.
    AttributeTower& tower = PutTower(5, 100);
    BattleSkills::AddActiveSkillByTower(tower, 4, 0, 0, 0, 1, 1);
    tower.SetCurEnergy(10);
    AttributeEnemy& monster = PutMonster(5, 1000);
    Tick(5);
    EXPECT_EQ(mBullets, 0) << "a bullet without a row would never end";
    ASSERT_TRUE(tower.CurActiveSkill());
    // The test plays the part of the player: it chooses the target and starts the cast itself.
    tower.CurActiveSkill()->SetAttackTarget(monster);
    SkillCasts::OnCastActiveSkill(tower, {});
    EXPECT_EQ(mSums, 0);
    // 60 ticks are 2 seconds, less than the 3 of implementTime, so the sum must come from the last
    // bullet and not from the end of the cast.
    Tick(60);
    EXPECT_EQ(monster.Hp(), 900);
    EXPECT_EQ(mSums, 1) << "while the cast still lasts";
}

TEST_F(ShootingTest, TwoSkillsInTurnBothFindTheirTargets) {
    // Every second cast sets off skill 2 with three times the attack. The first cast's 100 and
    // those 300 already make up the first monster's 400.
    UseRows<Config::ConfigCfgSkill>(R"({
        1:{"type":2,"skillType":1,"damageType":1,"buttleId":1,"target":1,"attackRange":10,"waitTime":0.5,
           "implementTime":0.5,"atkCountType":10,"atkCountTrigger":2,"atkCountSkill":2},
        2:{"type":2,"damageType":1,"buttleId":1,"target":1,"attackRange":10,"skillDamage":[3]}})");
    PutTower(1, 100);
    AttributeEnemy& first = PutMonster(5, 400); // dies of the second cast
    AttributeEnemy& second = PutMonster(6, 10000);
    Tick(200);
    EXPECT_TRUE(first.IsDead());
    // 200 ticks hold more than six casts. Two go to the first monster, which leaves at least four
    // for this one.
    EXPECT_LE(second.Hp(), 10000 - 4 * 100);
}

TEST_F(ShootingTest, EveryBulletComesToAnEnd) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":22,"buttleId":1,"attackRange":10},
        2:{"type":36,"buttleId":2,"target":1,"attackRange":10},
        3:{"type":37,"buttleId":2,"count":2,"attackRange":10},
        4:{"type":2,"buttleId":3,"target":1,"attackRange":10}})");
    UseRows<Config::ConfigCfgBullet>(R"({
        1:{"moveSpeed":30,"explodeTarget":2,"aoeRangeType":5,"aoeRangeWidth":2},
        2:{"moveSpeed":1,"explodeTarget":2,"boomerangDistance":5,"spinningBallAngle":5},
        3:{"moveSpeed":100,"isAOE":3,"explodeTarget":2,"aoeRangeType":1,"aoeRangeWidth":2}})");
    // The rows above have no skill 9, so bullets come just from the casts made by hand.
    AttributeTower& tower = PutTower(9, 100);
    PutMonster(5, 1000).SetPosition(5, 0, 1);
    Tick();
    // The baseline: effects that were there before the casts are left out of the counts.
    const int others = State().Datas.Effects.Count();
    const auto cast = [&](int id, const Vec3& aim) {
        const auto skill = SkillMgr::Instance().GetSkill(id);
        // The skills come fresh from the manager, so each needs its aim set before it is cast.
        skill->ActivePos = aim;
        SkillCasts::CastSkill(tower, *skill);
        Tick(2);
        return State().Datas.Effects.Count() - others;
    };
    // Start and goal are the same place, which gives the bullet no direction to fly in, and it
    // still has to end.
    cast(1, tower.PosCurrent());
    Tick(5);
    EXPECT_EQ(State().Datas.Effects.Count(), others) << "aimed at its own place";
    // These checks make sure that bullets really began; without them the last comparison could
    // pass with nothing in flight.
    EXPECT_GT(cast(2, {9, 0, 0}), 0);
    EXPECT_GT(cast(3, {}), 0);
    EXPECT_GT(cast(4, {}), 0);
    tower.SetPosition(0, 0, -3); // they don't meet it any more
    Tick(600);
    EXPECT_EQ(State().Datas.Effects.Count(), others);
}

TEST_F(ShootingTest, TheScriptsMayClearTheBattleAtAnyEvent) {
    // Each round clears one event later than the last. The loop ends when the fight runs out of
    // events first and the counter stays above 0.
    for (int event = 1; mClearAfter <= 0; ++event) {
        Battle().Clear();
        Build(10);
        Battle().StartBattle();
        PutTower(1, 100);
        PutTower(2, 50);
        PutMonster(5, 150);
        PutMonster(6, 150);
        AddMonster();
        // Set after the setup, so that events raised while building the battle don't count.
        mClearAfter = event;
        Tick(100);
        // Either the clear happened and nothing is left, or it didn't and the battle still stands;
        // entities created after the clear would show up here.
        EXPECT_EQ(BattleFactory::Count() == 0, mClearAfter <= 0) << event;
        EXPECT_EQ(State().Now() == 0, mClearAfter <= 0) << event;
    }
}

} // namespace
} // namespace Orvan
