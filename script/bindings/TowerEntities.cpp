/*
 * Puts the battle's entity classes within reach of scripts by listing, on a module, the fields,
 * accessors and methods a script may use. The work is split over constants at namespace scope,
 * each holding a lambda that receives the module and chains bindings onto its classes. Members go
 * in under their own C++ names, while bind and property take the script's name as text, which
 * suits adapters and chosen overloads. The VALUE macro reads the alias E, so a block has to
 * declare E as the class it describes before using it.
 */
#include "battle/behaviour/damage/PVEDamageUtil.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/components/ComFallDown.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/pve/views/RangeDisplayData.h"
#include "battle/shared/buffs/ComBuff.h"
#include "script/runtime/Binder.h"

// What takes part in the PVE battle: towers, monsters, bullets.
namespace Orvan::Script {
namespace {

// A value with a getter of its name and a setter.
#define VALUE(Name) property<&E::Name, &E::Set##Name>(#Name)

// The inner braces let E stand for AttributeBase first and for AttributeEntity afterwards; in one
// scope the two aliases would clash. VALUE builds both accessors from one word: VALUE(AttackSpeed)
// becomes property<&E::AttackSpeed, &E::SetAttackSpeed> under the name "AttackSpeed", so the class
// needs both members spelled just so.
const Binding kBases("Orvan", [](const Module& orvan) {
    orvan.Class<BattleEntity>();
    {
        using E = AttributeBase;
        // With<int, float> picks the form of SetBasicData that takes these two arguments.
        orvan.Class<E>()
            .members<&E::IsDelete>()
            .getters<&E::ID>()
            .VALUE(AttackSpeed)
            .VALUE(UnHurt)
            .members<&E::SetGeneralId>()
            .bind<With<int, float>(&E::SetBasicData)>("SetBasicData");
    }
    using E = AttributeEntity;
    // The current position answers to two names, mPosCurrent and PosCurrent, over the same getter
    // and setter. The destination differs: mPosDst can be written, PosDst is a getter alone, and
    // SetPosDst is there as a method too. BasicAtt and buff have no setter, and ChaseTarget has a
    // null getter, so a script can assign it but not read it. ViewAssetPath is a plain field, so
    // two lambdas stand in for its accessors.
    orvan.Class<E>()
        .members<&E::Source, &E::Creator, &E::Side, &E::Category, &E::ComAI, &E::OtherAnimationName, &E::Name,
                 &E::IsAddEnergy>()
        .property<[](const E& entity) -> const std::string& { return entity.ViewAssetPath; },
                  [](E& entity, const std::string& path) { entity.ViewAssetPath = path; }>("ViewAssetPath")
        .property<&E::PosCurrent, &E::SetPosCurrent>("mPosCurrent")
        .property<&E::PosDst, &E::SetPosDst>("mPosDst")
        .property<&E::DstAngle, &E::SetDstAngle>("mDstAngle")
        .VALUE(AttackDamageType)
        .VALUE(astro)
        .VALUE(IsChase)
        .VALUE(IsIgnoreAngle)
        .VALUE(PosCurrent)
        .VALUE(Height)
        .VALUE(AttackType)
        .VALUE(DefenseType)
        .VALUE(Scale)
        .VALUE(DamagePer)
        .VALUE(Critic)
        .VALUE(CritChangeRatio)
        .VALUE(HitRate)
        .VALUE(Dodge)
        .VALUE(PhysicalAttack)
        .VALUE(MagicDefense)
        .VALUE(PhysicalDefense)
        .getters<&E::Hp, &E::HpRatio, &E::ConfigId, &E::TopPoint, &E::HitPoint, &E::PosDst,
                 &E::CheckDamageWithHpPercent, &E::IsSlowDown, &E::BaseSpeed, &E::ChaseTargetId,
                 &E::MagicShield, &E::IsCanReleaseSkill, &E::AnimationState, &E::CurActiveSkill,
                 &E::IsHasActiveSkill, &E::AnimationSpeed, &E::MaxHp, &E::IsCanCastActiveSkill, &E::IsHide>()
        .property<[](const E& entity) { return entity.GetBasicData(); }>("BasicAtt")
        .property<[](const E& entity) { return entity.GetBuff(); }>("buff")
        .property<nullptr, &E::SetChaseTarget>("ChaseTarget")
        .members<&E::InitAttri, &E::ForceClearBuffEffect, &E::GetFaceTarget, &E::SetAutoId,
                 &E::GetCategoryType, &E::AddMagicShield, &E::SafeUpdateRotation>()
        .bind<With<float, float, float>(&E::SetPosition)>("SetPosition")
        .members<&E::Init, &E::SetPosDst, &E::SetHp, &E::SetTimeBubbles, &E::SetMoveSpeed, &E::InitHp,
                 &E::OnRenderInit>()
        .bind<[](E& entity, BattleDatas& datas) { entity.Clear(datas); }>("Clear");
});

const Binding kTowers("Orvan", [](const Module& orvan) {
    orvan.Class<AttributeSkiller>();
    orvan.Class<AttributePlayer>().members<&AttributePlayer::SetColliderSize>();

    using E = AttributeTower;
    // Scripts make towers through New, which goes to BattleFactory::Create. VALUE pastes "Set" in
    // front of the word without changing its case, so VALUE(idleToActFrame) needs a setter called
    // SetidleToActFrame.
    orvan.Class<E>()
        .bind<&BattleFactory::Create<E>>("New")
        .members<&E::IsCheckAutoSkill, &E::idleFrameCount, &E::actStartFrame, &E::ShowUp, &E::TowerIndex,
                 &E::UniqueId, &E::SkillUIPrefab, &E::SkillUIScale, &E::RangeData, &E::SummonPos,
                 &E::listBubbleSkill>()
        .VALUE(idleToActFrame)
        .VALUE(ActAnimFrameLength)
        .VALUE(TalentCastProbablity)
        .VALUE(MaxEnergy)
        .VALUE(CurEnergy)
        .VALUE(CritGrowRatio)
        .VALUE(ExtraDamage)
        .VALUE(EnergyRecovorPerFrame)
        .VALUE(FrozenClickCount)
        .VALUE(Penetration)
        .VALUE(ExtraAOERange)
        .VALUE(ExtraCastProbability)
        .getters<&E::WeaponDict, &E::DecorationDict, &E::FormatViewAssetPath, &E::IsDead,
                 &E::IsFrozenCanClick>()
        .property<[](const E& tower) { return Keep(tower.NormalSkill()); }>("NormalSkill")
        .members<&E::SetSkillBubble, &E::IsActiveSkillValidNow, &E::IsCastingActiveSkill, &E::AddEnergy,
                 &E::SetEnergyEffectID, &E::_genBubbleFirstSkill, &E::_genBubbleSecondSkill, &E::IsEnergyFull,
                 &E::GetActiveSkillCDPercent, &E::TryCastActiveSkill, &E::ChangeShape, &E::AddWeapon,
                 &E::AddDecoration>();
});

const Binding kMonsters("Orvan", [](const Module& orvan) {
    using E = AttributeEnemy;
    // The macro also turns the C++ name into the script's name, so spellings such as
    // HpTiggerSkillPercent and FallingHeihgt are what scripts have to write. Renaming one of these
    // members in C++ renames the script property with it and breaks the scripts that use the old
    // word.
    orvan.Class<E>()
        .VALUE(AudioIDWithMonsterBorn)
        .VALUE(InitBuffId)
        .VALUE(weight)
        .VALUE(DeadType)
        .VALUE(InvisibleAttackCount)
        .VALUE(AttackCountTriggerSkill)
        .VALUE(InvisibleFrames)
        .VALUE(HpTriggerSkill)
        .VALUE(HpTiggerSkillPercent)
        .VALUE(Energy)
        .VALUE(HpTriggerAddSpeedPercent)
        .VALUE(HpAddSpeedPercent)
        .VALUE(FallingHeihgt)
        .VALUE(DeadAudioId)
        .VALUE(HpBarType)
        .VALUE(StandFrameCount)
        .VALUE(StandCDFrameCount)
        .VALUE(ConsumeLife)
        .VALUE(IsEventBrush)
        .VALUE(UseSpecialHp)
        .VALUE(NeedToKill)
        .VALUE(SkillReadyFxId)
        .VALUE(MonsterHitEffectID)
        .members<&E::SetMonsterType, &E::SetShapeShift, &E::SetDamageTypeFactor, &E::SetAsResurrectable,
                 &E::SetAttackPathIndex>();

    using N = AttributeNpc;
    orvan.Class<N>()
        .members<&N::InitFallDownData>()
        .bind<[](N& npc, const Vec3& point, const std::string& fall, const std::string& rise, float speed,
                 float animationSpeed, int frames, int moveFrames) {
            // The script passes seven loose arguments, packed here into one point by position. The
            // order in the braces must follow the order of the struct's fields: the two strings,
            // the two floats and the two ints stand side by side, and swapping a pair would still
            // compile.
            npc.AddFallDownPoint({point, fall, rise, speed, animationSpeed, frames, moveFrames});
        }>("AddFallDownPoint");
    orvan.Class<AttributePieceEnemy>();
});

const Binding kBullets("Orvan", [](const Module& orvan) {
    orvan.Class<AttributeBullet>();
    orvan.Class<AttributeAOEBullet>();
    using S = AttributeSpawnBullet;
    // The alias is S and not E because no VALUE is used here; these four members are bound
    // directly, without a setter pair.
    orvan.Class<S>().members<&S::pos, &S::monsterID, &S::count, &S::distance>();
});

#undef VALUE

// The macro is already undefined at this point, so a property with a setter has to be written out
// in full from here on.
const Binding kSkills("Orvan", [](const Module& orvan) {
    orvan.Class<DamageInfo>().members<&DamageInfo::configId, &DamageInfo::damage, &DamageInfo::Id>();
    orvan.Class<SkillBase>();
    orvan.Class<PVESkill>();
});

} // namespace
} // namespace Orvan::Script
