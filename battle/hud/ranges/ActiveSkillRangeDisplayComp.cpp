/*
 * Moves, scales and fades the parts of one template while a skill is aimed. InitBody looks the
 * parts up by name and hides them; OnRefresh then fades the display once, places it from the
 * record and calls OnShown, where the caller can pick its shapes. Showing and placing are separate
 * steps: SetAOEDrag or SetLink place a shape without showing its group, so a caller needs the
 * SetShow methods as well. Parts that were not found stay null, and the helpers skip them.
 */
#include "battle/hud/ranges/ActiveSkillRangeDisplayComp.h"

#include "battle/hud/ranges/TargetMarks.h"
#include "battle/shared/UtilBattle.h"
#include "core/SceneRoot.h"
#include "engine/scene/Tween.h"
#include "ui/UIDepth.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {

ORVAN_DEFINE(ActiveSkillRangeDisplayComp)

namespace {

constexpr const char* MAT_COLOR_KEY = "_TintColor";

void Scale(const Ref<SceneObject>& part, const Vec3& scale) {
    if (part) part->GetTransform().SetLocalScale(scale);
}

void ScaleEvenly(const Ref<SceneObject>& part, float scale) {
    Scale(part, {scale, scale, scale});
}

void Move(const Ref<SceneObject>& part, const Vec3& place) {
    if (part) part->GetTransform().SetPosition(place);
}

// Sets the alpha once, or lets it swing for ever.
template <class Get, class Set>
void Fade(Component& target, const ActiveSkillRangeData& data, Get get, Set set) {
    // A rate of 0 means that the alpha is left alone, not that it becomes transparent. The end of
    // the swing is worked out before AlphaRate is applied: an alpha of 0.8 with a TweenAlphaRate
    // of 0.5 swings towards 0.4, whatever AlphaRate is.
    constexpr float kSeconds = 1;
    if (data.TweenAlphaRate != 0) {
        Tween* tween = Tween::To(&target, kSeconds, get() * data.TweenAlphaRate, get, set);
        // -1 repeats without end, and Yoyo runs each second pass backwards, so the alpha returns
        // smoothly instead of jumping.
        tween->loops = -1;
        tween->loopType = LoopType::Yoyo;
    }
    if (data.AlphaRate != 0) set(get() * data.AlphaRate);
}

} // namespace

void ActiveSkillRangeDisplayComp::InitBody() {
    SceneRoot::Instance().AddTo(RootTag::Entity, &GetSceneObject());
    GetTransform().SetLocalPosition({});
    const auto find = [](const Part& root, const char* name) {
        return Part(UtilGameObject::FindChild(root.get(), name));
    };
    // Each of these can be shown on its own. They start hidden, so that a display shows nothing
    // but what its caller asks for.
    const std::pair<Part*, const char*> parts[] = {{&rangeObj, "Range"},
                                                   {&ScrapeRangeParent, "ScrapeParent"},
                                                   {&AOEAreaObj, "AOEArea"},
                                                   {&FullScreenObj, "AOEFullScreen"},
                                                   {&ScrapeHorizontal, "ScrapeHorizontal"},
                                                   {&EightDirRange, "EightDirRange"},
                                                   {&AllyRangeObj, "Ally_Range"},
                                                   {&AllyAOEObj, "AllyAOEArea"},
                                                   {&Ally_FullScreenObj, "Ally_AOEFullScreen"},
                                                   {&FanSplitObj, "FanSplit"},
                                                   {&TargetMarks, "TargetMarks"}};
    for (const auto& [part, name] : parts) {
        *part = find(_goMain, name);
        Show(*part, false);
    }
    // These are found inside their parents and are not hidden here, since they disappear with the
    // parent anyway.
    ScrapeRangeObj = find(ScrapeRangeParent, "scrapeRange");
    scrapeArrow = find(ScrapeRangeParent, "scrapeArrow");
    AOECircle = find(AOEAreaObj, "AOECircle");
    AOERect = find(AOEAreaObj, "AOEForRect");
    AllyAOERange = find(AllyAOEObj, "AllyAOECircle");
    Single = FindLink("range_singleTarget");
    AllySingle = FindLink("Ally_range_singleTarget");
    SetShowSingleTarget(false);
    SetShowAllySingleTarget(false);
}

