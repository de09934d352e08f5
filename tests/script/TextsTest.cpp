#include "engine/ui/UiSpace.h"
#include "support/GameScripts.h"
#include "ui/UiFixture.h"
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
    Tap(UiSpace::ToScreen(place.ToWorld({-150, 30, 0}), UICamera::Instance().UIMainCamera()));
    Step(32 * 6);
    EXPECT_EQ(scripts.Do<std::string>("return table.concat(log, ', ')"), "read, link 42, stopped");
    EXPECT_EQ(scripts.Do<int>("return Orvan.UtilLua.GetWheelIndex(wheel)"), 3);
}

} // namespace
} // namespace Orvan
