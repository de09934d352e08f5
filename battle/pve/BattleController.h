#pragma once

#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/EntityTypes.h"
#include "core/modules/Controller.h"

namespace Orvan {

class AttributeAOEBullet;
class AttributeAffect;
class AttributeAlly;
class AttributeBullet;
class AttributeEffect;
class AttributeEnemy;
class AttributeScraperByDirectionBullet;
class AttributeSpawnBullet;
class AttributeTower;
class BubbleData;
class PVESkill;
struct BubbleUnit;
struct BulletRenderConfig;

// In a loop battle, monsters that have passed the end of their path begin anew.
ORVAN_ENUM(PVEBattleType, Normal = 1, Loop = 2)

// Builds, runs and ends the PVE battle, for the scripts. A level is set up in the order of the section "The
// level", then started. The battle never decides that it's over: it asks the scripts to check.
class BattleController : public LogicController<BattleController> {
    ORVAN_TYPE(BattleController, Controller)

public:
    static constexpr float ACTIVE_SKILL_FACTOR = 1.0f;

    BattleController(); // listens to the commands and to the spawn queues

    PVEBattleType Type = PVEBattleType::Normal;
    bool needClearMonster = false;      // the next tick plans the end of all monsters
    bool IsBattleRunning = false;       // from its start to its end
    bool NeedClearBattleEffect = false; // the next paused frame deletes all effects
    int LastCheckAutoSkillFrame = 0;
    std::shared_ptr<BubbleData> listBubble; // over towers that kill

    // Lifecycle (BattleController.cpp)
    void Init() override;
    void StartBattle();
    void PauseBattle(); // every pause needs a resume of its own
    void ResumeBattle();
    void EndBattle(); // what stands on the field stays until `Clear`
    void ClearTimer();
    void Clear() override;
    void ClearBattleEffect();          // pauses, and deletes all effects in the next frame
    void ClearBattleEffectNextFrame(); // the same without a pause
    void ClearBattleEffectNoLogic();

    // Entities of the field
    void AddEntity(AttributeEntity& data);
    void DeleteEnity(AttributeEntity& data);
    void SetSource(AttributeEntity* from, AttributeEntity& newAttr);

    // The level (LevelSetup.cpp)
    void SetMap(int mapId);
    void AddAttackPath(int id, float x, float y, float z); // one point of a path
    void AddWall(int life, const ValueList& lines, int path);
    void AddLineOnly(const ValueList& lines, int path);
    void AddEndPoint(int path, const Vec3& point, int life);
    int GetEndPointCount() const;
    int GetEndPointPathIndex(int index) const;
    int GetEndPointHp(int line) const;
    void SetEndPointHp(int line, int hp);
    void SetIsShowEndPoint(bool show);
    void SetIsGuaji(bool isGuaji);
    void SetShowBlackBlock(bool show);
    AttributeEntity* GetTower(int parterId, float x, float y, float z, int atkType);
    AttributeEntity* GetEnemy(int id);
    // Puts a monster on the schedule; a `splitIndex` of 1 or 2 sends it along that side of the path. Null
    // when there is no such path.
    AttributeEnemy* SetEnemyData(AttributeEntity& attr, int appearFrame, int path, int splitIndex,
                                 std::shared_ptr<BubbleData> listBubble);
    void ShowEffectAtStartPoint(const std::string& effctName);
    void AddEffectPool(const std::string& path, int count) { IBattleViews::Get().AddEffectPool(path, count); }
    void AddAnimEffect(AttributeBase& attr, int state, int effectId);
    void CutScene1DramaCallBack() { IBattleViews::Get().CutSceneDramaCallBack(); }

    // Timers of logic ticks; all give the timer's id
    int RunFrame(int frame, TimeHandler handler, Value data = {});
    int EveryFrame(int frame, TimeHandler handler, Value data = {});
    BattleTimerInfo* AddFrame(int frame, TimeHandler handler, ScriptFunction function, int count, Value data);
    void RemoveTimer(int id);

    // The loop (BattleLoop.cpp): one rendered frame runs `BattleSpeed` ticks
    void Run(const Value& data);
    void Logic();
    void RunLogic(); // a tick without its clock
    void LogicAddEntity();
    void LogicDeleteEntity();
    void Render();
    void CheckEnd(); // asks the scripts
    void KillAllMonster();
    void UpdateRender(AttributeEntity& entity);

