/*
 * Adds a caught exception's full text to the profiler, then reports the exception.
 */
#include "core/Guard.h"

#include "base/Error.h"
#include "core/OrvanProfiler.h"
#include "core/UtilReport.h"

namespace Orvan {

void ReportCaught(const std::exception& failure) {
    OrvanProfiler::AddError(FullText(failure));
    UtilReport::ReportError(failure);
}

} // namespace Orvan
