/*
 * Turns rows of the buff table into buffs and hands them to their targets. An add by id picks the
 * target, then runs at once or after the row's delay; in both cases `DelayAddBuff` looks the
 * entities up, asks for immunity, builds the buff and passes it on to the target's `ComBuff`. The
 * functions for skills only choose which ids to add and end in the same path. Building and handing
 * over are separate steps: the row's values and actions come first, then the source, its hit and
 * its rate.
 */
#include "battle/shared/buffs/BuffMgr.h"

#include "base/Number.h"
#include "battle/shared/BattleModel.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffBase.h"
#include "battle/shared/buffs/BuffKinds.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/skills/SkillBase.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "battle/types/Attribute.h"
#include "core/log/Logger.h"
#include "core/util/UtilObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using Config::ConfigMgr;

namespace {

// An add that may wait. The entities are looked up again when its time has come: those that have left the
// battle get no buff.
struct DelayStruct {
    // Entities are held by id because they may be gone when a delay ends, while the skill is kept
    // alive by its shared pointer. The row and `datas` are plain references, so both must outlive
    // the wait.
    int id;
    int attackerId, defenseId, targetId;
    std::shared_ptr<ISkillAdpator> sourceSkill;
    const Config::ConfigItemCfgBuff& item;
    IBattleData& datas;
    int ForceDuration;

    void DelayAddBuff() const;
    void Drop(std::string_view whoIsGone) const;
};

bool IsGone(const AttributeBase* entity) {
    return !entity || entity->IsDestory;
}

// That somebody leaves while a buff waits is a part of every fight.
void DelayStruct::Drop(std::string_view whoIsGone) const {
    // Only an add without delay is worth a warning, since there everybody should still be present.
    if (item.delay > 0) return;
    Logger::LogWarningOnce(fmt::format("buff {} is dropped: its {} is not in the battle", id, whoIsGone));
}

void DelayStruct::DelayAddBuff() const {
    // The target only has to be found. Whether a deleted one still takes the buff is decided at
    // the hand-over by `IsCanAddToAll`.
    AttributeBase* target = datas.GetAnyEntity(targetId);
    if (!target) return Drop("target");
    ITowerBattle* towers = IBattle::Towers();
    // Immunity is asked before the buff is built, because building it may already run the row's
    // actions. It is also asked after the delay, so what counts is the target's state on arrival.
    if (towers && towers->IsImmune(*target, item.type)) return;
    if (target->ImmumeControl() && ComBuff::IsControllBuff(item.type))
        return Logger::LogError("免疫控制buff " + ToText(id) + "  buff类型 " + ToText(item.type));
    AttributeBase* attacker = datas.GetAnyEntity(attackerId);
    AttributeBase* defense = datas.GetAnyEntity(defenseId);
    if (IsGone(attacker)) return Drop("attacker");
    if (IsGone(defense)) return Drop("defender");
    const bool isShowTip = !sourceSkill || sourceSkill->IsShowNormalBuffTip();
    // The start time comes from the target's own clock, read now and not when the delay began.
    const std::shared_ptr<Buff> buff = BuffMgr::GetBuff(id, target->GetMyTimeNow(), isShowTip, *attacker,
                                                        *defense, sourceSkill.get(), datas, ForceDuration);
    if (buff) BuffMgr::AddBuff(buff, sourceSkill.get(), *attacker, *defense, *target, datas);
}

} // namespace

