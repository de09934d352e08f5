// What skills do at the borders of a hero's life, and rows that would never end.

#include "FightFixture.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/entities/PVPComBulletCollection.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "data/ConfigSkillRender.h"

namespace Orvan {
namespace {

using enum eBattleSide;

class HeroLifeTest : public FightFixture {
protected:
    // One shot, which the hero can't survive.
    void ShootAt(int id) {
        // With 1 HP left, any hit that does damage is enough, and ignoreDodge keeps luck out of
        // it.
        Entity(id).SetHp(1);
        // This table has no other rows than 1, 2 and 9, so skills from further rows must be added
        // before the shot.
        UseSkills(R"(,9:{"type":100,"buttleId":1,"skillTriggerType":1003,"ignoreDodge":1})");
        PVPSkillBase& skill = AddSkill(id == defender ? attacker : defender, 9);
        skill.TargetList.assign(1, id);
        PVPSkillMgr::CastSkill(*skill.SourceEntity, &skill, pvp.DatasInstance, false);
    }

    // Stops in the frame of the death, so callers can count frames from there. A failed assertion
    // only leaves this helper, not the test that calls it.
    void Shoot(int id) {
        ShootAt(id);
        for (int i = 0; i < 30 && !Entity(id).IsDead(); ++i)
            Tick();
        ASSERT_TRUE(Entity(id).IsDead());
    }

    // Casts whose shots come one after the other, or after a second.
    static inline const std::string kVolley =
        R"("skillTriggerType":1003,"damageType":1,"buttleId":1,"attackInterval":0.2,"count":9,)";
    // Each entry is appended to kVolley, which ends with a comma for that reason. Nine shots 0.2
    // seconds apart take 8 times 6, or 48 frames, so a test can step in while shots are still due.
    // The entry with atkCountSkill closes row 3 itself and leaves row 4 open for the brace that
    // the caller adds. Entries with renderId need the item that SetUp makes.
    static inline const std::string kVolleys[] = {
        R"("type":107)",
        R"("type":113)",
        R"("type":109,"target":1)",
        R"("type":100,"atkCountType":108,"atkCountTrigger":1,"bulletList":[1,1,1,1,1,1,1,1,1])",
        R"("type":100,"atkCountType":7,"atkCountTrigger":1,"atkCountSkill":4},
           4:{"type":100,"atkCountType":108,"target":3,"buttleId":1,"damageType":1,"attackInterval":0.2,
           "bulletList":[1,1,1,1,1,1,1,1,1])",
        R"("type":111,"target":3,"renderId":9)",
        R"("type":100,"atkCountType":124,"atkCountTrigger":1,"cdPoint":[1,1],"renderId":9)"};

    void SetUp() override {
        FightFixture::SetUp();
        const auto look = std::make_shared<ConfigSkillRenderItem>();
        look->Id = 9;
        look->Points.emplace_back();
        // Set before the next line, which takes the later bullet from the main one.
        look->MainBullet.MoveSpeed = 60;
        // The second attack comes a second, or 30 frames, after the first, which is late enough
        // for a test to kill the hero in between.
        look->LaterAttackConfigs = {{.delayTime = 1, .Bullet = look->MainBullet}};
        // The new table has to be in place first, as the item is added to whatever ConfigPVP
        // returns.
        ConfigSkillRender::InitPVP(New<ConfigSkillRender>());
        ConfigSkillRender::ConfigPVP()->AddItem(look);
    }

    void TearDown() override {
        // The table is reached through static methods and would outlive the test, so an empty one
        // takes its place and item 9 can't leak into other tests.
        ConfigSkillRender::InitPVP(New<ConfigSkillRender>());
        FightFixture::TearDown();
    }

    void StartVolleyDuel() {
        StartDuel();
        AddHero(3, Defense); // out of the way: the more there are, the longer kind 111 shoots
        RunTo(pvp.Now() + 2);
    }

