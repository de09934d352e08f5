/*
 * Presents the battle to scripts as one object, although the work is spread over several native
 * classes. `GetPVP` in `Orvan.UtilLua` hands out the `PVPController` instance, and several
 * `Binding` objects add methods to its class: its own through `members`, those of the roster,
 * hero, skill and effect classes through `aside` or small lambdas. Scripts so need no knowledge of
 * which native class does a job. Damage sums travel the other way, copied into tables that the
 * script passes in.
 */
#include "battle/hud/cast/PVPEditTouchMgr.h"
#include "battle/pve/Bubbles.h"
#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPHeroSetup.h"
#include "battle/pvp/PVPHeroStatus.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/PVPSkillSetup.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "script/runtime/Binder.h"

// The PVP battle for the scripts, which set it up, start it and read its outcome.
namespace Orvan::Script {
namespace {

using P = PVPController;
using Edit = PVPEditTouchMgr;

// The controller's own functions come first. The four for the line-up take the controller only
// because scripts call them as its methods; they leave it unused and go on to `PVPEditTouchMgr`.
const Binding kHeroController("Orvan", [](const Module& orvan) {
    orvan.BaseOf<P>("QSingleton");
    orvan.Class<P>()
        .members<&P::IsRender, &P::ENERGY_RECOVER_FRAMES, &P::NoTargetEndHalfPauseDelay, &P::EntranceFrame>()
        .getters<&P::Now>()
        .members<&P::GetNow, &P::GetCurBattleTime, &P::IsWin, &P::IsAnyHalfPausing,
                 &P::GetStartSkillEffectCount>()
        .members<&P::Start, &P::Clear, &P::Pause, &P::Resume, &P::Skip, &P::QuitHalfway, &P::AddSpeed,
                 &P::DelSpeed, &P::GetBattleSpeed, &P::SetJumpFrame, &P::RestartEntryCamera,
                 &P::SkipEntryCamera, &P::PauseAllRender>()
        .members<&P::SetRndSeed, &P::SetMaxTime, &P::SetAutoFight, &P::SetEntryShowFrames,
                 &P::AddEscapeHeroIndex, &P::AddBattleEvent, &P::SetNeedCheckGamePauseToCastActiveSkill>()

        // The line-up before a battle
        .bind<[](P&) { Edit::Instance().Init(); }>("InitTeamEdit")
        .bind<[](P&) { Edit::Instance().Clear(); }>("ClearTeamEdit")
        .bind<[](P&, bool doDrag) { Edit::Instance().SetDrag(doDrag); }>("SetEditDragMode")
        .bind<[](P&, const Vec2& screenPos) { return Edit::GetPos(screenPos); }>("GetEditDragPos");
});

const Binding kHeroes("Orvan", [](const Module& orvan) {
    using R = PVPRoster;
    using H = PVPHeroSetup;
    using S = PVPHeroStatus;
    // Names the class again to add methods to it, with each group of functions in its own
    // `Binding`. All of them share one set of script names, so a new function must not reuse a
    // name from another group.
    orvan.Class<P>()
        .aside<&R::AddGenerals, &R::AddReserveRole, &R::IsReserveHeroInBattle>()
        .aside<&H::AddWeapon, &H::AddDecoration, &H::AddAnimEffect, &H::ShowReserveModel, &H::SetRoleName,
               &H::SetRoleIcon, &H::SetRoleQuality, &H::SetRoleQualityIcon, &H::SetRoleResPath,
               &H::SetRoleConfigId, &H::SetRoleDamageType, &H::SetRoleScaleAndBoss, &H::SetRolePos,
               &H::SetRoleSearchRange, &H::SetRoleUnHurt, &H::SetRolePenetration, &H::SetRoleAtkSpeed,
               &H::SetRolePhyDef, &H::SetRoleMagDef, &H::SetRoleCritFactor, &H::SetTalentSkillProbability,
               &H::SetDataByID>()
        .bind<[](P&, int id, const std::shared_ptr<BubbleUnit>& bubble) {
            // The wrapper drops the controller and passes on the rest, so the script calls this
            // like the methods around it. The same holds for `SetRoleRandomBubble` below.
            H::SetRoleEscapeBubble(id, bubble);
        }>("SetRoleEscapeBubble")
        .bind<[](P&, int id, const std::shared_ptr<BubbleData>& bubbles, float interval) {
            H::SetRoleRandomBubble(id, bubbles, interval);
        }>("SetRoleRandomBubble")
        .aside<&S::GetDataByID, &S::GetHpPercent, &S::GetCurHp, &S::GetMaxHp, &S::GetRoleId,
               &S::IsEntityBeKnocking, &S::IsEntityTurnSheep, &S::GetExecutingBuffCount,
               &S::GetExecutingBuffLeftTime, &S::GetExecutingBuffId>();
});

const Binding kHeroSkills("Orvan", [](const Module& orvan) {
    using S = PVPSkillSetup;
    using C = PVPCasting;
    using E = PVPEffects;
    // Setting up skills, casting them and showing effects come from three native classes but end
    // up side by side on the controller. `IsCanCastActiveSkill` goes by an index, while
    // `IsCanCastActiveSkillByRoleId` is a separate function. The wrapper of `CastArtifactSkill`
    // returns nothing to the script.
    orvan.Class<P>()
        .aside<&S::AddSkill, &S::AddRoundSkill, &S::SetSkillRound, &S::AddArtifactSkill, &S::AddGodSkill,
               &S::AddElfSkill>()
        .aside<&C::GetActiveSkill, &C::GetElfCD, &C::GetArtifactSkillCDFrame, &C::GetArtifactSkillMaxCD,
               &C::GetArtifactSkillId, &C::IsCasted, &C::GetEnergyBySide, &C::GetEnergyForAtkSide,
               &C::GetEnergyRatio, &C::GetActiveSkillEnergyFrameRate, &C::CastHeroActiveSkill,
               &C::IsCanCastActiveSkillByRoleId>()
        .bind<[](P&, int index) { return C::IsCanCastActiveSkill(index); }>("IsCanCastActiveSkill")
        .bind<[](P&) { C::CastArtifactSkill(); }>("CastArtifactSkill")
        .aside<&E::CreateAppearEffect, &E::CreateEffectAtPos, &E::AddRoleHangingFx>();
});

const Binding kHeroRecords("Orvan", [](const Module& orvan) {
    using S = PVPSkillBase;
    // The cooldown can be read as a percentage or in seconds, but the one cooldown value that
    // scripts can write is `ReduceCDFrames`. It is a property, so the write goes through
    // `SetReduceCDFrames`.
    orvan.Class<S>()
        .members<&S::CastEnergyCost>()
        .getters<&S::CurCDPercent, &S::CurCDSeconds>()
        .property<&S::ReduceCDFrames, &S::SetReduceCDFrames>("ReduceCDFrames")
        .members<&S::IsOwnerCanCastSkill>();

    using E = BattleEventUnit;
    orvan.Class<E>().members<&E::Type, &E::Argument>();
});

// Copies the sums into the script's table, one entry for each hero: sums of 120 for hero 7 and 40
// for hero 9 give `table[7] = 120` and `table[9] = 40`. The table is not emptied first, so entries
// for heroes without a sum stay; a script that reuses a table has to clear it.
void Fill(const ScriptTable& table, const PVPDamageUtil::Sums& sums) {
    // Checked before the loop, so a missing table is reported even when there are no sums to copy.
    if (!table) throw NullReference("no table for the damage");
    for (const auto& [hero, amount] : sums)
        table.Set(hero, amount);
}

const Binding kHeroUtil("Orvan.UtilLua", [](const Module& util) {
    using D = PVPDamageUtil;
    using Table = ScriptTable;
    // These are library functions and take no controller. The damage functions return nothing;
    // their results are in the tables afterwards.
    util.bind<&P::Instance>("GetPVP")
        .bind<[](const Table& damage) { Fill(damage, D::Instance().GetDamageList()); }>("GetPVPDamage")
        .bind<[](const Table& att, const Table& def, const Table& attHeal, const Table& defHeal,
                 const Table& attGotDam, const Table& defGotDam) {
            // The six tables go by position, in pairs of attackers and defenders: damage dealt,
            // healing, damage taken. A swapped pair would go unnoticed, as all have the same type.
            // They are filled in turn and each is required: if the fourth is missing, `Fill`
            // throws after the first three have been filled.
            const D& damage = D::Instance();
            Fill(att, damage.mAttacksDamageDic);
            Fill(def, damage.mDefensesDamageDic);
            Fill(attHeal, damage._healAttackDic);
            Fill(defHeal, damage._healDefensesDic);
            Fill(attGotDam, damage.mAttacksSumGotDamageDic);
            Fill(defGotDam, damage.mDefensesSumGotDamageDic);
        }>("GetPVPDamageByCamp")
        .bind<[] { return D::Instance().GetAttackerTotalDamage(); }>("GetAttackerTotalDamage");
});

} // namespace
} // namespace Orvan::Script
