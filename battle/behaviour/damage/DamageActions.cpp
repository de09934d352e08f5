/*
 * Turns the hits of a bullet into lost hit points and all that follows from them.
 * ActionDamageEnemy::OnEnter reads the list of targets from the entity's ComAttack, gives towers
 * their buffs, and sends each enemy to DamageBy, at once or spread over time. DamageBy notes the
 * hit in the target's ComBeAttack, and Damage then works out the amount, writes it to the target's
 * ComDamage and has PVEDamageUtil apply it. Applying damage can remove entities, so a target is
 * held by a Ref and tested before it is used again. Affects take a simpler way and lose one hit
 * point per hit.
 */
#include "battle/behaviour/damage/DamageActions.h"

#include "battle/behaviour/damage/PVEDamageUtil.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/pve/views/ITutorial.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/components/ComAttack.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/UtilMath.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using Config::ConfigMgr;
using UtilBattle::GetFrameByTime;

namespace {

bool IsGone(const AttributeBase& entity) {
    return entity.IsDead() || entity.IsDeleteFun();
}

// The entry for the target's defence type.
template <class T>
float OfDefenseType(const std::vector<T>& list, const AttributeEntity& def, float fallback) {
    // Defence types count from 1, so type 2 reads the second entry. Type 0 becomes a huge index
    // through the cast and gets the fallback, just like a type beyond the end of the list.
    const auto index = static_cast<std::size_t>(def.DefenseType() - 1);
    return index < list.size() ? static_cast<float>(list[index]) : fallback;
}

bool RollCrit(const PVESkill& skill, const AttributeTower* tower) {
    // When the count of attacks is due, the hit is critical without a roll.
    if (skill.atkCountType == eAttackCountTrigger::Crit && skill.IsTriggerAtkCount()) return true;
    // Critic is in ten-thousandths: 2500 with a CritChangeRatio of 0.1 makes a chance of 0.35. An
    // attack that does not come from a tower has a chance of 0.
    return PRandom::CalcCrit(tower ? tower->Critic() * 0.0001f + tower->CritChangeRatio() : 0);
}

int Times(float factor, int damage) {
    // The fraction is cut off, not rounded: half of 3 is 1. The factors are applied one after the
    // other, so another order can give another result.
    return TruncToInt(factor * static_cast<float>(damage));
}

// What the attack does with the skill's own factors.
int SkillDamage(const AttributeEntity& atk, const AttributeEntity& def, const PVESkill& skill,
                const Config::ConfigItemCfgDamage* rule, float firm) {
    // With a base of 100, a factor of 1.5 for the defence type and a firm part of 20, the damage
    // is 170. The firm part is added after defence and factor and is not changed by them here.
    const int base = PVEDamageUtil::GetDamage(skill.DamageType, atk, def, rule ? rule->defenseRatio : 1);
    const int byRow = Times(OfDefenseType(skill.Config().skillDamage, def, 1), base);
    const int damage = TruncToInt(firm + static_cast<float>(byRow));
    if (skill.atkCountType != eAttackCountTrigger::AddDamageByRatio || !skill.IsTriggerAtkCount())
        return damage;
    // consumehp serves as a percentage of the damage here: 150 turns 170 into 255.
    return TruncToInt(skill.Config().consumehp * static_cast<float>(damage) / 100);
}

// More for every part of its hit points that the target has lost.
int LostHpDamage(const Config::ConfigItemCfgSkill& row, AttributeEntity& def, int damage) {
    // The last two tests also keep the divisions below from dividing by zero.
    if (row.addDamageByRatio <= 0 || row.addDamageStep == 0 || def.MaxHp() <= 0) return 0;
    const auto most = static_cast<float>(def.MaxHp());
    const int lost = TruncToInt(static_cast<float>(def.MaxHp() - def.Hp()) / most * 100);
    // Steps are not whole numbers. A target at 150 of 200 has lost 25 percent, which is 2.5 steps
    // of 10; with addDamageByRatio at 4, a damage of 100 gains 10.
    const float steps = static_cast<float>(lost) / static_cast<float>(row.addDamageStep);
    return TruncToInt(static_cast<float>(row.addDamageByRatio) * 0.01f * static_cast<float>(damage) * steps);
}

// What the level and the target make of it.
int TakenDamage(const AttributeEntity& def, const PVESkill& skill, int damage) {
    const float immune = BattleProxy::Instance().MonsterImmuneSkillDamage;
    // The level's immunity spares a tower's normal skill. At 0.25 another skill's 100 becomes 75,
    // and only then does the target's own ratio apply.
    if (immune > 0 && !skill.IsTowerNormalSkill) damage -= Times(immune, damage);
    if (!def.UseDamageTypeFactor()) return damage;
    if (skill.DamageType == eAttackDamageType::MagicAttack) return Times(def.TakeMagDamageRatio(), damage);
    if (skill.DamageType == eAttackDamageType::PhysicalAttack) return Times(def.TakePhyDamageRatio(), damage);
    // Damage of the other types, true damage among them, passes without a ratio.
    return damage;
}

// An active skill's damage is shown as one sum.
void AddToTotal(AttributeEntity& atk, AttributeEntity& def, const PVESkill& skill, int damage) {
    if (!skill.IsCheckTotalDamage()) return;
    const Vec3 point = def.TopPoint();
    if (atk.NeedShowTotalDamage())
        IBattleViews::Get().AddSkillDamage(atk, skill.SkillConfigId, damage, point);
    if (auto* affect = AsKind<AttributeAffect>(&atk)) affect->AddDamage(point, damage);
}

// Away from the one it comes from. But a sweep throws along its way, a boomerang always along its way out,
// and an area that lies around its aim throws away from there.
Vec3 WayOfThrow(const AttributeBullet& bullet, const AttributeEntity& source, const Vec3& target) {
    using enum eRangeType;
    constexpr float kMiddle = 0.5f;
    const auto* boomerang = AsKind<AttributeBoomerang>(&bullet);
    if (boomerang && boomerang->IsBackward) return -boomerang->MoveDir;
    if (const auto* sweep = AsKind<AttributeScraperByDirectionBullet>(&bullet)) return sweep->MoveDir;
    const auto* area = AsKind<AttributeAOEBullet>(&bullet);
    const bool isAround =
        area && (area->RangeType == Circle || area->RangeType == Rect || area->RangeType == Ring);
    const Vec3 middle = bullet.Place();
    // Close to the middle of the area the difference would be almost zero and give no useful
    // direction, so within half a unit the target is thrown away from the source instead.
    const bool isAside = isAround && UtilMath::PointDistanceIgnoreY(middle, target) > kMiddle;
    return target - (isAside ? middle : source.PosCurrent());
}

void CheckThrow(const AttributeBullet& bullet, const AttributeEntity& source, AttributeEntity& def) {
    const auto* row = bullet.Row();
    ComBeAttack* hit = def.BeAttack.get();
    if (!row || !hit) return;
    // IsKnockValid counts only for the living; a dead target takes deadKnock whatever the roll has
    // said.
    const int knock = hit->IsKnockValid ? row->knock : 0;
    const int id = def.IsDead() ? row->deadKnock : knock;
    if (id <= 0 && !def.IsDead()) return; // another shot may throw it in this tick
    // For a dead target a zero is written too and replaces a throw noted earlier, while a living
    // one has left above and keeps it.
    hit->KnockId = id;
    hit->KnockWay = WayOfThrow(bullet, source, def.PosCurrent());
}

void ReportDeath(const AttributeEntity& def, const PVESkill& skill) {
    const auto info = std::make_shared<PVEMonsterDeadInfo>();
    info->skillId = skill.SkillConfigId;
    info->monsterConfigId = def.ConfigId();
    Facade::Channel(NotifyCtrl).DispatchCSAndLua(ConstCtrl::MonsterDeadBySkillIdEvent, info);
}

void CheckAddAttackMark(AttributeEntity& target, AttributeBullet* bullet) {
    const auto* row = bullet ? bullet->Row() : nullptr;
    if (row && row->bulletMark != 0) IBattleViews::Get().ShowHitMark(target, *bullet, row->bulletMark);
}

void CheckSlowFrameEffect(AttributeEntity& atk, AttributePlayer& def, const Config::ConfigItemCfgSkill& row) {
    const int hurtFrames = GetFrameByTime(row.slowFrameTimeForDefend);
    if (row.slowFrameTime > 0) {
        IBattleViews& views = IBattleViews::Get();
        views.SetSlowFrame(atk, GetFrameByTime(row.slowFrameTime), row.slowFrameRatio);
        if (def.IsTakeSlowFrame()) views.SetSlowFrame(atk, hurtFrames, row.slowFrameForDefend);
    }
    if (def.BeAttack) def.BeAttack->SetHurtFrame(hurtFrames);
}

} // namespace

