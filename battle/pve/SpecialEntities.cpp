/*
 * Creates NPCs, pieces, boxes, static monsters, wanderers and simple towers, each through
 * MakeSpecial, which takes an entity from BattleFactory and fills it by its id. What differs is
 * when an entity enters the battle's Datas: boxes and static monsters are added on creation, NPCs
 * and wanderers by their Set...Data call. Pieces are filed in MonsterPieceDict instead, and simple
 * towers are just returned. Lookups and removal work on Datas, so they do not find an entity
 * before it has been added.
 */
#include "battle/pve/SpecialEntities.h"

#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeAlly.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

namespace {

// InitAttri comes first, so what the callers set afterwards overrides the values it loaded.
template <class T> T& MakeSpecial(int id) {
    T* entity = BattleFactory::Create<T>();
    entity->InitAttri(id);
    return *entity;
}

// A monster that lives until it is killed, at its place.
template <class T> T& MakeAt(int id, const Vec3& place) {
    T& monster = MakeSpecial<T>(id);
    monster.Side = eBattleSide::Attack;
    monster.SetPosCurrent(place);
    monster.SetAsNotDisapear();
    return monster;
}

} // namespace

AttributeEntity* SpecialEntities::GetNpc(int id) {
    auto& npc = MakeSpecial<AttributeNpc>(id);
    BattleController::SetSource(&npc, npc);
    return &npc;
}

AttributeNpc* SpecialEntities::SetNpcData(AttributeEntity& attr, int appearFrame, int path,
                                          std::shared_ptr<BubbleData> listNpcBubble,
                                          const std::string& fallDownAnimation, const std::string& NPCName) {
    auto& npc = Cast<AttributeNpc>(attr);
    const auto line = BattleProxy::Instance().Map.GetPath(path);
    // Checked before anything is written, so after a null result the NPC is unchanged and may be
    // passed again with another path.
    if (!line) return nullptr;
    npc.AppearFrame = appearFrame;
    npc.Forward->AttackPaths = line;
    npc.SetPosition(line->GetPoint(0));
    npc.listNpcBubble = std::move(listNpcBubble);
    npc.OtherAnimationName = fallDownAnimation;
    npc.Name = NPCName;
    BattleProxy::Instance().Datas.Add(npc);
    return &npc;
}

// A piece is bound to its owner: the owner is its source, and the owner's position at this moment
// becomes the target. That position is read once here, so later moves of the owner do not update
// it.
AttributeEntity* SpecialEntities::GetPieceEnemy(int id, float backTime, int backSkill, int pieceId,
                                                AttributeEntity& owerEntity) {
    auto& piece = MakeSpecial<AttributePieceEnemy>(id);
    // The time is converted to logic frames; the other fields are stored as given.
    piece.MoveFrames = GetFrameByTime(backTime);
    piece.targetPosition = owerEntity.PosCurrent();
    piece.PieceId = pieceId;
    piece.PieceBackSkill = backSkill;
    BattleController::SetSource(&owerEntity, piece);
    // Pieces with the same pieceId are collected in one list. The start point is not set here;
    // SetPieceEnmemyStartPoint supplies it.
    BattleProxy::Instance().MonsterPieceDict[pieceId].emplace_back(&piece);
    return &piece;
}

void SpecialEntities::SetPieceEnmemyStartPoint(AttributeEntity& attr, float x, float y, float z) {
    Cast<AttributePieceEnemy>(attr).startPos = {x, y, z};
}

AttributeEntity* SpecialEntities::CreateBoxByIdAndPos(float x, float y, float z, int monsterID, int boxID) {
    auto& box = MakeAt<AttributeBox>(monsterID, {x, y, z});
    box.BoxID = boxID;
    // The destination is reset to the default Vec3, whereas the box's place comes from MakeAt.
    box.SetPosDst({});
    BattleProxy::Instance().Datas.Add(box);
    return &box;
}

AttributeEntity* SpecialEntities::CreateStaicMonster(float x, float y, float z, int monsterID) {
    auto& monster = MakeAt<AttributeStaticMosnter>(monsterID, {x, y, z});
    // The monster counts as its own source, as do the wanderers, NPCs and simple towers here. A
    // piece takes its owner instead.
    BattleController::SetSource(&monster, monster);
    monster.SetPosDst({});
    BattleProxy::Instance().Datas.Add(monster);
    return &monster;
}

AttributeEntity* SpecialEntities::SetStaticMonsterData(AttributeEntity& attr, int path) {
    // Entities without a Forward component are returned unchanged. The result of GetPath is stored
    // unchecked, so an unknown path clears the one the monster had.
    if (attr.Forward) attr.Forward->AttackPaths = BattleProxy::Instance().Map.GetPath(path);
    return &attr;
}

AttributeEntity* SpecialEntities::CreateWandererMonster(float x, float y, float z, int monsterID) {
    // Placed and sourced, but not yet in Datas; SetWandererMonsterData adds it once its frame and
    // bubbles are known.
    auto& wanderer = MakeAt<AttributeWanderer>(monsterID, {x, y, z});
    BattleController::SetSource(&wanderer, wanderer);
    return &wanderer;
}

AttributeEntity* SpecialEntities::SetWandererMonsterData(AttributeEntity& attr, int appearFrame,
                                                         std::shared_ptr<BubbleData> bubbles) {
    // The entity has to be an AttributeWanderer, as made by CreateWandererMonster. It is given no
    // path, so unlike SetNpcData this call has no null result.
    auto& wanderer = Cast<AttributeWanderer>(attr);
    wanderer.AppearFrame = appearFrame;
    wanderer.listBubble = std::move(bubbles);
    BattleProxy::Instance().Datas.Add(wanderer);
    return &wanderer;
}

void SpecialEntities::SetBoxAttr(AttributeBox& attr, float eulerAngleX, float eulerAngleY,
                                 float eulerAngleZ) {
    // Only stores the angles in the entity; no view is turned here.
    attr.InitedEulerAngles = {eulerAngleX, eulerAngleY, eulerAngleZ};
}

void SpecialEntities::SetBoxStatixMonster(AttributeStaticMosnter& attr, float eulerAngleX, float eulerAngleY,
                                          float eulerAngleZ) {
    attr.InitedEulerAngles = {eulerAngleX, eulerAngleY, eulerAngleZ};
}

int SpecialEntities::GetBoxIDByEntityID(int id) {
    // The lookup goes by entity id, while the result is the box id given to CreateBoxByIdAndPos.
    // The two are different numbers.
    const auto* box = AsKind<AttributeBox>(BattleProxy::Instance().Datas.GetEntity(id));
    return box ? box->BoxID : -1;
}

// Not added to Datas here, so RemoveTowerByIndex does not find it on the strength of this call.
AttributeEntity* SpecialEntities::GetSimpleTower(int id, float x, float y, float z) {
    auto& tower = MakeSpecial<AttributeSimpleTower>(id);
    tower.SetEnergyRecovorPerFrame(Const::ENERGY_RECOVER_FRAMES);
    tower.SetPosition(x, y, z);
    BattleController::SetSource(&tower, tower);
    return &tower;
}

float SpecialEntities::RemoveTowerByIndex(int index) {
    BattleProxy::Instance().Datas.Towers.ForEach([&](AttributeTower& tower) {
        if (tower.TowerIndex != index) return;
        // The view is detached while the tower still exists, and only then is the entity deleted.
        // The walk does not stop at the first match: each tower with this index is removed.
        IBattleViews::Get().Detach(tower);
        BattleController::Instance().DeleteEnity(tower);
    });
    return 0;
}

} // namespace Orvan
