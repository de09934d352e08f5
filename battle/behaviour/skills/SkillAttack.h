#pragma once

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/types/Bullet.h"

namespace Orvan {

// A skill that aims at entities: it chooses them by the rules of its target row, prefers the monster that the
// player has marked, and turns its owner to them.
class SkillAttack : public PVESkill {
    ORVAN_TYPE(SkillAttack, PVESkill)

public:
    explicit SkillAttack(int id);

    Ref<AttributeEntity> DstTarget;    // whom the owner turns to
    bool IsAOEOnSelf = false;          // hits around the owner, who still faces the marked monster
    int LastFireTarget = -1;           // the marked monster that was attacked last
    void SetIsFireEntity(bool isFire); // follows the player's mark

    using PVESkill::IsVaildTarget;
    bool SelectTarget(AttributeEntity& owner, BattleDatas& datas) override;
    bool Cast(AttributeEntity& attr, BattleDatas& datas) override;
    bool IsVaildTarget(AttributeEntity& owner, BattleDatas& datas) override;
    bool IsVaildTarget(AttributeEntity& owner) override;
    bool IsVaildRange(AttributeEntity& owner, AttributeEntity* target) const override;
    void SetOrientation(AttributeEntity& owner) override;

    // Keeps a target that is still good; false when there is none.
    bool JustDoSelectTarget(AttributeEntity& owner, BattleDatas& datas);
    void Select(AttributeEntity& owner, BattleDatas& datas); // anew, by the target row
    AttributeEntity* GetFocusFireTarget(AttributeEntity& owner, BattleDatas& datas); // or null
    bool CheckFocusFireLogic(AttributeEntity& owner, BattleDatas& datas); // takes the marked monster

    int CastCD() const; // frames between the hits of one cast
    int GetBulletId() const;
    float GetRangeHeight() const { return AttackRing() > 0 ? AttackRing() : AttackRange(); }

protected:
    // The kind of bullet that the skill's row names, at the target; nothing for a single shot at nobody.
    void Shoot(AttributeEntity& caster, AttributeEntity* target, BulletRangeType type);
    void ShowAttack(AttributeEntity& caster, AttributeEntity* target); // the effects of the cast
    BulletRangeType BulletTypeOfRow() const;
    void CheckChangeShape(AttributeEntity& attr);

private:
    bool mIsFireEntity = false;
};

} // namespace Orvan
