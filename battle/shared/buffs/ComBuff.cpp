/*
 * Keeps the buffs of one entity and settles what a new buff does to those already held: it may
 * replace, dispel, prolong or suppress them, wait in a priority group, or be refused. AddBuff
 * decides, EnterBuff lists the buff and puts it in force, RemoveBuff takes it out and lets in what
 * it kept out. Since a buff's own calls may add and remove others in the middle of a loop,
 * removals go through Unlink, which leaves empty places in the shared list until the outermost
 * Walk ends. Execute runs the list and drops buffs whose time is over.
 */
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/ConstPVP.h"

#include "base/Number.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/types/Attribute.h"
#include "core/log/Guard.h"
#include "core/log/Logger.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(ComBuff)

static bool Contains(const std::vector<int>& list, int value) {
    return std::find(list.begin(), list.end(), value) != list.end();
}

static bool IsFixed(const Buff& buff) {
    return buff.BuffConfig().cantRemove == 1;
}

// What a buff of one of the dispelling groups removes.
static bool IsDispelled(const Buff& held, int overlayType) {
    switch (overlayType) {
    case eOverlayType::RemoveCanRemoveBuff:
        return !IsFixed(held);
    case eOverlayType::RemoveBuff:
        return !held.IsDebuff && !IsFixed(held);
    case eOverlayType::RemoveDebuff:
        return held.IsDebuff && !IsFixed(held);
    // IgnoreAndRemoveDebuff ends up here too: EnterBuff clears the debuffs for it, just before the
    // buff is listed.
    default:
        return false;
    }
}

// What a new buff removes: the one before it, or what it dispels.
static bool IsReplaced(const Buff& held, const Buff& buff) {
    const bool isAlone =
        buff.OverlayRuleType == eBuffRuleType::Mutex || buff.OverlayRuleType == eBuffRuleType::AppendValue;
    return (isAlone && held.OverlayType == buff.OverlayType) || IsDispelled(held, buff.OverlayType);
}

// Goes by index, as a visit may append to the list and move its storage. With 3 held, the walk
// sees places 2, 1 and 0 even if a fourth arrives.
template <class Visit> void ComBuff::Walk(Visit&& visit) {
    struct Pass {
        explicit Pass(ComBuff& com) : com(com) { ++com.mWalks; }

        ~Pass() {
            // Walks nest, so only the outermost may close the gaps: erasing earlier would shift
            // the places under the others. Until then mGone keeps removed buffs alive, so a
            // visitor may still use its reference after removing the buff.
            if (--com.mWalks > 0 || com.mGone.empty()) return;
            std::erase(com._listAllBuff, nullptr);
            com.mGone.clear();
        }

        ComBuff& com;
    } pass(*this);

    for (std::size_t i = _listAllBuff.size(); i-- > 0;) {
        if (Buff* buff = _listAllBuff[i].get()) visit(*buff);
    }
}

template <class Check> bool ComBuff::Any(Check&& check) const {
    return std::any_of(_listAllBuff.begin(), _listAllBuff.end(),
                       [&](const std::shared_ptr<Buff>& buff) { return buff && check(*buff); });
}

template <class Check> int ComBuff::RemoveAll(AttributeBase& owner, IBattleData& datas, Check&& check) {
    // Waiting ones go first; otherwise removing the current buff of a group could let in a match
    // that the walk, begun earlier, doesn't reach.
    ClearPriorityBuffByCheckFunc(check);
    int count = 0;
    Walk([&](Buff& buff) {
        if (!check(buff)) return;
        RemoveBuff(buff, &owner, datas);
        ++count;
    });
    return count;
}

void ComBuff::OnDispose() {
    BasicAtt.Clear();
    ExcutingBuffList.clear();
    Walk([this](Buff& buff) { Unlink(buff); });
    ResetPriority();
    lastTriggerFrame = -1;
    LockOnTargetBuff = nullptr;
    OnUpdate = nullptr;
}

// Adding

