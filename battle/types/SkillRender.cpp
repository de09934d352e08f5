/*
 * Builds the asset and text conversions for the records in SkillRender.def by including that list
 * twice under different macros. The first pass makes an EachField overload per record, which walks
 * the fields; the second defines the member functions, which pass the record to ReadAsset,
 * ReadText or WriteFields. Those handle single fields with Read and Write, which call the members
 * of nested records again, so a conversion descends through the whole tree. A flag handed down
 * selects the text or the asset form.
 */
#include "battle/types/SkillRender.h"

#include "core/util/UtilObject.h"

namespace Orvan {
namespace {

// None keeps a field out of the text form, Optional lets it be absent there, and Required makes
// its absence an error. The asset form ignores this setting.
enum class TextForm { None, Optional, Required };

// EachField(record, visit) calls visit(name, field, the field's text form).
#define RECORD(Name)                                                                                         \
    template <class Record, class Visit>                                                                     \
    requires std::is_same_v<std::remove_const_t<Record>, Name>                                               \
    void EachField(Record& record, Visit&& visit) {
#define TEXT_RECORD(Name) RECORD(Name)
// The member name itself becomes the map key, so renaming a field in the list also changes which
// entry is read and written.
#define FIELD(Type, name, value) visit(#name, record.name, TextForm::Required);
#define OPTIONAL_FIELD(Type, name, value) visit(#name, record.name, TextForm::Optional);
#define ASSET_FIELD(Type, name, value) visit(#name, record.name, TextForm::None);
#define END_RECORD }
#include "battle/types/SkillRender.def"

// The reference points into the given value, which must therefore outlive its use.
const TextMap& MapOf(const Value& value) {
    if (const TextMap* map = value.AsTextMap()) return *map;
    throw NullReference("a record is read from something that is no map with text keys");
}

template <class T> void Read(T& field, const Value& item, bool fromText) {
    if constexpr (std::is_same_v<T, int>) {
        field = UtilObject::ToInt(item);
    } else if constexpr (std::is_same_v<T, float>) {
        field = UtilObject::ToFloat(item);
    } else if constexpr (std::is_same_v<T, bool>) {
        field = UtilObject::ToBool(item);
    } else if constexpr (std::is_same_v<T, std::string>) {
        field = FromValue<std::string>(item);
    } else if constexpr (requires { field.emplace_back(); }) {
        // Anything but a list adds nothing.
        if (const ValueList* list = item.AsList()) {
            // Elements are appended to whatever the field already holds; reading does not clear it
            // first.
            for (const Value& map : *list)
                Read(field.emplace_back(), map, fromText);
        }
    } else {
        // A nested record without a text form is read by LoadAsset even inside a text, just as
        // Write falls back to SaveAsset.
        if constexpr (requires { field.DeSerialize(item); }) {
            if (fromText) return field.DeSerialize(item);
        }
        field.LoadAsset(item);
    }
}

template <class T> Value Write(const T& field, bool asText) {
    if constexpr (std::is_arithmetic_v<T> || std::is_same_v<T, std::string>) {
        return field;
    } else if constexpr (requires { field.front().SaveAsset(); }) {
        // The requires test above only checks that the call would compile and never runs front(),
        // so an empty vector is fine and gives an empty list.
        ValueList list;
        for (const auto& record : field)
            list.push_back(Write(record, asText));
        return Value::NewList(std::move(list));
    } else {
        if constexpr (requires { field.Serialize(); }) {
            if (asText) return field.Serialize();
        }
        return field.SaveAsset();
    }
}

template <class Record> void ReadAsset(Record& record, const Value& value) {
    if (value.IsNone()) return; // as an empty object reads
    const TextMap& map = MapOf(value);
    EachField(record, [&](std::string_view name, auto& field, TextForm) {
        // An entry that is present overwrites the field, and the false keeps nested records on the
        // asset reader.
        if (const Value* item = map.Find(name)) Read(field, *item, false);
    });
}

template <class Record> void ReadText(Record& record, const Value& value) {
    const TextMap& map = MapOf(value);
    // Fields are filled one after another, so when a missing entry throws, those visited before it
    // have already changed.
    EachField(record, [&](std::string_view name, auto& field, TextForm text) {
        if (text == TextForm::None) return;
        const Value* item = map.Find(name);
        // This test must precede the one for missing entries, or an absent optional field would
        // throw. An optional entry that is no map is skipped too, leaving the field as it was.
        if (text == TextForm::Optional && (!item || !item->AsTextMap())) return;
        if (!item) throw KeyNotFound("a record lacks \"" + std::string(name) + '"');
        Read(field, *item, true);
    });
}

template <class Record> Value WriteFields(const Record& record, bool asText) {
    auto map = std::make_shared<TextMap>();
    EachField(record, [&](std::string_view name, const auto& field, TextForm text) {
        // The asset form takes all fields; the text form leaves out those marked None.
        if (text != TextForm::None || !asText) map->Add(std::string(name), Write(field, asText));
    });
    return map;
}

} // namespace

// The second pass needs only the record names. Defining the macros anew works because the list
// file undefines them after each inclusion.
#define RECORD(Name)                                                                                         \
    Value Name::SaveAsset() const {                                                                          \
        return WriteFields(*this, false);                                                                    \
    }                                                                                                        \
    void Name::LoadAsset(const Value& map) {                                                                 \
        ReadAsset(*this, map);                                                                               \
    }
// Expanding RECORD first gives a text record the asset pair as well, which other records rely on
// when they hold it in asset form.
#define TEXT_RECORD(Name)                                                                                    \
    RECORD(Name)                                                                                             \
    Value Name::Serialize() const {                                                                          \
        return WriteFields(*this, true);                                                                     \
    }                                                                                                        \
    void Name::DeSerialize(const Value& map) {                                                               \
        ReadText(*this, map);                                                                                \
    }
// Fields expand to nothing here, since the functions above reach them through EachField.
#define FIELD(Type, name, value)
#define OPTIONAL_FIELD(Type, name, value)
#define ASSET_FIELD(Type, name, value)
#define END_RECORD
#include "battle/types/SkillRender.def"

} // namespace Orvan
