/*
 * Holds the numbers, switches and texts that battle code looks up by name, so that a value is
 * changed in one place. Those marked constexpr are fixed when the program is built. The static
 * inline ones in `Const` are variables: each is one object shared by the whole program, so whoever
 * reads it after a change gets the new value, and a copy taken earlier goes stale. `ConstString`
 * holds fixed texts only.
 */
#pragma once

#include "base/Math.h"

namespace Orvan {

// Tuning numbers and switches of the battles.
struct Const {
    static constexpr float fEFFECT_CAM_DEPTH_BETWEEN_UI_FRONT_AND_BACK = 6;
    static constexpr float fEFFECT_HIGH = 0.5f;
    // The 0.2 before and the 0.2 after add up to the 0.4 of the duration, so keep the three in
    // step. `ShaderData` has the same three numbers as defaults of its own, which don't follow a
    // change here.
    static constexpr float tCOLOR_ALTER_NORMAL_ATK_PRE = 0.2f; // seconds
    static constexpr float tCOLOR_ALTER_NORMAL_ATK_SUR = 0.2f;
    static constexpr float tCOLOR_ALTER_NORMAL_ATK_DURATION = 0.4f;
    static constexpr float tTINY_TIP_TIME = 0.6f;
    static constexpr float tREWARD_TIP_TIME = 0.3f;
    // Frame counts such as this one become seconds by `UtilBattle::GetSecondsByFrame`, so their
    // real length depends on `ConstApp::BattleFrame`.
    static constexpr int AUTO_CAST_IN_GUA_JI_SCENE_INTERVAL = 90; // frames
    static constexpr bool IS_GUA_JI_CANT_ADD_ACTIVE_SKILL = false;
    static constexpr bool IS_GUA_JI_CANT_DISPLAY_ACTIVE_SKILL_ENERGY = true;
    static constexpr int PVP_EFFECT_ID_DIE = 230001002;
    static constexpr int PVP_EFFECT_ID_SKILL = 800041;
    // PVE and PVP differ in A only; B is 1.47 for both but is kept twice, so each battle can be
    // tuned without touching the other.
    static constexpr float SKILL_ARTIFACT_RATE_PVE_A = 126.6f;
    static constexpr float SKILL_ARTIFACT_RATE_PVE_B = 1.47f;
    static constexpr float SKILL_ARTIFACT_RATE_PVP_A = 104.5f;
    static constexpr float SKILL_ARTIFACT_RATE_PVP_B = 1.47f;
    static constexpr float AttackTurnAngle = 40; // degrees
    static constexpr float ChangeShapeTime = 30;
    static constexpr float DefaultAngle = 90;
    static constexpr float TowerRotateFactorX = 10;
    static constexpr float TowerRotateFactorY = 0.2f;
    static constexpr float ChaseJudgeDistance = 1;
    static constexpr int MAX_DAMAGE_TEXT_NUM = 30;
    // A fraction, unlike the integer frame counts around it: stored in an int it would become 1.
    static constexpr float ENERGY_RECOVER_FRAMES = 1.1f;
    static constexpr int CheckAutoSkillFrames = 15;
    static constexpr int SkllComboBreakFrames = 60;
    static constexpr int WandererChangeFrames = 60;
    static constexpr float TowerChangeModelTime = 0.5f; // seconds
    static constexpr int TowerChangeModelFxID = 6004;
    // `ConstPVP::FEAR_MOVE_FACTOR` is a separate number, 0.5, and isn't changed by this one.
    static constexpr float FearMoveSpeedRatio = 1.5f;
    static constexpr float PVP_SKILL_DAMAGE_FACTOR = 1;
    static constexpr const char* SkipAutoProcessTexture = "SkipAutoProcess";
    static constexpr int MAP_WIDTH = 50;
    static constexpr int MAP_HEIGHT = 40;

    // Scripts may change these.
    static inline Vec3 vEFFECT_OFFSET{0, 0.5f, 0};
    static inline Vec4 vPVP_BUFF_OFFSET{-0.1f, 0.1f, -0.1f, 0.1f};
    static inline Vec3 vPVP_SCENE_UI_OFFSET{0, 1.5f, 0};
    static inline int PVP_BUFF_INTERVAL = 30; // rendered frames between two buff tips

    // The developer's test battle, as the first scene sets it.
    static inline bool IS_TEST_BATTLE = false;
    static inline int TestMonsterId = 0;
    static inline int TestMonsterLine = 0;
    static inline int TestMonsterHp = 0;
    static inline bool IsTestSkill = false;

