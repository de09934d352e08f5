#pragma once

#include <string>

namespace Orvan {

// Looks at the scripts, tables, templates and images of a folder of assets. Throws `Error` with a line for
// each file that cannot be parsed; warns of columns of tables and fields of templates that nobody reads.
void CheckContent(const std::string& folder);

} // namespace Orvan
