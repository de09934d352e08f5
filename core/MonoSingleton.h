#pragma once

#include <functional>
#include <string_view>

#include "core/SBehaviour.h"

namespace Orvan {

// How singleton behaviours come to be and stay alone.
class SingletonMonoUtil {
public:
    // Makes a behaviour on the scene's root object. Installed at start-up.
    static inline std::function<Component*(const TypeInfo& type)> Add;

    // For singletons: `Add`, and the end of a second instance with its log line.
    static Component& Make(const TypeInfo& type);
    static void Refuse(Behaviour& second);
};

// Base of behaviours that exist once: the first one that wakes is the instance, others are removed.
template <class T, class Base> class SingletonOf : public Base {
public:
    // The instance, added to the scene's root object when there is none.
    static T& Instance() {
        if (!uniqueInstance) uniqueInstance = &Cast<T>(SingletonMonoUtil::Make(T::StaticType()));
        return *uniqueInstance;
    }

    static bool Exists() { return static_cast<bool>(uniqueInstance); }

    // The behaviour of that type on this object, added when missing.
    template <class S> S* AddComponent() const {
        S* found = Base::template GetComponent<S>();
        return found ? found : Base::template AddComponent<S>();
    }

protected:
    void InitMono() override {
        if (!uniqueInstance) {
            uniqueInstance = static_cast<T*>(this);
        } else if (uniqueInstance != static_cast<T*>(this)) {
            SingletonMonoUtil::Refuse(*this);
        }
    }

private:
    static inline Ref<T> uniqueInstance;
};

template <class T> using SingletonBehaviour = SingletonOf<T, SBehaviour>;
template <class T> using SingletonMonoForUpdate = SingletonOf<T, SBehaviourForUpdate>;

// Finds or builds the objects of `QMonoSingleton`s.
class QSingletonCreator {
public:
    // An active behaviour of the type, or a new one on the object at `path`, or else on one named
    // "Singleton of " and the type. Null when the application has quit.
    static Component* CreateMonoSingleton(const TypeInfo& type, std::string_view path);
    static Component* CreateComponentOnGameObject(const TypeInfo& type, std::string_view path,
                                                  bool dontDestroy);
    // The object at "A/B/C"; null when a part is missing and is not to be built.
    static SceneObject* FindGameObject(std::string_view path, bool build, bool dontDestroy);
};

// Base of behaviours that exist once on an object of their own. A class names its place in the scene with
// `static constexpr std::string_view QMonoSingletonPath = "A/B";`.
template <class T> class QMonoSingleton : public Behaviour {
public:
    // Null when the application has quit.
    static T* Instance() {
        if (!mInstance) {
            std::string_view path;
            if constexpr (requires { T::QMonoSingletonPath; }) path = T::QMonoSingletonPath;
            mInstance = static_cast<T*>(QSingletonCreator::CreateMonoSingleton(T::StaticType(), path));
        }
        return mInstance.get();
    }

    virtual void OnSingletonInit() {}
    virtual void Dispose() { EngineObject::Destroy(&GetSceneObject()); }

protected:
    void OnObjectDestroyed() override { mInstance = nullptr; }

private:
    static inline Ref<T> mInstance;
};

} // namespace Orvan
