#pragma once

#include <functional>
#include <lua.hpp>
#include <map>
#include <optional>
#include <span>

#include "base/Event.h"
#include "base/Number.h"
#include "base/SlotMap.h"
#include "base/Value.h"

// How native values stand on the script stack. `Slot<T>` serves the binder and the calls into scripts:
//
//     Is    whether the script value is a T, for choosing an overload
//     Get   the value as a T; throws `InvalidCast` when it is none, `NullReference` for a dead object
//     Push  puts a T on the stack
//     Kind  what errors call it
//
// 64-bit integers are "long" values that scripts compute with exactly (1LL + 1). `std::size_t` is one of
// them, so let bound members count in `int`.
namespace Orvan::Script {

template <class T> struct Slot;

template <class T> void Push(lua_State* L, const T& value) {
    Slot<std::remove_const_t<T>>::Push(L, value);
}

inline void Push(lua_State* L, const char* text) {
    lua_pushstring(L, text);
}

inline void Push(lua_State* L, std::nullptr_t) {
    lua_pushnil(L);
}

// Room for so many more values on the stack; throws `OverflowError`.
void Reserve(lua_State* L, int values);

// An argument of a kind that the called member does not take.
class ArgumentError : public InvalidCast {
public:
    using InvalidCast::InvalidCast;
};

std::string_view KindAt(lua_State* L, int index); // "number", "Test.Item"

// "argument 2: number expected, got nil"
[[noreturn]] void BadValue(lua_State* L, int index, std::string_view expected);

// As the last parameter of a bound member: the script's further arguments.
struct Rest : ValueList {};

// In a call of a script function: each of the values is an argument of its own.
struct Spread {
    const ValueList& values;
};

// --- Objects --------------------------------------------------------------------------------------

// What a script object holds: a reference to an `Object`, or a share of a record.
struct NativeBox {
    const void* mark = &kMark; // tells our objects from those of other libraries
    Ref<Object> object;
    std::shared_ptr<Shared> record;

    static constexpr char kMark = 0;

