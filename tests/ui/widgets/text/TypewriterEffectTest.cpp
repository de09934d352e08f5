/*
 * Checks the effects that reveal a text bit by bit, frame by frame, and how they get along with
 * others that change the same text. Besides the typewriter these are the print animation and the
 * number tweens. Each test steps the frames itself and compares what the text shows, including
 * while gray wraps it in a colour tag.
 */
#include "ui/widgets/text/TypewriterEffect.h"
#include "ui/UiFixture.h"
#include "ui/ViewTool.h"
#include "ui/widgets/motion/TweenUtil.h"

namespace Orvan {
namespace {

class Typewriter : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        text = Add<Text>(Layer(ROOT_TOP), "text");
    }

    Text* text = nullptr;
};

TEST_F(Typewriter, ShowsColoredPartsAtOnceAndEndsEarlyWhenTold) {
    auto* typewriter = text->AddComponent<TypewriterEffect>();
    // Without a delay, each frame brings one step.
    typewriter->charsPerSecond = 0;
    const auto play = [&](const std::string& words) {
        bool isOver = false;
        // The handler is kept in a variable so that it can be removed again; it refers to a local
        // of this call and must not outlive it. The limit of 50 ends the loop if the effect never
        // finishes.
        const Handler<void()> end = [&] { isOver = true; };
        typewriter->OnFinishCall += end;
        typewriter->PlayEffect(words);
        Lines steps; // the text after each
        while (steps.size() < 50 && !isOver) {
            Step();
            steps.push_back(text->text);
        }
        typewriter->OnFinishCall -= end;
        return steps;
    };
    EXPECT_THAT(play("a漢"), ElementsAre("a", "a漢"));
    // A step is one UTF-16 unit. The emoji has two, so the second frame shows no change.
    EXPECT_THAT(play("a😀b"), ElementsAre("a", "a", "a😀", "a😀b")) << "never half a character";
    const std::string red = "<color=red>x</color>";
    EXPECT_THAT(play("a" + red + "bc"), ElementsAre("a", "a" + red, "a" + red + "b", "a" + red + "bc"));
    EXPECT_THAT(play("<b>ab</b>"), testing::Each(testing::AnyOf("", "<b></b>", "<b>a</b>", "<b>ab</b>")))
        << "no piece of a tag";
    EXPECT_EQ(play(red).size(), 2u) << "the last character comes for itself";
    // The first part takes one step and the 20 units of the second take one each. In the next case
    // all 26 units are typed singly.
    EXPECT_EQ(play(red + red).size(), 21u) << "a part right behind another one comes slowly";
    EXPECT_EQ(play("ab</color>cdefghij<color=x").size(), 26u) << "a part that never ends does, too";

    Lines calls;
    typewriter->CallbackLua = Noting(calls, "end");
    typewriter->OnFinishCall += [&] { calls.push_back("event"); };
    // The value acts as the seconds for one character: 7 / 32 is about 0.22, enough for one letter
    // but not for two.
    typewriter->charsPerSecond = 0.2f;
    typewriter->PlayEffect("long");
    Step(7); // 32 frames a second
    EXPECT_EQ(text->text, "l");
    typewriter->OnFinish();
    EXPECT_EQ(text->text, "long");
    // The further frames would reveal a second call of either handler.
    Step(10);
    EXPECT_THAT(std::exchange(calls, {}), ElementsAre("event", "end"));

    typewriter->PlayEffect("long");
    Step(7);
    text->text = "new";
    Step(32);
    EXPECT_EQ(text->text, "new") << "a text that is set later stays";
    EXPECT_THAT(calls, ElementsAre("event", "end")) << "who waits for the end hears of it all the same";
}

TEST_F(Typewriter, TextsThatTurnGrayGoOn) {
    ViewTool::AddGrayText(text);
    auto* typewriter = text->AddComponent<TypewriterEffect>();
    text->text = "abcd";
    auto* print = Add<Text>(text->GetSceneObject(), "print")->AddComponent<PrintTextAnimation>();
    auto* printed = print->GetComponent<Text>();
    ViewTool::AddGrayText(printed);
    printed->text = "abcd";
    print->Rest();
    typewriter->PlayEffect("abcd");
    const auto turnToAndFro = [&](const std::string& whole) { // and see it to its end
        // Gray changes three times while the effects run, and the frames add up to 56, or 1.75
        // seconds, more than the tween's one second. The printed text is a child, so it turns gray
        // together with its parent.
        for (const bool isGray : {true, false, true}) {
            Step(8);
            ViewTool::SetGray(text->GetSceneObject(), isGray);
        }
        Step(32);
        EXPECT_EQ(text->text, "<color=#ffffff>" + whole + "</color>");
        EXPECT_EQ(printed->text, "<color=#ffffff>abcd</color>");
        ViewTool::SetGray(text->GetSceneObject(), false);
        EXPECT_EQ(text->text, whole);
        EXPECT_EQ(printed->text, "abcd");
    };
    turnToAndFro("abcd");
    TweenUtil::TweenValueWithFormat(*text, 0, 100, "{0}", 1);
    turnToAndFro("100");

    ViewTool::SetGray(text->GetSceneObject(), true);
    // Started while gray, the animation must not take the colour tag for part of its text: in the
    // end it is plain "abcd".
    print->Rest();
    TweenUtil::TweenValue(*text, 101, 1);
    // After a sixteenth of the time, a tween that started from 0 would show about 6 instead of
    // 100.
    Step(2);
    EXPECT_EQ(text->text, "<color=#ffffff>100</color>") << "from the number that it shows";
    Step(32);
    ViewTool::SetGray(text->GetSceneObject(), false);
    EXPECT_EQ(text->text, "101");
    EXPECT_EQ(printed->text, "abcd");
}

TEST_F(Typewriter, PrintedTextComesBackWhole) {
    text->text = "abcd";
    auto* print = text->AddComponent<PrintTextAnimation>();
    // Two frames for a character, so four frames show two.
    print->StepTime = 1.0f / 16;
    Step(4);
    EXPECT_EQ(text->text, "ab");
    print->SetEnabled(false);
    EXPECT_EQ(text->text, "abcd");
    print->SetEnabled(true);
    Step(4);
    text->text = "new";
    Step(4);
    // Disabling restores the whole text only if nobody has set another one meanwhile.
    print->SetEnabled(false);
    EXPECT_EQ(text->text, "new");

    text->AddComponent<TextAnimEvent>();
    // The method is found by its name, so the spelling has to match. The number 4 is the anchor's
    // place in its enum, counted from 0.
    text->GetSceneObject().SendMessage("SetAliment", 4);
    EXPECT_EQ(text->alignment, TextAnchor::MiddleCenter);
}

} // namespace
} // namespace Orvan
