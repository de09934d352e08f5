/*
 * Builds skill objects from their rows and starts casts for entities. `GetSkill` picks the class
 * by the row's type, attaches a sub skill where the trigger kind uses one, and fills the timeline.
 * The casts for the different occasions each decide which skill is due, if one is, and then pass
 * through `CastSkill`, which sets the range, fills the target list unless told not to, and calls
 * the skill's own `Cast`. Nothing is kept here between calls; the state lies in the entity and its
 * skills.
 */
#include "battle/pvp/skills/PVPSkillMgr.h"

#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/passive/PassiveSkill.h"
#include "battle/pvp/skills/AttackCountKinds.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/skills/SkillKinds.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

using Factory = PVPSkillRef (*)(int id);

template <class T> PVPSkillRef Make(int id) {
    return std::make_shared<T>(id);
}

// Those not named here, `PVPMeleeAttack` and `PVPRangeAttack` among them, just attack.
const std::pair<eSkill, Factory> kKinds[] = {
    {eSkill::PVPHeal, Make<PVPSkillHeal>},
    {eSkill::PVPSelfMutilation, Make<PVPSkillSelfmutilation>},
    {eSkill::PVPSelfExplode, Make<PVPDieSkillSelfExplode>},
    {eSkill::PVPSetHp, Make<PVPSkillSetHp>},
    {eSkill::PVPMissile, Make<PVPSkillMissileAttack>},
    {eSkill::PVPMultipleAttack, Make<PVPSkillMultipleAttack>},
    {eSkill::PVPReborn, Make<PVPDieSkillReborn>},
    {eSkill::PVPFixBulletCount, Make<PVPSkillMissileAttackFixBulletCount>},
    {eSkill::PVPSkillAngel, Make<PVPSkillAngel>},
    {eSkill::PVPSpecialAttack, Make<PVPSkillSpecialAttack>},
    {eSkill::PVPSetHpTrigger, Make<PVPSkillSetHpTriggers>},
    {eSkill::PVPFixBulletFromAtk, Make<PVPSkillAttackFixBulletCount>},
    {eSkill::PVPSkillScrapeBullet, Make<PVPSkillScrapeBullet>},
    {eSkill::PVPCloneSelf, Make<PVPSkillCloneSelf>},
    {eSkill::PVPSkillCreateOrThrowBullet, Make<PVPSkillCreateOrThrowBullet>},
    {eSkill::PVPSkillAOEBulletByBulletCollection, Make<PVPSkillAOEBulletByBulletCollection>},
    {eSkill::PVPRebornWithClear, Make<PVPDieSkillRebornWithClear>},
};

// A missing row counts as type 0. Passive kinds are looked up first, so a type known to both
// lookups becomes a passive. The result has neither sub skill nor timeline yet; `Create` adds
// them.
PVPSkillRef MakeKind(int id) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(id);
    const int type = row ? row->type : 0;
    if (const PassiveSkill::Kind* passive = PassiveSkill::Find(type)) {
        return std::make_shared<PassiveSkill>(id, *passive);
    }
    const auto kind =
        std::ranges::find(kKinds, static_cast<eSkill>(type), &std::pair<eSkill, Factory>::first);
    return kind == std::end(kKinds) ? Make<PVPSkillAttack>(id) : kind->second(id);
}

// `chain` holds the skills that have led here.
PVPSkillRef Create(int id, std::vector<int>& chain) {
    PVPSkillRef skill = MakeKind(id);
    const int next = skill->Config().atkCountSkill;
    // A row that names itself gets no sub skill and no error. Longer loops are caught by `chain`:
    // if 5 leads to 7 and 7 back to 5, then 7 finds 5 in the chain, logs the error and stays
    // without a sub skill, while 5 still gets 7. Without this the recursion would not end.
    if (AttackCountKind::Of(skill->AtkCountTriggerType).hasSubSkill && next != 0 && next != id) {
        chain.push_back(id);
        if (std::ranges::find(chain, next) == chain.end()) {
            skill->SubSkill = Create(next, chain);
        } else {
            Logger::LogError("atkCountSkill of skill " + ToText(id) + " leads back to " + ToText(next));
        }
    }
    // `CreateEvent` is virtual, so it has to wait until the object is complete: called from the
    // base constructor, it would not reach the override. `LoadConfig` follows, once the events are
    // in the timeline.
    skill->CreateEvent();
    skill->LoadConfig();
    return skill;
}

} // namespace

