#pragma once

#include "battle/pve/PVEAttributes.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/pve/map/EndPointsMgr.h"
#include "battle/pve/map/WallHp.h"
#include "battle/pve/spawn/LimitEnemy.h"
#include "battle/shared/EntityQueue.h"
#include "battle/shared/EntityTypes.h"

namespace Orvan {

class AttributeArtifactSkill;
class AttributeTower;

// All entities of the PVE battle by kind, those that still wait to appear, the walls and the ids.
class BattleDatas final : public Shared, public IBattleData {
    ORVAN_TYPE(BattleDatas, Shared)

public:
    BattleDatas();

    bool IsShowEndPoint = false;
    bool IsGuaji = false; // idle mode: the battle fights by itself

    // The containers. An entity's category and side decide where it goes (`BattleProxy::AddEntity`).
    PVEAttributes<AttributeTower> Towers;
    PVEAttributes<AttributeEntity> Attacks; // the monsters' side, with its boxes and wanderers
    PVEAttributes<AttributeEntity> Defense; // monsters that defend
    PVEAttributes<AttributeEntity> Effects; // bullets, effects and all without a container of their own
    PVEAttributes<AttributeEntity> Obstacles;
    PVEAttributes<AttributeEntity> SummonAllies;
    PVEAttributes<AttributeEntity> Affects;
    PVEAttributes<AttributeEntity> NPCs;
    PVEAttributes<AttributeEntity> Boxes;    // they stand in their side's container, too
    PVEAttributes<AttributeEntity> MidSides; // wanderers, which attack, too
    PVEAttributes<AttributeEntity> EmptyTowers;
    const std::array<IAttribues*, 11> Alllist; // in the order of their steps

    EntityQueue OtherQueue;
    EntityQueue EnemyQueue; // monsters of every kind
    Orvan::EndPointsMgr EndPointsMgr;
    LimitEnemy Limit;
    WallHp comWallHP;
    int FireId = -1;                                   // whom towers prefer; -1: none
    int FocusID = -1;                                  // whom the player marked last
    SlotMap<int, Ref<AttributeEntity>> ArtifactSkills; // by side

    static constexpr int AUTO_ID_BASE = 0;
    static constexpr int AUTO_ID_END = 200000;
    static constexpr int EndPoint_AUTO_ID_BASE = 300000;
    int ClientAutoID(); // the next id: from 0 on, and again from 0 after 199999
    int EndPointID() { return mEndPointAutoId++; }

    int FrameCount() const;
    int BattleSpeed() const;

    void Add(AttributeEntity& entity); // to wait for its appear frame

    // Null when there is none with that id. `GetEntity` finds neither obstacles nor allies.
    AttributeEntity* GetEntity(int id) override;
    AttributeEntity* GetAnyEntity(int id) override; // both as well
    AttributeEntity* GetEntityByTower(int id) const;
    AttributeEntity* GetEntityByDefense(int id) const { return Defense.TryGet(id); }
    AttributeEntity* GetEntityByAttack(int id) const { return Attacks.TryGet(id); }
    AttributeEntity* GetEntityByEffect(int id) const { return Effects.TryGet(id); }
    AttributeEntity* GetEntityByAffect(int id) const { return Affects.TryGet(id); }
    AttributeEntity* GetEntityByNpc(int id) const { return NPCs.TryGet(id); }
    AttributeEntity* GetEntityByEmptyTower(int id) const { return EmptyTowers.TryGet(id); }
    AttributeArtifactSkill* GetArtifactEntityByEntityId(int entityId) const;
    AttributeArtifactSkill* GetArtifactEntity(int side) const;
    void AddArtifactSkill(AttributeEntity* entity, eBattleSide side) {
        ArtifactSkills.Set(static_cast<int>(side), entity);
    }

    // One of the towers that pass, at random; null when none does.
    AttributeTower* PickTower(const std::function<bool(const AttributeTower&)>& test);

    AttributeEntity* GetChaseTarget(const AttributeEntity& entity);
    AttributeEntity* GetFireEntity() { return GetEntity(FireId); }
    AttributeEntity* GetFocusEntity() { return GetEntity(FocusID); }
    bool IsSetedFocusID() const { return FocusID != -1; }
    void SetFireId(int id) { FireId = id; }
    void ClearFireId() { FireId = -1; }

    void MoveTo(AttributeEntity& entity, const Vec3& position);
    int GetAttacksCount() const { return Attacks.Count(); }
    bool IsFull(const AttributeEntity& next) const;

    void Clear(); // disposes every entity

private:
    int mClientAutoIncreaseID = AUTO_ID_BASE;
    int mEndPointAutoId = EndPoint_AUTO_ID_BASE;
};

} // namespace Orvan