    const TypeInfo* Type() const; // null when the object is dead
};

inline NativeBox* BoxAt(lua_State* L, int index) {
    auto* box = static_cast<NativeBox*>(lua_touserdata(L, index));
    return box && lua_objlen(L, index) == sizeof(NativeBox) && box->mark == &NativeBox::kMark ? box : nullptr;
}

// Takes the metatable on top for objects of this class and of unbound classes derived from it.
void SetObjectClass(lua_State* L, const TypeInfo& type);
void PushObject(lua_State* L, Object* object); // nil for null and dead objects
void PushRecord(lua_State* L, const std::shared_ptr<Shared>& record);
[[noreturn]] void BadObject(lua_State* L, int index, const TypeInfo& expected);

template <class T>
concept Native = std::is_base_of_v<Typed, T>;

// The object as a T, or null when the script value is no living T.
template <Native T> T* ObjectAt(lua_State* L, int index) {
    const NativeBox* box = BoxAt(L, index);
    if (!box) return nullptr;
    if constexpr (std::is_base_of_v<Object, T>) {
        return As<T>(box->object.get());
    } else {
        return As<T>(box->record.get());
    }
}

template <Native T> struct Slot<T> { // for parameters `T&`

    static std::string_view Kind() { return T::StaticType().FullName(); }
    static bool Is(lua_State* L, int index) { return ObjectAt<T>(L, index) != nullptr; }

    static T& Get(lua_State* L, int index) {
        if (T* object = ObjectAt<T>(L, index)) return *object;
        BadObject(L, index, T::StaticType());
    }

    static void Push(lua_State* L, const T& object) {
        static_assert(std::is_base_of_v<Object, T>, "a record is pushed by its std::shared_ptr");
        PushObject(L, const_cast<T*>(&object));
    }
};

template <Native T> struct Slot<T*> : Slot<std::remove_const_t<T>> {
    using Class = std::remove_const_t<T>;
    static bool Is(lua_State* L, int index) { return lua_isnil(L, index) || Slot<Class>::Is(L, index); }

    static T* Get(lua_State* L, int index) {
        if (T* object = ObjectAt<Class>(L, index)) return object;
        return lua_isnil(L, index) ? nullptr : &Slot<Class>::Get(L, index);
    }

    static void Push(lua_State* L, T* object) {
        static_assert(std::is_base_of_v<Object, T>, "a record is pushed by its std::shared_ptr");
        PushObject(L, const_cast<Class*>(object));
    }
};

template <class T> struct Slot<Ref<T>> : Slot<T*> {
    static void Push(lua_State* L, const Ref<T>& object) { PushObject(L, object.get()); }
};

template <Native T> struct Slot<std::shared_ptr<T>> : Slot<T> {
    static bool Is(lua_State* L, int index) { return lua_isnil(L, index) || Slot<T>::Is(L, index); }

    static std::shared_ptr<T> Get(lua_State* L, int index) {
        if (lua_isnil(L, index)) return nullptr;
        T& record = Slot<T>::Get(L, index);
        return {BoxAt(L, index)->record, &record};
    }

    static void Push(lua_State* L, const std::shared_ptr<T>& record) { PushRecord(L, record); }
};

// A class, given by its table.
template <> struct Slot<TypeInfo> {
    static std::string_view Kind() { return "class"; }
    static bool Is(lua_State* L, int index) { return Find(L, index) != nullptr; }

    static const TypeInfo& Get(lua_State* L, int index) {
        if (const TypeInfo* type = Find(L, index)) return *type;
        BadValue(L, index, Kind());
    }

private:
    static const TypeInfo* Find(lua_State* L, int index);
};

// --- Numbers and texts ----------------------------------------------------------------------------

// For what is no plain number: a long or the text of a number. Throws for anything else.
std::int64_t LongAt(lua_State* L, int index, bool isUnsigned);
bool IsLong(lua_State* L, int index);
void PushLong(lua_State* L, std::int64_t value, bool isUnsigned);

template <class T>
concept Number = std::is_arithmetic_v<T> || std::is_enum_v<T>;

template <Number T> struct Slot<T> {
    static constexpr bool kIsLong = std::is_integral_v<T> && sizeof(T) == 8;
    static std::string_view Kind() { return std::is_same_v<T, bool> ? "boolean" : "number"; }

    static bool Is(lua_State* L, int index) {
        if constexpr (std::is_same_v<T, bool>) return lua_type(L, index) == LUA_TBOOLEAN;
        return lua_type(L, index) == LUA_TNUMBER || IsLong(L, index);
    }

    static T Get(lua_State* L, int index) {
        if constexpr (std::is_same_v<T, bool>) {
            if (lua_type(L, index) != LUA_TBOOLEAN) BadValue(L, index, Kind());
            return lua_toboolean(L, index) != 0;
        } else {
            const double number = lua_tonumber(L, index); // 0 for what is no number, too
            if ((kIsLong || number == 0) && lua_type(L, index) != LUA_TNUMBER)
                return static_cast<T>(LongAt(L, index, std::is_unsigned_v<T>));
            if constexpr (std::is_floating_point_v<T>) {
                return static_cast<T>(number);
            } else if constexpr (sizeof(T) == 8 || std::is_unsigned_v<T>) {
                return static_cast<T>(TruncToLong(number));
            } else {
                // The saturating conversion only where it is needed.
                const bool fits = number > -2147483649.0 && number < 2147483648.0;
                return static_cast<T>(fits ? static_cast<int>(number) : TruncToInt(number));
            }
        }
    }

    static void Push(lua_State* L, T value) {
        if constexpr (std::is_same_v<T, bool>) {
            lua_pushboolean(L, value);
        } else if constexpr (kIsLong) {
            PushLong(L, static_cast<std::int64_t>(value), std::is_unsigned_v<T>);
        } else {
            lua_pushnumber(L, static_cast<double>(value));
        }
    }
};

// Nil is an empty text. Where no overload has to be chosen, numbers and their texts stand for one another.
template <> struct Slot<std::string_view> { // as a parameter: good during the call

    static std::string_view Kind() { return "string"; }
    static bool Is(lua_State* L, int index) {
        return lua_type(L, index) == LUA_TSTRING || lua_isnil(L, index);
    }

    static std::string_view Get(lua_State* L, int index) {
        std::size_t size = 0;
        if (const char* text = lua_tolstring(L, index, &size)) return {text, size};
        if (!lua_isnil(L, index)) BadValue(L, index, Kind());
        return {};
    }

    static void Push(lua_State* L, std::string_view text) { lua_pushlstring(L, text.data(), text.size()); }
};

template <> struct Slot<std::string> : Slot<std::string_view> {
    static std::string Get(lua_State* L, int index) {
        return std::string(Slot<std::string_view>::Get(L, index));
    }
};

template <> struct Slot<const char*> : Slot<std::string_view> {
    static const char* Get(lua_State* L, int index) { return Slot<std::string_view>::Get(L, index).data(); }
};

template <> struct Slot<Bytes> : Slot<std::string_view> {
    static Bytes Get(lua_State* L, int index) {
        const std::string_view text = Slot<std::string_view>::Get(L, index);
        return Bytes(text.begin(), text.end());
    }

    static void Push(lua_State* L, const Bytes& bytes) {
        lua_pushlstring(L, reinterpret_cast<const char*>(bytes.data()), bytes.size());
    }
};

// --- Vectors and colours: tables with their fields -------------------------------------------------

template <class T> struct FieldsOf;

// Order of the script classes that the base script gives these types.
enum class ValueType { Vec2, Vec3, Vec4, Quaternion, Color, Count };

template <> struct FieldsOf<Vec2> {
    static constexpr ValueType kType = ValueType::Vec2;
    static constexpr std::pair<const char*, float Vec2::*> kFields[] = {{"x", &Vec2::x}, {"y", &Vec2::y}};
};

template <> struct FieldsOf<Vec3> {
    static constexpr ValueType kType = ValueType::Vec3;
    static constexpr std::pair<const char*, float Vec3::*> kFields[] = {
        {"x", &Vec3::x}, {"y", &Vec3::y}, {"z", &Vec3::z}};
};

template <> struct FieldsOf<Vec4> {
    static constexpr ValueType kType = ValueType::Vec4;
    static constexpr std::pair<const char*, float Vec4::*> kFields[] = {
        {"x", &Vec4::x}, {"y", &Vec4::y}, {"z", &Vec4::z}, {"w", &Vec4::w}};
};

template <> struct FieldsOf<Quaternion> {
    static constexpr ValueType kType = ValueType::Quaternion;
    static constexpr std::pair<const char*, float Quaternion::*> kFields[] = {
        {"x", &Quaternion::x}, {"y", &Quaternion::y}, {"z", &Quaternion::z}, {"w", &Quaternion::w}};
};

template <> struct FieldsOf<Color> {
    static constexpr ValueType kType = ValueType::Color;
    static constexpr std::pair<const char*, float Color::*> kFields[] = {
        {"r", &Color::r}, {"g", &Color::g}, {"b", &Color::b}, {"a", &Color::a}};
};

// Gives the table on top the script class of its type, once the base script has run.
void SetValueClass(lua_State* L, ValueType type);
std::optional<float> NumberField(lua_State* L, int table, const char* name);

template <class T>
concept WithFields = requires {
    FieldsOf<T>::kFields;
};

template <WithFields T> struct Slot<T> {
    static constexpr auto& kFields = FieldsOf<T>::kFields;

    static std::string_view Kind() {
        static const std::string kind = std::string("table with ") + kFields[0].first;
        return kind;
    }

    // Any table with the first field will do; other missing fields keep their usual value.
    static bool Is(lua_State* L, int index) {
        return lua_istable(L, index) && NumberField(L, index, kFields[0].first);
    }

    static T Get(lua_State* L, int index) {
        const auto& [firstName, firstField] = kFields[0];
        const auto first = lua_istable(L, index) ? NumberField(L, index, firstName) : std::nullopt;
        if (!first) BadValue(L, index, Kind());
        T value;
        value.*firstField = *first;
        for (const auto& [name, field] : std::span(kFields).template subspan<1>())
            value.*field = NumberField(L, index, name).value_or(value.*field);
        return value;
    }

    static void Push(lua_State* L, const T& value) {
        lua_createtable(L, 0, static_cast<int>(std::size(kFields)));
        for (const auto& [name, field] : kFields) {
            lua_pushstring(L, name);
            lua_pushnumber(L, static_cast<double>(value.*field));
            lua_rawset(L, -3);
        }
        SetValueClass(L, FieldsOf<T>::kType);
    }
};

// --- Boxed values, functions and tables -------------------------------------------------------------

// Numbers arrive as doubles, "long" values as int64; tables of a value type as that type, others by
// reference. Lists and maps become new tables.
template <> struct Slot<Value> {
    static std::string_view Kind() { return "value"; }
    static bool Is(lua_State*, int) { return true; }
    static Value Get(lua_State* L, int index);
    static void Push(lua_State* L, const Value& value);
};

template <> struct Slot<Rest> {
    static std::string_view Kind() { return "..."; }

    static Rest Get(lua_State* L, int index) {
        Rest rest;
        for (const int top = lua_gettop(L); index <= top; ++index)
            rest.push_back(Slot<Value>::Get(L, index));
        return rest;
    }
};

template <> struct Slot<Spread> {
    static void Push(lua_State* L, const Spread& spread) {
        Reserve(L, static_cast<int>(spread.values.size()) + 2);
        for (const Value& value : spread.values)
            Slot<Value>::Push(L, value);
    }
};

template <> struct Slot<ScriptFunction> {
    static std::string_view Kind() { return "function"; }
    static bool Is(lua_State* L, int index) { return lua_isfunction(L, index) || lua_isnil(L, index); }
    static ScriptFunction Get(lua_State* L, int index); // nil: empty
    static void Push(lua_State* L, const ScriptFunction& function);
};

template <> struct Slot<ScriptTable> {
    static std::string_view Kind() { return "table"; }
    static bool Is(lua_State* L, int index) { return lua_istable(L, index) || lua_isnil(L, index); }
    static ScriptTable Get(lua_State* L, int index); // nil: empty
    static void Push(lua_State* L, const ScriptTable& table);
};

// Calls the function with native arguments and gives its first result. Throws `ScriptException`; does
// nothing and gives an R() when the function is empty or the scripts have ended.
template <class R = void, class... Args> R Call(const ScriptFunction& function, const Args&... args);

// A script function that runs a native one, which gives the number of its results.
void PushNativeFunction(lua_State* L, std::function<int(lua_State*)> function);

template <class R, class... Args> struct Slot<std::function<R(Args...)>> : Slot<ScriptFunction> {
    static std::function<R(Args...)> Get(lua_State* L, int index) {
        ScriptFunction function = Slot<ScriptFunction>::Get(L, index);
        if (!function) return nullptr;
        return [function = std::move(function)](Args... args) { return Call<R>(function, args...); };
    }

    static void Push(lua_State* L, const std::function<R(Args...)>& function) {
        if (!function) return lua_pushnil(L);
        PushNativeFunction(L, [function](lua_State* inner) {
            return [&]<std::size_t... I>(std::index_sequence<I...>) {
                const auto call = [&] {
                    return function(Slot<std::remove_cvref_t<Args>>::Get(inner, static_cast<int>(I) + 1)...);
                };
                if constexpr (std::is_void_v<R>) {
                    call();
                    return 0;
                } else {
                    Script::Push(inner, call());
                    return 1;
                }
            }
            (std::index_sequence_for<Args...>());
        });
    }
};

// Handlers made of the same script function are equal, so that scripts can remove what they added.
template <class R, class... Args> struct Slot<Handler<R(Args...)>> : Slot<ScriptFunction> {
    static Handler<R(Args...)> Get(lua_State* L, int index) {
        auto call = Slot<std::function<R(Args...)>>::Get(L, index);
        return call ? Handler<R(Args...)>(std::move(call), lua_topointer(L, index)) : nullptr;
    }

    static void Push(lua_State* L, const Handler<R(Args...)>& handler) {
        Slot<std::function<R(Args...)>>::Push(L, handler ? std::function<R(Args...)>(handler) : nullptr);
    }
};

// --- Containers: arrays from 1, nil for nothing -----------------------------------------------------

template <class T> struct Slot<std::vector<T>> {
    static std::string_view Kind() { return "table"; }
    static bool Is(lua_State* L, int index) { return lua_istable(L, index) || lua_isnil(L, index); }

    static std::vector<T> Get(lua_State* L, int index) {
        std::vector<T> list;
        if (lua_isnil(L, index)) return list;
        if (!lua_istable(L, index)) BadValue(L, index, Kind());
        Reserve(L, 4);
        for (int i = 1, count = static_cast<int>(lua_objlen(L, index)); i <= count; ++i) {
            lua_rawgeti(L, index, i);
            list.push_back(Slot<T>::Get(L, lua_gettop(L)));
            lua_pop(L, 1);
        }
        return list;
    }

    static void Push(lua_State* L, const std::vector<T>& list) {
        Reserve(L, 8);
        lua_createtable(L, static_cast<int>(list.size()), 0);
        int at = 0;
        for (const T& item : list) {
            Slot<T>::Push(L, item);
            lua_rawseti(L, -2, ++at);
        }
    }
};

// Keys of 64 bits are texts in script tables, where each long would be a key of its own.
template <class K> void PushKey(lua_State* L, const K& key) {
    if constexpr (std::is_integral_v<K> && sizeof(K) == 8) {
        Push(L, std::to_string(key));
    } else {
        Push(L, key);
    }
}

// A table by key. Script tables have no order: what comes from them is sorted.
template <class K, class V> struct Slot<SlotMap<K, V>> {
    static std::string_view Kind() { return "table"; }
    static bool Is(lua_State* L, int index) { return lua_istable(L, index) || lua_isnil(L, index); }

    static SlotMap<K, V> Get(lua_State* L, int index) {
        SlotMap<K, V> map;
        if (lua_isnil(L, index)) return map;
        if (!lua_istable(L, index)) BadValue(L, index, Kind());
        Reserve(L, 6);
        std::map<K, V> sorted;
        for (lua_pushnil(L); lua_next(L, index); lua_pop(L, 2)) {
            lua_pushvalue(L, -2); // the walk needs the key as it is
            const int key = lua_gettop(L);
            sorted.insert_or_assign(Slot<K>::Get(L, key), Slot<V>::Get(L, key - 1));
        }
        for (auto& [key, value] : sorted)
            map.Add(key, std::move(value));
        return map;
    }

    static void Push(lua_State* L, const SlotMap<K, V>& map) {
        Reserve(L, 8);
        lua_createtable(L, 0, static_cast<int>(map.size()));
        for (const auto& [key, value] : map) {
            PushKey(L, key);
            Slot<V>::Push(L, value);
            lua_rawset(L, -3);
        }
    }
};

// A last parameter of this kind may be left out.
template <class T> struct Slot<std::optional<T>> : Slot<T> {
    static bool Is(lua_State* L, int index) { return lua_isnoneornil(L, index) || Slot<T>::Is(L, index); }

    static std::optional<T> Get(lua_State* L, int index) {
        if (lua_isnoneornil(L, index)) return std::nullopt;
        return Slot<T>::Get(L, index);
    }

    static void Push(lua_State* L, const std::optional<T>& value) {
        value ? Slot<T>::Push(L, *value) : lua_pushnil(L);
    }
};

} // namespace Orvan::Script
