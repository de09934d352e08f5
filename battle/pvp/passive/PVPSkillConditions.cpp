/*
 * Checks the configured conditions of a skill and adds one trigger action. `PVPConditionCom` keeps
 * the rows whose type has a function in `kConditions`, and `IsValid` calls these functions with
 * the entity and the skill until one says no. The functions take their parameters from the row's
 * value list, and those that compare numbers use the row's operator through `Calc`. The action at
 * the end is separate from the rows: it is registered for its trigger type and made for one skill
 * id.
 */
#include "battle/pvp/passive/PVPSkillConditions.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/shared/skills/SkillBase.h"
#include "battle/shared/triggers/TriggerAction.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using Row = Config::ConfigItemCfgPVPCondition;

bool PVPSkillConditionCheckProbability(ISkillAdpator* skill) {
    UtilBattle::LogDebug("[DoDamage] PVPSkillConditionCheckProbability ");
    // Drawn before the skill is looked at, so the random sequence moves on even if the skill is no
    // `SkillBase`. Drawing later would change the numbers that the rest of the fight gets.
    const int drawn = PVPRndUtil::GetNumber();
    const auto* source = As<SkillBase>(skill);
    // With a probability of 3000 a draw of 2999 passes and one of 3000 doesn't.
    return source && drawn < source->Config().probability;
}

namespace {

// A value missing from the row counts as 0.
float ValueAt(const Row& row, std::size_t index) {
    return index < row.valueList.size() ? row.valueList[index] : 0;
}

template <class T> bool Calc(const Row& row, T lhs, T rhs) {
    return PVPCondMgr::Calc(lhs, rhs, static_cast<eOPType>(row.opType));
}

// Turns a question to `ComBuff` into a function that fits the table. An entity without the buff
// component fails the condition.
template <bool (ComBuff::*Has)() const> bool HasBuffs(const Row&, AttributeBase& en, ISkillAdpator*) {
    const ComBuff* buffs = en.GetBuff();
    return buffs && (buffs->*Has)();
}

template <bool (ComBuff::*Has)(int) const> bool HasBuff(const Row& row, AttributeBase& en, ISkillAdpator*) {
    const ComBuff* buffs = en.GetBuff();
    return buffs && (buffs->*Has)(TruncToInt(ValueAt(row, 0)));
}

bool CheckHPPercent(const Row& row, AttributeBase& en, ISkillAdpator*) {
    return Calc(row, en.GetHpRatio(), ValueAt(row, 0));
}

bool CheckProbability(const Row&, AttributeBase&, ISkillAdpator* skill) {
    return PVPSkillConditionCheckProbability(skill);
}

bool CheckAttr(const Row& row, AttributeBase& en, ISkillAdpator*) {
    // The first value names the attribute, the second is what it is compared with.
    return Calc<double>(row, en.GetBasicAddBuffData(TruncToInt(ValueAt(row, 0))), ValueAt(row, 1));
}

bool HasDeadRole(const Row& row, AttributeBase& en, ISkillAdpator*) {
    int count = 0;
    for (const PVPEntity* dead : HeroFight().DeadRoleList)
        count += dead->Side() == en.GetSide();
    // The configured number stands on the left and the count on the right, the other way round
    // than in the other checks, so the row's operator has to be read in that order.
    return Calc(row, TruncToInt(ValueAt(row, 0)), count);
}

template <bool IsWithReserve> bool CheckSameSideCount(const Row& row, AttributeBase& en, ISkillAdpator*) {
    const int count = HeroFight().GetRealPartnerCount(HeroFight().Heroes(en.GetSide()), IsWithReserve);
    // Rounded, not cut off: 2.9999 means 3 here, where `TruncToInt` would give 2.
    return Calc(row, count, RoundEvenToInt(ValueAt(row, 0)));
}

// By the rows' types, from 1.
constexpr bool (*kConditions[])(const Row& row, AttributeBase& en, ISkillAdpator* skill) = {
    CheckHPPercent,
    CheckProbability,
    HasBuffs<&ComBuff::HasControllBuff>,
    HasBuffs<&ComBuff::HasDebuff>,
    HasBuffs<&ComBuff::HasDebuffHP>,
    CheckAttr,
    HasDeadRole,
    HasBuff<&ComBuff::HasBuffByConfigID>,
    HasBuff<&ComBuff::HasBuffByType>,
    CheckSameSideCount<false>,
    CheckSameSideCount<true>,
};

// Buffs for the skill's targets while a certain hero fights on the same side.
class NeedGeneralIDAddBuffAction final : public TriggerAction {
public:
    explicit NeedGeneralIDAddBuffAction(int skillId) : skillId(skillId) {}

    bool Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase*) override {
        // Guards the cast below and the reading of `Values[0]`.
        if (!en.Is(EntityKind::PVPEntity) || Values.empty()) return false;
        auto& entity = static_cast<PVPEntity&>(en);
        auto& datas = static_cast<PVPDatas&>(battleDatas);
        PVPTargetMgr& targets = PVPTargetMgr::Instance();
        // `GetSameSideNeedEntity` isn't handed the id, so the component must have it before the
        // call.
        en.CheckAndAddComp<ComNeedIdTarget>()->needGeneralId = TruncToInt(Values[0]);
        if (!targets.GetSameSideNeedEntity(entity, datas)) return false;
        const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
        // Once the needed hero is found the result is true, whether or not a buff is added.
        if (!row) return true;
        // Stays above the next check: a draw made in the selection must happen even when there is
        // no buff to add.
        const PVPTargets selected = targets.GetTargets(entity, row->target, datas, false); // it may draw
        // The second value is the buff's id; missing or below 0 means no buff.
        if (Values.size() < 2 || Values[1] <= -1) return true;
        for (PVPEntity* target : selected) {
            // Held in a variable so that the pointer passed on stays valid during the call.
            const auto source = PVPSkillMgr::GetSkill(skillId);
            BuffMgr::AddBuff(TruncToInt(Values[1]), en, *target, source.get(), datas);
        }
        return true;
    }

private:
    int skillId;
};

// Nothing refers to this object by name; constructing it ties the trigger type to the function
// that makes the action.
const TriggerAction::Entry kNeedGeneral(eTriggerType::NeedGeneralId,
                                        [](int skillId) -> std::unique_ptr<TriggerAction> {
                                            return std::make_unique<NeedGeneralIDAddBuffAction>(skillId);
                                        });

} // namespace

PVPConditionCom::PVPConditionCom(const std::vector<int>& list) {
    auto& table = Config::ConfigMgr::GetConfig<Config::ConfigCfgPVPCondition>();
    for (const int id : list) {
        const Row* row = table.GetItem(id);
        // Types count from 1, so type 1 is `CheckHPPercent` and 11 is `CheckSameSideCount<true>`.
        // `IsValid` indexes the table without a check and relies on this one. A row that fails it
        // is logged and left out, and so has no say in the result.
        if (row && row->type >= 1 && row->type <= static_cast<int>(std::size(kConditions))) {
            // Only a pointer to the table's row is kept, so the table must outlive this object.
            _listCond.push_back(row);
        } else {
            Logger::LogError("error pvp condition " + ToText(id));
        }
    }
}

bool PVPConditionCom::IsValid(AttributeBase& entity, ISkillAdpator* skill) {
    // An empty list is valid. The first failure ends the loop, so a probability row behind it
    // draws no number: the order of the rows affects the random sequence.
    for (const Row* row : _listCond) {
        if (!kConditions[row->type - 1](*row, entity, skill)) return false;
    }
    return true;
}

} // namespace Orvan
