#pragma once

#include "battle/pvp/entities/PVPBuffRotater.h"
#include "battle/pvp/entities/PVPEntity.h"

namespace Orvan {

struct PVPStationItem;

enum class eHpSkillTrigger { Buff, CastSkill };

// Something that happens once, when a hero's HP has fallen so far.
struct HpSkillTrigger {
    float Percent; // 0..1
    int ConfigId;  // of the buff or the skill
    eHpSkillTrigger TriggerType;
};

// A buff tip on its way to the hero's view.
struct BuffAttriData {
    BuffTipData TipData;
    Vec3 ShowPos;
    eBattleSide BattleSide;
};

// A hero.
class PVPEntityRole : public PVPEntity {
    ORVAN_TYPE(PVPEntityRole, PVPEntity)

public:
    static constexpr EntityKind Kind = EntityKind::PVPRole;

    PVPEntityRole() { AddKind(Kind); }

    const PVPStationItem* StationItem = nullptr;
    std::vector<HpSkillTrigger> HpSkillTriggerList;
    int BeAttackedCounter = 0;
    Queue<BuffAttriData> _queueBuffTip;
    int _lastShowBuffFrame = 0;                 // kept by the view
    std::vector<Ref<PVPEntity>> HangingEffects; // seen while it is on the field

    void SetData(); // the components of a hero
    void InitRenderComp() override;
    void SetInitPos(const Vec3& pos); // stands there at once, on the grid, too
    void AddHpTriiger(float hpPercent, int skillId, eHpSkillTrigger type);
    bool TryRevive(); // from a deadly hit, by chance
    void OnDie();
    void ClearClones();
    void AddCloneEntity(PVPEntity& clone);

    // Effects of buffs that take turns at one hanging point.
    void AddBuffEffect(int effectId, PVPEntity& attacker, PVPEntity& defense, PVPSkillBase* sourceSkill);
    void RemoveBuffEffect(int effectId);
    void UpdateBuffEffect();
    void ForceClearBuffEffect();

    // Running buffs by their place; 0 for none.
    int GetExecutingBuffCount() const;
    int GetExecutingBuffLeftTime(int index, int now) const;
    int GetExecutingBuffId(int index) const;

    using PVPEntity::Clear;
    using PVPEntity::Init;
    void Init(PVPDatas& datas) override;
    void Clear(PVPDatas& datas) override;
    void UpdateLogic(PVPDatas& datas) override;
    void SetPos(const Vec3& pos, PVPDatas& datas) override; // inside the map once it has come in
    std::int64_t AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool isFromSelf) override;
    void RealAddHp(std::int64_t t, ISkillAdpator* sourceSkill) override;
    float AddDamageMark() const override { return mAddDamageMark; }
    void SetAddDamageMark(float value) override { mAddDamageMark = value; }
    int AddDamageMarkLevel() const override { return mAddDamageMarkLevel; }
    void SetAddDamageMarkLevel(int value) override { mAddDamageMarkLevel = value; }
    void AddBuffTip(const BuffTipData& tipData, IBattleData& datas) override;
    void OnEntityCreate(PVPDatas& datas) override;
    void OnGotDelete() override;
    void OnGotBulletHit(PVPEntity& attacker, int addHp, PVPSkillBase* sourceSkill) override;

private:
    PVPBuffRotater& GetBuffRotator(int fxId);
    void ShowHangingEffects(bool isShown);

    SlotMap<int, PVPBuffRotater> DictBuffRotater; // by hanging point
    float mAddDamageMark = 0;
    int mAddDamageMarkLevel = 0;
};

class PVPEntityBoss : public PVPEntityRole {
    ORVAN_TYPE(PVPEntityBoss, PVPEntityRole)

public:
    PVPEntityBoss() { AddKind(EntityKind::PVPBoss); }
};

// Waits outside the battle until one of its side has died.
class PVPEntityReserve : public PVPEntityRole {
    ORVAN_TYPE(PVPEntityReserve, PVPEntityRole)

public:
    static constexpr EntityKind Kind = EntityKind::PVPReserve;

    PVPEntityReserve() { AddKind(Kind); }

    int AppearEffectID = 0, PreshowDisappearEffectID = 0;
    bool IsInBattle = false;

    bool IsCanReborn() const override { return false; }
};

// A short-lived copy of another hero.
class PVPEntityClone : public PVPEntityRole {
    ORVAN_TYPE(PVPEntityClone, PVPEntityRole)

public:
    static constexpr EntityKind Kind = EntityKind::PVPClone;

    PVPEntityClone() { AddKind(Kind); }

    using PVPEntityRole::Init;
    void Init() override;
    bool IsCanReborn() const override { return false; }
    bool IsShouldAddHalfPause() const override; // with its maker
};

} // namespace Orvan
