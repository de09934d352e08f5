/*
 * Works out what an attack does against a target's defences, and carries out hits and heals on the
 * hit points. A hit is handed over in the target's `ComDamage`: its damage, attacker and flags
 * must be filled in before `Damage` runs, which takes the hit points, shows the text, tells the
 * scripts and then empties it for the next hit. Heals pass their amount directly and share only
 * the text and the report to the scripts.
 */
#include "battle/behaviour/damage/PVEDamageUtil.h"

#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/Const.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/types/Effect.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(DamageInfo)

namespace {

float DamageThrough(int defense, float defenseRatio, float levelFactor, const AttributeEntity& atk,
                    const AttributeEntity& def) {
    // Defense counts in percent: 30 with a ratio of 0.5 leaves 0.85, so an attack of 200 gives 170
    // before `DamagePer`. More than 100 percent makes it negative, which `GetDamage` raises to 1
    // at its end.
    const float left = 1 - 0.01f * static_cast<float>(defense) * defenseRatio;
    const float damage = def.DamagePer() * (left * static_cast<float>(atk.PhysicalAttack()));
    // A level factor of 0 or less means no scaling, not no damage.
    return levelFactor > 0 ? damage * levelFactor : damage;
}

// Empty means that no text is shown; the hit or heal itself goes on.
std::optional<Vec3> PlaceOfText(const AttributeEntity& def) {
    const IBattleViews& views = IBattleViews::Get();
    if (def.Category == eEntityCategory::Affect || def.IsDeleteFun() || !views.ContainKey(def.ID()))
        return {};
    return views.GetPoint(eHangingPoint::Hit, def);
}

void ShowText(const Vec3& point, int value, eDamageTextType type) {
    IBattleViews::Get().ShowDamage(point, value, static_cast<int>(type));
}

void TellScripts(const AttributeEntity& def, int lost) {
    // Shared by all calls, so each one must set every field, or values of the last hit would
    // remain.
    static const auto mDamageInfo = std::make_shared<DamageInfo>();
    mDamageInfo->damage = lost;
    mDamageInfo->configId = def.ConfigId();
    mDamageInfo->Id = def.ID();
    if (!def.IsDeleteFun()) Facade::DispatchLuaCtrl(ConstCtrl::MonsterDamage, mDamageInfo);
}

} // namespace

float PVEDamageUtil::GetPhyDamage(const AttributeEntity& atk, const AttributeEntity& def,
                                  float defenseRatio) {
    return DamageThrough(def.PhysicalDefense(), defenseRatio, BattleProxy::Instance().PhyAtkDamageFactor, atk,
                         def);
}

float PVEDamageUtil::GetMagicDamage(const AttributeEntity& atk, const AttributeEntity& def,
                                    float defenseRatio) {
    return DamageThrough(def.MagicDefense(), defenseRatio, BattleProxy::Instance().MagAtkDamageFactor, atk,
                         def);
}

int PVEDamageUtil::GetDamage(eAttackDamageType damageType, const AttributeEntity& atk,
                             const AttributeEntity& def, float defenseRatio) {
    // Goes by the higher defense, and by the magic one when both are equal. The choice matters
    // even with a ratio of 0, because the two kinds have different level factors.
    const auto onDefense = [&](float ratio) {
        return def.PhysicalDefense() > def.MagicDefense() ? GetPhyDamage(atk, def, ratio)
                                                          : GetMagicDamage(atk, def, ratio);
    };
    float damage = 0;
    switch (damageType) {
    case eAttackDamageType::PhysicalAttack:
        damage = GetPhyDamage(atk, def, defenseRatio);
        break;
    case eAttackDamageType::MagicAttack:
        damage = GetMagicDamage(atk, def, defenseRatio);
        break;
    case eAttackDamageType::PhyCombineMag:
        // The attack counts twice, once against each defense: 100 against 20 and 50 gives 80 + 50
        // = 130, with the other factors at 1.
        damage = GetPhyDamage(atk, def, defenseRatio) + GetMagicDamage(atk, def, defenseRatio);
        break;
    case eAttackDamageType::IgnoreDefense:
        damage = onDefense(0);
        break;
    case eAttackDamageType::BaseOnDefense:
        damage = onDefense(defenseRatio);
        break;
    case eAttackDamageType::PhyTrueDamage:
        damage = GetPhyDamage(atk, def, 0);
        break;
    case eAttackDamageType::MagTrueDamage:
        damage = GetMagicDamage(atk, def, 0);
        break;
    default:
        break;
    }
    // In ten-thousandths: a penetration of 2000 against 500 gives 1.15. The lower limit of 0 keeps
    // a strong resistance from turning the damage negative.
    damage *= std::max(1 + (atk.Penetration() - def.UnHurt()) * 0.0001f, 0.0f);
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&def);
    if (BattleProxy::Instance().AttackCountCutDamage > 0 && monster) {
        // Grows in whole steps: with a cut every 10 attacks, 25 attacks make 2 steps, and a factor
        // of 0.1 then takes off 20 percent. The test above also rules out a division by zero.
        const int times = monster->CurAttackedCount() / BattleProxy::Instance().AttackCountCutDamage;
        damage -= damage * (BattleProxy::Instance().AttackCountCutDamageFactor * static_cast<float>(times));
    }
    // Rounds up after the minimum, so 0.3 becomes 1 and 12.1 becomes 13. An unknown damage type
    // ends up at 1 as well.
    return CeilToInt(std::max(damage, 1.0f));
}

