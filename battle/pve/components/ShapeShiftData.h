#pragma once

#include <string>
#include <vector>

#include "base/Math.h"
#include "base/Object.h"
#include "battle/types/Buff.h"

namespace Orvan {

class AttributeEntity;
class BattleDatas;

// How and when a monster changes its shape, from the shape-shift table. Times are frames.
class ShapeShiftData {
public:
    // Everything stays at its default when there is no such row, which is logged.
    ShapeShiftData(int id, AttributeEntity& owner);

    int Id = 0;
    float TriggerValue = 0; // a part of its hit points, or a number of hits
    float AddMoveSpeed = 0, AddPhyDef = 0, AddMagDef = 0;
    std::string ShiftMoveAnim;
    eShapeShiftTrigger ShiftTriggerType{}; // none: it never does
    std::string AnimStr, BackAnimStr;
    std::vector<int> FxId, BackFxId;
    int ShiftTriggerCd = 0;
    int ShiftDuration = 0;
    int ShiftTime = 0; // of the change itself
    int LastShiftFrame = 0;
    int ForceShiftStart = -1; // when a change was asked for
    bool InStealth = false;
    bool IsHideModel = false;
    int AlterDefendType = 0;                       // 0: its own
    std::vector<int> ShiftPoints, ShiftBackPoints; // birth points at which it changes

    void Init(); // the monster enters the field
    bool IsInShiftShape() const { return mIsInShape; }
    void SetIsInShiftShape(bool isInShape); // with the speed and defence of that shape

    // By place in the lists: each point serves once.
    bool IsShiftedForPoint(int index) const { return Has(DictShiftedPoint, index); }
    void AddShiftedPoint(int index) { DictShiftedPoint.push_back(index); }
    bool IsShiftedBackForPoint(int index) const { return Has(DictShiftBackPoint, index); }
    void AddShiftedBackPoint(int index) { DictShiftBackPoint.push_back(index); }

private:
    static bool Has(const std::vector<int>& used, int index);
    void AddToOwner(float sign);

    Ref<AttributeEntity> mOwner;
    bool mIsInShape = false;
    std::vector<int> DictShiftedPoint, DictShiftBackPoint;
};

// A monster that rises and flies to another one, which gains a part of its hit points.
class SacrificeStatus {
public:
    int targetId = -1;
    float speed = 0;
    int startFrame = 0;
    Vec3 startPos, endPos;
    int FloatFxId = 0, FlyFxId = 0; // ids of effects
    float hpPercernt = 0;

    void Init(AttributeEntity& target, AttributeEntity& source);
    bool IsInSacrificeState(BattleDatas& datas) const; // while the target lives
    void ClearState() { targetId = -1; }
};

} // namespace Orvan
