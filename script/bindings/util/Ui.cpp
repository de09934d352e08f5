#include "core/util/UtilClick.h"
#include "engine/Animator.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "engine/ui/Text.h"
#include "script/bindings/util/Arguments.h"
#include "ui/touch/GlobalUITouchMgr.h"

namespace Orvan::Script {
namespace {

void Play(Animator& animator, const std::string& state) {
    animator.SetEnabled(true);
    animator.Play(state);
}

const Binding kUi("Orvan.UtilLua", [](const Module& util) {
    using Object = SceneObject;
    util.bind<[](const Object& go, const std::string& text) { Need(go.GetComponent<Text>()).text = text; }>(
            "SetTextByGo")
        .bind<[] { return EngineTime::FrameCount() - UtilClick::LastFrameCount; }>(
            "FrameCountUntilTheLastClick")
        .bind<[](bool isShown) { GlobalUITouchMgr::Instance().SetActive(isShown); }>("SetGlobalUITouch")
        .bind<[](Maybe<Object> go, const std::string& state) {
            if (Animator* animator = go ? go->GetComponent<Animator>() : nullptr) {
                Play(*animator, state);
            }
        }>("PlayAnimator")
        .bind<[](const Object& go, const std::string& state) {
            Play(Need(go.GetComponentInChildren<Animator>()), state);
        }>("PlayAnimatorInChild");
});

} // namespace
} // namespace Orvan::Script
