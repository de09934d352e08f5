/*
 * Sends a caught failure to the log at error level.
 */
#include "core/log/UtilReport.h"

#include "core/log/Logger.h"

namespace Orvan {

void UtilReport::ReportError(const std::exception& exception) {
    Logger::LogError("error " + TextWithStack(exception));
}

} // namespace Orvan
