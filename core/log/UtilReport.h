#pragma once

#include <exception>
#include <functional>
#include <string>

namespace Orvan {

// The last step for failures that the game has caught. For any thread.
class UtilReport {
public:
    // Gets each failure and its text, on the thread that reports it.
    using Hook = std::function<void(const std::exception& exception, const std::string& text)>;

    // Logs "error " and the failure with its stack, then calls the hook.
    static void ReportError(const std::exception& exception);
    static void SetHook(Hook hook); // empty: none, as at the start

    // Called every frame. Reports leave at once, so there is nothing to send later.
    static void Update() {}
};

} // namespace Orvan
