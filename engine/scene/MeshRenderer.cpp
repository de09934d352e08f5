/*
 * Works out where the points of a mesh lie at a part of a clip: it finds the clip by name, takes
 * the two poses around that part and blends them point by point. Without such a clip or poses, the
 * mesh's own vertices are given.
 */
#include "engine/scene/MeshRenderer.h"

#include <algorithm>

namespace Orvan {

ORVAN_DEFINE(MeshHolder)
ORVAN_DEFINE(MeshRenderer)
ORVAN_DEFINE(MeshClip)
ORVAN_DEFINE(SkinnedMeshRenderer)

void MeshClip::Describe(TypeInfo& type) {
    type.Field("clip", &MeshClip::clip)
        .Field("wrapMode", &MeshClip::wrapMode)
        .Field("poses", &MeshClip::poses);
}

void SkinnedMeshRenderer::Describe(TypeInfo& type) {
    type.Field("mesh", &SkinnedMeshRenderer::mesh).Field("clips", &SkinnedMeshRenderer::clips);
}

const MeshClip* SkinnedMeshRenderer::GetClip(const std::string& clip) const {
    const auto found = std::ranges::find(clips, clip, [](const auto& one) { return one->clip; });
    return found == clips.end() ? nullptr : found->get();
}

std::vector<Vec3> SkinnedMeshRenderer::GetPose(const std::string& clip, float part) const {
    const MeshClip* moves = GetClip(clip);
    if (!moves || moves->poses.empty()) return mesh ? mesh->vertices : std::vector<Vec3>();
    const auto last = moves->poses.size() - 1;
    // Of five poses, 0.6 gives place 2.4: pose 2, moved four tenths of the way to pose 3.
    const float place = Clamp01(part) * static_cast<float>(last);
    const auto index = std::min(static_cast<std::size_t>(place), last);
    // A copy, so that the blend leaves the clip's pose as it is.
    std::vector<Vec3> pose = moves->poses[index];
    const std::vector<Vec3>& next = moves->poses[std::min(index + 1, last)];
    // If the next pose has fewer points, the rest stay unblended.
    for (std::size_t i = 0; i < std::min(pose.size(), next.size()); ++i)
        pose[i] = Vec3::Lerp(pose[i], next[i], place - static_cast<float>(index));
    return pose;
}

} // namespace Orvan
