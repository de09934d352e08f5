/*
 * Loads and places models for entities, at most one per entity ID, and takes them away again.
 * ShowModelAtPos first hides a model already shown for the same ID, without an effect.
 */
#include "battle/view/pvp/PVPPreshowMgr.h"

#include "battle/pvp/PVPEffects.h"
#include "battle/view/pvp/PVPRenderBase.h"

namespace Orvan {

void PVPPreshowMgr::ShowModelAtPos(const PVPEntity& entity, const Vec3& pos, const Vec3& scale,
                                   const Vec3& eular) {
    HideModel(entity, 0);
    const auto loader = std::make_shared<ComModelResLoader>(eModelShaderType::None);
    AddAssets(*loader, entity, pos);
    loader->Callback = [=](SceneObject& model) {
        Transform& place = model.GetTransform();
        place.SetLocalPosition(pos);
        place.SetLocalEuler(eular);
        place.SetLocalScale(scale);
    };
    _dict.Set(entity.ID(), {loader, pos});
    loader->StartLoad();
}

void PVPPreshowMgr::HideModel(const PVPEntity& entity, int effectID) {
    const PreshowInfo* found = _dict.Find(entity.ID());
    if (!found) return;
    // A copy, because removing the entry would leave the pointer dangling while position and
    // loader are still needed.
    const PreshowInfo shown = *found;
    _dict.Remove(entity.ID());
    if (effectID != 0) PVPEffects::CreateEffectAtPos(effectID, shown.Pos, 0);
    shown.Loader->Clear();
}

void PVPPreshowMgr::Clear() {
    // The map is already empty when the loaders are cleared.
    for (const auto& [id, shown] : std::exchange(_dict, {}))
        shown.Loader->Clear();
}

} // namespace Orvan
