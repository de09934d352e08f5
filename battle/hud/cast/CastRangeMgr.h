#pragma once

#include "battle/hud/ranges/ActiveSkillRangeDisplayComp.h"
#include "core/Singleton.h"
#include "ui/touch/TouchMgr.h"

namespace Orvan {

class EntityTower;
class PVESkill;
class RenderComAnimateBase;

// The player drags a tower's active skill to where it should go. Meanwhile the battle stands still in the
// dark; a release casts the skill, unless it is over the panel that cancels.
class CastRangeMgr : public QSingleton<CastRangeMgr> {
    ORVAN_TYPE(CastRangeMgr, Object)

public:
    static constexpr int FullScreenAOE = 50; // a wider area is the whole field

    void Init();                                  // for one battle
    void Clear();                                 // a drag ends without a cast
    bool IsCanDrag() const { return mIsCanDrag; } // a drag is in progress
    void OnClickCancelRect();                     // ends it without a cast

    bool OnTouchStart(const TouchGesture& gesture);
    bool OnDrag(const TouchGesture& gesture);
    bool OnTouchEnd(const TouchGesture& gesture);
    bool IsOnCancelRect(const Vec2& screen) const;
    void SetRangeVisible(bool isVisible); // the display of the present drag

    // Chooses the parts of a display by how the tower's skill is cast, and places them for a point of the
    // ground.
    static void SetRangeComState(const PVESkill& skill, const Vec3& pos, ActiveSkillRangeDisplayComp& display,
                                 const AttributeTower& tower);

private:
    struct AnimRecordItem {
        Ref<RenderComAnimateBase> Anim;
        float Speed; // before
    };

    void InitCast(AttributeTower& tower, const PVESkill& skill, const Vec2& screen);
    void CheckShowDragArea(const PVESkill& skill, const Vec2& screen);
    void OnDisplayLoaded();
    void ShowTowerMarks(const PVESkill& skill);
    void Release(AttributeTower& tower, const Vec2& screen);
    void EndDrag();
    bool IsDragging(); // ends the drag when the battle has begun to play by itself

    void OnAppPause(int key, bool isPaused);
    void OnScriptCast(int key, AttributeEntity* entity);
    void OnCancelPanel(SceneObject& panel);
    void ShowCancelPanel(bool isShown);
    void StopAnimations(const EntityTower& tower);
    void StopMonsters();
    void RestoreAnimations();

    TouchMgr::LayerPtr _layer;
    bool mIsCanDrag = false;
    int mFinger = 0; // that drags
    Vec2 mShownFor;  // the finger's place that the display shows
    Ref<AttributeTower> mTower;
    UIItemRef<ActiveSkillRangeDisplayComp> rangeComp;
    Ref<SceneObject> CastCancelUI, CancelSelectObj, NotSelectObj;
    Ref<Transform> CancelRect;
    std::vector<AnimRecordItem> StopedAnimList; // those of the monsters
    AnimRecordItem towerAnimRecordItem{};
};

} // namespace Orvan
