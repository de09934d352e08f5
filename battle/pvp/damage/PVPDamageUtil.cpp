#include "battle/pvp/damage/PVPDamageUtil.h"

#include "battle/pvp/entities/PVPEntity.h"

namespace Orvan {

PVPDamageUtil& PVPDamageUtil::Instance() {
    static PVPDamageUtil instance;
    return instance;
}

void PVPDamageUtil::Reset() {
    for (Sums* sums : {&mAttacksDamageDic, &mDefensesDamageDic, &_healAttackDic, &_healDefensesDic,
                       &mAttacksSumGotDamageDic, &mDefensesSumGotDamageDic}) {
        sums->Clear();
    }
}

void PVPDamageUtil::Note(PVPEntity*, PVPEntity* def, int value, ISkillAdpator* skill, bool isFromSelf) {
    if (def) def->AddHp(value, skill, isFromSelf);
}

} // namespace Orvan
