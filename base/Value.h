#pragma once

#include <any>
#include <bit>
#include <concepts>
#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "base/Curve.h"
#include "base/Math.h"
#include "base/Object.h"
#include "base/ScriptHandle.h"
#include "base/SlotMap.h"
#include "base/Text.h"

namespace Orvan {

using IntMap = SlotMap<std::int32_t, Value>;
using TextMap = SlotMap<std::string, Value>;

namespace Detail {
template <class T>
concept Enumeration = std::is_enum_v<T>;

template <class T>
concept Number = std::is_arithmetic_v<T> || Enumeration<T>;

template <class T, class... Types>
concept OneOf = (std::same_as<T, Types> || ...);
} // namespace Detail

// The one boxed value. Kinds are exact: an int32 is not an int64, and `Get` never converts. Lists and
// maps are shared by copies, like objects.
class Value {
public:
    using List = std::shared_ptr<ValueList>;
    using Ints = std::shared_ptr<IntMap>;
    using Texts = std::shared_ptr<TextMap>;

    // Whatever makes or ends a value is built once, in the source file: the variant costs a lot to compile.
    Value() noexcept;
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;
    ~Value();

    Value(std::nullptr_t);
    template <std::same_as<bool> T> Value(T v); // exactly: no pointer becomes a bool
    Value(std::int32_t v);
    Value(std::int64_t v);
    Value(std::uint8_t v);
    Value(float v);
    Value(double v);
    Value(std::string v);
    Value(std::string_view v);
    Value(const char* v);
    Value(std::shared_ptr<Bytes> v);
    Value(Vec2 v);
    Value(Vec3 v);
    Value(Vec4 v);
    Value(Quaternion v);
    Value(Color v);
    Value(List v);
    Value(Ints v);
    Value(Texts v);
    Value(ScriptFunction v);
    Value(ScriptTable v);
    Value(Ref<Object> v);
    Value(std::shared_ptr<Shared> v);
    template <std::derived_from<Object> T> Value(T* v) : Value(Ref<Object>(v)) {}
    template <std::derived_from<Object> T> Value(const Ref<T>& v) : Value(Ref<Object>(v)) {}
    template <std::derived_from<Shared> T>
    Value(std::shared_ptr<T> v) : Value(std::shared_ptr<Shared>(std::move(v))) {}
    template <Detail::Enumeration T> Value(T v) : Value(static_cast<std::int32_t>(v)) {}
    static Value NewList(ValueList items = {}) { return std::make_shared<ValueList>(std::move(items)); }
    static Value NewTextMap() { return std::make_shared<TextMap>(); }

    // Any other copyable native data, taken out again with `Unbox` of the same type.
    template <class T> static Value Box(T data) { return Value(std::make_shared<std::any>(std::move(data))); }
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
    explicit Value(std::shared_ptr<std::any> box);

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

// An empty object reads as none: in a list of records it is one with defaults.
template <class T> void EnsureRecord(const T&) {}
template <std::default_initializable T> void EnsureRecord(std::shared_ptr<T>& record) {
    if (!record) record = std::make_shared<T>();
}
} // namespace Detail

template <class T> Value ToValue(const T& native) {
    return ValueTraits<T>::To(native);
}

template <class T> T FromValue(const Value& value) {
    return ValueTraits<T>::From(value);
}

template <Detail::Number T> struct ValueTraits<T> {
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

template <Detail::OneOf<std::string, ScriptFunction, ScriptTable> T> struct ValueTraits<T> {
    static Value To(const T& native) { return Value(native); }
    static T From(const Value& value) { return value.IsNone() ? T() : value.Get<T>(); }
};

template <Detail::OneOf<Vec2, Vec3, Vec4, Quaternion, Color> T> struct ValueTraits<T> {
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
        for (const Value& item : *value.Get<Value::List>()) {
            native.push_back(FromValue<T>(item));
            Detail::EnsureRecord(native.back());
        }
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
