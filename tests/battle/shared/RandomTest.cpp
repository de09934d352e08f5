/*
 * Tests the two sources of chance in battle. PVPRndUtil walks a fixed table from a seed, so its
 * results are exact numbers; the PVE rolls are tried many times with chances that leave no doubt.
 * The PVP tests check the outcome and also whether a number was drawn, since a needless draw would
 * shift every later result of a battle.
 */
#include <gmock/gmock.h>

#include "Entities.h"
#include "battle/shared/PRandom.h"
#include "battle/shared/PVPRndUtil.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

TEST(PVPRndUtilTest, WalksTheFixedTable) {
    PVPRndUtil::InitSeed(0);
    EXPECT_EQ(PVPRndUtil::GetRawNum(), 2920);
    // This call has a cursor apart from GetRawNum's: it still gives the first number, and the next
    // GetRawNum goes on to 713 undisturbed.
    EXPECT_EQ(PVPRndUtil::GetRawNumByNow(0), 2920) << "on its own";
    EXPECT_EQ(PVPRndUtil::GetRawNum(), 713);
    PVPRndUtil::InitSeed(20000);
    EXPECT_EQ(PVPRndUtil::GetRawNum(), 2371);
    PVPRndUtil::InitSeed(-5);
    // 29 is 2920 divided by 100 with the rest dropped, so a negative seed starts where 0 does.
    EXPECT_EQ(PVPRndUtil::GetNumber(), 29);
    PVPRndUtil::InitSeed(0);
    EXPECT_EQ(PVPRndUtil::Range(9), 0);
    EXPECT_EQ(PVPRndUtil::Range(-1), 0);
    EXPECT_EQ(PVPRndUtil::Index(), 4) << "two draws each";
    EXPECT_EQ(PVPRndUtil::RangeIncludeEnd(3, 3), 3);

    // One slot more than the table has numbers, so both 0 and TableSize have a place; at() throws
    // for anything beyond.
    std::vector<bool> seen(PVPRndUtil::TableSize + 1);
    std::uint32_t checksum = 0;
    PVPRndUtil::InitSeed(9999);
    for (int i = 0; i < PVPRndUtil::TableSize; ++i) {
        const int number = PVPRndUtil::GetRawNum();
        EXPECT_FALSE(seen.at(static_cast<std::size_t>(number)));
        seen[static_cast<std::size_t>(number)] = true;
        // Multiplying by 31 makes the sum depend on the order as well as on the numbers, and
        // unsigned overflow wraps by definition. The expected value holds for a start at seed
        // 9999.
        checksum = checksum * 31 + static_cast<std::uint32_t>(number);
    }
    EXPECT_EQ(checksum, 1537742906u) << "recorded battles need this very table";
}

class PRandomTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        PVPRndUtil::InitSeed(0);
    }

    void TearDown() override {
        BattleFactory::Clear();
        KernelFixture::TearDown();
    }

    // Whether the damage cursor has been moved; puts it back.
    static bool HasDrawn() {
        const bool drawn = PVPRndUtil::GetRawNumByNow(0) != 2920;
        PVPRndUtil::InitSeed(0);
        return drawn;
    }

    // Both are made as the fixture is constructed, before SetUp runs, and each test gets a new
    // pair on the same side.
    TestEntity& mAttack = TestEntity::Make();
    TestEntity& mDefense = TestEntity::Make();
};

TEST_F(PRandomTest, CritsAreEvenAtBest) { // the next number is 2920
    EXPECT_FALSE(PRandom::CalcPVPCrit(mAttack, mDefense));
    EXPECT_FALSE(HasDrawn());
    // Own 200 and buffs 100 make 300; less the 100 of AntiCritic that leaves 200. The divisor is
    // 300 plus CritK1. With 400 the chance of 2857 lies below the draw of 2920, with 380 it is
    // 2941 and lies above.
    mAttack.With(eAttribute::Critic, 200, 100);
    mDefense.With(eAttribute::AntiCritic, 100);
    mAttack.With(eAttribute::CritK1, 400);
    EXPECT_FALSE(PRandom::CalcPVPCrit(mAttack, mDefense)) << "200 of 700 is 2857";
    EXPECT_TRUE(HasDrawn());
    mAttack.With(eAttribute::CritK1, 380);
    EXPECT_TRUE(PRandom::CalcPVPCrit(mAttack, mDefense)) << "200 of 680 is 2941";
    EXPECT_TRUE(HasDrawn());
    PVPRndUtil::InitSeed(4); // 9828
    // 200 of 301 is about 6644, still under the draw of 9828. The same draw succeeds once
    // CritChangeRatio is 2, so the seed is set again before the second roll.
    mAttack.With(eAttribute::CritK1, 1);
    EXPECT_FALSE(PRandom::CalcPVPCrit(mAttack, mDefense));
    PVPRndUtil::InitSeed(4);
    mAttack.With(eAttribute::CritChangeRatio, 2);
    EXPECT_TRUE(PRandom::CalcPVPCrit(mAttack, mDefense));
}

TEST_F(PRandomTest, NobodyDodgesFriends) {
    mDefense.With(eAttribute::Dodge, 100);
    EXPECT_TRUE(PRandom::CalcPVPDodge(mAttack, mDefense));
    EXPECT_TRUE(HasDrawn());
    // Both stand on the Attack side, which counts only once both are of the PVPEntity kind. From
    // then on the dodge is refused before a number is drawn.
    mAttack.AddKind(EntityKind::PVPEntity);
    mDefense.AddKind(EntityKind::PVPEntity);
    EXPECT_FALSE(PRandom::CalcPVPDodge(mAttack, mDefense));
    EXPECT_FALSE(HasDrawn());
    mDefense.Side = eBattleSide::Defense;
    EXPECT_TRUE(PRandom::CalcPVPDodge(mAttack, mDefense));
    mDefense.With(eAttribute::Dodge, 0);
    // The roll before this one drew without a HasDrawn to put the cursor back.
    PVPRndUtil::InitSeed(0);
    EXPECT_FALSE(PRandom::CalcPVPDodge(mAttack, mDefense));
    EXPECT_FALSE(HasDrawn());
}

TEST(PVERollTest, SureThingsAreSure) {
    // These rolls have no seed set here, so repeating them gives a result that is wrong just now
    // and then a chance to show.
    for (int i = 0; i < 300; ++i) {
        EXPECT_TRUE(PRandom::CalcKnock(100));
        EXPECT_FALSE(PRandom::CalcKnock(0));
        EXPECT_TRUE(PRandom::IsVaild(100));
        EXPECT_FALSE(PRandom::IsVaild(-1));
        EXPECT_FALSE(PRandom::CalcPVEDodge(0, 0));
        EXPECT_FALSE(PRandom::CalcPVEDodge(500, 100));
    }
}

} // namespace
} // namespace Orvan
