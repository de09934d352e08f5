#include "support/Fight.h"

#include <gmock/gmock.h>

#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "core/modules/EventKeys.h"
#include "core/modules/FakeScripts.h"
#include "support/ConsoleLog.h"
#include "support/FakeLoader.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsSupersetOf;

struct Event {
    int frame, type;
    std::string argument;
    bool operator==(const Event&) const = default;
};

// What can be told of a fight afterwards.
struct Course {
    std::vector<std::uint64_t> frames; // each hash covers all frames up to there
    std::vector<Event> events;
    int result = 0;
    std::vector<float> hp;
    std::vector<std::pair<int, int>> damage; // by hero
};

// Hanging points far from where the rules see their entities.
class Views : public IPVPRenderBridging {
public:
    Views() { PVPRenderCtrl::SetBridging(this); }
    ~Views() override { PVPRenderCtrl::SetBridging(nullptr); }
    Vec3 GetPointForEffect(const PVPEntity*, int, int) override { return {100, 200, 300}; }
    Vec3 GetPoint(int, int) override { return {100, 200, 300}; }
};

class ReplayTest : public KernelFixture {
protected:
    enum Way { Rendered, Fast, Skipped, Watched };

    void SetUp() override {
        KernelFixture::SetUp();
        Fight::LoadTables();
        scripts.functions["Notify.CtrlCsToLua"] = FakeFunction([this](const ValueList& arguments) {
            const int key = arguments[0].Get<std::int32_t>();
            if (key == ConstCtrl::PVPBattleEnd) course.result = FromValue<int>(arguments[1]);
            if (key != ConstCtrl::PVPBattleEvent) return;
            const auto unit = arguments[2].AsShared<BattleEventUnit>();
            course.events.push_back({FromValue<int>(arguments[1]), unit->Type, unit->Argument});
        });
    }

    void TearDown() override {
        pvp.Clear();
        KernelFixture::TearDown();
    }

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

    void RunTo(int frame) {
        while (pvp.Now() < frame && !pvp.IsEnd())
            Tick();
        ASSERT_EQ(pvp.Now(), frame);
    }

    Course Play(Way way, const std::vector<Event>& events = {}) {
        course = {};
        Fight::SetUp(7);
        for (const Event& event : events)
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
        while (course.result == 0 && course.frames.size() < 10000) {
            Tick();
            if (PVPElf* elf = pvp.DatasInstance.GetElf(eBattleSide::Attack); elf && way == Fast) {
                previews += elf->HasTargetAtPos(7, {2, 0, 0}, pvp.DatasInstance); // the player aims it
            }
        }
        for (const int side : {0, 1}) {
            for (int station = 1; station <= 5; ++station)
                course.hp.push_back(pvp.GetCurHp(side, station));
        }
        for (const auto& [id, damage] : PVPDamageUtil::Instance().GetDamageList())
            course.damage.emplace_back(id, damage);
        return std::exchange(course, {});
    }

    static void ExpectSame(const Course& expected, const Course& actual) {
        const auto [a, b] = std::ranges::mismatch(expected.frames, actual.frames);
        EXPECT_TRUE(a == expected.frames.end() && b == actual.frames.end())
            << "from frame " << a - expected.frames.begin() + 1 << " on, of " << expected.frames.size()
            << " and " << actual.frames.size();
        EXPECT_EQ(expected.result, actual.result);
        EXPECT_EQ(expected.hp, actual.hp);
        EXPECT_EQ(expected.damage, actual.damage);
    }

    ConsoleLog log;
    FakeLoader loader;
    FakeScripts scripts;
    Course course;
    std::set<std::string_view> kinds; // of the entities seen
    int previews = 0;                 // of an elf's targets, with any
    PVPController& pvp = PVPController::Instance();
};

// However a fight is seen, it is the same one; and it is the one that other machines see.
TEST_F(ReplayTest, FightComesOutTheSameHoweverItIsSeen) {
    const Course first = Play(Rendered);
    EXPECT_THAT(kinds, IsSupersetOf({"PVPEntityClone", "PVPEntityReserve", "PVPEntityStickyBullet",
                                     "PVPEntityBulletBounce", "PVPEntityBulletHeal", "PVPEntityEffect"}));
    {
        const Views views;
        ExpectSame(first, Play(Fast));
        EXPECT_GT(previews, 0);
    }
    ExpectSame(first, Play(Skipped));
    ExpectSame(first, Play(Watched, first.events));

    Fight::SetUp(8);
    pvp.Start(false);
    RunTo(200); // in the middle of an active skill
    EXPECT_TRUE(pvp.IsAnyHalfPausing());
    ExpectSame(first, Play(Rendered));
    EXPECT_EQ(first.frames.back(), Fight::kGoldenHash);
}

TEST_F(ReplayTest, CastThatCostTooMuchDoesNotStopTheNext) {
    Fight::SetUp(7);
    pvp.SetAutoFight(false);
    pvp.Start(false);
    pvp.DatasInstance.UseEnergyForDefSide(5);
    RunTo(80);
    pvp.CastHeroActiveSkill(1);
    RunTo(140);
    EXPECT_EQ(pvp.GetEnergyForAtkSide(), 2);
    pvp.CastHeroActiveSkill(1);
    EXPECT_EQ(pvp.GetEnergyForAtkSide(), 0);
    RunTo(141);
    EXPECT_TRUE(pvp.IsAnyHalfPausing());
    EXPECT_THAT(course.events, ElementsAre(Event{81, 6, "1"}, Event{141, 5, "1"}, Event{141, 6, "1"}));
}

} // namespace
} // namespace Orvan