bool ComBuff::AddBuff(std::shared_ptr<Buff> buff, AttributeBase& attr, IBattleData& datas) {
    // While Clear runs, its exits may try to add buffs; they are turned away so that none is left
    // over.
    if (!buff->GetAddSucessByProbability() || mIsClearing) return false;
    buff->BuffOwnerAttr = &attr;
    const bool isPriority = buff->OverlayRuleType == eBuffRuleType::Priority;
    // A priority buff is asked in AddPriorityBuff instead, since it may only be queued now and is
    // judged when its turn comes.
    if (!isPriority && IsRefused(*buff, attr, datas)) return false;
    bool added = !isPriority || AddPriorityBuff(buff, attr, datas);
    ClearPriorityBuffByCheckFunc(
        [&](const Buff& held) { return &held != buff.get() && IsDispelled(held, buff->OverlayType); });
    Walk([&](Buff& held) {
        if (&held == buff.get()) return;
        if (IsReplaced(held, *buff)) {
            // The value is carried over before the new buff enters: a held 3 and a new 5 under
            // AppendValue enter as 8.
            RemoveBuff(held, &attr, datas);
            if (buff->OverlayRuleType == eBuffRuleType::AppendValue && held.OverlayType == buff->OverlayType)
                buff->data += held.data;
        } else if (held.OverlayType != buff->OverlayType) {
            return;
        } else if (buff->OverlayRuleType == eBuffRuleType::Time) {
            // Only the held one grows: a Duration of 2000 plus 3000 makes 5000, and the new buff
            // is dropped. With none held in the group, the new one enters.
            held.Duration = TruncToInt(static_cast<double>(held.Duration) + buff->Duration);
            added = false;
        } else if (buff->OverlayRuleType == eBuffRuleType::IgnoreSame) {
            added = false;
        }
    });
    if (added && !isPriority) EnterBuff(buff, attr, datas);
    return added;
}

void ComBuff::EnterBuff(const std::shared_ptr<Buff>& buff, AttributeBase& owner, IBattleData& datas) {
    // Debuffs are removed for good, whereas buffs on ListIgnore merely exit and stay listed, so
    // that EnterSuppressed can bring them back.
    if (buff->OverlayType == eOverlayType::IgnoreAndRemoveDebuff) {
        RemoveAll(owner, datas, [](const Buff& held) { return held.IsDebuff && !IsFixed(held); });
    } else if (buff->OverlayType == eOverlayType::IgnoreBuffByOverlayList) {
        Walk([&](Buff& held) {
            if (Contains(buff->ListIgnore, held.OverlayType)) held.Exit(owner, datas);
        });
    }
    buff->OnAccepted(owner, datas);
    _listAllBuff.push_back(buff);
    // Listed and flagged before Enter, because a buff may remove itself while entering and Unlink
    // must find it.
    buff->mIsHeld = true;
    buff->Enter(owner, datas);
}

bool ComBuff::IsIgnored(const Buff& buff) const {
    if (buff.OverlayType == eOverlayType::IgnoreAndRemoveDebuff ||
        buff.OverlayType == eOverlayType::IgnoreBuffByOverlayList)
        return false;
    return Any([&](const Buff& held) {
        // A buff that the newcomer will replace can't shield against it. One already held replaces
        // nothing more, so for it shields count in full.
        if (!buff.IsHeld() && IsReplaced(held, buff)) return false;
        if (held.OverlayType == eOverlayType::IgnoreAndRemoveDebuff) return buff.IsDebuff;
        return held.OverlayType == eOverlayType::IgnoreBuffByOverlayList &&
               Contains(held.ListIgnore, buff.OverlayType);
    });
}

bool ComBuff::IsRefused(const Buff& buff, AttributeBase& owner, IBattleData& datas) const {
    if (IsIgnored(buff)) {
        BuffTipData tip;
        tip.BuffId = buff.BuffConfigId;
        tip.TipText = tip.PVPTipText = "免疫";
        tip.BuffData = 1;
        tip.SourceSkill = buff.SourceSkill;
        owner.AddBuffTip(tip, datas);
        return true;
    }
    constexpr std::size_t kMost = 500; // rows may add each other without end
    if (_listAllBuff.size() >= kMost) {
        Logger::LogErrorOnce(fmt::format("{} buffs are on {} already: no more of row {}", kMost,
                                         owner.ToText(), buff.BuffConfigId));
        return true;
    }
    // One that only prolongs another, or gives way to it, doesn't count.
    if (buff.Limit == 0 || buff.OverlayRuleType == eBuffRuleType::Time ||
        buff.OverlayRuleType == eBuffRuleType::IgnoreSame)
        return false;
    const auto isSame = [&](const std::shared_ptr<Buff>& held) {
        // Those about to be replaced don't count, or a Mutex buff with Limit 1 couldn't renew
        // itself while held. With Limit 3, a third of the row gets in and a fourth is refused.
        return held && held->BuffConfigId == buff.BuffConfigId && !IsReplaced(*held, buff);
    };
    return std::count_if(_listAllBuff.begin(), _listAllBuff.end(), isSame) >= buff.Limit;
}

