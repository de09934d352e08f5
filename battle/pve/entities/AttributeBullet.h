#pragma once

#include "base/Curve.h"
#include "battle/behaviour/ai/eEntityState.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/types/Bullet.h"
#include "battle/types/SkillRender.h"

namespace Orvan {

namespace Config {
class ConfigItemCfgBullet;
}

// A shot on its way. Its AI moves it, explodes it and has it deal its damage.
class AttributeBullet : public AttributeEntity {
    ORVAN_TYPE(AttributeBullet, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::Bullet;
    AttributeBullet() { AddKind(Kind); }

    // Where it comes from
    std::shared_ptr<PVESkill> SourceSkill;
    int SkillAttackCount = 0;   // the skill's hits when it was fired
    int SameTargetHitCount = 0; // how often the skill has hit this target in a row
    int HangPoint = 0;          // of its creator, where it begins

    // Its flight
    eBulletMoveWay moveWay = eBulletMoveWay::Curve;
    Vec3 PosNext;              // one step ahead: the view faces it
    std::optional<Vec3> Point; // a curve begins here instead
    void FlyTo(const Vec3& place);
    void FlyTo(const AttributeEntity& target); // to its `hit` point, which may hang beside it

    // Where it is on the ground: at its target when it has reached that one's `hit` point
    Vec3 Place() const { return PosCurrent() - mAside; }

    // Its hit
    float DamageRatio = 1;
    bool IsExploded = false;
    bool IsSplitBullectWithFirstHit = false; // into the bullets of its skill's list
    int ExplodeAudioId = 0;
    const std::vector<SkillFxConfig>* ExplodeFxList = nullptr; // null: those of its row

    // Its end: it lies still for a while, or rebounds first
    eBulletDisappearWay DisappearWay = eBulletDisappearWay::Reflect;
    int ShotPlaneDisappearFC = 0; // frames
    float ReflectFactor = 1;      // of the first flight's curve
    float ReflectDelay = 0;       // seconds on the ground
    float ReflectY = 0;

    // The camera shakes when it explodes; times are seconds.
    bool IsNeedShake = false;
    float CamShakeTime = 1, CamShakeDelay = 0;
    float CamShakeX = 1, CamShakeZ = 1;
    AnimationCurve CamShakeCurve;

    void InitAttri(int configId) override;
    void LoadConfig() override;
    void InitByRenderConfig(const BulletRenderConfig& renderConfig); // in place of some of the row's values
    virtual void InitAI(eEntityState explodeWay);
    virtual void InitMoveWay(const Config::ConfigItemCfgBullet& item); // gets its curve
    void SetMoveWay(eBulletMoveWay way) { moveWay = way; }
    void SetSpeedFactor(float factor, int now) override;

    // A tower's shot whose target has died before it appears is dropped.
    void SetAsCheckTargetDead() { mIsCheckTargetDeadWhenAdd = true; }
    void OnAddDelete() override;               // its skill forgets it
    bool IsValid(BattleDatas& datas) override; // nor does one without a row appear
    void Init(BattleDatas& datas) override;    // begins the flight
    virtual void ResetPosAtAttackerPos();

    virtual int CalculateTargetDamage(int curDamage, AttributeEntity& def);
    // Runs one of its hits after so many frames. The bullet may leave the field before, but it lasts until
    // then.
    void HitLater(int frames, std::function<void()> hit);
    const Config::ConfigItemCfgBullet* Row() const; // null when there is none, which is logged

private:
    mutable const Config::ConfigItemCfgBullet* mRow = nullptr; // every hit asks for it
    bool mIsCheckTargetDeadWhenAdd = false;
    Vec3 mAside; // from its target to where it flies, on the ground
};

} // namespace Orvan
