/*
 * Carries values between C++ and the Lua stack in both directions. Native objects and records
 * cross as userdata with a NativeBox, which PushBox finds again by address, while ClassKey picks
 * the metatable of the nearest bound class. These steps and the ones for longs and vectors rely on
 * registry keys in State::Current()->keys, so a current State must exist. Slot<Value> builds on
 * the other parts: it chooses by the script type on the way in and by the content's type on the
 * way out.
 */
#include "script/runtime/Stack.h"

#include <charconv>

#include <fmt/format.h>

#include "script/runtime/ScriptState.h"

namespace Orvan::Script {
namespace {

constexpr int kLongType = 10; // LuaJIT's type number of 64-bit integers and other native data

// Carries any other native data through the scripts, which can only hand it on.
class Parcel : public Shared {
    ORVAN_LOCAL_TYPE(Parcel, Shared, "Orvan.Parcel")

public:
    explicit Parcel(Value data) : content(std::move(data)) {}

    const Value content;
};

// A native function that a script holds.
class NativeFunction : public Shared {
    ORVAN_LOCAL_TYPE(NativeFunction, Shared, "Orvan.NativeFunction")

public:
    explicit NativeFunction(std::function<int(lua_State*)> f) : function(std::move(f)) {}

    const std::function<int(lua_State*)> function;
};

int RunNativeFunction(lua_State* L) {
    return Slot<NativeFunction>::Get(L, lua_upvalueindex(2)).function(L);
}

void PushRegistered(lua_State* L, int key) {
    lua_rawgeti(L, LUA_REGISTRYINDEX, key);
}

// The metatable for objects of a type.
int ClassKey(const TypeInfo& type) {
    State::Keys& keys = State::Current()->keys;
    const auto index = static_cast<std::size_t>(type.Index());
    if (index >= keys.nearest.size()) keys.nearest.resize(index + 1);
    // Zero means not yet found, and a result is kept per type index. For an unbound class whose
    // base is bound with key 17, the loop passes the class itself, takes 17 from the base and
    // stores it for the class, so the next push needs no walk.
    int& found = keys.nearest[index];
    for (const TypeInfo* at = &type; at && found == 0; at = at->Base()) {
        const auto one = static_cast<std::size_t>(at->Index());
        if (one < keys.classes.size()) found = keys.classes[one];
    }
    return found;
}

// Pushes the script object that stands for this address if it is still `isCurrent`, or a new one.
template <class IsCurrent, class Fill>
void PushBox(lua_State* L, const void* address, const TypeInfo& type, IsCurrent isCurrent, Fill fill) {
    Reserve(L, 5);
    PushRegistered(L, State::Current()->keys.objects);
    lua_pushlightuserdata(L, const_cast<void*>(address));
    lua_rawget(L, -2);
    const auto* known = static_cast<const NativeBox*>(lua_touserdata(L, -1));
    // A new native object can get the address of a dead one, so finding a box by address is not
    // enough. A missing entry is nil, for which lua_touserdata gives null.
    if (!known || !isCurrent(*known)) {
        lua_pop(L, 1);
        auto* box = new (lua_newuserdata(L, sizeof(NativeBox))) NativeBox();
        fill(*box);
        PushRegistered(L, ClassKey(type));
        lua_setmetatable(L, -2);
        lua_pushlightuserdata(L, const_cast<void*>(address));
        lua_pushvalue(L, -2);
        lua_rawset(L, -4);
    }
    lua_remove(L, -2);
}

} // namespace

void Reserve(lua_State* L, int values) {
    if (!lua_checkstack(L, values)) throw OverflowError("the script stack is full");
}

std::string_view KindAt(lua_State* L, int index) {
    if (const NativeBox* box = BoxAt(L, index)) return box->Type() ? box->Type()->FullName() : "null object";
    return lua_type(L, index) == LUA_TNONE ? "nothing" : luaL_typename(L, index);
}

void BadValue(lua_State* L, int index, std::string_view expected) {
    std::string text = fmt::format("{} expected, got {}", expected, KindAt(L, index));
    if (index > 0) text = fmt::format("argument {}: {}", index, text);
    throw ArgumentError(text);
}

const TypeInfo* NativeBox::Type() const {
    if (record) return &record->GetType();
    const Object* living = object.get();
    return living ? &living->GetType() : nullptr;
}

void BadObject(lua_State* L, int index, const TypeInfo& expected) {
    const NativeBox* box = BoxAt(L, index);
    // Nil and a box whose object has died are null references; anything else is a wrong type and
    // ends in BadValue, which always throws.
    if (lua_isnil(L, index) || (box && !box->Type())) throw NullReference("null object");
    BadValue(L, index, expected.FullName());
}

void SetObjectClass(lua_State* L, const TypeInfo& type) {
    State::Keys& keys = State::Current()->keys;
    const auto index = static_cast<std::size_t>(type.Index());
    if (index >= keys.classes.size()) keys.classes.resize(index + 1);
    keys.classes[index] = luaL_ref(L, LUA_REGISTRYINDEX);
    // Derived types may have stored the key of a farther base; clearing makes ClassKey search
    // again.
    keys.nearest.clear();
}

void PushObject(lua_State* L, Object* object) {
    if (!object || !object->IsAlive()) return lua_pushnil(L);
    // Ref gives null once its object is dead, so a box left from an earlier object at this address
    // does not match and is replaced.
    PushBox(
        L, object, object->GetType(), [&](const NativeBox& box) { return box.object.get() == object; },
        [&](NativeBox& box) { box.object = object; });
}

void PushRecord(lua_State* L, const std::shared_ptr<Shared>& record) {
    if (!record) return lua_pushnil(L);
    PushBox(
        L, record.get(), record->GetType(), [&](const NativeBox& box) { return box.record == record; },
        [&](NativeBox& box) { box.record = record; });
}

const TypeInfo* Slot<TypeInfo>::Find(lua_State* L, int index) {
    if (!lua_istable(L, index) || !lua_getmetatable(L, index)) return nullptr;
    lua_rawgeti(L, -1, 1);
    // Scripts can put there what they like, but have no other light userdata than those of classes.
    const bool isType = lua_islightuserdata(L, -1);
    const auto* type = isType ? static_cast<const TypeInfo*>(lua_touserdata(L, -1)) : nullptr;
    lua_pop(L, 2);
    return type;
}

void PushNativeFunction(lua_State* L, std::function<int(lua_State*)> function) {
    // The order is fixed: the text becomes upvalue 1 and the box upvalue 2, where
    // RunNativeFunction looks for it. As an upvalue the box stays alive as long as the closure.
    Push(L, "native function");
    PushRecord(L, std::make_shared<NativeFunction>(std::move(function)));
    lua_pushcclosure(L, Entry<RunNativeFunction>, 2);
}

// --- 64-bit integers --------------------------------------------------------------------------------

namespace {

enum class LongKind { None, Signed, Unsigned };

// Other native data shares this type number, so a script function from the registry tells the
// kinds apart; it has to answer with the number of the LongKind, 0, 1 or 2.
LongKind KindOfLong(lua_State* L, int index) {
    if (lua_type(L, index) != kLongType) return LongKind::None;
    Reserve(L, 2);
    // Copied before the function goes on the stack: after that push an index of -1 would mean the
    // function. lua_insert then puts the function below its argument.
    lua_pushvalue(L, index);
    PushRegistered(L, State::Current()->keys.kindOfLong);
    lua_insert(L, -2);
    lua_call(L, 1, 1);
    const auto kind = static_cast<LongKind>(lua_tointeger(L, -1));
    lua_pop(L, 1);
    return kind;
}

} // namespace

bool IsLong(lua_State* L, int index) {
    return KindOfLong(L, index) != LongKind::None;
}

std::int64_t LongAt(lua_State* L, int index, bool isUnsigned) {
    // Signedness is not kept: an unsigned long of 18446744073709551615 comes out as -1, and the
    // caller's cast to std::uint64_t restores it.
    if (IsLong(L, index)) return *static_cast<const std::int64_t*>(lua_topointer(L, index));
    if (!lua_isnumber(L, index)) BadValue(L, index, "number");
    const std::string_view text = Slot<std::string_view>::Get(L, index);
    // Values above 9223372036854775807 do not fit a signed number, so this parse comes first. It
    // has to use up the whole text; at "1e3" it stops before the e, and the conversions below take
    // over.
    if (isUnsigned) {
        std::uint64_t number = 0;
        const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
        if (error == std::errc() && end == text.end()) return static_cast<std::int64_t>(number);
    }
    return ParseLong(text).value_or(TruncToLong(lua_tonumber(L, index)));
}

void PushLong(lua_State* L, std::int64_t value, bool isUnsigned) {
    const State::Keys& keys = State::Current()->keys;
    PushRegistered(L, isUnsigned ? keys.newUnsigned : keys.newLong);
    // The called function has to return a fresh long, because its eight bytes are overwritten in
    // place; one held elsewhere would change there too.
    lua_call(L, 0, 1);
    *static_cast<std::int64_t*>(const_cast<void*>(lua_topointer(L, -1))) = value;
}

// --- Vectors and colours ------------------------------------------------------------------------------

void SetValueClass(lua_State* L, ValueType type) {
    const int key = State::Current()->keys.valueClasses[static_cast<std::size_t>(type)];
    if (key == 0) return;
    PushRegistered(L, key);
    lua_setmetatable(L, -2);
}

std::optional<float> NumberField(lua_State* L, int table, const char* name) {
    // Pushing the name shifts relative indices, so with five values on the stack -1 is first
    // turned into 5.
    if (table < 0) table += lua_gettop(L) + 1;
    lua_pushstring(L, name);
    // Raw access sees only the table's own fields, and the type test below refuses number texts.
    lua_rawget(L, table);
    std::optional<float> number;
    if (lua_type(L, -1) == LUA_TNUMBER) number = static_cast<float>(lua_tonumber(L, -1));
    lua_pop(L, 1);
    return number;
}

// --- Values --------------------------------------------------------------------------------------------

namespace {

Value TableAt(lua_State* L, int index) {
    if (lua_getmetatable(L, index)) {
        const void* metatable = lua_topointer(L, -1);
        lua_pop(L, 1);
        const auto& known = State::Current()->keys.valueClassesAt;
        const auto found = std::find(known.begin(), known.end(), metatable);
        // The position in valueClassesAt is the ValueType, so the list has to keep the enum's
        // order. A table with another metatable leaves the switch and goes by reference like a
        // plain one.
        switch (static_cast<ValueType>(found - known.begin())) {
        case ValueType::Vec2:
            return Slot<Vec2>::Get(L, index);
        case ValueType::Vec3:
            return Slot<Vec3>::Get(L, index);
        case ValueType::Vec4:
            return Slot<Vec4>::Get(L, index);
        case ValueType::Quaternion:
            return Slot<Quaternion>::Get(L, index);
        case ValueType::Color:
            return Slot<Color>::Get(L, index);
        case ValueType::Count:
            break;
        }
    }
    return Slot<ScriptTable>::Get(L, index);
}

} // namespace

Value Slot<Value>::Get(lua_State* L, int index) {
    switch (lua_type(L, index)) {
    case LUA_TNUMBER:
        return lua_tonumber(L, index);
    case LUA_TSTRING:
        return Slot<std::string_view>::Get(L, index);
    case LUA_TBOOLEAN:
        return lua_toboolean(L, index) != 0;
    case LUA_TFUNCTION:
        return Slot<ScriptFunction>::Get(L, index);
    case LUA_TTABLE:
        return TableAt(L, index);
    case kLongType:
        // Native data that is no long has this type as well and throws here, in LongAt.
        return LongAt(L, index, false);
    case LUA_TNIL:
    case LUA_TNONE:
        return {};
    default:
        break;
    }
    const NativeBox* box = BoxAt(L, index);
    if (!box) BadValue(L, index, Kind());
    if (!box->record) return box->object;
    // Undoes the wrapping in Push, so native data returns as the Value it was.
    const auto* parcel = As<Parcel>(box->record.get());
    return parcel ? parcel->content : Value(box->record);
}

void Slot<Value>::Push(lua_State* L, const Value& value) {
    value.Visit([&]<class T>(const T& content) {
        if constexpr (std::is_same_v<T, std::monostate>) {
            lua_pushnil(L);
        } else if constexpr (std::is_same_v<T, std::shared_ptr<std::any>>) {
            // Each push makes a new Parcel, so the same content pushed twice gives two different
            // script objects.
            content ? PushRecord(L, std::make_shared<Parcel>(value)) : lua_pushnil(L);
        } else if constexpr (std::is_same_v<T, Value::Ints> || std::is_same_v<T, Value::Texts> ||
                             std::is_same_v<T, Value::List> || std::is_same_v<T, std::shared_ptr<Bytes>>) {
            content ? Script::Push(L, *content) : lua_pushnil(L);
        } else {
            Script::Push(L, content);
        }
    });
}

} // namespace Orvan::Script
