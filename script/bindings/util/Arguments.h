#pragma once

#include "script/runtime/Binder.h"

namespace Orvan::Script {

// An argument that may be missing: nil or an object that has ended gives null.
template <class T> struct Maybe {
    T* object;
    explicit operator bool() const { return object != nullptr; }
    T* operator->() const { return object; }
};

// The component, or the script's error "null object".
template <class T> T& Need(T* object) {
    if (object) return *object;
    throw NullReference("null object: " + std::string(T::StaticType().Name()));
}

template <class T> struct Slot<Maybe<T>> : Slot<T> {
    static Maybe<T> Get(lua_State* L, int index) {
        const NativeBox* box = BoxAt(L, index);
        return {box && !box->Type() ? nullptr : Slot<T*>::Get(L, index)};
    }
};

} // namespace Orvan::Script
