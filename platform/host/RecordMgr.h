#pragma once

#include <string>

#include "engine/Component.h"

namespace Orvan {

// Starts the crash-report service, which this build does not have.
class CrashReporter : public Behaviour {
    ORVAN_TYPE(CrashReporter, Behaviour)
};

// Records how far players come, step by step.
class RecordMgr {
public:
    static void Init(const std::string& channel);
    static void Add(const std::string& step);

private:
    static void RecordMemory(); // when the version reply asks for it
};

} // namespace Orvan
