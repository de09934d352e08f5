/*
 * Makes the visual effects of the hero fight in two steps. A getter builds a bare entity from an
 * effect id or from a skill's fx config; CreateBattleEffect then gives it a source and a side,
 * finds its starting point and hands it to CreateEffect, which puts it on the delay list of
 * HeroFight(). With PVPController::IsRender off the getters return null, and CreateBattleEffect
 * lets that null through, so callers can chain the steps without a check. Sounds, camera shakes,
 * masks and kill notices go straight to the renderer behind the same flag.
 */
#include "battle/pvp/PVPEffects.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/grid/PVPStation.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/shared/UtilBattle.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using Chase = eEffectChaseType;

// The flag is tested before CreateEntity, so a battle without a watcher neither makes an effect
// entity nor uses up an id for one.
PVPEntityEffect* PVPEffects::GetEffectAttrById(int effectId) {
    if (!PVPController::IsRender) return nullptr;
    auto* effect = HeroFight().CreateEntity<PVPEntityEffect>();
    effect->SetData(effectId, HeroFight());
    effect->InitWithConfigId(effectId);
    return effect;
}

PVPEntityEffect* PVPEffects::GetEffectAttrFxConfig(const SkillFxConfig& fxConfig) {
    if (!PVPController::IsRender) return nullptr;
    auto* effect = HeroFight().CreateEntity<PVPEntityEffect>();
    // There is no table id here: fxConfig itself describes the effect, so 0 is passed.
    effect->SetData(0, HeroFight());
    effect->InitWithFxConfig(fxConfig);
    return effect;
}

PVPEntityEffect* PVPEffects::CreateBattleEffect(PVPEntityEffect* attr, PVPEntity* atk, PVPEntity* def,
                                                const Vec3& explosePos, PVPSkillBase* sourceSkill,
                                                float speedFactor) {
    if (!attr) return nullptr;
    if (atk) {
        // If atk has a Source of its own, the effect is put down to that one and not to the
        // go-between. The side still comes from atk itself. Without atk, both stay as the getter
        // left them.
        PVPRoster::SetSource(atk->Source ? *atk->Source : *atk, *attr);
        attr->BaseData().Side = atk->Side();
    }
    // SetEffectChaseTarget runs first, as an argument, so the effect already has its ChaseTarget
    // when CreateEffect queues it.
    return CreateEffect(*attr, SetEffectChaseTarget(*attr, atk, def, explosePos), sourceSkill, speedFactor);
}

PVPEntityEffect* PVPEffects::CreateEffect(PVPEntityEffect& attr, const Vec3& pos, PVPSkillBase* sourceSkill,
                                          float speedFactor) {
    attr.SetSpeedFactor(speedFactor, HeroFight().Now());
    attr.InitPos(pos);
    // DelayFrame is read here, so a delay must be added before this call; later changes to it
    // don't move the entry.
    HeroFight().AddDelayOtherEntity(attr, attr.DelayFrame);
    attr.AttackFxSorceSkill = KeepSkill(sourceSkill);
    return &attr;
}

// Returns the starting point and, for the types that follow, also stores the target in attr. Hit
// types look at def, attacker types at atk; explosePos counts for NoChaseExplode alone. For
// example, ChaseHit with a def starts at its effect point and keeps the target, while
// NoChaseAndHit starts at the same point but keeps none.
Vec3 PVPEffects::SetEffectChaseTarget(PVPEntityEffect& attr, PVPEntity* atk, PVPEntity* def,
                                      const Vec3& explosePos) {
    const Chase type = attr.chaseType;
    const bool isOnAttacker = type == Chase::ChaseAttacker || type == Chase::ChaseAttackerFollowDir ||
                              type == Chase::NoChaseAndAttacker;
    const bool isFollowing = type == Chase::ChaseHit || type == Chase::ChaseHitFollowDir ||
                             type == Chase::ChaseAttacker || type == Chase::ChaseAttackerFollowDir;
    switch (type) {
    case Chase::ChaseHit:
    case Chase::ChaseHitFollowDir:
    case Chase::NoChaseAndHit:
    case Chase::ChaseAttacker:
    case Chase::ChaseAttackerFollowDir:
    case Chase::NoChaseAndAttacker: {
        PVPEntity* target = isOnAttacker ? atk : def;
        if (!target) {
            // The config asks for a target that the caller didn't give. The effect isn't dropped:
            // it is still queued, at the zero position.
            Logger::LogError(fmt::format("特效跟踪目标配置错了 没有{} 资源路径 {}",
                                         isOnAttacker ? "攻击点" : "受击点", attr.BaseData().Path));
            return {};
        }
        if (isFollowing) attr.ChaseTarget = target;
        return PVPRenderCtrl::Instance().GetPointForEffect(target, target->ID(), attr.ChaseTargetPoint);
    }
    case Chase::NoChaseExplode:
        return explosePos;
    case Chase::SameSideCenter:
    case Chase::EnemySideCenter:
        return atk ? HeroFight().GetCenterPos(atk, type) : Vec3();
    default:
        return {};
    }
}

