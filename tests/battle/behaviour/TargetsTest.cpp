/*
 * Runs target searches for a tower against monsters placed by hand and compares the ids found, in
 * order. Each search writes a one-row target table with the wanted conditions, which the target
 * manager then applies to the battle's lists. The conditions filter, sort, cut or replace the
 * list, and the result also carries the entity to turn to. Monsters go straight into the
 * attackers' list, so the battle itself does not have to run.
 */
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/pve/Level.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/components/ComTarget.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A tower at the origin and monsters around it, named by their ids from 1 on.
class TargetsTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        mDatas.Clear();
        mTower = Make<AttributeTower>(100, {});
        mTower->SetAttackType(1);
    }

    void TearDown() override {
        mDatas.Clear();
        Level::TearDown();
    }

    template <class T> static T* Make(int id, const Vec3& position) {
        T* entity = BattleFactory::Create<T>();
        entity->InitAttri(0);
        entity->SetGeneralId(id);
        entity->SetPosition(position);
        entity->InitHp(10);
        return entity;
    }

    AttributeEnemy& AddMonster(const Vec3& position, eMonsterType type = eMonsterType::Normal) {
        // Ids follow the length of the list, so they run 1, 2, 3 in the order of the calls as long
        // as nothing is removed. The tower's 100 stays clear of them.
        auto* monster = Make<AttributeEnemy>(mDatas.Attacks.Count() + 1, position);
        monster->SetDefenseType(1);
        monster->MonsterType = type;
        mDatas.Attacks.Add(*monster);
        return *monster;
    }

    // Whom the tower finds within 10 units.
    TargetResult Find(const std::string& conditions, int number = -1, const std::string& monsterTypes = "") {
        auto table = std::make_unique<Config::ConfigCfgTarget>();
        table->LoadObjectByText(R"({1:{"conTypes":[)" + conditions + R"(],"monsterTypes":[)" + monsterTypes +
                                "]}}");
        // The new table takes the place of the one from the search before, which lets a test
        // search many times with different conditions.
        Config::ConfigMgr::Add(std::move(table));
        return NewTargetMgr::GetTargets(*mTower, mDatas, 1, number, 10, 0, eRangeType::Circle, {}, true);
    }

    static std::vector<int> Ids(const TargetResult& list) {
        std::vector<int> ids;
        for (const AttributeEntity* entity : list)
            ids.push_back(entity->ID());
        return ids;
    }

    // Bound when the fixture is constructed, which is before SetUp, so State() has to refer to the
    // same data from then on.
    BattleDatas& mDatas = State().Datas;
    AttributeTower* mTower = nullptr;
};

TEST_F(TargetsTest, ATowerFindsTheNearestInItsRange) {
    AddMonster({8, 0, 0});
    AddMonster({30, 0, 0});
    AddMonster({0, 0, 3});
    AddMonster({5, 0, 0}).SetIsInvisible(true);
    AddMonster({0, 0, -5});
    const TargetResult found = Find("3,0,7,8", 2);
    // Monster 2 is out of range and 4 is invisible. Of the others, 3 is nearest at 3 units and 5
    // follows at 5, which leaves 1 at 8 for the larger search.
    EXPECT_THAT(Ids(found), ElementsAre(3, 5));
    EXPECT_EQ(found.OrientationResult, found.GetIndex(0));
    EXPECT_THAT(Ids(Find("3,0,7,8", 9)), ElementsAre(3, 5, 1)) << "fewer than it may have";
    EXPECT_THAT(Ids(found), ElementsAre(3, 5)) << "a later search leaves the result alone";
    EXPECT_THAT(Ids(Find("")), IsEmpty());
}