void BuffMgr::AddBuff(int id, AttributeBase& attacker, AttributeBase& defense, ISkillAdpator* sourceSkill,
                      IBattleData& datas, int forceDuration, AttributeBase* forceTarget) {
    const Config::ConfigItemCfgBuff* row = ConfigMgr::GetBuffConfig().GetItemNoCheck(id);
    if (!row) return Logger::LogError("没有配置，不加buff" + ToText(id));
    // `forceTarget` goes before the row's choice; otherwise 0 in `targetSelect` means the attacker
    // and any other value the defender.
    AttributeBase& target = forceTarget ? *forceTarget : row->targetSelect != 0 ? defense : attacker;
    // A negative `targetType` accepts every target. This is tested once, before the delay, and not
    // again on arrival.
    if (row->targetType >= 0 &&
        TruncToInt(target.GetBasicData(eAttribute::DefenseStateAttribute, 0)) != row->targetType)
        return;

    const DelayStruct add{id,   attacker.ID(), defense.ID(), target.ID(), Keep(sourceSkill),
                          *row, datas,         forceDuration};
    if (row->delay > 0) {
        // A hero's delay counts the hero's own frames, and goes on when the hero has left the field. Then it
        // is for those who are still there: on the others the buff would never end.
        const auto arrive = [add, from = Ref(&attacker), to = Ref(&target)](const Value&) {
            if (!from->IsAway || (to && !to->IsAway)) add.DelayAddBuff();
        };
        constexpr bool isGoingOn = true;
        BattleModel::Instance().RunFrameWithSelfTimer(UtilBattle::GetFrameByTime(row->delay), arrive, {},
                                                      attacker, isGoingOn);
        return;
    }

    // Buffs that add each other would never end.
    constexpr int kMostNested = 32;
    static int nested = 0;
    // Counts adds that run inside one another, as when buff A adds B and B adds A: the 33rd is
    // refused. Adds with a delay have returned before this point and are not counted.
    if (nested >= kMostNested) return Logger::LogError("buffs add each other without end: " + ToText(id));
    // The destructor lowers the count on every way out, also when a calculation throws. A count
    // left too high would in time block all adds without delay.
    struct Nesting {
        Nesting() { ++nested; }
        ~Nesting() { --nested; }
    } nesting;
    add.DelayAddBuff();
}

// Channels go from 0..255 to 0..1, so 255 becomes 1 and 51 becomes 0.2. Without a colour row
// `ColTo` keeps its default, and fade times of 0 or less become 2.
static ShaderDataPtr TintOf(const Config::ConfigItemCfgBuff& row, int duration) {
    auto tint = std::make_shared<ShaderData>();
    if (const auto* color = ConfigMgr::GetBuffColorConfig().GetItem(row.effectColor)) {
        const auto channel = [](int value) { return static_cast<float>(value) / 255; };
        tint->ColTo = {channel(color->r), channel(color->g), channel(color->b), channel(color->a)};
    }
    tint->PreInterval = row.colorPreTime > 0 ? row.colorPreTime : 2;
    tint->SurInterval = row.colorSurTime > 0 ? row.colorSurTime : 2;
    tint->Duration = static_cast<float>(duration);
    return tint;
}

std::shared_ptr<Buff> BuffMgr::GetBuff(int id, int now, bool showBuffTip, AttributeBase& atkPlayer,
                                       AttributeBase& defPlayer, ISkillAdpator* sourceSkill,
                                       IBattleData& datas, int forceDuration) {
    const Config::ConfigItemCfgBuff* row = ConfigMgr::GetBuffConfig().GetItem(id);
    if (!row) return nullptr;
    // A forced duration is already in frames and is taken as it is, even 0; only -1 falls back to
    // the row's time, which has to be converted.
    const int duration = forceDuration != -1 ? forceDuration : UtilBattle::GetFrameByTime(row->duration);
    const std::shared_ptr<BuffBase> buff = GetBuff(
        duration, now, UtilBattle::GetFrameByTime(row->interval), static_cast<eMathType>(row->mathType),
        row->value, row->type, id, static_cast<eBuffExecuteType>(row->buffType), atkPlayer);
    buff->SourceSkill = Keep(sourceSkill);
    buff->IsEffectTakeTurn = row->IsFxTakeTurn != 0;
    buff->AnimationState = row->state;
    buff->OverlayType = row->overlayType;
    buff->Limit = row->limit;
    buff->IsDebuff = row->debuff == 1;
    buff->IsDebuffHP = row->debuffHP == 1;
    buff->IsControllBuff = row->controllBuff == 1;
    // The column works the other way round than its name: 0 shows the icon, any other value hides
    // it.
    buff->IsDisplayIcon = row->isDisplayIcon == 0;
    buff->IsCanAddToAll = row->IsCanAddToAll == 1;
    // Without a rule row for the overlay type the buff keeps its default rule.
    if (const auto* rule = ConfigMgr::GetBuffRuleConfig().GetItem(row->overlayType))
        buff->OverlayRuleType = static_cast<eBuffRuleType>(rule->type);
    buff->Priority = row->priority;
    buff->Scale = row->scale;
    buff->ExitFxId = row->exitFx;
    buff->EnterFxId = row->enterFx;
    if (showBuffTip) buff->buffTip = row->tip;
    if (row->overlayType == eOverlayType::IgnoreBuffByOverlayList) buff->ListIgnore = row->ignoreBuff;
    if (row->effectColor > 0) buff->EffectColor = TintOf(*row, duration);
    // Must follow the copying above: the actions change the new buff itself, and the row's plain
    // values would overwrite their work. The kind reads its own columns last.
    buff->ExeAction(*row, defPlayer, datas);
    buff->InitConfig(*row);
    return buff;
}

