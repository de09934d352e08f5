#pragma once

namespace Orvan {

// Those of the game's build settings that this layer reads; `GameSettings` passes them on as its own.
struct BuildSettings {
    static inline int VersionCode = 1180501;
    static inline bool IsTestUpdate = false; // forget the local manifest, so that every bundle is downloaded
};

} // namespace Orvan
