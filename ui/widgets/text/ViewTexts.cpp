/*
 * Finds an `InlineText` by its hash in the given view, then sets its text, overflow or click
 * handler, or asks for its preferred size. A new text goes through `ViewTool::SetInlineText`,
 * which throws on null; the others work on the reference from `Need`.
 */
#include "ui/widgets/text/ViewTexts.h"

#include "ui/ViewTool.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan::ViewTexts {

void SetInlineTxt(ComViewLoader& view, int hash, const std::string& text) {
    ViewTool::SetInlineText(view.TryGetComp(txt_, hash), text);
}

float GetInlineTextPreferredWidth(ComViewLoader& view, int hash) {
    return view.Need<InlineText>(txt_, hash).PreferredSize().x;
}

float GetInlineTextPreferredHeight(ComViewLoader& view, int hash) {
    return view.Need<InlineText>(txt_, hash).PreferredSize().y;
}

void SetInlineTextHorizontalOverflow(ComViewLoader& view, int hash, int mode) {
    view.Need<InlineText>(txt_, hash).horizontalOverflow = mode ? TextOverflow::Overflow : TextOverflow::Stop;
}

void BindRichTextHRefClick(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn) {
    auto& text = view.Need<InlineText>(txt_, widget.hash);
    // The handler keeps `call` by value, since `fn` is just a reference to the caller's function.
    text.onLinkClick += [call = view._addFunc(fn, &text)](const std::string& link) { (*call)(link); };
}

} // namespace Orvan::ViewTexts

void Orvan::ViewTool::SetInlineText(Component* component, const std::string& text) {
    if (!component) throw NullReference("the text is gone");
    Cast<InlineText>(*component).SetText(text);
}
