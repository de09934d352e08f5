/*
 * Tests a binder that finds the widgets of a view by declared name and kind, and the helpers that
 * attach events, pictures and colours to them. The fixture builds a view and a script table; the
 * tests declare names, add widgets to the view and let the binder search it. Taps, frames and a
 * fake resource loader then drive the widgets, while script callbacks write lines into a shared
 * list that the tests compare. Several tests dispose or replace the binder midway to see what it
 * releases and what goes on without it.
 */
#include "ui/binder/ComViewLoader.h"
#include "UiFixture.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/ComLuaResLoader.h"
#include "ui/LuaComponent.h"
#include "ui/binder/UIComWithLoaderBase.h"
#include "ui/binder/ViewEvents.h"
#include "ui/binder/ViewImages.h"
#include "ui/binder/ViewWidgets.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/GrayMgr.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {
namespace {

constexpr auto Hash = ComViewLoader::GetHashNoLog;

class Binder : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        // One row, sword to 7, so that the click test can expect sound 7 from a button whose
        // sprite has that name.
        auto buttons = std::make_unique<Config::ConfigButtonAudio>();
        buttons->LoadObject(R"({"sword": 7})");
        Config::ConfigMgr::Add(std::move(buttons));
        view = SceneObject::Create("view", &Layer(ROOT_TOP).GetTransform());
        view->GetTransform().AddRect();
        loader = std::make_shared<ComViewLoader>(view, table);
    }

    void TearDown() override {
        // Disposed by hand, because merely letting go of the binder leaves its loaded resources
        // referenced.
        loader->Dispose();
        loader.reset();
        UiFixture::TearDown();
    }

    // A widget of the view, declared under its kind.
    template <class T> T* Widget(const std::string& name, int kind, Vec2 place = {}) {
        loader->AddNames(name, kind);
        T* widget = Add<T>(*view, name, {40, 40}, place);
        // Comes last, since the search has to see both the declared name and the new object.
        loader->LoadWidget();
        return widget;
    }

    // Empties the list as it is read, so each check sees just the calls since the one before.
    Lines Called() { return std::exchange(calls, {}); }

    Lines calls;
    SceneObject* view = nullptr;
    // The binder names this class in its log lines and writes a field such as txt_name_hash into
    // the table for a widget it has found.
    ScriptTable table = MakeTable({{"__cname", "BagView"}});
    // Hides the fixture's own loader, the fake that hands out resources, which the tests must
    // therefore call UiFixture::loader.
    std::shared_ptr<ComViewLoader> loader;
};

TEST_F(Binder, WidgetsAreFoundByDeclaredNameAndKind) {
    // Fixed numbers, so that a change in how names are hashed shows up here.
    EXPECT_EQ(Hash(""), 371857150);
    EXPECT_EQ(Hash("abc"), 1099313834);
    Text* first = Widget<Text>("txt_name", txt_);
    Text* last = Add<Text>(*view, "txt_name");
    last->GetSceneObject().SetActive(false);
    Add<Text>(*view, "txt_other");
    // The same name under a second kind is a second entry: one hash then leads to the text and to
    // the rect of the same object.
    loader->AddNames("txt_name", rect_);
    loader->AddNames("txt_absent", txt_);
    loader->LoadWidget();
    EXPECT_EQ(loader->TryGetComp(txt_, Hash("txt_name")), last) << "the last in the tree, shown or not";
    EXPECT_EQ(loader->GetRect(rect_, Hash("txt_name")), &last->GetTransform());
    EXPECT_EQ(table.Get("txt_name_hash"), Value(Hash("txt_name")));
    EXPECT_TRUE(table.Get("txt_absent_hash").IsNone());
    // It is in the view but was not declared, so the search passes it by.
    EXPECT_FALSE(loader->TryGetComp(txt_, Hash("txt_other")));
    EXPECT_FALSE(loader->TryGetComp(99, 0));
    // Where TryGetComp answers a missing name or an unknown kind with null, GetComp throws.
    EXPECT_THROW(loader->GetComp(txt_, Hash("txt_absent")), KeyNotFound);
    EXPECT_THROW(loader->GetComp(99, Hash("txt_name")), KeyNotFound);
    // The number of kinds is the first value past the last valid one.
    EXPECT_THROW(loader->AddNames("x", static_cast<int>(WidgetKind::All().size())), KeyNotFound);
    EXPECT_TRUE(first);

    log.clear();
    loader->GetHash("txt_name");
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("loader 接口已经变 txt_name class BagView")));
}

