#include "battle/behaviour/targets/PathProgress.h"

#include <cfloat>

#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/pve/map/AttackLine.h"

namespace Orvan {

namespace {

int CompareDistance(float a, float b) {
    return a > b ? 1 : a < b ? -1 : 0;
}

float DistanceLeft(const AttributeEntity& entity, const ComForward& forward) {
    if (!forward.AttackPaths) return FLT_MAX;
    return forward.AttackPaths->GetDistanceToPathEnd(entity.PosCurrent(), forward.NextAttackPathIndex);
}

} // namespace

int ComparePathProgress(const AttributeEntity& a, const AttributeEntity& b) {
    const ComForward* first = a.Forward.get();
    const ComForward* second = b.Forward.get();
    if (!first || !second) return 0;
    const AttackLine* path = first->AttackPaths.get();
    if (!path || path != second->AttackPaths.get()) {
        return CompareDistance(DistanceLeft(a, *first), DistanceLeft(b, *second));
    }
    const int index = first->NextAttackPathIndex;
    if (index != second->NextAttackPathIndex) return index > second->NextAttackPathIndex ? -1 : 1;
    return CompareDistance(path->GetDistance(a.PosCurrent(), index),
                           path->GetDistance(b.PosCurrent(), index));
}

} // namespace Orvan
