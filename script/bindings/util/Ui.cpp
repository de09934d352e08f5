#include "core/util/UtilClick.h"
#include "engine/Animator.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "engine/ui/Text.h"
#include "script/bindings/util/Families.h"
#include "ui/touch/GlobalUITouchMgr.h"

namespace Orvan::Bindings {
namespace {

void Play(Orvan::Animator& animator, const std::string& state) {
    animator.SetEnabled(true);
    animator.Play(state);
}

} // namespace

void Util::Ui(const Module& module) {
    using Object = Orvan::SceneObject;
    module
        .bind<[](const Object& go, const std::string& text) {
            Need(go.GetComponent<Orvan::Text>()).text = text;
        }>("SetTextByGo")
        .bind<[] { return EngineTime::FrameCount() - UtilClick::LastFrameCount; }>(
            "FrameCountUntilTheLastClick")
        .bind<[](bool isShown) { GlobalUITouchMgr::Instance().SetActive(isShown); }>("SetGlobalUITouch")
        .bind<[](Maybe<Object> go, const std::string& state) {
            if (Orvan::Animator* animator = go ? go->GetComponent<Orvan::Animator>() : nullptr) {
                Play(*animator, state);
            }
        }>("PlayAnimator")
        .bind<[](const Object& go, const std::string& state) {
            Play(Need(go.GetComponentInChildren<Orvan::Animator>()), state);
        }>("PlayAnimatorInChild");
}

} // namespace Orvan::Bindings
