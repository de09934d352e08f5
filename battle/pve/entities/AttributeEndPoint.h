#pragma once

#include "battle/pve/entities/AttributePlayer.h"

namespace Orvan {

// The wall at the end of a path: its hit points are the wall's. It answers damage with its own skills.
class AttributeEndPoint : public AttributeSkiller {
    ORVAN_TYPE(AttributeEndPoint, AttributeSkiller)

public:
    static constexpr auto Kind = EntityKind::EndPoint;
    AttributeEndPoint() { AddKind(Kind); }

    static constexpr const char* EnptyFlagPath = "Battle/Pendant/EmptyFlag.prefab";

    int PathIndex = 0;

    void InitAttri(int configId) override;
    void LoadConfig() override { ViewAssetPath = EnptyFlagPath; }
    void SetAutoId() override;
    void SetBuffData(int attributeType, float data) override;
    std::int64_t GetFixedHP(std::int64_t hp) override; // a protected wall keeps one, whatever hurts it

    void OnUpdate(BattleDatas& datas) override; // a fallen wall casts its die skills, one after the other
    void OnDamaged() { CastOnDamageSkill(); }
    bool IsProtect() const { return GetBuffValue(eAttribute::EndPointProtect) > 0; }
    bool IsDead() const override;        // the wall has fallen
    int PhysicalAttack() const override; // that of all towers together
    bool IsAngleOkNow() const override { return true; }

private:
    void CastOnDamageSkill();
};

} // namespace Orvan
