/*
 * Offers one factory method for each kind of thing that a skill can put on the field, all static
 * and without state of their own. The bullet methods choose the type and the aim and share their
 * last steps through SetBulletAttribute. Returned pointers are for further adjustment by the
 * caller, which is possible because the entity is queued and not yet in play.
 */
#pragma once

#include "battle/shared/BattleFactory.h"

namespace Orvan {

class AttributeAOEBullet;
class AttributeAlly;
class AttributeBullet;
class AttributeEnemy;
class AttributeEntity;
class AttributeScraperByDirectionBullet;
class AttributeSpawnBullet;
class PVESkill;
struct BulletRenderConfig;

// Makes the bullets, helpers and gates that skills put on the field. They appear in a later tick. A bullet id
// of 0 is the bullet of the skill's row; `def` and `render` may be null.
class EntityCreation {
public:
    static AttributeBullet* CreateBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                         const Vec3& targetPos, int sameTargetHit,
                                         const BulletRenderConfig* render, int buttleId = 0);
    static AttributeBullet* CreateBounceBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                               const Vec3& targetPos);
    static AttributeBullet* CreateMissileBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                                const Vec3& targetPos);
    static AttributeAOEBullet* CreateAOEBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                               const Vec3& targetPos, const BulletRenderConfig* render,
                                               int bulletId = 0, int addDelayFrames = 0);
    // `distance` is measured along the attacker's path.
    static AttributeSpawnBullet* CreateSpawnBullet(AttributeEntity& atk, PVESkill& skill, float distance);
    // Null when the skill names no path or the map lacks it, so check the result.
    static AttributeSpawnBullet* CreateSpawnBulletAtPos(AttributeEntity& atk, PVESkill& skill);
    // T must derive from AttributeScraperByDirectionBullet, as InitScrapeBullet takes it by that
    // base. Just the creation depends on T; the setup stays in one ordinary function. `dir` gives
    // the way of flight and is expected to be non-zero.
    template <class T>
    static T* CreateScrapeBullet(AttributeEntity& atk, PVESkill& skill, int bulletId, const Vec3& startPos,
                                 const Vec3& dir, const BulletRenderConfig* render, int addDelayFrames) {
        T* bullet = BattleFactory::Create<T>();
        InitScrapeBullet(*bullet, atk, skill, bulletId, startPos, dir, render, addDelayFrames);
        return bullet;
    }

    static void CreateObstacle(const Vec3& pos, int skillId, int phyAtk);
    // Null when the skill has no row. The delay is in frames, not seconds.
    static AttributeAlly* CreateSummonAlly(const Vec3& pos, int skillId, int phyAtk, int delayFrames);
    // Does nothing without an owner that has a path, or without a row for the skill or its gate.
    static void CreateGate(AttributeEnemy* owner, int skillID); // a pair of them

private:
    static void InitScrapeBullet(AttributeScraperByDirectionBullet& bullet, AttributeEntity& atk,
                                 PVESkill& skill, int bulletId, const Vec3& startPos, const Vec3& dir,
                                 const BulletRenderConfig* render, int addDelayFrames);
    static void SetBulletAttribute(AttributeBullet& attr, AttributeEntity& atk, AttributeEntity* def,
                                   PVESkill& skill); // the last steps of every bullet
};

} // namespace Orvan
