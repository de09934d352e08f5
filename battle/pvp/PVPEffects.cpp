#include "battle/pvp/PVPController.h"

namespace Orvan {

void PVPController::CheckAutoCastSkill() {}

void PVPController::CreateHit(PVPSkillBase*, PVPEntity&, PVPEntity&, PVPComAttack&) {}

void PVPController::CreateExplodeFxByBulletId(PVPEntityBullet&, const Vec3&, int, PVPSkillBase*) {}

PVPEntityEffect* PVPController::CreateFxAtPosById(PVPEntity*, const Vec3&, int, PVPSkillBase*) {
    return nullptr;
}

PVPEntityEffect* PVPController::CreateEffectOnEntityById(PVPEntity&, int, PVPSkillBase*) {
    return nullptr;
}

PVPEntityEffect* PVPController::CreateBattleEffectByCfgID(int, PVPEntity*, PVPEntity*, const Vec3&) {
    return nullptr;
}

PVPEntityEffect* PVPController::CreateBuffEffect(int, PVPEntity*, PVPEntity*, PVPSkillBase*) {
    return nullptr;
}

PVPEntityEffect* PVPController::GetEffectAttrFxConfig(const SkillFxConfig&) {
    return nullptr;
}

PVPEntityEffect* PVPController::CreateBattleEffect(PVPEntityEffect*, PVPEntity*, PVPEntity*, const Vec3&,
                                                   PVPSkillBase*, float) {
    return nullptr;
}

void PVPController::PlayAudio(int) {}

} // namespace Orvan
