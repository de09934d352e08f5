#pragma once

#include "base/Value.h"

namespace Orvan {

// A script function that may be released while others still hold this.
class ScriptCallback {
public:
    explicit ScriptCallback(const ScriptFunction& fn) : mFunction(fn), mIsMissing(!fn) {}
    void Release() { // from now on calls do nothing
        mFunction.Release();
        mIsMissing = false;
    }
    bool Is(const ScriptFunction& fn) const { return mFunction == fn; }

    // Throws `NullReference` when there never was a function.
    template <class... Args> void operator()(const Args&... args) const {
        if (mIsMissing) throw NullReference("lua function is null");
        const ScriptFunction call = mFunction; // it may end the view
        call(args...);
    }

private:
    ScriptFunction mFunction;
    bool mIsMissing;
};

} // namespace Orvan
