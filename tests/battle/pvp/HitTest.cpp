/*
 * Checks what a hit does to both heroes: damage and healing, shields, bouncing, sweeping and
 * sticky bullets, bombs, guards and coming back to life. HitTest runs one body over a table of
 * cases, each giving buff values, skill columns and the expected change of HP. The other tests
 * change bullet rows first and then cast with CastNew, because the cast works with the tables as
 * they are. Nearly all numbers come from an attack of 100 against 1000 HP, so a loss can be read
 * as a percentage of the attack.
 */
#include <gmock/gmock.h>

#include "FightFixture.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/buffs/BuffMgr.h"

namespace Orvan {
namespace {

using enum eBattleSide;
using testing::ElementsAre;

// Has no skillDamage, so a hit does the plain attack of 100. More columns are appended with a
// leading comma; where they are a literal too, one side must be made a std::string first.
constexpr const char* kAttack = R"("type":100,"skillTriggerType":1003,"attackRange":100,"buttleId":1)";

// The defence formula, fixed: another result on some machine would change fights.
TEST(PVPDamageTest, DefenceLowersDamage) {
    const auto damage = [](int defense, int atk, float penetration = 0, float unHurt = 0, bool isReal = false,
                           float ratio = 0) {
        return PVPDamageUtil::GetDamageByAtkAndDef(defense, atk, penetration, unHurt, isReal, ratio);
    };
    // Damage never falls below 1 here, be it for an attack of 0, a reduction of 20000 or a ratio
    // of 3.
    EXPECT_EQ(damage(0, 1), 1);
    EXPECT_EQ(damage(0, 0), 1);
    EXPECT_EQ(damage(1000, 10000), 6945);
    EXPECT_EQ(damage(1000000, 10000), 1999);
    // Penetration counts in ten-thousandths: 5000 adds half to the 6945 above.
    EXPECT_EQ(damage(1000, 10000, 5000, 0), 10417);
    EXPECT_EQ(damage(1000, 10000, 0, 20000), 1);
    // Real damage passes by both the defence and the reduction, so the full 10000 remain.
    EXPECT_EQ(damage(1000, 10000, 0, 20000, true), 10000);
    EXPECT_EQ(damage(0, 10000, 0, 0, false, 0.25f), 7500);
    EXPECT_EQ(damage(0, 10000, 0, 0, false, 3), 1);
}

// One hit of attack 100, as the two heroes' values and the skill's row change it.
struct HitCase {
    const char* name;
    std::string skill;                                     // more columns of its row
    std::vector<std::pair<int, float>> attacker, defender; // buff totals
    // A negative value in healed means that the attacker loses HP, as with Rebound.
    int lost, healed = 0; // HP of the defender and, from 500, of the attacker
};

class HitTest : public FightFixture, public testing::WithParamInterface<HitCase> {};

TEST_P(HitTest, ChangesHp) {
    StartDuel();
    for (const auto& [type, value] : GetParam().attacker)
        Entity(attacker).SetBuffData(type, value);
    for (const auto& [type, value] : GetParam().defender)
        Entity(defender).SetBuffData(type, value);
    // Starting at 500 leaves room both for healing and for damage that is thrown back.
    Entity(attacker).SetHp(500);
    CastNew(kAttack + GetParam().skill);
    RunTo(pvp.Now() + 12);
    EXPECT_EQ(1000 - Entity(defender).Hp(), GetParam().lost);
    EXPECT_EQ(Entity(attacker).Hp() - 500, GetParam().healed);
}

// The changes work on a hit of 100. Energy: 2 times 0.5 adds 100 percent, which makes 200.
// SuckBlood gives back 0.3 of the damage, 30, and Rebound throws 0.2 of it back, 20. HealByLostHp
// gives 10 percent of the 500 HP that the attacker lacks, 50. HealByDamage gives 20 percent of
// 100. NoHealByKill has the same healing columns, but its factor of 10 kills the defender, and
// then nothing is healed.
INSTANTIATE_TEST_SUITE_P(
    Hits, HitTest,
    testing::Values(
        HitCase{"Plain", "", {}, {}, 100}, HitCase{"Factor", R"(,"skillDamage":[2.5])", {}, {}, 250},
        HitCase{"Unselectable", "", {}, {{eAttribute::NotSelectable, 1}}, 0},
        HitCase{"Invincible", "", {}, {{eAttribute::Invincible, 1}}, 0},
        HitCase{"Vulnerable", "", {}, {{eAttribute::Vulnerability, 1.5f}}, 150},
        HitCase{"Energy", R"(,"skillEnergyDamagePercent":0.5)", {{eAttribute::SkillEnergy, 2}}, {}, 200},
        HitCase{"SuckBlood", "", {{eAttribute::SuckBloodRate, 0.3f}}, {}, 100, 30},
        HitCase{"Rebound", "", {}, {{eAttribute::Rebound, 0.2f}}, 100, -20},
        HitCase{"HealByAttack", "", {}, {{eAttribute::HealByBeAttacked, 40}}, 60},
        HitCase{"ByCurHp", R"(,"atkCountType":106,"atkCountTrigger":2000)", {}, {}, 200},
        HitCase{"HealByAtk", R"(,"atkCountType":100,"atkCountTrigger":1,"consumehp":50)", {}, {}, 100, 50},
        HitCase{"HealByLostHp", R"(,"atkCountType":102,"atkCountTrigger":1,"consumehp":10)", {}, {}, 100, 50},
        HitCase{"HealByDamage", R"(,"atkCountType":125,"atkCountTrigger":1,"consumehp":20)", {}, {}, 100, 20},
        HitCase{"NoHealByKill",
                R"(,"skillDamage":[10],"atkCountType":125,"atkCountTrigger":1,"consumehp":20)",
                {},
                {},
                1000},
        HitCase{"ForcedCrit", R"(,"atkCountType":118,"atkCountTrigger":1,"crit_rate":2)", {}, {}, 200},
        HitCase{"LowTarget",
                R"(,"atkCountType":131,"atkCountTrigger":1,"consumehp":100,"atkCountSkill":2)",
                {},
                {},
                300},
        HitCase{"SameTarget", R"(,"atkCountType":107)", {}, {}, 104},
        HitCase{"Mark", R"(,"atkCountType":117,"atkCountTrigger":1,"consumehp":50)", {}, {}, 100},
        HitCase{"HpFormula", R"(,"formulatype":101)", {}, {}, 82}),
    [](const auto& info) { return std::string(info.param.name); });

TEST_F(HitTest, ShieldsTakeTheHitFirst) {
    StartDuel();
    PVPEntity& target = Entity(defender);
    target.SetPhysicalDefense(100000); // means nothing behind a shield
    target.SetBasicData(eAttribute::DamageShield, 70);
    CastNew(kAttack);
    RunTo(pvp.Now() + 12);
    // The shield takes 70 of the 100 and the other 30 go to the HP, not lowered by the defence.
    EXPECT_EQ(target.Hp(), 970);
    EXPECT_EQ(target.DamageShield(), 0);
    // The total counts the whole hit, with the part that the shield took.
    EXPECT_EQ(PVPDamageUtil::Instance().mDefensesSumGotDamageDic.GetOr(target.ConfigId, 0), 100);

    target.SetPhysicalDefense(0);
    // The limit is a share of the HP: 0.05 of 1000.
    target.SetOverloadShield(0.05f); // hits above 50 don't count
    CastNew(kAttack);
    RunTo(pvp.Now() + 12);
    EXPECT_EQ(target.Hp(), 970);
    EXPECT_EQ(target.OverloadShieldCount(), 1);
}

// A bouncing bullet visits each enemy once that can be hurt, and is gone then.
TEST_F(HitTest, BulletBouncesFromEnemyToEnemy) {
    StartDuel();
    const int third = AddHero(3, Defense), fallen = AddHero(4, Defense), waiting = AddHero(5, Defense),
              second = AddHero(2, Defense);
    RunTo(pvp.Now() + 2);
    Kill(fallen);
    Entity(waiting).IsRun = false;
    // StartDuel sets this value for its own two heroes only.
    for (const int id : {second, third})
        Entity(id).SetBaseData(1, eAttribute::DodgeK2);
    Entity(third).SetBuffData(eAttribute::NotSelectable, 1);
    // The bullet may bounce five times, more often than there are enemies left to hit.
    UseRows<Config::ConfigCfgBullet>(
        R"({1:{"moveSpeed":60,"firstHurtRate":0.5,"bulletType":7,"ejectionTarget":5}})");
    CastNew(std::string(kAttack) + R"(,"atkCountType":109,"atkCountTrigger":1)");
    RunTo(pvp.Now() + 90);
    EXPECT_EQ(Entity(defender).Hp(), 950);
    EXPECT_EQ(Entity(second).Hp(), 50);
    // Both still have their 100 HP: one can't be selected, the other isn't running yet. The two
    // that were hit lost 50 each, half of the attack.
    EXPECT_EQ(Entity(third).Hp() + Entity(waiting).Hp(), 200);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 0);
}

// A sweep hits on its way out and back, however long somebody's active skill holds it.
TEST_F(HitTest, SweepHitsOnceEachWay) {
    StartDuel();
    UseRows<Config::ConfigCfgBullet>(
        R"({1:{"moveSpeed":60,"firstHurtRate":1,"bulletType":4,"explodeTarget":1}})");
    CastNew(kAttack);
    const auto way = [this] { // left before it turns
        const PVPEntity& sweep = *pvp.DatasInstance.mOthers.GetIndex(0);
        return sweep.GetComp<PVPComScrape>()->ForwardFrames - sweep.BulletData()->CurMoveFrames;
    };
    // The sweep is held twice, two frames before it turns and right at the turn, where a hold
    // could lose or repeat a hit.
    for (const int left : {2, 0}) {
        // The count is tested first, because way reads the bullet at index 0 and there is none
        // until it has been made.
        for (int i = 0; i < 30 && (pvp.DatasInstance.mOthers.Count() == 0 || way() > left); ++i)
            RunTo(pvp.Now() + 1);
        ASSERT_EQ(way(), left);
        const Vec3 place = pvp.DatasInstance.mOthers.GetIndex(0)->Position();
        FocusMgr::SetFocus(defender, 10);
        RunTo(pvp.Now() + 9);
        // Held for 10 frames, the sweep hasn't moved after 9.
        EXPECT_EQ(pvp.DatasInstance.mOthers.GetIndex(0)->Position(), place);
        RunTo(pvp.Now() + 1);
    }
    RunTo(pvp.Now() + 60);
    // One hit on the way out and one on the way back, 100 each.
    EXPECT_EQ(Entity(defender).Hp(), 800);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 0);
}

