#pragma once

#include "battle/pve/entities/AttributeEntity.h"
#include "battle/view/models/ComModelResLoader.h"
#include "battle/view/models/RenderCompShader.h"
#include "core/modules/BaseMono.h"

namespace Orvan {

class RenderComAnimateBase;

// The view of one PVE entity: a scene object with a model below it. It decides nothing: whenever the entity
// has changed, it pulls what it shows. `BattleRender` makes it and ends it with its entity; only the model is
// used again.
class EntityBattle : public BaseMono, public IPoolableObject {
    ORVAN_TYPE(EntityBattle, BaseMono)

public:
    Ref<RenderEntity> mRenderEntity;        // since the model arrived
    Ref<RenderCompShader> ComAlterColor;    // monsters have one
    Ref<RenderComAnimateBase> ComAnimation; // null for models that don't move
    Ref<AttributeEntity> ComAttribute;
    std::string ViewCachePath;
    Vec3 FaceDst;                 // what the model was turned to last,
    bool HasRotateChange = false; // if anything
    bool IsFinish = false;        // the model is there and shows the entity
    bool IsDelete = false;
    Ref<SceneObject> View; // the model, or null

    std::string_view TypeName() const { return GetType().Name(); }

    // Its life, in this order; a model that is there already arrives within the first call.
    void InitPoolable(const Value& entity) override; // begins to load the model
    virtual void SetRoot();
    virtual void OnRenderInit() {}
    void ResetPoolable(const Value& entity) override; // the model has arrived
    virtual void OnFrame();                           // the entity has changed
    void Remove() override;
    void Delete() override; // gives the model back and destroys the scene object
    std::string GetPoolType() const override;

    virtual Vec3 ViewEuler() const; // of the model; (0, 0, 1) without one
    virtual Vec3 GetBuffTipPos() const { return ComAttribute->PosCurrent(); }
    void ForceLookAt(const Vec3& target); // about the vertical axis
    virtual void SetLayer(int layer);     // changes nest, see `RenderComLayer`
    virtual void RestoreLayer();
    virtual void OnActiveSkillSelectMe() {} // a target of the skill that is being aimed, or no longer
    virtual void OnActiveSkillDeSelectMe() {}
    virtual void UpdateVisible();
    virtual void Hide(); // for good

protected:
    virtual eModelShaderType ShaderType() const { return eModelShaderType::None; }
    virtual void InitView(); // the model becomes a part of the view
    virtual void UpdateRotation();
    virtual void UpdatePos();
    virtual void DestoryGameObject(); // lets go of the model
    virtual void InitNotifycations() {}
    virtual void RemoveNotifycations() {}

    void AddAnimation(SceneObject& go); // of the kind that the model has
    bool IsHidden() const { return mIsHidden; }
    void RestoreShaderComp(); // puts the entity's colour on the present model
    void CheckShowBuffTip();  // one at a time
    int CurrentLayer() const { return mLayer ? mLayer->GetCurrentLayer() : 0; }

    std::shared_ptr<ComModelResLoader> _comLoader;
    Vec3 mPosInit; // where the entity was when its view was made

private:
    void OnModel(SceneObject& model);

    Ref<RenderComLayer> mLayer;
    bool mIsHidden = false;
    int lastBuffTipTime = 0;
};

} // namespace Orvan
