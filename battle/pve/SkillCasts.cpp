/*
 * Runs active skills in two ways. A cast by the player goes through OnCastActiveSkill, which may
 * freeze the battle for a number of rendered frames and leave an entry in sPauses;
 * CheckSkillPauses counts it down and lifts the freeze. Automatic casts start in
 * CheckAutoCastSkill, which walks the towers, picks an aim by cast type and casts facing that aim.
 * The two meet in SkillMgr::IsSkillPause: while it is set, CheckAutoCastSkill does nothing.
 */
#include "battle/pve/SkillCasts.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/behaviour/states/SkillStates.h"
#include "battle/pve/ArtifactSkills.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/TouchPicking.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/pve/views/IHeroSkillCast.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

int sLastAutoCast = 0; // the tick of the last try

// The battle stops while the player's skill shows itself.
struct SkillPause {
    int frames; // left, rendered ones
    Ref<AttributePlayer> caster;
};
// Filled by CheckSkillPauseFx and emptied by CheckSkillPauses.
std::vector<SkillPause> sPauses;

// What an automatic cast aims at, and where.
struct CastAim {
    AttributeEntity* target = nullptr; // null: it is not cast
    std::optional<Vec3> point;
};

// A search radius meant to leave nothing out, for cast types whose choice of target does not
// depend on the tower's range.
constexpr float kEverywhere = 999999;

// Chooses by the cast type, and tells the skill whom it attacks when it goes for somebody.
CastAim CastAimOf(const AttributeTower& tower, PVESkill& skill) {
    const Vec3 place = tower.PosCurrent();
    const float range = skill.AttackRange();
    const auto inReach = [&](const Vec3& point) { return UtilBattle::ClampOnGround(place, range, point); };
    const auto monster = [&](float radius, bool needSort) {
        return BattleProxy::Instance().GetUndeadMonsterInRange(place, radius, needSort);
    };
    const auto aimAt = [](AttributeEntity* target, const auto& pointOf) {
        return target ? CastAim{target, pointOf(target->PosCurrent())} : CastAim{};
    };
    const auto itself = [](const Vec3& point) { return point; };
    switch (skill.CastType) {
    case eCastType::CurSelectPos:
        // The search reaches past the range by the skill's area, and the point is then pulled back
        // into range. With range 10 and area 4, a monster 12 away is found because 12 lies within
        // 14, and the cast point lands 10 away in its direction.
        return aimAt(monster(UtilBattle::GetAOERange(skill) + range, true), inReach);
    case eCastType::EightDirByPoint:
        return aimAt(monster(kEverywhere, true), inReach);
    case eCastType::ScrapeByDirection:
    case eCastType::HorizontalScrape:
    case eCastType::FanSplit:
        // The monster's place is used unclamped, so the point may lie beyond the tower's range.
        return aimAt(monster(kEverywhere, true), itself);
    case eCastType::CurSelectedTarget: {
        const CastAim aim = aimAt(monster(range, true), itself);
        if (aim.target) skill.SetAttackTarget(*aim.target);
        return aim;
    }
    case eCastType::SelectTower: {
        const CastAim aim = aimAt(BattleProxy::Instance().GetTowerInRange(place, kEverywhere, true), inReach);
        if (aim.target) skill.SetAttackTarget(*aim.target);
        return aim;
    }
    case eCastType::OnlySelf:
    case eCastType::SelfAOE: {
        // A monster in range is just the trigger here; the skill's attack target is the tower
        // itself. Which monster it is makes no difference, so the search need not sort. OnlySelf
        // leaves the point empty, and AutoCast then keeps the skill's ActivePos as it was.
        CastAim aim{monster(range, false), {}};
        if (aim.target) skill.SetAttackTarget(tower);
        if (skill.CastType == eCastType::SelfAOE) aim.point = place;
        return aim;
    }
    default:
        // Other cast types yield no target, so they are not cast automatically.
        return {};
    }
}

