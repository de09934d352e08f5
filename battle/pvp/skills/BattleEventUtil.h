#pragma once

#include <memory>
#include <vector>

#include "base/Value.h"
#include "battle/types/Bullet.h"

namespace Orvan {

class PVPEvent;
struct BulletRenderConfig;

// A step of a timeline as configuration describes it. Each kind uses some of the fields.
struct PVPEventCfgItem {
    enum class Kind { CreateAttackEffect, CreateBullet, CreateMissileBullet, MultipleBullet, SelfExplode };

    Kind kind{};
    int startFrame = 0;
    int idEffect = 0, idBullet = 0;
    ePVPBulletType bulletType{};
    int hangingPoint = 0;
    float bulletInterval = 0; // seconds
};

// Makes timeline steps from their descriptions.
struct BattleEventUtil {
    static std::unique_ptr<PVPEvent> Create(const PVPEventCfgItem& item,
                                            const BulletRenderConfig* bulletRender = nullptr);
    // From maps that name their kind by "__classKey"; others are logged and left out.
    static std::vector<PVPEventCfgItem> CreateListEventItem(const ValueList& list);
};

} // namespace Orvan
