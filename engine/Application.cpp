/*
 * Reports playing until the loop has quit, and again after its reset.
 */
#include "engine/Application.h"

#include "engine/EngineLoop.h"

namespace Orvan {

bool Application::IsPlaying() {
    return !EngineLoop::HasQuit();
}

} // namespace Orvan
