/*
 * Checks four small tables that are filled from JSON by LoadObject and then asked by name. Each
 * test makes its own table, so the tests share no state. What an absent name gives depends on the
 * table and the getter: null, the caller's default, an empty string, -1 or a KeyNotFound error.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/ConfigAtlas.h"
#include "data/ConfigButtonAudio.h"
#include "data/ConfigModule.h"
#include "data/ConfigOther.h"

namespace Orvan::Config {
namespace {

using testing::ElementsAre;

TEST(ConfigModuleTest, ReadsSettingsAndKeepsDefaults) {
    ConfigModule table;
    table.LoadObject(R"({"Bag":{},"Shop":{"dependRes":["a","b","a"],"hierarchy":3,"folder":"Mall",
        "isAnimation":1,"isRelease":false,"isCloseOnLoad":false,"isWindow":true,"isOpenAudio":true,
        "ReleaseTime":5.5,"unknown":1}})");
    const ModuleCfgItem* bag = table.GetConfig("Bag");
    ASSERT_TRUE(bag);
    // An empty object still makes an item, and every setting it leaves out keeps its default.
    EXPECT_TRUE(bag->hierarchy == 2 && bag->Folder == "Module" && bag->isRelease && bag->CloseOnLoad);
    const ModuleCfgItem* shop = table.GetConfig("Shop");
    ASSERT_TRUE(shop);
    // The repeated "a" is dropped and the first occurrences keep their order.
    EXPECT_THAT(shop->dependRes, ElementsAre("a", "b"));
    EXPECT_EQ(shop->hierarchy, 3);
    EXPECT_EQ(shop->Folder, "Mall");
    EXPECT_EQ(shop->IsAnimation, 1);
    EXPECT_FALSE(shop->IsRelease());
    EXPECT_FALSE(shop->CloseOnLoad);
    EXPECT_TRUE(shop->IsWindow);
    EXPECT_TRUE(shop->IsOpenWithAudio);
    // The time is held as a whole number, so 5.5 becomes 6.
    EXPECT_EQ(shop->ReleaseTime, 6);
    EXPECT_FALSE(table.GetConfig("None"));
}

TEST(ConfigModuleTest, BadSettingEndsTheLoad) {
    // Each text fails differently: a number where a flag belongs, a string where a list belongs,
    // and a module that is no object.
    for (const char* settings : {R"({"isWindow":1})", R"({"dependRes":"a"})", "5"}) {
        SCOPED_TRACE(settings);
        ConfigModule table;
        const std::string text =
            std::string(R"({"Bag":{"hierarchy":4},"Shop":)") + settings + R"(,"Mail":{}})";
        std::string fault;
        try {
            table.LoadObject(text);
        } catch (const FormatError& error) {
            fault = error.what();
        }
        EXPECT_THAT(fault, testing::StartsWith("Json/ModuleConfig, module Shop: "));
        // Modules ahead of the faulty one stay usable, while Mail, which comes after it, is not
        // taken in.
        EXPECT_EQ(table.GetConfig("Bag")->hierarchy, 4);
        EXPECT_FALSE(table.GetConfig("Mail"));
    }
}

TEST(ConfigOtherTest, GetsNamedValues) {
    ConfigOther table;
    EXPECT_THROW(table.GetInt("a", 1), NullReference);
    table.LoadObject(R"({"real":2.5,"text":"7","list":[1,2],"map":{"a":1},"none":[]})");
    EXPECT_EQ(table.GetInt("real"), 2);
    // The default is for absent names only; a value that is there wins over the 9 and is made
    // whole, 2.5 to 2.
    EXPECT_EQ(table.GetInt("real", 9), 2);
    EXPECT_EQ(table.GetInt("absent", 9), 9);
    EXPECT_EQ(table.GetFloat("text"), 7.0f);
    ASSERT_TRUE(table.GetArray("list"));
    EXPECT_EQ(table.GetArray("list")->size(), 2u);
    EXPECT_FALSE(table.GetArray("real"));
    // An empty list is answered with null, just like a value that is no list.
    EXPECT_FALSE(table.GetArray("none"));
    EXPECT_TRUE(table.GetDict("map"));
    EXPECT_FALSE(table.GetDict("list"));
    try {
        table.GetInt("absent");
        ADD_FAILURE();
    } catch (const KeyNotFound& failure) {
        EXPECT_STREQ(failure.what(), "ConfigOther has no absent");
    }
}

TEST(ConfigAtlasTest, ReadsAnEntryOnFirstUse) {
    ConfigAtlas table;
    table.LoadObject(R"({"icon":["ui",1,2,3,4,5,6,7,8.5],"short":["ui",1]})");
    const ConfitAtlasItem& icon = table.GetConfigAtlasItem("icon");
    EXPECT_EQ(icon.name, "ui");
    EXPECT_EQ(icon.x, 1.0f);
    EXPECT_EQ(icon.borderH, 8.5f);
    // The second look-up returns the same object, so an entry is built once and a reference to it
    // outlasts later look-ups.
    EXPECT_EQ(&table.GetConfigAtlasItem("icon"), &icon);
    EXPECT_EQ(table.GetAtlasName("icon"), "ui");
    EXPECT_EQ(table.GetAtlasName("absent"), "");
    EXPECT_THROW(table.GetConfigAtlasItem("absent"), KeyNotFound);
    // Loading accepted this entry of two elements; the fault appears when it is first asked for,
    // and from then on its name counts as absent.
    EXPECT_THROW(table.GetConfigAtlasItem("short"), IndexRange);
    EXPECT_FALSE(table.ContainsKey("short"));
}

TEST(ConfigButtonAudioTest, GetsSounds) {
    ConfigButtonAudio table;
    table.LoadObject(R"({"btn_ok":3.5})");
    EXPECT_EQ(table.GetAudio("btn_ok"), 4);
    EXPECT_EQ(table.GetAudio("absent"), -1);
    // An object without entries is refused, not taken as an empty table.
    EXPECT_THROW(ConfigButtonAudio().LoadObject("{}"), NullReference);
}

} // namespace
} // namespace Orvan::Config
