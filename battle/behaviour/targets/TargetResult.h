#pragma once

#include <cstddef>
#include <utility>
#include <vector>

namespace Orvan {

class AttributeEntity;

// Chosen targets in order, and the one to turn to. For use at once: who keeps a target keeps its id. Its
// memory goes from one result to the next, so that choosing allocates nothing.
class TargetResult {
public:
    using List = std::vector<AttributeEntity*>;

    AttributeEntity* OrientationResult = nullptr;

    TargetResult();
    ~TargetResult();
    TargetResult(TargetResult&& other) noexcept
        : OrientationResult(other.OrientationResult),
          results(std::exchange(other.results, {})) {}

    int Count() const { return static_cast<int>(results.size()); }
    bool IsEmpty() const { return results.empty(); }
    AttributeEntity* GetIndex(int index) const; // throws `IndexRange`
    List::const_iterator begin() const { return results.begin(); }
    List::const_iterator end() const { return results.end(); }

    // Whoever adds or keeps targets makes the first one that to turn to.
    void Clear();
    void Add(AttributeEntity& entity); // unless it is there
    // The container's entities that pass; with `isUnique` not those that were there before.
    template <class Container, class Test> void AddRange(Container& entities, bool isUnique, Test&& test) {
        const std::size_t before = results.size(), known = isUnique ? before : 0;
        entities.ForEach([&](AttributeEntity& entity) {
            if (test(entity) && !IsAmong(entity, known)) results.push_back(&entity);
        });
        if (results.size() > before) TurnToFirst();
    }

    template <class Test> void Keep(Test&& test) {
        std::erase_if(results, [&test](AttributeEntity* entity) { return !test(*entity); });
        TurnToFirst();
    }

    void Remove(const AttributeEntity& entity); // still turns to the same one
    void Assign(const List& list);              // takes the targets in this order

private:
    bool IsAmong(const AttributeEntity& entity, std::size_t count) const;
    void TurnToFirst() { OrientationResult = results.empty() ? nullptr : results.front(); }

    List results;
};

} // namespace Orvan
