/*
 * Turns event names into 32-bit keys and lists the keys of the command and view channels. The
 * macro hashes a constant's own name at compile time, while the other overload converts a name
 * known at run time to UTF-16 and hashes it the same way. Renaming a constant therefore changes
 * its key, and scripts that use the old name no longer meet it.
 */
#pragma once

#include <cstdint>
#include <string_view>

#include "base/Text.h"

namespace Orvan {

// The number of an event's name on the notification channels. Native code and scripts meet on an event
// when both hash the same name, letter for letter.
constexpr std::int32_t EventHash(std::u16string_view name) {
    // Characters at even and odd positions feed separate hashes that are joined at the end. For
    // "ab", even becomes 5381 * 33 ^ 97 = 177604 and odd 5381 * 33 ^ 98 = 177607. Unsigned numbers
    // are needed, since they wrap on overflow, where signed ones would be undefined.
    std::uint32_t even = 5381, odd = 5381;
    // A zero character ends the name, and what follows it doesn't count.
    for (std::size_t i = 0; i < name.size() && name[i] != 0; ++i) {
        std::uint32_t& hash = i % 2 == 0 ? even : odd;
        hash = (hash * 33) ^ name[i];
    }
    // About half of the range turns negative here, so a key's sign or order means nothing.
    return static_cast<std::int32_t>(even + odd * 1566083941u);
}

inline std::int32_t EventHash(std::string_view name) {
    return EventHash(ToUtf16(name));
}

// Scripts hash the same names, so a misspelt one stays as it is.
#define ORVAN_EVENT_KEY(Name) static constexpr std::int32_t Name = EventHash(u"" #Name)

// Events of the command channel.
struct ConstCtrl {
    // A key says nothing of the event's arguments; their types are given as template arguments to
    // Controller::RegisterCommand. Keys depend on the names alone, so lines can be added or moved
    // without changing the others.
    ORVAN_EVENT_KEY(OnApplicationPause);
    ORVAN_EVENT_KEY(AddHpEvent);
    ORVAN_EVENT_KEY(BattleForceColor);
    ORVAN_EVENT_KEY(BattleActiveSkillCreate);
    ORVAN_EVENT_KEY(BattleActiveSkillDestroy);
    ORVAN_EVENT_KEY(BattleActiveSkillShow);
    ORVAN_EVENT_KEY(BattleActiveSkillHide);
    ORVAN_EVENT_KEY(BattleActiveSkillRefresh);
    ORVAN_EVENT_KEY(BattleGateClockShow);
    ORVAN_EVENT_KEY(BattleGateClockHide);
    ORVAN_EVENT_KEY(BattleSkillIconCreate);
    ORVAN_EVENT_KEY(BattlePause);
    ORVAN_EVENT_KEY(BattleResume);
    ORVAN_EVENT_KEY(BattleEndBattle);
    ORVAN_EVENT_KEY(SkillCastEvent);
    ORVAN_EVENT_KEY(WandererStateChange);
    ORVAN_EVENT_KEY(MonsterDeadEvent);
    ORVAN_EVENT_KEY(MonsterDeadBySkillIdEvent);
    ORVAN_EVENT_KEY(MonsterSkillInterrupt);
    ORVAN_EVENT_KEY(ShowActiveSkillRange);
    ORVAN_EVENT_KEY(ShowNormalSkillRange);
    ORVAN_EVENT_KEY(BattleCastActiveSkillFromLua);
    ORVAN_EVENT_KEY(BattleDamage);
    ORVAN_EVENT_KEY(BattleEnemySummon);
    ORVAN_EVENT_KEY(CutSceneWaitDrama);
    ORVAN_EVENT_KEY(ShowLineTip);
    ORVAN_EVENT_KEY(AttackerDead);
    ORVAN_EVENT_KEY(AttackerSpawm);
    ORVAN_EVENT_KEY(BattleAddAsset);
    ORVAN_EVENT_KEY(BattleCheckEnd);
    ORVAN_EVENT_KEY(OnAddMonster);
    // The digit is hashed with the rest of the name: this key and the next are not consecutive
    // numbers, and neither can be worked out from BattleEnemySummon.
    ORVAN_EVENT_KEY(BattleEnemySummon1);
    ORVAN_EVENT_KEY(BattleEnemySummon2);
    ORVAN_EVENT_KEY(BattleBossSummon);
    ORVAN_EVENT_KEY(BattleBulletSpawnEnemy);
    ORVAN_EVENT_KEY(ViewFinished);
    ORVAN_EVENT_KEY(MonsterDamage);
    ORVAN_EVENT_KEY(ChangeScene);
    ORVAN_EVENT_KEY(OnEndPointProtect);
    ORVAN_EVENT_KEY(PVPHeroDie);
    ORVAN_EVENT_KEY(PVPAddHelpHeroEvent);
    ORVAN_EVENT_KEY(PVPBattleEnd);
    ORVAN_EVENT_KEY(PVPBattleEvent);
    ORVAN_EVENT_KEY(PVPCastLadySkill);
    ORVAN_EVENT_KEY(ShareSuccess);
    ORVAN_EVENT_KEY(GuideTouch);
    ORVAN_EVENT_KEY(GuideDragBegin);
    ORVAN_EVENT_KEY(GuideDrag);
    ORVAN_EVENT_KEY(GiodeDragEnd);
    ORVAN_EVENT_KEY(GuideTouchBg);
    ORVAN_EVENT_KEY(GuideEventOver);
    ORVAN_EVENT_KEY(GuideSetFocus);
    ORVAN_EVENT_KEY(OnCheckInsideItem);
    ORVAN_EVENT_KEY(LoadLuaFinish);
    ORVAN_EVENT_KEY(WinNow);
    ORVAN_EVENT_KEY(OnJavaToVexel);
};

// Events of the view channel.
struct ConstView {
    // Controller::RegisterView listens for these. The view channel is separate, so a listener
    // added through RegisterCommand doesn't hear them there.
    ORVAN_EVENT_KEY(ShowTowerRange);
    ORVAN_EVENT_KEY(RefreshTowerRange);
    ORVAN_EVENT_KEY(UpdateEffectSpeed);
    ORVAN_EVENT_KEY(PLAY_TOUCH_EFFECT);
    ORVAN_EVENT_KEY(SECOND_FINGER_UP);
    ORVAN_EVENT_KEY(BattleClearSetFire);
    ORVAN_EVENT_KEY(BattleSetFire);
    ORVAN_EVENT_KEY(RecoverTowerMenu);
    ORVAN_EVENT_KEY(BattleSkillTouchEnd);
    ORVAN_EVENT_KEY(PVPTouchStartEvent);
    ORVAN_EVENT_KEY(PVPEditDragEvent);
    ORVAN_EVENT_KEY(PVPEditDragEnd);
    ORVAN_EVENT_KEY(BattleRefreshLadySkill);
    ORVAN_EVENT_KEY(OnBuildTowerSelect);
    ORVAN_EVENT_KEY(OnPVPRealStart);
    ORVAN_EVENT_KEY(OnEnergyChange);
    ORVAN_EVENT_KEY(HideTopRightUI);
    ORVAN_EVENT_KEY(OnPVPCastActiveSkill);
    ORVAN_EVENT_KEY(FinishCutScene);
    ORVAN_EVENT_KEY(MediaPlayFinsh);
    ORVAN_EVENT_KEY(RefreshPVPHP);
    ORVAN_EVENT_KEY(OnPVPRoleGetDamage);
    ORVAN_EVENT_KEY(OnCaptureStartSkillEffect);
    ORVAN_EVENT_KEY(OnPVPCastArtifactSkill);
    ORVAN_EVENT_KEY(OnPVPCastElfSkill);
};

#undef ORVAN_EVENT_KEY

} // namespace Orvan
