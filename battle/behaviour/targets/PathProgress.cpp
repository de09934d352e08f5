#include "battle/behaviour/targets/PathProgress.h"

#include <cfloat>

#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/pve/map/AttackLine.h"

namespace Orvan {

PathProgress::PathProgress(AttributeEntity& en)
    : entity(&en),
      isWalker(en.Forward.get() != nullptr),
      path(isWalker ? en.Forward->AttackPaths.get() : nullptr),
      toEnd(FLT_MAX) {
    if (!path) return;
    nextIndex = en.Forward->NextAttackPathIndex;
    toNext = path->GetDistance(en.PosCurrent(), nextIndex);
    toEnd = path->GetDistanceToPathEnd(en.PosCurrent(), nextIndex);
}

int PathProgress::Compare(const PathProgress& a, const PathProgress& b) {
    if (!a.isWalker || !b.isWalker) return 0;
    const bool isSamePath = a.path && a.path == b.path;
    if (isSamePath && a.nextIndex != b.nextIndex) return a.nextIndex > b.nextIndex ? -1 : 1;
    const float first = isSamePath ? a.toNext : a.toEnd, second = isSamePath ? b.toNext : b.toEnd;
    return first > second ? 1 : first < second ? -1 : 0;
}

int ComparePathProgress(AttributeEntity& a, AttributeEntity& b) {
    return PathProgress::Compare(PathProgress(a), PathProgress(b));
}

} // namespace Orvan
