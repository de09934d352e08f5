#pragma once

#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

struct SkillFxConfig;

// A visual effect on the field: it appears after its delay and lives as long as its asset says.
// `UtilEffect` makes them.
class AttributeEffect : public AttributeEntity {
    ORVAN_TYPE(AttributeEffect, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::Effect;
    AttributeEffect() { AddKind(Kind); }

    Ref<AttributeEntity> ActionObject; // whom it belongs to; it doesn't appear when that one has died
    int SourceSkill = -1;
    float configDelay = 0, configTime = 0; // seconds
    int chaseType = 0;                     // eEffectChaseType
    int ChaseTargetPoint = 0;              // eHangingPoint
    Ref<AttributeEntity> FaceTarget;

    // The view goes at the attacker's speed.
    int AttackerId = 0;
    float AttackerRenderFactor = 1;
    bool IsUpdateSpeed = false;

    void InitAttri(int configId) override;
    void InitWithConfigId(int id);                      // from the effect table
    void InitWithFxData(const SkillFxConfig& fxConfig); // from a skill's look
    void SetSpeedFactor(float factor, int now) override;
    void SetDelayAndDisappear(float delayTime, float time); // seconds
    bool IsValid(BattleDatas& datas) override;
    AttributeEntity* GetFaceTarget() const override { return FaceTarget.get(); }

protected:
    virtual void SetupAI();
};

// A ground area that works on whoever stands in it with skills of its own. It can be destroyed.
class AttributeAffect : public AttributeEffect {
    ORVAN_TYPE(AttributeAffect, AttributeEffect)

public:
    static constexpr auto Kind = EntityKind::Affect;
    AttributeAffect() { AddKind(Kind); }

    int HpDamageType = 0; // 1: its hit points count hits
    int ToTalDamage = 0;  // what it has dealt
    Vec3 LastDamagePos;
    int fadeInFrame = 0, fadeOutFrame = 0; // still to be shown
    int SouceSkillId = 0;                  // says how far monsters are put back
    int ReturnRaius = 0;                   // within which they are; 0: none
    bool IsShowClock = false;

    void InitAttri(int affectId) override;
    void LoadConfig() override;
    void ChangeSkillId(int skillId); // its only normal skill from now on
    void OnUpdate(BattleDatas& datas) override;

    std::int64_t AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool isFromSelf) override;
    bool IsDead() const override;
    bool IsCanAttacked() { return Hp() > 0; }

    void AddDamage(const Vec3& pos, int d) {
        LastDamagePos = pos;
        ToTalDamage += d;
    }

    // Its hits on each entity; they may make the next one stronger.
    int GetDamageRecord(int id) const { return mDamageRecord.GetOr(id, 0); }
    void Add(int id) { ++mDamageRecord[id]; }
    int ModifyTargetDamageAsAttacker(int damage, AttributeEntity& def,
                                     const Config::ConfigItemCfgDamage* damageConfig) override;

protected:
    void SetupAI() override;

private:
    void AddNormalSkill(int skillId);
    void CheckReturn(BattleDatas& datas);

    SlotMap<int, int> mDamageRecord;
};

} // namespace Orvan
