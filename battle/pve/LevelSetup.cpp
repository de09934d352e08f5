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

void BattleController::SetMap(int mapId) {
    IBattle::Running = &TowerBattle::Instance(); // towers may get their first buffs before the start
    TowerBattle::Instance().IsOn = true;
    BattleProxy::Instance().Map.MapId = mapId;
}

void BattleController::AddAttackPath(int id, float x, float y, float z) {
    BattleProxy::Instance().Map.AddAttackLine(id, {x, y, z});
}

void BattleController::AddWall(int life, const ValueList& lines, int path) {
    BattleProxy::Instance().Datas.EndPointsMgr.AddEndPointAttribute(path, life, {});
    BattleProxy::Instance().Datas.comWallHP.AddLife(path, life);
    AddLineOnly(lines, path);
}

void BattleController::AddLineOnly(const ValueList& lines, int path) {
    for (const Value& line : lines)
        BattleProxy::Instance().Datas.comWallHP.AddLine(UtilObject::ToInt(line), path);
}

void BattleController::AddEndPoint(int path, const Vec3& point, int life) {
    AttributeEndPoint* endPoint = BattleProxy::Instance().Datas.EndPointsMgr[path];
    if (!endPoint) return;
    endPoint->InitHp(life);
    endPoint->SetPosCurrent(point);
    AddEntity(*endPoint);
}

int BattleController::GetEndPointCount() const {
    return static_cast<int>(BattleProxy::Instance().Datas.EndPointsMgr.EndPointList.size());
}

int BattleController::GetEndPointPathIndex(int index) const {
    return At(BattleProxy::Instance().Datas.EndPointsMgr.EndPointList, index)->PathIndex;
}

int BattleController::GetEndPointHp(int line) const {
    return BattleProxy::Instance().Datas.comWallHP.GetHpByLine(line);
}

void BattleController::SetEndPointHp(int line, int hp) {
    const int path = BattleProxy::Instance().Datas.comWallHP.GetPathByLine(line);
    BattleProxy::Instance().Datas.comWallHP.SetHpByPath(path, hp);
    BattleProxy::Instance().Datas.EndPointsMgr.UpdateEndPointHp(path, hp);
}

void BattleController::SetIsShowEndPoint(bool show) {
    BattleProxy::Instance().Datas.IsShowEndPoint = show;
}

void BattleController::SetIsGuaji(bool isGuaji) {
    BattleProxy::Instance().Datas.IsGuaji = isGuaji;
}

void BattleController::SetShowBlackBlock(bool show) {
    BattleProxy::Instance().IsShowBlackBlock = show;
}

AttributeEntity* BattleController::GetTower(int parterId, float x, float y, float z, int atkType) {
    auto* tower = BattleFactory::Create<AttributeTower>();
    tower->InitAttri(parterId);
    tower->SetEnergyRecovorPerFrame(1.1f);
    tower->SetPosition(x, y, z);
    tower->DamageType = static_cast<eAttackDamageType>(atkType);
    SetSource(tower, *tower);
    return tower;
}

AttributeEntity* BattleController::GetEnemy(int id) {
    auto* monster = BattleFactory::Create<AttributeEnemy>();
    monster->InitAttri(id);
    SetSource(monster, *monster);
    return monster;
}

AttributeEnemy* BattleController::SetEnemyData(AttributeEntity& attr, int appearFrame, int path,
                                               int splitIndex, std::shared_ptr<BubbleData> bubbles) {
    auto& monster = Cast<AttributeEnemy>(attr);
    int line = path;
    if (splitIndex > 0) {
        line = UtilBattle::GetSplitPathIndex(path, splitIndex);
        const int firstLane = UtilBattle::GetSplitPathIndex(path, 1); // there are both or none
        if (!BattleProxy::Instance().Map.Paths().Contains(firstLane))
            BattleProxy::Instance().Map.SplitAttackLine(path);
    }
    const auto attackPath = BattleProxy::Instance().Map.GetPath(line);
    if (!attackPath) return nullptr;
    monster.AppearFrame = appearFrame;
    monster.Forward->AttackPaths = attackPath;
    monster.SetPosition(attackPath->GetPoint(0));
    monster.listBubble = std::move(bubbles);
    BattleProxy::Instance().Datas.Add(monster);
    return &monster;
}

void BattleController::ShowEffectAtStartPoint(const std::string& effctName) {
    for (const Vec3& point : BattleProxy::Instance().Map.GetStartPointListByOffSet(1))
        UtilBattle::ShowSimpleEffectAtPos(effctName, point, 3);
}

void BattleController::AddAnimEffect(AttributeBase& attr, int state, int effectId) {
    BattleModel::Instance().AddAnimEffect(attr, state, effectId);
}

} // namespace Orvan