// A missile that somebody's active skill holds in the air hits when it arrives, not before.
TEST_F(HitTest, MissileWaitsInTheAir) {
    StartDuel();
    UseRows<Config::ConfigCfgBullet>(R"({1:{"moveSpeed":60,"firstHurtRate":1,"bulletType":3,"yOffSet":20}})");
    CastNew(kAttack);
    RunTo(pvp.Now() + 5);
    ASSERT_EQ(pvp.DatasInstance.mOthers.Count(), 1);
    FocusMgr::SetFocus(defender, 20);
    RunTo(pvp.Now() + 19);
    // The hold of 20 frames isn't over, so the missile must still be on its way.
    EXPECT_EQ(Entity(defender).Hp(), 1000);
    RunTo(pvp.Now() + 30);
    EXPECT_EQ(Entity(defender).Hp(), 900);
}

// A sticky bullet hurts every third step, keeps others off, also when its target is healed, and makes room
// when that dies.
TEST_F(HitTest, StickyBulletClingsToItsTarget) {
    UseRows<Config::ConfigCfgBullet>(
        R"({1:{"moveSpeed":60,"firstHurtRate":1,"spList":[1,2,0.0666667,50,1,100,3]},
            2:{"moveSpeed":60,"firstHurtRate":1,"isAOE":1,"explodeTarget":4}})");
    StartDuel();
    PVPEntity& target = Entity(defender);
    CastNew(kAttack);
    RunTo(pvp.Now() + 7);
    ASSERT_TRUE(target.HasStickyBullet());
    const auto hp = target.Hp();
    RunTo(pvp.Now() + 9);
    // An interval of 0.0666667 seconds is 2 frames, so it hurts in each third one: three times 50
    // in 9 frames.
    EXPECT_EQ(hp - target.Hp(), 150);
    CastNew(R"("type":105,"skillTriggerType":1003,"consumehp":70)");
    CastNew(kAttack);
    RunTo(pvp.Now() + 9);
    // Only the first bullet is left. The second found the target taken, and the healing in between
    // hasn't loosened the first.
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 1);
    Kill(defender);
    RunTo(pvp.Now() + 5);
    EXPECT_FALSE(target.HasStickyBullet());
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 0);
}

