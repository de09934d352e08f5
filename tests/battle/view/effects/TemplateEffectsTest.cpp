/*
 * Tests effect components of battle templates one by one: texture cells, sounds, colours, lines,
 * trails, baked meshes, drops, darkness and gray models. Most tests take an inactive object from
 * Make, set its fields and start it with Show, because the components begin when they become
 * active. Time then passes through Seconds or single engine steps, and the result is read from the
 * material, mesh, transform or audio source. Hidden places, the data folder and the shader
 * collection are static, so the tests that change them put them back.
 */
#include <filesystem>
#include <fstream>

#include "battle/view/effects/AnimBehaviours.h"
#include "battle/view/effects/ComPlayAudio.h"
#include "battle/view/effects/Drops.h"
#include "battle/view/effects/LineEffects.h"
#include "battle/view/effects/MeshAnimation.h"
#include "battle/view/effects/ModelEffects.h"
#include "battle/view/effects/SfxTrail.h"
#include "battle/view/effects/ShaderEffects.h"
#include "battle/view/effects/TextureEffects.h"
#include "battle/view/effects/TimedEffects.h"
#include "battle/view/quality/BlackBlockController.h"
#include "battle/view/quality/ShaderMgr.h"
#include "core/SceneRoot.h"
#include "core/util/UtilFile.h"
#include "engine/Application.h"
#include "engine/assets/TexturePlace.h"
#include "engine/scene/Camera.h"
#include "io/assets/ModelPoolMgr.h"
#include "platform/audio/AudioMgr.h"
#include "support/AssetLoader.h"
#include "support/KernelFixture.h"
#include "support/UseRows.h"

namespace Orvan {
namespace {

class TemplateEffects : public KernelFixture {
protected:
    void TearDown() override {
        EngineLoop::Reset(); // behaviours end only while the game is started
        KernelFixture::TearDown();
    }

    template <class T> static T& Make() {
        SceneObject* object = SceneObject::Create("effect");
        // Inactive from the start, so that the component doesn't begin before the test has set its
        // fields.
        object->SetActive(false);
        auto* renderer = object->AddComponent<MeshRenderer>();
        renderer->sharedMaterials = {Material::Create(Shader::Find("Custom/Color"))};
        return *object->AddComponent<T>();
    }

    static void Show(const Component& effect) { effect.GetSceneObject().SetActive(true); }

    static Material& MaterialOf(const Component& effect) {
        return *effect.GetComponent<Renderer>()->GetMaterial();
    }

    static void Seconds(float seconds) {
        // Twenty frames make a second: 0.75 gives 15. Adding 0.5 rounds to the nearest count, so a
        // product just below a whole number doesn't lose a frame.
        for (int frames = static_cast<int>(seconds * 20 + 0.5f); frames > 0; --frames) {
            EngineLoop::Step(0.05f);
            Tick(1, 0.05f);
        }
    }

