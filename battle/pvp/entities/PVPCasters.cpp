/*
 * Lets gods, elves and artifacts cast skills in a PVP battle. A god casts whatever is ready at
 * each update, while an artifact casts once, after its waiting time. An elf first looks for
 * targets from a trial position; CastSkill then only sends an event, and the cast itself is done
 * by TryCastSkill. Trial puts the elf and the random index back after such a search, so it must be
 * gone before anything is meant to last.
 */
#include "battle/pvp/entities/PVPCasters.h"

#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPController.h"
#include "battle/pvp/events/PVPNotices.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

ORVAN_DEFINE(PVPVirtualEntity)
ORVAN_DEFINE(PVPGod)
ORVAN_DEFINE(PVPElf)
ORVAN_DEFINE(PVPArtifactSkill)

namespace {

// Casts and lets only the caster and its targets be seen for a while.
void CastWithFocus(PVPEntity& caster, PVPSkillBase& skill, PVPDatas& datas) {
    PVPSkillMgr::CastSkill(caster, &skill, datas, true);
    // Read after the cast, so that the masks go to the targets this cast has left in the list.
    for (const int id : skill.TargetList)
        PVPHalfPauseMgr::AddMask(id);
    FocusMgr::SetFocus(caster.ID(), GetFrameByTime(skill.PauseTime));
}

// For choices that only ask for a cast. A watched battle doesn't make them, so they must leave the elf and
// the random numbers as they were.
class Trial {
public:
    // Saves the state on entry and restores it when the scope ends, by an early return as well.
    // The skill's TargetList is not covered and keeps what the search has put there.
    explicit Trial(PVPElf& elf)
        : mElf(elf),
          mPos(elf.Position()),
          mTargetPos(elf.BaseData().TargetPosition),
          mRange(elf.TargetData()),
          mIndex(PVPRndUtil::Index()) {}

    ~Trial() {
        mElf.InitPos(mPos);
        mElf.BaseData().TargetPosition = mTargetPos;
        ComTarget& range = mElf.TargetData();
        range.SetRange(mRange.RangeType, mRange.Width, mRange.Height);
        // SetRange doesn't take the number, so it is put back separately.
        range.number = mRange.number;
        PVPRndUtil::SetIndex(mIndex);
    }

    // A copy would restore the elf a second time, at a moment nobody expects.
    Trial(const Trial&) = delete;
    Trial& operator=(const Trial&) = delete;

private:
    struct Range {
        explicit Range(const ComTarget& target)
            : RangeType(target.RangeType),
              Width(target.Width),
              Height(target.Height),
              number(target.number) {}
        eRangeType RangeType;
        float Width, Height;
        int number;
    };

    PVPElf& mElf;
    Vec3 mPos, mTargetPos;
    Range mRange;
    int mIndex;
};

} // namespace

void PVPVirtualEntity::Init(PVPDatas&) {
    InitCaster();
}

void PVPVirtualEntity::Clear() {
    SkillData()->Clear();
}

void PVPGod::RealLogicUpdate(PVPDatas& datas) {
    // The clock moves first, so listeners and skills see the new frame.
    SetNow(Now() + 1);
    NotifyUpdate(*this, Now(), datas);
    SkillData()->ForEachSkill([&](PVPSkillBase& skill) {
        if (skill.IsCanCast(*this, true)) PVPSkillMgr::CastSkill(*this, &skill, datas, true);
    });
}

void PVPElf::SetPos(const Vec3& pos) {
    // Both are set, so the elf stands at the very point it aims at.
    BaseData().TargetPosition = pos;
    InitPos(pos);
}

PVPSkillBase* PVPElf::GetSkill(int skillID) const {
    return SkillData()->GetSkillById(skillID);
}

float PVPElf::GetCD(int skillID) const {
    const PVPSkillBase* skill = GetSkill(skillID);
    return skill ? skill->CurCDPercent() : 0;
}

bool PVPElf::IsCanCastAnySkill() {
    return SkillData()->ForEachSkill([this](PVPSkillBase& skill) { return skill.IsCanCast(*this, true); });
}

// Runs the real target selection from `pos` and tells whether it found anyone. A skill that is
// unknown or not ready counts as having no target.
bool PVPElf::HasTargetAtPos(int skillID, const Vec3& pos, PVPDatas& datas) {
    PVPSkillBase* skill = GetSkill(skillID);
    if (!skill || !skill->IsCanCast(*this, true)) return false;
    const Trial trial(*this);
    SetPos(pos);
    PVPSkillMgr::SetRange(*this, *skill);
    PVPSkillMgr::SelectTargets(*this, *skill, datas);
    return !skill->TargetList.empty();
}

