/*
 * Carries out the timed steps of a skill: showing effects, firing bullets singly, in bursts, as
 * missiles or in volleys, pushing targets and exploding. OnRunEvent gets the frames since the step
 * began and answers true once the step is finished. Steps that spread their bullets over several
 * calls keep an index and the next due frame between calls, so Reset has to run before each new
 * cast. The bullets go through tryCreateBullet, which adds the owner and the render data; effects
 * are made only while PVPController::IsRender is set.
 */
#include "battle/pvp/skills/PVPEvents.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPRenderEvents.h"
#include "battle/pvp/damage/PVPBulletUtil.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "battle/pvp/skills/SkillKinds.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/types/SkillRender.h"
#include "core/log/Logger.h"
#include "core/modules/ConstRenderEvent.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

namespace {

void FaceTo(PVPEntity& entity, int target, PVPDatas& datas) {
    if (!PVPController::IsRender) return; // saves making what nobody would read
    entity.HandleRenderEvent(ConstRenderEvent::ForceFace, Value::Box(FacingData{true, target, &datas}));
}

} // namespace

// Keeps the effect in step with a faster or slower attack. At attack speed 2 the RenderFactor of a
// normal skill is 0.5, so start frame 30 becomes 15. Effects built from a configuration start at 0
// at any speed.
int PVPEventCreateAttackEffect::StartFrame() const {
    return TruncToInt(Owner->RenderFactor * static_cast<float>(PVPEvent::StartFrame()));
}

bool PVPEventCreateAttackEffect::OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int,
                                            PVPDatas& datas) {
    if (!PVPController::IsRender) return true;
    // An effect that stays on the victims is made once for each target; other kinds appear once,
    // for the first target. An empty list makes none.
    const bool isForAll =
        fxConfig && fxConfig->ChaseType == static_cast<int>(eEffectChaseType::NoChaseAndHit);
    for (const int id : targetList) {
        CreateAttackEffect(&entity, datas.Get(id), *Owner, idEffect, fxConfig);
        if (!isForAll) break;
    }
    return true;
}

void PVPEventCreateAttackEffect::CreateAttackEffect(PVPEntity* atk, PVPEntity* def, PVPSkillBase& Owner,
                                                    int idEffect, const SkillFxConfig* fxConfig) {
    if (!PVPController::IsRender) return;
    PVPEntityEffect* effect =
        fxConfig ? PVPEffects::GetEffectAttrFxConfig(*fxConfig) : PVPEffects::GetEffectAttrById(idEffect);
    if (!effect) return;
    const eEffectChaseType type = effect->chaseType;
    const bool isOnTarget = type == eEffectChaseType::ChaseHit || type == eEffectChaseType::NoChaseAndHit ||
                            type == eEffectChaseType::ChaseHitFollowDir;
    // An active skill without a target drops an effect that needs one. The effect has already been
    // taken from PVPEffects at this point, so it must be disposed of before returning. Other skill
    // types go on with a null def.
    if (!def && isOnTarget && Owner.SkillType == static_cast<int>(eSkillType::PVPActiveSkill)) {
        Logger::LogInfo("没有特效要求的目标：取消显示" + effect->BaseData().Path);
        BattleFactory::Dispose(*effect);
        return;
    }
    const float speed = Owner.IsNormalSkill() ? Owner.RenderFactor : 1;
    PVPEffects::CreateBattleEffect(effect, atk, def, {}, &Owner, speed);
    if (def) effect->BaseData().TargetPosition = def->Position();
    if (atk) effect->AttackerId = atk->ID();
}

PVPEntityBullet* PVPEventCreateBullet::tryCreateBullet(PVPEntity& attack, int targetId, int bulletID,
                                                       PVPDatas& datas) const {
    return PVPBulletUtil::CreateBullet(attack, targetId, bulletID, *Owner, BulletType, hangingPoint,
                                       mBulletRenderConfig, datas, 0);
}

