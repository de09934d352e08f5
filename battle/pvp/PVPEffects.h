/*
 * Static helpers without state of their own: what they make lives in HeroFight() or goes to the
 * renderer. The Create functions that take an id build and place an effect in one go. The getters
 * are for callers that want to change fields such as chaseType before CreateBattleEffect places
 * it.
 */
#pragma once

#include "base/Math.h"

namespace Orvan {

class PVPComAttack;
class PVPEntity;
class PVPEntityBullet;
class PVPEntityEffect;
class PVPSkillBase;
struct SkillFxConfig;

// Effects, sounds and the like of the hero fight. Without a watcher there are none, and the result is null.
class PVPEffects {
public:
    // Changes attackComp: a pending AlterHitFxId is used up by this hit.
    static void CreateHit(PVPSkillBase* srcSkill, PVPEntity& atk, PVPEntity& defense,
                          PVPComAttack& attackComp);
    // Uses the render config of sourceSkill; bullectId matters only when there is none.
    static void CreateExplodeEffect(PVPEntityBullet& atk, const Vec3& pos, int bullectId,
                                    PVPSkillBase* sourceSkill);
    static void CreateExplodeFxByBulletId(PVPEntityBullet& atk, const Vec3& pos, int bullectId,
                                          PVPSkillBase* sourceSkill);
    static PVPEntityEffect* CreateFxAtPosById(PVPEntity* atk, const Vec3& pos, int effectId,
                                              PVPSkillBase* sourceSkill);
    static PVPEntityEffect* CreateEffectOnEntityById(PVPEntity& target, int fxId, PVPSkillBase* skill);
    static PVPEntityEffect* CreateBattleEffectByCfgID(int id, PVPEntity* atk, PVPEntity* def,
                                                      const Vec3& pos);
    static PVPEntityEffect* CreateBuffEffect(int effectId, PVPEntity* atk, PVPEntity* def,
                                             PVPSkillBase* sourceSkill);
    static PVPEntityEffect* CreateEffectAtPos(int effectId, const Vec3& pos, int delay); // delay in frames
    // A side other than 0 or 1 puts the effect at the zero position.
    static void CreateAppearEffect(int effectId, int index, int side);                   // at a station
    // The role needn't be on the field yet; its effect is hidden until then.
    static void AddRoleHangingFx(int roleId, int fxId);

    // In two steps
    static PVPEntityEffect* GetEffectAttrById(int effectId); // nowhere yet
    static PVPEntityEffect* GetEffectAttrFxConfig(const SkillFxConfig& fxConfig);
    // Returns attr itself, now queued, or null for a null attr. Whether explosePos is used depends
    // on the chaseType.
    static PVPEntityEffect* CreateBattleEffect(PVPEntityEffect* attr, PVPEntity* atk, PVPEntity* def,
                                               const Vec3& explosePos, PVPSkillBase* sourceSkill,
                                               float speedFactor);

    static void PlayAudio(int id);
    static void PlayCamShake(int shakeId, float delayTime);
    static void AddMaskAttribute(int id, int targetLayer);
    static void AddKill(PVPEntity& attack, PVPEntity& defense);

private:
    static PVPEntityEffect* CreateEffect(PVPEntityEffect& attr, const Vec3& pos, PVPSkillBase* sourceSkill,
                                         float speedFactor);
    // Besides returning the position, it may set attr.ChaseTarget.
    static Vec3 SetEffectChaseTarget(PVPEntityEffect& attr, PVPEntity* atk, PVPEntity* def,
                                     const Vec3& explosePos);
};

} // namespace Orvan
