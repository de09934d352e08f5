/*
 * Offers free functions that set, measure and make clickable the rich texts of a view, each
 * finding its text by a hash within the given `ComViewLoader`.
 */
#pragma once

#include "ui/binder/ComViewLoader.h"

// What views do with rich texts.
namespace Orvan::ViewTexts {

void SetInlineTxt(ComViewLoader& view, int hash, const std::string& text);
float GetInlineTextPreferredWidth(ComViewLoader& view, int hash);
float GetInlineTextPreferredHeight(ComViewLoader& view, int hash);
void SetInlineTextHorizontalOverflow(ComViewLoader& view, int hash, int mode);
void BindRichTextHRefClick(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);

} // namespace Orvan::ViewTexts
