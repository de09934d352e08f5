/*
 * Holds an entity's skills by trigger type, picks the one to cast and passes events on to all of
 * them. AddSkillByID and AddRoundSkill both go through AddSkill, which initialises a skill and
 * brings in the passive group of its row, group within group. Each TryCast method casts at most
 * one skill and tells whether it did. Calls meant for all skills walk a shared list that is built
 * on demand and dropped when a skill is added, so skills may be added during a walk. The skill
 * cast last is kept separately and stepped after the others.
 */
#include "battle/pvp/skills/ComPVPSkills.h"

#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/passive/PassiveSkill.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(ComPVPSkills)

namespace {

void LogTry(const PVPSkillBase& skill, const PVPEntity& en, const PVPDatas& datas) {
    UtilBattle::LogDebug("【try】 frame ", datas.Now(), " id ", en.ID(), " id ", skill.SkillConfigId,
                         " CastFrame ", skill.GetCastFrame(), " waitframe ", skill.WaitFrame, " execd ",
                         skill.ExecuteFrame);
}

// The pairs of a skill's row each name an HP percentage and what happens there.
void AddHpTriggers(const PVPSkillBase& skill, PVPEntityRole& role, eHpSkillTrigger type) {
    const std::vector<int>& pairs = skill.Config().cdPoint;
    for (std::size_t i = 0; i + 1 < pairs.size(); i += 2) {
        Logger::LogInfo("添加血量触发技能" + ToText(pairs[i + 1]));
        // The pair {50, 1203} registers skill 1203 at 0.5 of the HP. The cast to float comes
        // before the division, as whole numbers would turn 50 / 100 into 0.
        role.AddHpTriiger(static_cast<float>(pairs[i]) / 100, pairs[i + 1], type);
    }
}

} // namespace

void ComPVPSkills::SetHideWeapon(int start, int end) {
    HideWeaponStartFrame = start;
    HideWeaponEndFrame = end;
}

bool ComPVPSkills::IsShouldHideWeapon(int frameNow) const {
    return HideWeaponStartFrame <= frameNow && frameNow <= HideWeaponEndFrame;
}

bool ComPVPSkills::IsCasting(const PVPEntity& en) const {
    // The last cast skill is asked too, because it can still be running without being among the
    // held ones.
    return (SkillCurrent && SkillCurrent->IsCasting(en)) || (LastCastSkill && LastCastSkill->IsCasting(en));
}

int ComPVPSkills::GetSkillProbability(const PVPEntity& owner, const PVPSkillBase& skill) {
    return skill.Probability + owner.TalentSkillProbability();
}

bool ComPVPSkills::CheckIsCanCast(PVPSkillBase& skill, PVPEntity& en, bool checkExcuting, bool isCheckState) {
    return skill.IsCanCast(en, isCheckState) && !(checkExcuting && skill.IsCasting(en));
}

bool ComPVPSkills::CheckProbalityAndCD(PVPSkillBase& skill, PVPEntity& en, bool checkExcuting,
                                       bool isCheckState) {
    UtilBattle::LogDebug("[DoDamage] CheckProbalityAndCD ");
    // The draw comes first, so a random number is used up even when the skill could not be cast.
    // Swapping the two would change how many numbers are drawn, and with it all later results of
    // the same sequence.
    return PRandom::PVP_IsVaild(static_cast<float>(GetSkillProbability(en, skill))) &&
           CheckIsCanCast(skill, en, checkExcuting, isCheckState);
}

ComPVPSkills::Skill ComPVPSkills::AddSkill(eSkillTriggerType type, Skill skill) {
    // Makes the next walk rebuild its list. A walk already under way keeps the old one and does
    // not visit the new skill.
    mOrder = nullptr;
    ComSkills::AddSkill(type, skill);
    // AddSkillByID and AddRoundSkill have set the source by now; only a skill added directly falls
    // back to the owner.
    if (!skill->SourceEntity) skill->SourceEntity = Owner;
    // Without an owner the skill is stored but neither initialised nor given its passive group.
    if (Owner && skill->Init(*skill->SourceEntity)) AddPassiveGroup(*skill);
    return skill;
}

void ComPVPSkills::AddPassiveGroup(const PVPSkillBase& skill) {
    // Ends the record of ids when the outermost call ends. That call is the one that finds the
    // list empty, so this object must exist before the first push_back; calls nested through
    // AddSkillByID find entries and leave them alone.
    struct Adding {
        explicit Adding(std::vector<int>& ids) : ids(ids), isFirst(ids.empty()) {}
        ~Adding() {
            if (isFirst) ids.clear();
        }
        std::vector<int>& ids;
        const bool isFirst;
    } adding(mAdding);

    mAdding.push_back(skill.SkillConfigId);
    for (const int id : skill.Config().passiveSkillGroup) {
        // The record covers everything added in this chain, not just the parents, which stops both
        // cycles and doubles. If 1 brings {2, 3} and 2 brings {3, 1}, then 2 adds 3 and is refused
        // 1, and back in 1 the second 3 is refused.
        if (std::ranges::find(mAdding, id) == mAdding.end()) {
            AddSkillByID(id, *skill.SourceEntity);
        } else {
            Logger::LogErrorOnce("passiveSkillGroup of skill " + ToText(skill.SkillConfigId) +
                                 " names a skill that is there already: " + ToText(id));
        }
    }
}

