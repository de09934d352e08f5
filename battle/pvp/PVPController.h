#pragma once

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/PVPHeroBattle.h"
#include "battle/shared/ConstPVP.h"
#include "core/Singleton.h"

namespace Orvan {

class PVPComAttack;
class PVPEntityBullet;
class PVPEntityEffect;
class PVPEntityHitBomb;
class PVPSkillBase;
struct SkillFxConfig;

ORVAN_ENUM(ePVPEntityType, Role = 0, Boss = 1, Clone = 2, Reserve = 3)

// Runs the one PVP battle, and offers it to the scripts: they set it up, start it, steer it and read the
// result. Between two battles they call `Clear`. Ids are those of entities; sides are 0 and 1; stations count
// from 1. What takes an id does nothing, or gives 0, when nobody has it.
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

    // Casts are events of the next frame, so that a battle can be recorded and watched again.
    PVPBattleRecordMgr::Unit CastEvent(ePVPBattleEvent e, std::string arg);
    void AddBattleEvent(int frame, int eventType, std::string arg);
    void ExcuteEvent(const PVPBattleRecordMgr::Unit& unit, PVPDatas& datas);

    int GetStartSkillEffectCount(int id) const { return mStartSkillCount.GetOr(id, 0); }
    // Whether the dead one was the last of its side; the first such blow ends the automatic casts, unless
    // others of that side come in later.
    bool CheckIsLastDead(PVPEntity& attack, const PVPEntity& defenseDead);

    // Heroes
    int AddGenerals(int index, int side, int phyAtk, float moveSpeed, int hitRate, int dodge, float crit,
                    float antiCrit, int hp, int maxHp, int time, int damageType, int entityType, int Camp,
                    int level);
    int AddReserveRole(int index, int side, int phyAtk, float moveSpeed, int hitRate, int dodge, float crit,
                       float antiCrit, int hp, int maxHp, int time, int damageType, int entityType, int Camp,
                       int level, int appearEffectID, int preshowDisappearEffectID);
    static void SetSource(PVPEntity& from, PVPEntity& newAttr); // the one that has made `from`, or `from`
    void RebornDeadRole(PVPEntity* entity, float hpPercent, ISkillAdpator* sourceSkill);
    bool BringBack(PVPEntity& entity, int hp, ISkillAdpator* sourceSkill); // false: it has not left the field
    bool IsReserveHeroInBattle(int id) const;
    static Vec3 GetRolePos(const PVPEntity& sourceEntity); // free and beside the hero; the origin without any

    // Set-up and queries for the scripts
    void SetRndSeed(int seed);
    void SetMaxTime(int frameCount) { ConstPVP::PVPBattleMaxFrame = frameCount; }
    void SetAutoFight(bool isAuto) { DatasInstance.AutoFight = isAuto; }
    void SetEntryShowFrames(int entryFrames) { DatasInstance.EntryShowFrames = entryFrames; }
    void AddEscapeHeroIndex(int index) { DatasInstance.CowardHeroList.push_back(index); }

    std::shared_ptr<PVPSkillBase> AddSkill(int id, int skillId);
    void AddRoundSkill(int id, int skillID, int roundIndex);
    void SetSkillRound(int id, int round);
    int AddArtifactSkill(int skillId, int side, int atk);
    void AddGodSkill(int skillId);
    int AddElfSkill(int side, int skillId);
    void AddWeapon(int id, const std::string& key, const std::string& value);
    void AddDecoration(int id, const std::string& key, const std::string& value); // before the hero enters
    void AddAnimEffect(int id, int state, int effectId);
    void ShowReserveModel(int id, float posX, float posY, float posZ, float scaleX, float scaleY,
                          float scaleZ, float eularX, float eularY, float eularZ);

    void SetRoleName(int id, const std::string& name);
    void SetRoleIcon(int id, const std::string& icon);
    void SetRoleQuality(int id, const std::string& q);
    void SetRoleQualityIcon(int id, const std::string& qualityIcon);
    void SetRoleResPath(int id, const std::string& q);
    void SetRoleDamageType(int id, int t);
    void SetRoleConfigId(int id, int configId);
    void SetRoleScaleAndBoss(int id, float s, bool isBoss);
    void SetRolePos(int id, float x, float y, float z);
    void SetRoleSearchRange(int id, float range);
    void SetRoleUnHurt(int id, float d);
    void SetRolePenetration(int id, float d);
    void SetRolePhyDef(int id, float d);
    void SetRoleMagDef(int id, float d);
    void SetRoleCritFactor(int id, float d);
    void SetTalentSkillProbability(int id, float d);
    void SetRoleAtkSpeed(int, float) {} // fixed when the hero is made
    void SetRoleEscapeBubble(int id, const Value& bubbleUnit);
    void SetRoleRandomBubble(int id, const Value& data, float interval); // seconds
    void SetDataByID(int id, int attributeType, float data);

    PVPEntity* GetAttrByID(int id) const { return DatasInstance.Get(id); }
    float GetDataByID(int id, int attributeType) const;
    std::shared_ptr<PVPSkillBase> GetActiveSkill(int id) const;
    int GetEnergyBySide(int side) const;
    int GetEnergyForAtkSide() const { return DatasInstance.EnergyForAtkSide; }
    float GetEnergyRatio() const;
    float GetActiveSkillEnergyFrameRate(int side) const;
    float GetHpPercent(int side, int index) const;
    float GetCurHp(int side, int index) const;
    float GetMaxHp(int side, int index) const;
    int GetRoleId(int side, int index) const;
    int GetExecutingBuffCount(int id) const;
    int GetExecutingBuffLeftTime(int id, int index) const;
    int GetExecutingBuffId(int id, int index) const;
    bool IsEntityBeKnocking(int id) const;
    bool IsEntityTurnSheep(int id) const;
    float GetElfCD(int side, int skillID) const;
    int GetArtifactSkillCDFrame() const;
    int GetArtifactSkillMaxCD() const;
    int GetArtifactSkillId() const;
    bool IsCasted() const;

