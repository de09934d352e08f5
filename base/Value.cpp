/*
 * Holds the parts of the boxed value that need no template: construction, the test for none, kind
 * names, log text and comparison, each decided by which alternative the variant holds. The number
 * helpers below serve the ValueTraits conversions, which turn loosely written numbers and lists
 * into native types. SetFields joins both worlds: it finds a field through the object's TypeInfo
 * and lets the field's setter convert the value.
 */
#include "base/Value.h"

#include "base/Number.h"

namespace Orvan {

Value::Value() noexcept = default;
Value::Value(const Value&) = default;
Value::Value(Value&&) noexcept = default;
Value& Value::operator=(const Value&) = default;
Value& Value::operator=(Value&&) noexcept = default;
Value::~Value() = default;

Value::Value(std::nullptr_t) {}
template <std::same_as<bool> T> Value::Value(T v) : mData(v) {}
// The template's body stands only in this file, so this instantiation is what other source files
// link to.
template Value::Value(bool v);
Value::Value(std::int32_t v) : mData(v) {}
Value::Value(std::int64_t v) : mData(v) {}
Value::Value(std::uint8_t v) : mData(v) {}
Value::Value(float v) : mData(v) {}
Value::Value(double v) : mData(v) {}
Value::Value(std::string v) : mData(std::move(v)) {}
Value::Value(std::string_view v) : mData(std::string(v)) {}
// The text must be terminated and not null, because std::string measures it.
Value::Value(const char* v) : mData(std::string(v)) {}
Value::Value(std::shared_ptr<Bytes> v) : mData(std::move(v)) {}
Value::Value(Vec2 v) : mData(v) {}
Value::Value(Vec3 v) : mData(v) {}
Value::Value(Vec4 v) : mData(v) {}
Value::Value(Quaternion v) : mData(v) {}
Value::Value(Color v) : mData(v) {}

// An empty reference is nothing, so that `Get` gives none.
Value::Value(List v) {
    if (v) mData = std::move(v);
}

Value::Value(Ints v) {
    if (v) mData = std::move(v);
}

Value::Value(Texts v) {
    if (v) mData = std::move(v);
}

Value::Value(ScriptFunction v) : mData(std::move(v)) {}
Value::Value(ScriptTable v) : mData(std::move(v)) {}
// Unlike an empty list or map, an empty reference keeps its kind here: KindName still says
// "object", while IsNone reports none.
Value::Value(Ref<Object> v) : mData(v) {}
Value::Value(std::shared_ptr<Shared> v) : mData(std::move(v)) {}
Value::Value(std::shared_ptr<std::any> box) : mData(std::move(box)) {}

bool Value::IsNone() const {
    return std::visit(
        []<class T>(const T& content) {
            if constexpr (std::is_same_v<T, std::monostate>) {
                return true;
            } else if constexpr (requires { content.get(); }) {
                // Only a null pointer counts as none; a list that exists but has no items is a
                // value.
                return content.get() == nullptr;
            } else if constexpr (std::is_same_v<T, ScriptFunction> || std::is_same_v<T, ScriptTable>) {
                return !content;
            } else {
                return false;
            }
        },
        mData);
}

const ValueList* Value::AsList() const {
    const List* list = If<List>();
    return list ? list->get() : nullptr;
}

const IntMap* Value::AsIntMap() const {
    const Ints* map = If<Ints>();
    return map ? map->get() : nullptr;
}

const TextMap* Value::AsTextMap() const {
    const Texts* map = If<Texts>();
    return map ? map->get() : nullptr;
}

std::string_view Value::KindName() const {
    static constexpr std::string_view kNames[] = {
        "none",     "bool",   "int32",  "int64",    "byte",       "float", "double", "text",
        "bytes",    "vec2",   "vec3",   "vec4",     "quaternion", "color", "list",   "int map",
        "text map", "object", "record", "function", "table",      "data"};
    // Names stand in the order of the variant's alternatives, so index 2 gives "int32" and 17
    // gives "object". The check catches a missing name, but not two in the wrong order.
    static_assert(std::size(kNames) == std::variant_size_v<decltype(mData)>);
    return kNames[mData.index()];
}

std::string Value::ToText() const {
    return std::visit(
        [this]<class T>(const T& content) -> std::string {
            if constexpr (std::is_arithmetic_v<T>) {
                // The qualification is needed because the member ToText hides the free function.
                return Orvan::ToText(content);
            } else if constexpr (std::is_same_v<T, std::string>) {
                return content;
            } else if constexpr (std::is_same_v<T, Ref<Object>> ||
                                 std::is_same_v<T, std::shared_ptr<Shared>>) {
                // An empty reference reads "null", whereas a value without content falls through
                // to its kind name, "none".
                return content ? std::string(content->GetType().FullName()) : "null";
            } else {
                return std::string(KindName());
            }
        },
        mData);
}

bool operator==(const Value& a, const Value& b) {
    // Makes an empty object reference equal to a plain none, which the variant's own comparison
    // would call different because their kinds differ.
    if (a.IsNone() || b.IsNone()) return a.IsNone() && b.IsNone();
    return a.mData == b.mData;
}

// A bool is refused like any other kind that is not a number. A large int64 loses digits as a
// double: 9007199254740993 becomes 9007199254740992, so ValueTraits reads whole numbers itself
// before it turns to this.
double Detail::NumberOf(const Value& value) {
    if (const auto* number = value.If<double>()) return *number;
    if (const auto* number = value.If<float>()) return *number;
    if (const auto* number = value.If<std::uint8_t>()) return *number;
    if (const auto* number = value.If<std::int32_t>()) return *number;
    if (const auto* number = value.If<std::int64_t>()) return static_cast<double>(*number);
    throw InvalidCast("a value of kind " + std::string(value.KindName()) + " is not a number");
}

void Detail::NumbersOf(const ValueList& list, float* numbers, std::size_t count) {
    // Checked before anything is written, as `numbers` has room for just `count` floats: two items
    // for three places throw and leave the array untouched.
    if (list.size() != count) {
        throw FormatError(std::to_string(list.size()) + " numbers stand where " + std::to_string(count) +
                          " are due");
    }
    for (std::size_t i = 0; i < count; ++i)
        numbers[i] = static_cast<float>(NumberOf(list[i]));
}

// Fields set before a failing one keep their new values. A text map given for a record field comes
// back here through that field's setter, so records nest.
void SetFields(Typed& object, const TextMap& fields) {
    for (const auto& [name, value] : fields) {
        const FieldInfo* field = object.GetType().FindField(name);
        if (!field) throw KeyNotFound(std::string(object.GetType().FullName()) + " has no field " + name);
        try {
            field->set(object, value);
        } catch (const std::exception& failure) {
            // Each level puts its field name in front, so a failure in field b of a record in
            // field a reads "a: b: " and then the cause. An unknown name inside a nested record
            // therefore arrives as FormatError, not KeyNotFound.
            throw FormatError(name + ": " + failure.what());
        }
    }
}

} // namespace Orvan
