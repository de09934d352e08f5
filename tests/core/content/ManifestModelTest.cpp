/*
 * Checks how asset paths turn into bundle names and folders, how manifests are compared and
 * stored, and which assets count as left out of the package. The platform, version and folder
 * hooks are replaced by fixed answers, and real files are written below one temporary folder.
 * Manifests are flat text, three fields to an entry: name, MD5 and size. Most state is static or
 * in a singleton, so it is reset both before and after each test.
 */
#include "core/content/ManifestModel.h"

#include <filesystem>
#include <gmock/gmock.h>

#include "core/BuildSettings.h"
#include "core/modules/VexelFunction.h"
#include "core/util/UtilFile.h"
#include "core/util/UtilPath.h"
#include "core/util/UtilZip.h"
#include "engine/EngineLoop.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

class ManifestModelTest : public testing::Test {
protected:
    // The folder is removed here too, because a run that was broken off may have left files behind
    // that would be read as stored manifests or lists.
    void SetUp() override {
        EngineLoop::Reset();
        std::filesystem::remove_all(mFolder);
        Application::persistentFolder = mFolder + "/persistent";
        Application::streamingFolder = "/packaged";
        Application::dataFolder = mFolder + "/data";
        VexelFunction::RunPlatform = [] { return GamePlatform::Android; };
        VexelFunction::GetPlatform = [] { return "Android"; };
        VexelFunction::CompressVersion = [] { return "Compress7"; };
        VexelFunction::CompressUnVersion = [] { return "Compress"; };
        VexelFunction::WWWStreamingAssetPath = [] { return "/packaged"; };
        ManifestModel::Instance().Dispose();
        ManifestModel::DelResModel = {};
    }

    void TearDown() override {
        ManifestModel::Instance().Dispose();
        ManifestModel::DelResModel = {};
        // One test switches this on and never off; left on, later tests would load empty local
        // manifests.
        BuildSettings::IsTestUpdate = false;
        std::filesystem::remove_all(mFolder);
        EngineLoop::Reset();
    }

    const std::string mFolder = testing::TempDir() + "orvan_manifest";
};

// Config and Lua share one bundle, and UI assets go by the first folder below UI. Numbered sounds
// are grouped by hundreds, 10234 becoming 10200, while named ones keep their name. Other assets
// use their lower-case path without the extension. A bundle name is returned as it stands, and a
// path without an extension throws.
TEST_F(ManifestModelTest, AssetsLieInTheBundleOfTheirPath) {
    const std::pair<const char*, const char*> cases[] = {
        {"Config/ConfigSkillRender.asset", "lua.vexel3d"},
        {"Lua/Lua/Game/Starter.txt", "lua.vexel3d"},
        {"UI/Login/Sub/LoginView.png", "ui/login.vexel3d"},
        {"UI/Hero.png", "ui/hero.png.vexel3d"},
        {"Audio/10234.ogg", "audio/10200.vexel3d"},
        {"Audio/100.ogg", "audio/100.vexel3d"},
        {"Audio/101.ogg", "audio/100.vexel3d"},
        {"Audio/bgm_main.ogg", "audio/bgm_main.vexel3d"},
        {"Battle/Role/Hero01.prefab", "battle/role/hero01.vexel3d"},
        {"Kept/As.vexel3d", "Kept/As.vexel3d"},
        {"", ""}};
    for (const auto& [path, bundle] : cases)
        EXPECT_EQ(ManifestModel::GetAssetBundleFile(path), bundle);
    EXPECT_THROW(ManifestModel::GetAssetBundleFile("Battle/Role"), Error);
}

// The version folder differs by place: packaged files lie under Compress, downloaded ones under
// Compress7 and the platform. The stored manifest lies beside the platform folder, not in it.
TEST_F(ManifestModelTest, EveryFolderHasItsPath) {
    UtilPath::WebDownloadRoot = "http://host";
    const std::string persistent = Application::persistentFolder;
    EXPECT_EQ(UtilPath::GetLocalPath("a.vexel3d", FolderType::ABStreamingAsset),
              "/packaged/Compress/a.vexel3d");
    EXPECT_EQ(UtilPath::GetLocalPath("a.vexel3d", FolderType::PersistentDataPath),
              persistent + "/Compress7/Android/a.vexel3d");
    EXPECT_EQ(UtilPath::GetLocalPath("a.vexel3d", FolderType::Remote), "http://host/a.vexel3d");
    EXPECT_EQ(UtilPath::GetLocalPath("a.vexel3d", FolderType::Download), "");
    EXPECT_EQ(UtilPath::GetManifestPath(FolderType::PersistentDataPath),
              persistent + "/Compress7/NewManifest.txt");
    EXPECT_EQ(UtilPath::WebMainfest(), "http://host/NewManifest.txt");
    // The root is static and SetUp does not reset it.
    UtilPath::WebDownloadRoot.clear();
}

