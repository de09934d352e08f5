#pragma once

#include <string>

namespace Orvan {

enum class DevicePlatform { Desktop, MacOS, IPhone, Android };

// What the process is told about its host: set by the program before the first frame, and by tests.
class Application {
public:
    static inline DevicePlatform platform = DevicePlatform::Android;
    static inline std::string streamingFolder;  // read-only files that ship with the program
    static inline std::string persistentFolder; // kept between runs
    static inline std::string dataFolder;       // for developers' tools
    static inline std::string deviceFolder;     // stands for the device's root; empty on a device
    static inline int targetFrameRate = 0;      // 0: as fast as the program wants
    static inline bool isReachable = true;      // whether the device has any network

    // Asks the program's loop to quit after the current frame.
    static void RequestQuit() { sQuitRequested = true; }
    static bool IsQuitRequested() { return sQuitRequested; }

private:
    friend class EngineLoop;
    static inline bool sQuitRequested = false; // until the engine is reset
};

} // namespace Orvan