// Works from the skill's config row alone, so the elf need not own the skill or have it ready. An
// unknown id gives an empty list.
std::vector<PVPEntity*> PVPElf::GetTargetsAtPos(int skillID, const Vec3& pos, PVPDatas& datas) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillID);
    if (!row) return {};
    const Trial trial(*this);
    SetPos(pos);
    TargetData().SetRange(eRangeType::Circle, row->attackRange, row->attackRange);
    const PVPTargets targets = PVPTargetMgr::Instance().GetTargets(*this, row->target, datas, false);
    return {targets.begin(), targets.end()};
}

void PVPElf::CastSkill(int skillID, const Vec3& pos) {
    std::string argument = Orvan::ToText(static_cast<int>(Side())) + "_" + Orvan::ToText(skillID);
    // Coordinates travel as whole ten-thousandths: 1.5 is sent as 15000, and the floor drops finer
    // digits. To get the position back, divide by 10000.
    for (const float value : {pos.x, pos.y, pos.z})
        argument += "_" + ToText7(std::floor(value * 10000));
    PVPController::Instance().CastEvent(ePVPBattleEvent::CastElfSkill, argument);
    if (PVPController::IsRender) {
        PVPNotices::ToView(ConstView::OnPVPCastElfSkill, ID(), skillID, argument);
    }
}

void PVPElf::TryCastSkill(int skillID, PVPDatas& datas) {
    PVPSkillBase* skill = GetSkill(skillID);
    // Asked anew, as the skill may have stopped being ready since the cast was requested.
    if (skill && skill->IsCanCast(*this, true)) CastWithFocus(*this, *skill, datas);
}

// Tries each ready skill at a random position and requests the first that finds a target. The
// braces end the trial before CastSkill, so that the search leaves no trace except mTries, which
// grows with each failed search and moves the next draw on.
bool PVPElf::CastSkillAuto(PVPDatas& datas) {
    int chosen = 0;
    Vec3 aim;
    {
        const Trial trial(*this);
        // Each try draws further on: the same draw would find nobody again and again.
        PVPRndUtil::SetIndex((PVPRndUtil::Index() + mTries++) % PVPRndUtil::TableSize);
        const bool isFound = SkillData()->ForEachSkill([&](PVPSkillBase& skill) {
            if (!skill.IsCanCast(*this, true)) return false;
            const int wanted = Side() == eBattleSide::Attack ? 0 : 1; // this one means the attack side
            // The row's side is relative to the elf: 0 leads to position side 0 for an attacking
            // elf and to side 1 for a defending one, and a 1 the other way round.
            const bool isAttack = skill.Config().ElfSkillTargetSide == wanted;
            SetPos(PVPCasting::GetRandomPosBySide(isAttack ? 0 : 1));
            PVPSkillMgr::SetRange(*this, skill);
            PVPSkillMgr::SelectTargets(*this, skill, datas);
            if (skill.TargetList.empty()) return false;
            const PVPEntity* target = datas.Get(skill.TargetList.front());
            // The cast goes to the first target found, not to the random point that found it.
            if (target) aim = target->Position();
            chosen = skill.SkillConfigId;
            return true;
        });
        if (!isFound) return false;
    }
    mTries = 0;
    CastSkill(chosen, aim);
    return true;
}

void PVPArtifactSkill::Init(PVPDatas&) {
    InitCaster();
}

void PVPArtifactSkill::UpdateLogic(PVPDatas& datas) {
    StepClock();
    SkillData()->Frame(*this, datas.Now(), datas); // no half pause stops it
}

PVPSkillBase* PVPArtifactSkill::GetArtifactSkill() const {
    return SkillData()->GetFirstSkill(eSkillTriggerType::ArtifactSkill);
}

int PVPArtifactSkill::GetSkillId() const {
    const PVPSkillBase* skill = GetArtifactSkill();
    return skill ? skill->SkillConfigId : 0;
}

int PVPArtifactSkill::GetCD() const {
    const PVPSkillBase* skill = GetArtifactSkill();
    // A missing skill gives 0, just as a finished cooldown would.
    return skill ? skill->GetRemainCDFrame(*this) : 0;
}

int PVPArtifactSkill::GetMaxCD() const {
    const PVPSkillBase* skill = GetArtifactSkill();
    return skill ? skill->ConfigWaitFrame : 0;
}

bool PVPArtifactSkill::IsCanCast(const PVPDatas& datas) const {
    const PVPSkillBase* skill = GetArtifactSkill();
    // The waiting time runs on the battle's clock, and after one cast the answer stays no.
    return !mIsCasted && skill && GetFrameByTime(skill->Config().waitTime) <= datas.Now();
}

void PVPArtifactSkill::Cast(PVPDatas& datas) {
    if (!IsCanCast(datas)) return;
    // Set before the cast, so that a call back into Cast during it can't start a second one.
    mIsCasted = true;
    CastWithFocus(*this, *GetArtifactSkill(), datas);
}

} // namespace Orvan
