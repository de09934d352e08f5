#pragma once

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/PVPHeroBattle.h"
#include "battle/shared/ConstPVP.h"
#include "core/Singleton.h"

namespace Orvan {

// Starts, runs and ends the one PVP battle. Scripts set it up before, read the result, and call `Clear`
// between two battles. They see as its functions those of `PVPRoster`, `PVPHeroSetup`, `PVPCasting` and the
// like, too. Ids are those of entities; sides are 0 and 1; stations count from 1.
class PVPController : public QSingleton<PVPController> {
    ORVAN_TYPE(PVPController, Object)

public:
    PVPController();

    PVPDatas DatasInstance;

    static inline bool IsRender = true; // somebody watches: there are views, effects and sounds
    static inline int ENERGY_RECOVER_FRAMES = 120;
    static inline int EndHalfPauseDelay = 20;
    static inline int NoTargetEndHalfPauseDelay = 90;
    static inline int EntranceFrame = 40;

    bool IsNeedCheckGamePause = true; // no active skills while the battle is paused or out of time
    bool IsActiveSkilling = false;    // an active skill was asked for: no other is until its half pause ends

    void SetRndSeed(int seed);
    void SetMaxTime(int frameCount) { ConstPVP::PVPBattleMaxFrame = frameCount; }
    void SetAutoFight(bool isAuto) { DatasInstance.AutoFight = isAuto; }
    void SetEntryShowFrames(int entryFrames) { DatasInstance.EntryShowFrames = entryFrames; }
    void AddEscapeHeroIndex(int index) { DatasInstance.CowardHeroList.push_back(index); }
    void SetNeedCheckGamePauseToCastActiveSkill(bool value) { IsNeedCheckGamePause = value; }

    void Start(bool isWatch); // watching: all casts come from the recorded events
    void Clear();             // at the end of the frame, if one is running
    void Pause();             // counted
    void Resume();
    // Finishes the battle without showing it; false when it cannot.
    bool Skip();
    void QuitHalfway() { Skip(); }
    void SkipFinalCam();
    void CheckFinalCamAndFinish(bool) {}
    void SkipEntryCamera() {}
    void RestartEntryCamera(bool isStartPVPWhenFinish);
    void PauseAllRender(bool isPause);

    void AddSpeed();
    void DelSpeed();
    int GetBattleSpeed() const { return BattleModel::Instance().BattleSpeed; } // frames a rendered frame
    void SetJumpFrame(int frame) { DatasInstance.JumpFrame = frame; }          // runs fast until then

    int Now() const { return DatasInstance.Now(); }
    int GetNow() const { return Now(); }
    int GetCurBattleTime() const { return DatasInstance.RemainingBattleFrame(); }
    bool IsEnd() const { return DatasInstance.Status != BattleStatus::BattleRunning; }
    bool IsWin() const { return DatasInstance.Result != eBattleResult::Fail; }
    bool IsAnyHalfPausing() const;
    bool IsStopAnimation(const PVPEntity& entity) const;
    PVPEntity* GetAttrByID(int id) const { return DatasInstance.Get(id); }
    int GetStartSkillEffectCount(int id) const { return mStartSkillCount.GetOr(id, 0); }

    // Casts are events of the next frame, so that a battle can be recorded and watched again.
    PVPBattleRecordMgr::Unit CastEvent(ePVPBattleEvent e, std::string arg);
    void AddBattleEvent(int frame, int eventType, std::string arg);
    void ExcuteEvent(const PVPBattleRecordMgr::Unit& unit, PVPDatas& datas);

    // Whether the dead one was the last of its side; the first such blow ends the automatic casts, unless
    // others of that side come in later.
    bool CheckIsLastDead(PVPEntity& attack, const PVPEntity& defenseDead);

private:
    class Frame;

    void RealStart();
    void StartTimer();
    void RemoveTimer();
    void Update(); // a rendered frame
    void UpdateSkip();
    void UpdateState();
    void UpdateLogic();
    bool CheckIsEnd();
    void ShowResult();
    void End();
    void EndClear();
    void CaptureStartSkillEffect();
    bool IsBeaten(eBattleSide side) const; // nobody lives on the field or waits in reserve
    static int GetUndeadCount(const PVPHeroes& heroes);

    PVPHeroBattle mHeroBattle;
    SlotMap<int, int> mStartSkillCount; // by hero
    bool mIsInFrame = false, mIsClearAsked = false;
    bool mIsSkipping = false;
    int mFailures = 0; // frames in a row that a skip has failed in
};

} // namespace Orvan
