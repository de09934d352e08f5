#pragma once

#include "core/startup/TaskMgr.h"
#include "engine/Routine.h"
#include "io/assets/Resource.h"

namespace Orvan {

// The tasks that bring up the scene's services and the scripts, in their order.

// Sets up camera, views and touch. Ends at once; the second half runs in the next frame.
class TaskInit : public TaskBase {
public:
    void OnStart() override;
    static Component* Add(const TypeInfo& type); // makes a behaviour on the scene's root object

private:
    static Routine Init();
};

// Shows the native classes to the scripts.
class TaskLuaBind : public TaskBase {
public:
    void OnStart() override;
    bool IsWait() override { return mIsWait; }

private:
    static Routine Bind(std::shared_ptr<TaskLuaBind> self);

    bool mIsWait = true;
};

// Loads the base script and the configuration tables, and starts the script VM.
class TaskLua : public TaskBase {
public:
    static inline Ref<Resource> Res; // the base script, held for the rest of the run
    static inline bool IsEnd = false;

    void OnStart() override;
    bool IsWait() override { return !IsEnd; }
    static std::optional<Bytes> LoadByte(const std::string& path); // ".lua" may be left out

private:
    static Routine Load();
};

// Registers the UI modules that scripts drive.
class TaskFacade : public TaskBase {
public:
    void OnStart() override;
};

// Runs the start scripts; then the game has started.
class TaskLuaStarter : public TaskBase {
public:
    void OnStart() override;
    void OnEnd() override;
    bool IsWait() override; // for the scripts' `FinishRequire`; says so when that takes long

private:
    double mStart = 0; // 0: has been said
};

} // namespace Orvan
