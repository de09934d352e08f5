/*
 * Calls handlers after a delay, counted in ticks or in seconds, once or repeatedly. Each tick
 * moves the clock on and then offers the new moment to the frame entries and after them to the
 * time entries; an entry that is due calls its handler and counts the run. A clock must be set by
 * `Init` before entries can be added. `ComTimer` passes its calls on to the root entity's timer
 * and keeps the ids, so that one owner can drop its own timers together.
 */
#include "core/Timer.h"

#include <algorithm>

#include "core/SEntity.h"
#include "core/Settings.h"

namespace Orvan {

ORVAN_DEFINE(BaseInfo)
ORVAN_DEFINE(FrameInfo)
ORVAN_DEFINE(TimeInfo)
ORVAN_DEFINE(ComGameNow)
ORVAN_DEFINE(CompTimer)

namespace {

const ObjectSystem<CompTimer> kTimerSystem;

void Forget(std::vector<int>& ids, int id) {
    std::erase(ids, id);
}

template <class T> T* NewInfo(TimeHandler handler, int count, Value callbackData) {
    T* info = SComponentFactory::Create<T>();
    info->Id = UtilTime::GetId();
    info->count = count;
    info->handler = std::move(handler);
    info->CallbackData = std::move(callbackData);
    return info;
}

// An id stays listed after its timer has ended. Removing it later does no harm, as ids count up
// and the timer ignores unknown ones.
int Remember(std::vector<int>& ids, int id) {
    ids.push_back(id);
    return id;
}

} // namespace

void BaseInfo::Do() {
    if (handler) handler(CallbackData);
}

// The count is checked after the call, so an entry added with 0 still runs once. A count of 3
// gives three runs, and -1 stays as it is and restarts the interval. Below -1 the result is false,
// the start is not moved, and the entry stays due at each later tick.
bool BaseInfo::Run() {
    RunGuarded([this] { Do(); });
    if (count < -1) return false; // runs again at every tick
    if (count > 0) --count;
    if (count == 0) {
        // The handler is let go right after the last run, not only when the entry is disposed.
        handler = nullptr;
        IsVaild = false;
    }
    return true;
}

void BaseInfo::OnDispose() {
    handler = nullptr;
    CallbackData = {};
}

void FrameInfo::Execute(int now) {
    if (now - startFrame >= frameInterval && Run()) startFrame = now;
}

// The next interval starts at the moment of the run: with a start of 1.0 and an interval of 0.5, a
// tick at 1.7 runs the entry and the next run is due at 2.2. Missed runs are not made up.
void TimeInfo::Execute(float now) {
    if (now >= startTime + timeInterval && Run()) startTime = now;
}

void ComGameNow::OnUpdate(float ts) {
    // Summed as a double, since small steps would lose precision in a float that has grown large.
    time += static_cast<double>(ts);
    ++frame;
}

// The old entries go first, because their start values belong to the former clock. The clock is
// not owned and must outlive its use here.
void Timer::Init(IGameTime& time) {
    Clear();
    mTime = &time;
}

IGameTime& Timer::Clock() const {
    if (!mTime) throw NullReference("the timer has no clock");
    return *mTime;
}

TimeInfo* Timer::AddTime(float time, TimeHandler handler, int count, Value callbackData) {
    // The clock is read before the entry is created, so a missing clock throws with nothing taken.
    const float now = Clock().Time();
    auto* info = NewInfo<TimeInfo>(std::move(handler), count, std::move(callbackData));
    info->timeInterval = time;
    info->startTime = now;
    mTimeInfos.Add(info);
    return info;
}

FrameInfo* Timer::AddFrame(int frame, TimeHandler handler, int count, Value callbackData) {
    const int now = Clock().FrameCount();
    auto* info = NewInfo<FrameInfo>(std::move(handler), count, std::move(callbackData));
    info->frameInterval = frame;
    info->startFrame = now;
    mFrameInfos.Add(info);
    return info;
}

int Timer::RunTime(float time, TimeHandler handler, Value data) {
    return AddTime(time, std::move(handler), 1, std::move(data))->Id;
}

int Timer::RunFrame(int frame, TimeHandler handler, Value data) {
    return AddFrame(frame, std::move(handler), 1, std::move(data))->Id;
}

int Timer::EveryTime(float timeinterval, TimeHandler handler) {
    return AddTime(timeinterval, std::move(handler), -1)->Id;
}

int Timer::EveryFrame(int frameinterval, TimeHandler handler) {
    return AddFrame(frameinterval, std::move(handler), -1)->Id;
}

void Timer::Clear() {
    mFrameInfos.Clear();
    mTimeInfos.Clear();
}

void Timer::OnUpdate(float ts) {
    if (!mTime) return;
    mTime->OnUpdate(ts);
    // A time entry that a frame handler adds joins in this same tick, as the time entries take
    // their turn second.
    mFrameInfos.Execute(mTime->FrameCount());
    mTimeInfos.Execute(mTime->Time());
}

double UtilTime::DateDiffByMS(DateTime a, DateTime b) {
    using Ms = std::chrono::duration<double, std::milli>; // whole ticks would overflow
    return std::abs((Ms(a.time_since_epoch()) - Ms(b.time_since_epoch())).count());
}

// Before `StartTimeByFrame` is first set it is the smallest time point, so the present time lies
// centuries away from it.
bool UtilTime::IsOverFrameTime(DateTime t) {
    return DateDiffByMS(t, StartTimeByFrame) > static_cast<double>(Settings::MainThreadQueueTime);
}

int ComTimer::AddTime(float time, TimeHandler handler, Value data) {
    return Remember(_listIDTime, Gamer::Get<CompTimer>()->RunTime(time, std::move(handler), std::move(data)));
}

int ComTimer::AddFrame(int frame, TimeHandler handler, Value data) {
    return Remember(_listIDFrame,
                    Gamer::Get<CompTimer>()->RunFrame(frame, std::move(handler), std::move(data)));
}

int ComTimer::EveryTime(float time, TimeHandler handler) {
    return Remember(_listIDTime, Gamer::Get<CompTimer>()->EveryTime(time, std::move(handler)));
}

int ComTimer::EveryFrame(int frame, TimeHandler handler) {
    return Remember(_listIDFrame, Gamer::Get<CompTimer>()->EveryFrame(frame, std::move(handler)));
}

void ComTimer::RemoveTime(int id) {
    Forget(_listIDTime, id);
    if (const auto timer = Gamer::Get<CompTimer>()) timer->RemoveTime(id);
}

void ComTimer::RemoveFrame(int id) {
    Forget(_listIDFrame, id);
    if (const auto timer = Gamer::Get<CompTimer>()) timer->RemoveFrame(id);
}

void ComTimer::ClearTime() {
    if (!Settings::IsStarter) return;
    // `RemoveTime` only marks entries, and their handlers are let go at a later tick, so no
    // handler's end can change the list during this loop.
    if (const auto timer = Gamer::Get<CompTimer>()) {
        for (const int id : _listIDTime)
            timer->RemoveTime(id);
    }
    _listIDTime.clear();
}

void ComTimer::ClearFrame() {
    if (!Settings::IsStarter) return;
    if (const auto timer = Gamer::Get<CompTimer>()) {
        for (const int id : _listIDFrame)
            timer->RemoveFrame(id);
    }
    _listIDFrame.clear();
}

void ComTimer::Clear() {
    ClearTime();
    ClearFrame();
}

} // namespace Orvan
