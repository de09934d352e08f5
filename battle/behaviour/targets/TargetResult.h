#pragma once

#include <algorithm>
#include <vector>

#include "base/Error.h"

namespace Orvan {

class AttributeEntity;

// Chosen targets in their order, and the one that the owner turns to: whoever came to stand first.
class TargetResult {
public:
    TargetResult() { results.reserve(40); }

    std::vector<AttributeEntity*> results;
    AttributeEntity* OrientationResult = nullptr;

    int Count() const { return static_cast<int>(results.size()); }
    AttributeEntity* GetIndex(int index) const { return At(results, index); } // throws `IndexRange`
    AttributeEntity* operator[](int index) const { return GetIndex(index); }
    AttributeEntity* First() const { return results.empty() ? nullptr : results.front(); }
    bool Contains(const AttributeEntity& entity) const {
        return std::find(results.begin(), results.end(), &entity) != results.end();
    }

    void Clear();
    void Add(AttributeEntity& entity); // unless it is there
    // For lists that hold each entity once; with an entity twice in all, the result says so.
    template <class List> void AddRange(const List& list) {
        mMayRepeat |= Count() > 0;
        for (int i = 0; i < list.Count(); ++i)
            Append(*list.GetIndex(i));
    }

    // Those of the other list that pass, each once.
    template <class List, class Test> void AddIf(const List& from, Test&& test) {
        bool isSimple = results.empty(); // nobody can be there already
        if constexpr (std::is_same_v<List, TargetResult>) isSimple &= !from.mMayRepeat;
        for (int i = 0; i < from.Count(); ++i) {
            AttributeEntity& entity = *from.GetIndex(i);
            if (test(entity) && (isSimple || !Contains(entity))) Append(entity);
        }
    }

    void RemoveAt(int index); // the owner still turns to the same one

private:
    void Append(AttributeEntity& entity) {
        results.push_back(&entity);
        OrientationResult = results.front();
    }

    bool mMayRepeat = false;
};

} // namespace Orvan
