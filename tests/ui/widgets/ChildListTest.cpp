/*
 * Drives lists of children and paged views frame by frame and checks what the scripts are told and
 * which objects are left. ChildList reloads rows under one parent, logs the script calls in order
 * and drains that log between checks, so each expectation covers just the calls since the last
 * one. Pages builds a horizontal scroll view with page settings and a strip of dots on the same
 * fixture, then turns pages by script, finger and wheel. Work is spread over frames, so a check
 * counts on the Step before it, and objects passed to Destroy are checked after one more Step.
 */
#include "ListFixture.h"
#include "engine/ui/Toggle.h"
#include "ui/LuaComponent.h"
#include "ui/ViewTool.h"
#include "ui/controls/ButtonEx.h"
#include "ui/widgets/lists/PageView.h"
#include "ui/widgets/lists/ViewChildren.h"
#include "ui/widgets/lists/ViewLists.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {
namespace {

class ChildList : public ListFixture {
protected:
    void SetUp() override {
        ListFixture::SetUp();
        parent = &list->GetSceneObject();
    }

    // Notes "name index".
    ScriptFunction Note(const std::string& name) {
        // The second argument is the index, so a call for row 2 is logged as "fill 2". A call
        // without arguments, as for "done", logs the bare name; testing for empty first keeps
        // arguments[1] in range.
        return MakeFunction([this, name](const ValueList& arguments) {
            calls.push_back(arguments.empty() ? name : name + " " + arguments[1].ToText());
            return Value();
        });
    }

    void Reload(int count) {
        ViewTool::ReloadLuaChildWithPath(*parent, path, count, Note("init"), Note("fill"), Note("done"),
                                         false);
    }

    // Hands over the log and leaves it empty, so a second call returns just what was noted in
    // between.
    Lines Calls() { return std::exchange(calls, {}); }
    // Hidden children are kept for reuse, so ChildCount alone would not tell how many rows are in
    // use.
    int Shown() const {
        int shown = 0;
        for (int i = 0; i < list->ChildCount(); ++i)
            shown += list->Child(i) && list->Child(i)->GetSceneObject().ActiveSelf();
        return shown;
    }

