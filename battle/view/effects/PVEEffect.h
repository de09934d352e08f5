#pragma once

#include "battle/pve/entities/AttributeEntity.h"
#include "core/SBehaviour.h"
#include "io/assets/Resource.h"

namespace Orvan {

// An effect that hangs on a fighter for some seconds, and may take the place of the part of it that turns.
class PVEEffect : public SBehaviour {
    ORVAN_TYPE(PVEEffect, SBehaviour)

public:
    int EffectId = 0; // row of the effect table
    Ref<AttributeEntity> en;
    float FinishTime = 2; // seconds
    bool IsHide = false;
    std::string ViewAssetPath;

    static PVEEffect* AddEffectId(int effectId, AttributeEntity& en, float time, bool IsHideSelf);

protected:
    void DestroyMono() override;
    void OnObjectEnabled() override { StartRoutine(Wait()); }

private:
    Routine Wait(); // until the fighter's view is there
    void Attach(Transform& place);
    void OnLoaded(Resource* resource);
    void HideTurnPoint();
    void Finish();

    Ref<SceneObject> mView;
    Ref<SceneObject> mHidden; // the part that turns, or empty
    Kept<Resource> mRes;
    int mTimer = -1;
};

} // namespace Orvan
