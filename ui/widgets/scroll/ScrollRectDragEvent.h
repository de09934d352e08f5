#pragma once

#include "engine/ui/PointerData.h"

namespace Orvan {

// Tells any number of listeners about the drags on one scroll view. It stands on the scroll view's object.
class ScrollRectDragEvent : public Behaviour, public IDragHandler {
    ORVAN_TYPE(ScrollRectDragEvent, Behaviour)

public:
    PointerEvent onInitDrag, onBeginDrag, onDrag, onEndDrag;

    // The one on the object, added when it is missing.
    static ScrollRectDragEvent& Of(SceneObject& scrollView);

    // However often it joins, a listener hears an event once.
    static void Join(PointerEvent& event, const PointerEvent::Item& listener) {
        event -= listener;
        event += listener;
    }

    void OnInitializePotentialDrag(PointerData& data) override { onInitDrag(data); }
    void OnBeginDrag(PointerData& data) override { onBeginDrag(data); }
    void OnDrag(PointerData& data) override { onDrag(data); }
    void OnEndDrag(PointerData& data) override { onEndDrag(data); }
};

} // namespace Orvan
