/*
 * Samples skinned animations into lists of points and plays them by swapping the vertices of a
 * plain mesh. SampAnimSystem keeps the baked data by template, and each MeshAnimation holds a
 * shared pointer to what it plays. GenerateAnimationCache has to come before playing;
 * PlayAnimation then picks a clip, sets the surface and enables the updates in which OnFrame turns
 * time into a frame. UtilMesh stands apart and builds a coloured cube.
 */
#include "battle/view/effects/MeshAnimation.h"

#include <array>

#include "core/log/Logger.h"
#include "engine/EngineTime.h"
#include "engine/assets/BuiltinResources.h"
#include "engine/scene/Animation.h"

namespace Orvan {

ORVAN_DEFINE(SampAnimSystem)
ORVAN_DEFINE(MeshAnimation)

namespace {

struct Type {
    std::string prefab;
    std::vector<std::string> animations;
};

// The place in this table is the number that SetPrefab takes. Entries without a template keep
// their number, and GenerateAnimationCache passes over them.
const std::array<Type, 7>& Types() {
    static const std::array<Type, 7> types{
        {{"Battle/Role/10003", {"stand", "run", "hurt", "die", "diefly"}}, {}, {}, {}, {}, {}, {}}};
    return types;
}

using Parts = std::vector<SkinnedMeshRenderer*>;

// All points of the model after a part of the animation.
std::vector<Vec3> PoseOf(const Parts& parts, const std::string& animation, float part) {
    // The points of all parts go into one list in the order of the parts, which TakeSurface relies
    // on. World places bring the parts into one common space.
    std::vector<Vec3> points;
    for (const SkinnedMeshRenderer* one : parts)
        for (const Vec3& point : one->GetPose(animation, part))
            points.push_back(one->GetTransform().ToWorld(point));
    return points;
}

void TakeSurface(const Parts& parts, SampAnimSystem::PrefabAnimInfo& info) {
    info.m_kTriangles.clear();
    info.m_kUV.clear();
    // Corners count from 0 within each part, so they are moved on by the points before them: after
    // a part with 100 points, corner 0 of the next becomes 100.
    int first = 0;
    for (const SkinnedMeshRenderer* one : parts) {
        if (!one->mesh) continue;
        for (const int corner : one->mesh->triangles)
            info.m_kTriangles.push_back(first + corner);
        const std::vector<Vec2>& uv = one->mesh->uv;
        info.m_kUV.insert(info.m_kUV.end(), uv.begin(), uv.end());
        first += static_cast<int>(one->mesh->vertices.size());
        // Keeps one entry for each point even if a part has fewer coordinates than points;
        // otherwise those of the next part would shift.
        info.m_kUV.resize(static_cast<std::size_t>(first));
    }
}

std::shared_ptr<const SampAnimSystem::MeshAnimInfo> Bake(const Parts& parts, const Animation& animation,
                                                         const std::string& clip, float interval) {
    SampAnimSystem::MeshAnimInfo info{clip, WrapMode::Default, {}};
    // If several parts know the clip, the last of them decides the wrap mode.
    for (const SkinnedMeshRenderer* one : parts)
        if (const MeshClip* moves = one->GetClip(clip)) info.m_eWrapMode = moves->wrapMode;
    const float length = animation.Length(clip);
    // The interval must be above 0 or this never ends; Add sees to that. A clip of 2.5 seconds at
    // interval 1 gives three frames, at 0, 0.4 and 0.8 of its length. A clip of length 0 gives a
    // single frame.
    for (float time = 0; time <= length; time += interval)
        info.m_kMeshList.push_back(PoseOf(parts, clip, length > 0 ? time / length : 0));
    return std::make_shared<SampAnimSystem::MeshAnimInfo>(std::move(info));
}

} // namespace

void SampAnimSystem::Add(const std::string& strPrefab, float fFrequency,
                         const std::vector<std::string>& kAnimName) {
    // Written this way round, the test also refuses a value that is not a number.
    if (!(fFrequency > 0))
        return Logger::LogError("Prefab: [" + strPrefab + "] needs time between its frames");
    const auto* prefab = As<SceneObject>(BuiltinResources::Load(strPrefab));
    if (!prefab) return Logger::LogError("Load prefab: [" + strPrefab + "] failed");
    const auto* animation = prefab->GetComponentInChildren<Animation>(true);
    if (!animation) return Logger::LogError("Prefab: [" + strPrefab + "] no component: [Animation]");
    const Parts parts = prefab->GetComponentsInChildren<SkinnedMeshRenderer>(true);
    if (parts.empty())
        return Logger::LogError("Prefab: [" + strPrefab + "] no component: [SkinnedMeshRenderer]");

    std::shared_ptr<PrefabAnimInfo>& info = m_kMeshPool[strPrefab];
    // The first call for a template fixes the time between frames. Later calls bake further clips
    // with that same time, whatever they pass, because OnFrame reads one value for all clips.
    if (!info) info = std::make_shared<PrefabAnimInfo>(PrefabAnimInfo{strPrefab, fFrequency, {}, {}, {}});
    TakeSurface(parts, *info);
    for (const std::string& clip : animation->clips) {
        // Skips clips nobody asked for and those baked before.
        if (std::ranges::find(kAnimName, clip) == kAnimName.end() || info->m_kVertices.Contains(clip))
            continue;
        info->m_kVertices.Set(clip, Bake(parts, *animation, clip, info->m_fFrequency));
    }
}

void SampAnimSystem::Remove(const std::string& strPrefab) {
    if (!m_kMeshPool.Contains(strPrefab)) return Logger::LogWarning("prefab: [" + strPrefab + "] not loaded");
    // Those still playing keep their data through their own shared pointers.
    m_kMeshPool.Remove(strPrefab);
}

SampAnimSystem::Baked SampAnimSystem::GetPrefabAnimInfo(const std::string& strPrefab) const {
    if (const auto* info = m_kMeshPool.Find(strPrefab)) return *info;
    Logger::LogError("prefab: [" + strPrefab + "] not loaded");
    return nullptr;
}

void MeshAnimation::GenerateAnimationCache() {
    for (const Type& type : Types())
        if (!type.prefab.empty()) SampAnimSystem::Instance().Add(type.prefab, 1, type.animations);
}

void MeshAnimation::ReleaseAnimationCache() {
    for (const Type& type : Types())
        SampAnimSystem::Instance().Remove(type.prefab);
}

void MeshAnimation::InitMono() {
    m_kMeshFilter = GetComponent<MeshHolder>();
    if (!m_kMeshFilter) m_kMeshFilter = AddComponent<MeshHolder>();
    // Each object needs a mesh of its own, since ShowFrame overwrites its vertices; DestroyMono
    // destroys it again.
    m_kMeshFilter->mesh = New<Mesh>();
    // There is nothing to play yet; PlayAnimation enables the updates.
    SetEnabled(false);
    SetPrefab(0);
}

void MeshAnimation::DestroyMono() {
    if (m_kMeshFilter) EngineObject::Destroy(m_kMeshFilter->mesh.get());
}

void MeshAnimation::SetPrefab(int eMilitype) {
    m_eMilitype = eMilitype;
    // The old clip belongs to the former template. Without one, OnFrame does nothing until the
    // next PlayAnimation.
    m_kMeshAnimInfo = nullptr;
    m_kPrefabAnimInfo =
        SampAnimSystem::Instance().GetPrefabAnimInfo(At(Types(), static_cast<std::size_t>(eMilitype)).prefab);
    if (!m_kPrefabAnimInfo) Logger::LogError("m_kPrefabAnimInfo init error");
}

void MeshAnimation::PlayAnimation(const std::string& strAnimation) {
    // Tries again in case the template was baked only after InitMono or SetPrefab.
    if (!m_kPrefabAnimInfo) SetPrefab(m_eMilitype);
    if (!m_kPrefabAnimInfo) return;
    const auto& animations = m_kPrefabAnimInfo->m_kVertices;
    const auto* found = animations.Find(strAnimation);
    if (!found && strAnimation == "attack2") found = animations.Find("attack1");
    if (!found && strAnimation == "idle2") found = animations.Find("idle1");
    // Returns before anything is changed, so the animation that was playing goes on.
    if (!found) {
        return Logger::LogError("prefab: [" + m_kPrefabAnimInfo->m_strPrefab + "] doesn't have animation: [" +
                                strAnimation + "]");
    }
    m_kMeshAnimInfo = *found;
    m_kMeshFilter->mesh->uv = m_kPrefabAnimInfo->m_kUV;
    m_kMeshFilter->mesh->triangles = m_kPrefabAnimInfo->m_kTriangles;
    ShowFrame(0);
    m_fTime = 0;
    SetEnabled(true);
}

void MeshAnimation::ShowFrame(int frame) {
    m_kMeshFilter->mesh->vertices = m_kMeshAnimInfo->m_kMeshList[static_cast<std::size_t>(frame)];
}

void MeshAnimation::OnFrame() {
    if (!m_bPlay || !m_kMeshAnimInfo) return;
    const auto count = static_cast<float>(m_kMeshAnimInfo->m_kMeshList.size());
    const float place = m_fTime / m_kPrefabAnimInfo->m_fFrequency;
    const bool isOnce = m_kMeshAnimInfo->m_eWrapMode == WrapMode::Once; // stays on its last frame
    // With three frames, a place of 5 stays on frame 2 when played once and is frame 2 of the
    // second round otherwise; a place of 3 is frame 0 again.
    const int frame = static_cast<int>(isOnce ? std::min(place, count - 1) : std::fmod(place, count));
    if (frame != m_nIndex) {
        // A repeating clip starts over once it is past the start of its last frame: with three
        // frames one second apart, at 2.1 seconds frame 2 is shown and the time returns to 0.
        if (!isOnce && place > count - 1) m_fTime = 0;
        m_nIndex = frame;
        ShowFrame(frame);
    }
    m_fTime += EngineTime::DeltaTime() * m_fSpeedScale;
}

void UtilMesh::AddCube(SceneObject& object, Color color) {
    constexpr std::array<std::array<int, 4>, 6> kSides{
        // corners; each bit is a direction
        {{0, 2, 3, 1}, {4, 5, 7, 6}, {0, 1, 5, 4}, {2, 6, 7, 3}, {0, 4, 6, 2}, {1, 3, 7, 5}}};
    Mesh* cube = New<Mesh>();
    for (const auto& side : kSides) {
        for (const std::size_t i : {0, 1, 2, 2, 3, 0}) {
            // Bit 1 stands for x, 2 for y and 4 for z, so corner 5 lies at (0.5, -0.5, 0.5).
            const auto edge = [corner = side[i]](int bit) { return corner & bit ? 0.5f : -0.5f; };
            // Sides share no points: each takes six for its two triangles, 36 in all, so the
            // corners simply count up.
            cube->triangles.push_back(static_cast<int>(cube->vertices.size()));
            cube->vertices.push_back({edge(1), edge(2), edge(4)});
        }
    }
    object.AddComponent<MeshHolder>()->mesh = cube;
    Material* material = Material::Create(Shader::Find("Custom/Color"));
    material->Set("_Color", color);
    object.AddComponent<MeshRenderer>()->sharedMaterials = {material};
}

} // namespace Orvan
