#pragma once

#include <memory>

#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

// A table that holds these rows, for as long as no other takes its place.
template <class Table> void UseRows(std::string_view json) {
    auto table = std::make_unique<Table>();
    table->LoadObjectByText(json);
    Config::ConfigMgr::Add(std::move(table));
}

} // namespace Orvan
