/*
 * Creates the end points of the paths and passes damage, protection, skills and bubbles on to
 * them. PathToEndPoints serves the lookups by path, while EndPointList keeps each one added. Calls
 * for a single path go through Find and quietly do nothing when it has no end point. AddSkill and
 * AddBubbleEvent reach just those end points that exist at the time, so AddEndPointAttribute has
 * to come first.
 */
#include "battle/pve/map/EndPointsMgr.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/behaviour/skills/kinds/ShotSkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/BattleFactory.h"
#include "core/log/Logger.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

void EndPointsMgr::AddEndPointAttribute(int path, int maxHp, const Vec3& point) {
    auto* endPoint = BattleFactory::Create<AttributeEndPoint>();
    // InitAttri runs before the setters, so that it cannot overwrite the values given here.
    endPoint->InitAttri(0);
    endPoint->Side = eBattleSide::Defense;
    endPoint->SetAttackType(3);
    endPoint->InitHp(maxHp);
    endPoint->SetPosCurrent(point);
    endPoint->PathIndex = path;
    endPoint->Source = endPoint;
    // A second end point for the same path is logged but still added: lookups by path then find
    // the newer one, and EndPointList holds both.
    if (PathToEndPoints.Contains(path)) {
        Logger::LogError(fmt::format("error path {} hp {} point {}", path, maxHp, ToText(point)));
    }
    PathToEndPoints.Set(path, endPoint);
    EndPointList.push_back(endPoint);
}

AttributeEndPoint* EndPointsMgr::Find(int path) const {
    const Ref<AttributeEndPoint>* endPoint = PathToEndPoints.Find(path);
    return endPoint ? endPoint->get() : nullptr;
}

// Unlike Find it logs a missing end point, but the result is null all the same and must be
// checked.
AttributeEndPoint* EndPointsMgr::operator[](int path) const {
    AttributeEndPoint* endPoint = Find(path);
    if (!endPoint) Logger::LogError(fmt::format("没有终点 {}{}", path, BattleProxy::Instance().BrushInfo));
    return endPoint;
}

void EndPointsMgr::UpdateEndPointHp(int path, int curHp) {
    if (AttributeEndPoint* endPoint = Find(path)) IBattleViews::Get().SetEndPointHp(*endPoint, curHp);
}

void EndPointsMgr::DamageEndPoint(int path) {
    if (AttributeEndPoint* endPoint = Find(path)) endPoint->OnDamaged();
}

void EndPointsMgr::SetShowEndPoint(bool show) {
    for (const auto& [path, endPoint] : PathToEndPoints)
        IBattleViews::Get().SetShowEndPoint(*endPoint, show);
}

void EndPointsMgr::OnProtectTrigger(int path, bool isFirstProtect) {
    if (AttributeEndPoint* endPoint = Find(path)) CreateProtectEffect(*endPoint, isFirstProtect);
}

// Serves NPCs as well as end points. The first protection adds an effect that stays and tells the
// Lua side, even if that effect could not be made; the hit effect is created at each call.
void EndPointsMgr::CreateProtectEffect(AttributeEntity& entity, bool isFirstProtect) {
    constexpr int kLasting = 6000, kHit = 6001;
    if (isFirstProtect) {
        if (AttributeEffect* effect = UtilEffect::CreateEffectForAttr(kLasting, &entity))
            effect->SetAsNotDisapear();
        Facade::DispatchLuaCtrl(ConstCtrl::OnEndPointProtect, entity.GetCategoryType());
    }
    UtilEffect::CreateEffectForAttr(kHit, &entity);
}

void EndPointsMgr::AddSkill(int skillId, eSkillTriggerType type) {
    // The skill is requested anew for each end point, since ActivePos is set to the place of that
    // one. An id that yields no skill adds nothing.
    for (const auto& [path, endPoint] : PathToEndPoints)
        if (const auto skill = SkillMgr::Instance().GetSkill(skillId)) {
            // A barrage falls on the wall itself. Sweeps go from there to somewhere else.
            if (As<SkillMultipleAOE>(skill.get())) skill->ActivePos = endPoint->PosCurrent();
            endPoint->Skills->AddSkill(type, skill);
        }
}

// Each end point gets the full set: two end points and three units make six calls.
void EndPointsMgr::AddBubbleEvent(const BubbleData* bubbles) {
    if (!bubbles) return;
    for (const auto& [path, endPoint] : PathToEndPoints)
        for (const BubbleUnit& unit : bubbles->BubbleUnits)
            SpeechBubbles::GenBubbleCSByData(unit, endPoint->ID(), true);
}

// Tells whether an end point holds a skill with the DieSkill trigger; hit points are not looked
// at. Empty references are skipped, and an empty list gives false.
bool EndPointsMgr::IsHasDeadEndPoints() const {
    return std::any_of(EndPointList.begin(), EndPointList.end(), [](const Ref<AttributeEndPoint>& endPoint) {
        return endPoint && endPoint->Skills->IsHasSkillByTriggerType(eSkillTriggerType::DieSkill);
    });
}

// Both containers must be emptied together, or IsHasDeadEndPoints would still see end points that
// can no longer be found by path.
void EndPointsMgr::Clear() {
    PathToEndPoints.Clear();
    EndPointList.clear();
}

} // namespace Orvan
