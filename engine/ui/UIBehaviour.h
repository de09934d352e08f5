#pragma once

#include "engine/Component.h"

namespace Orvan {

enum class Axis { Horizontal, Vertical };

constexpr float Along(const Vec2& v, Axis axis) {
    return axis == Axis::Horizontal ? v.x : v.y;
}

constexpr float& Along(Vec2& v, Axis axis) {
    return axis == Axis::Horizontal ? v.x : v.y;
}

// What a part of the UI asks of the layout along one axis. Negative: nothing.
struct LayoutSize {
    float min = -1, preferred = -1;
    float flexible = -1; // share of the room that is left over
};

// Base of the parts of the UI.
class UIBehaviour : public Behaviour {
    ORVAN_TYPE(UIBehaviour, Behaviour)

public:
    virtual LayoutSize GetLayoutSize(Axis /*axis*/) const { return {}; }
    virtual int LayoutPriority() const { return 0; } // the highest one on an object decides
};

} // namespace Orvan
