#pragma once

#include <mutex>
#include <optional>

#include "base/Queue.h"
#include "core/Singleton.h"
#include "core/ThreadQueue.h"

namespace Orvan {

// Fetches the bundles that the package leaves out in the background, at most one a minute, so that they are
// there before the game needs them. Does nothing unless assets come from bundles.
class DownloadTiming : public QSingleton<DownloadTiming> {
    ORVAN_TYPE(DownloadTiming, Object)

public:
    static inline int DownloadInterval = 60000; // milliseconds between two names

    void Start();
    void Stop();

private:
    void Run(ThreadItem& self, CompThreadQueue& queue); // the thread's body
    bool Take(std::string& name);                       // false when there is none left
    static void Request(const Value& name);

    ThreadItemPtr mThread;
    std::mutex mLock; // a stopped thread may still take a name while the next one runs
    std::optional<Queue<std::string>> mDownloadList;
};

} // namespace Orvan
