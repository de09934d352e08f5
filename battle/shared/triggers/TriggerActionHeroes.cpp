/*
 * Trigger effects that change heroes directly instead of through buffs. HP and the damage of a hit
 * are changed on the entity itself, while rebirth, movement and cooldowns go through
 * IBattle::Heroes(). The damage in PVPComAttack is shared state: raising it changes what a later
 * heal by damage reads from that same entity.
 */
#include "battle/shared/triggers/TriggerActionHeroes.h"

#include "base/Number.h"
#include "battle/shared/BattleModel.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/skills/SkillBase.h"
#include "data/Tables.h"

namespace Orvan {

bool TriggerActionReborn::RunAction(AttributeBase& source, AttributeBase& target, IBattleData&) {
    if (!target.IsDead()) return true; // an enemy that taunts is among all targets
    IBattle::Heroes()->MoveBeside(target, source);
    // The callback may run frames later, so it captures the percentage by value and its own
    // handles to hero and skill rather than this action. The hero and the battle are tested again
    // when it runs. The move above is not delayed.
    const auto reborn = [hero = Ref<AttributeBase>(&target), percent = Config->rebornHPPercent,
                         skill = Keep(SourceSkill)] {
        IHeroBattle* heroes = IBattle::Heroes();
        if (hero && heroes) heroes->RebornDeadRole(*hero, percent, skill.get());
    };
    if (Config->FrameDelay == 0) {
        reborn();
    } else {
        BattleModel::Instance().RunFrame(Config->FrameDelay, reborn);
    }
    return true;
}

bool TriggerActionAddHPWithDamage::RunAction(AttributeBase& source, AttributeBase& target, IBattleData&) {
    if (const auto* hit = source.GetComp<PVPComAttack>())
        target.AddHp(TruncToInt(Config->healHPPercent * static_cast<float>(hit->Damage)), SourceSkill, false);
    return true;
}

bool TriggerActionAddDamage::RunAction(AttributeBase* source, AttributeBase& target, IBattleData&) {
    if (!source) return false;
    const auto value = static_cast<float>(source->GetBasicAddBuffData(Config->attrType)) * Config->value;
    // The tip shows the positive amount and AddHp takes the negative one. Truncation keeps both
    // equal: 12.7 shows 12 and removes 12.
    target.AddDamageTip(target.ID(), TruncToInt(value), eDamageTextType::PVPNormal, SourceSkill,
                        eTipType::Damage);
    target.AddHp(TruncToInt(-value), SourceSkill, false);
    return true;
}

bool TriggerActionAddComAttackDamage::RunAction(AttributeBase*, AttributeBase& target, IBattleData&) {
    auto* hit = target.GetComp<PVPComAttack>();
    if (!hit) return false;
    // The rate is an increase on top of the full hit: 0.5 turns 101 into 151. Writing the result
    // back makes repeated runs compound.
    hit->Damage = TruncToInt((Config->increaseDamageRate + 1) * static_cast<float>(hit->Damage));
    return true;
}

bool TriggerActionDecreaseCDWithSelectTarget::RunAction(AttributeBase&, AttributeBase& target, IBattleData&) {
    IBattle::Heroes()->DecreaseActiveSkillCD(target, Config->decreaseActiveSkillSeconds);
    return true;
}

bool TriggerActionFlash::RunAction(AttributeBase& source, AttributeBase& target, IBattleData&) {
    IBattle::Heroes()->MoveBeside(source, target);
    return true;
}

bool TriggerActionPush::RunAction(AttributeBase& source, AttributeBase& target, IBattleData&) {
    IBattle::Heroes()->Push(source, target, *Config);
    return true;
}

} // namespace Orvan
