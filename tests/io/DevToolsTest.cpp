#include <gmock/gmock.h>

#include <filesystem>

#include "core/util/UtilFile.h"
#include "engine/Application.h"
#include "engine/device/Gizmos.h"
#include "engine/device/Input.h"
#include "io/devtools/PreviewTools.h"
#include "io/devtools/TestServer.h"
#include "support/ClickGui.h"
#include "support/GameServer.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class DevToolsTest : public KernelFixture {
protected:
    template <class T> static T& Add(const std::string& name = "tool") {
        return *SceneObject::Create(name)->AddComponent<T>();
    }
};

TEST_F(DevToolsTest, TheLoadTestReplaysFramesOnePerAnswer) {
    Application::dataFolder = testing::TempDir() + "loadtest";
    std::filesystem::remove_all(TestServer::Dir());
    UtilFile::WriteFile(Frame("Login", BytesOf("1000000001,1000000001")), TestServer::Dir() + "login.bytes");
    UtilFile::WriteFile(Frame("Old"), TestServer::Dir() + "login_old.bytes");
    UtilFile::WriteFile(Frame("Buy"), TestServer::Dir() + "other.bytes");
    GameServer server;
    TestServer::Port = server.Port();
    TestServer::AutoName = 1234567890;

    MBServer& tool = Add<MBServer>();
    EngineLoop::Step(0.1f);
    EXPECT_EQ(tool.ClientCount(), 0u);
    ClickGui("run False");
    EngineLoop::Step(0.1f);
    EngineLoop::Step(0.1f);
    EngineLoop::Step(0.1f);
    ASSERT_EQ(tool.ClientCount(), 1u);

    Peer peer = server.Accept();
    EXPECT_EQ(peer.ReadFrame(), Frame("Login", BytesOf("1234567890,1234567890")));
    peer.Write(Frame("Welcome"));
    Await([&] { return tool.ClientCount() == 0; });
    EXPECT_EQ(peer.ReadFrame(), Frame("Buy"));
    EXPECT_TRUE(peer.ReadFrame().empty()); // the player has finished

    EngineLoop::Step(0.1f);
    EXPECT_EQ(tool.ClientCount(), 1u); // the next one
    ClickGui("close");
    EngineLoop::Step(0.1f);
    EngineLoop::Step(0.1f);
    EXPECT_EQ(tool.ClientCount(), 0u);
    EXPECT_FALSE(tool.IsRun);
}

TEST_F(DevToolsTest, EffectsAreShownAtTheirTimesUntilSpaceStartsAgain) {
    ArtistPreview& preview = Add<ArtistPreview>();
    SceneObject* effect = SceneObject::Create("effect");
    effect->GetTransform().SetPosition({1, 2, 3});
    effect->SetActive(false);
    preview.items.push_back(std::make_shared<PreviewItem>());
    preview.items[0]->target = effect;
    preview.items[0]->delayTime = 2;
    const std::size_t before = SceneObject::Roots().size();
    const auto shownAfter = [&](float seconds) {
        EngineLoop::Step(seconds);
        return SceneObject::Roots().size() - before;
    };
    EXPECT_EQ(shownAfter(1), 0u);
    EXPECT_EQ(shownAfter(1), 1u);
    EXPECT_EQ(SceneObject::Roots().back()->GetTransform().Position(), (Vec3{1, 2, 3}));
    EXPECT_TRUE(SceneObject::Roots().back()->ActiveSelf());
    EXPECT_EQ(shownAfter(9), 1u);
    Input::Press(Key::Space);
    EngineLoop::Step(0);
    Input::Release(Key::Space);
    EXPECT_EQ(shownAfter(0), 1u);
    EXPECT_EQ(shownAfter(2), 2u);
}

TEST_F(DevToolsTest, LinesAndPointsFollowTheScene) {
    LineRenderTest& lines = Add<LineRenderTest>();
    auto* renderer = SceneObject::Create("line", &lines.GetTransform())->AddComponent<LineRenderer>();
    SceneObject* group = SceneObject::Create("group", &lines.GetTransform());
    SceneObject* point = SceneObject::Create("point", &group->GetTransform());
    point->GetTransform().SetPosition({4, 0, 0});
    lines.trans = {nullptr, &point->GetTransform()};
    EngineLoop::Step(0);
    EXPECT_THAT(renderer->points, ElementsAre(Vec3{0, 0, 0}, Vec3{4, 0, 0}));

    lines.AddComponent<ScenePointDrawer>();
    ASSERT_EQ(Gizmos::Record().size(), 1u);
    EXPECT_EQ(Gizmos::Record()[0].center, (Vec3{4, 0, 0}));
    group->SetActive(false);
    EXPECT_TRUE(Gizmos::Record().empty());
}

TEST_F(DevToolsTest, TheInspectionCameraCirclesItsTarget) {
    MyInspectCamera& tool = Add<MyInspectCamera>();
    Transform& camera = SceneObject::Create("camera")->GetTransform();
    camera.SetPosition({0, 0, -3});
    tool.CamTransform = &camera;
    EngineLoop::Step(0);
    EXPECT_NEAR(camera.Position().z, -10, 1e-4);

    Input::Press(Key::MouseRight);
    Input::MovePointer({180, -1000}); // 18 units right turn by 90 degrees; down stops at the limit
    EngineLoop::Step(0);
    EXPECT_NEAR(tool.x, 90, 1e-3);
    EXPECT_NEAR(tool.y, 80, 1e-3);
    EXPECT_NEAR(camera.Position().y, 10 * std::sin(80 * 3.14159265 / 180), 1e-3);
    EXPECT_LT(camera.Position().x, -1);
}

} // namespace
} // namespace Orvan
