/*
 * Takes a snapshot of an entity's way along its path and compares two of them for sorting.
 */
#include "battle/behaviour/targets/PathProgress.h"

#include <cfloat>

#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

PathProgress::PathProgress(const AttributeEntity& entity) {
    const ComForward* forward = entity.Forward.get();
    if (!forward) return;
    isWalking = true;
    path = forward->AttackPaths.get();
    nextIndex = forward->SectionEnd();
    toNextPoint = path ? path->GetDistance(entity.PosCurrent(), nextIndex) : 0;
    // The largest float sorts a walker without a path behind those that have one.
    toEnd = path ? path->GetDistanceToPathEnd(entity.PosCurrent(), nextIndex) : FLT_MAX;
}

int ComparePathProgress(const PathProgress& a, const PathProgress& b) {
    const auto compare = [](float left, float right) { return (left > right) - (left < right); };
    if (!a.isWalking || !b.isWalking) return 0;
    // On one path the index of the next point decides first, so 5 beats 3; on different paths only
    // the distance left to the end can be compared.
    if (!a.path || a.path != b.path) return compare(a.toEnd, b.toEnd);
    if (a.nextIndex != b.nextIndex) return a.nextIndex > b.nextIndex ? -1 : 1;
    return compare(a.toNextPoint, b.toNextPoint);
}

} // namespace Orvan
