#include "core/ThreadQueue.h"

#include "core/SEntity.h"
#include "core/Timer.h"
#include "core/log/Guard.h"
#include "core/log/UtilLog.h"
#include "core/log/UtilReport.h"
#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(CompThread)
ORVAN_DEFINE(CompThreadQueue)

namespace {

const ObjectSystem<CompThread> kThreadSystem;
const ObjectSystem<CompThreadQueue> kThreadQueueSystem;

} // namespace

ThreadItem::~ThreadItem() {
    Stop();
    Join();
}

void ThreadItem::Start() {
    if (Running) return;
    Join(); // an earlier run
    Running = true;
    mEnded = false;
    m_thread = std::thread([this] {
        try {
            m_callback(*this);
        } catch (const std::exception& failure) {
            UtilReport::ReportError(failure);
        }
        mEnded = true;
    });
}

void ThreadItem::Stop() {
    {
        std::lock_guard guard(mLock);
        Running = false;
    }
    mWake.notify_all();
    if (m_wake) m_wake();
}

void ThreadItem::Join() {
    if (m_thread.joinable()) m_thread.join();
}

void ThreadItem::Sleep(int t) {
    std::unique_lock guard(mLock);
    mWake.wait_for(guard, std::chrono::milliseconds(t), [this] { return !Running; });
}

std::string ThreadItem::ToText() const {
    return "ThreadItem " + std::to_string(id);
}

ThreadItemPtr CompThread::AddThread(ThreadCallback callback, std::function<void()> wake) {
    auto item = std::make_shared<ThreadItem>(std::move(callback), std::move(wake));
    std::lock_guard guard(mLock);
    mList.push_back(item);
    return item;
}

void CompThread::RemoveThread(const ThreadItemPtr& t) {
    if (!t) return;
    t->Stop();
    {
        std::lock_guard guard(mLock);
        if (std::erase(mList, t) > 0) mRemoved.push_back(t);
    }
    UtilLog::LogSpecial("thread remove " + t->ToText());
}

void CompThread::Clear() {
    UtilLog::LogSpecial("Clear ========================");
    std::vector<ThreadItemPtr> list, removed;
    {
        std::lock_guard guard(mLock);
        list.swap(mList);
        removed.swap(mRemoved);
    }
    for (const ThreadItemPtr& item : list) {
        UtilLog::LogInfo("abort " + item->ToText());
        item->Stop();
    }
    list.insert(list.end(), removed.begin(), removed.end());
    for (const ThreadItemPtr& item : list)
        item->Join();
}

void CompThread::Update(float) {
    std::vector<ThreadItemPtr> ended; // die outside the lock
    std::lock_guard guard(mLock);
    std::erase_if(mRemoved, [&](ThreadItemPtr& item) {
        if (item->HasEnded()) ended.push_back(std::move(item));
        return !item;
    });
}

void CompThreadQueue::Jobs::Add(ThreadQueueItem item) {
    std::lock_guard guard(lock);
    items.Enqueue(std::move(item));
}

bool CompThreadQueue::Jobs::Take(ThreadQueueItem& item) {
    std::lock_guard guard(lock);
    if (items.empty()) return false;
    item = items.Dequeue();
    return true;
}

std::size_t CompThreadQueue::Jobs::Count() {
    std::lock_guard guard(lock);
    return items.size();
}

void CompThreadQueue::Start() {
    Clear(); // what came in after the last end
    mThread = Gamer::Get<CompThread>()->AddThread([this](ThreadItem& worker) { Run(worker); });
    mThread->Start();
}

void CompThreadQueue::AddThreadQueue(Value o, ThreadHandler threadHandler, ThreadHandler mainHandler) {
    mQueue.Add({std::move(o), std::move(threadHandler), std::move(mainHandler), false});
}

void CompThreadQueue::AddMainQueue(Value o, ThreadHandler hander, eQueueType type, bool isNext) {
    mAllQueue[static_cast<int>(type)].Add({std::move(o), {}, std::move(hander), isNext});
}

void CompThreadQueue::Run(ThreadItem& worker) {
    while (worker.Running) {
        ThreadQueueItem item;
        if (!mQueue.Take(item)) {
            worker.Sleep(10);
            continue;
        }
        try {
            item.threadHandler(item.o);
            if (item.mainHandler) mFinish.Add(std::move(item));
        } catch (const std::exception& failure) {
            UtilReport::ReportError(failure);
        }
    }
}

void CompThreadQueue::Serve(Jobs& jobs) {
    ThreadQueueItem item;
    for (std::size_t left = jobs.Count(); left > 0 && jobs.Take(item); --left) {
        RunGuarded([&] { item.mainHandler(item.o); });
        if (item.IsNext || UtilTime::IsOverFrameTime(EngineTime::Now())) return;
    }
}

void CompThreadQueue::Update(float) {
    UtilTime::StartTimeByFrame = EngineTime::Now();
    Serve(mAllQueue[static_cast<int>(eQueueType::Main)]);
    Serve(mFinish);
    Serve(mAllQueue[static_cast<int>(eQueueType::Backstage)]);
}

void CompThreadQueue::Clear() {
    for (Jobs* jobs : {&mQueue, &mFinish, &mAllQueue[0], &mAllQueue[1]}) {
        ThreadQueueItem dropped;
        while (jobs->Take(dropped)) {
        }
    }
}

void CompThreadQueue::OnDispose() {
    if (mThread) {
        mThread->Stop();
        mThread->Join();
        mThread = nullptr;
    }
    Clear();
}

} // namespace Orvan
