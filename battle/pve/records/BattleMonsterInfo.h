#pragma once

#include <cstdint>
#include <vector>

#include "base/Error.h"
#include "base/TypeInfo.h"

namespace Orvan {

// A snapshot of the living monsters, which the scripts read by index.
class BattleMonsterInfo : public Shared {
    ORVAN_TYPE(BattleMonsterInfo, Shared)

public:
    struct MonsterRecord {
        int Id = 0; // in the configuration
        std::int64_t Hp = 0;
        int PosX = 0, PosZ = 0; // hundredths
        int Line = 0;           // the path
        int NextIndex = 0;      // the path point it heads for
        std::int64_t MaxHp = 0;
        int AngleY = 0; // degrees
    };

    void InitData(); // takes it anew
    int GetRecordNum() const { return static_cast<int>(RecordList.size()); }
    int GetRecordId(int index) const { return At(RecordList, index).Id; }
    float GetRecordHp(int index) const { return static_cast<float>(At(RecordList, index).Hp); }
    float GetRecordMaxHp(int index) const { return static_cast<float>(At(RecordList, index).MaxHp); }
    int GetRecordPosX(int index) const { return At(RecordList, index).PosX; }
    int GetRecordPosY(int index) const { return At(RecordList, index).PosZ; }
    int GetRecordLine(int index) const { return At(RecordList, index).Line; }
    int GetRecordNext(int index) const { return At(RecordList, index).NextIndex; }
    int GetRecordAngleY(int index) const { return At(RecordList, index).AngleY; }
    void Clear() {} // the next snapshot replaces the list

private:
    std::vector<MonsterRecord> RecordList;
};

} // namespace Orvan
