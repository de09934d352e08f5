/*
 * Holds only the type definition of a component that carries a curve.
 */
#include "ui/widgets/motion/AnimationCurveCom.h"

namespace Orvan {

ORVAN_DEFINE(AnimationCurveCom)

} // namespace Orvan