    int Others() const { return pvp.DatasInstance.mOthers.Count(); }
};

// Gives its hero a buff in the middle of the hero's step.
class Giver : public ComUpdateBase {
    ORVAN_LOCAL_TYPE(Giver, ComUpdateBase, "Test.Giver")

public:
    bool isDue = false;
    void Update(AttributeBase& hero, int, IBattleData& datas) override {
        // The exchange clears the flag, so each time it is set the hero gets one buff.
        if (std::exchange(isDue, false)) BuffMgr::AddBuff(8, hero, hero, nullptr, datas);
    }
};

// Somebody who watches asks in each frame.
TEST_F(HeroLifeTest, AskingForChangesChangesNothing) {
    UseRows<Config::ConfigCfgBuff>(
        R"({8:{"type":27,"mathType":2,"value":1,"duration":9,"overlayType":1,"targetType":-1}})");
    std::vector<float> waits;
    // The same fight runs twice, and only the second one asks. Both must give the same waits.
    for (const bool isAsking : {false, true}) {
        pvp.Clear();
        StartDuel();
        PVPEntity& hero = Entity(attacker);
        const PVPSkillBase& skill = AddSkill(attacker, 1);
        Giver& giver = *hero.AddComp<Giver>();
        if (isAsking) hero.IsModifyHp();
        Tick();
        giver.isDue = true;
        for (int i = 0; i < 2; ++i) {
            Tick();
            waits.push_back(skill.WaitFrame);
        }
    }
    // The wait of 100 seconds is 3000 frames. The buff arrives in the middle of the first step,
    // too late for it, and from the next step on its value of 1 halves the wait to 1500.
    EXPECT_EQ(waits, (std::vector<float>{3000, 1500, 3000, 1500}));
}

// Nor do those who live again.
TEST_F(HeroLifeTest, DeadHeroesFinishNoVolley) {
    for (const bool isRevived : {false, true}) {
        for (const std::string& kind : kVolleys) {
            pvp.Clear();
            StartVolleyDuel();
            // Taken anew for each fight, because Clear has ended the one before.
            PVPEntity& target = Entity(defender);
            CastNew(kVolley + kind);
            // Ten frames in, a volley with 6 frames between its shots has begun but is far from
            // done.
            RunTo(pvp.Now() + 10);
            Kill(attacker);
            RunTo(pvp.Now() + 2);
            // The hero is back two frames after its death, while shots of the old volley would
            // still be due.
            if (isRevived) Entity(attacker).SetReBornWithHp(1000, nullptr);
            RunTo(pvp.Now() + 10); // what was on its way arrives
            const auto hp = target.Hp();
            // 60 frames cover the rest of the 48 that a volley takes, so a shot that was still
            // fired would show as lost HP.
            RunTo(pvp.Now() + 60);
            EXPECT_EQ(target.Hp(), hp) << kind << isRevived;
        }
    }
}

// The last skill of a hero may take longer than the hero lies there.
TEST_F(HeroLifeTest, WhoHasLeftTheFieldShootsNoMore) {
    StartDuel();
    // A second attacker keeps the battle going after the first one has died; with nobody left on
    // that side it would end, and the test would prove nothing.
    AddHero(3, Attack);
    // A die skill with six shots a second apart needs 150 frames from the first to the last,
    // longer than its owner stays on the field.
    UseSkills(R"(,4:{"type":100,"skillTriggerType":2,"target":1,"buttleId":1,"damageType":1,
        "atkCountType":108,"atkCountTrigger":1,"attackInterval":1,"bulletList":[1,1,1,1,1,1]})");
    AddSkill(attacker, 4);
    Kill(attacker);
    const int fallen = pvp.Now();
    // By now some shots have hit, which shows that the skill did start. From here to frame 200 no
    // more may follow, though the row still has some left.
    RunTo(fallen + 80);
    const auto hp = Entity(defender).Hp();
    EXPECT_LT(hp, 1000);
    RunTo(fallen + 200);
    EXPECT_EQ(Entity(defender).Hp(), hp);
}

// Elves and artifacts have no HP to lose to those who strike back.
TEST_F(HeroLifeTest, CastersFinishEveryVolley) {
    for (const std::string& kind : kVolleys) {
        pvp.Clear();
        StartVolleyDuel();
        PVPEntity& target = Entity(defender);
        // Half of the damage goes back to the one who deals it. For a caster without HP this must
        // not count as a death that breaks off the volley.
        target.SetBuffData(eAttribute::Rebound, 0.5f);
        UseSkills(",3:{" + kVolley + kind + "}");
        PVPSkillSetup::AddElfSkill(0, 3);
        PVPEntity& elf = *pvp.DatasInstance.GetElf(Attack);
        // A low attack keeps the target alive through all shots, so that its HP can still fall at
        // the second look.
        elf.SetPhysicalAttack(10);
        PVPSkillBase& skill = *elf.SkillData()->GetSkillById(3);
        skill.TargetList.assign(1, defender);
        PVPSkillMgr::CastSkill(elf, &skill, pvp.DatasInstance, false);
        // The first look finds hits already made, the second finds more. Together they show that
        // the volley went on and wasn't a single shot.
        RunTo(pvp.Now() + 20);
        const auto hp = target.Hp();
        EXPECT_LT(hp, 1000) << kind;
        RunTo(pvp.Now() + 60);
        EXPECT_LT(target.Hp(), hp) << kind;
    }
}

// Also for a normal attack, which is as fast as its owner.
TEST_F(HeroLifeTest, CastersWaitAsLongAsTheirSkillsSay) {
    StartDuel();
    UseSkills(R"(,3:{"type":100,"buttleId":1,"target":1,"implementTime":0.5,"waitTime":1})");
    PVPSkillSetup::AddElfSkill(0, 3);
    PVPSkillSetup::AddGodSkill(3);
    for (PVPEntity* caster : {static_cast<PVPEntity*>(pvp.DatasInstance.GetElf(Attack)),
                              static_cast<PVPEntity*>(pvp.DatasInstance.God)}) {
        PVPSkillBase& skill = *caster->SkillData()->GetSkillById(3);
        PVPSkillMgr::CastSkill(*caster, &skill, pvp.DatasInstance, false);
        // The implement time and the wait add up: 0.5 and 1 second are 15 and 30 frames.
        EXPECT_EQ(skill.GetRemainCDFrame(*caster), 45);
    }
}

// However the hero dies.
TEST_F(HeroLifeTest, DieSkillsRunOnceADeath) {
    UseSkills(R"(,5:{"type":104,"skillTriggerType":2,"buttleId":1,"consumehp":50,"target":1})");
    for (const bool isShot : {false, true}) {
        pvp.Clear();
        StartDuel();
        UseSkills(R"(,5:{"type":104,"skillTriggerType":2,"buttleId":1,"consumehp":50,"target":1})");
        // The skill is added before the hero dies, since the table that ShootAt sets up has no row
        // 5.
        const PVPSkillBase& skill = AddSkill(attacker, 5);
        isShot ? Shoot(attacker) : Kill(attacker);
        RunTo(pvp.Now() + 30);
        // 30 frames after the death there is still one cast, so neither way of dying sets the
        // skill off twice.
        EXPECT_EQ(skill.CastCount, 1) << isShot;
        EXPECT_EQ(Entity(attacker).PhysicalAttack(), 500);
        PVPRoster::RebornDeadRole(&Entity(attacker), 1, nullptr); // it lies there still
        Entity(attacker).SetReBornWithHp(1000, nullptr);
        // The die skill has raised the attack from 100 to 500, and coming back must undo this, or
        // the hero would fight on with five times its strength.
        EXPECT_EQ(Entity(attacker).PhysicalAttack(), 100);
        Kill(attacker);
        RunTo(pvp.Now() + 30);
        // The count goes on over both lives: one cast for each death.
        EXPECT_EQ(skill.CastCount, 2) << isShot;
    }
}

// Whoever is brought back at once, by its own die skill, hasn't been dead: buffs and clones stay.
TEST_F(HeroLifeTest, NothingIsLostByAShortDeath) {
    for (const bool isShot : {false, true}) {
        pvp.Clear();
        StartDuel();
        PVPEntity& hero = Entity(attacker);
        // The skill makes two clones, so the side has three generals with the hero itself.
        CastNew(R"("type":115,"skillTriggerType":1003,"count":2,"cdPoint":[50,20,99,0,0])");
        RunTo(pvp.Now() + 2);
        BuffMgr::AddBuff(7, hero, hero, nullptr, pvp.DatasInstance);
        UseSkills(R"(,4:{"type":108,"skillTriggerType":2,"target":4})");
        AddSkill(attacker, 4);
        // ShootAt and not Shoot, which waits for a dead hero and fails without one; this hero is
        // brought back at once.
        isShot ? ShootAt(attacker) : Kill(attacker);
        RunTo(pvp.Now() + 20);
        EXPECT_EQ(hero.Hp(), 300) << isShot;
        EXPECT_EQ(pvp.DatasInstance.AttackGenerals.size(), 3u) << isShot;
        EXPECT_TRUE(HasBuff(hero, 7)) << isShot;
        EXPECT_NE(hero.AnimationState(), eAnimationState::Dead) << isShot;
    }
}

TEST_F(HeroLifeTest, ClonesGoWithTheirHero) {
    StartDuel();
    CastNew(R"("type":115,"skillTriggerType":1003,"count":2,"cdPoint":[50,20,99,0,0])");
    RunTo(pvp.Now() + 2);
    ASSERT_EQ(pvp.DatasInstance.AttackGenerals.size(), 3u);
    UseSkills(R"(,5:{"type":104,"skillTriggerType":2,"buttleId":1,"implementTime":0.5})");
    AddSkill(attacker, 5);
    Entity(attacker).CheckAndAddComp<PVPComDeadRevive>(); // used up
    Shoot(attacker);
    // The die skill takes 0.5 seconds, or 15 frames. At 14 the clones are gone and only the hero
    // is still listed, because its skill runs; four frames later it has left as well.
    RunTo(pvp.Now() + 14);
    EXPECT_EQ(pvp.DatasInstance.AttackGenerals.size(), 1u);
    RunTo(pvp.Now() + 4); // the skill is over
    EXPECT_TRUE(pvp.DatasInstance.AttackGenerals.empty());
}

TEST_F(HeroLifeTest, HeroesThatHaveLeftAreBroughtBack) {
    StartDuel();
    const int dead = AddHero(2, Attack);
    RunTo(pvp.Now() + 45);
    Kill(dead);
    // After 95 frames the body has been taken off the field and GetRole no longer finds it. The
    // skill has to work from the id alone.
    RunTo(pvp.Now() + 95);
    ASSERT_FALSE(pvp.DatasInstance.GetRole(dead));
    UseSkills(R"(,5:{"type":105,"skillTriggerType":1003,"consumehp":70})");
    PVPSkillBase& skill = AddSkill(attacker, 5);
    skill.TargetList.assign(1, dead);
    PVPSkillMgr::CastSkill(Entity(attacker), &skill, pvp.DatasInstance, false);
    RunTo(pvp.Now() + 2);
    ASSERT_TRUE(pvp.DatasInstance.GetRole(dead));
    EXPECT_EQ(Entity(dead).Hp(), 70);
    // A hero that is back must not stay listed among the dead as well.
    EXPECT_TRUE(pvp.DatasInstance.DeadRoleList.empty());
}

TEST_F(HeroLifeTest, EveryThirdAttackIsCritical) {
    StartDuel(1000);
    PVPSkillBase& skill = CastNew(
        R"("type":100,"skillTriggerType":1003,"buttleId":1,"atkCountType":118,"atkCountTrigger":3,"crit_rate":2)");
    std::vector<int> lost;
    for (int i = 0; i < 6; ++i) {
        // CastNew has already made the first cast, so the loop casts from its second round on.
        if (i > 0) PVPSkillMgr::CastSkill(Entity(attacker), &skill, pvp.DatasInstance, false);
        // Full HP before each hit keeps the defender alive and makes each loss readable by itself.
        Entity(defender).SetHp(1000);
        RunTo(pvp.Now() + 12);
        lost.push_back(static_cast<int>(1000 - Entity(defender).Hp()));
    }
    // With a trigger of 3, the third and sixth hits are critical, and crit_rate 2 turns 100 into
    // 200.
    EXPECT_EQ(lost, (std::vector{100, 100, 200, 100, 100, 200}));
}

TEST_F(HeroLifeTest, SubSkillsHitAsTheirHeroDoes) {
    UseSkills(R"(,4:{"type":100,"buttleId":1,"target":1})");
    StartDuel();
    UseRows<Config::ConfigCfgSkill>(R"({4:{"type":100,"buttleId":1,"target":1},
        3:{"type":100,"skillTriggerType":1003,"attackRange":100,"buttleId":1,"atkCountType":7,
           "atkCountTrigger":1,"atkCountSkill":4}})");
    PVPSkillMgr::CastSkill(Entity(attacker), &AddSkill(attacker, 3), pvp.DatasInstance, true);
    RunTo(pvp.Now() + 12);
    // The cast costs 100 HP in total, the plain attack of the hero, although skill 4 is cast by
    // way of skill 3.
    EXPECT_EQ(Entity(defender).Hp(), 900);
}

