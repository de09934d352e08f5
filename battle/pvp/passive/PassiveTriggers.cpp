/*
 * Carries events on an entity to whatever waits for them. The passive triggers pass themselves to
 * the entity's skill component, the HP trigger casts skills by the damage taken and then looks at
 * a role's HP thresholds, and the hit trigger informs the bombs. Run casts its general arguments
 * to the PVP types without checking, so these triggers must only be run with PVP entities and
 * data.
 */
#include "battle/pvp/passive/PassiveTriggers.h"

#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "core/log/Logger.h"
#include "data/Tables.h"

namespace Orvan {

void PassiveCommonTrigger::Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase*) {
    auto& entity = static_cast<PVPEntity&>(en);
    if (ComPVPSkills* skills = entity.SkillData()) {
        // Passes itself along, since the derived triggers are empty and differ by nothing but
        // their type.
        skills->RunPassiveSkills(*this, entity, static_cast<PVPDatas&>(battleDatas));
    }
}

namespace {

void CastHpChangeSkills(PVPEntity& en, PVPDatas& datas) {
    const auto* held = en.SkillData()->GetSkills(eSkillTriggerType::HpChangeTriggerSkill);
    if (!held) return;
    for (const PVPSkillRef& skill : ComPVPSkills::Skills(*held)) {
        const int taken = RoundEvenToInt(en.GetBasicAddBuffData(eAttribute::SumGotDamageValue));
        const int step = FloorToInt(skill->Config().consumehp * static_cast<float>(en.MaxHp()) / 100);
        // Casts when the damage since the last mark exceeds the step: with consumehp 10 and 1000
        // maximum HP the step is 100, so 100 is not enough and 101 is. A loss of 350 at once still
        // gives a single cast.
        if (step >= taken - skill->recordSkillTriggerHp) continue;
        // The mark moves before the cast, so a cast that leads back here does not count the same
        // damage again.
        skill->recordSkillTriggerHp = taken;
        PVPSkillMgr::CastSkill(en, skill.get(), datas, true);
    }
}

// The first entry that the HP have fallen to happens, once.
void CheckHpTriggers(PVPEntityRole& role, PVPDatas& datas) {
    std::vector<HpSkillTrigger>& list = role.HpSkillTriggerList;
    if (list.empty()) return;
    const float ratio = role.GetHpRatio();
    // List order decides, not the nearest threshold: at a ratio of 0.3, entries of 0.5 and 0.4
    // both qualify, the first happens now and the other waits for the next run.
    const auto found =
        std::ranges::find_if(list, [ratio](const HpSkillTrigger& entry) { return entry.Percent >= ratio; });
    if (found == list.end()) return;
    // Copied because erasing invalidates the iterator, and erased before acting so that the skill
    // or buff cannot set off the same entry again.
    const HpSkillTrigger entry = *found;
    list.erase(found);
    Logger::LogInfo("trigger hp buffID: " + ToText(entry.ConfigId));
    if (entry.TriggerType == eHpSkillTrigger::CastSkill) {
        PVPSkillMgr::CastOtherSkill(role, entry.ConfigId, datas);
    } else {
        BuffMgr::AddBuff(entry.ConfigId, role, role, nullptr, datas);
    }
}

} // namespace

void TriggerCastHpChangeSkill::Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase*) {
    auto& datas = static_cast<PVPDatas&>(battleDatas);
    auto& entity = static_cast<PVPEntity&>(en);
    if (entity.SkillData()) CastHpChangeSkills(entity, datas);
    if (auto* role = AsKind<PVPEntityRole>(&en)) CheckHpTriggers(*role, datas);
}

void TriggerGotHit::Run(AttributeBase& en, IBattleData&, AttributeBase*) {
    ComHitBomb* bombs = en.GetComp<ComHitBomb>();
    if (bombs && bombs->Attack) bombs->OnGotHit(*bombs->Attack, static_cast<PVPEntity&>(en));
}

} // namespace Orvan
