#pragma once

#include <optional>
#include <string>

#include "base/Math.h"
#include "base/Value.h"
#include "battle/types/Effect.h"

namespace Orvan {

class AttributeBase;
class AttributeEntity;
class AttributeTower;
class PVESkill;
struct BattleBubbleData;

// What the PVE battle asks of its presentation. It runs without any: then `HeadlessViews` answers. A view
// pulls what it shows from its entity; the battle says when the entity has changed.
class IBattleViews {
public:
    virtual ~IBattleViews() = default;

    static IBattleViews& Get();
    static void Install(IBattleViews* views); // null: the headless ones

    // One view an entity
    virtual void AddEntity(AttributeEntity& entity) = 0; // calls the entity's `OnRenderInit`
    virtual void SafeDeleteEntity(AttributeEntity& entity) = 0;
    virtual bool ContainKey(int id) const = 0;
    virtual void OnFrame(AttributeEntity& entity) = 0; // it has changed
    virtual void EndFrame() {}                         // all have been updated: damage texts move on
    virtual void Clear() = 0;

    // Places on a view: the entity's own place when it has no such point.
    virtual Vec3 GetPoint(eHangingPoint::Key point, const AttributeEntity& entity) const = 0;
    virtual float GetEulerAngle(eHangingPoint::Key, const AttributeEntity&) const { return 0; }
    virtual Vec3 ViewEuler(const AttributeEntity&) const { return {}; }
    // What the view has been turned to, if anything.
    virtual std::optional<Vec3> FaceDst(const AttributeEntity&) const { return {}; }

    // Orders to one view; nothing when the entity has none
    virtual void Play(AttributeEntity&, const std::string& /*clip*/) {}
    virtual void SetSlowFrame(AttributeEntity&, int /*frames*/, float /*ratio*/) {}
    virtual void ForceLookAt(AttributeEntity&, const Vec3&) {}
    virtual void ForceUpdateAnimation(AttributeEntity&) {}
    virtual void ForceUpdateRotaion(AttributeEntity&) {}
    virtual void SetSelected(AttributeEntity&, bool) {} // as a target of the aimed skill
    virtual void OnChangeShape(AttributeEntity&, int /*resId*/) {}
    virtual void RecoverShape(AttributeEntity&) {}
    virtual void ChangeState(AttributeEntity&) {} // a wanderer's other material
    virtual void SetTweenActive(AttributeEntity&, bool) {}
    virtual void SetAnimatorsActive(AttributeEntity&, bool) {}
    virtual void UpdateShadow(AttributeEntity&) {}
    virtual void HideView(AttributeEntity&) {}
    virtual void Detach(AttributeEntity&) {} // from its parent in the scene
    virtual void SetColorAutoRestore(AttributeEntity&) {}
    virtual void ForceSetColor(AttributeBase&) {}
    virtual void SetEndPointHp(AttributeEntity&, int) {}
    virtual void SetShowEndPoint(AttributeEntity&, bool) {}

    // Effects that are no entities
    virtual void ShowHitMark(AttributeEntity& /*target*/, AttributeEntity& /*bullet*/, int /*markId*/) {}
    virtual void RefreshFireEffect() {} // on the entity that the player marked
    virtual void AddEffectPool(const std::string& /*path*/, int /*count*/) {}
    virtual void ShowFxByResId(int /*resId*/, float /*seconds*/, const Vec3&) {}
    virtual void AddEffectId(int /*effectId*/, AttributeEntity&, float /*seconds*/) {}
    // Flies to the tower and adds the energy when it arrives.
    virtual void FlyEnergyBall(const Vec3& from, const Vec3& to, AttributeTower& tower, int energy);
    virtual void FlyEffect(const std::string& /*path*/, const Vec3& /*from*/, const Value& /*uiTarget*/) {}
    virtual void DropItem(const Vec3&) {}
    virtual void ShowBlackBlock(int /*frames*/) {}
    virtual void HideBlackBlock() {}
    virtual void PlayAudio(int /*id*/) {}

    // Texts and items over the battle. An item has a number, 0 when there is none.
    virtual void ShowDamage(const Vec3&, int /*value*/, int /*eDamageTextType*/) {}
    virtual int ShowBubble(const BattleBubbleData&) { return 0; }
    virtual int ShowLifeLink(AttributeEntity& /*owner*/) { return 0; }
    virtual int ShowLine(AttributeEntity& /*from*/, AttributeEntity& /*to*/, int /*effectId*/) { return 0; }
    // The beam of the caster's skill, while it has a target. Gives the item; `item` is the one it had.
    virtual int ShowLaser(AttributeEntity& /*caster*/, PVESkill&, const std::string& /*path*/, int /*item*/) {
        return 0;
    }
    // The tower's link to its target, until that frame; the same about the item.
    virtual int ShowTargetLink(AttributeTower&, AttributeEntity& /*target*/, int /*endFrame*/, int item) {
        return item;
    }
    virtual void CloseItem(int /*item*/) {}
    // Adds to the sum that is shown for a cast.
    virtual void AddSkillDamage(AttributeEntity& /*caster*/, int /*skillId*/, int /*damage*/, const Vec3&) {}

    // Shows that sum, if there is one, and begins anew; with `pause` the battle stops for it.
    virtual void ShowSkillSum(AttributeEntity& /*caster*/, int /*skillId*/, bool /*pause*/) {}

    // The managers of input and displays
    virtual void Init() {}          // with the battle's controller
    virtual void EndBattle() {}     // health bars go
    virtual void ClearDisplays() {} // all items, ranges and cut-scenes go
    virtual void CutSceneDramaCallBack() {}
};

} // namespace Orvan
