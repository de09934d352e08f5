/*
 * Joins the tutorial and the tower battle in both directions. For the tutorial it finds the view
 * under a finger, tells which kind of active skill a tower has, and draws two range displays, one
 * for the wanted place and one for the finger. For the battle it passes questions about the
 * tutorial on to GuideMgr. ShowRanges makes the displays when first needed and reuses them later;
 * PlaceRanges positions them, at once and again through OnShown for a display that was not created
 * yet.
 */
#include "battle/hud/cast/GuideBattle.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/hud/cast/AttackerTouchMgr.h"
#include "battle/hud/cast/CastRangeMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/shared/UtilBattle.h"
#include "battle/view/MainCamera.h"
#include "battle/view/pve/BattleRender.h"
#include "core/util/ConstLayer.h"
#include "ui/guide/GuideMgr.h"

namespace Orvan {

namespace {

AttributeTower* TowerOf(const SceneObject& object) {
    const auto* view = object.GetComponent<EntityTower>();
    return view ? view->Attr() : nullptr;
}

} // namespace

GuideBattle& GuideBattle::Instance() {
    static auto* battle = new GuideBattle; // outlives all objects
    return *battle;
}

SceneObject* GuideBattle::FindViewAt(Vec2 screen) {
    // A tower under the finger wins. Other entities are looked up only when no tower was hit, and
    // their view then comes from BattleRender; with neither, the result is null.
    EntityBattle* view = AttackerTouchMgr::GetFirstHitTowerByScreenPos(screen);
    const AttributeEntity* entity = view ? nullptr : UtilBattle::GetFirstHitEntity(screen);
    if (entity) view = BattleRender::Instance().GetEntityBy(*entity);
    return view ? &view->GetSceneObject() : nullptr;
}

IGuideBattle::Skill GuideBattle::GetActiveSkill(const SceneObject& object) {
    const AttributeTower* tower = TowerOf(object);
    const auto skill = tower ? tower->CurActiveSkill() : nullptr;
    if (!skill) return Skill::None;
    return skill->CastType == eCastType::HorizontalScrape ? Skill::HorizontalScrape : Skill::Normal;
}

std::optional<Vec3> GuideBattle::GetPosition(int entityId) {
    const AttributeEntity* entity = BattleProxy::Instance().Datas.GetEntity(entityId);
    return entity ? std::optional(entity->PosCurrent()) : std::nullopt;
}

void GuideBattle::ShowRanges(const SceneObject& object, Vec2 finger, std::optional<Vec2> appointed,
                             int entityId) {
    AttributeTower* tower = TowerOf(object);
    const auto skill = tower ? tower->CurActiveSkill() : nullptr;
    if (!skill) return;
    // This can also run later, as the OnShown of a display, so it keeps its own copies of the
    // finger, the appointed place and the id, and tests the tower before using it.
    const auto place = [=, this, owner = Ref(tower)] {
        if (owner) PlaceRanges(*owner, finger, appointed, entityId);
    };
    const auto show = [&](Display& display, float pulse, float alpha, const char* pool) {
        const auto data = std::make_shared<ActiveSkillRangeData>(
            ActiveSkillRangeData{skill->CastPreviewRange(), tower->PosCurrent(), tower, pulse, alpha});
        if (display) {
            display->Set(data);
        } else {
            display = UIPoolableFactory::Get<ActiveSkillRangeDisplayComp>(data, pool);
        }
        display->SetShowState(true);
        if (!display->IsCreated()) data->OnShown = place; // the finger may rest until then
    };
    show(_comTarget, 0.1f, 0, "GuideRangeTarget");
    show(_comCur, 0, 0.3f, "GuideRangeFinger");
    place();
}

void GuideBattle::PlaceRanges(const AttributeTower& tower, Vec2 finger, std::optional<Vec2> appointed,
                              int entityId) {
    constexpr float kTowerRadius = 5.5f;
    const auto skill = tower.CurActiveSkill();
    // Since OnShown can bring a call here after ShowRanges has returned, the skill and both
    // displays are checked afresh.
    if (!skill || !_comTarget || !_comCur) return;
    const Vec3 place = tower.PosCurrent(), touched = UtilBattle::GetPos(finger);
    // Without an appointed place both displays are put at the finger.
    const Vec3 wanted = appointed ? UtilBattle::GetPos(*appointed) : touched;
    CastRangeMgr::SetRangeComState(*skill, wanted, *_comTarget.get(), tower);
    CastRangeMgr::SetRangeComState(*skill, touched, *_comCur.get(), tower);
    // SetRangeComState has just chosen the parts of this display, so switching two of them off has
    // to come after it.
    _comTarget->SetShowAOERange(false);
    _comTarget->SetShowSelfRange(false);
    // Links are drawn for this cast type alone. The finger's link runs from the tower to the
    // clamped touch, the other one to where the entity stands now. If the entity is not found,
    // neither link is set.
    if (skill->CastType != eCastType::CurSelectedTarget) return;
    const std::optional<Vec3> target = GetPosition(entityId);
    if (!target) return Logger::Log("target is null");
    const float area = UtilBattle::GetAOERange(*skill);
    const Vec3 reached = UtilBattle::ClampPos(touched, place, skill->CastPreviewRange());
    _comCur->SetTargetLink(place, kTowerRadius, reached, area);
    _comTarget->SetTargetLink(place, kTowerRadius, *target, area);
}

void GuideBattle::HideRanges() {
    // The displays are hidden but kept, so the next ShowRanges can give them new data. Before the
    // first one both are empty.
    for (const Display& display : {_comTarget, _comCur})
        if (display) display->SetShowState(false);
}

void GuideBattle::SetCastRangeVisible(bool isVisible) {
    CastRangeMgr::Instance().SetRangeVisible(isVisible);
}

void GuideBattle::SetLifted(const SceneObject& object, bool isLifted) {
    auto* view = object.GetComponent<EntityBattle>();
    if (!view) return;
    isLifted ? view->SetLayer(ConstLayer::FxLayer) : view->RestoreLayer();
}

float GuideBattle::GetEffectCamDepth() {
    return MainCamera::Instance().Comp->GetEffectCamDepth();
}

void GuideBattle::SetEffectCamDepth(float depth) {
    MainCamera::Instance().Comp->SetEffectCamDepth(depth);
}

bool GuideBattle::IsRunning() const {
    return GuideMgr::Instance().IsRunning();
}

bool GuideBattle::IsValidMask(int entityId) const {
    return GuideMgr::Instance().IsValidMask(entityId);
}

bool GuideBattle::IsValidMaskByDir(const Vec2& screen) const {
    return GuideMgr::Instance().IsValidMaskByDir(screen);
}

bool GuideBattle::IsValidByHorizontalScrape(const Vec2& screen) const {
    return GuideMgr::Instance().IsValidByHorizontalScrape(screen);
}

} // namespace Orvan