TEST_F(Binder, AClickPassesTheGuardAndIsHeard) {
    auto* image = Widget<ButtonEx>("btn_buy", btn_)->AddComponent<ImageEx>();
    Sprite* sprite = New<Sprite>();
    sprite->name = "sword";
    image->sprite = sprite;
    ViewEvents::BindBtn(*loader, "btn_buy", Noting(calls, "buy"));
    Tap(kMiddle);
    EXPECT_THAT(Called(), ElementsAre("buy ButtonEx"));
    // The 7 comes from the row for the sprite's name.
    EXPECT_THAT(std::exchange(audio->played, {}), ElementsAre("7", "sword"));
    Input::Touch(0, kMiddle); // at once again
    Input::Lift(0);
    Step(2);
    // The guard swallows the second click and its 7, while the other sound is still played.
    EXPECT_THAT(Called(), IsEmpty());
    EXPECT_THAT(std::exchange(audio->played, {}), ElementsAre("sword"));

    image->sprite = nullptr;
    log.clear();
    // An empty function is reported at once, with the view and the widget it was meant for, and
    // does not displace the earlier binding: the next tap still calls buy.
    ViewEvents::BindBtn(*loader, "btn_buy", {});
    EXPECT_THAT(log, ElementsAre(testing::HasSubstr("lua function is null, Owner: view, Target: btn_buy")));
    Tap(kMiddle);
    EXPECT_THAT(log, testing::Contains(testing::HasSubstr("lua function is null"))) << "the call fails";
    EXPECT_THAT(Called(), ElementsAre("buy ButtonEx"));
    loader->Dispose();
    Tap(kMiddle);
    EXPECT_THAT(Called(), IsEmpty());
}

TEST_F(Binder, DisposingFreesEveryFunctionOnce) {
    Widget<Slider>("sld", sld_);
    const ScriptFunction function = Noting(calls, "changed");
    const auto& body = function.GetBody();
    // Taken before the first binding. Once the binder is disposed the count has to be back at this
    // value, or some holder of the function was forgotten or let go twice.
    const long before = body.use_count();
    ViewEvents::BindSld(*loader, "sld", function);
    // Bindings add up here: one change of the slider gives two lines.
    ViewEvents::BindSld(*loader, "sld", function);
    // Adding the background twice makes one object. It goes in front of the slider in the tree as
    // child 0, so the view has 2 children, not 3.
    loader->background.Add();
    loader->background.Add();
    EXPECT_EQ(view->GetTransform().Child(0)->GetSceneObject().name, "__bg");
    EXPECT_EQ(view->GetTransform().ChildCount(), 2);
    loader->background.SetCallback(function);
    loader->GetSlider(Hash("sld"))->SetValue(0.5f);
    Tap({10, 10}); // beside all widgets
    EXPECT_THAT(Called(), ElementsAre("changed 0.5", "changed 0.5", "changed"));
    loader->Dispose();
    // A second disposal must change nothing, so the count below also covers freeing twice.
    loader->Dispose();
    EXPECT_EQ(body.use_count(), before);
    view->GetComponentInChildren<Slider>()->SetValue(1);
    EXPECT_THAT(Called(), IsEmpty());
}

