/*
 * Creates effect entities, places them and hands them to the battle. An effect is first built from
 * an effect id or from a skill's render data, then CreateEffect gives it speed, side, start and
 * destination and queues it through BattleController. The chase type decides where it starts and
 * whom it follows. With battle effects switched off nothing is shown and the result is null, so
 * callers must check it.
 */
#include "battle/pve/effects/UtilEffect.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/UtilBattle.h"
#include "battle/types/Effect.h"
#include "core/log/Logger.h"
#include "platform/GameSettings.h"

namespace Orvan {

// The new entity is not in the battle yet; it has to go through CreateEffect or be disposed of.
AttributeEffect* UtilEffect::GetAttributeEffectById(int effectId) {
    auto* effect = BattleFactory::Create<AttributeEffect>();
    effect->InitAttri(effectId);
    effect->InitWithConfigId(effectId);
    return effect;
}

AttributeEffect* UtilEffect::GetAttributeEffectByFxConfig(const SkillFxConfig& fxConfig) {
    if (fxConfig.Res == 0) return nullptr;
    auto* effect = BattleFactory::Create<AttributeEffect>();
    effect->InitAttri(0);
    effect->InitWithFxData(fxConfig);
    return effect;
}

AttributeEffect* UtilEffect::CreateEffect(int effectId, AttributeEntity* atk, AttributeEntity* def,
                                          int skillId, const Vec3& explosePos, float speedFactor) {
    // Checked before building, so no entity is made only to be thrown away.
    if (effectId <= 0 || !GameSettings::IsShowBattleEffect) return nullptr;
    return CreateEffect(*GetAttributeEffectById(effectId), atk, def, skillId, explosePos, speedFactor);
}

AttributeEffect* UtilEffect::CreateEffect(AttributeEffect& attr, AttributeEntity* atk, AttributeEntity* def,
                                          int skillId, const Vec3& explosePos, float speedFactor) {
    if (!GameSettings::IsShowBattleEffect) {
        // The effect passed in is taken over: after a null result the caller must not use it any
        // more.
        BattleFactory::Dispose(attr);
        return nullptr;
    }
    attr.SetSpeedFactor(speedFactor, BattleModel::Instance().Now);
    attr.SourceSkill = skillId;
    // May also set the destination, so this has to run before the check for a zero destination
    // below.
    const Vec3 start = SetEffectChaseTarget(attr, atk, def, explosePos);
    if (atk) attr.Side = atk->Side;
    attr.SetPosCurrent(start);
    // No destination was given, so the effect stays where it starts.
    if (attr.PosDst() == Vec3::Zero) attr.SetPosDst(start);
    BattleController::AddDelayEntity(attr);
    BattleController::SetSource(atk, attr);
    return &attr;
}

AttributeEffect* UtilEffect::CreateEffectForAttr(int effectId, AttributeEntity* atk) {
    // The entity is both attacker and target, so chase types for either side find it.
    return CreateEffect(effectId, atk, atk, -1, {}, 1);
}

Vec3 UtilEffect::SetEffectChaseTarget(AttributeEffect& attr, AttributeEntity* atk, AttributeEntity* def,
                                      const Vec3& explosePos) {
    const auto pointOf = [&attr](const AttributeEntity* entity) {
        return Presentation::GetPoint(entity, attr.ChaseTargetPoint);
    };
    const auto missing = [&attr](const char* text) {
        // A wrongly configured effect is logged and starts at the zero vector; it is not
        // cancelled.
        Logger::LogError(text + attr.ViewAssetPath);
        return Vec3{};
    };
    using enum eEffectChaseType;
    switch (static_cast<eEffectChaseType>(attr.chaseType)) {
    case ChaseHit:
    case ChaseHitFollowDir:
        if (!def) return missing("特效跟踪目标配置错了 没有受击者  资源路径 ");
        attr.SetChaseTarget(def);
        return pointOf(def);
    case NoChaseAndHit:
        if (!def) return missing("特效跟踪目标配置错了,没有受击者 资源路径: ");
        // Starts at the target but does not follow it.
        attr.SetChaseTarget(nullptr);
        return pointOf(def);
    case ChaseAttacker:
    case ChaseAttackerFollowDir:
        if (!atk) return missing("特效跟踪目标配置错了 没有攻击者 资源路径: ");
        attr.SetChaseTarget(atk);
        // A monster's next path position becomes the destination, which gives the effect the
        // monster's walking direction.
        if (const auto* monster = AsKind<AttributeEnemy>(atk)) attr.SetPosDst(monster->GetNextForwardPos());
        return pointOf(atk);
    case NoChaseAndAttacker:
        if (!atk) return missing("特效跟踪目标配置错了，没有攻击者 资源路径: ");
        if (def) attr.SetPosDst(def->PosCurrent());
        attr.SetChaseTarget(nullptr);
        return pointOf(atk);
    case NoChaseExplode: {
        constexpr float kAboveGround = 0.4f;
        attr.SetChaseTarget(nullptr);
        // At the bottom point the height is fixed at 0.4, whatever the explosion's own height.
        const bool isBottom = attr.ChaseTargetPoint == eHangingPoint::Bottom;
        return {explosePos.x, isBottom ? kAboveGround : explosePos.y, explosePos.z};
    }
    case AtkFaceTarget:
    case AtkKeepToTarget: {
        const bool isFacing = attr.chaseType == static_cast<int>(AtkKeepToTarget);
        if (!atk) {
            return missing(isFacing ? "特效跟踪目标配置错了 ,没有攻击者 资源路径: "
                                    : "特效跟踪目标配置错了 没有攻击者 资源路径: ");
        }
        const Vec3 start = pointOf(atk);
        attr.SetChaseTarget(nullptr);
        // Keeps the starting height so that the path is level: a start at height 1.5 and an
        // explosion at (4, 0, 7) give (4, 1.5, 7).
        attr.SetPosDst({explosePos.x, start.y, explosePos.z});
        if (isFacing) attr.FaceTarget = def;
        return start;
    }
    default:
        return {};
    }
}

void UtilEffect::CreateAttackEffect(AttributeEntity& atk, AttributeEntity* def, const PVESkill& skill) {
    const auto* tower = AsKind<AttributeTower>(&atk);
    // A tower's normal skill with a render factor of 1.5 and an animation factor of 2 plays at 3,
    // its other skills at 2. For attackers that are not towers the second factor is 1.
    const float speed =
        (skill.IsTowerNormalSkill ? skill.RenderFactor : 1) * (tower ? tower->SkillAnimSpeedFactor() : 1);
    const auto place = [&](AttributeEffect* effect) {
        // Accepts null, which an fx entry without a resource gives, and passes it on.
        if (effect) effect = CreateEffect(*effect, &atk, def, skill.SkillConfigId, skill.ActivePos, speed);
        if (effect) effect->AttackerId = atk.ID();
        return effect;
    };
    // The loops build their effects before CreateEffect could refuse them, so the setting is
    // checked up front.
    if (!GameSettings::IsShowBattleEffect) return;
    // A render config replaces the skill's own fx list completely, even if its list is empty.
    if (const ConfigSkillRenderItem* look = skill.GetRenderConfig()) {
        for (const SkillFxConfig& fx : look->FxList)
            if (AttributeEffect* effect = place(GetAttributeEffectByFxConfig(fx)))
                effect->AttackerRenderFactor = speed;
        return;
    }
    // These effects get the speed too, but no AttackerRenderFactor.
    for (const int id : UtilBattle::GetAttackFxList(skill.SkillConfigId))
        place(GetAttributeEffectById(id));
}

} // namespace Orvan
