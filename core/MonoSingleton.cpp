/*
 * Finds or makes the scene objects on which singleton behaviours live. One way goes through the
 * installed Add function; the other looks for an existing behaviour first, then follows a path
 * through the scene and builds what is missing.
 */
#include "core/MonoSingleton.h"

#include "base/Text.h"
#include "core/log/Logger.h"
#include "engine/EngineLoop.h"

namespace Orvan {

Component& SingletonMonoUtil::Make(const TypeInfo& type) {
    // A missing Add and one that returns null both end in the exception, so the caller can rely on
    // the reference.
    Component* made = Add ? Add(type) : nullptr;
    if (!made) throw NullReference("there is no place yet for the behaviour " + std::string(type.FullName()));
    return *made;
}

void SingletonMonoUtil::Refuse(Behaviour& second) {
    EngineObject::Destroy(&second);
    Logger::LogError("Cannot have two instances of a SingletonBehaviour : " +
                     std::string(second.GetType().FullName()) + ".");
}

Component* QSingletonCreator::CreateMonoSingleton(const TypeInfo& type, std::string_view path) {
    if (EngineLoop::HasQuit()) return nullptr;
    if (Component* found = SceneObject::FindComponent(type)) return found;
    return CreateComponentOnGameObject(type, path, true);
}

Component* QSingletonCreator::CreateComponentOnGameObject(const TypeInfo& type, std::string_view path,
                                                          bool dontDestroy) {
    SceneObject* place = FindGameObject(path, true, dontDestroy);
    // With building allowed, null can only mean that the path was empty.
    if (!place) {
        place = SceneObject::Create("Singleton of " + std::string(type.Name()));
        place->survivesLoad = dontDestroy;
    }
    return place->AddComponent(type);
}

SceneObject* QSingletonCreator::FindGameObject(std::string_view path, bool build, bool dontDestroy) {
    if (path.empty()) return nullptr;
    SceneObject* place = nullptr;
    for (const std::string& name : Split(path, '/')) {
        // For "A/B" with only A in the scene, A is found by the global search; B is not among its
        // children and is created under it.
        Transform* parent = place ? &place->GetTransform() : nullptr;
        if (parent) {
            Transform* child = parent->Find(name);
            place = child ? &child->GetSceneObject() : nullptr;
        } else {
            place = SceneObject::Find(name);
        }
        if (place) continue;
        if (!build) return nullptr;
        place = SceneObject::Create(name, parent);
        // Only a newly made root gets the mark; an object that was there already keeps its own.
        if (!parent) place->survivesLoad = dontDestroy;
    }
    return place;
}

} // namespace Orvan
