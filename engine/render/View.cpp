/*
 * Takes points from an object's space to the world with a Placement, and from there to pixels with
 * a View. Both read their transform or camera once, in the constructor, and keep the numbers, so a
 * later move needs a new one. Project turns, cuts and scales a whole polygon in place.
 */
#include "engine/render/View.h"

#include "engine/Transform.h"
#include "engine/device/Screen.h"
#include "engine/scene/Camera.h"

namespace Orvan {

Placement::Placement(const Transform& transform)
    : mOrigin(transform.ToWorld(Vec3::Zero)),
      mX(transform.ToWorld(Vec3::Right) - mOrigin),
      mY(transform.ToWorld(Vec3::Up) - mOrigin),
      mZ(transform.ToWorld(Vec3::Forward) - mOrigin) {}

View::View(const Camera* camera) : mCamera(camera), mPixels(camera ? camera->Pixels() : Screen::Area()) {
    if (!camera) return;
    mEye = camera->GetTransform().Position();
    mTurn = camera->GetTransform().Rotation().Inverse();
    mHeight = camera->ViewHeight(1);
    // Widens the picture when the pixels have another shape than the camera: 1600 by 800 with an
    // aspect of 1 gives 2.
    if (camera->aspect > 0) mStretch = mPixels.width / mPixels.height / camera->aspect;
    mNear = camera->orthographic ? camera->nearDistance : std::max(camera->nearDistance, 0.001f);
    mFar = camera->farDistance;
    mIsFlat = camera->orthographic;
}

Placement View::TowardsCamera(const Transform& transform) const {
    const Quaternion turn = mTurn.Inverse();
    const Vec3 right = turn * Vec3::Right, scale = transform.WorldScale();
    const float side = Vec3::Dot(transform.Forward(), right) < -0.001f ? -scale.x : scale.x;
    return {transform.Position(), right * side, turn * Vec3::Up * scale.y};
}

float View::DepthRatio(const DrawnPolygon& places) const {
    if (!mCamera || mIsFlat) return 1;
    float near = mFar, far = mNear;
    for (const Vertex& one : places) {
        const float depth = std::clamp((mTurn * (one.place - mEye)).z, mNear, mFar);
        near = std::min(near, depth);
        far = std::max(far, depth);
    }
    return far / near;
}

void View::Project(DrawnPolygon& polygon) const {
    if (mCamera) {
        for (Vertex& one : polygon)
            one.place = mTurn * (one.place - mEye);
        // Comes before the division by depth below, since a corner at depth 0 or behind the eye
        // has no pixel.
        Cut(polygon, {{0, 0, 1}, {}, -mNear});
        Cut(polygon, {{0, 0, -1}, {}, mFar});
        for (Vertex& one : polygon) {
            // Pixels to one world unit: 600 high with mHeight 2 gives 100 at a depth of 3.
            const float scale = mPixels.height / (mIsFlat ? mHeight : mHeight * one.place.z);
            one.place = {mPixels.Center().x + one.place.x * scale * mStretch,
                         mPixels.Center().y + one.place.y * scale, one.place.z};
        }
    }
    CutToPlace(polygon, mPixels);
}

} // namespace Orvan
