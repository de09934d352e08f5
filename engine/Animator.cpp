#include "engine/Animator.h"

namespace Orvan {

ORVAN_DEFINE(Animator, "Orvan.Animator")

} // namespace Orvan
