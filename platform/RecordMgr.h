#pragma once

#include "engine/Component.h"

namespace Orvan {

// Reports to the analytics service. This build has none: the events go to the log.
class BeaconGame : public Behaviour {
    ORVAN_TYPE(BeaconGame, Behaviour)

public:
    static BeaconGame& Instance(); // the one of the scene, or a new one

    void Game_Init(const std::string& channelId);
    void Game_SetEvent(const std::string& eventName);

private:
    static inline Ref<BeaconGame> _instance;
};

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
