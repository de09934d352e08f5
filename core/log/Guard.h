#pragma once

#include <exception>

namespace Orvan {

// Puts a failure on the on-screen error list and reports it. Main thread only.
void ReportCaught(const std::exception& failure);

// Runs one of many handlers: what it throws is reported and doesn't stop those after it.
template <class Call> void RunGuarded(Call&& call) {
    try {
        call();
    } catch (const std::exception& failure) {
        ReportCaught(failure);
    }
}

} // namespace Orvan
