/*
 * Turns an attribute key into text by trying three sources in turn: a table of fixed labels, the
 * key's name in the enum, and last the number itself.
 */
#include "battle/types/Attribute.h"

namespace Orvan {

std::string UtilBattle::GetAttributeNameByType(int type) {
    static const std::pair<int, std::string_view> kLabels[] = {
        {eAttribute::HP, "血 量"},
        {eAttribute::MaxHp, "最大血量"},
        {eAttribute::MoveSpeed, "移动速度"},
        {eAttribute::PhysicalAttack, "物理攻击"},
        {eAttribute::PhysicalDefense, "物理防御"},
        {eAttribute::MagicAttack, "魔法攻击"},
        {eAttribute::MagicDefense, "魔法防御"},
        {eAttribute::AttackStateAttribute, "攻击状态"},
        {eAttribute::DefenseStateAttribute, "防御状态"},
        {eAttribute::Scale, "缩 放"},
        {eAttribute::Height, "高 度"},
        {eAttribute::DamagePer, "伤害百分比"},
        {eAttribute::MagicShield, "魔法盾"},
        {eAttribute::IsCastSkill, "释放技能状态"},
        {eAttribute::Frozen, "冰 冻"},
        {eAttribute::FrozenTouch, "冰冻点击"},
        {eAttribute::AttackSpeed, "攻 速"},
    };
    // The fixed labels win over enum names. HitRate (19) has no label here, so it falls through to
    // its enum name, while 45 belongs to no key and comes back as "45".
    for (const auto& [key, label] : kLabels) {
        if (key == type) return std::string(label);
    }
    const std::string_view name = EnumOf<eAttribute>().NameOf(type);
    return name.empty() ? std::to_string(type) : std::string(name);
}

} // namespace Orvan
