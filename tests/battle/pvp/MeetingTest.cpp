// How heroes come to those whom they strike, and whom that may be.

#include "FightFixture.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/shared/buffs/IBattle.h"

namespace Orvan {
namespace {

using enum eBattleSide;

class MeetingTest : public FightFixture {
protected:
    // The attacker strikes whoever is nearer than this; the others only stand there.
    void StartMeeting(float range) {
        // The skill's buttleId names this bullet, and its explodeTarget names row 9 of the targets
        // below. These ids hang together across the three tables and must change together.
        UseRows<Config::ConfigCfgBullet>(R"({1:{"moveSpeed":60,"firstHurtRate":1,"isAOE":1,"explodeTarget":9,
            "aoeRangeType":1,"aoeRangeWidth":1}})");
        UseRows<Config::ConfigCfgTarget>(R"({1:{"conTypes":[110]},9:{"conTypes":[100,107]}})");
        // The text opens with a comma because it carries on a list of rows. Only attackRange
        // changes from test to test.
        UseSkills(R"(,4:{"type":100,"buttleId":1,"target":1,"ignoreDodge":1,"attackRange":)" + ToText(range) +
                  "}");
        StartDuel();
        other = AddHero(2, Defense);
        ally = AddHero(2, Attack);
        // RunTo takes a frame of the battle's clock, not a number of frames, so the 42 is added to
        // Now. It outlasts the 40 frames of the walk in.
        RunTo(pvp.Now() + 42);
        // No frame runs between this and the end of StartMeeting, so a test can still move
        // everybody before the attacker uses the skill.
        AddSkill(attacker, 4);
        Entity(attacker).SetSearchTargetRange(8);
    }

    // The ground is spanned by x and z. Callers that hold a Vec2 pass its y as z.
    void Place(int id, float x, float z) { Cast<PVPEntityRole>(Entity(id)).SetInitPos({x, 0, z}); }
    // Tells that a hero has lost HP, not who took them.
    bool IsHurt(int id) { return !Entity(id).IsFullHp(); }

    // Ids, 0 until StartMeeting sets them. After pvp.Clear it has to run again before they are
    // used.
    int other = 0, ally = 0;
};

struct MeetingCase {
    const char* name;
    // Places on the ground, with y standing for z. The hero called other goes to hidden.
    Vec2 attacker, defender, ally, hidden;
    float range = 3;
};

class MeetingCaseTest : public MeetingTest, public testing::WithParamInterface<MeetingCase> {};

TEST_P(MeetingCaseTest, HeroComesToItsEnemy) {
    // The binding goes by position, so these names must follow the order of the fields in
    // MeetingCase.
    const auto& [name, from, to, beside, hidden, range] = GetParam();
    StartMeeting(range);
    // This leaves defender as the one enemy that can be chosen.
    Entity(other).SetBuffData(eAttribute::NotSelectable, 1);
    Place(ally, beside.x, beside.y);
    Place(other, hidden.x, hidden.y);
    Place(defender, to.x, to.y);
    RunTo(pvp.Now() + 2); // they have taken their squares
    // The attacker comes last, so in InAnAllysSquare and InAnEnemysSquare it is put on a place
    // that somebody already holds.
    Place(attacker, from.x, from.y);
    // The longest way is 20 units less the range of 3. Even at 0.05 units a frame, 400 frames
    // would cover it.
    RunTo(pvp.Now() + 400);
    EXPECT_TRUE(IsHurt(defender));
}

// The places stand in the order attacker, defender, ally, hidden. InOneCell needs its own range:
// its two heroes are about 2.55 apart, so with the usual 3 the attacker could strike without a
// step. The lambda turns name into the end of the test's name, so names must differ and hold only
// letters and digits.
INSTANTIATE_TEST_SUITE_P(
    Places, MeetingCaseTest,
    testing::Values(MeetingCase{"Ahead", {-10, 0}, {10, 0}, {-20, 20}, {20, 20}},
                    MeetingCase{"Behind", {10, 0}, {-10, 0}, {-20, 20}, {-20, 20}},
                    MeetingCase{"InOneCell", {-0.9f, -0.9f}, {0.9f, 0.9f}, {-20, 20}, {20, 20}, 0.5f},
                    MeetingCase{"InAnAllysSquare", {-10, 0}, {10, 0}, {-10, 0}, {20, 20}},
                    MeetingCase{"InAnEnemysSquare", {-4, 0}, {10, 0}, {-20, 20}, {-4, 0}},
                    MeetingCase{"ToOneInAnothersSquare", {-10, 0}, {10, 0}, {-20, 20}, {10, 0}},
                    MeetingCase{"BesideAHiddenOne", {0, 0}, {7, 0}, {-20, 20}, {2, 0}},
                    MeetingCase{"FarBehindAHiddenOne", {0, 0}, {20, 0}, {-20, 20}, {2, 0}}),
    [](const auto& info) { return std::string(info.param.name); });

