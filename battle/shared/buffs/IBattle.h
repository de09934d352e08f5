#pragma once

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "battle/shared/EntityTypes.h"

namespace Orvan {

class AttributeBase;
class Buff;
class IHeroBattle;
class ISkillAdpator;
class ITowerBattle;
class SkillHolder;

namespace Config {
class ConfigItemCfgTriggerEffect;
}

// What buffs, skills and triggers ask of the battle that runs.
class IBattle {
public:
    // Each battle sets itself when it starts.
    static inline IBattle* Running = nullptr;

    // The running battle's own side; null when it is of the other kind or when none runs.
    static ITowerBattle* Towers() { return Running ? Running->AsTowers() : nullptr; }
    static IHeroBattle* Heroes() { return Running ? Running->AsHeroes() : nullptr; }
    // Throws `NullReference` when none runs.
    static IBattle& Get();

    // Makes a battle the running one for a step of its own: another may have been set up beside it.
    class Step {
    public:
        explicit Step(IBattle& battle) : mBattle(battle), mOther(std::exchange(Running, &battle)) {}
        ~Step() {
            if (Running == &mBattle) Running = mOther;
        }
        Step(const Step&) = delete;
        Step& operator=(const Step&) = delete;

    private:
        IBattle& mBattle;
        IBattle* mOther;
    };

    virtual SkillHolder* GetSkills(AttributeBase& entity) = 0; // or null

    // The damage of one plain hit.
    virtual int GetHitDamage(eAttackDamageType type, AttributeBase& attacker, AttributeBase& defender) = 0;
    // Damage by a buff; a negative amount heals. A kill counts for the buff's source.
    virtual void DamageByBuff(const Buff& buff, AttributeBase& owner, int damage, bool isShowUI) = 0;
    // A plain HP change by a buff; a positive amount heals.
    virtual void AddHpByBuff(const Buff& buff, AttributeBase& owner, int amount) = 0;

    // The lasting effect of a buff: the battle notes in the buff what it shows, for taking it away.
    virtual void ShowBuffEffect(Buff& buff, int effectId, AttributeBase& attacker,
                                AttributeBase& defense) = 0;
    virtual void HideBuffEffect(Buff& buff, AttributeBase& owner) = 0;
    // A passing effect on an entity.
    virtual void PlayEffect(int effectId, AttributeBase& owner, ISkillAdpator* skill) = 0;
    virtual void PlayAnimation(AttributeBase& owner, const std::string& clip) = 0;
    // A line between two entities, as long as the result lives; null when nothing is shown.
    virtual std::shared_ptr<void> DrawLine(AttributeBase& from, AttributeBase& to, int effectId) = 0;
    // The entity's view takes the model that the entity's shape component names, or its own again.
    virtual void ShowShape(AttributeBase& entity) = 0;
    virtual void RecoverShape(AttributeBase& entity) = 0;

protected:
    ~IBattle() = default;

private:
    virtual ITowerBattle* AsTowers() { return nullptr; }
    virtual IHeroBattle* AsHeroes() { return nullptr; }
};

// What they ask of the PVE battle alone. An entity without the part in question is left as it is.
class ITowerBattle : public IBattle {
public:
    bool IsOn = false; // from its set-up to its end

    // Whether the clock, the timers and the HUD are those of a level.
    static bool IsLevelOn() {
        const ITowerBattle* towers = Towers();
        return towers && towers->IsOn;
    }

    // Monsters may be immune to slowing and stunning for the whole battle.
    virtual bool IsImmune(AttributeBase& target, int attributeType) = 0;

    virtual void SetAnimation(AttributeBase& entity, int state) = 0;
    virtual bool IsFrozenEnd(AttributeBase& entity) = 0; // the player has tapped the tower free
    virtual void SetReverseForward(AttributeBase& entity, bool isReverse) = 0;

    virtual void ClearSkillCD(AttributeBase& entity, int value) = 0;
    // Energy for a tower: `value` itself, or that percentage of what its first active skill needs.
    virtual void AddSkillEnergy(AttributeBase& entity, float value, bool isPercent) = 0;
    virtual void EnterAttackSpeedBuff(AttributeBase& entity, float percent) = 0;
    virtual void ExitAttackSpeedBuff(AttributeBase& entity, float percent) = 0;
    virtual bool InterruptSkill(AttributeBase& entity) = 0; // false when it casts none

    // A monster's other shape, driven by a buff.
    virtual void EnterShapeShift(AttributeBase& entity, int shapeId) = 0;
    virtual void ExitShapeShift(AttributeBase& entity) = 0;

protected:
    ~ITowerBattle() = default;

private:
    ITowerBattle* AsTowers() final { return this; }
};

// A question about an entity, asked before something happens to it.
class IBattleCondition {
public:
    virtual ~IBattleCondition() = default;
    virtual bool IsValid(AttributeBase& entity, ISkillAdpator* skill) = 0;
};

// What they ask of the PVP battle alone. An entity without the part in question is left as it is.
class IHeroBattle : public IBattle {
public:
    using Entities = std::vector<AttributeBase*>;

    virtual Entities GetHeroes(eBattleSide side) = 0;         // in their fixed order
    virtual int GetCampCount(eBattleSide side, int camp) = 0; // heroes of the camp
    virtual Entities GetTargets(AttributeBase& entity, int targetId) = 0;
    // All conditions of the list at once, asked in order up to the first that fails; null for none.
    virtual std::unique_ptr<IBattleCondition> GetConditions(const std::vector<int>& ids) = 0;

    virtual int SideEnergy(eBattleSide side) = 0;
    virtual void AddSideEnergy(eBattleSide side, int count) = 0; // as far as it has room
    virtual float& SideEnergyRate(eBattleSide side) = 0; // the factor on the time that each energy takes

    virtual void DecreaseActiveSkillCD(AttributeBase& entity, float seconds) = 0;
    virtual void ResetActiveSkillCD(AttributeBase& entity) = 0;
    // Puts other skills in the place of the entity's; the result gives the old ones back.
    virtual std::function<void()> ChangeSkills(AttributeBase& entity, const std::vector<int>& skillIds) = 0;

    virtual void ResetFear(AttributeBase& entity) = 0; // flees from where it stands, to a new place
    virtual void RefreshPauseState(AttributeBase& entity) = 0;
    virtual void ChangeModel(AttributeBase& entity, const std::string& resId) = 0;

    virtual void MoveBeside(AttributeBase& entity, AttributeBase& other) = 0; // to a free place there
    virtual void Push(AttributeBase& source, AttributeBase& target,
                      const Config::ConfigItemCfgTriggerEffect& config) = 0;
    virtual void RebornDeadRole(AttributeBase& entity, float hpPercent, ISkillAdpator* skill) = 0;

protected:
    ~IHeroBattle() = default;

private:
    IHeroBattle* AsHeroes() final { return this; }
};

} // namespace Orvan
