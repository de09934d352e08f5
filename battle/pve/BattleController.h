#pragma once

#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/EntityTypes.h"
#include "core/modules/Controller.h"

namespace Orvan {

class AnimationCurve;
class AttributeAOEBullet;
class AttributeAffect;
class AttributeAlly;
class AttributeBox;
class AttributeBullet;
class AttributeEffect;
class AttributeEnemy;
class AttributeNpc;
class AttributePlayer;
class AttributeScraperByDirectionBullet;
class AttributeSpawnBullet;
class AttributeStaticMosnter;
class AttributeTower;
class BubbleData;
class ComBossSummon;
class ComSummon;
class PVESkill;
struct ComForwardData;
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
    void InitNotify();  // to the commands; a kernel that is made anew needs it again

    PVEBattleType Type = PVEBattleType::Normal;
    bool needClearMonster = false;      // the next tick plans the end of all monsters
    bool IsBattleRunning = false;       // from its start to its end
    bool NeedClearBattleEffect = false; // the next frame begins by deleting all effects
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
    void ClearBattleEffect(); // pauses, and deletes all effects in the next frame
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
    // Of the monsters' side; at a point of path 0, or at a birth point.
    AttributeAffect* CreateAffectByIdAndPointWithSkillId(int pointIndex, int affectId, int skillId);
    void CreateAffectAtBirthPoint(int index, int affectId);
    void CreateObstacle(const Vec3& pos, int skillId, int phyAtk);
    AttributeAlly* CreateSummonAlly(const Vec3& pos, int skillId, int phyAtk, int delayFrames);
    void CreateGate(AttributeEnemy* owner, int skillID); // a pair of them

    // Skills given by the scripts (BattleSkills.cpp). Times are seconds, those of the row when negative.
    void AddSkillById(AttributeEntity& tower, int skillId, float cdFactor); // by the row's trigger type
    void AddNormalSkill(AttributeEntity& attr, int skillId, float rangeRate, float waitCD, float exeCD);
    void AddSingleUseSkill(AttributeEntity& attr, int skillId, float rangeRate, float waitCD, float exeCD);
    void AddDeadSkill(AttributeEntity& attr, int skillId);
    void AddProbabilitySkill(AttributeEntity& attr, int skillId);
    void AddActiveSkillByTower(AttributeEntity& tower, int skillId, float x, float y, float z,
                               float attackRangeRate, float cdFactor);
    void AddArtifactSkill(AttributeEntity& en, int skillId, float cdFactor);
    void AddArtifactSkill(int skillId, int side, float cdFactor); // makes the side's holder
    void AddEndPointsSkillByTriggerSkill(int skillId);
    void SetSkillRange(AttributeEntity& tower, int skillID, float rate); // adds it
    void ClearSkillCD(AttributeEntity& data, int skillid);
    void AddAOERange(AttributeEntity& en, float range);

    // Energy; a tower's `UniqueId` is the scripts'
    void AddTowerEnergy(AttributeTower& tower, int energy);
    int GetTowerEnergy(int towerUniqueId) const;        // 0 when there is no such tower
    void AddEnergyForTower(int atkId, int energyCount); // of an entity's id
    bool IsCanCastFirstActiveSkill(int idEntity) const; // and not yet the second one
    bool IsCanCastSecondActiveSkill(int idEntity) const;
    bool IsCanCastSkill(int attributeID); // the current one, at somebody

    // Artifact skills; those without a side are the player's. 0 or false when there is none.
    void CastArtifact(int side = 1);
    void SetArtifactSkillData(int side, int type, float data); // a value of `eAttribute`
    int GetArtifactSkillCDFrame() const;
    int GetArtifactSkillMaxCD() const;
    int GetArtifactSkillId() const;
    bool IsCasted() const;
    int GetCanCastNum() const;
    void AddCanCastNum(int addValue);
    void SetArtifactSkillSecondCDValue(int cdValue);

    // Casting active skills (SkillCasts.cpp)
    void OnCastActiveSkill(AttributeEntity& attr, const Vec3& posScreen); // by the player, with a pause
    void CastActiveSkillWithFacePos(AttributeEntity& attr, const Vec3& facePos);
    void CastSkill(AttributeEntity& attr, PVESkill& skill);
    void CommandAttr(int key, int id); // an event of the command channel about the entity
    void CheckAutoCastSkill();         // every tick
    void CheckAutoCastActiveSkill();
    void CheckAutoCastArtifactSkill() { CastArtifact(); }
    void ShowAssembleSkillRange(float width, float height, int rangeType);
    void SelectAssembleSkill(float width, float height, int rangeType);
    void CancelSelectAssembleSkill();
    bool IsShowBlackMask() const { return true; }

