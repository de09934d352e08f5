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
        for (Walk& walk : mWalks) {
            if (place < walk.end) --walk.end;
            if (place < walk.next) --walk.next;
        }
    }

    void Clear() {
        mItems.clear();
        for (Walk& walk : mWalks)
            walk = {};
    }

    template <class F> void ForEach(F&& visit) {
        const std::size_t own = mWalks.size();
        mWalks.push_back({0, size()});
        struct End {
            ~End() { walks.pop_back(); }
            std::vector<Walk>& walks;
        } end{mWalks};
        while (mWalks[own].next < mWalks[own].end) {
            const T item = mItems[mWalks[own].next++];
            visit(item);
        }
    }

    // As `ForEach`, and items whose visit returns true leave. Their places stay empty until the end, which
    // spares a search and a move for each. One that is just being visited stays out of walks within that
    // visit.
    template <class F> void Take(F&& visit) {
        ForEach([&](const T& item) {
            const auto isHere = [place = mWalks.back().next](const Walk& walk) { return walk.next == place; };
            if (std::any_of(mWalks.begin(), mWalks.end() - 1, isHere) || !visit(item)) return;
            const std::size_t next = mWalks.back().next;
            if (next > 0 && mItems[next - 1] == item) mItems[next - 1] = {};
        });
        if (mWalks.empty()) std::erase_if(mItems, [](const T& item) { return !item; });
    }

private:
    struct Walk {
        std::size_t next = 0, end = 0;
    };

    std::vector<T> mItems;
    std::vector<Walk> mWalks; // the running ones, the outermost first
};

} // namespace Orvan
