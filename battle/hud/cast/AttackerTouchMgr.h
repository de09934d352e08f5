#pragma once

#include "battle/view/pve/EntityTower.h"
#include "core/Singleton.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

// Gives taps on the field of the tower battle to the entity under the finger.
class AttackerTouchMgr : public QSingleton<AttackerTouchMgr> {
    ORVAN_TYPE(AttackerTouchMgr, Object)

public:
    void Init(); // from here on it hears of taps
    void Clear();
    bool OnTap(const TouchGesture& gesture);

    static bool IsCanTouchTower(); // not while the battle is paused, unless the tutorial leads the player

    // The first tower whose view the ray hits, or null.
    static EntityTower* GetFirstHitTower(const Ray& ray);
    static EntityTower* GetFirstHitTowerByScreenPos(const Vec2& screen);
    static bool CheckHitTowerSlot(const TouchGesture& gesture); // a tower, or a place for one

private:
    static bool CheckTouchHit(const TouchGesture& gesture); // false: a tower has taken it

    TouchMgr::LayerPtr layer;
};

} // namespace Orvan