ActiveSkillRangeDisplayComp::TargetLink ActiveSkillRangeDisplayComp::FindLink(const char* name) const {
    SceneObject* group = UtilGameObject::FindChild(_goMain.get(), name);
    // An empty link is harmless later: Show skips its null group, and SetLink returns when there
    // is no targetDot.
    if (!group) return {};
    return {group, UtilGameObject::FindChild(group, "target_dot"),
            UtilGameObject::FindChild(group, "SelfRange"), group->GetComponent<LineRenderer>()};
}

void ActiveSkillRangeDisplayComp::SetAlpha() {
    // InitBody has hidden most shapes by now, so the search has to take in inactive children too;
    // otherwise a shape that is shown later would have its full alpha.
    for (Renderer* renderer : _goMain->GetComponentsInChildren<Renderer>(true)) {
        Material* material = renderer->GetMaterial();
        // Materials without this colour have no alpha to change here.
        if (!material || !material->Has(MAT_COLOR_KEY)) continue;
        Fade(
            *renderer, *_data, [material] { return material->Get<Color>(MAT_COLOR_KEY).a; },
            [material](float alpha) {
                // The colour is read again at each step, so that only its alpha changes and the
                // tint stays.
                Color color = material->Get<Color>(MAT_COLOR_KEY);
                color.a = alpha;
                material->Set(MAT_COLOR_KEY, color);
            });
    }
    for (ImageEx* image : _goMain->GetComponentsInChildren<ImageEx>(true))
        Fade(
            *image, *_data, [image] { return image->color.a; },
            [image](float alpha) { image->SetAlpha(alpha); });
}

void ActiveSkillRangeDisplayComp::OnRefresh() {
    constexpr float kHeight = 0.1f;
    // SetAlpha multiplies what it finds, so a second run would fade the display further, with a
    // rate of 0.5 from 0.8 to 0.4 and then to 0.2, and would start another endless tween on each
    // part.
    if (!std::exchange(mHasAlpha, true)) SetAlpha(); // its body may have come while it was parked
    // SetShowState may have been called before there was a body to switch; the remembered mShow is
    // applied now.
    RefreshActiveState();
    if (rangeObj) {
        // The scale is a diameter: a Radius of 3 gives 6 in x and z, while y stays 1.
        Scale(rangeObj, {2 * _data->Radius, 1, 2 * _data->Radius});
        Main().SetPosition({_data->Center.x, kHeight, _data->Center.z});
        GetSceneObject().SetActive(true);
    }
    if (auto* depth = _goMain->GetComponent<UIDepth>()) depth->TotalRefresh();
    // The callback is taken out of the record before it runs, so a refresh that it causes itself
    // does not call it again. It comes last, when the display is already placed.
    if (const auto shown = std::exchange(_data->OnShown, nullptr)) shown();
}

void ActiveSkillRangeDisplayComp::SetShowState(bool show) {
    mShow = show;
    RefreshActiveState();
}

void ActiveSkillRangeDisplayComp::RefreshActiveState() {
    Show(_goMain, mShow);
}

void ActiveSkillRangeDisplayComp::Show(const Part& part, bool show) {
    if (part) part->SetActive(show);
}

void ActiveSkillRangeDisplayComp::SetAOEDrag(const Vec3& pos, eRangeType rangeType, float width,
                                             float height) {
    constexpr float kUiUnits = 64; // in a unit of the scene
    if (!AOEAreaObj) return;
    // The whole area moves, and the circle and the rectangle follow as its children. Any other
    // range type hides both.
    Move(AOEAreaObj, pos);
    Show(AOECircle, rangeType == eRangeType::Circle);
    Show(AOERect, rangeType == eRangeType::Rect);
    if (rangeType == eRangeType::Circle) {
        // For a circle, width is the radius and height is not used: a width of 3 gives a scale of
        // 6.
        ScaleEvenly(AOECircle, 2 * width);
    } else if (AOERect) {
        // A rectangle is sized in interface units by its full sides: 3 by 2 becomes 192 by 128.
        AOERect->GetTransform().AddRect().sizeDelta = Vec2{width, height} * kUiUnits;
    }
}

