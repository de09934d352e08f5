#pragma once

#include "core/modules/Logic.h"

namespace Orvan {

// Game logic that listens to the command and view channels. It removes its own listeners.
class Controller : public Object, public Logic {
    ORVAN_TYPE(Controller, Object)

public:
    virtual void Init() = 0;

    template <class... T> void Command(std::int32_t key, const T&... data) const {
        RunAction<T...>(key, data...);
    }

    template <class... T>
    void RegisterCommand(std::int32_t key, std::type_identity_t<NotifyHandler<T...>> handler) {
        Facade::Channel(NotifyCtrl).AddListener<T...>(key, std::move(handler));
    }

    template <class... T>
    void UnRegisterCommand(std::int32_t key, const std::type_identity_t<NotifyHandler<T...>>& handler) {
        Facade::Channel(NotifyCtrl).RemoveListener<T...>(key, handler);
    }

    template <class... T>
    void RegisterView(std::int32_t key, std::type_identity_t<NotifyHandler<T...>> handler) {
        Facade::Channel(NotifyView).AddListener<T...>(key, std::move(handler));
    }

    template <class... T>
    void UnRegisterView(std::int32_t key, const std::type_identity_t<NotifyHandler<T...>>& handler) {
        Facade::Channel(NotifyView).RemoveListener<T...>(key, handler);
    }
};

// The one controller of its kind, made on first use and kept for the whole run.
template <class T> class LogicController : public Controller {
public:
    static T& Instance() {
        static T* const instance = New<T>();
        return *instance;
    }

    virtual void Clear() = 0; // back to the state before a battle
};

// The controller half of a UI module: opens and closes its mediator.
class UIController : public Controller {
    ORVAN_TYPE(UIController, Controller)

public:
    void SetMediator(Mediator* mediator);
    virtual void OnEnter(const ValueList& param); // opens the mediator, or re-opens it when it is open
    virtual void OnExit(const ValueList& param);

protected:
    Ref<Mediator> mView;
};

} // namespace Orvan
