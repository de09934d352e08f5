#include "core/Settings.h"

#include "core/ObjectPools.h"

namespace Orvan {

void Settings::Check() {
    ComObjectPools::CheckAllPoolTime();
}

} // namespace Orvan
