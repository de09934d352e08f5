#pragma once

#include "base/Object.h"

namespace Orvan {

// A `Ref` to an object of any class that has the interface `I`, for interfaces that do not derive from
// `Object` themselves. Empty once the object has been destroyed or disposed.
template <class I> class InterfaceRef {
public:
    InterfaceRef() = default;
    InterfaceRef(std::nullptr_t) {}
    template <std::derived_from<I> T> InterfaceRef(T* object) : mObject(object), mInterface(object) {}
    template <std::derived_from<I> T> InterfaceRef(const Ref<T>& object) : InterfaceRef(object.get()) {}

    I* get() const { return mObject ? mInterface : nullptr; }
    explicit operator bool() const { return get() != nullptr; }
    const Ref<Object>& GetObject() const { return mObject; }

    // Like those of `Ref`.
    I* operator->() const { return mObject.operator->(), mInterface; }
    I& operator*() const { return *operator->(); }
    I* Peek() const { return mObject.Peek() ? mInterface : nullptr; }

    friend bool operator==(const InterfaceRef& a, const InterfaceRef& b) { return a.get() == b.get(); }

private:
    Ref<Object> mObject;
    I* mInterface = nullptr;
};

} // namespace Orvan
