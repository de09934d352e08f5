/*
 * Holds the entities of the PVE battle in one container per kind, hands out ids and finds entities
 * by them. A new entity goes through Add into a spawn queue first, not into a container. Execute
 * and Render walk a container for the tick and for the picture, and Clear brings everything back
 * to the state before a battle, ids included.
 */
#include "battle/pve/BattleDatas.h"

#include "base/Random.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/entities/AttributeArtifactSkill.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Guard.h"

namespace Orvan {

ORVAN_DEFINE(BattleDatas)

template <class T> void PVEAttributes<T>::Execute(BattleDatas& datas) {
    // The guard is around each single update and not around the walk, so that what it catches in
    // one entity does not cost the others their tick.
    this->ForEach([&datas](T& entity) { RunGuarded([&] { entity.OnUpdate(datas); }); });
}

template <class T> void PVEAttributes<T>::Render(BattleDatas&) {
    this->ForEach([](T& entity) {
        if (!entity.IsModify) return;
        entity.TrySetUnModify(); // first: a view that isn't done asks for the next frame
        BattleController::Instance().UpdateRender(entity);
    });
}

// The container's type must fit the entity: only an AttributeTower may join or leave a container
// of towers.
template <class T> void PVEAttributes<T>::Join(AttributeEntity& entity) {
    this->Add(Cast<T>(entity));
}

template <class T> void PVEAttributes<T>::Leave(AttributeEntity& entity) {
    this->Remove(Cast<T>(entity));
}

// The bodies above are seen only in this source file, so each type used elsewhere needs a line
// here, or linking fails.
template class PVEAttributes<AttributeEntity>;
template class PVEAttributes<AttributeTower>;

// Clear relies on this list: a container left out would keep its entities for the next battle. The
// pointers lead to members of this very object.
BattleDatas::BattleDatas()
    : Alllist{&Towers,  &Attacks, &Defense, &Effects,  &Obstacles,  &SummonAllies,
              &Affects, &NPCs,    &Boxes,   &MidSides, &EmptyTowers} {}

int BattleDatas::ClientAutoID() {
    const int id = mClientAutoIncreaseID;
    // AUTO_ID_END itself is never handed out. With a base of 100 and an end of 200, the id after
    // 199 is 100 again, without a check whether it is still in use.
    mClientAutoIncreaseID = id + 1 == AUTO_ID_END ? AUTO_ID_BASE : id + 1;
    return id;
}

int BattleDatas::FrameCount() const {
    return BattleModel::Instance().Now;
}

int BattleDatas::BattleSpeed() const {
    return BattleModel::GetBattleSpeed();
}

void BattleDatas::Add(AttributeEntity& entity) {
    (AsKind<AttributeEnemy>(&entity) ? EnemyQueue : OtherQueue).AddByAppearFrame(entity);
}

AttributeEntity* BattleDatas::GetEntityByTower(int id) const {
    return Towers.TryGet(id);
}

// The first container with the id wins. Summoned allies and obstacles are found only through
// GetAnyEntity, and neither function looks into Boxes or MidSides.
AttributeEntity* BattleDatas::GetEntity(int id) {
    if (AttributeEntity* entity = Attacks.TryGet(id)) return entity;
    if (AttributeEntity* entity = Defense.TryGet(id)) return entity;
    if (AttributeEntity* entity = Towers.TryGet(id)) return entity;
    if (AttributeEntity* entity = Effects.TryGet(id)) return entity;
    if (AttributeEntity* entity = Affects.TryGet(id)) return entity;
    if (AttributeEntity* entity = NPCs.TryGet(id)) return entity;
    if (AttributeEntity* entity = EmptyTowers.TryGet(id)) return entity;
    return GetArtifactEntityByEntityId(id);
}

AttributeEntity* BattleDatas::GetAnyEntity(int id) {
    if (AttributeEntity* entity = GetEntity(id)) return entity;
    if (AttributeEntity* entity = SummonAllies.TryGet(id)) return entity;
    return Obstacles.TryGet(id);
}

AttributeArtifactSkill* BattleDatas::GetArtifactEntity(int side) const {
    const Ref<AttributeEntity>* entity = ArtifactSkills.Find(side);
    return entity ? As<AttributeArtifactSkill>(entity->get()) : nullptr;
}

AttributeArtifactSkill* BattleDatas::GetArtifactEntityByEntityId(int entityId) const {
    for (const int side : {0, 1}) {
        AttributeArtifactSkill* entity = GetArtifactEntity(side);
        if (entity && entity->ID() == entityId) return entity;
    }
    return nullptr;
}

AttributeEntity* BattleDatas::GetChaseTarget(const AttributeEntity& entity) {
    const int id = entity.ChaseTargetId();
    // An id of 0 or less means no target.
    return id > 0 ? GetEntity(id) : nullptr;
}

void BattleDatas::MoveTo(AttributeEntity& entity, const Vec3& position) {
    entity.SetPosCurrent(position);
}

bool BattleDatas::IsFull(const AttributeEntity& next) const {
    // Towers, empty towers, NPCs, boxes and mid sides don't count towards the limit, nor do
    // entities that wait in the queues.
    int count = Attacks.Count() + Defense.Count();
    for (const auto* others : {&Effects, &Obstacles, &SummonAllies, &Affects})
        count += others->Count();
    return UtilBattle::IsFull(count, next, next.ConfigId());
}

void BattleDatas::Clear() {
    IsShowEndPoint = false;
    Limit.Clear();
    OtherQueue.Clear();
    EnemyQueue.Clear();
    comWallHP.Clear();
    for (IAttribues* container : Alllist)
        container->Clear();
    EndPointsMgr.Clear();
    mClientAutoIncreaseID = AUTO_ID_BASE;
    mEndPointAutoId = EndPoint_AUTO_ID_BASE;
    FireId = FocusID = -1; // the ids begin anew
    // Artifacts are kept by side and outside Alllist, so they need a line of their own.
    ArtifactSkills.Clear();
    BattleFactory::Clear(AttributeEntity::StaticType());
}

AttributeTower* BattleDatas::PickTower(const std::function<bool(const AttributeTower&)>& test) {
    std::vector<AttributeTower*> candidates;
    Towers.ForEach([&](AttributeTower& tower) {
        if (test(tower)) candidates.push_back(&tower);
    });
    // Returns before Range would be asked for a number out of an empty range.
    if (candidates.empty()) return nullptr;
    return At(candidates, Random::Global().Range(0, static_cast<int>(candidates.size())));
}

} // namespace Orvan
