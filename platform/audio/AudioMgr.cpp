#include "platform/audio/AudioMgr.h"

namespace Orvan {

ORVAN_DEFINE(AudioMgr, "Orvan.AudioMgr")

} // namespace Orvan
