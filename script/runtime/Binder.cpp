/*
 * Builds the tables and metatables through which scripts reach native classes, and writes the
 * error texts for bad calls. The Lua chunk keeps one record per path; C++ holds registry keys to
 * these records and fills their parts through Scope. OpenClasses must run first, because opening a
 * scope calls a function from that chunk. Then scopes are opened and filled, and LinkClasses
 * copies inherited members into them, so a class's members have to be added before it is linked.
 * Modules may also be preloaded, which puts off their opening and linking until a script requires
 * them.
 */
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

local function open(path, outer, name, type, objects)
    local scope = scopes[path]
    if not scope then
        scope = {path = path, members = path == "" and _G or {}, getters = {}, setters = {}}
        scopes[path] = scope
        if path ~= "" then
            local meta = {}
            meta.__index, meta.__newindex = metatable(scope)
            setmetatable(scope.members, meta)
        end
    end
    if outer then rawset(outer.members, name, scope.members) end
    if objects then -- also makes a class of what has been a plain table
        getmetatable(scope.members)[1] = type
        scope.objects, scope.linked = objects, false
        objects.__index, objects.__newindex = metatable(scope, scope.members)
    end
    return scope
end

local parts = {"members", "getters", "setters"}

local function link(scope)
    if scope.linked then return end
    scope.linked = true
    local base = scope.base and scopes[scope.base]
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

// What a preloaded module needs when it is first required: the module to open it in, the function
// that does so, and the path under which the class is found afterwards.
struct Preloaded {
    Module module;
    std::string classPath;
    void (*opener)(const Module& module);
};

// Of the one VM.
struct Classes {
    struct Unlinked {
        // Registry key of the record, as in Scope.
        int record;
        const TypeInfo* type;
        bool isClass; // or a class's own base
    };

    using Paths = std::vector<std::pair<const TypeInfo*, std::string>>;

    int open = 0, link = 0, delegate = 0; // the functions above
    std::vector<Unlinked> unlinked;
    // Both map a type to a script path. `paths` holds classes proper; `ownBases` holds base tables
    // made for one class, which BaseOf prefers.
    Paths paths, ownBases;
    std::vector<Preloaded> preloaded;
};

Classes sClasses;

// Leaves just the part on the stack: the record is pushed to reach it and removed again.
void PushRecordPart(lua_State* L, int record, const char* part) {
    lua_rawgeti(L, LUA_REGISTRYINDEX, record);
    lua_getfield(L, -1, part);
    lua_remove(L, -2);
}

// The upvalue is the member's full name, for error texts.
void AddMember(int record, const char* part, const std::string& path, std::string_view name,
               lua_CFunction function) {
    Frame frame(4);
    PushRecordPart(frame.L, record, part);
    Push(frame.L, name);
    Push(frame.L, path.empty() ? std::string(name) : fmt::format("{}.{}", path, name));
    lua_pushcclosure(frame.L, function, 1);
    // A raw write, because the table's own __newindex would call a setter or raise an error for a
    // name that is also a variable. First() is the part pushed at the start.
    lua_rawset(frame.L, frame.First());
}

std::string MemberName(lua_State* L) {
    const char* name = lua_tostring(L, lua_upvalueindex(1));
    return name ? name : "";
}

// "(Test.Item, number) or (Test.Item) expected, got (number)": so a dot in place of a colon shows.
std::string ExpectedText(lua_State* L, std::initializer_list<Detail::Parameters> expected) {
    std::string text;
    for (const Detail::Parameters addParameters : expected) {
        // The first list opens with a bracket alone, later ones with "or" between, as in "(number)
        // or (string)".
        text += text.empty() ? "(" : " or (";
        addParameters(text);
        text += ")";
    }
    text += " expected, got (";
    for (int i = 1, count = lua_gettop(L); i <= count; ++i)
        Detail::AddParameter(text, KindAt(L, i));
    return text + ")";
}

int RunToString(lua_State* L) {
    const NativeBox* box = BoxAt(L, 1);
    // A value that isn't a box and a box without a type both print as "null".
    Push(L, box && box->Type() ? Slot<Value>::Get(L, 1).ToText() : "null");
    return 1;
}

int RunEquals(lua_State* L) {
    const NativeBox* a = BoxAt(L, 1);
    const NativeBox* b = BoxAt(L, 2);
    // Two boxes are equal when they share both object and record, so the same object pushed twice
    // still compares equal in scripts.
    lua_pushboolean(L, a && b && a->object == b->object && a->record == b->record);
    return 1;
}

int RunDestructor(lua_State* L) {
    // Gives up the script's share of the object; the memory of the box belongs to Lua.
    if (NativeBox* box = BoxAt(L, 1)) box->record.reset();
    return 0;
}

