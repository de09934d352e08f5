#pragma once

#include "script/runtime/Binder.h"

// What the scripts see of each subsystem: a function for each class or library, one line a member. Each is
// listed once in `LuaBinder`.
namespace Orvan::Bindings {

using Script::Module;
using Script::Rest;
using Script::With;

// Engine.cpp
void Time(const Module& module);
void Screen(const Module& module);
void Input(const Module& module);
void Application(const Module& module);
void EngineObject(const Module& module);
void SceneObject(const Module& module);
void Component(const Module& module);
void Transform(const Module& module);
void Behaviour(const Module& module);
void Camera(const Module& module);
void Animator(const Module& module);
void Texture(const Module& module);
void AudioClip(const Module& module);
void Sprite(const Module& module);

// EngineUi.cpp
void Text(const Module& module);
void RawImage(const Module& module);
void Slider(const Module& module);
void Button(const Module& module);
void Canvas(const Module& module);

// Core.cpp
void DebugLog(const Module& module);
void SComponent(const Module& module);
void Controller(const Module& module);
void Behaviours(const Module& module); // the game's bases of behaviours
void Cache(const Module& module);
void UtilGameObject(const Module& module);

// Io.cpp
void Resource(const Module& module);
void MsgPacket(const Module& module);
void HttpManager(const Module& module);

// Settings.cpp
void GameSettings(const Module& module);

// Delegates.cpp
void OwnDelegates(const Module& module);
void SystemDelegates(const Module& module);

// util/: the library of functions for everything that is not a method of a bound object
void UtilLua(const Module& module);
inline void (*UtilStartup)(const Module& library) = nullptr; // adds those of the start-up layer, above this one

} // namespace Orvan::Bindings
