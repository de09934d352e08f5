/*
 * Gives each class its own heap of equal places, and puts a header with version and state before
 * every object. Allocate takes a free place and makes its version even, then the constructor runs
 * there. Condemn, Destroy and Rest make the version odd, which empties references to the object.
 * Destroyed objects wait in a list of their class until Collect runs their destructors and frees
 * the places. The class lock guards the lists, while the counters are atomic because Condemn, Rest
 * and Revive change them without it.
 */
#include "base/Object.h"

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mutex>

#include <sanitizer/asan_interface.h>

namespace Orvan {

ORVAN_DEFINE(Object)

namespace {

// The places of one class. Blocks grow and are never given back.
struct ClassHeap {
    // The size is rounded up to the header's alignment of 16, so that each header in a block is
    // aligned: a class of 40 bytes takes 16 + 48 = 64.
    explicit ClassHeap(const TypeInfo& type)
        : stride(sizeof(ObjectHeader) +
                 (type.Size() + alignof(ObjectHeader) - 1) / alignof(ObjectHeader) * alignof(ObjectHeader)) {}

    std::mutex lock;
    const std::size_t stride;
    std::vector<void*> blocks; // keeps them reachable for leak checks
    std::size_t nextBlock = 8; // places in the next block
    std::vector<Object*> free;
    std::vector<Object*> dead; // destroyed, destructor not yet run
    std::atomic<std::size_t> alive = 0;
};

// Every type index must lie below this, as it is used directly as a place in the table.
constexpr int kMaxTypes = 16384;

std::atomic<ClassHeap*>* Heaps() {
    static auto* heaps = new std::atomic<ClassHeap*>[kMaxTypes]();
    return heaps;
}

// Two threads may both make a heap for a class. The exchange keeps one; the loser finds the
// winner's in `heap` and its own is deleted with `made`.
ClassHeap& HeapOf(const TypeInfo& type) {
    std::atomic<ClassHeap*>& entry = Heaps()[type.Index()];
    ClassHeap* heap = entry.load(std::memory_order_acquire);
    if (!heap) {
        auto made = std::make_unique<ClassHeap>(type);
        if (entry.compare_exchange_strong(heap, made.get(), std::memory_order_acq_rel)) heap = made.release();
    }
    return *heap;
}

std::atomic<std::size_t> sDead = 0; // over all classes
// The place the next Object constructor on this thread must run in; null when none is expected.
thread_local void* tAllocated = nullptr;

void CollectClass(ClassHeap& heap) {
    std::vector<Object*> dead;
    {
        // The list is taken out under the lock, but destructors run without it: they may destroy
        // objects of the same class, which locks it again.
        std::lock_guard guard(heap.lock);
        dead.swap(heap.dead);
    }
    sDead -= dead.size();
    for (Object* object : dead) {
        // From here `Ref::Peek` gives null and Destroy ignores the object, so it cannot be queued
        // a second time.
        object->Header().state = ObjectHeader::Free;
        // The type must be asked before the destructor has ended the object.
        const std::size_t size = object->GetType().Size();
        object->~Object();
        ASAN_POISON_MEMORY_REGION(object, size);
    }
    // Places become free only after all these destructors have run, so none is handed out while
    // its old object is still ending.
    std::lock_guard guard(heap.lock);
    heap.free.insert(heap.free.end(), dead.begin(), dead.end());
}

// Constructs an object in a place that counts as alive.
Object* Build(const TypeInfo& type, void* place) {
    // Renew comes here without Allocate, and the old destructor may itself have made objects, so
    // the place is named again.
    tAllocated = place;
    try {
        return type.Construct()(place);
    } catch (...) {
        ObjectHeap::Abandon(place, type);
        throw;
    }
}

} // namespace

Object::Object() {
    if (tAllocated != this) {
        std::fputs("an object was made without New, or does not have Object as its first base\n", stderr);
        std::abort();
    }
    tAllocated = nullptr;
}

void* ObjectHeap::Allocate(const TypeInfo& type) {
    ClassHeap& heap = HeapOf(type);
    std::lock_guard guard(heap.lock);
    if (heap.free.empty()) {
        auto* block = static_cast<std::byte*>(
            ::operator new(heap.stride* heap.nextBlock, std::align_val_t(alignof(ObjectHeader))));
        heap.blocks.push_back(block);
        // Filled from the last place to the first, so that taking from the back hands them out in
        // address order.
        for (std::size_t i = heap.nextBlock; i-- > 0;) {
            auto* header = ::new (block + i * heap.stride) ObjectHeader;
            heap.free.push_back(reinterpret_cast<Object*>(header + 1));
        }
        heap.nextBlock = std::min<std::size_t>(heap.nextBlock * 2, 1024);
    }
    Object* place = heap.free.back();
    heap.free.pop_back();
    ASAN_UNPOISON_MEMORY_REGION(place, type.Size());
    ObjectHeader& header = reinterpret_cast<ObjectHeader*>(place)[-1];
    // Odd to even: a fresh place goes from 1 to 2, and after a Destroy from 3 to 4, so a reference
    // that holds 2 stays empty.
    ++header.version;
    header.state = ObjectHeader::Alive;
    header.id = 0;
    ++heap.alive;
    tAllocated = place;
    return place;
}

void ObjectHeap::Abandon(void* place, const TypeInfo& type) {
    ClassHeap& heap = HeapOf(type);
    std::lock_guard guard(heap.lock);
    ObjectHeader& header = static_cast<ObjectHeader*>(place)[-1];
    // Odd again, which also empties references the failed constructor gave out to itself.
    ++header.version;
    header.state = ObjectHeader::Free;
    heap.free.push_back(static_cast<Object*>(place));
    --heap.alive;
    ASAN_POISON_MEMORY_REGION(place, type.Size());
}

Object* ObjectHeap::Create(const TypeInfo& type) {
    if (!type.Construct()) throw NotImplemented("cannot make a " + std::string(type.FullName()));
    return Build(type, Allocate(type));
}

// Only ends the references; the object is not queued, so its destructor waits for a later Destroy.
void ObjectHeap::Condemn(Object& object) {
    if (!object.IsAlive()) return;
    ++object.Header().version;
    object.Header().state = ObjectHeader::Condemned;
    --HeapOf(object.GetType()).alive;
}

void ObjectHeap::Destroy(Object& object) {
    ObjectHeader& header = object.Header();
    if (header.state == ObjectHeader::Destroyed || header.state == ObjectHeader::Free) return;
    // Does nothing for an object at rest or condemned, whose version is odd already and which has
    // left the alive count.
    Condemn(object);
    header.state = ObjectHeader::Destroyed;
    ClassHeap& heap = HeapOf(object.GetType());
    std::lock_guard guard(heap.lock);
    heap.dead.push_back(&object);
    ++sDead;
}

// A version of 4 becomes 5 here and 6 in Revive, so references from before the rest never match
// again.
void ObjectHeap::Rest(Object& object) {
    if (!object.IsAlive()) return;
    ++object.Header().version;
    object.Header().state = ObjectHeader::Pooled;
    --HeapOf(object.GetType()).alive;
}

void ObjectHeap::Revive(Object& object) {
    if (object.Header().state != ObjectHeader::Pooled) return;
    ++object.Header().version;
    object.Header().state = ObjectHeader::Alive;
    ++HeapOf(object.GetType()).alive;
}

Object* ObjectHeap::Renew(Object& object) {
    const TypeInfo& type = object.GetType();
    // Checked first, so that a class which cannot be made leaves the old object untouched.
    if (!type.Construct()) throw NotImplemented("cannot make a " + std::string(type.FullName()));
    Revive(object);
    object.~Object();
    return Build(type, &object);
}

void ObjectHeap::Collect(std::size_t atLeast) {
    // A cheap way out without any lock, so frequent calls cost little.
    if (sDead < atLeast) return;
    // Destructors may destroy further objects: go on until nothing is left.
    for (bool again = true; again;) {
        again = false;
        for (const TypeInfo* type : TypeInfo::All()) {
            // Looks the heap up without making one: a class that never had an object has nothing
            // to collect.
            ClassHeap* heap = Heaps()[type->Index()].load(std::memory_order_acquire);
            if (!heap) continue;
            {
                std::lock_guard guard(heap->lock);
                if (heap->dead.empty()) continue;
            }
            CollectClass(*heap);
            again = true;
        }
    }
}

std::size_t ObjectHeap::AliveCount() {
    std::size_t count = 0;
    for (const TypeInfo* type : TypeInfo::All())
        count += AliveCount(*type);
    return count;
}

std::size_t ObjectHeap::AliveCount(const TypeInfo& type) {
    ClassHeap* heap = Heaps()[type.Index()].load(std::memory_order_acquire);
    return heap ? heap->alive.load() : 0;
}

} // namespace Orvan
