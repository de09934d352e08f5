#pragma once

#include "battle/shared/BattleEntity.h"

namespace Orvan {

class AttributePlayer;
class AttributeTower;

// A tower takes another shape when the frames have passed.
class ComChangeShape : public ICom {
    ORVAN_TYPE(ComChangeShape, ICom)

public:
    int resId = 0;       // of the model
    int inShapeTime = 0; // seconds
    int skillId = 0;     // the normal attack in that shape
    int initSkillId = 0; // cast at once
    int changeFrames = 0;

    void SetData(int res, int time, int skill, int initSkill);
    void ChangeShape(AttributeTower& tower);
};

// A monster has been turned into a sheep.
class ComSheep : public ICom {
    ORVAN_TYPE(ComSheep, ICom)

public:
    int StateEndFrame = 0;
    int ModelId = 0;
    bool IsHitTurnBack = false; // the third hit ends it
    int TurnSheepFx = 0, TurnBackFx = 0;
    int SheepScale = 0;
    int HitCount = 0;

    void InitSheepData(int resId, int duration, int checkHit, int turnSheepFx, int turnBackFx, int scale);
    void TurnSheep(AttributePlayer& attr);
    void RestoreShape(AttributePlayer& attr);
};

} // namespace Orvan
