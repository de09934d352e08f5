/*
 * Measures two scrolling lists, one that jumps and one that glides. Both hang under the popup
 * canvas, get their rows from a template registered with the loader and step the engine until the
 * layout has settled before they are measured. A callback counts how often a row is filled, in C++
 * for the first list and in Lua for the second, and the total is reported per iteration next to
 * the number of row objects.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "UiScope.h"
#include "engine/ui/LayoutGroup.h"
#include "support/AssetLoader.h"
#include "ui/widgets/lists/PivrowRect.h"
#include "ui/widgets/lists/WrapContent.h"
#include "ui/widgets/scroll/ScrollRectEx.h"

namespace Orvan {
namespace {

// Jumps to the two ends of 500 rows in turn. The list settles within the call, so that none of the rows
// between them is missing in the next frame.
void RefillALoopList(benchmark::State& state) {
    AssetLoader loader;
    // Declared after the loader and so destroyed before it.
    const UiScope ui;
    loader.AddTemplate("Row", R"({"name": "Row", "rect": {"sizeDelta": [200, 50]}, "components": [
        {"type": "Orvan.Image"}, {"type": "Orvan.LayoutElement", "preferredHeight": 50}]})");
    SceneObject* object = SceneObject::Create("list", &ViewMgr::Instance().GetCanvasRect(ROOT_POPUP));
    // A window of 500 with rows of 50 shows ten rows at a time.
    object->GetTransform().AddRect().sizeDelta = {200, 500};
    Transform& content = SceneObject::Create("content", &object->GetTransform())->GetTransform();
    // Anchors and pivot share one corner, so the content keeps that corner in place when its
    // height changes.
    content.SetAnchors({0, 1}, {0, 1});
    content.AddRect().pivot = {0, 1};
    content.AddComponent<VerticalLayoutGroup>();
    content.AddComponent<ContentSizeFitter>()->verticalFit = FitMode::PreferredSize;
    auto* list = object->AddComponent<PivrowVerticalRect>();
    list->horizontal = false;
    list->totalCount = 500;
    std::int64_t fills = 0;
    list->Set(
        "Row", nullptr, [&](SceneObject*, int) { ++fills; }, &content);
    list->RefillCells();
    EngineLoop::Step(1.0f / 60);
    bool isAtEnd = false;
    Measure(state, [&] {
        // Flipped before use: the warm-up call jumps to row 499, the first counted one back to row
        // 0, and so on, so each call crosses the whole list.
        isAtEnd = !isAtEnd;
        list->RefillCells(isAtEnd ? 499 : 0);
    });
    // The fills of the setup and the warm-up are in the total too; their share shrinks as
    // iterations grow.
    state.counters["fills"] = static_cast<double>(fills) / static_cast<double>(state.iterations());
    state.counters["cells"] = content.ChildCount();
}

BENCHMARK(RefillALoopList)->Unit(benchmark::kMicrosecond);

// Frames of a grid of 1000 rows that glides from end to end and back, with rows that a script fills.
void FlingAGrid(benchmark::State& state) {
    constexpr int kFrames = 600;
    AssetLoader loader;
    const UiScope ui;
    loader.AddTemplate("Row", R"({"name": "Row", "rect": {"sizeDelta": [200, 50]}, "components": [
        {"type": "Orvan.Text"}]})");
    // Answers every path with the same script. Loading it zeroes a global counter, defines Fills()
    // to read it, and returns the function that the grid calls for each row.
    OrvanLua::handler = [](const std::string&) {
        constexpr std::string_view kFill = "fills = 0 function Fills() return fills end "
                                           "return function(row, index) fills = fills + 1 end";
        return Bytes(kFill.begin(), kFill.end());
    };
    // The file name is arbitrary here, as the handler ignores it. What the script returns becomes
    // the fill function.
    const auto fill = Script::State::Current()->Call<ScriptFunction>("dofile", "fill");
    SceneObject* object = SceneObject::Create("list", &ViewMgr::Instance().GetCanvasRect(ROOT_POPUP));
    object->GetTransform().AddRect().sizeDelta = {200, 500};
    auto* view = object->AddComponent<ScrollRectEx>();
    view->horizontal = false;
    view->decelerationRate = 1;
    SceneObject* content = SceneObject::Create("grid", &object->GetTransform());
    content->AddComponent<WrapPrefabSize>()->CellSize = {200, 50};
    auto* grid = content->AddComponent<WrapContent>();
    view->content = &content->GetTransform();
    grid->Set("Row", {}, fill, 1);
    grid->SetCount(1000);
    for (int i = 0; i < 30; ++i)
        EngineLoop::Step(1.0f / 60);
    // 600 steps of 1/60 second at 4000 units a second make 40,000 units, the height of 800 rows.
    float speed = 4000;
    Measure(state, [&] {
        view->velocity = {0, speed};
        // Turns the next call around, so the grid glides back over the rows it has just passed.
        speed = -speed;
        for (int i = 0; i < kFrames; ++i)
            EngineLoop::Step(1.0f / 60);
    });
    state.counters["fills"] =
        Script::State::Current()->Call<double>("Fills") / static_cast<double>(state.iterations());
    state.counters["rows"] = content->GetTransform().ChildCount();
}

BENCHMARK(FlingAGrid)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Orvan
