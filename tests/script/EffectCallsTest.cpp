/*
 * Calls the functions of Orvan.UtilLua from scripts and checks on the native side what they
 * changed: the quality level, line effects, hidden nodes and the ambient light. The notify
 * components are added before the script state is made, and the state is dropped before the rest
 * of the fixture is taken down. Scene objects are built natively and looked up by path from the
 * scripts.
 */
#include <gmock/gmock.h>

#include "battle/view/effects/LineEffects.h"
#include "battle/view/effects/ModelEffects.h"
#include "battle/view/effects/UiEffects.h"
#include "battle/view/quality/SceneLook.h"
#include "core/modules/Notify.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"
#include "engine/device/Device.h"
#include "io/AssetsFixture.h"
#include "support/GameScripts.h"
#include "ui/widgets/motion/UIFade.h"

namespace Orvan {
namespace {

class EffectCalls : public WebFixture {
protected:
    void SetUp() override {
        WebFixture::SetUp();
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        scripts = std::make_unique<GameScripts>();
        scripts->Do("U = Orvan.UtilLua");
    }

    void TearDown() override {
        // The scripts go first, while the objects that their values refer to still exist.
        scripts.reset();
        WebFixture::TearDown();
    }

    std::unique_ptr<GameScripts> scripts;
};

TEST_F(EffectCalls, ScriptsSetTheQuality) {
    auto other = std::make_unique<Config::ConfigOther>();
    other->LoadObject(R"({"other": 1})");
    Config::ConfigMgr::Add(std::move(other));
    scripts->Do(R"(
        local quality = U.GetQuality()
        quality:SetQualityLevel(1)
        assert(quality:GetQualityLevel() == 1 and quality:GetGraphicsMemorySize() == 0)
        quality:SetQualityLevel(3))");
    // Level 1 is only read back within the script; the last level set, 3, must reach the device.
    EXPECT_EQ(Device::quality, 3);
}

TEST_F(EffectCalls, ScriptsDriveTheEffectsOfAScene) {
    SceneObject& scene = *SceneObject::Create("scene");
    SceneObject& lines = *SceneObject::Create("lines", &scene.GetTransform());
    auto* triangle = lines.AddComponent<LineRenderAnimation>();
    triangle->render = {lines.AddComponent<LineRenderer>()};
    lines.AddComponent<ForSearch>();
    // Switched off, so that the lookup has to find inactive objects and the animation call has to
    // switch them on.
    lines.SetActive(false);
    SceneObject& title = *SceneObject::Create("title", &scene.GetTransform());
    title.SetActive(false);
    auto* titleLine = title.AddComponent<TriangleAnimation>();
    titleLine->render = title.AddComponent<LineRenderer>();
    title.AddComponent<ForSearch>();
    auto* light = scene.AddComponent<VexelRenderSettings>();
    light->ambientSkyColor = Color::Red;
    // Starts out different from the light's red, so the change can only come from the script's
    // call.
    AmbientLight::sky = Color::White;
    // A path starts with the root object's own name: "scene/lines" is found, while "lines" alone
    // gives nil.
    scripts->Do(R"(
        local lines = U.GetSceneGO("scene", "scene/lines")
        assert(U.GetSceneGO("scene", "lines") == nil)
        U.SetTriangleAnimation(lines, Vec3.New(1, 0, 0), Vec3.New(2, 0, 0), Vec3.New(3, 0, 0))
        U.SetLineTitleAnimation(U.GetSceneGO("scene", "scene/title"), Vec3.New(4, 0, 0), Vec3.New(5, 0, 0),
                                Vec3.New(6, 0, 0))
        U.AddHideNodes(4)
        U.SetRenderSettings())");
    EXPECT_TRUE(lines.ActiveSelf());
    EXPECT_EQ(triangle->render[0]->points[0], Vec3(1, 0, 0));
    EXPECT_TRUE(title.ActiveSelf() && titleLine->render->IsEnabled());
    EXPECT_EQ(titleLine->render->points[0], Vec3(4, 0, 0));
    EXPECT_TRUE(HideNodeByAstro::IsHideNode(4));
    EngineLoop::Step(0.2f);
    EXPECT_EQ(AmbientLight::sky, Color::Red);
    scripts->Do("U.ClearHideNodes()");
    EXPECT_FALSE(HideNodeByAstro::IsHideNode(4));
    // Only the start is compared, because the signatures that follow the line break aren't the
    // subject here.
    EXPECT_THAT(scripts->ErrorOf("U.ShowDropFxWithCallBack(1, 2, 3, 4, 5)"),
                testing::StartsWith("invalid arguments to method: Orvan.UtilLua.ShowDropFxWithCallBack\n"));
}

} // namespace
} // namespace Orvan
