#pragma once

#include <memory>
#include <string_view>
#include <vector>

#include "engine/Component.h"

namespace Orvan {

// Placement of a UI rectangle relative to its parent's.
struct RectPlacement {
    Vec2 anchorMin{0.5f, 0.5f}, anchorMax{0.5f, 0.5f}; // as fractions of the parent's rectangle
    Vec2 pivot{0.5f, 0.5f};
    Vec2 anchoredPosition{0, 0}; // pivot from the anchors' reference point
    Vec2 sizeDelta{100, 100};    // size beyond the anchors' span
};

// Place of a scene object in space and in the tree. It is the same component for the object's whole
// life; a rectangle can be added at any time.
class Transform : public Component {
    ORVAN_TYPE(Transform, Component)
    static void Describe(TypeInfo& type);

public:
    Vec3 LocalPosition() const;
    void SetLocalPosition(Vec3 position);
    Quaternion LocalRotation() const { return mRotation; }
    void SetLocalRotation(Quaternion rotation) { mRotation = rotation; }
    Vec3 LocalEuler() const; // degrees, 0..360
    void SetLocalEuler(Vec3 degrees);
    Vec3 LocalScale() const { return mScale; }
    void SetLocalScale(Vec3 scale) { mScale = scale; }
    Vec3 Position() const;
    void SetPosition(Vec3 position);
    Quaternion Rotation() const;
    void SetRotation(Quaternion rotation);
    Vec3 Euler() const;
    void SetEuler(Vec3 degrees);
    Vec3 WorldScale() const; // product of the scales up to the top
    Vec3 Forward() const;
    void LookAt(Vec3 point, Vec3 up = {0, 1, 0});
    Vec3 ToWorld(Vec3 localPoint) const;
    Vec3 ToLocal(Vec3 worldPoint) const;
    Transform* Parent() const { return mParent; }

    // Null moves to the top of the scene. Throws when the new parent lies below this object, and when either
    // parent is dead: what ends with its parent stays there.
    void SetParent(Transform* parent, bool keepWorldPlacement = true);
    int ChildCount() const { return static_cast<int>(mChildren.size()); }
    Transform* Child(int index) const;            // null when outside or destroyed
    Transform* Find(std::string_view path) const; // direct child by name, or "A/B" below; null when absent
    int SiblingIndex() const;
    void SetSiblingIndex(int index); // clamped
    void SetAsFirst() { SetSiblingIndex(0); }
    void SetAsLast() { SetSiblingIndex(INT32_MAX); }
    void DetachChildren();
    bool IsBelow(const Transform& other) const; // true for itself

    // The UI rectangle, or null for a plain object.
    const RectPlacement* Rect() const { return mRect.get(); }
    RectPlacement& AddRect(); // the one it has, or a new one at this place
    void SetAnchors(Vec2 min, Vec2 max);
    void SetOffsets(Vec2 min, Vec2 max); // corners from the anchors
    Vec2 RectSize() const;               // zero without a rectangle

private:
    friend class SceneObject;
    std::vector<Transform*>& Siblings() const;
    Vec2 AnchorPoint() const; // anchors' reference point in the parent's space

    Transform* mParent = nullptr;
    std::vector<Transform*> mChildren;
    Vec3 mPosition{0, 0, 0}; // x and y are unused while there is a rectangle
    Quaternion mRotation{0, 0, 0, 1};
    Vec3 mScale{1, 1, 1};
    std::unique_ptr<RectPlacement> mRect;
};

} // namespace Orvan
