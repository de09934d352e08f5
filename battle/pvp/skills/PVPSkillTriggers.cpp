// What skills do besides their damage: at every n-th cast, as their `AttackCountKind` says, around the
// caster, and with each hit.

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPComBulletCollection.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/pvp/skills/AttackCountKinds.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "core/util/UtilMath.h"
#include "data/Tables.h"

namespace Orvan {

// The attacker's trigger goes out after the buff is handed over, once for each buff id, whatever
// came of the buff.
void PVPSkillBase::_addBuff(int id, PVPEntity& attacker, PVPEntity& defense, PVPDatas& datas) {
    BuffMgr::AddBuff(id, attacker, defense, this, datas);
    attacker.SendTrigger<TriggerTimeDamageAddBuff>(datas, &defense);
}

// With an `AtkCountTrigger` of 3 this runs at a `CastCount` of 3, 6, 9 and so on.
void PVPSkillBase::_doForAtkCountTriggerAtCast(PVPEntity& en, PVPDatas& datas) {
    if (mCountKind.atCast && IsTriggerAtkCount()) mCountKind.atCast(*this, en, datas);
}

// Lets the sub skill follow in the same cast. The two flags make `Acting()` return it, and the
// state goes back to `Begin` without another call of `Cast`. `_isLastCustSubSkill` also stops the
// follow-up from being followed by itself. The first target must still exist and the caster must
// not have died since.
void PVPSkillBase::_doAtCastEnd(PVPEntity& en, PVPDatas& datas) {
    if (!mCountKind.isFollowed || !IsTriggerAtkCount() || TargetList.empty() || _isLastCustSubSkill) return;
    PVPEntity* target = datas.Get(TargetList.front());
    if (!target || IsBrokenOff(en) || !mCountKind.isFollowed(en, *target)) return;
    _isCastSubSkill = _isLastCustSubSkill = true;
    mState = SkillState::Begin;
}

void PVPSkillBase::CheckAddAllyBuff(PVPEntity& owner, PVPDatas& datas) {
    const auto& row = Config();
    if (row.allyBuff.empty()) return;
    // An ally exactly at `allyRadius` still gets the buffs. Each living ally in reach gets the
    // whole list.
    for (const auto& [id, ally] : datas.Partners(owner)) {
        if (ally->IsDead() || UtilMath::Distance(owner.Position(), ally->Position()) > row.allyRadius)
            continue;
        for (const int buff : row.allyBuff)
            _addBuff(buff, owner, *ally, datas);
    }
}

void PVPSkillBase::CheckAddAllyBuffByHitTarget(PVPEntity& owner, PVPDatas& datas) {
    if (mCountKind.isAllyBuffAtHit) CheckAddAllyBuff(owner, datas);
}

void PVPSkillBase::CheckAddEnemyBomb(PVPEntity& owner, PVPDatas& datas) {
    const std::vector<int>& bomb = Config().bomb;
    // The last entry of `bomb` is the number of rounds, after `Cut`; zero or less does nothing.
    // Each round goes over all opponents, so 2 rounds against 3 of them make 6 tries.
    for (int rounds = bomb.empty() ? 0 : Cut(bomb.back(), "bomb"); rounds > 0; --rounds) {
        for (const auto& [id, enemy] : datas.Opponents(owner)) {
            ComHitBomb* bombs = enemy->CheckAndAddComp<ComHitBomb>();
            enemy->AddTrigger<TriggerGotHit>();
            bombs->TryAddHitBomb(owner, *enemy, *this, bomb);
        }
    }
}

void PVPSkillBase::CheckAddBulletByActiveSkillConfig(PVPEntity& en, PVPDatas& datas) {
    constexpr int kStep = 3; // effect, bullet, seconds
    PVPSkillBase* active = en.ActiveSkill();
    // Whole triples only: 7 values make 2 kinds and the last value is ignored. The data is that of
    // the entity's active skill, which need not be this one.
    const int kinds = active ? active->CDPointDataCount() / kStep : 0;
    if (kinds == 0) return;
    PVPComBulletCollection& bullets = *en.CheckAndAddComp<PVPComBulletCollection>();
    // No more bullets are held at a time than there are kinds.
    if (bullets.GetBulletCount() >= kinds) return;
    // The index goes on counting over the casts, so the kinds take turns. With 2 kinds and an
    // index of 3, 3 % 2 * 3 gives 3, and the values at 3, 4 and 5 are used.
    const int at = bullets.AddBulletIndex++ % kinds * kStep;
    bullets.AddBullet(active->GetCDPointValue(at), active->GetCDPointValue(at + 1),
                      static_cast<float>(active->GetCDPointValue(at + 2)), en, datas, KeepSkill(active));
}

// Hits on the targets 7, 7, 9, 7 give the counts 1, 2, 1, 1. A dodged hit neither adds to the row
// nor breaks it, unless the kind counts dodges.
void PVPSkillBase::MarkSameTarget(const PVPEntity& def, bool isDodge) {
    if (isDodge && !mCountKind.isDodgeCounted) return;
    SameTargetCount = _lastTargetID == def.ID() ? SameTargetCount + 1 : 1;
    _lastTargetID = def.ID();
}

void PVPSkillBase::OnEntityDead(const PVPEntity& dead, PVPDatas& datas) {
    if (dead.ID() != _lastTargetID) return;
    // `_lastTargetID` stays as it is, so if the same entity is hit again the count starts at 1.
    // The handler is called at once, so that it sees the zero without waiting for another hit.
    SameTargetCount = 0;
    if (SourceEntity && mCountKind.atSameTarget) mCountKind.atSameTarget(*this, *SourceEntity, datas);
}

int PVPSkillBase::DoForAtkCountTriggerAtDamage(PVPEntity& atk, PVPEntity& def, PVPEntityBullet& bullet,
                                               int damage, PVPDatas& datas) {
    // The handlers get the damage through `hit`, and what it holds at the end is the result; if
    // none changes it, the damage comes back as it was.
    CountedHit hit{*this, atk, def, bullet, datas, damage};
    if (mCountKind.atSameTarget) mCountKind.atSameTarget(*this, atk, datas);
    // A kind with `atEveryHit` never gets to `atHit`, whatever the cast count.
    if (mCountKind.atEveryHit) {
        mCountKind.atEveryHit(hit);
    } else if (IsTriggerAtkCount()) {
        // Both lists are emptied together, since an index must mean the same buff in each. Entries
        // left from an earlier hit would otherwise take part in this draw.
        _cacheBuffSelect.clear();
        _cacheComBuff.clear();
        if (mCountKind.atHit) mCountKind.atHit(hit);
    }
    return hit.damage;
}

void PVPSkillBase::CheckHitBuff(PVPEntity& atk, PVPEntity& def, PVPDatas& datas) {
    for (const int id : Config().buffArr)
        _addBuff(id, atk, def, datas);
}

void PVPSkillBase::DoForAtkCountTriggerAtDodge(PVPEntityBullet& bullet) {
    if (mCountKind.atDodge && IsTriggerAtkCount()) mCountKind.atDodge(bullet);
}

void PVPSkillBase::DoForAtkCountTriggerAtDamageEnd(PVPEntity& atk, const PVPEntity& def) {
    // Does not look at the cast count: any hit that leaves the target dead will do.
    if (mCountKind.atKill && def.IsDead()) mCountKind.atKill(*this, atk);
}

void PVPSkillBase::DoAddBuff(PVPEntity& atk, PVPEntity& def, bool isDodge, PVPDatas& datas) {
    // Such a kind replaces the row's buffs altogether, and it does so even when the hit was
    // dodged. Otherwise a dodge keeps buffs from the other side only; a target on the caster's own
    // side still gets them.
    if (mCountKind.addBuffs) return mCountKind.addBuffs(*this, atk, def, datas);
    if (isDodge && atk.Side() != def.Side()) return;
    BuffMgr::AddBuffByCastTarget(SkillConfigId, atk, def, this, datas);
}

void PVPSkillBase::AddHpToWeakestAllyByAtk(PVPEntity& atk, PVPDatas& datas) {
    PVPEntity* ally = PVPTargetMgr::Instance().GetLowestSameSideEntity(atk, datas);
    if (!ally) return;
    UtilBattle::LogDebug("[DoDamage] AddHpToWeakestAllyByAtk");
    // `consumehp` is a percentage of the attack, and the fraction is dropped: 50 with an attack of
    // 333 gives 166.
    const int amount = TruncToInt(Config().consumehp * static_cast<float>(atk.PhysicalAttack()) * 0.01f);
    PVPDamageUtil::Instance().Note(&atk, ally, amount, this, false);
}

// The only place that adds to the two lists, which keeps them in step. The buffs are held weakly,
// so one may be gone by the time it is drawn.
void PVPSkillBase::CacheBuff(const std::shared_ptr<Buff>& buff, ComBuff& holder) {
    _cacheBuffSelect.push_back(buff);
    _cacheComBuff.emplace_back(&holder);
}

void PVPSkillBase::_initBuffCache(const PVPHeroes& targets) {
    for (const auto& [id, target] : targets) {
        ComBuff* holder = target->IsRun ? target->GetBuff() : nullptr;
        if (!holder) continue;
        for (const auto& buff : holder->GetBuffLinkedList()) {
            if (!buff->IsDebuff) CacheBuff(buff, *holder);
        }
    }
}

void PVPSkillBase::CheckRemoveRandomDebuffOrCurve(PVPEntity& atk, PVPDatas& datas) {
    for (const auto& [id, ally] : datas.Partners(atk)) {
        ComBuff* holder = ally->GetBuff();
        if (!holder) continue;
        for (const auto& buff : holder->GetBuffLinkedList()) {
            // These join whatever `_initBuffCache` has put in before, and the draw is made over
            // both.
            if (buff->IsDebuff && buff->BuffOwnerAttr) CacheBuff(buff, *holder);
        }
    }
    // The heal comes only when the whole choice is empty, not merely when there are no debuffs.
    if (_cacheBuffSelect.empty()) return AddHpToWeakestAllyByAtk(atk, datas);
    // Both ends can be drawn, hence the - 1: 4 entries give 0 to 3.
    const int index = PVPRndUtil::RangeIncludeEnd(0, static_cast<int>(_cacheBuffSelect.size()) - 1);
    const std::shared_ptr<Buff> buff = At(_cacheBuffSelect, index).lock();
    ComBuff* holder = At(_cacheComBuff, index).get();
    // If the drawn buff or its holder no longer exists, nothing is removed and there is no second
    // draw. The locked pointer keeps the buff alive during its removal.
    if (buff && holder) holder->RemoveBuff(*buff, buff->BuffOwnerAttr.get(), datas);
}

} // namespace Orvan
