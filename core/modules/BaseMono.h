#pragma once

#include "core/SBehaviour.h"
#include "core/modules/Facade.h"

namespace Orvan {

// A behaviour that raises events for native listeners and scripts.
class BaseMono : public SBehaviour {
    ORVAN_TYPE(BaseMono, SBehaviour)

public:
    template <class... T> void RunAction(std::int32_t key, const T&... data) {
        Facade::Channel(1).DispatchCSAndLua<T...>(key, data...);
    }

    template <class... T> void RunView(std::int32_t key, const T&... data) {
        Facade::Channel(2).DispatchCSAndLua<T...>(key, data...);
    }
};

// A view that is told when it is shown and hidden.
class BaseView : public BaseMono {
    ORVAN_TYPE(BaseView, BaseMono)

public:
    virtual void OnEnter() = 0;
    virtual void OnExit() = 0;
    virtual void OnBeginExit() = 0; // called by whoever starts the exit animation
    template <class... T> void View(std::int32_t key, const T&... data) { RunView<T...>(key, data...); }

protected:
    void OnObjectEnabled() override { OnEnter(); }
    void OnObjectDisabled() override { OnExit(); }
};

} // namespace Orvan
