/*
 * Moves configuration values between dynamic values, JSON text and the typed fields of a row. For
 * each field type, overloads of `Read`, `Take` and `Write` are bundled by `COLUMN_TYPE` into a
 * table of functions on untyped pointers, so that `ColumnList` can treat all columns alike. A
 * `ColumnList` owns a row of defaults and a hash table built once in its constructor. `Find` leads
 * from a name to a column's index through that table, `Reset` copies defaults into a row, and
 * `Write` turns a row into a map by name.
 */
#include "data/Columns.h"

#include <bit>

#include "base/JsonParser.h"
#include "base/Number.h"
#include "core/content/I18n.h"
#include "core/util/UtilObject.h"

namespace Orvan::Config {
namespace {

// The standard conversion of a list element; only `UtilObject::ToInt` forgives what is no number.
template <class T> T ToElement(const Value& value) {
    if constexpr (std::is_same_v<T, std::string>) {
        return value.IsNone() ? std::string() : value.ToText();
    } else {
        // Stricter than a column of its own, where a null reads as 0.
        if (value.IsNone()) throw InvalidCast("a list of numbers holds a null");
        if constexpr (std::is_same_v<T, float>) return UtilObject::ToFloat(value);
        if (const auto* text = value.If<std::string>()) {
            if (const auto number = ParseInt(*text)) return *number;
            throw FormatError('"' + *text + "\" is no whole number");
        }
        if (const auto* flag = value.If<bool>()) return *flag;
        const auto* whole = value.If<std::int64_t>();
        const double number = whole ? static_cast<double>(*whole) : std::nearbyint(value.Get<double>());
        // An int64 such as 4294967301 throws here, while an `int` column keeps its low 32 bits and
        // gets 5. The negated form catches not-a-number too.
        if (!(number >= INT32_MIN && number <= INT32_MAX)) {
            throw OverflowError(value.ToText() + " does not fit 32 bits");
        }
        return static_cast<int>(number);
    }
}

// The pointer is borrowed: the value must keep its list for as long as it is used.
const ValueList* ListOf(const Value& value) {
    return value.IsNone() ? nullptr : value.Get<Value::List>().get();
}

const TextMap& MapOf(const Value& value) {
    static const TextMap empty;
    if (value.IsNone()) return empty; // as an empty object reads
    if (const TextMap* map = value.AsTextMap()) return *map;
    throw InvalidCast("parameters are no map by name");
}

void Read(int& field, const Value& value) {
    const auto* whole = value.If<std::int64_t>(); // nearly always
    field = whole ? static_cast<int>(*whole) : UtilObject::ToInt(value);
}

void Read(float& field, const Value& value) {
    const auto* real = value.If<double>();
    field = real ? static_cast<float>(*real) : UtilObject::ToFloat(value);
}

void Read(std::string& field, const Value& value) {
    // Texts in a list do not pass through `I18n::_`; `ToElement` takes them as they stand.
    field = value.IsNone() ? std::string() : I18n::_(value.Get<std::string>());
}

void Read(Value& field, const Value& value) {
    field = value;
}

void Read(ValueList& field, const Value& value) {
    const ValueList* list = ListOf(value);
    field = list ? *list : ValueList();
}

template <class T> void Read(std::vector<T>& field, const Value& value) {
    // Filled apart and moved in at the end, so a bad element throws with the field unchanged.
    std::vector<T> items;
    if (const ValueList* list = ListOf(value)) {
        items.reserve(list->size());
        for (const Value& item : *list)
            items.push_back(ToElement<T>(item));
    }
    field = std::move(items);
}

// The parameters before a bad one stay.
void Read(IntParameters& field, const Value& value) {
    // Nothing is cleared first, so names that the map lacks keep what the field held. The other
    // two parameter kinds work alike.
    for (const auto& [name, item] : MapOf(value))
        field.Set(name, UtilObject::ToInt(item));
}

void Read(FloatParameters& field, const Value& value) {
    for (const auto& [name, item] : MapOf(value))
        field.Set(name, UtilObject::ToFloat(item));
}

void Read(ColorParameters& field, const Value& value) {
    for (const auto& [name, item] : MapOf(value)) {
        const ValueList& parts = *item.Get<Value::List>();
        // Parts 0 to 3 are r, g, b and a, in the order in which `Write` lists them; further ones
        // are ignored.
        const auto part = [&](int index) { return UtilObject::ToFloat(At(parts, index)); };
        field.Set(name, {part(0), part(1), part(2), part(3)});
    }
}

// Where the parser has no `Take` for the type, this gives false and leaves both text and field
// untouched.
template <class T> bool Take(T& field, Json::Parser& text) {
    if constexpr (requires { text.Take(field); }) return text.Take(field);
    return false;
}

Value Write(int field) {
    return field;
}

Value Write(float field) {
    return field;
}

Value Write(const std::string& field) {
    return field;
}

Value Write(const Value& field) {
    return field;
}

Value Write(const Color& field) {
    return Value::NewList({field.r, field.g, field.b, field.a});
}

template <class T> Value Write(const std::vector<T>& field) {
    return Value::NewList(ValueList(field.begin(), field.end()));
}

template <class T> Value Write(const SlotMap<std::string, T>& field) {
    auto map = std::make_shared<TextMap>();
    for (const auto& [name, item] : field)
        map->Add(name, Write(item));
    return map;
}

} // namespace

// The static local makes one table per type, built on first use, at an address that stays the
// same. The pointers handed in must point to a field of exactly this type, as the casts check
// nothing. A further type needs its `Read` and `Write` above and a line below.
#define COLUMN_TYPE(T)                                                                                       \
    template <> const ColumnType& ColumnTypeOf<T>() {                                                        \
        static const ColumnType type{                                                                        \
            #T, [](void* field, const Value& value) { Read(*static_cast<T*>(field), value); },               \
            [](void* field, Json::Parser& text) { return Take(*static_cast<T*>(field), text); },             \
            [](const void* field) { return Write(*static_cast<const T*>(field)); },                          \
            [](void* field, const void* from) { *static_cast<T*>(field) = *static_cast<const T*>(from); }};  \
        return type;                                                                                         \
    }
COLUMN_TYPE(int)
COLUMN_TYPE(float)
COLUMN_TYPE(std::string)
COLUMN_TYPE(Value)
COLUMN_TYPE(ValueList)
COLUMN_TYPE(std::vector<int>)
COLUMN_TYPE(std::vector<float>)
COLUMN_TYPE(std::vector<std::string>)
COLUMN_TYPE(IntParameters)
COLUMN_TYPE(FloatParameters)
COLUMN_TYPE(ColorParameters)
#undef COLUMN_TYPE

namespace {

// Looks at both ends alone, quicker than a standard hash: names are short and few, but keys are many.
std::size_t HashOf(std::string_view name) {
    // `part` only sets the width to load. Copying the bytes allows any alignment.
    const auto load = [&](auto part, std::size_t at) {
        std::memcpy(&part, name.data() + at, sizeof(part));
        return std::uint64_t{part};
    };
    const std::size_t size = name.size();
    std::uint64_t ends = size;
    // Up to 16 bytes the two loads cover the whole name, overlapping below 16. Longer names that
    // differ only in the middle collide, and `Find` tells them apart by comparing.
    if (size >= 8) {
        ends += load(std::uint64_t(), 0) * 31 + load(std::uint64_t(), size - 8);
    } else if (size >= 4) {
        ends += load(std::uint32_t(), 0) << 32 | load(std::uint32_t(), size - 4);
    } else if (size > 0) {
        // First, middle and last byte: "ab" loads a, b, b.
        ends += load(std::uint8_t(), 0) << 16 | load(std::uint8_t(), size / 2) << 8 |
                load(std::uint8_t(), size - 1);
    }
    // Takes the upper half of the product, since its bits depend on more of the input than the
    // lower ones, and the table's mask keeps only the lowest bits of what is returned.
    return ends * 0x9E3779B97F4A7C15ull >> 32;
}

} // namespace

ColumnList::ColumnList(std::unique_ptr<const IConfigItem> defaults, std::vector<Column> columns)
    : mDefaults(std::move(defaults)),
      mColumns(std::move(columns)) {
    // A power of two, so that a mask can wrap the index: 5 columns give 20, rounded up to 32
    // places. At most a quarter is filled, and even without columns there is one place, so a
    // search always meets an empty one, marked -1.
    mPlaces.resize(std::bit_ceil(mColumns.size() * 4), -1);
    const std::size_t mask = mPlaces.size() - 1;
    for (std::size_t i = 0; i < mColumns.size(); ++i) {
        std::size_t place = HashOf(mColumns[i].name);
        // A taken place sends the column to the next free one. Of two columns with the same name,
        // the earlier is the one found.
        while (mPlaces[place & mask] >= 0)
            ++place;
        mPlaces[place & mask] = static_cast<int>(i);
    }
}

int ColumnList::Find(std::string_view name, int expected) const {
    // The same address counts as the same name without comparing characters, which saves the hash
    // when the caller's guess is right. An equal text stored elsewhere goes through the table.
    if (name.data() == NameOf(expected).data()) return expected;
    for (std::size_t place = HashOf(name);; ++place) {
        const int index = mPlaces[place & (mPlaces.size() - 1)];
        // An empty place ends the search with -1: the constructor would have put the name there at
        // the latest.
        if (index < 0 || mColumns[static_cast<std::size_t>(index)].name == name) return index;
    }
}

// Columns before `first` keep their values: 3 leaves columns 0 to 2 alone. `first` may equal the
// number of columns, which copies nothing, but not exceed it. The row must be of the type that the
// columns describe.
void ColumnList::Reset(IConfigItem& row, int first) const {
    for (const Column& column : All().subspan(static_cast<std::size_t>(first)))
        column.type->copy(column.FieldOf(row), column.FieldOf(*mDefaults));
}

Value ColumnList::Write(const IConfigItem& row) const {
    auto map = std::make_shared<TextMap>();
    for (const Column& column : mColumns)
        map->Add(std::string(column.name), column.type->write(column.FieldOf(row)));
    return map;
}

} // namespace Orvan::Config
