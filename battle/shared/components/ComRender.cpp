#include "battle/shared/components/ComRender.h"

namespace Orvan {

ORVAN_DEFINE(ComRenderEvent, "Orvan.ComRenderEvent")
ORVAN_DEFINE(ComRenderAnimEffect, "Orvan.ComRenderAnimEffect")

void ComRenderEvent::Handle(int key, const Value& payload) {
    const EventHandler* found = mEvent.Find(key);
    if (!found) return;
    const EventHandler handler = *found; // it may register another one
    handler(payload);
}

} // namespace Orvan
