#pragma once

#include <chrono>
#include <functional>
#include <string>

#include "engine/SceneObject.h"

namespace Orvan {

// Small helpers of the game's code.
class Util {
public:
    static float GetScreenRatio(); // width by height
    // Whether the point lies in the rectangle on the ground, edges included.
    static bool PointInRect(const Vec3& point, const Vec3& center, float w, float h);
    static double DateDiffBySeconds(std::chrono::system_clock::time_point a,
                                    std::chrono::system_clock::time_point b);

    // Gives the object a UI rectangle that fills its parent's.
    static Transform& AddRectTransform(SceneObject& go);
    // Switches the drawing order of everything below the object, if it is alive.
    static void SetUIDepth(SceneObject* go, bool enable);

    // "tableKey = {...}", a Lua statement.
    static std::string Json2Lua(const Value& data, const std::string& tableKey);

    // The streaming folder as an address for web requests.
    static std::string WWWStreamingAssetPath();

    // The player's id on the game server, or "null".
    static std::string GetPid();
    // The common report of a caught failure: tells the scripts, logs the player's id and the failure.
    static void ReportError(const std::exception& error);

    static inline std::function<std::string()> FindPid; // set by the connection; empty: there is none
};

// The program seen from the outside.
class DllHelper {
public:
    // All classes of the program, which is one module.
    static std::vector<const TypeInfo*> GetType() { return TypeInfo::All(); }
};

} // namespace Orvan
