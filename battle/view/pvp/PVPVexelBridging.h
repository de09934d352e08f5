/*
 * Joins the battle logic, which calls through IPVPRenderBridging, to three helpers owned here: the
 * views of the entities, the preshow models and the skill cameras. Calls that need no decision are
 * handed straight on to a helper. Instance gives the one shared object. Besides the helpers, the
 * only state is the damage of a half pause: it is reset, added to by hits and then shown as one
 * total.
 */
#pragma once

#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/view/pvp/PVPPreshowMgr.h"
#include "battle/view/pvp/PVPRenders.h"
#include "battle/view/pvp/PVPSkillCamera.h"

namespace Orvan {

// Shows the PVP battle: by the views of its entities, the displays over them and the cameras.
class PVPVexelBridging : public IPVPRenderBridging {
public:
    static PVPVexelBridging& Instance();
    PVPRenders& GetPVPRender() { return PVPRender; }

    // Also tells whether an entity has been given a view at all, as none is made while rendering
    // is off.
    bool ContainsById(int id) override { return PVPRender.ContainsById(id); }
    Vec3 GetPointForEffect(const PVPEntity* owner, int targetId, int point) override;
    Vec3 GetPoint(int targetId, int point) override { return PVPRender.GetPoint(targetId, point); }
    Transform* GetPointTrans(int id, int point) override { return PVPRender.GetPointTrans(id, point); }
    Vec3 GetTipTextPoint(int id, PVPDatas&) override { return PVPRender.GetTipTextPoint(id); }

    void Init() override;
    void Clear() override;
    void SetDefaultCapacity(int size) override { PVPRender.SetDefaultCapacity(size); }
    void SetTimeScale(float scale) override;
    void UpdateRender(PVPDatas& datas) override;

    void Add(PVPEntity& entity, PVPDatas& datas) override;
    void Remove(PVPEntity& entity) override { PVPRender.Remove(entity); }
    void PlayAnim(int id, const std::string& animName) override;
    void FaceToAttackTarget(PVPEntity& entity, const std::vector<int>& targetList, PVPDatas& datas) override;
    void FaceToTarget(PVPEntity& entity, int target, PVPDatas& datas) override;
    void UpdateRotation(PVPEntityRole& hero, PVPDatas& datas) override;
    void RunPVPActionKnock(PVPEntity& en, PVPDatas& datas) override;

    void PreshowShowModelAtPos(PVPEntity& entity, const Vec3& pos, const Vec3& scale,
                               const Vec3& eular) override {
        mPreshow.ShowModelAtPos(entity, pos, scale, eular);
    }
    void PreshowHide(PVPEntity& entity, int effectID) override { mPreshow.HideModel(entity, effectID); }

    void PauseAllRender(bool isPause) override;
    void RefreshHeroPauseState(const PVPHeroes& heroes) override;
    void RefeshHeroPauseStateSingle(PVPEntity& hero) override;
    void StopOtherAnimation(PVPEntity& entity, PVPSkillBase& skill, PVPDatas& datas) override;
    void DoSkillHalfPauseFx(PVPEntity& entity, PVPSkillBase& skill, PVPDatas& datas) override;
    // Ends the pauses added by StopOtherAnimation; heroes go on through RefreshHeroPauseState
    // instead.
    void ClearPause() override { PVPRender.ClearPause(); }
    void ShowActiveSkillBg(int tribal) override;
    void HideActiveSkillBg() override;
    void AddMaskAttribute(int id, int targetLayer) override;
    void AddMaskAttributeFxLayer(int id) override;
    void HandlerRenderEventSetLayerFxLayer(int id) override;
    void TryAddHalfPauseMaskOnDamage(const PVPSkillBase* skill, PVPEntity& from, int targetID,
                                     PVPDatas& datas) override;
    void AddHalfPauseDamage(PVPEntity& en, int damage) override;
    // Belongs before a new half pause, or its total would start from the old sum. The entity
    // stays, but a sum of 0 shows nothing.
    void ResetHalfPauseDamage() override { _totalDamage = 0; }
    void CheckHalfPauseTotalDamage() override;

    // `frame` is how long the text waits before it is queued, counted in screen frames.
    void ShowPVPDamgeText(int frame, PVPEntity& entity, eDamageTextType type, int damage,
                          const PVPSkillBase* skill) override;
    void AddKill(PVPEntity& attack, PVPEntity& defense) override;
    void CheckShowSkillCastInfo(PVPEntity& en, PVPSkillBase& skill) override;
    // Keep the returned handle as long as the line should be seen; dropping its last copy takes
    // the line away. It is null while rendering is off.
    std::shared_ptr<void> ShowLine(PVPEntity& from, PVPEntity& to, int effectId) override;
    void ShowFloatEffect(int id) override;
    void ShowRedUIItem() override;
    void ShowTip(const std::string& text) override;
    void PlayAudio(int id) override;

private:
    class PVPRenderPlayer* HeroView(const PVPEntity& entity) const; // or null
    void PlayCamFocusWithEntity(PVPEntity& entity, PVPSkillBase& skill, PVPDatas& datas);
    void ShowDamageTip(PVPEntity& entity);

    PVPRenders PVPRender;
    PVPPreshowMgr mPreshow;
    PVPSkillCamera mCamera;
    // Notices when the entity is gone; the total is then not shown, as it has no place.
    Ref<PVPEntity> _totalDamgageEntity; // hurt last during the half pause
    int _totalDamage = 0;               // of all, below 0
};

} // namespace Orvan
