/*
 * Lets Lua drive UI texts, sliders, wheels and animations through the bindings, then steps the
 * engine and checks what arrived. The scripts keep a global table named log, in which callbacks
 * note their names, so its order shows when each one ran. Widgets are made in C++ first because
 * the scripts look them up by object name.
 */
#include "engine/scene/Animation.h"
#include "engine/ui/Slider.h"
#include "engine/ui/UiSpace.h"
#include "support/GameScripts.h"
#include "ui/UiFixture.h"
#include "ui/widgets/motion/AnimationBase.h"
#include "ui/widgets/motion/LotteryWheels.h"
#include "ui/widgets/text/InlineText.h"
#include "ui/widgets/text/TypewriterEffect.h"

namespace Orvan {
namespace {

TEST_F(UiFixture, ScriptsDriveTextsAndWheels) {
    GameScripts scripts;
    auto* chat = Add<InlineText>(Layer(ROOT_TOP), "txt_chat", {400, 100});
    Add<Text>(Layer(ROOT_TOP), "txt_story", {400, 100}, {0, 200})->AddComponent<TypewriterEffect>();
    SceneObject::Create("wheel")->AddComponent<WheelRotate>();
    // log and wheel are global because later chunks read them; the other names may end with this
    // chunk. note returns a callback that joins its own name and the value it is given, or nothing
    // if there is none.
    scripts.Do(R"(
        log = {}
        local function note(name) return function(value) log[#log + 1] = name .. tostring(value or "") end end
        local function get(object, class) return Orvan.ViewTool.GetComp(VexelEngine.SceneObject.Find(object), class) end
        local U = Orvan.UtilLua

        local view = {}
        view.loader = Orvan.ComViewLoader.New(VexelEngine.SceneObject.Find("txt_chat"), view)
        view.loader:AddNames("txt_chat", 1)
        view.loader:LoadWidget()
        view.loader:BindRichTextHRefClick("txt_chat", note("link "))
        view.loader:SetInlineTxt(view.txt_chat_hash, "<url=42>wide enough to be hit</url>")

        local story = get("txt_story", "Orvan.TypewriterEffect")
        U.SetTypewriterFinishCall(story, note("read"))
        story:PlayEffect("Once upon a time")
        U.SetTypewriterFinish(story)

        wheel = get("wheel", "WheelRotate")
        U.PlayWheelAnim(wheel, 1, 1, 2, -180, note("stopped"))
    )");
    const Transform& place = chat->GetTransform();
    // The point is given relative to the text and has to pass through world space and the UI
    // camera, since the tap is made in screen coordinates.
    Tap(UiSpace::ToScreen(place.ToWorld({-150, 30, 0}), UICamera::Instance().UIMainCamera()));
    Step(32 * 6);
    // The typewriter is finished inside the chunk, so "read" comes first. The tap follows with the
    // link's 42, and the wheel stops during the 192 steps.
    EXPECT_EQ(scripts.Do<std::string>("return table.concat(log, ', ')"), "read, link 42, stopped");
    EXPECT_EQ(scripts.Do<int>("return Orvan.UtilLua.GetWheelIndex(wheel)"), 3);
}

TEST_F(UiFixture, ScriptsAnimateParts) {
    GameScripts scripts;
    auto* text = Add<Text>(Layer(ROOT_TOP), "txt_coins");
    auto* bar = Add<Slider>(Layer(ROOT_TOP), "sld_exp");
    bar->AddComponent<AnimationSlider>();
    // The bar starts hidden, and the script starts its animation before making it visible, so the
    // request has to last until then.
    bar->GetSceneObject().SetActive(false);
    auto* clips = SceneObject::Create("model")->AddComponent<Animation>();
    clips->clips = {"wave"};
    clips->lengths = {2};
    // 3000000000 is above the largest signed 32-bit number, 2147483647, and must come back whole.
    // The first two entries of log are set at the end of the chunk, so the callbacks that run
    // during the steps append from the third on.
    scripts.Do(R"(
        log = {}
        local function note(name) return function() log[#log + 1] = name end end
        local find, U = VexelEngine.SceneObject.Find, Orvan.UtilLua
        local view = {}
        view.loader = Orvan.ComViewLoader.New(find("txt_coins").transform.parent.gameObject, view)
        view.loader:AddNames("txt_coins", 1)
        view.loader:AddNames("sld_exp", 2)
        view.loader:LoadWidget()
        view.loader:SetTxt(view.txt_coins_hash, 3000000000)
        local coins = view.loader:GetTxt(view.txt_coins_hash)
        view.loader:SetTxtNumberAnimWithFmt(view.txt_coins_hash, 5, 10, "{0} coins", 0.5)
        view.loader:CallAnimSliderStar(2, view.sld_exp_hash, 2, 0.5, 0.25, note("level"))
        view.loader:SetVisible(2, view.sld_exp_hash, true)

        AnimationMgr.LocalScaleUI(find("txt_coins"), Vec3.New(0, 0, 0), Vec3.New(2, 2, 2), 0.25, note("grown"))
        local tween = Orvan.TweenUtil.PlayMove(find("model"), {Vec3.New(1, 0, 0), Vec3.New(2, 0, 0)}, 0.5)
        local model = U.AddComMonoAnimation(find("model"), false)
        model:Play("wave")
        log[1], log[2] = model:GetLength("wave"), coins
    )");
    Step(32 * 2);
    // The scaling takes 0.25 seconds and ends before the first "level". The slider reports twice
    // and then rests at 0.25.
    EXPECT_EQ(scripts.Do<std::string>("return table.concat(log, ', ')"),
              "2, 3000000000, grown, level, level");
    // The number animation runs from 5 to 10 and replaces the large number set before; {0} in the
    // format takes the value.
    EXPECT_EQ(text->text, "10 coins");
    EXPECT_FLOAT_EQ(bar->GetValue(), 0.25f);
    EXPECT_FLOAT_EQ(clips->GetTransform().LocalPosition().x, 2);
    EXPECT_EQ(clips->Clip(), "wave");
}

} // namespace
} // namespace Orvan