// The ally's area is a circle whatever the range type says. The ring of the ally's reach is sized
// here as well, because OnRefresh scales only rangeObj.
void ActiveSkillRangeDisplayComp::SetAllyAOEDrag(const Vec3& pos, eRangeType, float width, float) {
    if (!AllyAOERange || !_data) return;
    Move(AllyAOERange, pos);
    ScaleEvenly(AllyAOERange, 2 * width);
    Scale(AllyRangeObj, {2 * _data->Radius, 1, 2 * _data->Radius});
}

void ActiveSkillRangeDisplayComp::SetTargetLink(const Vec3& towerPos, float towerRange, const Vec3& targetPos,
                                                float) {
    SetLink(Single, towerPos, towerRange, targetPos);
}

void ActiveSkillRangeDisplayComp::SetAllyTargetLink(const Vec3& towerPos, float towerRange,
                                                    const Vec3& targetPos, float) {
    SetLink(AllySingle, towerPos, towerRange, targetPos);
}

void ActiveSkillRangeDisplayComp::SetLink(const TargetLink& link, const Vec3& tower, float range,
                                          const Vec3& target) {
    if (!link.targetDot) return;
    // Unlike the radii elsewhere, this range is used as a full diameter, so the edge of the ring
    // lies half of it from the tower.
    ScaleEvenly(link.SelfRange, range);
    Move(link.targetDot, target);
    const Vec3 way = (target - tower).Normalized();
    // The line runs from the edge of the ring to just before the dot. With the tower at x 0, the
    // target at x 10 and a range of 4, it goes from 2 to 9.5.
    if (link.line) link.line->points = {tower + way * (range * 0.5f), target - way * 0.5f};
}

void ActiveSkillRangeDisplayComp::SetScrapeDirection(const Vec3& point, float width) {
    constexpr float kAbove = 0.01f;
    if (!ScrapeRangeParent) return;
    // The parent turns, and the lane and the arrow turn with it.
    UtilBattle::LookAtOnlyRotateYAxi(&ScrapeRangeParent->GetTransform(), point);
    if (ScrapeRangeObj) {
        Transform& lane = ScrapeRangeObj->GetTransform();
        const Vec3 scale = lane.LocalScale();
        // Only the width changes; the lane keeps the length and thickness of the template.
        lane.SetLocalScale({width, scale.y, scale.z});
        // The arrow lies slightly above the lane, so that the two surfaces don't share a plane.
        Move(scrapeArrow, {point.x, lane.Position().y + kAbove, point.z});
    }
    if (_data) Move(Single.SelfRange, _data->Center);
}

void ActiveSkillRangeDisplayComp::SetShowScrapeHorizontalPos(float width, float z) {
    if (!ScrapeHorizontal) return;
    Move(ScrapeHorizontal, {0, 0, z});
    // This lane lies across, so its width goes along z and its x scale is kept.
    Scale(ScrapeHorizontal, {ScrapeHorizontal->GetTransform().LocalScale().x, 1, width});
}

void ActiveSkillRangeDisplayComp::SetShowEightDirRangeWidthAndPos(const Vec3& pos, float width) {
    Move(EightDirRange, pos);
    ScaleEvenly(EightDirRange, width);
}

void ActiveSkillRangeDisplayComp::SetFanSplitPosAndDir(const Vec3& pos, const Vec3& targetPos) {
    if (!FanSplitObj) return;
    Move(FanSplitObj, pos);
    UtilBattle::LookAtOnlyRotateYAxi(&FanSplitObj->GetTransform(), targetPos);
}

void ActiveSkillRangeDisplayComp::SetTargetMarksPosition(const std::vector<Vec3>& points) {
    if (!TargetMarks) return;
    // Marks are reused from call to call; an empty list hides them all.
    ShowMarks(*TargetMarks, static_cast<int>(points.size()),
              [&points](SceneObject& mark, int i) { mark.GetTransform().SetPosition(At(points, i)); });
}

} // namespace Orvan
