#pragma once

namespace Orvan {

class AttackLine;
class AttributeEntity;

// How far an entity has come along its path.
struct PathProgress {
    PathProgress(const AttributeEntity& entity);

    bool isWalking = false;
    const AttackLine* path = nullptr;
    int nextIndex = 0;
    float toNextPoint = 0;
    float toEnd = 0;
};

// -1 when the first one has come further, 1 when the second one has, 0 when neither: equal ones and those
// that walk no path. Not fit for `std::sort`, since 0 doesn't mean that both are equal.
int ComparePathProgress(const PathProgress& a, const PathProgress& b);

} // namespace Orvan
