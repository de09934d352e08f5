#include "engine/Animator.h"
#include "engine/Application.h"
#include "engine/Assets.h"
#include "engine/Camera.h"
#include "engine/EngineLoop.h"
#include "engine/Input.h"
#include "engine/Screen.h"
#include "script/bindings/Bindings.h"

namespace Orvan {

void Bindings::Time(const Module& module) {
    module.Sub("Time")
        .property<&EngineTime::FrameCount>("frameCount")
        .property<&EngineTime::DeltaTime>("deltaTime")
        .property<&EngineTime::UnscaledDeltaTime>("unscaledDeltaTime")
        .property<&EngineTime::Time>("time")
        .property<&EngineTime::TimeScale, &EngineTime::SetTimeScale>("timeScale")
        .property<&EngineTime::RealTime>("realTime");
}

void Bindings::Screen(const Module& module) {
    using S = Orvan::Screen;
    module.Sub("Screen")
        .property<&S::width>("width")
        .property<&S::height>("height")
        .property<&S::isFullScreen>("isFullScreen")
        .bind<&S::sleepTimeout>("sleepTimeout")
        .bind<&S::SetResolution>("SetResolution");
}

void Bindings::Input(const Module& module) {
    using I = Orvan::Input;
    module.Sub("Input")
        .bind<&I::IsHeld>("IsHeld")
        .bind<&I::WasPressed>("WasPressed")
        .bind<&I::WasReleased>("WasReleased")
        .property<&I::PointerPosition>("pointerPosition")
        .property<&I::PointerAxes>("pointerAxes")
        .constant("Escape", Key::Escape)
        .constant("Space", Key::Space)
        .constant("MouseLeft", Key::MouseLeft)
        .constant("MouseRight", Key::MouseRight);
}

void Bindings::Application(const Module& module) {
    using A = Orvan::Application;
    module.Sub("Application")
        .property<&A::platform>("platform")
        .property<&A::persistentFolder>("persistentFolder")
        .property<&A::streamingFolder>("streamingFolder")
        .property<&A::isReachable>("isReachable")
        .bind<&A::targetFrameRate>("targetFrameRate")
        .bind<&A::RequestQuit>("Quit");
}

void Bindings::EngineObject(const Module& module) {
    using O = Orvan::EngineObject;
    module.Class<O>("Object")
        .bind<&O::name>("name")
        .property<&O::InstanceId>("instanceId")
        .bind<With<O*>(&O::Destroy), With<O*, float>(&O::Destroy)>("Destroy")
        .bind<&O::DestroyNow>("DestroyNow");
}

void Bindings::SceneObject(const Module& module) {
    using S = Orvan::SceneObject;
    using Flag = std::optional<bool>;
    module.Class<S>("SceneObject")
        .bind<[](const std::string& name, std::optional<Orvan::Transform*> parent) {
            return S::Create(name, parent.value_or(nullptr));
        }>("New")
        .bind<[](const S& original, std::optional<Orvan::Transform*> parent) {
            return S::Clone(original, parent.value_or(nullptr));
        }>("Clone")
        .bind<&S::Find>("Find")
        .property<&S::GetTransform>("transform")
        .property<[](S& object) -> S& { return object; }>("gameObject")
        .bind<&S::layer>("layer")
        .bind<&S::survivesLoad>("survivesLoad")
        .property<&S::ActiveSelf>("activeSelf")
        .property<&S::ActiveInHierarchy>("activeInHierarchy")
        .bind<&S::SetActive>("SetActive")
        .bind<[](S& object, const TypeInfo& type) { return object.AddComponent(type); }>("AddComponent")
        .bind<[](S& object, const TypeInfo& type) { return object.GetComponent(type); }>("GetComponent")
        .bind<[](S& object, const TypeInfo& type) { return object.GetComponents(type); }>("GetComponents")
        .bind<[](const S& object, const TypeInfo& type, Flag withInactive) {
            return object.GetComponentInChildren(type, withInactive.value_or(false));
        }>("GetComponentInChildren")
        .bind<[](const S& object, const TypeInfo& type, Flag withInactive) {
            return object.GetComponentsInChildren(type, withInactive.value_or(false));
        }>("GetComponentsInChildren")
        .bind<[](S& object, const TypeInfo& type) { return object.GetComponentInParents(type); }>(
            "GetComponentInParents")
        .bind<[](S& object, std::string_view method, const std::optional<Value>& argument) {
            object.SendMessage(method, argument.value_or(Value()));
        }>("SendMessage");
}

void Bindings::Component(const Module& module) {
    using C = Orvan::Component;
    module.Class<C>("Component")
        .property<&C::GetSceneObject>("gameObject")
        .property<&C::GetTransform>("transform")
        .bind<[](C& object, const TypeInfo& type) { return object.GetComponent(type); }>("GetComponent")
        .bind<[](C& object, const TypeInfo& type) { return object.AddComponent(type); }>("AddComponent");
}

void Bindings::Transform(const Module& module) {
    using T = Orvan::Transform;
    module.Class<T>("Transform")
        .property<&T::LocalPosition, &T::SetLocalPosition>("localPosition")
        .property<&T::LocalRotation, &T::SetLocalRotation>("localRotation")
        .property<&T::LocalEuler, &T::SetLocalEuler>("localEuler")
        .property<&T::LocalScale, &T::SetLocalScale>("localScale")
        .property<&T::Position, &T::SetPosition>("position")
        .property<&T::Rotation, &T::SetRotation>("rotation")
        .property<&T::Euler, &T::SetEuler>("euler")
        .property<&T::WorldScale>("worldScale")
        .property<&T::Forward>("forward")
        .property<&T::Parent>("parent")
        .property<&T::ChildCount>("childCount")
        .property<&T::SiblingIndex, &T::SetSiblingIndex>("siblingIndex")
        .bind<[](T& place, T* parent, std::optional<bool> keepWorldPlacement) {
            place.SetParent(parent, keepWorldPlacement.value_or(true));
        }>("SetParent")
        .bind<[](T& place, const Vec3& point) { place.LookAt(point); }>("LookAt")
        .bind<&T::ToWorld>("ToWorld")
        .bind<&T::ToLocal>("ToLocal")
        .bind<&T::Child>("GetChild")
        .bind<&T::Find>("Find")
        .bind<&T::SetAsFirst>("SetAsFirst")
        .bind<&T::SetAsLast>("SetAsLast")
        .bind<&T::DetachChildren>("DetachChildren")
        .bind<&T::IsBelow>("IsBelow")
        .bind<&T::SetAnchors>("SetAnchors")
        .bind<&T::SetOffsets>("SetOffsets")
        .property<&T::RectSize>("rectSize");
}

void Bindings::Behaviour(const Module& module) {
    using B = Orvan::Behaviour;
    module.Class<B>("Behaviour")
        .property<&B::IsEnabled, &B::SetEnabled>("enabled")
        .property<&B::IsActiveAndEnabled>("isActiveAndEnabled");
}

void Bindings::Camera(const Module& module) {
    using C = Orvan::Camera;
    module.Class<C>("Camera")
        .property<&C::Main>("main")
        .bind<&C::orthographic>("orthographic")
        .bind<&C::orthographicSize>("orthographicSize")
        .bind<&C::fieldOfView>("fieldOfView")
        .bind<&C::nearDistance>("nearDistance")
        .bind<&C::ScreenToWorld>("ScreenToWorld")
        .bind<&C::WorldToScreen>("WorldToScreen");
}

void Bindings::Animator(const Module& module) {
    using A = Orvan::Animator;
    module.Class<A>("Animator").bind<&A::Play>("Play").property<&A::State>("state");
}

void Bindings::Texture(const Module& module) {
    using T = Orvan::Texture;
    module.Class<T>("Texture").property<&T::Width>("width").property<&T::Height>("height");
}

void Bindings::AudioClip(const Module& module) {
    module.Class<Orvan::AudioClip>("AudioClip");
}

void Bindings::Sprite(const Module& module) {
    using S = Orvan::Sprite;
    module.Class<S>("Sprite").bind<&S::texture>("texture").bind<&S::pivot>("pivot").bind<&S::border>(
        "border");
}

} // namespace Orvan
