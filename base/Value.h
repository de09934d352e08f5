#pragma once

#include <any>
#include <bit>
#include <cstdint>
#include <memory>
#include <string>
#include <typeinfo>
#include <variant>
#include <vector>

#include "base/Curve.h"
#include "base/Math.h"
#include "base/Object.h"
#include "base/SlotMap.h"

namespace Orvan {

class ScriptFunction;
class ScriptTable;
class Value;

using ValueList = std::vector<Value>;
using IntMap = SlotMap<std::int32_t, Value>;
using TextMap = SlotMap<std::string, Value>;
using Bytes = std::vector<std::uint8_t>;

// A script function as native code holds it. Copies mean the same function; when the script runtime
// has closed, calls do nothing and give none.
class ScriptFunction {
public:
    // What the script runtime puts behind a handle.
    class Body {
    public:
        virtual ~Body() = default;
        virtual bool IsAlive() const = 0;
        virtual bool IsSame(const Body& other) const = 0;
        virtual ValueList Call(const Value* arguments, std::size_t count) = 0; // throws ScriptException
        virtual Value CallFirst(const Value* arguments,
                                std::size_t count); // for callers that want one result
    };

    ScriptFunction() = default;

    explicit ScriptFunction(std::shared_ptr<Body> body) : mBody(std::move(body)) {}

    explicit operator bool() const { return mBody && mBody->IsAlive(); }

    friend bool operator==(const ScriptFunction& a, const ScriptFunction& b) {
        return a.mBody == b.mBody || (a.mBody && b.mBody && a.mBody->IsSame(*b.mBody));
    }

    // All results, or the first one (none when there is none).
    ValueList CallAll(const Value* arguments, std::size_t count) const;
    Value CallFirst(const Value* arguments, std::size_t count) const;
    template <class... Args> Value operator()(Args&&... args) const;

    void Release() { mBody.reset(); }

    const std::shared_ptr<Body>& GetBody() const { return mBody; }

private:
    std::shared_ptr<Body> mBody;
};

// A script table as native code holds it; the same rules as for functions.
class ScriptTable {
public:
    class Body {
    public:
        virtual ~Body() = default;
        virtual bool IsAlive() const = 0;
        virtual bool IsSame(const Body& other) const = 0;
        virtual Value Get(const Value& key) = 0;
        virtual void Set(const Value& key, const Value& value) = 0;
        virtual int Length() = 0;                                   // of the array part
        virtual std::vector<std::pair<Value, Value>> Entries() = 0; // in the runtime's own order
    };

    ScriptTable() = default;

    explicit ScriptTable(std::shared_ptr<Body> body) : mBody(std::move(body)) {}

    explicit operator bool() const { return mBody && mBody->IsAlive(); }

    friend bool operator==(const ScriptTable& a, const ScriptTable& b) {
        return a.mBody == b.mBody || (a.mBody && b.mBody && a.mBody->IsSame(*b.mBody));
    }

    Value Get(const Value& key) const; // none when absent
    void Set(const Value& key, const Value& value) const;
    ScriptFunction GetFunction(const std::string& name) const; // empty when absent
    int Length() const;
    std::vector<std::pair<Value, Value>> Entries() const;

    void Release() { mBody.reset(); }

    const std::shared_ptr<Body>& GetBody() const { return mBody; }

private:
    std::shared_ptr<Body> mBody;
};

// The one boxed value. Kinds are exact: an int32 is not an int64, and `Get` never converts. Lists and
// maps are shared by copies, like objects.
class Value {
public:
    using List = std::shared_ptr<ValueList>;
    using Ints = std::shared_ptr<IntMap>;
    using Texts = std::shared_ptr<TextMap>;

    Value() = default;
    // Built once, not in every file that copies a value.
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();

    Value(std::nullptr_t) {}

    Value(bool v) : mData(v) {}

    Value(std::int32_t v) : mData(v) {}

    Value(std::int64_t v) : mData(v) {}

    Value(std::uint8_t v) : mData(v) {}

    Value(float v) : mData(v) {}

    Value(double v) : mData(v) {}

    Value(std::string v) : mData(std::move(v)) {}

    Value(std::string_view v) : mData(std::string(v)) {}

    Value(const char* v) : mData(std::string(v)) {}

    Value(std::shared_ptr<Bytes> v) : mData(std::move(v)) {}

    Value(Vec2 v) : mData(v) {}

    Value(Vec3 v) : mData(v) {}

    Value(Vec4 v) : mData(v) {}

    Value(Quaternion v) : mData(v) {}

    Value(Color v) : mData(v) {}

    Value(List v) : mData(std::move(v)) {}

    Value(Ints v) : mData(std::move(v)) {}

    Value(Texts v) : mData(std::move(v)) {}

    Value(ScriptFunction v) : mData(std::move(v)) {}

    Value(ScriptTable v) : mData(std::move(v)) {}
    template <class T>

    requires std::is_base_of_v<Object, T> Value(T* v) : mData(Ref<Object>(v)) {}
    template <class T>

