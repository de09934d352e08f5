/*
 * Gives each asset test its own copy of the sample content, a web server to download from, and an
 * asset system joined up with both. SetUp points the engine's folders into the test's folder; the
 * test then calls Start for plain files or StartWithBundles for packed ones. Much of what is set
 * here is static, so TearDown takes the hooks back before the next test. Content meant for a
 * bundle has to be written before StartWithBundles packs it.
 */
#pragma once

#include "core/content/ManifestModel.h"
#include "core/modules/VexelFunction.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "io/WebFixture.h"
#include "io/assets/AssetBundleMgr.h"
#include "io/assets/AssetMgr.h"
#include "io/assets/BundlePacker.h"
#include "io/assets/GameLoader.h"
#include "io/assets/GameMgr.h"
#include "io/assets/ManifestMgr.h"
#include "io/web/HttpManager.h"
#include "platform/GameSettings.h"
#include "support/ConsoleLog.h"

namespace Orvan {

using Texts = std::vector<std::string>;

// The sample content, as the game finds it after its first start step.
class Assets : public WebFixture {
protected:
    void SetUp() override {
        WebFixture::SetUp();
        Application::dataFolder = mFolder + "/data";
        Application::streamingFolder = mFolder + "/packaged";
        Application::persistentFolder = mFolder + "/persistent";
        UtilPath::WebDownloadRoot = mServer.Root();
        // The path is relative, so the tests have to run in the folder that holds "sample". Tests
        // change the copy and leave the original alone.
        std::filesystem::copy("sample", Application::dataFolder, std::filesystem::copy_options::recursive);
    }

    void Start(ResourceStorageType type) {
        GameSettings::StorageType = type;
        GameSettings::Init();
        AssetMgr& mgr = AssetMgr::Instance();
        mgr.Init();
        // The asset routines run on this object. EngineLoop::Reset removes it with the scene,
        // after which Start has to be called again.
        auto* starter = SceneObject::Create("starter")->AddComponent<Behaviour>();
        mgr.ActionRunRoutine = [starter](Routine routine) {
            return VexelFunction::InvokeStart(*starter, std::move(routine));
        };
        mgr.ActionGetABFile = ManifestModel::GetAssetBundleFile;
        mgr.ActionIsDelete = ManifestModel::IsDelete;
        mgr.ActionDownload = [](const std::string& name, const std::string& source, const std::string& target,
                                AssetMgr::FinishDownload finish) {
            HttpManager::AsyncDownload(name, source, target, std::move(finish));
        };
        Manager::ResourceLoader = &mLoader;
    }

    // Packs the content and loads the list of bundles.
    void StartWithBundles() {
        // The order matters: packing writes NewManifest.txt, which LoadLocal reads, and the list
        // of bundles is loaded through the hooks that Start sets.
        GameSettings::Init();
        PackBundles(Application::dataFolder, mPackage);
        Start(ResourceStorageType::PersistentDataPath_StreamingAsset);
        ManifestModel::Instance().LoadLocal(
            ManifestModel::MainifestToString(UtilFile::ReadFileContent(mPackage + "/NewManifest.txt")));
        bool isLoaded = false;
        // The callback also comes when no list can be read, so isLoaded tells that loading has
        // ended and not that it went well.
        ManifestMgr::Instance().Load([&](Resource*, const Value&) { isLoaded = true; });
        Await([&] { return isLoaded; });
    }

    void TearDown() override {
        // The loader is a member of the fixture, so the static pointer would dangle once the test
        // is gone.
        Manager::ResourceLoader = nullptr;
        Resource::OnZeroRefAsset = {};
        ManifestModel::DelResModel = {};
        GameSettings::StorageType = ResourceStorageType::PersistentDataPath_StreamingAsset;
        WebFixture::TearDown();
    }

    void WriteContent(const std::string& path, const std::string& text) {
        UtilFile::WriteFile(UtilFile::StringToByte(text), Application::dataFolder + "/" + path);
    }

    // Loads and keeps nothing.
    LoadHandler Note(const std::string& name) {
        // Adds the name when the load calls back, so mArrived shows which loads came and in what
        // order. The resource isn't retained and may leave memory right after the call.
        return [this, name](Resource*, const Value&) { mArrived.push_back(name); };
    }

    // The base class is built first, so mFolder already has its value here.
    const std::string mPackage = mFolder + "/packaged/Compress";
    GameLoader mLoader;
    ConsoleLog mLog;
    Texts mArrived;
};

} // namespace Orvan
