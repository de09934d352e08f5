#include "core/util/UtilClick.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "script/bindings/util/Arguments.h"
#include "ui/touch/GlobalUITouchMgr.h"

namespace Orvan::Script {
namespace {

const Binding kUi("Orvan.UtilLua", [](const Module& util) {
    using Object = SceneObject;
    util.bind<[](const Object& go, const std::string& text) { Need(go.GetComponent<Text>()).text = text; }>(
            "SetTextByGo")
        .bind<[] { return EngineTime::FrameCount() - UtilClick::LastFrameCount; }>(
            "FrameCountUntilTheLastClick")
        .bind<[](bool isShown) { GlobalUITouchMgr::Instance().SetActive(isShown); }>("SetGlobalUITouch")
        .bind<[](Maybe<Object> go, float x, float y) {
            auto* element = go ? go->GetComponent<LayoutElement>() : nullptr;
            if (!element) return;
            element->preferredWidth = x;
            element->preferredHeight = y;
        }>("SetLayoutElementSize");
});

} // namespace
} // namespace Orvan::Script
