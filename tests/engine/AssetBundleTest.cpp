/*
 * Packs small bundles, writes loose files into a temporary folder, and checks which objects the
 * engine makes of them. Pack turns names and bytes into a bundle file, AssetBundle::Open reads it,
 * and LoadAsset gives texts, prefabs, sprites or a manifest, which the tests compare with the
 * packed content. References between bundles are resolved through other open bundles, so a test
 * opens the bundle referred to before it loads the template that needs it. Engine, load timing and
 * data folder are global state, so the fixture puts them back around a test. EngineLoop::Step
 * moves asynchronous work on by one frame.
 */
#include "engine/assets/AssetBundle.h"

#include <filesystem>
#include <fstream>
#include <gmock/gmock.h>

#include "base/File.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/Scenes.h"
#include "engine/assets/BuiltinResources.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/Slider.h"
#include "support/ConsoleLog.h"
#include "support/Png.h"

namespace Orvan {
namespace {

using Texts = std::vector<std::string>;

Bytes ToBytes(std::string_view text) {
    return {text.begin(), text.end()};
}

// One pixel is enough: the tests look at names and references, not at the picture.
const Bytes kImage = PngOf(1, 1);

// A component with an object reference, a vector and a curve, so that a template has to fill three
// different kinds of field.
class Holder : public Behaviour {
    ORVAN_LOCAL_TYPE(Holder, Behaviour, "Test.Holder")

    static void Describe(TypeInfo& type) {
        // The JSON in the templates uses these names as keys, so a renamed field has to be renamed
        // there too.
        type.Field("target", &Holder::target).Field("place", &Holder::place).Field("curve", &Holder::curve);
    }

public:
    Ref<SceneObject> target;
    Vec3 place;
    AnimationCurve curve;
};

// Starts a test with a fresh engine and an empty folder. The folder has the same name in every
// run, so SetUp also clears what an interrupted run left behind.
class AssetBundleTest : public testing::Test {
protected:
    void SetUp() override {
        EngineLoop::Reset();
        std::filesystem::remove_all(mFolder);
        std::filesystem::create_directories(mFolder);
    }

    void TearDown() override {
        EngineLoop::Reset();
        // One test makes loads take three frames. Left in place, that would delay the loads of the
        // tests after it, which expect them after a single step.
        Loading::SetArrival({});
        Application::dataFolder.clear();
        std::filesystem::remove_all(mFolder);
    }

    // Packs files under their own names.
    std::string Pack(const std::string& name, const std::vector<std::pair<std::string, Bytes>>& files) {
        // Only files whose name gives a kind become items, but WriteBundle gets the bytes of all
        // of them.
        std::vector<BundleItem> items;
        for (const auto& [file, content] : files) {
            BundleItem item;
            item.file = file;
            item.kind = AssetSource::KindOf(file);
            if (!item.kind.empty()) items.push_back(item);
        }
        WriteBundle(mFolder + "/" + name, items, files);
        return mFolder + "/" + name;
    }

    // "none" keeps an asset that is no text apart from a text that is empty.
    std::string TextOf(EngineObject* asset) {
        auto* text = As<TextAsset>(asset);
        return text ? text->Text() : "none";
    }

