#pragma once

#include "battle/shared/buffs/Buff.h"

namespace Orvan {

class ComBuff;

// The plain kind of buff, and the base of every other: changes one attribute of its owner, as a lasting part
// of the buff totals or as a repeated HP change. What it adds to a total it takes back exactly.
class BuffBase : public Buff {
public:
    BuffBase(int duration, int lastFrame, int interval, eMathType mathType, float value, int eAttr, int id);

    eMathType mMathType;
    int AnimationState = -1; // the owner's at every execution, when positive
    double mCalcData = 0;    // what the last calculation added

    virtual void InitAttacker(AttributeBase&) {}                        // who makes it
    virtual void InitConfig(const Orvan::Config::ConfigItemCfgBuff&) {} // the columns of a kind
    virtual void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas);
    virtual void RemoveCalc(AttributeBase& entity, IBattleData& datas);

    bool IsValidTime(AttributeBase& entity, int now) override;
    bool IsVaildExecuteTime(AttributeBase& entity, int now) override;
    void Execute(AttributeBase& entity, IBattleData& datas) override;

    // The owner's buff total of a key.
    static float GetCurrentBuffValue(int type, AttributeBase& entity) { return entity.GetBuffValue(type); }
    float GetValue(int type, AttributeBase& entity) const;

    // An HP change by this buff's share of a base value; a positive share heals.
    void _calcHPWithBase(std::int64_t baseValue, int type, AttributeBase& attr, bool isShowUI);
    void CalDamage(int d, AttributeBase& attr, bool isShowUI); // a negative amount heals

    // The buff actions of PVP rows, when all conditions hold.
    void ExeAction(const std::vector<int>& listCondID, const std::vector<int>& listActionID,
                   ISkillAdpator* skill, IBattleData& datas, AttributeBase& en);

    // The row's tip, shown over the entity; PVP only.
    static void CheckAddBuffTip(int buffId, AttributeBase& attr, IBattleData& datas,
                                ISkillAdpator* sourceSkill);

    // For the rules of single keys: changes a buff total by this buff's share, which is capped by the row.
    void AddShare(AttributeBase& entity, int type);
    void RemoveShare(AttributeBase& entity, int type);
    bool IsAnotherInForce(AttributeBase& entity) const; // of the same key: what both do lasts
    // The new total, this buff's share included; the share is remembered.
    double _getTargetValue(AttributeBase& entity, int type);

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;
    void OnExit(AttributeBase& entity, IBattleData& datas) override;
    void SelfExecute(AttributeBase& entity);
    void RemoveSelf(IBattleData& datas); // from the owner's `ComBuff`

private:
    void _onAddCalc(AttributeBase& entity, IBattleData& datas);
    void CheckAttriChangeTip(IBattleData& datas);
    void AlterColorEnter(AttributeBase& attr);
    void AlterColorExit(AttributeBase& attr);

    double mScaleData = 0; // what the last calculation added to the owner's scale
};

} // namespace Orvan
