/*
 * Gives scripts the visual effects of battles and scenes, and the quality settings. The first
 * binding adds its functions to the table "Orvan.UtilLua"; its helpers look up a component on an
 * object, feed it new data and set it going, while the rest hand the call on to a native manager.
 * GetQuality there returns the QualityMgr object itself, and the second binding describes that
 * class, which gives scripts the methods to call on it.
 */
#include "battle/view/effects/FlyToScreen.h"
#include "battle/view/effects/LineEffects.h"
#include "battle/view/effects/LoserAnimMgr.h"
#include "battle/view/effects/ModelEffects.h"
#include "battle/view/effects/UiEffects.h"
#include "battle/view/quality/QualityMgr.h"
#include "battle/view/quality/SceneLook.h"
#include "battle/view/quality/ShaderMgr.h"
#include "battle/view/scenes/CommonCutSceneController.h"
#include "script/bindings/util/Arguments.h"
#include "ui/widgets/motion/UIFade.h"

namespace Orvan::Script {
namespace {

void SetGoShader(const SceneObject& go, const std::string& name) {
    ShaderMgr::SetShader<MeshRenderer>(go, ShaderLoader::GetShader(name));
}

// T is the component that draws, and it must already sit on the object, since none is added here.
// The three points are set and the object is made active before Replay, so the animation runs with
// the new points on an active object.
template <class T> void DrawLine(SceneObject& go, const Vec3& p1, const Vec3& p2, const Vec3& p3) {
    auto& line = Need(go.GetComponent<T>());
    line.points = {p1, p2, p3};
    go.SetActive(true);
    line.Replay();
}

// The object is off while the drops get their target, count and callback. Switching it off first
// means that an object already in use goes through a new activation as well, with the new data in
// place.
void ShowDrop(SceneObject& go, const Vec3& target, int dropCount, const ScriptFunction& callBack) {
    auto& drops = Need(go.GetComponent<FlyChildByCount>());
    go.SetActive(false);
    drops.InitData(target, dropCount, callBack);
    go.SetActive(true);
}

const Binding kEffects("Orvan.UtilLua", [](const Module& util) {
    util.members<&ShaderMgr::LoadShader, &SetGoShader>()
        .bind<&DrawLine<LineRenderAnimation>>("SetTriangleAnimation")
        .bind<&DrawLine<TriangleAnimation>>("SetLineTitleAnimation")
        .bind<[](SceneObject& go, const SceneObject& target, int dropCount, const ScriptFunction& callBack) {
            // Hands on the position the target has at the call; the overload below takes plain
            // coordinates instead.
            ShowDrop(go, target.GetTransform().Position(), dropCount, callBack);
        },
              [](SceneObject& go, float x, float y, float z, int dropCount, const ScriptFunction& callBack) {
                  ShowDrop(go, {x, y, z}, dropCount, callBack);
              }>("ShowDropFxWithCallBack")
        .bind<[](const std::string& rootPath, const std::string& fullPath) {
            // The root has to exist, or the script gets an error; fullPath is then searched for
            // from that root.
            return ForSearch::Find(Need(SceneObject::Find(rootPath)), fullPath);
        }>("GetSceneGO")
        .bind<[] {
            // Without render settings the call does nothing.
            if (VexelRenderSettings::Exists()) VexelRenderSettings::Instance().Set();
        }>("SetRenderSettings")
        .bind<&HideNodeByAstro::AddHideIndex>("AddHideNodes")
        .bind<&HideNodeByAstro::ClearHideDict>("ClearHideNodes")
        .bind<[](const ScriptFunction& callback) { LoserAnimMgr::Instance().Play(callback); }>(
            "PlayLoserAnim")
        .bind<[] { LoserAnimMgr::Instance().Clear(); }>("ClearLoserAnim")
        .members<&CommonCutSceneController::PlayCutScene>()
        .bind<[]() -> QualityMgr& { return QualityMgr::Instance(); }>("GetQuality");
});

const Binding kQuality("Orvan", [](const Module& orvan) {
    using Q = QualityMgr;
    orvan.BaseOf<Q>("QSingleton");
    // The three getters are static in QualityMgr, but scripts call them on an object. Each lambda
    // therefore takes the object and leaves it unused.
    orvan.Class<Q>()
        .members<&Q::SetQualityLevel>()
        .bind<[](const Q&) { return Q::GetQualityLevel(); }>("GetQualityLevel")
        .bind<[](const Q&) { return Q::GetGraphicsMemorySize(); }>("GetGraphicsMemorySize")
        .bind<[](const Q&) { return Q::GetGraphicsDevice(); }>("GetGraphicsDevice");
});

} // namespace
} // namespace Orvan::Script
