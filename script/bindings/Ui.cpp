/*
 * Gives scripts the UI camera, a table of view helpers and the manager of the player's guide. The
 * camera and the guide manager are bound as classes with a QSingleton base, while the helpers are
 * free calls grouped in a submodule and need no object. Small lambdas stand in where an argument
 * may be left out or may already have ended.
 */
#include "engine/scene/Animator.h"
#include "engine/ui/LayoutGroup.h"
#include "script/bindings/util/Arguments.h"
#include "ui/UICamera.h"
#include "ui/ViewTool.h"
#include "ui/controls/DragItem.h"
#include "ui/controls/MaskEx.h"
#include "ui/guide/GuideMgr.h"

namespace Orvan::Script {
namespace {

const Binding kUi("Orvan", [](const Module& orvan) {
    orvan.Class<LuaComponent>();
    orvan.Class<CheckInsideItem>();

    using U = UICamera;
    orvan.BaseOf<U>("QSingleton");
    // The camera argument is optional for scripts.
    orvan.Class<U>()
        .bind<[](U& ui, const Vec3& scene, const std::optional<const Camera*>& camera) {
            // A camera left out becomes a null pointer, so FromScenePoint has to be ready for
            // null.
            return ui.FromScenePoint(scene, camera.value_or(nullptr));
        }>("FromScenePoint")
        .members<&U::FromScreenPoint, &U::WorldToScreenPoint>();

    using V = ViewTool;
    // These calls live in a table of their own, so a script writes Orvan.ViewTool.SetAlpha and
    // passes the object to work on. SetColor is overloaded, and the form with an Image and four
    // floats is the one chosen. KillTween takes a Maybe, so nil or a tween that has already ended
    // arrives as null instead of failing while the argument is read.
    orvan.Sub("ViewTool")
        .property<&V::IsTouchUI>("IsTouchUI")
        .members<&V::SetGray, &V::SetGrayImage, &V::UpdateMaterial, &V::GetSoftClip, &V::SetSoftClip,
                 &V::AddGrayText, &V::SetGeneralGray, &V::SetGeneralColor, &V::ChangeRendererStencil>()
        .members<&V::NewUIObject, &V::SetInteractable, &V::SetImg, &V::SetImageFillAmount, &V::SetText,
                 &V::SetCompActive, &V::SetCompEnable, &V::SetAlpha, &V::GetComp, &V::GetChildComp,
                 &V::GetCanvasGroup, &V::GetCanvasGroupByGO, &V::SetCanvasGroupAlpha,
                 &V::GetParentCanvasEnabledByGO, &V::SetRawImageCameral, &V::BindClick>()
        .bind<With<Image&, float, float, float, float>(&V::SetColor)>("SetColor")
        .members<&V::SetRectSize, &V::SetRectAnchor, &V::SetRectOffsetMin, &V::SetRectOffsetMax,
                 &V::SetRectPosition, &V::SetRectPositionByTransform, &V::SetRectAnchorPosition,
                 &V::SetRectPivot, &V::SetRectPivotByRect, &V::SetAsFirstSibling, &V::SetAsLastSibling,
                 &V::SetAsFirstSiblingWithRect, &V::SetAsLastSiblingWithRect, &V::GetLocalPosWith>()
        .members<&V::ForceRebuild, &V::SetLayoutPreferredWidth, &V::SetLayoutPreferredHeight,
                 &V::GetLayoutPreferredWidth, &V::GetLayoutPreferredHeight, &V::SetFitter, &V::SetGridSpacing,
                 &V::SetGridConstraintCount>()
        .members<&V::TeewAlpha, &V::RestartTween, &V::PlayAni, &V::GetAniTime, &V::PlayAnimator,
                 &V::PlayAnimatorPause>()
        .bind<[](Maybe<Tween> tween) { V::KillTween(tween.object); }>("KillTween");
});

const Binding kGuide("Orvan", [](const Module& orvan) {
    using G = GuideMgr;
    // Instance, Dispose and OnSingletonInit are put on the base, apart from the guide's own
    // members below. The base is named in the outer module, the class itself in the Guide
    // submodule.
    orvan.BaseOf<G>("QSingleton").getters<&G::Instance>().members<&G::Dispose, &G::OnSingletonInit>();
    // Many members with a leading underscore are bound as well, so scripts take part in the
    // guide's inner steps. Changing the name or the arguments of one of them changes what scripts
    // can call, even if no C++ code outside the class uses it.
    orvan.Sub("Guide")
        .Class<G>()
        .construct<void()>()
        .members<&G::_currentSceneRaycastTransform, &G::_currentRaycastTransform, &G::IsChecking,
                 &G::_rectRoot, &G::_rectTouch, &G::IsNeedActiveCam>()
        .getters<&G::PosRectTouch, &G::SizeRectTouch, &G::IsRunning>()
        .members<&G::Init, &G::_newTemplateGO, &G::_doUINormal, &G::_doSceneNormal, &G::_doSearching,
                 &G::_doUITarget, &G::_doSceneTarget, &G::_setTouchSize, &G::_setTouchSizeFull, &G::_doStop,
                 &G::SetActiveRoot, &G::SetRectAnchor, &G::TestTouch, &G::_doUITouch, &G::_doSceneTouch,
                 &G::_clearCurrentUIDepth, &G::_clearSceneTarget>()
        .members<&G::GetCurrentOrder, &G::ResetCurrentOrder, &G::ResetOrder, &G::ResetRootOrder,
                 &G::SetBgRaycast, &G::SetBgAlpha, &G::UpdateAntiMask>()
        .members<&G::SetAppointedGuidePos, &G::ClearAppointedGuidePos, &G::SetAppointedGuideAttrID,
                 &G::SetAppointedTransform, &G::IsEmbattleGuideValid, &G::TryDoFingerAnim,
                 &G::ClearFingerTween, &G::SyncArrow, &G::SetGuideState>();
});

} // namespace
} // namespace Orvan::Script
