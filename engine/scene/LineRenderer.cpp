#include "engine/scene/LineRenderer.h"

namespace Orvan {

ORVAN_DEFINE(LineRenderer, "Orvan.LineRenderer")

} // namespace Orvan
