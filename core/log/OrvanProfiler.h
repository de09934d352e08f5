#pragma once

#include "core/SBehaviour.h"
#include "engine/device/Gui.h"

namespace Orvan {

// On-screen overlay with the frame rate and the errors that the main loop and the scripts have caught.
class OrvanProfiler : public SBehaviourForUpdate {
    ORVAN_TYPE(OrvanProfiler, SBehaviourForUpdate)
    static void Describe(TypeInfo& type);

public:
    // Adds a line to the error list, which every profiler shows. It keeps the newest few hundred.
    static void AddError(std::string tip);
    static void AddErrorWithParams(const ValueList& params);                // the texts joined by ", "
    static const std::vector<std::string>& Errors() { return _queueError; } // oldest first

    float fpsMeasuringDelta = 0.33f; // seconds of one measurement
    int fontSize = 30;
    bool IsShowResouce = false; // show the memory in use
    std::string strTip;

    float FPS() const { return m_FPS; } // as last measured

protected:
    void OnFrame() override;

private:
    void OnGui() override { DrawOverlay(); }
    void DrawOverlay();

    float timePassed = 0;
    int m_FrameCount = 0;
    float m_FPS = 0;
    std::size_t total = 0;    // bytes of all textures
    std::size_t allTotal = 0; // bytes of all engine objects, textures included

    static inline std::vector<std::string> _queueError;
};

} // namespace Orvan
