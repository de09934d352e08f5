#pragma once

#include "base/PooledVector.h"
#include "battle/shared/buffs/Buff.h"

namespace Orvan {

class ComBuff;
struct BuffKeyRule;

// Where a value stands that buffs change.
struct BuffPlace {
    double (*get)(AttributeBase& owner, int key);
    void (*set)(AttributeBase& owner, int key, double value);
};

// The plain kind of buff, and the base of every other: changes one attribute of its owner, as a lasting part
// of the buff totals or as a repeated HP change.
//
// Whatever it changes for its time goes through `Give`, which notes the real change. So it takes back exactly
// that when it ends or is held down, however often it has run, and gives the same again when it comes back.
class BuffBase : public Buff {
public:
    static const BuffPlace Totals; // the buff totals

    BuffBase(int duration, int lastFrame, int interval, eMathType mathType, float value, int eAttr, int id);

    eMathType mMathType;
    int AnimationState = -1; // the owner's at every execution, when positive

    virtual void InitAttacker(AttributeBase&) {}                        // who makes it
    virtual void InitConfig(const Orvan::Config::ConfigItemCfgBuff&) {} // the columns of a kind
    virtual void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas);
    void RemoveCalc(AttributeBase& entity); // takes back all that it has given

    bool IsValidTime(AttributeBase& entity, int now) override;
    bool IsVaildExecuteTime(AttributeBase& entity, int now) override;
    void Execute(AttributeBase& entity, IBattleData& datas) override;

    // The owner's buff total of a key.
    static float GetCurrentBuffValue(int type, AttributeBase& entity) { return entity.GetBuffValue(type); }
    float GetValue(int type, AttributeBase& entity) const;

    // An HP change by this buff's share of a base value; a positive share heals.
    void _calcHPWithBase(std::int64_t baseValue, int type, AttributeBase& attr, bool isShowUI);
    void CalDamage(int d, AttributeBase& attr, bool isShowUI); // a negative amount heals

    // The row's tip, shown over the entity; PVP only.
    static void CheckAddBuffTip(int buffId, AttributeBase& attr, IBattleData& datas,
                                ISkillAdpator* sourceSkill);

    // PVP: runs the row's actions that change the new buff itself, when all conditions hold for the defender.
    // Those that clear other buffs wait until the owner accepts this one.
    void ExeAction(const Orvan::Config::ConfigItemCfgBuff& cfg, AttributeBase& defender, IBattleData& datas);
    void OnAccepted(AttributeBase& owner, IBattleData& datas) override;

    // Changes a value by an amount, for as long as the buff is in force; by a `Once` buff for good.
    void Give(AttributeBase& entity, const BuffPlace& place, int key, double amount);
    void AddShare(AttributeBase& entity, int type); // gives to a buff total what the row says
    // The total with what the row says. It never grows beyond the row's `maxValue` by buffs of the row,
    // whatever others give.
    double _getTargetValue(AttributeBase& entity, int type);
    // The newest other one of the same key, or null: what both do lasts.
    const BuffBase* OtherInForce(AttributeBase& entity) const;

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;
    void OnExit(AttributeBase& entity, IBattleData& datas) override;
    void SelfExecute(AttributeBase& entity);
    void RemoveSelf(IBattleData& datas); // from the owner's `ComBuff`

    // What else follows from a change of what it gives.
    virtual void OnChange(AttributeBase& entity);
    // Comes before each change of a value, for kinds whose values are used up meanwhile.
    virtual void Settle(AttributeBase&, const BuffPlace&, int /*key*/) {}

    struct Share {
        const BuffPlace* place;
        int key;
        double amount;
    };

    PooledVector<Share> mShares; // what it gives, or gave when it was held down
    bool mIsGiving = false;

private:
    void ReturnCalc(AttributeBase& entity);
    void _onAddCalc(AttributeBase& entity, IBattleData& datas);
    void CheckAttriChangeTip(IBattleData& datas);
    void AlterColorEnter(AttributeBase& attr);
    void AlterColorExit(AttributeBase& attr);

    const BuffKeyRule& mRule; // of its key
    bool mHasStarted = false;
    bool mHasActions = false;
};

} // namespace Orvan
