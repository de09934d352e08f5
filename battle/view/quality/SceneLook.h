#pragma once

#include "core/MonoSingleton.h"
#include "engine/device/Graphics.h"

namespace Orvan {

// The ambient light of the scene it stands in.
class VexelRenderSettings : public SingletonBehaviour<VexelRenderSettings> {
    ORVAN_TYPE(VexelRenderSettings, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    int Model = 0; // an `AmbientMode`
    Color ambientSkyColor, ambientEquatorColor, ambientGroundColor;

    void Set(); // a little later, when the scene is there
    void SetData();

protected:
    void OnObjectEnabled() override { SetData(); }
};

// Hides decoration of a battle's scene on weak devices.
class BattleQualityAdapter : public Behaviour {
    ORVAN_TYPE(BattleQualityAdapter, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<Ref<SceneObject>> LowQulityHideArray;

    static BattleQualityAdapter* instance() { return mInstance.get(); } // made last, or null
    void RefreshState() const;
    void SetObjStates(bool show) const;

private:
    void OnObjectCreated() override;

    static inline Ref<BattleQualityAdapter> mInstance;
};

} // namespace Orvan
