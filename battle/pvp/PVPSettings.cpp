#include "battle/pvp/PVPSettings.h"

#include <optional>

#include "base/Number.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"

namespace Orvan {

namespace {
std::optional<PVPSettings> gSettings;
}

const PVPSettings& PVPSettings::Get() {
    if (gSettings) return *gSettings;
    const Config::ConfigOther& other = Config::ConfigMgr::GetOtherConfig();
    return gSettings.emplace(PVPSettings{
        .AtkSpeedMin = other.GetFloat("PVP_ATK_SPEED_MIN"),
        .AtkSpeedMax = other.GetFloat("PVP_ATK_SPEED_MAX"),
        .EntranceMoveSpeedRateInit = other.GetFloat("PVPEntranceMoveSpeedRateInit"),
        .EntranceMoveSpeedRateAdd = other.GetFloat("PVPEntranceMoveSpeedRateAdd"),
        .BuffIconDelay = FramesOf(other.GetFloat("BuffIconDelay")),
    });
}

void PVPSettings::Reload() {
    gSettings.reset();
}

} // namespace Orvan
