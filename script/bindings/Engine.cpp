/*
 * Exposes the engine to the scripts as the module `VexelEngine`: time, screen, input and
 * application as plain tables, and scene objects, components and assets as classes. One `Binding`
 * holds it all, and its function fills the module from top to bottom. A property with one function
 * can only be read, while a second function makes it writable. Lambdas adapt the calls that
 * scripts make with fewer arguments or with a type chosen at run time; the rest goes straight to
 * the native member. A default written in a lambda is therefore part of what scripts rely on.
 */
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/assets/Assets.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "engine/scene/AudioSource.h"
#include "engine/scene/Camera.h"
#include "script/runtime/Binder.h"

namespace Orvan::Script {
namespace {

const Binding kEngine("VexelEngine", [](const Module& engine) {
    // `timeScale` is the one entry with a setter, so scripts can slow or speed up time but cannot
    // move the clocks themselves.
    engine.Sub("Time")
        .property<&EngineTime::FrameCount>("frameCount")
        .property<&EngineTime::DeltaTime>("deltaTime")
        .property<&EngineTime::UnscaledDeltaTime>("unscaledDeltaTime")
        .property<&EngineTime::Time>("time")
        .property<&EngineTime::UnscaledTime>("unscaledTime")
        .property<&EngineTime::TimeScale, &EngineTime::SetTimeScale>("timeScale")
        .property<&EngineTime::RealTime>("realTime");

    engine.Sub("Screen")
        .getters<&Screen::width, &Screen::height, &Screen::isFullScreen>()
        .members<&Screen::sleepTimeout, &Screen::SetResolution>();

    // The key constants share the table with the functions, so a script writes `Input.Escape`.
    // Mouse buttons are values of `Key` just like keyboard keys.
    engine.Sub("Input")
        .members<&Input::IsHeld, &Input::WasPressed, &Input::WasReleased>()
        .property<&Input::PointerPosition>("pointerPosition")
        .property<&Input::PointerAxes>("pointerAxes")
        .constant("Escape", Key::Escape)
        .constant("Space", Key::Space)
        .constant("MouseLeft", Key::MouseLeft)
        .constant("MouseRight", Key::MouseRight);

    // Scripts know `RequestQuit` under the shorter name `Quit`.
    engine.Sub("Application")
        .getters<&Application::platform, &Application::persistentFolder, &Application::streamingFolder,
                 &Application::isReachable>()
        .members<&Application::targetFrameRate>()
        .bind<&Application::RequestQuit>("Quit");

    // The class is called "Object" for scripts, not by its native name. `Destroy` has two forms,
    // one of them with a number as second argument, and `With` picks the native overload for each
    // by its parameter types.
    engine.Class<EngineObject>("Object")
        .members<&EngineObject::name>()
        .property<&EngineObject::InstanceId>("instanceId")
        .bind<With<EngineObject*>(&EngineObject::Destroy),
              With<EngineObject*, float>(&EngineObject::Destroy)>("Destroy")
        .members<&EngineObject::DestroyNow>();

    using Flag = std::optional<bool>;
    // Component functions take a `TypeInfo`, because a script chooses the type at run time and
    // cannot fill in a template argument. `gameObject` returns the object itself, so script code
    // that reads it works alike on a scene object and on a component.
    engine.Class<SceneObject>()
        .bind<[](const std::string& name, std::optional<Transform*> parent) {
            // A parent left out and a null parent come to the same: `value_or` gives `nullptr` for
            // the first, and the second is `nullptr` already.
            return SceneObject::Create(name, parent.value_or(nullptr));
        }>("New")
        .bind<[](const SceneObject& original, std::optional<Transform*> parent) {
            return SceneObject::Clone(original, parent.value_or(nullptr));
        }>("Clone")
        .members<&SceneObject::Find>()
        .property<&SceneObject::GetTransform>("transform")
        .property<[](SceneObject& object) -> SceneObject& { return object; }>("gameObject")
        .members<&SceneObject::layer, &SceneObject::survivesLoad>()
        .property<&SceneObject::ActiveSelf>("activeSelf")
        .property<&SceneObject::ActiveInHierarchy>("activeInHierarchy")
        .members<&SceneObject::SetActive>()
        .bind<[](SceneObject& object, const TypeInfo& type) { return object.AddComponent(type); }>(
            "AddComponent")
        .bind<[](SceneObject& object, const TypeInfo& type) { return object.GetComponent(type); }>(
            "GetComponent")
        .bind<[](SceneObject& object, const TypeInfo& type) { return object.GetComponents(type); }>(
            "GetComponents")
        .bind<[](const SceneObject& object, const TypeInfo& type, Flag withInactive) {
            // Inactive objects count only when the script asks for them; the plural form below has
            // the same default, and the two should stay in step.
            return object.GetComponentInChildren(type, withInactive.value_or(false));
        }>("GetComponentInChildren")
        .bind<[](const SceneObject& object, const TypeInfo& type, Flag withInactive) {
            return object.GetComponentsInChildren(type, withInactive.value_or(false));
        }>("GetComponentsInChildren")
        .bind<[](SceneObject& object, const TypeInfo& type) { return object.GetComponentInParents(type); }>(
            "GetComponentInParents")
        .bind<[](SceneObject& object, std::string_view method, const std::optional<Value>& argument) {
            // A message without an argument is sent with an empty `Value`, since the native call
            // expects one in either case.
            object.SendMessage(method, argument.value_or(Value()));
        }>("SendMessage");

    // These names repeat those of `SceneObject`, so a script can start from a component without
    // fetching its object first. Renaming one here means renaming it there.
    engine.Class<Component>()
        .property<&Component::GetSceneObject>("gameObject")
        .property<&Component::GetTransform>("transform")
        .bind<[](Component& object, const TypeInfo& type) { return object.GetComponent(type); }>(
            "GetComponent")
        .bind<[](Component& object, const TypeInfo& type) { return object.AddComponent(type); }>(
            "AddComponent");

    // Position, rotation, angles and scale come in a local and a world form. The world scale can
    // only be read, as can `parent`, which scripts change through `SetParent`.
    engine.Class<Transform>()
        .property<&Transform::LocalPosition, &Transform::SetLocalPosition>("localPosition")
        .property<&Transform::LocalRotation, &Transform::SetLocalRotation>("localRotation")
        .property<&Transform::LocalEuler, &Transform::SetLocalEuler>("localEuler")
        .property<&Transform::LocalScale, &Transform::SetLocalScale>("localScale")
        .property<&Transform::Position, &Transform::SetPosition>("position")
        .property<&Transform::Rotation, &Transform::SetRotation>("rotation")
        .property<&Transform::Euler, &Transform::SetEuler>("euler")
        .property<&Transform::WorldScale>("worldScale")
        .property<&Transform::Forward>("forward")
        .property<&Transform::Parent>("parent")
        .property<&Transform::ChildCount>("childCount")
        .property<&Transform::SiblingIndex, &Transform::SetSiblingIndex>("siblingIndex")
        .bind<[](Transform& place, Transform* parent, std::optional<bool> keepWorldPlacement) {
            // The default is `true` here, unlike that of `worldPositionStays` in `UtilGameObject`,
            // which is `false`. A script that moves from one to the other has to pass the flag to
            // keep its result.
            place.SetParent(parent, keepWorldPlacement.value_or(true));
        }>("SetParent")
        .bind<[](Transform& place, const Vec3& point) { place.LookAt(point); }>("LookAt")
        .members<&Transform::ToWorld, &Transform::ToLocal>()
        .bind<&Transform::Child>("GetChild")
        .members<&Transform::Find, &Transform::SetAsFirst, &Transform::SetAsLast, &Transform::DetachChildren,
                 &Transform::IsBelow, &Transform::SetAnchors, &Transform::SetOffsets>()
        .property<&Transform::RectSize>("rectSize");

    // Scripts can write `enabled` but only read `isActiveAndEnabled`.
    engine.Class<Behaviour>()
        .property<&Behaviour::IsEnabled, &Behaviour::SetEnabled>("enabled")
        .property<&Behaviour::IsActiveAndEnabled>("isActiveAndEnabled");

    // The modes form a table of their own beside the class, so scripts write `CameraClear.Depth`
    // instead of a number.
    engine.Sub("CameraClear")
        .constant("Color", CameraClear::Color)
        .constant("Depth", CameraClear::Depth)
        .constant("Nothing", CameraClear::Nothing);
    engine.Class<Camera>()
        .property<&Camera::Main>("main")
        .members<&Camera::clear, &Camera::orthographic, &Camera::orthographicSize, &Camera::fieldOfView,
                 &Camera::nearDistance, &Camera::ScreenToWorld, &Camera::WorldToScreen>();

    // `Play("Run")` arrives as `Play("Run", 0, 0)`: layer and part each fall back to 0 by
    // themselves, so a script may give the layer alone.
    engine.Class<Animator>()
        .bind<[](Animator& animator, const std::string& state, std::optional<int> layer,
                 std::optional<float> part) { animator.Play(state, layer.value_or(0), part.value_or(0)); }>(
            "Play")
        .property<&Animator::Speed, &Animator::SetSpeed>("speed")
        .property<&Animator::State>("state");

    // This class is handed over in a callback under its full dotted name instead of being bound on
    // `engine`. Inside the callback `module` is the one to fill.
    engine.Preload("VexelEngine.Animation", [](const Module& module) {
        module.Class<Animation>()
            .members<&Animation::clips, &Animation::lengths, &Animation::Speed, &Animation::SetSpeed,
                     &Animation::Play, &Animation::Stop>()
            .property<&Animation::IsPlaying>("isPlaying");
    });

    engine.Class<Texture>().property<&Texture::Width>("width").property<&Texture::Height>("height");

    engine.Class<AudioClip>().property<&AudioClip::Length>("length");
    // `time` and `isPlaying` have no setter; scripts control playback through `Play`, `Pause` and
    // `Stop`.
    engine.Class<AudioSource>()
        .members<&AudioSource::clip, &AudioSource::volume, &AudioSource::loop, &AudioSource::playOnAwake,
                 &AudioSource::Play, &AudioSource::Pause, &AudioSource::Stop>()
        .property<&AudioSource::IsPlaying>("isPlaying")
        .property<&AudioSource::Time>("time");

    engine.Class<Sprite>().members<&Sprite::texture, &Sprite::pivot, &Sprite::border>();
});

} // namespace
} // namespace Orvan::Script
