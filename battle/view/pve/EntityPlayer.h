#pragma once

#include "battle/hud/bars/HpMgr.h"
#include "battle/view/pve/EntityAttacker.h"

namespace Orvan {

class AttributeEnemy;
class ChantBars;
class StateChangeConfig;

// The view of a monster: health bar and chant bar, changes of size and height, and the mark that the player
// gives it by a touch.
class EntityPlayer : public EntityAttacker {
    ORVAN_TYPE(EntityPlayer, EntityAttacker)

public:
    void DoTouch() override;
    void AttachFireEffec(SceneObject& fx); // the one mark there is
    void ForceUpdateRotaion();             // turns to where the entity faces, now
    void UpdateShadow();
    void SetInvisibleState(bool invisible);
    void ChangeState(); // another material until it goes, when the model has one for that
    void ShowHpValue();

    void RecoverShape() override;
    void ResetPoolable(const Value& entity) override;
    void OnFrame() override;
    void Remove() override;
    void Hide() override;
    void SetLayer(int layer) override;
    void RestoreLayer() override;
    void OnActiveSkillSelectMe() override;
    void OnActiveSkillDeSelectMe() override;
    void UpdateVisible() override;

protected:
    void InitAnim() override;
    void UpdateRotation() override { ForceUpdateRotaion(); }
    virtual eHpType GetHpBarType() const;

private:
    AttributeEnemy& Monster() const;
    bool NeedsHpBar() const; // plain monsters only while they are hurt
    void CreateHpBar();
    void UpdateHp();
    void UpdateChant();
    void UpdateScale();
    float StepScale(); // one frame of the change
    void UpdateHeight();
    void RemoveBar();
    void CheckClearFireFx();

    Ref<StateChangeConfig> mStateConfig; // since the change
    Ref<HpBars> mHpBar;
    Ref<ChantBars> mChantBar;
    int mChargeStart = -1;                   // of the charge that it shows
    Ref<SceneObject> _goSetFire, ObjSetFire; // where the mark stands, and the mark while it does

    // A change of size comes in three steps with pauses between them.
    float mScale = 1, ScaleFrom = 1;
    bool isScaleInit = false;
    bool IsChangingScale = false, IsAtInterval = false;
    int curScaleFrameCount = 0, curScaleTimes = 0;

    // A flying monster sinks to the ground and rises again.
    float mHeight = 0;
    int InitDefendType = 0, CurDefendType = 0;
    int heightChangeStart = 0;
    bool isChangingHeight = false;
};

// Somebody to be protected.
class EntityNpc : public EntityPlayer {
    ORVAN_TYPE(EntityNpc, EntityPlayer)

public:
    void DoTouch() override {}

protected:
    eHpType GetHpBarType() const override { return eHpType::NPC; }
    void InitAnim() override;
};

// Stands where it was put: boxes and monsters that don't move.
class EntityBox : public EntityPlayer {
    ORVAN_TYPE(EntityBox, EntityPlayer)

public:
    void ResetPoolable(const Value& entity) override;

protected:
    void InitView() override;
    void UpdateRotation() override {}
};

} // namespace Orvan