PVPSkillRef PVPSkillMgr::GetSkill(int id) {
    std::vector<int> chain;
    return Create(id, chain);
}

void PVPSkillMgr::SelectTargetsByCastSkill(std::vector<int>& list, int target, PVPEntity& en,
                                           PVPDatas& datas) {
    // Replaces what the list held. It takes ids, not pointers, so whoever reads the list must look
    // each target up again and may find it gone.
    list.clear();
    for (const PVPEntity* entity : PVPTargetMgr::Instance().GetTargets(en, target, datas, false))
        list.push_back(entity->ID());
}

void PVPSkillMgr::SelectTargets(PVPEntity& en, PVPSkillBase& skill, PVPDatas& datas) {
    SelectTargetsByCastSkill(skill.TargetList, skill.GetTargetID(en), en, datas);
}

void PVPSkillMgr::SetRange(PVPEntity& en, const PVPSkillBase& skill) {
    en.TargetData().SetRange(eRangeType::Circle, skill.AttackRange, skill.AttackRange);
}

void PVPSkillMgr::CastSkill(PVPEntity& en, PVPSkillBase* skill, PVPDatas& datas, bool doSelectTarget) {
    const PVPSkillRef keep = KeepSkill(skill); // a cast may take all skills from its caster
    if (!skill) return;
    // The target search is given the entity and not the skill, so the range must be on the entity
    // before the targets are picked. The cast goes ahead even if the list stays empty.
    SetRange(en, *skill);
    if (doSelectTarget) SelectTargets(en, *skill, datas);
    skill->Cast(en, datas);
}

void PVPSkillMgr::CastNormalSkill(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase* skill = en.SkillData()->NormalSkill();
    if (!skill) return;
    // Exactly one target, set by hand; passing false below keeps `CastSkill` from replacing it.
    skill->TargetList.assign(1, en.TargetData().MoveTargetId());
    CastSkill(en, skill, datas, false);
}

void PVPSkillMgr::CastDieSkill(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase* skill = en.SkillData() ? en.SkillData()->DieSkill() : nullptr;
    if (!skill || en.IsDieSkillCast) return;
    // Read before the cast, because the cast may take the skill from its caster, and the pointer
    // must not be used after that.
    const int frames = UtilBattle::GetFrameByTime(skill->Config().implementTime);
    CastSkill(en, skill, datas, true);
    // Stays false when the cast has revived the caster, so the die skill can run again at the next
    // death.
    en.IsDieSkillCast = en.PVPBase::IsDead(); // or it has brought the caster back
    auto* revive = AsKind<PVPEntityRole>(&en) ? en.GetComp<PVPComDeadRevive>() : nullptr;
    // For heroes that are still dead: with `Now()` at 100 and 45 frames, the skill ends at frame
    // 145.
    if (revive && en.IsDieSkillCast) revive->DeadSkillEndFrame = datas.Now() + frames;
}

void PVPSkillMgr::CastDeadlyHitSkill(PVPEntity& en, PVPDatas& datas) {
    PVPSkillBase* skill = en.SkillData() ? en.SkillData()->DeadlyHitSkill() : nullptr;
    if (skill && ComPVPSkills::CheckProbalityAndCD(*skill, en, true, false))
        CastSkill(en, skill, datas, true);
}

void PVPSkillMgr::CastOtherSkill(PVPEntity& en, int skillId, PVPDatas& datas) {
    // Each call makes a new skill. It comes without an owner, so that is set before the skill is
    // added and cast.
    const PVPSkillRef skill = GetSkill(skillId);
    skill->SourceEntity = &en;
    en.SkillData()->AddSkill(eSkillTriggerType::HpTriggerSkill, skill);
    CastSkill(en, skill.get(), datas, true);
}

void PVPSkillMgr::CastBattleStart(PVPEntity& en, PVPDatas& datas) {
    const auto* skills = en.SkillData()->BattleStartSkill();
    if (!skills) return;
    // Takes the first skill in list order that has never been cast. With two skills, the first two
    // calls cast one each and a third does nothing.
    const auto next = std::ranges::find(*skills, false, &PVPSkillBase::IsCasted);
    if (next != skills->end()) CastSkill(en, next->get(), datas, true);
}

void PVPSkillMgr::Clear() {
    PVPHalfPauseMgr::Clear();
}

} // namespace Orvan
