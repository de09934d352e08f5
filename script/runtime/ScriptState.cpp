/*
 * Opens, equips and closes the one Lua VM and carries errors between it and native code. Fail
 * turns a native exception into error text and remembers it in mFailure; AddTraceback adds the way
 * through the scripts; Frame::ThrowError recognises the text when it comes out again and nests the
 * first exception in the new one. The constructor fills the registry keys that Frame needs, and
 * Start adds the value classes from the base script.
 */
#include "script/runtime/ScriptState.h"

#include <fmt/format.h>

#include "core/log/OrvanProfiler.h"
#include "engine/device/Console.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {

// --- Calls and errors -----------------------------------------------------------------------------------

void Frame::GetField(int index) {
    // Reads raw first, which needs no protected call. Only when that gives nil and there is an
    // __index does GetFieldOf repeat the lookup under lua_pcall, since a metamethod may raise an
    // error. `index` must be absolute, as the stack shifts.
    lua_pushvalue(L, -1);
    lua_rawget(L, index);
    if (lua_isnil(L, -1) && luaL_getmetafield(L, index, "__index")) {
        lua_pop(L, 2);
        lua_rawgeti(L, LUA_REGISTRYINDEX, mState->keys.getField);
        lua_insert(L, -2);
        lua_pushvalue(L, index);
        lua_insert(L, -2);
        Run(2, 1);
    } else {
        lua_remove(L, -2);
    }
}

bool Frame::PushNamed(std::string_view name) {
    lua_pushvalue(L, LUA_GLOBALSINDEX);
    for (bool isGlobal = true;; isGlobal = false) {
        // Each round replaces the table on top by its field: "Game.Hero" looks up Game in the
        // globals, then Hero in Game. One value is left on the stack whether the result is true or
        // false.
        const std::size_t dot = name.find('.');
        Push(L, name.substr(0, dot));
        // A script that forbids unknown globals doesn't mean us.
        isGlobal ? lua_rawget(L, -2) : GetField(lua_gettop(L) - 1);
        lua_remove(L, -2);
        if (dot == std::string_view::npos) return !lua_isnil(L, -1);
        if (!lua_istable(L, -1)) return false;
        name.remove_prefix(dot + 1);
    }
}

void Frame::ThrowError() {
    std::string text(Slot<std::string_view>::Get(L, -1));
    const State::Failure inner = std::exchange(mState->mFailure, {});
    // The text begins with the stored one when a native failure has passed through the scripts, as
    // the traceback is added at its end. An empty stored text would match everything, hence the
    // first test.
    const bool isInner = !inner.text.empty() && text.starts_with(inner.text);
    // isListed is set for a ScriptException, so an error that crosses several frames isn't listed
    // again by the outer ones.
    if (!isInner || !inner.isListed) OrvanProfiler::AddError(text);
    ScriptException failure(text);
    if (!isInner) throw failure;
    try {
        std::rethrow_exception(inner.cause);
    } catch (...) {
        std::throw_with_nested(failure);
    }
}

void Frame::ThrowTooDeep() {
    throw OverflowError("scripts and native code call each other without end");
}

int Fail(lua_State* L, const std::exception& failure) {
    std::string text = failure.what();
    if (dynamic_cast<const ArgumentError*>(&failure)) {
        if (const char* member = lua_tostring(L, lua_upvalueindex(1)))
            text = fmt::format("{}: {}", member, text);
    }
    Push(L, text);
    const bool isListed = dynamic_cast<const ScriptException*>(&failure) != nullptr;
    // Must run while the exception is being handled, or current_exception gives null. The text is
    // moved only after it has been pushed.
    State::sCurrent->mFailure = {std::move(text), std::current_exception(), isListed};
    return -1;
}

int AddTraceback(lua_State* L) {
    if (!lua_isstring(L, 1)) {
        if (!luaL_callmeta(L, 1, "__tostring")) {
            lua_pushfstring(L, "an error value of kind %s", luaL_typename(L, 1));
        }
        lua_replace(L, 1);
    }
    const char* text = lua_tostring(L, 1);
    // An error that has been caught and raised again knows its way.
    if (!text || !std::strstr(text, "\nstack traceback:\n")) luaL_traceback(L, L, text, 1);
    return 1;
}

void RunOwn(lua_State* L, const char* chunk, int arguments, int results) {
    if (luaL_loadstring(L, chunk) != 0) throw ScriptException(lua_tostring(L, -1));
    lua_insert(L, -1 - arguments);
    if (lua_pcall(L, arguments, results, 0) != 0) throw ScriptException(lua_tostring(L, -1));
}

// --- The VM ------------------------------------------------------------------------------------------------

namespace {

std::string LineOf(lua_State* L) {
    std::string line;
    for (int i = 1, count = lua_gettop(L); i <= count; ++i) {
        if (i > 1) line += "    ";
        switch (lua_type(L, i)) {
        case LUA_TNUMBER:
        case LUA_TSTRING:
            line += Slot<std::string_view>::Get(L, i);
            break;
        case LUA_TNIL:
            line += "nil";
            break;
        case LUA_TBOOLEAN:
            line += lua_toboolean(L, i) ? "true" : "false";
            break;
        default:
            line += fmt::format("{}:0x{:X}", luaL_typename(L, i),
                                reinterpret_cast<std::uintptr_t>(lua_topointer(L, i)));
        }
    }
    return line;
}

int Print(lua_State* L) {
    Console::Info(LineOf(L));
    return 0;
}

int PrintColored(lua_State* L) {
    UtilLua::LogC({LineOf(L)});
    return 0;
}

// Whether a value is nil or an object that has ended, which scripts see in no other way.
int IsNull(lua_State* L) {
    const NativeBox* box = BoxAt(L, 1);
    lua_pushboolean(L, lua_isnoneornil(L, 1) || (box && !box->Type()));
    return 1;
}

// The C interface has no calls for LuaJIT's 64-bit integers, so ffi supplies two constructors and
// a test: 1 for signed, 2 for unsigned, 0 for the rest.
constexpr const char* kLongFunctions = R"(
local ffi = require("ffi")
local long, unsigned = ffi.typeof("int64_t"), ffi.typeof("uint64_t")
return long, unsigned, function(value)
    return ffi.istype(long, value) and 1 or ffi.istype(unsigned, value) and 2 or 0
end
)";

