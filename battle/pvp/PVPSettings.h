#pragma once

namespace Orvan {

// Named values that rules read all the time, looked up once a battle.
struct PVPSettings {
    float AtkSpeedMin, AtkSpeedMax;
    float EntranceMoveSpeedRateInit, EntranceMoveSpeedRateAdd;
    int BuffIconDelay; // frames

    static const PVPSettings& Get();
    static void Reload(); // at the next use
};

} // namespace Orvan
