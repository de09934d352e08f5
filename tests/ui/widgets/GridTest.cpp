/*
 * Scrolls grids that reuse a small pool of items and checks that what is seen stays an unbroken
 * range with the right data. A test calls Prepare, changes the settings it returns, and then calls
 * Show, which binds the widget, sets the template and count and lets the pool fill. SetCount
 * changes the expected rule together with the grid, so Fault compares the rows with the count last
 * given and returns an empty text when they agree. The tests then swipe, jump, resize, hide or
 * change data, mostly with frames in between.
 */
#include "ListFixture.h"
#include "engine/ui/Toggle.h"
#include "ui/widgets/lists/ViewLists.h"
#include "ui/widgets/lists/WrapContent.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {
namespace {

// The binder looks the grid up by this hash, so the name must match the content object and the one
// given to AddNames.
constexpr int kGrid = EventHash(u"grid_items");

class Grid : public ListFixture {
protected:
    // Makes the grid as views do; the settings are those of its template.
    WrapPrefabSize& Prepare(int perLine = 1, bool isAcross = false) {
        view = list->AddComponent<ScrollRectEx>();
        view->horizontal = isAcross;
        view->vertical = !isAcross;
        content = &SceneObject::Create("grid_items", list)->GetTransform();
        content->AddRect();
        view->content = content;
        auto* settings = content->AddComponent<WrapPrefabSize>();
        settings->CellSize = {50, 50};
        settings->maxPerLine = perLine;
        // Cells of 50 in the default view leave four lines in sight, and a fifth covers the one
        // that is partly scrolled in. With 4 per line the pool is 20.
        rule = {.count = 0, .pool = 5 * perLine, .isAcross = isAcross};
        return *settings;
    }

    void Show(int count) {
        binder->AddNames("grid_items", grid_);
        binder->LoadWidget();
        // The last argument is the number per line that the script asks for. A maxPerLine above 0
        // in the settings goes before it, so 1 does no harm to a grid of 4.
        ViewLists::SetGrid(*binder, kGrid, kRow, {}, Filling(), 1);
        SetCount(count);
        // Gives a frame to each item of the pool and a few more, for grids that grow by one item a
        // frame.
        Step(rule.pool + 3);
    }

    // With reposition the grid goes back to its start; without it the place is kept as far as the
    // new count allows.
    void SetCount(int count, bool reposition = true) {
        rule.count = count;
        ViewLists::SetGridCount(*binder, kGrid, count, reposition);
    }

    WrapContent& List() const { return *binder->GetWidget<WrapContent>(grid_, kGrid); }
    std::string Fault() const { return rows.Fault(*list, rule); }
    std::vector<int> Seen() const { return rows.Seen(*list, rule); }