    // From here on the switches are constexpr again: scripts can't flip them, and a new value
    // takes effect only in code that is compiled again.
    static constexpr bool IS_DONT_LOAD_SCENE = false;
    static constexpr bool IS_ALL_SYS_OPEN = false;
    static constexpr bool IsGuideCanBack = false;
    static constexpr bool IsGuideAutoPlay = false;
    static constexpr bool IsVexelEditor = false;
    static constexpr bool IsDebug = false;
    // The only one of these switches that is on.
    static constexpr bool IsOpenGuide = true;
    static constexpr int ForceGuideGroupID = 0;
};

// Names that battles look up: clips, nodes of models, pools and assets.
struct ConstString {
// Each name becomes a pointer to a literal. Compare the characters and not the pointers, as equal
// literals needn't have the same address. The macro is undefined after the last entry so that it
// can't touch other code that includes this header.
#define NAME(Name, text) static constexpr const char* Name = text
    // Clips
    NAME(Idle, "stand");
    // `ConstPVP::State2Name` spells out "run", "stand", "die", "hurt", "act" and "stun" again, so
    // a clip renamed here has to be renamed there too.
    NAME(Move, "run");
    // The same clip as `Idle`; the text alone can't tell the two apart.
    NAME(Fall, "stand");
    NAME(Dead, "die");
    NAME(Attack, "attack");
    NAME(Hurt, "hurt");
    NAME(Hurt02, "hurt_02");
    NAME(ActiveSkill, "skill");
    NAME(Born, "born");
    NAME(Stunned, "stun");
    NAME(Act, "act");
    // Not the clip of `Move`, which is "run": the two texts differ and can't stand in for each
    // other.
    NAME(AIMove, "Move");
    NAME(AIMoveForward, "MoveForward");

    // Nodes and parts of models
    NAME(BodyName, "body");
    NAME(ShotName, "shot");
    NAME(TopName, "top");
    NAME(HitName, "hit");
    NAME(BottomName, "bottom");
    NAME(TurnName, "turn");
    NAME(HitMarkName, "HitMark");
    NAME(WeaponLeft, "_weaponLeft");
    NAME(NewWeapon, "newWeapon");
    NAME(WeaponRight, "_weaponRight");
    NAME(AlterShape, "alterShape");
    NAME(AlterShapeHide, "alterShapeHide");
    NAME(GameName, "Zorune");

    // Pools
    NAME(PoolNodeName, "Node");
    NAME(PoolResourceQueueItemName, "ResourceQueueItem");
    NAME(PoolTimeInfoName, "TimeInfo");
    NAME(PoolFrameInfoName, "FrameInfo");
    NAME(PoolBattleTimerInfo, "BattleTimerInfo");
    NAME(PoolResourceName, "Resource");
    NAME(PoolBattleTipItem, "BattleTipItem");
    // Some pool texts carry the prefix "Pool" and others drop it, so use the constant instead of
    // building the text from its name.
    NAME(PoolAttributeEffect, "PoolAttributeEffect");
    NAME(PoolComCurve, "PoolComCurve");
    NAME(PoolAssetRes, "AssetRes");
    NAME(PoolAssetAB, "AssetAB");
    NAME(PoolAssetResEditor, "AssetResEditor");
    NAME(PoolBundle, "PoolBundle");
    NAME(PoolResourceCallback, "PoolResourceCallback");
    NAME(PoolDownloadTexture, "PoolDownloadTexture");
    NAME(GuideDragData, "GuideDragData");
    NAME(ModelResData, "ModelResData");

    // Assets and items of the battle's display
    NAME(NormalHpBar, "Battle/UI/NormalHp.prefab");
    NAME(EliteHpBar, "Battle/UI/EliteHp.prefab");
    NAME(BossHpBar, "Battle/UI/BossHp.prefab");
    // The same prefab as `NormalHpBar`, so an edit of that prefab changes both bars.
    NAME(CustomHpBar, "Battle/UI/NormalHp.prefab");
    NAME(PVPHpBar, "Battle/UI/PVPHp.prefab");
    NAME(NPCHpBar, "Battle/UI/NPCHp.prefab");
    NAME(SpecialHpBar, "Battle/UI/SpecialMonsterHpBar.prefab");
    NAME(KillPrefab, "Battle/UI/kill.prefab");
    NAME(RedPrefab, "Battle/UI/red.prefab");
    NAME(ShadowPrefab, "Battle/Role/yingzi.prefab");
    NAME(ShadowPrefabBattle, "Battle/Role/yingziPVPBattle.prefab");
    NAME(AngerPrefab, "Battle/Pendant/effect_nuqi.prefab");
    NAME(ChantBar, "Battle/UI/ChantBar.prefab");
    // This text and the next are bare names, without the folder and extension that the entries
    // above have.
    NAME(KillItemName, "KillUIItem");
    NAME(RedUIItemName, "RedUIItem");
#undef NAME
};

} // namespace Orvan