    // Spawning; false keeps the entity waiting
    bool HandleAddOther(AttributeBase& ab, int now);
    bool HandleAddEmeny(AttributeBase& ab, int now);
    void AddDelayEntity(AttributeEntity& data); // appears after its own delay

    // What skills put on the field (EntityCreation.cpp). It appears in a later tick. A `buttleId` of 0 is
    // the bullet of the skill's row; `def` and `render` may be null.
    AttributeBullet* CreateBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                  const Vec3& targetPos, int sameTargetHit, const BulletRenderConfig* render,
                                  int buttleId = 0);
    AttributeBullet* CreateBounceBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                        const Vec3& targetPos);
    AttributeBullet* CreateMissileBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                         const Vec3& targetPos);
    AttributeAOEBullet* CreateAOEBullet(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill,
                                        const Vec3& targetPos, const BulletRenderConfig* render,
                                        int bulletId = 0, int addDelayFrames = 0);
    AttributeSpawnBullet* CreateSpawnBullet(AttributeEntity& atk, PVESkill& skill, float distance);
    AttributeSpawnBullet* CreateSpawnBulletAtPos(AttributeEntity& atk, PVESkill& skill);
    template <class T>
    T* CreateScrapeBullet(AttributeEntity& atk, PVESkill& skill, int bulletId, const Vec3& startPos,
                          const Vec3& dir, const BulletRenderConfig* render, int addDelayFrames) {
        T* bullet = BattleFactory::Create<T>();
        InitScrapeBullet(*bullet, atk, skill, bulletId, startPos, dir, render, addDelayFrames);
        return bullet;
    }
    void CreateExplodeEffect(AttributeBullet& atk, const Vec3& pos, int skillId);
    void CreateAttackEffect(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill);
    // A ground area; null for an id of 0.
    AttributeAffect* CreateAffectByAffectId(PVESkill* sourceSkill, AttributeEntity* atk, AttributeEntity* def,
                                            const Vec3& pos, int affectId);
    AttributeAffect* CreateAffect(PVESkill* sourceSkill, AttributeEntity& atk, AttributeEntity* def,
                                  const Vec3& pos); // that of the bullet `atk`
    void CreateObstacle(const Vec3& pos, int skillId, int phyAtk);
    AttributeAlly* CreateSummonAlly(const Vec3& pos, int skillId, int phyAtk, int delayFrames);
    void CreateGate(AttributeEnemy* owner, int skillID); // a pair of them

    // Effects and requests to the views (Presentation.cpp)
    Vec3 GetPoint(const AttributeBase* en, int point) const;
    // A bubble over the entity, which has one at most. The second one comes after the unit's delay, and never
    // in idle mode.
    void GenBubble(const BubbleUnit& bubble, bool isDeadDisappear, int id);
    void GenBubbleCSByData(const BubbleUnit& bubbleUnit, int entityId, bool isNeedDelay);
    bool IsEntityHasBubble(int id) const { return _dictID2ComBubble.Contains(id); }
    void ClearBubbleByID(int id);
    void ClearBubbleByBubble(int bubble); // it has ended by itself
    void ClearSetFire();                  // nobody is marked any more
    void GenTowerKillBubble(int atkId);
    void UpdateShadow(AttributeEntity& en);
    void CreateHit(AttributeEntity* atk, AttributeEntity* defense, int skillId);
    AttributeEffect* CreateEffectAtPos(int effectId, const Vec3& pos); // null when there is no such effect
    AttributeEffect* CreateBuffEffect(int effectId, AttributeEntity* atk, AttributeEntity* def);
    void CheckAutoCastSkill();
    void AddBuffForEnemy(AttributeEnemy& enemy);

private:
    void InitNotify();
    void OnSelectRange(AttributeEntity& tower);
    void InitScrapeBullet(AttributeScraperByDirectionBullet& bullet, AttributeEntity& atk, PVESkill& skill,
                          int bulletId, const Vec3& startPos, const Vec3& dir,
                          const BulletRenderConfig* render, int addDelayFrames);

    SlotMap<int, int> _dictID2ComBubble; // the bubble item over each entity
};

} // namespace Orvan
