#pragma once

#include <array>
#include <atomic>
#include <exception>
#include <mutex>
#include <string>

#include "core/modules/ScriptHost.h"
#include "script/runtime/Stack.h"

namespace Orvan::Script {

// The one script VM: opens and closes it, reads script files through `OrvanLua::handler` alone, and
// guards every way in and out. Main thread only.
class State final : public ScriptHost {
public:
    State(); // throws when there is one already
    ~State() override;
    static State* Current() { return sCurrent; }

    // The VM as the running script sees it.
    static lua_State* Running() { return sRunning; }

    // Makes a native module's table a global and lets `require` find it.
    void OpenLibrary(const std::string& name, lua_CFunction open);
    // Runs the base script and takes the classes of vectors and colours from it.
    void Start();
    bool HasStarted() const { return keys.valueClasses.back() != 0; }

    void Collect(); // a full garbage collection

    // Calls a function by its dotted name; logs and gives an R() when there is none.
    template <class R = void, class... Args> R Call(std::string_view name, const Args&... args);
    // Calls table[name](table, args...); gives an R() when there is no such function.
    template <class R = void, class... Args>
    R CallMethod(const ScriptTable& table, const std::string& name, const Args&... args);

    ScriptFunction FindFunction(std::string_view name) override;
    ScriptTable FindTable(std::string_view name) override;
    ScriptTable NewTable() override;

    // Script functions and tables that native code holds at the moment.
    static int ReferenceCount() { return sReferences; }

    // Whether a script function that native code has called is still running.
    bool IsBusy() const { return mDepth > 0; }

    // Whether scripts have taken most of the native stack since native code called them.
    static bool IsStackLow();

    // What the runtime keeps in the VM's registry: numbers for `lua_rawgeti`.
    struct Keys {
        int handler, getField; // error handler; reading a field with its metamethods
        int objects;           // weak table from native address to script object
        int newLong, newUnsigned, kindOfLong;
        std::array<int, static_cast<int>(ValueType::Count)> valueClasses{};
        std::array<const void*, static_cast<int>(ValueType::Count)> valueClassesAt{};
        std::vector<int> classes; // metatables of bound classes, by type index; 0: not bound
        std::vector<int> nearest; // the same with the nearest bound base, filled at need
    };

    Keys keys;

private:
    friend class Frame;
    friend class Reference;
    friend int Fail(lua_State* L, const std::exception& failure);
    template <auto Body> friend int Entry(lua_State* L);

    static inline State* sCurrent = nullptr;
    static inline lua_State* sRunning = nullptr;
    static inline const char* sStackStart = nullptr;          // at the outermost call into scripts
    static inline std::atomic<std::uint32_t> sGeneration = 0; // changes when the VM closes
    static inline std::atomic<int> sReferences = 0;

    // Registry keys of references that have ended, on whatever thread. The VM takes them back when it makes
    // a new one or collects.
    static inline std::mutex sEndedLock;
    static inline std::vector<int>& sEnded =
        *new std::vector<int>; // never destroyed: static handles use it last

    static void TakeBackEnded();
    static void LogMissing(std::string_view function);

    // A native function that a coroutine calls works on the coroutine's own stack, however it ends: the VM's
    // own errors pass it, too.
    class OnStack {
    public:
        explicit OnStack(lua_State* L) : mOuter(std::exchange(sRunning, L)) {}
        ~OnStack() { sRunning = mOuter; }
        OnStack(const OnStack&) = delete;
        OnStack& operator=(const OnStack&) = delete;

    private:
        lua_State* const mOuter;
    };

    // The last native failure that went into a script, to know it again when it comes out.
    struct Failure {
        std::string text;
        std::exception_ptr cause;
        bool isListed = false;
    };

