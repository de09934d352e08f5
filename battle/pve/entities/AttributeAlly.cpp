#include "battle/pve/entities/AttributeAlly.h"

#include "battle/shared/UtilBattle.h"

namespace Orvan {

ORVAN_DEFINE(AttributeAlly, "Orvan.AttributeAlly")

void AttributeAlly::ResetLiveTime() {
    SetDisappearTime(BattleModel::Instance().Now, UtilBattle::GetFrameByTime(liveTime));
}

} // namespace Orvan
