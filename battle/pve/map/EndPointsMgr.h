#pragma once

#include "base/Math.h"
#include "base/Object.h"
#include "base/SlotMap.h"
#include "battle/types/Skill.h"

namespace Orvan {

class AttributeEndPoint;
class AttributeEntity;
class BubbleData;

// The defended ends of the level's paths, by path and in the order they were made.
class EndPointsMgr {
public:
    using EndPointMap = SlotMap<int, Ref<AttributeEndPoint>>;

    std::vector<Ref<AttributeEndPoint>> EndPointList;

    // A second one for the same path takes the first one's place; that is logged.
    void AddEndPointAttribute(int path, int maxHp, const Vec3& point);
    AttributeEndPoint* Find(int path) const;       // null when there is none
    AttributeEndPoint* operator[](int path) const; // the same, and logs it
    const EndPointMap& GetPathToEndPoints() const { return PathToEndPoints; }

    void UpdateEndPointHp(int path, int curHp); // shows it
    void DamageEndPoint(int path);              // the end point answers with its skills
    void SetShowEndPoint(bool show);

    // A wall was kept from falling; lasting effects and the scripts' event come the first time only.
    void OnProtectTrigger(int path, bool isFirstProtect);
    static void CreateProtectEffect(AttributeEntity& entity, bool isFirstProtect);

    void AddSkill(int skillId, eSkillTriggerType type); // to every end point
    void AddBubbleEvent(const BubbleData* bubbles);     // each one over every end point
    // Whether an end point has a skill to cast when it falls.
    bool IsHasDeadEndPoints() const;
    void Clear();

private:
    EndPointMap PathToEndPoints;
};

} // namespace Orvan
