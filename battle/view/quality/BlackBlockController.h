#pragma once

#include "core/SBehaviour.h"
#include "engine/assets/Material.h"

namespace Orvan {

class MeshRenderer;

// Darkens the battlefield while the player aims a skill or a skill shows itself. What stands on the effect
// layer stays bright.
class BlackBlockController : public SBehaviourForUpdate {
    ORVAN_TYPE(BlackBlockController, SBehaviourForUpdate)

public:
    static inline Ref<SceneObject> block; // made on first use
    static inline float StartTime = 0;    // real time of the last `Show`

    static BlackBlockController& Instance();
    static int HideFrames() { return mHideFrame; } // left before it hides itself
    // Never shortens another one that still lasts. Without `showFx` nothing is seen of it.
    static void Show(const Vec3& pos, int maskFrames, bool showFx, bool PVPMode);
    static void Hide(); // nothing before the first use

protected:
    void InitMono() override;
    void OnFrame() override;

private:
    static inline int mHideFrame = -1;

    Ref<MeshRenderer> mRenderer;
    Ref<Material> mMat;
};

} // namespace Orvan
