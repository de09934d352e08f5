#include "battle/view/scenes/CutSceneParts.h"

#include "battle/view/scenes/CommonCutSceneController.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE(CutSceneTool, "Orvan.CutSceneTool")
ORVAN_DEFINE(CutSceneConfig, "Orvan.CutSceneConfig")
ORVAN_DEFINE(CutSceneCreateFx, "Orvan.CutSceneCreateFx")
ORVAN_DEFINE(CutSceneLineTip, "Orvan.CutSceneLineTip")

namespace {

using Scene = CommonCutSceneController;

void Forward(void (Scene::*step)()) {
    if (const Ref<Scene> scene = Scene::Instance) (scene.get()->*step)();
}

} // namespace

void CutSceneTool::Describe(TypeInfo& type) {
    using T = CutSceneTool;
    type.Method("GuaYingXiong", &T::GuaYingXiong)
        .Method("ZouLu", &T::ZouLu)
        .Method("BiaoYan", &T::BiaoYan)
        .Method("BiaoShangTai", &T::BiaoShangTai)
        .Method("JieSu", &T::JieSu)
        .Method("DaiJi", &T::DaiJi)
        .Method("DuiHua", &T::DuiHua)
        .Method("DuiHuaHeZanTing", &T::DuiHuaHeZanTing)
        .Method("ZanTing", &T::ZanTing)
        .Method("YinCangQiTaYingXiong", &T::YinCangQiTaYingXiong)
        .Method("YinCangShuiJing", &T::YinCangShuiJing)
        .Method("XianShiShuiJing", &T::XianShiShuiJing);
}

bool CutSceneTool::IsInited() {
    return static_cast<bool>(Scene::Instance);
}

void CutSceneTool::GuaYingXiong() {
    Forward(&Scene::GuaYingXiong);
}

void CutSceneTool::ZouLu() {
    Forward(&Scene::ZouLu);
}

void CutSceneTool::BiaoYan() {
    Forward(&Scene::BiaoYan);
}

void CutSceneTool::JieSu() {
    Forward(&Scene::JieSu);
}

void CutSceneTool::DaiJi() {
    Forward(&Scene::DaiJi);
}

void CutSceneTool::DuiHua() {
    Forward(&Scene::DuiHua);
}

void CutSceneTool::DuiHuaHeZanTing() {
    Forward(&Scene::DuiHuaHeZanTing);
}

void CutSceneTool::ZanTing() {
    Forward(&Scene::ZanTing);
}

void CutSceneTool::YinCangQiTaYingXiong() {
    Forward(&Scene::YinCangQiTaYingXiong);
}

void CutSceneTool::YinCangShuiJing() {
    Forward(&Scene::HideEndPoint);
}

void CutSceneTool::XianShiShuiJing() {
    Forward(&Scene::ShowEndPoint);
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
