/*
 * Offers scripts helper calls for battles: drawing skill ranges, opening tower places, filling
 * hero HP bars, showing bubbles and tips, and setting the frame rate and related factors. Most
 * calls hand their arguments to a manager with a single instance. The calls for a dragged skill
 * belong together: start, then refresh while dragging, then either end, which checks the cast, or
 * cancel, which just hides the range.
 */
#include "base/Number.h"
#include "battle/hud/bars/PVPHPBarCom.h"
#include "battle/hud/cast/CastRangeMgr.h"
#include "battle/hud/notices/BattleBubble.h"
#include "battle/hud/notices/BattleTipMgr.h"
#include "battle/hud/notices/RewardTipMgr.h"
#include "battle/hud/ranges/PVPSkillRangeMgr.h"
#include "battle/pvp/PVPController.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "core/modules/ConstApp.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "engine/Scenes.h"
#include "script/bindings/util/Arguments.h"

namespace Orvan::Script {
namespace {

// The range is a disc, or a ring when it has an inner edge.
void SetSkillRangeScale(const SceneObject& go, float outRange, float innerRange) {
    const auto child = [](const SceneObject& root, const char* name) -> SceneObject& {
        // A missing child raises an error here, so the prefab has to contain all the names used
        // below.
        return Need(UtilGameObject::FindChild(&root, name));
    };
    const auto scale = [](const SceneObject& range, float radius) {
        // The scale is the diameter, not the radius: a range of 3 becomes 6 along x and z, while
        // the height stays 1.
        range.GetTransform().SetLocalScale({2 * radius, 1, 2 * radius});
    };
    // An inner range of 0 or less means a plain disc. The other shape is switched off each time,
    // so one object can be used again for both kinds.
    const bool isRing = innerRange > 0;
    SceneObject &disc = child(go, "NormalRange"), &ring = child(go, "RingRange");
    disc.SetActive(!isRing);
    ring.SetActive(isRing);
    if (isRing) {
        scale(child(ring, "OutRange"), outRange);
        scale(child(ring, "InnerRange"), innerRange);
    } else {
        scale(disc, outRange);
    }
}

// The places for towers in a map's scene. They are named by their numbers.
std::vector<SceneObject*> TowerStands(int bgId) {
    // The scene's name is the map's number as text, and the places are the children of its root
    // "taizi". Without such a root the list is empty, and the callers' loops do nothing.
    for (const SceneObject* root : Scenes::Roots(std::to_string(bgId)))
        if (root->name == "taizi") return UtilGameObject::GetChilds(root);
    return {};
}

void SetTowerVisibel(int bgId, const std::vector<int>& openIndexs) {
    for (SceneObject* stand : TowerStands(bgId)) {
        // Sets all the places, not just the open ones: with openIndexs of 1 and 3, "1" and "3" are
        // shown and "2" is hidden. An empty list hides them all.
        stand->SetActive(std::any_of(openIndexs.begin(), openIndexs.end(),
                                     [&](int index) { return stand->name == std::to_string(index); }));
    }
}

void OpenNewTowerIndex(int bgId, int index) {
    for (SceneObject* stand : TowerStands(bgId))
        if (stand->name == std::to_string(index)) stand->SetActive(true);
}

// The HP of a hero in a view of the scripts.
PVPHPBarComBase* AddPVPHPBarCom(SceneObject& go) {
    return go.AddComponent<PVPHPBarComBase>();
}

void SetPVPHPBarComData(PVPHPBarComBase& com, int ID) {
    constexpr int kBuffsOnPage = 4;
    PVPEntity* hero = PVPController::Instance().GetAttrByID(ID);
    // If no hero has this ID, the bar is filled as if at full health, with a ratio of 1.
    com.SetData(
        std::make_shared<PVPHPBarData>(PVPHPBarData{ID, hero ? hero->GetHpRatio() : 1, kBuffsOnPage, true}));
}

// Ranges of the elf's skills, while the player drags them

void RefreshPVPSkillRange(int skillID, const Vec3& posBegin, const Vec3& posEnd, float aoeRange) {
    PVPSkillRangeMgr::Instance().Refresh(posBegin, posEnd, aoeRange, skillID);
}

void OnPVPSkillRangeStart(int skillID, const Vec3& posBegin, const Vec3& posEnd, float aoeRange) {
    // The row is looked up first, so an unknown skill raises an error before the range display is
    // touched.
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillID);
    if (!row) throw NullReference("no skill " + ToText(skillID));
    // Checking starts before the first refresh; the flag passed on is true when the row's
    // ElfSkillTargetSide is 0.
    PVPSkillRangeMgr::Instance().StartCheck(row->ElfSkillTargetSide == 0);
    RefreshPVPSkillRange(skillID, posBegin, posEnd, aoeRange);
}

void OnPVPSkillRangeEnd(int skillID, const Vec3& posBegin, const Vec3& posEnd, float aoeRange) {
    // The cast is checked at the final positions, and then the range is hidden. Cancelling does
    // the second step alone, so nothing is cast.
    PVPSkillRangeMgr::Instance().CheckCastSkill(skillID, posBegin, posEnd, aoeRange);
    PVPSkillRangeMgr::Instance().Hide();
}

// Bubbles and tips

void GenBubbleWithGO(const std::string& txt, float duration, const std::string& icon, int scaleX,
                     float offsetX, float offsetY, float posXText, float posYText, float width,
                     const SceneObject& target, bool isFindSceneCam) {
    BattleBubbleData data;
    data.Txt = txt;
    data.Duration = duration;
    data.Icon = icon;
    data.ScaleX = scaleX;
    data.OffsetX = offsetX;
    data.OffsetY = offsetY;
    data.PosXText = posXText;
    data.PosYText = posYText;
    data.WidthText = width;
    // This is a pointer to the target's own transform, not a copy of its position.
    data.TargetTS = &target.GetTransform();
    data.IsFindSceneCam = isFindSceneCam;
    BattleBubble::Show<BattleBubble>(std::move(data));
}

void ShowRewardTip(const std::string& txt, const std::string& icon, bool isNeedIcon, bool isNeedFit) {
    // The icon comes before the text in the tip's data, the other way round from the parameters.
    // Both are strings, so the compiler would not notice a swap.
    RewardTipMgr::Instance().Add({icon, txt, isNeedIcon, isNeedFit});
}

const Binding kBattle("Orvan.UtilLua", [](const Module& util) {
    using C = ConstApp;
    // BattleFrame is shared by the first calls here: SetBattleFrame changes it, and GetFrameByTime
    // multiplies by it. At 30 frames a second, 0.5 seconds gives 15 frames; after a change to 60
    // the same call gives 30. Frame counts that a script worked out earlier do not follow the
    // change.
    util.bind<[] { return C::BattleFrame; }>("GetFramePerSecond")
        .bind<[](int frames) { C::BattleFrame = frames; }>("SetBattleFrame")
        .bind<&C::Init>("SetFps")
        .bind<[](float factor) { C::PVP_RENDER_FACTOR = factor; }>("SetPVPRenderFactorFrame")
        .bind<[](float factor) { C::PVP_BULLET_MOVE_FACTOR = factor; }>("SetPVPMoveSpeedFactor")
        .bind<[](float seconds) { return RoundEvenToInt(static_cast<float>(C::BattleFrame) * seconds); }>(
            "GetFrameByTime")
        .members<&SetSkillRangeScale, &SetTowerVisibel, &OpenNewTowerIndex, &AddPVPHPBarCom,
                 &SetPVPHPBarComData>()
        .members<&OnPVPSkillRangeStart, &RefreshPVPSkillRange, &OnPVPSkillRangeEnd, &GenBubbleWithGO,
                 &ShowRewardTip>()
        .bind<[] { PVPSkillRangeMgr::Instance().Hide(); }>("OnPVPSkillRangeCancel")
        .bind<[](const std::string& txt) { RewardTipMgr::Instance().Show(txt); }>("ShowTip")
        .bind<[] { BattleTipMgr::Instance().Init(); }>("InitBattleTip")
        .bind<[] { BattleTipMgr::Instance().Clear(); }>("ClearBattleTip")
        .bind<[] { CastRangeMgr::Instance().OnClickCancelRect(); }>("CastRangeOnClickCancelRect");
});

} // namespace
} // namespace Orvan::Script