// Removing

bool ComBuff::Unlink(Buff& buff) {
    if (!buff.mIsHeld) return false;
    buff.mIsHeld = false;
    std::erase(ExcutingBuffList, &buff);
    const auto place = std::find_if(_listAllBuff.begin(), _listAllBuff.end(),
                                    [&](const std::shared_ptr<Buff>& held) { return held.get() == &buff; });
    if (mWalks > 0) {
        mGone.push_back(std::exchange(*place, nullptr));
    } else {
        _listAllBuff.erase(place);
    }
    return true;
}

void ComBuff::RemoveBuff(Buff& buff, AttributeBase* owner, IBattleData& datas) {
    if (!owner) return Logger::LogError("buff没有归属，取消移除");
    // Unlink may drop the last reference held here, yet the buff is still needed for Exit.
    const std::shared_ptr<Buff> kept = buff.shared_from_this();
    const bool wasHeld = Unlink(buff);
    PriorityInfo* info = nullptr;
    bool wasCurrent = false;
    if (buff.OverlayRuleType == eBuffRuleType::Priority) {
        info = &GetPriorityInfo(buff.OverlayType);
        // Done even for a buff that isn't held: one waiting for its first turn is in the heap but
        // not in the list.
        info->_heap.Remove(kept);
        wasCurrent = info->Cur == &buff;
        if (wasCurrent) info->Cur = nullptr;
    }
    // Also stops the recursion when Exit removes the same buff again: by then it is unlinked.
    if (!wasHeld) return;
    if (buff.OverlayType == eOverlayType::IgnoreBuffByOverlayList) EnterSuppressed(buff, *owner, datas);
    buff.Exit(*owner, datas);
    if (wasCurrent) EnterNext(*info, *owner, datas);
}

// Those that nothing else holds down come back.
void ComBuff::EnterSuppressed(const Buff& ignoring, AttributeBase& owner, IBattleData& datas) {
    Walk([&](Buff& held) {
        if (held.State() != Buff::BuffState::Exit || !Contains(ignoring.ListIgnore, held.OverlayType)) return;
        // A displaced priority buff is in the Exit state too; it must wait for EnterNext, not for
        // the end of this suppression.
        const bool isTurn =
            held.OverlayRuleType != eBuffRuleType::Priority || GetPriorityInfo(held.OverlayType).Cur == &held;
        if (isTurn && !IsIgnored(held)) held.Enter(owner, datas);
    });
}

// Exits each buff directly instead of through RemoveBuff, which would let suppressed buffs back
// in. The old mIsClearing is restored, so a Clear called from an Exit doesn't lift the ban for the
// outer one.
void ComBuff::Clear(AttributeBase& owner, IBattleData& datas) {
    ResetPriority();
    const bool wasClearing = std::exchange(mIsClearing, true);
    Walk([&](Buff& buff) {
        Unlink(buff);
        RunGuarded([&] { buff.Exit(owner, datas); });
    });
    mIsClearing = wasClearing;
}

// Unlike dispelling by a buff, this takes those with cantRemove as well, and so do the other Clear
// methods below.
void ComBuff::ClearDeBuff(AttributeBase& owner, IBattleData& datas) {
    RemoveAll(owner, datas, [](const Buff& buff) { return buff.IsDebuff; });
}

bool ComBuff::ClearPositiveBuff(AttributeBase& owner, IBattleData& datas) {
    const int count = RemoveAll(owner, datas, [](const Buff& buff) { return !buff.IsDebuff; });
    for (int i = 0; i < count; ++i)
        IBattle::Get().PlayEffect(ConstPVP::REMOVE_BUFF_FX, owner, nullptr);
    return count > 0;
}

void ComBuff::ClearControlBuff(AttributeBase& owner, IBattleData& datas) {
    RemoveAll(owner, datas, [](const Buff& buff) { return IsControllBuff(buff.BuffAttriType()); });
}

