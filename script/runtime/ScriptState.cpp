#include "script/runtime/ScriptState.h"

#include <fmt/format.h>

#include "base/Text.h"
#include "core/log/OrvanProfiler.h"
#include "engine/device/Console.h"
#include "script/OrvanLua.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {

// --- References from native code ----------------------------------------------------------------------

// Keeps one script function or table alive; may end on any thread. Its address tells whether two references
// mean the same.
class Reference {
public:
    Reference(lua_State* L, int index) : address(lua_topointer(L, index)) {
        Reserve(L, 3);
        State::TakeBackEnded();
        lua_pushvalue(L, index);
        mKey = luaL_ref(L, LUA_REGISTRYINDEX);
        ++State::sReferences;
    }

    ~Reference() {
        const std::lock_guard guard(State::sEndedLock);
        if (!IsOpen()) return;
        State::sEnded.push_back(mKey);
        --State::sReferences;
    }

    Reference(const Reference&) = delete;
    Reference& operator=(const Reference&) = delete;

    bool IsOpen() const { return mGeneration == State::sGeneration; }

    // Nil once the VM has closed.
    void Push(lua_State* L) const { IsOpen() ? lua_rawgeti(L, LUA_REGISTRYINDEX, mKey) : lua_pushnil(L); }

    const void* const address;

private:
    int mKey;
    const std::uint32_t mGeneration = State::sGeneration;
};

namespace {

class FunctionBody final : public ScriptFunction::Body {
public:
    FunctionBody(lua_State* L, int index) : reference(L, index) {}

    bool IsAlive() const override { return reference.IsOpen(); }

    bool IsSame(const ScriptFunctionBody& other) const override {
        const auto* own = dynamic_cast<const FunctionBody*>(&other);
        return own && own->reference.address == reference.address;
    }

    ValueList Call(const Value* arguments, std::size_t count) override {
        Frame frame(static_cast<int>(count) + 1);
        Run(frame, arguments, count, LUA_MULTRET);
        return Slot<Rest>::Get(frame.L, frame.First());
    }

    Value CallFirst(const Value* arguments, std::size_t count) override {
        Frame frame(static_cast<int>(count) + 1);
        Run(frame, arguments, count, 1);
        return Slot<Value>::Get(frame.L, frame.First());
    }

    const Reference reference;

private:
    void Run(Frame& frame, const Value* arguments, std::size_t count, int results) const {
        reference.Push(frame.L);
        for (std::size_t i = 0; i < count; ++i)
            Push(frame.L, arguments[i]);
        frame.Run(static_cast<int>(count), results);
    }
};

class TableBody final : public ScriptTable::Body {
public:
    TableBody(lua_State* L, int index) : reference(L, index) {}

    bool IsAlive() const override { return reference.IsOpen(); }

    bool IsSame(const ScriptTableBody& other) const override {
        const auto* own = dynamic_cast<const TableBody*>(&other);
        return own && own->reference.address == reference.address;
    }

    Value Get(const Value& key) override {
        Frame frame(2);
        reference.Push(frame.L);
        Push(frame.L, key);
        frame.GetField(frame.First());
        return Slot<Value>::Get(frame.L, -1);
    }

    void Set(const Value& key, const Value& value) override {
        Frame frame(3);
        reference.Push(frame.L);
        Push(frame.L, key);
        if (lua_isnil(frame.L, -1)) throw NullReference("a script table has no field nil");
        Push(frame.L, value);
        lua_rawset(frame.L, frame.First());
    }

    int Length() override {
        Frame frame(1);
        reference.Push(frame.L);
        return static_cast<int>(lua_objlen(frame.L, -1));
    }

    std::vector<std::pair<Value, Value>> Entries() override {
        Frame frame(3);
        reference.Push(frame.L);
        std::vector<std::pair<Value, Value>> entries;
        for (lua_pushnil(frame.L); lua_next(frame.L, frame.First()); lua_pop(frame.L, 1)) {
            const int value = lua_gettop(frame.L);
            entries.emplace_back(Slot<Value>::Get(frame.L, value - 1), Slot<Value>::Get(frame.L, value));
        }
        return entries;
    }

    const Reference reference;
};

template <class Body, class Handle> void PushHandle(lua_State* L, const Handle& handle) {
    const auto* body = handle.GetBody().get();
    if (!body) return lua_pushnil(L);
    if (typeid(*body) != typeid(Body)) throw InvalidCast("a function or table that is not the scripts'");
    static_cast<const Body*>(body)->reference.Push(L);
}

} // namespace

ScriptFunction Slot<ScriptFunction>::Get(lua_State* L, int index) {
    if (lua_isnil(L, index)) return {};
    if (!lua_isfunction(L, index)) BadValue(L, index, "function");
    return ScriptFunction(std::make_shared<FunctionBody>(L, index));
}

void Slot<ScriptFunction>::Push(lua_State* L, const ScriptFunction& function) {
    PushHandle<FunctionBody>(L, function);
}

