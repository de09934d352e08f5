#include "core/content/Cache.h"

namespace Orvan {

ORVAN_DEFINE(Cache)

} // namespace Orvan