    SceneObject* parent = nullptr;
    std::string path = kRow;
    Lines calls;
};

TEST_F(ChildList, ChildrenComeOneAFrameAndStay) {
    // This child does not add to the total: three rows are asked for and ChildCount is 3 at the
    // end, not 4.
    SceneObject::Create("authored", list);
    Reload(3);
    EXPECT_EQ(Calls(), (Lines{"init 0", "fill 0"}));
    Step();
    EXPECT_EQ(Calls(), (Lines{"init 1", "fill 1"}));
    // Hiding stops the growth at two rows. Showing the parent again fills those two anew at once,
    // without a second init, and the third follows in a later frame.
    parent->SetActive(false); // in the middle
    Step();
    parent->SetActive(true);
    EXPECT_EQ(Calls(), (Lines{"fill 0", "fill 1"}));
    Step(3);
    EXPECT_EQ(Calls(), (Lines{"init 2", "fill 2", "done"}));
    EXPECT_EQ(list->Child(2)->GetSceneObject().name, "2");

    // A negative count acts as zero: "done" comes at once and the rows are hidden, not destroyed.
    // That is why the next Reload needs no init.
    Reload(-3);
    EXPECT_EQ(Calls(), Lines{"done"});
    EXPECT_EQ(Shown(), 0);
    // A reload of a hidden parent calls nothing until it is shown. Both rows exist by then, so
    // both fills and "done" come in the same frame.
    parent->SetActive(false);
    Reload(2);
    EXPECT_THAT(Calls(), IsEmpty());
    parent->SetActive(true);
    EXPECT_EQ(Calls(), (Lines{"fill 0", "fill 1", "done"}));
    EXPECT_EQ(Shown(), 2);
    EXPECT_EQ(list->ChildCount(), 3);
}

TEST_F(ChildList, AChildMayHideTheListThatGrows) {
    Reload(2);
    Step(5);
    // Hides the parent on the first fill only. The log must be empty before the reload to arm it,
    // and the push after the test keeps the later fills from hiding the parent again.
    const ScriptFunction hide = MakeFunction([this](const ValueList&) {
        if (calls.empty()) parent->SetActive(false);
        calls.push_back("fill");
        return Value();
    });
    Calls();
    ViewTool::ReloadLuaChildWithPath(*parent, path, 4, {}, hide, {}, false);
    parent->SetActive(true);
    Step(5);
    EXPECT_EQ(Shown(), 4);
}

TEST_F(ChildList, ReloadingOftenHoldsNothingTwice) {
    const ScriptFunction fill = Note("fill");
    // The use count of the function's body tells how many copies are held. The local fill counts
    // too, so the baseline is compared, not zero.
    const long before = fill.GetBody().use_count();
    // The test's own hold gives a baseline to which the count must return once the parent is
    // destroyed.
    resource->Retain();
    const int held = resource->RetainCount();
    for (int i = 0; i < 5; ++i)
        ViewTool::ReloadLuaChildWithPath(*parent, kRow, 2, {}, fill, {}, false);
    Step(5);
    const long during = fill.GetBody().use_count();
    // A sixth reload with the same function must replace the copy that is held, so the count stays
    // as it was after five.
    ViewTool::ReloadLuaChildWithPath(*parent, kRow, 2, {}, fill, {}, false);
    EXPECT_EQ(fill.GetBody().use_count(), during);
    EngineObject::Destroy(parent);
    Step();
    EXPECT_EQ(fill.GetBody().use_count(), before);
    EXPECT_EQ(resource->RetainCount(), held);
}

TEST_F(ChildList, AViewThatHasNeverBeenShownLeavesNothing) {
    resource->Retain();
    const int held = resource->RetainCount();
    SceneObject* closed = SceneObject::Create("closed");
    closed->SetActive(false);
    ViewTool::ReloadLuaChildWithPath(*closed, kRow, 2, {}, {}, {}, false);
    // All three users are added while the object is inactive and is never shown. Each holds the
    // template once, hence held + 3, and destroying the object must give back all three.
    closed->AddComponent<WrapContent>()->Set(kRow, nullptr, nullptr);
    closed->AddComponent<PageView>()->Set(kRow, ScriptFunction(), ScriptFunction());
    Step(5);
    EXPECT_EQ(resource->RetainCount(), held + 3);
    EngineObject::Destroy(closed);
    Step();
    EXPECT_EQ(resource->RetainCount(), held);
}

TEST_F(ChildList, HeavyItemsGoFromViewToView) {
    path = "UI/Activity/SignGrid.prefab";
    SceneObject* model = SceneObject::Create("Sign");
    SceneObject* rewards = SceneObject::Create("rewards", &model->GetTransform());
    loader.Add(path, model);
    Reload(2);
    Step(4);
    SceneObject* item = &list->Child(0)->GetSceneObject();
    // From here on this is the copy inside the first item, not the child of the model, so the
    // inner list belongs to the item and travels with it.
    rewards = &item->GetTransform().Child(0)->GetSceneObject();
    ViewTool::ReloadLuaChild(*rewards, *resource->Prefab(), 2, {}, {}, {}, false);
    Step(4);
    // A Ref tests false once its object is gone, which a plain pointer could not show after the
    // unload.
    const Ref<ReloadChildCompoent> inner = rewards->GetComponent<ReloadChildCompoent>();

    // The next view opens within the frame in which the first one closes.
    parent->SendMessage("UnLoad");
    EXPECT_EQ(list->ChildCount(), 0);
    EXPECT_FALSE(inner);
    SceneObject& next = Add<Empty4Raycast>(Layer(ROOT_TOP), "next")->GetSceneObject();
    // The unload has parked the item under its path, and the same object comes back with the new
    // name, at position zero and scale one, whatever it had in the former list.
    EXPECT_EQ(ViewChildren::AddPrefabChildByParent(*binder, &next, path, "taken"), item);
    EXPECT_EQ(item->name, "taken");
    EXPECT_EQ(item->GetTransform().LocalPosition(), Vec3::Zero);
    EXPECT_EQ(item->GetTransform().LocalScale(), Vec3::One);
    calls.clear();
    // The two inner children outlived the list that made them, but the new one does not know them.
    // It runs init for both, then fills only the first, as the count is 1.
    ViewTool::ReloadLuaChild(*rewards, *resource->Prefab(), 1, Note("init"), Note("fill"), Note("done"),
                             false);
    EXPECT_EQ(Calls(), (Lines{"init 0", "init 1", "fill 0", "done"})) << "its own children are used again";
    Step();
    // The former inner list went away in the same frame in which the new one was made for this
    // object. Its end must not take the new entry out of the registry.
    EXPECT_TRUE(AllReloadChildComponent::ContainsKey(*rewards));

    // A list that gets another template parks its items as those of the former one.
    Reload(1);
    Step(3);
    const Ref<SceneObject> sign = &list->Child(0)->GetSceneObject();
    path = "UI/MainPanel/tmpRes.prefab";
    SceneObject* heavy = SceneObject::Create("Heavy");
    SceneObject::Create("part", &heavy->GetTransform());
    loader.Add(path, heavy);
    Reload(1);
    Step(3);
    EXPECT_NE(&list->Child(0)->GetSceneObject(), sign.get());
    // The list already uses the new path here, yet sign has to be found under the old one. Parked
    // under the new path, it would be handed out as the wrong kind of item.
    EXPECT_EQ(ViewChildren::AddPrefabChildByParent(*binder, &next, "UI/Activity/SignGrid.prefab", ""),
              sign.get());

    // Others stay with their view.
    path = kRow;
    ReloadChildCompoent& plain = ReloadChildCompoent::Get(next, nullptr, nullptr, path, nullptr, nullptr);
    plain.SetCount(3);
    Step(5);
    plain.UnLoad();
    // The unload of the pooled items above left no child behind; with rows of kRow three children
    // remain under their parent.
    EXPECT_EQ(next.GetTransform().ChildCount(), 3);
}

class Pages : public ChildList {
protected:
    // The hash must be made from the same name that the content object and AddNames use, or the
    // binder would not find the view.
    static constexpr int kPages = EventHash(u"pageView_bag");

