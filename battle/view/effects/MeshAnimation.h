#pragma once

#include "core/SBehaviour.h"
#include "core/Singleton.h"
#include "engine/scene/MeshRenderer.h"

namespace Orvan {

// Models whose animations have been turned into the places of all points in each frame, to be played without
// skinning.
class SampAnimSystem : public QSingleton<SampAnimSystem> {
    ORVAN_TYPE(SampAnimSystem, Object)

public:
    struct MeshAnimInfo {
        std::string m_strAnimation;
        WrapMode m_eWrapMode = WrapMode::Default;
        std::vector<std::vector<Vec3>> m_kMeshList; // the points of each frame
    };

    struct PrefabAnimInfo {
        std::string m_strPrefab;
        float m_fFrequency = 1; // seconds between two frames
        std::vector<int> m_kTriangles;
        std::vector<Vec2> m_kUV;
        SlotMap<std::string, std::shared_ptr<const MeshAnimInfo>> m_kVertices; // by animation
    };

    using Baked = std::shared_ptr<const PrefabAnimInfo>;

    // Bakes animations of a built-in template; what it has already stays. A failure is logged.
    void Add(const std::string& strPrefab, float fFrequency, const std::vector<std::string>& kAnimName);
    void Remove(const std::string& strPrefab);
    Baked GetPrefabAnimInfo(const std::string& strPrefab) const; // null, and logged, when it isn't baked

private:
    SlotMap<std::string, std::shared_ptr<PrefabAnimInfo>> m_kMeshPool;
};

// Plays them on the mesh of its object.
class MeshAnimation : public SBehaviourForUpdate {
    ORVAN_TYPE(MeshAnimation, SBehaviourForUpdate)

public:
    static void GenerateAnimationCache(); // bakes all types
    static void ReleaseAnimationCache();

    void SetPrefab(int eMilitype);
    // A second attack or idle animation that is missing is the first one. Logs when there is none.
    void PlayAnimation(const std::string& strAnimation);
    void SetSpeedScale(float fSpeedScale) { m_fSpeedScale = fSpeedScale; }
    void Stop() { m_bPlay = false; }
    void Resume() { m_bPlay = true; }

protected:
    void InitMono() override;
    void DestroyMono() override;
    void OnFrame() override;

private:
    void ShowFrame(int frame);

    Ref<MeshHolder> m_kMeshFilter;
    int m_eMilitype = 0;
    SampAnimSystem::Baked m_kPrefabAnimInfo;
    std::shared_ptr<const SampAnimSystem::MeshAnimInfo> m_kMeshAnimInfo; // it plays
    bool m_bPlay = true;
    float m_fSpeedScale = 1;
    float m_fTime = 0; // seconds
    int m_nIndex = 0;  // of the frame shown
};

class UtilMesh {
public:
    static void AddCube(SceneObject& object, Color color = Color::Red); // of edge 1, around its place
};

} // namespace Orvan
