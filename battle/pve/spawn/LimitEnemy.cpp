/*
 * Notes the frame at which the count reaches the maximum and, once it drops, adds the time between
 * to the delay: full from frame 100 to 160 adds 60.
 */
#include "battle/pve/spawn/LimitEnemy.h"

#include "platform/GameSettings.h"

namespace Orvan {

bool LimitEnemy::IsLimit(int count, int now) {
    if (count >= GameSettings::PVEMonsterMaxCount) {
        if (LimitTime == 0) LimitTime = now;
        return true;
    }
    if (LimitTime > 0) delayFrame += now - LimitTime;
    LimitTime = 0;
    return false;
}

} // namespace Orvan
