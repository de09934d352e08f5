#pragma once

#include <memory>
#include <string>

namespace Orvan {

class AttributeBox;
class AttributeEntity;
class AttributeNpc;
class AttributeStaticMosnter;
class BubbleData;

// Makes the special entities of a level. Those that say so wait to appear already; the others are set up by a
// second call.
class SpecialEntities {
public:
    static AttributeEntity* GetNpc(int id);
    static AttributeNpc* SetNpcData(AttributeEntity& attr, int appearFrame, int path,
                                    std::shared_ptr<BubbleData> listNpcBubble,
                                    const std::string& fallDownAnimation,
                                    const std::string& NPCName); // waits; null when there is no such path
    static AttributeEntity* GetPieceEnemy(int id, float backTime, int backSkill, int pieceId,
                                          AttributeEntity& owerEntity);
    static void SetPieceEnmemyStartPoint(AttributeEntity& attr, float x, float y, float z);
    static AttributeEntity* CreateBoxByIdAndPos(float x, float y, float z, int monsterID,
                                                int boxID);                               // waits
    static AttributeEntity* CreateStaicMonster(float x, float y, float z, int monsterID); // waits
    static AttributeEntity* SetStaticMonsterData(AttributeEntity& attr, int path);
    static AttributeEntity* CreateWandererMonster(float x, float y, float z, int monsterID);
    static AttributeEntity* SetWandererMonsterData(AttributeEntity& attr, int appearFrame,
                                                   std::shared_ptr<BubbleData> listBubble); // waits
    static void SetBoxAttr(AttributeBox& attr, float eulerAngleX, float eulerAngleY, float eulerAngleZ);
    static void SetBoxStatixMonster(AttributeStaticMosnter& attr, float eulerAngleX, float eulerAngleY,
                                    float eulerAngleZ);
    static int GetBoxIDByEntityID(int id); // -1 when it is no box
    static AttributeEntity* GetSimpleTower(int id, float x, float y, float z);
    static float RemoveTowerByIndex(int index); // 0
};

} // namespace Orvan
