/*
 * Carries out a bullet's explosion in two stages that share the target list in the bullet's
 * `Attack`. The first stage fills that list, with the chased target or with all that a search of
 * the area finds, and spreads the row's extra effect to monsters near the chased one. The second
 * stage reads the list, so it must come later: it throws monsters back, leaves ground areas and
 * strips buffs, at once or target by target over several frames. Most of the choices come from the
 * bullet's row and the skill's row.
 */
#include "battle/behaviour/damage/ExplodeActions.h"

#include "battle/behaviour/skills/Directions.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/behaviour/states/PathStates.h"
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/EntityCreation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComShape.h"
#include "battle/pve/components/TriggerHpChange.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComAttack.h"
#include "core/log/Logger.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/UtilMath.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using Config::ConfigMgr;
using UtilBattle::GetFrameByTime;

namespace {

// An entity of another kind ends the step with an exception, so the callers can use the result
// without a test.
AttributeBullet& BulletOf(AttributeEntity& entity) {
    if (auto* bullet = AsKind<AttributeBullet>(&entity)) return *bullet;
    throw InvalidCast("only bullets explode: " + entity.ToText());
}

// The bullet's row; one of defaults when the table has none.
const Config::ConfigItemCfgBullet& RowOf(const AttributeEntity& bullet) {
    // Static, because callers keep the returned reference; they need no null test either.
    static const Config::ConfigItemCfgBullet none;
    const auto* row = ConfigMgr::GetBulletConfig().GetItem(bullet.ConfigId());
    return row ? *row : none;
}

// Collects first and leaves the effects to the caller, so that no buff or knock is applied while
// `ForEach` is still walking the monsters.
std::vector<AttributeEntity*> GetEnemiesInRange(const AttributeBullet& bullet, float radius,
                                                const AttributeEntity& exclude, BattleDatas& datas) {
    std::vector<AttributeEntity*> enemies;
    datas.Attacks.ForEach([&](AttributeEntity& enemy) {
        if (&enemy == &exclude || enemy.IsDead()) return;
        // Height does not count, and a monster exactly at the radius is outside.
        if (UtilMath::PointDistanceIgnoreY(enemy.PosCurrent(), bullet.Place()) < radius)
            enemies.push_back(&enemy);
    });
    return enemies;
}

// In the row, 0 is the radius, 1 the effect and the rest its parameters. The indices are not
// tested here: `CheckSpreadEffect` has to check the length first.
void Spread(eSpreadEffect effect, const std::vector<int>& row, AttributeBullet& bullet,
            AttributeEntity& enemy, BattleDatas& datas) {
    switch (effect) {
    case eSpreadEffect::AddBuff:
        if (bullet.Source) BuffMgr::AddBuff(row[2], *bullet.Source, enemy, bullet.SourceSkill.get(), datas);
        break;
    case eSpreadEffect::Knock:
        StateKnock::KnockEnemyWithKnockId(row[2], AsKind<AttributeEnemy>(&enemy), bullet.Place());
        break;
    case eSpreadEffect::TurnSheep:
        enemy.AddTrigger<TriggerHpChange>();
        enemy.CheckAndAddComp<ComSheep>()->InitSheepData(row[2], row[3], row[4], row[5], row[6], row[7]);
        break;
    default:
        break;
    }
}

} // namespace

void ActionExplodeSingleDamage::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    AttributeBullet& bullet = BulletOf(entity);
    AttributeEntity* target = datas.GetChaseTarget(bullet);
    if (bullet.Attack) bullet.Attack->AddDamageTarget(target);
    CheckSplit(bullet, target);
    CheckSpreadEffect(bullet, datas);
}

void ActionExplodeSingleDamage::CheckSplit(AttributeBullet& bullet, AttributeEntity* target) {
    // Parts are created from the shooter and its skill, so a bullet that lacks either can't split.
    if (!bullet.IsSplitBullectWithFirstHit || !bullet.Source || !bullet.SourceSkill) return;
    const Vec3 from = bullet.Source->PosCurrent();
    // Takes the shooter's height, which makes the direction below level. From (0, 1, 0) to an
    // explosion at (3, 5, 4) it is (0.6, 0, 0.8).
    const Vec3 start{bullet.Place().x, from.y, bullet.Place().z};
    const Vec3 direction = (start - from).Normalized();
    PVESkill& skill = *bullet.SourceSkill;
    const std::vector<int>& ids = skill.Config().bulletList;
    const int count = static_cast<int>(ids.size());
    // One part for each id in the skill's list, each turned by its own angle of the fan.
    for (int i = 0; i < count; ++i) {
        auto* part = EntityCreation::CreateScrapeBullet<AttributeScraperByDirectionBullet>(
            *bullet.Source, skill, At(ids, i), start, TurnOnGround(direction, FanAngle(i, count)),
            skill.GetMainBulletRenderData(), 0);
        // The parts start where the target stands. Sweeping bullets skip whom they find in
        // `AttackedEntities`, so this keeps the parts from hitting it a second time.
        if (target) part->AttackedEntities.push_back(target->ID()); // by the shot itself
    }
}

