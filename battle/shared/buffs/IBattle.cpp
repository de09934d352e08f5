/*
 * Hands out the running battle, or throws when none is set.
 */
#include "battle/shared/buffs/IBattle.h"

#include "base/Error.h"

namespace Orvan {

IBattle& IBattle::Get() {
    if (Running) return *Running;
    throw NullReference("no battle runs");
}

} // namespace Orvan
