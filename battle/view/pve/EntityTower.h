#pragma once

#include "battle/hud/lines/Lines.h"
#include "battle/hud/notices/TowerTips.h"
#include "battle/hud/ranges/RangeDisplayComp.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/view/pve/EntityAttacker.h"

namespace Orvan {

// The view of what stands still and turns only a part of its model, a little every logic tick.
class EntityTowerBase : public EntityAttacker {
    ORVAN_TYPE(EntityTowerBase, EntityAttacker)

public:
    AttributeTower* Attr() const { return AsKind<AttributeTower>(ComAttribute); } // null for other entities

    void ResetPoolable(const Value& entity) override;
    void OnFrame() override;

protected:
    virtual void InitPosAndDir();
    virtual void UpdateAngle();
};

// A tower of the player.
class EntityTower : public EntityTowerBase {
    ORVAN_TYPE(EntityTower, EntityTowerBase)

public:
    void DoTouch() override; // shows its range; frees a frozen one
    void BackToIdleAnimation();
    void SetActAnimation();
    void ShowActiveSkill(bool isShown);

    void ResetPoolable(const Value& entity) override;
    void OnRenderInit() override;
    void OnFrame() override;
    void Remove() override;

protected:
    eModelShaderType ShaderType() const override { return eModelShaderType::PVE; }
    void InitView() override;
    void InitAnim() override;
    void InitPosAndDir() override;
    void UpdateAnimation() override;
    void UpdatePos() override;
    void UpdateRotation() override {}
    void InitNotifycations() override;
    void RemoveNotifycations() override;

    UIItemRef<ActiveSkillInfo> activeSkillInfo;

private:
    void InitActiveSkillInfo();
    void RefreshRangeData();
    void NotifyShowTowerRange(std::int32_t key, AttributeTower* shown); // hides the others'
    void RefreshRangeComp(std::int32_t key);
    void UpdateTips();

    UIItemRef<RangeDisplayComp> RangeComp;
    UIItemRef<TowerFreezeTip> towerFreezeTip;
    UIItemRef<BuffLevelInfoUI> buffLevelInfo;
    UIItemRef<LightningLink> mLightningLink;
    bool mIsListening = false;
};

// A tower that has no clips.
class EntitySimpleTower : public EntityTower {
    ORVAN_TYPE(EntitySimpleTower, EntityTower)

protected:
    eModelShaderType ShaderType() const override { return eModelShaderType::None; }
    void InitAnim() override {}
    void OnObjectEnabled() override;
    void OnObjectDisabled() override;
};

// A tower that a skill has summoned.
class EntitySummonTower : public EntityTowerBase {
    ORVAN_TYPE(EntitySummonTower, EntityTowerBase)

protected:
    void InitAnim() override;
};

// A place for a tower.
class EntityEmptyTower : public EntityBattle {
    ORVAN_TYPE(EntityEmptyTower, EntityBattle)

public:
    bool IsRayHitCollider(const Ray& ray) const;

protected:
    void InitView() override;

private:
    Ref<BoxCollider> boxCollier;
};

} // namespace Orvan
