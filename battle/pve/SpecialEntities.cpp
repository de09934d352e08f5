#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/entities/AttributeAlly.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

namespace {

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

void Follow(AttributeEntity& monster, const std::shared_ptr<AttackLine>& path, int nextIndex) {
    if (!monster.Forward) return;
    monster.Forward->AttackPaths = path;
    monster.Forward->NextAttackPathIndex = nextIndex;
}

} // namespace

// Those of the level

AttributeEntity* BattleController::GetNpc(int id) {
    auto& npc = MakeSpecial<AttributeNpc>(id);
    SetSource(&npc, npc);
    return &npc;
}

AttributeNpc* BattleController::SetNpcData(AttributeEntity& attr, int appearFrame, int path,
                                           std::shared_ptr<BubbleData> listNpcBubble,
                                           const std::string& fallDownAnimation, const std::string& NPCName) {
    auto& npc = Cast<AttributeNpc>(attr);
    const auto line = BattleProxy::Instance().Map.GetPath(path);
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

AttributeEntity* BattleController::GetPieceEnemy(int id, float backTime, int backSkill, int pieceId,
                                                 AttributeEntity& owerEntity) {
    auto& piece = MakeSpecial<AttributePieceEnemy>(id);
    piece.MoveFrames = GetFrameByTime(backTime);
    piece.targetPosition = owerEntity.PosCurrent();
    piece.PieceId = pieceId;
    piece.PieceBackSkill = backSkill;
    SetSource(&owerEntity, piece);
    BattleProxy::Instance().MonsterPieceDict[pieceId].emplace_back(&piece);
    return &piece;
}

void BattleController::SetPieceEnmemyStartPoint(AttributeEntity& attr, float x, float y, float z) {
    Cast<AttributePieceEnemy>(attr).startPos = {x, y, z};
}

AttributeEntity* BattleController::CreateBoxByIdAndPos(float x, float y, float z, int monsterID, int boxID) {
    auto& box = MakeAt<AttributeBox>(monsterID, {x, y, z});
    box.BoxID = boxID;
    box.SetPosDst({});
    BattleProxy::Instance().Datas.Add(box);
    return &box;
}

AttributeEntity* BattleController::CreateStaicMonster(float x, float y, float z, int monsterID) {
    auto& monster = MakeAt<AttributeStaticMosnter>(monsterID, {x, y, z});
    SetSource(&monster, monster);
    monster.SetPosDst({});
    BattleProxy::Instance().Datas.Add(monster);
    return &monster;
}

AttributeEntity* BattleController::SetStaticMonsterData(AttributeEntity& attr, int path) {
    if (attr.Forward) attr.Forward->AttackPaths = BattleProxy::Instance().Map.GetPath(path);
    return &attr;
}

AttributeEntity* BattleController::CreateWandererMonster(float x, float y, float z, int monsterID) {
    auto& wanderer = MakeAt<AttributeWanderer>(monsterID, {x, y, z});
    SetSource(&wanderer, wanderer);
    return &wanderer;
}

AttributeEntity* BattleController::SetWandererMonsterData(AttributeEntity& attr, int appearFrame,
                                                          std::shared_ptr<BubbleData> bubbles) {
    auto& wanderer = Cast<AttributeWanderer>(attr);
    wanderer.AppearFrame = appearFrame;
    wanderer.listBubble = std::move(bubbles);
    BattleProxy::Instance().Datas.Add(wanderer);
    return &wanderer;
}

void BattleController::SetBoxAttr(AttributeBox& attr, float eulerAngleX, float eulerAngleY,
                                  float eulerAngleZ) {
    attr.InitedEulerAngles = {eulerAngleX, eulerAngleY, eulerAngleZ};
}

void BattleController::SetBoxStatixMonster(AttributeStaticMosnter& attr, float eulerAngleX, float eulerAngleY,
                                           float eulerAngleZ) {
    attr.InitedEulerAngles = {eulerAngleX, eulerAngleY, eulerAngleZ};
}

int BattleController::GetBoxIDByEntityID(int id) const {
    const auto* box = AsKind<AttributeBox>(BattleProxy::Instance().Datas.GetEntity(id));
    return box ? box->BoxID : -1;
}

AttributeEntity* BattleController::GetSimpleTower(int id, float x, float y, float z) {
    auto& tower = MakeSpecial<AttributeSimpleTower>(id);
    tower.SetEnergyRecovorPerFrame(Const::ENERGY_RECOVER_FRAMES);
    tower.SetPosition(x, y, z);
    SetSource(&tower, tower);
    return &tower;
}

float BattleController::RemoveTowerByIndex(int index) {
    BattleProxy::Instance().Datas.Towers.ForEach([&](AttributeTower& tower) {
        if (tower.TowerIndex != index) return;
        IBattleViews::Get().Detach(tower);
        DeleteEnity(tower);
    });
    return 0;
}

// Summoned ones

void BattleController::SetAttackPathInSummonLine(AttributeEntity& attr, const ComSummon& summon) {
    Follow(attr, summon.AttackPaths, summon.AttackPathIndex);
}

void BattleController::SetAttackPathForBossSummon(AttributeEntity& attr, const ComBossSummon& summon) {
    Follow(attr, summon.AttackPaths, summon.AttackPathIndex);
    attr.SetDelayFrame(summon.Delay);
}

void BattleController::SetAttackPathInSpawnBullet(AttributeEntity& attr, const AttributeSpawnBullet& bullet) {
    Follow(attr, bullet.AttackPaths, bullet.AttackPathIndex);
}

ComForwardData BattleController::GetSummonPos(const AttributeEntity& owner, float distance) const {
    return owner.Forward->GetData(distance, owner.PosCurrent());
}

namespace {

using SummonRow = Config::ConfigItemCfgSummon;

enum SummonType { ThrownOut = 2, AtBirthPoint = 3, AtNearestPath = 4 };

// Whether the lists that say where and when reach as far as this monster.
bool IsPlaceKnown(const ComSummon& summon, const SummonRow& row, int i) {
    const auto reaches = [i](const auto&... lists) {
        return i >= 0 && ((static_cast<std::size_t>(i) < lists.size()) && ...);
    };
    switch (row.type) {
    case ThrownOut:
        return summon.Owner && reaches(summon.CurPos, summon.EndPos, summon.NextIndex);
    case AtBirthPoint:
        return reaches(row.mapPoint, row.mapPath, row.summonTime);
    case AtNearestPath:
        return reaches(row.mapPath, row.summonTime);
    default:
        return true;
    }
}

// At its place, on the way to the path that the row names.
void PlaceAtPath(AttributeEntity& monster, const SummonRow& row, int i, const Vec3& place,
                 const AttackData& next) {
    monster.Forward->AttackPaths = BattleProxy::Instance().Map.GetPath(At(row.mapPath, i));
    monster.Forward->NextAttackPathIndex = next.nextIndex;
    monster.Forward->SetNextPos(next.end);
    monster.SetPosition(place);
    if (row.effect > 0) BattleController::Instance().CreateEffectAtPos(row.effect, place);
    monster.SetDelayFrame(GetFrameByTime(At(row.summonTime, i)));
}

// Flies from its owner to the path.
void ThrowOut(AttributeEntity& monster, const ComSummon& summon, const SummonRow& row, int i) {
    constexpr float kSecondsBefore = 0.7f;
    Follow(monster, summon.AttackPaths, summon.AttackPathIndex);
    if (auto* enemy = AsKind<AttributeEnemy>(&monster)) enemy->SetIsLimit(false);
    const Vec3 start = summon.Owner->PosCurrent();
    monster.SetPosition(start);
    monster.Forward->SetNextPos(At(summon.EndPos, i));
    monster.Forward->NextAttackPathIndex = At(summon.NextIndex, i);
    monster.SetDelayFrame(GetFrameByTime(kSecondsBefore));
    StateKnock::SetKnock(monster, start, At(summon.CurPos, i), GetFrameByTime(row.totalTime),
                         UtilBattle::CreateCurveFromConfig(row.motionCurve),
                         BattleModel::Instance().Now + monster.DelayFrame());
    if (row.effect > 0) IBattleViews::Get().AddEffectId(row.effect, monster, row.totalTime);
}

} // namespace

void BattleController::SetAttackPathInSummonAngle(AttributeEntity* attr, const ComSummon& summon, int index) {
    if (!attr || attr->IsDestory || !attr->Forward) return;
    const SummonRow* row = summon.Config();
    if (!row) return;
    const BattleMap& map = BattleProxy::Instance().Map;
    const int i = index - 1;
    const bool isKnown = IsPlaceKnown(summon, *row, i);
    if (!isKnown) { // it sets out from where it was summoned
        Logger::LogError(fmt::format("summon {} has no place for monster {}", row->name, index));
        Follow(*attr, summon.AttackPaths, summon.AttackPathIndex);
        attr->SetPosition(summon.SummonPos);
    }
    switch (isKnown ? row->type : 0) {
    case ThrownOut:
        ThrowOut(*attr, summon, *row, i);
        break;
    case AtBirthPoint: {
        const Vec3 place = map.GetBirthPoint(At(row->mapPoint, i) - 1);
        PlaceAtPath(*attr, *row, i, place, map.GetNearPoint(At(row->mapPath, i), place));
        break;
    }
    case AtNearestPath:
        PlaceAtPath(*attr, *row, i, summon.SummonPos,
                    map.GetClosestPoint(At(row->mapPath, i), summon.SummonPos));
        break;
    default:
        break;
    }
    attr->Forward->BornFrames = GetFrameByTime(static_cast<float>(summon.BornTime));
    attr->Forward->BornToMoveFrames = GetFrameByTime(static_cast<float>(summon.BornToMoveTime));
    AddDelayEntity(*attr);
}

} // namespace Orvan
