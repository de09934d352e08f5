#pragma once

#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/shared/skills/ComSkills.h"

namespace Orvan {

class IBattleTrigger;
class PassiveSkill;

// The skills of a PVP entity: whose turn it is, what passive ones wait for, and how the last cast looks.
class ComPVPSkills : public ComSkills<PVPSkillBase>, public IComUpdate {
    ORVAN_TYPE(ComPVPSkills, SkillHolder)

public:
    Ref<PVPEntity> Owner;
    bool IsAddBulletWithBuff = false; // stored bullets spread buffs
    std::vector<int> AddBulletCollections;
    int RecordSkillTriggerHp = 0;
    Ref<PVPEntity> LastHitEntity;
    PVPSkillRef LastHitTargetSkill;
    PVPSkillRef LastCastSkill; // runs besides the skills held here
    int RoundCastCount = 0;    // whose turn it is
    int RoundCount = -1;       // -1: no rounds

    // For the view.
    std::string SkillName;
    float SkillAnimTime = 0, AnimationRenderFactor = 1;
    int LastSkillId = 0;
    void SetHideWeapon(int start, int end);
    void ResetHideWeapon() { SetHideWeapon(0, 0); }
    bool IsShouldHideWeapon(int frameNow) const; // both ends included

    // Null without any.
    PVPSkillBase* ActiveSkill() { return GetFirstSkill(eSkillTriggerType::Active); }
    PVPSkillBase* NormalSkill() { return GetFirstSkill(eSkillTriggerType::NormalSkill); }
    PVPSkillBase* DieSkill() { return GetFirstSkill(eSkillTriggerType::DieSkill); }
    PVPSkillBase* DeadlyHitSkill() { return GetFirstSkill(eSkillTriggerType::DeadlyHit); }
    Skills* ProbabilitySkillList() { return GetSkills(eSkillTriggerType::ProbabilitySkill); }
    Skills* BattleStartSkill() { return GetSkills(eSkillTriggerType::BattleStart); }
    bool IsCasting(const PVPEntity& en) const;
    static int GetSkillProbability(const PVPEntity& owner, const PVPSkillBase& skill); // percent
    static bool CheckIsCanCast(PVPSkillBase& skill, PVPEntity& en, bool checkExcuting, bool isCheckState);
    static bool CheckProbalityAndCD(PVPSkillBase& skill, PVPEntity& en, bool checkExcuting,
                                    bool isCheckState); // draws first

    using ComSkills::AddSkill;
    Skill AddSkill(eSkillTriggerType type, Skill skill) override; // and the passive skills of its row
    // Adds one; `ActiveSkill` stays the first.
    void SetActiveSkill(Skill skill) { AddSkill(eSkillTriggerType::Active, std::move(skill)); }
    Skill AddSkillByID(int id, PVPEntity& en); // with all that its trigger type needs
    void AddRoundSkill(int skillID, int index, PVPEntity& entity);
    Skill CreateSkillById(int configId, float rangeRate) override;
    void InitPassiveSkill(const std::shared_ptr<PassiveSkill>& skill, PVPEntity& entity);
    void RunPassiveSkills(const IBattleTrigger& trigger, PVPEntity& en, PVPDatas& datas);

    // Cast the skill whose turn it is, if any.
    bool TryCastRoundSkill(PVPEntity& en, PVPDatas& datas);
    bool TryCastProbabilitySkill(PVPEntity& en, PVPDatas& datas);
    bool TryCastCDSkill(PVPEntity& en, PVPDatas& datas);
    void DoForRound();
    // Draws whether a skill of the type follows the running one.
    void CheckCastAnotherSkillWhenFinish(PVPSkillBase& curSkill, int probability, int targetSkillType);

    void AddSkillListCastFrame(const PVPEntity& en, float ExecuteFrame); // the active skill holds others up
    void ResetActiveSkillCD(const PVPEntity& en);
    bool SetAllSkillEnd(PVPDatas& datas); // false
    void OnEntityDead(const PVPEntity& en, PVPDatas& datas);
    void RefreshAttackSpeed();
    void EndTimeChange(const PVPSkillBase* except = nullptr); // of skills that nobody will step any more
    void Frame(PVPEntity& en, int now, PVPDatas& datas);
    void Update(AttributeBase& data, int now, IBattleData& datas) override;
    void Clear();

    // Calls `visit(skill)` for those held now, group by group; they may change meanwhile. It ends early when
    // `visit` gives true, and gives that.
    template <class F> bool ForEachSkill(F&& visit);

protected:
    void OnDispose() override { Clear(); }

private:
    std::shared_ptr<const Skills> GetOrder();
    void AddPassiveGroup(const PVPSkillBase& skill); // the skills that come with it, and with those

    std::vector<std::pair<const IBattleTrigger*, std::shared_ptr<PassiveSkill>>> _dicPassiveSkill;
    std::shared_ptr<const Skills> mOrder; // all skills; null after a change
    std::vector<int> mAdding;             // with one skill: it and all that have come with it
    int HideWeaponStartFrame = 0, HideWeaponEndFrame = 0;
};

template <class F> bool ComPVPSkills::ForEachSkill(F&& visit) {
    const std::shared_ptr<const Skills> order = GetOrder();
    for (const Skill& skill : *order) {
        if constexpr (std::is_void_v<decltype(visit(*skill))>) {
            visit(*skill);
        } else if (visit(*skill)) {
            return true;
        }
    }
    return false;
}

} // namespace Orvan
