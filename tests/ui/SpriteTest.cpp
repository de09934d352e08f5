/*
 * Checks what images show when the sprites and materials they asked for come late, at once, or
 * after the image has moved on. The loader of the fixture is slow by default, so a request waits
 * until Arrive() lets a load in, and a test chooses what happens in between. The sword lies in the
 * Common atlas, counted by atlasAsset, while the potion is an icon file of its own, counted by
 * iconAsset. The sprite cache is static and outlives a test, so sprites are dropped by letting
 * time pass and calling CheckUnusedSprite().
 */
#include "UiFixture.h"
#include "engine/ui/Text.h"
#include "ui/OrvanExt.h"
#include "ui/ViewTool.h"
#include "ui/binder/ViewImages.h"
#include "ui/controls/GrayMgr.h"
#include "ui/controls/SpriteMgr.h"
#include "ui/controls/SpriteSheet.h"

namespace Orvan {
namespace {

class Sprites : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        atlas = Material::Create(Shader::Find("UI/Default"));
        atlas->Set("_MainTex", Texture::CreateTarget(64, 64));
        atlasAsset = &loader.Add("atlas/CommonMat.mat", atlas);
        // The 8x4 of this texture differs from the 100x50 of an added image, so a native size can
        // be told from a size left alone.
        iconAsset = &loader.Add("atlas/icon/potion.png", Texture::CreateTarget(8, 4));
        loader.isSlow = true;
    }

    void TearDown() override {
        // The base class resets the engine loop first, so that the images are gone before their
        // sprites are judged. The jump of 3600 seconds then puts the sprites far beyond the five
        // seconds that idle ones are kept.
        UiFixture::TearDown();
        EngineLoop::Step(3600);
        for (int i = 0; i < 5; ++i)
            SpriteMgr::CheckUnusedSprite();
    }

    ImageEx* AddImage() { return Add<ImageEx>(Layer(ROOT_TOP), "image"); }

    static std::string ShownBy(const ImageEx* image) {
        return image->sprite ? image->sprite->name : "nothing";
    }

    // Notes what the image shows when the callback runs, not what was asked for, so a replaced
    // request can be seen in `shown`. The lambda holds a bare pointer and relies on getting no
    // call once the image is destroyed.
    void Set(ImageEx* image, const std::string& name) {
        SpriteMgr::SetSprite(image, name, [this, image] { shown.push_back(ShownBy(image)); });
    }

    Material* atlas = nullptr;
    Resource *atlasAsset = nullptr, *iconAsset = nullptr;
    Lines shown; // when the callbacks came
};

// Four loads wait, in the order a, b, gone, a. The first belongs to a request that a has replaced
// since, so a must go on showing nothing instead of flashing the sword before its potion.
TEST_F(Sprites, ImagesGetTheSpriteThatTheyAskedForLast) {
    ImageEx *a = AddImage(), *b = AddImage(), *gone = AddImage();
    Set(a, "sword");
    Set(b, "sword");
    Set(gone, "sword");
    Set(a, "potion");
    EngineObject::DestroyNow(&gone->GetSceneObject());
    loader.Arrive();
    EXPECT_EQ(ShownBy(a), "nothing");
    loader.Arrive();
    loader.Arrive();
    EXPECT_EQ(ShownBy(b), "sword");
    EXPECT_EQ(b->GetMaterial(), atlas);
    loader.Arrive();
    EXPECT_EQ(ShownBy(a), "potion");
    EXPECT_EQ(a->sprite->rect, (Rect{0, 0, 8, 4}));
    // Four requests leave three entries: the destroyed image adds none, while the request that was
    // replaced still calls back, at a time when no sprite is shown.
    EXPECT_THAT(shown, ElementsAre("nothing", "sword", "potion"));
    Set(a, "0");
    EXPECT_EQ(shown.back(), "nothing");
}

TEST_F(Sprites, IdleOnesAreKeptForFiveSeconds) {
    ImageEx* image = AddImage();
    Set(image, "sword");
    loader.Arrive();
    Set(image, "potion");
    loader.Arrive();
    // Four seconds stay below the limit of five, so the next request is met without an Arrive().
    EngineLoop::Step(4);
    Set(image, "sword"); // still there
    EXPECT_EQ(ShownBy(image), "sword");
    SceneObject* unseen = SceneObject::Create("unseen");
    unseen->SetActive(false);
    // This image is never active, yet its hold on the sword has to end with it; otherwise the last
    // count of the atlas in this test could not reach 0.
    Set(unseen->AddComponent<ImageEx>(), "sword");
    EngineObject::Destroy(unseen);
    EngineLoop::Step(5);
    SpriteMgr::CheckUnusedSprite();
    EXPECT_EQ(iconAsset->mRefCount, 0);
    EXPECT_EQ(atlasAsset->mRefCount, 1);
    EngineObject::Destroy(&image->GetSceneObject());
    Step();
    EngineLoop::Step(5);
    SpriteMgr::CheckUnusedSprite();
    EXPECT_EQ(atlasAsset->mRefCount, 0);
}

