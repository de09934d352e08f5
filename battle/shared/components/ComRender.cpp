/*
 * Passes requests from the logic to handlers registered by key, and starts camera shakes from
 * their table row.
 */
#include "battle/shared/components/ComRender.h"

#include "battle/shared/BattleScreen.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(ComRenderEvent)
ORVAN_DEFINE(ComShakeCamera)

void ComRenderEvent::Handle(int key, const Value& payload) {
    const EventHandler* found = mEvent.Find(key);
    if (!found) return;
    // A copy, because registering under the same key would otherwise replace the handler while it
    // runs.
    const EventHandler handler = *found; // it may register another one
    handler(payload);
}

void ComShakeCamera::Run() const {
    if (CameraShakeID <= 0) return;
    const auto* row = Config::ConfigMgr::GetCameraShakeConfig().GetItem(CameraShakeID);
    if (row) BattleScreen::Instance().ShakeCamera(row->duration, row->x, row->y, {});
}

} // namespace Orvan
