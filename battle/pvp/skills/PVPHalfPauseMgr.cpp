/*
 * Casts active skills under a half pause and tracks who holds one, which targets are masked and
 * when it all ends. A cast adds an entry to mPauses, and a frame callback removes it after the
 * skill's pause time. Casters without a body go through FocusMgr instead, which holds a single id.
 * All this state is static, so it is shared by everything in the process and has to be emptied
 * with Clear. IsActiveSkilling in PVPController is the lock that these paths release.
 */
#include "battle/pvp/skills/PVPHalfPauseMgr.h"

#include <algorithm>

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPRenderEvents.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/ComBuff.h"
#include "core/modules/ConstRenderEvent.h"

namespace Orvan {

namespace {

IPVPRenderBridging& Render() {
    return PVPRenderCtrl::Instance();
}

} // namespace

void PVPHalfPauseMgr::CastSkillWithHalfPauseCheck(PVPEntity& en, PVPSkillBase* skill, PVPDatas& datas) {
    const PVPSkillRef self = KeepSkill(skill); // the cast may take all skills from the hero
    if (ConstPVP::LOGBattle) {
        UtilBattle::Log("【active】 frame " + ToText(datas.Now()) + " id " + ToText(en.ID()) +
                            " cast active " + ToText(skill ? skill->SkillConfigId : 0),
                        eLogType::PVP);
    }
    const bool isPausing = skill && DoSkillHalfPauseFx(en, *skill, datas);
    // Without a pause no callback will come to release the lock, so it is released here.
    if (!isPausing) return ReleaseLock();
    BattleModel::Instance().RunFrame(
        UtilBattle::GetFrameByTime(skill->PauseTime),
        [entity = &en, self, &datas](const Value&) { FinishHalfPause(entity, *self, datas); });
}

// Another hero's pause keeps the lock; its own end will release it.
void PVPHalfPauseMgr::ReleaseLock() {
    if (mPauses.empty()) PVPController::Instance().IsActiveSkilling = false;
}

bool PVPHalfPauseMgr::DoSkillHalfPauseFx(PVPEntity& entity, PVPSkillBase& skill, PVPDatas& datas) {
    // Tested before the cast: with no living opponent the skill is not cast at all.
    if (datas.IsNobodyAlive(datas.Opponents(entity))) return false;
    PVPSkillMgr::CastSkill(entity, &skill, datas, true);
    const bool isHolding =
        std::ranges::any_of(mPauses, [&](const Pause& pause) { return pause.entity == &entity; });
    // One entry for each hero. If a hero casts a second skill while holding, the pause still
    // belongs to the first, and the second skill's callback finds no entry and does nothing.
    if (!isHolding) {
        mPauses.push_back({&entity, KeepSkill(&skill)});
        if (PVPController::IsRender) Render().ShowActiveSkillBg(skill.ActiveSkillBgIndex);
    }
    entity.MaskSkillId = skill.SkillConfigId;
    if (PVPController::IsRender) Render().DoSkillHalfPauseFx(entity, skill, datas);
    Render().ResetHalfPauseDamage();
    return true;
}

// Ends the pause that this skill opened. The callback's own reference keeps the skill alive while
// its entry is erased. Nothing called between the search and the erase may change mPauses, or the
// iterator would no longer be valid.
void PVPHalfPauseMgr::FinishHalfPause(PVPEntity* entity, PVPSkillBase& skill, PVPDatas& datas) {
    const auto pause = std::ranges::find(mPauses, &skill, [](const Pause& held) { return held.skill.get(); });
    // Clear may have dropped the entry before the callback came.
    if (pause == mPauses.end()) return;
    ClearPause();
    ClearActiveSkillTarget(datas);
    entity->MaskEndFrames = entity->MaskSkillId = 0;
    PVPController::Instance().IsActiveSkilling = false;
    mPauses.erase(pause);
    // Masks and lock go with each pause that ends, the background only with the last.
    if (mPauses.empty()) Render().HideActiveSkillBg();
    if (PVPController::IsRender) {
        Render().RefreshHeroPauseState(datas.AttackGenerals);
        Render().RefreshHeroPauseState(datas.DefenseGenerals);
        entity->HandleRenderEvent(ConstRenderEvent::ForceFace, Value::Box(FacingData()));
    }
    Render().CheckHalfPauseTotalDamage();
}

void PVPHalfPauseMgr::Clear() {
    // Must be empty before ReleaseLock, which does nothing while a pause is held. Callbacks still
    // under way then find no entry.
    mPauses.clear();
    _listMasked.clear();
    ReleaseLock(); // their ends would have done it
}

bool PVPHalfPauseMgr::IsAnyHalfPausingNow() {
    return !mPauses.empty() || FocusMgr::IsFocusing();
}

bool PVPHalfPauseMgr::IsEntityHalfPausing(const PVPEntity* entity) {
    if (!entity) return false;
    return IsCurrent(entity->ID()) ||
           std::ranges::any_of(mPauses, [=](const Pause& pause) { return pause.entity == entity; });
}

bool PVPHalfPauseMgr::IsSkillHalfPausing(const PVPSkillBase* skill) {
    return skill &&
           std::ranges::any_of(mPauses, [=](const Pause& held) { return held.skill.get() == skill; });
}

bool PVPHalfPauseMgr::IsCurrent(int id) {
    // While nobody has the focus, CurrentID is -1, so -1 must not be used as a real id.
    return id == FocusMgr::CurrentID;
}

bool PVPHalfPauseMgr::IsMasked(int id) {
    return std::ranges::find(_listMasked, id) != _listMasked.end();
}

void PVPHalfPauseMgr::AddMask(int targetID) {
    if (IsMasked(targetID)) return;
    _listMasked.push_back(targetID);
    if (PVPController::IsRender) Render().AddMaskAttributeFxLayer(targetID);
    const PVPEntity* hero = HeroFight().GetRole(targetID);
    if (!hero || !hero->GetBuff()) return;
    // Effects of the buffs that the hero has now share the list with hero ids, so IsMasked answers
    // for both. A later call for the same hero returns early and adds no newer buffs.
    for (const auto& buff : hero->GetBuff()->GetBuffLinkedList()) {
        Render().HandlerRenderEventSetLayerFxLayer(buff->EffectId);
        _listMasked.push_back(buff->EffectId);
    }
}

void PVPHalfPauseMgr::ClearActiveSkillTarget(PVPDatas& datas) {
    // The list is emptied first, so IsMasked is already false while the layers are restored, and
    // it is emptied without a picture too.
    const std::vector<int> masked = std::exchange(_listMasked, {});
    if (!PVPController::IsRender) return;
    for (const int id : masked) {
        if (PVPEntity* entity = datas.Get(id)) entity->HandleRenderEvent(ConstRenderEvent::RestoreLayer, {});
    }
}

void PVPHalfPauseMgr::ClearPause() {
    Render().ClearPause();
}

void FocusMgr::SetFocus(int id, int focusFrames) {
    CurrentID = id;
    BattleModel::Instance().RunFrame(focusFrames, [](const Value&) {
        PVPHalfPauseMgr::ClearPause();
        PVPHalfPauseMgr::ClearActiveSkillTarget(HeroFight());
        // This is FocusMgr's own Clear, which only resets CurrentID; the focus still counts during
        // the two calls before it.
        Clear();
    });
}

} // namespace Orvan
