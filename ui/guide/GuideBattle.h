#pragma once

#include <optional>

#include "base/Math.h"

namespace Orvan {

class SceneObject;

// What the tutorial asks of the battle. The layer that shows battles installs the one there is; before that,
// there is no battle.
class IGuideBattle {
public:
    enum class Skill { None, Normal, HorizontalScrape };

    virtual ~IGuideBattle() = default;

    // The object of the tower, or else of any entity, under a point of the screen. Null for none.
    virtual SceneObject* FindViewAt(Vec2 screen) = 0;
    virtual Skill GetActiveSkill(const SceneObject& tower) = 0; // the one that the tower can cast now
    virtual std::optional<Vec3> GetPosition(int entityId) = 0;  // nothing when there is no such entity

    // Shows where the tower's skill should go, and where the finger would send it. The appointed point, or
    // entity, may be missing.
    virtual void ShowRanges(const SceneObject& tower, Vec2 finger, std::optional<Vec2> appointed,
                            int entityId) = 0;
    virtual void HideRanges() = 0;
    virtual void SetCastRangeVisible(bool isVisible) = 0; // what the player's own drag shows

    // Shows the object above the mask, if it is an entity's. It stays there as long as the tutorial or a
    // skill wants that.
    virtual void SetLifted(const SceneObject& view, bool isLifted) = 0;
    virtual float GetEffectCamDepth() = 0; // of the camera that draws lifted objects
    virtual void SetEffectCamDepth(float depth) = 0;

    static IGuideBattle& Get();
    static void Install(IGuideBattle* battle); // null: none
};

} // namespace Orvan
