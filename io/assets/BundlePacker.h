#pragma once

#include <string>

namespace Orvan {

// Packs the assets of a folder into bundles, each into the one where the game looks for it. Beside them it
// writes the engine's list of bundles and the update manifest. Texts can also be loaded as "<name>txt.txt",
// scripts may be ".lua" files. "Scene/" is left out: it holds what is built into the program.
// Gives the number of bundles; throws `Error` for an asset that cannot be packed.
int PackBundles(const std::string& source, const std::string& target);

// The same into the folder "Compress" of a release, and beside it what the first scene needs.
int PackRelease(const std::string& source, const std::string& target);

} // namespace Orvan
