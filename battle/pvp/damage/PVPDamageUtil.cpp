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

int PVPDamageUtil::Damage(eAttackDamageType, int, PVPEntity&, PVPEntity&, bool) {
    return 0;
}

void PVPDamageUtil::AddDamageToEntity(PVPEntity* atk, PVPEntity& def, int damage, bool, ISkillAdpator* skill,
                                      bool isFromSelf) {
    if (damage <= 0 || def.IsHurtable()) Instance().Note(atk, &def, -damage, skill, isFromSelf);
}

} // namespace Orvan
