// What skills do besides their damage: at every n-th cast, around the caster, and with each hit.

#include <algorithm>

#include "battle/pvp/PVPController.h"
#include "battle/pvp/damage/PVPBulletUtil.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPComBulletCollection.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "core/log/Logger.h"
#include "core/util/UtilMath.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using Trigger = eAttackCountTrigger;

namespace {

void _addBuff(int id, PVPEntity& attacker, PVPEntity& defense, PVPSkillBase& skill, PVPDatas& datas) {
    BuffMgr::AddBuff(id, attacker, defense, &skill, datas);
    attacker.SendTrigger<TriggerTimeDamageAddBuff>(datas, &defense);
}

bool HasDebuff(const PVPEntity& entity) {
    const ComBuff* buffs = entity.GetBuff();
    return buffs && buffs->HasDebuff();
}

void ClearBounce(PVPEntityBulletBounce& bullet) {
    bullet.BounceEnd = true;
    bullet.BaseData().SetDisappear(bullet.Now());
}

} // namespace

void PVPSkillBase::_doForAtkCountTriggerAtCast(PVPEntity& en, PVPDatas& datas) {
    if (!IsTriggerAtkCount()) return;
    switch (AtkCountTriggerType) {
    case Trigger::ChangeTargetConfigID:
        en.IsIgnoreAttackRange = true;
        en.TargetData().SetMoveTargetId(0);
        break;
    case Trigger::AddBuffOnDamage:
        if (en.SkillBuffOnDamage) break;
        en.ListBuffOnDamage = Config().buffArr;
        en.SkillBuffOnDamage = KeepSkill(this);
        break;
    case Trigger::SecondAttack:
        if (const LaterAttackConfig* config = GetSecondAttackConfig()) {
            const auto attack = [skill = KeepSkill(this), &datas](const Value&) {
                skill->DoSecondAttack(datas);
            };
            BattleModel::Instance().RunFrameWithSelfTimer(UtilBattle::GetFrameByTime(config->delayTime),
                                                          attack, {}, en);
        }
        break;
    case Trigger::RemoveRandomAllyDebuff:
        BuffUtil::RemoveRandomAllyDebuff(en, datas);
        break;
    case Trigger::CastAnotherSkillByProbability:
        UtilBattle::LogDebug("[DoDamage] _doForAtkCountTriggerAtCast ", SkillConfigId);
        if (PVPRndUtil::GetNumber() < Config().probabilitySubSkill) _isCastSubSkill = true;
        break;
    case Trigger::CastAnotherSkill:
        _isCastSubSkill = true;
        break;
    default:
        break;
    }
}

void PVPSkillBase::_doAtCastEnd(PVPEntity& en, PVPDatas& datas) {
    if (!IsTriggered(Trigger::CastAnotherSkillByDefHP) || TargetList.empty() || _isLastCustSubSkill) return;
    PVPEntity* target = datas.Get(TargetList.front());
    if (!target || IsBrokenOff(en) || en.Hp() >= target->Hp()) return;
    _isCastSubSkill = _isLastCustSubSkill = true;
    mState = SkillState::Begin;
}

void PVPSkillBase::CheckAddAllyBuff(PVPEntity& owner, PVPDatas& datas) {
    const auto& row = Config();
    if (row.allyBuff.empty()) return;
    for (const auto& [id, ally] : datas.Partners(owner)) {
        if (ally->IsDead() || UtilMath::Distance(owner.Position(), ally->Position()) > row.allyRadius)
            continue;
        for (const int buff : row.allyBuff)
            _addBuff(buff, owner, *ally, *this, datas);
    }
}

void PVPSkillBase::CheckAddAllyBuffByHitTarget(PVPEntity& owner, PVPDatas& datas) {
    if (AtkCountTriggerType == Trigger::AddAllyBuffByHitTarget) CheckAddAllyBuff(owner, datas);
}

void PVPSkillBase::CheckAddEnemyBomb(PVPEntity& owner, PVPDatas& datas) {
    const std::vector<int>& bomb = Config().bomb;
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
    PVPSkillBase* active = en.SkillData()->ActiveSkill();
    const int kinds = active ? active->CDPointDataCount() / kStep : 0;
    if (kinds == 0) return;
    PVPComBulletCollection& bullets = *en.CheckAndAddComp<PVPComBulletCollection>();
    if (bullets.GetBulletCount() >= kinds) return;
    const int at = bullets.AddBulletIndex++ % kinds * kStep;
    bullets.AddBullet(active->GetCDPointValue(at), active->GetCDPointValue(at + 1),
                      static_cast<float>(active->GetCDPointValue(at + 2)), en, datas, KeepSkill(active));
}

void PVPSkillBase::MarkSameTarget(const PVPEntity& def, bool isDodge) {
    if (isDodge && AtkCountTriggerType != Trigger::IncreaseDamageOnSameTarget) return;
    SameTargetCount = _lastTargetID == def.ID() ? SameTargetCount + 1 : 1;
    _lastTargetID = def.ID();
}

