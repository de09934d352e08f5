#pragma once

#include "core/SBehaviour.h"
#include "core/modules/Logic.h"

namespace Orvan {

// A behaviour that raises events for native listeners and scripts.
class BaseMono : public SBehaviour, public Logic {
    ORVAN_TYPE(BaseMono, SBehaviour)

public:
    template <class... T> void RunView(std::int32_t key, const T&... data) const { View<T...>(key, data...); }

protected:
    BaseMono() = default; // a base only, like `SBehaviour`
};

// A view that is told when it is shown and hidden.
class BaseView : public BaseMono {
    ORVAN_TYPE(BaseView, BaseMono)

public:
    virtual void OnEnter() = 0;
    virtual void OnExit() = 0;
    virtual void OnBeginExit() = 0; // called by whoever starts the exit animation

protected:
    void OnObjectEnabled() override { OnEnter(); }
    void OnObjectDisabled() override { OnExit(); }
};

} // namespace Orvan
