/*
 * Moves the count and calls the OnZeroRef hook on the step down to exactly zero; an extra Release,
 * which goes below zero, logs without calling it again.
 */
#include "io/assets/RefCounter.h"

namespace Orvan {

ORVAN_DEFINE(RefCounter)

void RefCounter::Init() {
    mRefCount = 0;
    mNewRefCount = 1;
}

void RefCounter::Retain() {
    ++mRefCount;
    mNewRefCount = 0;
}

void RefCounter::Release() {
    if (mNewRefCount == 1) Logger::LogError("error Release");
    --mRefCount;
    if (mRefCount < 0) {
        LogError();
    } else if (mRefCount == 0) {
        OnZeroRef();
    }
}

void RefCounter::LogError() {
    Logger::LogError("error ref " + std::to_string(mRefCount));
}

} // namespace Orvan
