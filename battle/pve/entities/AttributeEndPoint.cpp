/*
 * Lets the end of a path act as an entity although its life and strength lie elsewhere. Whether it
 * is dead is read from the shared wall life of its path, and its attack is summed from the towers.
 * PathIndex therefore has to be right before its state is asked for. It answers damage and its own
 * fall by casting skills.
 */
#include "battle/pve/entities/AttributeEndPoint.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComTarget.h"

namespace Orvan {

ORVAN_DEFINE(AttributeEndPoint)

void AttributeEndPoint::InitAttri(int configId) {
    AttributeSkiller::InitAttri(configId);
    SetAI<AIEndPoint>();
    AddKept(Damage);
    AddKept(Attack);
    AddKept(_comBuff);
    AddKept(Target);
    Category = eEntityCategory::EndPoint;
}

void AttributeEndPoint::SetAutoId() {
    SetGeneralId(BattleProxy::Instance().Datas.EndPointID());
}

void AttributeEndPoint::SetBuffData(int attributeType, float data) {
    AttributeSkiller::SetBuffData(attributeType, data);
    IsModify = true;
}

std::int64_t AttributeEndPoint::GetFixedHP(std::int64_t hp) {
    // Protection steps in only when the new value would be 1 or less, so 20 passes unchanged while
    // 0 or -50 becomes 1.
    if (hp > 1 || !(BattleProxy::Instance().IsEndPointProtect || IsProtect())) return hp;
    // Tells whether the wall still had more than its last point: true when it falls from 40, false
    // when it was at 1 already.
    BattleProxy::Instance().Datas.EndPointsMgr.OnProtectTrigger(PathIndex, Hp() > 1);
    return 1;
}

void AttributeEndPoint::OnUpdate(BattleDatas& datas) {
    if (Skills && IsDead()) Skills->SetTriggerCastSkill(*this, eSkillTriggerType::DieSkill);
    AttributeSkiller::OnUpdate(datas);
}

bool AttributeEndPoint::IsDead() const {
    return BattleProxy::Instance().Datas.comWallHP.GetLifeByPath(PathIndex) <= 0;
}

int AttributeEndPoint::PhysicalAttack() const {
    const auto& towers = BattleProxy::Instance().Datas.Towers;
    int sum = 0;
    // Summed anew on each call, so a tower's change counts at once; without towers it is 0.
    for (int i = 0; i < towers.Count(); ++i)
        sum += towers.GetIndex(i)->PhysicalAttack();
    return sum;
}

void AttributeEndPoint::CastOnDamageSkill() {
    if (!Skills || !Skills->IsHasSkillByTriggerType(eSkillTriggerType::EndPointDamageSkill)) return;
    BattleDatas& datas = BattleProxy::Instance().Datas;
    const auto list = *Skills->GotDamageSkill(); // a cast may change it
    for (const auto& skill : list) {
        Skills->SkillCurrent = skill;
        skill->ActivePos = PosCurrent();
        // Each skill selects its target just before its own cast, so it takes account of what the
        // earlier ones have done.
        skill->SelectTarget(*this, datas);
        skill->CastInTurn(*this, datas);
    }
}

} // namespace Orvan
