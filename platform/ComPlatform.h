#pragma once

#include "core/MonoSingleton.h"

namespace Orvan {

// What the host offers to the game.
class IPlatform {
public:
    virtual ~IPlatform() = default;
    virtual void Quit(const std::string& reason) = 0; // ends the application soon
    // Offers the player a newer package.
    virtual void GoUpdatePackage(const std::string& url, const std::string& title,
                                 const std::string& text) = 0;
    virtual void CallVexelToPlatform(const std::string& json) = 0;
    virtual int GetUseMemory() = 0;
};

// A device without host services.
class PlatformNoSDK : public IPlatform {
public:
    void Quit(const std::string& reason) override;
    void GoUpdatePackage(const std::string& url, const std::string& title, const std::string& text) override;
    void CallVexelToPlatform(const std::string& json) override;
    int GetUseMemory() override { return 0; }
};

// The game's one way to the host.
class ComPlatform : public SingletonBehaviour<ComPlatform> {
    ORVAN_TYPE(ComPlatform, SBehaviour)

public:
    std::unique_ptr<IPlatform> mPlatform = std::make_unique<PlatformNoSDK>();
    void Quit(const std::string& reason) { mPlatform->Quit(reason); }

    void GoUpdatePackage(const std::string& url, const std::string& title, const std::string& text) {
        mPlatform->GoUpdatePackage(url, title, text);
    }

    void VexelToPlatform(const std::string& type, const std::string& data); // a message of that type
    static void SetIsUseAntiAddiction(int ret);                             // limits the time of play
    int GetUseMemory() { return mPlatform->GetUseMemory(); } // the host's figure for memory in use
};

} // namespace Orvan
