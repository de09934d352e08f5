#include "battle/behaviour/targets/TargetResult.h"

namespace Orvan {

void TargetResult::Clear() {
    results.clear();
    OrientationResult = nullptr;
    mMayRepeat = false;
}

void TargetResult::Add(AttributeEntity& entity) {
    if (!Contains(entity)) Append(entity);
}

void TargetResult::RemoveAt(int index) {
    GetIndex(index);
    results.erase(results.begin() + index);
}

} // namespace Orvan
