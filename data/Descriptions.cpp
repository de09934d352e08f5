/*
 * Puts raw field values of battle classes into words. `FieldAttribute::Of` finds the describer for
 * a field's name, but hands it out as the base class, so the caller has to find out its kind
 * before asking for a text, a table row or the lines of a target row. The describers and filter
 * texts are fixed once built; an unknown field or filter gives null, which callers must expect.
 */
#include "data/Descriptions.h"

#include "battle/types/Attribute.h"
#include "battle/types/Skill.h"
#include "core/util/UtilObject.h"
#include "data/ConfigMgr.h"
#include "data/ConfigModule.h"
#include "data/Tables.h"

namespace Orvan {

const FieldAttribute* FieldAttribute::Of(std::string_view field) {
    // These are built on the first call and shared by all later ones, so the pointers handed out
    // stay good and are not to be deleted.
    static const BattleAttributeTypeAttribute attributeKey;
    static const BuffConfigAtttribute buffRow;
    static const SkillConfigAttribute skillRow;
    static const EnumAttribute skillType(EnumOf<eSkillType>());
    static const SkillObjectAttribute skill;
    static const SkillConfigShowAttribute targetRow;
    static const std::pair<std::string_view, const FieldAttribute*> fields[] = {
        {"Buff.mBuffAttType", &attributeKey},   {"Buff.BuffConfigId", &buffRow},
        {"SkillBase.SkillConfigId", &skillRow}, {"PVPSkillBase.SkillType", &skillType},
        {"PVESkill.OtherSkill", &skill},        {"PVESkill.TargetConfigId", &targetRow},
    };
    for (const auto& [name, attribute] : fields) {
        // The whole text must match, class and member: "Buff.BuffConfigId" is found,
        // "BuffConfigId" alone is not.
        if (name == field) return attribute;
    }
    return nullptr;
}

std::string EnumAttribute::GetDesc(const Value& value) const {
    // The name is copied into a string of its own, so the caller depends on neither the value nor
    // the enumeration's data.
    return std::string(mType.NameOf(UtilObject::ToInt(value)));
}

std::string EnumOrNumberAttribute::GetDesc(const Value& value) const {
    const std::string name = EnumAttribute::GetDesc(value);
    // An empty name is the sign that the code has none: 999 without a name becomes "999".
    return name.empty() ? std::to_string(UtilObject::ToInt(value)) : name;
}

// This constructor and the two below differ just in the enumeration that supplies the names. The
// base keeps a reference to it, so it must outlive the describer.
SkillTypeAttribute::SkillTypeAttribute() : EnumOrNumberAttribute(EnumOf<eSkill>()) {}

CastTypeAttribute::CastTypeAttribute() : EnumOrNumberAttribute(EnumOf<eCastType>()) {}

NTriggerAttribute::NTriggerAttribute() : EnumOrNumberAttribute(EnumOf<eAttackCountTrigger>()) {}

std::string BattleAttributeTypeAttribute::GetDesc(const Value& value) const {
    // The names come from the battle code instead of an `EnumInfo`, so that code also decides what
    // an unknown key is called.
    return UtilBattle::GetAttributeNameByType(UtilObject::ToInt(value));
}

const Config::IConfigItem* SkillConfigAttribute::GetObject(int id) const {
    // The table keeps the row; the caller gets a pointer to read through.
    return Config::ConfigMgr::GetSkillConfig().GetItem(id);
}

const Config::IConfigItem* BuffConfigAtttribute::GetObject(int id) const {
    return Config::ConfigMgr::GetBuffConfig().GetItem(id);
}

std::string SkillConfigShowAttribute::GetTargetsConTypeDesc(int targetConfigId) const {
    const Config::ConfigItemCfgTarget* row = Config::ConfigMgr::GetTargetConfig().GetItem(targetConfigId);
    // Thrown rather than answered with an empty text, because a row without filters gives just
    // that.
    if (!row) throw NullReference("there is no target row " + std::to_string(targetConfigId));
    std::string text;
    for (std::size_t i = 0; i < row->conTypes.size(); ++i) {
        // The break is added before the filter is looked up, so an unknown filter leaves an empty
        // line. Three filters with an unknown one in the middle give the first text, a blank line
        // and the third text: line n belongs to filter n.
        if (i > 0) text += '\n';
        // The table holds plain numbers, and one that matches no listed filter comes back as null.
        const auto* filter = BattleTargetSelectAttribute::Of(static_cast<eTargetConType>(row->conTypes[i]));
        if (filter) text += filter->GetDesc();
    }
    return text;
}

const BattleTargetSelectAttribute* BattleTargetSelectAttribute::Of(eTargetConType type) {
    // A new filter needs an entry here, or its line in `GetTargetsConTypeDesc` stays empty. The
    // table is static, so the returned pointers last.
    static constexpr std::pair<eTargetConType, BattleTargetSelectAttribute> kFilters[] = {
        {eTargetConType::eConAttackRange, BattleTargetSelectAttribute("判断攻击距离")},
        {eTargetConType::eConIsAttackAndDead, BattleTargetSelectAttribute("判断目标是否能被攻击")},
        {eTargetConType::eConLast, BattleTargetSelectAttribute("从终点排序")},
        {eTargetConType::eConUnSameSide, BattleTargetSelectAttribute("添加不同边的实体")},
        {eTargetConType::eConUnDead, BattleTargetSelectAttribute("判断怪物是否没死")},
        {eTargetConType::eConFireTarget, BattleTargetSelectAttribute("判断是否集火目标")},
        {eTargetConType::eConSelf, BattleTargetSelectAttribute("判断是否自己")},
        {eTargetConType::eConNearest, BattleTargetSelectAttribute("最近排序")},
        {eTargetConType::eConNumber, BattleTargetSelectAttribute("判断数量")},
        {eTargetConType::eComIsExclude, BattleTargetSelectAttribute("是否要排除逻辑")},
        {eTargetConType::eConInRangeRandom, BattleTargetSelectAttribute("随机算法")},
        {eTargetConType::eConReturnSelf, BattleTargetSelectAttribute("有单位的时候返回自己")},
        {eTargetConType::eConSelectUnAttacked, BattleTargetSelectAttribute("弹射目标")},
        {eTargetConType::eConSelectAffect, BattleTargetSelectAttribute("包含陷阱")},
        {eTargetConType::eConSelectMonsterType, BattleTargetSelectAttribute("选怪物类型条件")},
        {eTargetConType::eConSelectSameSize, BattleTargetSelectAttribute("添加相同边的实体")},
        {eTargetConType::eConIsDead, BattleTargetSelectAttribute("判断目标是否能被攻击")},
        {eTargetConType::eConTower, BattleTargetSelectAttribute("所有塔")},
        {eTargetConType::eExcludeSelf, BattleTargetSelectAttribute("排除自己")},
        {eTargetConType::eNumberRandom, BattleTargetSelectAttribute("把数量变成随机1-n")},
        {eTargetConType::eAttackRangeFromFirstDamage, BattleTargetSelectAttribute("从第一个弹射点判断距离")},
        {eTargetConType::eConIsNotBox, BattleTargetSelectAttribute("从第一个爆炸点选择范围")},
        {eTargetConType::eConSortByMonsterType, BattleTargetSelectAttribute("按照怪物类型排序")},
        {eTargetConType::eConResurectable, BattleTargetSelectAttribute("判断是否能复活")},
        {eTargetConType::eConExcludeStaticMonster, BattleTargetSelectAttribute("排除静态怪物")},
    };
    for (const auto& [filter, attribute] : kFilters) {
        if (filter == type) return &attribute;
    }
    return nullptr;
}

} // namespace Orvan