// Clones go when their time is up, without dying. What clings to them goes, too.
TEST_F(HitTest, NothingClingsToThoseWhoHaveLeft) {
    UseRows<Config::ConfigCfgBullet>(
        R"({1:{"moveSpeed":60,"firstHurtRate":1,"spList":[1,2,10,50,1,100,3]},
            2:{"moveSpeed":60,"firstHurtRate":1},5:{"moveSpeed":60,"firstHurtRate":3}})");
    StartDuel();
    // The bomb needs nine hits, so it is still waiting when its carrier goes.
    CastNew(std::string(kAttack) + R"(,"bomb":[5,0,9,1])");
    RunTo(pvp.Now() + 12);
    // The sticky bullet and the bomb.
    ASSERT_EQ(pvp.DatasInstance.mOthers.Count(), 2);
    Entity(defender).BaseData().SetDisappear(0);
    RunTo(pvp.Now() + 4);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 0);
}

// A bomb explodes when its carrier has been hit twice.
TEST_F(HitTest, BombCountsHits) {
    UseRows<Config::ConfigCfgBullet>(R"({1:{"moveSpeed":60,"firstHurtRate":1},
        5:{"firstHurtRate":3,"moveSpeed":60,"explodeTarget":1}})");
    StartDuel();
    CastNew(std::string(kAttack) + R"(,"bomb":[5,0,2,1])");
    const auto* bombs = Entity(defender).GetComp<ComHitBomb>();
    ASSERT_TRUE(bombs);
    // The bomb is there right after the cast, before the bullet has arrived.
    EXPECT_EQ(bombs->CountBombById(5), 1);
    RunTo(pvp.Now() + 12);
    EXPECT_EQ(Entity(defender).Hp(), 900);
    CastNew(kAttack);
    RunTo(pvp.Now() + 14);
    // The second hit takes 100 and sets off the bomb, which does three times the attack: 900 less
    // 100 less 300.
    EXPECT_EQ(Entity(defender).Hp(), 500);
    EXPECT_EQ(bombs->CountBombById(5), 0);
}