TEST_F(Binder, ALongPressIsNoClick) {
    auto* button = Widget<LongPressButton>("btnLP", btnLP_);
    button->AddComponent<Image>();
    ViewEvents::BindBtnLongPress(*loader, "btnLP", Noting(calls, "long"));
    ViewEvents::BindPress(*loader, "btnLP", &LongPressButton::onLongPressUp, Noting(calls, "long up"));
    ViewEvents::BindPress(*loader, "btnLP", &LongPressButton::onPressDown, Noting(calls, "down"));
    ViewEvents::BindPress(*loader, "btnLP", &LongPressButton::onPressUp, Noting(calls, "up"));
    ViewEvents::BindPress(*loader, "btnLP", &LongPressButton::onNormalClick, Noting(calls, "any click"));
    ViewEvents::BindBtnLongPressClick(*loader, "btnLP", Noting(calls, "click"));
    Tap(kMiddle);
    EXPECT_THAT(Called(), ElementsAre("down", "up", "click LongPressButton", "any click"));
    button->IsRepeatLongPress = true;
    Input::Touch(0, kMiddle);
    Step(30); // 0.94 s, with 0.4 s a press
    Input::Lift(0);
    Step();
    // 0.94 s holds two whole spans of 0.4 s, hence two long lines. The plain click stays out after
    // a long press, but onNormalClick is raised all the same.
    EXPECT_THAT(Called(),
                ElementsAre("down", "long PointerData", "long PointerData", "long up", "up", "any click"));
    Input::Touch(0, kMiddle);
    Step(15);
    // Losing the focus ends the press while the finger is still down: both up events come, the 30
    // frames after it add no further long line, and no click follows.
    EngineLoop::Focus(false);
    Step(30);
    EXPECT_THAT(Called(), ElementsAre("down", "long PointerData", "long up", "up"));
    Input::Lift(0);
    Step();
    Called();

    button->onDownEnter += [this] { calls.push_back("enter"); };
    // Hides the button from within its own press. That must end the hold, or a pointer that enters
    // after the button is shown again would be taken for one that is still pressing.
    button->onPressDown += [button] { button->GetSceneObject().SetActive(false); };
    Tap(kMiddle);
    button->GetSceneObject().SetActive(true);
    Called();
    button->OnPointerEnter(*New<PointerData>());
    EXPECT_THAT(Called(), IsEmpty()) << "it was hidden while it was held";
}

TEST_F(Binder, TogglesOfAGroupTellWhichOneChanged) {
    auto* group = Widget<ToggleGroup>("tog_group", tog_group_);
    for (const float x : {-100.0f, 100.0f}) {
        auto* toggle = Add<Toggle>(group->GetSceneObject(), "toggle", {40, 40}, {x, 0});
        toggle->AddComponent<Image>();
        // Listeners from before the binding. As no expectation below has an old line,
        // BindToggleGroupAndRemove must have taken them off.
        toggle->onValueChanged += [this](bool) { calls.push_back("old"); };
    }
    const ScriptFunction changed = Noting(calls, "changed");
    ViewEvents::BindToggleGroupAndRemove(*loader, "tog_group", changed);
    // Unlike the slider's, this binding replaces the one before, so a tap gives one line instead
    // of two.
    ViewEvents::BindToggleGroupAndRemove(*loader, "tog_group", changed);
    Tap(kMiddle + Vec2{100, 0});
    EXPECT_THAT(Called(), ElementsAre("changed True Toggle 1"));
    EXPECT_THAT(audio->played, ElementsAre("612"));
    // Toggle 1 is already on, yet setting it again is still reported. Choosing toggle 0 next gives
    // two more lines: first 1 goes off, then 0 comes on.
    ViewWidgets::SetToggleWithGroupIndex(*loader, Hash("tog_group"), true, 1); // as it is
    ViewWidgets::SetToggleWithGroupIndex(*loader, Hash("tog_group"), true, 0);
    EXPECT_THAT(Called(),
                ElementsAre("changed True Toggle 1", "changed False Toggle 1", "changed True Toggle 0"));
}

TEST_F(Binder, InputHasNoPictures) {
    auto* field = Widget<InputField>("inp", inp_);
    ViewEvents::BindInp(*loader, "inp", Noting(calls, "changed"), Noting(calls, "end"));
    // The emoji and the snowman are dropped and the Chinese character stays; the callbacks get the
    // text that is left.
    field->SetText("a😀b☃中");
    EXPECT_EQ(field->GetText(), "ab中");
    field->Select();
    // Taking the selection away ends the editing, which is what calls the second function.
    EventSystem::Current()->Select(nullptr);
    EXPECT_THAT(Called(), ElementsAre("changed ab中", "end ab中"));
}