TEST_F(Sprites, ACopyOfAnImageKeepsItsPicture) {
    loader.isSlow = false;
    SceneObject* hidden = SceneObject::Create("hidden", &Layer(ROOT_TOP).GetTransform());
    hidden->SetActive(false);
    ImageEx* image = AddImage();
    Set(image, "potion");
    // The parent is inactive, so the copy has to hold the sprite without ever having been active
    // itself.
    const SceneObject* copy = SceneObject::Clone(image->GetSceneObject(), &hidden->GetTransform());
    const auto pass = [] {
        Step();
        EngineLoop::Step(5);
        SpriteMgr::CheckUnusedSprite();
    };
    EngineObject::Destroy(&image->GetSceneObject());
    pass();
    hidden->SetActive(true);
    EXPECT_EQ(ShownBy(copy->GetComponent<ImageEx>()), "potion");
    EngineObject::Destroy(hidden);
    pass();
    EXPECT_EQ(iconAsset->mRefCount, 0);
}

TEST_F(Sprites, ACopyLacksThePictureThatWasTakenAway) {
    loader.isSlow = false;
    ImageEx* image = AddImage();
    Set(image, "potion");
    // Clears the plain field without telling SpriteMgr. The copy has to follow what is shown now,
    // not the name that was asked for earlier.
    image->sprite = nullptr;
    const SceneObject* copy = SceneObject::Clone(image->GetSceneObject(), &Layer(ROOT_TOP).GetTransform());
    EXPECT_EQ(ShownBy(copy->GetComponent<ImageEx>()), "nothing");
}

TEST_F(Sprites, FramesThatComeLateKeepTheirPlace) {
    for (const char* frame : {"fire_1", "fire_2"})
        loader.Add(Format("atlas/icon/{0}.png", frame), Texture::CreateTarget(1, 1));
    ImageEx *image = AddImage(), *other = AddImage();
    // Brings the second frame in first, so that the animation has fire_2 while fire_1 is still on
    // its way.
    Set(other, "fire_2");
    loader.Arrive();
    image->AddComponent<SpriteSheet>()->Set("fire", 2, 0);
    Step(2);
    loader.Arrive(); // the first frame, while the second one is shown
    EXPECT_EQ(ShownBy(image), "fire_2");
    Step();
    EXPECT_EQ(ShownBy(image), "fire_1");
    EngineObject::Destroy(&other->GetSceneObject());
    for (int i = 0; i < 10; ++i) { // they stay, however long the others are shown
        // Five seconds make the frame that is out of sight old enough to be dropped, so the sheet
        // itself has to hold both. The loop starts with fire_1 in sight and turns one frame per
        // step: i = 0 shows fire_2, i = 1 shows fire_1.
        EngineLoop::Step(5);
        SpriteMgr::CheckUnusedSprite();
        EXPECT_EQ(ShownBy(image), i % 2 ? "fire_1" : "fire_2");
    }
}

// Covers two ways for a frame to outstay its animation: in the late round fire_1 arrives after the
// sheet went on to ice, in the other it was already held and has to be released.
TEST_F(Sprites, AnAnimationLetsGoOfTheFramesOfTheOneBefore) {
    const Resource& frame = loader.Add("atlas/icon/fire_1.png", Texture::CreateTarget(1, 1));
    loader.Add("atlas/icon/ice_1.png", Texture::CreateTarget(1, 1));
    auto* sheet = AddImage()->AddComponent<SpriteSheet>();
    for (const bool isLate : {true, false}) {
        loader.isSlow = isLate;
        for (const char* prefix : {"fire", "ice"}) {
            sheet->Set(prefix, 1, 0);
            Step();
        }
        for (int i = 0; isLate && i < 2; ++i)
            loader.Arrive();
        EngineLoop::Step(5);
        SpriteMgr::CheckUnusedSprite();
        EXPECT_EQ(frame.mRefCount, 0) << isLate;
    }
}

