/*
 * Reads a few named config values on first use and keeps them, so later calls cost no lookup by
 * name. `Reload` only empties the cache and the next `Get` fills it, so a reference from `Get`
 * must not be kept across a `Reload`.
 */
#include "battle/pvp/PVPSettings.h"

#include <optional>

#include "base/Number.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"

namespace Orvan {

namespace {

std::optional<PVPSettings> gSettings;

float GetAtkSpeedMax(const Config::ConfigOther& other) {
    constexpr float kUsual = 10;
    const float most = other.GetFloat("PVP_ATK_SPEED_MAX");
    // The maximum must be above 0 and no lower than the minimum. With a minimum of 0.5, a maximum
    // of 5 is taken, while 0 or 0.2 logs an error once and gives 10.
    if (most > 0 && most >= other.GetFloat("PVP_ATK_SPEED_MIN")) return most;
    Logger::LogErrorOnce("ConfigOther: PVP_ATK_SPEED_MAX is no greatest speed: " + ToText(most));
    return kUsual;
}

} // namespace

const PVPSettings& PVPSettings::Get() {
    if (gSettings) return *gSettings;
    const Config::ConfigOther& other = Config::ConfigMgr::GetOtherConfig();
    return gSettings.emplace(PVPSettings{
        .AtkSpeedMin = other.GetFloat("PVP_ATK_SPEED_MIN"),
        .AtkSpeedMax = GetAtkSpeedMax(other),
        .EntranceMoveSpeedRateInit = other.GetFloat("PVPEntranceMoveSpeedRateInit"),
        .EntranceMoveSpeedRateAdd = other.GetFloat("PVPEntranceMoveSpeedRateAdd"),
        .BuffIconDelay = UtilBattle::GetFrameByTime(other.GetFloat("BuffIconDelay")),
    });
}

void PVPSettings::Reload() {
    gSettings.reset();
}

} // namespace Orvan
