#pragma once

#include "battle/hud/ranges/ActiveSkillRangeDisplayComp.h"
#include "battle/pve/views/ITutorial.h"
#include "ui/guide/GuideBattle.h"

namespace Orvan {

// The tower battle as the tutorial sees it, and the tutorial as the battle does.
class GuideBattle : public IGuideBattle, public ITutorial {
public:
    static GuideBattle& Instance();

    SceneObject* FindViewAt(Vec2 screen) override;
    Skill GetActiveSkill(const SceneObject& tower) override;
    std::optional<Vec3> GetPosition(int entityId) override;
    void ShowRanges(const SceneObject& tower, Vec2 finger, std::optional<Vec2> appointed,
                    int entityId) override;
    void HideRanges() override;
    void SetCastRangeVisible(bool isVisible) override;
    void SetLifted(const SceneObject& view, bool isLifted) override;
    float GetEffectCamDepth() override;
    void SetEffectCamDepth(float depth) override;

    bool IsRunning() const override;
    bool IsValidMask(int entityId) const override;
    bool IsValidMaskByDir(const Vec2& screen) const override;
    bool IsValidByHorizontalScrape(const Vec2& screen) const override;

private:
    using Display = UIItemRef<ActiveSkillRangeDisplayComp>;

    void PlaceRanges(const AttributeTower& tower, Vec2 finger, std::optional<Vec2> appointed, int entityId);

    Display _comTarget, _comCur; // where the skill should go, and where the finger is
};

} // namespace Orvan