// Pushes the metatable for objects of a class. Scripts can't get at it: `__gc` would end what is in use.
void PushObjectMeta(lua_State* L, const TypeInfo& type) {
    lua_newtable(L);
    // With this field set, getmetatable gives a script false, and setmetatable raises an error.
    lua_pushboolean(L, false);
    lua_setfield(L, -2, "__metatable");
    lua_pushcfunction(L, Entry<RunToString>);
    lua_setfield(L, -2, "__tostring");
    lua_pushcfunction(L, Entry<RunEquals>);
    lua_setfield(L, -2, "__eq");
    // Only these classes have a record to release, so the others are spared a finalizer.
    if (type.IsA(Shared::StaticType())) {
        lua_pushcfunction(L, RunDestructor);
        lua_setfield(L, -2, "__gc");
    }
}

const std::string* Find(const Classes::Paths& paths, const TypeInfo* type) {
    const auto found =
        std::find_if(paths.begin(), paths.end(), [&](auto& path) { return path.first == type; });
    return found == paths.end() ? nullptr : &found->second;
}

// The path of what a class inherits from, or null.
const std::string* BaseOf(const Classes::Unlinked& scope) {
    // A class looks first for its own base table; the base table itself must skip that step or it
    // would inherit from itself. Then comes the nearest bound ancestor: if C derives from B and B
    // from A, and only A is bound, C gets A's path.
    const std::string* path = scope.isClass ? Find(sClasses.ownBases, scope.type) : nullptr;
    for (const TypeInfo* type = scope.type->Base(); type && !path; type = type->Base())
        path = Find(sClasses.paths, type);
    return path;
}

} // namespace

void Detail::AddParameter(std::string& text, std::string_view kind, bool isOptional) {
    // No comma right after the opening bracket: "(" becomes "(number", and an optional string then
    // makes it "(number, [string]".
    if (!text.ends_with('(')) text += ", ";
    text.append(isOptional ? "[" : "").append(kind).append(isOptional ? "]" : "");
}

void Detail::BadCount(lua_State* L, Parameters expected) {
    throw ArgumentError(ExpectedText(L, {expected}));
}

void Detail::NoOverload(lua_State* L, std::initializer_list<Parameters> expected) {
    // A box without a type is a null object, and that is reported ahead of the mismatch, since it
    // is the likelier reason that no overload fitted.
    for (int i = lua_gettop(L); i > 0; --i) {
        const NativeBox* box = BoxAt(L, i);
        if (box && !box->Type()) throw NullReference("null object");
    }
    const std::string name = MemberName(L);
    throw Error(
        (name.ends_with(".New") ? "invalid arguments to ctor method: " : "invalid arguments to method: ") +
        name + "\n" + ExpectedText(L, expected));
}

void Detail::NoObject(lua_State* L) {
    const std::string name = MemberName(L);
    // Keeps what follows the last dot: "Test.Item.count" gives "count". Without a dot, npos + 1
    // wraps to 0 and the whole name stays.
    throw NullReference("attempt to index " + name.substr(name.rfind('.') + 1) + " on a nil value");
}

// Paths are joined with a dot, while a name under the global scope, whose path is empty, stands
// alone. The record is looked up by path, so opening the same path again reaches the same tables
// and adds to them.
Scope::Scope(const Scope* outer, const std::string& name, Kind kind, const TypeInfo* type)
    : mPath(outer && !outer->mPath.empty() ? outer->mPath + "." + name : name) {
    Frame frame(10);
    lua_State* L = frame.L;
    lua_rawgeti(L, LUA_REGISTRYINDEX, sClasses.open);
    Push(L, mPath);
    // Without an outer scope, nil keeps the new table from being entered anywhere, so scripts
    // can't reach it by name.
    outer ? lua_rawgeti(L, LUA_REGISTRYINDEX, outer->mKey) : lua_pushnil(L);
    Push(L, name);
    if (kind == Kind::Class) {
        lua_pushlightuserdata(L, const_cast<TypeInfo*>(type));
        PushObjectMeta(L, *type);
        // The copy is for SetObjectClass; the original stays as the fifth argument of open.
        lua_pushvalue(L, -1);
        SetObjectClass(L, *type);
        frame.Run(5, 1);
    } else {
        // Type and metatable stay nil in Lua, so open leaves this a table without objects.
        frame.Run(3, 1);
    }
    mKey = luaL_ref(L, LUA_REGISTRYINDEX);
    // Plain tables inherit nothing, so only classes and their own bases are noted for LinkClasses.
    if (kind == Kind::Table) return;
    const bool isClass = kind == Kind::Class;
    (isClass ? sClasses.paths : sClasses.ownBases).emplace_back(type, mPath);
    sClasses.unlinked.push_back({mKey, type, isClass});
}

void Scope::AddFunction(std::string_view name, lua_CFunction function) const {
    AddMember(mKey, "members", mPath, name, function);
}

