#pragma once

#include "battle/pve/entities/AttributePlayer.h"

namespace Orvan {

class RangeDisplayData;

// A tower of the player. It gathers energy for its active skills and never dies.
class AttributeTower : public AttributePlayer {
    ORVAN_TYPE(AttributeTower, AttributePlayer)

public:
    static constexpr auto Kind = EntityKind::Tower;
    AttributeTower() { AddKind(Kind); }

    // Given by the scripts
    int TowerIndex = 0; // its place
    int UniqueId = 0;
    bool IsCheckAutoSkill = true;                // takes part in automatic casts
    Vec3 SummonPos;                              // where its summons appear
    std::shared_ptr<BubbleData> listBubbleSkill; // one for each active skill that gets ready
    SlotMap<std::string, std::string> WeaponDict, DecorationDict;

    // What its displays read
    int ShowUp = 0;
    bool ShowingUp = false;
    std::string SkillUIPrefab = "ActiveSkillInfo";
    float SkillUIScale = 1;
    std::shared_ptr<RangeDisplayData> RangeData;

    // What its states and skills count
    int idleFrameCount = 0;
    int actStartFrame = 0;
    int KillEnemyBuffLevel = 0;
    int SkillComboCount = 1; // casts in a row

    void InitAttri(int configId) override;
    void OnUpdate(BattleDatas& datas) override;
    bool IsDead() const override { return false; }
    float AttackSpeed() const override; // above 0, however many debuffs it has
    void SetAttackSpeed(float value) override;
    void OnAttackSpeedChange() override { EnterAttackSpeedBuff(1); }
    void SetBuffData(int attributeType, float data) override;
    void SetSkillBubble(std::shared_ptr<BubbleData> listBubble) { listBubbleSkill = std::move(listBubble); }
    void AddWeapon(const std::string& key, const std::string& value) { WeaponDict.Set(key, value); }
    void AddDecoration(const std::string& key, const std::string& value) { DecorationDict.Set(key, value); }
    void ForceFacePos(float x, float y, float z); // at once

    // The part of its model that turns: each logic tick a little further to where the tower faces.
    static constexpr float ForwardAngle = 180; // where its model looks
    float TurnAngle = 0;                       // from there; 0 to 360
    void Turn();                               // once a rendered frame
    static float TurnOn(float from, float to); // the angle a rendered frame later; turns the short way
    // Shows a link to the target until that frame.
    void LinkTarget(AttributeEntity& target, int endFrame);

    // Frames of idling before the act animation, and its length; set in seconds.
    int idleToActFrame() const { return mIdleToActFrame; }
    void SetidleToActFrame(float seconds);
    int ActAnimFrameLength() const { return mActAnimFrameLength; }
    void SetActAnimFrameLength(float seconds);

    // Another shape has another normal attack for so many seconds.
    void ChangeShape(int resId, float time, int skillId);

    // A frozen tower is freed by taps; right after one it casts nothing.
    int FrozenClickCount() const { return TruncToInt(GetBuffValue(eAttribute::Frozen)); }
    void SetFrozenClickCount(int value);
    bool IsFrozenCanClick() const { return GetBuffValue(eAttribute::FrozenTouch) > 0; }
    void SetLastClickFrozeTime(double seconds) { mLastClickFrozeTime = seconds; } // of real time

    // Skills
    PVESkill* NormalSkill() const; // the first one, or null
    bool IsCanReleaseSkill() const override;
    bool IsActiveSkillValidNow();
    bool IsCastingActiveSkill() const;
    void TryCastActiveSkill();             // tells the player when there is no target
    void UpdateComboFrame();               // counts a cast; a pause of 60 frames ends the row
    float GetActiveSkillCDPercent() const; // its energy; -1 without such a skill

    // What its skills read
    int TalentCastProbablity() const { return mTalentCastProbablity + ExtraCastProbability(); } // percent
    void SetTalentCastProbablity(int value) { mTalentCastProbablity = value; }
    virtual int ExtraCastProbability() const { return TruncToInt(GetBuffValue(eAttribute::CastProbability)); }
    virtual void SetExtraCastProbability(int value);
    virtual float ExtraAOERange() const { return Sum(eAttribute::AOERange); }
    virtual void SetExtraAOERange(float value) { SetBuffData(eAttribute::AOERange, value); }
    float ExtraDamage() const { return Sum(eAttribute::ExtraDamage); }
    void SetExtraDamage(float value) { SetBasicData(eAttribute::ExtraDamage, value); }
    float CritGrowRatio() const { return Sum(eAttribute::AddCritFactor); }
    void SetCritGrowRatio(float value) { SetBasicData(eAttribute::AddCritFactor, value); }
    float GetCritGrowRatio() const override { return CritGrowRatio(); }

    // Energy. A bubble and an effect tell that a skill has enough.
    int CurEnergy() const { return TruncToInt(GetBasicData(eAttribute::PVEEnergy, 0)); }
    void SetCurEnergy(int value); // no more than the greatest
    int MaxEnergy() const { return IntSumOf(eAttribute::PVEMaxEnergy); }
    void SetMaxEnergy(int value) { SetBasicData(eAttribute::PVEMaxEnergy, static_cast<float>(value)); }
    bool IsEnergyFull() const { return CurEnergy() >= MaxEnergy(); }
    void AddEnergy(int count);
    void RecoverEnergy(); // one tick of the steady recovery
    float EnergyRecovorPerFrame() const { return Sum(eAttribute::EnergyRecover); }
    void SetEnergyRecovorPerFrame(float value) { SetBasicData(eAttribute::EnergyRecover, value); }
    void SetEnergyEffectID(int id) { _energyEffectID = id; }
    void _genBubbleFirstSkill() { ShowSkillBubble(0); }
    void _genBubbleSecondSkill() { ShowSkillBubble(1); }

private:
    float AimAngle() const; // the `TurnAngle` at which it faces its target; 0 without one
    void ShowSkillBubble(int index);
    void CreateEnergyFx();
    void CheckChangeShape();
    void CheckNoTargetTip();

    int mIdleToActFrame = 0;
    int mActAnimFrameLength = 30;
    int mTalentCastProbablity = 10;
    int LastSkillComboFrame = 0;
    int RestoreShapeFrame = 0;    // left in another shape
    float EnergyTickCount = 0;    // less than one energy
    bool mIsMaxEnergyNew = false; // the energy may be above it
    int _energyEffectID = 0;
    double mLastClickFrozeTime = 0;
    double lastShowTipTime = 0;
    int linkTargetItem = 0;
};

} // namespace Orvan
