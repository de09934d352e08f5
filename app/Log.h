#pragma once

#include <string>
#include <string_view>

namespace Orvan {

// The text without its colour tags.
std::string WithoutTags(std::string_view text);

// Prints the engine's log on standard output from now on.
void PrintLog();
int ErrorLines(); // printed so far

} // namespace Orvan
