#pragma once

#include "battle/hud/lines/Lines.h"
#include "battle/view/pve/EntityBattle.h"

namespace Orvan {

class Animator;
class AttributeAffect;
class TweenAnimation;
struct EffectSpeedInfo;

// The view of a bullet. It looks to where it flies next.
class EntityBullet : public EntityBattle {
    ORVAN_TYPE(EntityBullet, EntityBattle)

public:
    void SetTweenActive(bool enable);     // from their begin, or paused
    void SetAnimatorsActive(bool active); // of bullets that rebound

    void ResetPoolable(const Value& entity) override;
    void OnFrame() override;
    void Remove() override;

protected:
    void InitView() override;
    void UpdateRotation() override;

private:
    void UpdateChain();

    UIItemRef<LightningChain> lightningChain; // through those that a bouncing bullet has hit
    std::vector<Ref<TweenAnimation>> tweenAnimations;
    std::vector<Ref<Animator>> mAnimators;
};

// The view of an effect, an obstacle or a gate. Effects of an attack run at the attacker's speed.
class EntityEffect : public EntityBattle {
    ORVAN_TYPE(EntityEffect, EntityBattle)

public:
    void SetEffectSpeed(float speed);

    void ResetPoolable(const Value& entity) override;
    void OnFrame() override;

protected:
    void InitView() override;
    void UpdateRotation() override;
    void InitNotifycations() override;
    void RemoveNotifycations() override;

private:
    void UpdateSpeed(std::int32_t key, const EffectSpeedInfo& value);
    void CheckSkillMask(); // shows it with the targets of its skill

    Ref<RenderCompEffectSpeed> mES;
    bool mIsListening = false;
};

// The view of an area on the ground, which appears and goes softly.
class EntityAffect : public EntityBattle {
    ORVAN_TYPE(EntityAffect, EntityBattle)

public:
    Vec3 GetBuffTipPos() const override { return ComAttribute->PosCurrent() + Vec3{3, 3, 3}; }
    void ResetPoolable(const Value& entity) override;
    void OnFrame() override;
    void Remove() override;

protected:
    void UpdateRotation() override {}

private:
    void UpdateFade();
    static void ShowClock(AttributeAffect& area);
    void SetAlpha(float alpha);

    std::vector<Ref<Material>> mMaterials;
};

} // namespace Orvan
