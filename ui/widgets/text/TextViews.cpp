// What views do with rich texts.

#include "ui/ViewTool.h"
#include "ui/binder/ComViewLoader.h"
#include "ui/widgets/text/InlineText.h"

namespace Orvan {
namespace {

// The variable is there for its initializer, which makes `InlineText` the test for a better find
// among the widgets of kind `txt_`. Its value is not read.
[[maybe_unused]] const bool sIsKindKnown = [] {
    WidgetKind::All()[txt_].findBetter = WidgetKind::Has<InlineText>;
    return true;
}();

} // namespace

void ViewTool::SetInlineText(Component* component, const std::string& text) {
    // The cast below needs an object, so a null ends here with an error of its own.
    if (!component) throw NullReference("the text is gone");
    Cast<InlineText>(*component).SetText(text);
}

void ComViewLoader::SetInlineTxt(int hash, const std::string& text) {
    // `TryGetComp` is not tested here; a null goes on to `SetInlineText`, which throws.
    ViewTool::SetInlineText(TryGetComp(txt_, hash), text);
}

void ComViewLoader::SetInlineTextAutoAdaptive(int hash, bool on) {
    Need<InlineText>(txt_, hash).isAutoAdaptiveWidthHeight = on;
}

float ComViewLoader::GetInlineTextPreferredWidth(int hash) const {
    return Need<InlineText>(txt_, hash).PreferredSize().x;
}

float ComViewLoader::GetInlineTextPreferredHeight(int hash) const {
    return Need<InlineText>(txt_, hash).PreferredSize().y;
}

void ComViewLoader::SetInlineCharOffX(int hash, float offset) {
    Need<InlineText>(txt_, hash).offCharX = offset;
}

void ComViewLoader::SetInlineTextOutline(int hash, bool on) {
    Need<InlineText>(txt_, hash).isNeedOutLine = on;
}

void ComViewLoader::SetInlineTextHorizontalOverflow(int hash, int mode) {
    // Any mode but 0 lets the text overflow.
    Need<InlineText>(txt_, hash).horizontalOverflow = mode ? TextOverflow::Overflow : TextOverflow::Stop;
}

void ComViewLoader::InlineTxtUpdateLines(int hash) {
    Need<InlineText>(txt_, hash).UpdateLines();
}

void ComViewLoader::BindRichTextHRefClick(const WidgetKey& widget, const ScriptFunction& fn) {
    auto& text = Need<InlineText>(txt_, widget.hash);
    // Adds to the handlers and removes none, so binding twice leaves both in place. The handler
    // holds its own copy of what `_addFunc` gives, as it runs long after this call.
    text.onLinkClick += [call = _addFunc(fn, &text)](const std::string& link) { (*call)(link); };
}

} // namespace Orvan
