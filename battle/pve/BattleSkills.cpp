/*
 * Gives skills to towers, monsters and artifact holders, changes them later, and manages the
 * energy that active skills cost. AddSkillById picks the way by the trigger type in the config;
 * the adding functions build the skill with MakeSkill and put it into the entity's Skills with
 * File. Towers get more: an owner, the player's marked target, equal ranges and enough room for
 * energy. The last functions read that energy and the skills' needs to tell what can be cast.
 */
#include "battle/pve/BattleSkills.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillAttack.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeArtifactSkill.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/BattleFactory.h"
#include "core/log/Logger.h"
#include "core/util/Util.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// The result can be null; callers test it or leave that to File.
std::shared_ptr<PVESkill> MakeSkill(int skillId, float rangeRate, float waitCD, float exeCD) {
    return SkillMgr::Instance().GetSkill(skillId, rangeRate, waitCD, exeCD);
}

// Does nothing without a skill or without Skills on the entity, so callers that need no more work
// can pass the result of MakeSkill straight in.
void File(AttributeEntity& attr, eSkillTriggerType type, const std::shared_ptr<PVESkill>& skill) {
    if (skill && attr.Skills) attr.Skills->AddSkill(type, skill);
}

PVESkill* SkillOf(AttributeEntity& attr, int skillId) {
    return attr.Skills ? attr.Skills->GetSkillById(skillId) : nullptr;
}

// A tower's attack goes for the monster that the player has marked.
void FollowFire(PVESkill& skill) {
    SkillAttack* attack = As<SkillAttack>(&skill);
    // Skills of another class keep their own way of choosing a target.
    if (!attack) return;
    attack->SetIsFireEntity(true);
    attack->IsAOEOnSelf = skill.Config().useFireAttack != 0;
}

// A tower's normal skills reach equally far; the least probable ones have the first try.
void AlignNormalSkills(ComPVESkills& skills) {
    ComPVESkills::Skills* list = skills.NormalSkillList();
    // A single skill has nothing to be aligned with.
    if (!list || list->size() < 2) return;
    // The longest range wins: skills with 5 and 8 both get 8. Skills added earlier are raised,
    // too, when a longer one arrives.
    const float range = skills.GetMaxAttackRange(), ring = skills.GetMaxRingRange();
    for (const auto& skill : *list) {
        skill->SetAttackRange(range);
        skill->SetAttackRing(ring);
    }
    // The sort is stable, so skills of equal probability keep their order: 100, 20, 20 becomes the
    // first 20, the second 20, then 100.
    std::stable_sort(list->begin(), list->end(),
                     [](const auto& a, const auto& b) { return a->Probability < b->Probability; });
    // Called after the sort, so it works on the new order.
    skills.RandomNormalSkillCast();
}

// The skill must be filed already, as AlignNormalSkills goes through the filed list and would miss
// it. The tower must have Skills; AddNormalSkill has tested that.
void AddToTower(AttributeTower& tower, PVESkill& skill) {
    skill.SetOwnerTower(&tower);
    skill.IsTowerNormalSkill = true;
    FollowFire(skill);
    skill.RefreshAttackSpeed();
    AlignNormalSkills(*tower.Skills);
    // Such a skill takes its damage type from the tower's normal skill and not from its own
    // config.
    if (skill.SkillType == eSkillType::SpecialTalent) {
        skill.DamageType = tower.Skills->GetNormalSkillDamageType();
    }
}

} // namespace

// An unknown id is ignored. Only active and artifact skills use cdFactor; for the other types it
// has no effect.
void BattleSkills::AddSkillById(AttributeEntity& tower, int skillId, float cdFactor) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!row) return;
    const Vec3 place = tower.PosCurrent();
    switch (static_cast<eSkillTriggerType>(row->skillTriggerType)) {
    case eSkillTriggerType::NormalSkill:
    case eSkillTriggerType::ProbabilitySkill:
        // A probability skill takes this way, too, and is still filed under its own trigger type,
        // but on a tower it also gets the owner, range and order that AddProbabilitySkill doesn't
        // give.
        return AddNormalSkill(tower, skillId, 1, -1, -1);
    case eSkillTriggerType::DieSkill:
        return AddDeadSkill(tower, skillId);
    case eSkillTriggerType::Active:
        // The place is where the tower stands at the time of this call; the skill keeps it as
        // ActivePos.
        return AddActiveSkillByTower(tower, skillId, place.x, place.y, place.z, 1, cdFactor);
    case eSkillTriggerType::ArtifactSkill:
        return AddArtifactSkill(tower, skillId, cdFactor);
    // Other trigger types are only logged, and no skill is added.
    default:
        Logger::LogError("AddSkillById : skillTriggerType is Error!");
    }
}

