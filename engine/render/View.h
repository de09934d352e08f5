#pragma once

#include "engine/render/DrawnPolygon.h"

namespace Orvan {

class Camera;
class Transform;

// From an object's own space to the world: `Transform::ToWorld` for many points.
class Placement {
public:
    explicit Placement(const Transform& transform);
    Placement(const Vec3& origin, const Vec3& x, const Vec3& y) : mOrigin(origin), mX(x), mY(y) {}
    Vec3 operator()(const Vec3& p) const { return mOrigin + mX * p.x + mY * p.y + mZ * p.z; }

private:
    Vec3 mOrigin, mX, mY, mZ;
};

// From the world to the screen's pixels.
class View {
public:
    explicit View(const Camera* camera); // null: world places are pixels
    const Camera* GetCamera() const { return mCamera; }
    const Rect& Pixels() const { return mPixels; } // that it fills

    // Where the transform is and as large, but turned to the camera; mirrored when it looks to the left.
    Placement TowardsCamera(const Transform& transform) const;

    // How much farther the farthest of the places is than the nearest: 1 on a flat view.
    float DepthRatio(const DrawnPolygon& places) const;

    // Turns world places into pixels and cuts away what lies outside of the view.
    void Project(DrawnPolygon& polygon) const;

private:
    const Camera* mCamera;
    Rect mPixels;
    Vec3 mEye;
    Quaternion mTurn;
    float mHeight = 0;  // of what is seen, at a distance of 1
    float mStretch = 1; // to the sides
    float mNear = 0, mFar = 0;
    bool mIsFlat = false;
};

} // namespace Orvan