void PVPSkillBase::CheckBuffByLockTarget(PVPEntity& entity, PVPDatas& datas) {
    if (AtkCountTriggerType != Trigger::KeepBuffByLockonTarget || !entity.GetBuff()) return;
    if (SameTargetCount < AtkCountTrigger) {
        entity.GetBuff()->ClearLockonBuff(entity, datas);
    } else {
        entity.GetBuff()->CheckHasLocckBuff(Config().atkCountSkill, entity, datas);
    }
}

void PVPSkillBase::OnEntityDead(const PVPEntity& dead, PVPDatas& datas) {
    if (dead.ID() != _lastTargetID) return;
    SameTargetCount = 0;
    if (SourceEntity) CheckBuffByLockTarget(*SourceEntity, datas);
}

int PVPSkillBase::DoForAtkCountTriggerAtDamage(PVPEntity& atk, PVPEntity& def, PVPEntityBullet& bullet,
                                               int damage, PVPDatas& datas) {
    const auto& row = Config();
    const auto amount = static_cast<float>(damage);
    CheckBuffByLockTarget(atk, datas);
    if (AtkCountTriggerType == Trigger::AddBuffIfTargetHasDebuff) {
        if (HasDebuff(def)) CheckHitBuff(atk, atk, datas);
        return damage;
    }
    if (AtkCountTriggerType == Trigger::IncreaseDamageOnSameTarget) {
        constexpr int kMost = 10;
        const auto hits = static_cast<float>(std::min(SameTargetCount, kMost));
        return TruncToInt((hits * 0.04f + 1) * amount);
    }
    if (!IsTriggerAtkCount()) return damage;
    _cacheBuffSelect.clear();
    _cacheComBuff.clear();
    switch (AtkCountTriggerType) {
    case Trigger::Knock: {
        const auto* config = Config::ConfigMgr::GetBulletConfig().GetItem(bullet.ConfigId);
        if (config && config->knock != 0 && !def.ImmumeControl()) {
            def.KnockData().SetKnockCfgID(config->knock, atk, def);
        }
        break;
    }
    case Trigger::HitBuff:
        CheckHitBuff(atk, def, datas);
        break;
    case Trigger::Bounce:
        if (auto* bounce = As<PVPEntityBulletBounce>(&bullet)) CheckBounce(atk, def, *bounce, datas);
        break;
    case Trigger::ForceCrit:
        ++atk.ForceCritCount; // for this hit
        break;
    case Trigger::AddHpToWeakestAllyByAtk:
        AddHpToWeakestAllyByAtk(atk, datas);
        break;
    case Trigger::TurnSheep:
        TurnSheep(def);
        break;
    case Trigger::AddBuffOrAddDamage:
        if (def.GetHpRatio() <= row.consumehp / 100) return damage + damage * row.atkCountSkill;
        BuffMgr::AddBuffByCastTarget(SkillConfigId, atk, def, this, datas);
        break;
    case Trigger::AddBuffWhenKillEnemy:
        if (def.GetHpRatio() >= row.consumehp / 100 || CDPointDataCount() < 2) break;
        return damage + TruncToInt(static_cast<float>(GetCDPointValue(1)) / 100 * amount);
    case Trigger::ResetDebuffDuration:
        if (def.GetBuff()) def.GetBuff()->ResetDebuffDuration(def);
        break;
    case Trigger::ForceCritIfTargetHasDebuff:
        atk.ForceCritCount += HasDebuff(def);
        break;
    default:
        break;
    }
    return damage;
}

void PVPSkillBase::CheckHitBuff(PVPEntity& atk, PVPEntity& def, PVPDatas& datas) {
    for (const int id : Config().buffArr)
        _addBuff(id, atk, def, *this, datas);
}

void PVPSkillBase::TurnSheep(PVPEntity& def) {
    if (CDPointDataCount() < 4) return;
    PVPComSheep& sheep = *def.CheckAndAddComp<PVPComSheep>();
    sheep.SourceSkill = KeepSkill(this);
    def.AddTrigger<TriggerChangeShape>();
    def.AddTrigger<TriggerShapeChangeBack>();
    sheep.InitSheepData(GetCDPointValue(0), GetCDPointValue(1), GetCDPointValue(2), GetCDPointValue(3), 1,
                        def);
    sheep.TurnSheep(def);
}

void PVPSkillBase::CheckBounce(PVPEntity& atk, PVPEntity& def, PVPEntityBulletBounce& bullet,
                               PVPDatas& datas) {
    std::vector<int>& attacked = bullet.ListAttacked;
    attacked.push_back(def.ID());
    const PVPEntity* next = nullptr;
    if (bullet.BounceCount > 0) {
        --bullet.BounceCount;
        for (const auto& [id, enemy] : datas.Opponents(atk)) {
            if (!enemy->IsRun || std::ranges::find(attacked, id) != attacked.end()) continue;
            attacked.push_back(id);
            next = enemy;
            break;
        }
    }
    if (!next) return ClearBounce(bullet);
    const Vec3 from = def.Position(), to = next->Position();
    bullet.PlaceAt(from, datas);
    bullet.BaseData().TargetPosition = to;
    bullet.AttackData().DefenseId = next->ID();
    bullet.CalMoveFrame(UtilMath::Distance(from, to), 0);
    bullet.BaseData().SetAsNotDisapear();
    bullet.BulletData()->IsExplose = false;
    bullet.ResetTarget(from, to);
    UtilBattle::LogDebug("【bullet】 frame  ", datas.Now(), " bounce ", bullet.ID(), " to ", next->ID());
}

