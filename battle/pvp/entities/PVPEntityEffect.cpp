/*
 * Prepares effects for display and turns their times from seconds into frames. After SetData, one
 * of the two Init methods fills in path, chase settings and times, then SetSpeedFactor fixes the
 * frame at which the effect ends. AddDelay belongs between those two steps, because Init
 * overwrites the delay and SetSpeedFactor reads it.
 */
#include "battle/pvp/entities/PVPEntityEffect.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/ai/PVPAI.h"
#include "battle/shared/UtilBattle.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

ORVAN_DEFINE(PVPEntityEffect)

void PVPEntityEffect::SetData(int id, PVPDatas&) {
    Category = eEntityCategory::Effect;
    AddKept(mPVPComBaseData);
    AddKept(mComBasicData).SetData(eAttribute::Scale, 1);
    AddKept(mTargetData);
    ConfigId = id;
    CheckAndAddComp<PVPComAI>()->AI = &PVPAIMgr::EffectAI;
}

void PVPEntityEffect::InitWithConfigId(int configId) {
    const auto* row = Config::ConfigMgr::GetEffectConfig().GetItem(configId);
    if (!row) return;
    BaseData().Path = UtilBattle::GetEffectPath(configId);
    configDelay = row->delayTime;
    configTime = UtilBattle::GetEffectTime(row->res);
    UseDirectionBySide = row->dirSide == 1;
    chaseType = static_cast<eEffectChaseType>(row->type);
    ChaseTargetPoint = row->point;
    // One column serves two purposes: 1 turns the effect by side, higher values are a rotate
    // option, and lower ones leave the option unchanged.
    if (row->dirSide > 1) RatateOption = static_cast<eEffectRotateOption>(row->dirSide);
}

void PVPEntityEffect::InitWithFxConfig(const SkillFxConfig& fxConfig) {
    BaseData().Path = UtilBattle::GetEffectPathByResId(fxConfig.Res);
    configDelay = fxConfig.DelayTime;
    configTime = UtilBattle::GetEffectTime(fxConfig.Res);
    // Here zero switches this on, unlike the table row, where 1 does.
    UseDirectionBySide = !fxConfig.DirSide;
    chaseType = static_cast<eEffectChaseType>(fxConfig.ChaseType);
    ChaseTargetPoint = fxConfig.Point;
    RatateOption = static_cast<eEffectRotateOption>(fxConfig.RotationType);
}

void PVPEntityEffect::AddDelay(int frames) {
    configDelay += UtilBattle::GetSecondsByFrame(frames);
}

void PVPEntityEffect::SetSpeedFactor(float, int now) {
    SetDelayAndDisappear(configDelay, configTime, now);
}

void PVPEntityEffect::SetDelayAndDisappear(float delayTime, float time, int now) {
    DelayFrame = GetFrameByTime(delayTime);
    // The delay extends the life: at frame 100, 10 frames of delay and 40 of time end it at 150.
    BaseData().SetDisappear(now + GetFrameByTime(time) + DelayFrame);
}

} // namespace Orvan
