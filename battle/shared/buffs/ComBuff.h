#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "base/PooledVector.h"
#include "battle/shared/AttributeBase.h"
#include "battle/types/Buff.h"
#include "battle/types/Skill.h"
#include "core/util/Heap.h"

namespace Orvan {

class Buff;

// Stacking groups with a meaning of their own.
ORVAN_KEYS(eOverlayType, RemoveDebuff = 31, RemoveBuff = 32, IgnoreBuffByOverlayList = 33,
           RemoveCanRemoveBuff = 999998, IgnoreAndRemoveDebuff = 999999)

// Holds the buffs of one entity: how they stack, suppress and dispel each other, their run in every frame,
// and what they add to each attribute. Buffs may add and remove others, themselves too, at any moment. Every
// walk goes from the newest to the oldest and leaves out what is added meanwhile.
class ComBuff : public ComUpdateBase {
    ORVAN_TYPE(ComBuff, ComUpdateBase)

public:
    using Buffs = std::vector<std::shared_ptr<Buff>>;
    using CheckFunc = std::function<bool(const Buff& buff)>;

    FloatBag BasicAtt;                          // the buff total of each attribute
    PooledVector<Buff*> ExcutingBuffList;       // those that the last run found valid
    std::shared_ptr<Buff> LockOnTargetBuff;     // PVP
    std::function<void(IBattleData&)> OnUpdate; // after each run

    // True when the buff is in force now; a refused one is dropped.
    bool AddBuff(std::shared_ptr<Buff> buff, AttributeBase& attr, IBattleData& datas);
    void RemoveBuff(Buff& buff, AttributeBase* owner, IBattleData& datas);

    // Runs all buffs and drops those whose time is over. `Update` does so once a frame.
    void Execute(AttributeBase& owner, int now, IBattleData& datas);
    void Update(AttributeBase& data, int now, IBattleData& datas) override;

    void Clear(AttributeBase& owner, IBattleData& datas); // nothing is left waiting or suppressed
    void ClearDeBuff(AttributeBase& owner, IBattleData& datas);
    bool ClearPositiveBuff(AttributeBase& owner, IBattleData& datas); // false when there was none
    void ClearControlBuff(AttributeBase& owner, IBattleData& datas);
    void ClearBuffByType(AttributeBase& en, int attrType, IBattleData& datas);
    void ClearBuffByConfigID(AttributeBase& en, int id, IBattleData& datas);
    // Those that wait for their turn. Comes before others are removed, or one of them would take hold.
    void ClearPriorityBuffByCheckFunc(const CheckFunc& func);

    Buffs GetBuffLinkedList() const; // newest first
    // Buffs in force.
    bool HasDebuff() const { return GetDebuffCount() > 0; }
    bool HasDebuffHP() const;
    bool HasControllBuff() const;
    int GetDebuffCount() const;
    // Buffs in any state.
    bool HasOwnedDebuff() const;
    bool HasBuffByType(int type) const;
    bool HasBuffByConfigID(int id) const;
    static bool IsControllBuff(int buffAttriType);

    void ResetDebuffDuration(AttributeBase& def); // debuffs in force begin anew
    // Sees to it that the entity has its endless lock-on buff.
    void CheckHasLocckBuff(int buffId, AttributeBase& entity, IBattleData& datas);
    void ClearLockonBuff(AttributeBase& entity, IBattleData& datas);

    void OnTrigger(eTriggerTimeType type, IBattleData& datas);
    void OnTriggerAddBuffAtCalcDebuff(AttributeBase& entity, IBattleData& datas);

    // The buff total of an entity that has a holder.
    static double GetTotal(AttributeBase& entity, int type);
    static void SetTotal(AttributeBase& entity, int type, double value);

protected:
    void OnDispose() override;

private:
    // Buffs of one stacking group of which only the one of highest priority is in force.
    struct PriorityInfo {
        int overlayType;
        Buff* Cur = nullptr;
        Heap<std::shared_ptr<Buff>> _heap; // `Cur` and all that wait for their turn
    };

    template <class Visit> void Walk(Visit&& visit);
    template <class Check> bool Any(Check&& check) const;
    template <class Check> int RemoveAll(AttributeBase& owner, IBattleData& datas, Check&& check);

    PriorityInfo& GetPriorityInfo(int overlayType);
    bool AddPriorityBuff(const std::shared_ptr<Buff>& buff, AttributeBase& owner, IBattleData& datas);
    void EnterNext(PriorityInfo& info, AttributeBase& owner, IBattleData& datas);
    void ResetPriority();

    void EnterBuff(const std::shared_ptr<Buff>& buff, AttributeBase& owner, IBattleData& datas);
    void EnterSuppressed(const Buff& ignoring, AttributeBase& owner, IBattleData& datas);
    bool IsIgnored(const Buff& buff) const;
    // Whether the new buff would be turned away. Asked before it changes anything.
    bool IsRefused(const Buff& buff, AttributeBase& owner, IBattleData& datas) const;
    bool Unlink(Buff& buff); // false when it isn't held

    PooledVector<std::shared_ptr<Buff>> _listAllBuff; // oldest first; empty places while walks go on
    PooledVector<std::shared_ptr<Buff>> mGone;        // removed during a walk
    int mWalks = 0;
    bool mIsClearing = false;
    std::vector<std::unique_ptr<PriorityInfo>> _dicPriorityBuff;
    int lastTriggerFrame = -1;
};

} // namespace Orvan