    ScrollRectEx* view = nullptr;
    Transform* content = nullptr;
    ShownRows::Rule rule{};
};

TEST_F(Grid, EveryRestShowsAnUnbrokenRange) {
    for (const bool isAcross : {false, true}) {
        for (const int perLine : {1, 4}) {
            SCOPED_TRACE(std::to_string(perLine) + (isAcross ? " across" : " upright"));
            TearDown();
            SetUp();
            rows = {};
            Prepare(perLine, isAcross);
            // With 4 per line, 997 items are 249 full lines and one item.
            Show(997); // the last line is not full
            const Vec2 onwards = isAcross ? Vec2{-190, 0} : Vec2{0, 190};
            EXPECT_EQ(Seen().front(), 0);
            EXPECT_EQ(Fault(), "");
            for (int fling = 0; fling < 3; ++fling) {
                Swipe(onwards, 2);
                EXPECT_EQ(Fault(), "") << "while it glides";
                Step(300);
                EXPECT_EQ(Fault(), "");
            }
            EXPECT_GT(Seen().front(), 10);

            List().MoveToIndex(996);
            EXPECT_EQ(Seen().back(), 996);
            EXPECT_EQ(Fault(), "");
            Swipe(-onwards);
            Step(300);
            EXPECT_LT(Seen().back(), 996);
            EXPECT_EQ(Fault(), "");
            List().MoveToIndex(0);
            EXPECT_EQ(Seen().front(), 0);
            view->SetNormalizedPosition({0.5f, 0.5f}); // farther than the pool reaches
            Step();
            EXPECT_EQ(Fault(), "");
            EXPECT_NEAR(Seen().front(), 496, 6);

            // Clamped leaves no room to spring back from beyond the end, so both ways of returning
            // to ten items are covered.
            if (perLine == 1) view->movementType = MovementType::Clamped;
            SetCount(10, false);
            Step(300);
            EXPECT_EQ(Seen().back(), 9);
            EXPECT_EQ(Fault(), "");
        }
    }
}

TEST_F(Grid, ItIsCompleteHoweverOftenItWasHidden) {
    Prepare(4).FillChildInCoroutine = true;
    Show(0);
    SetCount(1000);
    // Three frames are too few to build the pool of 20, so each hiding falls into the growth.
    // Growing must go on afterwards without making items twice.
    for (int i = 0; i < 5; ++i) {
        Step(3);
        list->GetSceneObject().SetActive(false);
        Step(3);
        list->GetSceneObject().SetActive(true);
    }
    List().MoveToIndex(100); // waits
    Step(25);
    // Five lines of four: a start from scratch after some hiding would have left more objects.
    EXPECT_EQ(rows.Objects(), 20u);
    EXPECT_EQ(Fault(), "");
    EXPECT_THAT(Seen(), testing::Contains(100));

    list->GetSceneObject().SetActive(false);
    List().MoveToIndex(500);
    list->GetSceneObject().SetActive(true);
    // No frame passes after the grid is shown, so a jump made while hidden has to be carried out
    // by the showing itself.
    EXPECT_THAT(Seen(), testing::Contains(500));
    EXPECT_EQ(Fault(), "");

    list->GetSceneObject().SetActive(false);
    // A normalized height of 0 is the end of the list, hence item 999.
    view->SetNormalizedPosition({0, 0});
    list->GetSceneObject().SetActive(true);
    Step(2);
    EXPECT_THAT(Seen(), testing::Contains(999));

    list->GetSceneObject().SetActive(false);
    List().MoveToIndex(700);
    // The goal of 700 is asked for first and then lies beyond the 600 items, so the last one, 599,
    // is shown.
    SetCount(600, false);
    list->GetSceneObject().SetActive(true);
    EXPECT_THAT(Seen(), testing::Contains(599));
}

TEST_F(Grid, ItScrollsToItems) {
    WrapPrefabSize& settings = Prepare();
    settings.curTargeType = WrapPrefabSize::eCurTargeType::Top;
    settings.DirectRight = &Add<Button>(Layer(ROOT_TOP), "next", {10, 10}, {0, 200})->GetSceneObject();
    settings.DirectLeft = &Add<Button>(Layer(ROOT_TOP), "back", {10, 10}, {0, -200})->GetSceneObject();
    Show(100);
    EXPECT_FALSE(settings.DirectLeft->ActiveSelf());
    // The second 30 is a way of no length and must end as well. For 99 the first row seen is 96,
    // as the last four rows fill the view.
    for (const int index : {30, 30, 5, 99}) {
        List().ScrollWithSpeed(index, 10);
        Step(100);
        EXPECT_EQ(Seen().front(), std::min(index, 96));
        EXPECT_EQ(Fault(), "");
    }
    EXPECT_TRUE(settings.DirectLeft->ActiveSelf());
    EXPECT_FALSE(settings.DirectRight->ActiveSelf());
    settings.DirectLeft->GetComponent<Button>()->Click();
    Step(50);
    EXPECT_THAT(audio->played, ElementsAre("615"));

    // A finger ends the way, for good.
    List().ScrollToIndex(10);
    Step(3);
    Swipe({0, 20});
    Step(100);
    const std::vector<int> seen = Seen();
    // The way from the end to row 10 was broken off after a few frames, so the list must still be
    // far from its goal. Showing it again must not take up the way.
    EXPECT_GT(seen.front(), 40);
    list->GetSceneObject().SetActive(false);
    list->GetSceneObject().SetActive(true);
    EXPECT_EQ(Seen(), seen);

    // These lie just outside 0 to 99, and such a request leaves the list where it is.
    for (const int index : {-1, 100}) {
        List().ScrollToIndex(index);
        Step(10);
        EXPECT_EQ(Seen(), seen);
    }
}

TEST_F(Grid, FewItemsLieInTheMiddle) {
    WrapPrefabSize& settings = Prepare(1, true);
    settings.CenterAlignment = true;
    Show(3);
    EXPECT_THAT(Seen(), ElementsAre(0, 1, 2));
    EXPECT_EQ(content->RectSize(), list->RectSize());
    const auto middleOf = [&](int index) {
        return list->ToLocal(content->Child(index)->Position()).ToVec2();
    };
    // Three cells of 50 take 150 and are laid around the middle, so item 1 is at 0. Two take 100,
    // which puts item 0 at -25.
    EXPECT_EQ(middleOf(1), (Vec2{0, 0}));
    list->GetSceneObject().SetActive(false);
    // The count changes while the grid is hidden, so the new alignment has to be made when it is
    // shown, before any frame.
    SetCount(2, false);
    list->GetSceneObject().SetActive(true);
    EXPECT_EQ(middleOf(0), (Vec2{-25, 0}));
    EXPECT_THAT(Seen(), ElementsAre(0, 1));
    SetCount(0);
    EXPECT_THAT(Seen(), IsEmpty());
    EXPECT_EQ(List().CurIndex(), -1);
}

TEST_F(Grid, ItComesToRestOnAnItem) {
    Prepare();
    Show(100);
    Lines centred;
    ViewLists::AddCenterComp(*binder, kGrid, MakeFunction([&](const ValueList& arguments) {
        centred.push_back(arguments[1].ToText());
        return Value();
    }),
                             3);
    int arrivals = 0;
    // Lets the list settle on its first item before arrivals are counted, so that each fling adds
    // exactly one.
    Step(50);
    auto& snapping = *list->GetComponent<CenterChild>();
    snapping.onCenter = [&](SceneObject*) { ++arrivals; };
    for (int fling = 1; fling <= 3; ++fling) {
        Swipe({0, 90});
        Step(300);
        EXPECT_EQ(arrivals, fling);
        EXPECT_EQ(Fault(), "");
        const Vec3 middle = list->ToLocal(snapping.centerChild->GetTransform().Position());
        EXPECT_NEAR(middle.y, 0, 0.01f);
        EXPECT_EQ(centred.back(), std::to_string(List().CurIndex()));
    }
    SwipeAndHide({0, 70});
    Step(50);
    // Hiding ends the drag without a lifted finger, and the list still has to reach an item and
    // report it once.
    EXPECT_EQ(arrivals, 4);
    DragWithTwo({0, 70});
    Step(50);
    EXPECT_EQ(arrivals, 4) << "a finger still holds it";
    Input::Lift(1);
    Step(50);
    EXPECT_EQ(arrivals, 5);

    // Three rows are 150 high and do not fill the view. Thrown out of its bounds, the list must
    // still come to rest on a row and not on its edge.
    SetCount(3);
    Swipe({0, -57}, 3); // it is fast enough to leave its bounds
    Step(100);
    EXPECT_NEAR(list->ToLocal(snapping.centerChild->GetTransform().Position()).y, 0, 0.01f);
}

TEST_F(Grid, NobodyHearsOfARowThatGoes) {
    Prepare();
    Show(100);
    std::vector<int> centred;
    ViewLists::AddCenterComp(*binder, kGrid, MakeFunction([&](const ValueList& arguments) {
        centred.push_back(arguments[1].Get<int>());
        return Value();
    }),
                             3);
    List().MoveToIndex(50);
    Step(50);
    centred.clear();
    // Row 50 is gone with a count of 50, and the grid goes back to its start, where the row in the
    // middle is below 3. Each also accepts an empty list, so silence would pass too.
    SetCount(50);
    Step(50);
    EXPECT_THAT(centred, testing::Each(testing::Lt(3)));
}

TEST_F(Grid, ItsItemsKeepTheirCallsUntilTheNextTemplateIsThere) {
    Prepare().maxPerLine = 0; // as the script says
    Show(10);
    Lines made, filled;
    loader.isSlow = true;
    ViewLists::SetGrid(*binder, kGrid, kRow, Noting(made, "made"), Noting(filled, "filled"), 0);
    // The new template is still on its way. The old items serve the new count with their old
    // functions, which is why Fault stays empty while filled does too.
    SetCount(20);
    List().UpdateData();
    Step();
    EXPECT_THAT(filled, IsEmpty()) << "nobody has made them known to it";
    EXPECT_EQ(Fault(), "");
    loader.Arrive();
    Step(8);
    // One item per line makes a pool of five, and each is made known to the new function once.
    EXPECT_EQ(made.size(), 5u);
    EXPECT_GE(filled.size(), 5u);
}

TEST_F(Grid, AnItemMayHideTheGridThatGrows) {
    Prepare();
    Show(2);
    const ScriptFunction fill = Filling();
    bool isHiding = false;
    // The wrapper passes its arguments on to the usual filling, so the rows are still recorded.
    // The first filling hides the list from within the call that adds rows.
    ViewLists::SetGrid(*binder, kGrid, kRow, {}, MakeFunction([&](const ValueList& arguments) {
        if (isHiding) list->GetSceneObject().SetActive(false);
        return fill(arguments[0], arguments[1]);
    }),
                       1);
    Step(5);
    isHiding = true;
    SetCount(30);
    // SetCount fills the first rows before it returns, so the flag can be dropped here; the rest
    // then grows after the list is shown.
    isHiding = false;
    list->GetSceneObject().SetActive(true);
    Step(10);
    EXPECT_EQ(Fault(), "");

    view->onValueChanged +=
        [&](Vec2) { EXPECT_TRUE(list->GetSceneObject().ActiveSelf()) << "a hidden list tells nothing"; };
    isHiding = true;
    // Twice the height needs more rows, and filling them hides the list in the middle of its own
    // update. It must not report a new position after that.
    list->AddRect().sizeDelta = {200, 400};
    Step(2);
    EXPECT_FALSE(list->GetSceneObject().ActiveSelf());
}

TEST_F(Grid, ARowMaySendAllAwayAsTheyAppear) {
    auto* row = Add<Toggle>(Layer(ROOT_TOP), "row");
    row->GetSceneObject().SetActive(false);
    SceneObject::Create("part", &row->GetTransform());
    // The group lets one toggle be on at a time. When another goes off, its handler unloads the
    // whole grid, from inside the loop that is showing the rows.
    row->SetGroup(Add<ToggleGroup>(Layer(ROOT_TOP), "group"));
    constexpr const char* kPooled = "UI/Activity/SignGrid.prefab";
    loader.Add(kPooled, &row->GetSceneObject());
    WrapPrefabSize& settings = Prepare();
    settings.FillChildInCoroutine = true;
    settings.CoroutineWaitSeconds = 0.1f;
    Show(0);
    ViewLists::SetGrid(*binder, kGrid, kPooled, MakeFunction([&](const ValueList& arguments) {
        arguments[0].AsObject<SceneObject>()->GetComponent<Toggle>()->onValueChanged += [&](bool isOn) {
            if (!isOn) content->GetSceneObject().SendMessage("UnLoad");
        };
        return Value();
    }),
                       {}, 1);
    SetCount(30);
    Step(30);
    SetCount(30); // hides the rows, and shows one after the other
    for (int i = 0; i < content->ChildCount(); ++i)
        content->Child(i)->GetComponent<Toggle>()->SetIsOn(true);
    SetCount(30); // shows them at once, and only one stays on
    EXPECT_EQ(content->ChildCount(), 0);
}

TEST_F(Grid, APacedGridMayBeHiddenByItsFirstRow) {
    WrapPrefabSize& settings = Prepare();
    settings.FillChildInCoroutine = true;
    settings.CoroutineWaitSeconds = 0.1f;
    Show(30);
    Step(30);
    const ScriptFunction fill = Filling();
    int fills = 0, moved = 0;
    ViewLists::SetGrid(*binder, kGrid, kRow, {}, MakeFunction([&](const ValueList& arguments) {
        if (++fills == 1) list->GetSceneObject().SetActive(false);
        // The shift tells fillings of the two rounds apart: rows filled in the second round carry
        // index + 10.
        return fill(arguments[0], arguments[1].Get<int>() + moved);
    }),
                       1);
    Step(2);
    list->GetSceneObject().SetActive(true);
    Step(50);
    EXPECT_EQ(Fault(), "");
    fills = 0;
    moved = 10;
    SetCount(30);
    list->GetSceneObject().SetActive(true);
    Step(50);
    // Had the grid left out rows after it was hidden by the first one, they would still show their
    // former numbers.
    EXPECT_THAT(Seen(), ElementsAre(10, 11, 12, 13));
}

TEST_F(Grid, WithoutSettingsItsLinesAreAsTheScriptSays) {
    // Without settings only the script's 3 is left. Show would pass 1, so its steps are written
    // out here; five lines of three make 15 objects.
    EngineObject::DestroyNow(&Prepare(3));
    binder->AddNames("grid_items", grid_);
    binder->LoadWidget();
    ViewLists::SetGrid(*binder, kGrid, kRow, {}, Filling(), 3);
    SetCount(30);
    Step(rule.pool + 3);
    EXPECT_EQ(Fault(), "");
    EXPECT_EQ(rows.Objects(), 15u);
}

TEST_F(Grid, ItGoesThereAndBackWithinAFrame) {
    Prepare();
    Show(100);
    List().MoveToIndex(50);
    // Height 1 is the start, where the list stood before the frame. Its position looks unchanged,
    // yet the rows were laid out around 50 and have to be brought back.
    view->SetNormalizedPosition({0, 1});
    Step(2);
    EXPECT_EQ(Fault(), "");
    EXPECT_THAT(Seen(), ElementsAre(0, 1, 2, 3));
}

TEST_F(Grid, ItFillsAViewThatGrows) {
    for (const bool isAcross : {false, true}) {
        TearDown();
        SetUp();
        rows = {};
        Prepare(2, isAcross);
        Show(200);
        List().MoveToIndex(50);
        for (const Vec2 size : {Vec2{500, 600}, Vec2{120, 100}, Vec2{200, 300}}) {
            const int first = Seen().front();
            list->AddRect().sizeDelta = size;
            // The tallest view shows 600 / 50 = 12 lines; 28 allows for 14 lines of two. The rows
            // are not given up when the view shrinks, so the limit stays.
            rule.pool = 28;
            Step(40);
            EXPECT_EQ(Fault(), "") << size.x;
            EXPECT_THAT(Seen(), testing::Contains(first));
            for (const float part : {0.0f, 1.0f, 0.4f}) {
                view->SetNormalizedPosition({part, part});
                Step(2);
                EXPECT_EQ(Fault(), "") << size.x << " at " << part;
            }
            List().MoveToIndex(50);
        }
        // At its start it stays there, and rests.
        List().MoveToIndex(0);
        for (const Vec2 size : {Vec2{260, 333}, Vec2{500, 600}, Vec2{200, 300}}) {
            list->AddRect().sizeDelta = size;
            for (int frame = 0; frame < 20; ++frame) {
                Step();
                // The start of the content must sit in the upper left corner of the view in each
                // frame, also in the first after a change, so it may neither drift nor spring.
                EXPECT_EQ(List().GetGridRootPos(), (Vec2{-size.x / 2, size.y / 2})) << "frame " << frame;
            }
        }
    }
}

TEST_F(Grid, ItIsCompleteWhenDataGoWhileItStandsAtTheirEnd) {
    Prepare(2);
    Show(60);
    List().ScrollWithSpeed(59, 8);
    Step(3);
    // Three frames into the glide towards item 59 only 20 items are left.
    SetCount(20); // the glide has lost its goal
    Step(300);
    EXPECT_EQ(Fault(), "");

    Swipe({0, 90});
    SetCount(30);
    Step(100);
    EXPECT_EQ(Seen().front(), 0) << "other data are seen from their start";

    view->movementType = MovementType::Clamped;
    List().MoveToIndex(19);
    // Four items are two lines and fit into the view, so the list has no way to scroll; it must
    // then find its place again as items come back.
    for (const int count : {4, 6, 20}) {
        SetCount(count, false);
        Step(5);
        EXPECT_EQ(Fault(), "") << count;
    }
}

TEST_F(Grid, NothingIsLeftWhenTheViewCloses) {
    const ScriptFunction fill = Filling();
    Lines finished;
    const ScriptFunction finish = Noting(finished, "finish");
    // Both counts include the local copies, and the Retain below does the same for the template,
    // so each must return to its baseline and not to zero.
    const long fills = fill.GetBody().use_count(), finishes = finish.GetBody().use_count();
    resource->Retain();
    const int held = resource->RetainCount();
    Prepare();
    Show(0);
    // Replaces the filling that Show has set with the one whose copies are counted.
    ViewLists::SetGrid(*binder, kGrid, kRow, {}, fill, 1);
    List().OnCreateFinish = finish;
    SetCount(100);
    Step(10);
    EXPECT_EQ(finished, Lines{"finish"});
    // The binder goes first and the objects after it. The Step then lets the destruction take
    // place before the counts are read.
    binder->Dispose();
    EngineObject::Destroy(&list->GetSceneObject());
    Step();
    EXPECT_EQ(fill.GetBody().use_count(), fills);
    EXPECT_EQ(finish.GetBody().use_count(), finishes);
    EXPECT_EQ(resource->RetainCount(), held);
    EXPECT_EQ(rows.Objects(), 0u);
}

TEST_F(Grid, MarkersAreReachedAtOnce) {
    view = list->AddComponent<ScrollRectEx>();
    view->vertical = false;
    content = &SceneObject::Create("map", list)->GetTransform();
    content->AddRect().sizeDelta = {1000, 200};
    view->content = content;
    auto* points = content->AddComponent<CenterToPoint>();
    for (const float x : {-300.0f, 0.0f, 300.0f}) {
        points->Points.push_back(
            &Add<Empty4Raycast>(content->GetSceneObject(), "p", {1, 1}, {x, 0})->GetTransform());
    }
    // The request is kept until the first frame. To bring the point at 300 to the middle, the
    // content has to move to -300.
    points->CenterToChildByIndex(2); // before it has started
    EXPECT_EQ(content->LocalPosition().x, 0);
    Step();
    EXPECT_EQ(content->LocalPosition().x, -300);
    points->CenterToChildByIndex(0);
    EXPECT_EQ(content->LocalPosition().x, 300);
    Swipe({-60, 0}, 20);
    Step(200);
    // The drag takes the content from 300 towards 240, which is still nearer to the first marker
    // than to the one at 0, so it returns.
    EXPECT_NEAR(content->LocalPosition().x, 300, 0.01f);
}

} // namespace
} // namespace Orvan
