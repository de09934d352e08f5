#include "battle/pve/entities/AttributeTower.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

ORVAN_DEFINE(AttributeTower, "Orvan.AttributeTower")

void AttributeTower::InitAttri(int configId) {
    AttributePlayer::InitAttri(configId);
    SetAI<AITower>();
    Side = eBattleSide::Defense;
    Category = eEntityCategory::Tower;
    SetNeedShowTotalDamage(true);
    SetcolliderYOffset(-0.8f);
}

void AttributeTower::SetidleToActFrame(float seconds) {
    mIdleToActFrame = UtilBattle::GetFrameByTime(seconds);
}

void AttributeTower::SetActAnimFrameLength(float seconds) {
    mActAnimFrameLength = UtilBattle::GetFrameByTime(seconds);
}

void AttributeTower::SetCurEnergy(int value) {
    SetBasicData(eAttribute::PVEEnergy, static_cast<float>(std::min(value, MaxEnergy())));
}

void AttributeTower::AddEnergy(int count) {
    if (IsDelete || IsEnergyFull()) return;
    SetCurEnergy(std::max(CurEnergy() + count, 0));
    IsModify = true;
}

void AttributeTower::RecoverEnergy() {
    if (IsEnergyFull()) {
        EnergyTickCount = 0;
        return;
    }
    EnergyTickCount += EnergyRecovorPerFrame();
    if (EnergyTickCount < 1) return;
    const int energy = FloorToInt(EnergyTickCount);
    AddEnergy(energy);
    IsModify = true;
    EnergyTickCount -= static_cast<float>(energy);
}

void AttributeTower::UpdateComboFrame() {
    const int now = BattleModel::Instance().Now;
    const bool isBroken = now - LastSkillComboFrame >= Const::SkllComboBreakFrames;
    SkillComboCount = isBroken ? 1 : SkillComboCount + 1;
    LastSkillComboFrame = now;
}

} // namespace Orvan