    AssetLoader mLoader;
};

TEST_F(TemplateEffects, CellsOfATextureComeInTurn) {
    auto& cells = Make<UvAnimator>();
    // Four by two cells make each one 0.25 wide and 0.5 high. They run from left to right, and the
    // row at offset 0.5 comes before the row at 0.
    cells.tileX = 4;
    cells.tileY = 2;
    cells.delayTime = 0;
    Show(cells);
    // The extra thousandth puts the later steps of 0.1 just past a change of cell, where rounding
    // cannot decide which cell shows.
    EngineLoop::Step(0.101f);
    EXPECT_EQ(TexturePlace::Of(MaterialOf(cells)).offset, Vec2(0, 0.5f));
    EXPECT_EQ(TexturePlace::Of(MaterialOf(cells)).scale, Vec2(0.25f, 0.5f));
    for (const Vec2 offset : {Vec2{0.25f, 0.5f}, Vec2{0.5f, 0.5f}, Vec2{0.75f, 0.5f}, Vec2{0, 0}}) {
        EngineLoop::Step(0.1f);
        EXPECT_EQ(TexturePlace::Of(MaterialOf(cells)).offset, offset);
    }
    Seconds(2);
    EXPECT_EQ(TexturePlace::Of(MaterialOf(cells)).offset, Vec2(0.75f, 0)) << "it stays on the last one";
}

TEST_F(TemplateEffects, MusicIsQuietUntilTheLastSoundEndsHoweverThatHappens) {
    UseRows<Config::ConfigCfgAudio>(
        R"({1: {"audio": 1}, 2: {"audio": 2}, 9: {"audio": 9, "OribgVolume": 1}})");
    // Losing the last reference to a resource has no effect in this test.
    Resource::OnZeroRefAsset = [](Resource*) {};
    for (const char* path : {"Audio/1.ogg", "Audio/2.ogg", "Audio/9.ogg"})
        mLoader.Add(path, New<AudioClip>(UtilFile::ReadFileContent("sample/Audio/2.ogg")));
    auto* audio = SceneObject::Create("audio")->AddComponent<AudioMgr>();
    audio->PlayBgById(9, true);
    // The music is the only source so far, so it is the first in the list.
    const Ref<AudioSource> music = AudioSource::All().at(0);
    const auto play = [](int row) {
        auto& sound = Make<ComPlayAudio>();
        sound.AudioID = row;
        // The volume that the music drops to while this sound plays.
        sound.ChangeBg = 0.25f;
        Show(sound);
    };
    play(1);
    play(2);
    // The repeat must not count as a third sound. If it did, closing 1 and 2 once each would leave
    // the music at 0.25.
    play(1); // plays already
    audio->CloseAudioId(1);
    EXPECT_EQ(music->volume, 0.25f);
    audio->CloseAudioId(2);
    EXPECT_EQ(music->volume, 1);

    mLoader.isSlow = true;
    play(1);
    // The music goes down when the sound is asked for, not when it has loaded. A failed load must
    // therefore raise it again, since no end of playing will follow.
    EXPECT_EQ(music->volume, 0.25f);
    mLoader.Fail();
    EXPECT_EQ(music->volume, 1);

    mLoader.isSlow = false;
    play(1);
    // Nobody closes this one: the sound runs out by itself between 1 and 1.5 seconds.
    Seconds(1);
    EXPECT_EQ(music->volume, 0.25f);
    Seconds(0.5f);
    EXPECT_EQ(music->volume, 1);
}

TEST_F(TemplateEffects, APartAppearsLateAtEachShowing) {
    auto& delay = Make<AnimDelay>(); // a second
    delay.HideObj = SceneObject::Create("part");
    Show(delay);
    Seconds(0.75f);
    // Hiding starts the wait anew. Together the two stretches last 1.5 seconds, yet the part stays
    // hidden until the second showing has lasted a full second by itself.
    delay.GetSceneObject().SetActive(false);
    Show(delay);
    Seconds(0.75f);
    EXPECT_FALSE(delay.HideObj->ActiveSelf());
    Seconds(0.5f);
    EXPECT_TRUE(delay.HideObj->ActiveSelf());
}

TEST_F(TemplateEffects, AColourGoesThereAndBack) {
    auto& color = Make<ShaderColorAnimation>();
    color.Start = Color::Black;
    color.End = Color::White;
    color.Times = {1};
    Show(color);
    Seconds(0.75f);
    EXPECT_NEAR(MaterialOf(color).Get<Color>("_TintColor").r, 0.75f, 0.01f);
    // At 1.25 seconds the colour has turned and is a quarter of the way back, so it is 0.75 again;
    // at 1.75 it is 0.25. The wider tolerance allows for about one frame of 0.05.
    Seconds(0.5f);
    EXPECT_NEAR(MaterialOf(color).Get<Color>("_TintColor").r, 0.75f, 0.06f);
    Seconds(0.5f);
    EXPECT_NEAR(MaterialOf(color).Get<Color>("_TintColor").r, 0.25f, 0.06f);
}

TEST_F(TemplateEffects, ALaserLooksAsItsLevelSays) {
    auto& laser = Make<LineRenderShrink>();
    auto config = std::make_shared<LineRendererConfig>();
    config->renderer = SceneObject::Create("line")->AddComponent<LineRenderer>();
    for (const float width : {1.0f, 2.0f, 3.0f}) {
        config->LevelConfigs.push_back(std::make_shared<LineRenderLevelConfig>());
        config->LevelConfigs.back()->width = width;
    }
    laser.configs = {config};
    Show(laser);
    // Levels outside the list take the nearest entry: 5 uses the last width and -1 the first.
    for (const auto& [level, width] : {std::pair{5, 3.0f}, {-1, 1.0f}, {1, 2.0f}}) {
        laser.Level = level;
        EngineLoop::Step(0.1f);
        EXPECT_EQ(config->renderer->endWidth, width);
    }
    laser.GetSceneObject().SetActive(false);
    // Hiding puts the width back to 1, although level 1 had set 2.
    EXPECT_EQ(config->renderer->startWidth, 1);
}

TEST_F(TemplateEffects, LinesGrowIntoATriangle) {
    auto& triangle = Make<LineRenderAnimation>();
    for (int i = 0; i < 3; ++i)
        triangle.render.emplace_back(SceneObject::Create("line")->AddComponent<LineRenderer>());
    triangle.points = {{0, 0, 0}, {4, 0, 0}, {0, 0, 4}};
    Show(triangle);
    Seconds(0.5f);
    // The third line runs from the third point back to the first. Being halfway after half a
    // second shows that it doesn't wait for the other two lines.
    EXPECT_LT(Vec3::Distance(triangle.render[2]->points[1], {0, 0, 2}), 0.01f);
    Seconds(2);
    EXPECT_EQ(triangle.render[2]->points[1], Vec3());
    triangle.Replay();
    EXPECT_EQ(triangle.render[0]->points[1].y, 0);
    EXPECT_LT(triangle.render[0]->points[1].x, 1);
}

TEST_F(TemplateEffects, HiddenPlacesHoldForAllModels) {
    auto& model = Make<HideNodeByAstro>();
    for (int i = 0; i < 3; ++i)
        SceneObject::Create("part", &model.GetTransform());
    Show(model);
    const auto shown = [&model] {
        std::string text;
        for (int i = 0; i < 3; ++i)
            text += model.GetTransform().Child(i)->GetSceneObject().ActiveSelf() ? '1' : '0';
        return text;
    };
    // The index is kept for the class, not for this model, and is applied at the next step.
    // Clearing it below also keeps it away from later tests.
    HideNodeByAstro::AddHideIndex(1);
    EngineLoop::Step(0.1f);
    EXPECT_EQ(shown(), "101");
    HideNodeByAstro::ClearHideDict();
    EngineLoop::Step(0.1f);
    EXPECT_EQ(shown(), "111");
}

TEST_F(TemplateEffects, AnEffectIsFlatAfterAWhileAndComesBackWhole) {
    auto& effect = Make<EffectDelayHide>();
    effect.GetTransform().SetLocalScale({2, 3, 4});
    // The second round shows that the effect remembers its whole scale. If it took the flattened
    // (2, 0, 0) as its own, it would come back flat.
    for (int i = 0; i < 2; ++i) {
        Show(effect);
        EXPECT_EQ(effect.GetTransform().LocalScale(), Vec3(2, 3, 4));
        Seconds(1.2f);
        EXPECT_EQ(effect.GetTransform().LocalScale(), Vec3(2, 0, 0));
        effect.GetSceneObject().SetActive(false);
    }
}

TEST_F(TemplateEffects, ATrailFollowsItsBladeAndFades) {
    SceneObject::Create("camera")->AddComponent<Camera>()->isMain = true;
    auto& trail = Make<SfxTrail>();
    trail.baseGO = &trail.GetTransform();
    trail.tipGO = &SceneObject::Create("tip", &trail.GetTransform())->GetTransform();
    trail.tipGO->SetLocalPosition({0, 1, 0});
    Show(trail);
    // Eight positions on a circle of radius 5, each 0.3 radians further on.
    for (int i = 1; i <= 8; ++i) {
        const float angle = static_cast<float>(i) * 0.3f;
        trail.GetTransform().SetPosition({5 * std::sin(angle), 0, 5 * std::cos(angle)});
        EngineLoop::Step(0.05f);
    }
    const Mesh& mesh = *trail.GetMesh();
    // A section has two vertices, base and tip. The first position gives one section and each of
    // the 7 gaps gives 5 more: 36 sections, 72 vertices. The 35 strips between them take 6 indices
    // each.
    EXPECT_EQ(mesh.vertices.size(), 2u * (1 + 7 * 5));
    EXPECT_EQ(mesh.triangles.size(), 6 * (mesh.vertices.size() / 2 - 1));
    for (const Vec3& vertex : mesh.vertices)
        EXPECT_NEAR(Vec2(vertex.x, vertex.z).Length(), 5, 0.1f) << "smooth";
    EXPECT_LT(mesh.colors.front().a, mesh.colors.back().a);
    // With emission off nothing new is added, and once the rest has faded the component goes,
    // together with the separate "Trail" object. The reference is taken first because trail itself
    // must not be used afterwards.
    trail.autoDestruct = true;
    trail.emit = false;
    const Ref<SfxTrail> left = &trail;
    Seconds(1.2f);
    EXPECT_FALSE(left);
    EXPECT_FALSE(SceneObject::Find("Trail"));
}

TEST_F(TemplateEffects, BakedAnimationsPlayWithoutTheirModel) {
    const std::filesystem::path folder = std::filesystem::path(testing::TempDir()) / "baked";
    // The bake reads from the data folder, so it is pointed at a temporary one; the old value is
    // put back at the end.
    const std::string data = std::exchange(Application::dataFolder, folder.string());
    std::filesystem::create_directories(folder / "Scene/Resources/Battle/Role");
    std::ofstream(folder / "Scene/Resources/Battle/Role/10003.prefab")
        << R"({"name": "soldier", "components": [
        {"type": "Orvan.Animation", "clips": ["stand", "die"], "lengths": [1, 1]},
        {"type": "Orvan.SkinnedMeshRenderer", "clips": [
            {"clip": "stand", "wrapMode": 2, "poses": [[[0, 0, 0]], [[0, 1, 0]]]},
            {"clip": "die", "wrapMode": 1, "poses": [[[0, 1, 0]], [[1, 0, 0]]]}]}]})";
    MeshAnimation::GenerateAnimationCache();
    // The bake has already stored this prefab, and a second Add must not replace it. Otherwise the
    // clip "die" would be missing below.
    SampAnimSystem::Instance().Add("Battle/Role/10003", 0, {"stand"}); // refused
    const auto baked = SampAnimSystem::Instance().GetPrefabAnimInfo("Battle/Role/10003");
    ASSERT_TRUE(baked);
    EXPECT_EQ((*baked->m_kVertices.Find("stand"))->m_kMeshList.size(), 2u);

    auto& soldier = *SceneObject::Create("soldier")->AddComponent<MeshAnimation>();
    const Mesh& mesh = *soldier.GetComponent<MeshHolder>()->mesh;
    soldier.PlayAnimation("stand");
    std::vector<float> heights;
    // Only changes of height are noted. Five entries in 2.5 seconds mean that each of the two
    // poses lasts about half a second and that "stand" starts over, while "die" below doesn't.
    for (int i = 0; i < 50; ++i) {
        Seconds(0.05f);
        if (heights.empty() || heights.back() != mesh.vertices[0].y) heights.push_back(mesh.vertices[0].y);
    }
    EXPECT_EQ(heights, std::vector<float>({0, 1, 0, 1, 0}));
    soldier.PlayAnimation("die");
    Seconds(5);
    EXPECT_EQ(mesh.vertices[0], Vec3(1, 0, 0)) << "it stays on the last frame";
    Application::dataFolder = data;
}

