#include "script/bindings/util/WidgetCalls.h"
#include "ui/ViewTool.h"
#include "ui/widgets/motion/LotteryWheels.h"
#include "ui/widgets/text/InlineText.h"
#include "ui/widgets/text/TypewriterEffect.h"
#include "ui/widgets/text/ViewTexts.h"

namespace Orvan::Script {
namespace {

const Binding kTexts("Orvan", [](const Module& orvan) {
    using namespace ViewTexts;
    using Txt = On<txt_, InlineText>;
    orvan.Class<ComViewLoader>()
        .members<&SetInlineTxt, &GetInlineTextPreferredWidth, &GetInlineTextPreferredHeight,
                 &SetInlineTextHorizontalOverflow, &BindRichTextHRefClick>()
        .bind<Txt::Call<&InlineText::isAutoAdaptiveWidthHeight>>("SetInlineTextAutoAdaptive")
        .bind<Txt::Call<&InlineText::offCharX>>("SetInlineCharOffX")
        .bind<Txt::Call<&InlineText::isNeedOutLine>>("SetInlineTextOutline")
        .bind<Txt::Call<&InlineText::UpdateLines>>("InlineTxtUpdateLines");
    orvan.Sub("ViewTool").members<&ViewTool::SetInlineText>();
    orvan.Class<TypewriterEffect>().members<&TypewriterEffect::PlayEffect>();
});

const Binding kTypewriter("Orvan.UtilLua", [](const Module& util) {
    using T = TypewriterEffect;
    util.bind<[](T& effect, const ScriptFunction& call) { effect.CallbackLua = call; }>(
            "SetTypewriterFinishCall")
        .bind<[](T& effect) { effect.OnFinish(); }>("SetTypewriterFinish");
});

const Binding kWheels("Orvan.UtilLua", [](const Module& util) {
    using W = WheelRotate;
    using A = WheelActive;
    util.bind<[](W& wheel, int targetIndex, int round, int countPerRound, float angle,
                 const ScriptFunction& callback) {
            wheel.PlayAnimation(targetIndex, round, countPerRound, angle, callback);
        }>("PlayWheelAnim")
        .bind<[](W& wheel) { wheel.StopAnim(); }>("StopWheelAnim")
        .bind<[](W& wheel, int countPerRound, float angle) { wheel.PlayIdle(countPerRound, angle); }>(
            "PlayWheelIdle")
        .bind<[](W& wheel, int index) { wheel.SetCurIndex(index); }>("SetWheelIndex")
        .bind<[](const W& wheel) { return wheel.CurIndex; }>("GetWheelIndex")
        .bind<[](A& wheel, int startIndex, int targetIndex, int round, int countPerRound,
                 const ScriptFunction& callback, const ScriptFunction& callAtOverIndex) {
            wheel.PlayAnimation(startIndex, targetIndex, round, countPerRound, callback, callAtOverIndex);
        }>("PlayWheelActive");
});

} // namespace
} // namespace Orvan::Script
