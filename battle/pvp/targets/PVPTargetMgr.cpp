/*
 * Turns a row of the target table, or a list of conditions, into the entities that are affected.
 * The public methods start an empty `PVPTargets` and pass it through `Filter`, which runs the
 * functions of `PVPTargetFilters.cpp` in the order given and then puts a taunting enemy in front.
 * `GetFoes` stands apart and uses neither conditions nor taunts. The limit travels in the entity's
 * `TargetData().number`, so a call may leave it changed for the next one. The lists draw their
 * memory from one shared pool.
 */
#include "battle/pvp/targets/PVPTargetMgr.h"

#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/pvp/targets/PVPTargetFilters.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/types/Target.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(PVPTargetMgr)

namespace {

using Condition = ePVPTargetCondition;

// Emptied buffers that wait for reuse, so that frequent queries needn't allocate. There is no
// lock: lists have to be created and destroyed on one thread.
std::vector<std::vector<PVPEntity*>>& Spare() {
    static std::vector<std::vector<PVPEntity*>> spare;
    return spare;
}

void AddTauntTargets(PVPEntity& en, PVPTargets& list, PVPDatas& datas) {
    PVPEntity* taunt = PVPTargetMgr::Instance().GetTauntTarget(en, datas);
    if (!taunt) return;
    list.insert(list.begin(), taunt);
    const int most = en.TargetData().number;
    // Cut again, since `Number` ran before the insertion: with a limit of 2, the list a, b and a
    // taunting t become t, a.
    if (most > 0 && static_cast<std::size_t>(most) < list.size()) list.resize(static_cast<std::size_t>(most));
}

template <class List> void Filter(const PVPTargetQuery& query, const List& conList, bool isIgnoreRange) {
    for (const auto condition : conList) {
        // Only `InRange` is left out; `InRangeByPos` still applies. Conditions without a filter
        // are passed over.
        if (isIgnoreRange && static_cast<Condition>(condition) == Condition::InRange) continue;
        if (const PVPTargetFilter filter = GetPVPTargetFilter(static_cast<int>(condition))) filter(query);
    }
    AddTauntTargets(query.en, query.ret, query.datas);
}

void LogTargets(const PVPEntity& en, int configId, const PVPTargets& list, const std::vector<int>& conList,
                const PVPDatas& datas) {
    std::string text = "[target] frame  " + ToText(datas.Now()) + " " + ToText(en.ID()) + " " + en.ToText() +
                       " target " + ToText(configId) + " search ";
    for (const PVPEntity* target : list)
        text += ToText(target->ID()) + " ";
    text += " conList ";
    for (const int condition : conList)
        text += ToText(condition) + " ";
    text += " AttackGenerals ";
    for (const auto& [id, hero] : datas.AttackGenerals)
        text += ToText(id);
    text += " DefenseGenerals ";
    for (const auto& [id, hero] : datas.DefenseGenerals)
        text += ToText(id);
    UtilBattle::Log(text, eLogType::PVP);
}

} // namespace

PVPTargets::PVPTargets() {
    if (Spare().empty()) return;
    // The spare buffer is empty but has capacity, so the list still starts with size 0.
    swap(Spare().back());
    Spare().pop_back();
}

PVPTargets::~PVPTargets() {
    // A list that was moved from, or never filled, has no buffer worth keeping.
    if (capacity() == 0) return;
    // Must come before the buffer is handed over, as the constructor takes a spare one without
    // clearing it.
    clear();
    Spare().emplace_back().swap(*this);
}

PVPTargets PVPTargetMgr::GetTargets(PVPEntity& en, int configId, PVPDatas& datas, bool isIgnoreRange) {
    PVPTargets list;
    const auto* row = Config::ConfigMgr::GetTargetConfig().GetItem(configId);
    if (!row) return list;
    // Has to be set before filtering: `Number`, `Random` and the taunt step read the limit from
    // the entity and not from the row.
    en.TargetData().number = row->num;
    Filter({en, list, datas, row}, row->conTypes, isIgnoreRange);
    if (ConstPVP::LOGBattleDebug) LogTargets(en, configId, list, row->conTypes, datas);
    return list;
}

PVPTargets PVPTargetMgr::_getTargets(PVPEntity& en, const std::vector<int>& conList, PVPDatas& datas,
                                     int configId, bool isIgnoreRange) {
    PVPTargets list;
    // Here the row only serves filters that read it, such as `Carrer` and `PartnerID`, which drop
    // everybody when it is null. The limit stays as an earlier call left it.
    const auto* row = configId == -1 ? nullptr : Config::ConfigMgr::GetTargetConfig().GetItem(configId);
    Filter({en, list, datas, row}, conList, isIgnoreRange);
    return list;
}

PVPEntity* PVPTargetMgr::GetTauntTarget(const PVPEntity& en, PVPDatas& datas) {
    for (const auto& [id, hero] : datas.Opponents(en)) {
        if (!hero->IsRun || hero->IsDead()) continue; // the dead keep their buffs for a while
        // The first taunting enemy in the order of the map is taken; several don't compete.
        const ComBuff* buffs = hero->GetBuff();
        if (buffs && buffs->HasBuffByType(eAttribute::Taunt)) return hero;
    }
    return nullptr;
}

PVPEntity* PVPTargetMgr::GetFirst(PVPEntity& en, std::initializer_list<Condition> conList, PVPDatas& datas) {
    PVPTargets list;
    // Stays at 1 on the entity after the call.
    en.TargetData().number = 1;
    Filter({en, list, datas, nullptr}, conList, false);
    return list.empty() ? nullptr : list.front();
}

PVPEntity* PVPTargetMgr::GetLowestSameSideEntity(PVPEntity& en, PVPDatas& datas) {
    // The sort must precede `Number`, which cuts the list down to its first entry.
    return GetFirst(en, {Condition::AllSameSide, Condition::LowestHp, Condition::Number}, datas);
}

PVPEntity* PVPTargetMgr::GetLowestOtherSideEntity(PVPEntity& en, PVPDatas& datas) {
    return GetFirst(en, {Condition::NotSide, Condition::LowestHp, Condition::Number}, datas);
}

PVPEntity* PVPTargetMgr::GetSameSideNeedEntity(PVPEntity& en, PVPDatas& datas) {
    return GetFirst(en, {Condition::AllSameSide, Condition::NeedGeneralId}, datas);
}

bool PVPTargetMgr::IsCanBeSelectAsTarget(const PVPEntity& entity) {
    UtilBattle::LogDebug(entity.ID(), " ", entity.GetType().FullName(), " ", entity.IsDead(), " ",
                         entity.IsRun, " ", entity.IsNotSelectable());
    return entity.IsRun && !entity.IsDead() && !entity.IsNotSelectable();
}

PVPTargets PVPTargetMgr::GetFoes(const PVPEntity& hero, const PVPDatas& datas) {
    PVPTargets foes;
    // The charm of the hero itself counts, where `NotSide` asks its source.
    for (const auto& [id, other] : hero.IsCharmed() ? datas.Partners(hero) : datas.Opponents(hero)) {
        if (other != &hero && !other->IsDead()) foes.push_back(other);
    }
    const auto isHidden = [](const PVPEntity* foe) { return foe->IsNotSelectable(); };
    // Of three foes with one hidden, two remain; if all three are hidden, all three do.
    if (!std::ranges::all_of(foes, isHidden)) std::erase_if(foes, isHidden);
    return foes;
}

} // namespace Orvan