TEST_F(TemplateEffects, ADropBouncesAndGoesBackToThePool) {
    mLoader.AddTemplate("gold", R"({"name": "gold"})");
    ModelPoolMgr::Instance().SetDefaultCapacity(1);
    ModelPoolMgr::Instance().Load("gold", ResourceRefType::Effect, [](SceneObject* gold, Resource* resource) {
        // The height of 9 is ignored: a drop starts at height 2 above the given x and z.
        gold->AddComponent<DropItemEffect>()->InitDrop(resource, {1, 9, 1});
        EXPECT_EQ(gold->GetTransform().Position(), Vec3(1, 2, 1));
    });
    // The object came through the callback, so the test finds it again by its component.
    const DropItemEffect& drop = *SceneObject::FindComponent<DropItemEffect>();
    Seconds(0.75f);
    EXPECT_GT(drop.velovity.y, 0) << "once up again";
    EXPECT_EQ(drop.velovity.x, 0);
    Seconds(5);
    EXPECT_FALSE(drop.Moving);
    // The object isn't destroyed when it comes to rest; the pool holds it under its path.
    EXPECT_TRUE(ModelPoolMgr::Instance().ContainKey("gold"));
}

TEST_F(TemplateEffects, TheFieldIsDarkForTheLongestRequest) {
    BlackBlockController::Show({}, 3, true, false);
    const SceneObject& block = *BlackBlockController::block;
    // A shorter request must not cut the longer one short: the block outlasts Tick(4) and is gone
    // after two more.
    BlackBlockController::Show({}, 1, true, false);
    Tick(4);
    EXPECT_TRUE(block.ActiveSelf());
    Tick(2);
    EXPECT_FALSE(block.ActiveSelf());
    // INT_MAX serves as "until Hide": neither a later short request nor 50 ticks end it.
    BlackBlockController::Show({}, INT_MAX, true, false);
    BlackBlockController::Show({}, 1, true, false);
    Tick(50);
    EXPECT_TRUE(block.ActiveSelf());
    BlackBlockController::Hide();
    EXPECT_FALSE(block.ActiveSelf());
}