void BattleSkills::AddNormalSkill(AttributeEntity& attr, int skillId, float rangeRate, float waitCD,
                                  float exeCD) {
    // A failure is reported and ends here, so the caller goes on with its next skill.
    try {
        const auto skill = MakeSkill(skillId, rangeRate, waitCD, exeCD);
        if (!skill || !attr.Skills) return;
        // Filing comes first, because AddToTower aligns the new skill along with those already in
        // the list.
        File(attr, skill->SkillTriggerType, skill);
        if (auto* tower = AsKind<AttributeTower>(&attr)) AddToTower(*tower, *skill);
    } catch (const std::exception& error) {
        Util::ReportError(error);
    }
}

void BattleSkills::AddSingleUseSkill(AttributeEntity& attr, int skillId, float rangeRate, float waitCD,
                                     float exeCD) {
    const auto skill = MakeSkill(skillId, rangeRate, waitCD, exeCD);
    // Filed as single use whatever trigger type the skill itself has. A tower's skill follows the
    // marked monster, but ranges and order are not aligned.
    File(attr, eSkillTriggerType::EndPointSingleUse, skill);
    if (skill && attr.Is(EntityKind::Tower)) FollowFire(*skill);
}

void BattleSkills::AddDeadSkill(AttributeEntity& attr, int skillId) {
    File(attr, eSkillTriggerType::DieSkill, MakeSkill(skillId, 1, -1, -1));
}

void BattleSkills::AddProbabilitySkill(AttributeEntity& attr, int skillId) {
    File(attr, eSkillTriggerType::ProbabilitySkill, MakeSkill(skillId, 1, -1, -1));
}

void BattleSkills::AddActiveSkillByTower(AttributeEntity& tower, int skillId, float x, float y, float z,
                                         float attackRangeRate, float cdFactor) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!row) return;
    // One number serves as both waiting time and price: a waitTime of 25 with a factor of 0.5
    // gives a wait of 12.5 and a NeedEnergy of 12, since the fraction is cut off.
    const float wait = row->waitTime * cdFactor;
    const auto skill = MakeSkill(skillId, attackRangeRate, wait, -1);
    if (!skill) return;
    skill->TriggerType = eSkillCastType::Energy;
    skill->NeedEnergy = TruncToInt(wait);
    skill->ActivePos = {x, y, z};
    File(tower, eSkillTriggerType::Active, skill);
    // Entities other than towers keep the filed skill but get neither an owner nor a change of
    // energy.
    auto* owner = AsKind<AttributeTower>(&tower);
    if (!owner) return;
    skill->SetOwnerTower(owner);
    // The maximum is only raised, so that the dearest skill can be paid for: 10 becomes 15 for a
    // skill that needs 15, while 20 stays.
    if (owner->MaxEnergy() < skill->NeedEnergy) owner->SetMaxEnergy(skill->NeedEnergy);
}

void BattleSkills::AddArtifactSkill(AttributeEntity& en, int skillId, float cdFactor) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    // The factor scales only the wait; unlike a tower's active skill, this one gets no energy
    // price here.
    const auto skill = row ? MakeSkill(skillId, 1, row->waitTime * cdFactor, -1) : nullptr;
    if (!skill) return;
    skill->Source = &en;
    File(en, eSkillTriggerType::ArtifactSkill, skill);
}

void BattleSkills::AddArtifactSkill(int skillId, int side, float cdFactor) {
    auto* holder = BattleFactory::Create<AttributeArtifactSkill>();
    holder->InitAttri(0);
    holder->Side = static_cast<eBattleSide>(side);
    // The skill's own trigger type decides where it is filed. The holder is stored below even when
    // the id is unknown and nothing was added.
    AddSkillById(*holder, skillId, cdFactor);
    // Stored by side, so a later holder takes the place of the earlier one on the same side.
    BattleProxy::Instance().Datas.AddArtifactSkill(holder, holder->Side);
}

