#pragma once

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/pve/views/RangeDisplayData.h"
#include "engine/assets/Material.h"

namespace Orvan {

class AttributeTower;

// How far a tower attacks: a disc, or a ring when it doesn't reach what is near.
class RangeDisplayComp : public UIPoolableBase<std::shared_ptr<RangeDisplayData>> {
    ORVAN_TYPE(RangeDisplayComp, UIPoolBase)

protected:
    std::string MainAsset() const override { return "Battle/Pendant/TowerSkillRange.prefab"; }
    bool IsUI() const override { return false; }
    void InitBody() override;
    void OnRefresh() override;

private:
    Ref<Material> _mat;
    Ref<SceneObject> NormalRange, RingRange, OuterRange, InnerRange;
};

} // namespace Orvan
