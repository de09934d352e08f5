#include "script/runtime/Binder.h"

#include <fmt/format.h>

#include "base/Text.h"

namespace Orvan::Script {
namespace {

// Records of the tables that scripts see. `members` is such a table; `getters` and `setters` are called
// with the object, or with the table itself for static variables. `objects` is the metatable of a class's
// objects.
constexpr const char* kClasses = R"(
local scopes = {}

local function metatable(scope, members)
    local getters, setters = scope.getters, scope.setters
    return function(object, key)
        local getter = getters[key]
        if getter then return getter(object) end
        if members then return members[key] end
    end, function(object, key, value)
        local setter = setters[key]
        if setter then return setter(object, value) end
        if members or getters[key] then
            error(scope.path .. " has no variable " .. tostring(key) .. " to write", 2)
        end
        rawset(object, key, value)
    end
end

local function open(path, outer, name, type, base, objects)
    local scope = scopes[path]
    if scope then return scope end
    scope = {path = path, base = base, members = {}, getters = {}, setters = {}, objects = objects}
    scopes[path] = scope
    if path == "" then
        scope.members = _G
        return scope
    end
    local meta = {type}
    meta.__index, meta.__newindex = metatable(scope)
    setmetatable(scope.members, meta)
    if objects then objects.__index, objects.__newindex = metatable(scope, scope.members) end
    if outer then rawset(outer.members, name, scope.members) end
    return scope
end

local parts = {"members", "getters", "setters"}

local function link(scope)
    if scope.linked then return end
    scope.linked = true
    local base = scope.base ~= "" and scopes[scope.base] -- "" is the global table
    if base then
        link(base)
        local own = {New = true}
        for _, part in ipairs(parts) do
            for name in pairs(scope[part]) do own[name] = true end
        end
        for _, part in ipairs(parts) do
            for name, member in pairs(base[part]) do
                if not own[name] then rawset(scope[part], name, member) end
            end
        end
    end
    -- Without variables, methods are found without a call.
    if scope.objects and next(scope.getters) == nil then scope.objects.__index = scope.members end
end

-- The same function and table give the same delegate while it is in use, so that it can be removed again.
local weak = {__mode = "kv"}
local delegates = setmetatable({}, weak)

local function delegate(call, self)
    if type(call) ~= "function" then error("a delegate needs a function", 2) end
    if self == nil then return call end
    local bound = delegates[call] or setmetatable({}, weak)
    delegates[call] = bound
    if not bound[self] then
        bound[self] = function(...)
            local _ = bound -- lives as long as its delegates
            return call(self, ...)
        end
    end
    return bound[self]
end

return open, link, delegate
)";

struct Preloaded {
    Module module;
    std::string classPath;
    void (*opener)(const Module& module);
};

// Of the one VM.
struct Classes {
    int open = 0, link = 0, delegate = 0;                  // the functions above
    std::vector<std::pair<int, const TypeInfo*>> unlinked; // record, class
    std::vector<std::pair<const TypeInfo*, std::string>> paths;
    std::vector<Preloaded> preloaded;
};

Classes sClasses;

void PushRecordPart(lua_State* L, int record, const char* part) {
    lua_rawgeti(L, LUA_REGISTRYINDEX, record);
    lua_getfield(L, -1, part);
    lua_remove(L, -2);
}

// The upvalue is the member's full name, for error texts.
void AddMember(int record, const char* part, const std::string& path, const char* name,
               lua_CFunction function) {
    Frame frame(4);
    PushRecordPart(frame.L, record, part);
    Push(frame.L, name);
    Push(frame.L, path.empty() ? name : path + "." + name);
    lua_pushcclosure(frame.L, function, 1);
    lua_rawset(frame.L, frame.First());
}

std::string MemberName(lua_State* L) {
    const char* name = lua_tostring(L, lua_upvalueindex(1));
    return name ? name : "";
}

int RunToString(lua_State* L) {
    const NativeBox* box = BoxAt(L, 1);
    Push(L, box && box->Type() ? Slot<Value>::Get(L, 1).ToText() : "null");
    return 1;
}

int RunEquals(lua_State* L) {
    const NativeBox* a = BoxAt(L, 1);
    const NativeBox* b = BoxAt(L, 2);
    lua_pushboolean(L, a && b && a->object == b->object && a->record == b->record);
    return 1;
}

int RunDestructor(lua_State* L) {
    if (NativeBox* box = BoxAt(L, 1)) box->record.reset();
    return 0;
}

// Pushes the metatable for objects of a class.
void PushObjectMeta(lua_State* L, const TypeInfo& type) {
    lua_newtable(L);
    lua_pushcfunction(L, Entry<RunToString>);
    lua_setfield(L, -2, "__tostring");
    lua_pushcfunction(L, Entry<RunEquals>);
    lua_setfield(L, -2, "__eq");
    if (type.IsA(Shared::StaticType())) {
        lua_pushcfunction(L, RunDestructor);
        lua_setfield(L, -2, "__gc");
    }
}

// The path of the nearest class that is bound, from this one upwards.
std::string PathOf(const TypeInfo* type) {
    for (; type; type = type->Base()) {
        for (const auto& [bound, path] : sClasses.paths) {
            if (bound == type) return path;
        }
    }
    return "";
}

} // namespace

void Detail::BadCount(lua_State* L, int expected) {
    throw ArgumentError(fmt::format("{} arguments expected, got {}", expected, lua_gettop(L)));
}

