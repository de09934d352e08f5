#pragma once

#include "core/Controller.h"
#include "core/SBehaviour.h"

namespace Orvan {

// A behaviour that raises events: native listeners first, then the scripts.
class BaseMono : public SBehaviour, public Logic {
    ORVAN_TYPE(BaseMono, SBehaviour, "Orvan.BaseMono")

public:
    // `RunAction` for the view channel.
    template <class... T> void RunView(std::int32_t key, const T&... data) const {
        Facade::Channel(2).DispatchCSAndLua<T...>(key, data...);
    }
};

// A behaviour that is entered when its object is shown and exited when it is hidden.
class BaseView : public BaseMono {
    ORVAN_TYPE(BaseView, BaseMono, "Orvan.BaseView")

public:
    template <class... T> void View(std::int32_t key, const T&... data) const { RunView<T...>(key, data...); }

    virtual void OnEnter() = 0;
    virtual void OnExit() = 0;
    virtual void OnBeginExit() = 0; // called by whoever starts the exit animation

protected:
    void OnObjectEnabled() override { OnEnter(); }

    void OnObjectDisabled() override { OnExit(); }
};

} // namespace Orvan