TEST_F(TemplateEffects, AModelTurnsGrayByAVariantOfItsShader) {
    Ref<Shader> plain = New<Shader>(), gray = New<Shader>();
    plain->name = "Custom/hero";
    // The gray variant is found by name: the shader's own name with "-Gray" after it.
    gray->name = "Custom/hero-Gray";
    auto& collection = mLoader.AddTemplate(
        "Shader/Shader.prefab", R"({"name": "s", "components": [{"type": "Orvan.ShaderLoader"}]})");
    collection.Prefab()->GetComponent<ShaderLoader>()->Shaders = {plain, gray};
    EXPECT_EQ(ShaderMgr::Load("Custom/hero"), nullptr) << "before the collection is there";
    ShaderMgr::LoadShader();

    auto& model = Make<MeshRenderer>();
    Show(model);
    SceneObject& go = model.GetSceneObject();
    ShaderMgr::SetStringShader(go, "Custom/hero");
    // Each value comes twice, because turning gray again must not look for a variant of the
    // variant, and turning back again must keep the plain shader.
    for (const bool isGray : {true, true, false, false}) {
        ShaderMgr::SetGray(go, isGray);
        EXPECT_EQ(MaterialOf(model).ShaderName(), isGray ? "Custom/hero-Gray" : "Custom/hero");
    }
    // Objects below the one with this name are left out when shaders are set, so the gray shader
    // isn't applied.
    SceneObject::Create("_shaderExceptEffect", nullptr)->GetTransform().SetParent(nullptr);
    go.GetTransform().SetParent(&SceneObject::Find("_shaderExceptEffect")->GetTransform());
    ShaderMgr::SetShader<MeshRenderer>(go, gray.get());
    EXPECT_EQ(MaterialOf(model).ShaderName(), "Custom/hero");
    // The collection is held statically and would otherwise stay loaded for the next test.
    ShaderMgr::Res = nullptr;
}

} // namespace
} // namespace Orvan
