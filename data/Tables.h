/*
 * Turns the shared table definitions into classes by including them twice with different macros.
 * The first reading makes a row class with a field for each column, the second a table class over
 * that row. Table classes carry their id in the base's template arguments and their path in its
 * constructor; how rows map to columns is left to Columns().
 */
#pragma once

#include "data/ConfigTable.h"

namespace Orvan::Config {

// Rows: `ConfigItemCfg<Name>`, a field a column.
#define TABLE(Name, Id)                                                                                      \
    class ConfigItemCfg##Name final : public IConfigItem {                                                   \
    public:
// Quiet tables have ordinary rows; they differ only in the base of the table class below.
#define QUIET_TABLE(Name, Id) TABLE(Name, Id)
#define COLUMN(Type, name, value) Type name = value;
// The semicolon that a class needs after its brace has to follow END_TABLE in the definitions.
#define END_TABLE }
#include "data/tables/All.def"

// Tables: `ConfigCfg<Name>`.
#define TABLE_CLASS(Name, Id, Base)                                                                          \
    class ConfigCfg##Name final : public Base<ConfigItemCfg##Name, Id> {                                     \
        ORVAN_TYPE(ConfigCfg##Name, IGameConfig)                                                             \
    public:                                                                                                  \
        ConfigCfg##Name() : Base("Json/Gen/Cfg" #Name) {}                                                    \
        /* An instance beside the registry's, never loaded by itself. */                                     \
        static ConfigCfg##Name& Config() {                                                                   \
            static ConfigCfg##Name table;                                                                    \
            return table;                                                                                    \
        }                                                                                                    \
        const ColumnList& Columns() const override;                                                          \
    };
#define TABLE(Name, Id) TABLE_CLASS(Name, Id, ConfigTable)
#define QUIET_TABLE(Name, Id) TABLE_CLASS(Name, Id, QuietConfigTable)
// Columns are fields of the row already, so this reading drops them.
#define COLUMN(Type, name, value)
#define END_TABLE
#include "data/tables/All.def"
#undef TABLE_CLASS

} // namespace Orvan::Config
