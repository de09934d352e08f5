#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>
#include <vector>

#include "base/Error.h"

namespace Orvan {

namespace Detail {
template <class K> struct SlotHash : std::hash<K> {};

template <> struct SlotHash<std::string> : std::hash<std::string_view> {}; // look-ups by any text kind
} // namespace Detail

// Hash map with a fixed walking order: entries come in the order they were added, a new one takes the
// place freed last, replacing a value keeps the place. Iterators are positions: adding and removing
// while walking is safe, references to values are good until the next addition.
template <class K, class V> class SlotMap {
    struct Slot {
        std::uint32_t hash = 0;
        std::int32_t next = kEnd; // of the chain, or of the free list
        bool used = false;
        std::pair<K, V> entry;
    };

    template <bool Const> class Walker {
        using Map = std::conditional_t<Const, const SlotMap, SlotMap>;
        using Entry = std::conditional_t<Const, const std::pair<K, V>, std::pair<K, V>>;

    public:
        Walker(Map* map, std::size_t at) : mMap(map), mAt(at) { Skip(); }
        Entry& operator*() const { return mMap->mSlots[mAt].entry; }
        Entry* operator->() const { return &**this; }

        Walker& operator++() {
            ++mAt;
            Skip();
            return *this;
        }

        // Ends when the walk has passed the last place in use now, however the map changed on the way.
        bool operator==(const Walker& other) const {
            const std::size_t size = mMap->mSlots.size();
            return mAt == other.mAt || (mAt >= size && other.mAt >= size);
        }

    private:
        void Skip() {
            while (mAt < mMap->mSlots.size() && !mMap->mSlots[mAt].used)
                ++mAt;
        }

        Map* mMap;
        std::size_t mAt;
    };

public:
    using iterator = Walker<false>;
    using const_iterator = Walker<true>;
    std::size_t size() const { return mCount; }
    bool empty() const { return mCount == 0; }
    iterator begin() { return {this, 0}; }
    iterator end() { return {this, SIZE_MAX}; }
    const_iterator begin() const { return {this, 0}; }
    const_iterator end() const { return {this, SIZE_MAX}; }

    // The value, or null.
    template <class Q> V* Find(const Q& key) {
        const std::int32_t at = Locate(key);
        return at == kEnd ? nullptr : &mSlots[static_cast<std::size_t>(at)].entry.second;
    }

    template <class Q> const V* Find(const Q& key) const { return const_cast<SlotMap*>(this)->Find(key); }
    template <class Q> bool Contains(const Q& key) const { return Locate(key) != kEnd; }

    // The value; throws `KeyNotFound`.
    template <class Q> V& Get(const Q& key) {
        if (V* value = Find(key)) return *value;
        throw KeyNotFound("the key is not in the map");
    }

    template <class Q> const V& Get(const Q& key) const { return const_cast<SlotMap*>(this)->Get(key); }

    // The value when present, else `fallback`.
    template <class Q> V GetOr(const Q& key, V fallback) const {
        const V* value = Find(key);
        return value ? *value : fallback;
    }

    // The value, made on first use.
    V& operator[](const K& key) {
        if (V* value = Find(key)) return *value;
        return Insert(key, V());
    }

    // Adds or replaces.
    V& Set(const K& key, V value) {
        if (V* old = Find(key)) return *old = std::move(value);
        return Insert(key, std::move(value));
    }

    // Adds; throws `DuplicateKey` when the key is there.
    V& Add(const K& key, V value) {
        if (Contains(key)) throw DuplicateKey("the key is in the map already");
        return Insert(key, std::move(value));
    }

    template <class Q> bool Remove(const Q& key) {
        if (mBuckets.empty()) return false;
        const std::uint32_t hash = Hash(key);
        std::int32_t* link = &mBuckets[hash & (mBuckets.size() - 1)];
        while (*link != kEnd) {
            Slot& slot = mSlots[static_cast<std::size_t>(*link)];
            if (slot.hash == hash && slot.entry.first == key) {
                const std::int32_t at = *link;
                *link = slot.next;
                slot.next = mFree;
                slot.used = false;
                mFree = at;
                --mCount;
                [[maybe_unused]] auto old = std::exchange(slot.entry, {}); // dies after the map is in order
                return true;
            }
            link = &slot.next;
        }
        return false;
    }

    // Keeps the memory for the next entries.
    void Clear() {
        if (mSlots.empty()) return;
        std::vector<Slot> old = std::exchange(mSlots, {});
        std::fill(mBuckets.begin(), mBuckets.end(), kEnd);
        mFree = kEnd;
        mCount = 0;
        old.clear(); // the map is in order by now: what ends here may use it
        if (mSlots.capacity() == 0) mSlots = std::move(old);
    }

private:
    static constexpr std::int32_t kEnd = -1;

    template <class Q> static std::uint32_t Hash(const Q& key) {
        // Standard integer hashes are the identity: mix, so that regular keys spread.
        const std::uint64_t mixed = Detail::SlotHash<K>()(key) * 0x9E3779B97F4A7C15ull;
        return static_cast<std::uint32_t>(mixed >> 32);
    }

    template <class Q> std::int32_t Locate(const Q& key) const {
        if (mBuckets.empty()) return kEnd;
        const std::uint32_t hash = Hash(key);
        std::int32_t at = mBuckets[hash & (mBuckets.size() - 1)];
        while (at != kEnd) {
            const Slot& slot = mSlots[static_cast<std::size_t>(at)];
            if (slot.hash == hash && slot.entry.first == key) return at;
            at = slot.next;
        }
        return kEnd;
    }

    V& Insert(K key, V&& value) { // a copy: the key may stand in a value that moves
        if (mCount >= mBuckets.size()) Grow();
        std::size_t at;
        if (mFree != kEnd) {
            at = static_cast<std::size_t>(mFree);
            mFree = mSlots[at].next;
        } else {
            at = mSlots.size();
            mSlots.emplace_back();
        }
        Slot& slot = mSlots[at];
        slot.hash = Hash(key);
        slot.used = true;
        slot.entry.first = std::move(key);
        slot.entry.second = std::move(value);
        std::int32_t& bucket = mBuckets[slot.hash & (mBuckets.size() - 1)];
        slot.next = bucket;
        bucket = static_cast<std::int32_t>(at);
        ++mCount;
        return slot.entry.second;
    }

    void Grow() {
        mBuckets.assign(mBuckets.empty() ? 8 : mBuckets.size() * 2, kEnd);
        for (std::size_t i = 0; i < mSlots.size(); ++i) {
            Slot& slot = mSlots[i];
            if (!slot.used) continue;
            std::int32_t& bucket = mBuckets[slot.hash & (mBuckets.size() - 1)];
            slot.next = bucket;
            bucket = static_cast<std::int32_t>(i);
        }
    }

    std::vector<Slot> mSlots;
    std::vector<std::int32_t> mBuckets; // a power of two of them
    std::int32_t mFree = kEnd;
    std::size_t mCount = 0;
};

} // namespace Orvan
