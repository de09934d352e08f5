/*
 * Compares pixels of the drawn screen in two ways: with a PNG that a script asked for, and with an
 * earlier picture that the blinds must keep showing once the cameras are off. Time moves only by
 * what EngineLoop::Step gets, so the checks belong to known moments. The inner blocks end the
 * scene before the last reset.
 */
#include <gtest/gtest.h>

#include <filesystem>

#include "battle/view/quality/MaterialChanges.h"
#include "core/util/UtilFile.h"
#include "engine/Application.h"
#include "engine/EngineTime.h"
#include "engine/assets/Texture.h"
#include "engine/render/Picture.h"
#include "engine/scene/Camera.h"
#include "support/DrawnScene.h"
#include "support/GameScripts.h"

namespace Orvan {
namespace {

TEST(Capture, AScriptGetsThePictureOfTheScreen) {
    EngineLoop::Reset();
    Application::persistentFolder = testing::TempDir() + "orvan_capture";
    {
        GameScripts scripts;
        const DrawnScene scene;
        scripts.Do(R"(
            Orvan.UtilLua.Capture("silent.png", nil)
            Orvan.UtilLua.Capture("shots/screen.png", function(...) called = select("#", ...) end))");
        EngineLoop::Step(1);
        Texture* file = New<Texture>();
        ASSERT_TRUE(file->LoadImage(UtilFile::ReadFileContent(
            scripts.Do<std::string>("return Orvan.UtilLua.GetReadCapturePath('shots/screen.png')"))));
        PictureMaker maker;
        EXPECT_EQ(file->Pixels(), maker.Draw().pixels);
        EXPECT_TRUE(UtilFile::IsExistFile(Application::persistentFolder + "/silent.png"));

        // A callback that hasn't come leaves nil, one without arguments leaves 0. It must be
        // silent 2.5 seconds after the request and have come after 3.5.
        EngineLoop::Step(1.5f);
        EXPECT_TRUE(scripts.Do<bool>("return called == nil"));
        EngineLoop::Step(1);
        EXPECT_TRUE(scripts.Do<bool>("return called == 0"));
    }
    std::filesystem::remove_all(Application::persistentFolder);
    EngineLoop::Reset();
}

TEST(Capture, BlindsCoverTheScreenAndShrinkAway) {
    EngineLoop::Reset();
    {
        const DrawnScene scene;
        SceneObject::Create("blinds")->AddComponent<BlindWindowEffect>();
        EngineLoop::Step(0);
        PictureMaker maker;
        const std::vector<Color32> before = maker.Draw().pixels;
        EngineLoop::Step(0);
        for (Camera* camera : std::vector(Camera::All()))
            camera->SetEnabled(false);
        EngineLoop::Step(0);
        // No camera is enabled by now, so an equal picture has to come from the blinds.
        EXPECT_EQ(maker.Draw().pixels, before);
        EngineLoop::Step(0.5f);
        const Picture& half = maker.Draw();
        // Column 165 is still covered by the old picture, while column 245 is already free and
        // shows black.
        EXPECT_EQ(half.At(165, 5), before.front()); // the background
        EXPECT_EQ(half.At(245, 5), Color32(0, 0, 0, 255));
    }
    EngineLoop::Reset();
}

} // namespace
} // namespace Orvan