std::shared_ptr<BuffBase> BuffMgr::GetBuff(int duration, int now, int interval, eMathType mathType,
                                           float value, int eAttr, int id, eBuffExecuteType exeBuff,
                                           AttributeBase& atkPlayer) {
    std::shared_ptr<BuffBase> buff =
        BuffKinds::Of(eAttr)(duration, now, interval, mathType, value, eAttr, id);
    buff->InitAttacker(atkPlayer);
    buff->ExecuteTypeBuff = exeBuff;
    // Puts the last run far into the past, so the interval counts as over at the first check. The
    // plain repeated type starts from `now` instead and waits one full interval first.
    if (exeBuff == eBuffExecuteType::ContinuedExecuteAndFirstExecute) buff->LastTime = -100000;
    if (exeBuff == eBuffExecuteType::ContinuedExecute) buff->LastTime = now;
    return buff;
}

// Completes the buff before the holder gets it. Without a source skill, `Damage` and `ValueRate`
// keep their defaults and the attacker is the source.
void BuffMgr::AddBuff(const std::shared_ptr<Buff>& buff, ISkillAdpator* sourceSkill, AttributeBase& attacker,
                      AttributeBase& defense, AttributeBase& target, IBattleData& datas) {
    if (target.IsDelete && !buff->IsCanAddToAll) return;
    buff->SourceAttr = &attacker;
    if (sourceSkill) {
        AttributeBase* tower = IBattle::Heroes() ? nullptr : sourceSkill->GetSource();
        if (tower) buff->SourceAttr = tower; // behind its bullets and areas
        // The hit is worked out once, from the attacker and defender given here, even when a tower
        // has just become the source.
        buff->Damage = GetDamage(sourceSkill->GetDamageType(), attacker, defense);
        // Only buffs that run repeatedly take the attacker's rate. It is read once, so a later
        // change of the attacker's rate does not reach this buff through here.
        if (buff->ExecuteTypeBuff != eBuffExecuteType::Once &&
            buff->ExecuteTypeBuff != eBuffExecuteType::BuffValue)
            buff->ValueRate = attacker.DotIncreaseRate();
    }
    if (ComBuff* holder = target.GetBuff()) {
        holder->AddBuff(buff, target, datas);
    } else {
        Logger::LogError("target" + target.ToText() +
                         "没有buff组件  配置错误 buff Id :" + ToText(buff->BuffConfigId));
    }
}

int BuffMgr::GetDamage(eAttackDamageType damegeType, AttributeBase& attacker, AttributeBase& defense) {
    return IBattle::Get().GetHitDamage(damegeType, attacker, defense);
}

// The total belongs to the attribute, so it includes what other buffs with the same key give. An
// unknown id yields 0.
float BuffMgr::GetCurBuffValue(int buffId, AttributeBase& entity) {
    const Config::ConfigItemCfgBuff* row = ConfigMgr::GetBuffConfig().GetItem(buffId);
    return row ? entity.GetBuffValue(row->type) : 0;
}

