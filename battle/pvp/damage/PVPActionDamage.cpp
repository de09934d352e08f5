#include "battle/pvp/damage/PVPActionDamage.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPEntityBullet.h"

namespace Orvan {

bool PVPActionDamage::Run(PVPEntityBullet& bullet, PVPDatas& datas) {
    OnStartDamage(bullet, datas);
    OnDamage(bullet, datas);
    return true;
}

void PVPActionDamage::OnStartDamage(PVPEntityBullet& bullet, PVPDatas&) {
    bullet.BulletData()->IsExplose = true;
}

void PVPActionDamage::OnDamage(PVPEntityBullet& bullet, PVPDatas& datas) {
    PVPComAttack& attack = bullet.AttackData();
    PVPEntity* attacker = datas.Get(attack.AttackId);
    if (!attacker) return;
    for (const Ref<AttributeBase>& target : attack.GetDamageList()) {
        if (target) DoDamage(*attacker, static_cast<PVPEntity&>(*target), attack, bullet, datas);
    }
}

void PVPActionDamage::DoDamage(PVPEntity&, PVPEntity&, PVPComAttack&, PVPEntityBullet&, PVPDatas&) {}

} // namespace Orvan
