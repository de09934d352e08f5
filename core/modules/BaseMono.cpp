/*
 * Holds the definitions that go with both classes' ORVAN_TYPE declarations.
 */
#include "core/modules/BaseMono.h"

namespace Orvan {

ORVAN_DEFINE(BaseMono)
ORVAN_DEFINE(BaseView)

} // namespace Orvan
