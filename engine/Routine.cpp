/*
 * Runs coroutines step by step: an await_transform overload notes in the shared State what the
 * coroutine waits for, and State::Step resumes it up to its next wait. Step doesn't check
 * endOfFrame or until itself; its caller has to. A routine that is awaited directly becomes inner
 * and is stepped in the place of the outer one.
 */
#include "engine/Routine.h"

#include "engine/EngineLoop.h"

namespace Orvan {

Routine::Routine(std::coroutine_handle<promise_type> handle) : mState(std::make_shared<State>()) {
    mState->handle = handle;
    handle.promise().state = mState.get();
}

bool RoutineHandle::IsDone() const {
    return !mState || mState->IsDone();
}

Routine::State::~State() {
    if (handle) handle.destroy();
}

bool Routine::State::IsDone() const {
    return stopped || !handle || handle.done();
}

// A coroutine can't be destroyed while it executes, so during a step only the flag is set; Step
// calls this again at its end.
void Routine::State::Stop() {
    stopped = true;
    if (inner) inner->Stop();
    if (running || !handle) return;
    std::exchange(handle, nullptr).destroy();
}

void Routine::State::Step() {
    running = true;
    do {
        if (inner) { // the routine waited for runs in this one's place
            try {
                inner->Step();
            } catch (...) { // ends this one, too
                failure = std::current_exception();
                break;
            }
            // The inner wait becomes this one's, so the caller needs to look only at the outermost
            // state.
            endOfFrame = inner->endOfFrame;
            until = std::move(inner->until);
            if (stopped || !inner->IsDone()) break;
            inner.reset();
        }
        endOfFrame = false;
        until = nullptr;
        handle.resume();
    } while (inner && !stopped && !failure);
    running = false;
    if (stopped || failure || handle.done()) Stop();
    if (failure) std::rethrow_exception(std::exchange(failure, nullptr));
}

std::suspend_always Routine::promise_type::await_transform(NextFrame) {
    return await_transform(WaitSeconds{0});
}

std::suspend_always Routine::promise_type::await_transform(EndOfFrame) {
    state->endOfFrame = true;
    return {};
}

std::suspend_always Routine::promise_type::await_transform(WaitSeconds wait) {
    // Both conditions must hold, so even 0 seconds last beyond the current frame: a wait begun in
    // frame 7 ends in frame 8 at the earliest.
    state->until = [due = EngineTime::Time() + static_cast<double>(wait.seconds),
                    frame = EngineTime::FrameCount()] {
        return EngineTime::FrameCount() > frame && EngineTime::Time() >= due;
    };
    return {};
}

std::suspend_always Routine::promise_type::await_transform(std::shared_ptr<AsyncOperation> operation) {
    state->until = [operation = std::move(operation)] { return !operation || operation->IsDone(); };
    return {};
}

std::suspend_always Routine::promise_type::await_transform(const RoutineHandle& other) {
    state->until = [other] { return other.IsDone(); };
    return {};
}

std::suspend_always Routine::promise_type::await_transform(Routine inner) {
    state->inner = inner.Take();
    return {};
}

} // namespace Orvan