TEST_F(ManifestModelTest, ReadsComparesAndStoresManifests) {
    ManifestModel& model = ManifestModel::Instance();
    model.Diff(); // without tables
    EXPECT_THAT(model.GetDownloadList(), IsEmpty());

    // Leading blanks and the final line break are not part of the first name or the last size.
    model.LoadLocal(" same,M1,3,changed,M2,4,old,M3,5\n");
    model.LoadRemote("same,M1,3,changed,X,1000,new,M4,536,NewManifest.txt,M5,1,../../etc/x,M6,1,/abs,M7,1");
    EXPECT_EQ(model.GetRemote()->size(), 4u) << "names that leave the folder are refused";
    model.Diff();
    // Only entries that are new or have another MD5 are fetched. The one found only locally is
    // not, and the manifest's own entry is skipped although it is in the table.
    EXPECT_THAT(model.GetDownloadList(), ElementsAre("changed", "new"));
    // The sizes 1000 and 536 add up to 1536, and 1536 / 1024 = 1.50.
    EXPECT_EQ(model.GetTotalSizeStr(), "资源大小：1.50M");
    EXPECT_EQ(model.GetSize("absent"), 1);
    // The server's value wins where there is one; "old" is not in its table, so the local value is
    // returned.
    EXPECT_EQ(model.GetMD5("changed"), "X");
    EXPECT_EQ(model.GetMD5("old"), "M3");

    // Writes the local table to disk at once, so the file can be read back without a separate
    // save.
    model.UpdateMD5("old", "1");
    const Bytes stored = UtilFile::ReadFileContent(UtilPath::GetManifestPath(FolderType::PersistentDataPath));
    EXPECT_EQ(ManifestModel::MainifestToString(stored), "same,M1,3,changed,M2,4,old,1,5");

    model.MarkDownloadList();
    // Marking gives each listed entry the MD5 "1" and the server's size, and appends those the
    // local table lacked.
    EXPECT_EQ(model.Serialize(), "same,M1,3,changed,1,1000,old,1,5,new,1,536");
    // A small packed file may unpack to a huge one; 65 MiB is refused instead of being turned into
    // text.
    EXPECT_THROW(ManifestModel::MainifestToString(UtilZip::compressBytes(Bytes(65u << 20))), FormatError);

    // The second entry ends before its size. The load throws, but the complete entry before it
    // stays in the table.
    EXPECT_THROW(model.LoadLocal("a,M1,3,b,"), IndexRange);
    EXPECT_EQ(model.GetLocalData()->size(), 1u);
    BuildSettings::IsTestUpdate = true;
    model.LoadLocal("a,M1,3");
    EXPECT_TRUE(model.GetLocalData()->empty());
}

TEST_F(ManifestModelTest, KnowsWhatThePackageLeavesOut) {
    const std::string folder = Application::dataFolder + "/Scene/Resources/deleteTxt/";
    // The lists are loaded on demand, so asking before the files exist is an error and not a plain
    // "no".
    EXPECT_THROW(ManifestModel::IsDelete("a"), NullReference);
    // The number 7 is also matched as the text "7", and the digits after "download_" become the
    // group's id.
    UtilFile::WriteFile(R"({"path": ["a", 7], "folder": ["big"], "download": {"download_3": ["b", "a"]}})",
                        folder + "deleteResource.txt");
    UtilFile::WriteFile("c,", folder + "deleteGenPath.txt");
    for (const char* name : {"a", "7", "b", "c", ""})
        EXPECT_TRUE(ManifestModel::IsDelete(name)) << name;
    EXPECT_FALSE(ManifestModel::IsDelete("d"));

    DelResModel& lists = ManifestModel::DelResModel;
    EXPECT_EQ(lists.GetDownloadListCountById(3), 2);
    EXPECT_EQ(lists.GetDownloadListById(4), nullptr);
    EXPECT_TRUE(lists.IsFolderDelete("x\\big\\y"));

    EXPECT_TRUE(lists.GetDeleteList(-1).empty()) << "the server's manifest is not there yet";
    ManifestModel::Instance().LoadRemote("a,M,1,b,M,1,c,M,1");
    // A file that has already been downloaded no longer counts, which takes c out of the lists
    // below.
    UtilFile::WriteFile("x", UtilPath::GetLocalPath("c", FolderType::PersistentDataPath));
    EXPECT_EQ(lists.GetDeleteList(-1).size(), 3u) << "a, and a and b of the group";
    // Asking for 1 leaves out group 3, so only a from the path list remains.
    EXPECT_EQ(lists.GetDeleteList(1).size(), 1u);

    // New JSON replaces the path and download lists, so a and b are gone; c comes from the
    // generated text file and stays.
    lists.Serialize(R"({"path": ["d"]})");
    EXPECT_FALSE(ManifestModel::IsDelete("a") || ManifestModel::IsDelete("b"));
    EXPECT_TRUE(ManifestModel::IsDelete("c") && ManifestModel::IsDelete("d"));

    lists.Serialize("{ }\n");
    EXPECT_TRUE(ManifestModel::IsDelete("c") && !ManifestModel::IsDelete("d"));
    EXPECT_THROW(lists.Serialize("[]"), FormatError);

    // The same list has no effect on this platform: c counted as left out on Android a moment ago.
    VexelFunction::RunPlatform = [] { return GamePlatform::iOS; };
    EXPECT_FALSE(ManifestModel::IsDelete("c"));
}

TEST_F(ManifestModelTest, BuildToolsWriteTheLists) {
    const std::string folder = Application::dataFolder + "/Scene/Resources/deleteTxt/";
    UtilFile::WriteFile(R"({"path": ["a"], "download": {"download_1": ["old"]}})",
                        folder + "deleteResource.txt");
    // The tool and the game use separate models, so everything the second one knows has passed
    // through the written files.
    DelResModel tool;
    tool.LoadEditor();
    tool.AddDownloadPath("download_2", "b");
    tool.AddDownloadPath("download_2", "b");
    // Writes the groups added since loading, not the old ones: download_1 vanishes, while the path
    // list with a is kept. The repeated b is stored once.
    tool.GenEditor({"c", "d"});
    DelResModel game;
    game.Load();
    EXPECT_EQ(game.GetDownloadListById(1), nullptr);
    EXPECT_THAT(*game.GetDownloadListById(2), ElementsAre("b"));
    EXPECT_TRUE(game.IsDelete("a") && game.IsDelete("c") && game.IsDelete("d"));
}

} // namespace
} // namespace Orvan