    // Builds the view, its settings and one dot, loads the widget and lets 20 frames pass.
    // isFullSize has to be set before the call. With a count of 0 no count is given, so a test can
    // make its own first request.
    void Make(int perPage, int count, PageViewConfig::eMoveType type = PageViewConfig::eMoveType::Speed) {
        loader.AddTemplate("UI/Common/prefab_common_empty.prefab", R"({"name": "page", "rect": {}})");
        auto* view = list->AddComponent<ScrollRectEx>();
        view->vertical = false;
        SceneObject* content = SceneObject::Create("pageView_bag", list);
        content->GetTransform().AddRect();
        view->content = &content->GetTransform();
        config = content->AddComponent<PageViewConfig>();
        config->EachPageCount = perPage;
        // Four items make a page of 2 by 2, and sixteen make one of 4 by 4.
        config->maxPerLine = perPage > 4 ? 4 : 2;
        config->MoveType = type;
        config->IsFullSize = isFullSize;
        SceneObject* strip = SceneObject::Create("dots", &Layer(ROOT_TOP).GetTransform());
        strip->AddComponent<ToggleGroup>();
        SceneObject::Create("dot", &strip->GetTransform())->AddComponent<Toggle>();
        config->pageIndex = strip->AddComponent<PageIndex>();
        binder->AddNames("pageView_bag", pageView_);
        binder->LoadWidget();
        View().Set(kRow, {}, Filling());
        if (count > 0) View().SetCellCount(count, true);
        Step(20);
    }

    PageView& View() const { return *binder->GetWidget<PageView>(pageView_, kPages); }
    // The limits of 100 are wider than any check needs, so this only reads what is seen; the drag
    // test checks the pool with limits of its own.
    std::vector<int> Seen() const { return rows.Seen(*list, {.count = 100, .pool = 100, .isAcross = true}); }

    // Gives the place of the first toggle that is on, in the order of the group, or -1 when none
    // is.
    int Dot() const { // that is on
        const std::vector<Ref<Toggle>>& dots = config->pageIndex->GetComponent<ToggleGroup>()->Toggles();
        for (std::size_t i = 0; i < dots.size(); ++i)
            if (dots[i]->IsOn()) return static_cast<int>(i);
        return -1;
    }