TEST_F(TargetsTest, ConditionsNarrowAndSort) {
    // In order of id: a boss nearest the tower, a dead monster, an elite of another defence type,
    // and one marked to be selected first. The last three share a position, so distance alone
    // cannot order them.
    AddMonster({1, 0, 0}, eMonsterType::Boss);
    AddMonster({2, 0, 0}).SetAsDead();
    AddMonster({2, 0, 0}, eMonsterType::Elite).SetDefenseType(2);
    AddMonster({2, 0, 0}).SetBuffData(eAttribute::FirstSelectTarget, 1);
    struct Case {
        const char* conditions;
        int number;
        const char* monsterTypes;
        std::vector<int> ids;
    };
    // A number of -1 sets no limit. Condition 8 puts the marked monster first when it has enough
    // to choose from: four candidates are reordered for a number of 4, but left as found for 5.
    // The place of a condition counts too: 11 after 3 gives the tower, and 11 alone gives nothing.
    for (const Case& c : {
             Case{"3", -1, "", {1, 2, 3, 4}},
             Case{"3", -1, "2,3", {1, 3}},
             Case{"3,4", -1, "", {1, 3, 4}},
             Case{"3,16", -1, "", {1, 3, 4}},
             Case{"3,1", -1, "", {1, 4}},
             Case{"3,7", -1, "", {1, 4, 3, 2}},
             Case{"3,22", -1, "", {4, 2, 3, 1}},
             Case{"6,3,22", -1, "", {100, 4, 2, 3, 1}},
             Case{"3,8", 2, "", {4, 1}},
             Case{"3,8", 4, "", {4, 1, 2, 3}},
             Case{"3,8", 5, "", {1, 2, 3, 4}},
             Case{"3,14", -1, "1", {2, 4}},
             Case{"3,11", -1, "", {100}},
             Case{"11", -1, "", {}},
             Case{"3,6,18", -1, "", {1, 2, 3, 4}},
             Case{"3,10", 0, "", {}},
             Case{"3,12", -1, "", {1, 2, 3, 4}},
         }) {
        EXPECT_EQ(Ids(Find(c.conditions, c.number, c.monsterTypes)), c.ids)
            << c.conditions << ": " << c.number;
    }
    EXPECT_EQ(Find("3,11").OrientationResult->ID(), 1) << "itself, turned to the first target";
    EXPECT_EQ(Find("3,11,13").OrientationResult->ID(), 1) << "there is no area to add";
    // Just the count is compared, as the test does not rely on which three are chosen or in what
    // order.
    EXPECT_EQ(Find("3,10", 3).Count(), 3);
    EXPECT_THROW(Find("25"), IndexRange);
}

TEST_F(TargetsTest, AMarkedTargetIsPreferred) {
    AddMonster({1, 0, 0});
    AddMonster({9, 0, 0});
    AddMonster({11, 0, 0});
    mDatas.SetFireId(2);
    EXPECT_THAT(Ids(Find("3,5")), ElementsAre(2));
    mDatas.SetFireId(3);
    // The mark is at 11, beyond the reach of 10, so the preference falls away and the list stays
    // as it was. Monster 3 is still in it, since condition 3 does not look at the range.
    EXPECT_THAT(Ids(Find("3,5")), ElementsAre(1, 2, 3)) << "out of reach";
}

TEST_F(TargetsTest, WhoIsFurthestOnThePathComesFirst) {
    const auto path = std::make_shared<AttackLine>();
    for (const float x : {0.0f, 10.0f, 20.0f})
        path->AddPoint({x, 0, 0});
    const auto add = [&](float x, int nextIndex) {
        AttributeEnemy& monster = AddMonster({x, 0, 0});
        monster.Forward->AttackPaths = path;
        monster.Forward->NextAttackPathIndex = nextIndex;
    };
    add(2, 1);
    add(12, 2);
    add(6, 1);
    add(10, 2);
    add(11, 2);
    mDatas.Attacks.GetIndex(4)->Forward->SetIsReverseForward(true);
    // Progress along the path decides: x of 12, 11, 10, 6 and 2. The next point matters as well as
    // the position, and walking in reverse does not move a monster out of this order.
    EXPECT_THAT(Ids(Find("3,2")), ElementsAre(2, 5, 4, 3, 1));
}

} // namespace
} // namespace Orvan