ScriptTable Slot<ScriptTable>::Get(lua_State* L, int index) {
    if (lua_isnil(L, index)) return {};
    if (!lua_istable(L, index)) BadValue(L, index, "table");
    return ScriptTable(std::make_shared<TableBody>(L, index));
}

void Slot<ScriptTable>::Push(lua_State* L, const ScriptTable& table) {
    PushHandle<TableBody>(L, table);
}

// --- Calls and errors -----------------------------------------------------------------------------------

void Frame::GetField(int index) {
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
    const bool isInner = !inner.text.empty() && text.starts_with(inner.text);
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
    State::sCurrent->mFailure = {std::move(text), std::current_exception(), isListed};
    return -1;
}

// Handler of all protected calls: the error as a text, with the way to it.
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

// --- Script files ------------------------------------------------------------------------------------------

namespace {

int GetFieldOf(lua_State* L) {
    lua_gettable(L, 1);
    return 1;
}

// Puts the file's chunk on the stack; false when there is no such file. Throws for a faulty one.
bool LoadChunk(lua_State* L, const std::string& file) {
    const std::optional<Bytes> bytes = OrvanLua::handler ? OrvanLua::handler(file) : std::nullopt;
    if (!bytes) return false;
    const auto* text = reinterpret_cast<const char*>(bytes->data());
    if (luaL_loadbufferx(L, text, bytes->size(), ("@" + file).c_str(), "t") == 0) return true;
    const std::string message(Slot<std::string_view>::Get(L, -1));
    throw Error(message);
}

int FindModule(lua_State* L) {
    const std::string file = Replace(Slot<std::string_view>::Get(L, 1), ".", "/");
    if (!LoadChunk(L, file)) Push(L, "\n\tno script file '" + file + "'");
    return 1;
}

int LoadFile(lua_State* L) {
    const std::string file = Slot<std::string>::Get(L, 1);
    if (!LoadChunk(L, file)) throw Error("no script file '" + file + "'");
    return 1;
}

// Game scripts get the standard libraries without what starts processes, opens files or loads native code.
constexpr const char* kFence = R"LUA(
local open = {
    os = {"time", "date", "clock", "difftime"},
    io = {"write"},
    debug = {"traceback", "getinfo"},
    jit = {"on", "off", "flush", "status", "version", "version_num", "os", "arch"},
    package = {"loaded", "preload", "loaders", "seeall", "path", "cpath", "config"},
}
for name, members in pairs(open) do
    local library, kept = _G[name], {}
    for _, member in ipairs(members) do kept[member] = library[member] end
    for member in pairs(library) do library[member] = kept[member] end
end
for _, modules in ipairs({package.preload, package.loaded}) do
    for name, module in pairs(modules) do
        if _G[name] ~= module and not name:find("^table%.") then modules[name] = nil end
    end
end

-- Never bytecode, which can do anything when damaged. Parts without an end would fill the memory.
local loadAny, tostring, error = load, tostring, error
function load(chunk, name, mode, environment)
    local source, size = chunk, 0
    if type(chunk) == "function" then
        function source()
            local part = chunk()
            size = size + #tostring(part)
            if size > 2^24 then error("the chunk is too large", 0) end
            return part
        end
    end
    return loadAny(source, name, "t", environment)
end
loadstring = load

-- Scripts get no metatable of native data: what stands there trusts its caller.
local proxy = newproxy
function newproxy() return proxy() end
)LUA";

// "UI.Main" and "UI/Main" are one file and so one module, which `package.loaded` has under both names. One
// that has failed is read again the next time. `loadfile` gives nil and the message instead of an error, like
// the standard one.
constexpr const char* kFileFunctions = R"(
local load, trace = ...
local find = require

local function pathOf(name) return type(name) == "string" and name:gsub("%.", "/") or name end
setmetatable(package.loaded, {
    __index = function(loaded, name) return rawget(loaded, pathOf(name)) end,
    __newindex = function(loaded, name, module) rawset(loaded, pathOf(name), module) end,
})

function require(name)
    local known = package.loaded[name] or package.preload[name]
    if not known then name = pathOf(name) end
    local isNew = package.loaded[name] == nil
    local ok, result = xpcall(find, trace, name)
    if ok then return result end
    if isNew then package.loaded[name] = nil end
    error(result, 0)
end
function loadfile(name)
    local ok, result = pcall(load, name)
    if ok then return result end
    return nil, result
end
function dofile(name) return load(name)() end
)";

// Each coroutine that resumes another one takes some of the native stack. How deep one runs stands with it,
// since a count would have to be taken back, whatever fails.
constexpr const char* kCoroutines = R"LUA(
local resume, create, running, status = coroutine.resume, coroutine.create, coroutine.running, coroutine.status
local depths = setmetatable({}, {__mode = "k"})

function coroutine.resume(thread, ...)
    if type(thread) ~= "thread" then error("bad argument #1 to 'resume' (coroutine expected)", 2) end
    local depth = (depths[running()] or 0) + 1
    if depth > 200 then return false, "coroutines resume each other without end" end
    if status(thread) == "suspended" then depths[thread] = depth end
    return resume(thread, ...)
