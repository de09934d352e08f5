/*
 * Creates the visual effects of skills and the ground areas they leave, and hands them to the
 * battle as delayed entities. Effects come either from a skill's or bullet's render configuration
 * or from plain effect ids in the tables, and mostly pass through UtilEffect. Ground areas are
 * built here: they copy path, side and attack values from the attacker when there is one, and
 * otherwise get their side from the caller. Ids of zero or less mean that nothing is wanted.
 */
#include "battle/pve/EffectCreation.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeBullet.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/UtilBattle.h"
#include "battle/types/Effect.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "platform/GameSettings.h"

namespace Orvan {

AttributeEffect* EffectCreation::CreateEffectAtPos(int effectId, const Vec3& pos) {
    if (effectId <= 0) return nullptr;
    AttributeEffect* effect = UtilEffect::GetAttributeEffectById(effectId);
    effect->SetPosCurrent(pos);
    // A destination of zero is taken as not set, so the effect stays where it is placed. A
    // destination that the effect already brought along is kept.
    if (effect->PosDst() == Vec3::Zero) effect->SetPosDst(pos);
    effect->SetSpeedFactor(1, BattleModel::Instance().Now);
    BattleController::AddDelayEntity(*effect);
    return effect;
}

// The effect is made when the delay has run out, not now, and is placed at the origin.
void EffectCreation::CreateEffectLua(int effectID, int delay) {
    BattleModel::Instance().RunFrame(delay, [effectID](const Value&) { CreateEffectAtPos(effectID, {}); });
}

AttributeEffect* EffectCreation::CreateBuffEffect(int effectId, AttributeEntity* atk, AttributeEntity* def) {
    AttributeEffect* effect = UtilEffect::CreateEffect(effectId, atk, def, -1, {}, 1);
    if (!effect) return nullptr;
    effect->ActionObject = def;
    // A buff's effect is kept from disappearing by itself and is tied to the entity that carries
    // the buff.
    effect->SetAsNotDisapear();
    return effect;
}

void EffectCreation::CreateExplodeEffect(AttributeBullet& atk, const Vec3& pos, int skillId) {
    if (!GameSettings::IsShowBattleEffect) return;
    const auto place = [&](AttributeEffect* effect) {
        if (!effect) return;
        // The chase type has to be set before CreateEffect receives the effect, so that the
        // explosion is handled as one that stays at its place and follows nobody.
        effect->chaseType = static_cast<int>(eEffectChaseType::NoChaseExplode);
        UtilEffect::CreateEffect(*effect, &atk, nullptr, skillId, pos, 1);
    };
    // A list on the bullet replaces the effects of its row completely, even when the list is
    // empty. The row counts just when the bullet has no list at all.
    if (atk.ExplodeFxList) {
        for (const SkillFxConfig& fx : *atk.ExplodeFxList)
            place(UtilEffect::GetAttributeEffectByFxConfig(fx));
    } else if (const auto* row = atk.Row()) {
        for (const int id : row->effect)
            if (id > 0) place(UtilEffect::GetAttributeEffectById(id));
    }
}

void EffectCreation::CreateHit(AttributeEntity* atk, AttributeEntity* defense, int skillId) {
    if (const ConfigSkillRenderItem* look = UtilBattle::GetPVE_SkillRenderConfig(skillId)) {
        // With hit effects switched off, AllShowHit still lets a skill show its own. Leaving here
        // also skips the monster's own hit effect below.
        if (!GameSettings::IsShowHitEffect && !look->AllShowHit) return;
        for (const SkillFxConfig& fx : look->HitFxList)
            if (AttributeEffect* effect = UtilEffect::GetAttributeEffectByFxConfig(fx))
                UtilEffect::CreateEffect(*effect, atk, defense, skillId, {}, 1);
    } else {
        for (const int id : UtilBattle::GetHitFxList(skillId))
            UtilEffect::CreateEffect(id, atk, defense, skillId, {}, 1);
    }
    const auto* monster = AsKind<AttributeEnemy>(defense);
    // This comes on top of the skill's effects. A monster without such an effect may hold an id of
    // 0, which CreateEffectAtPos ignores.
    if (monster) CreateEffectAtPos(monster->MonsterHitEffectID(), monster->PosCurrent());
}

void EffectCreation::CreateAttackEffect(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill) {
    UtilEffect::CreateAttackEffect(atk, def, skill);
}

// Ground areas

AttributeAffect* EffectCreation::CreateAffectByAffectId(PVESkill* sourceSkill, AttributeEntity* atk,
                                                        AttributeEntity* def, const Vec3& pos, int affectId) {
    if (affectId <= 0) return nullptr;
    auto* affect = BattleFactory::Create<AttributeAffect>();
    affect->InitAttri(affectId);
    if (atk) {
        if (const ComForward* forward = atk->Forward.get()) {
            // The area shares the attacker's path and continues from the end of the section that
            // the attacker is on.
            affect->Forward->AttackPaths = forward->AttackPaths;
            affect->Forward->NextAttackPathIndex = forward->SectionEnd();
        }
        // When a bullet leaves the area, the damage type is that of the entity behind the bullet,
        // while side and physical attack are read from the bullet itself.
        affect->SetAttackDamageType((atk->Source ? *atk->Source : *atk).AttackDamageType());
        affect->Side = atk->Side;
        affect->SetPhysicalAttack(atk->PhysicalAttack());
    }
    const auto* row = Config::ConfigMgr::GetConfigCfgAffect().GetItem(affectId);
    if (row) affect->HpDamageType = row->hpDamageType;
    affect->SetPosition(UtilEffect::SetEffectChaseTarget(*affect, atk, def, pos));
    if (sourceSkill) {
        affect->SouceSkillId = sourceSkill->SkillConfigId;
        if (row) affect->ReturnRaius = row->returnRadius;
    }
    BattleController::AddDelayEntity(*affect);
    // Without an attacker the area becomes its own source.
    BattleController::SetSource(atk ? atk : affect, *affect);
    return affect;
}

AttributeAffect* EffectCreation::CreateAffect(PVESkill* sourceSkill, AttributeEntity& atk,
                                              AttributeEntity* def, const Vec3& pos) {
    // The attacker's config id is looked up in the bullet table, so this suits bullets. A row
    // whose affect is 0 gives null through the check in CreateAffectByAffectId.
    const auto* row = Config::ConfigMgr::GetBulletConfig().GetItem(atk.ConfigId());
    return row ? CreateAffectByAffectId(sourceSkill, &atk, def, pos, row->affect) : nullptr;
}

AttributeAffect* EffectCreation::CreateAffectByIdAndPointWithSkillId(int pointIndex, int affectId,
                                                                     int /*skillId*/) {
    if (affectId <= 0) return nullptr;
    auto* affect = BattleFactory::Create<AttributeAffect>();
    affect->InitAttri(affectId);
    affect->Side = eBattleSide::Attack;
    if (const auto* row = Config::ConfigMgr::GetConfigCfgAffect().GetItem(affectId)) {
        affect->HpDamageType = row->hpDamageType;
    }
    // The first argument is the path, fixed at 0; the second is the point on it.
    affect->SetPosition(BattleProxy::Instance().Map.GetPathPointPos(0, pointIndex));
    BattleController::AddDelayEntity(*affect);
    return affect;
}

void EffectCreation::CreateAffectAtBirthPoint(int index, int affectId) {
    if (affectId <= 0) return;
    const Vec3 place = BattleProxy::Instance().Map.GetBirthPoint(index);
    // The result can be used without a null check because ids of zero or less have already
    // returned above. The side is set afterwards since, with no attacker, CreateAffectByAffectId
    // leaves it alone.
    CreateAffectByAffectId(nullptr, nullptr, nullptr, place, affectId)->Side = eBattleSide::Attack;
}

} // namespace Orvan
