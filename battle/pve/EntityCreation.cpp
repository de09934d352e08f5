#include "battle/pve/BattleController.h"
#include "battle/pve/entities/AttributeAlly.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/BulletKinds.h"

namespace Orvan {

void BattleController::CreateHit(AttributeEntity*, AttributeEntity*, int) {}

AttributeEffect* BattleController::CreateEffectAtPos(int, const Vec3&) {
    return nullptr;
}

AttributeEffect* BattleController::CreateBuffEffect(int, AttributeEntity*, AttributeEntity*) {
    return nullptr;
}

AttributeBullet* BattleController::CreateBullet(AttributeEntity&, AttributeEntity*, PVESkill&, const Vec3&,
                                                int, const BulletRenderConfig*, int) {
    return nullptr;
}

AttributeBullet* BattleController::CreateBounceBullet(AttributeEntity&, AttributeEntity*, PVESkill&,
                                                      const Vec3&) {
    return nullptr;
}

AttributeBullet* BattleController::CreateMissileBullet(AttributeEntity&, AttributeEntity*, PVESkill&,
                                                       const Vec3&) {
    return nullptr;
}

AttributeAOEBullet* BattleController::CreateAOEBullet(AttributeEntity&, AttributeEntity*, PVESkill&,
                                                      const Vec3&, const BulletRenderConfig*, int, int) {
    return nullptr;
}

AttributeSpawnBullet* BattleController::CreateSpawnBullet(AttributeEntity&, PVESkill&, float) {
    return nullptr;
}

AttributeSpawnBullet* BattleController::CreateSpawnBulletAtPos(AttributeEntity&, PVESkill&) {
    return nullptr;
}

void BattleController::InitScrapeBullet(AttributeScraperByDirectionBullet&, AttributeEntity&, PVESkill&, int,
                                        const Vec3&, const Vec3&, const BulletRenderConfig*, int) {}

void BattleController::CreateExplodeEffect(AttributeBullet&, const Vec3&, int) {}

void BattleController::CreateAttackEffect(AttributeEntity&, AttributeEntity*, PVESkill&) {}

AttributeAffect* BattleController::CreateAffectByAffectId(PVESkill*, AttributeEntity*, AttributeEntity*,
                                                          const Vec3&, int) {
    return nullptr;
}

AttributeAffect* BattleController::CreateAffect(PVESkill*, AttributeEntity&, AttributeEntity*, const Vec3&) {
    return nullptr;
}

void BattleController::CreateObstacle(const Vec3&, int, int) {}

AttributeAlly* BattleController::CreateSummonAlly(const Vec3&, int, int, int) {
    return nullptr;
}

void BattleController::CreateGate(AttributeEnemy*, int) {}

} // namespace Orvan