ComPVPSkills::Skill ComPVPSkills::AddSkillByID(int id, PVPEntity& en) {
    Skill skill = PVPSkillMgr::GetSkill(id);
    // Must precede AddSkill, which initialises the skill with this entity and would otherwise take
    // the owner.
    skill->SourceEntity = &en;
    AddSkill(static_cast<eSkillTriggerType>(skill->Config().skillTriggerType), skill);
    // Null for an entity that is not a role; its HP skills are still added, but no HP trigger is
    // registered.
    auto* role = AsKind<PVPEntityRole>(&en);
    switch (skill->SkillTriggerType) {
    case eSkillTriggerType::NormalSkill:
        skill->RefreshAttackSpeed();
        break;
    case eSkillTriggerType::ProbabilitySkill:
        AddProbalilityItem(skill);
        break;
    case eSkillTriggerType::BuffHpTrigger:
        if (role) AddHpTriggers(*skill, *role, eHpSkillTrigger::Buff);
        break;
    case eSkillTriggerType::CastTrigger:
        if (role) AddHpTriggers(*skill, *role, eHpSkillTrigger::CastSkill);
        break;
    case eSkillTriggerType::Passive:
        if (As<PassiveSkill>(skill.get()))
            InitPassiveSkill(std::static_pointer_cast<PassiveSkill>(skill), en);
        break;
    default:
        break;
    }
    return skill;
}

void ComPVPSkills::AddRoundSkill(int skillID, int index, PVPEntity& entity) {
    Skill skill = PVPSkillMgr::GetSkill(skillID);
    skill->RoundIndex = index;
    skill->SourceEntity = &entity;
    // Filed under Round whatever trigger type its row names, and without the extra setup that
    // AddSkillByID does for some types.
    AddSkill(eSkillTriggerType::Round, skill);
}

ComPVPSkills::Skill ComPVPSkills::CreateSkillById(int configId, float) {
    return PVPSkillMgr::GetSkill(configId);
}

void ComPVPSkills::InitPassiveSkill(const std::shared_ptr<PassiveSkill>& skill, PVPEntity& entity) {
    skill->InitPassiveSkill(entity);
    // One entry for each trigger, so a skill that waits for two is listed twice.
    for (const IBattleTrigger* trigger : skill->GetTriggerTypeList())
        _dicPassiveSkill.emplace_back(trigger, skill);
}

void ComPVPSkills::RunPassiveSkills(const IBattleTrigger& trigger, PVPEntity& en, PVPDatas& datas) {
    // A cast may add passive skills or clear them all, so the walk goes by index and reads the
    // size anew each time. Triggers are matched by address, not by content.
    for (std::size_t i = 0; i < _dicPassiveSkill.size(); ++i) {
        if (_dicPassiveSkill[i].first != &trigger) continue;
        const std::shared_ptr<PassiveSkill> skill = _dicPassiveSkill[i].second; // it may drop all skills
        skill->Cast(en, datas);
    }
}

bool ComPVPSkills::TryCastRoundSkill(PVPEntity& en, PVPDatas& datas) {
    const Skills* skills = RoundCount == -1 ? nullptr : GetSkills(eSkillTriggerType::Round);
    if (!skills) return false;
    // RoundCastCount is the turn, and the first skill with that RoundIndex has it. Unlike the two
    // methods below, this one casts without asking IsCanCast.
    const auto found = std::ranges::find(*skills, RoundCastCount, &PVPSkillBase::RoundIndex);
    if (found == skills->end()) return false;
    PVPSkillMgr::CastSkill(en, found->get(), datas, true);
    return true;
}

bool ComPVPSkills::TryCastProbabilitySkill(PVPEntity& en, PVPDatas& datas) {
    const Skills* skills = ProbabilitySkillList();
    for (std::size_t i = 0; skills && i < skills->size(); ++i) {
        const Skill& skill = (*skills)[i];
        LogTry(*skill, en, datas);
        // Copied because skill refers into the list, which the cast may change; after it only the
        // id is used.
        const int id = skill->SkillConfigId;
        // A skill that fails its chance or cannot be cast hands the turn to the next in the list.
        if (!IsVaildProbalility(id) || !skill->IsCanCast(en, true)) continue;
        PVPSkillMgr::CastSkill(en, skill.get(), datas, true);
        SetCasted(id);
        en.QueueTrigger<PassiveCastProbabilitySkillTrigger>();
        return true;
    }
    return false;
}

