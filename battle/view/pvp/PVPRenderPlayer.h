#pragma once

#include "battle/hud/bars/PVPHPBarWithUIPool.h"
#include "battle/hud/lines/CountDowns.h"
#include "battle/view/models/OtherShape.h"
#include "battle/view/models/RenderCompShader.h"
#include "battle/view/pvp/PVPRenderBase.h"

namespace Orvan {

class ComRenderAnimEffect;

// The view of a hero.
class PVPRenderPlayer : public PVPRenderBase {
    ORVAN_TYPE(PVPRenderPlayer, PVPRenderBase)

public:
    Ref<RenderCompShader> ComAlterColor;
    Ref<RenderCompSkillEnergy> ComEnergyEffect;
    Ref<RenderCompBattlePoint> ComBattlePoint; // since the model has arrived

    void OnRenderInit(PVPDatas& datas, PVPRenders& renders) override;
    void ResetPoolable(const Value& entity) override;
    void OnUpdate(PVPDatas& datas, const PVPRenders& renders) override;
    void Remove() override;

    // Heroes turn only by these. Without a target they look to the other side.
    void FaceToAttackTarget(const std::vector<int>& targetList, PVPDatas& datas); // the first one
    void FaceToTarget(int targetId, PVPDatas& datas);
    void ForceUpdateRotation(PVPDatas& datas); // to where it goes
    Vec3 ViewEuler() const { return GetTransform().LocalEuler(); }

    // Another model for a while; it takes part in all that the own one does.
    void OnChangeShape(const std::string& resId);
    void RecoverShape();

    int GetAngerLevel() const; // 0 to 4, more with less HP; 0 for the dead

protected:
    eModelShaderType ShaderType() const override { return eModelShaderType::PVP; }
    void ConfigLoader(ComModelResLoader& loader) override;
    void InitView() override;
    void InitRenderEvent() override;
    void UpdatePos(PVPDatas& datas, const PVPRenders& renders) override;
    void UpdateRotation(PVPDatas&, const PVPRenders&) override {}

private:
    // An object of the model pool that hangs on the model's bottom point. What comes too late goes back.
    void LoadPart(const char* path, Ref<SceneObject> PVPRenderPlayer::*part);
    void AttachParts(); // to the model that is shown

    void OnRenderEventChangeShape(const Value& payload);
    void OnRenderEventRecoverShape(const Value&) { RecoverShape(); }
    void OnRenderEventForceFace(const Value& payload);
    void ChangeView(SceneObject& model);
    void DefaultFace();
    void UpdateScale();
    void InitHp();
    void CheckAngerBarStatus();
    void CheckCloneRenderColor();
    void _checkShowBuffTip(); // one at a time
    void CheckRandomBubble();

    UIItemRef<PVPHPBarWithUIPool> _comHP;
    UIItemRef<LifeCountDownItem> mLifeCountDownItem; // of a clone
    double lastShowBubbleTime = 0;                   // no other random bubble before it
    Ref<ComRenderAnimEffect> mAnimEffect;
    Ref<SceneObject> _goShadow, AngerStatus;
    OtherShape mShape;
};

} // namespace Orvan
