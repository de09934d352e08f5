/*
 * Runs a ZindleScroller, which shows long lists with a few reused cells, mostly through the
 * ViewLists functions, and checks positions, the rows seen and the calls made for cells. Make
 * builds the list while it is hidden, binds it, sets the controller and then the count; after that
 * the rows in the scene are compared with a rule. Cells are 50 long, by default with 10 between
 * them, so row n begins at 60 * n in a view of 200. Several tests change the list from inside the
 * functions it calls, and it has to end in the state asked for last.
 */
#include "ListFixture.h"
#include "ui/widgets/lists/ViewLists.h"
#include "ui/widgets/lists/ZindleScrollerControllerLua.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {
namespace {

// Has to be the hash of the name under which the list is added to the binder, as the ViewLists
// calls find it by this number.
constexpr int kList = EventHash(u"zindle_scv");
using Scrolling = ZindleScroller::TweenType;
using Side = ZindleScroller::CellViewPositionEnum;

class Scroller : public ListFixture {
protected:
    void Make(int count, bool isEndless = false, float spacing = 10,
              ZindleScroller::ScrollDirectionEnum direction = ZindleScroller::ScrollDirectionEnum::Vertical) {
        list->GetSceneObject().name = "zindle_scv";
        list->GetSceneObject().SetActive(false); // gets its settings before it is created, as from a template
        list->AddComponent<ScrollRectEx>();
        scroller = list->AddComponent<ZindleScroller>();
        scroller->scrollDirection = direction;
        scroller->PrefabCellSize = 50;
        scroller->spacing = spacing;
        scroller->loop = isEndless;
        list->GetSceneObject().SetActive(true);
        binder->AddNames("zindle_scv", zindle_scv_);
        binder->LoadWidget();
        ViewLists::SetZindleSCVController(*binder, kList, kRow, Noting(inits, "init"), Filling());
        ViewLists::SetZindleSCVCount(*binder, kList, count);
        // Fault and Seen measure the scene against this copy of the settings. A test that changes
        // the list later adjusts it by hand where the answer depends on it.
        rule = {.count = count,
                .pool = 6,
                .isAcross = direction == ZindleScroller::ScrollDirectionEnum::Horizontal,
                .isEndless = isEndless,
                .spacing = spacing};
        Step();
    }

    std::string Fault() const { return rows.Fault(*list, rule); }
    std::vector<int> Seen() const { return rows.Seen(*list, rule); }