    // Casts that no hero decides by itself. Each is asked for, and happens in the next frame.
    void CastHeroActiveSkill(int roleId);       // for energy of its side; a reserve needs none
    bool IsCanCastActiveSkill(int index) const; // station of the attack side
    bool IsCanCastActiveSkill(PVPEntity* role) const;
    bool IsCanCastActiveSkillByRoleId(int roleId) const;
    void SetNeedCheckGamePauseToCastActiveSkill(bool value) { IsNeedCheckGamePause = value; }
    void CastArtifactSkill();
    void CastArtifactSkill(int side); // now
    void CastElfSkill(int side, int skillID, const Vec3& pos);
    void CheckAutoCastSkill(); // what heroes, artifacts and elves cast by themselves; one kind a frame
    Vec3 GetRandomPosBySide(int intSide) const; // of a drawn hero; the origin without any
    void CastSkillByCfgID(int roleID, int skillID);

    // Effects and sounds; without a watcher there are none, and the result is null
    void CreateHit(PVPSkillBase* srcSkill, PVPEntity& atk, PVPEntity& defense, PVPComAttack& attackComp);
    void CreateExplodeFxByBulletId(PVPEntityBullet& atk, const Vec3& pos, int bullectId,
                                   PVPSkillBase* sourceSkill);
    PVPEntityEffect* CreateFxAtPosById(PVPEntity* atk, const Vec3& pos, int effectId,
                                       PVPSkillBase* sourceSkill);
    PVPEntityEffect* CreateEffectOnEntityById(PVPEntity& target, int fxId, PVPSkillBase* skill);
    PVPEntityEffect* CreateBattleEffectByCfgID(int id, PVPEntity* atk, PVPEntity* def, const Vec3& pos);
    PVPEntityEffect* CreateBuffEffect(int effectId, PVPEntity* atk, PVPEntity* def,
                                      PVPSkillBase* sourceSkill);
    PVPEntityEffect* GetEffectAttrById(int effectId); // these two don't place it yet
    PVPEntityEffect* GetEffectAttrFxConfig(const SkillFxConfig& fxConfig);
    PVPEntityEffect* CreateBattleEffect(PVPEntityEffect* attr, PVPEntity* atk, PVPEntity* def,
                                        const Vec3& explosePos, PVPSkillBase* sourceSkill, float speedFactor);
    void CreateExplodeEffect(PVPEntityBullet& atk, const Vec3& pos, int bullectId, PVPSkillBase* sourceSkill);
    PVPEntityEffect* CreateEffectAtPos(int effectId, const Vec3& pos, int delay); // delay in frames
    void CreateAppearEffect(int effectId, int index, int side);                   // at a station
    void AddRoleHangingFx(int roleId, int fxId);
    void PlayAudio(int id);
    void PlayCamShake(int shakeId, float delayTime);
    void AddMaskAttribute(int id, int targetLayer);
    void AddKill(PVPEntity& attack, PVPEntity& defense);

    PVPEntityHitBomb* CreateEntityHitBomb(PVPEntity& sourceEntity, PVPEntity& targetEntity); // watched or not

private:
    // What a hero is made of.
    struct RoleData {
        int index, side, phyAtk;
        float moveSpeed;
        int hitRate, dodge;
        float crit, antiCrit;
        int hp, maxHp, damageType, entityType, Camp, level;
    };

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
    void LogSetUp() const;
    void LogStatistics() const;

    PVPEntity* GetCanCastActiveSkill(const PVPHeroes& heroList, int curEnengy, bool isCanCast) const;
    bool CheckActiveSkillAutoCast(bool isCheckSelf);
    bool CheckAutoCastArtifactSkill(bool isCheckSelf);
    bool CheckAutoCastElfSkill(bool isCheckSelf);
    void _castArtifactSkill(int side);

    PVPEntityEffect* CreateEffect(PVPEntityEffect& attr, const Vec3& pos, PVPSkillBase* sourceSkill,
                                  float speedFactor);
    Vec3 SetEffectChaseTarget(PVPEntityEffect& attr, PVPEntity* atk, PVPEntity* def, const Vec3& explosePos);

    PVPEntityRole* MakeRole(const RoleData& data); // null, and an error, for data out of range
    bool HandleAddHero(PVPEntity& entity);
    bool HandleAddOther(PVPEntity& entity);
    bool IsFull(const PVPEntity& next) const;
    bool Enter(PVPEntity& entity, int now);
    void CheckAddDelayLogic();
    void CheckDeleteLogic();
    void OnHeroDead(PVPEntityRole& hero);
    void CheckReserveRoleBySide(eBattleSide side);
    void DeleteEntity(PVPEntity& entity);

    PVPHeroBattle mHeroBattle;
    SlotMap<int, int> mStartSkillCount; // by hero
    bool mIsInFrame = false, mIsClearAsked = false;
    bool mIsSkipping = false;
    int mFailures = 0; // frames in a row that a skip has failed in
};

} // namespace Orvan