bool PVPEventCreateBullet::OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int,
                                      PVPDatas& datas) {
    const int every = Owner->AtkCountTrigger;
    // Zero is tested apart because the remainder by 0 is undefined. With a trigger of 3, the casts
    // counted 3, 6 and 9 fire the whole bulletList. Cast raises CastCount before the events run,
    // so the first cast is already number 1.
    const bool isBurst = Owner->AtkCountTriggerType == eAttackCountTrigger::TriggerMultipleAttack &&
                         (every == 0 ? Owner->CastCount == 0 : Owner->CastCount % every == 0);
    for (const int id : targetList) {
        if (isBurst) {
            CreateMultipleBullet(entity, id, datas);
        } else {
            tryCreateBullet(entity, id, idBullet, datas);
        }
    }
    Owner->OnAttackTargets(targetList);
    Owner->IntervalDelHp = 0;
    return true;
}

// Schedules one shot for each entry of bulletList. With an interval of 5 frames, three bullets get
// the delays 0, 5 and 10.
void PVPEventCreateBullet::CreateMultipleBullet(PVPEntity& attack, int targetId, PVPDatas& datas) const {
    const int interval = GetFrameByTime(Owner->Config().attackInterval);
    int delay = 0;
    for (const int bullet : Owner->Config().bulletList) {
        // KeepSkill holds the skill until the last shot has run, even if the hero loses it
        // meanwhile. The entity and datas are captured by address and must outlive the timer.
        // DeathCount is noted now, so a hero who dies and is revived between two shots does not go
        // on firing; the shot with delay 0 skips that check.
        const auto shoot = [this, skill = KeepSkill(Owner), en = &attack, deaths = attack.DeathCount,
                            targetId, bullet, delay, &datas](const Value&) {
            if (delay == 0 || !skill->IsBrokenOff(*en, deaths)) tryCreateBullet(*en, targetId, bullet, datas);
        };
        BattleModel::Instance().RunFrameWithSelfTimer(delay, shoot, {}, attack);
        delay += interval;
    }
}

PVPEventCreateMissileBullet::PVPEventCreateMissileBullet(int idBullet, ePVPBulletType bulletType,
                                                         int hangingPoint, float bulletInterval,
                                                         const BulletRenderConfig* render)
    : PVPEventCreateBullet(idBullet, bulletType, hangingPoint, render),
      bulletInterval(GetFrameByTime(bulletInterval)) {}

void PVPEventCreateMissileBullet::Reset() {
    PVPEventCreateBullet::Reset();
    _indexBullet = 0;
    // The first missile waits one interval as well: with 4 frames they leave at 4, 8 and 12.
    _nextFrame = bulletInterval;
}

// The order is fixed here, once for each cast, and kept in _targetList; OnRunEvent ignores the
// list it is given. The owner has to be a PVPSkillMissileAttack.
void PVPEventCreateMissileBullet::OnEventBegin(PVPEntity&, std::vector<int>& targetList, PVPDatas&) {
    Cast<PVPSkillMissileAttack>(*Owner).GenRandomizeList(targetList, _targetList);
}

bool PVPEventCreateMissileBullet::OnRunEvent(PVPEntity& entity, const std::vector<int>&,
                                             int frameSinceEventStart, PVPDatas& datas) {
    // Without targets the step is over at once, which also keeps the index below from reaching
    // into an empty list.
    if (_targetList.empty()) return true;
    if (frameSinceEventStart < _nextFrame) return false;
    tryCreateBullet(entity, _targetList[_indexBullet++], idBullet, datas);
    _nextFrame += bulletInterval;
    return _indexBullet >= _targetList.size();
}

namespace {

// The list must not be empty: its last index would be -1. Callers check this first.
int DrawTarget(const std::vector<int>& targetList) {
    return At(targetList, PVPRndUtil::Range(static_cast<int>(targetList.size()) - 1));
}

} // namespace

// Has to run before Reset, which needs _hasDiffirentBullet to choose the first due frame. A filled
// bulletList sets both the kinds and the number of volleys; otherwise VolleyCount gives the
// number.
void PVPEventMultipleBullet::LoadConfig() {
    const auto& row = Owner->Config();
    _isRandomTarget = !row.cdPoint.empty() && row.cdPoint.front() == 1;
    bulletInterval = GetFrameByTime(row.attackInterval);
    _hasDiffirentBullet = !row.bulletList.empty();
    bulletCount = _hasDiffirentBullet ? static_cast<int>(row.bulletList.size()) : Owner->VolleyCount();
}

