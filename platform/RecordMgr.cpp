/*
 * Sends progress steps to the analytics component while IsBeacon is on. Each step also passes
 * through the memory record, whatever that switch says.
 */
#include "platform/RecordMgr.h"

#include "base/Text.h"
#include "core/log/Logger.h"
#include "platform/ComPlatform.h"
#include "platform/GameSettings.h"

namespace Orvan {

ORVAN_DEFINE(BeaconGame, "Orvan.BeaconGame")
ORVAN_DEFINE(CrashReporter, "Orvan.CrashReporter")

BeaconGame& BeaconGame::Instance() {
    if (!_instance) _instance = SceneObject::FindComponent<BeaconGame>();
    if (!_instance) _instance = SceneObject::Create("BeaconGame")->AddComponent<BeaconGame>();
    return *_instance;
}

void BeaconGame::Game_Init(const std::string& channelId) {
    Logger::LogInfo("analytics channel " + channelId);
}

void BeaconGame::Game_SetEvent(const std::string& eventName) {
    Logger::LogInfo("analytics event " + eventName);
}

void RecordMgr::Init(const std::string& channel) {
    if (GameSettings::IsBeacon) BeaconGame::Instance().Game_Init(channel);
}

void RecordMgr::Add(const std::string& step) {
    if (GameSettings::IsBeacon) {
        // The build time comes first, so the same step of two builds gives two events: step
        // "login" becomes 2020_11_28_login.
        BeaconGame::Instance().Game_SetEvent(Format("{0}_{1}", GameSettings::BuildTime, step));
    }
    RecordMemory();
}

void RecordMgr::RecordMemory() {
    // Calling an empty std::function throws, so ReadSwitch is tested before GetData calls it.
    if (!GameSettings::ReadSwitch || !GameSettings::GetData("IsMemory")) return;
    Logger::LogError("current memory " + ToText(ComPlatform::Instance().GetUseMemory()));
}

} // namespace Orvan
