/*
 * Feeds battles of three towers and five monsters with random tables and checks that they leave no
 * entity behind. For each seed the tables are drawn first, then towers and monsters are set up
 * with ids that point into them, and the battle runs for up to 150 ticks. An event may clear it in
 * the middle of a tick. Tables, monsters and the moment of that clear draw from the same seeded
 * generator, so the seed named in a failure tells where to look.
 */
#include "Level.h"
#include "base/Random.h"
#include "battle/pve/BattleSkills.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

constexpr int kRows = 12;

// The result runs from 0 to most, both included, hence the + 1. Draw(2) == 0 is therefore a chance
// of one in three.
int Draw(int most) {
    return Random::Global().Range(0, most + 1);
}

template <class T> std::string Cell(std::string_view column) {
    if constexpr (std::is_same_v<T, int>) {
        if (column == "isAOE" || column == "targetType") return ToText(Draw(1));
        if (column == "type") return ToText(Draw(40)); // of skills and more
        // A third of the cells are 0. Of the rest, a quarter lie between -3 and 40 and may point
        // at no row; the others lie between 0 and 12, so they name a row or are 0.
        return ToText(Draw(2) == 0 ? 0 : Draw(3) == 0 ? Draw(43) - 3 : Draw(kRows));
    } else if constexpr (std::is_same_v<T, float>) {
        if (column == "attackRange" || column == "moveSpeed") return ToText(Draw(30));
        return ToText(static_cast<float>(Draw(20)) * 0.1f);
    } else if constexpr (std::is_same_v<T, std::vector<int>> || std::is_same_v<T, std::vector<float>>) {
        if (column == "conTypes" && Draw(2) > 0) return "[3,0,1]"; // whoever is in reach
        std::string list;
        for (int i = Draw(4); i > 0; --i)
            list += ToText(Draw(kRows)) + (i > 1 ? "," : "");
        return "[" + list + "]";
    } else {
        // Other column types give an empty text, and COLUMN then leaves the cell out of the row.
        return {};
    }
}

// Fills what a tower battle reads with rows that no sane designer would write.
void DrawTables() {
// TABLE opens a block and a loop over the rows, COLUMN adds a cell inside it, and END_TABLE closes
// both, so the three work only together. The leading x cell makes a row end in a comma even if no
// column gave a cell.
#define TABLE(Name, Id)                                                                                      \
    {                                                                                                        \
        using Table = Config::ConfigCfg##Name;                                                               \
        std::string text;                                                                                    \
        for (int id = 1; id <= kRows; ++id) {                                                                \
            text += ToText(id) + ":{\"x\":0,";
#define COLUMN(Type, column, fallback)                                                                       \
    if (const std::string cell = Cell<Type>(#column); !cell.empty()) text += "\"" #column "\":" + cell + ",";
// The trailing comma is overwritten with the row's closing brace. The last row gets one more for
// the table, whose opening brace is added in the call of UseRows().
#define END_TABLE                                                                                            \
    text.back() = '}';                                                                                       \
    text += id < kRows ? "," : "}";                                                                          \
    }                                                                                                        \
    UseRows<Table>("{" + text);                                                                              \
    }
#include "data/tables/Buff.def"
#include "data/tables/Bullet.def"
#include "data/tables/Effect.def"
#include "data/tables/MapObject.def"
#include "data/tables/Skill.def"
#include "data/tables/Summon.def"
#include "data/tables/Target.def"
#undef TABLE
#undef COLUMN
#undef END_TABLE
}

class RandomTablesTest : public Level {
protected:
    void OnNotify(int) override {
        // A count of 0 clears nothing, since the next event takes it to -1.
        if (--mClearAfter == 0) Battle().Clear(); // in the middle of a tick
    }

    static void PutTower(int id) {
        AttributeTower& tower = MakeTower(id, {static_cast<float>(id), 0, 2});
        tower.UniqueId = id;
        tower.SetAttackType(1);
        tower.SetPhysicalAttack(20);
        tower.SetMaxEnergy(100);
        // The offsets keep skill ids within the 12 rows: towers 1 to 3 reach 9 here, and monsters
        // 1 to 5 reach 10 in PutMonster().
        BattleSkills::AddNormalSkill(tower, id, 1, -1, -1);
        BattleSkills::AddProbabilitySkill(tower, id + 3);
        BattleSkills::AddActiveSkillByTower(tower, id + 6, 1, 0, 1, 1, 1);
        Battle().AddEntity(tower);
    }

    static void PutMonster(int id) {
        AttributeEnemy& monster = AddMonster(Draw(300) + 1);
        monster.SetDefenseType(1);
        monster.SetAttackType(3);
        monster.SetInitBuffId(id);
        monster.SetShapeShift(id);
        monster.SetHpTriggerSkill(id);
        monster.SetHpTiggerSkillPercent(static_cast<float>(Draw(1)) / 2);
        monster.SetAttackCountTriggerSkill(Draw(2));
        monster.SetInvisibleAttackCount(Draw(3));
        monster.SetInvisibleFrames(Draw(20));
        BattleSkills::AddNormalSkill(monster, id + 5, 1, -1, -1);
    }

    int mClearAfter = 0;
};

TEST_F(RandomTablesTest, NoTableBringsTheBattleDown) {
    const ConsoleLog log; // there is much to complain about
    for (std::uint64_t seed = 1; seed <= 100; ++seed) {
        Random::Global().Seed(seed);
        SCOPED_TRACE(seed);
        // The rows have to be in place before towers and monsters are given skills and buffs by
        // id.
        DrawTables();
        Build(20);
        for (const float x : {1.0f, 2.0f, 4.0f})
            State().AddBirthPoint(x, 0, 0);
        for (int id = 1; id <= 3; ++id)
            PutTower(id);
        for (int id = 1; id <= 5; ++id)
            PutMonster(id);
        State().SetIsAutoFight(true);
        Battle().StartBattle();
        mClearAfter = Draw(60);
        Tick(150);
        Battle().Clear();
        // This holds for battles cleared in the middle of a tick as well as for those that ran to
        // the end.
        EXPECT_EQ(BattleFactory::Count(), 0u);
    }
    // The state is shared with later tests, and TearDown() names only the speed.
    State().SetIsAutoFight(false);
}

} // namespace
} // namespace Orvan
