/*
 * Sets up a battle that runs the same way each time and boils its course down to one number.
 * LoadTables comes first, because SetUp gives out skills by the ids of its rows. SetUp then builds
 * both teams from a seed, and HashFrame takes the hash of the frame before and returns the next,
 * so an early difference carries on into later values. The fight lives in shared singletons, so
 * there can be only one at a time.
 */
#pragma once

#include <bit>

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPHeroSetup.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/PVPSkillSetup.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/shared/PVPRndUtil.h"
#include "data/ConfigOther.h"
#include "support/UseRows.h"

// Two teams of five for tests and benchmarks, with reserves, clones, artifacts, elves that draw their
// targets, and bullets that stick, bounce and add buffs by chance.
namespace Orvan::Fight {

// What a whole fight with the seed 7 comes to, on every machine and with every compiler.
inline constexpr std::uint64_t kGoldenHash = 3713031638429299645u;

inline void LoadTables() {
    using namespace Config;
    auto other = std::make_unique<ConfigOther>();
    // The two sides mirror each other in x, with three places in front and two behind. The front
    // rows start 20 apart, more than the attack ranges 3, 7 and 9 of the first three skills.
    other->LoadObject(R"({"PVP_MAP_MAX_X":25,"PVP_MAP_MAX_Y":25,"ENERGY_RECOVER_FRAMES":2,
        "NoTargetEndHalfPauseDelay":3,"MOVE_FORWARD_TIME":1.3333334,"PVP_BULLET_MOVE_SEED_FACTOR":1,
        "PVPEndFrame":30,"PVPDelayCaptureStartSkillEffect":0,"PVPEntranceMoveSpeedRateInit":1,
        "PVPEntranceMoveSpeedRateAdd":0,"BuffIconDelay":0,"PVP_ATK_SPEED_MIN":0.1,"PVP_ATK_SPEED_MAX":10,
        "CLONE_MOVE_FORWARD_TIME":0,"PVP_MOVE_SPEED":[3,3,3,3,3],"PVPPosData_SearchRange":[8,8,8,8,8],
        "PVP_POS_DATA":{
            "pos_0_atk":[-10,0,0],"pos_1_atk":[-10,0,6],"pos_2_atk":[-10,0,-6],
            "pos_3_atk":[-14,0,4],"pos_4_atk":[-14,0,-4],
            "pos_0_def":[10,0,0],"pos_1_def":[10,0,6],"pos_2_def":[10,0,-6],
            "pos_3_def":[14,0,4],"pos_4_def":[14,0,-4]}})");
    ConfigMgr::Add(std::move(other));
    // SetUp decides who carries which row: 1 to 3 are spread over the stations, 4 goes to
    // everybody, 5, 8 and 9 to one station each, 6 to the artifact and 7 to the elf. An id changed
    // here must change there too.
    UseRows<ConfigCfgSkill>(R"({
        1:{"type":101,"skillType":7,"buttleId":1,"attackRange":7,"implementTime":0.5,"waitTime":0.7,
             "skillDamage":[1],"crit_rate":1.5,"damageType":1},
        2:{"type":101,"skillType":7,"buttleId":2,"attackRange":9,"implementTime":0.6,"waitTime":0.9,
             "skillDamage":[0.8],"crit_rate":1.5,"damageType":1,"atkCountType":109,"atkCountTrigger":2},
        3:{"type":101,"skillType":7,"buttleId":3,"attackRange":3,"implementTime":0.4,"waitTime":0.6,
             "skillDamage":[1.2],"crit_rate":1.5,"damageType":1},
        4:{"type":107,"skillType":5,"skillTriggerType":7,"buttleId":1,"attackRange":30,"implementTime":1,
             "waitTime":5,"skillDamage":[1.5],"crit_rate":2,"damageType":1,"pvpNeedEnergy":2,"target":2,
             "count":5,"attackInterval":0.1,"cdPoint":[1],"buffArr":[2]},
        5:{"type":115,"skillTriggerType":1003,"implementTime":0.5,"waitTime":12,"target":3,"count":1,
             "skillstartTime":3,"cdPoint":[50,30,5,0,0]},
        6:{"type":101,"skillTriggerType":1500,"buttleId":1,"attackRange":30,"implementTime":1,"waitTime":6,
             "target":1,"realDamage":40},
        7:{"type":101,"skillTriggerType":1003,"buttleId":1,"attackRange":6,"implementTime":0.5,
             "waitTime":8,"skillDamage":[1],"damageType":1,"target":4,"ElfSkillTargetSide":1,"realDamage":30},
        8:{"type":102,"skillTriggerType":1,"buttleId":5,"attackRange":30,"implementTime":0.5,"waitTime":2,
             "skillDamage":[1.5],"target":5,"probability":40},
        9:{"type":1005,"skillTriggerType":8,"probability":30,"skillDamage":[0.5]}})");
    // Skills refer to these rows by `buttleId`.
    UseRows<ConfigCfgBullet>(R"({
        1:{"moveSpeed":20,"firstHurtRate":1,"spList":[0,30,1]},
        2:{"moveSpeed":16,"firstHurtRate":1,"bulletType":7,"ejectionTarget":2},
        3:{"moveSpeed":20,"firstHurtRate":1,"spList":[1,4,0.5,20,1,50,3]},
        4:{"moveSpeed":20,"firstHurtRate":1,"isAOE":1,"aoeRangeType":1,"aoeRangeWidth":4,
             "aoeRangeHeight":4,"explodeTarget":6},
        5:{"moveSpeed":20,"bulletType":2}})");
    // Skills refer to these rows by `target`, bullets by `ejectionTarget` and `explodeTarget`, so
    // a changed row can alter several skills at once.
    UseRows<ConfigCfgTarget>(R"({
        0:{"conTypes":[110]}, 1:{"conTypes":[100]}, 2:{"conTypes":[100,111],"num":3},
        3:{"conTypes":[109]}, 4:{"conTypes":[100,107,111],"num":2},
        5:{"conTypes":[101,131,104,102],"num":1}, 6:{"conTypes":[100,107]}})");
    UseRows<ConfigCfgBuff>(R"({
        1:{"type":4,"mathType":1,"value":-0.2,"duration":3,"targetSelect":1,"debuff":1},
        2:{"type":26,"mathType":2,"value":1,"duration":0.5,"targetSelect":1,"debuff":1}})");
    UseRows<ConfigCfgRestraint>(R"({1:{"damageRate":[1,1,1,1]}})");
    // One row without any field: the table is there, but holds nothing except defaults.
    UseRows<ConfigCfgBuffRule>("{0:{}}");
    UseRows<ConfigCfgBuffReplace>("{0:{}}");
    UseRows<ConfigCfgBuffLose>("{0:{}}");
    UseRows<ConfigCfgEffect>(R"({230001002:{"type":1,"res":5,"delayTime":0.1}, 1000019:{"type":4}})");
    UseRows<ConfigCfgEffectOffset>("{0:{}}");
    UseRows<ConfigCfgEffectTime>("{0:{}}");
}

