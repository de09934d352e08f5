/*
 * Keeps one view per entity id and carries the battle's calls to those views through IBattleViews.
 * A view's life runs from AddEntity to SafeDeleteEntity; in between, OnFrame has it pull position,
 * rotation and looks from its entity, while the orders to one view act on it at once. Displays
 * such as links, lasers and damage numbers belong to no view of their own and go through the same
 * interface. Effects also come back to it while they turn, to take over the angles of the fighter
 * they follow.
 */
#pragma once

#include "battle/pve/views/IBattleViews.h"
#include "battle/view/pve/EntityBattle.h"

namespace Orvan {

class EntityAttacker;

// The views of the PVE battle by the ids of their entities, and the displays that belong to them. Install it
// as the battle's views.
class BattleRender : public IBattleViews {
public:
    static BattleRender& Instance();

    // The views. Null when there is none; the first two log that.
    EntityBattle* GetEntityBy(const AttributeEntity& entity) const;
    // Const covers the lookup only: the view that comes back can be changed. It may still be
    // waiting for its model, so check View or IsFinish before touching what the model brings.
    EntityBattle* GetEntityBy(int id) const;
    EntityBattle* SafeGetEntityBy(int id) const;
    // This is the live map and not a copy, so what a caller sees changes with it.
    const SlotMap<int, Ref<EntityBattle>>& GetAllRenderBattles() const { return mAllRender; }
    void SetDefaultCapacity(int capacity) { pool.SetDefaultCapacity(capacity); }
    void AddEntity(AttributeEntity& entity) override;
    void SafeDeleteEntity(AttributeEntity& entity) override;
    bool ContainKey(int id) const override { return mAllRender.Contains(id); }
    // Nothing about the change is passed along, since the view reads its entity afresh. A
    // fighter's view sets the entity's IsModify when it needs another call although nothing moved.
    void OnFrame(AttributeEntity& entity) override;
    void EndFrame() override;
    void Clear() override;

    // Places on a fighter's view
    Transform* GetPointTransform(int point, const AttributeEntity& entity) const; // null without such a point
    Vec3 GetPoint(eHangingPoint::Key point, const AttributeEntity& entity) const override;
    float GetEulerAngle(eHangingPoint::Key point, const AttributeEntity& entity) const override;
    Vec3 ViewEuler(const AttributeEntity& entity) const override;
    // EntityBattle::FaceDst means nothing until HasRotateChange is set, hence the optional: a bare
    // Vec3 couldn't tell a view that was never turned from one that faces the origin.
    std::optional<Vec3> FaceDst(const AttributeEntity& entity) const override;
    // The first parameter is the transform that gets turned, the second the entity whose view
    // gives the angles. EntityEffect::UpdateRotation uses it for effects that chase somebody and
    // follow that one's direction.
    void SycnDir(Transform& transform, const AttributeEntity& entity) const; // takes the view's angles over

    // Orders to one view
    void Play(AttributeEntity& entity, const std::string& clip) override;
    void SetSlowFrame(AttributeEntity& entity, int frames, float ratio) override;
    void ForceLookAt(AttributeEntity& entity, const Vec3& target) override;
    void ForceUpdateAnimation(AttributeEntity& entity) override;
    void ForceUpdateRotaion(AttributeEntity& entity) override;
    void SetSelected(AttributeEntity& entity, bool selected) override;
    // A fighter's view without a model keeps the latest request and carries it out once the model
    // is there; RecoverShape before that drops it.
    void OnChangeShape(AttributeEntity& entity, int resId) override;
    void RecoverShape(AttributeEntity& entity) override;
    void ChangeState(AttributeEntity& entity) override;
    void SetTweenActive(AttributeEntity& entity, bool active) override;
    void SetAnimatorsActive(AttributeEntity& entity, bool active) override;
    void UpdateShadow(AttributeEntity& entity) override;
    void HideView(AttributeEntity& entity) override;
    void Detach(AttributeEntity& entity) override;
    void SetColorAutoRestore(AttributeEntity& entity) override;
    void ForceSetColor(AttributeBase& entity) override;
    void SetEndPointHp(AttributeEntity& entity, int hp) override;
    void SetShowEndPoint(AttributeEntity& entity, bool show) override;

    // Effects and displays
    void ShowHitMark(AttributeEntity& target, AttributeEntity& bullet, int markId) override;
    void RefreshFireEffect() override;
    void AddEffectPool(const std::string& path, int count) override;
    void ShowFxByResId(int resId, float seconds, const Vec3& place) override;
    void AddEffectId(int effectId, AttributeEntity& entity, float seconds) override;
    void FlyEnergyBall(const Vec3& from, const Vec3& to, AttributeTower& tower, int energy) override;
    void FlyEffect(const std::string& path, const Vec3& from, const Value& uiTarget) override;
    void DropItem(const Vec3& place) override;
    void ShowBlackBlock(int frames) override;
    void HideBlackBlock() override;
    void PlayAudio(int id) override;
    void ShowDamage(const Vec3& place, int value, int type) override;
    void AddSkillDamage(AttributeEntity& caster, int skillId, int damage, const Vec3& place) override;
    void ShowSkillSum(AttributeEntity& caster, int skillId, bool pause) override;
    int ShowBubble(const BattleBubbleData& data) override;
    int ShowLifeLink(AttributeEntity& owner) override;
    int ShowLine(AttributeEntity& from, AttributeEntity& to, int effectId) override;
    int ShowLaser(AttributeEntity& caster, PVESkill& skill, const std::string& path, int item) override;
    int ShowTargetLink(AttributeTower& tower, AttributeEntity& target, int endFrame, int item) override;
    void CloseItem(int item) override;

    void Init() override;
    void EndBattle() override;
    void ClearDisplays() override;
    void CutSceneDramaCallBack() override;

private:
    template <class T> T* Find(const AttributeEntity& entity) const;
    void ShowColor(const AttributeEntity& entity, const ShaderData* flash) const;
    void OnFireEffect(SceneObject& mark);

    GOMonoPool pool;
    SlotMap<int, Ref<EntityBattle>> mAllRender;
    Ref<SceneObject> mSetFireObj; // the one mark on whom towers prefer
};

} // namespace Orvan
