/*
 * Flies bullets and turns their arrival into hits, heals and explosions. A selection empties the
 * bullet's attack data and fills it with targets, then a hit action hands the bullet to a damage
 * class that works on that list. Through bullets and scrapes also remember whom they have met,
 * since they select again frame after frame. A scrape does its moving and selecting inside the
 * damage class, so its behaviours need just one action.
 */
#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/ai/PVPActions.h"
#include "battle/pvp/damage/PVPActionDamage.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "core/util/UtilMath.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

bool PVPActionMove(PVPEntity& en, PVPDatas& datas) {
    const Vec3 pos = en.Position(), goal = en.BaseData().TargetPosition;
    const float distance = UtilMath::Distance(goal, pos);
    // This also keeps a distance of 0 out of the division below.
    const bool isThere = distance == 0 || en.MoveSpeed() <= 0; // it would never be, without any speed
    // The fraction is one frame's share of the way left: speed 2 over distance 8 gives 0.25.
    const Vec3 next = isThere ? goal : Vec3::Lerp(pos, goal, en.MoveSpeed() / distance);
    en.SetPos(next, datas);
    UtilBattle::LogDebug("【PVPActionMove】 frame ", datas.Now(), " id ", en.ID(), " pos ", next);
    en.SetAnimationState(eAnimationState::Move);
    return true;
}

bool PVPActionMoveEnd(PVPEntity& en, PVPDatas&) {
    en.BaseData().IsMoveing = false;
    // False lets the list go on, so a chasing bullet explodes in the frame in which it arrives.
    return false;
}

bool PVPActionSelectTarget(PVPEntity& en, PVPDatas& datas) {
    PVPComAttack& attack = en.AttackData();
    // Without this, targets of an earlier selection would be hit again.
    attack.Clear();
    if (Cast<PVPEntityBullet>(en).IsAOE()) {
        for (PVPEntity* target :
             PVPTargetMgr::Instance().GetTargets(en, en.TargetData().AOEConfigId, datas, false)) {
            attack.AddDamageTarget(target);
        }
    } else {
        // A bullet without an area goes for the single entity it was fired at, by id.
        attack.AddDamageTarget(datas.Get(attack.DefenseId));
    }
    return true;
}

bool PVPActionSelectTargetByThrough(PVPEntity& en, PVPDatas& datas) {
    PVPComAttack& attack = en.AttackData();
    attack.Clear();
    // A reference into the bullet, so the ids outlast the frame. An entity that stays in the area
    // for five frames is hit in the first and skipped in the other four.
    std::vector<int>& attacked = Cast<PVPEntityBullet>(en).ListAttacked;
    for (PVPEntity* target :
         PVPTargetMgr::Instance().GetTargets(en, en.TargetData().AOEConfigId, datas, false)) {
        if (std::ranges::find(attacked, target->ID()) != attacked.end()) continue;
        attack.AddDamageTarget(target);
        attacked.push_back(target->ID());
    }
    return true;
}

bool PVPActionExplode(PVPEntity& en, PVPDatas&) {
    const auto* config = Config::ConfigMgr::GetBulletConfig().GetItem(en.ConfigId);
    // A bullet without a row makes no sound, yet the action still succeeds.
    if (config) PVPEffects::PlayAudio(config->explode);
    return true;
}

bool PVPActionSingleBulletExplode(PVPEntity& en, PVPDatas& datas) {
    PVPActionExplode(en, datas);
    PVPEffects::CreateExplodeFxByBulletId(Cast<PVPEntityBullet>(en), en.Position(), en.ConfigId, nullptr);
    return true;
}

bool PVPActionHitBombExplode(PVPEntity& en, PVPDatas& datas) {
    PVPActionSingleBulletExplode(en, datas);
    auto& bomb = Cast<PVPEntityHitBomb>(en);
    // A bomb with no carrier has nothing to come off from.
    if (!bomb.ChaseTarget) return true;
    if (const auto bombs = bomb.ChaseTarget->GetComp<ComHitBomb>()) bombs->RemoveBomb(bomb);
    return true;
}

namespace {

template <class T> bool HitBy(PVPEntity& en, PVPDatas& datas) {
    // There is one object for each action class, shared by all bullets, so a class must not rely
    // on anything it stored for a bullet in an earlier run.
    static T action;
    return action.Run(Cast<PVPEntityBullet>(en), datas);
}

} // namespace

bool PVPActionHit(PVPEntity& en, PVPDatas& datas) {
    return HitBy<PVPActionDamage>(en, datas);
}

bool PVPActionHealHit(PVPEntity& en, PVPDatas& datas) {
    return HitBy<PVPActionHeal>(en, datas);
}

bool PVPActionScrapeHit(PVPEntity& en, PVPDatas& datas) {
    return HitBy<PVPActionScrape>(en, datas);
}

