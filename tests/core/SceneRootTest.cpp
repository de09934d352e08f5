/*
 * Checks the scene roots, the streaming image loader and the profiler overlay by running them in a
 * simulated engine. Each test builds its scene objects by hand, moves time on with explicit engine
 * steps, and then reads the result from the singletons, the captured console or the drawn Gui
 * items. Nothing moves between steps, so the step counts are part of what is tested.
 */
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "core/SceneRoot.h"
#include "core/content/StreamingAssetMgr.h"
#include "core/log/OrvanProfiler.h"
#include "core/modules/VexelFunction.h"
#include "engine/device/Gui.h"
#include "engine/ui/Image.h"
#include "support/ConsoleLog.h"
#include "support/KernelFixture.h"
#include "support/Png.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::StartsWith;

using SceneRootTest = KernelFixture;

TEST_F(SceneRootTest, RootsOfTheSceneAreUsedAndMissingOnesMade) {
    SceneObject* scene = SceneObject::Create("Scene");
    scene->layer = 7;
    // Has to exist before the first GetRoot call: a root already in the scene is adopted, while
    // Shadow below is absent and gets created with the scene's layer, 7.
    SceneObject* pool = SceneObject::Create("Pool", &scene->GetTransform());
    SceneRoot& roots = SceneRoot::Instance();
    EXPECT_EQ(roots.GetRoot(RootTag::Pool), pool);

    const Ref<SceneObject> shadow = roots.GetRoot(RootTag::Shadow);
    EXPECT_EQ(shadow->name, "Shadow");
    EXPECT_EQ(shadow->layer, 7);
    EXPECT_EQ(roots.GetRoot(RootTag::Shadow), shadow);

    // Destroyed by somebody else: nobody gets a new one behind his back, and using it throws.
    SceneObject* child = SceneObject::Create("child");
    EngineObject::DestroyNow(shadow.get());
    EXPECT_FALSE(roots.GetRoot(RootTag::Shadow));
    EXPECT_THROW(roots.AddTo(RootTag::Shadow, child), NullReference);
    // The dead entry must be removed first. Only then does AddTo make a fresh Shadow root instead
    // of throwing.
    roots.Remove(RootTag::Shadow);
    EXPECT_EQ(roots.AddTo(RootTag::Shadow, child), child);
    EXPECT_EQ(child->GetTransform().Parent()->GetSceneObject().name, "Shadow");
}

TEST_F(SceneRootTest, StreamingImagesAreLoadedOneAtATimeAndForgottenWhenIdle) {
    const std::string folder = testing::TempDir() + "streaming";
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "/a.png", std::ios::binary) << AsText(PngOf(1, 1));
    std::ofstream(folder + "/bad.png") << "no image";
    VexelFunction::WWWStreamingAssetPath = [&] { return folder; };
    const ConsoleLog log;

    // Four requests are queued before any component exists to serve them. The repeated a.png adds
    // no error, and the broken and the absent image give one "www error" line each.
    for (const char* path : {"a.png", "a.png", "bad.png", "absent.png"})
        StreamingAssetMgr::Load(path);
    SceneObject::Create("images")->AddComponent<StreamingAssetMgr>();
    EXPECT_THROW(StreamingAssetMgr::GetTexture("a.png"), KeyNotFound);
    for (int i = 0; i < 10; ++i)
        EngineLoop::Step(0);
    EXPECT_EQ(StreamingAssetMgr::GetTexture("a.png")->Width(), 1);
    EXPECT_FALSE(StreamingAssetMgr::IsHasTexture("bad.png"));
    EXPECT_THAT(log, ElementsAre(StartsWith("www error "), StartsWith("www error ")));

    const Ref<Texture> texture = StreamingAssetMgr::GetTexture("a.png");
    const Ref<RawImage> image = SceneObject::Create("image")->AddComponent<RawImage>();
    image->texture = texture;
    // The last GetTexture call starts the idle wait. After 8990 steps the entry is still there,
    // after 8990 + 12 = 9002 it is gone, and the IsHasTexture query in between does not prolong
    // it.
    for (int i = 0; i < 8990; ++i)
        EngineLoop::Step(0);
    EXPECT_TRUE(StreamingAssetMgr::IsHasTexture("a.png"));
    for (int i = 0; i < 12; ++i)
        EngineLoop::Step(0);
    EXPECT_FALSE(StreamingAssetMgr::IsHasTexture("a.png"));
    EXPECT_TRUE(texture) << "it is still shown";
    // With the image gone nothing shows the texture any more, so a further long wait lets the
    // engine free it and the reference turns false.
    EngineObject::Destroy(&image->GetSceneObject());
    for (int i = 0; i < 9002; ++i)
        EngineLoop::Step(0);
    EXPECT_FALSE(texture);

    // The hook captures the local folder by reference and must not outlive this test.
    VexelFunction::WWWStreamingAssetPath = {};
    std::filesystem::remove_all(folder);
}

TEST_F(SceneRootTest, TheOverlayShowsTheFrameRateAndTheErrors) {
    auto* profiler = SceneObject::Create("overlay")->AddComponent<OrvanProfiler>();
    // Errors are kept in a static list that other tests may have filled, so the expected positions
    // are counted from here.
    const std::size_t before = OrvanProfiler::Errors().size();
    OrvanProfiler::AddError("first");
    OrvanProfiler::AddErrorWithParams({"second", Value(), 3});
    profiler->strTip = "tip";

    const auto frame = [] {
        EngineLoop::Step(0.034f);
        Tick(1, 0.034f);
    };
    for (int i = 0; i < 9; ++i)
        frame();
    // The rate is worked out once per ten frames: it is 0 after nine, then 10 / (10 * 0.034) =
    // 29.41.
    EXPECT_EQ(profiler->FPS(), 0);
    frame();
    EXPECT_NEAR(profiler->FPS(), 10 / 0.34, 0.01);

    frame();
    std::vector<std::string> texts;
    for (const Gui::Item& item : Gui::Items())
        texts.push_back(item.text);
    // One line for the rate, one for the tip, the earlier errors, then the two added here: before
    // + 4.
    ASSERT_EQ(texts.size(), before + 4);
    EXPECT_EQ(texts[0], "29.41FPS");
    EXPECT_EQ(Gui::Items()[0].color, Color::Blue);
    EXPECT_EQ(texts[1], "tip");
    EXPECT_EQ(texts[before + 2], "first");
    EXPECT_EQ(texts[before + 3], "second, , 3");
}

} // namespace
} // namespace Orvan
