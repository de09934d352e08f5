#pragma once

#include <memory>

#include "core/Singleton.h"
#include "engine/Component.h"
#include "script/runtime/ScriptState.h"

namespace Orvan {

// Owner of the script VM: brings it up step by step during start-up, loads modules and calls global script
// functions. A script error reaches the caller as a `ScriptException`. Main thread only.
class LuaMgr : public QSingleton<LuaMgr> {
    ORVAN_TYPE(LuaMgr, Object)

public:
    LuaMgr(); // opens the VM; no script runs yet

    bool IsLoaded = false; // the first start script has run

    // Start-up: registers the native classes over some frames, then what script routines need.
    Routine LoadBind(Behaviour* root);
    // Start-up: opens the native modules and runs the base script, in one step.
    Routine Init(Behaviour* root);
    void Init() {}
    void InitStart();

    // Runs the module's file if it has not been loaded; ".lua" may stand in the name.
    void RequireFile(const std::string& file);

    // Calls the function at a dotted path such as "Starter.Init"; does nothing when there is none.
    template <class... Args> void CallFunctionObj(std::string_view funcName, const Args&... objs) {
        static_assert(sizeof...(Args) <= 8);
        if (luaState) luaState->Call(funcName, objs...);
    }

    // The same with 1 to 8 values of a list; null stands for no values. Logs an error for any other count.
    void CallFunctionParem(std::string_view funcName, const ValueList* objs);
    // Calls luaModule[funcName](luaModule, args...) with at most 6 values, when it is a function.
    static void CallLuaFunction(const ScriptTable& luaModule, const std::string& funcName,
                                const ValueList& args = {});

    bool IsHasFunction(std::string_view fun, const ValueList& args = {});
    ScriptFunction GetFunction(std::string_view funcName); // empty when there is none
    ScriptTable GetTable(std::string_view file);           // likewise

    Behaviour& Root() const { return *mRoot; } // runs routines; throws `NullReference` before start-up
    Script::State* GetState() { return luaState.get(); }
    Script::State* GetLuaState() { return luaState.get(); }

    // The list of modules that the start scripts want: they are loaded in order, as many in a frame as there
    // is time for, then the scripts get the event `LoadLuaFinish` with the index.
    void AddRequire(const std::string& path);
    void Finish(int index);
    bool IsFinish() const { return mIsFinish; }
    void LuaGC(); // a full garbage collection
    void Update(float /*ts*/) {}

    // Calls "Starter.Quit" and closes the VM. Without that function the VM goes on.
    void Shutdown();
    void Dispose() override; // closes the VM in any case, so that the next instance can open its own

    virtual void Bind();
    virtual void OpenLibs();

private:
    void Load(const Value& o);
    void Finish(const Value& o);

    std::unique_ptr<Script::State> luaState;
    Ref<Behaviour> mRoot;
    bool mIsFinish = false;
};

} // namespace Orvan
