#pragma once

#include "ui/binder/ComViewLoader.h"
#include "ui/controls/ButtonEx.h"
#include "ui/controls/DragItem.h"

// Events of a view's widgets call script functions, until the view is disposed of.
namespace Orvan::ViewEvents {

// Clicks pass a guard: not too fast, with the button's sound, failures reported.
void BindClick(ComViewLoader& view, ButtonEx& button, const ScriptFunction& fn);
void BindBtn(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);
void BindBtnLongPressClick(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);

// Other events of long-press buttons, also those of the relay on them, and of objects that are dragged
void BindBtnLongPress(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);
void BindPress(ComViewLoader& view, const WidgetKey& widget, Event<> LongPressButton::*event,
               const ScriptFunction& fn);
void BindRelay(ComViewLoader& view, const WidgetKey& widget, PointerEvent OrvanEventTrigger::*event,
               const ScriptFunction& fn);
void BindItem(ComViewLoader& view, int kind, int hash, PointerEvent DragItem::*event,
              const ScriptFunction& fn);

void BindSld(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);
void BindDropdown(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);
void BindTog(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);
void BindToggleGroup(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);
// In place of all other listeners
void BindToggleGroupAndRemove(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fn);
void BindInp(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fnChanged,
             const ScriptFunction& fnEndEdit);
void BindImgDrag(ComViewLoader& view, const WidgetKey& widget, const ScriptFunction& fnBegin,
                 const ScriptFunction& fnDrag, const ScriptFunction& fnEnd);
void BindRawImgDrag(ComViewLoader& view, SceneObject& object, const ScriptFunction& fnBegin,
                    const ScriptFunction& fnDrag, const ScriptFunction& fnEnd);

} // namespace Orvan::ViewEvents
