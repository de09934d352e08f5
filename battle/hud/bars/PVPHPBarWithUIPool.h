/*
 * Wraps the HP bar component in a pooled item; the two sides share the data flow and differ only
 * in type and template.
 */
#pragma once

#include "battle/hud/bars/PVPHPBarCom.h"
#include "battle/hud/framework/UIPoolableBase.h"

namespace Orvan {

// The bar over a hero of the hero battle, of either side.
class PVPHPBarWithUIPool : public UIPoolableBase<std::shared_ptr<PVPHPBarData>> {
    ORVAN_TYPE(PVPHPBarWithUIPool, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/UI/PVPHPBar.prefab"; }
    std::vector<std::string> OtherAssets() const override {
        return {"UIParts/Battle/prefab_buff_info.prefab"};
    }
    bool IsUI() const override { return true; }
    void InitBody() override;
    // Relies on _com, which InitBody sets. The data is passed on as it is, since the component
    // does all the drawing.
    void OnRefresh() override { _com->SetData(_data); }

private:
    Ref<PVPHPBarCom> _com;
};

class PVPAttackerHPBar : public PVPHPBarWithUIPool {
    ORVAN_TYPE(PVPAttackerHPBar, PVPHPBarWithUIPool)
};

class PVPDefenderHPBar : public PVPHPBarWithUIPool {
    ORVAN_TYPE(PVPDefenderHPBar, PVPHPBarWithUIPool)

protected:
    std::string MainAsset() const override { return "Battle/UI/PVPDefenderHPBar.prefab"; }
};

} // namespace Orvan
