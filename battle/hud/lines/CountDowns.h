#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "core/modules/Controller.h"
#include "engine/ui/Slider.h"

namespace Orvan {

class AttributeEnemy;
class PVPDatas;

struct GateTransferClockData {
    int Owner = 0; // a monster's id
};

// How long a monster still takes to pass a gate.
class GateTransferClockItem : public UIPoolableUpdateBase<GateTransferClockData> {
    ORVAN_TYPE(GateTransferClockItem, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/Pendant/gate_clock.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void OnRefresh() override {}
    void OnUpdateFrame() override;

private:
    Ref<Slider> _sld;
};

// One clock for each monster in a gate, on commands of the battle.
class GateTransferMgr : public LogicController<GateTransferMgr> {
    ORVAN_TYPE(GateTransferMgr, Controller)

public:
    void Init() override;
    void Clear() override;

private:
    void OnShow(std::int32_t key, AttributeBase* monster);
    void OnHide(std::int32_t key, AttributeBase* monster);

    Ref<SceneObject> _root;
    SlotMap<int, UIItemRef<GateTransferClockItem>> _dic; // by monster
    bool mIsListening = false;
};

struct AffectCountDownData {
    Ref<AttributeAffect> Owner;
    int TotalTime = 1;     // frames
    int ChaseTargetID = 0; // whom the area follows; 0: nobody
};

// How long an area still lies on the ground.
class AffectCountDownItem : public UIPoolableUpdateBase<AffectCountDownData> {
    ORVAN_TYPE(AffectCountDownItem, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/Pendant/gate_clock.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void OnRefresh() override {}
    void OnUpdateFrame() override;

private:
    Ref<Slider> _sld;
};

struct LifeCountDownData {
    int OwnerId = 0; // a hero's
    PVPDatas* datas = nullptr;
};

// How long a hero's copy still lives.
class LifeCountDownItem : public UIPoolableUpdateBase<LifeCountDownData> {
    ORVAN_TYPE(LifeCountDownItem, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/UI/PVPLifeCountDown.prefab"; }
    bool IsUI() const override { return false; }
    void InitBody() override;
    void OnRefresh() override {}
    void OnUpdateFrame() override;

private:
    Ref<Slider> lifeSlider;
};

} // namespace Orvan