void ActionDamageEnemy::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    const ComAttack* com = entity.Attack.get();
    auto* bullet = com ? AsKind<AttributeBullet>(datas.GetEntity(com->BulletId)) : nullptr;
    auto* attacker = com ? AsKind<AttributeEntity>(com->Attack) : nullptr;
    if (!bullet || !attacker || !bullet->SourceSkill) return;
    // The copy keeps the skill alive for the loops below, and the delayed hits capture it as well.
    const std::shared_ptr<PVESkill> skill = bullet->SourceSkill;
    Presentation::PlayCamShake(skill->CamShakeIdForHit, skill->CamShakeDelayForHit);
    const auto* row = bullet->Row();
    if (!row) return;
    // One roll holds for the whole bullet, so its targets do not each get their own chance.
    const bool knock = PRandom::CalcKnock(row->knockProbability);

    const std::vector<Ref<AttributeBase>>& list = com->GetDamageList();
    int monsters = 0;
    for (std::size_t i = 0; i < list.size(); ++i) {
        if (list[i] && list[i]->Is(EntityKind::Enemy)) ++monsters;
        auto* tower = AsKind<AttributeTower>(list[i]);
        if (!tower) continue;
        BuffMgr::AddBuffByCastTarget(skill->SkillConfigId, *attacker, *tower, skill.get(), datas);
        EffectCreation::CreateHit(&entity, tower, skill->SkillConfigId);
    }
    // The attacker learns the number of enemies before the first of them is hit.
    if (attacker->Attack) attacker->Attack->SetMultipleAttackFactor(monsters);

    const int step = row->ejectionTime > 0 ? GetFrameByTime(row->ejectionTime) : 0;
    for (std::size_t i = 0; i < list.size(); ++i) {
        // The entry is tested again here, since an earlier hit in this loop may have removed the
        // entity.
        if (!list[i] || !list[i]->Is(EntityKind::Enemy)) continue;
        const int id = list[i]->ID();
        if (step <= 0) {
            DamageBy(id, bullet, attacker, knock, *skill, datas);
            continue;
        }
        // The delay follows the place in the list, in which other entities count too: with a step
        // of 3 frames and a tower in second place, the enemies in first and third place are hit
        // after 0 and 6 frames. Target and attacker may be gone by then, so the target is kept as
        // an ID, which DamageBy looks up again, and the attacker as a Ref.
        bullet->HitLater(static_cast<int>(i) * step, [=, &datas, by = Ref<AttributeBase>(attacker)] {
            DamageBy(id, bullet, by.get(), knock, *skill, datas);
        });
    }
}

