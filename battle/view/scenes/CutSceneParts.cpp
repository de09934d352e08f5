/*
 * Gives the animations and objects of cut-scene templates their effect on the running scene. A
 * step that an animation calls by name on a CutSceneTool passes through Forward to the controller
 * in CommonCutSceneController::Instance; the tool keeps no state of its own. The effect and text
 * components don't ask for that controller: they act by themselves each time they are enabled.
 */
#include "battle/view/scenes/CutSceneParts.h"

#include "battle/view/scenes/CommonCutSceneController.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE(CutSceneTool)
ORVAN_DEFINE(CutSceneConfig)
ORVAN_DEFINE(CutSceneCreateFx)
ORVAN_DEFINE(CutSceneLineTip)

namespace {

using Scene = CommonCutSceneController;

} // namespace

// The step is a template argument, so each use yields a plain method without parameters that
// Describe can register. Instance is read once, so the test and the call see the same controller.
template <void (Scene::*step)()> void CutSceneTool::Forward() {
    if (const Ref<Scene> scene = Scene::Instance) (scene.get()->*step)();
}

void CutSceneTool::Describe(TypeInfo& type) {
    using T = CutSceneTool;
    // Templates find the steps by these strings, and not all match the method behind them:
    // BiaoShangTai runs BiaoYan, and YinCangShuiJing runs HideEndPoint.
    type.Method("GuaYingXiong", &T::Forward<&Scene::GuaYingXiong>)
        .Method("ZouLu", &T::Forward<&Scene::ZouLu>)
        .Method("BiaoYan", &T::Forward<&Scene::BiaoYan>)
        .Method("BiaoShangTai", &T::Forward<&Scene::BiaoYan>)
        .Method("JieSu", &T::Forward<&Scene::JieSu>)
        .Method("DaiJi", &T::Forward<&Scene::DaiJi>)
        .Method("DuiHua", &T::Forward<&Scene::DuiHua>)
        .Method("DuiHuaHeZanTing", &T::Forward<&Scene::DuiHuaHeZanTing>)
        .Method("ZanTing", &T::Forward<&Scene::ZanTing>)
        .Method("YinCangQiTaYingXiong", &T::Forward<&Scene::YinCangQiTaYingXiong>)
        .Method("YinCangShuiJing", &T::Forward<&Scene::HideEndPoint>)
        .Method("XianShiShuiJing", &T::Forward<&Scene::ShowEndPoint>);
}

bool CutSceneTool::IsInited() {
    return static_cast<bool>(Scene::Instance);
}

void CutSceneConfig::Describe(TypeInfo& type) {
    type.Field("WalkTime", &CutSceneConfig::WalkTime)
        .Field("ToIdleTime", &CutSceneConfig::ToIdleTime)
        .Field("WalkEulerAngle", &CutSceneConfig::WalkEulerAngle)
        .Field("IdleEulerAngle", &CutSceneConfig::IdleEulerAngle)
        .Field("Cam2InitAnim", &CutSceneConfig::Cam2InitAnim)
        .Field("Cam2AnimSecond", &CutSceneConfig::Cam2AnimSecond);
}

void CutSceneCreateFx::Describe(TypeInfo& type) {
    type.Field("FxTemplate", &CutSceneCreateFx::FxTemplate).Field("Parent", &CutSceneCreateFx::Parent);
}

void CutSceneCreateFx::OnObjectCreated() {
    if (!Parent) Parent = &GetTransform();
}

void CutSceneCreateFx::OnObjectEnabled() {
    if (!FxTemplate || !Parent) return;
    SceneObject* effect = UtilGameObject::Clone(FxTemplate.get(), {}, Parent.get());
    // Sets position and rotation outright, so an offset in the effect's own root doesn't count.
    effect->GetTransform().SetPosition(Parent->Position());
    effect->GetTransform().SetRotation(Parent->Rotation());
}

void CutSceneLineTip::Describe(TypeInfo& type) {
    type.Field("Tip", &CutSceneLineTip::Tip).Field("ShowTime", &CutSceneLineTip::ShowTime);
}

void CutSceneLineTip::OnObjectEnabled() {
    Facade::DispatchLuaCtrl(ConstCtrl::ShowLineTip, Tip, ShowTime);
}

} // namespace Orvan
