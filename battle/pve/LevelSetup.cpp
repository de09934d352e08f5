/*
 * Turns the scripts' level calls into writes to the battle's singletons: paths go to the map in
 * BattleProxy, end points and wall life to its Datas, and new units come from BattleFactory. A
 * monster takes two calls: GetEnemy creates it and makes it its own source, then SetEnemyData
 * gives it a frame, a path and a place and adds it to Datas. The path is looked up during that
 * second call, so its points must have been added by then.
 */
#include "battle/pve/LevelSetup.h"

#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/TowerBattle.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/UtilBattle.h"
#include "core/util/UtilObject.h"

namespace Orvan {

void LevelSetup::SetMap(int mapId) {
    IBattle::Running = &TowerBattle::Instance(); // towers may get their first buffs before the start
    TowerBattle::Instance().IsOn = true;
    BattleProxy::Instance().Map.MapId = mapId;
}

void LevelSetup::AddAttackPath(int id, float x, float y, float z) {
    BattleProxy::Instance().Map.AddAttackLine(id, {x, y, z});
}

void LevelSetup::AddWall(int life, const ValueList& lines, int path) {
    // The same life goes to two holders, the end point manager and comWallHP, both keyed by path.
    // SetEndPointHp updates both too; writing to one alone would let them disagree.
    BattleProxy::Instance().Datas.EndPointsMgr.AddEndPointAttribute(path, life, {});
    BattleProxy::Instance().Datas.comWallHP.AddLife(path, life);
    AddLineOnly(lines, path);
}

void LevelSetup::AddLineOnly(const ValueList& lines, int path) {
    for (const Value& line : lines)
        BattleProxy::Instance().Datas.comWallHP.AddLine(UtilObject::ToInt(line), path);
}

void LevelSetup::AddEndPoint(int path, const Vec3& point, int life) {
    AttributeEndPoint* endPoint = BattleProxy::Instance().Datas.EndPointsMgr[path];
    // The path needs a registered end point, which AddWall provides; without one the call ends
    // with nothing changed.
    if (!endPoint) return;
    endPoint->InitHp(life);
    endPoint->SetPosition(point);
    BattleController::Instance().AddEntity(*endPoint);
}

int LevelSetup::GetEndPointCount() {
    return static_cast<int>(BattleProxy::Instance().Datas.EndPointsMgr.EndPointList.size());
}

int LevelSetup::GetEndPointPathIndex(int index) {
    return At(BattleProxy::Instance().Datas.EndPointsMgr.EndPointList, index)->PathIndex;
}

int LevelSetup::GetEndPointHp(int line) {
    return BattleProxy::Instance().Datas.comWallHP.GetHpByLine(line);
}

void LevelSetup::SetEndPointHp(int line, int hp) {
    WallHp& walls = BattleProxy::Instance().Datas.comWallHP;
    // The caller names a line, but life is kept by path, so the line is translated first. The end
    // point then receives the value read back from the walls, not `hp` itself.
    const int path = walls.GetPathByLine(line);
    walls.SetHpByPath(path, hp);
    BattleProxy::Instance().Datas.EndPointsMgr.UpdateEndPointHp(path, walls.GetLifeByPath(path));
}

void LevelSetup::SetIsShowEndPoint(bool show) {
    BattleProxy::Instance().Datas.IsShowEndPoint = show;
}

void LevelSetup::SetIsGuaji(bool isGuaji) {
    BattleProxy::Instance().Datas.IsGuaji = isGuaji;
}

void LevelSetup::SetShowBlackBlock(bool show) {
    BattleProxy::Instance().IsShowBlackBlock = show;
}

AttributeEntity* LevelSetup::GetTower(int parterId, float x, float y, float z, int atkType) {
    auto* tower = BattleFactory::Create<AttributeTower>();
    tower->InitAttri(parterId);
    tower->SetEnergyRecovorPerFrame(1.1f);
    tower->SetPosition(x, y, z);
    tower->DamageType = static_cast<eAttackDamageType>(atkType);
    BattleController::SetSource(tower, *tower);
    return tower;
}

AttributeEntity* LevelSetup::GetEnemy(int id) {
    auto* monster = BattleFactory::Create<AttributeEnemy>();
    monster->InitAttri(id);
    BattleController::SetSource(monster, *monster);
    return monster;
}

AttributeEnemy* LevelSetup::SetEnemyData(AttributeEntity& attr, int appearFrame, int path, int splitIndex,
                                         std::shared_ptr<BubbleData> bubbles) {
    auto& monster = Cast<AttributeEnemy>(attr);
    int line = path;
    // With path 3 and splitIndex 2 the monster walks the lane numbered GetSplitPathIndex(3, 2).
    // The check below looks for lane 1 of path 3 instead, and splits the path if that is absent.
    // With splitIndex 0 the monster keeps path 3 itself.
    if (splitIndex > 0) {
        line = UtilBattle::GetSplitPathIndex(path, splitIndex);
        const int firstLane = UtilBattle::GetSplitPathIndex(path, 1); // there are both or none
        if (!BattleProxy::Instance().Map.Paths().Contains(firstLane))
            BattleProxy::Instance().Map.SplitAttackLine(path);
    }
    const auto attackPath = BattleProxy::Instance().Map.GetPath(line);
    // Leaves before the monster is touched, so a failed call neither changes it nor adds it to
    // Datas.
    if (!attackPath) return nullptr;
    monster.AppearFrame = appearFrame;
    monster.Forward->AttackPaths = attackPath;
    monster.SetPosition(attackPath->GetPoint(0));
    monster.listBubble = std::move(bubbles);
    BattleProxy::Instance().Datas.Add(monster);
    return &monster;
}

void LevelSetup::ShowEffectAtStartPoint(const std::string& effctName) {
    for (const Vec3& point : BattleProxy::Instance().Map.GetStartPointListByOffSet(1))
        UtilBattle::ShowSimpleEffectAtPos(effctName, point, 3);
}

} // namespace Orvan
