#pragma once

#include <exception>

namespace Orvan {

// The last step for failures that the game has caught. For any thread.
class UtilReport {
public:
    // Logs "error " and the failure with its stack.
    static void ReportError(const std::exception& exception);

    // Called every frame. Reports leave at once, so there is nothing to send later.
    static void Update() {}
};

} // namespace Orvan
