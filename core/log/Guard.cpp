#include "core/log/Guard.h"

#include "base/Error.h"
#include "core/log/OrvanProfiler.h"
#include "core/log/UtilReport.h"

namespace Orvan {

void ReportCaught(const std::exception& failure) {
    // The script runtime has listed its errors already.
    if (!dynamic_cast<const ScriptException*>(&failure)) OrvanProfiler::AddError(FullText(failure));
    UtilReport::ReportError(failure);
}

} // namespace Orvan
