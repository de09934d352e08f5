#include "script/runtime/NativeModules.h"
#include "script/runtime/ScriptState.h"

extern "C" int luaopen_lpeg(lua_State* L);

namespace Orvan::Script {
namespace {

// The library trusts its users: it computes sizes without looking for an overflow, walks through patterns by
// calls within each other, and frees a pattern when asked to. So the scripts get limits, which no useful
// pattern reaches, and no metatable.
constexpr const char* kLimits = R"LUA(
local lpeg, operators, sizeOf, isStackLow = ...
local kLargest, kDeepest, kMostCalls = 50000, 10000, 1000
local P, join, power, replace = lpeg.P, operators.__mul, operators.__pow, operators.__div
local always = -P(false)

-- What the library doesn't tell of its patterns: how deep they are nested, how many texts made of captures lie
-- within each other, and how many times as many a grammar can make of them by calling itself.
local known = setmetatable({}, {__mode = "k"})
local plain = {depth = 1, texts = 0, calls = 1}

local function check(size, depth, texts, calls)
    if not (size <= kLargest and depth <= kDeepest and texts * calls <= kDeepest) or isStackLow() then
        error("the pattern is too large", 3)
    end
    return {depth = depth, texts = texts, calls = calls}
end

local function grammar(rules)
    local size, depth, texts = 1, 1, 0
    for _, rule in pairs(rules) do
        if type(rule) == "userdata" then
            local own = known[rule] or plain
            size, depth, texts = size + sizeOf(rule), math.max(depth, own.depth), math.max(texts, own.texts)
        end
    end
    local own = check(size, depth + 1, texts, kMostCalls)
    -- Where an outer grammar ends in this one, the library would miss that it calls itself without end.
    local pattern = join(P(rules), always)
    known[pattern] = own
    return pattern
end

-- The pattern for a value, as far as the library would not see its limits, with its size and the above.
local function measure(part)
    if type(part) == "table" then part = grammar(part) end
    local kind = type(part)
    local size = kind == "userdata" and sizeOf(part) or kind == "number" and math.abs(part)
        or kind == "string" and #part or 1
    return part, size, known[part] or plain
end

-- `make` takes so many patterns first.
local function limit(make, patterns, makesText)
    return function(a, b, ...)
        local size, first, more, second
        a, size, first = measure(a)
        local depth, texts, calls = first.depth + 1, first.texts, first.calls
        if patterns == 2 then
            b, more, second = measure(b)
            size, depth = size + more, math.max(depth, second.depth + 1)
            texts, calls = math.max(texts, second.texts), math.max(calls, second.calls)
        elseif make == power then
            local times = math.abs(tonumber(b) or 0) + 1
            size, depth = size * times, depth + times
        end
        if makesText or make == replace and type(b) == "string" then texts = texts + 1 end
        local own = check(size, depth, texts, calls)
        local pattern = make(a, b, ...)
        if not known[pattern] then known[pattern] = own end
        return pattern
    end
end

for name, patterns in pairs({__add = 2, __mul = 2, __sub = 2, __div = 1, __len = 1, __pow = 1, __unm = 1}) do
    operators[name] = limit(operators[name], patterns)
end
for _, name in ipairs({"P", "B", "C", "Cf", "Cg", "Cmt", "Cs", "Ct"}) do
    lpeg[name] = limit(lpeg[name], 1, name == "Cs")
end
operators.__metatable = false

local match, setmaxstack = lpeg.match, lpeg.setmaxstack
function lpeg.match(...)
    if isStackLow() then error("calls within each other without end", 2) end
    return match(...)
end
function lpeg.setmaxstack(calls) setmaxstack(math.min(calls, kMostCalls)) end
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
