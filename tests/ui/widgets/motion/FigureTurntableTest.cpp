/*
 * Puts a figure on a turntable, moves a simulated finger over it and checks the angles and the
 * animator. The scene is built by hand, and one frame lets the components set themselves up. Then
 * a drag has to turn the figure and its light without a reaction, while a tap has to start one
 * that holds the animator until its clip is over.
 */
#include "ui/widgets/motion/FigureTurntable.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Collider.h"
#include "ui/UiFixture.h"

namespace Orvan {
namespace {

TEST_F(UiFixture, AFingerTurnsAFigureAndATapMakesItReact) {
    SceneObject* screen = SceneObject::Create("rect_scenelady");
    SceneObject* root = SceneObject::Create("rect_dress", &screen->GetTransform());
    SceneObject::Create("floor", &root->GetTransform());
    SceneObject* lady = SceneObject::Create("Lady01", &root->GetTransform());
    auto* animator = lady->AddComponent<Animator>();
    for (const char* number : {"1", "2", "3", "4", "5"}) {
        animator->clips.push_back(std::string("100010") + number);
        animator->lengths.push_back(2);
    }
    auto* figure = lady->AddComponent<LadyAnimation>();
    figure->HandItem = SceneObject::Create("fan");
    figure->HandPivot = SceneObject::Create("hand", &lady->GetTransform());
    figure->ShowItemAnimation = {"1000101", "1000102", "1000103", "1000104", "1000105"};

    SceneObject* table = SceneObject::Create("table");
    table->GetTransform().SetPosition({0, 0, 10});
    table->AddComponent<BoxCollider>()->size = {100, 100, 1};
    auto* rota = table->AddComponent<RotaLady>();
    rota->isAction = true;
    rota->lightTran = &SceneObject::Create("light")->GetTransform();
    Step();
    // The hand is made without a child, so the one found here is the item that the first frame put
    // there, hidden until a reaction needs it.
    const Transform* fan = figure->HandPivot->GetTransform().Child(0);
    ASSERT_TRUE(fan);
    EXPECT_FALSE(fan->GetSceneObject().ActiveSelf());

    Input::Touch(0, kMiddle);
    Step();
    Input::Touch(0, kMiddle + Vec2{100, 7});
    Step();
    Input::Lift(0);
    Step(2);
    // A finger that goes 100 to the side turns the figure by -35 degrees, read back as 360 - 35 =
    // 325, and the light by 70.
    EXPECT_NEAR(lady->GetTransform().LocalEuler().y, 325, 0.01f);
    EXPECT_NEAR(rota->lightTran->LocalEuler().y, 70, 0.01f);
    EXPECT_EQ(animator->State(), "") << "this was no tap";

    Tap(kMiddle);
    const std::string reaction = animator->State();
    EXPECT_THAT(figure->ShowItemAnimation, testing::Contains(reaction));
    EXPECT_TRUE(fan->GetSceneObject().ActiveSelf());
    figure->PlayLadyAnimation("wave");
    EXPECT_EQ(animator->State(), reaction) << "one after the other";
    // A clip lasts 2 s and a frame 1/32 s, so 64 frames see the reaction out.
    Step(64);
    figure->PlayLadyAnimation("wave");
    EXPECT_EQ(animator->State(), "wave");
    EXPECT_FALSE(fan->GetSceneObject().ActiveSelf());
}

} // namespace
} // namespace Orvan
