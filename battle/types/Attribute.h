#pragma once

#include <string>

#include "base/Enum.h"

namespace Orvan {

// Keys of all values and states that an entity carries.
ORVAN_KEYS(
    eAttribute, Null = 0, HP = 1, MaxHp = 2, MoveSpeed = 3, PhysicalAttack = 4, PhysicalDefense = 5,
    MagicAttack = 6, MagicDefense = 7, AttackStateAttribute = 8, DefenseStateAttribute = 9, Scale = 10,
    Height = 11, DamagePer = 12, MagicShield = 13, IsCastSkill = 14, NormalHP = 15, Frozen = 16,
    FrozenTouch = 17, AttackSpeed = 18, HitRate = 19, Dodge = 20, Critic = 21, AntiCritic = 22,
    Penetration = 23, UnHurt = 24, Rebound = 25, Stunning = 26, PVPAttackSpeed = 27, PVPCritRatio = 28,
    AttackRange = 29, AOERange = 30, CastProbability = 31, AddCritFactor = 32, FearTime = 33, AntiHeal = 34,
    Vulnerability = 35, EnergyRecover = 36, ExtraDamage = 37, Charmed = 38, DamageShield = 39,
    NotSelectable = 40, Invincible = 49, ClearSkillCD = 50, HpToAttack = 51, AddEnergyByFirstActiveSkill = 52,
    HealByBeAttacked = 53, AddUnhurtByHpPercent = 54, ReverseForward = 55, DamageShieldByMaxHp = 56,
    DamageShieldByAtkValue = 57, DecreaseActiveSkillCD = 58, AntiAttackRate = 59, AntiAttackProbability = 60,
    MaxHPAndHP = 61, InterruptSkillByHp = 62, IsCanNoAttacked = 63, PVEEnergy = 64, PVEMaxEnergy = 65,
    PVEShapeShift = 66, IsCastActiveSkill = 67, EndPointProtect = 68, EndPointSetHp = 69,
    EndPointShowAndHide = 70, FirstSelectTarget = 71, BuffAddBuff = 72, SuckBloodRate = 73,
    ShareDamageRate = 74, CheckDamageWithHpPercent = 75, AddBuffWithCheckHpPercent = 76, HurtFrame = 77,
    SuckBloodRateCrit = 78, OverloadShield = 79, IncreaseHealRate = 80, OverloadShieldCount = 81,
    HurtFrameFromActiveSkill = 82, ControlImmune = 100, IgnoreDodge = 101,
    IsOnlyCanCastNormalAndDieSkill = 102, HealByAtkValue = 103, ResetActiveSkillCD = 104, AddHpByMaxHp = 105,
    DrawLine = 106, BuffDot = 107, DotIncreaseRate = 108, CalHpByAttack = 109, PVEIsCanFireEntity = 110,
    AddHP = 111, SumGotDamageValue = 112, HealChangeToDamage = 113, damagecoefficient = 114,
    AddHpByMaxHpAndDamagecoefficient = 115, PlayAnim = 116, AttributeEnemyInitBuffId = 117, weight = 118,
    DeadType = 119, timestampTransfer = 120, tsTransferTotalFrame = 121, idEffectOnTransferCompleteFrom = 122,
    idEffectOnTransferCompleteTo = 123, InvisibleAttackCount = 124, AttackCountTriggerSkill = 125,
    InvisibleFrames = 126, mAttackTriggerCount = 127, mInvisibleFrameCount = 128, HpTriggerSkill = 129,
    HpTiggerSkillPercent = 130, CurAttackedCount = 131, Energy = 132, HpTriggerAddSpeedPercent = 133,
    HpAddSpeedPercent = 134, mTakePhyDamageRatio = 135, mTakeMagDamageRatio = 136, FallingHeihgt = 137,
    DeadAudioId = 138, HpBarType = 139, gateLineIndex = 140, StandFrameCount = 141, StandCDFrameCount = 142,
    CurStandFrameCount = 143, CurStandCDFrameCount = 144, StayIdleFrames = 145, mSkillReadyFxId = 146,
    ConsumeLife = 147, IsStateDead = 148, IsTransfering = 149, ImmuneControl = 150, IsEventBrush = 151,
    mResurrectable = 152, UseSpecialHp = 153, IsInvisible = 154, colliderYOffset = 155, IsTakeSlowFrame = 156,
    Knockable = 157, NeedToKill = 158, IsLimit = 159, SkillAnimSpeedFactor = 160, MonsterHitEffectID = 161,
    mVisible = 162, IsInSheepState = 163, NoRotation = 164, NeedShowTotalDamage = 165,
    mIsCanReleaseSkill = 166, IsClearAnimation = 167, NeedSetViewAsFxLayer = 168, IsIgnoreAngle = 169,
    UseDamageTypeFactor = 170, IsChase = 171, HitRadius = 172, mAnimationSpeed = 173, mDstAngle = 174,
    MaskSkillId = 175, mLastDisappearFrame = 176, mDisappearFrame = 177, mDelayFrame = 178, mConfigId = 179,
    AttackDamageType = 180, astro = 181, HideHPBar = 182, ChaseTarget = 183, IsHandleDead = 184,
    DodgeChangeRatio = 200, CritChangeRatio = 201, CritK1 = 202, DodgeK2 = 203, MagicDefenseChangeRatio = 204,
    PhysicalDefenseChangeRatio = 205, KnockWeight = 206, Camp = 207, RefineLevel = 208, Career = 209,
    CareerFireDamageRate = 210, CareerEarthDamageRate = 211, CareerWindDamageRate = 212,
    CareerWaterDamageRate = 213, DebuffDamageRate = 214, AddBuffAtCalcDebuff = 215, Level = 216,
    AddHpBySourceMaxHp = 217, DebuffDamageRateWithCheckCount = 218, AntiHealOther = 219, Taunt = 220,
    ChangeModel = 221, SkillRange = 222, ChangeSkillList = 223, SkillEnergy = 224, StopAnimation = 225,
    PVPActiveSkillEnergy = 226, PVPActiveSkillEnergyRate = 227, DamageType = 228, BuffTriggerEffect = 229,
    ReBornOnBuff = 230, searchRanage = 231, BuffPlayAnimNow = 232, Sign = 500, AudioIDWithMonsterBorn = 501,
    Config = 50000)

namespace UtilBattle {

// A label for the key: a fixed one, else its name, else the number.
std::string GetAttributeNameByType(int type);

} // namespace UtilBattle

} // namespace Orvan
