#include "platform/GameSettings.h"

#include <gtest/gtest.h>

#include "core/modules/ConstApp.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "platform/UtilPlatform.h"

namespace Orvan {
namespace {

TEST(UtilPlatform, MapsTheDevice) {
    struct Case {
        DevicePlatform device;
        GamePlatform platform;
        bool isIOS, isWindow;
    };

    for (const Case& one : {Case{DevicePlatform::Android, GamePlatform::Android, false, false},
                            Case{DevicePlatform::MacOS, GamePlatform::OSX, true, false},
                            Case{DevicePlatform::IPhone, GamePlatform::iOS, true, false},
                            Case{DevicePlatform::Desktop, GamePlatform::Windows, false, true}}) {
        Application::platform = one.device;
        EXPECT_EQ(UtilPlatform::RunPlatform(), one.platform);
        EXPECT_EQ(UtilPlatform::IsIOS(), one.isIOS);
        EXPECT_EQ(UtilPlatform::IsWindow(), one.isWindow);
    }
    Application::platform = DevicePlatform::Android;
}

TEST(GameSettings, TheVersionAddressHasTheLocalTimeInTicks) {
    setenv("TZ", "UTC-2", 1); // two hours ahead
    tzset();
    EngineTime::SetWallClock(
        [] { return std::chrono::system_clock::time_point(std::chrono::milliseconds(1500)); });
    EXPECT_EQ(GameSettings::VersionURL(),
              GameSettings::WebRoot + "/test_1180000.json?time=621356040015000000");
    EngineTime::SetWallClock({});
    unsetenv("TZ");
    tzset();
}

TEST(GameSettings, InitServesTheFramework) {
    GameSettings::IsDebug = true;
    GameSettings::Init();
    GameSettings::IsDebug = false;
    EXPECT_TRUE(Settings::IsDebug);
    EXPECT_EQ(Settings::StorageType, ResourceStorageType::PersistentDataPath_StreamingAsset);
    EXPECT_EQ(VexelFunction::GetResourceFolderName(), "/Resources_/");

    EXPECT_EQ(VexelFunction::CompressVersion(), "Compress1180501");
    const std::string before = std::exchange(GameSettings::CompressVersionPath, "Compress2");
    EXPECT_EQ(VexelFunction::CompressVersion(), "Compress2") << "later changes count";
    GameSettings::CompressVersionPath = before;

    const Ref<SceneObject> object = SceneObject::Create("a");
    VexelFunction::DestroySelf(object.get());
    EXPECT_FALSE(object);
    VexelFunction::DestroySelf(nullptr);
    EngineLoop::Reset();

    GameSettings::SetIsStarter(true);
    EXPECT_TRUE(Settings::IsStarter);
    GameSettings::SetIsStarter(false);
    EXPECT_FALSE(Settings::IsStarter);
    Settings::IsDebug = false;
}

TEST(ConstApp, WithoutARateAFrameLastsForEver) {
    ConstApp::Init(0);
    EXPECT_EQ(ConstApp::TIME_PER_FRAME, HUGE_VALF);
    ConstApp::Init(30);
    EXPECT_EQ(Application::targetFrameRate, 30);
    EXPECT_EQ(ConstApp::TIME_PER_FRAME, 1.0f / 30);
}

} // namespace
} // namespace Orvan
