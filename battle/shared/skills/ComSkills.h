#pragma once

#include "battle/shared/skills/SkillBase.h"
#include "battle/shared/skills/SkillHolder.h"

namespace Orvan {

// An entity's skills by trigger type, `T` being the skill class of the battle. Groups come in the order in
// which they were first filled.
template <class T> class ComSkills : public SkillHolder {
public:
    using Skill = std::shared_ptr<T>;
    using Skills = std::vector<Skill>;

    Skill SkillCurrent; // being cast
    SlotMap<int, Skills> AllSkills;

    SkillBase* Current() const override { return SkillCurrent.get(); }

    // Null when the group was never filled.
    Skills* GetSkills(eSkillTriggerType type) { return AllSkills.Find(static_cast<int>(type)); }
    bool IsHasSkillByTriggerType(eSkillTriggerType type) { return GetFirstSkill(type) != nullptr; }
    T* GetFirstSkill(eSkillTriggerType type); // or null
    T* GetSkillById(int configId);            // or null

    virtual Skill AddSkill(eSkillTriggerType type, Skill skill);
    Skill AddSkill(eSkillTriggerType type, int configSkillId, float rangeRate);
    virtual Skill CreateSkillById(int configId, float rangeRate) = 0; // null when there is no such skill

    void ClearSkill(const T& skill); // from the first group that has it
    void ClearSkill(eSkillTriggerType key) { AllSkills.Remove(static_cast<int>(key)); }

protected:
    void OnDispose() override;
};

template <class T> T* ComSkills<T>::GetFirstSkill(eSkillTriggerType type) {
    const Skills* skills = GetSkills(type);
    return skills && !skills->empty() ? skills->front().get() : nullptr;
}

template <class T> T* ComSkills<T>::GetSkillById(int configId) {
    for (const auto& [type, skills] : AllSkills)
        for (const Skill& skill : skills)
            if (skill->SkillConfigId == configId) return skill.get();
    return nullptr;
}

template <class T> std::shared_ptr<T> ComSkills<T>::AddSkill(eSkillTriggerType type, Skill skill) {
    AllSkills[static_cast<int>(type)].push_back(skill);
    skill->SkillTriggerType = type;
    return skill;
}

template <class T>
std::shared_ptr<T> ComSkills<T>::AddSkill(eSkillTriggerType type, int configSkillId, float rangeRate) {
    Skill skill = CreateSkillById(configSkillId, rangeRate);
    return skill ? AddSkill(type, std::move(skill)) : nullptr;
}

template <class T> void ComSkills<T>::ClearSkill(const T& skill) {
    for (auto& [type, skills] : AllSkills) {
        const auto found = std::find_if(skills.begin(), skills.end(),
                                        [&skill](const Skill& held) { return held.get() == &skill; });
        if (found == skills.end()) continue;
        skills.erase(found);
        return;
    }
}

template <class T> void ComSkills<T>::OnDispose() {
    SkillHolder::OnDispose();
    AllSkills.Clear();
    SkillCurrent = nullptr;
}

} // namespace Orvan
