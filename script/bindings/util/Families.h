#pragma once

#include "script/bindings/Bindings.h"

// The library "Orvan.UtilLua": a file for each family of its functions.
namespace Orvan::Bindings::Util {

void Services(const Module& module);
void Time(const Module& module);
void Logging(const Module& module);
void Modules(const Module& module); // UI modules, events and script files
void Platform(const Module& module);
void Network(const Module& module);
void Downloads(const Module& module);
void Transforms(const Module& module);
void Ui(const Module& module);
void Battle(const Module& module);
void Scene(const Module& module);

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

} // namespace Orvan::Bindings::Util

template <class T> struct Orvan::Script::Slot<Orvan::Bindings::Util::Maybe<T>> {
    static Orvan::Bindings::Util::Maybe<T> Get(lua_State* L, int index) {
        const NativeBox* box = BoxAt(L, index);
        return {box && !box->Type() ? nullptr : Slot<T*>::Get(L, index)};
    }
};