    PageViewConfig* config = nullptr;
    bool isFullSize = true;
};

TEST_F(Pages, EachShowsItsShare) {
    Make(4, 10);
    Lines centred;
    ViewLists::AddPageViewCenter(*binder, kPages, MakeFunction([&](const ValueList& arguments) {
        centred.push_back(arguments[1].ToText());
        return Value();
    }));
    EXPECT_THAT(Seen(), testing::UnorderedElementsAre(0, 1, 2, 3));
    // Ten items at four a page need three pages, the last with items 8 and 9 only.
    EXPECT_EQ(config->pageIndex->Count(), 3);
    for (const int count : {20, 10}) { // further dots are copies of the first one, which is on
        View().SetCellCount(count, false);
        Step(10);
        EXPECT_EQ(Dot(), 0);
    }
    View().MoveToIndex(9);
    Step(5);
    EXPECT_THAT(Seen(), testing::UnorderedElementsAre(8, 9));
    EXPECT_EQ(Dot(), 2);
    View().ScollTo(7);
    Step(60);
    EXPECT_EQ(View().GetIndex(), 1);
    EXPECT_THAT(Seen(), testing::UnorderedElementsAre(4, 5, 6, 7));
    EXPECT_EQ(Dot(), 1);
    // The function is told the page, not the item: 9 / 4 is page 2 and 7 / 4 is page 1. The
    // changes of count on page 0 are not reported.
    EXPECT_EQ(centred, (Lines{"2", "1"}));
    EXPECT_EQ(config->CellSize, (Vec2{50, 50}));

    SceneObject* other = SceneObject::Create("Other");
    SceneObject::Create("mark", &other->GetTransform());
    loader.Add("UI/Other.prefab", other);
    // The count is not given again, so the view has to keep its 10 items and start over at the
    // first page. The child "mark" shows which template a cell was made from.
    View().Set("UI/Other.prefab", {}, Filling());
    Step(20);
    EXPECT_THAT(Seen(), testing::UnorderedElementsAre(0, 1, 2, 3));
    const Transform& page = *list->Child(0)->Child(0);
    for (int i = 0; i < page.ChildCount(); ++i)
        EXPECT_EQ(page.Child(i)->ChildCount(), 1) << "made from the new template";

    View().SetCellCount(0, true);
    EXPECT_THAT(Seen(), IsEmpty());
}

TEST_F(Pages, TheyGrowWithTheirView) {
    Make(4, 40);
    // Item 9 lies on page 2, which holds 8 to 11. A new size moves every page, so the view must be
    // put back on the same page, not left at the same offset.
    View().MoveToIndex(9);
    for (const Vec2 size : {Vec2{500, 200}, Vec2{150, 100}}) {
        list->AddRect().sizeDelta = size;
        Step(20);
        EXPECT_EQ(View().GetIndex(), 2);
        EXPECT_THAT(Seen(), testing::UnorderedElementsAre(8, 9, 10, 11));
    }
}

TEST_F(Pages, OneDotIsOnHoweverLateItComes) {
    Make(1, 0);
    View().SetCellCount(14, true);
    View().MoveToIndex(8); // there before its dot
    Step(20);
    EXPECT_EQ(Dot(), 8);
}

TEST_F(Pages, DragsTurnThem) {
    for (const auto type : {PageViewConfig::eMoveType::Speed, PageViewConfig::eMoveType::Distance}) {
        // SetUp has run once before the body, so each round takes that scene down first and builds
        // a new one. The record of rows is emptied too, since it would still know objects of the
        // old scene.
        TearDown();
        SetUp();
        rows = {};
        Make(16, 48, type);
        config->MoveDistance = 50;
        config->move2NextSpeed = 300;
        // The pool of 32 is two pages of 16, as many as can be seen while one gives way to the
        // next. Both move types must give the same answers: the short quick drags of 80 also
        // exceed the distance of 50.
        const auto drag = [&](float way, int frames) {
            Swipe({way, 0}, frames);
            Step(60);
            EXPECT_EQ(rows.Fault(*list, {.count = 48, .pool = 32, .isAcross = true}), "");
            return View().GetIndex();
        };
        EXPECT_EQ(drag(-80, 3), 1);
        EXPECT_EQ(drag(-20, 20), 1) << "too short and too slow";
        EXPECT_EQ(drag(-130, 30), 2) << "most of it is seen already";
        EXPECT_EQ(drag(-80, 3), 2) << "there is no other page";
        EXPECT_EQ(drag(80, 3), 1);
        EXPECT_EQ(Dot(), 1);
        const auto place = [this] { return list->Child(0)->Rect()->anchoredPosition.x; };
        const float atRest = place();
        // The drag is cut off by hiding, so nobody lifts the finger from the page. It has to stand
        // exactly where it rested before.
        SwipeAndHide({-70, 0});
        EXPECT_EQ(place(), atRest);
        DragWithTwo({-70, 0});
        const float held = place();
        Step(5);
        EXPECT_EQ(place(), held) << "the finger that stays has it";
        Input::Lift(1);
        Step(60);
    }
}

TEST_F(Pages, OneIsInTheMiddleHoweverManyThereBecome) {
    Make(4, 24);
    // Turns the position into a page number with fractions. The first page rests at minus half the
    // view, which gives 0, and page 2 at minus two and a half views, which gives 2.
    const auto rest = [&](int count) {
        View().SetCellCount(count, false);
        Step(60);
        return -(list->Child(0)->Rect()->anchoredPosition.x / kView.x + 0.5f);
    };
    View().ScollTo(23);
    // Four frames leave the view on its way to page 5. With 12 items the last page is 2, so it
    // must come to rest there.
    Step(4);
    EXPECT_NEAR(rest(12), 2, 0.001f) << "the goal is gone";
    config->move2NextSpeed = 100;
    // The pull beyond the last page is fast enough to turn. The pages that appear afterwards must
    // not make it count after all.
    Swipe({-80, 0}, 3); // there is no other page yet
    EXPECT_NEAR(rest(24), 2, 0.001f);
    View().MoveToIndex(23);
    View().SetCellCount(12, false);
    Step(2);
    EXPECT_NEAR(rest(12), 2, 0.001f) << "told twice, on its way back to the last one";
}

TEST_F(Pages, TheyComeToRestThoughTheEmptyViewWasPulled) {
    Make(4, 0);
    // There is no page to settle on during this pull, and whatever offset or speed it leaves must
    // not carry over to the first page.
    Swipe({80, 0}, 3);
    View().SetCellCount(12, false);
    Step(60);
    EXPECT_EQ(list->Child(0)->Rect()->anchoredPosition.x, -kView.x / 2);
}

TEST_F(Pages, ATouchOnAPageThatTurnsClicksNothing) {
    Make(4, 12);
    int clicks = 0;
    // The button lies on the content and is wide enough to be under the finger on each page. It
    // also outlives the pages when the count goes to 0.
    auto* button = Add<Empty4Raycast>(list->Child(0)->GetSceneObject(), "button", {5000, 200});
    button->AddComponent<ButtonEx>()->AddListener([&] { ++clicks; });
    Swipe({-80, 0}, 3);
    // The page still moves, so this touch stops or holds it and is not a click. After 20 frames at
    // rest the same tap counts.
    Tap(kMiddle);
    EXPECT_EQ(clicks, 0);
    Step(20);
    Tap(kMiddle);
    EXPECT_EQ(clicks, 1);

    View().SetCellCount(0, true); // nothing turns any more
    Swipe({-80, 0}, 3);
    Step(30);
    // One click came before, so each of these taps must add exactly one.
    for (int i = 2; i < 12; ++i) {
        Tap(kMiddle);
        EXPECT_EQ(clicks, i);
    }
}

TEST_F(Pages, TheWheelTurnsThem) {
    Make(4, 4);
    View().SetCellCount(24, false);
    View().ScollTo(23); // to a page that is gone before it is there
    View().SetCellCount(12, false);
    Step(20);
    Input::MovePointer(kMiddle);
    const auto place = [this] { return list->Child(0)->Rect()->anchoredPosition.x; };
    // Taken as page 0: the turns below reach 1 and 2 and then find no other of the three pages.
    const float first = place();
    const auto turn = [&](Vec2 wheel, float units) { // the page that it comes to rest on
        list->GetComponent<ScrollRectEx>()->scrollSensitivity = units;
        Input::TurnWheel(wheel);
        Step(60);
        return std::round((first - place()) / kView.x * 1000) / 1000;
    };
    constexpr Vec2 kDown{0, -1}, kRight{-1, 0};
    EXPECT_EQ(turn(kDown, 1), 1);
    EXPECT_EQ(turn(kRight, 210), 2) << "a little more than a page";
    EXPECT_EQ(turn(kDown, 40), 2) << "there is no other";
    // A turn of 4 units the other way is enough to go back one page, as a single unit was to go
    // on.
    EXPECT_EQ(turn(kDown * -0.1f, 40), 1);
    EXPECT_EQ(turn(kRight * -1, 130), 0) << "most of it is seen already";
    View().ScollTo(8);
    EXPECT_EQ(turn(kRight * -1, 1), 2) << "a script has sent it there";
}

TEST_F(Pages, TheyAreAsLargeAsATemplateThatComesLate) {
    loader.isSlow = true;
    isFullSize = false;
    Make(1, 12);
    while (loader.Waiting() > 0) {
        loader.Arrive();
        Step(20);
    }
    // Pages take the width of the template, 50, so twelve make 600. The first page lies in the
    // middle of the view, which leaves room for only two more at its right.
    EXPECT_EQ(list->Child(0)->RectSize().x, 12 * 50);
    EXPECT_THAT(Seen(), ElementsAre(0, 1, 2));
}

TEST_F(Pages, RequestsWaitForTheTemplate) {
    loader.isSlow = true;
    Make(4, 0);
    const Ref<PageView> pages = &View();
    // The index is asked for while the count is still 0 and must not be cut down to it. Once count
    // and template are there, item 5 leads to page 1.
    pages->MoveToIndex(5);
    pages->SetCellCount(12, false);
    while (loader.Waiting() > 0)
        loader.Arrive();
    Step(20);
    EXPECT_EQ(pages->GetIndex(), 1);
    const int held = resource->RetainCount();
    EngineObject::Destroy(parent);
    Step();
    EXPECT_LT(resource->RetainCount(), held);
}

} // namespace
} // namespace Orvan
