#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/SlotMap.h"
#include "base/Value.h"

namespace Orvan {

class PVPDatas;
class PVPEntity;
class PVPEntityRole;
class PVPSkillBase;
class Transform;
enum class eDamageTextType : int;
using PVPHeroes = SlotMap<int, PVPEntity*>; // by id

// The one way from a PVP fight to whoever shows it. All it can do to the fight is give positions and a curve.
// The bodies here are those of a fight that nobody watches; the views' bridge replaces them. What is marked
// "shown" does nothing while `PVPController::IsRender` is off.
class IPVPRenderBridging {
public:
    virtual ~IPVPRenderBridging() = default;

    // Hanging points (`eHangingPoint`); without a view the logic position, without an entity the origin.
    virtual bool ContainsById(int) { return false; }
    virtual Vec3 GetPointForEffect(const PVPEntity* owner, int targetId, int point);
    virtual Vec3 GetPoint(int targetId, int point);
    virtual Transform* GetPointTrans(int, int) { return nullptr; }
    virtual Vec3 GetTipTextPoint(int targetId, PVPDatas& datas);

    virtual void Init() {}
    virtual void Clear() {}
    virtual void SetDefaultCapacity(int) {}
    virtual void SetTimeScale(float) {}
    virtual void UpdateRender(PVPDatas&) {} // shown; once a rendered frame

    // Views of entities.
    virtual void Add(PVPEntity&, PVPDatas&) {} // shown
    virtual void Remove(PVPEntity&) {}
    virtual void PlayAnim(int, const std::string&) {} // shown
    virtual void FaceToAttackTarget(PVPEntity&, const std::vector<int>&, PVPDatas&) {}
    virtual void FaceToTarget(PVPEntity&, int, PVPDatas&) {}
    virtual void UpdateRotation(PVPEntityRole&, PVPDatas&) {}
    virtual void RunPVPActionKnock(PVPEntity&, PVPDatas&) {} // shown
    virtual AnimationCurve CreateCurveFromConfig(const ValueList& keys);

    // Models of reserves that wait outside the battle.
    virtual void PreshowShowModelAtPos(PVPEntity&, const Vec3& /*pos*/, const Vec3& /*scale*/,
                                       const Vec3& /*eular*/) {}
    virtual void PreshowHide(PVPEntity&, int /*effectID*/) {}

    // Half pauses.
    virtual void PauseAllRender(bool) {}                                     // shown
    virtual void RefreshHeroPauseState(const PVPHeroes&) {}                  // shown
    virtual void RefeshHeroPauseStateSingle(PVPEntity&) {}                   // shown
    virtual void StopOtherAnimation(PVPEntity&, PVPSkillBase&, PVPDatas&) {} // shown
    virtual void DoSkillHalfPauseFx(PVPEntity&, PVPSkillBase&, PVPDatas&) {} // shown
    virtual void ClearPause() {}
    virtual void ShowActiveSkillBg(int) {} // shown
    virtual void HideActiveSkillBg() {}
    virtual void AddMaskAttribute(int, int) {} // shown
    virtual void AddMaskAttributeFxLayer(int) {}
    virtual void HandlerRenderEventSetLayerFxLayer(int) {}
    virtual void TryAddHalfPauseMaskOnDamage(const PVPSkillBase*, PVPEntity&, int, PVPDatas&) {}
    virtual void AddHalfPauseDamage(PVPEntity&, int) {}
    virtual void ResetHalfPauseDamage() {}
    virtual void CheckHalfPauseTotalDamage() {}

    // Notices and texts.
    virtual void ShowPVPDamgeText(int /*frame*/, PVPEntity&, eDamageTextType, int /*damage*/,
                                  const PVPSkillBase*) {}
    virtual void AddKill(PVPEntity&, PVPEntity&) {}                   // shown
    virtual void CheckShowSkillCastInfo(PVPEntity&, PVPSkillBase&) {} // shown
    // Shown; a line between two heroes, until the result is dropped.
    virtual std::shared_ptr<void> ShowLine(PVPEntity&, PVPEntity&, int /*effectId*/) { return nullptr; }
    virtual void ShowFloatEffect(int) {} // shown
    virtual void ShowRedUIItem() {}      // shown
    virtual void ShowTip(const std::string&) {}
    virtual void PlayAudio(int /*id*/) {} // shown

    // Cameras of the first and the last moments.
    virtual void SkipEntryCamera() {}
    virtual void RestartEntryCamera(bool) {}
    virtual void ClearCamRes() {}
};

// Whoever shows the fight.
class PVPRenderCtrl {
public:
    static IPVPRenderBridging& Instance() { return *mBridging; }
    // Null: nobody. The bridge must stay until it is replaced.
    static void SetBridging(IPVPRenderBridging* bridging);

private:
    static IPVPRenderBridging* mBridging;
};

} // namespace Orvan
