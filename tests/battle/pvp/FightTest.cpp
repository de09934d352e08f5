#include <gmock/gmock.h>

#include "PVPFixture.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/buffs/ComBuff.h"
#include "data/Tables.h"

namespace Orvan {
namespace {

using enum eBattleSide;
using testing::ElementsAre;

template <class Table> void UseRows(std::string_view json) {
    auto table = std::make_unique<Table>();
    table->LoadObjectByText(json);
    Config::ConfigMgr::Add(std::move(table));
}

// Skills: 1 a normal attack of 1.5, 2 a passive one that reacts on a dead enemy with buff 7.
class FightTest : public PVPFixture {
protected:
    void SetUp() override {
        PVPFixture::SetUp();
        UseRows<Config::ConfigCfgEffect>("{1:{}}");
        UseRows<Config::ConfigCfgRestraint>(R"({1:{"damageRate":[1,1,1,1]}})");
        UseRows<Config::ConfigCfgTarget>(R"({1:{"num":1,"conTypes":[100,103,102]},
            2:{"num":0,"conTypes":[101]},3:{"num":2,"conTypes":[100,111]},4:{"num":1,"conTypes":[109]}})");
        UseRows<Config::ConfigCfgBullet>(R"({1:{"moveSpeed":60,"firstHurtRate":1,"bulletType":1}})");
        UseRows<Config::ConfigCfgBuffRule>(R"({0:{"type":1}})");
        UseRows<Config::ConfigCfgBuff>(
            R"({7:{"type":500,"value":1,"mathType":2,"duration":100,"executeType":0}})");
        UseSkills("");
    }

    static void UseSkills(const std::string& more) {
        UseRows<Config::ConfigCfgSkill>(
            R"({1:{"type":100,"skillTriggerType":0,"attackRange":100,"buttleId":1,"skillDamage":[1.5],
                   "target":1,"implementTime":0.5,"waitTime":100},
                2:{"type":1007,"skillTriggerType":8,"target":4,"buffArr":[7]})" +
            more + "}");
    }

    // 8 apart, done with their entrance and facing each other.
    void StartDuel(int defenderHp = 1000) {
        attacker = pvp.AddGenerals(1, 0, 100, 0, 0, 0, 0, 0, 1000, 1000, 0, 1, 0, 1, 1);
        defender = pvp.AddGenerals(1, 1, 100, 0, 0, 0, 0, 0, defenderHp, 1000, 0, 1, 0, 1, 1);
        for (const int id : {attacker, defender}) {
            Entity(id).SetBaseData(1, eAttribute::DodgeK2);
            Entity(id).SetBaseData(1, eAttribute::CritK1);
            Entity(id).ConfigId = 1000 + id;
        }
        pvp.Start(false);
        pvp.SetRndSeed(5);
        RunTo(41);
        for (const int id : {attacker, defender}) {
            auto& hero = Cast<PVPEntityRole>(Entity(id));
            hero.SetSearchTargetRange(100);
            hero.SetInitPos({id == attacker ? -4.0f : 4.0f, 0, 0});
        }
    }

    PVPSkillBase& AddSkill(int id, int skill) { return *pvp.AddSkill(id, skill); }
    static bool HasBuff(PVPEntity& entity, int id) { return entity.GetBuff()->HasBuffByConfigID(id); }

    int attacker = 0, defender = 0;
};

// A hero casts at one frame, the bullet is made in the next and hits after its wait and its flight.
TEST_F(FightTest, NormalAttackHitsSevenFramesAfterTheCast) {
    StartDuel();
    PVPSkillBase& skill = AddSkill(attacker, 1);
    skill.ResetCD(Entity(attacker));
    const int start = pvp.Now(), general = PVPRndUtil::Index();
    RunTo(start + 1);
    EXPECT_EQ(skill.CastCount, 1);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 0);
    RunTo(start + 2);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 1);
    RunTo(start + 7);
    EXPECT_EQ(Entity(defender).Hp(), 1000);
    RunTo(start + 8);
    EXPECT_EQ(Entity(defender).Hp(), 850);
    RunTo(start + 10);
    EXPECT_EQ(pvp.DatasInstance.mOthers.Count(), 0);
    EXPECT_EQ(PVPRndUtil::Index(), general);
    EXPECT_EQ(PVPDamageUtil::Instance().GetAttackerTotalDamage(), 150);
    EXPECT_EQ(PVPDamageUtil::Instance().mDefensesSumGotDamageDic.GetOr(1000 + defender, 0), 150);
}

// The other side's passive skill reacts when its hero's triggers run next, not within the hit.
TEST_F(FightTest, KillRunsThePassiveSkillsOfTheOtherSide) {
    StartDuel(100);
    AddSkill(attacker, 2);
    AddSkill(attacker, 1).ResetCD(Entity(attacker));
    const int hit = pvp.Now() + 8;
    RunTo(hit);
    EXPECT_TRUE(Entity(defender).IsDead());
    EXPECT_FALSE(HasBuff(Entity(attacker), 7));
    RunTo(hit + 1);
    EXPECT_TRUE(HasBuff(Entity(attacker), 7));
}

} // namespace
} // namespace Orvan
