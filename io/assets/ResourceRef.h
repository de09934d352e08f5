#pragma once

#include "core/SBehaviour.h"
#include "core/Settings.h"
#include "engine/scene/Animator.h"
#include "io/assets/Resource.h"

namespace Orvan {

enum class ResourceRefState { Load, Remove, Delete }; // in use, pooled, its resource released

// The kind of user of a model instance.
enum class ResourceRefType {
    Loader,
    Other,
    LookScrollRect,
    Effect,
    RoleBody,
    RoleOther,
    PVPOther,
    UI,
    Lua,
    Scene
};

// Keeps the asset of a model instance as long as the instance exists, in the pool too. Instances are
// pooled by their asset's path.
class ResourceRef : public SBehaviour, public IPoolableObject {
    ORVAN_TYPE(ResourceRef, SBehaviour)

public:
    ResourceRefState State = ResourceRefState::Load;
    Orvan::ResourceRefType ResourceRefType = Orvan::ResourceRefType::Other;

    void SetRes(Resource* res); // another one than before takes its place, with an error in the log
    void RemoveResource();

    Resource* GetRes() const { return mRes.get(); } // null when none is held

    void InitPoolable(const Value& data) override;
    void ResetPoolable(const Value& data) override;
    void Remove() override;
    void Delete() override; // destroys the scene object
    std::string GetPoolType() const override;

protected:
    void InitMono() override;
    void OnEnd() override {
        if (mRes && Settings::IsStarter) RemoveResource();
    }

private:
    void EnableAnimators(bool isEnabled);

    Ref<Resource> mRes; // retained once
    std::vector<Ref<Animator>> mAnimators;
};

} // namespace Orvan
