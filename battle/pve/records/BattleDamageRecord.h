#pragma once

#include <vector>

#include "base/SlotMap.h"
#include "base/TypeInfo.h"
#include "battle/shared/HeroSkillRecord.h"

namespace Orvan {

class PVESkill;

// Who died of which skill.
class PVEMonsterDeadInfo : public Shared {
    ORVAN_TYPE(PVEMonsterDeadInfo, Shared)

public:
    int skillId = 0;
    int monsterConfigId = 0;
};

// Counts what happens in a battle. The scripts read each list by index, after the call that builds it and
// gives its length; it comes in the order in which things were first counted.
class BattleDamageRecord : public Shared {
    ORVAN_TYPE(BattleDamageRecord, Shared)

public:
    int TotalDamage = 0; // of all towers

    // Counting
    void AddRecord(int attackId, int damage); // of towers with a unique id
    void AddSkillCastRecord(const PVESkill* skill);
    void AddHeroSkillRecord(int heroId, int skillId);
    void AddKillMonsterRecord(int monsterId);
    void AddMonsterDeadSkillIdRecord(const PVEMonsterDeadInfo& info);
    void AddMonsterSkillInterrupt(int skillId);

    int GetDamageByUniqueId(int id) const { return DictDamage.GetOr(id, 0); }

    // Casts by type of skill
    int GetSkillTypeCastedCountAndInitList() { return Build(skillKeyValues, DictSkillTypeCasted); }
    int GetSkillType(int index) const { return At(skillKeyValues, index).Key; }
    int GetSkillTypeCount(int index) const { return At(skillKeyValues, index).Value; }

    // Kills by monster
    int GetMonsterRecordCountAndInitList() { return Build(MonsterKillList, DictMonsterKillCount); }
    int GetMonsterKillId(int index) const { return At(MonsterKillList, index).Key; }
    int GetMonsterKillCount(int index) const { return At(MonsterKillList, index).Value; }

    // Interrupted casts by skill
    int GetMonsterSkillInterruptRecordCountAndInitList() {
        return Build(MonsterSkillInterruptList, DictSkillIdInterrupt);
    }
    int GetMonsterSkillInterruptId(int index) const { return At(MonsterSkillInterruptList, index).Key; }
    int GetMonsterSkillInterruptCount(int index) const { return At(MonsterSkillInterruptList, index).Value; }

    // Casts by hero and skill
    void InitHeroSkillRecord() { Build(listHeroRecord, HeroSkillRecord); }
    int GetHeroSkillRecordCount() const { return static_cast<int>(listHeroRecord.size()); }
    int GetHeroSkillRecordId(int index) const { return At(listHeroRecord, index).Key; }
    int GetHeroSkillRecordCountByIndex(int index) const { return CountOf(listHeroRecord, index); }
    int GetHeroSkillRecordId(int index, int skillIndex) const;
    int GetHeroSkillRecordCastNum(int index, int skillIndex) const;

    // Kills by skill and monster
    void InitMonsterDeadRecord() { Build(listMonsterDeadRecord, DicSkillIdMonsterIdAmount); }
    int GetMonsterDeadRecordCount() const { return static_cast<int>(listMonsterDeadRecord.size()); }
    int GetMonsterDeadRecordId(int index) const { return At(listMonsterDeadRecord, index).Key; }
    int GetMonsterDeadRecordCountByIndex(int index) const { return CountOf(listMonsterDeadRecord, index); }
    int GetMonsterDeadRecordMonsertId(int index, int skillIndex) const;
    int GetMonsterDeadRecordAmount(int index, int skillIndex) const;

    void Clear(); // all but the heroes' casts
    void ClearHeroSkillRecord() { HeroSkillRecord.Clear(); }
    void ClearMonsterDeadSkillIdRecord() { DicSkillIdMonsterIdAmount.Clear(); }

private:
    using Counts = SlotMap<int, int>;
    using CountsByKey = SlotMap<int, Counts>;

    struct KeyValue {
        int Key = 0;
        int Value = 0;
    };

    struct KeyValues {
        int Key = 0;
        std::vector<KeyValue> RecordList;
    };

    static int Build(std::vector<KeyValue>& list, const Counts& counts);
    static void Build(std::vector<KeyValues>& list, const CountsByKey& counts);
    static int CountOf(const std::vector<KeyValues>& list, int index);

    Counts DictDamage; // by a tower's unique id
    Counts DictSkillTypeCasted, DictMonsterKillCount, DictSkillIdInterrupt;
    CountsByKey DicSkillIdMonsterIdAmount;
    std::vector<KeyValue> skillKeyValues, MonsterKillList, MonsterSkillInterruptList;
    std::vector<KeyValues> listHeroRecord, listMonsterDeadRecord;
};

} // namespace Orvan
