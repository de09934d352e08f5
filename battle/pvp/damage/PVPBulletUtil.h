#pragma once

#include "battle/types/Bullet.h"

namespace Orvan {

class PVPDatas;
class PVPEntity;
class PVPEntityBullet;
class PVPSkillBase;
struct BulletRenderConfig;

namespace Config {
class ConfigItemCfgBullet;
}

// Makes bullets, and does what their rows want besides damage.
class PVPBulletUtil {
public:
    // It enters after its delay; `addDelay` counts frames.
    static PVPEntityBullet* CreateBullet(PVPEntity& attack, int targetId, int bulletID, PVPSkillBase& skill,
                                         ePVPBulletType bulletType, int hangingPoint,
                                         const BulletRenderConfig* bulletRenderConfig, PVPDatas& datas,
                                         int addDelay);
    // A bullet that clings to whom it has hit, or a chance of buffs.
    static void CheckBulletSpecialEffect(PVPEntity& attack, PVPEntity& defense,
                                         const Config::ConfigItemCfgBullet& bulletConfig, PVPSkillBase& skill,
                                         PVPDatas& datas);
};

} // namespace Orvan
