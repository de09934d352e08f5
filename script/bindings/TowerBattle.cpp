/*
 * Connects level scripts to the PVE battle: they set up paths, walls and enemies, give skills, run
 * timers, show effects and speech bubbles, and read the battle's state and records. Scripts reach
 * nearly everything through the controller, although much of the work is done by LevelSetup,
 * BattleSkills and other classes behind it. The proxy holds the state, and its parts are handed
 * out as pointers that own nothing. GetBattleController and GetBattleProxy in UtilLua are the
 * scripts' way in.
 */
#include "battle/pve/ArtifactSkills.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/SpecialEntities.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/pve/spawn/SummonedMonsters.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/BattleModel.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "script/UtilLua.h"
#include "script/runtime/Binder.h"

// The PVE battle for the scripts, which set up its levels.
namespace Orvan::Script {
namespace {

// A place on a path, as scripts hold it.
class ForwardData : public Shared, public ComForwardData {
    // The last argument is the type's name for scripts, which know this wrapper as ComForwardData.
    ORVAN_LOCAL_TYPE(ForwardData, Shared, "Orvan.ComForwardData")

    ForwardData() = default;
    // Copies the place, so what a script changes in it doesn't reach the data it was made from.
    // Being explicit, it also keeps a plain ComForwardData from turning into a shared object
    // unnoticed.
    explicit ForwardData(const ComForwardData& data) : ComForwardData(data) {}
};

// The battle clock. Scripts only pass it around.
class Clock : public Shared {
    // Despite its script name this object is not the BattleModel and holds nothing of it. The
    // timers and the frame count go to BattleModel::Instance() themselves.
    ORVAN_LOCAL_TYPE(Clock, Shared, "Orvan.BattleModel")
};

// Parts of the battle's state live as long as the game.
template <auto Part, class Owner> auto PartOf(Owner& owner) {
    // The reference matters: plain auto would copy the part, and the pointer below would then
    // point at a local variable.
    auto& part = owner.*Part;
    // Builds a shared_ptr that points at the part but shares ownership with an empty one. It isn't
    // null, yet its use_count is 0 and it never deletes anything. The owner must therefore outlive
    // each pointer given out, and a weak_ptr made from one counts as expired. The type needs
    // remove_reference_t because decltype(part) is a reference.
    return std::shared_ptr<std::remove_reference_t<decltype(part)>>(std::shared_ptr<void>(), &part);
}

// Scripts hold no part but the state's own, so one that can't be copied stays.
template <auto Part, class Owner, class T> void SetPart(Owner& owner, T& part) {
    // For a type without copy assignment the line is dropped at compile time, so the property
    // still builds and a write to it does nothing.
    if constexpr (std::is_copy_assignable_v<T>) owner.*Part = part;
}

// Where the paths end. Scripts see its name only.
class EndPoints : public Shared {
    // No members are bound for it, so scripts can hold or name the type but call nothing on it
    // through this binding.
    ORVAN_LOCAL_TYPE(EndPoints, Shared, "EndPointsMgr")
};

const Binding kEndPoints("", [](const Module& global) { global.Class<EndPoints>(); });

const Binding kConst("Orvan", [](const Module& orvan) {
    using C = Const;
    // The test and guide switches are bound through getters and have no setter here, unlike the
    // offsets bound as members.
    orvan.Sub("Const")
        .constants<&C::fEFFECT_CAM_DEPTH_BETWEEN_UI_FRONT_AND_BACK, &C::fEFFECT_HIGH,
                   &C::tCOLOR_ALTER_NORMAL_ATK_PRE, &C::tCOLOR_ALTER_NORMAL_ATK_SUR,
                   &C::tCOLOR_ALTER_NORMAL_ATK_DURATION, &C::tTINY_TIP_TIME, &C::tREWARD_TIP_TIME,
                   &C::AUTO_CAST_IN_GUA_JI_SCENE_INTERVAL, &C::IS_GUA_JI_CANT_ADD_ACTIVE_SKILL,
                   &C::IS_GUA_JI_CANT_DISPLAY_ACTIVE_SKILL_ENERGY, &C::PVP_EFFECT_ID_DIE,
                   &C::PVP_EFFECT_ID_SKILL, &C::SKILL_ARTIFACT_RATE_PVE_A, &C::SKILL_ARTIFACT_RATE_PVE_B,
                   &C::SKILL_ARTIFACT_RATE_PVP_A, &C::SKILL_ARTIFACT_RATE_PVP_B, &C::AttackTurnAngle,
                   &C::ChangeShapeTime, &C::DefaultAngle, &C::TowerRotateFactorX, &C::TowerRotateFactorY,
                   &C::ChaseJudgeDistance, &C::MAX_DAMAGE_TEXT_NUM, &C::ENERGY_RECOVER_FRAMES,
                   &C::CheckAutoSkillFrames, &C::SkllComboBreakFrames, &C::WandererChangeFrames,
                   &C::TowerChangeModelTime, &C::TowerChangeModelFxID, &C::FearMoveSpeedRatio,
                   &C::PVP_SKILL_DAMAGE_FACTOR, &C::MAP_WIDTH, &C::MAP_HEIGHT>()
        .members<&C::vEFFECT_OFFSET, &C::vPVP_BUFF_OFFSET, &C::vPVP_SCENE_UI_OFFSET, &C::PVP_BUFF_INTERVAL>()
        .getters<&C::IS_TEST_BATTLE, &C::TestMonsterId, &C::TestMonsterLine, &C::TestMonsterHp,
                 &C::IS_DONT_LOAD_SCENE, &C::IsTestSkill, &C::IS_ALL_SYS_OPEN, &C::IsOpenGuide,
                 &C::ForceGuideGroupID, &C::IsGuideCanBack, &C::IsGuideAutoPlay, &C::IsVexelEditor,
                 &C::IsDebug>();
});

using B = BattleController;
using Data = std::optional<Value>; // for the handler of a timer

// The controller's script class is put together by four bindings, split by theme: control and
// timers, level, skills, effects. Functions that belong to other classes are listed with aside, or
// wrapped in a lambda whose controller argument is unused.
const Binding kTowerController("Orvan", [](const Module& orvan) {
    orvan.BaseOf<B>("LogicController");
    orvan.Class<B>()
        .members<&B::needClearMonster, &B::IsBattleRunning, &B::Type>()
        .members<&B::Init, &B::Clear, &B::ClearBattleEffect, &B::StartBattle, &B::PauseBattle,
                 &B::ResumeBattle, &B::LogicAddEntity, &B::KillAllMonster>()

        .members<&B::AddEntity, &B::GetRandomTowerData, &B::GetBrushMonsterNum, &B::GetCurUndeadMonsterNum>()
        .aside<&B::AddDelayEntity>()

        // Timers of logic frames
        .bind<[](B&, int frame, const TimeHandler& handler, const Data& data) {
            // Timers belong to the BattleModel, so the controller argument only lets scripts write
            // the call as a method. Without data the handler gets an empty Value.
            return BattleModel::Instance().RunFrame(frame, handler, data.value_or(Value()));
        }>("RunFrame")
        .bind<[](B&, int frame, const TimeHandler& handler, const ScriptFunction& function, int count,
                 const Data& data) {
            // Unlike RunFrame, this one also takes a function and a count. As there, missing data
            // becomes an empty Value, and the result goes back to the script.
            return BattleModel::Instance().AddFrame(frame, handler, function, count, data.value_or(Value()));
        }>("AddFrame")
        .bind<[](B&, int id) { BattleModel::Instance().RemoveTimer(id); }>("RemoveTimer");
});

const Binding kTowerLevel("Orvan", [](const Module& orvan) {
    using L = LevelSetup;
    using E = SpecialEntities;
    using M = SummonedMonsters;
    // These functions work on the level as a whole, on special entities and on the paths of
    // summoned monsters.
    orvan.Class<B>()
        .aside<&L::SetMap, &L::AddAttackPath, &L::AddLineOnly, &L::AddEndPoint, &L::AddWall,
               &L::GetEndPointCount, &L::GetEndPointPathIndex, &L::GetEndPointHp, &L::SetEndPointHp,
               &L::SetIsShowEndPoint, &L::SetIsGuaji, &L::SetShowBlackBlock, &L::GetTower, &L::GetEnemy,
               &L::SetEnemyData, &L::ShowEffectAtStartPoint>()
        .aside<&E::GetPieceEnemy, &E::SetPieceEnmemyStartPoint, &E::GetNpc, &E::SetNpcData,
               &E::CreateBoxByIdAndPos, &E::CreateStaicMonster, &E::SetStaticMonsterData,
               &E::CreateWandererMonster, &E::SetWandererMonsterData, &E::SetBoxAttr, &E::SetBoxStatixMonster,
               &E::GetBoxIDByEntityID, &E::GetSimpleTower, &E::RemoveTowerByIndex>()
        .aside<&M::SetAttackPathInSpawnBullet, &M::SetAttackPathInSummonLine, &M::SetAttackPathForBossSummon,
               &M::SetAttackPathInSummonAngle>()
        .bind<[](B&, const AttributeEntity& owner, float distance) {
            // GetSummonPos returns a plain value, which scripts can't hold. It is copied into a
            // new ForwardData that lives as long as the script keeps it.
            return std::make_shared<ForwardData>(M::GetSummonPos(owner, distance));
        }>("GetSummonPos");
});

const Binding kTowerSkills("Orvan", [](const Module& orvan) {
    using S = BattleSkills;
    using A = ArtifactSkills;
    // Both forms of AddArtifactSkill take three arguments after the controller and differ in the
    // first: an entity that holds the skill, or the skill's number followed by a side.
    // CastArtifact without a side uses side 1.
    orvan.Class<B>()
        .aside<&S::AddTowerEnergy, &S::GetTowerEnergy, &S::AddSkillById, &S::AddActiveSkillByTower,
               &S::SetSkillRange, &S::AddNormalSkill, &S::AddSingleUseSkill, &S::AddDeadSkill,
               &S::ClearSkillCD, &S::AddAOERange, &S::AddEndPointsSkillByTriggerSkill, &S::IsCanCastSkill,
               &S::IsCanCastFirstActiveSkill, &S::IsCanCastSecondActiveSkill>()
        .bind<[](B&, AttributeEntity& holder, int skill, float cdFactor) {
            // The skill goes to this one holder; the form below names a side instead.
            S::AddArtifactSkill(holder, skill, cdFactor);
        },
              [](B&, int skill, int side, float cdFactor) { S::AddArtifactSkill(skill, side, cdFactor); }>(
            "AddArtifactSkill")
        .bind<[](B&, std::optional<int> side) { A::CastArtifact(side.value_or(1)); }>("CastArtifact")
        .aside<&A::SetArtifactSkillData, &A::GetArtifactSkillCDFrame, &A::GetArtifactSkillMaxCD,
               &A::GetArtifactSkillId, &A::IsCasted, &A::GetCanCastNum, &A::AddCanCastNum,
               &A::SetArtifactSkillSecondCDValue>();
});

// Fills the fields that GenBubble and GenBubbleInPos have in common, so the two can't drift apart.
// The last five arguments are all floats, and the compiler won't notice if two of them change
// places. Fields not set here, such as delay and otherPath, keep the defaults of BubbleUnit.
BubbleUnit Bubble(const std::string& text, float duration, const std::string& icon, int scaleX, float offsetX,
                  float offsetY, float posXText, float posYText, float width) {
    BubbleUnit unit;
    unit.text = text;
    unit.duration = duration;
    unit.icon = icon;
    unit.scaleX = scaleX;
    unit.offsetX = offsetX;
    unit.offsetY = offsetY;
    // The field is spelled with "pox", and kBubbles lists it for scripts under that spelling;
    // renaming it would reach the scripts too.
    unit.poxXText = posXText;
    unit.poxYText = posYText;
    unit.widthText = width;
    return unit;
}

const Binding kTowerEffects("Orvan", [](const Module& orvan) {
    using E = EffectCreation;
    using S = SpeechBubbles;
    // GetBubbleData and GetBubbleDataUnit make a new object on each call, whatever their names
    // suggest. A script gets a unit, fills its fields, and passes it to AddBubbleData on the
    // collection.
    orvan.Class<B>()
        .bind<[](B&, const std::string& path, int count) { IBattleViews::Get().AddEffectPool(path, count); }>(
            "AddEffectPool")
        .bind<[](B&) { IBattleViews::Get().CutSceneDramaCallBack(); }>("CutScene1DramaCallBack")
        .aside<&BattleModel::AddAnimEffect, &Presentation::FlyEffectByID, &E::CreateEffectLua,
               &E::CreateAffectByIdAndPointWithSkillId, &E::CreateAffectAtBirthPoint>()
        .aside<&S::AddEndPointBubbleEvent, &S::SetTowerKillBubbles, &S::SetTowerRndBubbles,
               &S::GenBubbleCSOnTowerByEntityId>()
        .bind<[](B&) { return std::make_shared<BubbleData>(); }>("GetBubbleData")
        .bind<[](B&) { return std::make_shared<BubbleUnit>(); }>("GetBubbleDataUnit")
        .bind<[](B&, const std::string& text, float duration, bool isDeadDisappear, int id,
                 const std::string& icon, int scaleX, float offsetX, float offsetY, float posXText,
                 float posYText, float width, const std::optional<std::string>& otherPath) {
            // Scripts pass isDeadDisappear and id between the duration and the icon. They aren't
            // part of the unit, so they skip Bubble and go straight to S::GenBubble.
            BubbleUnit unit =
                Bubble(text, duration, icon, scaleX, offsetX, offsetY, posXText, posYText, width);
            // A missing path becomes an empty string, the same as passing one.
            unit.otherPath = otherPath.value_or("");
            S::GenBubble(unit, isDeadDisappear, id);
        }>("GenBubble")
        .bind<[](B&, const std::string& text, float duration, const std::string& icon, int scaleX,
                 float offsetX, float offsetY, float posXText, float posYText, float width, float x, float y,
                 float z) {
            // The last three numbers form the position. This form has no otherPath, so the unit
            // keeps its default there.
            S::GenBubbleInPos(
                Bubble(text, duration, icon, scaleX, offsetX, offsetY, posXText, posYText, width), {x, y, z});
        }>("GenBubbleInPos");
});

const Binding kState("Orvan", [](const Module& orvan) {
    using P = BattleProxy;
    orvan.BaseOf<P>("Proxy");
    // Datas and DamageRecord are read with PartOf, so scripts work on the proxy's own objects and
    // see later changes. IsAutoFight and IsPause are written through their setters, so whatever
    // those do besides storing the flag also happens for scripts; don't move them to the plain
    // members.
    orvan.Class<P>()
        .property<&PartOf<&P::Datas, P>, &SetPart<&P::Datas, P, BattleDatas>>("Datas")
        .property<&PartOf<&P::DamageRecord, P>, &SetPart<&P::DamageRecord, P, BattleDamageRecord>>(
            "DamageRecord")
        .members<&P::PhyAtkDamageFactor, &P::MagAtkDamageFactor, &P::MonsterImmuneSkillDamage,
                 &P::IsMonsterImmuneControl, &P::monsterInfo, &P::NormalSkillMissChance,
                 &P::AttackCountCutDamage, &P::AttackCountCutDamageFactor, &P::BrushInfo, &P::CutSceneResName,
                 &P::KillAllMonsterAtFrame, &P::InstanceGetEnergy, &P::IsForceNoCrit, &P::IsEndPointProtect,
                 &P::IsWin, &P::IsCanSetFire, &P::IsNpcDead, &P::IsNpcArrive, &P::NpcHealth,
                 &P::IsShowBlackBlock, &P::IsShowKillBubble, &P::FlagHpOffset>()
        .property<&P::IsAutoFight, &P::SetIsAutoFight>("IsAutoFight")
        .property<&P::IsPause, &P::SetIsPause>("IsPause")
        .getters<&P::IsAttackAllDead, &P::IsAttackAllDeadAndDisappear>()
        .members<&P::AddBirthPoint, &P::AddUnNormalLine, &P::ForcePause, &P::CheckAllAttackDead,
                 &P::GetRemainEnemyCount, &P::IsEntityInBattle, &P::IsEntityDead, &P::IsEntityNear,
                 &P::SetSpeed, &P::InitBattleMonsterInfo, &P::AddEnemyBuff>();

    using D = BattleDatas;
    // comWallHP is a part within a part: the proxy gives a pointer to its Datas, which gives a
    // pointer to its wall. Neither owns anything, so both rely on the proxy staying alive.
    orvan.Class<D>()
        .property<&PartOf<&D::comWallHP, D>, &SetPart<&D::comWallHP, D, WallHp>>("comWallHP")
        .getters<&D::ClientAutoID, &D::FrameCount, &D::BattleSpeed>()
        .members<&D::GetEntity, &D::GetFocusEntity>();

    orvan.Class<WallHp>().getters<&WallHp::HPPercent>().members<&WallHp::IsEnd>();

    using R = BattleDamageRecord;
    // GetHeroSkillRecordId has two forms, told apart by the number of arguments: one int or two.
    // Each needs With to name its parameters, as the bare address would be ambiguous.
    orvan.Class<R>()
        .members<&R::TotalDamage, &R::GetDamageByUniqueId, &R::ClearHeroSkillRecord,
                 &R::ClearMonsterDeadSkillIdRecord, &R::GetSkillTypeCastedCountAndInitList, &R::GetSkillType,
                 &R::GetSkillTypeCount, &R::GetMonsterRecordCountAndInitList, &R::GetMonsterKillId,
                 &R::GetMonsterKillCount, &R::InitHeroSkillRecord, &R::GetHeroSkillRecordCount>()
        .bind<With<int>(&R::GetHeroSkillRecordId), With<int, int>(&R::GetHeroSkillRecordId)>(
            "GetHeroSkillRecordId")
        .members<&R::GetHeroSkillRecordCountByIndex, &R::GetHeroSkillRecordCastNum, &R::InitMonsterDeadRecord,
                 &R::GetMonsterDeadRecordCount, &R::GetMonsterDeadRecordId,
                 &R::GetMonsterDeadRecordCountByIndex, &R::GetMonsterDeadRecordMonsertId,
                 &R::GetMonsterDeadRecordAmount, &R::GetMonsterSkillInterruptRecordCountAndInitList,
                 &R::GetMonsterSkillInterruptId, &R::GetMonsterSkillInterruptCount>();

    using M = BattleMonsterInfo;
    // Read access to the recorded monsters; no function that fills the record is bound here, and
    // InitBattleMonsterInfo is on the proxy.
    orvan.Class<M>()
        .members<&M::GetRecordNum, &M::GetRecordId, &M::GetRecordHp, &M::GetRecordMaxHp, &M::GetRecordPosX,
                 &M::GetRecordPosY, &M::GetRecordLine, &M::GetRecordNext, &M::GetRecordAngleY>();
});

const Binding kTowerRecords("Orvan", [](const Module& orvan) {
    orvan.Class<ICom>();
    orvan.Class<ComSummon>().members<&ComSummon::Owner, &ComSummon::AttackPathIndex, &ComSummon::SkillId>();
    // The fields are bound directly, without setters that could check a value written by a script.
    orvan.Class<ComBossSummon>()
        .members<&ComBossSummon::MonsterId, &ComBossSummon::SummonPos, &ComBossSummon::HpPercent>();
    // Scripts may construct one without arguments and fill in Pos and NextIndex, or get one ready
    // from GetSummonPos. Both fields are inherited from ComForwardData.
    orvan.Class<ForwardData>().members<&ForwardData::Pos, &ForwardData::NextIndex>().construct<void()>();
});

const Binding kBubbles("", [](const Module& global) {
    using U = BubbleUnit;
    // Takes the unit by const reference and returns nothing, so the script can't chain calls on
    // it.
    global.Class<BubbleData>()
        .bind<[](BubbleData& bubbles, const BubbleUnit& unit) { bubbles.AddBubbleData(unit); }>(
            "AddBubbleData");
    // The duration is a float in the unit but a whole number to scripts: reading goes through
    // TruncToInt, and writing 3 stores 3.0f. GenBubble takes its duration as a float and doesn't
    // use this property, so a bubble of 2.5 is possible there but not by setting the field from a
    // script.
    global.Class<U>()
        .members<&U::text, &U::delay, &U::icon, &U::scaleX, &U::offsetX, &U::offsetY, &U::poxXText,
                 &U::poxYText, &U::widthText, &U::otherPath>()
        .property<[](const U& unit) { return TruncToInt(unit.duration); },
                  [](U& unit, int seconds) { unit.duration = static_cast<float>(seconds); }>("duration");
});

const Binding kTowerUtil("Orvan.UtilLua", [](const Module& util) {
    // GetBattleController and GetBattleProxy are bound straight to the Instance functions, so
    // scripts get what the C++ code gets.
    util.bind<&B::Instance>("GetBattleController")
        .bind<&BattleProxy::Instance>("GetBattleProxy")
        .bind<[] {
            // Made on the first call and kept until the program ends, so every call returns the
            // same object and scripts can compare it with an earlier one. GetLastBattleFrameCount
            // doesn't go through it but reads LastEndTime from the real BattleModel.
            static const auto clock = std::make_shared<Clock>();
            return clock;
        }>("GetBattleModel")
        .bind<[] { return BattleModel::Instance().LastEndTime; }>("GetLastBattleFrameCount");
});

} // namespace
} // namespace Orvan::Script