int GetFieldOf(lua_State* L) {
    lua_gettable(L, 1);
    return 1;
}

int Register(lua_State* L) {
    return luaL_ref(L, LUA_REGISTRYINDEX);
}

int Register(lua_State* L, lua_CFunction function) {
    lua_pushcfunction(L, function);
    return Register(L);
}

lua_State* OpenVm() {
    if (State::Current()) throw DuplicateKey("the script VM is open already");
    lua_State* L = luaL_newstate();
    if (!L) throw ScriptException("there is no memory for the script VM");
    return L;
}

} // namespace

// OpenVm throws before the statics change, so a second State leaves the first intact. The
// libraries must be open before the ffi chunk runs, and the runtime fetches its own functions
// before OpenFence limits the scripts. Install comes last, when the VM is ready.
State::State() : L(OpenVm()) {
    sCurrent = this;
    sRunning = L;
    luaL_openlibs(L);
    keys.handler = Register(L, AddTraceback);
    keys.getField = Register(L, GetFieldOf);
    RunOwn(L, "return setmetatable({}, {__mode = 'v'})", 0, 1);
    keys.objects = Register(L);
    RunOwn(L, kLongFunctions, 0, 3);
    // luaL_ref takes from the top, so the three results are registered in reverse.
    keys.kindOfLong = Register(L);
    keys.newUnsigned = Register(L);
    keys.newLong = Register(L);

    OpenFence(L);
    lua_register(L, "print", Entry<Print>);
    lua_register(L, "printc", Entry<PrintColored>);
    lua_register(L, "IsNull", Entry<IsNull>);
    OpenClasses();
    ScriptHost::Install(this);
}

State::~State() {
    ScriptHost::Install(nullptr);
    {
        const std::lock_guard guard(sEndedLock);
        // Comes before lua_close, so references that end from now on queue nothing. The old keys
        // need no luaL_unref, as the registry goes with the VM.
        ++sGeneration;
        sEnded.clear();
        sReferences = 0;
    }
    // Entry checks this, so native functions that finalisers call through it during lua_close
    // raise an error instead of running.
    sCurrent = nullptr;
    lua_close(L);
    sRunning = nullptr;
}

void State::OpenLibrary(const std::string& name, lua_CFunction open) {
    Frame frame(4);
    lua_pushcfunction(L, open);
    Push(L, name);
    frame.Run(1, 1);
    lua_getfield(L, LUA_REGISTRYINDEX, "_LOADED");
    lua_pushvalue(L, -2);
    lua_setfield(L, -2, name.c_str());
    lua_pop(L, 1);
    lua_setglobal(L, name.c_str());
}

bool State::IsStackLow() {
    constexpr std::ptrdiff_t kMost = 4 << 20; // half of what a main thread has
    // The stack grows downwards, so the difference is the bytes used since the outermost call; 4
    // << 20 is 4 MiB.
    return sStackStart - static_cast<const char*>(__builtin_frame_address(0)) > kMost;
}

void State::Start() {
    Call("dofile", "Libs/Lua/wyrmkit");
    // Must keep the order of ValueType: the assertion below checks only the count.
    static constexpr const char* kNames[] = {"Vec2", "Vec3", "Vec4", "Quaternion", "Color"};
    static_assert(std::size(kNames) == static_cast<std::size_t>(ValueType::Count));
    for (std::size_t i = 0; i < std::size(kNames); ++i) {
        Frame frame(1);
        if (!frame.PushNamed(kNames[i]))
            throw ScriptException(fmt::format("the base script lacks {}", kNames[i]));
        // Taken before Register pops the class; the registry entry then keeps this address valid.
        keys.valueClassesAt[i] = lua_topointer(frame.L, -1);
        keys.valueClasses[i] = Register(frame.L);
    }
}

void State::TakeBackEnded() {
    const std::lock_guard guard(sEndedLock);
    for (const int key : sEnded)
        luaL_unref(sRunning, LUA_REGISTRYINDEX, key);
    sEnded.clear();
}

void State::LogMissing(std::string_view function) {
    Console::Warning(fmt::format("no script function {}", function));
}

void State::Collect() {
    // Comes first, so that this collection can free what only ended references held.
    TakeBackEnded();
    lua_gc(sRunning, LUA_GCCOLLECT, 0);
}

ScriptFunction State::FindFunction(std::string_view name) {
    Frame frame(3);
    if (!frame.PushNamed(name) || !lua_isfunction(frame.L, -1)) return {};
    return Slot<ScriptFunction>::Get(frame.L, -1);
}

ScriptTable State::FindTable(std::string_view name) {
    Frame frame(3);
    if (!frame.PushNamed(name) || !lua_istable(frame.L, -1)) return {};
    return Slot<ScriptTable>::Get(frame.L, -1);
}

ScriptTable State::NewTable() {
    Frame frame(1);
    lua_newtable(frame.L);
    // The handle makes its registry entry before the frame ends; until then only the stack holds
    // the table.
    return Slot<ScriptTable>::Get(frame.L, -1);
}

} // namespace Orvan::Script
