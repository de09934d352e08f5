/*
 * Ties each column of a table to the field that holds it, by reading the table definitions twice
 * under different macros. The first reading makes an AddColumns overload per row type, the second
 * a Columns() that builds its list on the first call and keeps it.
 */
#include "data/Tables.h"

namespace Orvan::Config {
namespace {

// No template: there are hundreds of columns to compile.
void Add(std::vector<Column>& columns, std::string_view name, const ColumnType& type, const IConfigItem& row,
         const void* field) {
    // Offsets count from the row's IConfigItem part, so a reader has to add them to a pointer of
    // that type.
    const auto* begin = reinterpret_cast<const std::byte*>(&row);
    columns.push_back({name, &type, static_cast<std::size_t>(static_cast<const std::byte*>(field) - begin)});
}

#define TABLE(Name, Id) void AddColumns(const ConfigItemCfg##Name& row, std::vector<Column>& columns) {
#define QUIET_TABLE(Name, Id) TABLE(Name, Id)
#define COLUMN(Type, name, value) Add(columns, #name, ColumnTypeOf<Type>(), row, &row.name);
#define END_TABLE }
#include "data/tables/All.def"

template <class Row> ColumnList MakeList() {
    // Offsets are taken from a live, default-built row, which stays with the list.
    auto row = std::make_unique<Row>();
    std::vector<Column> columns;
    AddColumns(*row, columns);
    return {std::move(row), std::move(columns)};
}

} // namespace

#define TABLE(Name, Id)                                                                                      \
    ORVAN_DEFINE_AS(ConfigCfg##Name, "Orvan.Config.ConfigCfg" #Name)                                         \
    const ColumnList& ConfigCfg##Name::Columns() const {                                                     \
        static const ColumnList list = MakeList<ConfigItemCfg##Name>();                                      \
        return list;                                                                                         \
    }
#define QUIET_TABLE(Name, Id) TABLE(Name, Id)
#define COLUMN(Type, name, value)
#define END_TABLE
#include "data/tables/All.def"

} // namespace Orvan::Config
