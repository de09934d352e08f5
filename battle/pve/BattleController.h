#pragma once

#include "base/Enum.h"
#include "core/modules/Controller.h"

namespace Orvan {

class AttributeBase;
class AttributeEntity;
class AttributeTower;

// In a loop battle, monsters that have passed the end of their path begin anew.
ORVAN_ENUM(PVEBattleType, Normal = 1, Loop = 2)

// Starts, runs and ends the PVE battle. It never decides that it's over: it asks the scripts to check.
// Scripts see as its functions those of `LevelSetup`, `SpecialEntities`, `BattleSkills` and the like, too.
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

    // Lifecycle
    void Init() override;
    void StartBattle();
    void PauseBattle();  // every pause needs a resume of its own
    void ResumeBattle(); // also forgets that an NPC has died, which no short pause of a skill may do
    void EndBattle();    // what stands on the field stays until `Clear`
    void ClearTimer();
    void Clear() override;
    void ClearBattleEffect(); // pauses, and deletes all effects in the next frame
    void ClearBattleEffectNoLogic();

    // Entities of the field
    void AddEntity(AttributeEntity& data);
    void DeleteEnity(AttributeEntity& data);
    static void AddDelayEntity(AttributeEntity& data); // appears after its own delay
    static void SetSource(AttributeEntity* from, AttributeEntity& newAttr);
    void CommandAttr(int key, int id); // an event of the command channel about the entity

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

    void OnSetFire(AttributeEntity& entity); // the player marks it, or takes the mark away
    void ClearSetFire();                     // nobody is marked any more
    void ShowRange(AttributeTower* tower);   // null: nobody's

    AttributeTower* GetRandomTowerData() const; // null when there is none
    int GetBrushMonsterNum() const;             // monsters that live or still wait
    int GetCurUndeadMonsterNum() const;

private:
    void OnSelectRange(AttributeTower& tower);
};

} // namespace Orvan