TEST_F(Sprites, AMaterialComesWithItsSpriteOnly) {
    ImageEx* image = AddImage();
    Material* own = Material::Create(Shader::Find("UI/Default"));
    image->SetMaterial(own);
    const auto view = std::make_shared<ComViewLoader>(&image->GetSceneObject());
    view->AddNames("image", img_);
    view->LoadWidget();
    const int hash = ComViewLoader::GetHashNoLog("image");
    ViewImages::SetImgAndNotSetMaterial(*view, hash, "sword");
    loader.Arrive();
    EXPECT_EQ(ShownBy(image), "sword");
    EXPECT_EQ(image->OwnMaterial(), own);
    // Keeping the material is part of the request for the potion. SetImg() replaces that request
    // before it arrives, so the own material has to go, and the late potion must not save it.
    ViewImages::SetImgAndNotSetMaterial(*view, hash, "potion");
    ViewImages::SetImg(*view, hash, "");
    loader.Arrive();
    EXPECT_FALSE(image->OwnMaterial());
}

// Plays each sequence on a fresh image, first with slow loads and then with fast ones. Both rounds
// must end in the same look, so a call made while a sprite is on its way counts as if it were
// there.
TEST_F(Sprites, WhatIsSetBeforeASpriteComesHoldsForIt) {
    Material* gold = Material::Create(Shader::Find("Custom/Color"));
    loader.Add("gold.mat", gold);
    ImageEx* image = nullptr;
    std::shared_ptr<ComViewLoader> view;
    const int hash = ComViewLoader::GetHashNoLog("image");
    const std::map<std::string, std::function<void()>> calls{
        {"sword", [&] { ViewImages::SetImg(*view, hash, "sword"); }},
        {"potion", [&] { ViewImages::SetImg(*view, hash, "potion"); }},
        {"nothing", [&] { ViewImages::SetImg(*view, hash, ""); }},
        {"golden potion", [&] { ViewImages::SetImgAndMaterial(*view, hash, "potion", "gold.mat"); }},
        {"sword as before", [&] { ViewImages::SetImgAndNotSetMaterial(*view, hash, "sword"); }},
        {"native size", [&] { view->Need<Image>(img_, hash).SetNativeSize(); }},
        {"larger",
         [&] {
             image->GetTransform().AddRect().sizeDelta = {200, 70};
         }},
        {"stretched",
         [&] {
             RectPlacement& rect = image->GetTransform().AddRect();
             rect.anchorMin = rect.sizeDelta = {0, 0};
             rect.anchorMax = {1, 1};
         }},
        {"in a frame",
         [&] {
             // A parent of another size: an image still stretched would become 300x70 in it, so
             // the expected 8x4 shows that the native size has replaced the stretching.
             const auto* frame = Add<Image>(Layer(ROOT_TOP), "frame", {300, 70});
             image->GetTransform().SetParent(&frame->GetTransform(), false);
         }},
        {"gray", [&] { ViewTool::SetGrayImage(image, true); }},
        {"copy", [&] {
             image = SceneObject::Clone(image->GetSceneObject(), &Layer(ROOT_TOP).GetTransform())
                         ->GetComponent<ImageEx>();
         }}};
    // A look is the name of the sprite, the shader and the size; 100x50 is the untouched size from
    // AddImage(). The order within a row matters: golden potion and then gray ends gray, but gray
    // and then golden potion ends with Custom/Color, since a material asked for later wins over
    // the gray.
    const std::pair<Lines, std::string> cases[] = {
        {{"potion", "native size"}, "potion UI/Default 8x4"},
        {{"potion", "native size", "larger"}, "potion UI/Default 200x70"},
        {{"stretched", "potion", "native size", "in a frame"}, "potion UI/Default 8x4"},
        {{"golden potion", "native size", "gray"}, "potion UI/DefaultGray 8x4"},
        {{"golden potion", "sword"}, "sword UI/Default 100x50"},
        {{"golden potion", "potion"}, "potion UI/Default 100x50"},
        {{"golden potion", "nothing"}, "nothing UI/Default 100x50"},
        {{"golden potion", "sword as before"}, "sword Custom/Color 100x50"},
        {{"gray", "golden potion"}, "potion Custom/Color 100x50"},
        {{"potion", "gray", "sword as before"}, "sword UI/DefaultGray 100x50"},
        {{"potion", "gray", "copy"}, "potion UI/DefaultGray 100x50"}};
    for (const auto& [sequence, look] : cases) {
        for (const bool isLate : {true, false}) { // the second time they are there
            loader.isSlow = isLate;
            image = AddImage();
            // Remembered apart from `image`, which the copy call turns to another object, so that
            // both can be destroyed.
            const Ref<SceneObject> original = &image->GetSceneObject();
            view = std::make_shared<ComViewLoader>(original.get());
            view->AddNames("image", img_);
            view->LoadWidget();
            for (const std::string& call : sequence)
                calls.at(call)();
            while (loader.Waiting() > 0)
                loader.Arrive();
            const Vec2 size = image->GetTransform().RectSize();
            EXPECT_EQ(
                Format("{0} {1} {2}x{3}", ShownBy(image), image->GetMaterial()->ShaderName(), size.x, size.y),
                look)
                << testing::PrintToString(sequence) << (isLate ? " late" : "");
            EngineObject::DestroyNow(&image->GetSceneObject());
            if (original) EngineObject::DestroyNow(original.get());
        }
        EngineLoop::Step(5);
        for (int i = 0; i < 2; ++i)
            SpriteMgr::CheckUnusedSprite();
    }
}

