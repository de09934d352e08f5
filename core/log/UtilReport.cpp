#include "core/log/UtilReport.h"

#include <mutex>

#include "core/log/Logger.h"

namespace Orvan {
namespace {

std::mutex sLock;
UtilReport::Hook sHook;

} // namespace

void UtilReport::ReportError(const std::exception& exception) {
    Logger::LogError("error " + TextWithStack(exception));
    Hook hook;
    {
        std::lock_guard guard(sLock);
        hook = sHook;
    }
    if (hook) hook(exception, FullText(exception));
}

void UtilReport::SetHook(Hook hook) {
    std::lock_guard guard(sLock);
    sHook = std::move(hook);
}

} // namespace Orvan
