#pragma once

#include "battle/types/Bullet.h"

namespace Orvan {

class PVPDatas;
class PVPEntity;
class PVPEntityBullet;
class PVPSkillBase;
struct BulletRenderConfig;

// Makes bullets.
class PVPBulletUtil {
public:
    // It enters after its delay; `addDelay` counts frames.
    static PVPEntityBullet* CreateBullet(PVPEntity& attack, int targetId, int bulletID, PVPSkillBase& skill,
                                         ePVPBulletType bulletType, int hangingPoint,
                                         const BulletRenderConfig* bulletRenderConfig, PVPDatas& datas,
                                         int addDelay);
};

} // namespace Orvan
