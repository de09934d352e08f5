#include "battle/hud/cast/PVPEditTouchMgr.h"
#include "battle/pve/Bubbles.h"
#include "battle/pvp/PVPController.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "script/runtime/Binder.h"

// The PVP battle for the scripts, which set it up, start it and read its outcome.
namespace Orvan::Script {
namespace {

using P = PVPController;
using Edit = PVPEditTouchMgr;

const Binding kHeroController("Orvan", [](const Module& orvan) {
    orvan.BaseOf<P>("QSingleton");
    orvan.Class<P>()
        .members<&P::IsRender, &P::ENERGY_RECOVER_FRAMES, &P::NoTargetEndHalfPauseDelay, &P::EntranceFrame>()
        .getters<&P::Now>()
        .members<&P::GetNow, &P::GetCurBattleTime, &P::IsWin, &P::IsAnyHalfPausing>()

        // The course of a battle
        .members<&P::Start, &P::Clear, &P::Pause, &P::Resume, &P::Skip, &P::QuitHalfway, &P::AddSpeed,
                 &P::DelSpeed, &P::GetBattleSpeed, &P::SetJumpFrame, &P::RestartEntryCamera,
                 &P::SkipEntryCamera, &P::PauseAllRender>()
        .members<&P::SetRndSeed, &P::SetMaxTime, &P::SetAutoFight, &P::SetEntryShowFrames,
                 &P::AddEscapeHeroIndex, &P::AddBattleEvent>()

        // Its heroes
        .members<&P::AddGenerals, &P::AddReserveRole, &P::AddWeapon, &P::AddDecoration, &P::AddAnimEffect,
                 &P::ShowReserveModel>()
        .members<&P::SetRoleName, &P::SetRoleIcon, &P::SetRoleQuality, &P::SetRoleQualityIcon,
                 &P::SetRoleResPath, &P::SetRoleConfigId, &P::SetRoleDamageType, &P::SetRoleScaleAndBoss,
                 &P::SetRolePos, &P::SetRoleSearchRange, &P::SetRoleUnHurt, &P::SetRolePenetration,
                 &P::SetRoleAtkSpeed, &P::SetRolePhyDef, &P::SetRoleMagDef, &P::SetRoleCritFactor,
                 &P::SetTalentSkillProbability, &P::SetDataByID>()
        .bind<[](P& pvp, int id, const std::shared_ptr<BubbleUnit>& bubble) {
            pvp.SetRoleEscapeBubble(id, bubble);
        }>("SetRoleEscapeBubble")
        .bind<[](P& pvp, int id, const std::shared_ptr<BubbleData>& bubbles, float interval) {
            pvp.SetRoleRandomBubble(id, bubbles, interval);
        }>("SetRoleRandomBubble")
        .members<&P::GetDataByID, &P::GetHpPercent, &P::GetCurHp, &P::GetMaxHp, &P::GetRoleId,
                 &P::IsReserveHeroInBattle, &P::IsEntityBeKnocking, &P::IsEntityTurnSheep,
                 &P::GetExecutingBuffCount, &P::GetExecutingBuffLeftTime, &P::GetExecutingBuffId,
                 &P::GetStartSkillEffectCount>()

        // Skills
        .members<&P::AddSkill, &P::AddRoundSkill, &P::SetSkillRound, &P::AddArtifactSkill, &P::AddGodSkill,
                 &P::AddElfSkill, &P::GetActiveSkill, &P::GetElfCD, &P::GetArtifactSkillCDFrame,
                 &P::GetArtifactSkillMaxCD, &P::GetArtifactSkillId, &P::IsCasted>()
        .members<&P::GetEnergyBySide, &P::GetEnergyForAtkSide, &P::GetEnergyRatio,
                 &P::GetActiveSkillEnergyFrameRate, &P::CastHeroActiveSkill, &P::IsCanCastActiveSkillByRoleId,
                 &P::SetNeedCheckGamePauseToCastActiveSkill>()
        .bind<With<int>(&P::IsCanCastActiveSkill)>("IsCanCastActiveSkill")
        .bind<With<>(&P::CastArtifactSkill)>("CastArtifactSkill")

        // Effects, and the line-up before a battle
        .members<&P::CreateAppearEffect, &P::CreateEffectAtPos, &P::AddRoleHangingFx>()
        .bind<[](P&) { Edit::Instance().Init(); }>("InitTeamEdit")
        .bind<[](P&) { Edit::Instance().Clear(); }>("ClearTeamEdit")
        .bind<[](P&, bool doDrag) { Edit::Instance().SetDrag(doDrag); }>("SetEditDragMode")
        .bind<[](P&, const Vec2& screenPos) { return Edit::GetPos(screenPos); }>("GetEditDragPos");
});

const Binding kHeroRecords("Orvan", [](const Module& orvan) {
    using S = PVPSkillBase;
    orvan.Class<S>()
        .members<&S::CastEnergyCost>()
        .getters<&S::CurCDPercent, &S::CurCDSeconds>()
        .property<&S::ReduceCDFrames, &S::SetReduceCDFrames>("ReduceCDFrames")
        .members<&S::IsOwnerCanCastSkill>();

    using E = BattleEventUnit;
    orvan.Class<E>().members<&E::Type, &E::Argument>();
});

void Fill(const ScriptTable& table, const PVPDamageUtil::Sums& sums) {
    if (!table) throw NullReference("no table for the damage");
    for (const auto& [hero, amount] : sums)
        table.Set(hero, amount);
}

const Binding kHeroUtil("Orvan.UtilLua", [](const Module& util) {
    using D = PVPDamageUtil;
    using Table = ScriptTable;
    util.bind<&P::Instance>("GetPVP")
        .bind<[](const Table& damage) { Fill(damage, D::Instance().GetDamageList()); }>("GetPVPDamage")
        .bind<[](const Table& att, const Table& def, const Table& attHeal, const Table& defHeal,
                 const Table& attGotDam, const Table& defGotDam) {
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
