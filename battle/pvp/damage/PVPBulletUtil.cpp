#include "battle/pvp/damage/PVPBulletUtil.h"

namespace Orvan {

PVPEntityBullet* PVPBulletUtil::CreateBullet(PVPEntity&, int, int, PVPSkillBase&, ePVPBulletType, int,
                                             const BulletRenderConfig*, PVPDatas&, int) {
    return nullptr;
}

} // namespace Orvan
