/*
 * Connects scripts to inline texts and the typewriter effect. Inline texts are reached through
 * their view, with Txt tying each call to the txt_ widgets, while the typewriter functions take
 * the effect itself.
 */
#include "script/bindings/util/WidgetCalls.h"
#include "ui/ViewTool.h"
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
    // Adds one function to the ViewTool table that the list bindings fill as well.
    orvan.Sub("ViewTool").members<&ViewTool::SetInlineText>();
    orvan.Class<TypewriterEffect>().members<&TypewriterEffect::PlayEffect>();
});

const Binding kTypewriter("Orvan.UtilLua", [](const Module& util) {
    using T = TypewriterEffect;
    // The callback is kept in a single field, so a second call replaces the first.
    // SetTypewriterFinish calls OnFinish at once, whatever the state of the effect.
    util.bind<[](T& effect, const ScriptFunction& call) { effect.CallbackLua = call; }>(
            "SetTypewriterFinishCall")
        .bind<[](T& effect) { effect.OnFinish(); }>("SetTypewriterFinish");
});

} // namespace
} // namespace Orvan::Script