// It strikes its allies, never itself or its enemies, however near those are.
TEST_F(MeetingTest, CharmedHeroTurnsOnItsAllies) {
    for (const float distance : {2.0f, 20.0f}) {
        pvp.Clear();
        StartMeeting(3);
        // This one comes after StartMeeting has run its frames, so it needs 42 more for its own
        // walk in.
        const int farAlly = AddHero(3, Attack);
        RunTo(pvp.Now() + 42);
        Place(attacker, 0, 0);
        Place(ally, -10, 0);
        // In a straight line this ally is about 21.5 units away and the other 10. By x alone it
        // would be the nearer one, 7.9 against 10.
        Place(farAlly, 7.9f, 20);
        // The enemies are about 4.5 units away in the first round, nearer than either ally, and
        // about 20.4 in the second.
        for (const int id : {defender, other})
            Place(id, distance, 4);
        Entity(attacker).SetBuffData(eAttribute::Charmed, 1);
        Entity(attacker).TargetData().SetMoveTargetId(0); // as the buff does
        RunTo(pvp.Now() + 200);
        EXPECT_TRUE(IsHurt(ally));
        EXPECT_FALSE(IsHurt(attacker) || IsHurt(defender) || IsHurt(other));
    }
}

// However near it is to them.
TEST_F(MeetingTest, HeroWhoSeesNobodyWalksPastItsEnemies) {
    StartMeeting(3);
    Entity(attacker).SetSearchTargetRange(0);
    Place(attacker, 0, 0);
    for (const int id : {defender, other})
        Place(id, 4, 8);
    RunTo(pvp.Now() + 200);
    EXPECT_GT(Entity(attacker).Position().x, 10);
}

// Where a push of so many units leaves a hero at 4, or on the other side at -4. It comes from its enemy over
// there, for whom it goes.
TEST_F(MeetingTest, PushesEndAtTheFarthestFreePlace) {
    // The bounds from and to are for a hero at 4. A push of 5 ends at 9, while one of 22 would
    // reach 26 and stops at the edge, 25. A pull of 7 would reach -3, but the puller stands at -4
    // and the hero stays about 3 away from it.
    const struct {
        float length;
        bool isPull;
        float from, to;
    } cases[] = {{5, false, 9, 9}, {20, false, 24, 24}, {22, false, 24.8f, 25}, {1000, false, 24.8f, 25},
                 {3, true, 1, 1},  {7, true, -1.1f, 1}, {8, true, -1.1f, 1},    {1000, true, -1.1f, 1}};
    for (const auto& [length, isPull, from, to] : cases) {
        for (const float side : {1.0f, -1.0f}) {
            SCOPED_TRACE(length * side);
            pvp.Clear();
            StartDuel();
            RunTo(pvp.Now() + 2);
            PVPEntity &source = Entity(side > 0 ? attacker : defender),
                      &hero = Entity(side > 0 ? defender : attacker);
            hero.MoveData()->SetTargetId(source.ID());
            Config::ConfigItemCfgTriggerEffect row;
            row.pushDuration = 0.5f;
            // Speed times duration gives the length again: 5 / 0.5 is 10 units a second, for half
            // a second.
            row.pushSpeed = length / row.pushDuration;
            row.isReverseDir = isPull;
            IBattle::Heroes()->Push(source, hero, row);
            // Half a second is 15 logic frames, so the push is over by then.
            RunTo(pvp.Now() + 20);
            // Multiplying by side mirrors the place, so one pair of bounds serves both directions.
            EXPECT_GE(hero.Position().x * side, from);
            EXPECT_LE(hero.Position().x * side, to);
        }
    }
}

// All come as near to their puller, and to each other, as heroes who fight.
TEST_F(MeetingTest, ThosePulledTogetherStandSideBySide) {
    StartMeeting(3);
    Place(attacker, 0, 0);
    Place(defender, 12, 1);
    Place(other, 12, -1);
    Place(ally, -12, 0);
    RunTo(pvp.Now() + 2);
    Config::ConfigItemCfgTriggerEffect row;
    row.pushDuration = 0.5f;
    // 40 for half a second is 20 units, more than the 12 or so to the puller, so it is not the
    // length that ends these pulls.
    row.pushSpeed = 40;
    row.isReverseDir = 1;
    const Vec3 puller = Entity(attacker).Position(); // it may walk on
    for (const int id : {defender, other, ally})
        IBattle::Heroes()->Push(Entity(attacker), Entity(id), row);
    RunTo(pvp.Now() + 15);
    const Vec3 first = Entity(defender).Position();
    EXPECT_NEAR(Vec3::Distance(first, puller), 3, 0.11f);
    EXPECT_NEAR(Vec3::Distance(Entity(ally).Position(), puller), 3, 0.11f);
    EXPECT_NEAR(Vec3::Distance(Entity(other).Position(), first), 3, 0.2f);

    Entity(attacker).InitPos({-40, 0, 0}); // beside the board, as elves can stand
    // Now the pull is 200 units long and its goal lies outside the board, so the edge at -25 has
    // to stop it. No frame runs before the check: Push has already set the end of the way.
    row.pushSpeed = 400;
    IBattle::Heroes()->Push(Entity(attacker), Entity(defender), row);
    EXPECT_NEAR(Entity(defender).KnockData().KnockEndPos.x, -25, 0.11f);
}

} // namespace
} // namespace Orvan
