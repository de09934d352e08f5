/*
 * Chooses the class of buff that serves an attribute key. The table holds one factory for each key
 * with behaviour of its own, and `Of` falls back to the factory of `BuffBase`; `BuffMgr` calls the
 * result with the values of the row. Kinds of a single battle join the same table through static
 * `Entry` objects. The row check combines this choice with the key rules to find rows that act as
 * a plain share but have no `mathType`.
 */
#include "battle/shared/buffs/BuffKinds.h"

#include "battle/shared/buffs/BuffKeys.h"
#include "battle/shared/buffs/kinds/AddingBuffs.h"
#include "battle/shared/buffs/kinds/HeroBuffs.h"
#include "battle/shared/buffs/kinds/HpBuffs.h"
#include "battle/shared/buffs/kinds/ShieldBuffs.h"
#include "battle/shared/buffs/kinds/ShownBuffs.h"
#include "battle/shared/buffs/kinds/TowerBuffs.h"
#include "battle/types/Attribute.h"
#include "data/RowCheck.h"
#include "data/Tables.h"

namespace Orvan {

using Key = eAttribute;

// The table lives inside a function so that it is built at its first use. Static `Entry` objects
// elsewhere may be constructed before the statics of this file, and a table at file level might
// not exist yet when they write to it.
static std::unordered_map<int, BuffKinds::Factory>& KindTable() {
    static std::unordered_map<int, BuffKinds::Factory> table{
        {Key::MagicShield, BuffKinds::Make<BuffAttributeCheckZero>},
        {Key::Frozen, BuffKinds::Make<BuffAttributeCheckZero>},
        {Key::DamageShield, BuffKinds::Make<BuffAttributeCheckZero>},
        {Key::EndPointShowAndHide, BuffKinds::Make<BuffAttributeCheckZero>},
        {Key::DamageShieldByMaxHp, BuffKinds::Make<BuffAttributeDamageShield>},
        {Key::DamageShieldByAtkValue, BuffKinds::Make<BuffAttributeDamageShield>},
        {Key::OverloadShield, BuffKinds::Make<BuffAttributeOverloadShield>},

        {Key::CalHpByAttack, BuffKinds::Make<BuffCalHpByAttack>},
        {Key::AddHP, BuffKinds::Make<BuffAddHP>},
        {Key::AddHpByMaxHpAndDamagecoefficient, BuffKinds::Make<BuffAddHpByMaxHpAndDamagecoefficient>},
        {Key::BuffDot, BuffKinds::Make<BuffDot>},
        {Key::ReBornOnBuff, BuffKinds::Make<RebornOnBuff>},

        {Key::BuffAddBuff, BuffKinds::Make<BuffAddBuff>},
        {Key::AddBuffWithCheckHpPercent, BuffKinds::Make<BuffAddBuffWithCheckHpPercent>},
        {Key::AddBuffAtCalcDebuff, BuffKinds::Make<BuffAddBuffAtCalcDebuff>},
        {Key::BuffTriggerEffect, BuffKinds::Make<BuffTriggerEffect>},

        {Key::DrawLine, BuffKinds::Make<BuffDrawLine>},
        {Key::PlayAnim, BuffKinds::Make<BuffPlayAnim>},
        {Key::BuffPlayAnimNow, BuffKinds::Make<BuffPlayAnimNow>},
        {Key::StopAnimation, BuffKinds::Make<BuffStopAnimation>},
        {Key::ChangeModel, BuffKinds::Make<BuffChangeModel>},

        {Key::AttackSpeed, BuffKinds::Make<BuffAttackSpeed>},
        {Key::CastProbability, BuffKinds::Make<BuffCastProbability>},
        {Key::InterruptSkillByHp, BuffKinds::Make<BuffInterruptSkillByHp>},
        {Key::IsCanNoAttacked, BuffKinds::Make<BuffIsAttacked>},
        {Key::PVEEnergy, BuffKinds::Make<BuffIgnoreBuffData>},
        {Key::PVEShapeShift, BuffKinds::Make<BuffShapeShift>},
        {Key::EndPointProtect, BuffKinds::Make<BuffEndPointProtect>},

        {Key::FearTime, BuffKinds::Make<BuffFearTime>},
        {Key::Charmed, BuffKinds::Make<BuffCharmed>},
        {Key::ShareDamageRate, BuffKinds::Make<BuffShareDamage>},
        {Key::ChangeSkillList, BuffKinds::Make<BuffChangeSkillList>},
        {Key::PVPActiveSkillEnergy, BuffKinds::Make<BuffAddPVPActiveSkillEnergy>},
        {Key::PVPActiveSkillEnergyRate, BuffKinds::Make<BuffAddPVPActiveSkillEnergyRate>},
    };
    return table;
}

// Never returns null, so callers can call the result at once. An unknown key is no error here.
BuffKinds::Factory BuffKinds::Of(int key) {
    const auto kind = KindTable().find(key);
    return kind == KindTable().end() ? Make<BuffBase> : kind->second;
}

// Such a row takes away all that others give, which nobody wants.
static const Config::RowCheck gCheck("Json/Gen/CfgBuff", [](const Config::IConfigItem& item) -> std::string {
    const auto& row = static_cast<const Config::ConfigItemCfgBuff&>(item);
    // Both halves are needed: the key must follow the shared rule, and no class of its own may
    // serve it, since such a class can calculate in another way. Factories are compared by
    // address, which works because each `Make<Kind>` is one function.
    const bool isPlain = row.type != Key::Null && BuffKeyRule::Of(row.type).IsPlain() &&
                         BuffKinds::Of(row.type) == BuffKinds::Make<BuffBase>;
    return isPlain && row.mathType == 0 ? "without a mathType the total of its value is 0 while it lasts"
                                        : "";
});

BuffKinds::Entry::Entry(int key, Factory factory) {
    // Replaces an entry that the key already has, so a battle can put its own kind in the place of
    // a common one. If two entries name the same key, the one constructed last wins.
    KindTable()[key] = factory;
}

} // namespace Orvan
