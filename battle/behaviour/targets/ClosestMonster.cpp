/*
 * Finds the entity of the attacking side nearest to a point, by running one shared comparison over
 * the attackers and then over the ground areas.
 */
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/behaviour/targets/Tests.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "core/util/UtilMath.h"

namespace Orvan {

AttributeEntity* UtilBattle::GetClosestMonster(float aoeRange, const Vec3& worldPos,
                                               const AttributeEntity* excludeAttr) {
    AttributeEntity* best = nullptr;
    float nearest = FLT_MAX;
    const auto consider = [&](AttributeEntity& entity) {
        const float distance = UtilMath::PointDistanceIgnoreY(entity.PosCurrent(), worldPos);
        // Reach includes the body: with range 5 and radius 1, a centre at 5.9 counts and one at 6
        // does not. Nearness goes by centres alone, and of two equally near the first found stays.
        if (distance >= aoeRange + entity.HitRadius() || distance >= nearest) return;
        best = &entity;
        nearest = distance;
    };
    BattleDatas& datas = BattleProxy::Instance().Datas;
    datas.Attacks.ForEach([&](AttributeEntity& entity) {
        // Null for attackers of another kind, which then skip only the test for invisibility.
        const auto* monster = AsKind<AttributeEnemy>(&entity);
        if ((monster && monster->IsInvisible()) || entity.IsDead() || entity.IsCanNotAttacked()) return;
        if (&entity != excludeAttr && IsGrounded(entity)) consider(entity);
    });
    datas.Affects.ForEach([&](AttributeEntity& entity) {
        auto* affect = AsKind<AttributeAffect>(&entity);
        if (affect && affect->IsCanAttacked() && affect->Side == eBattleSide::Attack) consider(entity);
    });
    return best;
}

} // namespace Orvan
