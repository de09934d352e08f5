/*
 * Times typical UI work with Google Benchmark: binding widgets by name, opening and closing a
 * panel, passing on a touch, finding what lies under a point, laying out rich text and stepping
 * tweens. Each function builds its objects before the timed part, so that the figure covers the
 * repeated work alone. Those that go through the view or touch managers or look up a point hold a
 * UiScope until they return. The text and tween ones need only a fresh engine loop.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "UiScope.h"
#include "engine/ui/Image.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiScene.h"
#include "ui/GameMediator.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/controls/ButtonEx.h"
#include "ui/touch/TouchMgr.h"
#include "ui/widgets/motion/TweenUtil.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {
namespace {

// The hooks are empty and the set-up counts as finished from the start, so that opening this
// mediator adds next to no work of its own to the figure.
class Module : public GameMediator {
    ORVAN_LOCAL_TYPE(Module, GameMediator, "Bench.Module")

    bool IsFinishInit() const override { return true; }
    void OnEnter(const ValueList&) override {}
    void OnExit(const ValueList&) override {}
    void InitNotification() override {}
    void InitUI() override {}
};

// Rows of ten objects: buttons and texts in turn, named "widget0" and so on.
SceneObject* MakeView(int count) {
    SceneObject* view = SceneObject::Create("view", &ViewMgr::Instance().GetCanvasRect(ROOT_POPUP));
    view->GetTransform().AddRect();
    SceneObject* row = nullptr;
    for (int i = 0; i < count; ++i) {
        // Each tenth object hangs on the view and carries the nine after it: widget10 is a child
        // of the view, widget11 to widget19 are children of widget10. Number 0 takes the view, so
        // the null row is not used.
        SceneObject* parent = i % 10 == 0 ? view : row;
        SceneObject* widget = SceneObject::Create("widget" + std::to_string(i), &parent->GetTransform());
        widget->GetTransform().AddRect();
        if (i % 10 == 0) row = widget;
        if (i % 2 == 0) {
            widget->AddComponent<Image>();
            widget->AddComponent<ButtonEx>();
        } else {
            widget->AddComponent<Text>()->text = "text";
        }
    }
    return view;
}

void BindAView(benchmark::State& state) {
    const UiScope ui;
    SceneObject* view = MakeView(2000);
    for (auto _ : state) {
        // The loader is new in each pass, so registering the names and disposing of it are timed
        // too; the view stays the same.
        const auto loader = std::make_shared<ComViewLoader>(view);
        // The names run from widget0 to widget1794 in steps of six, so all are among the 2000.
        // Their numbers are even, so each widget has both an Image and a ButtonEx, whichever kind
        // is asked for.
        for (int i = 0; i < 300; ++i)
            loader->AddNames("widget" + std::to_string(i * 6), i % 2 == 0 ? btn_ : img_);
        loader->LoadWidget();
        benchmark::DoNotOptimize(loader->GetComps(btn_).size());
        loader->Dispose();
    }
}

BENCHMARK(BindAView)->Unit(benchmark::kMicrosecond);

void OpenAndCloseAView(benchmark::State& state) {
    const UiScope ui;
    ViewMgr& views = ViewMgr::Instance();
    SceneObject* object = SceneObject::Create("panel");
    // Switched off before the panel is added, so that its fields are filled while the object is
    // inactive.
    object->SetActive(false);
    auto* panel = object->AddComponent<LuaPanel>();
    panel->SetLuaModule(ScriptHost::Get().NewTable());
    panel->ViewRootGO = panel->ViewGO = MakeView(200);
    panel->mCanvas = views.AddUICanvas(*panel->ViewRootGO, ROOT_POPUP);
    Module* module = New<Module>();
    module->LuaPanel = panel;
    for (auto _ : state) {
        // Both calls are timed as a pair, and the close lets the next pass open the same panel
        // again.
        views.Open(*panel, *module);
        views.Close(panel, *module);
    }
}

BENCHMARK(OpenAndCloseAView)->Unit(benchmark::kMicrosecond);

void DispatchATouch(benchmark::State& state) {
    const UiScope ui;
    TouchMgr& touches = TouchMgr::Instance();
    for (int layer = 0; layer < 6; ++layer) {
        // The listeners on layers 0 to 4 return false; only the one on layer 5 takes the touch.
        touches.AddEvent(layer, TouchEventType::Drag,
                         [takes = layer == 5](const TouchGesture&) { return takes; });
    }
    Measure(state, [&] { touches.Do(TouchEventType::Drag, {}); });
}

BENCHMARK(DispatchATouch);

// What a finger on a view of 200 widgets costs in a frame.
void FindWhatIsTouched(benchmark::State& state) {
    const UiScope ui;
    MakeView(200);
    EngineLoop::Step(0.1f);
    for (auto _ : state)
        benchmark::DoNotOptimize(UiScene::At({568, 320}));
}

BENCHMARK(FindWhatIsTouched)->Unit(benchmark::kMicrosecond);

void LayOutAThousandCharacters(benchmark::State& state) {
    EngineLoop::Reset();
    SceneObject* object = SceneObject::Create("text");
    object->GetTransform().AddRect().sizeDelta = {600, 4000};
    auto* text = object->AddComponent<InlineText>();
    std::string line;
    // Whole pieces of 64 characters are added, so no tag is cut: 15 give 960, and the 16th ends
    // the loop at 1024, tags included.
    while (line.size() < 1000)
        line += "<color=#FF0000FF>red</color> and <url=item><u>a link</u></url>, ";
    text->SetText(line);
    Measure(state, [&] { text->UpdateLines(); });
}

BENCHMARK(LayOutAThousandCharacters)->Unit(benchmark::kMicrosecond);

// A frame of them; each moves a widget.
void RunFiveHundredTweens(benchmark::State& state) {
    EngineLoop::Reset();
    for (int i = 0; i < 500; ++i) {
        SceneObject* object = SceneObject::Create("widget");
        object->GetTransform().AddRect();
        TweenUtil::PlayMoveTo(*object, {100, 100, 0}, 1e6f);
    }
    Measure(state, [] { EngineLoop::Step(0.01f); });
}

BENCHMARK(RunFiveHundredTweens)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Orvan
