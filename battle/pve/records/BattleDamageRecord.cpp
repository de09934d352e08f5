/*
 * Works in two stages. The Add methods raise counters in maps keyed by id; the Build functions
 * copy those maps into vectors, which can then be read by index. The vectors are copies, so what
 * is counted after a build shows only after the next one, and clearing the maps leaves the built
 * lists as they were.
 */
#include "battle/pve/records/BattleDamageRecord.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

ORVAN_DEFINE(BattleDamageRecord)

ORVAN_DEFINE(PVEMonsterDeadInfo)

void BattleDamageRecord::AddRecord(int attackId, int damage) {
    // The attacker's id only serves to find the tower; the damage is kept under its UniqueId.
    // Damage that finds no such tower is left out of the total too, so TotalDamage stays the sum
    // of DictDamage.
    const AttributeTower* tower = BattleProxy::Instance().Datas.Towers.TryGet(attackId);
    if (!tower || tower->UniqueId == 0) return;
    DictDamage[tower->UniqueId] += damage;
    TotalDamage += damage;
}

// A cast is counted twice, by the skill's type and by hero and skill, where the hero is the
// tower's ConfigId. A null skill or one without a tower counts nothing.
void BattleDamageRecord::AddSkillCastRecord(const PVESkill* skill) {
    const AttributeTower* tower = skill ? skill->OwnerTower() : nullptr;
    if (!tower) return;
    ++DictSkillTypeCasted[static_cast<int>(skill->SkillType)];
    AddHeroSkillRecord(tower->ConfigId(), skill->SkillConfigId);
}

void BattleDamageRecord::AddHeroSkillRecord(int heroId, int skillId) {
    // Missing entries are made on the way, so the third cast of skill 7 by hero 12 leaves 3 under
    // [12][7].
    ++HeroSkillRecord[heroId][skillId];
}

void BattleDamageRecord::AddKillMonsterRecord(int monsterId) {
    ++DictMonsterKillCount[monsterId];
}

void BattleDamageRecord::AddMonsterDeadSkillIdRecord(const PVEMonsterDeadInfo& info) {
    ++DicSkillIdMonsterIdAmount[info.skillId][info.monsterConfigId];
}

void BattleDamageRecord::AddMonsterSkillInterrupt(int skillId) {
    ++DictSkillIdInterrupt[skillId];
}

// The first index picks the hero and the second a skill within that hero's list, so
// InitHeroSkillRecord has to run before.
int BattleDamageRecord::GetHeroSkillRecordId(int index, int skillIndex) const {
    return At(At(listHeroRecord, index).RecordList, skillIndex).Key;
}

int BattleDamageRecord::GetHeroSkillRecordCastNum(int index, int skillIndex) const {
    return At(At(listHeroRecord, index).RecordList, skillIndex).Value;
}

int BattleDamageRecord::GetMonsterDeadRecordMonsertId(int index, int skillIndex) const {
    return At(At(listMonsterDeadRecord, index).RecordList, skillIndex).Key;
}

int BattleDamageRecord::GetMonsterDeadRecordAmount(int index, int skillIndex) const {
    return At(At(listMonsterDeadRecord, index).RecordList, skillIndex).Value;
}

void BattleDamageRecord::Clear() {
    for (Counts* counts : {&DictDamage, &DictSkillTypeCasted, &DictMonsterKillCount, &DictSkillIdInterrupt})
        counts->Clear();
    DicSkillIdMonsterIdAmount.Clear();
    TotalDamage = 0;
}

// The list is emptied first, so building again doesn't double the entries.
int BattleDamageRecord::Build(std::vector<KeyValue>& list, const Counts& counts) {
    list.clear();
    for (const auto& [key, count] : counts)
        list.push_back({key, count});
    return static_cast<int>(list.size());
}

// Each inner map is built straight into the element just added: {3: {10: 2, 11: 1}} becomes one
// element with key 3 and the pairs (10, 2) and (11, 1).
void BattleDamageRecord::Build(std::vector<KeyValues>& list, const CountsByKey& counts) {
    list.clear();
    for (const auto& [key, inner] : counts)
        Build(list.emplace_back(KeyValues{key, {}}).RecordList, inner);
}

int BattleDamageRecord::CountOf(const std::vector<KeyValues>& list, int index) {
    return static_cast<int>(At(list, index).RecordList.size());
}

} // namespace Orvan
