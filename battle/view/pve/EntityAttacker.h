#pragma once

#include "battle/hud/lines/MagicShieldItem.h"
#include "battle/view/models/OtherShape.h"
#include "battle/view/pve/EntityBattle.h"
#include "engine/scene/Collider.h"

namespace Orvan {

class ComRenderAnimEffect;

// Whether a touch reaches it.
bool IsHit(const BoxCollider& collider, const Ray& ray);

// The view of an entity that fights or can be fought: it plays the clips of the entity's states, can be
// touched, casts a shadow and takes other shapes.
class EntityAttacker : public EntityBattle {
    ORVAN_TYPE(EntityAttacker, EntityBattle)

public:
    Ref<RenderCompBattlePoint> ComBattlePoint; // since the model arrived
    std::vector<Ref<SceneObject>> HitMarks;    // on the model; they end with the view

    virtual void DoTouch() {}
    void UpdateShadowPos(); // below the model
    bool IsRayHitCollider(const Ray& ray) const { return boxCollier && IsHit(*boxCollier, ray); }
    void ShowBigCollider(bool big);

    void ForceUpdateAnimation() { UpdateAnimation(); }
    // Another model takes the place of the first one until `RecoverShape`. Only one change at a time.
    void OnChangeShape(int resId);
    virtual void RecoverShape();

    void InitPoolable(const Value& entity) override;
    void ResetPoolable(const Value& entity) override;
    void OnFrame() override;
    void Remove() override;
    void Hide() override;
    Vec3 ViewEuler() const override; // of the turning part
    Vec3 GetBuffTipPos() const override { return ComAttribute->TopPoint(); }

protected:
    void DestroyMono() override;
    void InitView() override;
    void DestoryGameObject() override;
    virtual void InitAnim() = 0; // chooses `ComAnimation`
    virtual void UpdateAnimation();

    void ChangeView(SceneObject& model);
    Transform* TurnPoint() const; // or null
    void InitShadow();

    Ref<SceneObject> _goShadow;
    eAnimationState mState = eAnimationState::Null; // whose clip has been started

private:
    void SetBoxInitSize();
    void SetColliderToInitSize();
    void PlayStateClip(eAnimationState state);
    void UpdateAnimationSpeed();
    void UpdateAlterShape();
    bool IsShadowWanted() const;
    void ResSetShadow(SceneObject& shadow);
    void RemoveShadow();
    void RefreshMagicShield();
    void StartAnimEffect();

    UIItemRef<MagicShieldItem> _magicShieldComp; // while there is a shield
    Ref<BoxCollider> boxCollier;
    Vec3 InitBoxSize;
    float colliderYOffSet = 0;
    Ref<ComRenderAnimEffect> mAnimEffect;
    Ref<SceneObject> alterShapeObj, alterShapeHideObj; // shown and hidden in the entity's other shape
    OtherShape mShape;
    int mEarlyShape = 0; // begun before the model has come
};

// Whose view lies below the finger, the nearest one; null when there is none.
namespace UtilBattle {
AttributeEntity* GetFirstHitEntity(const Vec2& screen);
}

} // namespace Orvan
