#pragma once

#include "battle/hud/cast/ActiveSkillInfo.h"
#include "battle/pve/entities/AttributeTower.h"
#include "engine/ui/Text.h"

namespace Orvan {

// Asks for taps on a frozen tower, as long as it needs some.
class TowerFreezeTip : public UIPoolableBase<ActiveSkillData> {
    ORVAN_TYPE(TowerFreezeTip, UIPoolBase)

public:
    void SetActive(bool) { Refresh(); } // only the tower decides
    void RefreshView() { Refresh(); }

protected:
    std::string MainAsset() const override { return "Battle/Role/TowerFrezeTip.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void OnRefresh() override;
};

struct BuffLevelInfoUIData {
    Ref<AttributeTower> Owner;
};

// How strong a tower has become by its kills.
class BuffLevelInfoUI : public UIPoolableUpdateBase<BuffLevelInfoUIData> {
    ORVAN_TYPE(BuffLevelInfoUI, UIPoolBase)

public:
    void RefreshView() { Refresh(); }

protected:
    std::string MainAsset() const override { return "Battle/Role/BuffLevelInfoUI.prefab"; }
    bool IsUI() const override { return true; }
    void InitBody() override;
    void Reset() override { curLevel = -1; }
    void OnRefresh() override;
    void OnUpdateFrame() override { Refresh(); }

private:
    Ref<Text> txtBuffLevel;
    int curLevel = -1; // that is shown; -1: none yet
};

} // namespace Orvan