void ActionDamageEnemy::DamageBy(int defenseId, AttributeEntity* bullet, AttributeBase* attacker,
                                 bool knockDamage, PVESkill& skill, BattleDatas& datas) {
    AttributeEntity* def = datas.GetEntity(defenseId);
    auto* atk = AsKind<AttributeEntity>(attacker);
    if (!def || !atk) return;
    if (def->Is(EntityKind::Affect)) return ActionDamageAffect::DamageAffect(*def);
    if (!def->IsHurtable() || IsGone(*def)) return;

    // This must be filled in before Damage, because CheckThrow reads IsKnockValid there. A skill
    // whose count of attacks is due for a knock does not need the bullet's roll.
    if (ComBeAttack* hit = def->BeAttack.get()) {
        hit->SetBulletAttack(bullet, atk, def);
        hit->IsKnockValid =
            knockDamage || (skill.atkCountType == eAttackCountTrigger::Knock && skill.IsTriggerAtkCount());
        hit->SkillId = skill.SkillConfigId;
    }
    const Ref<AttributeEntity> hit(def);
    Damage(*atk, *def, AsKind<AttributeBullet>(bullet), skill, datas);
    if (!hit) return;
    CheckAddAttackMark(*def, AsKind<AttributeBullet>(bullet));
    if (auto* player = AsKind<AttributePlayer>(def)) CheckSlowFrameEffect(*atk, *player, skill.Config());
    // Damage returns nothing, so the mark and these buffs also follow a hit that the target has
    // dodged.
    BuffMgr::AddBuffByCastTarget(skill.SkillConfigId, *atk, *def, &skill, datas);
}

