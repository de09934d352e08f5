/*
 * Records where a blade's base and tip have been and rebuilds a ribbon mesh from these samples
 * every frame. Each update counts down the emission time, takes or moves a sample, drops the
 * expired ones and builds the mesh from either the raw or the smoothed points. The mesh sits on a
 * separate object that lives from enabling to disabling. When emission stops, the remaining
 * samples still age and fade, and with autoDestruct the object goes after the last of them.
 */
#include "battle/view/effects/SfxTrail.h"

#include <algorithm>
#include <span>

#include "battle/view/effects/SmoothPath.h"
#include "engine/EngineTime.h"
#include "engine/scene/Camera.h"

namespace Orvan {

ORVAN_DEFINE(SfxTrail)

namespace {

// The value after a part of the life, from those that are evenly spread over it.
template <class T> T OverLife(const std::vector<T>& values, float part) {
    // Needs at least one value, as the subtraction would wrap on an empty list; BuildMesh checks
    // that first. With three values and a part of 0.75 the place is 1.5, halfway between the
    // second and the third.
    const std::size_t last = values.size() - 1;
    const float place = Clamp01(part) * static_cast<float>(last);
    const auto index = static_cast<std::size_t>(place);
    const T &from = values[index], &to = values[std::min(index + 1, last)];
    return from + (to - from) * (place - static_cast<float>(index));
}

} // namespace

void SfxTrail::Describe(TypeInfo& type) {
    using S = SfxTrail;
    type.Field("emit", &S::emit)
        .Field("emitTime", &S::emitTime)
        .Field("material", &S::material)
        .Field("lifeTime", &S::lifeTime)
        .Field("colors", &S::colors)
        .Field("sizes", &S::sizes)
        .Field("minVertexDistance", &S::minVertexDistance)
        .Field("maxVertexDistance", &S::maxVertexDistance)
        .Field("maxAngle", &S::maxAngle)
        .Field("autoDestruct", &S::autoDestruct)
        .Field("subdivisions", &S::subdivisions)
        .Field("baseGO", &S::baseGO)
        .Field("tipGO", &S::tipGO);
}

void SfxTrail::OnObjectEnabled() {
    mLastPos = GetTransform().Position();
    mTrialMesh = New<Mesh>();
    mTrialMesh->name = GetSceneObject().name + "TrailMesh";
    // It gets no parent here: the vertices are world positions, and a moving parent would drag the
    // old ribbon along.
    mTrailGO = SceneObject::Create("Trail");
    mTrailGO->layer = GetSceneObject().layer;
    // The holder refers to the same mesh that BuildMesh refills, so it need not be set again.
    mTrailGO->AddComponent<MeshHolder>()->mesh = mTrialMesh;
    mTrailGO->AddComponent<MeshRenderer>()->sharedMaterials = {material};
}

void SfxTrail::OnObjectDisabled() {
    EngineObject::Destroy(mTrailGO.get());
    EngineObject::Destroy(mTrialMesh.get());
}

void SfxTrail::OnFrameUpdate() {
    CountEmitTime();
    if (!emit && mPoints.empty() && autoDestruct) return EngineObject::Destroy(&GetSceneObject());
    if (!Camera::Main() || !baseGO || !tipGO) return;
    if (emit) Sample();
    DropOld(mPoints);
    DropOld(mSmoothPoints);
    BuildMesh(subdivisions < 1 ? mPoints : mSmoothPoints);
}

void SfxTrail::CountEmitTime() {
    // Once the time has run out, emitTime stays below 0, so setting emit alone ends again at the
    // next count; emitTime has to be set as well.
    if (!emit || emitTime == 0) return;
    emitTime -= EngineTime::DeltaTime();
    if (emitTime == 0) emitTime = -1; // 0 would be no limit
    if (emitTime < 0) emit = false;
}

void SfxTrail::Sample() {
    const float moved = Vec3::Distance(mLastPos, GetTransform().Position());
    const Point now{EngineTime::Time(), baseGO->Position(), tipGO->Position()};
    // mLastPos changes only with a new sample, so small moves add up until they pass the minimum.
    // Until then the newest sample follows the blade but keeps its creation time.
    if (moved > minVertexDistance && IsNewPoint(moved)) {
        mLastPos = GetTransform().Position();
        return AddPoint(now);
    }
    for (std::vector<Point>* points : {&mPoints, &mSmoothPoints}) {
        if (points->empty()) continue;
        points->back().basePosition = now.basePosition;
        points->back().tipPosition = now.tipPosition;
    }
}

bool SfxTrail::IsNewPoint(float moved) const {
    const std::size_t n = mPoints.size();
    // A bend needs two stretches between three tips, so the first three samples are taken without
    // testing it. With a maxAngle of 3, a bend of 5 degrees adds a sample and one of 2 degrees
    // does not.
    if (n < 3 || moved > maxVertexDistance) return true;
    const auto tip = [&](std::size_t back) { return mPoints[n - back].tipPosition; };
    return Vec3::Angle(tip(2) - tip(3), tip(1) - tip(2)) > maxAngle;
}

void SfxTrail::AddPoint(const Point& point) {
    mPoints.push_back(point);
    if (subdivisions < 1) return;
    // The copies are the places that the smooth line takes later.
    const int copies = mPoints.size() == 1 ? 1 : subdivisions + 1;
    mSmoothPoints.insert(mSmoothPoints.end(), static_cast<std::size_t>(copies), point);
    if (mPoints.size() >= 4) Smooth();
}

// Runs the curve through the last four samples and overwrites the newest smooth points with it, so
// the stretches near the blade are refined again with each new sample.
void SfxTrail::Smooth() {
    const std::span<const Point> last = std::span(mPoints).last(4);
    std::vector<Vec3> bases, tips;
    for (const Point& point : last) {
        bases.push_back(point.basePosition);
        tips.push_back(point.tipPosition);
    }
    bases = SmoothPath(bases, subdivisions);
    tips = SmoothPath(tips, subdivisions);
    const std::size_t count = tips.size();
    const double start = last.front().timeCreated, length = last.back().timeCreated - start;
    // Old smooth points may have been dropped already. If 12 of 16 are left, i starts at 4 and the
    // first write goes to index 0, so nothing before the list is touched.
    for (std::size_t i = count - std::min(count, mSmoothPoints.size()); i < count; ++i) {
        const double part = static_cast<double>(i) / static_cast<double>(count);
        mSmoothPoints[mSmoothPoints.size() - (count - i)] = {start + length * part, bases[i], tips[i]};
    }
}

void SfxTrail::DropOld(std::vector<Point>& points) const {
    const double oldest = EngineTime::Time() - static_cast<double>(lifeTime);
    std::erase_if(points, [oldest](const Point& point) { return point.timeCreated < oldest; });
}

void SfxTrail::BuildMesh(const std::vector<Point>& points) {
    // A ribbon needs two points. A single one leaves the mesh as it was, while an empty list goes
    // on and clears it.
    if (points.size() == 1) return;
    Mesh& mesh = *mTrialMesh;
    mesh.vertices.clear();
    mesh.colors.clear();
    mesh.uv.clear();
    mesh.triangles.clear();
    for (std::size_t i = 0; i < points.size(); ++i) {
        const Point& point = points[i];
        const float age =
            lifeTime > 0 ? static_cast<float>(EngineTime::Time() - point.timeCreated) / lifeTime : 1;
        const Color color =
            colors.empty() ? Color::Lerp(Color::White, Color::Clear, age) : OverLife(colors, age);
        const float size = sizes.empty() ? 0 : OverLife(sizes, age);
        // Half of the growth goes to each side: a size of 0.5 moves both edges out by a quarter of
        // the width, which makes it 1.5 times as wide.
        const Vec3 more = (point.tipPosition - point.basePosition) * (size / 2);
        mesh.vertices.insert(mesh.vertices.end(), {point.basePosition - more, point.tipPosition + more});
        mesh.colors.insert(mesh.colors.end(), {color, color});
        const float along = static_cast<float>(i) / static_cast<float>(points.size());
        mesh.uv.insert(mesh.uv.end(), {{along, 0}, {along, 1}});
        // Each point has two vertices, the base at k and the tip at k + 1. For the second point k
        // is 2, and the triangles 0, 1, 2 and 3, 2, 1 fill the area back to the first.
        const int k = static_cast<int>(2 * i);
        if (i > 0) mesh.triangles.insert(mesh.triangles.end(), {k - 2, k - 1, k, k + 1, k, k - 1});
    }
}

} // namespace Orvan