void CastCore(AttributeEntity& attr, PVESkill& skill) {
    BattleDatas& datas = BattleProxy::Instance().Datas;
    // The state is reset before targets are chosen and the skill is executed, so that the cast
    // starts afresh even if an earlier one is still in progress. CastSkill skips this reset and
    // calls CastInTurn instead.
    skill.ForceResetState();
    skill.SelectTarget(attr, datas);
    skill.Execute(attr, datas);
}

// Another cast would begin its charge anew.
bool IsCharging(const AttributeTower& tower) {
    const auto current = tower.Skills ? tower.Skills->SkillCurrent : nullptr;
    return current && current->IsActive() && current->IsStoring();
}

bool AutoCast(AttributeTower& tower) {
    if (!tower.IsActiveSkillValidNow() || IsCharging(tower)) return false;
    const auto skill = tower.CurActiveSkill();
    const CastAim aim = CastAimOf(tower, *skill);
    if (!aim.target) return false;
    // Has to come before the cast: it writes ActivePos, which the next call reads as the place to
    // face.
    if (aim.point) UtilBattle::SetActiveSkillPoint(tower, *aim.point);
    SkillCasts::CastActiveSkillWithFacePos(tower, skill->ActivePos);
    return true;
}

void SetSkillPause(bool isPause) {
    UtilBattle::IsBattleNotChangeLayer = !isPause;
    SkillMgr::IsSkillPause = isPause;
}

void CheckSkillPauseFx(AttributePlayer& tower, PVESkill& skill, const Vec3& posScreen) {
    const float seconds = skill.Config().maskTime;
    // Skills without a mask time are cast with no pause at all.
    if (seconds <= 0) return;
    const int frames = UtilBattle::GetFrameByTime(seconds);
    SetSkillPause(true);
    tower.SetSkillAnimSpeedFactor(1);
    IBattleViews::Get().ShowBlackBlock(frames);
    // Timer serves to recognise the battle. RunLogic may let the scripts end it, and a different
    // value afterwards means that the mask and the pause must not be applied. The flag set above
    // is cleared on that way out, because no entry in sPauses would do it later.
    const int battle = BattleProxy::Instance().Timer;
    BattleController::Instance().RunLogic();
    if (BattleProxy::Instance().Timer != battle)
        return SetSkillPause(false); // the scripts have ended it: nothing to stop
    UtilBattle::AddMask(skill, posScreen, tower, nullptr);
    tower.SetMaskSkillId(skill.SkillConfigId); // after that: the skill's effects join the targets
    BattleController::Instance().LogicAddEntity();
    // The battle stops only after the logic step and the joining of new entities, so that what the
    // skill has just created is present during the pause. The animation is then forced, as the
    // views are to show it while the battle stands still.
    BattleController::Instance().PauseBattle();
    tower.SetAnimation(eAnimationState::ActiveSkill);
    IBattleViews::Get().ForceUpdateAnimation(tower);
    sPauses.push_back({frames, &tower});
}

} // namespace

void SkillCasts::OnCastActiveSkill(AttributeEntity& attr, const Vec3& posScreen) {
    const auto skill = attr.CurActiveSkill();
    if (!skill) return;
    StateActiveSkill::SetCurActiveSkill(attr, skill);
    CastCore(attr, *skill);
    if (auto* player = AsKind<AttributePlayer>(&attr)) CheckSkillPauseFx(*player, *skill, posScreen);
}

void SkillCasts::CastActiveSkillWithFacePos(AttributeEntity& attr, const Vec3& facePos) {
    const auto skill = attr.CurActiveSkill();
    if (!skill) return;
    StateActiveSkill::SetCurActiveSkill(attr, skill);
    CastCore(attr, *skill);
    if (auto* tower = AsKind<AttributeTower>(&attr)) tower->ForceFacePos(facePos.x, facePos.y, facePos.z);
}

