#include "ui/controls/TextEx.h"

namespace Orvan {

ORVAN_DEFINE(TextEx, "Orvan.TextEx")
ORVAN_DEFINE(UISetText, "Orvan.UISetText")

void UISetText::OnObjectEnabled() {
    if (copyText.empty() || !copyText.front()) return;
    for (const Ref<Text>& text : copyText)
        if (text) text->text = copyText.front()->text;
}

} // namespace Orvan
