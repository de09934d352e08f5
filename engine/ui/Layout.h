#pragma once

#include "engine/ui/UIBehaviour.h"

namespace Orvan {

// Places what layout groups and fitters rule. All of it is worked out anew before each frame is drawn, so
// nobody has to mark what has changed.
class Layout {
public:
    // At once, for the rectangle and everything below it.
    static void Rebuild(Transform& top);
    static void RebuildAll();

    // What the object's parts ask for together; 0 when none of them asks.
    static float MinSize(const Transform& rect, Axis axis);
    static float PreferredSize(const Transform& rect, Axis axis); // not below the smallest
    static float FlexibleSize(const Transform& rect, Axis axis);

    // Keeps the anchors.
    static void SetSize(Transform& rect, Axis axis, float size);
};

// Something that sizes or places rectangles.
class LayoutController : public Listed<LayoutController, UIBehaviour> {
    ORVAN_TYPE(LayoutController, UIBehaviour)

public:
    virtual void Apply(Axis axis) = 0; // the horizontal axis comes first
};

// Tells the layout the sizes of its object. Negative: nothing.
class LayoutElement : public UIBehaviour {
    ORVAN_TYPE(LayoutElement, UIBehaviour)
    static void Describe(TypeInfo& type);

public:
    bool ignoreLayout = false;
    float minWidth = -1, minHeight = -1;
    float preferredWidth = -1, preferredHeight = -1;
    float flexibleWidth = -1, flexibleHeight = -1;
    int layoutPriority = 1;

    LayoutSize GetLayoutSize(Axis axis) const override;
    int LayoutPriority() const override { return layoutPriority; }
};

enum class FitMode { Unconstrained, MinSize, PreferredSize };

// Gives its own rectangle the size that the content asks for.
class ContentSizeFitter : public LayoutController {
    ORVAN_TYPE(ContentSizeFitter, LayoutController)
    static void Describe(TypeInfo& type);

public:
    FitMode horizontalFit = FitMode::Unconstrained, verticalFit = FitMode::Unconstrained;

    void Apply(Axis axis) override;
};

} // namespace Orvan
