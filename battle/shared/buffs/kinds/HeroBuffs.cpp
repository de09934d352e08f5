/*
 * Effects on a hero battle, which all do nothing while IBattle::Heroes() gives null. Some pass a
 * change straight on to the battle, others write a value that the whole side shares and so must
 * take back exactly their own part. Two of them also depend on order: damage sharers stand in a
 * static list per side, the latest last, and skill changes form a chain in which each holds the
 * way back to the skills before it.
 */
#include "battle/shared/buffs/kinds/HeroBuffs.h"

#include "base/Number.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/components/ComTarget.h"
#include "data/Tables.h"

namespace Orvan {

void BuffFearTime::OnChange(AttributeBase& entity) {
    if (IHeroBattle* heroes = IBattle::Heroes()) heroes->ResetFear(entity);
}

void BuffCharmed::OnChange(AttributeBase& entity) {
    if (!IBattle::Heroes()) return;
    if (const auto target = entity.GetComp<ComTarget>()) target->SetMoveTargetId(0);
}

void BuffShareDamage::OnChange(AttributeBase& entity) {
    if (!IBattle::Heroes()) return;
    auto& sharers = At(DictCurrent, static_cast<int>(entity.GetSide()));
    const bool isSharing = entity.GetBuffValue(mBuffAttType) > 0;
    // One that stops while the value is still above zero leaves the owner's place in the list
    // alone; only a buff that gives moves it to the end.
    if (isSharing && !mIsGiving) return; // by another buff
    // Taking the owner out before it is pushed keeps it listed once, and entities that are gone
    // leave with it.
    std::erase_if(sharers, [&](const Ref<AttributeBase>& other) { return !other || other.get() == &entity; });
    if (isSharing) sharers.push_back(&entity);
}

AttributeBase* BuffShareDamage::Current(eBattleSide side) {
    const auto& sharers = At(DictCurrent, static_cast<int>(side));
    return sharers.empty() ? nullptr : sharers.back().get();
}

void BuffChangeSkillList::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnEnter(entity, datas);
    // Shared by all buffs of this class, so that OnExit can tell who came later, whoever the owner
    // is.
    static int turns = 0;
    mTurn = ++turns;
    if (IHeroBattle* heroes = IBattle::Heroes())
        mRestore = heroes->ChangeSkills(entity, BuffConfig().listInt);
}

void BuffChangeSkillList::OnExit(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnExit(entity, datas);
    // Taken out of the member, so a second exit finds nothing to restore.
    std::function<void()> restore = std::exchange(mRestore, nullptr);
    if (!restore) return;
    // The next one that came after it has its skills to give back: it gets the ones before them instead.
    BuffChangeSkillList* next = nullptr;
    for (const std::shared_ptr<Buff>& held : entity.GetBuff()->GetBuffLinkedList()) {
        if (held->BuffAttriType() != mBuffAttType) continue;
        auto* other = static_cast<BuffChangeSkillList*>(held.get());
        // Looks for the lowest turn above this one. With turns 1, 2 and 3, the end of 1 hands its
        // way back to 2; if 3 ends first, nobody is later and it restores the skills of 2 itself.
        if (other->mRestore && other->mTurn > mTurn && (!next || other->mTurn < next->mTurn)) next = other;
    }
    if (next) {
        next->mRestore = std::move(restore);
    } else {
        restore();
    }
}

static const BuffPlace kSideEnergy{
    [](AttributeBase& owner, int) {
        IHeroBattle* heroes = IBattle::Heroes();
        return heroes ? static_cast<double>(heroes->SideEnergy(owner.GetSide())) : 0.0;
    },
    [](AttributeBase& owner, int key, double value) {
        IHeroBattle* heroes = IBattle::Heroes();
        // The battle is given a difference, not a total: setting 50 while the side has 30 adds 20.
        if (heroes) heroes->AddSideEnergy(owner.GetSide(), TruncToInt(value - kSideEnergy.get(owner, key)));
    }};

void BuffAddPVPActiveSkillEnergy::AddCalc(AttributeBase& entity, bool, IBattleData&) {
    Give(entity, kSideEnergy, mBuffAttType, TruncToInt(data));
}

void BuffAddPVPActiveSkillEnergyRate::AddCalc(AttributeBase&, bool, IBattleData&) {
    // Runs multiply: two with data 0.5 make 1.5 * 1.5 = 2.25. The lower bound keeps the factor
    // above 0, even with data -1, because OnChange divides by it.
    mFactor = std::clamp(mFactor * (1 + data), 1e-3f, 1e3f); // what it takes away has to come back
}

// Swaps this buff's old part in the side's rate for the new one and leaves the factors of others
// in place. A rate of 2 becomes 3 with factor 1.5, and 3 / 1.5 * 1 is 2 again when it stops
// giving.
void BuffAddPVPActiveSkillEnergyRate::OnChange(AttributeBase& entity) {
    const float factor = mIsGiving ? mFactor : 1;
    IHeroBattle* heroes = IBattle::Heroes();
    if (!heroes || factor == mApplied) return;
    float& rate = heroes->SideEnergyRate(entity.GetSide());
    rate = rate / std::exchange(mApplied, factor) * factor;
}

} // namespace Orvan