void ComBuff::ClearBuffByType(AttributeBase& en, int attrType, IBattleData& datas) {
    RemoveAll(en, datas, [=](const Buff& buff) { return buff.BuffAttriType() == attrType; });
}

void ComBuff::ClearBuffByConfigID(AttributeBase& en, int id, IBattleData& datas) {
    RemoveAll(en, datas, [=](const Buff& buff) { return buff.BuffConfigId == id; });
}

// Priority groups

ComBuff::PriorityInfo& ComBuff::GetPriorityInfo(int overlayType) {
    for (const auto& info : _dicPriorityBuff)
        if (info->overlayType == overlayType) return *info;
    // Each group is its own allocation, so references held across an Enter or Exit survive when
    // the vector grows.
    return *_dicPriorityBuff.emplace_back(std::make_unique<PriorityInfo>(PriorityInfo{overlayType}));
}

bool ComBuff::AddPriorityBuff(const std::shared_ptr<Buff>& buff, AttributeBase& owner, IBattleData& datas) {
    PriorityInfo& info = GetPriorityInfo(buff->OverlayType);
    info._heap.Add(buff);
    // Not the top one: it stays in the heap, unlisted, until EnterNext reaches it. AddBuff returns
    // false though the buff is kept.
    if (info._heap.Max() != buff) return false;
    if (IsRefused(*buff, owner, datas)) {
        info._heap.Remove(buff);
        return false;
    }
    const auto displaced = info.Cur ? info.Cur->shared_from_this() : nullptr; // its exit may remove it
    // Cur changes before the exit, so that if the displaced buff removes itself there, RemoveBuff
    // doesn't take it for the current one and call EnterNext.
    info.Cur = buff.get();
    if (displaced) displaced->Exit(owner, datas);
    EnterBuff(buff, owner, datas);
    return true;
}

// The one of highest priority among those that still have time.
void ComBuff::EnterNext(PriorityInfo& info, AttributeBase& owner, IBattleData& datas) {
    info.Cur = nullptr;
    while (const std::shared_ptr<Buff> next = info._heap.Max()) {
        if (next->GetLeftTime(owner.GetMyTimeNow()) >= 0) {
            info.Cur = next.get();
            if (next->mIsHeld) {
                // It was displaced earlier and is still listed. If a shield holds it down, it
                // stays Cur without entering, and EnterSuppressed picks it up when the shield
                // goes.
                if (!IsIgnored(*next)) next->Enter(owner, datas);
                return;
            }
            if (!IsRefused(*next, owner, datas)) return EnterBuff(next, owner, datas);
        }
        info._heap.Remove(next);
        Unlink(*next);
        info.Cur = nullptr;
    }
}

// Collects first and removes after, as the heap must not change while its list is read. Cur is
// left to RemoveBuff, which also finds its successor; displaced buffs leave the heap but stay
// listed until the caller's walk.
void ComBuff::ClearPriorityBuffByCheckFunc(const CheckFunc& func) {
    for (const auto& info : _dicPriorityBuff) {
        Buffs waiting;
        for (const std::shared_ptr<Buff>& buff : info->_heap.GetList())
            if (buff.get() != info->Cur && func(*buff)) waiting.push_back(buff);
        for (const std::shared_ptr<Buff>& buff : waiting)
            info->_heap.Remove(buff);
    }
}

void ComBuff::ResetPriority() {
    for (const auto& info : _dicPriorityBuff) {
        info->Cur = nullptr;
        // The groups themselves stay, since a RemoveBuff further up the call stack may still point
        // to one.
        info->_heap = {};
    }
}

// Running

void ComBuff::Update(AttributeBase& data, int now, IBattleData& datas) {
    if (now == lastTriggerFrame) return;
    lastTriggerFrame = now;
    Execute(data, now, datas);
    if (OnUpdate) OnUpdate(datas);
}

void ComBuff::Execute(AttributeBase& owner, int now, IBattleData& datas) {
    ExcutingBuffList.clear();
    Walk([&](Buff& buff) {
        RunGuarded([&] {
            // Buffs not in force still run out of time, though they aren't executed.
            if (!buff.IsValidTime(owner, now)) return RemoveBuff(buff, &owner, datas);
            if (buff.IsInForce() && buff.IsVaildExecuteTime(owner, now)) buff.Execute(owner, datas);
            if (buff.mIsHeld) ExcutingBuffList.push_back(&buff);
        });
    });
}

