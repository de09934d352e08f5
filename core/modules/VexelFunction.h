#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/SceneObject.h"

namespace Orvan {

enum class GamePlatform { Windows, OSX, Android, iOS };

// Functions of the game that the framework below it calls. The settings install them in the first step of
// start-up; calling an empty one throws.
class VexelFunction {
public:
    using GameStringAction = std::function<std::string()>;
    using GamePlatformAction = std::function<GamePlatform()>;
    template <class T> using GameVoidAction = std::function<void(T)>;
    template <class T> using GameVexelObjectAction = std::function<EngineObject*(T)>;
    template <class T> using GameVexelObjectsAction = std::function<std::vector<EngineObject*>(T)>;

    static inline GameStringAction WWWStreamingAssetPath;
    static inline GameStringAction GetPlatform;
    static inline GameVexelObjectAction<const std::string&> LoadEditor;
    static inline GameVexelObjectsAction<const std::string&> GetSprites;
    static inline GameVoidAction<SceneObject*> DestroySelf;
    static inline GameVoidAction<EngineObject*> DestoryObject;
    static inline GamePlatformAction RunPlatform;
    static inline GameStringAction CompressVersion;
    static inline GameStringAction CompressUnVersion;
    static inline GameStringAction GetResourceFolderName;

    // Starts a routine; when its first step throws, that is logged and the handle is empty.
    static RoutineHandle InvokeStart(Behaviour& owner, Routine routine);
};

} // namespace Orvan
