/*
 * Keeps a failure at the start of a routine from reaching the caller, who can tell it by the empty
 * handle.
 */
#include "core/modules/VexelFunction.h"

#include "core/log/Logger.h"

namespace Orvan {

RoutineHandle VexelFunction::InvokeStart(Behaviour& owner, Routine routine) {
    try {
        return owner.StartRoutine(std::move(routine));
    } catch (const std::exception& failure) {
        Logger::LogException(failure);
        return {};
    }
}

} // namespace Orvan
