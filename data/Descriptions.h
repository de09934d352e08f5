#pragma once

#include "base/Enum.h"
#include "base/Value.h"
#include "battle/types/Target.h"
#include "data/Columns.h"

namespace Orvan {

// What designers' inspection tools say about fields of battle classes: how to put a field's value in words,
// or which row of a table it names. The running game does without.
class FieldAttribute {
public:
    virtual ~FieldAttribute() = default;

    // That of a field, such as "Buff.BuffConfigId"; null when it has none.
    static const FieldAttribute* Of(std::string_view field);
};

class ValueToDescAttribute : public FieldAttribute {
public:
    virtual std::string GetDesc(const Value& value) const = 0;
};

// For codes of an enumeration: the name; empty when the value has none.
class EnumAttribute : public ValueToDescAttribute {
public:
    explicit EnumAttribute(const EnumInfo& type) : mType(type) {}
    std::string GetDesc(const Value& value) const override;

private:
    const EnumInfo& mType;
};

// The same; a value without name is given as its number.
class EnumOrNumberAttribute : public EnumAttribute {
public:
    using EnumAttribute::EnumAttribute;
    std::string GetDesc(const Value& value) const override;
};

class SkillTypeAttribute : public EnumOrNumberAttribute {
public:
    SkillTypeAttribute();
};

class CastTypeAttribute : public EnumOrNumberAttribute {
public:
    CastTypeAttribute();
};

class NTriggerAttribute : public EnumOrNumberAttribute {
public:
    NTriggerAttribute();
};

// For keys of `eAttribute`.
class BattleAttributeTypeAttribute : public ValueToDescAttribute {
public:
    std::string GetDesc(const Value& value) const override;
};

// For row ids: the row, or null.
class ConfigAttribute : public FieldAttribute {
public:
    virtual const Config::IConfigItem* GetObject(int id) const = 0;
};

class SkillConfigAttribute : public ConfigAttribute {
public:
    const Config::IConfigItem* GetObject(int id) const override;
};

class BuffConfigAtttribute : public ConfigAttribute {
public:
    const Config::IConfigItem* GetObject(int id) const override;
};

// Marks a field that holds another skill.
class SkillObjectAttribute : public FieldAttribute {};

// For ids of target rows.
class SkillConfigShowAttribute : public FieldAttribute {
public:
    // The row's filters in words, one a line. Throws `NullReference` for an unknown row.
    std::string GetTargetsConTypeDesc(int targetConfigId) const;
};

// Says what a target filter does.
class BattleTargetSelectAttribute {
public:
    explicit constexpr BattleTargetSelectAttribute(std::string_view text) : desc(text) {}
    std::string_view GetDesc() const { return desc; }

    // That of a filter; null for an unknown one.
    static const BattleTargetSelectAttribute* Of(eTargetConType type);

private:
    std::string_view desc;
};

} // namespace Orvan