PVPEntityEffect* PVPEffects::CreateFxAtPosById(PVPEntity* atk, const Vec3& pos, int effectId,
                                               PVPSkillBase* sourceSkill) {
    PVPEntityEffect* effect = GetEffectAttrById(effectId);
    // Overrides the configured type, as any other would ignore pos.
    if (effect) effect->chaseType = Chase::NoChaseExplode;
    return CreateBattleEffect(effect, atk, nullptr, pos, sourceSkill, 1);
}

PVPEntityEffect* PVPEffects::CreateEffectOnEntityById(PVPEntity& target, int fxId, PVPSkillBase* skill) {
    // The target stands in as both attacker and defender, so hit and attacker types alike find it.
    // The effect thus takes the target's side, too.
    return CreateBattleEffect(GetEffectAttrById(fxId), &target, &target, target.Position(), skill, 1);
}

PVPEntityEffect* PVPEffects::CreateBattleEffectByCfgID(int id, PVPEntity* atk, PVPEntity* def,
                                                       const Vec3& pos) {
    return CreateBattleEffect(GetEffectAttrById(id), atk, def, pos, nullptr, 1);
}

// Goes round CreateBattleEffect: the effect gets no source, no side and no chase target, and its
// configured chaseType has no say in where it starts.
PVPEntityEffect* PVPEffects::CreateEffectAtPos(int effectId, const Vec3& pos, int delay) {
    PVPEntityEffect* effect = GetEffectAttrById(effectId);
    if (!effect) return nullptr;
    effect->AddDelay(delay);
    return CreateEffect(*effect, pos, nullptr, 1);
}

void PVPEffects::CreateAppearEffect(int effectId, int index, int side) {
    const bool isSide = side == 0 || side == 1;
    const auto battleSide = static_cast<eBattleSide>(side);
    // Only sides 0 and 1 have stations to look up. With any other number the effect starts at the
    // zero position.
    CreateEffectAtPos(effectId, isSide ? PVPStation::GetItem(index, battleSide).Pos : Vec3(), 0);
}

void PVPEffects::AddRoleHangingFx(int roleId, int fxId) {
    PVPEntity* role = HeroFight().Get(roleId);
    PVPEntityEffect* effect = role ? CreateEffectOnEntityById(*role, fxId, nullptr) : nullptr;
    if (!effect) return;
    effect->BaseData().SetAsNotDisapear();
    if (auto* hero = AsKind<PVPEntityRole>(role)) {
        hero->HangingEffects.push_back(effect);
        // Get also finds a role that isn't on the field yet, GetRole only one that is. The effect
        // of a waiting hero is therefore made now but stays hidden, and the hero's HangingEffects
        // keeps hold of it.
        effect->SetVisible(HeroFight().GetRole(roleId) != nullptr);
    }
}

PVPEntityEffect* PVPEffects::CreateBuffEffect(int effectId, PVPEntity* atk, PVPEntity* def,
                                              PVPSkillBase* sourceSkill) {
    PVPEntityEffect* effect = CreateBattleEffect(GetEffectAttrById(effectId), atk, def, {}, sourceSkill, 1);
    if (!effect) return nullptr;
    // A buff effect has no end of its own; it stays until PVPHeroBattle::HideBuffEffect sets one.
    effect->BaseData().SetAsNotDisapear();
    effect->IsBuffEffect = true;
    const auto* row = Config::ConfigMgr::GetEffectConfig().GetItem(effectId);
    // Offsets are looked up by resource, not by effect id, so effects that share a resource share
    // the offset. A missing entry, or one with fewer than three numbers, leaves the offset as it
    // was.
    const auto* offset =
        row ? Config::ConfigMgr::GetConfigCfgEffectOffset().GetItemNoCheck(row->res) : nullptr;
    if (offset && offset->pos.size() >= 3) {
        effect->HangingPointOffsetPos = {offset->pos[0], offset->pos[1], offset->pos[2]};
    }
    return effect;
}