    const std::string mFolder = testing::TempDir() + "orvan_bundles";
    // GoogleTest builds a new fixture for each test, so the messages counted belong to one test
    // only.
    ConsoleLog mLog;
};

TEST_F(AssetBundleTest, FindsByFullPathFirstThenByFileName) {
    // The first file begins with a UTF-8 byte order mark, which must not show up in the loaded
    // text. The literal is split before "a" because a hex escape takes every hex digit that
    // follows, and "a" is one.
    AssetBundle* bundle = AssetBundle::Open(Pack("lua", {{"Game/A/init.txt", ToBytes("\xEF\xBB\xBF"
                                                                                     "a")},
                                                         {"Game/B/init.txt", ToBytes("b")}}));
    ASSERT_NE(bundle, nullptr);
    EXPECT_EQ(TextOf(bundle->LoadAsset("Game/B/init.txt")), "b");
    EXPECT_EQ(TextOf(bundle->LoadAsset("Game/A/init.txt")), "a");
    // Two files end in this name. The one packed first, Game/A, is the answer.
    EXPECT_EQ(TextOf(bundle->LoadAsset("init.txt")), "a");
    EXPECT_EQ(bundle->LoadAsset("init.txt"), bundle->LoadAsset("Game/A/init.txt")) << "read once";
    EXPECT_EQ(bundle->LoadAsset("other.txt"), nullptr);

    // The Ref is kept across Unload(true), which destroys the loaded assets. It must then test
    // false instead of pointing at a dead object.
    const Ref<EngineObject> asset = bundle->LoadAsset("init.txt");
    bundle->Unload(true);
    EXPECT_FALSE(asset);
}

TEST_F(AssetBundleTest, DamagedFilesGiveNothing) {
    const std::string good = Pack("good", {{"a.txt", Bytes(5000, 'x')}, {"b.prefab", ToBytes("[1]")}});
    // The damaged variants below are all made from these good bytes.
    std::string content(AsText(ReadWholeFile(good)));
    const auto write = [&](const std::string& bytes) {
        // The stream is a temporary, so it is closed and its bytes are written at the end of this
        // statement, before the caller opens the path.
        std::ofstream(mFolder + "/bad", std::ios::binary) << bytes;
        return mFolder + "/bad";
    };
    // An absent, an empty and a half file give null, and the three failures add up to three
    // messages.
    EXPECT_EQ(AssetBundle::Open(mFolder + "/absent"), nullptr);
    EXPECT_EQ(AssetBundle::Open(write("")), nullptr);
    EXPECT_EQ(AssetBundle::Open(write(content.substr(0, content.size() / 2))), nullptr);
    EXPECT_EQ(mLog.size(), 3u);

    // A changed byte inside a file: the bundle opens, that file doesn't load.
    const std::size_t data = content.find("a.txt") + 5;
    // XOR with a value other than zero changes the byte whatever it was.
    content[data + 4] = static_cast<char>(content[data + 4] ^ 0x55);
    // The same path failed to open a moment ago. The new content has to be read, not the old
    // failure repeated.
    AssetBundle* bundle = AssetBundle::Open(write(content));
    ASSERT_NE(bundle, nullptr);
    EXPECT_EQ(bundle->LoadAsset("a.txt"), nullptr);
    EXPECT_EQ(bundle->LoadAsset("b.prefab"), nullptr) << "a list is no object tree";
}

TEST_F(AssetBundleTest, OpeningTwiceJoinsTheRunningLoad) {
    // Every load now takes three frames to arrive.
    Loading::SetArrival([](const std::string&) { return 3; });
    const std::string file = Pack("a", {{"a.txt", ToBytes("a")}});
    const auto first = AssetBundle::OpenAsync(file), second = AssetBundle::OpenAsync(file);
    EngineLoop::Step(0.1f);
    EngineLoop::Step(0.1f);
    // Two of the three frames have passed.
    EXPECT_FALSE(first->IsDone());
    // A direct Open doesn't wait for the third frame. It completes the pending load, and both
    // earlier requests get the very same bundle.
    AssetBundle* bundle = AssetBundle::Open(file);
    ASSERT_NE(bundle, nullptr);
    EXPECT_EQ(first->Result<AssetBundle>(), bundle);
    EXPECT_EQ(second->Result<AssetBundle>(), bundle);

    const auto asset = bundle->LoadAssetAsync("a.txt");
    // Before the load has arrived the result is null. Asking for it doesn't force the load, unlike
    // Open above.
    EXPECT_EQ(asset->Result<TextAsset>(), nullptr);
    for (int i = 0; i < 3; ++i)
        EngineLoop::Step(0.1f);
    EXPECT_EQ(TextOf(asset->Result<TextAsset>()), "a");
}

TEST_F(AssetBundleTest, TemplatesReferToTheirOwnObjectsAndToOtherBundles) {
    // The template below names UI/bg.png, which only this bundle has, so it is opened first.
    AssetBundle::Open(Pack("images", {{"UI/bg.png", kImage}}));
    AssetBundle* bundle = AssetBundle::Open(Pack("tower", {{"tower.prefab", ToBytes(R"({
        "name": "tower", "layer": 8,
        "components": [
            {"type": "Test.Holder", "target": {"$object": "turn/shot"}, "place": [1, 2.5, -3],
             "curve": [[0, 1, 0, 0], [2, 5, 0, 0]]},
            {"type": "Test.Unknown"}],
        "children": [{"name": "turn", "localPosition": [0, 3, 0], "rect": {"sizeDelta": [9, 8], "pivot": [0, 1]},
                      "children": [
            {"name": "shot", "active": false,
             "rect": {"sizeDelta": [20, 10]},
             "components": [{"type": "Orvan.RawImage", "texture": {"$asset": "UI/bg.png"}, "colour": 3}]}]}]
    })")}}));
    ASSERT_NE(bundle, nullptr);
    // Loading builds the object tree once as a prefab. It stays outside the scene, hence no roots
    // until it is cloned.
    const SceneObject* prefab = As<SceneObject>(bundle->LoadAsset("tower.prefab"));
    ASSERT_NE(prefab, nullptr);
    // Test.Unknown and the key "colour" cost one message each, and everything around them is still
    // built.
    EXPECT_EQ(mLog.size(), 2u) << "the unknown component and field are reported";
    EXPECT_TRUE(SceneObject::Roots().empty());

    const SceneObject* tower = SceneObject::Clone(*prefab);
    const auto* holder = tower->GetComponent<Holder>();
    const Transform* shot = tower->GetTransform().Find("turn/shot");
    ASSERT_TRUE(holder && shot);
    // The reference has to point to the clone's own "shot", not to the one inside the prefab.
    EXPECT_EQ(holder->target, &shot->GetSceneObject());
    EXPECT_EQ(holder->place, (Vec3{1, 2.5f, -3}));
    // The keys are (0, 1) and (2, 5) with flat slopes, so the middle of the curve is (1 + 5) / 2 =
    // 3.
    EXPECT_EQ(holder->curve.Evaluate(1), 3);
    // "shot" names no layer and takes the 8 of the root.
    EXPECT_EQ(shot->GetSceneObject().layer, 8);
    EXPECT_FALSE(shot->GetSceneObject().ActiveSelf());
    EXPECT_EQ(shot->RectSize(), (Vec2{20, 10}));
    // The parent "turn" is 9 by 8 with its pivot at (0, 1), the upper left corner. Its middle seen
    // from there is 9 * 0.5 = 4.5 to the right and 8 * (0.5 - 1) = -4 down.
    EXPECT_EQ(shot->LocalPosition(), (Vec3{4.5f, -4, 0})) << "the middle, whatever the pivot";
    EXPECT_EQ(shot->GetComponent<RawImage>()->texture->name, "bg");
}

TEST_F(AssetBundleTest, TemplatesSayWhatIsWrongInThemAndHaveTheRest) {
    // The template mixes wrong values with good ones. A wrong value is reported and skipped, and
    // its neighbours are still applied.
    AssetBundle* bundle =
        AssetBundle::Open(Pack("view", {{"bg.png", kImage},
                                        {"view.prefab", ToBytes(R"({
        "name": "view", "active": "false", "layer": "UI", "rect": {"pivot": 1, "sizeDelta": [9, 8]},
        "components": [
            {"sprite": null},
            {"type": "Orvan.Image", "sprite": {"$asset": "bg.png"}, "fillAmount": 0.5},
            {"type": "Orvan.Slider", "value": 5, "max": 10, "min": 2},
            {"type": "Orvan.Dropdown", "value": 1, "options": ["a", "b"]}]})")},
                                        {"clips.asset", ToBytes(R"({"type": "Orvan.SpriteClips",
            "list": [{"clip": "run", "sprites": [{"$asset": "bg.png"}]}]})")}}));
    const auto* view = As<SceneObject>(bundle->LoadAsset("view.prefab"));
    ASSERT_NE(view, nullptr);
    // An asset that isn't a prefab is stricter: one wrong reference in its list and nothing is
    // loaded.
    EXPECT_EQ(bundle->LoadAsset("clips.asset"), nullptr);
    // ElementsAre also checks the order. It is the reader's own and not that of the JSON, where
    // "active" stands before "layer".
    EXPECT_THAT(mLog,
                testing::ElementsAre(
                    "view.prefab: object view, layer: a value of kind text is not a number",
                    "view.prefab: object view, active: a value of kind text is asked for another kind",
                    "view.prefab: object view, rect.pivot: a value of kind int64 is asked for another kind",
                    "view.prefab: the object view has a component without type",
                    "view.prefab: object view, Image.sprite: Orvan.Texture is not a Orvan.Sprite",
                    "asset clips.asset: list: sprites: Orvan.Texture is not a Orvan.Sprite"));
    // The wrong pivot doesn't take the size in the same "rect" with it.
    EXPECT_EQ(view->GetTransform().RectSize(), (Vec2{9, 8}));
    EXPECT_EQ(view->GetComponent<Image>()->GetFillAmount(), 0.5f);
    // A slider ends at 1 unless told otherwise. Clamping 5 as soon as it is read, before "max" is
    // known, would leave 1.
    EXPECT_EQ(view->GetComponent<Slider>()->GetValue(), 5) << "though its end comes later";
    EXPECT_EQ(view->GetComponent<Dropdown>()->GetValue(), 1);
}

TEST_F(AssetBundleTest, SpritesComeFromTheListBesideTheirTexture) {
    // main.sprites divides main.png into named sprites. icon.png has no such list and gives one
    // sprite named after the file.
    AssetBundle* bundle = AssetBundle::Open(
        Pack("atlas", {{"main.png", kImage},
                       {"main.sprites", ToBytes(R"([{"name": "hp", "rect": [0, 0, 1, 1]}, {"name": "mp"}])")},
                       {"icon.png", kImage}}));
    Texts names;
    for (const Ref<Sprite>& sprite : bundle->LoadAllSprites())
        names.push_back(sprite->name);
    // "main" itself is missing here: a texture with a list gives only the sprites in that list.
    EXPECT_EQ(names, (Texts{"hp", "mp", "icon"}));

    // "$sprite" picks an entry of the list by name, here from the atlas bundle opened above.
    AssetBundle* view = AssetBundle::Open(Pack("view", {{"view.prefab", ToBytes(R"({"components": [
        {"type": "Orvan.Image", "sprite": {"$asset": "main.png", "$sprite": "mp"}}]})")}}));
    const auto* image = As<SceneObject>(view->LoadAsset("view.prefab"))->GetComponent<Image>();
    EXPECT_EQ(image->sprite->name, "mp");

    // A log of its own keeps this comparison apart from what mLog has collected.
    const ConsoleLog log;
    // The bundle has the file without a folder. The wrong folder is reported and the file name
    // decides.
    AssetBundle::Open(Pack("typo", {{"typo.prefab", ToBytes(R"({"name": "x", "components": [
        {"type": "Orvan.Image", "sprite": {"$asset": "main.png", "$sprite": "mpp"}}]})")}}))
        ->LoadAsset("UI/typo.prefab");
    EXPECT_THAT(log, testing::ElementsAre("typo has no UI/typo.prefab: typo.prefab is taken for it",
                                          "typo.prefab: main.png has no sprite mpp"));
    EXPECT_EQ(image->MainTexture()->name, "main");
}

TEST_F(AssetBundleTest, ScenesAddTheirObjectsAndTakeThemAway) {
    Application::dataFolder = mFolder;
    std::filesystem::create_directories(mFolder + "/Battle");
    // This scene lies as a loose file in the data folder and in no bundle.
    // "Resources_/Battle/Built" below leads to it.
    std::ofstream(mFolder + "/Battle/Built.vexel") << R"([{"name": "built"}])";
    // "ground" refers to "sky", which comes later in the list, so references can be resolved only
    // after all objects exist.
    AssetBundle::Open(Pack("map", {{"Battle/Map.vexel", ToBytes(R"([
        {"name": "ground", "components": [{"type": "Test.Holder", "target": {"$object": "sky"}}]},
        {"name": "sky"}])")}}));
    const auto loading = Scenes::LoadAsync("Map");
    EngineLoop::Step(0.1f);
    ASSERT_TRUE(loading->IsDone());
    ASSERT_TRUE(Scenes::SetActive("Map"));
    ASSERT_EQ(Scenes::Roots("Map").size(), 2u);
    EXPECT_EQ(SceneObject::Find("ground")->GetComponent<Holder>()->target, SceneObject::Find("sky"));
    // Created while Map is the active scene, so it has to be gone with Map's own objects at the
    // end.
    SceneObject::Create("new");
    EXPECT_TRUE(Scenes::Load("Resources_/Battle/Built"));
    EXPECT_FALSE(Scenes::Load("Absent"));

    Scenes::UnloadAsync("Map");
    // The objects are counted after a step, which gives the asynchronous unload its frame.
    EngineLoop::Step(0.1f);
    ASSERT_EQ(SceneObject::Roots().size(), 1u);
    EXPECT_EQ(SceneObject::Roots()[0]->name, "built");
    EXPECT_FALSE(Scenes::IsLoaded("Map"));
}

TEST_F(AssetBundleTest, BuiltinResourcesStayWhileTheyAreUsed) {
    Application::dataFolder = mFolder;
    // Resources are asked for by their path below a "Resources" folder, without the extension.
    const std::string folder = mFolder + "/Scene/Resources/";
    std::filesystem::create_directories(folder);
    std::ofstream(folder + "held.txt") << "held";
    std::ofstream(folder + "loose.txt") << "loose";
    std::ofstream(folder + "bg.png", std::ios::binary) << AsText(kImage);
    const Ref<EngineObject> held = BuiltinResources::Load("held"), loose = BuiltinResources::Load("loose");
    EXPECT_EQ(TextOf(held.get()), "held");
    const Ref<Texture> image = As<Texture>(BuiltinResources::Load("bg"));
    // The component now uses the texture, which must keep it alive after its release below.
    SceneObject::Create("view")->AddComponent<RawImage>()->texture = image;
    BuiltinResources::Release(loose.get());
    BuiltinResources::Release(image.get());
    // "held" was never released and the image is still used by the component, so both stay.
    // "loose" goes although a Ref to it exists here: a Ref alone doesn't count as use.
    BuiltinResources::UnloadUnused();
    EXPECT_TRUE(held && image);
    EXPECT_FALSE(loose);
    EXPECT_EQ(BuiltinResources::Load("../../secret"), nullptr);
}

TEST_F(AssetBundleTest, DependenciesAreCompleteAndInAStableOrder) {
    // The needs form a loop, a to b and back to a, and "c" is needed without having an entry of
    // its own.
    AssetBundle* bundle = AssetBundle::Open(Pack("manifest", {{"AssetBundleManifest.asset", ToBytes(R"({
        "type": "Orvan.AssetBundleManifest",
        "bundles": [{"name": "a", "needs": ["b", "c"]}, {"name": "b", "needs": ["d", "a"]}, {"name": "d"}]})")}}));
    auto* manifest = As<AssetBundleManifest>(bundle->LoadAsset("AssetBundleManifest.asset"));
    ASSERT_NE(manifest, nullptr);
    // First come the direct needs b and c, then d by way of b. The loop must neither run forever
    // nor list a as its own dependency.
    EXPECT_EQ(manifest->GetAllDependencies("a"), (Texts{"b", "c", "d"}));
    EXPECT_EQ(manifest->GetAllDependencies("x"), Texts());
}

} // namespace
} // namespace Orvan