// As in the rows of a list.
TEST_F(Sprites, ThoseOfAnImageThatIsUsedAgainLeaveItsSize) {
    // Two ways to want the native size: a call of its own, or the flag of SetSprite(). Either way
    // the wish belongs to the potion and has to vanish when the sword replaces it.
    const std::function<void(ImageEx*)> former[] = {
        [](ImageEx* image) {
            OrvanExt::SetSprite(image, "potion");
            image->SetNativeSize();
        },
        [](ImageEx* image) { OrvanExt::SetSprite(image, "potion", true); }};
    for (const bool isThere : {false, true}) { // the next one
        if (isThere) {
            // Another image holds the sword from here on, so it is there at once while the potion
            // still has to load.
            Set(AddImage(), "sword");
            loader.Arrive();
        }
        for (const auto& ask : former) {
            ImageEx* image = AddImage();
            ask(image);
            OrvanExt::SetSprite(image, "sword");
            while (loader.Waiting() > 0)
                loader.Arrive();
            EXPECT_EQ(ShownBy(image), "sword");
            EXPECT_EQ(image->GetTransform().RectSize(), (Vec2{100, 50}));
            EngineObject::DestroyNow(&image->GetSceneObject());
            EngineLoop::Step(5);
            for (int i = 0; i < 2; ++i)
                SpriteMgr::CheckUnusedSprite();
        }
    }
}

// A material that is missing never comes.
TEST_F(Sprites, WhatAnImageShowsCanBeChangedWhileItWaitsForAMaterial) {
    loader.Add("gold.mat", Material::Create(Shader::Find("Custom/Color")));
    loader.isSlow = false;
    ImageEx* image = AddImage();
    Set(image, "sword");
    const auto view = std::make_shared<ComViewLoader>(&image->GetSceneObject());
    view->AddNames("image", img_);
    view->LoadWidget();
    loader.isSlow = true;
    ViewImages::SetImgAndMaterial(*view, ComViewLoader::GetHashNoLog("image"), "potion", "gold.mat");
    ViewTool::SetGrayImage(image, true);
    image->SetNativeSize();
    // The first round looks before anything has arrived, the second after everything has. Gray and
    // native size hold in both, so SetNativeSize() counts for the sprite in sight as well as for
    // the one to come.
    for (const char* name : {"sword", "potion"}) {
        EXPECT_EQ(ShownBy(image), name);
        EXPECT_EQ(image->GetMaterial()->ShaderName(), "UI/DefaultGray") << name;
        EXPECT_EQ(image->GetTransform().RectSize(), image->sprite->rect.Size()) << name;
        while (loader.Waiting() > 0)
            loader.Arrive();
    }
}

TEST_F(Sprites, GrayIsThatOfTheSpriteThatIsSeen) {
    ImageEx* image = AddImage();
    image->sprite = New<Sprite>(); // of its template, and of no atlas
    image->sprite->name = "frame";
    image->SetMaterial(atlas);
    ViewTool::SetGrayImage(image, true);
    const Material* gray = image->GetMaterial();
    ViewTool::SetGrayImage(image, false);
    const auto view = std::make_shared<ComViewLoader>(&image->GetSceneObject());
    view->AddNames("image", img_);
    view->LoadWidget();
    loader.Add("gold.mat", Material::Create(Shader::Find("Custom/Color")));
    // Nothing arrives in this test, so the template's sprite stays in sight and its gray is
    // wanted, not one made from gold.mat.
    ViewImages::SetImgAndMaterial(*view, ComViewLoader::GetHashNoLog("image"), "sword", "gold.mat");
    ViewTool::SetGrayImage(image, true);
    EXPECT_EQ(image->GetMaterial(), gray);
}