TEST_F(Binder, ColoursKeepTheirLowBits) {
    Image* image = Widget<Image>("img", img_);
    // Each number loses its fraction and keeps its low 8 bits: 256 becomes 0, -1 becomes 255 and
    // 127.9 becomes 127.
    ViewWidgets::SetColor(*loader, img_, Hash("img"),
                          MakeTable({{"x", 256.0}, {"y", -1.0}, {"z", 127.9}, {"w", 255}}));
    EXPECT_EQ(image->color, Color::From({0, 255, 127, 255}));
    image->color.a = 0.5f;
    // Three values leave the alpha alone, though it passes through a byte: 0.5 * 255 = 127.5 is
    // cut to 127.
    ViewWidgets::SetColor32(*loader, img_, Hash("img"), 1, 2, 3);
    EXPECT_EQ(image->color, Color::From({1, 2, 3, 127}));
}

TEST_F(Binder, TheNewestTextureOfARawImageStays) {
    RawImage* image = Widget<RawImage>("rimg", rimg_);
    Resource& a = UiFixture::loader.Add("a.png", Texture::CreateTarget(1, 1));
    Resource& b = UiFixture::loader.Add("b.png", Texture::CreateTarget(2, 2));
    ViewImages::SetRawImg(*loader, Hash("rimg"), "a.png");
    EXPECT_EQ(a.mRefCount, 1);
    // From here on requests wait until Arrive, so a test can act between asking and getting.
    UiFixture::loader.isSlow = true;
    ViewImages::SetRawImg(*loader, Hash("rimg"), "b.png");
    // Takes the place of the request for b.png before that has arrived, so the late texture must
    // not be shown.
    ViewImages::SetRawImg(*loader, Hash("rimg"), "");
    UiFixture::loader.Arrive();
    EXPECT_FALSE(image->texture);
    ViewImages::SetRawImg(*loader, Hash("rimg"), "b.png");
    UiFixture::loader.Arrive();
    EXPECT_EQ(image->texture.get(), b.Obj());
    // Showing b.png lets go of a.png, whose count falls from 1 to 0.
    EXPECT_EQ(a.mRefCount, 0);
    EXPECT_EQ(b.mRefCount, 1);
    ViewImages::SetRawImg(*loader, Hash("rimg"), "a.png");
    // Disposed with a.png still on its way: what arrives afterwards must not be held, and b.png is
    // given back too.
    loader->Dispose();
    UiFixture::loader.Arrive();
    EXPECT_EQ(a.mRefCount + b.mRefCount, 0);
}

// A script may let go of its binder while the view is shown.
TEST_F(Binder, OnlyDisposingReleasesWhatItHasLoaded) {
    Resource& a = UiFixture::loader.Add("a.png", Texture::CreateTarget(1, 1));
    Resource& b = UiFixture::loader.Add("b.png", Texture::CreateTarget(1, 1));
    // The value is both the choice and the expected count. Round 0 disposes the binder, so both
    // counts fall to 0; round 1 just drops it, so both stay at 1. Round 1 has to be the last,
    // since it leaves its references behind.
    for (const int kept : {0, 1}) {
        Widget<RawImage>("rimg", rimg_);
        ViewImages::SetRawImg(*loader, Hash("rimg"), "a.png");
        loader->resources->LoadInCS("b.png", [](Resource*, const Value&) {});
        if (kept == 0) loader->Dispose();
        loader = std::make_shared<ComViewLoader>(view, table);
        EXPECT_EQ(std::pair(a.mRefCount, b.mRefCount), std::pair(kept, kept));
    }
}

