/*
 * Computes single hits from a tower on a monster and compares the hit points lost. Each case loads
 * a skill row, adjusts the tower, the monster or the skill, and then calls the damage code
 * directly, without bullets or casting. Later tests check what weakens a hit and what a kill
 * leaves in the damage record.
 */
#include "battle/behaviour/damage/DamageActions.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/Level.h"
#include "battle/shared/components/ComAttack.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {
namespace {

// A tower of attack 100 hits a monster.
class DamageTest : public Level {
protected:
    // The battle has to be built and started before the two entities join it.
    void SetUp() override {
        Level::SetUp();
        Build(10);
        Battle().StartBattle();
        mTower = &MakeTower();
        mTower->SetPhysicalAttack(100);
        Battle().AddEntity(*mTower);
        mMonster = &AddMonster(100000);
        mMonster->SetDefenseType(1);
        Tick();
    }

    void MakeSkill(const std::string& columns) {
        auto rows = std::make_unique<Config::ConfigCfgSkill>();
        // The given columns come after the defaults, and the reader lets a repeated key's last
        // value win, so a case can replace damageType.
        rows->LoadObjectByText(R"({1:{"type":2,"damageType":1,)" + columns + "}}");
        Config::ConfigMgr::Add(std::move(rows));
        mSkill = SkillMgr::Instance().GetSkill(1);
        // Rows with atkCountTrigger compare against this count: a trigger of 1 fires, one of 2
        // doesn't.
        mSkill->CastCount = 1;
    }

    // The hit points that the monster loses.
    std::int64_t Hit() {
        const std::int64_t before = mMonster->Hp();
        // The damage function is called for its effect, and the loss is read from the monster, so
        // shields and limits are included.
        ActionDamageEnemy::DamageBy(mMonster->ID(), nullptr, mTower, false, *mSkill, State().Datas);
        return before - mMonster->Hp();
    }

    AttributeTower* mTower = nullptr;
    AttributeEnemy* mMonster = nullptr;
    std::shared_ptr<PVESkill> mSkill;
};

TEST_F(DamageTest, ARowDecidesWhatAHitDoes) {
    // The defense type picks the list element: type 2 gives 100 * 0.5 + 7 = 57, and type 3, beyond
    // the list, leaves 100. A critical hit gives 1.5 + 0.25 = 1.75 times the attack. With half the
    // hit points, 50 / 20 = 2.5 steps of 100 percent add 250. A reduction larger than the hit
    // still leaves 1.
    const struct {
        const char* row;
        std::function<void()> prepare;
        int damage;
    } cases[] = {
        {R"("count":1)", [] {}, 100},
        {R"("count":1)", [this] { mMonster->SetPhysicalDefense(20); }, 80},
        {R"("count":1)", [this] { mTower->SetPenetration(5000); }, 150},
        {R"("count":1)", [this] { mMonster->SetUnHurt(20000); }, 1},
        {R"("count":1)", [this] { mTower->SetExtraDamage(5); }, 105},
        {R"("count":1)", [this] { mMonster->SetDamageTypeFactor(0.5f, 3); }, 50},
        {R"("damageType":6)", [this] { mMonster->SetPhysicalDefense(20); }, 100},
        {R"("damageType":3)", [this] { mMonster->SetMagicDefense(50); }, 150},
        {R"("skillDamage":[1.5,0.5],"firmDamage":[0,7])", [this] { mMonster->SetDefenseType(2); }, 57},
        {R"("skillDamage":[1.5,0.5])", [this] { mMonster->SetDefenseType(3); }, 100},
        {R"("atkCountType":3,"atkCountTrigger":1,"crit_rate":1.5)",
         [this] { mTower->SetCritGrowRatio(0.25f); }, 175},
        {R"("atkCountType":3,"atkCountTrigger":2,"crit_rate":1.5)", [] {}, 100},
        {R"("addDamageByRatio":100,"addDamageStep":20)", [this] { mMonster->SetHp(50000); }, 350},
        {R"("formulatype":2)", [this] { mTower->Attack->SetMultipleAttackFactor(1); }, 36},
        {R"("formulatype":2)", [this] { mTower->Attack->SetMultipleAttackFactor(6); }, 100},
        {R"("formulatype":5)", [this] { mTower->Attack->SetMultipleAttackFactor(3); }, 60},
        {R"("formulatype":7)", [this] { mMonster->SetHp(50000); }, 92},
        {R"("formulatype":8)", [this] { mSkill->SetOwnerTower(mTower), mTower->SkillComboCount = 4; }, 188},
        {R"("formulatype":10)", [this] { mTower->Attack->SetMultipleAttackFactor(0); }, 100},
        {R"("formulatype":12)", [this] { mSkill->SameTargetHitCount = 2; }, 186},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.row);
        // Each row needs a fresh battle. Calling TearDown first keeps the pairs balanced, as the
        // framework has already run SetUp and will run the last TearDown.
        TearDown();
        SetUp();
        MakeSkill(c.row);
        // Runs after the skill and the entities are made anew; the lambdas hold this, so they see
        // the new pointers.
        c.prepare();
        EXPECT_EQ(Hit(), c.damage);
    }
}

TEST_F(DamageTest, TheLevelAndTheTargetMayWeakenIt) {
    MakeSkill(R"("count":1)");
    // Takes 30 percent off, from which the tower's normal skill is exempt just below.
    State().MonsterImmuneSkillDamage = 0.3f;
    EXPECT_EQ(Hit(), 70);
    mSkill->IsTowerNormalSkill = true;
    EXPECT_EQ(Hit(), 100);
    mMonster->AddMagicShield(1);
    EXPECT_EQ(Hit(), 0) << "the shield takes it";
    // The one-hit shield is used up by now. The limit is 0.0005 * 100000 = 50 points a hit.
    mMonster->SetBuffData(eAttribute::CheckDamageWithHpPercent, 0.0005f);
    EXPECT_EQ(Hit(), 50);
    mMonster->SetIsHurtable(false);
    EXPECT_EQ(Hit(), 0);
}

TEST_F(DamageTest, AKillIsReportedAndRecorded) {
    MakeSkill(R"("count":1)");
    mTower->UniqueId = 7;
    // Fewer points than the hit takes: the record still gets the full 100, not 60.
    mMonster->SetHp(60);
    Hit();
    EXPECT_TRUE(mMonster->IsDead());
    EXPECT_EQ(State().DamageRecord.GetDamageByUniqueId(7), 100);
    // The dead are gathered into the record by this call, so it must come before the queries.
    State().DamageRecord.InitMonsterDeadRecord();
    ASSERT_EQ(State().DamageRecord.GetMonsterDeadRecordCount(), 1);
    EXPECT_EQ(State().DamageRecord.GetMonsterDeadRecordId(0), 1);
    EXPECT_EQ(State().DamageRecord.GetMonsterDeadRecordMonsertId(0, 0), 7);
}

} // namespace
} // namespace Orvan
