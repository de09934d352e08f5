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

} // namespace Orvan
