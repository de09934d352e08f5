/*
 * Moves a sweeping bullet one step per call and hits what its rectangle passes over.
 * `AttackedEntities` holds who was hit on this pass; turning round empties it, so that they can be
 * hit again. The width grows with the way done, so it has to be set anew after each move and
 * before the search for targets. The boomerang adds its turn around the same step.
 */
#include "battle/behaviour/damage/ScrapeActions.h"

#include "battle/behaviour/damage/DamageActions.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/behaviour/targets/Tests.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/shared/UtilBattle.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

void ActionScrapeEnemy::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    auto* bullet = AsKind<Bullet>(&entity);
    auto* data = entity.GetComp<ComScrapeBulletData>();
    if (!bullet || !data) return;
    // While it waits, the bullet neither moves nor hits.
    if (data->CurrentNeedWaitFrame > 0) {
        --data->CurrentNeedWaitFrame;
        return;
    }
    // Standing exactly at its start means that it hasn't moved yet.
    if (bullet->PosCurrent() == bullet->PosStart) HitBeforeFirstStep(*bullet, datas);
    CheckBulletWidth(*bullet, *data);
    const Vec3 from = bullet->PosCurrent();
    SetBulletPos(*bullet, datas, *data);
    HitOnWay(*bullet, from, datas);
    // The stops on the way left the width of an earlier point; the search at the end point needs
    // its own.
    SetBulletWidth(*bullet);
    CheckTargets(*bullet, datas);
}

void ActionScrapeEnemy::CheckBulletWidth(Bullet& bullet, ComScrapeBulletData& data) {
    constexpr float kEdge = 40;
    // Up to 40 to either side it flies on. Beyond that it turns, as often as its row allows.
    if (std::abs(bullet.PosCurrent().x) <= kEdge) return;
    const auto* row = Config::ConfigMgr::GetBulletConfig().GetItem(bullet.ConfigId());
    if (!row || data.CurrentCount >= row->boomerangNumber) return;
    bullet.AttackedEntities.clear();
    ++data.CurrentCount;
    bullet.MoveDir.x *= static_cast<float>(data.DirX());
    // Counted from the next call on: in this one the bullet still makes its first step back.
    data.CurrentNeedWaitFrame = UtilBattle::GetFrameByTime(static_cast<float>(row->boomerangtime));
}

void ActionScrapeEnemy::SetBulletPos(Bullet& bullet, BattleDatas& datas, ComScrapeBulletData&) const {
    datas.MoveTo(bullet, bullet.PosCurrent() + bullet.MoveDir * bullet.MoveSpeed());
}

void ActionScrapeEnemy::SetBulletWidth(Bullet& bullet) {
    const float whole = Vec3::Distance(bullet.PosStart, bullet.PosDst());
    // A start equal to the destination counts as arrived, which avoids a division by zero. Halfway
    // from a minimum of 2 to a maximum of 6 the width is 4.
    const float done = whole > 0 ? Vec3::Distance(bullet.PosStart, bullet.PosCurrent()) / whole : 1;
    bullet.RangeWidth = bullet.RangeHeight =
        bullet.RangeMin + (bullet.RangeMax - bullet.RangeMin) * Clamp01(done);
}

void ActionScrapeEnemy::CheckTargets(Bullet& bullet, BattleDatas& datas) const {
    HitInRange(bullet, datas, eRangeType::RectByScrape, bullet.RangeWidth, bullet.RangeHeight);
}

void ActionScrapeEnemy::HitBeforeFirstStep(Bullet& bullet, BattleDatas& datas) {
    // A volley begins among its targets.
    if (bullet.linkBullets)
        HitInRange(bullet, datas, eRangeType::Circle, bullet.RangeWidth / 2, bullet.RangeHeight);
    HitInRange(bullet, datas, eRangeType::RectByScrape, bullet.RangeWidth, bullet.MoveSpeed(), true);
}

void ActionScrapeEnemy::HitOnWay(Bullet& bullet, const Vec3& from, BattleDatas& datas) const {
    constexpr float kThinnest = 1; // the monsters' own size does the rest
    const Vec3 to = bullet.PosCurrent();
    // Stops often enough to leave no gap: speed 5 with width 2 makes 3 steps, with stops at one
    // and two thirds. The end point is left to `Execute`. A bullet wider than its step needs no
    // stop.
    const int steps = CeilToInt(bullet.MoveSpeed() / std::max(bullet.RangeWidth, kThinnest));
    for (int i = 1; i < steps; ++i) {
        datas.MoveTo(bullet, Vec3::Lerp(from, to, static_cast<float>(i) / static_cast<float>(steps)));
        SetBulletWidth(bullet);
        CheckTargets(bullet, datas);
    }
    // Back to the end of the step, as the stops have really moved the bullet.
    datas.MoveTo(bullet, to);
}

void ActionScrapeEnemy::HitInRange(Bullet& bullet, BattleDatas& datas, eRangeType shape, float width,
                                   float height, bool isOnlyAhead) {
    if (!bullet.SourceSkill) return;
    const TargetResult found = NewTargetMgr::GetTargets(bullet, datas, bullet.targetId, -1, width, height,
                                                        shape, bullet.PosCurrent(), false);
    for (const AttributeEntity* target : found) {
        if (bullet.IsAttacked(*target) || !IsGrounded(*target)) continue;
        // A negative product means behind the start; a target exactly beside it still counts.
        if (isOnlyAhead && Vec3::Dot(target->PosCurrent() - bullet.PosStart, bullet.MoveDir) < 0) continue;
        // Read before the damage, which may remove the target.
        const int id = target->ID();
        ActionDamageEnemy::DamageBy(id, &bullet, bullet.Source.get(), false, *bullet.SourceSkill, datas);
        // Noted even when `DamageBy` did nothing, so there is one try per pass.
        bullet.AttackedEntities.push_back(id);
    }
}

void ActionBoomerangScrape::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    auto* bullet = AsKind<AttributeBoomerang>(&entity);
    // Its first step back would leave those behind who stand where it has turned.
    if (bullet && bullet->IsBackward && bullet->AttackedEntities.empty()) CheckTargets(*bullet, datas);
    ActionScrapeEnemy::Execute(entity, datas);
    if (!bullet || bullet->IsBackward || !bullet->Source) return;
    // Tested after the move, so it turns at the end of the first step that reaches the distance.
    if (Vec3::Distance(bullet->PosCurrent(), bullet->Source->PosCurrent()) < bullet->Distance) return;
    bullet->IsBackward = true;
    // Lets the way back hit everyone again, and the empty list is also what starts the extra
    // search at the top.
    bullet->AttackedEntities.clear();
    bullet->MoveDir = -bullet->MoveDir;
}

} // namespace Orvan
