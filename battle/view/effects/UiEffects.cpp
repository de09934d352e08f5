/*
 * Fits effects to the camera and the UI, and finds marked objects by path. The clipping behaviour
 * looks for its mask when it is enabled; afterwards each frame compares the parent and the place
 * with the remembered ones, and so decides whether to search again, only clip again, or do
 * nothing.
 */
#include "battle/view/effects/UiEffects.h"

#include "battle/view/MainCamera.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/Renderer.h"
#include "ui/ViewTool.h"

namespace Orvan {

ORVAN_DEFINE(TowardsCamera)
ORVAN_DEFINE(EffectMask)
ORVAN_DEFINE(ForSearch)

void TowardsCamera::OnFrame() {
    if (const Ref<Camera>& camera = MainCamera::Instance().Camera)
        GetTransform().LookAt(camera->GetTransform().Position());
}

void EffectMask::OnObjectEnabled() {
    UIBehaviourForUpdate::OnObjectEnabled();
    FindMask();
}

void EffectMask::FindMask() {
    mParent = GetTransform().Parent();
    const SceneObject& object = GetSceneObject();
    // A `Mask` is taken before a `RectMask`, even when the latter is nearer.
    const Component* mask = object.GetComponentInParents<Mask>();
    if (!mask) mask = object.GetComponentInParents<RectMask>();
    _target = mask ? &mask->GetSceneObject() : nullptr;
    Clip();
}

void EffectMask::Clip() const {
    if (_target) ViewTool::ChangeRendererStencil(*_target, GetSceneObject());
}

void EffectMask::OnFrame() {
    const Vec3 place = GetTransform().Position();
    // Another parent can mean another mask or none. The old bounds are lifted first, because
    // `Clip` does nothing without a target and would leave them in force.
    if (mParent != GetTransform().Parent()) {
        ReCoverRender();
        FindMask();
    } else if (place != _lastPos) {
        Clip();
    }
    _lastPos = place;
}

void EffectMask::OnObjectDisabled() {
    UIBehaviourForUpdate::OnObjectDisabled();
    _target = nullptr;
    // Forgetting the place lets the first frame after the next enabling clip again, unless the
    // object stands exactly at the cleared value.
    _lastPos = {};
    ReCoverRender();
}

void EffectMask::ReCoverRender() const {
    // The bounds are not removed but opened to -10000 and 10000 on both axes.
    constexpr float kFar = 10000;
    const auto free = [](Material* material) {
        if (!material) return;
        for (const char* edge : {"_MinX", "_MinY"})
            material->Set(edge, -kFar);
        for (const char* edge : {"_MaxX", "_MaxY"})
            material->Set(edge, kFar);
    };
    for (Renderer* renderer : GetSceneObject().GetComponentsInChildren<Renderer>(true))
        free(renderer->GetMaterial());
    for (const Graphic* graphic : GetSceneObject().GetComponentsInChildren<Graphic>(true))
        free(graphic->OwnMaterial().get());
}

SceneObject* ForSearch::Find(const SceneObject& root, std::string_view fullPath) {
    // Builds a full path for each mark until one matches, so the cost grows with the number of
    // marks below the root.
    for (const ForSearch* mark : root.GetComponentsInChildren<ForSearch>(true)) {
        SceneObject& object = mark->GetSceneObject();
        if (UtilGameObject::GetFullPath(&object) == fullPath) return &object;
    }
    return nullptr;
}

} // namespace Orvan
