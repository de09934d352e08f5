/*
 * Measures how long it takes to load 2000 small prefabs from 200 packed bundles and let them go
 * again. Game writes the content to a temporary folder, packs it and steps the engine until the
 * manifest is there. Each measured round then requests everything, steps until no task runs, and
 * releases it all. Game works on the process-wide asset manager and engine loop and resets them at
 * both ends of its life, so two must not live at once.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "Memory.h"
#include "base/File.h"
#include "core/content/ManifestModel.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "io/assets/AssetBundleMgr.h"
#include "io/assets/AssetMgr.h"
#include "io/assets/BundlePacker.h"
#include "io/assets/ManifestMgr.h"
#include "platform/GameSettings.h"

namespace Orvan {
namespace {

constexpr int kBundles = 200, kAssets = 10; // assets in each

std::string AssetPath(int bundle, int asset) {
    return "UI/Part" + std::to_string(bundle) + "/item" + std::to_string(asset) + ".prefab";
}

// Every bundle but the first twenty needs one of these.
void WriteContent(const std::string& folder) {
    for (int bundle = 0; bundle < kBundles; ++bundle) {
        for (int asset = 0; asset < kAssets; ++asset) {
            std::string text = R"({"name": "item", "children": [{"name": "turn"}, {"name": "shot"}])";
            if (bundle >= 20) {
                // Bundle 45 refers to bundle 45 % 20 = 5, at the same asset number. Bundles 0 to
                // 19 refer to nothing, so dependencies are one level deep and each of those twenty
                // serves nine others.
                text += R"(, "components": [{"type": "Orvan.PrefabHolder", "prefab": {"$asset": ")" +
                        AssetPath(bundle % 20, asset) + R"("}}])";
            }
            ReplaceFile(folder + "/" + AssetPath(bundle, asset), text + "}");
        }
    }
    ReplaceFile(folder + "/Scene/Resources/deleteTxt/deleteResource.txt", R"({"path": []})");
    ReplaceFile(folder + "/Scene/Resources/deleteTxt/deleteGenPath.txt", "");
}

// Gives the packed prefabs a typed reference to another prefab. The type's name and the field's
// name have to match the text in WriteContent.
class PrefabHolder : public Component {
    ORVAN_LOCAL_TYPE(PrefabHolder, Component, "Orvan.PrefabHolder")

    static void Describe(TypeInfo& type) { type.Field("prefab", &PrefabHolder::prefab); }

public:
    Ref<SceneObject> prefab;
};

// The asset manager on packed content, as after the first start step.
class Game {
public:
    Game() {
        // Removes what a run that broke off before the destructor may have left.
        std::filesystem::remove_all(mFolder);
        EngineLoop::Reset();
        Application::dataFolder = mFolder + "/data";
        Application::streamingFolder = mFolder;
        Application::persistentFolder = mFolder + "/persistent";
        GameSettings::Init();
        WriteContent(Application::dataFolder);
        PackBundles(Application::dataFolder, mFolder + "/Compress");

        mMgr.Init();
        auto* owner = SceneObject::Create("owner")->AddComponent<Behaviour>();
        // The manager keeps this function after the constructor has returned, so the owner's
        // pointer is captured by value.
        mMgr.ActionRunRoutine = [=](Routine routine) { return owner->StartRoutine(std::move(routine)); };
        mMgr.ActionGetABFile = ManifestModel::GetAssetBundleFile;
        mMgr.ActionIsDelete = ManifestModel::IsDelete;
        bool isReady = false;
        // The callback writes to a local by reference, which holds because the constructor doesn't
        // go on before the flag is set.
        ManifestMgr::Instance().Load([&](Resource*, const Value&) { isReady = true; });
        while (!isReady)
            EngineLoop::Step(0.03f);
    }

    ~Game() {
        EngineLoop::Reset();
        Singletons::DisposeAll();
        std::filesystem::remove_all(mFolder);
    }

    // Loads and releases all assets, then lets every bundle go. Gives how many have come.
    std::size_t LoadAndRelease() {
        ResourceList held;
        const auto keep = [&](Resource* res, const Value&) {
            // Keeps the resource beyond the callback; the loop further down gives back exactly
            // this one hold.
            res->Retain();
            held.push_back(res);
        };
        for (int bundle = 0; bundle < kBundles; ++bundle) {
            for (int asset = 0; asset < kAssets; ++asset)
                mMgr.LoadAsync(AssetPath(bundle, asset), kAssetFile, keep, {});
        }
        while (mMgr.IsRunningTask())
            EngineLoop::Step(0.03f);
        for (const Ref<Resource>& res : held)
            res->Release();
        EngineLoop::Step(6);
        // Runs the check as often as there are bundles, which is enough even if one call lets go
        // of a single bundle.
        for (int i = 0; i < kBundles; ++i)
            AssetBundleMgr::Instance().CheckUnuseBundle();
        // Collects within the round, so the cost belongs to the measured time and dead objects
        // don't show up in objects_left.
        ObjectHeap::Collect();
        return held.size();
    }

private:
    const std::string mFolder = std::filesystem::temp_directory_path() / "orvan_asset_bench";
    AssetMgr& mMgr = AssetMgr::Instance();
};

void LoadAndReleaseAssets(benchmark::State& state) {
    Game game;
    game.LoadAndRelease(); // makes what lives on
    const std::size_t before = ObjectHeap::AliveCount();
    for (auto _ : state) {
        if (game.LoadAndRelease() != kBundles * kAssets) state.SkipWithError("not every asset was loaded");
    }
    state.SetItemsProcessed(state.iterations() * kBundles * kAssets);
    // Inverting the rate gives time per asset: 4 rounds in 2 seconds are 8000 assets, or 0.25 ms
    // each.
    state.counters["per_asset"] =
        benchmark::Counter(static_cast<double>(state.iterations() * kBundles * kAssets),
                           benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
    state.counters["peak_MB"] = Megabytes("VmHWM:");
    // Both counts become double before the subtraction, since an unsigned difference would wrap if
    // fewer objects were left than before.
    state.counters["objects_left"] =
        static_cast<double>(ObjectHeap::AliveCount()) - static_cast<double>(before);
}

BENCHMARK(LoadAndReleaseAssets)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Orvan
