/*
 * Gathers static helpers that are independent of each other, apart from the report, which also
 * uses the player's id. What belongs to higher layers is reached by name or through the `FindPid`
 * hook, so nothing here has to include those layers.
 */
#include "core/util/Util.h"

#include <cmath>

#include "base/Json.h"
#include "core/log/Logger.h"
#include "core/log/UtilReport.h"
#include "core/modules/ScriptHost.h"
#include "engine/Application.h"
#include "engine/device/Screen.h"

namespace Orvan {

float Util::GetScreenRatio() {
    return Screen::Size().x / Screen::Size().y;
}

bool Util::PointInRect(const Vec3& point, const Vec3& center, float w, float h) {
    // Height, `y`, doesn't count: with the centre at x 10 and `w` 4, x from 8 to 12 is inside.
    return point.x >= center.x - w / 2 && point.x <= center.x + w / 2 && point.z >= center.z - h / 2 &&
           point.z <= center.z + h / 2;
}

double Util::DateDiffBySeconds(std::chrono::system_clock::time_point a,
                               std::chrono::system_clock::time_point b) {
    return std::abs(std::chrono::duration<double>(a - b).count());
}

Transform& Util::AddRectTransform(SceneObject& go) {
    Transform& transform = go.GetTransform();
    transform.AddRect();
    // With the anchors in the parent's corners and no offsets, the edges follow the parent when
    // its size changes.
    transform.SetAnchors({0, 0}, {1, 1});
    transform.SetOffsets({0, 0}, {0, 0});
    return transform;
}

void Util::SetUIDepth(SceneObject* go, bool enable) {
    // The component belongs to the UI above this layer, so it is reached by name.
    static const TypeInfo* const type = TypeInfo::Find("Orvan.UIDepth");
    // The type is looked up at the first call only; if it wasn't found then, later calls do
    // nothing either.
    if (!type || !go || !go->IsAlive()) return;
    const MethodInfo* setEnable = type->FindMethod("SetEnable");
    if (!setEnable) throw NotImplemented("UIDepth.SetEnable cannot be called by name");
    for (Component* depth : go->GetComponentsInChildren(*type, true)) {
        // Asked for each one, in case an earlier call in this loop has destroyed it.
        if (depth->IsAlive()) setEnable->call(*depth, enable);
    }
}

std::string Util::Json2Lua(const Value& data, const std::string& tableKey) {
    Json2LuaSerializer serializer;
    serializer.SerializeValue(data);
    return tableKey + " = " + serializer.ToString();
}

std::string Util::WWWStreamingAssetPath() {
    const bool isIOS =
        Application::platform == DevicePlatform::IPhone || Application::platform == DevicePlatform::MacOS;
    return (isIOS ? "file:///" : "") + Application::streamingFolder;
}

std::string Util::GetPid() {
    // Calling an empty `std::function` would throw, even in the middle of `ReportError`.
    return FindPid ? FindPid() : "null";
}

void Util::ReportError(const std::exception& error) {
    try {
        ScriptHost::Call("Starter.CSToLua", 0, "");
    } catch (const std::exception& second) {
        Logger::LogException(second); // the first failure must still be reported
    }
    Logger::LogError("error pid " + GetPid());
    UtilReport::ReportError(error);
}

} // namespace Orvan
