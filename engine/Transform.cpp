/*
 * Places scene objects in a tree and converts between local and world space. Position, rotation
 * and scale are stored relative to the parent, and world values are worked out on demand by
 * walking up the parents, so nothing needs a refresh when an ancestor moves. With a rectangle, x
 * and y come from its anchors and the parent's size instead of the stored position. A change of
 * parent edits the sibling lists, whose order is the order of the children.
 */
#include "engine/Transform.h"

#include <algorithm>

#include "engine/EngineWorld.h"
#include "engine/scene/Tween.h"

namespace Orvan {

ORVAN_DEFINE(Transform)

namespace {

// Anchors at 0 and 1 in a parent 200 wide with a sizeDelta of -20 give 180. With equal anchors the
// parent's size drops out.
Vec2 SizeIn(const RectPlacement& rect, Vec2 parentSize) {
    return Vec2::Scale(rect.anchorMax - rect.anchorMin, parentSize) + rect.sizeDelta;
}

// Part by part; 0 where the scale is 0.
Vec3 Unscaled(const Vec3& v, const Vec3& scale) {
    const auto divide = [](float a, float b) { return b == 0 ? 0 : a / b; };
    return {divide(v.x, scale.x), divide(v.y, scale.y), divide(v.z, scale.z)};
}

// The scale that keeps a size when the scale around it becomes another. Where either is 0 nothing can, and
// the own one stays, so that it is seen as soon as its parent is.
Vec3 Rescaled(const Vec3& own, const Vec3& size, const Vec3& outer) {
    // Here a is the own scale, b the world scale to keep and c the scale around it: 6 to keep
    // under a parent of 3 gives 2.
    const auto fit = [](float a, float b, float c) { return b == 0 || c == 0 ? a : b / c; };
    return {fit(own.x, size.x, outer.x), fit(own.y, size.y, outer.y), fit(own.z, size.z, outer.z)};
}

} // namespace

void Transform::Describe(TypeInfo& type) {
    type.Property("localPosition", &Transform::LocalPosition, &Transform::SetLocalPosition)
        .Property("localEuler", &Transform::LocalEuler, &Transform::SetLocalEuler)
        .Property("localScale", &Transform::LocalScale, &Transform::SetLocalScale);
}

// With a rectangle, x and y are derived at each call and so follow the parent's size; z is still
// the stored one.
Vec3 Transform::LocalPosition() const {
    if (!mRect) return mPosition;
    const Vec2 place = AnchorPoint() + mRect->anchoredPosition;
    return {place.x, place.y, mPosition.z};
}

void Transform::SetLocalPosition(Vec3 position) {
    mPosition = position;
    // The inverse of LocalPosition, so that reading gives back the x and y just set.
    if (mRect) mRect->anchoredPosition = position.ToVec2() - AnchorPoint();
}

Vec2 Transform::AnchorPoint() const {
    // Without a rectangle around it the anchors have nothing to refer to, and anchoredPosition
    // counts from the parent's origin. Callers make sure that mRect is set, since it is used below
    // untested.
    if (!mParent || !mParent->mRect) return {0, 0};
    // The anchors' span, seen from the parent's pivot, at the fraction of this rectangle's pivot.
    const Vec2 anchor = mRect->anchorMin + Vec2::Scale(mRect->anchorMax - mRect->anchorMin, mRect->pivot);
    // In a parent 200 wide with its pivot at 0.5, both anchors at 1 give (1 - 0.5) * 200 = 100.
    return Vec2::Scale(anchor - mParent->mRect->pivot, mParent->RectSize());
}

Vec3 Transform::LocalEuler() const {
    return mRotation.EulerAngles();
}

void Transform::SetLocalEuler(Vec3 degrees) {
    mRotation = Quaternion::Euler(degrees);
}

// Scales, rotates and then moves the point at each level. With a scale of 2, no rotation and a
// position of 5, the point 3 becomes 11.
Vec3 Transform::ToWorld(Vec3 point) const {
    for (const Transform* at = this; at; at = at->mParent) {
        point = at->LocalPosition() + at->mRotation * Vec3::Scale(at->mScale, point);
    }
    return point;
}

// Undoes ToWorld in the opposite order, the outermost parent first. An axis with scale 0 gives 0,
// so the way there and back loses that part.
Vec3 Transform::ToLocal(Vec3 point) const {
    if (mParent) point = mParent->ToLocal(point);
    return Unscaled(mRotation.Inverse() * (point - LocalPosition()), mScale);
}

// The local position is already a point in the parent's space, so the conversion starts at the
// parent.
Vec3 Transform::Position() const {
    return mParent ? mParent->ToWorld(LocalPosition()) : LocalPosition();
}

void Transform::SetPosition(Vec3 position) {
    SetLocalPosition(mParent ? mParent->ToLocal(position) : position);
}

// The parent's rotation stands on the left because the own one is applied first; swapping them
// gives another rotation.
Quaternion Transform::Rotation() const {
    return mParent ? mParent->Rotation() * mRotation : mRotation;
}

void Transform::SetRotation(Quaternion rotation) {
    mRotation = mParent ? mParent->Rotation().Inverse() * rotation : rotation;
}

Vec3 Transform::Euler() const {
    return Rotation().EulerAngles();
}

void Transform::SetEuler(Vec3 degrees) {
    SetRotation(Quaternion::Euler(degrees));
}

Vec3 Transform::WorldScale() const {
    return mParent ? Vec3::Scale(mParent->WorldScale(), mScale) : mScale;
}

Vec3 Transform::Forward() const {
    return Rotation() * Vec3::Forward;
}

void Transform::LookAt(Vec3 point, Vec3 up) {
    const Vec3 direction = point - Position();
    // At the same point there is no direction to look in, and the rotation stays.
    if (direction.LengthSquared() > 0) SetRotation(Quaternion::LookRotation(direction, up));
}

// The list that holds this transform, to be edited in place. It follows mParent, so the answer
// changes as soon as the parent does.
std::vector<Transform*>& Transform::Siblings() const {
    if (mParent) return mParent->mChildren;
    EngineWorld& world = EngineWorld::Get();
    return GetSceneObject().IsTemplate() ? world.templates : world.roots;
}

bool Transform::IsBelow(const Transform& other) const {
    const Transform* at = this;
    while (at && at != &other)
        at = at->mParent;
    return at != nullptr;
}

// All checks come before the first change, so a throw leaves the tree as it was.
void Transform::SetParent(Transform* parent, bool keepWorldPlacement) {
    if (parent && !parent->IsAlive()) throw NullReference("the new parent has been destroyed");
    // A loop in the tree would keep the walks up the parents from ending.
    if (parent && parent->IsBelow(*this)) throw Error(GetSceneObject().name + " cannot be put below itself");
    if (parent && parent->GetSceneObject().IsTemplate() != GetSceneObject().IsTemplate()) {
        throw Error("templates and scene objects do not mix: " + GetSceneObject().name);
    }
    if (parent == mParent) return;
    if (mParent && !mParent->IsAlive()) throw NullReference(GetSceneObject().name + " ends with its parent");
    // Taken before the links change, since all three are worked out through the old parent.
    const Vec3 position = Position(), scale = WorldScale();
    const Quaternion rotation = Rotation();
    // The top of the old tree tells the scene, so it has to be found before the link is cut.
    const Transform* top = this;
    while (top->mParent)
        top = top->mParent;
    GetSceneObject().scene = top->GetSceneObject().scene;
    // Gives the old list here and, once mParent is set, the new one, where the object goes last.
    std::erase(Siblings(), this);
    mParent = parent;
    Siblings().push_back(this);
    if (keepWorldPlacement) {
        Tween::Carry(*this, [&] {
            SetPosition(position);
            SetRotation(rotation);
            mScale = Rescaled(mScale, scale, parent ? parent->WorldScale() : Vec3::One);
        });
    }
    GetSceneObject().UpdateActivity();
}

// ChildCount includes destroyed children that are still in the list, so null at an index in range
// does not mean the end.
Transform* Transform::Child(int index) const {
    if (index < 0 || index >= ChildCount()) return nullptr;
    Transform* child = mChildren[static_cast<std::size_t>(index)];
    return child->IsAlive() ? child : nullptr;
}

Transform* Transform::Find(std::string_view path) const {
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (Transform* child : mChildren) {
        if (!child->IsAlive() || child->GetSceneObject().name != first) continue;
        if (slash == std::string_view::npos) return child;
        // When the rest of the path is not below this child, the search goes on, as a later one
        // may have the same name.
        if (Transform* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

int Transform::SiblingIndex() const {
    const std::vector<Transform*>& siblings = Siblings();
    return static_cast<int>(std::find(siblings.begin(), siblings.end(), this) - siblings.begin());
}

void Transform::SetSiblingIndex(int index) {
    std::vector<Transform*>& siblings = Siblings();
    std::erase(siblings, this);
    // The index counts without this object: moving A to 1 in A, B, C gives B, A, C. Clamping after
    // the removal puts too large an index at the end.
    siblings.insert(siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size())), this);
}

void Transform::DetachChildren() {
    // Children that wait for their end go as well.
    const std::vector<Ref<Transform>> children(mChildren.begin(), mChildren.end());
    // Walks the copy, because SetParent takes each child out of mChildren during the loop.
    for (const Ref<Transform>& entry : children) {
        Transform* child = entry.Peek();
        if (child && child->mParent == this && child->Header().state != ObjectHeader::Destroyed)
            child->SetParent(nullptr);
    }
}

RectPlacement& Transform::AddRect() {
    if (!mRect) {
        const Vec3 position = mPosition;
        mRect = std::make_unique<RectPlacement>();
        // Set again now that there is a rectangle, so that its anchoredPosition keeps the object
        // in place.
        SetLocalPosition(position);
    }
    return *mRect;
}

void Transform::SetAnchors(Vec2 min, Vec2 max) {
    RectPlacement& rect = AddRect();
    rect.anchorMin = min;
    rect.anchorMax = max;
}

void Transform::SetOffsets(Vec2 min, Vec2 max) {
    RectPlacement& rect = AddRect();
    rect.sizeDelta = max - min;
    // Corners at 10 and 110 with a pivot of 0.5 give a sizeDelta of 100 and an anchoredPosition of
    // 60.
    rect.anchoredPosition = min + Vec2::Scale(rect.sizeDelta, rect.pivot);
}

Vec2 Transform::RectSize() const {
    if (!mRect) return {0, 0};
    // Asks up the tree until a parent has no rectangle; that one counts as 0, which leaves only
    // sizeDelta.
    return SizeIn(*mRect, mParent ? mParent->RectSize() : Vec2{0, 0});
}

} // namespace Orvan
