#pragma once

#include <array>

#include "base/Math.h"

namespace Orvan {

// Constants and process-wide settings of the PVP battle.
struct ConstPVP {
    static inline int PVPBattleMaxFrame = 30000; // length of a battle; scripts set it
    static constexpr float FEAR_MOVE_FACTOR = 0.5f;
    static constexpr float SLOW_TIME_SCALE = 0.5f;
    static constexpr float SHOW_KILL_INTERVAL = 1;
    static constexpr Vec3 AttackRotation{0, 110, 0}; // facing of each side, in degrees
    static constexpr Vec3 DefenseRotation{0, 260, 0};
    static constexpr int MaxEnergyCount = 5;
    static constexpr int BeHitEnergy = 5;
    static constexpr int REMOVE_BUFF_FX = 130026002; // effects
    static constexpr int ADD_DAMAGE_HIT_FX = 110024001;
    static constexpr float SKILL_CAST_MODEL_SCALE = 1.5f;
    static constexpr int SKILL_CAST_MODEL_SCALE_UP_TIME = 15; // frames
    static constexpr int SKILL_CAST_MODEL_SCALE_DOWN_TIME = 15;
    static constexpr int PVP_BATTLE_END_DELAY_TIME = 2;
    static constexpr int PVP_HURT_FRAME_COUNT = 10;
    static constexpr float PVP_HP_BAR_HIGHLIGHT_PERCENT = 0.5f;
    static constexpr float PVP_HP_BAR_HIGHLIGHT_DURATION = 0;
    static constexpr float PVP_HP_BAR_ANIM_DURATION = 0.35f;
    static constexpr float PVP_HP_BAR_BUFF_TIMER_INTERVAL = 1;
    static constexpr float PVP_PAUSE_TIME = 3;
    static constexpr bool IsRender = true; // `PVPController::IsRender` says whether somebody watches
    static constexpr const char* Path_PVPNomal = "Battle/UI/DamagePVPNormal.prefab";
    static constexpr const char* Path_PVPProbability = Path_PVPNomal;
    static constexpr const char* Path_PVPSkill = Path_PVPNomal;
    static constexpr const char* Path_PVPCrit = "Battle/UI/DamagePVPCrit.prefab";
    static constexpr const char* Path_PVPProbabilityCrit = Path_PVPCrit;
    static constexpr const char* Path_PVPSkillCrit = Path_PVPCrit;
    static constexpr const char* Path_PVPSkillTotal = "Battle/UI/DamagePVPTotal.prefab";
    static constexpr const char* CritStr = "<color=#00FF01FF>暴击{0}</co";
    static constexpr const char* DodgeStr = "<color=#00FF01FF>闪避</co";
    static constexpr Color AttackColor = Color::Red;
    static constexpr Color DefenseColor = Color::Blue;
    // Default clips by `eAnimationState`; empty where there is none.
    static constexpr std::array<const char*, 13> State2Name{"", "run", "stand", "", "", "die", "hurt",
                                                            "", "act", "",      "", "", "stun"};
    static constexpr int MaxSearchTime = 30;
    static inline bool LOGBattle = false;      // log starts, pauses and ends
    static inline bool LOGBattleDebug = false; // log every draw and every hit
};

} // namespace Orvan
