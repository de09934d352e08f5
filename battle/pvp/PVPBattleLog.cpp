/*
 * Writes a hero fight into the PVP log as text and changes nothing in it. `LogSetUp` gathers the
 * seed, the modes, the waiting heroes, the artifact casters and the god into one entry.
 * `LogStatistics` writes the sums that `PVPDamageUtil` holds at the moment of the call, in several
 * entries.
 */
#include "battle/pvp/PVPBattleLog.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

namespace {

// `before` stands in front of each key: with "key ", the value of key 3 begins as "key 3 : ".
std::string ValuesOf(const PVPEntity& entity, std::string_view before) {
    std::string text;
    entity.GetBasicData()->ForEach([&](int key, double value) {
        text += std::string(before) + ToText(key) + " : " + ToText(value) + " ";
    });
    return text;
}

std::string SkillNamesOf(const PVPEntity& entity) {
    std::string text;
    // One heading for each skill type, also for a type without skills. The entity must have
    // `SkillData`.
    for (const auto& [type, skills] : entity.SkillData()->AllSkills) {
        text += "\nskillType " + ToText(type);
        for (const auto& skill : skills)
            text += skill->LogSkill();
    }
    return text;
}

std::string Statistics(const PVPDamageUtil::Sums& sums, std::string_view between) {
    std::string text;
    for (const auto& [id, amount] : sums)
        text += "id " + ToText(id) + std::string(between) + ToText(amount);
    return text;
}

} // namespace

void PVPBattleLog::LogSetUp(const PVPDatas& datas) {
    std::string text = "seed " + ToText(datas.Seed) + "\nDatasInstance.AutoFight " + ToText(datas.AutoFight) +
                       "\nDatasInstance.IsWatchMode " + ToText(datas.IsWatchMode);
    // Reads the heroes that still wait, so it has to run before they leave the list: one that has
    // left is missing from the entry.
    for (const Ref<AttributeBase>& waiting : datas.HeroDelayList.GetList()) {
        const auto& hero = static_cast<const PVPEntity&>(*waiting);
        text += "\n\n id " + ToText(hero.ID()) + ValuesOf(hero, "") + SkillNamesOf(hero);
    }
    text += "\n\nmArtifactSkillDic:\n";
    for (const auto& [side, caster] : datas.mArtifactSkillDic) {
        text += "\nside " + ToText(static_cast<int>(side)) + " GetSkillId " + ToText(caster->GetSkillId()) +
                " " + ValuesOf(*caster, "key ");
    }
    text += "\n\ngod:\n";
    // A fight may have no god; then the heading stands alone.
    if (datas.God) text += SkillNamesOf(*datas.God);
    UtilBattle::Log(text, eLogType::PVP);
}

void PVPBattleLog::LogStatistics() {
    const PVPDamageUtil& util = PVPDamageUtil::Instance();
    // The list needs elements of one type, hence the explicit `std::string` around the bare
    // titles. It lives until the loop ends, which keeps `line` valid.
    for (const std::string& line :
         {std::string("attack damage:"), Statistics(util.mAttacksDamageDic, " damage "),
          std::string("defense damage:"), Statistics(util.mDefensesDamageDic, " damage "),
          "_healAttackDic :" + Statistics(util._healAttackDic, "  "),
          "_healDefensesDic :" + Statistics(util._healDefensesDic, "  ")}) {
        UtilBattle::Log(line, eLogType::PVP);
    }
}

} // namespace Orvan
