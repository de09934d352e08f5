#pragma once

#include "engine/assets/Assets.h"
#include "engine/assets/Loading.h"

namespace Orvan {

// The loaded scenes. New objects belong to the active one; an object below another belongs to its scene.
class Scenes {
public:
    // Adds a scene's objects to what is there: out of an open bundle by the scene's name, else out of the
    // built-in resources by its path without extension. Its name is the path's last part. False after a
    // logged error.
    static bool Load(const std::string& path);
    static std::shared_ptr<Loading> LoadAsync(const std::string& path); // without a result when it fails

    static bool SetActive(std::string_view name); // false when no such scene is loaded
    static bool IsLoaded(std::string_view name);
    static std::vector<SceneObject*> Roots(std::string_view name);

    // Destroys the scene's objects but for those that survive it. An unknown name is ignored.
    static std::shared_ptr<Loading> UnloadAsync(const std::string& name);

private:
    friend class EngineLoop;
    static void Reset();
};

} // namespace Orvan