    lua_State* const L;
    static constexpr int kDeepest = 150; // of calls into scripts within each other: the native stack ends
    int mDepth = 0;
    Failure mFailure;
};

// One protected call: an error handler at the bottom, values above it. Takes everything off the stack at
// its end. Throws `ScriptException` when the scripts have ended.
class Frame {
public:
    explicit Frame(int values) // room for so many
        : L(State::sRunning),
          mState(State::sCurrent),
          mTop(L ? lua_gettop(L) : 0) {
        if (!mState) throw ScriptException("the scripts have ended");
        if (values > 8) Reserve(L, values + 2); // less is always there
        lua_rawgeti(L, LUA_REGISTRYINDEX, mState->keys.handler);
    }

    ~Frame() { lua_settop(L, mTop); }
    Frame(const Frame&) = delete;
    Frame& operator=(const Frame&) = delete;

    // Puts what stands under the dotted name on the stack; false when it is nil.
    bool PushNamed(std::string_view name);
    // Replaces the key on top by the field of the table at `index`.
    void GetField(int index);

    // Calls the function below its arguments. An error is listed once and thrown as `ScriptException`.
    void Run(int arguments, int results) {
        if (mState->mDepth == State::kDeepest) ThrowTooDeep();
        if (mState->mDepth++ == 0) {
            mState->mFailure.text.clear();
            State::sStackStart = static_cast<const char*>(__builtin_frame_address(0));
        }
        const int status = lua_pcall(L, arguments, results, mTop + 1);
        --mState->mDepth;
        State::sRunning = L;
        if (status != 0) ThrowError();
    }

    // The same when nothing but the function and its arguments has been pushed. Gives the first result.
    template <class R> R RunAll() {
        const int arguments = lua_gettop(L) - First();
        if constexpr (std::is_void_v<R>) {
            Run(arguments, 0);
        } else {
            Run(arguments, 1);
            return Slot<R>::Get(L, -1);
        }
    }

    int First() const { return mTop + 2; } // index of the first value

    lua_State* const L;

private:
    [[noreturn]] void ThrowError();
    [[noreturn]] static void ThrowTooDeep();

    State* const mState;
    const int mTop;
};

// Turns a native failure into the text of a script error, put on the stack. Always gives -1.
int Fail(lua_State* L, const std::exception& failure);

// Handler of all protected calls: the error as a text, with the way to it.
int AddTraceback(lua_State* L);

// Runs a chunk of the runtime's own with the arguments on top of the stack.
void RunOwn(lua_State* L, const char* chunk, int arguments, int results);

// Leaves scripts only what they may do. `Fence.cpp` says what that is.
void OpenFence(lua_State* L);

// Runs a native body for a script. It gives the number of its results; what it throws becomes the script's
// error, raised when no native object of the body is left.
template <auto Body> int Entry(lua_State* L);

template <class R, class... Args> R Call(const ScriptFunction& function, const Args&... args) {
    if (!function) return R();
    Frame frame(sizeof...(Args) + 1);
    Push(frame.L, function); // the handle may go away while the function runs
    (Push(frame.L, args), ...);
    return frame.RunAll<R>();
}

template <class R, class... Args> R State::Call(std::string_view name, const Args&... args) {
    Frame frame(sizeof...(Args) + 4);
    if (!frame.PushNamed(name) || !lua_isfunction(frame.L, -1)) {
        LogMissing(name);
        return R();
    }
    (Push(frame.L, args), ...);
    return frame.RunAll<R>();
}

template <class R, class... Args>
R State::CallMethod(const ScriptTable& table, const std::string& name, const Args&... args) {
    if (!table) return R();
    Frame frame(sizeof...(Args) + 4);
    Push(frame.L, table);
    Push(frame.L, name);
    frame.GetField(frame.First());
    if (!lua_isfunction(frame.L, -1)) return R();
    lua_insert(frame.L, frame.First());
    (Push(frame.L, args), ...);
    return frame.RunAll<R>();
}

template <auto Body> int Entry(lua_State* L) {
    if (!State::sCurrent) return luaL_error(L, "the scripts have ended");
    int results;
    {
        const State::OnStack guard(L);
        try {
            results = Body(L);
        } catch (const std::exception& failure) {
            results = Fail(L, failure);
        }
    }
    return results >= 0 ? results : lua_error(L);
}

} // namespace Orvan::Script
