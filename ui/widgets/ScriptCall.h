#pragma once

#include <functional>

#include "base/Value.h"
#include "core/util/Util.h"

namespace Orvan {

// For the script functions of widgets: what fails is reported and stops neither the widget nor other calls.
template <class... Args> void CallSafely(const ScriptFunction& function, const Args&... args) {
    try {
        function(args...);
    } catch (const std::exception& failure) {
        Util::ReportError(failure);
    }
}

// Such a function as a callback that owns it. Empty without a function.
template <class... Args> std::function<void(Args...)> ItemCall(const ScriptFunction& function) {
    if (!function) return nullptr;
    return [function](Args... args) { CallSafely(function, args...); };
}

} // namespace Orvan