void PVPEventMultipleBullet::Reset() {
    PVPEventCreateBullet::Reset();
    _indexBullet = _nextFrame = 0;
    const BulletRenderConfig* render = Owner->GetMainBulletRenderData();
    if (render && !_hasDiffirentBullet) {
        _nextFrame = GetFrameByTime(render->DelayTime);
    } else {
        _calcNextFrame();
    }
}

// Equal bullets add a fixed interval to the last due frame. Different bullets read times counted
// from the start: with 0.2 and 0.5 seconds the second leaves at 0.5, not 0.7. Bullets beyond the
// end of the list keep the old due frame and so leave on the next calls, one for each.
void PVPEventMultipleBullet::_calcNextFrame() {
    const std::vector<float>& intervals = Owner->Config().bulletInterval;
    if (!_hasDiffirentBullet) {
        _nextFrame += bulletInterval;
    } else if (_indexBullet < static_cast<int>(intervals.size())) {
        _nextFrame = GetFrameByTime(At(intervals, _indexBullet));
    }
}

void PVPEventMultipleBullet::OnEventBegin(PVPEntity& entity, std::vector<int>& targetList, PVPDatas& datas) {
    // The target is drawn before FaceTo looks at IsRender, so a battle that is not shown uses up
    // the same random numbers.
    if (!targetList.empty()) FaceTo(entity, DrawTarget(targetList), datas);
}

bool PVPEventMultipleBullet::OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList,
                                        int frameSinceEventStart, PVPDatas& datas) {
    Owner->BulletCount = bulletCount;
    if (frameSinceEventStart < _nextFrame) return false;
    if (_hasDiffirentBullet) idBullet = At(Owner->Config().bulletList, _indexBullet);
    if (!_isRandomTarget) {
        for (const int id : targetList)
            tryCreateBullet(entity, id, idBullet, datas)->Index = _indexBullet;
    } else if (!targetList.empty()) {
        const int id = DrawTarget(targetList);
        tryCreateBullet(entity, id, idBullet, datas)->Index = _indexBullet;
        FaceTo(entity, id, datas);
    }
    // The end is tested after the shot, so even a count of 0 gives one volley. Volleys count
    // without targets too, and the step still ends.
    if (++_indexBullet >= bulletCount) return true;
    _calcNextFrame();
    return false;
}

// Moves each target one step to the left on every call, in its own position and in its move data,
// so that both agree. Frame 200 still answers false; 201 pushes once more and ends the step.
bool PVPEventKnock::OnRunEvent(PVPEntity&, const std::vector<int>& targetList, int frameSinceEventStart,
                               PVPDatas& datas) {
    constexpr int kFrames = 200;
    for (const int id : targetList) {
        PVPEntity* target = datas.Get(id);
        if (!target) continue;
        const Vec3 pos = target->Position() + Vec3::Left;
        target->InitPos(pos);
        if (target->MoveData()) target->MoveData()->UpdatePos(pos.x, pos.z);
    }
    return frameSinceEventStart > kFrames;
}

bool PVPEventSelfExplode::OnRunEvent(PVPEntity& entity, const std::vector<int>& targetList, int,
                                     PVPDatas& datas) {
    const float attack = Owner->Config().consumehp * static_cast<float>(entity.MaxHp()) / 100;
    // Saved only while it is 0, so a second run does not take the raised attack for the original
    // one. With consumehp 30 and 2000 maximum HP, the attack becomes 600 before the bullets are
    // made.
    if (!entity.AttackBeforeExplosion) {
        entity.AttackBeforeExplosion = entity.GetBasicData(eAttribute::PhysicalAttack, 0);
    }
    entity.SetPhysicalAttack(TruncToInt(attack));
    for (const int id : targetList)
        tryCreateBullet(entity, id, idBullet, datas);
    return true;
}

} // namespace Orvan