void ActionExplodeSingleDamage::CheckSpreadEffect(AttributeBullet& bullet, BattleDatas& datas) {
    const std::vector<int>& row = RowOf(bullet).spreadBuff;
    if (row.empty()) return;
    // A row with a radius alone gets effect 0 here and then fails the length test below, so it is
    // logged and not applied.
    const auto effect = static_cast<eSpreadEffect>(row.size() > 1 ? row[1] : 0);
    // The sheep effect reads up to index 7, the others up to index 2.
    if (row.size() < (effect == eSpreadEffect::TurnSheep ? 8u : 3u)) {
        return Logger::LogError("子弹" + ToText(bullet.ConfigId()) + "配置spreadBuff 参数错误 ");
    }
    // The chased target is the one monster left out of the spread. When it is gone, nothing
    // spreads at all, even after an area explosion.
    const AttributeEntity* center = datas.GetChaseTarget(bullet);
    if (!center) return;
    for (AttributeEntity* enemy : GetEnemiesInRange(bullet, static_cast<float>(row[0]), *center, datas))
        Spread(effect, row, bullet, *enemy, datas);
}

void ActionExplodeAOEDamage::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    const auto* bullet = AsKind<AttributeAOEBullet>(&entity);
    if (!bullet || !bullet->Attack) return;
    const int id = RowOf(*bullet).explodeTarget;
    const auto* target = ConfigMgr::GetTargetConfig().GetItem(id);
    const TargetResult found =
        NewTargetMgr::GetTargets(entity, datas, id, target ? target->num : 0, bullet->RangeWidth,
                                 bullet->RangeHeight, bullet->RangeType, bullet->Place(), false);
    // Targets noted before the explosion must go, or they would be hit wherever they stand now.
    bullet->Attack->Clear();
    for (AttributeEntity* enemy : found)
        bullet->Attack->AddDamageTarget(enemy);
    ActionExplodeSingleDamage::CheckSpreadEffect(BulletOf(entity), datas);
}

namespace {

// Throws a light monster back, now and then.
void CheckReturnDistance(AttributeEntity& defender, const Config::ConfigItemCfgSkill& row) {
    constexpr int kTooHeavy = 200;
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&defender);
    if (!monster || monster->weight() > kTooHeavy) return;
    // The chance is rolled only for skills that have a distance, so the other skills use up no
    // random number.
    if (row.returnDistance > 0 && PRandom::IsVaild(static_cast<float>(row.returnProbability)))
        ActionExplodeResult::DoMonsterReturn(*monster, row);
}

// What an explosion there does to one target, besides the damage.
void HitOne(AttributeBullet& bullet, const Vec3& place, int defenseId, BattleDatas& datas) {
    // Looked up by id, because a delayed hit runs frames later, when the target may be dead or
    // removed.
    AttributeEntity* defender = datas.GetEntity(defenseId);
    if (!defender || defender->IsDead() || defender->IsDeleteFun() || !bullet.SourceSkill) return;
    // This area belongs to one target, so there is one for each hit; `isExplodeAffect` leaves a
    // single one for the whole explosion.
    if (RowOf(bullet).isDamageAffect == 1)
        EffectCreation::CreateAffect(bullet.SourceSkill.get(), bullet, defender, place);
    CheckReturnDistance(*defender, bullet.SourceSkill->Config());
}

// Leaves a ground area on some of the targets.
void CheckAddRndAffect(AttributeBullet& bullet, const std::vector<int>& row, const ComAttack& attack) {
    // The row holds the area's id and then how many targets get one.
    if (row.size() < 2 || !bullet.Source) return;
    // A copy, since picked targets are erased from it while the attack's own list has to stay
    // whole.
    std::vector<Ref<AttributeBase>> pool = attack.GetDamageList();
    // No target is picked twice: with three in the pool and a count of 5, three picks are made. An
    // entry that is no entity uses up a pick too.
    for (int left = row[1]; left > 0 && !pool.empty(); --left) {
        const auto place = pool.begin() + PRandom::PVERange(0, static_cast<int>(pool.size()));
        auto* target = AsKind<AttributeEntity>(*place);
        // `place` is invalid from here on. `target` stays usable because the attack's list still
        // holds it.
        pool.erase(place);
        AttributeAffect* affect =
            target ? EffectCreation::CreateAffectByAffectId(bullet.SourceSkill.get(), bullet.Source.get(),
                                                            target, bullet.Place(), row[0])
                   : nullptr;
        if (affect) affect->SetChaseTarget(target);
    }
}

