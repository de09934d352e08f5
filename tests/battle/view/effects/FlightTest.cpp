/*
 * Tests effects that belong to the screen: objects that fly to a point and then call back, and an
 * effect that is cut off by a mask of the interface. Drops and stars start when their object
 * becomes active, while FlyEffect is given its data in a call. The tests then advance with Step
 * and read mCalls, where callbacks leave a word, so that missing, early and repeated calls all
 * show.
 */
#include "battle/view/MainCamera.h"
#include "battle/view/effects/FlyEffect.h"
#include "battle/view/effects/FlyToScreen.h"
#include "battle/view/effects/UiEffects.h"
#include "engine/scene/Renderer.h"
#include "engine/ui/Graphic.h"
#include "ui/UiFixture.h"

namespace Orvan {
namespace {

class FlightTest : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        MainCamera::Instance().Camera = camera;
        SceneObject& drops = *SceneObject::Create("drops");
        SceneObject* item = SceneObject::Create("item", &drops.GetTransform());
        auto* flight = item->AddComponent<FlyToScreenPoint>();
        flight->DelayTime = 0.5f;
        flight->FlyTarget = &SceneObject::Create("coin", &item->GetTransform())->GetTransform();
        // The parent is switched off before the dropper is added, so nothing flies until Drop has
        // passed in the data.
        drops.SetActive(false);
        mDrops = drops.AddComponent<FlyChildByCount>();
        mDrops->Prefab = item;
    }

    void TearDown() override {
        // FlyEffect is one shared instance; a flight left in it would go on into the next test.
        FlyEffect::Instance().Clear();
        UiFixture::TearDown();
    }

    // Activation is what starts the drops. The object is therefore switched off first, given its
    // data, and then switched on, even when it was already active.
    void Drop(int count) {
        mDrops->GetSceneObject().SetActive(false);
        mDrops->InitData(UICamera::Instance().FromScreenPoint({1136, 640, 10}), count,
                         Noting(mCalls, "done"));
        mDrops->GetSceneObject().SetActive(true);
    }

    std::size_t Copies() const { // with the template
        return static_cast<std::size_t>(mDrops->GetTransform().ChildCount());
    }

    Ref<FlyChildByCount> mDrops;
    Lines mCalls;
};

TEST_F(FlightTest, DropsFlyToTheEdgeAndCallOnce) {
    Drop(3);
    Step(11);
    EXPECT_EQ(Copies(), 1u + 2) << "one after the other";
    // Child 0 is the template, so child 1 is the first copy.
    const Transform& coin = *mDrops->GetTransform().Child(1)->Find("coin");
    Step(40);
    EXPECT_THAT(mCalls, ElementsAre("done"));
    const Vec3 edge = camera->WorldToScreen(coin.Position());
    EXPECT_NEAR(edge.x, 1136, 60);
    EXPECT_NEAR(edge.y, 640, 60);
    Step(50);
    EXPECT_THAT(mCalls, ElementsAre("done"));

    Drop(3); // hidden in mid-flight
    Step(15);
    // Hiding counts as the end of the flight: the callback comes at once instead of being lost.
    mDrops->GetSceneObject().SetActive(false);
    EXPECT_THAT(mCalls, ElementsAre("done", "done"));
    Drop(3);
    Step(60);
    EXPECT_EQ(mCalls.size(), 3u);
    EXPECT_EQ(Copies(), 1u + 3) << "the same ones fly again";
}

TEST_F(FlightTest, AFlightThatItsCallbackRestartsCallsAgainAtItsEnd) {
    SceneObject& object = *SceneObject::Create("stars");
    object.SetActive(false);
    auto* stars = object.AddComponent<FlyEffectTool>();
    stars->Prefab = SceneObject::Create("star", &object.GetTransform());
    stars->targetPoint = &SceneObject::Create("goal")->GetTransform();
    stars->FlyCount = 2;
    // The callback starts its own object again. The tool must have hidden the object and let go of
    // the old callback before calling, or it would then hide the new flight or drop "second".
    stars->SetCallBack(MakeFunction([&](const ValueList&) {
        mCalls.emplace_back("first");
        stars->SetCallBack(Noting(mCalls, "second"));
        object.SetActive(true);
        return Value();
    }));
    object.SetActive(true);
    while (mCalls.empty())
        Step();
    EXPECT_THAT(mCalls, ElementsAre("first"));
    EXPECT_TRUE(object.ActiveSelf());
    Step(32);
    EXPECT_THAT(mCalls, ElementsAre("first", "second"));
    EXPECT_FALSE(object.ActiveSelf());
}

TEST_F(FlightTest, SomethingFliesOverTheScreen) {
    SceneObject& coin = *SceneObject::Create("coin");
    FlyEffectData data{
        .Type = FlyType::ToTarget, .GOFrom = &coin, .TargetPos = {3, 2, 7}, .FromPos = {1, 1, 7}};
    data.DelayBeforeFly = 0.25f;
    data.Callback = [this] { mCalls.emplace_back("there"); };
    FlyEffect::Instance().Fly(data);
    Step(6);
    // After six steps the delay still holds the coin at its starting point.
    EXPECT_EQ(coin.GetTransform().Position().ToVec2(), Vec2(1, 1));
    Step(20);
    EXPECT_THAT(mCalls, ElementsAre("there"));
    // The target's depth of 7 doesn't count; the coin ends at depth 0.
    EXPECT_LT(Vec3::Distance(coin.GetTransform().Position(), {3, 2, 0}), 0.001f);

    FlyEffect::Instance().Fly(data);
    // The reference becomes empty when its object is destroyed. Clear destroys what is in flight
    // and makes no callback, so "there" stays a single entry.
    const Ref<SceneObject> flying = &coin;
    Step(3);
    FlyEffect::Instance().Clear();
    Step(30);
    EXPECT_FALSE(flying);
    EXPECT_THAT(mCalls, ElementsAre("there"));
}

TEST_F(FlightTest, AnEffectIsClippedByTheMaskThatItStandsBelow) {
    const SceneObject& layer = Layer(ROOT_POPUP);
    const auto* mask = Add<RectMask>(layer, "mask", {200, 100});
    auto* renderer = Add<Renderer>(layer, "effect");
    renderer->sharedMaterials = {Material::Create(nullptr)};
    auto* effect = renderer->AddComponent<EffectMask>();
    // The step lets the effect look at its parents again before the bounds are read from the
    // material.
    const auto width = [renderer] {
        Step();
        const Material* material = renderer->GetMaterial();
        return material->Get<float>("_MaxX") - material->Get<float>("_MinX");
    };
    effect->GetTransform().SetParent(&mask->GetTransform());
    const float clipped = width();
    EXPECT_GT(clipped, 0);
    EXPECT_LT(clipped, 1000);
    effect->GetTransform().SetParent(&layer.GetTransform());
    // Outside the mask the bounds are 20000 apart, which here means unclipped; disabling the
    // component below gives the same value.
    EXPECT_EQ(width(), 20000);
    effect->GetTransform().SetParent(&mask->GetTransform());
    EXPECT_EQ(width(), clipped);
    effect->SetEnabled(false);
    EXPECT_EQ(width(), 20000);
}

} // namespace
} // namespace Orvan
