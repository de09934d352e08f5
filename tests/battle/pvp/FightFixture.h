/*
 * Sets up a small duel that runs the same way each time: short config tables, two heroes and a
 * fixed random seed. SetUp fills the tables, and StartDuel then adds the heroes, so it must run
 * before CastNew, which needs both ids. CastNew builds a skill table with one more row, gives that
 * skill to the attacker and casts it in the same frame. The battle moves on only when the test
 * runs it further, so hits show up after a later RunTo or Tick.
 */
#pragma once

#include "PVPFixture.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/PVPSkillSetup.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/buffs/ComBuff.h"

namespace Orvan {

// Skills: 1 a normal attack of 1.5, 2 a passive one that reacts on a dead enemy with buff 7.
class FightFixture : public PVPFixture {
protected:
    void SetUp() override {
        PVPFixture::SetUp();
        UseRows<Config::ConfigCfgRestraint>(R"({1:{"damageRate":[1,1,1,1]}})");
        UseRows<Config::ConfigCfgTarget>(R"({1:{"num":1,"conTypes":[100,103,102]},
            2:{"num":0,"conTypes":[101]},3:{"num":2,"conTypes":[100,111]},4:{"num":1,"conTypes":[109]}})");
        UseRows<Config::ConfigCfgBullet>(R"({1:{"moveSpeed":60,"firstHurtRate":1,"bulletType":1}})");
        UseRows<Config::ConfigCfgBuffRule>(R"({0:{"type":1},1:{"type":1},2:{"type":1}})");
        // It lasts 100 seconds, longer than the tests that look for it run, so a missing buff 7
        // was never given or has been taken away.
        UseRows<Config::ConfigCfgBuff>(
            R"({7:{"type":500,"value":1,"mathType":2,"duration":100,"executeType":0}})");
        UseSkills("");
    }

    // The text stops inside the table, so more must start with a comma and leave the last brace to
    // this method. At 30 frames a second, the wait of 100 seconds in row 1 is 3000 frames, which
    // keeps that skill to one cast in a short test.
    static void UseSkills(const std::string& more) {
        UseRows<Config::ConfigCfgSkill>(
            R"({1:{"type":100,"skillTriggerType":0,"attackRange":100,"buttleId":1,"skillDamage":[1.5],
                   "target":1,"implementTime":0.5,"waitTime":100},
                2:{"type":1007,"skillTriggerType":8,"target":4,"buffArr":[7]})" +
            more + "}");
    }

    // 8 apart, done with their entrance and facing each other.
    void StartDuel(int defenderHp = 1000) {
        attacker = PVPRoster::AddGenerals(1, 0, 100, 0, 0, 0, 0, 0, 1000, 1000, 0, 1, 0, 1, 1);
        defender = PVPRoster::AddGenerals(1, 1, 100, 0, 0, 0, 0, 0, defenderHp, 1000, 0, 1, 0, 1, 1);
        for (const int id : {attacker, defender}) {
            Entity(id).SetBaseData(1, eAttribute::DodgeK2);
            Entity(id).SetBaseData(1, eAttribute::CritK1);
            // Tests look up damage totals by this number, so each hero needs its own.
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

    // A skill of the attacker with these columns, cast at the defender now.
    PVPSkillBase& CastNew(const std::string& columns) {
        // The brace of the last row is added here. Columns may therefore close row 3 themselves
        // and open another row, if they leave that one open.
        UseSkills(",3:{" + columns + "}");
        PVPSkillBase& skill = AddSkill(attacker, 3);
        skill.TargetList.assign(1, defender);
        PVPSkillMgr::CastSkill(Entity(attacker), &skill, pvp.DatasInstance, false);
        return skill;
    }

    PVPSkillBase& AddSkill(int id, int skill) { return *PVPSkillSetup::AddSkill(id, skill); }
    static bool HasBuff(PVPEntity& entity, int id) { return entity.GetBuff()->HasBuffByConfigID(id); }

    int attacker = 0, defender = 0;
};

} // namespace Orvan
