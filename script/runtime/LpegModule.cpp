#include "script/runtime/NativeModules.h"
#include "script/runtime/ScriptState.h"

extern "C" int luaopen_lpeg(lua_State* L);

namespace Orvan::Script {
namespace {

// The library trusts its users: it computes sizes without looking for an overflow, walks through patterns by
// calls within each other, and frees a pattern when asked to. So scripts get its functions with limits, which
// no useful pattern reaches, and of the metatable only the operators.
constexpr const char* kLimits = R"LUA(
local lpeg, operators, sizeOf, isStackLow = ...
local kLargest, kDeepest = 200000, 10000
local P, V, behind, group, substitute, runtime = lpeg.P, lpeg.V, lpeg.B, lpeg.Cg, lpeg.Cs, lpeg.Cmt
local match, join, power, replace = lpeg.match, operators.__mul, operators.__pow, operators.__div
local ahead, no = operators.__len, operators.__unm
local always = -P(false)

local weak = {__mode = "k"}
local depths = setmetatable({}, weak) -- of the patterns that are made of others
local calls = setmetatable({}, weak) -- for those that call rules or, while they match, functions

-- Scripts may put something else in their places.
local error, next, pcall, tonumber, type = error, next, pcall, tonumber, type
local abs, max, gsub = math.abs, math.max, string.gsub

local function check(size, depth)
    if not (size <= kLargest and depth <= kDeepest) then error("the pattern is too large", 0) end
end

local function grammar(rules)
    local own, depth, isCalling = {}, 2, nil
    for name, rule in next, rules do
        own[name], depth = rule, depth + (depths[rule] or 1) -- rules can call each other
        isCalling = isCalling or calls[rule]
    end
    check(0, depth)
    -- Where an outer grammar ends in this one, the library would miss that it calls itself without end.
    local pattern = join(P(own), always)
    depths[pattern], calls[pattern] = depth, isCalling
    return pattern
end

-- What the library takes for a pattern, as soon as that is safe, and its depth.
local function measure(part)
    local kind = type(part)
    if kind == "table" then part = grammar(part) end
    if kind == "function" then
        part = P(part)
        calls[part] = true
    end
    if kind == "number" then check(abs(part), 1) end
    if kind == "string" then check(#part, 1) end
    return part, depths[part] or 1
end

-- `make` takes so many patterns first.
local function limit(make, patterns)
    local function build(a, b)
        local depth, other
        a, depth = measure(a)
        if patterns == 2 then
            b, other = measure(b)
            depth = max(depth, other)
        elseif make == power then
            local times = abs(tonumber(b) or 0) + 1
            a, depth = P(a), depth + times
            check(sizeOf(a) * times, depth)
        elseif make == behind and calls[a] then
            error("a call has no fixed length", 0) -- would end the client
        end
        -- Looking ahead would end the client when a function makes captures there. Two negations mean the same.
        local pattern = make == ahead and calls[a] and no(no(a)) or make(a, b)
        if calls[a] or calls[b] or make == runtime then
            -- A grammar could make texts within each other without end, but not groups.
            if make == substitute or make == replace and type(b) == "string" then pattern = group(pattern) end
            calls[pattern] = true
        end
        check(sizeOf(pattern), depth + 1)
        depths[pattern] = depths[pattern] or depth + 1
        return pattern
    end
    return function(a, b)
        local ok, result = pcall(build, a, b)
        if ok then return result end
        error(gsub(result, "^lpeg:%d+: ", ""), 2)
    end
end

local shown = {}
for name, patterns in pairs({__add = 2, __mul = 2, __sub = 2, __div = 1, __len = 1, __pow = 1, __unm = 1}) do
    shown[name] = limit(operators[name], patterns)
    operators[name] = shown[name]
end
operators.__metatable = shown
for _, name in ipairs({"P", "B", "C", "Cf", "Cg", "Cmt", "Cs", "Ct"}) do
    lpeg[name] = limit(lpeg[name], 1)
end

function lpeg.V(rule)
    local pattern = V(rule)
    calls[pattern] = true
    return pattern
end

function lpeg.match(pattern, ...)
    if isStackLow() then error("calls within each other without end", 2) end
    if type(pattern) ~= "userdata" then pattern = measure(pattern) end
    return match(pattern, ...)
end
)LUA";

int SizeOf(lua_State* L) { // in nodes
    lua_pushnumber(L, static_cast<double>(lua_objlen(L, 1)) / 8);
    return 1;
}

int IsStackLow(lua_State* L) {
    lua_pushboolean(L, State::IsStackLow());
    return 1;
}

} // namespace

int OpenLpeg(lua_State* L) {
    luaopen_lpeg(L);
    const int library = lua_gettop(L);
    if (luaL_loadbuffer(L, kLimits, std::strlen(kLimits), "=lpeg") != 0) return lua_error(L);
    lua_pushvalue(L, library);
    luaL_getmetatable(L, "lpeg-pattern");
    lua_pushcfunction(L, SizeOf);
    lua_pushcfunction(L, IsStackLow);
    lua_call(L, 4, 0);
    return 1;
}

} // namespace Orvan::Script