// Takes good buffs away, once in so many seconds.
void CheckRemoveBuff(PVESkill& skill, const ComAttack& attack, BattleDatas& datas) {
    const int now = BattleModel::Instance().Now;
    // The stored frame itself still blocks: set to 160, the next removal can come at 161.
    if (skill.atkCountType != eAttackCountTrigger::RemoveGoodBuff || skill.NextRemoveBuffTriggerTime >= now)
        return;
    bool isRemoved = false;
    const std::vector<Ref<AttributeBase>>& list = attack.GetDamageList();
    for (std::size_t i = 0; i < list.size(); ++i) {
        AttributeBase* target = list[i].get();
        ComBuff* buffs = target ? target->GetBuff() : nullptr;
        // `|=` and not `||`, which would stop clearing buffs after the first target that lost one.
        if (buffs) isRemoved |= buffs->ClearPositiveBuff(*target, datas);
    }
    // The wait begins only when a buff was really taken, so an explosion among targets without
    // good buffs doesn't use it up.
    if (isRemoved) {
        skill.NextRemoveBuffTriggerTime = now + GetFrameByTime(static_cast<float>(skill.atkCountTrigger));
    }
}

void Explode(AttributeBullet& bullet, BattleDatas& datas) {
    ComAttack* attack = bullet.Attack.get();
    if (!attack) return;
    attack->SetBulletAttack(&bullet, attack->Attack.get(), attack->SelectDefense.get());
    const Config::ConfigItemCfgBullet& row = RowOf(bullet);
    const int step = row.ejectionTime > 0 ? GetFrameByTime(row.ejectionTime) : 0;
    const std::vector<Ref<AttributeBase>>& list = attack->GetDamageList();
    // With no target there are no random areas and no lost buffs, but the caller still plays the
    // sound and shows the effects.
    if (list.empty()) return;
    for (std::size_t i = 0; i < list.size(); ++i) {
        if (!list[i]) continue;
        // Keeps the id and the place by value, as target and bullet may have changed by the time
        // it runs. The bullet and `datas` are references and must still exist then.
        const auto hit = [id = list[i]->ID(), &datas, &bullet, place = bullet.Place()] {
            HitOne(bullet, place, id, datas);
        };
        if (step <= 0) {
            hit();
        } else {
            // With a step of 5 frames the targets are hit after 0, 5 and 10 frames. A null entry
            // leaves its gap, since the delay goes by index.
            bullet.HitLater(static_cast<int>(i) * step, hit);
        }
    }
    // Not delayed with the hits: areas and lost buffs come at once, even when the targets are
    // struck one after the other.
    CheckAddRndAffect(bullet, row.aoeRndAffect, *attack);
    if (bullet.SourceSkill) CheckRemoveBuff(*bullet.SourceSkill, *attack, datas);
}

} // namespace

void ActionExplodeResult::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    AttributeBullet& bullet = BulletOf(entity);
    Explode(bullet, datas);
    if (!datas.IsGuaji) IBattleViews::Get().PlayAudio(bullet.ExplodeAudioId);
    if (bullet.Attack)
        EffectCreation::CreateExplodeEffect(bullet, bullet.PosCurrent(), bullet.Attack->SkillId);
    if (RowOf(bullet).isExplodeAffect == 1)
        EffectCreation::CreateAffect(bullet.SourceSkill.get(), bullet, nullptr, bullet.Place());
    if (As<AttributeSpawnBullet>(&bullet))
        Facade::DispatchLuaCtrl(ConstCtrl::BattleBulletSpawnEnemy, Value(&entity));
}

void ActionExplodeResult::DoMonsterReturn(AttributeEnemy& defender, const Config::ConfigItemCfgSkill& row) {
    if (defender.Is(EntityKind::Box) || defender.Is(EntityKind::StaticMonster) || !defender.Forward) return;
    const ComForwardData back = defender.Forward->GetReturnData(row.returnDistance, defender.PosCurrent());
    // Needs the old position, so it has to come before `PutAt`.
    EffectCreation::CreateEffectAtPos(row.returnStartEffect, defender.PosCurrent());
    EffectCreation::CreateEffectAtPos(row.returnEndEffect, back.Pos);
    StateKnock::PutAt(defender, back.Pos);
    // Place and path index belong together: both come from the same return data, so that the
    // monster walks on from where it was put.
    defender.Forward->ContinueFrom(back.NextIndex);
}

} // namespace Orvan
