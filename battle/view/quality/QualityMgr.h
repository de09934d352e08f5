#pragma once

#include <string>

#include "core/Singleton.h"
#include "engine/SceneObject.h"

namespace Orvan {

// How much the device is asked to draw: the quality level, and all that follows from it.
class QualityMgr : public QSingleton<QualityMgr> {
    ORVAN_TYPE(QualityMgr, Object)

public:
    static constexpr int low = 0, middle = 1, high = 2, superHigh = 3;

    static inline bool IsTestPool = false; // nothing is kept in pools; set by the starter

    void SetQualityLevel(int quality);
    static int GetQualityLevel();
    static bool IsLowLevelDevice() { return GetQualityLevel() < high; }
    static bool IsNoShadowForEntity() { return GetQualityLevel() <= low; }
    static int GetGraphicsMemorySize(); // megabytes
    static std::string GetGraphicsDevice();

    static void SetDefaultCapacity(int size); // of all pools

private:
    static void SetSetting(int quality);
};

// Shows the objects that the quality level has, out of those that a template lists for each.
class QualityItem : public Behaviour {
    ORVAN_TYPE(QualityItem, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<Ref<SceneObject>> Low, Middle, High, SuperHigh;

private:
    void OnObjectEnabled() override;
};

} // namespace Orvan
