#include "io/assets/RemoteImage.h"

namespace Orvan {

ORVAN_DEFINE(RemoteImage)

} // namespace Orvan