    requires std::is_base_of_v<Object, T> Value(const Ref<T>& v) : mData(Ref<Object>(v)) {}
    template <class T>

    requires std::is_base_of_v<Shared, T> Value(std::shared_ptr<T> v)
        : mData(std::shared_ptr<Shared>(std::move(v))) {}
    template <class T>

    requires std::is_enum_v<T> Value(T v) : mData(static_cast<std::int32_t>(v)) {}

    static Value NewList(ValueList items = {}) { return std::make_shared<ValueList>(std::move(items)); }

    static Value NewIntMap() { return std::make_shared<IntMap>(); }

    static Value NewTextMap() { return std::make_shared<TextMap>(); }

    // Any other copyable native data, taken out again with `Unbox` of the same type.
    template <class T> static Value Box(T data) {
        Value value;
        value.mData = std::make_shared<std::any>(std::move(data));
        return value;
    }

    bool IsNone() const; // nothing, or an empty reference

    explicit operator bool() const { return !IsNone(); }

    template <class T> bool Is() const { return std::holds_alternative<T>(mData); }

    // The content of exactly this kind, or null.
    template <class T> const T* If() const { return std::get_if<T>(&mData); }

    // The content of exactly this kind; throws `InvalidCast`.
    template <class T> const T& Get() const {
        if (const T* content = If<T>()) return *content;
        throw InvalidCast("a value of kind " + std::string(KindName()) + " is asked for another kind");
    }

    // Calls the visitor with the content as its own type.
    template <class F> decltype(auto) Visit(F&& visitor) const {
        return std::visit(std::forward<F>(visitor), mData);
    }

    const ValueList* AsList() const;
    const IntMap* AsIntMap() const;
    const TextMap* AsTextMap() const;

    // The object or record as a T; null for none, throws `InvalidCast` when it is something else.
    template <class T> T* AsObject() const;
    template <class T> std::shared_ptr<T> AsShared() const;

    template <class T> const T* Unbox() const {
        auto* box = If<std::shared_ptr<std::any>>();
        return box && *box ? std::any_cast<T>(box->get()) : nullptr;
    }

    std::string_view KindName() const;
    // The text a log line shows: numbers and texts plainly, other kinds by their type's name.
    std::string ToText() const;

    // Same kind and same content; lists and maps compare by identity.
    friend bool operator==(const Value& a, const Value& b);

private:
    std::variant<std::monostate, bool, std::int32_t, std::int64_t, std::uint8_t, float, double, std::string,
                 std::shared_ptr<Bytes>, Vec2, Vec3, Vec4, Quaternion, Color, List, Ints, Texts, Ref<Object>,
                 std::shared_ptr<Shared>, ScriptFunction, ScriptTable, std::shared_ptr<std::any>>
        mData;
};

template <class T> T* Value::AsObject() const {
    if (IsNone()) return nullptr;
    Object* object = Get<Ref<Object>>().get();
    return object ? &Cast<T>(*object) : nullptr;
}

template <class T> std::shared_ptr<T> Value::AsShared() const {
    if (IsNone()) return nullptr;
    const std::shared_ptr<Shared>& record = Get<std::shared_ptr<Shared>>();
    return std::shared_ptr<T>(record, &Cast<T>(*record));
}

template <class... Args> Value ScriptFunction::operator()(Args&&... args) const {
    const Value list[sizeof...(Args) + 1] = {Value(std::forward<Args>(args))...};
    return CallFirst(list, sizeof...(Args));
}

// How a native field type travels in a `Value`: `To` boxes, `From` unboxes exactly but takes any number
// for a number, a list of numbers for a vector and a text map for a record, since templates and scripts
// write them without their kind.
template <class T> struct ValueTraits;

// Sets described fields by their names; throws `KeyNotFound` for a name the type does not have.
void SetFields(Typed& object, const TextMap& fields);

namespace Detail {
double NumberOf(const Value& value);
// Exactly `count` numbers of a list; throws `FormatError`.
void NumbersOf(const ValueList& list, float* numbers, std::size_t count);
} // namespace Detail

template <class T> Value ToValue(const T& native) {
    return ValueTraits<T>::To(native);
}

template <class T> T FromValue(const Value& value) {
    return ValueTraits<T>::From(value);
}

template <class T>

requires(std::is_arithmetic_v<T> || std::is_enum_v<T>) struct ValueTraits<T> {
    static Value To(T native) {
        if constexpr (std::is_enum_v<T>) {
            return Value(static_cast<std::int32_t>(native));
        } else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool> && sizeof(T) < 4) {
            return Value(static_cast<std::int32_t>(native));
        } else if constexpr (std::is_unsigned_v<T> && !std::is_same_v<T, bool>) {
            return Value(static_cast<std::int64_t>(native));
        } else {
            return Value(native);
        }
    }

    static T From(const Value& value) {
        if constexpr (std::is_same_v<T, bool>) {
            return value.Get<bool>();
        } else {
            if (const auto* whole = value.If<std::int64_t>()) return static_cast<T>(*whole);
            if (const auto* whole = value.If<std::int32_t>()) return static_cast<T>(*whole);
            return static_cast<T>(Detail::NumberOf(value));
        }
    }
};