    // Special entities of a level (SpecialEntities.cpp). Those that say so wait to appear already; the
    // others are set up by a second call.
    AttributeEntity* GetNpc(int id);
    AttributeNpc* SetNpcData(AttributeEntity& attr, int appearFrame, int path,
                             std::shared_ptr<BubbleData> listNpcBubble, const std::string& fallDownAnimation,
                             const std::string& NPCName); // waits; null when there is no such path
    AttributeEntity* GetPieceEnemy(int id, float backTime, int backSkill, int pieceId,
                                   AttributeEntity& owerEntity);
    void SetPieceEnmemyStartPoint(AttributeEntity& attr, float x, float y, float z);
    AttributeEntity* CreateBoxByIdAndPos(float x, float y, float z, int monsterID, int boxID); // waits
    AttributeEntity* CreateStaicMonster(float x, float y, float z, int monsterID);             // waits
    AttributeEntity* SetStaticMonsterData(AttributeEntity& attr, int path);
    AttributeEntity* CreateWandererMonster(float x, float y, float z, int monsterID);
    AttributeEntity* SetWandererMonsterData(AttributeEntity& attr, int appearFrame,
                                            std::shared_ptr<BubbleData> listBubble); // waits
    void SetBoxAttr(AttributeBox& attr, float eulerAngleX, float eulerAngleY, float eulerAngleZ);
    void SetBoxStatixMonster(AttributeStaticMosnter& attr, float eulerAngleX, float eulerAngleY,
                             float eulerAngleZ);
    int GetBoxIDByEntityID(int id) const; // -1 when it is no box
    AttributeEntity* GetSimpleTower(int id, float x, float y, float z);
    float RemoveTowerByIndex(int index); // 0

    // Summoned monsters: the scripts make them, then these place them
    void SetAttackPathInSummonLine(AttributeEntity& attr, const ComSummon& summon);
    void SetAttackPathForBossSummon(AttributeEntity& attr, const ComBossSummon& summon);
    void SetAttackPathInSpawnBullet(AttributeEntity& attr, const AttributeSpawnBullet& bullet);
    ComForwardData GetSummonPos(const AttributeEntity& owner, float distance) const;
    // The summon's `index`-th one, from 1, as the summon's row says; it waits.
    void SetAttackPathInSummonAngle(AttributeEntity* attr, const ComSummon& summon, int index);

    // Effects and requests to the views (Presentation.cpp)
    Vec3 GetPoint(const AttributeBase* en, int point) const;
    Vec3 GetPointForBullet(const AttributeBase* en, int point) const { return GetPoint(en, point); }
    std::shared_ptr<BubbleData> GetBubbleData() const; // a new one, for the scripts to fill in
    BubbleUnit GetBubbleDataUnit() const;
    // A bubble over the entity, which has one at most. The second one comes after the unit's delay, and never
    // in idle mode.
    void GenBubble(const BubbleUnit& bubble, bool isDeadDisappear, int id);
    void GenBubbleCSByData(const BubbleUnit& bubbleUnit, int entityId, bool isNeedDelay);
    void GenBubbleInPos(const BubbleUnit& bubble, const Vec3& scenePos); // over no entity
    void GenBubbleCSOnTowerByEntityId(const BubbleUnit& bubbleUnit, int entityId);
    void SetTowerRndBubbles(const BubbleData* bubbleData); // each one over a tower of its side of the field
    void SetTowerKillBubbles(std::shared_ptr<BubbleData> bubbles) { listBubble = std::move(bubbles); }
    void AddEndPointBubbleEvent(const BubbleData* bubbles);
    bool IsEntityHasBubble(int id) const { return _dictID2ComBubble.Contains(id); }
    void ClearBubbleByID(int id);
    void ClearBubbleByBubble(int bubble);    // it has ended by itself
    void OnSetFire(AttributeEntity& entity); // the player marks it, or takes the mark away
    void ClearSetFire();                     // nobody is marked any more
    void GenTowerKillBubble(int atkId);
    void UpdateShadow(AttributeEntity& en);
    void ShowRange(AttributeTower* tower); // null: nobody's
    void SetColorAutoRestore(AttributeEntity& def);
    void SetTweening(AttributeBullet& bullet, bool enable);
    void PlayCamShake(int shakeId, float delayTime); // not in idle mode
    void DelayShakeCamera(float time, float x, float z, float delay, const AnimationCurve& curve);
    void FlyEffectByID(int id, const std::string& path, const Value& target); // to an element of the UI
    void ShowRandomBoxTip(int id, const std::string& resPath);
    void OnAddAsset(int assetCount, const Vec3& posScene);
    void CreateHit(AttributeEntity* atk, AttributeEntity* defense, int skillId);
    AttributeEffect* CreateEffectAtPos(int effectId, const Vec3& pos); // null when there is no such effect
    AttributeEffect* CreateBuffEffect(int effectId, AttributeEntity* atk, AttributeEntity* def);
    void CreateEffectLua(int effectID, int delay); // after so many ticks
    void AddBuffForEnemy(AttributeEnemy& enemy);

    // What the scripts ask
    AttributeTower* GetRandomTowerData() const; // null when there is none
    int GetBrushMonsterNum() const;             // monsters that live or still wait
    int GetCurUndeadMonsterNum() const;

private:
    void OnSelectRange(AttributeTower& tower);
    void InitScrapeBullet(AttributeScraperByDirectionBullet& bullet, AttributeEntity& atk, PVESkill& skill,
                          int bulletId, const Vec3& startPos, const Vec3& dir,
                          const BulletRenderConfig* render, int addDelayFrames);

    void SetBulletAttribute(AttributeBullet& attr, AttributeEntity& atk, AttributeEntity* def,
                            PVESkill& skill); // the last steps of every bullet
    void CastCore(AttributeEntity& attr, PVESkill& skill);
    bool _autoCastSkill(AttributeTower& tower);
    void CheckSkillPauseFx(AttributePlayer& tower, PVESkill& skill, const Vec3& posScreen);
    void CheckSkillPauses(bool isBattleOver); // once a rendered frame; ends those whose time is up

    SlotMap<int, int> _dictID2ComBubble; // the bubble item over each entity
    struct SkillPause {
        int frames; // left, rendered ones
        Ref<AttributePlayer> caster;
    };
    std::vector<SkillPause> mSkillPauses;
};

} // namespace Orvan
