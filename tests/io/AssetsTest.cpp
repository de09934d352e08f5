/*
 * Runs the asset system from packing to unloading and looks at what happens when files are
 * damaged, absent, slow or outside the content. Requests go through GameMgr::Loader or the
 * fixture's loader, and their callbacks mostly come during Await, so tests wait on mArrived or on
 * a resource kept by a callback. A callback that wants to keep a resource must Retain it, and the
 * matching Release lets it go. Bundles outlive their resources for a while, so several tests move
 * the engine's clock and call CheckUnuseBundle themselves.
 */
#include <gmock/gmock.h>

#include "base/File.h"
#include "engine/Scenes.h"
#include "engine/ui/Image.h"
#include "io/AssetsFixture.h"
#include "io/assets/AssetAB.h"
#include "io/assets/AssetRes.h"
#include "io/assets/ContentFolder.h"

namespace Orvan {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

TEST_F(Assets, LoadOutOfBundlesAndLeaveMemory) {
    // The hero's bundle is named in this list and its packaged file is removed below, so it has to
    // come from the server.
    WriteContent("Scene/Resources/deleteTxt/deleteResource.txt",
                 R"({"path": ["battle/role/hero01.vexel3d"]})");
    // Packing this puts battle/broken.vexel3d into the list of bundles. The file itself is
    // overwritten with text afterwards, so the bundle is known but can't be opened.
    WriteContent("Battle/Broken.prefab", "{}");
    StartWithBundles();
    const std::string missing = mPackage + "/battle/role/hero01.vexel3d";
    // The bytes are read before the file is removed, so the server gives out exactly what was
    // packed.
    const Bytes content = UtilFile::ReadFileContent(missing);
    mServer.Put("/battle/role/hero01.vexel3d", {content.begin(), content.end()});
    // The first request fails, so the hero arrives only if the download is tried again.
    mServer.Fail("/battle/role/hero01.vexel3d", 1);
    std::filesystem::remove(missing);
    UtilFile::WriteFile("not a bundle", mPackage + "/battle/broken.vexel3d");

    ResourceList kept;
    const Texts paths = {"Battle/Role/Hero01.prefab", "UI/Login/LoginView.prefab", "UI/Common/panel.png"};
    // A callback that throws must be logged and must not stop the loads behind it, one of which
    // asks for the same asset.
    GameMgr::Loader().LoadAsyncAsset(paths[1], [](Resource*, const Value&) { throw Error("bad callback"); },
                                     {});
    GameMgr::Loader().LoadAsyncAssetsByList(
        paths,
        [&](const ResourceList& list, const Value& data) {
            EXPECT_EQ(data.Get<int>(), 7);
            for (const Ref<Resource>& res : list) {
                // Without Retain the resources could leave memory as soon as this callback
                // returns.
                res->Retain();
                kept.push_back(res);
            }
        },
        7);
    Await([&] { return !kept.empty(); });
    ASSERT_EQ(kept.size(), 3u);
    // The order is that of the request, although the first asset has to be downloaded and the
    // others are on disk.
    for (std::size_t i = 0; i < kept.size(); ++i)
        EXPECT_EQ(kept[i]->Path(), paths[i]);
    EXPECT_THAT(mLog, Contains(HasSubstr("bad callback")));
    EXPECT_TRUE(ManifestModel::IsLocalFile("battle/role/hero01.vexel3d"));
    const SceneObject* view = SceneObject::Clone(*kept[1]->Prefab());
    // The prefab's picture lies in another bundle. It must be the same object as the one loaded by
    // its own path, not a second copy.
    EXPECT_EQ(view->GetComponentInChildren<RawImage>()->texture.get(), kept[2]->Obj());

    // A damaged bundle calls nobody and keeps nothing, and the load after it runs.
    GameMgr::Loader().LoadAsyncAssetsByList(
        {"Battle/Broken.prefab", paths[1]},
        [&](const ResourceList&, const Value&) { mArrived.push_back("broken"); }, {});
    GameMgr::Loader().LoadAsyncAsset("Battle/Map/Field.vexel", Note("field"), {});
    Await([&] { return !mArrived.empty(); });
    EXPECT_THAT(mArrived, ElementsAre("field"));
    EXPECT_FALSE(AssetMgr::Instance().GetAssetByCache("Battle/Broken.prefab"));
    EXPECT_TRUE(Scenes::IsLoaded("Field"));

    for (const Ref<Resource>& res : kept)
        res->Release();
    // The references don't keep their resources alive: with the last Release each of them becomes
    // empty.
    for (const Ref<Resource>& res : kept)
        EXPECT_FALSE(res);
    // A bundle must be idle for more than 5 seconds. At exactly 5 the check leaves it open, and
    // 0.001 more makes it due.
    EngineLoop::Step(5);
    AssetBundleMgr::Instance().CheckUnuseBundle();
    EXPECT_TRUE(AssetBundle::FindLoaded(paths[0]) && AssetBundle::FindLoaded(paths[1]));
    // Bundles that were asked for go first, one at each check, then those that others needed.
    EngineLoop::Step(0.001f);
    // The count runs through both loops, so a bundle that is never closed fails the test instead
    // of hanging it.
    int checks = 0;
    while (AssetBundle::FindLoaded(paths[1])) {
        ASSERT_LT(++checks, 10);
        AssetBundleMgr::Instance().CheckUnuseBundle();
    }
    EXPECT_TRUE(AssetBundle::FindLoaded(paths[2])) << "still there while the one that needed it was";
    while (AssetBundle::FindLoaded(paths[2])) {
        ASSERT_LT(++checks, 10);
        AssetBundleMgr::Instance().CheckUnuseBundle();
    }
}

TEST_F(Assets, ADamagedListOfBundlesEndsInThePackagedOneOrInAnError) {
    GameSettings::Init();
    const std::string list = UtilPath::GetVexelManifestName();
    // The persistent folder is looked at before the package, so this damaged list is met first.
    UtilFile::WriteFile("damaged", UtilPath::GetLocalPath(list, FolderType::PersistentDataPath));
    StartWithBundles();
    // These names can only come from a list that was read, so the packaged one has taken the
    // damaged one's place.
    EXPECT_THAT(ManifestMgr::Instance().GetDependences("ui/login.vexel3d"),
                ElementsAre("atlas/loginmat.vexel3d", "ui/common.vexel3d"));
    EXPECT_EQ(ManifestModel::Instance().GetMDByLocal(list), "1") << "it is to be downloaded again";

    // Everything is taken down so that the list is loaded afresh. The reset also removes the
    // object that runs the routines, hence the new Start.
    ManifestMgr::Instance().Dispose();
    EngineLoop::Reset(); // closes the bundles
    AssetMgr::Instance().Dispose();
    Start(ResourceStorageType::PersistentDataPath_StreamingAsset);
    UtilFile::WriteFile("damaged", mPackage + "/" + list);
    // With the packaged list damaged too, the callback still has to come, or the start of the game
    // would wait for ever. The log tells the reason.
    ManifestMgr::Instance().Load(Note("no list"));
    Await([&] { return !mArrived.empty(); });
    EXPECT_THAT(mLog, Contains("there is no readable list of bundles " + list));
}

TEST_F(Assets, ADamagedDownloadGivesWayToThePackagedBundle) {
    StartWithBundles();
    const std::string name = "battle/role/hero01.vexel3d", path = "Battle/Role/Hero01.prefab";
    const std::string local = UtilPath::GetLocalPath(name, FolderType::PersistentDataPath);
    // This copy stays a bundle that can be opened, and just the prefab's data is spoiled. The path
    // has 25 characters, so the byte at 40 from its second place lies 15 behind its end, and
    // turning over all its bits is certain to change it.
    Bytes damaged = UtilFile::ReadFileContent(mPackage + "/" + name);
    // The name stands before the file's data, too.
    const auto entry = std::search(damaged.begin(), damaged.end(), path.begin(), path.end());
    *(std::search(entry + 1, damaged.end(), path.begin(), path.end()) + 40) ^= 0xFF;
    // The first content fails when the bundle is opened, the second when the asset is read out of
    // it. Both must lead to the packaged bundle.
    for (const Bytes& content : {UtilFile::StringToByte("no bundle"), damaged}) {
        UtilFile::WriteFile(content, local);
        Ref<Resource> hero;
        const auto keep = [&](Resource* res, const Value&) {
            hero = res;
            res->Retain();
        };
        GameMgr::Loader().LoadAsyncAsset(path, keep, {});
        Await([&] { return static_cast<bool>(hero); });
        EXPECT_TRUE(hero->Prefab());
        // The damaged file is deleted and its recorded sum cleared, so it isn't met again at the
        // next load.
        EXPECT_FALSE(UtilFile::IsExistFile(local));
        EXPECT_EQ(ManifestModel::Instance().GetMDByLocal(name), ManifestModel::NoMD5);
        hero->Release();
        // 6 seconds are past the 5 that an idle bundle stays open. Without the check the second
        // round would find the bundle still open and never read the damaged file.
        EngineLoop::Step(6);
        AssetBundleMgr::Instance().CheckUnuseBundle();
    }

    // The scripts' bundle is read within the call.
    UtilFile::WriteFile("no bundle",
                        UtilPath::GetLocalPath(UtilPath::LuaAssetBundle, FolderType::PersistentDataPath));
    // There is no Await here: the change to the packaged bundle has to happen inside this one
    // call.
    EXPECT_TRUE(GameMgr::Loader().LoadBytes("Game/Starter.lua").has_value());
}

TEST_F(Assets, WhatCannotBeHadHoldsUpNothingElse) {
    // The second name is in this list but no such bundle is packed, and the first is empty.
    // Neither may lead to a request.
    WriteContent("Scene/Resources/deleteTxt/deleteResource.txt",
                 R"({"path": ["", "battle/unlisted.vexel3d", "battle/role/hero01.vexel3d"]})");
    StartWithBundles();
    std::filesystem::remove(mPackage + "/battle/role/hero01.vexel3d"); // and the server has none
    // A user name and password in the address show whether messages about failed downloads leave
    // them out.
    UtilPath::WebDownloadRoot = Replace(mServer.Root(), "//", "//user:secret@");
    // Loads that fail out of bundles call nobody, so the test can't wait for a callback. It waits
    // until their resources are gone from the heap instead.
    const std::size_t before = ObjectHeap::AliveCount(AssetABLocal::StaticType());
    for (const char* path : {"", "Battle/NoExtension", "Battle/Unlisted.prefab", "Battle/Role/Hero01.prefab"})
        GameMgr::Loader().LoadAsyncAsset(path, Note("missing"), {});
    Await([&] { return ObjectHeap::AliveCount(AssetABLocal::StaticType()) == before; });
    GameMgr::Loader().LoadAsyncAsset("UI/Common/panel.png", Note("panel"), {});
    Await([&] { return !mArrived.empty(); });
    EXPECT_THAT(mArrived, ElementsAre("panel"));
    EXPECT_EQ(mServer.Requests("/"), 0);
    EXPECT_EQ(mServer.Requests("/battle/unlisted.vexel3d"), 0);
    // The download is tried ten times and then given up.
    EXPECT_EQ(mServer.Requests("/battle/role/hero01.vexel3d"), 10);
    EXPECT_THAT(mLog, testing::Not(Contains(HasSubstr("secret"))));
}

TEST_F(Assets, NoPathLeadsToThePlayersFiles) {
    StartWithBundles();
    const std::string file = mFolder + "/thesis.doc";
    UtilFile::WriteFile("mine", file);
    // A folder with a bundle's name makes the ".." parts of the path resolve, so the path really
    // leads to the file outside.
    const std::string bundle = UtilPath::GetLocalPath("a.vexel3d", FolderType::PersistentDataPath);
    UtilFile::EnsureDir(bundle);
    const std::string path = "a.vexel3d/" + std::filesystem::relative(file, bundle).string();
    GameMgr::Loader().LoadAsyncAsset(path, Note("thesis"), {});
    Await([&] { return !AssetMgr::Instance().GetAssetByCache(path); });
    // A damaged download is deleted when it can't be read. That must not happen to a file which
    // the path reaches outside the game's folders.
    EXPECT_TRUE(UtilFile::IsExistFile(file)) << "it's no damaged download";

    UtilFile::EnsureDir(mFolder + "/Assets");
    auto* edited = New<AssetResEditor>();
    // The path begins with the Assets folder and leaves it again, so comparing just the beginning
    // would let it through.
    edited->SetPath(mFolder + "/Assets/../thesis.doc");
    EXPECT_THROW(edited->GetBytes(), Error) << "it's none of the editor's project";
}

TEST_F(Assets, ADownloadHoldsUpNothingElse) {
    WriteContent("Scene/Resources/deleteTxt/deleteResource.txt",
                 R"({"path": ["battle/role/hero01.vexel3d"]})");
    StartWithBundles();
    const std::string bundle = mPackage + "/battle/role/hero01.vexel3d";
    const Bytes content = UtilFile::ReadFileContent(bundle);
    std::filesystem::remove(bundle);
    mServer.Put("/battle/role/hero01.vexel3d", {content.begin(), content.end()});
    // The server keeps its answer back from here on, so the hero's download stays open while the
    // other loads run.
    mServer.Hold();
    GameMgr::Loader().LoadAsyncAsset("Battle/Role/Hero01.prefab", Note("hero"), {});
    for (const char* path : {"UI/Common/panel.png", "Battle/Map/Field.vexel", "UI/Login/LoginView.prefab"}) {
        GameMgr::Loader().LoadAsyncAsset(path, Note(path), {});
        // If the open download blocked the queue, this wait would not end with the asset. The list
        // is emptied each time, so an early hero would show as well.
        Await([&] { return !mArrived.empty(); });
        EXPECT_THAT(mArrived, ElementsAre(path));
        mArrived.clear();
    }
    mServer.Release();
    Await([&] { return !mArrived.empty(); });
    EXPECT_THAT(mArrived, ElementsAre("hero"));
}

TEST_F(Assets, WhatIsNoJsonIsNotPacked) {
    GameSettings::Init();
    WriteContent("Battle/Bad.prefab", R"({"name": "bad" "layer": 5})");
    // The message is checked as well as the throw, as it has to name the file to correct. FAIL is
    // reached when packing goes through.
    try {
        PackBundles(Application::dataFolder, mPackage);
        FAIL();
    } catch (const Error& failure) {
        EXPECT_THAT(failure.what(), HasSubstr("Battle/Bad.prefab is no JSON"));
    }
}

TEST_F(Assets, LinksBringInNothingFromOutside) {
    namespace fs = std::filesystem;
    GameSettings::Init();
    const fs::path content = mFolder + "/content", secret = mFolder + "/secret.txt", release = mPackage;
    // Each file holds its own name as text.
    for (const fs::path& file :
         {secret, content / "Scene/in.txt", content / "Lua/a.txt", content / "UI/a.txt"})
        ReplaceFile(file, file.filename().string());
    // The first five lead out of the content: straight, to nothing, to the folder above, by a
    // relative path, and over another link. From Scene, "../.." is the folder that holds the
    // content. The last one makes the content's root itself a link, which is allowed.
    const std::pair<const char*, fs::path> links[] = {
        {"UI/out.txt", secret},
        {"Scene/far", "/not/there"},
        {"Scene/folder", "../.."},
        {"Scene/out", "../../secret.txt"},
        {"Scene/twice", "out"},
        // These lead to the content, or nowhere, as an editor's do.
        {"Scene/.#in.txt", "user@computer.123:456"},
        {"Scene/again.txt", content / "Scene/in.txt"},
        {"Scene/scripts", "../Lua"},
        {"../link", "content"},
    };
    for (const auto& [link, target] : links)
        fs::create_symlink(target, content / link);
    mLog.clear();
    PackRelease(mFolder + "/link", release);
    Texts left, packed;
    // The order counts here: the messages are expected sorted by path, not in the order in which
    // the links were made.
    for (const char* link : {"Scene/far", "Scene/folder", "Scene/out", "Scene/twice", "UI/out.txt"})
        left.push_back(std::string(link) + " leads out of the folder and is left out");
    EXPECT_THAT(mLog, testing::ElementsAreArray(left));
    // Links inside the content arrive as ordinary files, even those below a linked folder. The
    // link that leads nowhere inside the content is missing without a message.
    for (const auto& entry : fs::recursive_directory_iterator(release / "Scene"))
        if (!entry.is_directory()) packed.push_back(fs::relative(entry, release));
    EXPECT_THAT(packed,
                testing::UnorderedElementsAre("Scene/again.txt", "Scene/in.txt", "Scene/scripts/a.txt"));

    // From Scene, ".." is the content itself, so following it would go round for ever. It leads to
    // nothing outside, so the number of links out stays at five.
    fs::create_symlink("..", content / "Scene/above");
    const ContentFolder folder(content);
    EXPECT_EQ(folder.LinksOut().size(), left.size()) << "a release may have a link without an end";

    // The name stays the same but now leads to the secret. Read has to look at where the file
    // leads when it reads, not rely on an earlier look.
    fs::remove(content / "Scene/in.txt");
    fs::create_symlink(secret, content / "Scene/in.txt");
    EXPECT_THROW(folder.Read("Scene/in.txt"), Error) << "it has been exchanged in the meantime";
}

TEST_F(Assets, ABundleTakenBackWhileIdleIsNotOpenedAgain) {
    StartWithBundles();
    int opened = 0;
    // Called when a bundle is opened, so the count shows whether a load found its bundles still
    // open.
    AssetMgr::Instance().ActionRecordAssetBundle = [&](const std::string&) { ++opened; };
    const auto load = [&](const std::string& path) {
        mArrived.clear();
        GameMgr::Loader().LoadAsyncAsset(path, Note(path), {});
        Await([&] { return !mArrived.empty(); });
    };
    load("Battle/Role/Hero01.prefab");
    EXPECT_EQ(opened, 2);
    // 4 seconds are below the limit of 5, so the second load must take the idle bundles back and
    // the count stays at 2.
    EngineLoop::Step(4);
    load("Battle/Role/Hero01.prefab");
    EXPECT_EQ(opened, 2);
    // 8 seconds have passed since the first load but 4 since the second. The bundle stays open
    // only if the second load started the time anew.
    EngineLoop::Step(4);
    AssetBundleMgr::Instance().CheckUnuseBundle();
    EXPECT_TRUE(AssetBundle::FindLoaded("Battle/Role/Hero01.prefab")) << "the wait began anew";
}

TEST_F(Assets, ASyncLoadFinishesTheOneOnItsWay) {
    WriteContent("Config/Skill.txt", "{1001:{}}");
    WriteContent("Lua/Lua/Game/Go.lua", "return 1");
    StartWithBundles();
    // Holds arrivals back so that the direct loads below meet requests that are still under way.
    // The hook is static and is removed at the end.
    Loading::SetArrival([](const std::string&) { return 5; });
    // The first is on its way at once, the second waits in the queue behind it.
    GameMgr::Loader().LoadAsyncAsset("Config/Skilltxt.txt", Note("first"), {});
    GameMgr::Loader().LoadAsyncAssetByFileType("Game/Go.lua", kScriptFile, Note("second"), {});
    // A direct load can't wait for later frames, so it has to finish the request under way, and
    // the next line does the same for one still in the queue.
    EXPECT_EQ(GameMgr::Loader().LoadText("Config/Skill.txt"), "{1001:{}}");
    EXPECT_TRUE(GameMgr::Loader().LoadBytes("Game/Go.lua").has_value());
    EXPECT_EQ(GameMgr::Loader().Load("Config/Skilltxt.txt"), nullptr) << "its callbacks are still to come";
    Await([&] { return mArrived.size() == 2; });
    // Finishing early neither drops nor doubles the callbacks, and they keep the order of the
    // requests. Nobody retained the text, so it has left the cache afterwards.
    EXPECT_THAT(mArrived, ElementsAre("first", "second"));
    EXPECT_FALSE(AssetMgr::Instance().GetAssetByCache("Config/Skilltxt.txt"));
    EXPECT_FALSE(GameMgr::Loader().LoadText("Config/Absent.txt").has_value());
    Loading::SetArrival({});
}

TEST_F(Assets, LoadOutOfTheFolderInBatches) {
    Start(ResourceStorageType::Resources);
    // Files are read straight from the folder in this mode, so they can be written after Start.
    WriteContent("a.txt", "a");
    WriteContent("b.txt", "b");
    GameLoader& loader = mLoader;
    Resource* first = nullptr;
    loader.LoadAsyncAsset("a.txt",
                          [&](Resource* res, const Value&) {
                              // The pointer is used long after the callback, so it needs this
                              // Retain. The requests below it are made from inside a callback and
                              // have to join the queue without upsetting it.
                              first = res;
                              res->Retain();
                              // While the scene is on its way nothing behind it starts.
                              loader.LoadAsyncAsset("Battle/Map/Field.vexel", Note("scene"), {});
                              loader.LoadAsyncAsset("b.txt", Note("b"), {});
                              loader.LoadAsyncAsset("b.txt", Note("b again"), {});
                              loader.LoadAsyncAsset("absent.txt", Note("absent"), {});
                          },
                          {});
    Await([&] { return mArrived.size() == 4; });
    // Both requests for b.txt are answered. The absent file calls back as well, unlike one missing
    // from the bundles.
    EXPECT_THAT(mArrived, ElementsAre("scene", "b", "b again", "absent"));
    EXPECT_EQ(first->GetTxt(), "a");

    // The retained a.txt is still in memory, so the callback comes within the call and no Await is
    // needed.
    loader.LoadAsyncAsset("a.txt", Note("at once"), {});
    EXPECT_EQ(mArrived.back(), "at once");
    // Handing the resource to a second callback leaves the count alone. One Release therefore
    // frees it, and Load then gives null although the file is there, as it looks just at what is
    // in memory.
    EXPECT_EQ(first->RetainCount(), 1);
    EXPECT_EQ(loader.Load("a.txt"), first);
    first->Release();
    EXPECT_EQ(loader.Load("a.txt"), nullptr);

    loader.ReleaseScene("Battle/Map/Field.vexel");
    Await([] { return !Scenes::IsLoaded("Field"); });
    // A path without an extension throws while this is on. The setting is static, so it is turned
    // off again for later tests.
    Settings::IsDebug = true;
    EXPECT_THROW(loader.Load("no_extension"), Error);
    Settings::IsDebug = false;
}

TEST_F(Assets, CountsAndSpritesReportWhatIsWrong) {
    // The material, the picture and the sprite list share the atlas's name, by which the sprites
    // are found from the material.
    WriteContent("atlas/MainMat.mat", R"({"type": "Orvan.CurveAsset"})");
    std::filesystem::copy(Application::dataFolder + "/UI/Common/panel.png",
                          Application::dataFolder + "/atlas/Main.png");
    WriteContent("atlas/Main.sprites", R"([{"name": "hp"}])");
    StartWithBundles();
    Ref<Resource> atlas;
    GameMgr::Loader().LoadAsyncAsset("atlas/MainMat.mat",
                                     [&](Resource* res, const Value&) {
                                         res->Retain();
                                         atlas = res;
                                     },
                                     {});
    Await([&] { return static_cast<bool>(atlas); });
    ASSERT_NE(atlas->GetSprite("hp"), nullptr);
    EXPECT_EQ(atlas->GetSprite("hp")->texture->Width(), 64);
    // Earlier messages are removed so that the comparison covers just this one call. A name that
    // isn't in the atlas gives null and a message, not an error.
    mLog.clear();
    EXPECT_EQ(atlas->GetSprite("mp"), nullptr);
    EXPECT_THAT(mLog, ElementsAre("sprite error name mp"));
    atlas->Release();

    auto* loose = New<AssetABLocal>();
    loose->SetPath("a.txt");
    mLog.clear();
    // The resource was never retained, so its count goes from 0 to -1. That is reported with its
    // path and doesn't throw.
    loose->Release();
    EXPECT_THAT(mLog, ElementsAre("error Release", "error ref -1, path:a.txt"));
}

} // namespace
} // namespace Orvan
