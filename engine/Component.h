#pragma once

#include <vector>

#include "engine/EngineObject.h"
#include "engine/Routine.h"

namespace Orvan {

class SceneObject;
class Transform;

// Something that belongs to one scene object.
class Component : public EngineObject {
    ORVAN_TYPE(Component, EngineObject)

public:
    SceneObject& GetSceneObject() const { return *mSceneObject; }
    Transform& GetTransform() const;

    // The same as on the scene object.
    Component* GetComponent(const TypeInfo& type) const;
    Component* AddComponent(const TypeInfo& type) const;
    template <class T> T* GetComponent() const { return static_cast<T*>(GetComponent(T::StaticType())); }
    template <class T> T* AddComponent() const { return static_cast<T*>(AddComponent(T::StaticType())); }

protected:
    friend class SceneObject;
    void FinishDestroy() override;

    // Called whenever the object is shown or hidden, and at the component's end (`present` false).
    virtual void UpdateActivity(bool /*shown*/, bool /*present*/) {}

private:
    SceneObject* mSceneObject = nullptr;
};

// A component with callbacks. They come in this order: created (when the object is first shown),
// enabled, started (before the first update), every frame, disabled, destroyed (only when created).
// What a callback throws is logged and stops nothing else.
class Behaviour : public Component {
    ORVAN_TYPE(Behaviour, Component)

    static void Describe(auto& type) {
        type.Property("enabled", &Behaviour::IsEnabled, &Behaviour::SetEnabled);
    }

public:
    bool IsEnabled() const { return mEnabled; }
    void SetEnabled(bool enabled);
    bool IsActiveAndEnabled() const { return mRunning; }

    // Runs the routine's first step at once, the others when their waits are over. It ends with the
    // object's life or activity. What the first step throws reaches the caller.
    RoutineHandle StartRoutine(Routine routine);
    void StopRoutine(const RoutineHandle& routine);
    void StopAllRoutines();

    // Calls a described method by name in a later frame, after some seconds of game time, and then at every
    // `repeat` seconds when that is above 0. Goes on while the object is inactive.
    void CallLater(std::string_view method, float seconds, float repeat = 0);
    void CancelCalls(std::string_view method = {}); // all when no name is given

private:
    friend class EngineLoop;
    friend class Gizmos;
    void UpdateActivity(bool shown, bool present) override;
    virtual void OnObjectCreated() {}
    virtual void OnObjectEnabled() {}
    virtual void OnObjectStart() {}
    virtual void OnFrameUpdate();     // this body takes the behaviour off the frame's list
    virtual void OnLateFrameUpdate(); // likewise
    virtual void OnGui();             // likewise
    virtual void OnGizmos() {}        // only when developers look at the scene
    virtual void OnObjectDisabled() {}
    virtual void OnObjectDestroyed() {}
    virtual void OnEnd() {} // the last one, which a behaviour that was never created hears, too
    virtual void OnApplicationPause(bool /*paused*/) {}
    virtual void OnApplicationFocus(bool /*focused*/) {}
    virtual void OnApplicationQuit() {}
    void Join(std::vector<Behaviour*>& list);
    void Leave(std::vector<Behaviour*>& list) const;

    bool mEnabled = true;
    bool mCreated = false;
    bool mRunning = false; // created, enabled and shown
    bool mStarted = false;
    std::size_t mPlace = 0; // in the engine's list of running or of starting behaviours
    std::vector<std::shared_ptr<Routine::State>> mRoutines;

    enum IdleStep : std::uint8_t { IdleUpdate = 1, IdleLate = 2, IdleGui = 4 };
    std::uint8_t mIdleSteps = 0; // those whose callback this class does not have
};

// Base of behaviours that others go through. Knows all enabled ones, in the order in which they were enabled.
template <class T, class Base = Behaviour> class Listed : public Base {
public:
    static const std::vector<T*>& All() { return sAll; }

protected:
    void OnObjectEnabled() override { sAll.push_back(static_cast<T*>(this)); }
    void OnObjectDisabled() override { std::erase(sAll, this); }

private:
    static inline std::vector<T*> sAll;
};

} // namespace Orvan
