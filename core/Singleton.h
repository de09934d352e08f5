#pragma once

#include <atomic>
#include <mutex>
#include <vector>

#include "base/Object.h"

namespace Orvan {

class Singletons {
public:
    // For tests: disposes all, the newest first, and what they make meanwhile, so that the game can start as
    // in a new process.
    static void DisposeAll() {
        std::lock_guard guard(mLock);
        while (!mMade.empty()) {
            const auto dispose = mMade.back();
            mMade.pop_back();
            dispose();
        }
    }

private:
    template <class T> friend class QSingleton;

    static inline std::recursive_mutex mLock; // one may make others
    static inline std::vector<void (*)()> mMade;
};

// Base of the managers that exist once: `class AssetMgr : public QSingleton<AssetMgr>` with an `ORVAN_TYPE`
// line whose base is `Object`.
template <class T> class QSingleton : public Object {
public:
    // Made on first use, on any thread. What the constructor throws reaches the caller; the next call
    // tries again.
    static T& Instance() {
        if (T* instance = mInstance.load(std::memory_order_acquire)) return *instance;
        std::lock_guard guard(Singletons::mLock);
        T* instance = mInstance.load(std::memory_order_relaxed);
        if (!instance) {
            instance = New<T>();
            mInstance.store(instance, std::memory_order_release);
            Singletons::mMade.push_back([] {
                if (T* made = mInstance) made->Dispose();
            });
        }
        return *instance;
    }

    // Forgets the instance: the next access makes a new one. Holders of the old one keep it.
    virtual void Dispose() { mInstance.store(nullptr, std::memory_order_release); }
    virtual void OnSingletonInit() {}

private:
    static inline std::atomic<T*> mInstance = nullptr;
};

} // namespace Orvan
