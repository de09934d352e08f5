#pragma once

#include "engine/assets/AssetSource.h"
#include "engine/assets/Loading.h"

namespace Orvan {

// The assets built into the program, by their path without extension: what lies in the data folder's
// "Scene/Resources", or in the data folder itself.
class BuiltinResources {
public:
    // Null when absent. Each call holds the asset once more, until `Release`.
    static EngineObject* Load(const std::string& path);
    static std::shared_ptr<Loading> LoadAsync(const std::string& path);
    static void Release(EngineObject* asset);

    // Ends the assets that nobody holds and that no object or asset in use refers to.
    static void UnloadUnused();

private:
    friend class EngineLoop;
    static void Reset();
};

} // namespace Orvan
