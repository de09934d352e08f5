/*
 * Settles an arrival at the wall and the energy for a kill. An arriving monster is marked dead,
 * costs its path hit points and is then cleared; an Npc only reports that it has come. Energy goes
 * to the tower that made the kill, either at once or with the ball that flies to it.
 */
#include "battle/behaviour/actions/GeneralActions.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/components/ComAttack.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// The wall loses hit points, unless the end point has a magic shield for the hit.
void HitWall(const AttributeEnemy& monster, BattleDatas& datas) {
    // The caller has checked Forward and AttackPaths. The monster knows its line, while the end
    // point is found by the path of that line.
    const int line = monster.Forward->AttackPaths->Id;
    const int path = datas.comWallHP.GetPathByLine(line);
    AttributeEndPoint* endPoint = datas.EndPointsMgr[path];
    if (!endPoint) return;
    // One point of shield takes the whole hit, whatever ConsumeLife says.
    if (endPoint->MagicShield() > 0) return endPoint->AddMagicShield(-1);
    const int hp = datas.comWallHP.DelHp(line, monster.ConsumeLife());
    datas.EndPointsMgr.UpdateEndPointHp(path, hp);
    datas.EndPointsMgr.DamageEndPoint(path);
    // Only a wall without hit points left goes on to its last skills, DeadlyHit before DieSkill.
    if (hp > 0 || !endPoint->Skills) return;
    endPoint->Skills->SetTriggerCastSkill(*endPoint, eSkillTriggerType::DeadlyHit);
    endPoint->Skills->SetTriggerCastSkill(*endPoint, eSkillTriggerType::DieSkill);
}

void AttackCastle(AttributeEnemy& monster, BattleDatas& datas) {
    BattleProxy& state = BattleProxy::Instance();
    if (monster.MonsterType == eMonsterType::Npc) {
        state.IsNpcArrive = true;
        return;
    }
    monster.SetIsStateDead(true);
    monster.BreakLifeLink();
    monster.SetHp(0);
    monster.SetBuffData(eAttribute::IsCanNoAttacked, 1); // the wall's answer is for those still on the field
    // In guaji the monster is gone just the same, but the wall loses nothing.
    if (!state.IsGuaji() && monster.Forward && monster.Forward->AttackPaths) HitWall(monster, datas);
}

} // namespace

void ActionCastle::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    if (entity.IsDelete) return; // another state may hold between its arrival and its removal
    if (AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity)) AttackCastle(*monster, datas);
    entity.Clear(datas);
}

void ActionAddEnergy::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster || entity.Side != eBattleSide::Attack || !entity.BeAttack || !entity.BeAttack->Attack)
        return;
    // The attacker is looked up among the towers, so a kill by anything else gives no energy.
    AttributeTower* tower = datas.Towers.TryGet(entity.BeAttack->Attack->ID());
    if (!tower || datas.IsGuaji) return;
    int energy = monster->Energy();
    const auto* skill = Config::ConfigMgr::GetSkillConfig().GetItemNoCheck(entity.BeAttack->SkillId);
    // A KillEnergy of 3 turns 10 into 30; 0 and 1 leave the amount as it is.
    if (skill && skill->KillEnergy >= 2) energy *= skill->KillEnergy;
    if (energy == 0) return;
    if (BattleProxy::Instance().InstanceGetEnergy) {
        tower->AddEnergy(energy);
        // Already credited, so the ball flies with 0 and the amount isn't handed over twice.
        energy = 0;
    }
    IBattleViews::Get().FlyEnergyBall(entity.PosCurrent(), tower->PosCurrent(), *tower, energy);
}

} // namespace Orvan
