#pragma once

#include "battle/hud/lines/LineItem.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/BulletKinds.h"

namespace Orvan {

class LineRenderShrink;
class PVESkill;

struct LightningChainData {
    Ref<AttributeBounceBullet> Owner;
};

// From the shooter over those whom a bouncing bullet has hit last.
class LightningChain : public LineItem<LightningChainData> {
    ORVAN_TYPE(LightningChain, UIPoolBase)

public:
    static constexpr int MAX_LINK = 3; // points

    void UpdateLightning(AttributeBounceBullet& bounceBullet) { _data.Owner = &bounceBullet; }
    void DelayDispose(); // the bullet has gone

protected:
    std::string MainAsset() const override { return "Battle/Pendant/LightningChain.prefab"; }
    void InitBody() override;
    void OnUpdateFrame() override;

private:
    std::vector<Vec3> PositionList;
};

struct LightningLinkData {
    Ref<AttributeEntity> Owner;
};

// From a tower to the `linkTarget` of its skill.
class LightningLink : public LineItem<LightningLinkData> {
    ORVAN_TYPE(LightningLink, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/Pendant/LightningLink.prefab"; }
    void OnUpdateFrame() override;
};

struct LifeLinkData {
    Ref<AttributeEnemy> Owner;
};

// Between two monsters that share their lives.
class LifeLinkItem : public LinkItem<LifeLinkData> {
    ORVAN_TYPE(LifeLinkItem, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/Pendant/TargetLink02.prefab"; }
    void InitBody() override;
    void OnRefresh() override { Show(false); }
    bool IsLinked() const override { return !_data.Owner->IsDead(); }
    AttributeEntity* From() const override { return _data.Owner.get(); }
    AttributeEntity* To() const override { return _data.Owner ? _data.Owner->LifeLink.get() : nullptr; }
    eHangingPoint::Key FromPoint() const override { return eHangingPoint::Bottom; }
    eHangingPoint::Key ToPoint() const override { return eHangingPoint::Bottom; }
    void OnDraw(const Vec3& from, const Vec3& to) override;

private:
    Ref<SceneObject> RingSrc, RingDst;
};

struct LinkTargetData {
    Ref<AttributeEntity> Owner, Target;
    int EndFrame = 0; // of the battle's clock
    std::string EffectPath = "Battle/Pendant/TargetLink.prefab";
};

// From a tower to whom it has chosen, until a frame of the battle.
class LinkTargetItem : public LinkItem<LinkTargetData> {
    ORVAN_TYPE(LinkTargetItem, UIPoolBase)

protected:
    std::string MainAsset() const override { return _data.EffectPath; }
    AttributeEntity* From() const override { return _data.Owner.get(); }
    AttributeEntity* To() const override { return _data.Target.get(); }
    bool IsLinked() const override;
};

struct LaserData {
    Ref<AttributeEntity> Owner;
    std::shared_ptr<PVESkill> SrcSkill;
    std::string EffectPath;
};

// The beam of a skill, while its owner casts that skill. Hits in a row make it stronger.
class LaserItem : public LinkItem<LaserData> {
    ORVAN_TYPE(LaserItem, UIPoolBase)

protected:
    std::string MainAsset() const override { return _data.EffectPath; }
    void InitBody() override;
    AttributeEntity* From() const override { return _data.Owner.get(); }
    AttributeEntity* To() const override;
    bool IsLinked() const override;
    void OnDraw(const Vec3& from, const Vec3& to) override;

private:
    Ref<LineRenderShrink> RenderShinkConfig; // or empty
};

struct BuffRenderLineData {
    Ref<AttributeBase> From, To;
    int EffectID = 0;
};

// Between the two entities of a buff, in both battles. It ends with either of them.
class BuffRenderLine : public LineItem<BuffRenderLineData> {
    ORVAN_TYPE(BuffRenderLine, UIPoolBase)

public:
    static int Show(AttributeBase& from, AttributeBase& to, int effectId); // its `UseNumber`

protected:
    std::string MainAsset() const override;
    void InitBody() override;
    void OnUpdateFrame() override;
};

} // namespace Orvan
