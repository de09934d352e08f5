#pragma once

#include "engine/ui/UIBehaviour.h"

namespace Orvan {

class PointerData;

// How a scroll view holds its content at the ends. `Center`: until the first or the last item is in the
// middle.
enum class MovementType { Unrestricted, Elastic, Clamped, Center };

// What the centring components need of a scroll view.
class ISCVCenter : public UIBehaviour {
    ORVAN_TYPE(ISCVCenter, UIBehaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Transform> content; // that moves
    Vec2 velocity;          // of the content, units a second
    bool inertia = true;    // it glides on after a drag
    bool horizontal = true;
    MovementType movementType = MovementType::Elastic;

    virtual void StopMovement() { velocity = {0, 0}; }
    // What would bring the content back inside its bounds after a move by `delta`.
    virtual Vec2 CalculateOffset(Vec2 /*delta*/) { return {0, 0}; }
    // Of several fingers, which would pull it to and fro, only one moves it and ends the drag.
    virtual bool IsLedBy(const PointerData& /*data*/) const { return true; }
};

} // namespace Orvan
