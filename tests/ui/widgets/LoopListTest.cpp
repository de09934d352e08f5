/*
 * Builds a scrolling list of pooled rows and checks which data indices its cells show after
 * swipes, jumps, count changes and hiding. LoopList::Make wires the list object, its content and
 * the binder, and the tests then drive it through List() and advance frames with Step. Each filled
 * cell is noted in rows, and Seen() and Fault() compare those notes with rule. The view is 200
 * wide and high and a cell 50, so four lines fit, and most expected numbers follow from that. A
 * changed totalCount has to reach rule.count as well before Fault() is asked.
 */
#include "ListFixture.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Slider.h"
#include "io/assets/ModelPoolMgr.h"
#include "ui/widgets/lists/PivrowRect.h"
#include "ui/widgets/lists/ViewLists.h"
#include "ui/widgets/scroll/CenterChild.h"
#include "ui/widgets/scroll/ListSettings.h"

namespace Orvan {
namespace {

// Hash of the same text that Make gives to the list object and to AddNames; List() finds the
// widget by it, so the three must stay equal.
constexpr int kLoop = EventHash(u"loop_rect");

class LoopList : public ListFixture {
protected:
    // Makes the list as views do; a grid when there are several cells in a line.
    void Make(int count, int perLine = 1, bool isAcross = false, bool isReversed = false) {
        // The name and the settings are in place before LoadWidget runs, since the binder looks
        // the widget up by this name.
        list->GetSceneObject().name = "loop_rect";
        auto* settings = list->AddComponent<WrapPrefabSize>();
        settings->scrollType =
            isAcross ? WrapPrefabSize::eScrollType::Horizontal : WrapPrefabSize::eScrollType::Verticle;
        settings->IsReversDirection = isReversed;
        content = &SceneObject::Create("content", list)->GetTransform();
        // Anchors and pivot share the corner where the rows begin, top left or, when reversed,
        // bottom left, so an anchoredPosition of zero means the start of the content.
        const Vec2 corner = isReversed ? Vec2{0, 0} : Vec2{0, 1};
        content->SetAnchors(corner, corner);
        content->AddRect().pivot = corner;
        content->AddRect().anchoredPosition = {0, 0};
        auto* fitter = content->AddComponent<ContentSizeFitter>();
        fitter->horizontalFit = fitter->verticalFit = FitMode::PreferredSize;
        if (perLine > 1) {
            // The start axis runs along a line, so indices fill one line before the next: with
            // four columns, 0 to 3 are the first line and 4 to 7 the second.
            auto* grid = content->AddComponent<GridLayoutGroup>();
            grid->cellSize = {50, 50};
            grid->constraint = isAcross ? GridConstraint::FixedRowCount : GridConstraint::FixedColumnCount;
            grid->startAxis = isAcross ? Axis::Vertical : Axis::Horizontal;
            grid->constraintCount = perLine;
        } else if (isAcross) {
            content->AddComponent<HorizontalLayoutGroup>();
        } else {
            content->AddComponent<VerticalLayoutGroup>();
        }
        binder->AddNames("loop_rect", loop_rect_);
        binder->LoadWidget();
        // What the rows are judged by. The pool bound grows with the line: 11 for single rows, 44
        // for a grid of four.
        rule = {.count = count, .pool = 11 * perLine, .isAcross = isAcross};
        ViewLists::SetLoopRect(*binder, kLoop, kRow, Noting(inits, "init"), Filling(), content);
        // SetLoopRect is not told how many rows there are, so the count is set before RefillCells
        // asks for the first ones.
        List().totalCount = count;
        List().RefillCells(0);
        Step();
    }

    PivrowRect& List() const { return *binder->GetWidget<PivrowRect>(loop_rect_, kLoop); }
    std::string Fault() const { return rows.Fault(*list, rule); }
    std::vector<int> Seen() const { return rows.Seen(*list, rule); }

