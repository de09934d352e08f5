/*
 * Sets up and steps the small components that hang on an entity: its AI, fear, blink, knock-back,
 * sweep and change of shape. The setup methods turn configured times into frames. Blink and shape
 * store end frames on the clock of the entity passed in, while the knock stores a number of
 * frames. Apart from the AI's Update, nothing here advances a state by itself.
 */
#include "battle/pvp/entities/PVPComponents.h"

#include <algorithm>
#include <array>

#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/ai/PVPAI.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/UtilGrid.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

ORVAN_DEFINE(PVPComAI)
ORVAN_DEFINE(PVPComBullet)
ORVAN_DEFINE(PVPComClone)
ORVAN_DEFINE(PVPComDamageHost)
ORVAN_DEFINE(PVPComDeadRevive)
ORVAN_DEFINE(PVPComFear)
ORVAN_DEFINE(PVPComFlashToTarget)
ORVAN_DEFINE(PVPComKnock)
ORVAN_DEFINE(PVPComScrape)
ORVAN_DEFINE(PVPComSheep)

void PVPComAI::Update(AttributeBase& data, int, IBattleData& datas) {
    // PVPEntity::IsMoving reads this name, so it must be stored on each run; without an AI the old
    // one stays.
    if (AI) CurrentName = AI->Run(static_cast<PVPEntity&>(data), static_cast<PVPDatas&>(datas));
}

void PVPComFear::InitFearCenter(const PVPEntity& entity) {
    FearCenter = entity.Position();
}

// The direction is normalized, so the target lies on the circle and not somewhere inside it: draws
// of 0.75 and 0.5 give x 0.5 and z 0, a point the full radius away along x. The order of the
// draws, x before z, is part of the result.
void PVPComFear::RandomTargetPos(float radius) {
    const float x = Lerp(-1, 1, PVPRndUtil::Value());
    const float z = Lerp(-1, 1, PVPRndUtil::Value());
    FearTargetPos = FearCenter + Vec3{x, 0, z}.Normalized() * radius;
}

// The end counts from the start: at frame 100, a delay of 10 frames and a duration of 20 give 110
// to 130. An empty list leaves TargetId as it was.
void PVPComFlashToTarget::InitData(const PVPEntity& atk, float startTime, float duration,
                                   const std::vector<int>& targetList) {
    StartTime = atk.Now() + GetFrameByTime(startTime);
    EndTime = StartTime + GetFrameByTime(duration);
    IsNeedCheck = true;
    if (!targetList.empty()) TargetId = targetList.front();
}

Vec3 PVPComFlashToTarget::GetFlashTargetPointAndInitLookPoint(const PVPEntity& entity,
                                                              const PVPDatas& datas) {
    const PVPEntity* target = datas.Get(TargetId);
    if (!target) return entity.BaseData().GetRenderPos();
    // Works with positions as the view shows them, not those of the fight. LookPos changes only
    // when there is a target.
    const Vec3 center = LookPos = target->BaseData().GetRenderPos();
    // Behind the target first, then around it, as an attacker sees it.
    constexpr std::array<Vec2, 8> kPlaces{
        {{-1, 0}, {-1, 1}, {-1, -1}, {0, -1}, {0, 1}, {1, -1}, {1, 0}, {1, 1}}};
    const float x = UtilGrid::GridSizeX, z = UtilGrid::GridSizeY;
    // Mirrors the places by side. With cells 2 wide and a target at x 10, the first try is x 8 for
    // one on the attacking side and x 12 for one on the other.
    const float way = target->Side() == eBattleSide::Attack ? x : -x;
    for (const Vec2 place : kPlaces) {
        const Vec3 pos{center.x + place.x * way, center.y, center.z + place.y * z};
        // Asks the target's own move component, so the target must be an entity that has one.
        if (target->MoveData()->IsCanMoveTo(pos.x, pos.z)) return pos;
    }
    return {center.x - x, center.y, center.z};
}

void PVPComKnock::SetKnockCfgID(int id, const PVPEntity& atk, const PVPEntity& target) {
    const auto* config = Config::ConfigMgr::GetKnock().GetItem(id);
    if (!config || KnockFrames > 0) return;
    // A weight equal to the configured one can still be thrown.
    if (target.GetBasicAddBuffData(eAttribute::KnockWeight) > config->weight) return;
    KnockStartPos = target.Position();
    // Subtracts the direction towards the attacker, which points the flight away from it: attacker
    // at x 0, target at x 4 and distance 3 end at x 7.
    KnockEndPos = KnockStartPos - (atk.Position() - KnockStartPos).Normalized() * config->distance;
    // KnockFrames above 0 is what marks a flight and keeps out a second knock; the total stays as
    // the measure of the whole way.
    KnockFrames = KnockTotalFrames = GetFrameByTime(config->totalTime);
    KnockCurve = PVPRenderCtrl::Instance().CreateCurveFromConfig(config->motionCurve);
    IsPulled = false;
}

// Empties the hit list too, so a component used again can hit the same entities.
void PVPComScrape::InitMoveCurve(int totalFrame, float moveSpeed) {
    ForwardFrames = totalFrame;
    MoveSpeed = moveSpeed;
    mAttackedList.clear();
}

bool PVPComScrape::IsAttacked(int id) const {
    return std::ranges::find(mAttackedList, id) != mAttackedList.end();
}

// SourceSkill isn't set here, though the effects of both turns are created with it.
void PVPComSheep::InitSheepData(int resId, int duration, int turnSheepFx, int turnBackFx, int scale,
                                const PVPEntity& entity) {
    ModelId = resId;
    StateEndFrame = entity.Now() + GetFrameByTime(static_cast<float>(duration));
    TurnSheepFx = turnSheepFx;
    TurnBackFx = turnBackFx;
    SheepScale = scale;
}

// Each call raises SheepStateCount by one and needs one RestoreShape to bring it back. The trigger
// and the count come before the check of the effect id, because an id of 0 drops just the effect.
void PVPComSheep::TurnSheep(PVPEntity& attr) {
    attr.QueueTrigger<TriggerChangeShape>();
    ++attr.SheepStateCount;
    if (TurnSheepFx == 0) return;
    PVPEffects::CreateFxAtPosById(&attr, attr.Position(), TurnSheepFx, SourceSkill.get());
}

void PVPComSheep::RestoreShape(PVPEntity& attr) {
    attr.QueueTrigger<TriggerShapeChangeBack>();
    --attr.SheepStateCount;
    if (TurnBackFx == 0) return;
    PVPEffects::CreateFxAtPosById(&attr, attr.Position(), TurnBackFx, SourceSkill.get());
}

} // namespace Orvan