// 135 casts its other skill after this one, when there is time; never in the place of the next.
TEST_F(HeroLifeTest, OtherSkillFollowsOnlyItsOwnCast) {
    StartDuel();
    // Skill 4 has a factor of 5 and would take 500 HP, so a loss of 100 tells that skill 3 alone
    // has hit.
    UseRows<Config::ConfigCfgSkill>(R"({4:{"type":100,"buttleId":1,"target":1,"skillDamage":[5]},
        3:{"type":100,"skillTriggerType":1003,"attackRange":100,"buttleId":1,"atkCountType":135,
           "atkCountTrigger":1,"atkCountSkill":4,"target":1}})");
    Entity(attacker).SetHp(100);
    PVPSkillBase& skill = AddSkill(attacker, 3);
    const auto lost = [&] {
        Entity(defender).SetHp(1000);
        PVPSkillMgr::CastSkill(Entity(attacker), &skill, pvp.DatasInstance, true);
        RunTo(pvp.Now() + 12);
        return 1000 - Entity(defender).Hp();
    };
    EXPECT_EQ(lost(), 100);
    // A skill 4 left waiting by the first cast would show here, as 500 instead of 100.
    EXPECT_EQ(lost(), 100);
    Entity(attacker).SkillData()->SetAllSkillEnd(pvp.DatasInstance); // as a knock does
    // Once all skills have been ended, nothing may follow: the defender stays at the 900 HP that
    // the last cast left it.
    RunTo(pvp.Now() + 12);
    EXPECT_EQ(Entity(defender).Hp(), 900);
    EXPECT_EQ(lost(), 100);
}

