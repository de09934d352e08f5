/*
 * Runs the battle's timers off one frame counter. GetFrameInfo stamps a timer with the current
 * frame, and the timer then goes into the battle list or the screen list. Execute hands the same
 * frame to both, battle timers first. A timer tied to an entity swaps that frame for the entity's
 * own time.
 */
#include "battle/shared/BattleModel.h"

#include "battle/shared/AttributeBase.h"
#include "battle/shared/BattleFactory.h"
#include "battle/shared/BattleScreen.h"
#include "battle/shared/ConstPVP.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComRenderAnimEffect.h"

namespace Orvan {

ORVAN_DEFINE(BattleTimerInfo)

BattleModel BattleModel::mInstance;
BattleScreen BattleScreen::mNone;
BattleScreen* BattleScreen::mInstance = &BattleScreen::mNone;

// Null puts the do-nothing screen back, so Instance always has an object to refer to.
void BattleScreen::Use(BattleScreen* screen) {
    mInstance = screen ? screen : &mNone;
}

void BattleTimerInfo::SetSelfTimer(AttributeBase& entity, bool isGoingOn) {
    SelfTimer = &entity;
    mIsSelfTimed = true;
    mIsGoingOn = isGoingOn;
    // Replaces the battle frame set by GetFrameInfo, because the two clocks can't be compared.
    startFrame = entity.GetMyTimeNow();
}

void BattleTimerInfo::Do() {
    FrameInfo::Do();
    if (luaFunc) luaFunc();
}

void BattleTimerInfo::Execute(int now) {
    if (!mIsSelfTimed) {
        FrameInfo::Execute(now);
    } else if (const AttributeBase* entity = SelfTimer.get()) {
        // Read before the timer runs, as its handler may change the entity's state.
        const bool isAway = mIsGoingOn && entity->IsAway;
        FrameInfo::Execute(entity->GetMyTimeNow());
        // The entity's clock stands still, so an earlier start makes up for it: at time 110, a
        // start of 100 gives 10 frames and 99 gives 11.
        if (isAway) --startFrame; // one frame more the next time
    } else {
        // The entity is gone, so the timer ends without calling its handler.
        IsVaild = false;
    }
}

void BattleModel::SetBattleType(BattleType type) {
    Type = type;
    // Change the type through here: setting Type directly leaves this flag as it was.
    UtilBattle::IsPVE = type == BattleType::PVE;
}

void BattleModel::Execute() {
    mTimer.Execute(Now);
    mScreenTimer.Execute(Now);
}

void BattleModel::Clear() {
    // Must come before Now is set to zero, or the length of the battle is lost.
    LastEndTime = Now;
    mTimer.Clear();
    mScreenTimer.Clear();
    Now = 0;
    UINow = 0;
    LastAutoCastTimeInGuaJiScene = 0;
}

BattleTimerInfo* BattleModel::GetFrameInfo(int frame, TimeHandler handler, int count, Value data) const {
    BattleTimerInfo* info = BattleFactory::CreateTimerInfo();
    info->Id = UtilTime::GetId();
    info->frameInterval = frame;
    info->count = count;
    info->handler = std::move(handler);
    info->startFrame = Now;
    info->CallbackData = std::move(data);
    return info;
}

BattleTimerInfo* BattleModel::AddFrame(int frame, TimeHandler handler, const ScriptFunction& func, int count,
                                       Value callbackData) {
    BattleTimerInfo* info = GetFrameInfo(frame, std::move(handler), count, std::move(callbackData));
    info->luaFunc = func;
    mTimer.Add(info);
    return info;
}

int BattleModel::RunFrame(int frame, TimeHandler handler, Value data) {
    return AddFrame(frame, std::move(handler), {}, 1, std::move(data))->Id;
}

int BattleModel::RunFrame(int frame, std::function<void()> action) {
    return RunFrame(frame, TimeHandler([action = std::move(action)](const Value&) { action(); }));
}

int BattleModel::EveryFrame(int frame, TimeHandler handler, Value data) {
    return AddFrame(frame, std::move(handler), {}, -1, std::move(data))->Id;
}

int BattleModel::RunFrameWithSelfTimer(int frame, TimeHandler handler, Value data, AttributeBase& selfTimer,
                                       bool isGoingOn) {
    BattleTimerInfo* info = AddFrame(frame, std::move(handler), {}, 1, std::move(data));
    // The timer is already in the list but hasn't run yet, so its clock can still be exchanged.
    info->SetSelfTimer(selfTimer, isGoingOn);
    return info->Id;
}

int BattleModel::RunScreenFrame(int frame, std::function<void()> action) {
    const auto handler = [action = std::move(action)](const Value&) { action(); };
    BattleTimerInfo* info = GetFrameInfo(frame, TimeHandler(handler), 1, {});
    mScreenTimer.Add(info);
    return info->Id;
}

// An id doesn't tell which list holds its timer, so both are asked.
void BattleModel::RemoveTimer(int id) {
    mTimer.Remove(id);
    mScreenTimer.Remove(id);
}

void BattleModel::AddAnimEffect(AttributeBase& attr, int state, int effectId) {
    // Without the component the effect is dropped.
    if (auto* effects = attr.GetComp<ComRenderAnimEffect>()) effects->AddData(state, effectId);
}

void BattleModel::ResumePlay() {
    BattleScreen::Instance().SetTimeScale(1);
}

void BattleModel::SlowPlay() {
    BattleScreen::Instance().SetTimeScale(ConstPVP::SLOW_TIME_SCALE);
    BattleScreen::Instance().ClearHpBars();
}

} // namespace Orvan