void Detail::NoOverload(lua_State* L) {
    for (int i = lua_gettop(L); i > 0; --i) {
        const NativeBox* box = BoxAt(L, i);
        if (box && !box->Type()) throw NullReference("null object");
    }
    const std::string name = MemberName(L);
    throw Error(
        (name.ends_with(".New") ? "invalid arguments to ctor method: " : "invalid arguments to method: ") +
        name);
}

void Detail::NoObject(lua_State* L) {
    const std::string name = MemberName(L);
    throw NullReference("attempt to index " + name.substr(name.rfind('.') + 1) + " on a nil value");
}

Scope::Scope(const Scope* outer, const std::string& name, const TypeInfo* type, std::string_view base)
    : mPath(outer && !outer->mPath.empty() ? outer->mPath + "." + name : name) {
    Frame frame(10);
    lua_State* L = frame.L;
    lua_rawgeti(L, LUA_REGISTRYINDEX, sClasses.open);
    Push(L, mPath);
    outer ? lua_rawgeti(L, LUA_REGISTRYINDEX, outer->mKey) : lua_pushnil(L);
    Push(L, name);
    if (type) {
        lua_pushlightuserdata(L, const_cast<TypeInfo*>(type));
    } else {
        lua_pushnil(L);
    }
    Push(L, base);
    if (type) {
        PushObjectMeta(L, *type);
        lua_pushvalue(L, -1);
        SetObjectClass(L, *type);
        sClasses.paths.emplace_back(type, mPath);
    } else {
        lua_pushnil(L);
    }
    frame.Run(6, 1);
    mKey = luaL_ref(L, LUA_REGISTRYINDEX);
    sClasses.unlinked.emplace_back(mKey, base.empty() && type ? type : nullptr);
}

void Scope::AddFunction(const char* name, lua_CFunction function) const {
    AddMember(mKey, "members", mPath, name, function);
}

void Scope::AddVariable(const char* name, lua_CFunction getter, lua_CFunction setter) const {
    AddMember(mKey, "getters", mPath, name, getter);
    if (setter) AddMember(mKey, "setters", mPath, name, setter);
}

void Scope::AddConstant(const char* name, double value) const {
    Frame frame(4);
    PushRecordPart(frame.L, mKey, "members");
    Push(frame.L, name);
    Push(frame.L, value);
    lua_rawset(frame.L, frame.First());
}

namespace {

int RunPreload(lua_State* L) {
    const Preloaded& preloaded = sClasses.preloaded[Slot<std::size_t>::Get(L, lua_upvalueindex(1))];
    preloaded.opener(preloaded.module);
    LinkClasses();
    Frame frame(3);
    if (!frame.PushNamed(preloaded.classPath)) throw KeyNotFound("no class " + preloaded.classPath);
    lua_replace(L, 1);
    lua_settop(L, 1);
    return 1;
}

} // namespace

Module Module::At(const std::string& path) {
    Module module = Global();
    for (const std::string& name : Split(path, '.')) {
        if (!name.empty()) module = module.Sub(name);
    }
    return module;
}

const Module& Module::delegate(const char* name) const {
    Frame frame(3);
    PushRecordPart(frame.L, mKey, "members");
    Push(frame.L, name);
    lua_rawgeti(frame.L, LUA_REGISTRYINDEX, sClasses.delegate);
    lua_rawset(frame.L, frame.First());
    return *this;
}

void Module::Preload(const std::string& name, void (*opener)(const Module& module)) const {
    Frame frame(4);
    frame.PushNamed("package.preload");
    Push(frame.L, name);
    lua_pushnumber(frame.L, static_cast<double>(sClasses.preloaded.size()));
    lua_pushcclosure(frame.L, Entry<RunPreload>, 1);
    lua_rawset(frame.L, frame.First());
    const std::string className = name.substr(name.rfind('.') + 1);
    sClasses.preloaded.push_back({*this, Path().empty() ? className : Path() + "." + className, opener});
}

void LinkClasses() {
    const auto unlinked = std::exchange(sClasses.unlinked, {});
    for (const auto& [record, type] : unlinked) {
        if (!type) continue;
        Frame frame(3);
        lua_rawgeti(frame.L, LUA_REGISTRYINDEX, record);
        Push(frame.L, PathOf(type->Base()));
        lua_setfield(frame.L, -2, "base");
    }
    for (const auto& [record, type] : unlinked) {
        Frame frame(3);
        lua_rawgeti(frame.L, LUA_REGISTRYINDEX, sClasses.link);
        lua_rawgeti(frame.L, LUA_REGISTRYINDEX, record);
        frame.Run(1, 0);
    }
}

void OpenClasses() {
    sClasses = {};
    Frame frame(3);
    if (luaL_loadstring(frame.L, kClasses) != 0) throw ScriptException(lua_tostring(frame.L, -1));
    frame.Run(0, 3);
    sClasses.delegate = luaL_ref(frame.L, LUA_REGISTRYINDEX);
    sClasses.link = luaL_ref(frame.L, LUA_REGISTRYINDEX);
    sClasses.open = luaL_ref(frame.L, LUA_REGISTRYINDEX);

    // Objects whose classes nobody binds can still be handed on, compared and printed.
    struct Hidden : Scope {
        explicit Hidden(const TypeInfo& type) : Scope(nullptr, std::string(type.FullName()), &type, "") {}
    };

    Hidden object(Object::StaticType()), record(Shared::StaticType());
}

} // namespace Orvan::Script
