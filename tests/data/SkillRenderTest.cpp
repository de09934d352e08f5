/*
 * Checks skill render records in their text and asset forms, the rule that ties an id to one of
 * two sets, and the bullet curves kept in a set of their own. The PVE and PVP sets are reached
 * through static methods, so the fixture installs fresh, empty ones before each test. Records
 * enter a set through AddItem, through LoadPVPByJson, or by filling its fields and then handing it
 * to Init. Rejected records are noticed by the console messages that the fixture's log collects.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "base/Json.h"
#include "data/ConfigSkillBulletCurve.h"
#include "data/ConfigSkillRender.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

class SkillRenderTest : public testing::Test {
protected:
    SkillRenderTest() {
        ConfigSkillRender::Init(New<ConfigSkillRender>());
        ConfigSkillRender::InitPVP(New<ConfigSkillRender>());
    }

    static SkillRenderItemPtr Record(int id) {
        auto record = std::make_shared<ConfigSkillRenderItem>();
        record->Id = id;
        return record;
    }

    ConsoleLog log;
};

TEST_F(SkillRenderTest, TextFormRoundTrips) {
    ConfigSkillRenderItem record;
    record.Id = 5;
    record.AttackTime = 0.1f;
    record.ExecuteTime = 3;
    record.MainBullet.Res = 12;
    record.MainBullet.MoveSpeed = 2.5f;
    record.LaterAttackConfigs.resize(2);
    record.LaterAttackConfigs[1].delayTime = 0.75f;
    record.LaterAttackConfigs[1].Bullet.Point = 3;
    record.ListCamConfig.push_back({.Type = 2, .FOV = 40, .ListCurve = {{}, {1, 2, 3, 4}}});
    record.Points = {{1.5f, 2, -3}};
    record.CamFocusDurationStay = 9;
    record.SkillConfigID = 77;
    auto full = std::make_shared<ConfigSkillRenderItem>(record);
    // Set on the written copy only: as the text leaves Action and FxList out, what is read back
    // must equal the record without them.
    full->Action = "jump"; // these two have no text form
    full->FxList.emplace_back();
    ConfigSkillRender::Config()->AddItem(full);

    // Writing from one set and reading into the other makes sure the record found was built from
    // the text. Id 5 is then in both sets, as this way of loading doesn't refuse ids that PVE
    // holds.
    ConfigSkillRender::LoadPVPByJson(ConfigSkillRender::Config()->Serialize());
    const ConfigSkillRenderItem* read = ConfigSkillRender::ConfigPVP()->GetItem(5);
    ASSERT_TRUE(read);
    EXPECT_EQ(*read, record);
}

TEST_F(SkillRenderTest, TextNeedsEveryEntry) {
    const Value map = ConfigSkillRenderItem().Serialize();
    const std::string whole = Json::Serialize(map);
    EXPECT_THAT(whole, testing::StartsWith("\n{\n   \"Id\":0,\n   \"AttackTime\":0,\n   \"ExecuteTime\":2,"));
    ConfigSkillRenderItem record;
    record.DeSerialize(Json::Deserialize(whole));
    const Value bullet = map.AsTextMap()->Get("MainBullet");
    // A key that holds null and a key that is missing fail with different errors. The bullet is
    // put back in between so that the second attempt meets only the missing ExeTime.
    map.Get<Value::Texts>()->Set("MainBullet", {});
    EXPECT_THROW(record.DeSerialize(map), NullReference);
    map.Get<Value::Texts>()->Set("MainBullet", bullet);
    map.Get<Value::Texts>()->Remove("ExeTime");
    EXPECT_THROW(record.DeSerialize(map), KeyNotFound);
    EXPECT_THROW(ConfigSkillRender::LoadPVPByJson(R"({"5":{}})"), NullReference);
    // A later attack is more lenient than the record around it: a missing or null Bullet leaves
    // the default one in place.
    for (const char* text : {R"({"delayTime":0.5})", R"({"delayTime":0.5,"Bullet":null})"}) {
        LaterAttackConfig later;
        later.DeSerialize(Json::Deserialize(text));
        EXPECT_EQ(later, (LaterAttackConfig{.delayTime = 0.5f}));
    }
}

TEST_F(SkillRenderTest, AssetFillsTheSet) {
    auto* set = New<ConfigSkillRender>();
    SetFields(*set, *Json::Deserialize(R"({"list":[
        {"Id":5,"Action":"jump","HitFxList":[{"Res":3,"DirSide":false},{}],"MainBullet":{"ExplodeFxList":[{"Res":4}]}},
        {"Id":7}, {"Id":5}]})")
                         .AsTextMap());
    ConfigSkillRender::Init(set);
    // Id 5 stands twice in the list. The second is reported and the first stays, as its Action
    // "jump" shows below.
    EXPECT_THAT(log, ElementsAre(HasSubstr("重复ID5")));
    const ConfigSkillRenderItem* record = set->TryGetItem(5);
    ASSERT_TRUE(record);
    EXPECT_EQ(record->Action, "jump");
    EXPECT_EQ(record->HitFxList, std::vector<SkillFxConfig>({{.Res = 3, .DirSide = false}, {}}));
    EXPECT_EQ(record->MainBullet.ExplodeFxList.at(0).Res, 4);
    // Fields that the asset doesn't name keep their defaults, here 9999 and, for record 7, the
    // action "attack_01".
    EXPECT_EQ(record->MainBullet.Res, 9999);
    EXPECT_EQ(set->TryGetItem(7)->Action, "attack_01");
}

TEST_F(SkillRenderTest, AnIdBelongsToOneSet) {
    ConfigSkillRender& pvp = *ConfigSkillRender::ConfigPVP();
    ConfigSkillRender::Config()->AddItem(Record(1));
    // Refused because PVE already holds id 1, so the order of the two calls decides which set
    // keeps it. The second record with id 2 is refused too, this time by the PVP set itself.
    pvp.AddItem(Record(1));
    pvp.AddItem(Record(2));
    pvp.AddItem(Record(2));
    EXPECT_FALSE(pvp.IsExist(1));
    EXPECT_FALSE(pvp.GetItem(3));
    EXPECT_THAT(log,
                ElementsAre(HasSubstr("不能添加PVE已有的 重复id1"), HasSubstr("不能添加PVP已有的 重复id2"),
                            HasSubstr("这个配置Config / ConfigSkillRender.asset的id:3出现了问题，"
                                      "麻烦相关人员跟进。")));
    // Removal has to reach both the list and the look-up by id, hence the two checks.
    pvp.RemoveItem(pvp.list.front());
    EXPECT_TRUE(pvp.list.empty());
    EXPECT_FALSE(pvp.IsExist(2));
}

TEST_F(SkillRenderTest, BulletCurvesAreCopies) {
    auto* set = New<ConfigSkillBulletCurve>();
    SetFields(*set,
              *Json::Deserialize(R"({"list":[{"Id":3,"Curve":[[0,1,0,0],[1,2,0,0]]},null]})").AsTextMap());
    ConfigSkillBulletCurve::Init(set);
    set->RemoveCurve(0); // what the null has become
    ASSERT_TRUE(set->GetItem(3));
    set->CopyCurve(3, 8);
    // Changing curve 3 after the copy must leave both keys of curve 8, which shows that the two
    // don't share their keys.
    set->GetItem(3)->Curve.RemoveKey(0);
    EXPECT_EQ(set->GetItem(8)->Curve.Length(), 2);
    EXPECT_EQ(set->ForceGetItem(9)->Curve.Length(), 0);
    // An entry made by ForceGetItem is kept, so asking again gives the same one.
    EXPECT_EQ(set->ForceGetItem(9), set->GetItem(9));
    // Copying from an id that doesn't exist removes the target: 8 goes, and 3 and 9 are the two
    // left.
    set->CopyCurve(4, 8);
    EXPECT_FALSE(set->GetItem(8));
    EXPECT_EQ(set->list.size(), 2u);
    EXPECT_TRUE(log.empty());
}

} // namespace
} // namespace Orvan
