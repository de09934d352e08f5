#pragma once

namespace Orvan {

class AttackLine;
class AttributeEntity;

// How far an entity has come along its path, measured once for many comparisons.
struct PathProgress {
    explicit PathProgress(AttributeEntity& entity);

    AttributeEntity* entity;
    bool isWalker;          // it can follow a path
    const AttackLine* path; // or null
    int nextIndex = 0;
    float toNext = 0, toEnd = 0;

    // -1 when the first has come further, 1 when the second has, 0 when neither: equal ones and those that
    // walk no path. Not fit for `std::sort`, since 0 doesn't mean that both are equal.
    static int Compare(const PathProgress& a, const PathProgress& b);
};

int ComparePathProgress(AttributeEntity& a, AttributeEntity& b);

} // namespace Orvan
