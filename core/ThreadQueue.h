#pragma once

#include <atomic>
#include <condition_variable>
#include <functional>
#include <memory>
#include <mutex>
#include <thread>
#include <vector>

#include "base/Queue.h"
#include "base/Value.h"
#include "core/SEventSystem.h"

namespace Orvan {

class ThreadItem;
using ThreadCallback = std::function<void(ThreadItem& self)>;

// One background thread. Its body loops while `Running` is set. The end of the item waits for the thread.
class ThreadItem {
public:
    // `wake` ends a call that the body may be blocked in. It may run at any time, more than once.
    explicit ThreadItem(ThreadCallback callback, std::function<void()> wake = {})
        : m_callback(std::move(callback)),
          m_wake(std::move(wake)) {}

    ~ThreadItem();

    const int id = autoId++;
    std::atomic<bool> Running = false;

    void Start(); // once
    void Stop();  // tells the body to end and wakes it
    void Clear() { Stop(); }
    void Join();
    bool HasEnded() const { return mEnded; }

    // For the body: sleeps so many milliseconds, or until `Stop`.
    void Sleep(int t);

    std::string ToText() const;

private:
    static inline std::atomic<int> autoId = 1;

    ThreadCallback m_callback;
    std::function<void()> m_wake;
    std::thread m_thread;
    std::atomic<bool> mEnded = true;
    std::mutex mLock;
    std::condition_variable mWake;
};

using ThreadItemPtr = std::shared_ptr<ThreadItem>;

// The system's background threads. For any thread.
class CompThread : public SComponent, public IUpdateComponent {
    ORVAN_TYPE(CompThread, SComponent)

public:
    // Not started; `wake` as for the item.
    ThreadItemPtr AddThread(ThreadCallback callback, std::function<void()> wake = {});
    void RemoveThread(const ThreadItemPtr& t); // tells it to end, does not wait
    void Clear();                              // ends all and waits for them

    void Update(float ts) override; // lets go of removed threads that have ended

protected:
    void OnDispose() override { Clear(); }

private:
    std::mutex mLock;
    std::vector<ThreadItemPtr> mList, mRemoved;
};

using ThreadHandler = std::function<void(const Value& o)>;

enum class eQueueType { Main, Backstage };

// A job for the worker thread, or a call put off to a later frame.
struct ThreadQueueItem {
    Value o;
    ThreadHandler threadHandler; // on the worker
    ThreadHandler mainHandler;   // on the main thread
    bool IsNext = false;         // nothing more of its queue in the same frame
};

// The worker thread, and calls put off to later frames on the main thread. What a handler throws is
// reported; a job that has failed on the worker gets no main-thread step.
class CompThreadQueue : public SComponent, public IUpdateComponent {
    ORVAN_TYPE(CompThreadQueue, SComponent)

public:
    void Start();

    // For any thread. Both handlers get `o`; there need not be a mainHandler. What they hold must be safe
    // to use on the worker: values and shared pointers, no `Ref`.
    void AddThreadQueue(Value o, ThreadHandler threadHandler, ThreadHandler mainHandler = {});
    // Main thread only.
    void AddMainQueue(Value o, ThreadHandler hander, eQueueType type = eQueueType::Main, bool isNext = false);

    // The Main queue, finished jobs, the Backstage queue: at least one of each, more while there is time
    // (`UtilTime::IsOverFrameTime`).
    void Update(float ts) override;

protected:
    void OnDispose() override;

private:
    // Handlers never run under a lock.
    struct Jobs {
        std::mutex lock;
        Queue<ThreadQueueItem> items;

        void Add(ThreadQueueItem item);
        bool Take(ThreadQueueItem& item); // false when empty
        std::size_t Count();
    };

    void Run(ThreadItem& worker); // its body
    void Clear();
    static void Serve(Jobs& jobs);

    ThreadItemPtr mThread;
    Jobs mQueue, mFinish;
    Jobs mAllQueue[2]; // by eQueueType
};

} // namespace Orvan
