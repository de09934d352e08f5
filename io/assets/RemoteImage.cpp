#include "io/assets/RemoteImage.h"

namespace Orvan {

ORVAN_DEFINE(RemoteImage, "Orvan.RemoteImage")

} // namespace Orvan
