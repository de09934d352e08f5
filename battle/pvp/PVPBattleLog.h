#pragma once

namespace Orvan {

class PVPDatas;

// What the log tells about a whole hero fight.
struct PVPBattleLog {
    static void LogSetUp(const PVPDatas& datas);
    static void LogStatistics(); // damage and healing
};

} // namespace Orvan
