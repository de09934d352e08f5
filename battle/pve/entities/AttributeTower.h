#pragma once

#include "battle/pve/entities/AttributePlayer.h"

namespace Orvan {

// A tower of the player. It gathers energy for its active skills and never dies.
class AttributeTower : public AttributePlayer {
    ORVAN_TYPE(AttributeTower, AttributePlayer)

public:
    static constexpr auto Kind = EntityKind::Tower;
    AttributeTower() { AddKind(Kind); }

    bool IsCheckAutoSkill = true; // takes part in automatic casts
    int idleFrameCount = 0;
    int actStartFrame = 0;
    int ShowUp = 0;
    bool ShowingUp = false;
    int TowerIndex = 0; // its place, given by the scripts
    int UniqueId = 0;   // given by the scripts
    int KillEnemyBuffLevel = 0;
    int SkillComboCount = 1; // casts in a row

    void InitAttri(int configId) override;
    bool IsDead() const override { return false; }

    // Frames of idling before the act animation, and its length; set in seconds.
    int idleToActFrame() const { return mIdleToActFrame; }
    void SetidleToActFrame(float seconds);
    int ActAnimFrameLength() const { return mActAnimFrameLength; }
    void SetActAnimFrameLength(float seconds);

    void ChangeShape(int resId, float time, int skillId); // for so many seconds

    // What its skills read
    void UpdateComboFrame(); // counts a cast; a pause of 60 frames ends the row
    int TalentCastProbablity() const { return mTalentCastProbablity + ExtraCastProbability(); } // percent
    void SetTalentCastProbablity(int value) { mTalentCastProbablity = value; }
    virtual int ExtraCastProbability() const { return TruncToInt(GetBuffValue(eAttribute::CastProbability)); }
    float ExtraDamage() const { return Sum(eAttribute::ExtraDamage); }
    void SetExtraDamage(float value) { SetBasicData(eAttribute::ExtraDamage, value); }
    float CritGrowRatio() const { return Sum(eAttribute::AddCritFactor); }
    void SetCritGrowRatio(float value) { SetBasicData(eAttribute::AddCritFactor, value); }
    float GetCritGrowRatio() const override { return CritGrowRatio(); }

    // Energy
    int CurEnergy() const { return TruncToInt(GetBasicData(eAttribute::PVEEnergy, 0)); }
    void SetCurEnergy(int value); // no more than the greatest
    int MaxEnergy() const { return IntSumOf(eAttribute::PVEMaxEnergy); }
    void SetMaxEnergy(int value) { SetBasicData(eAttribute::PVEMaxEnergy, static_cast<float>(value)); }
    bool IsEnergyFull() const { return CurEnergy() >= MaxEnergy(); }
    void AddEnergy(int count);
    void RecoverEnergy(); // one tick of the steady recovery
    float EnergyRecovorPerFrame() const { return Sum(eAttribute::EnergyRecover); }
    void SetEnergyRecovorPerFrame(float value) { SetBasicData(eAttribute::EnergyRecover, value); }

private:
    int mIdleToActFrame = 0;
    int mActAnimFrameLength = 30;
    int mTalentCastProbablity = 10;
    int LastSkillComboFrame = 0;
    float EnergyTickCount = 0; // less than one energy
};

} // namespace Orvan
