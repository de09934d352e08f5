/*
 * Applies a scene's ambient light and hides its decoration on weak devices. `VexelRenderSettings`
 * writes its fields to the global `AmbientLight` on enabling, or later through `Set`.
 * `BattleQualityAdapter` follows the quality level when it is created and each time `QualityMgr`
 * sets the level.
 */
#include "battle/view/quality/SceneLook.h"

#include "battle/view/quality/QualityMgr.h"

namespace Orvan {

ORVAN_DEFINE(VexelRenderSettings)
ORVAN_DEFINE(BattleQualityAdapter)

void VexelRenderSettings::Describe(TypeInfo& type) {
    type.Field("Model", &VexelRenderSettings::Model)
        .Field("ambientSkyColor", &VexelRenderSettings::ambientSkyColor)
        .Field("ambientEquatorColor", &VexelRenderSettings::ambientEquatorColor)
        .Field("ambientGroundColor", &VexelRenderSettings::ambientGroundColor)
        .Method("SetData", &VexelRenderSettings::SetData);
}

void VexelRenderSettings::Set() {
    // Finds the method by this string, so it must match the name registered in `Describe`.
    CallLater("SetData", 0.1f);
}

void VexelRenderSettings::SetData() {
    AmbientLight::mode = static_cast<AmbientMode>(Model);
    AmbientLight::sky = ambientSkyColor;
    AmbientLight::equator = ambientEquatorColor;
    AmbientLight::ground = ambientGroundColor;
}

void BattleQualityAdapter::Describe(TypeInfo& type) {
    type.Field("LowQulityHideArray", &BattleQualityAdapter::LowQulityHideArray);
}

void BattleQualityAdapter::OnObjectCreated() {
    mInstance = this;
    RefreshState();
}

void BattleQualityAdapter::RefreshState() const {
    // Levels `low` and `middle` hide the objects; from `high` on they are shown.
    SetObjStates(!QualityMgr::IsLowLevelDevice());
}

void BattleQualityAdapter::SetObjStates(bool show) const {
    for (const Ref<SceneObject>& object : LowQulityHideArray)
        if (object) object->SetActive(show);
}

} // namespace Orvan
