/*
 * Decides who may cast in a hero fight and starts the casts of heroes, artifacts and elves.
 * `CheckAutoCastSkill` tries these three in that order and stops at the first that casts. Tests
 * and casts are apart: the automatic path asks the `IsCanCast` methods first, as the cast methods
 * repeat only some of the conditions. A hero's cast raises the controller's `IsActiveSkilling`,
 * which holds back further hero casts while it is set. An artifact's cast is first sent as an
 * event with the side as text.
 */
#include "battle/pvp/PVPCasting.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/events/PVPNotices.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"

namespace Orvan {

namespace {

// The artifact getters at the end of the file speak of the attack side alone. It may have no
// artifact; they then give 0 or false.
PVPArtifactSkill* OwnArtifact() {
    return HeroFight().GetArtifactSkill(eBattleSide::Attack);
}

} // namespace

void PVPCasting::CastHeroActiveSkill(int roleId) {
    PVPController& controller = PVPController::Instance();
    PVPDatas& datas = HeroFight();
    PVPEntity* hero = datas.GetRole(roleId);
    // One active skill at a time: the flag is raised further down and not lowered in this method,
    // so calls are dropped until it has been cleared.
    if (controller.IsActiveSkilling || !hero || datas.Status != BattleStatus::BattleRunning) return;
    if (!hero->SkillData()) return;
    if (PVPController::IsRender) PVPRenderCtrl::Instance().ShowFloatEffect(roleId);
    const std::string id = ToText(roleId);
    PVPSkillBase* skill = hero->ActiveSkill();
    const bool isFree = hero->Is(EntityKind::PVPReserve);
    // Only the energy is tested here. Cool-down, movement and half pauses belong to
    // `IsCanCastActiveSkill`, which should be asked before. A reserve casts for free.
    if (skill && (isFree || GetEnergyBySide(static_cast<int>(hero->Side())) >= skill->CastEnergyCost)) {
        // Raised before the energy is spent and the event goes out, so that a cast asked for from
        // within those calls is turned back at the top.
        controller.IsActiveSkilling = true;
        if (!isFree && hero->Side() == eBattleSide::Attack) {
            datas.UseEnergyForAtkSide(skill->CastEnergyCost);
        } else if (!isFree) {
            datas.UseEnergyForDefSide(skill->CastEnergyCost);
        }
        controller.CastEvent(ePVPBattleEvent::CastAtkActiveSkill, id);
        skill->SetNow(*hero);
    }
    // Sent without a cast too, when the hero has no active skill or too little energy, but not
    // after one of the early returns.
    controller.CastEvent(ePVPBattleEvent::ShowAtkSkillInfo, id);
}

bool PVPCasting::IsCanCastActiveSkill(int index) {
    return IsCanCastActiveSkill(HeroFight().GetRoleIncludeDelay(eBattleSide::Attack, index));
}

bool PVPCasting::IsCanCastActiveSkillByRoleId(int roleId) {
    return IsCanCastActiveSkill(HeroFight().Get(roleId));
}

bool PVPCasting::IsCanCastActiveSkill(PVPEntity* role) {
    if (!role || PVPHalfPauseMgr::IsAnyHalfPausingNow() || role->IsMoving()) return false;
    // With no opponent alive nobody casts. A paused game counts only while `IsNeedCheckGamePause`
    // is on.
    if (HeroFight().IsNobodyAlive(HeroFight().Opponents(*role)) ||
        (PVPController::Instance().IsNeedCheckGamePause && HeroFight().IsPauseNow()))
        return false;
    const PVPSkillBase* skill = role->ActiveSkill();
    if (!skill || skill->CurCDSeconds() > 0 || role->Hp() <= 0 || !skill->IsCanCastByCheckState(*role)) {
        return false;
    }
    // A reserve is exempt from the energy alone; all the tests above hold for it as well.
    return role->Is(EntityKind::PVPReserve) ||
           GetEnergyBySide(static_cast<int>(role->Side())) >= skill->CastEnergyCost;
}

// Gives the first hero that fits in the order of the map, not the best one. With energy 3 and
// costs of 4 and 3, the first is passed over and the second returned. When `isCanCast` is false,
// only reserves are looked at. Null means that nobody fits.
PVPEntity* PVPCasting::GetCanCastActiveSkill(const PVPHeroes& heroList, int curEnengy, bool isCanCast) {
    for (const auto& [id, hero] : heroList) {
        const bool isReserve = hero->Is(EntityKind::PVPReserve);
        if ((!isCanCast && !isReserve) || hero->IsDead()) continue;
        const PVPSkillBase* skill = hero->ActiveSkill();
        if (!skill || !skill->IsOwnerCanCastSkill()) continue;
        if (!isReserve && curEnengy < skill->CastEnergyCost) continue;
        if (skill->GetRemainCDFrame(*hero) <= 0) return hero;
    }
    return nullptr;
}

void PVPCasting::CheckAutoCastSkill() {
    PVPDatas& datas = HeroFight();
    if (PVPController::Instance().IsEnd() || datas.IsWatchMode) return;
    // `AutoFight` bears on the attack side only: the defence casts by itself either way. The
    // reserves of the attack side do so too, even when it is off.
    const bool isCheckSelf = datas.AutoFight;
    if (CheckActiveSkillAutoCast(isCheckSelf)) return;
    if (!CheckAutoCastArtifactSkill(isCheckSelf)) CheckAutoCastElfSkill(isCheckSelf);
}

bool PVPCasting::CheckActiveSkillAutoCast(bool isCheckSelf) {
    PVPDatas& datas = HeroFight();
    if (PVPController::Instance().IsActiveSkilling) return false;
    const PVPEntity* attacker =
        GetCanCastActiveSkill(datas.AttackGenerals, datas.EnergyForAtkSide, isCheckSelf);
    if (attacker) {
        // The search has tested only part of the conditions, so the full test follows. If it
        // fails, the check ends here: neither another attacker nor the defence gets a try in this
        // call.
        if (!IsCanCastActiveSkillByRoleId(attacker->ID())) return false;
        CastHeroActiveSkill(attacker->ID());
        return true; // the other side's turn comes when this cast is over
    }
    // Spares the search, since the full test would refuse a defender during a half pause anyway.
    if (PVPHalfPauseMgr::IsAnyHalfPausingNow()) return false;
    const PVPEntity* defender = GetCanCastActiveSkill(datas.DefenseGenerals, datas.EnergyForDefSide, true);
    if (!defender || !IsCanCastActiveSkillByRoleId(defender->ID())) return false;
    CastHeroActiveSkill(defender->ID());
    return true;
}

bool PVPCasting::CheckAutoCastArtifactSkill(bool isCheckSelf) {
    PVPDatas& datas = HeroFight();
    if (PVPHalfPauseMgr::IsAnyHalfPausingNow()) return false;
    // The attack side comes first. If both sides could cast, the defence has to wait for a later
    // call, because the first cast ends the loop.
    for (const eBattleSide side : {eBattleSide::Attack, eBattleSide::Defense}) {
        if (side == eBattleSide::Attack && !isCheckSelf) continue;
        const PVPArtifactSkill* caster = datas.GetArtifactSkill(side);
        if (!caster || !caster->IsCanCast(datas)) continue;
        _castArtifactSkill(static_cast<int>(side));
        return true;
    }
    return false;
}

bool PVPCasting::CheckAutoCastElfSkill(bool isCheckSelf) {
    PVPDatas& datas = HeroFight();
    if (PVPHalfPauseMgr::IsAnyHalfPausingNow()) return false;
    for (const eBattleSide side : {eBattleSide::Attack, eBattleSide::Defense}) {
        if (side == eBattleSide::Attack && !isCheckSelf) continue;
        PVPElf* elf = datas.GetElf(side);
        // The first elf that can cast settles the result: even if its cast gives false, the other
        // side is not tried.
        if (elf && elf->IsCanCastAnySkill()) return elf->CastSkillAuto(datas);
    }
    return false;
}

void PVPCasting::CastArtifactSkill() {
    // For the attack side alone, and through the same event as an automatic cast.
    if (!PVPController::Instance().IsEnd() && !PVPHalfPauseMgr::IsAnyHalfPausingNow())
        _castArtifactSkill(static_cast<int>(eBattleSide::Attack));
}

void PVPCasting::_castArtifactSkill(int side) {
    if (PVPController::IsRender) PVPNotices::ToView(ConstView::OnPVPCastArtifactSkill, side);
    // Sends the event and casts nothing itself; the cast is done by `CastArtifactSkill(int)`,
    // which takes the side as a number.
    PVPController::Instance().CastEvent(ePVPBattleEvent::CastArtifactSkill, ToText(side));
}

void PVPCasting::CastArtifactSkill(int side) {
    PVPArtifactSkill* caster = HeroFight().GetArtifactSkill(static_cast<eBattleSide>(side));
    if (!caster) return;
    if (ConstPVP::LOGBattle) {
        UtilBattle::Log("【Artifact】 frame " + ToText(HeroFight().Now()) + " side " + ToText(side) +
                            " GetArtifactSkill " + ToText(caster->GetSkillId()),
                        eLogType::PVP);
    }
    caster->Cast(HeroFight());
}

void PVPCasting::CastElfSkill(int side, int skillID, const Vec3& pos) {
    if (PVPController::Instance().IsEnd()) return;
    PVPElf* elf = HeroFight().GetElf(static_cast<eBattleSide>(side));
    // A missing elf and a place without a target end alike, with the log line and no cast.
    if (elf && elf->HasTargetAtPos(skillID, pos, HeroFight())) {
        elf->CastSkill(skillID, pos);
    } else {
        Logger::Log("no target");
    }
}

Vec3 PVPCasting::GetRandomPosBySide(int intSide) {
    const PVPHeroes& heroes = HeroFight().Heroes(static_cast<eBattleSide>(intSide));
    // The draw is counted down along the map: 2 gives the third hero. A side without heroes skips
    // the loop and gives a default `Vec3`.
    int left = PVPRndUtil::Range(static_cast<int>(heroes.size()) - 1);
    for (const auto& [id, hero] : heroes) {
        if (left-- == 0) return hero->Position();
    }
    return {};
}

void PVPCasting::CastSkillByCfgID(int roleID, int skillID) {
    PVPEntity* entity = HeroFight().Get(roleID);
    if (!entity || !entity->SkillData()) return;
    const PVPSkillRef skill = PVPSkillMgr::GetSkill(skillID);
    // The skill comes from `PVPSkillMgr` by its id, not from the entity's own skills, so it is
    // bound to the entity and initialised before it is cast.
    skill->SourceEntity = entity;
    skill->Init(*entity);
    PVPSkillMgr::CastSkill(*entity, skill.get(), HeroFight(), true);
    skill->ForceSetState(PVPSkillBase::SkillState::Enter);
}

std::shared_ptr<PVPSkillBase> PVPCasting::GetActiveSkill(int id) {
    const PVPEntity* entity = HeroFight().Get(id);
    return entity ? KeepSkill(entity->ActiveSkill()) : nullptr;
}

int PVPCasting::GetEnergyBySide(int side) {
    // 0 is the attack side and any other number the defence. Callers pass `eBattleSide` as a
    // number, so this relies on `Attack` being 0.
    return side == 0 ? HeroFight().EnergyForAtkSide : HeroFight().EnergyForDefSide;
}

float PVPCasting::GetEnergyRatio() {
    // Converted before dividing, as whole numbers would give 0 for every store that is not full.
    return static_cast<float>(HeroFight().EnergyForAtkSide) / static_cast<float>(ConstPVP::MaxEnergyCount);
}

float PVPCasting::GetActiveSkillEnergyFrameRate(int side) {
    // Stricter than `GetEnergyBySide`: a side other than 0 and 1 gets the neutral rate 1, not that
    // of the defence.
    if (side == 0) return HeroFight().AtkEnergyTotalFrameRate;
    return side == 1 ? HeroFight().DefEnergyTotalFrameRate : 1;
}

float PVPCasting::GetElfCD(int side, int skillID) {
    const PVPElf* elf = HeroFight().GetElf(static_cast<eBattleSide>(side));
    // 0 also when the side has no elf, so the result alone does not tell whether there is one.
    return elf ? elf->GetCD(skillID) : 0;
}

int PVPCasting::GetArtifactSkillCDFrame() {
    const PVPArtifactSkill* caster = OwnArtifact();
    return caster ? caster->GetCD() : 0;
}

int PVPCasting::GetArtifactSkillMaxCD() {
    const PVPArtifactSkill* caster = OwnArtifact();
    // 0 without an artifact: a caller that divides the cool-down by this must test it first.
    return caster ? caster->GetMaxCD() : 0;
}

int PVPCasting::GetArtifactSkillId() {
    const PVPArtifactSkill* caster = OwnArtifact();
    return caster ? caster->GetSkillId() : 0;
}

bool PVPCasting::IsCasted() {
    const PVPArtifactSkill* caster = OwnArtifact();
    return caster && caster->IsCasted();
}

} // namespace Orvan