TEST_F(Sprites, AForcedMaterialComesBackAfterGray) {
    SceneObject* object = SceneObject::Create("image", &Layer(ROOT_TOP).GetTransform());
    object->SetActive(false); // until it is set up
    auto* forced = object->AddComponent<ImageChangeMat>();
    forced->Mat = Material::Create(Shader::Find("Custom/Color"));
    auto* image = object->AddComponent<ImageEx>();
    image->IsChangeMat = true;
    object->SetActive(true);
    Set(image, "sword");
    loader.Arrive();
    for (const bool isGray : {true, false})
        ViewTool::SetGrayImage(image, isGray);
    // The sword came with the atlas material and gray put another in its place; what returns is
    // neither, but the Mat that was forced.
    EXPECT_EQ(image->OwnMaterial(), forced->Mat);
}

TEST_F(Sprites, WhatIsGrayStaysSoWithItsNextSprite) {
    ImageEx *image = AddImage(), *other = AddImage();
    Set(image, "sword");
    ViewTool::SetGrayImage(image, true);
    EXPECT_FALSE(image->OwnMaterial());
    loader.Arrive();
    EXPECT_EQ(image->GetMaterial()->ShaderName(), "UI/DefaultGray");
    Set(other, "sword");
    ViewTool::SetGrayImage(other, true);
    // Both swords share the atlas material, so they share one gray material as well. The potion
    // lies outside the atlas and gets a different one.
    EXPECT_EQ(other->GetMaterial(), image->GetMaterial()) << "one for the atlas";
    Set(other, "potion");
    loader.Arrive();
    EXPECT_NE(other->GetMaterial(), image->GetMaterial());
    EXPECT_EQ(other->GetMaterial()->ShaderName(), "UI/DefaultGray");
    Set(other, "sword"); // which is there already
    EXPECT_EQ(other->GetMaterial(), image->GetMaterial());
    ViewTool::SetGrayImage(image, false);
    EXPECT_EQ(image->GetMaterial(), atlas);

    Text* text = Add<Text>(Layer(ROOT_TOP), "text");
    text->text = "<color=#ff0000>x</color>";
    ViewTool::AddGrayText(text);
    ViewTool::SetGray(text->GetSceneObject(), true);
    // The second call must not wrap the text again: one white tag goes around it, and its own
    // colour tag stays inside.
    ViewTool::SetGray(text->GetSceneObject(), true);
    EXPECT_EQ(text->text, "<color=#ffffff><color=#ff0000>x</color></color>");
    EXPECT_EQ(text->GetMaterial()->ShaderName(), "UI/DefaultGray");
    ViewTool::SetGray(text->GetSceneObject(), false);
    EXPECT_EQ(text->text, "<color=#ff0000>x</color>");
    EXPECT_EQ(text->GetMaterial()->ShaderName(), "UI/Default");
    ViewTool::AddGrayText(text); // once more
    ViewTool::SetGray(text->GetSceneObject(), true);
    // The text changes while it is gray, so leaving gray must not put back the words remembered
    // before.
    text->text = "new";
    ViewTool::SetGray(text->GetSceneObject(), false);
    EXPECT_EQ(text->text, "new");
}

TEST_F(Sprites, ComesOutOfGrayHoweverOftenItWasGreyed) {
    ImageEx *image = AddImage(), *plain = AddImage();
    image->sprite = New<Sprite>();
    image->sprite->name = "template";
    plain->IsNull = false; // a colour alone
    for (ImageEx* one : {image, plain}) {
        ViewTool::SetGrayImage(one, true);
        // This call finds the gray material already in place. Taking it for the original would
        // make the way back end in gray.
        ViewTool::SetGrayImage(one, true);
        EXPECT_EQ(one->GetMaterial()->ShaderName(), "UI/DefaultGray");
        ViewTool::SetGrayImage(one, false);
        EXPECT_EQ(one->GetMaterial()->ShaderName(), "UI/Default");
    }
}

TEST_F(Sprites, ImagesMayBeSetUpBeforeTheyAreShown) {
    SceneObject* hidden = SceneObject::Create("hidden", &Layer(ROOT_TOP).GetTransform());
    hidden->SetActive(false);
    ImageEx *asked = Add<ImageEx>(*hidden, "asked"), *own = Add<ImageEx>(*hidden, "own");
    Set(asked, "sword");
    loader.Arrive();
    own->sprite = asked->sprite;
    for (ImageEx* image : {asked, own})
        ViewTool::SetGrayImage(image, true);
    hidden->SetActive(true);
    for (ImageEx* image : {asked, own})
        EXPECT_EQ(image->GetMaterial()->ShaderName(), "UI/DefaultGray");
    ViewTool::SetGrayImage(asked, false);
    EXPECT_EQ(asked->OwnMaterial(), atlas);
}

} // namespace
} // namespace Orvan