void Scope::AddVariable(std::string_view name, lua_CFunction getter, lua_CFunction setter) const {
    // Either function may be null. With a getter alone the variable is read-only: writing it
    // raises the "has no variable" error of the chunk above.
    if (getter) AddMember(mKey, "getters", mPath, name, getter);
    if (setter) AddMember(mKey, "setters", mPath, name, setter);
}

// Stored as a plain value among the members, so reading it calls no native getter.
void Scope::AddConstant(std::string_view name, double value) const {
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
    // The opener has only filled the records; inherited members arrive here, before the script
    // gets the class.
    LinkClasses();
    lua_settop(L, 1); // a place for the class that the frame leaves alone
    Frame frame(3);
    if (!frame.PushNamed(preloaded.classPath)) throw KeyNotFound("no class " + preloaded.classPath);
    // Moves the class below the frame, into the place kept for it, where it is the one value
    // returned.
    lua_replace(L, 1);
    return 1;
}

} // namespace

// Walks down from the global module, opening what is absent: "Orvan.UtilLua" opens Orvan, then
// UtilLua in it. Empty parts are skipped, so an empty path gives the global module.
Module Module::At(const std::string& path) {
    Module module = Global();
    for (const std::string& name : Split(path, '.')) {
        if (!name.empty()) module = module.Sub(name);
    }
    return module;
}

// Enters the chunk's delegate function under this name. Scripts call it with a function and, if
// they like, a table to be passed as its first argument.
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
    // The index that the entry is about to get, so push_back has to follow without another entry
    // between. An index stays good when the vector grows and moves its entries.
    lua_pushnumber(frame.L, static_cast<double>(sClasses.preloaded.size()));
    lua_pushcclosure(frame.L, Entry<RunPreload>, 1);
    lua_rawset(frame.L, frame.First());
    // Only the last part of the required name counts: "a.b.Item" preloaded in module Test is
    // looked for at "Test.Item".
    const std::string className = name.substr(name.rfind('.') + 1);
    sClasses.preloaded.push_back({*this, Path().empty() ? className : Path() + "." + className, opener});
}

std::string Detail::BaseName(const std::string& name, const TypeInfo& type) {
    // Dots become underscores so that the result is a single key and not a path: "Item" with base
    // Test.Thing gives "Item_Test_Thing".
    std::string full(type.FullName());
    std::replace(full.begin(), full.end(), '.', '_');
    return name + "_" + full;
}

namespace {

std::vector<Binding>& AllBindings() {
    // Made at the first call, because Binding constants in other files register during static
    // initialization, whose order between files isn't fixed.
    static std::vector<Binding> bindings;
    return bindings;
}

} // namespace

Binding::Binding(const char* path, void (*function)(const Module& module)) : module(path), bind(function) {
    AllBindings().push_back(*this);
}

const std::vector<Binding>& Binding::All() {
    return AllBindings();
}

void LinkClasses() {
    // Takes the list and leaves an empty one, so a later call, as from RunPreload, handles only
    // what has been opened since.
    const auto unlinked = std::exchange(sClasses.unlinked, {});
    for (const Classes::Unlinked& scope : unlinked) {
        const std::string* base = BaseOf(scope);
        // Without a bound ancestor the field stays unset and link copies nothing.
        if (!base) continue;
        Frame frame(3);
        lua_rawgeti(frame.L, LUA_REGISTRYINDEX, scope.record);
        Push(frame.L, *base);
        lua_setfield(frame.L, -2, "base");
    }
    // A second loop, because link goes up through the bases and marks each as done: all base paths
    // must be set before the first call. That climb also means the order of the list doesn't
    // matter.
    for (const Classes::Unlinked& scope : unlinked) {
        Frame frame(3);
        lua_rawgeti(frame.L, LUA_REGISTRYINDEX, sClasses.link);
        lua_rawgeti(frame.L, LUA_REGISTRYINDEX, scope.record);
        frame.Run(1, 0);
    }
}

void OpenClasses() {
    // Starts from nothing, since registry keys hold only for the registry they were made in.
    sClasses = {};
    Frame frame(3);
    RunOwn(frame.L, kClasses, 0, 3);
    // The chunk returns open, link and delegate, and each luaL_ref takes the top value, so they
    // are stored in reverse.
    sClasses.delegate = luaL_ref(frame.L, LUA_REGISTRYINDEX);
    sClasses.link = luaL_ref(frame.L, LUA_REGISTRYINDEX);
    sClasses.open = luaL_ref(frame.L, LUA_REGISTRYINDEX);

    // Objects whose classes nobody binds can still be handed on, compared and printed.
    struct Hidden : Scope {
        explicit Hidden(const TypeInfo& type)
            : Scope(nullptr, std::string(type.FullName()), Kind::Class, &type) {}
    };

    // Also entered in the list of paths, so BaseOf finds them for classes with no nearer bound
    // ancestor. They need the open function, and so come after the keys are stored.
    Hidden object(Object::StaticType()), record(Shared::StaticType());
}

} // namespace Orvan::Script
