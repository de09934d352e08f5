#include <benchmark/benchmark.h>

#include <filesystem>
#include <fstream>

#include "base/File.h"
#include "core/ManifestModel.h"
#include "engine/Application.h"
#include "engine/Console.h"
#include "engine/EngineLoop.h"
#include "io/AssetBundleMgr.h"
#include "io/AssetMgr.h"
#include "io/BundlePacker.h"
#include "io/ManifestMgr.h"
#include "platform/GameSettings.h"

namespace Orvan {
namespace {

constexpr int kBundles = 200, kAssets = 10; // assets in each

std::string AssetPath(int bundle, int asset) {
    return "UI/Part" + std::to_string(bundle) + "/item" + std::to_string(asset) + ".prefab";
}

double PeakMegabytes() {
    std::ifstream status("/proc/self/status");
    std::string name;
    while (status >> name) {
        if (name == "VmHWM:") {
            double kilobytes = 0;
            status >> kilobytes;
            return kilobytes / 1024;
        }
    }
    return 0;
}

// Every bundle but the first twenty needs one of these.
void WriteContent(const std::string& folder) {
    for (int bundle = 0; bundle < kBundles; ++bundle) {
        for (int asset = 0; asset < kAssets; ++asset) {
            std::string text = R"({"name": "item", "children": [{"name": "turn"}, {"name": "shot"}])";
            if (bundle >= 20) {
                text += R"(, "components": [{"type": "Orvan.PrefabHolder", "prefab": {"$asset": ")" +
                        AssetPath(bundle % 20, asset) + R"("}}])";
            }
            ReplaceFile(folder + "/" + AssetPath(bundle, asset), text + "}");
        }
    }
    ReplaceFile(folder + "/Scene/Resources/deleteTxt/deleteResource.txt", R"({"path": []})");
    ReplaceFile(folder + "/Scene/Resources/deleteTxt/deleteGenPath.txt", "");
}

class PrefabHolder : public Component {
    ORVAN_TYPE(PrefabHolder, Component, "Orvan.PrefabHolder")

    static void Describe(TypeInfo& type) { type.Field("prefab", &PrefabHolder::prefab); }

public:
    Ref<SceneObject> prefab;
};

// Loads and releases all assets, then lets every bundle go.
void LoadAndReleaseAssets(benchmark::State& state) {
    const Console::Sink console = Console::SetSink([](ConsoleLevel, const std::string&) {});
    const std::string folder = std::filesystem::temp_directory_path() / "orvan_asset_bench";
    std::filesystem::remove_all(folder);
    EngineLoop::Reset();
    Application::dataFolder = folder + "/data";
    Application::streamingFolder = folder;
    Application::persistentFolder = folder + "/persistent";
    GameSettings::Init();
    WriteContent(Application::dataFolder);
    PackBundles(Application::dataFolder, folder + "/Compress");

    auto now = std::chrono::system_clock::now();
    EngineTime::SetWallClock([&] { return now; });
    AssetMgr& mgr = AssetMgr::Instance();
    mgr.Init();
    auto* owner = SceneObject::Create("owner")->AddComponent<Behaviour>();
    mgr.ActionRunRoutine = [&](Routine routine) { return owner->StartRoutine(std::move(routine)); };
    mgr.ActionGetABFile = ManifestModel::GetAssetBundleFile;
    mgr.ActionIsDelete = ManifestModel::IsDelete;
    bool isReady = false;
    ManifestMgr::Instance().Load([&](Resource*, const Value&) { isReady = true; });
    while (!isReady)
        EngineLoop::Step(0.03f);

    const auto run = [&] {
        ResourceList held;
        for (int bundle = 0; bundle < kBundles; ++bundle) {
            for (int asset = 0; asset < kAssets; ++asset) {
                mgr.LoadAsync(AssetPath(bundle, asset), kAssetFile,
                              [&](Resource* res, const Value&) {
                                  res->Retain();
                                  held.push_back(res);
                              },
                              {});
            }
        }
        while (mgr.IsRunningTask())
            EngineLoop::Step(0.03f);
        const std::size_t loaded = held.size();
        for (const Ref<Resource>& res : held)
            res->Release();
        now += std::chrono::seconds(6);
        for (int i = 0; i < kBundles; ++i)
            AssetBundleMgr::Instance().CheckUnuseBundle();
        ObjectHeap::Collect();
        return loaded;
    };
    run(); // makes what lives on
    const std::size_t before = ObjectHeap::AliveCount();
    for (auto _ : state) {
        if (run() != kBundles * kAssets) state.SkipWithError("not every asset was loaded");
    }
    state.SetItemsProcessed(state.iterations() * kBundles * kAssets);
    state.counters["per_asset"] =
        benchmark::Counter(static_cast<double>(state.iterations() * kBundles * kAssets),
                           benchmark::Counter::kIsRate | benchmark::Counter::kInvert);
    state.counters["peak_MB"] = PeakMegabytes();
    state.counters["objects_left"] =
        static_cast<double>(ObjectHeap::AliveCount()) - static_cast<double>(before);

    mgr.Dispose();
    AssetBundleMgr::Instance().Dispose();
    ManifestMgr::Instance().Dispose();
    EngineTime::SetWallClock({});
    EngineLoop::Reset();
    std::filesystem::remove_all(folder);
    Console::SetSink(console);
}

BENCHMARK(LoadAndReleaseAssets)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Orvan
