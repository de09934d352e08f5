#include "core/content/I18n.h"

namespace Orvan {

ORVAN_DEFINE(I18n)

} // namespace Orvan
