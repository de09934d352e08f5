#pragma once

#include <functional>

#include "battle/hud/framework/UIPoolableBase.h"
#include "battle/pve/TouchPicking.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/types/Bullet.h"
#include "engine/scene/LineRenderer.h"

namespace Orvan {

struct ActiveSkillRangeData {
    float Radius = 0; // within which the skill can be aimed
    Vec3 Center;
    Ref<AttributeTower> Owner;
    float TweenAlphaRate = 0; // the display pulses down to this part of its alpha; 0: it doesn't
    float AlphaRate = 0;      // of its alpha; 0: all
    std::function<void()> OnShown = nullptr; // called once; the shapes can be chosen then
};

// Where a tower's active skill would go, while it is aimed. The template holds the shapes of all kinds of
// casting; the caller shows and places those that it needs. What the template lacks is left out.
// Displays that pulse or are faint stay so: give them pools of their own.
class ActiveSkillRangeDisplayComp : public UIPoolableBase<std::shared_ptr<ActiveSkillRangeData>>,
                                    public ISkillRangeDisplay {
    ORVAN_TYPE(ActiveSkillRangeDisplayComp, UIPoolBase)

public:
    AttributeTower* Attr() const { return _data ? _data->Owner.get() : nullptr; }
    void SetShowState(bool show); // of the whole display

    void SetShowSelfRange(bool show) { Show(rangeObj, show); }
    void SetShowSingleTarget(bool show) override { Show(Single.group, show); }
    void SetShowAOERange(bool show) { Show(AOEAreaObj, show); }
    void SetShowFullScreenRange(bool show) { Show(FullScreenObj, show); }
    void SetShowScrapeRange(bool show) { Show(ScrapeRangeParent, show); }
    void SetShowScrapeHorizontal(bool show) { Show(ScrapeHorizontal, show); }
    void SetShowTargetMarks(bool show) { Show(TargetMarks, show); }
    void SetShowEightDirRange(bool show) { Show(EightDirRange, show); }
    void SetFanSplitShow(bool show) { Show(FanSplitObj, show); }
    void SetShowAllySelfRange(bool show) { Show(AllyRangeObj, show); }
    void SetShowAllySingleTarget(bool show) override { Show(AllySingle.group, show); }
    void SetShowAllyAOERange(bool show) { Show(AllyAOEObj, show); }
    void SetShowAllyFullScreenRange(bool show) { Show(Ally_FullScreenObj, show); }

    // Sizes are units of the scene; `width` is a circle's radius.
    void SetAOEDrag(const Vec3& pos, eRangeType rangeType, float width, float height);
    void SetAllyAOEDrag(const Vec3& pos, eRangeType rangeType, float width, float height);
    void SetTargetLink(const Vec3& towerPos, float towerRange, const Vec3& targetPos,
                       float targetRadius) override;
    void SetAllyTargetLink(const Vec3& towerPos, float towerRange, const Vec3& targetPos,
                           float targetRadius) override;
    void SetScrapeDirection(const Vec3& point, float width);
    void SetShowScrapeHorizontalPos(float width, float z);
    void SetShowEightDirRangeWidthAndPos(const Vec3& pos, float width);
    void SetFanSplitPosAndDir(const Vec3& pos, const Vec3& targetPos);
    void SetTargetMarksPosition(const std::vector<Vec3>& points);

protected:
    std::string MainAsset() const override { return "Battle/Pendant/ActiveSkillRange.prefab"; }
    bool IsUI() const override { return false; }
    void InitBody() override;
    void OnRefresh() override;

private:
    using Part = Ref<SceneObject>;

    struct TargetLink { // a ring around the tower, and a line from there to a dot at the target
        Part group, targetDot, SelfRange;
        Ref<LineRenderer> line;
    };

    static void Show(const Part& part, bool show);
    TargetLink FindLink(const char* name) const;
    static void SetLink(const TargetLink& link, const Vec3& tower, float range, const Vec3& target);
    void SetAlpha();
    void RefreshActiveState();

    bool mShow = true;
    bool mHasAlpha = false; // it is as faint as its first record says, and stays so
    Part rangeObj, AllyRangeObj;
    TargetLink Single, AllySingle;
    Part ScrapeRangeParent, ScrapeRangeObj, scrapeArrow, ScrapeHorizontal;
    Part AOEAreaObj, AOECircle, AOERect, AllyAOEObj, AllyAOERange;
    Part FullScreenObj, Ally_FullScreenObj, EightDirRange, FanSplitObj, TargetMarks;
};

} // namespace Orvan