end

local function pass(ok, ...)
    if not ok then error((...), 2) end
    return ...
end

function coroutine.wrap(call)
    local thread = create(call)
    return function(...) return pass(coroutine.resume(thread, ...)) end
end
)LUA";

// Modules may throw tables, too.
int TraceText(lua_State* L) {
    return lua_isstring(L, 1) ? AddTraceback(L) : 1;
}

// Library functions that call scripts on the native stack. Such a script may call the same again.
constexpr std::pair<const char*, const char*> kCallers[] = {
    {"string", "gsub"}, {"string", "format"}, {"_G", "load"}};

// Runs the library function that is its upvalue.
int RunOnStack(lua_State* L) {
    if (State::IsStackLow()) return luaL_error(L, "calls within each other without end");
    return lua_tocfunction(L, lua_upvalueindex(1))(L);
}

// Calls the library function that is its upvalue, but leaves out the function that it tells of: it could be
// one that scripts are not to have.
int GetInfo(lua_State* L) {
    const int results = lua_tocfunction(L, lua_upvalueindex(1))(L);
    if (lua_istable(L, -1)) {
        lua_pushnil(L);
        lua_setfield(L, -2, "func");
    }
    return results;
}

void Wrap(lua_State* L, const char* library, const char* function, lua_CFunction wrapper) {
    lua_getglobal(L, library);
    lua_getfield(L, -1, function);
    lua_pushcclosure(L, wrapper, 1);
    lua_setfield(L, -2, function);
    lua_pop(L, 1);
}

// --- Logs --------------------------------------------------------------------------------------------------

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

constexpr const char* kLongFunctions = R"(
local ffi = require("ffi")
local long, unsigned = ffi.typeof("int64_t"), ffi.typeof("uint64_t")
return long, unsigned, function(value)
    return ffi.istype(long, value) and 1 or ffi.istype(unsigned, value) and 2 or 0
end
)";

void RunOwn(lua_State* L, const char* chunk, int arguments, int results) {
    if (luaL_loadstring(L, chunk) != 0) throw ScriptException(lua_tostring(L, -1));
    lua_insert(L, -1 - arguments);
    if (lua_pcall(L, arguments, results, 0) != 0) throw ScriptException(lua_tostring(L, -1));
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

// --- The VM ------------------------------------------------------------------------------------------------

State::State() : L(OpenVm()) {
    sCurrent = this;
    sRunning = L;
    luaL_openlibs(L);
    keys.handler = Register(L, AddTraceback);
    keys.getField = Register(L, GetFieldOf);

    lua_newtable(L);
    lua_createtable(L, 0, 1);
    Push(L, "v");
    lua_setfield(L, -2, "__mode");
    lua_setmetatable(L, -2);
    keys.objects = Register(L);

    RunOwn(L, kLongFunctions, 0, 3);
    keys.kindOfLong = Register(L);
    keys.newUnsigned = Register(L);
    keys.newLong = Register(L);

    for (const auto& [library, function] : kCallers)
        Wrap(L, library, function, RunOnStack);
    RunOwn(L, kFence, 0, 0);
    Wrap(L, "debug", "getinfo", GetInfo);

    // Modules come from the native ones and from the game's files, from nowhere else.
    lua_getglobal(L, "package");
    lua_getfield(L, -1, "loaders");
    lua_createtable(L, 2, 0);
    lua_rawgeti(L, -2, 1);
    lua_rawseti(L, -2, 1);
    lua_pushcfunction(L, Entry<FindModule>);
    lua_rawseti(L, -2, 2);
    lua_setfield(L, -3, "loaders");
    lua_pop(L, 2);
    lua_pushcfunction(L, Entry<LoadFile>);
    lua_pushcfunction(L, TraceText);
    RunOwn(L, kFileFunctions, 2, 0);
    RunOwn(L, kCoroutines, 0, 0);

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
        ++sGeneration;
        sEnded.clear();
        sReferences = 0;
    }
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
    return sStackStart - static_cast<const char*>(__builtin_frame_address(0)) > kMost;
}

void State::Start() {
    Call("dofile", "Libs/Lua/wyrmkit");
    static constexpr const char* kNames[] = {"Vec2", "Vec3", "Vec4", "Quaternion", "Color"};
    static_assert(std::size(kNames) == static_cast<std::size_t>(ValueType::Count));
    for (std::size_t i = 0; i < std::size(kNames); ++i) {
        Frame frame(1);
        if (!frame.PushNamed(kNames[i]))
            throw ScriptException(fmt::format("the base script lacks {}", kNames[i]));
        keys.valueClassesAt[i] = lua_topointer(frame.L, -1);
        keys.valueClasses[i] = Register(frame.L);
    }
}

void State::Require(const std::string& module) {
    Call("require", module);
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
    return Slot<ScriptTable>::Get(frame.L, -1);
}

} // namespace Orvan::Script
