/*
 * Lays a dark see-through quad behind the battle for a number of frames. `Instance` builds the one
 * object when it is missing, and `Show` colours it, switches it on and raises the shared count
 * `mHideFrame`. `OnFrame` counts down and calls `Hide`, which others may also call earlier.
 */
#include "battle/view/quality/BlackBlockController.h"

#include "battle/hud/cast/PVESkillDescView.h"
#include "battle/view/quality/ShaderMgr.h"
#include "core/util/ConstLayer.h"
#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(BlackBlockController)

BlackBlockController& BlackBlockController::Instance() {
    if (!block) {
        block = SceneObject::Create("BlackBlock");
        block->layer = ConstLayer::FxLayer;
        Transform& place = block->GetTransform();
        place.SetPosition({0, -5, 0});
        place.SetLocalScale({200, 200, 200});
        place.SetEuler({90, 0, 0});
        block->AddComponent<BlackBlockController>();
        mHideFrame = -1; // an earlier one may have gone with its scene while it was shown
    }
    return *block->GetComponent<BlackBlockController>();
}

void BlackBlockController::InitMono() {
    Mesh* quad = New<Mesh>();
    quad->vertices = {{-0.5f, -0.5f, 0}, {-0.5f, 0.5f, 0}, {0.5f, 0.5f, 0}, {0.5f, -0.5f, 0}};
    quad->triangles = {0, 1, 2, 2, 3, 0};
    AddComponent<MeshHolder>()->mesh = quad;
    mMat = Material::Create(ShaderMgr::Load("Unlit/Cumstom-SimpleAlpha"));
    mMat->renderQueue = 0; // behind all others
    mRenderer = AddComponent<MeshRenderer>();
    mRenderer->sharedMaterials = {mMat};
}

// Without `showFx` only the renderer is off. The object is activated all the same, because
// `OnFrame` has to count down to the `Hide` that also closes the skill description.
void BlackBlockController::Show(const Vec3& pos, int maskFrames, bool showFx, bool PVPMode) {
    constexpr float kAlpha = 0.55f, kPVPAlpha = 235 / 255.0f;
    const BlackBlockController& overlay = Instance();
    overlay.mMat->Set("_Color", Color{0, 0, 0, PVPMode ? kPVPAlpha : kAlpha});
    overlay.mRenderer->SetEnabled(showFx);
    StartTime = static_cast<float>(EngineTime::RealTime());
    block->SetActive(true);
    if (showFx) {
        block->GetTransform().SetEuler({PVPMode ? 87.0f : 90.0f, 0, 0});
        block->GetTransform().SetPosition(pos);
    }
    // With 10 frames left, a call for 4 keeps 10, and a call for 30 makes it 30.
    mHideFrame = std::max(mHideFrame, maskFrames);
}

void BlackBlockController::Hide() {
    if (!block) return;
    block->SetActive(false);
    mHideFrame = 0;
    PVESkillDescView::Instance().Hide();
}

void BlackBlockController::OnFrame() {
    // A count of 3 falls to -1 over four frames, and the fifth hides. `Hide` leaves 0, which the
    // decrement below turns into -1 again.
    if (mHideFrame < 0) Hide();
    --mHideFrame;
}

} // namespace Orvan