TEST_F(HeroLifeTest, CutOfTheFirstWaitMakesReady) {
    UseSkills(R"(,5:{"type":100,"skillTriggerType":7,"skillstartTime":5,"waitTime":9})");
    StartDuel();
    PVPEntity& hero = Entity(attacker);
    PVPSkillBase& skill = AddSkill(attacker, 5);
    // The first wait counts from the start of the fight: 5 seconds are 150 frames, and 41 of them
    // have passed in StartDuel.
    EXPECT_EQ(skill.GetRemainCDFrame(hero), 109);
    skill.DecreaseCD(1, hero);
    EXPECT_EQ(skill.GetRemainCDFrame(hero), 79);
    // 6 seconds are 180 frames, more than the 79 left. The wait stops at 0 and doesn't turn
    // negative.
    skill.DecreaseCD(6, hero);
    EXPECT_EQ(skill.GetRemainCDFrame(hero), 0);
}

TEST_F(HeroLifeTest, AllySharesDamageUntilTheLastBuffEnds) {
    UseRows<Config::ConfigCfgBuff>(R"({
        8:{"type":74,"mathType":2,"value":0.5,"duration":1,"overlayType":1,"targetType":-1},
        9:{"type":74,"mathType":2,"value":0.5,"duration":2,"overlayType":1,"targetType":-1}})");
    StartDuel();
    const int ally = AddHero(2, Defense, ePVPEntityType::Role, 100), other = AddHero(3, Defense);
    // Heroes added later need time for their entrance too, as the two in StartDuel do.
    RunTo(pvp.Now() + 41);
    BuffMgr::AddBuff(9, Entity(ally), Entity(ally), nullptr, pvp.DatasInstance);
    BuffMgr::AddBuff(8, Entity(other), Entity(other), nullptr, pvp.DatasInstance);
    // Buff 8 lasts 30 frames and buff 9 lasts 60. After 35 only the one of the ally is left, and
    // the end of the other must not stop the sharing.
    RunTo(pvp.Now() + 35);
    CastNew(R"("type":100,"skillTriggerType":1003,"buttleId":1)");
    RunTo(pvp.Now() + 12);
    // Half of the 100 damage goes to the ally.
    EXPECT_EQ(Entity(ally).Hp(), 50);
    // 35, 12 and 35 make 82 frames, so buff 9 is over as well and the ally loses nothing more.
    RunTo(pvp.Now() + 35);
    CastNew(R"("type":100,"skillTriggerType":1003,"buttleId":1)");
    RunTo(pvp.Now() + 12);
    EXPECT_EQ(Entity(ally).Hp(), 50);
}