// The hit that brings it counts, whether or not there has been one before.
TEST_F(HitTest, EveryBombNeedsAsManyHits) {
    UseRows<Config::ConfigCfgBullet>(R"({1:{"moveSpeed":60,"firstHurtRate":1,"bomb":[5,0,2,1]},
        5:{"firstHurtRate":1,"moveSpeed":60,"explodeTarget":1}})");
    StartDuel();
    // Each hit brings a bomb, and that hit is the first of the two it needs. The losses therefore
    // alternate: 100, then 100 with 100 from the bomb, and so on.
    for (const int left : {900, 700, 600, 400}) {
        CastNew(kAttack);
        RunTo(pvp.Now() + 14);
        EXPECT_EQ(Entity(defender).Hp(), left);
    }
}

// Also in its first frame.
TEST_F(HitTest, BombExplodesWhereItsCarrierStands) {
    UseRows<Config::ConfigCfgTarget>(R"({1:{"conTypes":[100,107]}})");
    UseRows<Config::ConfigCfgBullet>(R"({1:{"moveSpeed":60},
        5:{"firstHurtRate":3,"moveSpeed":60,"explodeTarget":1,"aoeRangeType":1,"aoeRangeWidth":1}})");
    StartDuel();
    // A bomb that needs no hits goes off at once. Its range is only 1 wide and the defender stands
    // at 4, so it has to explode at its carrier and not at the origin. Bullet 1 has no hurt rate,
    // and the 300 HP lost are the bomb's.
    CastNew(std::string(kAttack) + R"(,"bomb":[5,0,0,1])");
    RunTo(pvp.Now() + 4);
    EXPECT_EQ(Entity(defender).Hp(), 700);
}

// A hero that draws attacks and damage to itself does so no longer than it lives.
TEST_F(HitTest, TheDeadGuardNobody) {
    StartDuel();
    PVPEntity& guard = Entity(AddHero(2, Defense, ePVPEntityType::Role, 100));
    RunTo(pvp.Now() + 2);
    UseRows<Config::ConfigCfgBuff>(R"({8:{"type":220,"value":1,"mathType":2,"duration":100},
        9:{"type":74,"value":0.5,"mathType":2,"duration":100,"overlayType":1}})");
    for (const int buff : {8, 9})
        BuffMgr::AddBuff(buff, guard, guard, nullptr, pvp.DatasInstance);
    const auto hit = [this] {
        // Only works out what is left for the defender; no hit is made.
        return PVPDamageUtil::GetDamageAfterShareDamage(Entity(attacker), Entity(defender), 100, nullptr);
    };
    const auto taunt = [this] {
        return PVPTargetMgr::Instance().GetTauntTarget(Entity(attacker), pvp.DatasInstance);
    };
    EXPECT_EQ(taunt(), &guard);
    EXPECT_EQ(hit(), 50);
    // A share of 1.4 would leave minus 40 of the 100 damage, and the result must stop at 0 so that
    // a hit can't heal.
    guard.SetBuffData(eAttribute::ShareDamageRate, 1.4f); // of two buffs
    EXPECT_EQ(hit(), 0);
    Kill(guard.ID());
    EXPECT_EQ(taunt(), nullptr);
    EXPECT_EQ(hit(), 100);
}

// A hero that can come back does so once, and fights on.
TEST_F(HitTest, HeroComesBackOnce) {
    StartDuel(100);
    UseSkills(R"(,4:{"type":108,"skillTriggerType":2,"target":4})");
    // Added before CastNew, whose table has no row 4.
    AddSkill(defender, 4);
    CastNew(kAttack);
    RunTo(pvp.Now() + 12);
    EXPECT_EQ(Entity(defender).Hp(), 300);
    EXPECT_FALSE(Entity(defender).IsDead());
    // Coming back left it with 300 HP, so one hit of 100 wouldn't kill it again.
    Entity(defender).SetHp(100);
    CastNew(kAttack);
    RunTo(pvp.Now() + 12);
    EXPECT_TRUE(Entity(defender).IsDead());
    EXPECT_EQ(Entity(defender).Hp(), 0);
}

} // namespace
} // namespace Orvan