bool PVPActionBounceEnd(PVPEntity& en, PVPDatas& datas) {
    const bool isAimed = !en.BulletData()->IsExplose;
    // Runs after the hit. A cleared explosion flag means the bullet is on its way to a next
    // target; with BounceEnd set, the BulletBounce behaviour removes it in a later run. Only when
    // neither holds is it marked here. The result is true in all three cases.
    return isAimed || Cast<PVPEntityBulletBounce>(en).BounceEnd || PVPActionDisappear(en, datas);
}

void PVPActionHeal::DoDamage(PVPEntity& attacker, PVPEntity& defender, PVPComAttack& attack,
                             PVPEntityBullet& bullet, PVPDatas& datas) {
    defender.AttackData().AttackId = attacker.ID();
    const PVPSkillRef& skill = bullet.SouceSkill;
    const bool hasFactor = skill && !skill->Config().skillDamage.empty();
    // A heal without a skill, or with one that lists no factor, gives the plain attack value.
    const float factor = hasFactor ? skill->Config().skillDamage.front() : 1;
    // A dead defender gets no healing, but the hit effect, the buffs and the trigger below still
    // run for it.
    if (!defender.IsDead()) {
        // The fraction is cut off: factor 1.5 with attack 301 is 451.5 and heals 451.
        const int amount = TruncToInt(factor * static_cast<float>(attacker.PhysicalAttack()));
        PVPDamageUtil::Instance().Note(&attacker, &defender, amount, skill.get(), false);
        UtilBattle::LogDebug("[DoDamage] PVP Action Heal");
    }
    PVPEffects::CreateHit(skill.get(), attacker, defender, attack);
    if (!skill) return;
    BuffMgr::AddBuffByCastTarget(skill->SkillConfigId, attacker, defender, skill.get(), datas);
    skill->RunTriggerEffect(eTriggerTimeType::HealAction, defender, datas);
}

namespace {

void DoMove(PVPEntityBullet& bullet, PVPComScrape& scrape) {
    if (!bullet.IsNowChanged) return; // held by a half pause, like its counter
    PVPComBaseData& data = bullet.BaseData();
    PVPComBullet& flight = *bullet.BulletData();
    // Negative on the way out, 0 at the turn, positive on the way back. With 10 forward frames,
    // frame 9 gives -1 and moves out, frame 10 turns without a move, and frame 11 gives 1 and
    // heads home.
    const int way = flight.CurMoveFrames - scrape.ForwardFrames;
    if (way == 0) {
        scrape.GoBack();
    } else if (way < 0) {
        const Vec3 pos = data.Position() + scrape.MoveDir * scrape.MoveSpeed;
        bullet.InitPos(pos);
        data.TargetPosition = pos + scrape.MoveDir * 2.0f;
    } else {
        // The source may move meanwhile, so the way home is aimed anew in each frame. Without a
        // source the aim is still the bullet's own place, set by OnStartDamage in the step before,
        // and the flight ends.
        if (bullet.Source) data.TargetPosition = bullet.Source->Position();
        // The bullet's own height is kept, so it returns level even when the source stands higher
        // or lower.
        const Vec3 pos = data.Position(), goal{data.TargetPosition.x, pos.y, data.TargetPosition.z};
        const Vec3 step = (goal - pos).Normalized() * scrape.MoveSpeed;
        const Vec3 next = Vec3::MoveTowards(pos, pos + step, scrape.MoveSpeed);
        bullet.InitPos(next);
        // It ends once what is left is no more than one step: with speed 0.5 and 0.4 to go it
        // disappears. A speed of 0 would never get there, so it ends at once.
        if (scrape.MoveSpeed <= 0 ||
            scrape.MoveSpeed >= UtilMath::PointDistanceIgnoreY(next, data.TargetPosition)) {
            data.SetDisappear(bullet.Now());
            flight.IsExplose = true;
        }
    }
    UtilBattle::LogDebug("【bullet】 DoMove ", data.Position(), " ", data.TargetPosition);
}

} // namespace

void PVPActionScrape::OnStartDamage(PVPEntityBullet& bullet, PVPDatas& datas) {
    PVPComScrape& scrape = *bullet.GetComp<PVPComScrape>();
    // The move comes first, so the targets below are sought from where the bullet is now.
    DoMove(bullet, scrape);
    // Drops the aim point that DoMove used for its step; the area search then finds aim and bullet
    // in one place.
    bullet.BaseData().TargetPosition = bullet.Position();
    PVPComAttack& attack = bullet.AttackData();
    attack.Clear();
    for (PVPEntity* target :
         PVPTargetMgr::Instance().GetTargets(bullet, bullet.TargetData().AOEConfigId, datas, false)) {
        // Keeps an entity that stays inside the area from being hit in frame after frame.
        if (scrape.IsAttacked(target->ID())) continue;
        attack.AddDamageTarget(target);
        scrape.AddAttacked(target->ID());
    }
}

void PVPActionScrape::OnDamage(PVPEntityBullet& bullet, PVPDatas& datas) {
    // The scrape runs this throughout its flight, and frames that found nobody new deal no damage.
    if (!bullet.AttackData().GetDamageList().empty()) PVPActionDamage::OnDamage(bullet, datas);
}

} // namespace Orvan
