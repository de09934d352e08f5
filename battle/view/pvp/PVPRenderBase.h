#pragma once

#include "battle/pvp/entities/PVPEntity.h"
#include "battle/shared/BattleFactory.h"
#include "battle/view/models/ComModelResLoader.h"
#include "battle/view/models/RenderComAnimate.h"
#include "battle/view/pvp/PauseRecorder.h"
#include "core/modules/BaseMono.h"

namespace Orvan {

class PVPDatas;
class PVPRenders;

// Has the loader bring the entity's model with its weapons and decorations.
void AddAssets(ComModelResLoader& loader, const PVPEntity& entity, const Vec3& pos);

// The view of one PVP entity: a scene object with a model below it. It decides nothing: every rendered frame
// it pulls what it shows. `PVPRenders` makes it and ends it with its entity; only the model is used again.
class PVPRenderBase : public BaseMono, public IPoolableObject, public IRecordElement {
    ORVAN_TYPE(PVPRenderBase, BaseMono)

public:
    std::string ViewPath; // kind and model
    Ref<PVPEntity> ComData;
    Ref<SceneObject> View;                  // the model, or null
    Ref<RenderComAnimateBase> ComAnimation; // heroes have one
    bool mIsFinish = false;                 // the model is there and shows the entity
    bool IsDelete = false;

    // Its life, in this order; a model that is there already arrives within the first call.
    void InitPoolable(const Value& entity) override;                   // begins to load the model
    virtual void OnRenderInit(PVPDatas&, PVPRenders&) {}               // the registry has it
    void ResetPoolable(const Value& entity) override;                  // the model has arrived
    virtual void OnUpdate(PVPDatas& datas, const PVPRenders& renders); // once a rendered frame
    void Remove() override;
    void Delete() override; // gives the model back and destroys the scene object
    std::string GetPoolType() const override { return ViewPath; }

    // While an active skill is shown: those who take part stand on a layer above the others, which are
    // paused.
    void SetLayer(int layer); // of all objects; any number of changes ends with one restore
    void ForceRestoreLayer();
    std::shared_ptr<PauseRecorder> DoPause(); // what it has stopped; null for a view without a model
    void DoResume();
    void SetPauseState(bool isPause) { isPause ? void(DoPause()) : DoResume(); }
    virtual bool IsShouldAddHalfPause() const { return ComData->IsShouldAddHalfPause(); }
    float GetCurAnimSpeed() const override { return GetAnimAndEffectSpeed(); }

    void PlayAnimation(const std::string& name);
    Transform& GetViewTrans() const { return GetTransform(); }
    void ForceLookAt(const Vec3& target); // once there is a model

protected:
    virtual eModelShaderType ShaderType() const { return eModelShaderType::None; }
    virtual void ConfigLoader(ComModelResLoader& loader) { loader.BodyType = ResourceRefType::PVPOther; }
    virtual void InitView(); // the model becomes a part of the view
    virtual void InitRenderEvent();
    virtual float GetAnimAndEffectSpeed() const { return 1; }
    virtual void UpdatePos(PVPDatas& datas, const PVPRenders& renders);
    virtual void UpdateRotation(PVPDatas& datas, const PVPRenders& renders);
    void UpdateAnimation();

    // Adds a part for the model; it has one of each kind.
    template <class T> T* AddRenderComp() {
        if (!_RenderEntity) _RenderEntity = BattleFactory::CreateViewEntity<RenderEntity>();
        return _RenderEntity->AddComponent<T>(*View);
    }

    // Answers an event of the entity for as long as the view lives.
    template <class V> void Register(int key, void (V::*answer)(const Value& payload)) {
        Register(key, [=, view = Ref(static_cast<V*>(this))](const Value& payload) {
            if (view) (view.get()->*answer)(payload);
        });
    }

    void CheckSkillMask(); // joins a running half pause that it belongs to

    std::shared_ptr<ComModelResLoader> _comLoader;

private:
    void _onModelLoaded(SceneObject& model);
    void Register(int key, std::function<void(const Value&)> answer);
    void OnSetLayer(const Value& layer) { SetLayer(FromValue<int>(layer)); }
    void RestoreLayer(const Value&) { ForceRestoreLayer(); }
    void UpdateAnimationSpeed();

    Ref<RenderEntity> _RenderEntity;
    std::shared_ptr<PauseRecorder> pauseRecorder;
    int layerChangeCount = 0; // since the last restore
};

} // namespace Orvan
