/*
 * Runs CheckContent over whole folders and pins down its two ways to answer. Oddities in readable
 * files go to the console log, while files that can't be read make it throw one exception with a
 * line for each of them. The second test uses one temporary folder for both, first with readable
 * files and then with some of them replaced by broken ones. ElementsAre compares number and order
 * too, so an additional message fails the test.
 */
#include "core/startup/ContentCheck.h"

#include <gmock/gmock.h>

#include <filesystem>

#include "base/File.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(ContentCheckTest, TheSampleIsFaultless) {
    const ConsoleLog log;
    // The path is relative, so the tests have to run in the folder that holds the sample.
    CheckContent("sample");
    EXPECT_THAT(log, ElementsAre());
}

TEST(ContentCheckTest, NamesWhatCannotBeParsedAndWhatNobodyReads) {
    const std::string folder = testing::TempDir() + "/ContentCheckTest";
    // Files left by a run that broke off would add messages of their own.
    std::filesystem::remove_all(folder);
    const auto write = [&](const char* file, const std::string& text) {
        ReplaceFile(folder + "/" + file, text);
    };
    // Both the first row 1 and row 2 have typo, yet 2 is expected as the first: the later, empty
    // row 1 is the one that counts. Of bulletList only 5 is reported, so 0 names no bullet.
    write("Config/Json/Gen/CfgSkill.txt",
          R"({1: {"action": "x", "typo": 2}, 2: {"typo": 2, "bulletList": [0, 5], "buffArr": [6]}, 1: {}})");
    // The missing comma is reported, but the rows behind it are still read, or type 333 couldn't
    // be found. Type 444 goes unreported, as the valueList of CfgPVPCondition names it.
    write("Config/Json/Gen/CfgBuff.txt", R"({1: {"type": 3} 2: {"type": 333}, 3: {"type": 444}})");
    write("Config/Json/Gen/CfgPVPCondition.txt", R"({1: {"type": 9, "valueList": [444]}})");
    write("Config/Json/ModuleConfig.txt", R"({"Shop": {"folder": "Module", "iswindow": true},
        "Bag": {"hierarchy": 9}, "Bag": {"hierarchy": 3}})");
    write("UI/Shop.prefab",
          R"({"name": "shop", "localEuler": [9, 0, 0], "rect": {"size": [1, 1]}, "children": [{"name": "img",
        "components": [{"type": "Orvan.Image", "colour": [1, 1, 1, 1]}, {"type": "Orvan.Imge"},
        {"type": "Orvan.CircleLoop", "AutoMoveTime": 1}, {"type": "Orvan.WrapPrefabSize", "started": true}]}]})");
    write("UI/Scene.prefab", R"({"name": "scene", "children": [{"name": "bell", "components": [
        {"type": "Orvan.Animator", "clips": ["ring"]}, {"type": "AnimationActive"},
        {"type": "Orvan.ClipEvents", "events": [{"clip": "ring", "method": "SetTargetActive"},
            {"clip": "ring", "method": "_onAnimFinish"}, {"clip": "rnig", "method": "SetTargetActive"},
            {"clip": "ring", "method": "SetTarget"}]}]}]})"); // the game itself adds who has "_onAnimFinish"
    {
        const ConsoleLog log;
        CheckContent(folder);
        // Findings within a single file come first, in the order of the paths; ids and types that
        // are looked up across the tables follow at the end.
        EXPECT_THAT(
            log,
            ElementsAre("Config/Json/Gen/CfgBuff.txt: a comma is missing after 1",
                        "Config/Json/Gen/CfgSkill.txt: 1 stands there twice",
                        "Config/Json/Gen/CfgSkill.txt: nobody reads typo, first in 2",
                        "Config/Json/ModuleConfig.txt: Bag stands there twice",
                        "Config/Json/ModuleConfig.txt: nobody reads iswindow, first in Shop",
                        "Config/Json/ModuleConfig.txt: Shop has no hierarchy, and so no layer to stand in",
                        "UI/Scene.prefab: bell has no clip rnig to call SetTargetActive",
                        "UI/Scene.prefab: nobody has the method SetTarget, which bell calls in its clip ring",
                        "UI/Shop.prefab: nobody reads rect.size of shop",
                        "UI/Shop.prefab: nobody reads Image.colour of img",
                        "UI/Shop.prefab: nobody reads the type Orvan.Imge of img",
                        "UI/Shop.prefab: localEuler is lost at the top; give it to the children",
                        "Config/Json/Gen/CfgSkill.txt: row 2 names 5 as bulletList, which CfgBullet.txt "
                        "doesn't have",
                        "Config/Json/Gen/CfgSkill.txt: row 2 names 6 as buffArr, which CfgBuff.txt "
                        "doesn't have",
                        "Config/Json/Gen/CfgBuff.txt: row 2 has the type 333, which nobody reads"));
    }
    write("Config/Json/Gen/CfgBuff.txt", "{1: {\"name\": 1},\n 2 {}}");
    write("Config/Json/Gen/CfgSkill.txt", "{1: {\"name\": 1,\n 2: {}}"); // lacks a bracket
    write("Config/Json/Gen/CfgBullet.txt", R"({"1": {"moveSpeed": 9}})");
    write("UI/Broken.prefab", "{\"name\": 1,\n\n 2}");
    write("Lua/Lua/Main.lua", "x = = 1");
    write("Battle/broken.png", "no image");
    write("Audio/1.ogg", "no sound");
    const std::string sound(AsText(ReadWholeFile("sample/Audio/2.ogg")));
    std::string stereo = sound;
    // In an Ogg Vorbis file the first page header takes 28 bytes and the packet's type, name and
    // version 11 more, so byte 39 is the number of channels.
    stereo[39] = 2;
    write("Audio/2.ogg", sound + stereo);
    // Two equal parts in a row are allowed: no message about this file is expected below, unlike
    // 2.ogg, whose parts differ in their channels.
    write("Audio/3.ogg", sound + sound);
    try {
        CheckContent(folder);
        FAIL();
    } catch (const std::exception& failure) {
        // One broken file doesn't end the check; all eight are named in the order of their paths.
        EXPECT_THAT(Split(failure.what(), '\n'),
                    ElementsAre(HasSubstr("Audio/1.ogg is no sound"),
                                HasSubstr("Audio/2.ogg has parts that differ"),
                                HasSubstr("Battle/broken.png is no image"),
                                HasSubstr("CfgBuff.txt: the text is broken (line 2)"),
                                HasSubstr("CfgBullet.txt: its ids must stand without quotes"),
                                testing::ContainsRegex("CfgSkill.txt: .*line 2"),
                                HasSubstr("Lua/Lua/Main.lua:1: unexpected symbol"),
                                testing::ContainsRegex("Broken.prefab is no JSON: .*line 3")));
    }
    std::filesystem::remove_all(folder);
}

} // namespace
} // namespace Orvan
