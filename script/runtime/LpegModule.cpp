/*
 * Opens the pattern library and then runs a Lua chunk over it, which puts limited versions in the
 * place of functions in the module's table and of operators in the patterns' metatable. The chunk
 * first copies the originals to `raw`, since the limited versions go on calling them. Arguments
 * pass through `safe`, the original builds the pattern, and `note` checks the result and keeps its
 * nesting and whether it calls rules or functions. These two facts stand in tables with weak keys,
 * so they go when the pattern is collected. The native functions below tell the chunk what Lua
 * code can't find out itself.
 */
#include "script/runtime/NativeModules.h"
#include "script/runtime/ScriptState.h"

// The library is written in C; without C linkage the linker would look for a C++ name and not find
// it.
extern "C" int luaopen_lpeg(lua_State* L);

namespace Orvan::Script {
namespace {

// The library trusts its users: it computes sizes without looking for an overflow, walks through patterns by
// calls within each other, and frees a pattern when asked to. So scripts get its functions with limits, which
// no useful pattern reaches, and of the metatable only the operators.
constexpr const char* kLimits = R"LUA(
local lpeg, operators, sizeOf, isStackLow = ...
local kLargest, kDeepest = 200000, 10000

-- The library's own functions, and others that scripts may replace later.
local raw = {}
for _, functions in ipairs({lpeg, operators}) do
    for name, call in pairs(functions) do raw[name] = call end
end
local error, next, pcall, tonumber, type = error, next, pcall, tonumber, type
local abs, max, gsub = math.abs, math.max, string.gsub

local weak = {__mode = "k"}
local depths = setmetatable({}, weak) -- how many patterns lie within each other, for those made of others
local calls = setmetatable({}, weak) -- true for those that call rules or, while they match, functions
local function depthOf(pattern) return depths[pattern] or 1 end

local function check(size, depth)
    if not (size <= kLargest and depth <= kDeepest) then error("the pattern is too large", 0) end
end

-- Keeps what is known of a pattern that the library has made.
local function note(pattern, depth, isCalling)
    check(sizeOf(pattern), depth)
    depths[pattern] = depths[pattern] or depth -- the library may give back one of the parts
    calls[pattern] = calls[pattern] or isCalling
    return pattern
end

local function grammar(rules)
    local copy, depth, isCalling = {}, 2, nil -- without a metatable, which could give the library other rules
    for name, rule in next, rules do
        copy[name], depth = rule, depth + depthOf(rule) -- rules can call each other
        isCalling = isCalling or calls[rule]
    end
    check(0, depth)
    -- Where an outer grammar ends in this one, the library would miss that it calls itself without end. So
    -- something follows, which always matches.
    local always = -raw.P(false)
    return note(raw.__mul(raw.P(copy), always), depth, isCalling)
end

-- What the library takes for a pattern, as soon as it can do so safely.
local function safe(part)
    local kind = type(part)
    if kind == "table" then return grammar(part) end
    if kind == "function" then return note(raw.P(part), 1, true) end
    if kind == "number" then check(abs(part), 1) end
    if kind == "string" then check(#part, 1) end
    return part
end

-- Makes a pattern around another one.
local function wrap(make, part, argument)
    part = safe(part)
    return note(make(part, argument), depthOf(part) + 1, calls[part])
end

local limited = {}
for _, name in ipairs({"P", "C", "Cf", "Cg", "Ct", "__unm"}) do
    limited[name] = function(part, argument) return wrap(raw[name], part, argument) end
end
for _, name in ipairs({"__add", "__mul", "__sub"}) do
    limited[name] = function(a, b)
        a, b = safe(a), safe(b)
        return note(raw[name](a, b), max(depthOf(a), depthOf(b)) + 1, calls[a] or calls[b])
    end
end

function limited.__pow(part, count)
    part = raw.P(safe(part))
    local copies = abs(tonumber(count) or 0) + 1
    local depth = depthOf(part) + copies
    check(sizeOf(part) * copies, depth)
    return note(raw.__pow(part, count), depth, calls[part])
end

function limited.V(rule) return note(raw.V(rule), 1, true) end

function limited.Cmt(part, call)
    local pattern = wrap(raw.Cmt, part, call)
    calls[pattern] = true
    return pattern
end

-- Looking ahead would end the client when a function makes captures there. Two negations mean the same.
function limited.__len(part)
    part = safe(part)
    if calls[part] then return wrap(raw.__unm, wrap(raw.__unm, part)) end
    return wrap(raw.__len, part)
end

-- The library would follow a rule that calls itself without end to find the length.
function limited.B(part)
    part = safe(part)
    if calls[part] then error("a call has no fixed length", 0) end
    return wrap(raw.B, part)
end

-- The library makes texts within each other by calls without a limit, but groups only up to one. So where a
-- grammar could nest texts, each is in a group.
local function text(make, part, argument)
    local pattern = wrap(make, part, argument)
    return calls[pattern] and wrap(raw.Cg, pattern) or pattern
end
function limited.Cs(part) return text(raw.Cs, part) end
function limited.__div(part, by) return (type(by) == "string" and text or wrap)(raw.__div, part, by) end

local shown = {}
for name, make in pairs(limited) do
    local function call(a, b)
        local ok, result = pcall(make, a, b)
        if ok then return result end
        error(gsub(result, "^lpeg:%d+: ", ""), 2) -- at the script's line
    end
    if operators[name] then
        operators[name], shown[name] = call, call
    else
        lpeg[name] = call
    end
end
operators.__metatable = shown

function lpeg.match(pattern, ...)
    if isStackLow() then error("calls within each other without end", 2) end
    return raw.match(safe(pattern), ...)
end
lpeg.ptree, lpeg.pcode = nil -- print patterns for the library's makers, and take some without limits
)LUA";

// Takes the size of the pattern's memory block, so 80 bytes count as 10. `lua_objlen` calls no
// metamethod, whereas `#pattern` in Lua would run `__len` and build another pattern. `__pow`
// multiplies this before anything is copied: 1000 nodes to the power of 300 give 1000 * 301 =
// 301000, which is above `kLargest` and refused.
int SizeOf(lua_State* L) { // in nodes
    lua_pushnumber(L, static_cast<double>(lua_objlen(L, 1)) / 8);
    return 1;
}

// Asked by `lpeg.match` before each match, because a match can call script functions that match
// again. It only answers; the chunk raises the error, so that it names the script's line.
int IsStackLow(lua_State* L) {
    lua_pushboolean(L, State::IsStackLow());
    return 1;
}

} // namespace

int OpenLpeg(lua_State* L) {
    luaopen_lpeg(L);
    // An absolute index, which still finds the module's table after the pushes below.
    const int library = lua_gettop(L);
    // The "=" makes Lua use the name as it is, so messages begin like "lpeg:12: ", which the chunk
    // cuts off by that pattern. Another name here would leave the prefix in what scripts see.
    if (luaL_loadbuffer(L, kLimits, std::strlen(kLimits), "=lpeg") != 0) return lua_error(L);
    // From here the order of pushes must match the chunk's first line, `lpeg, operators, sizeOf,
    // isStackLow`.
    lua_pushvalue(L, library);
    // Exists only once `luaopen_lpeg` has run. All patterns share this one table, so changing it
    // in place limits the operators of each.
    luaL_getmetatable(L, "lpeg-pattern");
    lua_pushcfunction(L, SizeOf);
    lua_pushcfunction(L, IsStackLow);
    // Takes the chunk and its four arguments off the stack, which leaves the module's table on top
    // as the one result.
    lua_call(L, 4, 0);
    return 1;
}

} // namespace Orvan::Script
