#pragma once

#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"

namespace Orvan {

// Places the shown children of its object.
class LayoutGroup : public LayoutController {
    ORVAN_TYPE(LayoutGroup, LayoutController)
    static void Describe(TypeInfo& type);

public:
    Vec4 padding{0, 0, 0, 0}; // left, right, top, bottom
    TextAnchor childAlignment = TextAnchor::UpperLeft;

protected:
    std::vector<Transform*> Children() const; // those that take part
    float Padding(Axis axis) const;
    // Where content of that length begins, from the left or upper edge.
    float Start(Axis axis, float length) const;
    // From the left or upper edge; a negative size leaves the child's as it is.
    static void Place(Transform& child, Axis axis, float position, float size);
};

// Children one after the other.
class LinearLayoutGroup : public LayoutGroup {
    ORVAN_TYPE(LinearLayoutGroup, LayoutGroup)
    static void Describe(TypeInfo& type);

public:
    float spacing = 0;
    bool childControlWidth = true, childControlHeight = true;         // gives children the sizes they ask for
    bool childForceExpandWidth = true, childForceExpandHeight = true; // they share all the room

    LayoutSize GetLayoutSize(Axis axis) const override;
    void Apply(Axis axis) override;

protected:
    virtual Axis Direction() const = 0;

private:
    bool Controls(Axis axis) const {
        return axis == Axis::Horizontal ? childControlWidth : childControlHeight;
    }
    bool Expands(Axis axis) const {
        return axis == Axis::Horizontal ? childForceExpandWidth : childForceExpandHeight;
    }
    LayoutSize SizeOf(const Transform& child, Axis axis) const;
};

class HorizontalLayoutGroup : public LinearLayoutGroup {
    ORVAN_TYPE(HorizontalLayoutGroup, LinearLayoutGroup)
    Axis Direction() const override { return Axis::Horizontal; }
};

class VerticalLayoutGroup : public LinearLayoutGroup {
    ORVAN_TYPE(VerticalLayoutGroup, LinearLayoutGroup)
    Axis Direction() const override { return Axis::Vertical; }
};

enum class GridConstraint { Flexible, FixedColumnCount, FixedRowCount };

// Children in rows and columns of equal cells.
class GridLayoutGroup : public LayoutGroup {
    ORVAN_TYPE(GridLayoutGroup, LayoutGroup)
    static void Describe(TypeInfo& type);

public:
    Vec2 cellSize{100, 100}, spacing{0, 0};
    Axis startAxis = Axis::Horizontal; // which is filled first
    GridConstraint constraint = GridConstraint::Flexible;
    int constraintCount = 2;

    LayoutSize GetLayoutSize(Axis axis) const override;
    void Apply(Axis axis) override;

private:
    int Fitting(Axis axis) const; // cells in the present room, 1 at least
    // Columns and rows in use.
    std::pair<int, int> Cells(int count) const;
};

} // namespace Orvan
