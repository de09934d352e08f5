/*
 * Carries out on PVE entities what shared buff, skill and trigger code asks for. Calls arrive with
 * AttributeBase references, which are cast to AttributeEntity and passed on to the damage helpers,
 * the entity's own components or the battle views. The class adds no state of its own: what must
 * last is kept by the entity, by the Buff or in a handle given to the caller. Showing and hiding a
 * buff effect belong together, as the second relies on what the first stored in the Buff.
 */
#include "battle/pve/TowerBattle.h"

#include "battle/behaviour/damage/PVEDamageUtil.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComShape.h"
#include "battle/pve/components/ShapeShiftData.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/components/ComAttack.h"

namespace Orvan {

namespace {

// The cast is unchecked, so each entity handed to this class must really be an AttributeEntity.
AttributeEntity& EntityOf(AttributeBase& entity) {
    return static_cast<AttributeEntity&>(entity);
}

// Null for an entity without a skill component, so callers have to allow for it.
ComPVESkills* TowerSkillsOf(AttributeBase& entity) {
    return EntityOf(entity).Skills.get();
}

} // namespace

TowerBattle& TowerBattle::Instance() {
    static TowerBattle battle;
    return battle;
}

SkillHolder* TowerBattle::GetSkills(AttributeBase& entity) {
    return TowerSkillsOf(entity);
}

int TowerBattle::GetHitDamage(eAttackDamageType type, AttributeBase& attacker, AttributeBase& defender) {
    return PVEDamageUtil::GetDamage(type, EntityOf(attacker), EntityOf(defender), 1);
}

void TowerBattle::DamageByBuff(const Buff& buff, AttributeBase& owner, int damage, bool) {
    AttributeEntity& entity = EntityOf(owner);
    // A negative amount means healing: -30 becomes a heal of 30, before the defence is looked at.
    if (damage < 0) return PVEDamageUtil::Heal(entity, -damage);
    ComDamage* com = entity.Damage.get();
    if (!com) return;
    // Damage() is given no amount, only the entity, so the component has to be filled in before
    // that call.
    com->damage = PVEDamageUtil::FixedDamageByDef(entity, damage);
    com->IsFromBuff = true;
    // A buff without a source entity is booked under attacker id 0.
    com->AtkId = buff.SourceAttr ? buff.SourceAttr->ID() : 0;
    PVEDamageUtil::Damage(entity, BattleProxy::Instance().Datas);
    // The component outlives this hit; a flag left on would mark a later, ordinary hit as buff
    // damage too.
    com->IsFromBuff = false;
}

void TowerBattle::AddHpByBuff(const Buff& buff, AttributeBase& owner, int amount) {
    owner.AddHp(amount, buff.SourceSkill.get(), false);
}

void TowerBattle::ShowBuffEffect(Buff& buff, int effectId, AttributeBase& attacker, AttributeBase& defense) {
    // Effects that take turns are kept by the entity, so the buff stores no reference to one.
    if (buff.IsEffectTakeTurn)
        return EntityOf(attacker).AddBuffEffect(effectId, &EntityOf(attacker), &EntityOf(defense));
    AttributeEffect* effect =
        EffectCreation::CreateBuffEffect(effectId, &EntityOf(attacker), &EntityOf(defense));
    if (!effect) return;
    // HideBuffEffect finds the effect again through these two fields. When no effect was created
    // they stay as they were.
    buff.EffectId = effect->ID();
    buff._effect = effect;
}

void TowerBattle::HideBuffEffect(Buff& buff, AttributeBase& owner) {
    if (buff.IsEffectTakeTurn) EntityOf(owner).RemoveBuffEffect(buff.EffectConfigID());
    // EffectId keeps its value after hiding; it is the cleared reference below that stops a second
    // call from ending the same effect again.
    if (buff.EffectId > 0 && buff._effect) EntityOf(*buff._effect).ClearDisappearTime();
    buff._effect = nullptr;
}

void TowerBattle::PlayEffect(int effectId, AttributeBase& owner, ISkillAdpator*) {
    UtilEffect::CreateEffectForAttr(effectId, &EntityOf(owner));
}

void TowerBattle::PlayAnimation(AttributeBase& owner, const std::string& clip) {
    IBattleViews::Get().Play(EntityOf(owner), clip);
}

std::shared_ptr<void> TowerBattle::DrawLine(AttributeBase& from, AttributeBase& to, int effectId) {
    const int item = IBattleViews::Get().ShowLine(EntityOf(from), EntityOf(to), effectId);
    if (item == 0) return nullptr;
    // The pointer to this only makes the handle non-null. The deleter ignores it and closes the
    // line when the last copy of the handle is gone, so whoever wants the line to stay must hold
    // on to it.
    return std::shared_ptr<void>(this, [item](void*) { IBattleViews::Get().CloseItem(item); });
}

void TowerBattle::ShowShape(AttributeBase& entity) {
    // ComChangeShape wins when an entity has both components; with neither, the view is left
    // alone.
    if (const auto* change = entity.GetComp<ComChangeShape>()) {
        IBattleViews::Get().OnChangeShape(EntityOf(entity), change->resId);
    } else if (const auto* sheep = entity.GetComp<ComSheep>()) {
        IBattleViews::Get().OnChangeShape(EntityOf(entity), sheep->ModelId);
    }
}

void TowerBattle::RecoverShape(AttributeBase& entity) {
    IBattleViews::Get().RecoverShape(EntityOf(entity));
}

bool TowerBattle::IsImmune(AttributeBase& target, int attributeType) {
    // Needs both the battle-wide switch and an enemy as target, and covers just these two
    // attribute types.
    return BattleProxy::Instance().IsMonsterImmuneControl && target.Is(EntityKind::Enemy) &&
           (attributeType == eAttribute::MoveSpeed || attributeType == eAttribute::Stunning);
}

void TowerBattle::SetAnimation(AttributeBase& entity, int state) {
    EntityOf(entity).SetAnimation(static_cast<eAnimationState>(state));
}

bool TowerBattle::IsFrozenEnd(AttributeBase& entity) {
    // The value is truncated first, so 0.9 already counts as ended. For anything but a tower the
    // answer is false, whatever the value.
    return entity.Is(EntityKind::Tower) && TruncToInt(entity.GetBuffValue(eAttribute::Frozen)) <= 0;
}

void TowerBattle::SetReverseForward(AttributeBase& entity, bool isReverse) {
    if (ComForward* forward = EntityOf(entity).Forward.get()) forward->SetIsReverseForward(isReverse);
}

void TowerBattle::ClearSkillCD(AttributeBase& entity, int value) {
    BattleSkills::ClearSkillCD(EntityOf(entity), value);
}

void TowerBattle::AddSkillEnergy(AttributeBase& entity, float value, bool isPercent) {
    auto* tower = AsKind<AttributeTower>(&entity);
    const auto skill = tower ? tower->FirstActiveSkill() : nullptr;
    // A percentage needs an active skill to refer to; a flat amount needs only the tower.
    if (!tower || (isPercent && !skill)) return;
    // A value of 25 percent with a NeedEnergy of 80 gives 20. Fractions are cut off when added, so
    // 1.5 adds 1.
    const float amount = isPercent ? value * static_cast<float>(skill->NeedEnergy) / 100 : value;
    if (amount > 0) tower->AddEnergy(TruncToInt(amount));
}

void TowerBattle::EnterAttackSpeedBuff(AttributeBase& entity, float percent) {
    EntityOf(entity).EnterAttackSpeedBuff(percent);
}

void TowerBattle::ExitAttackSpeedBuff(AttributeBase& entity, float percent) {
    EntityOf(entity).ExitAttackSpeedBuff(percent);
}

bool TowerBattle::InterruptSkill(AttributeBase& entity) {
    ComPVESkills* skills = TowerSkillsOf(entity);
    BattleDatas& datas = BattleProxy::Instance().Datas;
    const auto skill = skills ? skills->SkillCurrent : nullptr;
    // False means that no cast was running; the current skill then stays in place.
    if (!skill || !skill->IsCasting(datas)) return false;
    skill->Clear(EntityOf(entity), datas);
    skills->SkillCurrent = nullptr;
    return true;
}

void TowerBattle::EnterShapeShift(AttributeBase& entity, int shapeId) {
    if (auto* monster = AsKind<AttributeEnemy>(&entity)) monster->SetShapShiftByBuff(shapeId);
}

void TowerBattle::ExitShapeShift(AttributeBase& entity) {
    auto* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster || !monster->ShapeShift) return;
    // Dates the shift back so that its duration has just run out: at frame 500 with a duration of
    // 120, it seems to have begun at 380. The shape itself is not changed here.
    monster->ShapeShift->LastShiftFrame = monster->GetMyTimeNow() - monster->ShapeShift->ShiftDuration;
}

} // namespace Orvan
