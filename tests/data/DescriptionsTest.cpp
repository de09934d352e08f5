/*
 * Covers two things: attributes that turn enum numbers and target ids into display text, and row
 * types that read their own fields out of JSON text. The readers share one index into the text,
 * which moves forward with each field, so the order of the calls matters. Tables added to
 * ConfigMgr outlive a test, which is why the test that adds one replaces it with an empty one when
 * done.
 */
#include "data/Descriptions.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "battle/types/Skill.h"
#include "data/ConfigMgr.h"
#include "data/ConfigModule.h"
#include "data/ConfigSerialize.h"
#include "data/Tables.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

TEST(DescriptionsTest, PutsValuesInWords) {
    EXPECT_EQ(SkillTypeAttribute().GetDesc(eSkill::PVPHeal), "PVPHeal");
    EXPECT_EQ(CastTypeAttribute().GetDesc(99), "99");
    EXPECT_EQ(EnumAttribute(EnumOf<eSkillType>()).GetDesc(7), "PVPNormalSkill");
    // EnumAttribute answers a number it has no words for with empty text, unlike the cast type
    // above, which gives the number back.
    EXPECT_EQ(EnumAttribute(EnumOf<eSkillType>()).GetDesc(4), "");
    EXPECT_EQ(BattleAttributeTypeAttribute().GetDesc(1), "血 量");
    // Without a wording of its own, 15 is shown by its enum name; 300 has no name either and comes
    // out as digits.
    EXPECT_EQ(BattleAttributeTypeAttribute().GetDesc(15), "NormalHP");
    EXPECT_EQ(BattleAttributeTypeAttribute().GetDesc(300), "300");
    EXPECT_EQ(EnumOf<eAttackCountTrigger>().ValueOf("ForceCrit"), 118);
    const auto* skillType = dynamic_cast<const EnumAttribute*>(FieldAttribute::Of("PVPSkillBase.SkillType"));
    ASSERT_TRUE(skillType);
    EXPECT_EQ(skillType->GetDesc(7), "PVPNormalSkill");
    EXPECT_FALSE(FieldAttribute::Of("Buff.Duration"));
}

TEST(DescriptionsTest, TargetFiltersOfARow) {
    auto table = std::make_unique<Config::ConfigCfgTarget>();
    table->LoadObjectByText(R"({4:{"conTypes":[8,7]}})");
    Config::ConfigMgr::Add(std::move(table));
    // The text has one line per entry of conTypes, in the row's order: 8 first, then 7.
    EXPECT_EQ(SkillConfigShowAttribute().GetTargetsConTypeDesc(4), "判断数量\n最近排序");
    EXPECT_THROW(SkillConfigShowAttribute().GetTargetsConTypeDesc(5), NullReference);
    Config::ConfigMgr::Add(std::make_unique<Config::ConfigCfgTarget>()); // other tests load their own
}

struct CompactRow : Config::IConfigItem {
    using Reader = Config::OrvanConfigSerialize;

    std::string name;
    int count = 0;
    std::vector<float> times;
    std::vector<int> none;
    ValueList lists;
    float last = 0;

    // These calls must follow the order of the fields in the text, because each goes on from where
    // the one before left index.
    void LoadDataByJson(std::string_view json, int& index) override {
        name = Reader::GetString(json, index, "name");
        count = Reader::GetInt(json, index, "count");
        times = Reader::GetFloatList(json, index, "times");
        none = Reader::GetIntList(json, index, "none");
        lists = Reader::GetObjectList(json, index, "lists");
        last = Reader::GetFloat(json, index, "last");
    }
};

TEST(CompactRowTest, FieldsAreReadInTheirOrder) {
    const std::string row =
        R"({"name":"abc","count":7,"times":[1.5,2],"none":[],"lists":[[1,2],[3]],"last":0.5})";
    // The same row stands twice so that an index left in the wrong place after the first would
    // spoil the second.
    const auto rows = Config::OrvanConfigSerialize::ToObject<CompactRow>("{1:" + row + ",2:" + row + "}");
    ASSERT_TRUE(rows);
    ASSERT_EQ(rows->size(), 2u);
    for (const auto& [id, item] : *rows) {
        EXPECT_EQ(item->name, "abc");
        EXPECT_EQ(item->count, 7);
        EXPECT_THAT(item->times, ElementsAre(1.5f, 2.0f));
        EXPECT_TRUE(item->none.empty());
        ASSERT_EQ(item->lists.size(), 2u);
        EXPECT_EQ(item->lists[0].AsList()->size(), 2u);
        EXPECT_EQ(item->last, 0.5f);
    }
    // An empty object gives null but a text cut off after its brace gives an empty map, so callers
    // have to test for both.
    EXPECT_FALSE(Config::OrvanConfigSerialize::ToObject<CompactRow>("{}"));
    EXPECT_EQ(Config::OrvanConfigSerialize::ToObject<CompactRow>("{")->size(), 0u);
    int index = 0;
    EXPECT_THROW(CompactRow::Reader::GetInt(R"("a":x,)", index, "a"), FormatError);
}

} // namespace
} // namespace Orvan