void ActionDamageEnemy::Damage(AttributeEntity& atk, AttributeEntity& def, AttributeBullet* bullet,
                               PVESkill& skill, BattleDatas& datas) {
    // The hit is credited to the source of the attacker, for instance a tower. Hit rate, crit
    // chance and AtkId come from it, while the attack itself is reckoned with atk.
    AttributeEntity* source = atk.Source.get();
    if (!source || source->IsDeleteFun()) return;
    if (PRandom::CalcPVEDodge(source->HitRate(), def.Dodge()) || IsGone(def)) return;
    ComDamage* com = def.Damage.get();
    if (!com) return;

    const Config::ConfigItemCfgSkill& row = skill.Config();
    // A skill without a damage row leaves rule null; SkillDamage then takes a defence ratio of 1,
    // and the growth for repeated hits is left out.
    const auto* rule = row.damageId > 0 ? ConfigMgr::GetDamage().GetItem(row.damageId) : nullptr;
    const AttributeTower* tower = AsKind<AttributeTower>(source);
    const float firm = OfDefenseType(row.firmDamage, def, 0);
    int damage = SkillDamage(atk, def, skill, rule, firm);
    // RollCrit comes first, so the roll is made even when critical hits are switched off.
    const bool isCrit =
        RollCrit(skill, tower) && !BattleProxy::Instance().IsForceNoCrit && !ITutorial::Get().IsRunning();
    // crit_rate is a multiplier and not a chance: 1.5 with a growth of 0.5 doubles the damage, the
    // firm part included.
    if (isCrit) damage = Times(row.crit_rate + atk.GetCritGrowRatio(), damage);
    damage = PVEDamageUtil::CheckDamageFormulation(atk, def, bullet, skill, damage, firm);
    if (bullet) damage = bullet->CalculateTargetDamage(damage, def);
    damage = atk.ModifyTargetDamageAsAttacker(damage, def, rule);
    auto* affect = AsKind<AttributeAffect>(&atk);
    if (affect && rule) { // besides what it has just done itself
        // Add is called for this target only after the hit, so the 1 stands for the current one.
        // With a danageCountRatio of 0.5 and one hit on record, hits is 2 and 100 becomes 200.
        const auto hits = static_cast<float>(affect->GetDamageRecord(def.ID()) + 1);
        damage = Times(rule->danageCountRatio * hits + 1, damage);
    }
    // The target's hit points are still those from before this hit, so its own damage does not
    // count as lost.
    damage += LostHpDamage(row, def, damage);
    damage = TakenDamage(def, skill, damage);
    // Added after immunity and ratios, so that neither reduces it.
    if (tower && tower->ExtraDamage() > 0) damage += TruncToInt(tower->ExtraDamage());

    // PVEDamageUtil::Damage gets only the target, so all it should know about the hit has to stand
    // in this component before the call.
    com->IsDamage = true;
    com->damage = PVEDamageUtil::FixedDamageByDef(def, damage);
    com->AtkId = source->ID();
    com->IsCrit = isCrit;
    com->IsArtifact = source->Is(EntityKind::ArtifactSkill);
    com->IsTalent = skill.IsTalentSkill();
    com->IsTrueDamage = skill.DamageType == eAttackDamageType::PhyTrueDamage ||
                        skill.DamageType == eAttackDamageType::MagTrueDamage;
    // The sum needs the target's top point, so it is updated while the target surely still exists.
    AddToTotal(atk, def, skill, com->damage);
    const Ref<AttributeEntity> hit(&def);
    PVEDamageUtil::Damage(def, datas);
    if (!hit) return; // the scripts have cleared the battle

    if (bullet) CheckThrow(*bullet, *source, def);
    if (def.Hp() <= 0) ReportDeath(def, skill);
    if (row.hitAffect > 0) {
        AttributeAffect* left =
            EffectCreation::CreateAffectByAffectId(&skill, &atk, &def, def.PosCurrent(), row.hitAffect);
        if (left) left->SetChaseTarget(&def);
    }
    // Only now, so that the reckoning above saw just the earlier hits.
    if (affect) affect->Add(def.ID());
    if (def.IsDead()) BuffMgr::AddBuffByKillMonster(skill.SkillConfigId, atk, def, &skill, datas);
}

void ActionDamageAffect::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    const ComAttack* com = entity.Attack.get();
    if (!com) return;
    for (const Ref<AttributeBase>& target : com->GetDamageList())
        if (auto* affect = AsKind<AttributeAffect>(target)) DamageAffect(*affect);
    auto* bullet = AsKind<AttributeBullet>(datas.GetEntity(com->BulletId));
    // A bouncing bullet is left out, so this hit does not mark it as exploded.
    if (bullet && bullet->Category != eEntityCategory::BulletBounce) bullet->IsExploded = true;
}

void ActionDamageAffect::DamageAffect(AttributeEntity& affect) {
    // The strength of the attack plays no part: an affect with 3 hit points withstands two hits
    // and falls to the third.
    if (!affect.IsDead()) affect.AddHp(-1, nullptr, false);
}

} // namespace Orvan
