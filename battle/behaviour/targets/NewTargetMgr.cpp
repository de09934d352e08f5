/*
 * Turns a row of the target table into a list of entities by running the row's condition codes as
 * a chain of plain functions. The caller's number, range, place and stealth choice are first
 * written into the owner's `ComTarget`, and the conditions reach them through one shared
 * `TargetQuery`. Each condition edits the same `TargetResult` in place, so what an earlier one
 * added, dropped or reordered is what the next one starts from.
 */
#include "battle/behaviour/targets/NewTargetMgr.h"

#include "battle/pve/entities/AttributeEntity.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComTarget.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// By `eTargetConType`. The kind called "is dead" keeps the living, as the table's rows expect.
constexpr std::array<ICondition, 25> kConditions{ConAttackRange,
                                                 ConIsAttackAndDead,
                                                 ConLast,
                                                 ConUnSameSide,
                                                 ConUnDead,
                                                 ConFireTarget,
                                                 ConSelf,
                                                 ConNearest,
                                                 ConNumber,
                                                 ConIsExclude,
                                                 ConRandomPick,
                                                 ConReturnSelf,
                                                 ConSelectUnAttacked,
                                                 ConSelectAffect,
                                                 ConSelectMonsterType,
                                                 ConSameSide,
                                                 ConUnDead,
                                                 ConTowerAll,
                                                 ConExcludeSelf,
                                                 ConNumberRandom,
                                                 ConAttakRangeFromFirstDamage,
                                                 ConIsNotBox,
                                                 ConSortByMonsterType,
                                                 ConUnResurrectable,
                                                 ConExcludeStaticMonster};

} // namespace

ICondition NewTargetMgr::GetCondition(eTargetConType t) {
    // The code is the plain index into `kConditions`, so the entries must stay in the order of the
    // enum: code 0 gives `ConAttackRange`, code 8 `ConNumber`. Codes 4 and 16 both lead to
    // `ConUnDead`.
    return At(kConditions, static_cast<int>(t));
}

TargetResult NewTargetMgr::GetTargets(AttributeEntity& owner, BattleDatas& data, int targetConfigId,
                                      int number, float rangeWdith, float rangeHeight, eRangeType rangeType,
                                      const Vec3& pos, bool excludeStealthMode) {
    TargetResult result;
    const auto* row = Config::ConfigMgr::GetTargetConfig().GetItem(targetConfigId);
    ComTarget* target = UtilBattle::GetTarget(owner);
    if (!row || !target) return result;
    target->number = number;
    target->SetMonsterTypes(row->monsterTypes);
    target->SetRange(rangeType, rangeWdith, rangeHeight);
    target->Pos = pos;
    target->ExcludeStealthMode = excludeStealthMode;
    // This points to the row's own list, so the row has to outlive its use by the component.
    target->ExcludeTargetType = &row->targetTypes;
    const TargetQuery query{owner, data, *target, row->monsterTypes};
    // The order of the codes matters: a limit run before a filter would count targets that the
    // filter then drops.
    for (const int code : row->conTypes)
        GetCondition(static_cast<eTargetConType>(code))(query, result);
    // The component stays with the owner after this call, so the flag is put back for later users;
    // the other settings remain as they are.
    target->ExcludeStealthMode = false;
    return result;
}

bool UtilBattle::IsCanAttack(const AttributeEntity& atk, const AttributeEntity& def) {
    return IsCanAttack(atk.AttackType(), def.DefenseType()) && !def.IsCanNotAttacked();
}

} // namespace Orvan
