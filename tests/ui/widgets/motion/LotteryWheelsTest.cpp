/*
 * Runs two lottery wheels in game time: one turns as a whole until it stands at its prize, the
 * other moves a light from item to item. Both are handed script functions. The tests compare when
 * these are called, where the wheel stands by then and whether it has let go of them afterwards.
 */
#include "ui/widgets/motion/LotteryWheels.h"
#include "engine/EngineTime.h"
#include "ui/UiFixture.h"

namespace Orvan {
namespace {

class LotteryWheels : public UiFixture {
protected:
    // Game seconds until something has been called.
    double SecondsUntil(const std::function<bool()>& isOver) {
        const double start = EngineTime::Time();
        // The limit of 60 game seconds turns a call that never comes into a failed check instead
        // of an endless loop.
        while (!isOver() && EngineTime::Time() < start + 60)
            Step();
        return EngineTime::Time() - start;
    }

    Lines calls;
    const ScriptFunction function = Noting(calls, "end");
    // Has to be declared after `function`, which it reads. It is the count while no wheel holds
    // the function, so an equal count later shows that nothing was kept.
    const long references = function.GetBody().use_count();
};

TEST_F(LotteryWheels, AWheelTurnsToItsPrize) {
    auto* wheel = SceneObject::Create("wheel")->AddComponent<WheelRotate>();
    Transform& sign = SceneObject::Create("sign", &wheel->GetTransform())->GetTransform();
    wheel->Target = &sign;
    wheel->TotalTimeFactor = 13; // 8 frames for each of 52 steps
    // Six rounds of eight items and four more make 6 * 8 + 4 = 52 steps. At -45 degrees each they
    // add up to -2340, which is 180 once the full turns are taken off.
    wheel->PlayAnimation(4, 6, 8, -45, function);
    EXPECT_NEAR(SecondsUntil([&] { return !calls.empty(); }), 13, 0.1);
    EXPECT_EQ(wheel->CurIndex, 52);
    EXPECT_EQ(wheel->GetFixIndex(), 4);
    EXPECT_NEAR(wheel->GetTransform().LocalEuler().z, 180, 0.01f);
    EXPECT_LT(Quaternion::Angle(sign.Rotation(), Quaternion::Identity), 0.1f);

    wheel->SetCurIndex(7);
    wheel->PlayIdle(8, -45);
    EXPECT_EQ(wheel->CurIndex, 0);
    Step(11);
    EXPECT_EQ(wheel->CurIndex, 1);

    wheel->SetCurIndex(0);
    wheel->PlayAnimation(4, 6, 8, -45, function);
    Step(20);
    // A stopped wheel stays at its index and does not call the function, yet it has to give up its
    // reference to it.
    wheel->StopAnim();
    const int index = wheel->CurIndex;
    Step(20);
    EXPECT_EQ(wheel->CurIndex, index);
    EXPECT_EQ(calls.size(), 1u);
    EXPECT_EQ(function.GetBody().use_count(), references);
}

TEST_F(LotteryWheels, ALightRunsToThePrize) {
    SceneObject* items = SceneObject::Create("items");
    for (int item = 0; item < 8; ++item) {
        SceneObject* child = SceneObject::Create("item", &items->GetTransform());
        for (const char* effect : {"move", "over", "another"})
            SceneObject::Create(effect + std::to_string(item), &child->GetTransform());
    }
    auto* wheel = items->AddComponent<WheelActive>();
    const ScriptFunction over = MakeFunction([&](const ValueList& arguments) {
        calls.push_back(arguments[0].AsObject<SceneObject>()->name + " " +
                        arguments[1].AsObject<SceneObject>()->name + " " + arguments[2].ToText());
        // This hits the call for item 2; those for items 3 to 5 and the end have to come
        // regardless.
        if (calls.size() == 3) throw Error("a fault in a script stops nothing");
        return Value();
    });
    wheel->PlayAnimation(0, 5, 4, 8, function, over);
    EXPECT_FALSE(SceneObject::Find("over0"));
    EXPECT_TRUE(SceneObject::Find("move1"));
    EXPECT_FALSE(SceneObject::Find("move2"));
    SecondsUntil([&] { return calls.size() == 6; });
    EXPECT_NEAR(SecondsUntil([&] { return calls.size() > 6; }), 1.5, 0.05);
    EXPECT_THAT(calls, ElementsAre("over0 another0 0", "over1 another1 1", "over2 another2 2",
                                   "over3 another3 3", "over4 another4 4", "over5 another5 5", "end"));
    // With no items at all the wheel refuses to start, and the refused call must not keep the
    // function either.
    EXPECT_THROW(wheel->PlayAnimation(0, 5, 4, 0, function, over), IndexRange);
    EXPECT_EQ(function.GetBody().use_count(), references);
}

} // namespace
} // namespace Orvan
