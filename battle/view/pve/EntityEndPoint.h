#pragma once

#include "battle/view/pve/EntityTower.h"
#include "battle/view/pve/Flag.h"

namespace Orvan {

// The view of a wall: its flag shows how it stands.
class EntityEndPoint : public EntityTowerBase {
    ORVAN_TYPE(EntityEndPoint, EntityTowerBase)

public:
    void SetMaxHp(int value);
    void SetCurHp(int value);

    void InitPoolable(const Value& entity) override;
    void OnFrame() override;
    void Remove() override;
    void UpdateVisible() override;

protected:
    void InitMono() override;
    void InitAnim() override {}
    void UpdateAnimation() override {}
    void UpdateAngle() override {}

private:
    Ref<Flag> flag; // while the battle shows its end points
    bool mIsFlagHidden = false;
};

} // namespace Orvan
