#pragma once

#include "core/log/Guard.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

// How a fight tells the scripts of events. What they do wrong is reported and doesn't change the fight.
namespace Orvan::PVPNotices {

template <class... Args> void ToCtrl(std::int32_t key, const Args&... args) {
    RunGuarded([&] { Facade::DispatchLuaCtrl(key, args...); });
}

template <class... Args> void ToView(std::int32_t key, const Args&... args) {
    RunGuarded([&] { Facade::DispatchLuaView(key, args...); });
}

} // namespace Orvan::PVPNotices
