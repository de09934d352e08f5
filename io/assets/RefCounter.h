#pragma once

#include "core/log/Logger.h"

namespace Orvan {

// Base of what ends, or becomes idle, when nobody holds it any more.
class RefCounter : public Object {
    ORVAN_TYPE(RefCounter, Object)

public:
    int mRefCount = 0;
    int mNewRefCount = 1; // 1 until the first `Retain`: a fresh object counts as held
    virtual int RetainCount() const { return mRefCount + mNewRefCount; }
    virtual void Retain();
    // Calls `OnZeroRef` when it gives back the last reference; one too many is only logged.
    virtual void Release();

    void Init();

protected:
    virtual void LogError();
    virtual void OnZeroRef() {}
};

// A reference that counts: it retains what it is given, and releases it when it gets another one or ends.
template <class T> class Kept {
public:
    Kept() = default;
    Kept(std::nullptr_t) {}
    Kept(T* object) : mObject(object) {
        if (object) object->Retain();
    }
    Kept(const Kept& other) : Kept(other.get()) {}
    Kept(Kept&& other) noexcept : mObject(std::exchange(other.mObject, nullptr)) {}
    Kept& operator=(Kept other) noexcept { // the new one is retained first: it may be the old one
        std::swap(mObject, other.mObject);
        return *this;
    }
    ~Kept() {
        if (T* object = get()) object->Release();
    }

    void Leave() { mObject = nullptr; } // without releasing: the object stays held for good

    T* get() const { return mObject.get(); }
    explicit operator bool() const { return get() != nullptr; }
    T* operator->() const { return &*mObject; }
    T& operator*() const { return *mObject; }

private:
    Ref<T> mObject;
};

// Empties a container of such references. They end outside of it: a release may call a script, which may use
// the container again.
template <class Container> void ReleaseAll(Container& held) {
    const Container released = std::exchange(held, {});
}

} // namespace Orvan
