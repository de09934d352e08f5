#pragma once

#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/view/pvp/PVPRenderBase.h"
#include "engine/scene/TweenAnimation.h"

namespace Orvan {

// The views of whatever is no hero.

// Flies an arc from its owner's hanging point to its target's.
class PVPRenderBullet : public PVPRenderBase {
    ORVAN_TYPE(PVPRenderBullet, PVPRenderBase)

public:
    void OnRenderInit(PVPDatas& datas, PVPRenders& renders) override;
    void ResetPoolable(const Value& entity) override;
    bool IsShouldAddHalfPause() const override;

protected:
    void ConfigLoader(ComModelResLoader& loader) override;
    void UpdatePos(PVPDatas& datas, const PVPRenders& renders) override;
    void UpdateRotation(PVPDatas& datas, const PVPRenders& renders) override;

private:
    PVPEntityBullet& Bullet() const { return static_cast<PVPEntityBullet&>(*ComData); }
    Vec3 GetPos(float percent, float nextPercent, const PVPRenders& renders) const;
};

// Chases its target.
class PVPRenderMissileBullet : public PVPRenderBase {
    ORVAN_TYPE(PVPRenderMissileBullet, PVPRenderBase)

public:
    static constexpr int MissileRotationFrames = 5; // in which it leaves the target's direction

    void ResetPoolable(const Value& entity) override;
    bool IsShouldAddHalfPause() const override;

protected:
    void UpdatePos(PVPDatas& datas, const PVPRenders& renders) override;
    void UpdateRotation(PVPDatas& datas, const PVPRenders& renders) override;
};

class PVPRenderEffect : public PVPRenderBase {
    ORVAN_TYPE(PVPRenderEffect, PVPRenderBase)

public:
    void ResetPoolable(const Value& entity) override;
    void OnUpdate(PVPDatas& datas, const PVPRenders& renders) override;
    bool IsShouldAddHalfPause() const override;
    void SetEffectParticleSpeed(float speed);

protected:
    void InitView() override;
    float GetAnimAndEffectSpeed() const override { return mES ? mES->speed : 1; }
    void UpdatePos(PVPDatas& datas, const PVPRenders& renders) override;
    void UpdateRotation(PVPDatas& datas, const PVPRenders& renders) override;

private:
    Ref<RenderCompEffectSpeed> mES;
};

// Shows only parts of its model for a while. Another view may have the model next, and shows it whole.
class PVPRenderLevels : public PVPRenderBase {
    ORVAN_TYPE(PVPRenderLevels, PVPRenderBase)

public:
    void Remove() override;

protected:
    void ShowParts(const Transform& parent, const std::function<bool(int)>& isShown);

private:
    std::vector<std::pair<Ref<SceneObject>, bool>> mOwnLook; // the parts, and whether they were active
};

// Hangs above its carrier. The model has a child for each number of hits.
class PVPRenderHitBomb : public PVPRenderLevels {
    ORVAN_TYPE(PVPRenderHitBomb, PVPRenderLevels)

public:
    void OnUpdate(PVPDatas& datas, const PVPRenders& renders) override;

protected:
    void UpdatePos(PVPDatas& datas, const PVPRenders& renders) override;
    void UpdateRotation(PVPDatas&, const PVPRenders&) override {}
};

// Clings to a hero. The model shows more of its parts as it grows stronger.
class PVPRenderStickyBullet : public PVPRenderLevels {
    ORVAN_TYPE(PVPRenderStickyBullet, PVPRenderLevels)

public:
    void OnRenderInit(PVPDatas& datas, PVPRenders& renders) override;
    void OnUpdate(PVPDatas& datas, const PVPRenders& renders) override;
};

} // namespace Orvan
