#pragma once

#include "base/Value.h"

namespace Orvan {

// Game data that controllers and views share.
class IProxy : public Object {
    ORVAN_TYPE(IProxy, Object)

public:
    virtual void Clear() = 0;
};

// All proxies in use, by the short name of their class.
struct ProxyData {
    static SlotMap<std::string, IProxy*> mDictionary;
};

// The one proxy of its kind, made on first use and kept for the whole run. Main thread only.
template <class T> class Proxy : public IProxy {
public:
    static T& Instance() {
        static T* const instance = Make();
        return *instance;
    }

private:
    static T* Make() {
        T* proxy = New<T>();
        ProxyData::mDictionary.Set(std::string(T::StaticType().Name()), proxy);
        return proxy;
    }
};

} // namespace Orvan