void SkillCasts::CastSkill(AttributeEntity& attr, PVESkill& skill) {
    skill.SelectTarget(attr, BattleProxy::Instance().Datas);
    skill.CastInTurn(attr, BattleProxy::Instance().Datas);
}

// Automatic casts

void SkillCasts::Reset() {
    // A tick left over from an earlier battle could exceed the new clock, and the difference in
    // CheckAutoCastActiveSkill would then stay below its interval.
    sLastAutoCast = 0;
}

void SkillCasts::CheckAutoCastSkill() {
    if (!BattleProxy::Instance().IsAutoFight() || SkillMgr::IsSkillPause) return;
    const BattleModel& clock = BattleModel::Instance();
    const bool isIdle = BattleProxy::Instance().IsGuaji();
    const int nextIdleCast = clock.LastAutoCastTimeInGuaJiScene + Const::AUTO_CAST_IN_GUA_JI_SCENE_INTERVAL;
    // In idle mode the next cast needs strictly more ticks than the interval: with a last cast at
    // 100 and an interval of 60, tick 160 still returns and 161 goes on.
    if (isIdle && nextIdleCast >= clock.Now) return;
    CheckAutoCastActiveSkill();
    if (!isIdle) ArtifactSkills::CastArtifact();
}

void SkillCasts::CheckAutoCastActiveSkill() {
    BattleModel& clock = BattleModel::Instance();
    if (clock.Now - sLastAutoCast <= Const::CheckAutoSkillFrames) return;
    // Stored before the towers are asked, so a try in which nobody casts also starts the interval
    // again.
    sLastAutoCast = clock.Now;
    const bool onlyOne = BattleProxy::Instance().IsGuaji();
    bool isOver = false;
    const auto tryCast = [&](AttributeEntity& entity) {
        // ForEach offers no early exit here; once isOver is set, the remaining towers are passed
        // over. That happens in idle mode after the first successful cast. Otherwise `onlyOne` is
        // false and each ready tower may cast.
        auto* tower = isOver ? nullptr : AsKind<AttributeTower>(&entity);
        if (tower && tower->IsCheckAutoSkill && AutoCast(*tower)) isOver = onlyOne;
    };
    BattleProxy::Instance().Datas.Towers.ForEach(tryCast);
    BattleProxy::Instance().Datas.EmptyTowers.ForEach(tryCast);
    if (isOver) clock.LastAutoCastTimeInGuaJiScene = clock.Now;
}

void SkillCasts::CheckSkillPauses(bool isBattleOver) {
    // The list is emptied first and the unfinished entries are put back, so nothing is erased
    // while looping. An entry with 3 frames drops to 2, then 1, and ends on the third call; the
    // end of the battle finishes it at once.
    for (SkillPause& pause : std::exchange(sPauses, {})) {
        if (--pause.frames > 0 && !isBattleOver) {
            sPauses.push_back(pause);
            continue;
        }
        SetSkillPause(false);
        BattleProxy::Instance().SetIsPause(false);
        // The caster may have gone during the pause. The battle is resumed above this check, so it
        // does not stay frozen in that case.
        if (!pause.caster) continue;
        pause.caster->RestoreSkillTargetLayer();
        pause.caster->SetSkillAnimSpeedFactor(1);
    }
}

void SkillCasts::ShowAssembleSkillRange(float width, float height, int rangeType) {
    // These calls reach whichever skill cast view is current; with none, they do nothing.
    if (auto* cast = IHeroSkillCast::Current)
        cast->SetSelectSkillRange(width, height, static_cast<eRangeType>(rangeType));
}

void SkillCasts::SelectAssembleSkill(float width, float height, int rangeType) {
    if (auto* cast = IHeroSkillCast::Current)
        cast->OnSelectSkill(width, height, static_cast<eRangeType>(rangeType));
}

void SkillCasts::CancelSelectAssembleSkill() {
    if (auto* cast = IHeroSkillCast::Current) cast->OnSelectSkillCancel();
}

} // namespace Orvan