// Everything up to the start, the same for the same seed.
inline void SetUp(int seed) {
    PVPController& pvp = PVPController::Instance();
    // Clearing comes first, so that nothing of an earlier fight stays. The seed follows before the
    // teams are built, so that whatever draws a random number on the way draws from it.
    pvp.Clear();
    pvp.SetRndSeed(seed);
    pvp.SetMaxTime(6000);
    pvp.SetAutoFight(true);
    for (const int side : {0, 1}) {
        for (int station = 1; station <= 5; ++station) {
            // 60 + 5 * station runs from 65 to 85, so the five of a team differ in this value,
            // while both sides get the same ones.
            const int id = PVPRoster::AddGenerals(station, side, 60 + 5 * station, 0, 9000, 800, 0.1f, 0,
                                                  1500, 1500, station, 1, 0, 1, 1);
            // Gives 1 to 5 for side 0 and 101 to 105 for side 1; the reserves below take 6 and
            // 106, so no id comes twice.
            PVPHeroSetup::SetRoleConfigId(id, 100 * side + station);
            PVPHeroSetup::SetDataByID(id, eAttribute::DodgeK2, 1);
            PVPHeroSetup::SetDataByID(id, eAttribute::CritK1, 1);
            // Stations 1 and 4 get skill 2, stations 2 and 5 get skill 3, and station 3 gets skill
            // 1.
            PVPSkillSetup::AddSkill(id, 1 + station % 3);
            PVPSkillSetup::AddSkill(id, 4);
            if (station == 1) PVPSkillSetup::AddSkill(id, 5);
            if (station == 4) PVPSkillSetup::AddSkill(id, 8);
            if (station == 5) PVPSkillSetup::AddSkill(id, 9);
        }
        // One reserve for each side, outside the loop over the stations, with the skills 1 and 4
        // only.
        const int reserve =
            PVPRoster::AddReserveRole(2, side, 80, 0, 9000, 800, 0.1f, 0, 900, 900, 0, 1, 3, 1, 1, 0, 0);
        PVPHeroSetup::SetRoleConfigId(reserve, 100 * side + 6);
        PVPSkillSetup::AddSkill(reserve, 1);
        PVPSkillSetup::AddSkill(reserve, 4);
        // Mind the order of the arguments: here the skill comes before the side, in the elf's call
        // after it.
        PVPSkillSetup::AddArtifactSkill(6, side, 50);
        PVPSkillSetup::AddElfSkill(side, 7);
    }
}

// Folds what the rules can see of this frame into `hash`.
inline std::uint64_t HashFrame(std::uint64_t hash) {
    // This is the FNV-1a step, byte by byte. Each value goes in as eight bytes, lowest first,
    // taken by shifting, so the machine's byte order does not matter. A negative value is widened
    // with its sign: -1 gives eight bytes of 255.
    const auto add = [&hash](std::int64_t value) {
        for (int i = 0; i < 64; i += 8)
            hash = (hash ^ ((static_cast<std::uint64_t>(value) >> i) & 255)) * 1099511628211u;
    };
    const auto addEntity = [&add](PVPEntity& entity) {
        if (entity.Is(EntityKind::PVPEffect)) return; // only for those who watch
        const Vec3& pos = entity.Position();
        add(entity.ID());
        add(entity.Hp());
        add(entity.Now());
        // The bits go in, not a rounded number, so the smallest difference in a position changes
        // the hash; even 0 and -0 differ.
        for (const float value : {pos.x, pos.y, pos.z})
            add(std::bit_cast<std::int32_t>(value));
    };
    const PVPDatas& datas = HeroFight();
    add(datas.Now());
    // The hash depends on the order of what is added. Attackers come before defenders, and a
    // different order within a team would give another hash for the same state.
    for (const PVPHeroes* heroes : {&datas.AttackGenerals, &datas.DefenseGenerals}) {
        for (const auto& [id, hero] : *heroes)
            addEntity(*hero);
    }
    for (int i = 0; i < datas.mOthers.Count(); ++i)
        addEntity(*datas.mOthers.GetIndex(i));
    // The random source's own counters go in as well, so one draw more or less shows even in a
    // frame where all entities are equal.
    add(PVPRndUtil::Index());
    add(PVPRndUtil::DamageIndex());
    return hash;
}

} // namespace Orvan::Fight
