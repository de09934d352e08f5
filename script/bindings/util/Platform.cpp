#include "core/modules/VexelFunction.h"
#include "core/util/UtilPath.h"
#include "engine/device/Device.h"
#include "engine/device/ScreenCapture.h"
#include "platform/ComPlatform.h"
#include "platform/GameSettings.h"
#include "platform/RecordMgr.h"
#include "script/LuaMgr.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

std::string GetDeviceName() {
    return Device::name.find("unknown") == std::string::npos ? Device::name : Device::model;
}

bool SetClipboard(const std::string& text) {
    Device::clipboard = text;
    return true;
}

// The picture is not looked at: the callback comes in any case.
Routine _capture(std::string filePath, ScriptFunction callback) {
    ScreenCapture::Request(filePath);
    co_await WaitSeconds{3};
    if (callback) callback();
}

void Capture(const std::string& filePath, const ScriptFunction& callback) {
    LuaMgr::Instance().Root().StartRoutine(_capture(filePath, callback));
}

const Binding kPlatform("Orvan.UtilLua", [](const Module& util) {
    using Text = std::string_view;
    util.bind<[] { ComPlatform::Instance().Quit("UserQuit"); }>("UserQuit")
        .bind<[](const std::string& type, const std::string& data) {
            ComPlatform::Instance().VexelToPlatform(type, data);
        }>("VexelToNative")
        .bind<[] { return GameSettings::Channel; }>("GetChannelId")
        .bind<[] { return VexelFunction::GetPlatform(); }>("GetPlatformName")
        .bind<&RecordMgr::Add>("Record")
        .bind<[](const std::string& path) { return path; }>("GetWriteCapturePath")
        .bind<[](const std::string& path) { return UtilPath::PersistentDataPath() + "/" + path; }>(
            "GetReadCapturePath")
        .members<&GetDeviceName, &SetClipboard, &Capture>()
        .bind<[] { return Device::uniqueId; }>("GetDeviceUid")
        .bind<[] { return Device::model; }>("GetDeviceModel")
        .bind<[] { return Device::clipboard; }>("GetClipBoard")
        .bind<[] { ++Device::vibrations; }>("DoShake")
        // There is no service for sharing.
        .bind<[](Text, Text, Text, const ScriptTable&) {}>("InitShareSDK")
        .bind<[] {}>("TestShare")
        .bind<[](Text, Text, Text, Text, Text, Text, int, int) {}>("ShareByPlatform")
        .bind<[](Text, Text, Text, Text, Text, Text, int, const std::vector<int>&, int, int) {}>(
            "ShareByShowList");
});

} // namespace
} // namespace Orvan::Script
