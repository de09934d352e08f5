#pragma once

#include <memory>
#include <string>

#include "base/Math.h"
#include "base/Value.h"

namespace Orvan {

class AttributeEnemy;
class AttributeEntity;
class BubbleData;

// Builds a level for the scripts: its map, paths and end points, its towers and the schedule of its monsters.
class LevelSetup {
public:
    static void SetMap(int mapId);                                // comes first
    static void AddAttackPath(int id, float x, float y, float z); // one point of a path
    static void AddWall(int life, const ValueList& lines, int path);
    static void AddLineOnly(const ValueList& lines, int path);
    static void AddEndPoint(int path, const Vec3& point, int life);
    static int GetEndPointCount();
    static int GetEndPointPathIndex(int index);
    static int GetEndPointHp(int line);
    static void SetEndPointHp(int line, int hp);
    static void SetIsShowEndPoint(bool show);
    static void SetIsGuaji(bool isGuaji);
    static void SetShowBlackBlock(bool show);

    static AttributeEntity* GetTower(int parterId, float x, float y, float z, int atkType);
    static AttributeEntity* GetEnemy(int id);
    // Puts a monster on the schedule; a `splitIndex` of 1 or 2 sends it along that side of the path. Null
    // when there is no such path.
    static AttributeEnemy* SetEnemyData(AttributeEntity& attr, int appearFrame, int path, int splitIndex,
                                        std::shared_ptr<BubbleData> listBubble);
    static void ShowEffectAtStartPoint(const std::string& effctName);
};

} // namespace Orvan