void PVPEffects::CreateExplodeEffect(PVPEntityBullet& atk, const Vec3& pos, int bullectId,
                                     PVPSkillBase* sourceSkill) {
    if (!PVPController::IsRender) return;
    const ConfigSkillRenderItem* render = sourceSkill ? sourceSkill->GetRenderConfig() : nullptr;
    // The bullet table is used only if the skill has no render config at all. A render config with
    // an empty ExplodeFxList shows nothing.
    if (!render) return CreateExplodeFxByBulletId(atk, pos, bullectId, sourceSkill);
    // A second attack takes the first of the LaterAttackConfigs, however many there are, and falls
    // back to MainBullet when the list is empty.
    const bool isLater = atk.IsSecondAttack && !render->LaterAttackConfigs.empty();
    const BulletRenderConfig& bullet =
        isLater ? render->LaterAttackConfigs.front().Bullet : render->MainBullet;
    for (const SkillFxConfig& fx : bullet.ExplodeFxList) {
        PVPEntityEffect* effect = GetEffectAttrFxConfig(fx);
        // No null check is needed, because the IsRender test at the top has ruled out a null from
        // the getter.
        effect->chaseType = Chase::NoChaseExplode;
        CreateBattleEffect(effect, &atk, nullptr, pos, sourceSkill, 1);
    }
}

void PVPEffects::CreateExplodeFxByBulletId(PVPEntityBullet& atk, const Vec3& pos, int bullectId,
                                           PVPSkillBase* sourceSkill) {
    const auto* row =
        PVPController::IsRender ? Config::ConfigMgr::GetBulletConfig().GetItem(bullectId) : nullptr;
    if (!row) return;
    for (const int id : row->effect)
        CreateFxAtPosById(&atk, pos, id, sourceSkill);
}

void PVPEffects::CreateHit(PVPSkillBase* srcSkill, PVPEntity& atk, PVPEntity& defense,
                           PVPComAttack& attackComp) {
    if (!PVPController::IsRender) return;
    const auto show = [&](PVPEntityEffect* effect) {
        CreateBattleEffect(effect, &atk, &defense, defense.Position(), srcSkill, 1);
    };
    // The replacement works once: reading it sets it back to 0. With AlterHitFxId at 7, this hit
    // shows effect 7 and nothing else, and the next one is back to the configured effects.
    if (const int id = std::exchange(attackComp.AlterHitFxId, 0)) return show(GetEffectAttrById(id));
    // As with explosions, a render config wins over the table even if its list is empty.
    if (const auto* render = UtilBattle::GetPVP_SkillRenderConfig(attackComp.SkillId)) {
        for (const SkillFxConfig& fx : render->HitFxList)
            show(GetEffectAttrFxConfig(fx));
    } else if (const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(attackComp.SkillId)) {
        for (const int id : row->hitEffect)
            show(GetEffectAttrById(id));
    }
}

void PVPEffects::PlayAudio(int id) {
    // Id 0 means that there is no sound to play.
    if (id != 0 && PVPController::IsRender) PVPRenderCtrl::Instance().PlayAudio(id);
}

void PVPEffects::PlayCamShake(int shakeId, float delayTime) {
    if (PVPController::IsRender) UtilBattle::PlayCamShake(shakeId, delayTime);
}

void PVPEffects::AddMaskAttribute(int id, int targetLayer) {
    if (PVPController::IsRender) PVPRenderCtrl::Instance().AddMaskAttribute(id, targetLayer);
}

void PVPEffects::AddKill(PVPEntity& attack, PVPEntity& defense) {
    if (PVPController::IsRender) PVPRenderCtrl::Instance().AddKill(attack, defense);
}

} // namespace Orvan