TEST_F(Binder, AViewGoesOnWithoutItsBinder) {
    auto* raw = Widget<RawImage>("rimg", rimg_);
    auto* image = Widget<ImageEx>("img", img_);
    Resource& texture = UiFixture::loader.Add("a.png", Texture::CreateTarget(1, 1));
    UiFixture::loader.Add("a.mat", New<Material>());
    // An unknown widget is refused with an exception at the call itself.
    EXPECT_THROW(ViewImages::SetImgAndMaterial(*loader, Hash("typo"), "sword", "a.mat"), KeyNotFound);
    loader->background.Add();
    loader->background.SetCallback(Noting(calls, "background"));
    UiFixture::loader.isSlow = true;
    ViewImages::SetRawImg(*loader, Hash("rimg"), "a.png");
    ViewImages::SetImgAndMaterial(*loader, Hash("img"), "sword", "a.mat");
    // The old binder goes without being disposed while its requests are still waiting; they must
    // reach their widgets without it, and the background must keep its callback.
    loader = std::make_shared<ComViewLoader>(view, table);
    while (UiFixture::loader.Waiting() > 0)
        UiFixture::loader.Arrive();
    EXPECT_EQ(raw->texture.get(), texture.Obj());
    EXPECT_EQ(image->GetSpriteName(), "sword");
    Tap({10, 10}); // beside all widgets
    EXPECT_THAT(Called(), ElementsAre("background"));
}

TEST_F(Binder, PooledObjectsKeepTheirScriptTable) {
    UiFixture::loader.Add("UI/Item.prefab", SceneObject::Create("Item"));
    const ScriptTable first = MakeTable({{"OnBeginExit", Noting(calls, "exit")}}), second = MakeTable();
    // The table handed in is returned and filled, with the new object under gameObject and
    // isInited set.
    EXPECT_EQ(loader->parts.LoadPoolObject("UI/Item.prefab", view, first), first);
    auto* item = first.Get("gameObject").AsObject<SceneObject>();
    EXPECT_EQ(first.Get("isInited"), Value(true));
    loader->parts.OnBeginExit();
    EXPECT_THAT(Called(), ElementsAre("exit"));
    loader->parts.UnloadGO(*item);
    // Given back twice but pooled once. Otherwise the second load below would get the same object
    // again and return first instead of second.
    loader->parts.UnloadGO(*item);
    EXPECT_FALSE(item->ActiveInHierarchy());
    // A pooled object keeps the table it was created with: second is offered, first comes back.
    EXPECT_EQ(loader->parts.LoadPoolObject("UI/Item.prefab", view, second), first);
    EXPECT_EQ(loader->parts.LoadPoolObject("UI/Item.prefab", view, second), second)
        << "it is in the pool once";
    EXPECT_TRUE(item->ActiveInHierarchy());
    loader->parts.UnloadGO(*item);
    loader->Dispose();
    Step();
    EXPECT_FALSE(item->GetComponent<LuaUIComponent>());
}

// A native widget with a record that may be missing.
class Bar : public UIComWithLoaderBase<std::shared_ptr<int>> {
    ORVAN_LOCAL_TYPE(Bar, SBehaviour, "Test.Bar")

public:
    int refreshes = 0;

private:
    // Names have to be declared here, before the search, so that OnInitFinish can already write to
    // the text.
    void OnAddNames() override { _loader->AddNames("txt_hp", txt_); }
    void OnInitFinish() override { ViewWidgets::SetTxt(*_loader, Hash("txt_hp"), "-"); }

    // Reads the record without a check, which holds because SetData(nullptr) does not lead here:
    // the count of refreshes stays at 1 and the text at 80.
    void OnRefresh() override {
        ++refreshes;
        ViewWidgets::SetTxt(*_loader, Hash("txt_hp"), *_data);
    }
};

TEST_F(Binder, NativeWidgetsShowTheirRecord) {
    // Made before the component, which searches the view as soon as it is added.
    Text* text = Add<Text>(*view, "txt_hp");
    auto* bar = view->AddComponent<Bar>();
    EXPECT_EQ(text->text, "-");
    bar->SetData(std::make_shared<int>(80));
    bar->SetData(nullptr);
    EXPECT_EQ(text->text, "80");
    EXPECT_EQ(bar->refreshes, 1);
    bar->AddCom<Bar>(text->GetSceneObject());
    EXPECT_TRUE(bar->GetCom<Bar>(text->GetSceneObject()));
    // The view does have a Bar, but GetCom knows just those that were added through AddCom.
    EXPECT_THROW(bar->GetCom<Bar>(*view), KeyNotFound);
}

} // namespace
} // namespace Orvan
