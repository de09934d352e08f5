/*
 * Loads configuration asynchronously out of bundles and checks that the data is still there after
 * repeated passes that look for unused bundles.
 */
#include "data/ConfigSkillBulletCurve.h"
#include "data/ConfigSkillRender.h"
#include "data/Tables.h"
#include "io/AssetsFixture.h"

namespace Orvan {
namespace {

TEST_F(Assets, DataArrivesOutOfBundlesAndStays) {
    WriteContent("Config/ConfigSkillRender.asset", R"({"type":"Orvan.ConfigSkillRender","list":[{"Id":5}]})");
    WriteContent("Config/PVPSkillRenderConfig.asset",
                 R"({"type":"Orvan.ConfigSkillRender","list":[{"Id":6}]})");
    WriteContent("Config/ConfigSkillBulletCurve.asset",
                 R"({"type":"Orvan.ConfigSkillBulletCurve","list":[{"Id":7}]})");
    WriteContent("Config/Json/Gen/CfgKnock.txt", R"({1:{"weight":2}})");
    StartWithBundles();
    ConfigSkillRender::LoadAsync();
    ConfigSkillBulletCurve::LoadAsync();
    Config::ConfigCfgKnock knocks;
    knocks.LoadAsync();
    // LoadAsync merely starts a load, so rows may be read only after Await has seen the tables
    // arrive.
    Await([&] { return knocks.IsLoaded() && ConfigSkillBulletCurve::Config(); });
    EXPECT_EQ(knocks.GetItem(1)->weight, 2);

    // Five steps of 6, 30 in all, each followed by a bundle check, give idle bundles the chance to
    // go while the data has to stay.
    for (int i = 0; i < 5; ++i) {
        EngineLoop::Step(6);
        AssetBundleMgr::Instance().CheckUnuseBundle();
    }
    EXPECT_TRUE(ConfigSkillRender::IsInPVEConfig(5));
    EXPECT_TRUE(ConfigSkillRender::IsInPVPConfig(6));
    ASSERT_TRUE(ConfigSkillBulletCurve::Config());
    EXPECT_TRUE(ConfigSkillBulletCurve::Config()->IsExist(7));
}

} // namespace
} // namespace Orvan