    ZindleScroller* scroller = nullptr;
    ShownRows::Rule rule{};
    Lines inits;
};

TEST_F(Scroller, PositionsAndCellsMatch) {
    Make(100);
    // Row 1 covers 60 to 110. A place far past the end gives the last row.
    EXPECT_EQ(scroller->GetCellViewIndexAtPosition(105), 1);
    EXPECT_EQ(scroller->GetCellViewIndexAtPosition(1e9f), 99);
    EXPECT_EQ(scroller->GetScrollPositionForCellViewIndex(3, Side::Before), 180);
    EXPECT_EQ(scroller->GetScrollPositionForCellViewIndex(3, Side::After), 230);
    EXPECT_EQ(scroller->GetScrollPositionForCellViewIndex(-1, Side::Before), 0);
    // One past the last index gives the end of row 98: 98 * 60 + 50 = 5930.
    EXPECT_EQ(scroller->GetScrollPositionForCellViewIndex(100, Side::Before), 5930);
    // The list goes to 5 * 60 - 10 = 290, at once and without a Step.
    ViewLists::SetZindleSCVIndex(*binder, kList, 5);
    EXPECT_EQ(scroller->ScrollPosition(), 290) << "the spacing before the cell is seen";
    ViewLists::SetZindleSCVCount(*binder, kList, 1);
    // One cell of 50 in a view of 200 leaves nothing to scroll, so both the place of an index that
    // does not exist and the normalized position are 0.
    EXPECT_EQ(scroller->GetScrollPositionForCellViewIndex(7, Side::Before), 0);
    EXPECT_EQ(scroller->NormalizedScrollPosition(), 0);
}

TEST_F(Scroller, EveryRestShowsAnUnbrokenRange) {
    for (const auto direction :
         {ZindleScroller::ScrollDirectionEnum::Vertical, ZindleScroller::ScrollDirectionEnum::Horizontal}) {
        for (const bool isEndless : {false, true}) {
            const bool isAcross = direction == ZindleScroller::ScrollDirectionEnum::Horizontal;
            SCOPED_TRACE(std::string(isEndless ? "endless" : "with ends") +
                         (isAcross ? " across" : " upright"));
            // Set-up and tear-down are run by hand so that each of the four variants gets a new
            // scene; the one that the last variant leaves is cleared by the regular TearDown.
            TearDown();
            SetUp();
            rows = {};
            inits.clear();
            Make(20, isEndless, 10, direction);
            EXPECT_EQ(Fault(), "");
            const Vec2 onwards = isAcross ? Vec2{-190, 0} : Vec2{0, 190};
            // Five swipes onwards make 950 units without any glide, close to the 990 that a list
            // with ends can travel (20 * 60 - 10 - 200). Eight swipes back lead past the start,
            // where an endless list has to go round.
            for (const Vec2 by : {onwards, onwards, onwards, onwards, onwards, -onwards, -onwards, -onwards,
                                  -onwards, -onwards, -onwards, -onwards, -onwards}) {
                Input::Touch(0, kMiddle);
                Step();
                for (int i = 1; i <= 4; ++i) {
                    Input::Touch(0, kMiddle + by * (static_cast<float>(i) / 4));
                    Step();
                    EXPECT_EQ(Fault(), "") << "under the finger";
                    // Going round shifts the position by a large amount at once; if this were
                    // measured as movement, the velocity would leap.
                    EXPECT_LT(scroller->Velocity().Length(), 4000) << "a jump is no movement";
                }
                Input::Lift(0);
                Step(150);
                EXPECT_EQ(Fault(), "");
            }
            // The first function runs once for each object made, so a cell that is reused for
            // another row must not add a call.
            EXPECT_EQ(inits.size(), rows.Objects());
            ViewLists::SetZindleSCVIndex(*binder, kList, 12);
            Step(2);
            EXPECT_EQ(Seen().front(), 12);
            ViewLists::SetZindleSCVCount(*binder, kList, 0);
            Step(2);
            EXPECT_THAT(Seen(), IsEmpty());
        }
    }
}

TEST_F(Scroller, CellsMayChangeTheListWhileTheyAreFilled) {
    Make(30, true);
    bool isDone = false;
    ViewLists::SetZindleSCVController(*binder, kList, kRow, {}, MakeFunction([&](const ValueList&) {
        // The flag is set before the list is changed, because the changes can fill cells again and
        // come back here.
        if (!std::exchange(isDone, true)) {
            scroller->SetLoop(false);
            ViewLists::SetZindleSCVCount(*binder, kList, 20);
            ViewLists::SetZindleSCVIndex(*binder, kList, 7);
        }
        return Value();
    }));
    ViewLists::SetZindleSCVCount(*binder, kList, 30);
    Step(3);
    // The view now shows 410 to 610. Row 10 begins at 600 and is therefore the last one in it.
    EXPECT_EQ(scroller->ScrollPosition(), 7 * 60 - 10);
    EXPECT_EQ(scroller->EndCellViewIndex(), 10);
}

TEST_F(Scroller, ACellMayGiveTheListToOtherFunctions) {
    Make(0);
    // Replaces the functions of the list while one of them is running. The list has to give up the
    // round it began for 100 rows and end with the 30 set here, which is why the rule expects 30.
    const auto takeOver = MakeFunction([&](const ValueList&) {
        ViewLists::SetZindleSCVController(*binder, kList, kRow, {}, Filling());
        ViewLists::SetZindleSCVCount(*binder, kList, 30);
        return Value();
    });
    rule.count = 30;
    for (const bool isNew : {true, false}) { // as cells are made, and as they are filled
        ViewLists::SetZindleSCVController(*binder, kList, kRow, isNew ? takeOver : ScriptFunction(),
                                          isNew ? ScriptFunction() : takeOver);
        ViewLists::SetZindleSCVCount(*binder, kList, 100);
        Step(2);
        EXPECT_EQ(Fault(), "");
    }
}

TEST_F(Scroller, ACellMaySendTheListElsewhereWhileItScrolls) {
    Make(100);
    const ScriptFunction fill = Filling();
    bool isSent = false;
    ViewLists::SetZindleSCVController(*binder, kList, kRow, {}, MakeFunction([&](const ValueList& arguments) {
        fill(arguments[0], arguments[1]);
        // Index 40 shows 2390 to 2590, so row 41, from 2460 on, is filled in the course of that
        // jump, and the next jump starts in the middle of it. The flag lets this happen once.
        if (arguments[1].Get<int>() == 41 && !std::exchange(isSent, true))
            ViewLists::SetZindleSCVIndex(*binder, kList, 12);
        return Value();
    }));
    ViewLists::SetZindleSCVCount(*binder, kList, 100);
    ViewLists::SetZindleSCVIndex(*binder, kList, 40);
    Step(5);
    EXPECT_THAT(Seen(), testing::Contains(12));
    EXPECT_EQ(Fault(), "");
}

TEST_F(Scroller, ItGoesThereAndBackWithinAFrame) {
    Make(100);
    ViewLists::SetZindleSCVIndex(*binder, kList, 50);
    // No Step lies between the jump and the way back, so the cells have to follow the final
    // position. The second jump to 50 has to work although 50 was also the last index asked for.
    scroller->ScrollRect()->SetNormalizedPosition({0, 1});
    Step(2);
    EXPECT_EQ(Seen().front(), 0);
    ViewLists::SetZindleSCVIndex(*binder, kList, 50);
    Step(2);
    EXPECT_EQ(Seen().front(), 50);
    list->AddRect().sizeDelta = {200, 500};
    rule.pool = 15;
    Step(2);
    EXPECT_EQ(Fault(), "") << "in a view that has grown";
}

TEST_F(Scroller, AHiddenListForgetsJumpsInFormerData) {
    // Built without Make, because the list has to stay hidden until all calls have been made.
    list->GetSceneObject().SetActive(false);
    list->GetSceneObject().name = "zindle_scv";
    list->AddComponent<ScrollRectEx>();
    scroller = list->AddComponent<ZindleScroller>();
    scroller->PrefabCellSize = 50;
    binder->AddNames("zindle_scv", zindle_scv_);
    binder->LoadWidget();
    log.clear();
    ViewLists::SetZindleSCVController(*binder, kList, kRow, {}, Filling());
    EXPECT_THAT(log, IsEmpty()) << "such a list may do without the first function";
    ViewLists::SetZindleSCVCount(*binder, kList, 100);
    ViewLists::SetZindleSCVIndex(*binder, kList, 50);
    // The jump to 50 belonged to the 100 rows. The new count drops it; otherwise the list would
    // open somewhere other than its start.
    ViewLists::SetZindleSCVCount(*binder, kList, 30);
    list->GetSceneObject().SetActive(true);
    Step(3);
    EXPECT_EQ(scroller->ScrollPosition(), 0);
}

TEST_F(Scroller, AFewCellsGoRoundToo) {
    Make(3, true, 0);
    rule.pool = 8;
    Step();
    // Three cells cover 150 of 200, so one of the entries is seen a second time to fill the view.
    EXPECT_THAT(Seen(), testing::SizeIs(4));
    scroller->ToggleLoop();
    Step(2);
    rule.isEndless = false;
    EXPECT_THAT(Seen(), ElementsAre(0, 1, 2));
    list->GetSceneObject().SetActive(false);
    ViewLists::SetZindleSCVIndex(*binder, kList, 2);
    list->GetSceneObject().SetActive(true);
    Step(2);
    EXPECT_THAT(Seen(), ElementsAre(0, 1, 2)) << "they all fit";
    ViewLists::SetZindleSCVCount(*binder, kList, 0);
    // With no entries there is nothing to repeat, even when the list is endless.
    scroller->SetLoop(true);
    Step(2);
    EXPECT_THAT(Seen(), IsEmpty());
}

TEST_F(Scroller, ItSnapsToACellWhenItGetsSlow) {
    Make(100);
    scroller->snapping = true;
    scroller->snapVelocityThreshold = 100;
    scroller->snapTweenType = Scrolling::easeOutQuad;
    scroller->snapTweenTime = 0.25f;
    // Stays -1 if no snap is reported and becomes -2 if the report comes without a cell.
    int snapped = -1;
    scroller->scrollerSnapped = [&](ZindleScroller&, int, int data, ZindleScrollerCellView* view) {
        snapped = view ? data : -2;
    };
    Swipe({0, 150});
    Step(100);
    EXPECT_GT(snapped, 0);
    EXPECT_EQ(Seen().front(), snapped);
    // A snap ends at the cell itself, 60 * n, while SetZindleSCVIndex stops 10 before it.
    EXPECT_NEAR(scroller->ScrollPosition(), static_cast<float>(snapped) * 60, 0.1f);
    EXPECT_TRUE(scroller->ScrollRect()->inertia);

    // Inertia is off while a snap runs. Two snaps follow each other without a Step before a jump
    // cuts in, and the setting from before the first one has to return, not the one the second one
    // found.
    scroller->Snap();
    scroller->SetScrollPosition(1000);
    scroller->Snap();
    EXPECT_FALSE(scroller->ScrollRect()->inertia);
    scroller->JumpToDataIndex(50); // in the middle of it
    EXPECT_TRUE(scroller->ScrollRect()->inertia);
    Step(20);
    EXPECT_EQ(Seen().front(), 50);
    EXPECT_FALSE(scroller->IsTweening());

    scroller->JumpToDataIndex(80, 0, 0, true, Scrolling::linear, 0.5f);
    Step(5);
    // The jump to 80 is still under way after 5 steps and must not carry on in the new data.
    ViewLists::SetZindleSCVCount(*binder, kList, 90);
    Step(30);
    EXPECT_EQ(scroller->ScrollPosition(), 0) << "new data begin at their start";
}

TEST_F(Scroller, MovementsAreEased) {
    const auto at = [](Scrolling type, float time) { return ZindleScroller::Eased(type, 0, 300, time); };
    // Half of the time gives 1 - 0.5 * 0.5 = 0.75 of 300. The next two curves leave the range on
    // their way: spring goes above 300, easeInOutBack below 0.
    EXPECT_FLOAT_EQ(at(Scrolling::easeOutQuad, 0.5f), 225);
    EXPECT_NEAR(at(Scrolling::spring, 0.5f), 315, 3);
    EXPECT_NEAR(at(Scrolling::easeInOutBack, 0.25f), -29.9f, 0.1f);
    // Both ends are checked for the types from 1 up to easeInOutElastic; the cast needs their
    // values to follow each other without gaps.
    for (int type = 1; type <= static_cast<int>(Scrolling::easeInOutElastic); ++type) {
        EXPECT_NEAR(at(static_cast<Scrolling>(type), 0), 0, 0.4f) << type;
        EXPECT_NEAR(at(static_cast<Scrolling>(type), 1), 300, 0.4f) << type;
    }
    Make(100);
    bool isThere = false;
    scroller->JumpToDataIndex(6, 0, 0, false, Scrolling::easeOutQuad, 0.5f, [&] { isThere = true; });
    // This is about half of the time, so the list is near 0.75 * 360 = 270. It ends at 6 * 60,
    // without stopping before the spacing.
    Step(8);
    EXPECT_NEAR(scroller->ScrollPosition(), 270, 12);
    EXPECT_FALSE(isThere);
    Step(10);
    EXPECT_TRUE(isThere);
    EXPECT_EQ(scroller->ScrollPosition(), 360);
}

TEST_F(Scroller, CellsHearHowFarTheyAreFromTheMiddle) {
    Make(100, false, 0);
    std::map<int, float> values;
    ViewLists::SetAdjustPosCall(*binder, kList, MakeFunction([&](const ValueList& arguments) {
        auto* cell = static_cast<SceneObject*>(arguments[0].Get<Ref<Object>>().get());
        values[cell->GetComponent<ZindleScrollerCellView>()->dataIndex] = arguments[1].Get<float>();
        return Value();
    }),
                                1, 0);
    // The view shows 25 to 225 with its middle at 125, which is also the middle of row 2. Row 1
    // has its middle at 75, 50 away.
    scroller->SetScrollPosition(25);
    Step();
    ASSERT_TRUE(values.contains(2));
    EXPECT_GT(values[2], values[1]);
    EXPECT_GT(values[2], 0.9f);

    // With the first row at the top edge, its middle is 75 from that of the view and the next one
    // 25. The value is 1 - distance / 150, which gives 0.5 and 0.83. The map is emptied first, so
    // a row that hears nothing in this Step reads as 0 and fails.
    const auto check = [&](int first) {
        values.clear();
        Step();
        EXPECT_NEAR(values[first], 0.5f, 0.001f) << first;
        EXPECT_NEAR(values[first + 1], 1 - 25 / 150.0f, 0.001f) << first;
    };
    ViewLists::SetZindleSCVIndex(*binder, kList, 50);
    check(50);
    for (int i = 0; i < 2; ++i) { // also when they begin there already
        ViewLists::SetZindleSCVCount(*binder, kList, 100);
        check(0);
    }
    list->AddRect().sizeDelta.x *= 2;
    check(0);
}

TEST_F(Scroller, ItLetsItsFunctionsGo) {
    const ScriptFunction fill = Filling();
    // Counts the holders before the list gets the function. Once binder and list are gone the
    // number has to be the same again, or something still holds on to it.
    const long before = fill.GetBody().use_count();
    Make(10);
    ViewLists::SetZindleSCVController(*binder, kList, kRow, fill, fill);
    ViewLists::SetAdjustPosCall(*binder, kList, fill, 0, 1);
    binder->Dispose();
    EngineObject::Destroy(&list->GetSceneObject());
    Step();
    EXPECT_EQ(fill.GetBody().use_count(), before);
    EXPECT_EQ(rows.Objects(), 0u);
    EXPECT_EQ(resource->RetainCount(), 0);
}

} // namespace
} // namespace Orvan
