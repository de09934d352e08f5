#pragma once

#include <coroutine>
#include <exception>
#include <functional>
#include <memory>

#include "base/Object.h"

namespace Orvan {

class Behaviour;

// Something that ends in a later frame; routines can wait for it.
class AsyncOperation {
public:
    virtual ~AsyncOperation() = default;
    virtual bool IsDone() const = 0;
};

// What a routine waits for: `co_await NextFrame();` and so on, an `AsyncOperation`, or another routine.
struct NextFrame {};

struct EndOfFrame {};

struct WaitSeconds {
    float seconds; // of game time
};

// A function that runs over several frames. Made by calling a coroutine that returns it, run by
// `Behaviour::StartRoutine`; an argument taken by reference must outlive it.
class Routine {
public:
    struct State;
    struct promise_type;
    explicit Routine(std::coroutine_handle<promise_type> handle);
    std::shared_ptr<State> Take() { return std::move(mState); }

private:
    std::shared_ptr<State> mState;
};

// A started routine, for stopping it and for waiting. Empty when there is none.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit RoutineHandle(std::shared_ptr<Routine::State> state) : mState(std::move(state)) {}
    explicit operator bool() const { return mState != nullptr; }
    bool IsDone() const;

private:
    friend class Behaviour;
    friend struct Routine::promise_type;
    std::shared_ptr<Routine::State> mState;
};

struct Routine::State {
    std::coroutine_handle<promise_type> handle;
    Behaviour* owner = nullptr;   // valid while the routine is in the engine's list
    bool endOfFrame = false;      // waits for it
    std::function<bool()> until;  // otherwise: asked every frame, empty for no wait
    std::shared_ptr<State> inner; // the routine it waits for, run in its place
    std::exception_ptr failure;
    bool stopped = false;
    bool running = false;

    ~State();
    bool IsDone() const;
    void Stop(); // at once, or when the running step ends
    // Runs to the next wait; throws what the step threw.
    void Step();
};

struct Routine::promise_type {
    State* state = nullptr;
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { state->failure = std::current_exception(); }
    std::suspend_always await_transform(NextFrame);
    std::suspend_always await_transform(EndOfFrame);
    std::suspend_always await_transform(WaitSeconds wait);
    std::suspend_always await_transform(std::shared_ptr<AsyncOperation> operation);
    std::suspend_always await_transform(const RoutineHandle& other); // a started one
    std::suspend_always await_transform(Routine inner);              // starts it here
};

} // namespace Orvan
