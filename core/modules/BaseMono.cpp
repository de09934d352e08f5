#include "core/modules/BaseMono.h"

namespace Orvan {

ORVAN_DEFINE(BaseMono, "Orvan.BaseMono")
ORVAN_DEFINE(BaseView, "Orvan.BaseView")

} // namespace Orvan
