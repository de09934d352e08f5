#include "platform/host/RecordMgr.h"

#include "base/Text.h"
#include "core/log/Logger.h"
#include "platform/GameSettings.h"
#include "platform/host/BeaconGame.h"
#include "platform/host/ComPlatform.h"

namespace Orvan {

ORVAN_DEFINE(CrashReporter)

void RecordMgr::Init(const std::string& channel) {
    if (GameSettings::IsBeacon) BeaconGame::Instance().Game_Init(Deployment::BeaconAppId, channel);
}

void RecordMgr::Add(const std::string& step) {
    if (GameSettings::IsBeacon) {
        BeaconGame::Instance().Game_SetEvent(Format("{0}_{1}", GameSettings::BuildTime, step));
    }
    RecordMemory();
}

void RecordMgr::RecordMemory() {
    if (!GameSettings::ReadSwitch || !GameSettings::GetData("IsMemory")) return;
    Logger::LogError("current memory " + ToText(ComPlatform::Instance().GetUseMemory()));
}

} // namespace Orvan