template <class T>

requires(std::is_same_v<T, std::string> || std::is_same_v<T, ScriptFunction> ||
         std::is_same_v<T, ScriptTable>) struct ValueTraits<T> {
    static Value To(const T& native) { return Value(native); }

    static T From(const Value& value) { return value.IsNone() ? T() : value.Get<T>(); }
};

template <class T>

requires(std::is_same_v<T, Vec2> || std::is_same_v<T, Vec3> || std::is_same_v<T, Vec4> ||
         std::is_same_v<T, Quaternion> || std::is_same_v<T, Color>) struct ValueTraits<T> {
    static Value To(const T& native) { return Value(native); }

    static T From(const Value& value) {
        if (value.IsNone()) return T();
        const ValueList* list = value.AsList();
        if (!list) return value.Get<T>();
        float numbers[sizeof(T) / sizeof(float)];
        Detail::NumbersOf(*list, numbers, std::size(numbers));
        return std::bit_cast<T>(numbers);
    }
};

template <> struct ValueTraits<Rect> {
    static Value To(const Rect& native) { return std::bit_cast<Vec4>(native); }

    static Rect From(const Value& value) { return std::bit_cast<Rect>(FromValue<Vec4>(value)); }
};

// A list of its keys: time, value, tangent before, tangent after.
template <> struct ValueTraits<AnimationCurve> {
    static Value To(const AnimationCurve& native) {
        ValueList keys;
        for (const Keyframe& key : native.Keys())
            keys.push_back(std::bit_cast<Vec4>(key));
        return Value::NewList(std::move(keys));
    }

    static AnimationCurve From(const Value& value) {
        std::vector<Keyframe> keys;
        if (!value.IsNone()) {
            for (const Value& key : *value.Get<Value::List>())
                keys.push_back(std::bit_cast<Keyframe>(FromValue<Vec4>(key)));
        }
        return AnimationCurve(std::move(keys));
    }
};

template <> struct ValueTraits<Value> {
    static Value To(const Value& native) { return native; }

    static Value From(const Value& value) { return value; }
};

template <class T> struct ValueTraits<Ref<T>> {
    static Value To(const Ref<T>& native) { return Value(native); }

    static Ref<T> From(const Value& value) { return value.AsObject<T>(); }
};

template <class T> struct ValueTraits<T*> {
    static Value To(T* native) { return Value(native); }

    static T* From(const Value& value) { return value.AsObject<T>(); }
};

template <class T> struct ValueTraits<std::shared_ptr<T>> {
    static Value To(const std::shared_ptr<T>& native) { return native ? Value(native) : Value(); }

    static std::shared_ptr<T> From(const Value& value) {
        if constexpr (std::is_default_constructible_v<T>) {
            if (const TextMap* fields = value.AsTextMap()) {
                auto record = std::make_shared<T>();
                SetFields(*record, *fields);
                return record;
            }
        }
        return value.AsShared<T>();
    }
};

template <class T> struct ValueTraits<std::vector<T>> {
    static Value To(const std::vector<T>& native) {
        ValueList list;
        for (const T& item : native)
            list.push_back(ToValue<T>(item));
        return Value::NewList(std::move(list));
    }

    static std::vector<T> From(const Value& value) {
        std::vector<T> native;
        if (value.IsNone()) return native;
        for (const Value& item : *value.Get<Value::List>())
            native.push_back(FromValue<T>(item));
        return native;
    }
};

template <class C, class T> TypeInfo& TypeInfo::Field(std::string_view name, T C::*member) {
    mFields.push_back(
        {name, [member](const Typed& object) { return ToValue<T>(static_cast<const C&>(object).*member); },
         [member](Typed& object, const Value& value) {
             static_cast<C&>(object).*member = FromValue<T>(value);
         }});
    return *this;
}

template <class C, class G, class S>
TypeInfo& TypeInfo::Property(std::string_view name, G (C::*getter)() const, void (C::*setter)(S)) {
    mFields.push_back({name,
                       [getter](const Typed& object) {
                           return ToValue<std::decay_t<G>>((static_cast<const C&>(object).*getter)());
                       },
                       [setter](Typed& object, const Value& value) {
                           (static_cast<C&>(object).*setter)(FromValue<std::decay_t<S>>(value));
                       }});
    return *this;
}

template <class C> TypeInfo& TypeInfo::Method(std::string_view name, void (C::*method)()) {
    mMethods.push_back(
        {name, [method](Typed& object, const Value&) { (static_cast<C&>(object).*method)(); }});
    return *this;
}

template <class C, class A> TypeInfo& TypeInfo::Method(std::string_view name, void (C::*method)(A)) {
    mMethods.push_back({name, [method](Typed& object, const Value& value) {
                            (static_cast<C&>(object).*method)(FromValue<std::decay_t<A>>(value));
                        }});
    return *this;
}

} // namespace Orvan