bool ComPVPSkills::TryCastCDSkill(PVPEntity& en, PVPDatas& datas) {
    const Skills* skills = GetSkills(eSkillTriggerType::CDSkills);
    for (std::size_t i = 0; skills && i < skills->size(); ++i) {
        const Skill& skill = (*skills)[i];
        LogTry(*skill, en, datas);
        // The order of the list is the priority: the first skill that is ready wins.
        if (!skill->IsCanCast(en, true)) continue;
        PVPSkillMgr::CastSkill(en, skill.get(), datas, true);
        return true;
    }
    return false;
}

void ComPVPSkills::DoForRound() {
    // With a RoundCount of 3 the turn goes 0, 1, 2, 0. The wrap tests for equality, so
    // RoundCastCount has to stay below RoundCount.
    if (RoundCount != -1) RoundCastCount = RoundCastCount + 1 == RoundCount ? 0 : RoundCastCount + 1;
}

void ComPVPSkills::CheckCastAnotherSkillWhenFinish(PVPSkillBase& curSkill, int probability,
                                                   int targetSkillType) {
    UtilBattle::LogDebug("[DoDamage] CheckCastAnotherSkillWhenFinish ", curSkill.SkillConfigId);
    if (probability < PVPRndUtil::GetNumber()) return;
    const Skills* skills = ProbabilitySkillList();
    if (!skills) return;
    const auto next = std::ranges::find(*skills, targetSkillType, &PVPSkillBase::SkillType);
    // Only notes the successor, the first of that SkillType in list order, and casts nothing;
    // without a match NextSkill stays as it was.
    if (next != skills->end()) curSkill.NextSkill = *next;
}

void ComPVPSkills::AddSkillListCastFrame(const PVPEntity& en, float ExecuteFrame) {
    for (const auto type : {eSkillTriggerType::ProbabilitySkill, eSkillTriggerType::NormalSkill}) {
        const Skills* skills = GetSkills(type);
        if (!skills) continue;
        for (const Skill& skill : *skills)
            skill->AddCastFrame(en, ExecuteFrame);
    }
}

void ComPVPSkills::ResetActiveSkillCD(const PVPEntity& en) {
    if (PVPSkillBase* skill = ActiveSkill()) skill->ResetCD(en);
}

bool ComPVPSkills::SetAllSkillEnd(PVPDatas&) {
    // The lambda returns nothing, so ForEachSkill cannot stop early and its result is false.
    return ForEachSkill([](PVPSkillBase& skill) { skill.ForceEnd(); });
}

void ComPVPSkills::EndTimeChange(const PVPSkillBase* except) {
    const auto end = [except](PVPSkillBase& skill) {
        if (&skill != except) skill.EndTimeChange();
    };
    ForEachSkill(end);
    // If the last cast skill is also a held one, it is called twice, so EndTimeChange has to bear
    // repetition.
    if (LastCastSkill) end(*LastCastSkill);
}

void ComPVPSkills::OnEntityDead(const PVPEntity& en, PVPDatas& datas) {
    ForEachSkill([&](PVPSkillBase& skill) { skill.OnEntityDead(en, datas); });
}

void ComPVPSkills::RefreshAttackSpeed() {
    ForEachSkill([](PVPSkillBase& skill) { skill.RefreshAttackSpeed(); });
}

void ComPVPSkills::Frame(PVPEntity& en, int now, PVPDatas& datas) {
    ForEachSkill([&](PVPSkillBase& skill) { skill.Frame(en, now, datas); });
    // The local copy keeps the skill alive if its own frame replaces or clears LastCastSkill.
    if (const Skill last = LastCastSkill) last->Frame(en, now, datas);
}

void ComPVPSkills::Update(AttributeBase& data, int now, IBattleData& datas) {
    Frame(static_cast<PVPEntity&>(data), now, static_cast<PVPDatas&>(datas));
}

std::shared_ptr<const ComPVPSkills::Skills> ComPVPSkills::GetOrder() {
    if (!mOrder) {
        // Builds a new list and never alters one already handed out, since a running walk may
        // still hold it.
        auto order = std::make_shared<PooledVector<Skill>>();
        for (const auto& [type, skills] : AllSkills)
            order->insert(order->end(), skills.begin(), skills.end());
        mOrder = std::move(order);
    }
    return mOrder;
}

void ComPVPSkills::Clear() {
    // Called by its qualified name, because this class's own OnDispose calls Clear and would
    // recurse without end. Owner is kept, so skills added afterwards are still initialised.
    ComSkills::OnDispose();
    _dicPassiveSkill.clear();
    mOrder = nullptr;
    IsAddBulletWithBuff = false;
    AddBulletCollections.clear();
    LastHitEntity = nullptr;
    LastHitTargetSkill = LastCastSkill = nullptr;
    RoundCastCount = LastSkillId = 0;
    RoundCount = -1;
    ResetHideWeapon();
    SkillName.clear();
    SkillAnimTime = 0;
    AnimationRenderFactor = 1;
}

} // namespace Orvan