void ComBuff::OnTrigger(eTriggerTimeType type, IBattleData& datas) {
    Buffs triggered;
    // Who answers is settled before the first one acts, and the shared pointers keep each alive
    // until its call.
    Walk([&](Buff& buff) {
        if (buff.BuffAttriType() == eAttribute::BuffTriggerEffect && buff.IsInForce())
            triggered.push_back(buff.shared_from_this());
    });
    for (const std::shared_ptr<Buff>& buff : triggered)
        buff->OnTrigger(type, datas);
}

void ComBuff::OnTriggerAddBuffAtCalcDebuff(AttributeBase& entity, IBattleData& datas) {
    Walk([&](Buff& buff) {
        if (buff.IsInForce()) buff.OnCalcDebuff(entity, datas);
    });
}

void ComBuff::CheckHasLocckBuff(int buffId, AttributeBase& entity, IBattleData& datas) {
    // Goes by IsHeld, not by the pointer alone: ClearLockonBuff and other removals leave the
    // pointer set.
    if (LockOnTargetBuff && LockOnTargetBuff->IsHeld()) return;
    LockOnTargetBuff = nullptr;
    const std::shared_ptr<Buff> buff =
        BuffMgr::GetBuff(buffId, entity.GetMyTimeNow(), false, entity, entity, nullptr, datas, -1);
    if (!buff) return;
    if (IBattle::Heroes()) buff->SourceAttr = &entity;
    buff->Duration = 999999999;
    if (AddBuff(buff, entity, datas)) LockOnTargetBuff = buff;
}

void ComBuff::ClearLockonBuff(AttributeBase& entity, IBattleData& datas) {
    if (const std::shared_ptr<Buff> buff = LockOnTargetBuff) RemoveBuff(*buff, &entity, datas);
}

void ComBuff::ResetDebuffDuration(AttributeBase& def) {
    Walk([now = def.GetMyTimeNow()](Buff& buff) {
        if (buff.IsDebuff && buff.IsInForce()) buff.StartTime = now;
    });
}

// Questions

ComBuff::Buffs ComBuff::GetBuffLinkedList() const {
    // A copy that shares ownership, so callers may add or remove buffs while going through it.
    // Empty places occur when asked during a walk.
    Buffs buffs(_listAllBuff.rbegin(), _listAllBuff.rend());
    std::erase(buffs, nullptr);
    return buffs;
}

int ComBuff::GetDebuffCount() const {
    return static_cast<int>(
        std::count_if(_listAllBuff.begin(), _listAllBuff.end(), [](const std::shared_ptr<Buff>& buff) {
            return buff && buff->IsDebuff && buff->IsInForce();
        }));
}

bool ComBuff::HasDebuffHP() const {
    return Any([](const Buff& buff) { return buff.IsDebuffHP && buff.IsInForce(); });
}

bool ComBuff::HasControllBuff() const {
    return Any([](const Buff& buff) { return buff.IsControllBuff && buff.IsInForce(); });
}

bool ComBuff::HasOwnedDebuff() const {
    return Any([](const Buff& buff) { return buff.IsDebuff && buff.BuffOwnerAttr; });
}

bool ComBuff::HasBuffByType(int type) const {
    return Any([=](const Buff& buff) { return buff.BuffAttriType() == type; });
}

bool ComBuff::HasBuffByConfigID(int id) const {
    return Any([=](const Buff& buff) { return buff.BuffConfigId == id; });
}

bool ComBuff::IsControllBuff(int buffAttriType) {
    return buffAttriType == eAttribute::MoveSpeed || buffAttriType == eAttribute::Stunning ||
           buffAttriType == eAttribute::FearTime;
}

// Totals

double ComBuff::GetTotal(AttributeBase& entity, int type) {
    return entity.GetBuff()->BasicAtt.GetDoubleData(type, 0);
}

void ComBuff::SetTotal(AttributeBase& entity, int type, double value) {
    // The entity gets a float, the holder the full double: 16777217 reaches the entity as
    // 16777216, while BasicAtt is handed 16777217.
    entity.SetBuffData(type, static_cast<float>(value));
    entity.GetBuff()->BasicAtt.SetData(type, value); // exactly
    // Reading the HP lowers them to their maximum. Done at once, so that it never matters who looks later.
    if (type == eAttribute::MaxHp) entity.Hp();
}

} // namespace Orvan
