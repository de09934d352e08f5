#pragma once

#include <cstdint>
#include <new>
#include <type_traits>
#include <utility>

#include "base/TypeInfo.h"

namespace Orvan {

// Stands in memory before every object and outlives it. An even version is a living object.
struct alignas(16) ObjectHeader {
    enum State : std::uint32_t { Free, Alive, Pooled, Condemned, Destroyed };

    std::uint32_t version = 1;
    State state = Free;
    std::int64_t id = 0; // for classes that number their objects; lasts until the place is free
};

// Root of everything that is referred to for longer than a call. Made only by `New` or
// `ObjectHeap::Create`; `Object` must be the first base of a derived class.
class Object : public Typed {
    ORVAN_TYPE(Object, Typed)
public:
    Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;
    ObjectHeader& Header() const { return reinterpret_cast<ObjectHeader*>(const_cast<Object*>(this))[-1]; }

    // False once the object has been destroyed, or while it lies in a pool.
    bool IsAlive() const { return (Header().version & 1) == 0; }
};

// Owns the memory of all objects, class by class: a place is reused only for the same class and is
// never given back, so a stale reference reads a version, not foreign memory.
class ObjectHeap {
public:
    // A new object by its type; throws `NotImplemented` for a class that cannot be made that way.
    static Object* Create(const TypeInfo& type);

    // Every reference to the object is empty from now on, but the object itself goes on.
    static void Condemn(Object& object);
    // The object has ended: references to it are empty. Its fields stay readable through
    // `Ref::Peek` until a later `Collect` runs its C++ destructor.
    static void Destroy(Object& object);

    // Puts an object to rest in a pool: its references are empty, the object stays as it is.
    static void Rest(Object& object);
    // Takes it up again; references made before the rest stay empty.
    static void Revive(Object& object);
    // The same, but the object is constructed anew in its place, so that nothing of its last use is left.
    static Object* Renew(Object& object);

    // Runs the destructors of all destroyed objects and makes their places free, once there are so many.
    // Never called below a callback that may have destroyed its own object.
    static void Collect(std::size_t atLeast = 1);

    // Objects that are neither destroyed nor at rest, over all classes or of exactly one.
    static std::size_t AliveCount();
    static std::size_t AliveCount(const TypeInfo& type);

    // For `New`: a place for one object, and its return when the constructor failed.
    static void* Allocate(const TypeInfo& type);
    static void Abandon(void* place, const TypeInfo& type);
};

// Makes an object.
template <class T, class... Args> T* New(Args&&... args) {
    static_assert(std::is_base_of_v<Object, T> && alignof(T) <= alignof(ObjectHeader));
    static_assert(std::is_same_v<T, typename T::ThisType>, "the class has no ORVAN_TYPE line of its own");
    void* place = ObjectHeap::Allocate(T::StaticType());
    try {
        return ::new (place) T(std::forward<Args>(args)...);
    } catch (...) {
        ObjectHeap::Abandon(place, T::StaticType());
        throw;
    }
}

namespace Detail {
// A pointer to `From` serves as one to `To`.
template <class From, class To>
concept PointsTo = std::is_convertible_v<From*, To*>;
} // namespace Detail

// The reference to keep in fields, containers and closures. It is empty when it was never set and
// once its object has been destroyed or disposed.
template <class T> class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}

    Ref(T* object) : mObject(object), mVersion(object ? HeaderOf(object).version & ~1u : 0) {
        static_assert(std::is_base_of_v<Object, T>);
    }

    template <Detail::PointsTo<T> U> Ref(const Ref<U>& other) {
        mObject = other.mObject;
        mVersion = other.mVersion;
    }

    // The object, or null.
    T* get() const { return mObject && HeaderOf(mObject).version == mVersion ? mObject : nullptr; }
    explicit operator bool() const { return get() != nullptr; }

    // Throws `NullReference` on an empty reference; a component at rest reads its reset state.
    T* operator->() const {
        if (T* object = get()) return object;
        return Stale();
    }

    T& operator*() const { return *operator->(); }

    // The object even when it has been destroyed, for its plain fields; null when its place has been
    // collected or serves another object.
    T* Peek() const {
        if (!mObject) return nullptr;
        const ObjectHeader& header = HeaderOf(mObject);
        const bool mine = header.version == mVersion || header.version == mVersion + 1;
        return mine && header.state != ObjectHeader::Free ? mObject : nullptr;
    }

    friend bool operator==(const Ref& a, const Ref& b) { return a.get() == b.get(); }
    friend bool operator==(const Ref& a, const T* b) { return a.get() == b; }
    friend bool operator==(const Ref& a, std::nullptr_t) { return a.get() == nullptr; }

private:
    template <class U> friend class Ref;

    static ObjectHeader& HeaderOf(const T* object) {
        return reinterpret_cast<ObjectHeader*>(const_cast<void*>(static_cast<const void*>(object)))[-1];
    }

    [[gnu::noinline]] T* Stale() const {
        if (mObject && HeaderOf(mObject).state == ObjectHeader::Pooled) return mObject;
        throw NullReference("null object: " + std::string(T::StaticType().Name()));
    }

    T* mObject = nullptr;
    std::uint32_t mVersion = 0;
};

template <class T, class U> T* As(const Ref<U>& object) {
    return As<T>(object.get());
}

} // namespace Orvan
