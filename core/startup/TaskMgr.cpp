/*
 * Runs queued tasks one at a time: a frame steps the current task, and a finished one gives way to
 * the next a frame later.
 */
#include "core/startup/TaskMgr.h"

namespace Orvan {

ORVAN_DEFINE(TaskMgr)

bool TaskBase::Run() {
    // A throw in OnStart leaves mState at Start, so the next call starts again; with IsWait false
    // one call goes through to OnEnd.
    if (mState == TaskState::Start) {
        OnStart();
        mState = TaskState::Wait;
    }
    if (mState == TaskState::Wait) {
        if (IsWait()) return false;
        mState = TaskState::End;
    }
    if (mState != TaskState::End) return false;
    OnEnd();
    return true;
}

void TaskMgr::Clear() {
    _isRunning = false;
    if (const std::shared_ptr<TaskBase> task = std::exchange(mCurrent, nullptr)) task->Clear();
    mQueueTasks.Clear();
}

void TaskMgr::Frame() {
    if (!_isRunning) return;
    const bool isFirstRun = !mCurrent;
    if (isFirstRun) {
        if (mQueueTasks.empty()) return;
        mCurrent = mQueueTasks.Dequeue();
    }
    const std::shared_ptr<TaskBase> task = mCurrent; // the task may clear the runner
    if (!task->Run() || mCurrent != task) return;
    mCurrent = nullptr;
    if (!isFirstRun) _isRunning = !mQueueTasks.empty();
}

} // namespace Orvan
