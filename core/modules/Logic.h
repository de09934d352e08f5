#pragma once

#include "core/modules/Facade.h"

namespace Orvan {

// Raises events on the command and the view channel, for the native listeners first, then for the scripts.
// Base of controllers and views, and of battle actions, buffs, skills and states.
class Logic {
public:
    template <class... T> void RunAction(std::int32_t key, const T&... data) const {
        Facade::Channel(NotifyCtrl).DispatchCSAndLua<T...>(key, data...);
    }

    template <class... T> void View(std::int32_t key, const T&... data) const {
        Facade::Channel(NotifyView).DispatchCSAndLua<T...>(key, data...);
    }
};

} // namespace Orvan
