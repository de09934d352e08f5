#include "base/Text.h"
#include "script/OrvanLua.h"
#include "script/runtime/ScriptState.h"

// What scripts may do. They are downloaded, and must neither reach the player's computer nor end the client.
// So this takes from the standard libraries what could do that. `LpegModule.cpp` does the same for patterns,
// and each bound member of native classes sees to itself. Behind this fence stands `platform/FileFence.h`.
namespace Orvan::Script {
namespace {

// --- The standard libraries -------------------------------------------------------------------------------

// Scripts get them without what starts processes, opens files or loads native code.
constexpr const char* kLibraries = R"LUA(
-- The interpreter runs all scripts: each version of the compiler has had faults that let them into memory which
-- isn't theirs, and honest ones stumble into it.
jit.off()
function jit.on() end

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

// The same for `io.write`. Some versions return the file, with which a script could do more than write.
int Write(lua_State* L) {
    const int results = lua_tocfunction(L, lua_upvalueindex(1))(L);
    if (lua_isuserdata(L, -1)) lua_pushboolean(L, true);
    return results;
}

// --- Script files -----------------------------------------------------------------------------------------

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

// Modules may throw tables, too.
int TraceText(lua_State* L) {
    return lua_isstring(L, 1) ? AddTraceback(L) : 1;
}

// "UI.Main" and "UI/Main" are one file and so one module, which `package.loaded` has under both names. One
// that has failed is read again the next time. `loadfile` gives nil and the message instead of an error, like
// the standard one.
constexpr const char* kFiles = R"(
local findModule, load, trace = ...
package.loaders = {package.loaders[1], findModule} -- the native ones and the game's files, nothing else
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

// --- The native stack -------------------------------------------------------------------------------------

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

// Calls the library function that is its upvalue. That one calls scripts, which may call the same again.
int CallOnStack(lua_State* L) {
    if (State::IsStackLow()) return luaL_error(L, "calls within each other without end");
    return lua_tocfunction(L, lua_upvalueindex(1))(L);
}

// Puts the wrapper in the place of a library function, which becomes its upvalue.
void Wrap(lua_State* L, const char* library, const char* function, lua_CFunction wrapper) {
    lua_getglobal(L, library);
    lua_getfield(L, -1, function);
    lua_pushcclosure(L, wrapper, 1);
    lua_setfield(L, -2, function);
    lua_pop(L, 1);
}

} // namespace

void OpenFence(lua_State* L) {
    Wrap(L, "string", "gsub", CallOnStack);
    Wrap(L, "string", "format", CallOnStack);
    Wrap(L, "_G", "load", CallOnStack);
    Wrap(L, "debug", "getinfo", GetInfo);
    Wrap(L, "io", "write", Write);
    RunOwn(L, kLibraries, 0, 0);
    lua_pushcfunction(L, Entry<FindModule>);
    lua_pushcfunction(L, Entry<LoadFile>);
    lua_pushcfunction(L, TraceText);
    RunOwn(L, kFiles, 3, 0);
    RunOwn(L, kCoroutines, 0, 0);
}

} // namespace Orvan::Script
