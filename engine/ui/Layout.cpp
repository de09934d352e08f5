/*
 * Sizes and places UI rectangles from the top of a tree downwards. A rebuild goes through the
 * whole tree for the horizontal axis and then again for the vertical, and on each object the
 * controllers act before the children are visited. Controllers learn how much room is wanted from
 * the size queries, which read an object's components and settle between them by priority. Results
 * are kept in the rectangles themselves, so each step reads what the one before it has set.
 */
#include "engine/ui/Layout.h"

#include <algorithm>

#include "engine/SceneObject.h"

namespace Orvan {

ORVAN_DEFINE(LayoutController)
ORVAN_DEFINE(LayoutElement)
ORVAN_DEFINE(ContentSizeFitter)

namespace {

// The highest priority that gives a size wins, and among equals the largest size does. With 40 at
// priority 0, and 30 and 20 at priority 1, the result is 30.
float Ask(const Transform& rect, Axis axis, float LayoutSize::*part) {
    float result = -1;
    int highest = INT32_MIN;
    for (Component* component : rect.GetSceneObject().Components()) {
        const UIBehaviour* one = component->IsAlive() ? As<UIBehaviour>(component) : nullptr;
        if (!one || !one->IsActiveAndEnabled() || one->LayoutPriority() < highest) continue;
        const float size = one->GetLayoutSize(axis).*part;
        // Must come before `highest` is raised, or a component that asks for nothing would silence
        // those of lower priority.
        if (size < 0) continue;
        result = one->LayoutPriority() > highest ? size : std::max(result, size);
        highest = one->LayoutPriority();
    }
    return std::max(result, 0.0f);
}

void Apply(Transform& rect, Axis axis) {
    const auto components = rect.GetSceneObject().Components();
    // A fitter sizes the rectangle that the group beside it then fills.
    for (const bool isFitter : {true, false}) {
        for (std::size_t i = 0; i < components.size(); ++i) {
            LayoutController* one = components[i]->IsAlive() ? As<LayoutController>(components[i]) : nullptr;
            if (one && one->IsActiveAndEnabled() && (As<ContentSizeFitter>(one) != nullptr) == isFitter)
                one->Apply(axis);
        }
    }
    // Children come last, since a group here may just have set the sizes that controllers below
    // start from.
    for (int i = 0; i < rect.ChildCount(); ++i) {
        if (Transform* child = rect.Child(i); child && child->GetSceneObject().ActiveSelf())
            Apply(*child, axis);
    }
}

// Looks through all ancestors and not just the parent, because `Apply` also passes through objects
// without a controller.
bool HasControllerAbove(const LayoutController& controller) {
    for (const Transform* at = controller.GetTransform().Parent(); at; at = at->Parent()) {
        for (Component* one : at->GetSceneObject().Components()) {
            const auto* above = As<LayoutController>(one);
            if (above && above->IsActiveAndEnabled()) return true;
        }
    }
    return false;
}

} // namespace

// Heights may depend on widths, as in a grid whose rows follow from the columns that fit, so
// widths are settled first throughout the tree.
void Layout::Rebuild(Transform& top) {
    Apply(top, Axis::Horizontal);
    Apply(top, Axis::Vertical);
}

void Layout::RebuildAll() {
    const std::vector<LayoutController*>& all = LayoutController::All();
    for (std::size_t i = 0; i < all.size(); ++i) {
        // A controller below another is reached from the topmost one, after the sizes above it are
        // settled.
        if (!HasControllerAbove(*all[i])) Rebuild(all[i]->GetTransform());
    }
}

float Layout::MinSize(const Transform& rect, Axis axis) {
    return Ask(rect, axis, &LayoutSize::min);
}

float Layout::PreferredSize(const Transform& rect, Axis axis) {
    return std::max(MinSize(rect, axis), Ask(rect, axis, &LayoutSize::preferred));
}

float Layout::FlexibleSize(const Transform& rect, Axis axis) {
    return Ask(rect, axis, &LayoutSize::flexible);
}

void Layout::SetSize(Transform& rect, Axis axis, float size) {
    RectPlacement& place = rect.AddRect();
    float Vec2::*const part = axis == Axis::Horizontal ? &Vec2::x : &Vec2::y;
    // Adds the difference, because `sizeDelta` isn't the size itself while the anchors lie apart.
    // A width of 180 with a `sizeDelta` of -20, set to 100, gets -20 + 100 - 180 = -100.
    place.sizeDelta.*part += size - rect.RectSize().*part;
}

void LayoutElement::Describe(TypeInfo& type) {
    type.Field("ignoreLayout", &LayoutElement::ignoreLayout)
        .Field("minWidth", &LayoutElement::minWidth)
        .Field("minHeight", &LayoutElement::minHeight)
        .Field("preferredWidth", &LayoutElement::preferredWidth)
        .Field("preferredHeight", &LayoutElement::preferredHeight)
        .Field("flexibleWidth", &LayoutElement::flexibleWidth)
        .Field("flexibleHeight", &LayoutElement::flexibleHeight)
        .Field("layoutPriority", &LayoutElement::layoutPriority);
}

LayoutSize LayoutElement::GetLayoutSize(Axis axis) const {
    return axis == Axis::Horizontal ? LayoutSize{minWidth, preferredWidth, flexibleWidth}
                                    : LayoutSize{minHeight, preferredHeight, flexibleHeight};
}

void ContentSizeFitter::Describe(TypeInfo& type) {
    type.Field("horizontalFit", &ContentSizeFitter::horizontalFit)
        .Field("verticalFit", &ContentSizeFitter::verticalFit);
}

// What it asks for comes from the components beside it, such as a group that adds up its children.
void ContentSizeFitter::Apply(Axis axis) {
    const FitMode fit = axis == Axis::Horizontal ? horizontalFit : verticalFit;
    if (fit == FitMode::Unconstrained) return;
    Transform& own = GetTransform();
    Layout::SetSize(own, axis,
                    fit == FitMode::MinSize ? Layout::MinSize(own, axis) : Layout::PreferredSize(own, axis));
}

} // namespace Orvan
