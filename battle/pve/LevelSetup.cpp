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

namespace {

BattleProxy& State() {
    return BattleProxy::Instance();
}

} // namespace

void BattleController::SetMap(int mapId) {
    IBattle::Running = &TowerBattle::Instance(); // towers may get their first buffs before the start
    TowerBattle::Instance().IsOn = true;
    State().Map.MapId = mapId;
}

void BattleController::AddAttackPath(int id, float x, float y, float z) {
    State().Map.AddAttackLine(id, {x, y, z});
}

void BattleController::AddWall(int life, const ValueList& lines, int path) {
    State().Datas.EndPointsMgr.AddEndPointAttribute(path, life, {});
    State().Datas.comWallHP.AddLife(path, life);
    AddLineOnly(lines, path);
}

void BattleController::AddLineOnly(const ValueList& lines, int path) {
    for (const Value& line : lines)
        State().Datas.comWallHP.AddLine(UtilObject::ToInt(line), path);
}

void BattleController::AddEndPoint(int path, const Vec3& point, int life) {
    AttributeEndPoint* endPoint = State().Datas.EndPointsMgr[path];
    if (!endPoint) return;
    endPoint->InitHp(life);
    endPoint->SetPosCurrent(point);
    AddEntity(*endPoint);
}

int BattleController::GetEndPointCount() const {
    return static_cast<int>(State().Datas.EndPointsMgr.EndPointList.size());
}

int BattleController::GetEndPointPathIndex(int index) const {
    return At(State().Datas.EndPointsMgr.EndPointList, index)->PathIndex;
}

int BattleController::GetEndPointHp(int line) const {
    return State().Datas.comWallHP.GetHpByLine(line);
}

void BattleController::SetEndPointHp(int line, int hp) {
    const int path = State().Datas.comWallHP.GetPathByLine(line);
    State().Datas.comWallHP.SetHpByPath(path, hp);
    State().Datas.EndPointsMgr.UpdateEndPointHp(path, hp);
}

void BattleController::SetIsShowEndPoint(bool show) {
    State().Datas.IsShowEndPoint = show;
}

void BattleController::SetIsGuaji(bool isGuaji) {
    State().Datas.IsGuaji = isGuaji;
}

void BattleController::SetShowBlackBlock(bool show) {
    State().IsShowBlackBlock = show;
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
        if (!State().Map.Paths().Contains(firstLane)) State().Map.SplitAttackLine(path);
    }
    const auto attackPath = State().Map.GetPath(line);
    if (!attackPath) return nullptr;
    monster.AppearFrame = appearFrame;
    monster.Forward->AttackPaths = attackPath;
    monster.SetPosition(attackPath->GetPoint(0));
    monster.listBubble = std::move(bubbles);
    State().Datas.Add(monster);
    return &monster;
}

void BattleController::ShowEffectAtStartPoint(const std::string& effctName) {
    for (const Vec3& point : State().Map.GetStartPointListByOffSet(1))
        UtilBattle::ShowSimpleEffectAtPos(effctName, point, 3);
}

void BattleController::AddAnimEffect(AttributeBase& attr, int state, int effectId) {
    BattleModel::Instance().AddAnimEffect(attr, state, effectId);
}

} // namespace Orvan