void PVPSkillBase::DoForAtkCountTriggerAtDodge(PVPEntityBullet& bullet) {
    auto* bounce = IsTriggered(Trigger::Bounce) ? As<PVPEntityBulletBounce>(&bullet) : nullptr;
    if (bounce) ClearBounce(*bounce);
}

void PVPSkillBase::DoForAtkCountTriggerAtDamageEnd(PVPEntity& atk, const PVPEntity& def) {
    if (AtkCountTriggerType != Trigger::DecreaseActiveSkillCDWhenKillEnemy || !def.IsDead()) return;
    PVPSkillBase* active = atk.SkillData() ? atk.SkillData()->ActiveSkill() : nullptr;
    if (active) active->DecreaseCD(static_cast<float>(AtkCountTrigger) * 0.01f, atk);
}

void PVPSkillBase::DoAddBuff(PVPEntity& atk, PVPEntity& def, bool isDodge, PVPDatas& datas) {
    switch (AtkCountTriggerType) {
    case Trigger::HitBuff:
    case Trigger::AddBuffOrAddDamage:
    case Trigger::AddBuffIfTargetHasDebuff:
        return; // they come with the damage
    case Trigger::AddBuffWhenKillEnemy:
        if (!def.IsDead() || !IsHasCDPointData()) return;
        for (PVPEntity* target : PVPTargetMgr::Instance().GetTargets(atk, GetCDPointValue(0), datas, false)) {
            for (const int id : Config().buffArr)
                BuffMgr::AddBuff(id, atk, *target, this, datas);
        }
        return;
    default:
        if (isDodge && atk.Side() != def.Side()) return;
        BuffMgr::AddBuffByCastTarget(SkillConfigId, atk, def, this, datas);
    }
}

void PVPSkillBase::AddHpToWeakestAllyByAtk(PVPEntity& atk, PVPDatas& datas) {
    PVPEntity* ally = PVPTargetMgr::Instance().GetLowestSameSideEntity(atk, datas);
    if (!ally) return;
    UtilBattle::LogDebug("[DoDamage] AddHpToWeakestAllyByAtk");
    const int amount = TruncToInt(Config().consumehp * static_cast<float>(atk.PhysicalAttack()) * 0.01f);
    PVPDamageUtil::Instance().Note(&atk, ally, amount, this, false);
}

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
            if (buff->IsDebuff && buff->BuffOwnerAttr) CacheBuff(buff, *holder);
        }
    }
    if (_cacheBuffSelect.empty()) return AddHpToWeakestAllyByAtk(atk, datas);
    const int index = PVPRndUtil::RangeIncludeEnd(0, static_cast<int>(_cacheBuffSelect.size()) - 1);
    const std::shared_ptr<Buff> buff = At(_cacheBuffSelect, index).lock();
    ComBuff* holder = At(_cacheComBuff, index).get();
    if (buff && holder) holder->RemoveBuff(*buff, buff->BuffOwnerAttr.get(), datas);
}

const LaterAttackConfig* PVPSkillBase::GetSecondAttackConfig() const {
    if (mRenderConfig && !mRenderConfig->LaterAttackConfigs.empty()) {
        return &mRenderConfig->LaterAttackConfigs.front();
    }
    Logger::LogError("技能" + ToText(SkillConfigId) + "没有二段攻击表现配置");
    return nullptr;
}

void PVPSkillBase::DoSecondAttack(PVPDatas& datas) {
    const LaterAttackConfig* config = GetSecondAttackConfig();
    if (!config || !SourceEntity || IsBrokenOff(*SourceEntity) || CDPointDataCount() < 2) return;
    PVPEntity& owner = *SourceEntity;
    PVPSkillMgr::SelectTargetsByCastSkill(TargetList, GetCDPointValue(0), owner, datas);
    for (const int id : TargetList) {
        PVPBulletUtil::CreateBullet(owner, id, GetCDPointValue(1), *this, ePVPBulletType::Attack,
                                    config->Bullet.Point, &config->Bullet, datas, 0)
            ->IsSecondAttack = true;
    }
    PVPController& controller = PVPController::Instance();
    PVPEntity* first = TargetList.empty() ? nullptr : datas.Get(TargetList.front());
    for (const SkillFxConfig& fx : config->FxList) {
        PVPEntityEffect* effect = controller.GetEffectAttrFxConfig(fx);
        if (!effect) return;
        controller.CreateBattleEffect(effect, &owner, first, {}, this, RenderFactor);
        if (first) effect->BaseData().TargetPosition = first->Position();
        effect->AttackerId = owner.ID();
    }
}

} // namespace Orvan
