#include "battle/pve/entities/BulletKinds.h"

namespace Orvan {

ORVAN_DEFINE(AttributeBullet, "Orvan.AttributeBullet")
ORVAN_DEFINE(AttributeBounceBullet, "Orvan.AttributeBounceBullet")
ORVAN_DEFINE(AttributeScraperByDirectionBullet, "Orvan.AttributeScraperByDirectionBullet")
ORVAN_DEFINE(AttributeBoomerang, "Orvan.AttributeBoomerang")
ORVAN_DEFINE(AttributeSpinningBall, "Orvan.AttributeSpinningBall")
ORVAN_DEFINE(AttributeAOEBullet, "Orvan.AttributeAOEBullet")
ORVAN_DEFINE(AttributeSpawnBullet, "Orvan.AttributeSpawnBullet")

int AttributeBullet::CalculateTargetDamage(int curDamage, AttributeEntity&) {
    return TruncToInt(DamageRatio * static_cast<float>(curDamage));
}

bool AttributeScraperByDirectionBullet::IsAttacked(const AttributeEntity& attr) const {
    const auto has = [&attr](const AttributeScraperByDirectionBullet& bullet) {
        const std::vector<int>& ids = bullet.AttackedEntities;
        return std::find(ids.begin(), ids.end(), attr.ID()) != ids.end();
    };
    if (!linkBullets) return has(*this);
    return std::any_of(linkBullets->begin(), linkBullets->end(),
                       [&](const auto& bullet) { return bullet && has(*bullet); });
}

} // namespace Orvan
