#pragma once

#include "base/Enum.h"

namespace Orvan {

// What a skill does: each kind has a class of its own. PVP kinds start at 100, passive ones at 1000.
ORVAN_ENUM(eSkill, MeleeAttack = 1, RangedAttack = 2, Summon = 3, ExecuteBuff = 4, MonsterSummon = 5,
           InfectAttack = 6, SummonObstacle = 7, SkillRepeat = 8, MonsterDevour = 9, SummonGate = 10,
           SummonAlly = 11, ManyBullet = 12, BulletSpawn = 13, Sacrifice = 14, SummonAndFly = 15,
           SelfDestroy = 16, AffectOnGrid = 17, Laser = 18, SummonAffect = 19, TriggerSummonMonster = 20,
           MultipleBullet = 21, ScrapeByDirection = 22, ScrapeHorizontal = 23, ScrapeByTargetPosition = 24,
           IncludeOther = 25, MultipleAOE = 26, EightDirScrape = 27, FindLifeLink = 28, FanSplit = 29,
           CreateAffectAtBirthPoint = 30, BulletSpawnAtPos = 31, FanScrapeByTargetDirection = 32,
           Resurrection = 33, SkillMonsterBreathing = 34, ScrapeByTarget = 35, BoomerangScrape = 36,
           SpinningBall = 37, ScrapeByFaceToDirection = 38, PVPMeleeAttack = 100, PVPRangeAttack = 101,
           PVPHeal = 102, PVPSelfMutilation = 103, PVPSelfExplode = 104, PVPSetHp = 105, PVPMissile = 106,
           PVPMultipleAttack = 107, PVPReborn = 108, PVPFixBulletCount = 109, PVPSkillAngel = 110,
           PVPSpecialAttack = 111, PVPSetHpTrigger = 112, PVPFixBulletFromAtk = 113,
           PVPSkillScrapeBullet = 114, PVPCloneSelf = 115, PVPSkillCreateOrThrowBullet = 116,
           PVPSkillAOEBulletByBulletCollection = 117, PVPRebornWithClear = 118,
           PVPPassiveSkillRandomReduceActiveSkillCD = 1000, PassiveSkillTriggerRepeatCurSkill = 1001,
           PassiveSkillTriggerBulletCollectionAddBuff = 1002, PassiveSkillTriggerForceNextCast = 1003,
           PassiveSkillTriggerAddBuffToOtherSideTarget = 1004, PassiveSkillAntiAttack = 1005,
           PassiveAddHpTriggerBuffTarget = 1006, PassiveSkillAddBuffWhenEnemyDead = 1007,
           PassiveSkillTriggerAddBuffToSelf = 1008, PassiveSkillTriggerAddBuffWhenHurt = 1009,
           PassiveSkillTriggerAddBuffWhenHurtWithCritical = 1010,
           PassiveSkillTriggerAddBuffWhenGetAttack = 1011, PassiveSkillTriggerGetAttack = 1012)

ORVAN_ENUM(eSkillType, Static = 0, TowerNormalSkill = 1, Talent = 2, SpecialTalent = 3, PVPActiveSkill = 5,
           PVPNormalSkill = 7, PVPTalent = 8, ActiveSkill1 = 9, ActiveSkill2 = 10, PVPIllusions = 25,
           PVPHolyWords = 26)

// When a skill runs; skills lie on their owner in groups of these.
ORVAN_ENUM(eSkillTriggerType, NormalSkill = 0, ProbabilitySkill = 1, DieSkill = 2, BattleStart = 3,
           DeadlyHit = 4, BuffHpTrigger = 5, CastTrigger = 6, Active = 7, Passive = 8,
           HpChangeTriggerSkill = 9, Round = 10, Null = 999, EndPointSingleUse = 1001,
           EndPointDamageSkill = 1002, CDSkills = 1003, ArtifactSkill = 1500, HpTriggerSkill = 2000)

ORVAN_ENUM(eCastType, ReselectTarget = 0, CurSelectPos = 1, CurSelectedTarget = 2, OnlySelf = 3, SelfAOE = 4,
           ScrapeByDirection = 5, HorizontalScrape = 6, EightDirByPoint = 7, SelectTower = 8, FanSplit = 9)

// What a PVE skill waits for before its next cast.
ORVAN_ENUM(eSkillCastType, SkillCD = 0, SkillPoint = 1, Energy = 2)

// What happens at every n-th cast. PVP kinds start at 100.
ORVAN_ENUM(eAttackCountTrigger, None = 0, Knock = 1, AllyBuff = 2, Crit = 3, AllyBuffWithTimeCheck = 4,
           SplitBullet = 5, HitBuff = 6, CastAnotherSkill = 7, AddDamageByRatio = 8,
           CastAnotherSkillWithCount = 9, CastAnotherSkillForEveryType = 10, AddRandomBuff = 11,
           AttackAddHpByAtkValue = 100, ChangeTargetConfigID = 101, BeAttackedAddHpByLostHp = 102,
           SkillIntervalDelHpToAtk = 104, AddAtkByCurHp = 106, IncreaseDamageOnSameTarget = 107,
           TriggerMultipleAttack = 108, Bounce = 109, DoRealDamage = 111, HitRandomBuff = 112,
           KeepBuffByLockonTarget = 115, AddDamageMark = 116, IgniteDamageMark = 117, ForceCrit = 118,
           AddBuffOnDamage = 120, AddAllyBuffByHitTarget = 121, BeAttackedAddDamage = 122,
           CastSkillByHpPercent = 123, SecondAttack = 124, AddHpByDamage = 125, AddHpToWeakestAllyByAtk = 126,
           RemoveGoodBuff = 127, AddSelfBuffOnKillEnemy = 128, RemoveRandomAllyDebuff = 129, TurnSheep = 130,
           AddBuffOrAddDamage = 131, CastAnotherSkillByProbability = 133, AttackAddHpByHP = 134,
           CastAnotherSkillByDefHP = 135, AddBuffWhenKillEnemy = 136,
           DecreaseActiveSkillCDWhenKillEnemy = 137, ResetDebuffDuration = 138,
           AddBuffIfTargetHasDebuff = 139, ForceCritIfTargetHasDebuff = 140)

ORVAN_ENUM(eAttackDamageType, None = 0, PhysicalAttack = 1, MagicAttack = 2, PhyCombineMag = 3,
           IgnoreDefense = 4, BaseOnDefense = 5, PhyTrueDamage = 6, MagTrueDamage = 7)

ORVAN_ENUM(eDamageFormula, AddDamageMark = 100, IncreaseHpByHpPercent = 101)

ORVAN_ENUM(eActiveSkillMaskType, Normal = 0, SameSide = 1, OtherSide = 2)

// The moment at which a trigger effect runs.
ORVAN_ENUM(eTriggerTimeType, SkillCast = 1, DamageAddBuff = 2, Damage = 3, DamageCalc = 4, HealAction = 5,
           BuffUpdate = 6)

// What a trigger effect does.
ORVAN_ENUM(eTriggerType, MonsterGoto = 1, EndPointHp = 2, NeedGeneralId = 3, AddBuffByCamp = 4,
           AddBuffWithSelectTarget = 5, Reborn = 6, AddHPWithDamage = 7, AddDamage = 8,
           AddBuffWithCondition = 9, DecreaseCDWithSelectTarget = 10, AddComAttackDamage = 11,
           TriggerActionBuffDotAndTransfer = 12, TriggerActionBuffCopy = 13, TriggerActionFlash = 14,
           TriggerActionPush = 15)

} // namespace Orvan
