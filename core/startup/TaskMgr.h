#pragma once

#include "base/Queue.h"
#include "core/Singleton.h"
#include "engine/Component.h"

namespace Orvan {

enum class TaskState { Start, Wait, End, Error };

// A step of start-up. Held by shared pointers, so that its routines and callbacks may outlast the runner.
class TaskBase : public std::enable_shared_from_this<TaskBase> {
public:
    virtual ~TaskBase() = default;

    // Goes on with the task; true when it has finished. After a failure the next call repeats the step.
    virtual bool Run();
    virtual void OnStart() {}
    virtual void OnEnd() {}
    virtual bool IsWait() { return false; }          // asked each frame between start and end
    virtual bool IsInHurry() const { return false; } // has many things to do, one a frame
    virtual void Clear() {}
    TaskState mState = TaskState::Start;

protected:
    // Shares the task with what runs on after a call.
    template <class T> std::shared_ptr<T> Share(T*) {
        return std::static_pointer_cast<T>(shared_from_this());
    }
};

// Runs tasks one after the other, one step a frame.
class TaskMgr : public QSingleton<TaskMgr> {
    ORVAN_TYPE(TaskMgr, Object)

public:
    void Init(Behaviour* root) { mRoot = root; }
    void AddTask(std::shared_ptr<TaskBase> task) { mQueueTasks.Enqueue(std::move(task)); }
    void Run() { _isRunning = true; }

    // Stays set when the last task ends in its first frame.
    bool IsRunning() const { return _isRunning; }
    void SetRunning(bool running) { _isRunning = running; }
    bool IsInHurry() const { return mCurrent && mCurrent->IsInHurry(); }
    void Clear(); // drops all tasks
    void Frame();

private:
    Queue<std::shared_ptr<TaskBase>> mQueueTasks;
    std::shared_ptr<TaskBase> mCurrent;
    Ref<Behaviour> mRoot;
    bool _isRunning = false;
};

} // namespace Orvan
