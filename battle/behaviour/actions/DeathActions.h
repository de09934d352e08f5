#pragma once

#include "battle/behaviour/actions/GeneralActions.h"

namespace Orvan {

// Reports the death and takes the entity off the field a little later.
ORVAN_ACTION(ActionDead, ORVAN_STEP(OnEnter) ORVAN_STEP(Execute));

// Takes it off the field.
ORVAN_ACTION(ActionDeleteEntity, ORVAN_STEP(OnEnter));

} // namespace Orvan