    Transform* content = nullptr;
    ShownRows::Rule rule{};
    Lines inits;
};

// Runs upright and across, with single cells and with lines of four, through flings, jumps to the
// end and a jump while hidden.
TEST_F(LoopList, EveryRestShowsAnUnbrokenRange) {
    for (const bool isAcross : {false, true}) {
        for (const int perLine : {1, 4}) {
            SCOPED_TRACE(std::to_string(perLine) + (isAcross ? " across" : " upright"));
            // The test framework has already called SetUp once, so each round tears that scene
            // down first. The notes in rows outlive SetUp and are emptied by hand.
            TearDown();
            SetUp();
            rows = {};
            Make(1000, perLine, isAcross);
            // Later rows come when the finger goes up, later columns when it goes left.
            const Vec2 onwards = isAcross ? Vec2{-180, 0} : Vec2{0, 180};
            EXPECT_EQ(Seen().front(), 0);
            EXPECT_EQ(Fault(), "");
            for (int fling = 0; fling < 3; ++fling) {
                Swipe(onwards);
                EXPECT_EQ(Fault(), "") << "while it glides";
                Step(300);
                EXPECT_EQ(Fault(), "");
            }
            // Three swipes move the finger 540 units, or 10.8 lines of 50; gliding after each
            // release carries the list further.
            EXPECT_GT(Seen().front(), 10);

            // Row 999 alone can't fill the view, so the list has to move back until it ends with
            // 999. No Step comes between, so this must happen inside RefillCells.
            List().RefillCells(999);
            EXPECT_EQ(Seen().back(), 999) << "settled at once";
            EXPECT_EQ(Fault(), "");
            Swipe(-onwards);
            Step(300);
            EXPECT_LT(Seen().back(), 999);
            EXPECT_EQ(Fault(), "");

            // With four in a line, 6 belongs to the line of 4 to 7. Scrolling back must still
            // reach 0 with the lines whole.
            List().RefillCells(6); // in the middle of a line
            Swipe(-onwards);
            Step(300);
            EXPECT_EQ(Seen().front(), 0);
            EXPECT_EQ(Fault(), "");

            // A refill of a hidden list has to hold once the list is shown.
            list->GetSceneObject().SetActive(false);
            Step();
            List().RefillCells(500);
            list->GetSceneObject().SetActive(true);
            Step(100);
            EXPECT_EQ(Fault(), "");
        }
    }
}

// Three rows take 150 of the 200 units, so there is nothing to scroll and the content must rest at
// its start.
TEST_F(LoopList, FewRowsStayAtTheStart) {
    Make(3);
    EXPECT_THAT(Seen(), ElementsAre(0, 1, 2));
    Step(100);
    const float place = content->Rect()->anchoredPosition.y;
    EXPECT_NEAR(place, 0, 0.02f);
    List().RefillCells(0);
    EXPECT_THAT(Seen(), ElementsAre(0, 1, 2));

    // The smaller count is taken up by RefreshCells, which drops the cell of row 2.
    List().totalCount = 2;
    List().RefreshCells();
    EXPECT_THAT(Seen(), ElementsAre(0, 1));
    List().ClearCells();
    EXPECT_THAT(Seen(), IsEmpty());
    Step(5);
    // With no rows there is no way to measure a part of, and the position reads as the middle.
    EXPECT_EQ(List().GetNormalizedPosition(Axis::Vertical), 0.5f);
}

// The fill function runs inside OnBeginDrag here and hides the list under it; the drag must not
// survive that.
TEST_F(LoopList, ARowMayHideTheListAsItsDragBegins) {
    Make(100);
    const ScriptFunction fill = Filling();
    bool isHiding = false;
    ViewLists::SetLoopRect(*binder, kLoop, kRow, {}, MakeFunction([&](const ValueList& arguments) {
        // The exchange clears the flag, so the list is hidden once only, and a cleared flag later
        // proves that OnBeginDrag did fill a cell.
        if (std::exchange(isHiding, false)) list->GetSceneObject().SetActive(false);
        return fill(arguments[0], arguments[1]);
    }),
                           content);
    // 300 units are six rows, more than the four that fit, so the shown cells are all out of
    // sight.
    content->AddRect().anchoredPosition.y += 300; // new rows are needed
    isHiding = true;
    List().OnBeginDrag(*New<PointerData>());
    EXPECT_FALSE(isHiding);
    list->GetSceneObject().SetActive(true);
    EXPECT_FALSE(List().IsDragging());
}

// The init function runs once for a cell object, not for each fill: refreshing and refilling three
// rows reuses the three cells.
TEST_F(LoopList, CellsAreInitialisedWhenTheyCome) {
    Make(3);
    EXPECT_EQ(inits.size(), 3u);
    List().RefreshCells();
    List().RefillCells(0);
    EXPECT_EQ(inits.size(), 3u);
}

// The list stands at row 500 when its count drops to 23, so it has to travel back to rows that
// exist.
TEST_F(LoopList, ItShrinksBelowWhatIsSeen) {
    for (const int perLine : {1, 4}) {
        TearDown();
        SetUp();
        rows = {};
        Make(1000, perLine);
        List().RefillCells(500);
        rule.count = 23;
        List().totalCount = 23;
        List().RefreshCells();
        // Checked in each frame, because an index past the end could show up briefly on the way
        // back.
        for (int i = 0; i < 100; ++i) {
            Step();
            for (const int index : Seen())
                ASSERT_LT(index, 23);
        }
        EXPECT_EQ(Fault(), "");
        // In lines of four, 23 cells are five full lines and one of three, so the last line is
        // partly empty.
        EXPECT_EQ(Seen().back(), 22);
        // Emptied while hidden, the list must not bring its old cells back when it is shown.
        list->GetSceneObject().SetActive(false);
        List().totalCount = 0;
        List().RefreshCells();
        list->GetSceneObject().SetActive(true);
        Step(20);
        EXPECT_THAT(Seen(), IsEmpty());
    }
}

// A fill may call RefreshCells or RefillCells on the list that is filling. The inner call decides
// what is shown in the end.
TEST_F(LoopList, CellsMayChangeTheListWhileTheyAreFilled) {
    Make(40);
    std::function<void()> change;
    ViewLists::SetLoopRect(*binder, kLoop, kRow, {},
                           MakeFunction([&, fill = Filling()](const ValueList& arguments) {
                               fill(arguments[0], arguments[1]);
                               // Emptied before the call, since the call fills cells itself and
                               // would otherwise start the change again without end.
                               if (const auto call = std::exchange(change, nullptr)) call();
                               return Value();
                           }),
                           content);
    const auto check = [&](int first) {
        Step(100);
        EXPECT_EQ(Fault(), "");
        EXPECT_EQ(Seen().front(), first);
        // The range the list believes it shows must match its children; a cell lost or doubled by
        // the nested call would make them differ.
        EXPECT_EQ(List().ItemTypeEnd() - List().ItemTypeStart(), content->ChildCount());
    };
    change = [&] { List().RefreshCells(); };
    List().RefreshCells();
    check(0);
    Swipe({0, 180}); // it glides on and brings new cells
    // Nothing is called here: the next cell that the glide brings starts the refill during check.
    change = [&] { List().RefillCells(20); };
    check(20);
    // Of ten rows, four fit, so 3 can stay first; the furthest possible start is 6.
    change = [&] {
        rule.count = 10;
        List().totalCount = 10;
        List().RefillCells(3);
    };
    List().RefreshCells();
    check(3);
}

// Halfway along 1000 rows is about 498 rows away. Filling must stop at the hidden list instead of
// making cells past the pool bound of 11.
TEST_F(LoopList, ACellThatHidesTheListStopsItsGrowth) {
    Make(1000);
    const ScriptFunction fill = Filling();
    ViewLists::SetLoopRect(*binder, kLoop, kRow, {}, MakeFunction([&](const ValueList& arguments) {
        list->GetSceneObject().SetActive(false);
        return fill(arguments[0], arguments[1]);
    }),
                           content);
    List().SetNormalizedPosition(0.5f, Axis::Vertical);
    EXPECT_LE(static_cast<int>(rows.Objects()), rule.pool);
}

// The second template has one child, which rows of the first lack, so the child count tells from
// which template a cell was made.
TEST_F(LoopList, AnotherTemplateMakesOtherCells) {
    Make(100);
    SceneObject* other = SceneObject::Create("Other");
    SceneObject::Create("mark", &other->GetTransform());
    other->GetTransform().AddRect();
    auto* element = other->AddComponent<LayoutElement>();
    element->preferredWidth = element->preferredHeight = 50;
    loader.Add("UI/Other.prefab", other);
    ViewLists::SetLoopRect(*binder, kLoop, "UI/Other.prefab", {}, Filling(), content);
    Step(5);
    EXPECT_EQ(Fault(), "");
    ASSERT_GE(content->ChildCount(), 4);
    EXPECT_EQ(content->Child(0)->ChildCount(), 1);
}

// Make refills from 0, yet the last row, 99, is seen: in a reversed list that offset counts from
// the end. Pulling down then brings lower indices.
TEST_F(LoopList, AReversedListBeginsAtItsEnd) {
    Make(100, 1, false, true);
    EXPECT_EQ(Seen().back(), 99);
    EXPECT_EQ(Fault(), "");
    Swipe({0, -180});
    Step(300);
    EXPECT_LT(Seen().back(), 95);
    EXPECT_EQ(Fault(), "");
}

TEST_F(LoopList, ACellRestsInTheMiddleWhileOthersComeAndGo) {
    // A view of 240 holds 4.8 rows, so a row in the middle does not line up with the edges.
    list->AddRect().sizeDelta = {240, 240};
    Make(100);
    List().ItemSize = {50, 50};
    SceneObject* chosen = nullptr;
    list->AddComponent<LoopCenterChild>()->onCenter = [&](SceneObject* cell) { chosen = cell; };
    Step(2);
    for (const float way : {180, 150, 130, -90, 110, -100}) {
        // Cleared for each swipe, so that a cell chosen earlier can't pass for the new one.
        chosen = nullptr;
        Swipe({0, way});
        Step(200);
        ASSERT_NE(chosen, nullptr) << way;
        EXPECT_NEAR(list->ToLocal(chosen->GetTransform().Position()).y, 0, 0.1f) << way;
    }
}

// The way is counted in first rows: four of 100 fit, so 96 starts remain and half of them is 48.
TEST_F(LoopList, ItGoesToAPartOfTheWay) {
    Make(100);
    List().SetVerticalNormalizedPosition(0.5f);
    Step(100);
    EXPECT_EQ(Fault(), "");
    EXPECT_NEAR(Seen().front(), 48, 1);
    EXPECT_NEAR(List().GetNormalizedPosition(Axis::Vertical), 0.5f, 0.01f);
}

TEST_F(LoopList, AScrollbarShowsWhichPartOfTheDataIsSeen) {
    for (const bool isAcross : {false, true}) {
        TearDown();
        SetUp();
        // The bar is given to the list while it is hidden, so the list has it from the moment it
        // is shown.
        list->GetSceneObject().SetActive(false);
        Make(100, 1, isAcross);
        auto* bar = Add<Scrollbar>(Layer(ROOT_TOP), "bar");
        (isAcross ? List().horizontalScrollbar : List().verticalScrollbar) = bar;
        list->GetSceneObject().SetActive(true);
        const auto check = [&](float size, float value) {
            Step();
            EXPECT_NEAR(bar->GetSize(), size, 0.001f) << List().totalCount << " rows, across: " << isAcross;
            EXPECT_NEAR(bar->GetValue(), value, 0.001f) << List().totalCount << " rows, across: " << isAcross;
        };
        // The size is the part of the rows that fits, 4 of 100, and the value is the first row
        // divided by the rows that don't fit.
        check(0.04f, 0);
        List().totalCount = 200;
        check(0.02f, 0);
        List().RefillCells(98);
        // First row 98 of 200 gives 98 / (200 - 4) = 0.5.
        check(0.02f, 0.5f);
        List().totalCount = 104;
        List().RefreshCells();
        // The first row stays 98 when the count drops to 104, so the value becomes 98 / 100.
        check(4 / 104.0f, 0.98f);
    }
}

TEST_F(LoopList, NothingIsLeftWhenTheViewCloses) {
    const ScriptFunction fill = Filling();
    // Counted before the list gets the function; the same count at the end shows that no holder is
    // left.
    const long before = fill.GetBody().use_count();
    Make(100);
    ViewLists::SetLoopRect(*binder, kLoop, kRow, {}, fill, content);
    Swipe({0, 180});
    EXPECT_GT(inits.size(), 4u);
    EXPECT_TRUE(ModelPoolMgr::Instance().ContainKey(kRow));
    // The binder goes first, then the object, and Step lets the destruction finish before anything
    // is counted. TearDown disposes the binder a second time.
    binder->Dispose();
    EngineObject::Destroy(&list->GetSceneObject());
    Step();
    EXPECT_EQ(fill.GetBody().use_count(), before);
    EXPECT_FALSE(ModelPoolMgr::Instance().ContainKey(kRow));
    EXPECT_EQ(rows.Objects(), 0u);
    EXPECT_EQ(resource->RetainCount(), 0);
}

} // namespace
} // namespace Orvan
