#pragma once

#include "engine/SceneObject.h"

namespace Orvan {

// Sends requests to one address, `MaxCount` a frame, and counts how they end.
class MBHttp : public Behaviour {
    ORVAN_TYPE(MBHttp, Behaviour)

    static void Describe(auto& type) {
        type.Field("IsRun", &MBHttp::IsRun).Field("Url", &MBHttp::Url).Field("MaxCount", &MBHttp::MaxCount);
    }

public:
    bool IsRun = false;
    std::string Url;
    int MaxCount = 1;
    int SucessCount = 0, FailCount = 0;

protected:
    void OnFrameUpdate() override;
    void OnGui() override;
};

// A button that releases unused assets, and one that asks for the run platform.
class ABEdtorGUI : public Behaviour {
    ORVAN_TYPE(ABEdtorGUI, Behaviour)

protected:
    void OnGui() override;
};

// The agent of the UI test automation, which this build does not have.
class TestAgent : public Behaviour {
    ORVAN_TYPE(TestAgent, Behaviour)
};

// Starts the agent.
class TestAgentManager : public Behaviour {
    ORVAN_TYPE(TestAgentManager, Behaviour)

protected:
    void OnObjectStart() override { AddComponent<TestAgent>(); }
};

} // namespace Orvan
