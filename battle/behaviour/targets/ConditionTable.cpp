/*
 * Selects targets by a configured row. The constructor makes one object per condition type, and
 * `GetTargets` writes the range, the number and the types into the owner's `ComTarget` and then
 * sends a list through the row's conditions. The lists belong to the manager and its conditions,
 * not to the caller, so a result must be used or copied before the next selection.
 */
#include "battle/behaviour/targets/Conditions.h"
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/shared/components/ComTarget.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(NewTargetMgr, "Orvan.NewTargetMgr")

namespace {

// Like the table of states, it stores functions, so the conditions are built only in the
// constructor below.
struct Kind {
    eTargetConType type;
    std::unique_ptr<ICondition> (*make)();
};

template <class T> std::unique_ptr<ICondition> Make() {
    return std::make_unique<T>();
}

using enum eTargetConType;

// The class of every condition. A new one is one line here.
constexpr Kind kKinds[] = {
    {eConAttackRange, Make<ConAttackRange>},
    {eConIsAttackAndDead, Make<ConIsAttackAndDead>},
    {eConLast, Make<ConLast>},
    {eConUnSameSide, Make<ConUnSameSide>},
    {eConUnDead, Make<ConUnDead>},
    {eConFireTarget, Make<ConFireTarget>},
    {eConSelf, Make<ConSelf>},
    {eConNearest, Make<ConNearest>},
    {eConNumber, Make<ConNumber>},
    {eComIsExclude, Make<ConIsExclude>},
    {eConInRangeRandom, Make<ConRandomPick>},
    {eConReturnSelf, Make<ConReturnSelf>},
    {eConSelectUnAttacked, Make<ConSelectUnAttacked>},
    {eConSelectAffect, Make<ConSelectAffect>},
    {eConSelectMonsterType, Make<ConSelectMonsterType>},
    {eConSelectSameSize, Make<ConSameSide>},
    {eConIsDead, Make<ConUnDead>}, // the living, whatever its name says
    {eConTower, Make<ConTowerAll>},
    {eExcludeSelf, Make<ConExcludeSelf>},
    {eNumberRandom, Make<ConNumberRandom>},
    {eAttackRangeFromFirstDamage, Make<ConAttakRangeFromFirstDamage>},
    {eConIsNotBox, Make<ConIsNotBox>},
    {eConSortByMonsterType, Make<ConSortByMonsterType>},
    {eConResurectable, Make<ConUnResurrectable>},
    {eConExcludeStaticMonster, Make<ConExcludeStaticMonster>},
};

} // namespace

NewTargetMgr::NewTargetMgr() {
    // There are as many slots as rows, yet they are indexed by enum value. The values must
    // therefore run from 0 without gaps or repeats, or a slot stays null or a write lands outside.
    mConList.resize(std::size(kKinds));
    for (const Kind& kind : kKinds)
        mConList[static_cast<std::size_t>(kind.type)] = kind.make();
}

NewTargetMgr::~NewTargetMgr() = default;

ICondition& NewTargetMgr::GetCondition(eTargetConType type) const {
    return *At(mConList, static_cast<int>(type));
}

const TargetResult& NewTargetMgr::GetTargets(AttributeEntity& owner, BattleDatas& data, int targetConfigId,
                                             int number, float rangeWdith, float rangeHeight,
                                             eRangeType rangeType, const Vec3& pos, bool excludeStealthMode) {
    mResult.Clear();
    const auto* row = Config::ConfigMgr::GetTargetConfig().GetItem(targetConfigId);
    // An unknown row gives the empty list and leaves the owner's `ComTarget` as it was.
    if (!row) return mResult;
    ComTarget& com = ConSelectTarget::GetCom(owner);
    com.number = number;
    com.SetMonsterTypes(row->monsterTypes);
    com.SetRange(rangeType, rangeWdith, rangeHeight);
    com.Pos = pos;
    com.ExcludeStealthMode = excludeStealthMode;
    // A pointer into the row and no copy, so it is good only as long as the row.
    com.ExcludeTargetType = &row->targetTypes;
    // The first condition gets an empty list, so a row begins with a source. The order of the rest
    // counts too: a sorter has to run before the limiter that keeps the first few.
    TargetResult* list = &mResult;
    for (const int type : row->conTypes)
        list =
            &GetCondition(static_cast<eTargetConType>(type)).GetList(owner, data, *list, row->monsterTypes);
    // The component stays on the owner, so the flag would otherwise leak into later range tests.
    // The other settings remain.
    com.ExcludeStealthMode = false;
    return *list;
}

} // namespace Orvan
