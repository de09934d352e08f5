#pragma once

#include <algorithm>
#include <vector>

#include "base/Error.h"

namespace Orvan {

// A list in order of joining that may change while it is walked: an item that leaves is not visited any more,
// one that joins is left for the next walk, all others are visited once.
template <class T> class WalkList {
public:
    std::size_t size() const { return mItems.size(); }
    const std::vector<T>& Items() const { return mItems; }
    const T& operator[](int index) const { return At(mItems, index); } // throws `IndexRange`
    void Add(T item) { mItems.push_back(std::move(item)); }

    // The first equal item, if any.
    template <class U> void Remove(const U& item) {
        const auto found = std::find(mItems.begin(), mItems.end(), item);
        if (found == mItems.end()) return;
        const auto place = static_cast<std::size_t>(found - mItems.begin());
        mItems.erase(found);
        for (Walk* walk = mWalk; walk; walk = walk->outer) {
            if (place < walk->end) --walk->end;
            if (place < walk->next) --walk->next;
        }
    }

    void Clear() {
        mItems.clear();
        for (Walk* walk = mWalk; walk; walk = walk->outer)
            walk->next = walk->end = 0;
    }

    template <class F> void ForEach(F&& visit) {
        Walk walk(*this);
        while (walk.next < walk.end) {
            const T item = mItems[walk.next++];
            visit(item);
        }
    }

private:
    struct Walk {
        explicit Walk(WalkList& owner) : list(owner), end(owner.size()), outer(owner.mWalk) {
            list.mWalk = this;
        }
        ~Walk() { list.mWalk = outer; }
        Walk(const Walk&) = delete;

        WalkList& list;
        std::size_t next = 0, end;
        Walk* outer;
    };

    std::vector<T> mItems;
    Walk* mWalk = nullptr;
};

} // namespace Orvan
