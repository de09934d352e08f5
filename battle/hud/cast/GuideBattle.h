#pragma once

#include "battle/hud/ranges/ActiveSkillRangeDisplayComp.h"
#include "ui/guide/GuideBattle.h"

namespace Orvan {

// The tower battle as the tutorial sees it.
class GuideBattle : public IGuideBattle {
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
    bool IsBattleNotChangeLayer() override;
    float GetEffectCamDepth() override;
    void SetEffectCamDepth(float depth) override;

private:
    using Display = UIItemRef<ActiveSkillRangeDisplayComp>;

    Display _comTarget, _comCur; // where the skill should go, and where the finger is
};

} // namespace Orvan