int PVEDamageUtil::FixedDamageByDef(const AttributeEntity& def, int damage) {
    // A share of the maximum: 0.1 of 500 hit points allows 50 at once. 0 or less means no limit.
    const float most = def.CheckDamageWithHpPercent();
    if (most <= 0) return damage;
    return TruncToInt(std::min(static_cast<float>(damage), most * static_cast<float>(def.MaxHp())));
}

void PVEDamageUtil::Damage(AttributeEntity& def, BattleDatas& datas) {
    ComDamage* com = def.Damage.get();
    if (!com || !def.IsHurtable()) return;
    def.ColorData = ShaderData::DefaultHit;
    def.ColorData->ResetHitColor();
    if (!def.IsDeleteFun()) IBattleViews::Get().SetColorAutoRestore(def);
    // Taken before the hit points change, as the target may lose its view when it dies.
    const std::optional<Vec3> point = PlaceOfText(def);
    // A shield pays one charge for a hit of whatever size, and the hit then ends before the
    // record, the hit points and the scripts.
    if (def.MagicShield() > 0) {
        def.AddMagicShield(-1);
        if (point) ShowText(*point, 1, eDamageTextType::PVEByCount);
        return;
    }
    // Records the full damage of the hit, while `lost` is the change that `AddHp` reports, turned
    // positive for a loss.
    BattleProxy::Instance().DamageRecord.AddRecord(com->AtkId, com->damage);
    const int lost = -TruncToInt(static_cast<double>(def.AddHp(-com->damage, nullptr, false)));
    if (const AttributeEntity* attacker = datas.GetEntity(com->AtkId)) {
        com->IsArtifact = attacker->Is(EntityKind::ArtifactSkill);
    }
    CreateDamageUI(*com, lost, point, com->IsCrit);
    TellScripts(def, lost);
    // Only after the text, which still reads `IsTrueDamage`.
    com->IsCrit = com->IsTrueDamage = false;
    com->damage = com->AtkId = 0;
}

void PVEDamageUtil::Heal(AttributeEntity& def, int amount) {
    const std::optional<Vec3> point = PlaceOfText(def);
    const int healed = TruncToInt(static_cast<double>(def.AddHp(amount, nullptr, false)));
    // The amount may be negative too; such a loss is shown as damage by a buff.
    if (healed != 0 && point) {
        ShowText(*point, std::abs(healed),
                 healed > 0 ? eDamageTextType::PVPAddHpText : eDamageTextType::BuffDamage);
    }
    TellScripts(def, -healed);
}

void PVEDamageUtil::CreateDamageUI(ComDamage& com, int damage, const std::optional<Vec3>& point,
                                   bool isCrit) {
    if (damage == 0 || !point) return;
    if (com.IsFromBuff) {
        return ShowText(*point, std::abs(damage),
                        damage > 0 ? eDamageTextType::BuffDamage : eDamageTextType::PVPAddHpText);
    }
    if (isCrit) return ShowText(*point, damage, eDamageTextType::PVECrit);
    // Cleared even if another kind of text wins below, so that the mark doesn't pass to the next
    // hit.
    const bool isTalent = std::exchange(com.IsTalent, false);
    // The first that applies wins: artifact, true damage, talent, then the plain text.
    ShowText(*point, damage,
             com.IsArtifact     ? eDamageTextType::ArtifactSkill
             : com.IsTrueDamage ? eDamageTextType::PVETrueDamage
             : isTalent         ? eDamageTextType::PVETalent
                                : eDamageTextType::Normal);
}

} // namespace Orvan
