#pragma once

#include "core/ObjectPools.h"
#include "core/SBehaviour.h"
#include "core/modules/Controller.h"
#include "io/assets/Resource.h"

namespace Orvan {

// Shows where a finger has been lifted, above all other UI.
class GlobalUITouchMgr : public LogicController<GlobalUITouchMgr> {
    ORVAN_TYPE(GlobalUITouchMgr, Controller)

public:
    void Init() override; // makes the place for the effects
    void Clear() override;
    void SetActive(bool active) { _root->SetActive(active); } // also whether anybody hears of lifted fingers

private:
    void OnTouch(std::int32_t key, const Vec3& screen);

    Ref<SceneObject> _root;
};

// One short effect.
class GlobalUITouchItem : public SBehaviour, public IPoolableObject {
    ORVAN_TYPE(GlobalUITouchItem, SBehaviour)

public:
    static constexpr const char* MainAsset = "UI/Common/Effect/dianji.prefab";

    void Show(const Vec3& place); // in its parent's space; ends by itself

    void InitPoolable(const Value& data) override;
    void Remove() override;
    void Delete() override { EngineObject::Destroy(&GetSceneObject()); }
    std::string GetPoolType() const override { return "GlobalUITouchItem"; }

protected:
    void DestroyMono() override { mResource = nullptr; }

private:
    void Live(); // for a moment from now on
    void End(const Value&) { GOMonoPoolMgr::Instance().Dispose(this); }

    Kept<Resource> mResource;
    Ref<SceneObject> mEffect;
    ComTimer mTimer;
};

} // namespace Orvan