TEST_F(HeroLifeTest, BulletsOfMissingBuffsAreGathered) {
    // None of these three numbers is a row of the buff table, which has only row 7, and the bullet
    // must be counted all the same.
    UseRows<Config::ConfigCfgBullet>(R"({1:{"spreadBuff":[5,4,99]}})");
    StartDuel();
    Entity(attacker).SkillData()->IsAddBulletWithBuff = true;
    auto& bullets = *Entity(attacker).CheckAndAddComp<PVPComBulletCollection>();
    bullets.AddBullet(0, 1, 9, Entity(attacker), pvp.DatasInstance, nullptr);
    EXPECT_EQ(bullets.GetBulletCount(), 1);
}

// Without any speed, bullets are where they go.
TEST_F(HeroLifeTest, BulletsWithoutSpeedEnd) {
    // These rows leave out moveSpeed. A flight time worked out from it would never end, and the
    // bullet would stay in the list.
    UseRows<Config::ConfigCfgBullet>(R"({1:{"firstHurtRate":1},6:{"firstHurtRate":1,"bulletType":6}})");
    for (const char* columns : {R"("type":114,"buttleId":1)", R"("type":106,"buttleId":1)",
                                R"("type":100,"buttleId":6)", R"("type":100,"buttleId":1)"}) {
        pvp.Clear();
        StartDuel();
        CastNew(std::string(R"("skillTriggerType":1003,)") + columns);
        RunTo(pvp.Now() + 60);
        EXPECT_EQ(Others(), 0) << columns;
    }
}

TEST_F(HeroLifeTest, AFieldTakesOnlySoManyBullets) {
    StartDuel();
    CastNew(R"("type":112,"skillTriggerType":1003,"bomb":[1,1,1,2000000000])");
    PVPSkillBase& skill = *Entity(attacker).SkillData()->GetFirstSkill(eSkillTriggerType::CDSkills);
    for (int i = 0; i < 40; ++i) {
        PVPSkillMgr::CastSkill(Entity(attacker), &skill, pvp.DatasInstance, false);
        Tick();
    }
    // However large the last number of the bomb column is and however often the skill is cast, the
    // list stops at exactly 5000.
    EXPECT_EQ(Others(), 5000);
}

} // namespace
} // namespace Orvan
