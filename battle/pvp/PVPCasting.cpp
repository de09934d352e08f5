// Casts that no hero decides by itself: active, artifact and elf skills.

#include "battle/pvp/PVPController.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/events/PVPNotices.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"

namespace Orvan {

namespace {

PVPSkillBase* ActiveSkillOf(const PVPEntity& hero) {
    return hero.SkillData() ? hero.SkillData()->ActiveSkill() : nullptr;
}

} // namespace

void PVPController::CastHeroActiveSkill(int roleId) {
    PVPEntity* hero = DatasInstance.GetRole(roleId);
    if (IsActiveSkilling || !hero || DatasInstance.Status != BattleStatus::BattleRunning) return;
    if (!hero->SkillData()) return;
    if (IsRender) PVPRenderCtrl::Instance().ShowFloatEffect(roleId);
    const std::string id = ToText(roleId);
    PVPSkillBase* skill = hero->SkillData()->ActiveSkill();
    const bool isFree = hero->Is(EntityKind::PVPReserve);
    if (skill && (isFree || GetEnergyBySide(static_cast<int>(hero->Side())) >= skill->CastEnergyCost)) {
        IsActiveSkilling = true;
        if (!isFree && hero->Side() == eBattleSide::Attack) {
            DatasInstance.UseEnergyForAtkSide(skill->CastEnergyCost);
        } else if (!isFree) {
            DatasInstance.UseEnergyForDefSide(skill->CastEnergyCost);
        }
        CastEvent(ePVPBattleEvent::CastAtkActiveSkill, id);
        skill->SetNow(*hero);
    }
    CastEvent(ePVPBattleEvent::ShowAtkSkillInfo, id);
}

bool PVPController::IsCanCastActiveSkill(int index) const {
    return IsCanCastActiveSkill(DatasInstance.GetRoleIncludeDelay(eBattleSide::Attack, index));
}

bool PVPController::IsCanCastActiveSkillByRoleId(int roleId) const {
    return IsCanCastActiveSkill(DatasInstance.Get(roleId));
}

bool PVPController::IsCanCastActiveSkill(PVPEntity* role) const {
    if (!role || IsAnyHalfPausing() || role->IsMoving()) return false;
    if (DatasInstance.IsNobodyAlive(DatasInstance.Opponents(*role)) ||
        (IsNeedCheckGamePause && DatasInstance.IsPauseNow()))
        return false;
    const PVPSkillBase* skill = ActiveSkillOf(*role);
    if (!skill || skill->CurCDSeconds() > 0 || role->Hp() <= 0 || !skill->IsCanCastByCheckState(*role)) {
        return false;
    }
    return role->Is(EntityKind::PVPReserve) ||
           GetEnergyBySide(static_cast<int>(role->Side())) >= skill->CastEnergyCost;
}

PVPEntity* PVPController::GetCanCastActiveSkill(const PVPHeroes& heroList, int curEnengy,
                                                bool isCanCast) const {
    for (const auto& [id, hero] : heroList) {
        const bool isReserve = hero->Is(EntityKind::PVPReserve);
        if ((!isCanCast && !isReserve) || hero->IsDead()) continue;
        const PVPSkillBase* skill = ActiveSkillOf(*hero);
        if (!skill || !skill->IsOwnerCanCastSkill()) continue;
        if (!isReserve && curEnengy < skill->CastEnergyCost) continue;
        if (skill->GetRemainCDFrame(*hero) <= 0) return hero;
    }
    return nullptr;
}

void PVPController::CheckAutoCastSkill() {
    if (IsEnd() || DatasInstance.IsWatchMode) return;
    const bool isCheckSelf = DatasInstance.AutoFight;
    if (CheckActiveSkillAutoCast(isCheckSelf)) return;
    if (!CheckAutoCastArtifactSkill(isCheckSelf)) CheckAutoCastElfSkill(isCheckSelf);
}

bool PVPController::CheckActiveSkillAutoCast(bool isCheckSelf) {
    if (IsActiveSkilling) return false;
    const PVPEntity* attacker =
        GetCanCastActiveSkill(DatasInstance.AttackGenerals, DatasInstance.EnergyForAtkSide, isCheckSelf);
    if (attacker) {
        if (!IsCanCastActiveSkillByRoleId(attacker->ID())) return false;
        CastHeroActiveSkill(attacker->ID());
        return true; // the other side's turn comes when this cast is over
    }
    if (IsAnyHalfPausing()) return false;
    const PVPEntity* defender =
        GetCanCastActiveSkill(DatasInstance.DefenseGenerals, DatasInstance.EnergyForDefSide, true);
    if (!defender || !IsCanCastActiveSkillByRoleId(defender->ID())) return false;
    CastHeroActiveSkill(defender->ID());
    return true;
}

bool PVPController::CheckAutoCastArtifactSkill(bool isCheckSelf) {
    if (IsAnyHalfPausing()) return false;
    for (const eBattleSide side : {eBattleSide::Attack, eBattleSide::Defense}) {
        if (side == eBattleSide::Attack && !isCheckSelf) continue;
        const PVPArtifactSkill* caster = DatasInstance.GetArtifactSkill(side);
        if (!caster || !caster->IsCanCast(DatasInstance)) continue;
        _castArtifactSkill(static_cast<int>(side));
        return true;
    }
    return false;
}

bool PVPController::CheckAutoCastElfSkill(bool isCheckSelf) {
    if (IsAnyHalfPausing()) return false;
    for (const eBattleSide side : {eBattleSide::Attack, eBattleSide::Defense}) {
        if (side == eBattleSide::Attack && !isCheckSelf) continue;
        PVPElf* elf = DatasInstance.GetElf(side);
        if (elf && elf->IsCanCastAnySkill()) return elf->CastSkillAuto(DatasInstance);
    }
    return false;
}

void PVPController::CastArtifactSkill() {
    if (!IsEnd() && !IsAnyHalfPausing()) _castArtifactSkill(static_cast<int>(eBattleSide::Attack));
}

void PVPController::_castArtifactSkill(int side) {
    if (IsRender) PVPNotices::ToView(ConstView::OnPVPCastArtifactSkill, side);
    CastEvent(ePVPBattleEvent::CastArtifactSkill, ToText(side));
}

void PVPController::CastArtifactSkill(int side) {
    PVPArtifactSkill* caster = DatasInstance.GetArtifactSkill(static_cast<eBattleSide>(side));
    if (!caster) return;
    if (ConstPVP::LOGBattle) {
        UtilBattle::Log("【Artifact】 frame " + ToText(Now()) + " side " + ToText(side) +
                            " GetArtifactSkill " + ToText(caster->GetSkillId()),
                        eLogType::PVP);
    }
    caster->Cast(DatasInstance);
}

void PVPController::CastElfSkill(int side, int skillID, const Vec3& pos) {
    if (IsEnd()) return;
    PVPElf* elf = DatasInstance.GetElf(static_cast<eBattleSide>(side));
    if (elf && elf->HasTargetAtPos(skillID, pos, DatasInstance)) {
        elf->CastSkill(skillID, pos);
    } else {
        Logger::Log("no target");
    }
}

Vec3 PVPController::GetRandomPosBySide(int intSide) const {
    const PVPHeroes& heroes = DatasInstance.Heroes(static_cast<eBattleSide>(intSide));
    int left = PVPRndUtil::Range(static_cast<int>(heroes.size()) - 1);
    for (const auto& [id, hero] : heroes) {
        if (left-- == 0) return hero->Position();
    }
    return {};
}

void PVPController::CastSkillByCfgID(int roleID, int skillID) {
    PVPEntity* entity = GetAttrByID(roleID);
    if (!entity || !entity->SkillData()) return;
    const PVPSkillRef skill = PVPSkillMgr::GetSkill(skillID);
    skill->SourceEntity = entity;
    skill->Init(*entity);
    PVPSkillMgr::CastSkill(*entity, skill.get(), DatasInstance, true);
    skill->ForceSetState(PVPSkillBase::SkillState::Enter);
}

} // namespace Orvan
