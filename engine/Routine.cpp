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
            inner->Step();
            wait = inner->wait;
            until = std::move(inner->until);
            if (!inner->IsDone()) break;
            inner.reset();
        }
        until = nullptr;
        handle.resume();
        if (failure) {
            running = false;
            stopped = true;
            std::rethrow_exception(std::exchange(failure, nullptr));
        }
    } while (inner && !stopped);
    running = false;
    if (stopped) Stop();
}

std::suspend_always Routine::promise_type::await_transform(NextFrame) {
    state->wait = State::Wait::NextFrame;
    return {};
}

std::suspend_always Routine::promise_type::await_transform(EndOfFrame) {
    state->wait = State::Wait::EndOfFrame;
    return {};
}

std::suspend_always Routine::promise_type::await_transform(WaitSeconds wait) {
    state->wait = State::Wait::Until;
    state->until = [due = EngineTime::Time() + static_cast<double>(wait.seconds)] {
        return EngineTime::Time() >= due;
    };
    return {};
}

std::suspend_always Routine::promise_type::await_transform(std::shared_ptr<AsyncOperation> operation) {
    state->wait = State::Wait::Until;
    state->until = [operation = std::move(operation)] { return !operation || operation->IsDone(); };
    return {};
}

std::suspend_always Routine::promise_type::await_transform(const RoutineHandle& other) {
    state->wait = State::Wait::Until;
    state->until = [other] { return other.IsDone(); };
    return {};
}

std::suspend_always Routine::promise_type::await_transform(Routine inner) {
    state->inner = inner.Take();
    return {};
}

} // namespace Orvan
