/*
 * Ties one retained Resource to a model instance through use, pooling and destruction. Pooling
 * switches just the state and the animators, so the asset stays retained; RemoveResource gives it
 * back when another takes its place or the instance ends.
 */
#include "io/assets/ResourceRef.h"

#include "core/util/UtilGameObject.h"

namespace Orvan {

ORVAN_DEFINE(ResourceRef)

void ResourceRef::SetRes(Resource* res) {
    const Ref<Resource> next = res;
    if (mRes && mRes == next) return;
    if (mRes) Logger::LogError("set res " + mRes->Path() + " " + next->Path());
    next->Retain();
    RemoveResource();
    mRes = next;
    // Comes after RemoveResource, which leaves the state at Delete.
    State = ResourceRefState::Load;
}

void ResourceRef::RemoveResource() {
    State = ResourceRefState::Delete;
    // The member is emptied before the release, so code reached from there finds no resource here
    // to release twice.
    if (const Ref<Resource> held = std::exchange(mRes, nullptr)) held->Release();
}

void ResourceRef::InitMono() {
    State = ResourceRefState::Load;
    for (Component* animator : GetSceneObject().GetComponents(Animator::StaticType()))
        mAnimators.emplace_back(&Cast<Animator>(*animator));
}

void ResourceRef::EnableAnimators(bool isEnabled) {
    for (const Ref<Animator>& animator : mAnimators) {
        if (animator) animator->SetEnabled(isEnabled);
    }
}

void ResourceRef::InitPoolable(const Value& /*data*/) {
    State = ResourceRefState::Load;
}

void ResourceRef::ResetPoolable(const Value& /*data*/) {
    State = ResourceRefState::Load;
    EnableAnimators(true);
}

void ResourceRef::Remove() {
    State = ResourceRefState::Remove;
    EnableAnimators(false);
}

void ResourceRef::Delete() {
    UtilGameObject::DestroySelf(&GetSceneObject());
}

std::string ResourceRef::GetPoolType() const {
    return mRes->Path();
}

} // namespace Orvan
