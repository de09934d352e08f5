/*
 * On being enabled, writes the first text's string to the rest, skipping null entries.
 */
#include "ui/controls/TextEx.h"

namespace Orvan {

ORVAN_DEFINE(TextEx)
ORVAN_DEFINE(UISetText)

void UISetText::OnObjectEnabled() {
    if (copyText.empty() || !copyText.front()) return;
    for (const Ref<Text>& text : copyText)
        if (text) text->text = copyText.front()->text;
}

} // namespace Orvan
