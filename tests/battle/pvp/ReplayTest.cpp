/*
 * Plays the same fight in several ways, at normal speed, sped up, skipped and from recorded
 * events, and requires the same course each time. Play sets the fight up, starts it, ticks until a
 * result arrives and hands back a Course, which ExpectSame compares with another. Frame hashes are
 * chained, so a difference in one frame also shows in those after it. The second test follows the
 * energy and events of two casts instead.
 */
#include <gmock/gmock.h>

#include "TeamFixture.h"
#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPHeroStatus.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/PVPCasters.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsSupersetOf;

// Hanging points far from where the rules see their entities.
class Views : public IPVPRenderBridging {
public:
    // The bridge is set only for the lifetime of the object; clearing it in the destructor keeps a
    // dead pointer from staying behind.
    Views() { PVPRenderCtrl::SetBridging(this); }
    ~Views() override { PVPRenderCtrl::SetBridging(nullptr); }
    Vec3 GetPointForEffect(const PVPEntity*, int, int) override { return {100, 200, 300}; }
    Vec3 GetPoint(int, int) override { return {100, 200, 300}; }
};

class ReplayTest : public TeamFixture {
protected:
    enum Way { Rendered, Fast, Skipped, Watched };

    // What can be told of a fight afterwards.
    struct Course {
        std::vector<std::uint64_t> frames; // each hash covers all frames up to there
        std::vector<Event> events;
        int result = 0;
        std::vector<float> hp;
        std::vector<std::pair<int, int>> damage; // by hero
    };

    // The callback books the next one as its last step, so recording goes on frame by frame. The
    // first hash starts from 0 and later ones from the hash before.
    void RecordFrames() {
        BattleModel::Instance().RunScreenFrame(1, [this] {
            course.frames.push_back(Fight::HashFrame(course.frames.empty() ? 0 : course.frames.back()));
            const PVPDatas& datas = pvp.DatasInstance;
            for (int i = 0; i < datas.mOthers.Count(); ++i)
                kinds.insert(datas.mOthers.GetIndex(i)->GetType().Name());
            for (const auto& [id, hero] : datas.AttackGenerals)
                kinds.insert(hero->GetType().Name());
            RecordFrames();
        });
    }

    // One test plays several fights on one fixture, so course, events and result are reset first,
    // while kinds and previews add up over all of them. Recorded events are handed over before the
    // start.
    Course Play(Way way, const std::vector<Event>& recorded = {}) {
        course = {};
        events.clear();
        result = 0;
        Fight::SetUp(7);
        for (const Event& event : recorded)
            pvp.AddBattleEvent(event.frame, event.type, event.argument);
        pvp.Start(way == Watched);
        RecordFrames();
        if (way == Fast) {
            pvp.AddSpeed();
            pvp.AddSpeed();
        }
        if (way == Skipped) {
            RunTo(200);
            EXPECT_TRUE(pvp.Skip());
        }
        // The limit turns a fight that finds no end into a failed comparison instead of a hanging
        // test.
        while (result == 0 && course.frames.size() < 10000) {
            Tick();
            // Asking for the targets in mid-fight must leave no trace in the hashes.
            if (PVPElf* elf = pvp.DatasInstance.GetElf(eBattleSide::Attack); elf && way == Fast) {
                previews += elf->HasTargetAtPos(7, {2, 0, 0}, pvp.DatasInstance); // the player aims it
            }
        }
        course.events = events;
        course.result = result;
        for (const int side : {0, 1}) {
            for (int station = 1; station <= 5; ++station)
                course.hp.push_back(PVPHeroStatus::GetCurHp(side, station));
        }
        for (const auto& [id, damage] : PVPDamageUtil::Instance().GetDamageList())
            course.damage.emplace_back(id, damage);
        // Moves the record out and leaves an empty one for the next fight.
        return std::exchange(course, {});
    }

    static void ExpectSame(const Course& expected, const Course& actual) {
        const auto [a, b] = std::ranges::mismatch(expected.frames, actual.frames);
        // Both iterators stand at their ends only if length and content agree. If the second hash
        // is the first to differ, the offset is 1 and the message says frame 2.
        EXPECT_TRUE(a == expected.frames.end() && b == actual.frames.end())
            << "from frame " << a - expected.frames.begin() + 1 << " on, of " << expected.frames.size()
            << " and " << actual.frames.size();
        EXPECT_EQ(expected.result, actual.result);
        EXPECT_EQ(expected.hp, actual.hp);
        EXPECT_EQ(expected.damage, actual.damage);
    }

    Course course;
    std::set<std::string_view> kinds; // of the entities seen
    int previews = 0;                 // of an elf's targets, with any
};

// However a fight is seen, it is the same one; and it is the one that other machines see.
TEST_F(ReplayTest, FightComesOutTheSameHoweverItIsSeen) {
    const Course first = Play(Rendered);
    // Equal courses would prove little if these kinds of entities never came up in the fight.
    EXPECT_THAT(kinds, IsSupersetOf({"PVPEntityClone", "PVPEntityReserve", "PVPEntityStickyBullet",
                                     "PVPEntityBulletBounce", "PVPEntityBulletHeal", "PVPEntityEffect"}));
    {
        const Views views;
        ExpectSame(first, Play(Fast));
        EXPECT_GT(previews, 0);
    }
    ExpectSame(first, Play(Skipped));
    ExpectSame(first, Play(Watched, first.events));

    // Another fight is left in the middle of a pause. After a new start nothing of it may remain,
    // neither the pause nor anything that would change the first fight when it is played again.
    Fight::SetUp(8);
    pvp.Start(false);
    RunTo(200); // in the middle of an active skill
    EXPECT_TRUE(pvp.IsAnyHalfPausing() && pvp.IsActiveSkilling);
    pvp.Start(false); // nobody waits for a pause that is gone
    EXPECT_FALSE(pvp.IsAnyHalfPausing() || pvp.IsActiveSkilling);
    ExpectSame(first, Play(Rendered));
    EXPECT_EQ(first.frames.back(), Fight::kGoldenHash);
}

TEST_F(ReplayTest, CastThatCostTooMuchDoesNotStopTheNext) {
    Fight::SetUp(7);
    pvp.SetAutoFight(false);
    pvp.Start(false);
    pvp.DatasInstance.UseEnergyForDefSide(5);
    RunTo(80);
    // The first cast comes to nothing but an event of type 6. The second one takes its energy at
    // once, before any tick, while its events and the pause come in frame 141.
    PVPCasting::CastHeroActiveSkill(1);
    RunTo(140);
    EXPECT_EQ(PVPCasting::GetEnergyForAtkSide(), 2);
    PVPCasting::CastHeroActiveSkill(1);
    EXPECT_EQ(PVPCasting::GetEnergyForAtkSide(), 0);
    RunTo(141);
    EXPECT_TRUE(pvp.IsAnyHalfPausing());
    EXPECT_THAT(events, ElementsAre(Event{81, 6, "1"}, Event{141, 5, "1"}, Event{141, 6, "1"}));
}

} // namespace
} // namespace Orvan
