#pragma once

#include <span>
#include <string_view>
#include <vector>

#include "base/Json.h"
#include "base/Value.h"

namespace Orvan::Config {

// Values by name, as the shader table holds them.
using IntParameters = SlotMap<std::string, int>;
using FloatParameters = SlotMap<std::string, float>;
using ColorParameters = SlotMap<std::string, Color>;

// Base of every row.
class IConfigItem {
public:
    virtual ~IConfigItem() = default;

    // For rows that read a compact text of their own, field by field.
    virtual void LoadDataByJson(std::string_view /*json*/, int& /*index*/) {}
};

// What can be done with the fields of one C++ type.
struct ColumnType {
    std::string_view name;
    void (*read)(void* field, const Value& value); // throws when the value does not convert
    bool (*take)(void* field, Json::Parser& text); // the quick way for numbers; false when `read` must do it
    Value (*write)(const void* field);             // what reads back as the same field
    void (*copy)(void* field, const void* from);
};

template <class T> const ColumnType& ColumnTypeOf();

struct Column {
    std::string_view name; // of the field, and the key in the file
    const ColumnType* type;
    std::size_t offset; // of the field in a row
    void* FieldOf(IConfigItem& row) const { return reinterpret_cast<std::byte*>(&row) + offset; }

    const void* FieldOf(const IConfigItem& row) const {
        return reinterpret_cast<const std::byte*>(&row) + offset;
    }
};

// The columns of one row class, in the order of their declaration.
class ColumnList {
public:
    // `defaults` is a new row; it stays with the list.
    ColumnList(std::unique_ptr<const IConfigItem> defaults, std::vector<Column> columns);
    std::span<const Column> All() const { return mColumns; }

    // Empty for the index after the last.
    std::string_view NameOf(int index) const {
        const auto place = static_cast<std::size_t>(index);
        return place < mColumns.size() ? mColumns[place].name : std::string_view();
    }

    // Index of the column, or -1. Quick for the very text that `NameOf(expected)` gives.
    int Find(std::string_view name, int expected) const;

    // Gives the fields from `first` on their defaults.
    void Reset(IConfigItem& row, int first) const;

    // The row as a map from column to value, as a table file holds it.
    Value Write(const IConfigItem& row) const;

private:
    std::unique_ptr<const IConfigItem> mDefaults;
    std::vector<Column> mColumns;
    std::vector<int> mPlaces; // of indices, by the hashes of the names; -1: free
};

} // namespace Orvan::Config
