#pragma once

#include <string>

namespace Orvan {

// Whether the computer is in any network. One of its own addresses as `server` needs none.
bool IsReachable(const std::string& server);

} // namespace Orvan
