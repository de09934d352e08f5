#pragma once

#include <optional>

#include "data/Columns.h"

namespace Orvan::Config {

// Reader of compact table texts, {1:"name":"a","time":2,3:...}: each row takes its fields in a fixed order
// through `LoadDataByJson`. Every operation moves `index` past what it has read; names are not looked at.
class OrvanConfigSerialize {
public:
    enum class ConfigProcess { Null, start, end }; // of a reader that takes a text in steps

    template <class Row> using Rows = SlotMap<int, std::shared_ptr<Row>>;

    // Nothing for the text "{}".
    template <class Row> static std::optional<Rows<Row>> ToObject(std::string_view json) {
        if (json == "{}") return std::nullopt;
        Rows<Row> rows;
        const int length = static_cast<int>(json.size());
        for (int index = 1; index < length; ++index) {
            const int id = GetInt(json, index);
            rows.Set(id, std::make_shared<Row>())->LoadDataByJson(json, index);
        }
        return rows;
    }

    static int GetInt(std::string_view json, int& index); // the id of a row

    static std::string GetString(std::string_view json, int& index, std::string_view name);
    // Both throw `FormatError` for what is no number.
    static int GetInt(std::string_view json, int& index, std::string_view name);
    static float GetFloat(std::string_view json, int& index, std::string_view name);
    // Empty for an empty list and for what is no list.
    static std::vector<int> GetIntList(std::string_view json, int& index, std::string_view name);
    static std::vector<float> GetFloatList(std::string_view json, int& index, std::string_view name);
    static ValueList GetObjectList(std::string_view json, int& index, std::string_view name);
};

} // namespace Orvan::Config
