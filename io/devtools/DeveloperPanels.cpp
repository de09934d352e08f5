/*
 * Draws developer buttons and, while switched on, sends HTTP requests from the frame update and
 * counts their outcomes as the answers arrive.
 */
#include "io/devtools/DeveloperPanels.h"

#include "core/SEntity.h"
#include "engine/device/Gui.h"
#include "io/assets/AssetMgr.h"
#include "io/web/CompHttp.h"
#include "platform/UtilPlatform.h"

namespace Orvan {

ORVAN_DEFINE(MBHttp)
ORVAN_DEFINE_AS(ABEdtorGUI, "ABEdtorGUI")
ORVAN_DEFINE_AS(TestAgent, "TestAgent")
ORVAN_DEFINE_AS(TestAgentManager, "TestAgentManager")

void MBHttp::OnFrameUpdate() {
    if (!IsRun) return;
    // Holds a Ref and tests it, since an answer can come frames later.
    const auto count = [self = Ref(this)](HttpInfo& info) {
        if (self) ++(info.Error.empty() ? self->SucessCount : self->FailCount);
    };
    // Nothing waits for earlier requests: with MaxCount 3, ten frames send 30, however many are
    // still open.
    for (int i = 0; i < MaxCount; ++i)
        Gamer::Get<CompHttp>()->Get(Url, count, eHttpResultType::String, 5000);
}

void MBHttp::OnGui() {
    const Gui::Area area({200, 20, 800, 800});
    if (Gui::Button(IsRun ? "run True" : "run False", {500, 100})) IsRun = !IsRun;
}

void ABEdtorGUI::OnGui() {
    if (Gui::Button({50, 50, 100, 100}, "Clear")) {
        AssetMgr::Instance().UnusedAssets();
    } else if (Gui::Button({50, 100, 100, 100}, "2222")) {
        UtilPlatform::RunPlatform();
    }
}

} // namespace Orvan
