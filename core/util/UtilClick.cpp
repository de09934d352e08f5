/*
 * Locks are checked first, then start-up tasks, which block only without a connection, then the
 * time between clicks.
 */
#include "core/util/UtilClick.h"

#include "engine/EngineLoop.h"

namespace Orvan {

bool UtilClick::IsVaildTouch() {
    if (LoadModel > 0 || EngineTime::FrameCount() < FinishTouchFrame || !IsVaildClick) return false;
    if (IsTaskRunning && IsTaskRunning() && !(IsConnected && IsConnected())) return false;
    return (EngineTime::UnscaledTime() - last) * 1000 > DelayTime;
}

void UtilClick::SetFinishTouchFrame() {
    // Set in frame 100, this refuses frames 100 to 104.
    FinishTouchFrame = EngineTime::FrameCount() + 5;
}

} // namespace Orvan
