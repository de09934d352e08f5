#include "battle/shared/buffs/kinds/HeroBuffs.h"

#include "base/Number.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/components/ComTarget.h"
#include "data/Tables.h"

namespace Orvan {

static void ResetFear(AttributeBase& owner) {
    if (IHeroBattle* heroes = IBattle::Heroes()) heroes->ResetFear(owner);
}

void BuffFearTime::AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) {
    BuffBase::AddCalc(entity, isShowUI, datas);
    ResetFear(entity);
}

void BuffFearTime::RemoveCalc(AttributeBase& entity, IBattleData& datas) {
    BuffBase::RemoveCalc(entity, datas);
    ResetFear(entity);
}

static void ForgetMoveTarget(AttributeBase& owner) {
    if (!IBattle::Heroes()) return;
    if (const auto target = owner.GetComp<ComTarget>()) target->SetMoveTargetId(0);
}

void BuffCharmed::AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) {
    BuffBase::AddCalc(entity, isShowUI, datas);
    ForgetMoveTarget(entity);
}

void BuffCharmed::RemoveCalc(AttributeBase& entity, IBattleData& datas) {
    BuffBase::RemoveCalc(entity, datas);
    ForgetMoveTarget(entity);
}

static Ref<AttributeBase>& Sharer(AttributeBase& owner) {
    return BuffShareDamage::DictCurrent[static_cast<std::size_t>(owner.GetSide())];
}

static bool IsSharing(const AttributeBase* hero) {
    return hero && hero->GetBuffValue(eAttribute::ShareDamageRate) > 0;
}

void BuffShareDamage::AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) {
    BuffBase::AddCalc(entity, isShowUI, datas);
    if (IBattle::Heroes()) Sharer(entity) = &entity;
}

void BuffShareDamage::RemoveCalc(AttributeBase& entity, IBattleData& datas) {
    BuffBase::RemoveCalc(entity, datas);
    IHeroBattle* heroes = IBattle::Heroes();
    if (!heroes || IsSharing(Sharer(entity).get())) return;
    const IHeroBattle::Entities allies = heroes->GetHeroes(entity.GetSide());
    const auto other = std::ranges::find_if(allies, IsSharing);
    Sharer(entity) = other == allies.end() ? nullptr : *other;
}

void BuffChangeSkillList::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnEnter(entity, datas);
    static int turns = 0;
    mTurn = ++turns;
    if (IHeroBattle* heroes = IBattle::Heroes())
        mRestore = heroes->ChangeSkills(entity, BuffConfig().listInt);
}

void BuffChangeSkillList::OnExit(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnExit(entity, datas);
    std::function<void()> restore = std::exchange(mRestore, nullptr);
    if (!restore) return;
    // The next one that came after it has its skills to give back: it gets the ones before them instead.
    BuffChangeSkillList* next = nullptr;
    for (const std::shared_ptr<Buff>& held : entity.GetBuff()->GetBuffLinkedList()) {
        if (held->BuffAttriType() != mBuffAttType) continue;
        auto* other = static_cast<BuffChangeSkillList*>(held.get());
        if (other->mRestore && other->mTurn > mTurn && (!next || other->mTurn < next->mTurn)) next = other;
    }
    if (next) {
        next->mRestore = std::move(restore);
    } else {
        restore();
    }
}

static void AddEnergy(AttributeBase& owner, int count) {
    if (IHeroBattle* heroes = IBattle::Heroes()) heroes->AddSideEnergy(owner.GetSide(), count);
}

void BuffAddPVPActiveSkillEnergy::AddCalc(AttributeBase& entity, bool, IBattleData&) {
    AddEnergy(entity, TruncToInt(data));
}

void BuffAddPVPActiveSkillEnergy::RemoveCalc(AttributeBase& entity, IBattleData&) {
    AddEnergy(entity, -TruncToInt(data));
}

// Never 0: what it takes away has to come back.
static float RateFactor(float data) {
    return std::max(1 + data, 1e-6f);
}

void BuffAddPVPActiveSkillEnergyRate::AddCalc(AttributeBase& entity, bool, IBattleData&) {
    if (IHeroBattle* heroes = IBattle::Heroes()) heroes->SideEnergyRate(entity.GetSide()) *= RateFactor(data);
}

void BuffAddPVPActiveSkillEnergyRate::RemoveCalc(AttributeBase& entity, IBattleData&) {
    if (IHeroBattle* heroes = IBattle::Heroes()) heroes->SideEnergyRate(entity.GetSide()) /= RateFactor(data);
}

} // namespace Orvan
