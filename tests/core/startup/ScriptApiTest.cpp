/*
 * Holds the list in ScriptApi.txt against the classes a running Lua state offers. C++ lends the
 * script getupvalue, with which it reaches the tables of getters and setters behind a class's
 * metatable. The function missing then returns a line for each class or member it can't find, so
 * an empty text means that the list is met.
 */
#include <gmock/gmock.h>

#include "support/GameScripts.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

// Compares a list of members, one a line below their class, with what scripts find.
constexpr const char* kCompare = R"LUA(
local function upvalue(call, wanted)
    for i = 1, 99 do
        local name, value = getupvalue(call, i)
        if not name then return {} end
        if name == wanted then return value end
    end
end

local is = {
    ["function"] = function(class, name) return type(rawget(class.members, name)) == "function" end,
    const = function(class, name) return type(rawget(class.members, name)) == "number" end,
    ["field r"] = function(class, name) return class.getters[name] and not class.setters[name] end,
    ["field rw"] = function(class, name) return class.getters[name] and class.setters[name] end,
    ["field w"] = function(class, name) return not class.getters[name] and class.setters[name] end,
    eq = function(class) return class.members end,
}
is.New = is["function"]

function missing(list)
    local found, class, path = {}, nil, nil
    for line in list:gmatch("[^\n]+") do
        local kind, name = line:match("^\t([^\t]+)\t(.+)$")
        if kind then
            if class and not is[kind](class, name) then
                found[#found + 1] = path .. "." .. name .. ": " .. kind
            end
        elseif not line:match("^#") then
            path, class = line, nil
            local members = _G
            for part in path:gmatch("[^.]+") do members = members and members[part] end
            local meta = members and getmetatable(members)
            if meta then
                class = {members = members, getters = upvalue(meta.__index, "getters"),
                         setters = upvalue(meta.__newindex, "setters")}
            else
                found[#found + 1] = path .. ": class"
            end
        end
    end
    return table.concat(found, "\n")
end
)LUA";

// Lua pushes the value and returns the name, so the name is pushed too and moved below it: the
// script gets name, then value. Past the last upvalue there are no results, which ends the
// script's loop.
int GetUpvalue(lua_State* L) {
    const char* name = lua_getupvalue(L, 1, static_cast<int>(lua_tointeger(L, 2)));
    if (!name) return 0;
    lua_pushstring(L, name);
    lua_insert(L, -2);
    return 2;
}

class ScriptApiTest : public KernelFixture {};

TEST_F(ScriptApiTest, HasEveryMemberOfTheList) {
    GameScripts scripts;
    const Bytes list = UtilFile::ReadFileContent("tests/core/startup/ScriptApi.txt");
    // Without this an empty list would pass, as nothing in it could be missing.
    ASSERT_FALSE(list.empty());
    // The script finds getupvalue as a global, so it must be there before missing is called.
    lua_register(Script::State::Running(), "getupvalue", GetUpvalue);
    scripts.Do(kCompare);
    const std::string text(list.begin(), list.end());
    // Long brackets keep tabs and quotes of the list as they are; only "]==]" within it would end
    // the string early.
    EXPECT_EQ(scripts.Do<std::string>("return missing([==[" + text + "]==])"), "");
}

} // namespace
} // namespace Orvan