// Adds in the order of the row; an id that is refused does not keep the later ones from being
// added.
static void AddAll(std::span<const int> ids, AttributeBase& attacker, AttributeBase& defense,
                   ISkillAdpator* skill, IBattleData& datas) {
    for (const int id : ids)
        BuffMgr::AddBuff(id, attacker, defense, skill, datas);
}

void BuffMgr::AddBuffByCastTarget(int skillId, AttributeBase& attacker, AttributeBase& defense,
                                  ISkillAdpator* skillSource, IBattleData& datas) {
    const Config::ConfigItemCfgSkill* row = ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!row) return;
    // A source that is no `SkillBase`, or none at all, uses the row's list unchanged; a
    // `SkillBase` may answer with another list.
    const SkillBase* skill = As<SkillBase>(skillSource);
    for (const int id : skill ? skill->GetHitBuffs(row->buffArr) : row->buffArr) {
        AddBuff(id, attacker, defense, skillSource, datas);
        // Sent once for each id in the list, also when the add is still waiting for its delay or
        // was refused.
        attacker.SendTrigger<TriggerTimeDamageAddBuff>(datas, &defense);
    }
}

void BuffMgr::AddBuffBySkillBefore(int skillId, AttributeBase& attacker, AttributeBase& defense,
                                   ISkillAdpator* skillSrc, IBattleData& datas) {
    if (const auto* row = ConfigMgr::GetSkillConfig().GetItem(skillId))
        AddAll(row->buffBefore, attacker, defense, skillSrc, datas);
}

void BuffMgr::AddBuffByKillMonster(int skillId, AttributeBase& attacker, AttributeBase& defense,
                                   ISkillAdpator* skillSrc, IBattleData& datas) {
    if (const auto* row = ConfigMgr::GetSkillConfig().GetItem(skillId))
        AddAll(row->killbuffArr, attacker, defense, skillSrc, datas);
}

// Also -1 for an unknown skill or an empty target list. No random number is drawn in these cases,
// and a count of 0 would give the range 0 to -1.
int BuffMgr::DrawRndTarget(int skillId, int count) {
    const Config::ConfigItemCfgSkill* row = ConfigMgr::GetSkillConfig().GetItem(skillId);
    if (!row || row->rndBuff.IsNone() || count == 0) return -1;
    return PVPRndUtil::RangeIncludeEnd(0, count - 1);
}

void BuffMgr::AddRndBuffs(int skillId, AttributeBase& attacker, AttributeBase& target, ISkillAdpator* skill,
                          IBattleData& datas) {
    // Relies on `DrawRndTarget` having found this row, so it must not be called without that step.
    // A value that is not a list adds nothing.
    const ValueList* ids = ConfigMgr::GetSkillConfig().GetItem(skillId)->rndBuff.AsList();
    if (!ids) return;
    for (const Value& id : *ids)
        AddBuff(UtilObject::ToInt(id), attacker, target, skill, datas);
}

void BuffUtil::RemoveRandomAllyDebuff(AttributeBase& entity, IBattleData& datas) {
    IHeroBattle* heroes = IBattle::Heroes();
    if (!heroes) return;
    std::vector<AttributeBase*> allies = heroes->GetHeroes(entity.GetSide());
    // Allies without debuffs leave the list before the draw, so the draw can't be wasted on them:
    // if two of five have debuffs, it picks 0 or 1. This also ensures that the chosen one has a
    // buff holder, which the last line uses unchecked.
    std::erase_if(allies, [](AttributeBase* ally) {
        const ComBuff* holder = ally->GetBuff();
        return !holder || !holder->HasOwnedDebuff();
    });
    if (allies.empty()) return;
    AttributeBase& ally = *At(allies, PVPRndUtil::RangeIncludeEnd(0, static_cast<int>(allies.size()) - 1));
    ally.GetBuff()->ClearDeBuff(ally, datas);
}

} // namespace Orvan
