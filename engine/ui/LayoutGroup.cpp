/*
 * Arranges the children of an object in a row, a column or a grid. Each group does two jobs over
 * the same list of children: it reports how much room it wants, padding included, and later places
 * the children in the room it was given. The linear groups share out that room by the children's
 * smallest, preferred and flexible sizes, while the grid gives every child the same cell. Widths
 * have to be applied before heights are asked for, since a flexible grid derives its rows from its
 * width.
 */
#include "engine/ui/LayoutGroup.h"

#include <algorithm>

#include "engine/SceneObject.h"

namespace Orvan {

ORVAN_DEFINE(LayoutGroup)
ORVAN_DEFINE(LinearLayoutGroup)
ORVAN_DEFINE(HorizontalLayoutGroup)
ORVAN_DEFINE(VerticalLayoutGroup)
ORVAN_DEFINE(GridLayoutGroup)

void LayoutGroup::Describe(TypeInfo& type) {
    type.Field("padding", &LayoutGroup::padding).Field("childAlignment", &LayoutGroup::childAlignment);
}

// Measuring and placing both use this list, so a child left out here takes no room and isn't
// moved.
std::vector<Transform*> LayoutGroup::Children() const {
    std::vector<Transform*> children;
    for (int i = 0; i < GetTransform().ChildCount(); ++i) {
        Transform* child = GetTransform().Child(i);
        if (!child || !child->Rect() || !child->GetSceneObject().ActiveSelf()) continue;
        const LayoutElement* element = child->GetComponent<LayoutElement>();
        if (!element || !element->ignoreLayout) children.push_back(child);
    }
    return children;
}

// `padding` holds left, right, top and bottom, in this order.
float LayoutGroup::Padding(Axis axis) const {
    return axis == Axis::Horizontal ? padding.x + padding.y : padding.z + padding.w;
}

// `childAlignment` counts through three rows of three, so the remainder by 3 is the column and the
// quotient the row. Halved, they give 0, 0.5 or 1 of the free room: 5 is at the right, halfway
// down. When the content is longer than the room, `room` is negative and centred content sticks
// out at both ends.
float LayoutGroup::Start(Axis axis, float length) const {
    const int place = static_cast<int>(childAlignment);
    const float part = static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
    const float room = Along(GetTransform().RectSize(), axis) - Padding(axis) - length;
    return (axis == Axis::Horizontal ? padding.x : padding.z) + room * part;
}

// `position` counts from the parent's left or top edge. Both anchors go to that edge, which makes
// `sizeDelta` the size itself; a negative `size` leaves it as it is.
void LayoutGroup::Place(Transform& child, Axis axis, float position, float size) {
    RectPlacement& rect = child.AddRect();
    if (axis == Axis::Horizontal) {
        rect.anchorMin.x = rect.anchorMax.x = 0;
        if (size >= 0) rect.sizeDelta.x = size;
        rect.anchoredPosition.x = position + rect.sizeDelta.x * rect.pivot.x;
    } else {
        rect.anchorMin.y = rect.anchorMax.y = 1;
        if (size >= 0) rect.sizeDelta.y = size;
        // Upwards is positive, and the pivot counts from below. A child 40 high at position 10,
        // with its pivot at 0.5, gets -10 - 20 = -30.
        rect.anchoredPosition.y = -position - rect.sizeDelta.y * (1 - rect.pivot.y);
    }
}

void LinearLayoutGroup::Describe(TypeInfo& type) {
    type.Field("spacing", &LinearLayoutGroup::spacing)
        .Field("childControlWidth", &LinearLayoutGroup::childControlWidth)
        .Field("childControlHeight", &LinearLayoutGroup::childControlHeight)
        .Field("childForceExpandWidth", &LinearLayoutGroup::childForceExpandWidth)
        .Field("childForceExpandHeight", &LinearLayoutGroup::childForceExpandHeight);
}

LayoutSize LinearLayoutGroup::SizeOf(const Transform& child, Axis axis) const {
    const float expand = Expands(axis) ? 1 : 0;
    // A child that isn't controlled has its present size as both smallest and preferred, so it
    // never gives way. Expanding then widens only its part of the row.
    if (!Controls(axis)) {
        const float size = Along(child.RectSize(), axis);
        return {size, size, expand};
    }
    return {Layout::MinSize(child, axis), Layout::PreferredSize(child, axis),
            std::max(Layout::FlexibleSize(child, axis), expand)};
}

LayoutSize LinearLayoutGroup::GetLayoutSize(Axis axis) const {
    LayoutSize total{0, 0, 0};
    const std::vector<Transform*> children = Children();
    for (const Transform* child : children) {
        const LayoutSize size = SizeOf(*child, axis);
        if (axis == Direction()) {
            total.min += size.min;
            total.preferred += size.preferred;
            total.flexible += size.flexible;
        } else {
            total.min = std::max(total.min, size.min);
            total.preferred = std::max(total.preferred, size.preferred);
            total.flexible = std::max(total.flexible, size.flexible);
        }
    }
    // Three children have two gaps. Without the check for none, the unsigned `size() - 1` would
    // wrap round to a huge number.
    const float gaps =
        axis == Direction() && !children.empty() ? spacing * static_cast<float>(children.size() - 1) : 0;
    total.min += gaps + Padding(axis);
    total.preferred += gaps + Padding(axis);
    return total;
}

void LinearLayoutGroup::Apply(Axis axis) {
    const std::vector<Transform*> children = Children();
    const float room = Along(GetTransform().RectSize(), axis) - Padding(axis);
    if (axis != Direction()) {
        for (Transform* child : children) {
            const LayoutSize asked = SizeOf(*child, axis);
            // The upper bound is raised to the smallest size because `std::clamp` needs its bounds
            // in order. With a room of 100, a child of 20 to 60 gets 60, or 100 if it is flexible;
            // one that needs 120 gets 120 and sticks out.
            const float size =
                std::clamp(room, asked.min, std::max(asked.min, asked.flexible > 0 ? room : asked.preferred));
            const float start = Start(axis, Controls(axis) ? size : asked.preferred);
            Place(*child, axis, start, Controls(axis) ? size : -1);
        }
        return;
    }
    const LayoutSize total = GetLayoutSize(axis);
    // The totals include the padding, so they are compared with the whole length and not with
    // `room`.
    const float whole = room + Padding(axis);
    // Between the smallest and the preferred sizes all give way alike; what is left over goes to the
    // flexible.
    const float give =
        total.preferred > total.min ? Clamp01((whole - total.min) / (total.preferred - total.min)) : 1;
    // With 260 to fill, 200 preferred and flexible parts of 3 in total, 60 is spare and each part
    // is worth 20.
    const float spare = std::max(0.0f, whole - total.preferred);
    const float share = total.flexible > 0 ? spare / total.flexible : 0;
    // Flexible children use up what is spare, so the row then counts as long as the room and
    // alignment doesn't shift it.
    float position = Start(axis, total.flexible > 0 ? std::max(room, total.preferred - Padding(axis))
                                                    : total.preferred - Padding(axis));
    for (Transform* child : children) {
        const LayoutSize asked = SizeOf(*child, axis);
        // If the totals are 100 and 200 and there is room for 150, `give` is 0.5 and each child
        // ends halfway between its two sizes.
        const float size = Lerp(asked.min, asked.preferred, give) + asked.flexible * share;
        if (Controls(axis)) {
            Place(*child, axis, position, size);
        } else { // it keeps its size in the middle, or at a side, of its part
            const int place = static_cast<int>(childAlignment);
            const float part = static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
            // A child of 50 in a part of 90 is moved by 20 when centred.
            Place(*child, axis, position + (size - asked.preferred) * part, -1);
        }
        // Goes on by the part and not by the child's own size, which may be smaller.
        position += size + spacing;
    }
}

void GridLayoutGroup::Describe(TypeInfo& type) {
    type.Field("cellSize", &GridLayoutGroup::cellSize)
        .Field("spacing", &GridLayoutGroup::spacing)
        .Field("startAxis", &GridLayoutGroup::startAxis)
        .Field("constraint", &GridLayoutGroup::constraint)
        .Field("constraintCount", &GridLayoutGroup::constraintCount);
}

int GridLayoutGroup::Fitting(Axis axis) const {
    const float room = Along(GetTransform().RectSize(), axis) - Padding(axis);
    const float step = Along(cellSize, axis) + Along(spacing, axis);
    // n cells have only n - 1 gaps, so one more gap is added to the room: 320 with cells of 100
    // and gaps of 10 gives 330 / 110 = 3. The small extra keeps rounding from turning an exact fit
    // into 2. At least 1 is returned, since callers divide by it.
    return step <= 0 ? 1 : std::max(1, static_cast<int>((room + Along(spacing, axis) + 0.001f) / step));
}

std::pair<int, int> GridLayoutGroup::Cells(int count) const {
    // Rounds up, so 7 children at 3 in a line need 3 lines.
    const auto lines = [&](int inLine) { return (count + inLine - 1) / inLine; };
    const int fixed = std::max(1, constraintCount);
    int columns, rows;
    if (constraint == GridConstraint::FixedColumnCount) {
        columns = fixed;
        rows = lines(fixed);
    } else if (constraint == GridConstraint::FixedRowCount) {
        rows = fixed;
        columns = lines(fixed);
    } else if (startAxis == Axis::Horizontal) {
        columns = Fitting(Axis::Horizontal);
        rows = lines(columns);
    } else {
        rows = Fitting(Axis::Vertical);
        columns = lines(rows);
    }
    // Not more than there are children, so that two children in a grid of five columns are aligned
    // as two. Never 0, even without children, as `Apply` divides by these.
    return {std::max(1, std::min(columns, count)), std::max(1, std::min(rows, count))};
}

LayoutSize GridLayoutGroup::GetLayoutSize(Axis axis) const {
    const int count = static_cast<int>(Children().size());
    const auto [columns, rows] = Cells(count);
    int cells = axis == Axis::Horizontal ? columns : rows;
    int least = cells;
    if (constraint == GridConstraint::Flexible && axis == Axis::Horizontal) {
        // The width isn't settled yet, so it asks for one column at least and prefers a grid about
        // as wide as high in cells: 7 children give 3 columns.
        least = 1;
        cells = static_cast<int>(std::ceil(std::sqrt(static_cast<float>(count))));
    } else if (constraint == GridConstraint::Flexible) {
        // The width is known by now, and decides, even if columns are filled first.
        const int fitting = Fitting(Axis::Horizontal);
        // The smallest and the preferred height are the same, since the settled width leaves no
        // choice.
        least = cells = (count + fitting - 1) / fitting;
    }
    const auto length = [&](int number) {
        return static_cast<float>(number) * (Along(cellSize, axis) + Along(spacing, axis)) -
               Along(spacing, axis) + Padding(axis);
    };
    return {count == 0 ? Padding(axis) : length(least), count == 0 ? Padding(axis) : length(cells), -1};
}

// The second horizontal pass only moves the children. Their widths are still those of a cell, so
// what was laid out inside them stays valid.
void GridLayoutGroup::Apply(Axis axis) {
    // Where columns are filled first, their number depends on the height, which is known only now.
    if (constraint == GridConstraint::Flexible && axis == Axis::Vertical && startAxis == axis)
        Apply(Axis::Horizontal);
    const std::vector<Transform*> children = Children();
    if (children.empty()) return;
    const auto [columns, rows] = Cells(static_cast<int>(children.size()));
    const int inUse = axis == Axis::Horizontal ? columns : rows;
    const float step = Along(cellSize, axis) + Along(spacing, axis);
    // Aligns the block of cells in use, without the gap behind the last one.
    const float start = Start(axis, static_cast<float>(inUse) * step - Along(spacing, axis));
    for (std::size_t i = 0; i < children.size(); ++i) {
        const int index = static_cast<int>(i);
        const int inLine = startAxis == Axis::Horizontal ? columns : rows;
        // Along the axis that is filled first the place is the remainder, across it the number of
        // full lines before. With 3 columns filled by rows, the child at index 5 goes to column 2
        // of row 1, both counted from 0.
        const int at = axis == startAxis ? index % inLine : index / inLine;
        Place(*children[i], axis, start + static_cast<float>(at) * step, Along(cellSize, axis));
    }
}

} // namespace Orvan
