#pragma once

#include <chrono>
#include <vector>

#include "base/Event.h"
#include "base/SlotMap.h"
#include "base/Value.h"
#include "core/SEventSystem.h"
#include "core/log/Guard.h"

namespace Orvan {

using TimeHandler = Handler<void(const Value& data)>;

// A timer entry, pooled.
class BaseInfo : public SComponent {
    ORVAN_TYPE(BaseInfo, SComponent)

public:
    int Id = 0;
    int count = 0; // runs left, -1 for no end
    TimeHandler handler;
    Value CallbackData;
    bool IsVaild = true; // false once it has ended

    virtual void Do(); // calls the handler

protected:
    void OnDispose() override;
    // Runs the entry, which is due, and counts the run. What the handler throws is reported. True when
    // the interval begins anew.
    bool Run();
};

// Runs after a number of ticks.
class FrameInfo : public BaseInfo {
    ORVAN_TYPE(FrameInfo, BaseInfo)

public:
    using Moment = int;

    int frameInterval = 0;
    int startFrame = 0;

    virtual void Execute(int now);
};

// Runs after some seconds.
class TimeInfo : public BaseInfo {
    ORVAN_TYPE(TimeInfo, BaseInfo)

public:
    using Moment = float;

    float timeInterval = 0;
    float startTime = 0;

    virtual void Execute(float now);
};

// The entries of one kind. What handlers add runs from the next tick on; what they remove runs no more.
template <class T> class TimerInfos {
public:
    void Add(T* info) { mAdd.push_back(info); }

    void Remove(int id); // unknown ids are ignored

    // One tick: joins the added entries, drops the removed ones, runs those that are due. An entry takes
    // the place freed last, and places run in order.
    void Execute(typename T::Moment now);

    // Drops all entries at once; the one that is running may finish.
    void Clear();

private:
    SlotMap<int, T*> mInfos;
    std::vector<int> mDel;
    std::vector<T*> mAdd;
    std::vector<T*> mCleared; // by a handler, still to be disposed
    bool mExecuting = false;
};

// The clock that timers count by.
class IGameTime {
public:
    virtual int FrameCount() = 0;
    virtual float Time() = 0; // seconds
    virtual void OnUpdate(float ts) = 0;

protected:
    ~IGameTime() = default;
};

// The game clock: counts the ticks of `CompTimer`, so it stands still while the game is paused.
class ComGameNow : public SComponent, public IGameTime {
    ORVAN_TYPE(ComGameNow, SComponent)

public:
    int FrameCount() override { return static_cast<int>(frame); }
    float Time() override { return static_cast<float>(time); }
    void OnUpdate(float ts) override;

protected:
    void OnDispose() override {}

private:
    std::int64_t frame = 0;
    double time = 0;
};

// Frame and time timers over one clock. A repeating timer counts anew from the tick in which it ran.
class Timer {
public:
    void Init(IGameTime& time); // without entries

    TimeInfo* AddTime(float time, TimeHandler handler, int count, Value callbackData = {});
    FrameInfo* AddFrame(int frame, TimeHandler handler, int count, Value callbackData = {});

    // One run after `time` seconds or `frame` ticks. All give the timer's id.
    int RunTime(float time, TimeHandler handler, Value data = {});
    int RunFrame(int frame, TimeHandler handler, Value data = {});
    // Runs without end.
    int EveryTime(float timeinterval, TimeHandler handler);
    int EveryFrame(int frameinterval, TimeHandler handler);

    // At the next tick; 0, negative and unknown ids are ignored.
    void RemoveTime(int id) { mTimeInfos.Remove(id); }
    void RemoveFrame(int id) { mFrameInfos.Remove(id); }
    void Clear();

    // One tick: the clock, frame timers, time timers.
    void OnUpdate(float ts);

private:
    IGameTime& Clock() const; // throws `NullReference` before `Init`

    TimerInfos<FrameInfo> mFrameInfos;
    TimerInfos<TimeInfo> mTimeInfos;
    IGameTime* mTime = nullptr;
};

// The timers of the root entity. `Gamer::Get<CompTimer>()->RunFrame(...)`.
class CompTimer : public SComponent, public IUpdateComponent, public Timer {
    ORVAN_TYPE(CompTimer, SComponent)

public:
    void Update(float ts) override { OnUpdate(ts); }

protected:
    void OnDispose() override { Clear(); }
};

// Timer ids, and the time that deferred work may take in a frame.
class UtilTime {
public:
    using DateTime = std::chrono::system_clock::time_point;

    static int GetId() { return ++mAutoId; }            // ids of all timers, from 2
    static double DateDiffByMS(DateTime a, DateTime b); // never negative

    // True when more than `Settings::MainThreadQueueTime` lies between the time and `StartTimeByFrame`.
    static bool IsOverFrameTime(DateTime t);

    static inline DateTime StartTimeByFrame = DateTime::min(); // when deferred work has begun in this frame

private:
    static inline int mAutoId = 1;
};

// The timers that one owner has started on the root entity, for dropping them together.
class ComTimer {
public:
    int AddTime(float time, TimeHandler handler, Value data = {});
    int AddFrame(int frame, TimeHandler handler, Value data = {});
    int EveryTime(float time, TimeHandler handler);
    int EveryFrame(int frame, TimeHandler handler);

    void RemoveTime(int id);
    void RemoveFrame(int id);

    // These do nothing before the scripts have started.
    void ClearTime();
    void ClearFrame();
    void Clear();

private:
    std::vector<int> _listIDTime, _listIDFrame;
};

template <class T> void TimerInfos<T>::Execute(typename T::Moment now) {
    for (T* info : mAdd)
        mInfos.Set(info->Id, info);
    mAdd.clear();
    for (std::size_t i = 0; i < mDel.size(); ++i) { // a dropped handler may remove others
        const int id = mDel[i];
        T** found = mInfos.Find(id);
        if (!found) continue;
        T* info = *found;
        mInfos.Remove(id);
        info->Dispose();
    }
    mDel.clear();

    mExecuting = true;
    for (auto& [id, entry] : mInfos) {
        T* info = entry;
        const int key = id;
        if (info->IsVaild) RunGuarded([&] { info->Execute(now); });
        if (!info->IsVaild) mDel.push_back(key);
    }
    mExecuting = false;
    for (T* info : std::exchange(mCleared, {}))
        info->Dispose();
}

// The entry keeps its place until the next tick, so the others keep their order.
template <class T> void TimerInfos<T>::Remove(int id) {
    if (id <= 0) return;
    mDel.push_back(id);
    if (T** found = mInfos.Find(id)) (*found)->IsVaild = false;
}

template <class T> void TimerInfos<T>::Clear() {
    for (auto& [id, info] : mInfos)
        mCleared.push_back(info);
    mCleared.insert(mCleared.end(), mAdd.begin(), mAdd.end());
    mInfos.Clear();
    mAdd.clear();
    mDel.clear();
    if (mExecuting) return;
    for (T* info : std::exchange(mCleared, {}))
        info->Dispose();
}

} // namespace Orvan
