#pragma once

namespace Orvan {

class AttributeEntity;
class AttributeSpawnBullet;
class ComBossSummon;
class ComSummon;
struct ComForwardData;

// Places summoned monsters, which the scripts have made.
class SummonedMonsters {
public:
    static void SetAttackPathInSummonLine(AttributeEntity& attr, const ComSummon& summon);
    static void SetAttackPathForBossSummon(AttributeEntity& attr, const ComBossSummon& summon);
    static void SetAttackPathInSpawnBullet(AttributeEntity& attr, const AttributeSpawnBullet& bullet);
    static ComForwardData GetSummonPos(const AttributeEntity& owner, float distance);
    // The summon's `index`-th one, from 1, as the summon's row says; it waits.
    static void SetAttackPathInSummonAngle(AttributeEntity* attr, const ComSummon& summon, int index);
};

} // namespace Orvan