void BattleSkills::AddEndPointsSkillByTriggerSkill(int skillId) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!row) return;
    BattleProxy::Instance().Datas.EndPointsMgr.AddSkill(
        skillId, static_cast<eSkillTriggerType>(row->skillTriggerType));
}

void BattleSkills::SetSkillRange(AttributeEntity& tower, int skillID, float rate) {
    // The rate is added, not multiplied: a range of 6 with a rate of 2 becomes 8.
    if (PVESkill* skill = SkillOf(tower, skillID)) skill->SetAttackRange(skill->AttackRange() + rate);
}

void BattleSkills::ClearSkillCD(AttributeEntity& data, int skillid) {
    PVESkill* skill = SkillOf(data, skillid);
    if (!skill) return;
    // Clear has to come first, since it begins the wait that the next line takes away.
    skill->Clear(data, BattleProxy::Instance().Datas);
    skill->CurrentWaitFrame -= skill->CalcWaitFrame(); // the wait that begins now is over
}

void BattleSkills::AddAOERange(AttributeEntity& en, float range) {
    // Adds to the present value: 2 with a range of 1 becomes 3, and a negative range makes it
    // smaller.
    en.SetBasicData(eAttribute::AOERange,
                    static_cast<float>(en.GetBasicAddBuffData(eAttribute::AOERange)) + range);
}

// Energy

void BattleSkills::AddTowerEnergy(AttributeTower& tower, int energy) {
    tower.AddEnergy(energy);
}

// Looks for the UniqueId, which is not the id that AddEnergyForTower hands to TryGet. An unknown
// tower gives 0, the same as an empty one.
int BattleSkills::GetTowerEnergy(int towerUniqueId) {
    const auto& towers = BattleProxy::Instance().Datas.Towers;
    for (int i = 0; i < towers.Count(); ++i)
        if (towers.GetIndex(i)->UniqueId == towerUniqueId) return towers.GetIndex(i)->CurEnergy();
    return 0;
}

void BattleSkills::AddEnergyForTower(int atkId, int energyCount) {
    AttributeTower* tower = BattleProxy::Instance().Datas.Towers.TryGet(atkId);
    if (!tower) return;
    if (const auto* skills = tower->Skills ? tower->Skills->ActiveSkillList() : nullptr) {
        // Room is made before the energy is added, so that a maximum below a skill's price doesn't
        // stand in the way. A tower without active skills still gets the energy.
        for (const auto& skill : *skills)
            if (tower->MaxEnergy() < skill->NeedEnergy) tower->SetMaxEnergy(skill->NeedEnergy);
    }
    tower->AddEnergy(energyCount);
}

bool BattleSkills::IsCanCastFirstActiveSkill(int idEntity) {
    const auto* tower = AsKind<AttributeTower>(BattleProxy::Instance().Datas.GetEntity(idEntity));
    const auto first = tower ? tower->FirstActiveSkill() : nullptr;
    // True only between the two prices: with needs of 10 and 25, energy from 10 to 24 passes,
    // while 25 fails because the second skill is affordable then. Without a second skill, 10 or
    // more is enough.
    if (!first || tower->CurEnergy() < first->NeedEnergy) return false;
    const auto second = tower->SecondActiveSkill();
    return !second || tower->CurEnergy() < second->NeedEnergy;
}

// Asks only for the second skill's price; at the energy where this turns true,
// IsCanCastFirstActiveSkill turns false.
bool BattleSkills::IsCanCastSecondActiveSkill(int idEntity) {
    const AttributeTower* tower = BattleProxy::Instance().Datas.Towers.TryGet(idEntity);
    const auto second = tower ? tower->SecondActiveSkill() : nullptr;
    return second && tower->CurEnergy() >= second->NeedEnergy;
}

bool BattleSkills::IsCanCastSkill(int attributeID) {
    BattleDatas& datas = BattleProxy::Instance().Datas;
    AttributeEntity* tower = datas.GetEntity(attributeID);
    const auto skill = tower ? tower->CurActiveSkill() : nullptr;
    // The order matters: SelectTarget sets the target that AttackTarget returns below. Asking
    // therefore changes the skill's target even if no cast follows.
    if (!skill || !skill->IsVaildCast(*tower, datas) || !skill->SelectTarget(*tower, datas)) return false;
    AttributeEntity* target = skill->AttackTarget();
    // A chosen target isn't enough; the range is tested around it as well.
    return target && skill->HasAnyInRange(*target);
}

} // namespace Orvan
