#pragma once

#include <memory>
#include <vector>

#include "base/Enum.h"

namespace Orvan {

class AttributeBase;
class BuffBase;
class IBattleData;

namespace Config {
class ConfigItemCfgBuffAction;
}

ORVAN_ENUM(eActionType, AddValuePercent = 0, AddDuration = 1, RemoveBuff = 2, RemoveBuffConfigID = 3,
           DeleteCanRemoveBuff = 4)

// A small operation that a buff's row names: on the buff itself when it is built, or on the entity's buffs.
class BuffAction {
public:
    using Run = void (*)(const Config::ConfigItemCfgBuffAction& row, BuffBase& data, AttributeBase& en,
                         IBattleData& battleDatas);

    enum Part { All, OnBuff, OnOwner };

    // Null for an unknown type.
    static Run Get(eActionType type);
    static void RunActionWithCfg(const std::vector<int>& list, AttributeBase& en, BuffBase& buff,
                                 IBattleData& battleDatas, Part part = All);
};

} // namespace Orvan
