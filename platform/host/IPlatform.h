#pragma once

#include <string>

#include "base/Math.h"
#include "base/Value.h"

namespace Orvan {

// What the game wants of the device and of the services that came with it.
class IPlatform {
public:
    virtual ~IPlatform() = default;

    virtual void Install(const std::string& path) = 0; // a downloaded package
    virtual void Restart(int miliSeconds) = 0;         // the application, after that time
    virtual void Login(const std::string& data) = 0;
    virtual void LoginResult(const std::string& data) = 0; // the host's answer
    virtual void Pay(const std::string& data) = 0;
    virtual void PayResult(const std::string& data) = 0; // likewise
    virtual void Logout(const std::string& data) = 0;
    virtual void CheckPay() = 0; // reports the last payment, once
    virtual void Quit(const std::string& data) = 0;

    // A notice of the device after `time` seconds, then every `schedule` seconds if it loops.
    virtual void SendNotification(const std::string& title, const std::string& content, int time, bool isLoop,
                                  int id, int schedule) = 0;
    virtual void ClearNotification() = 0;

    virtual int GetNetSpeed() = 0;
    virtual std::string GetChannelId() = 0; // empty when there is none
    virtual void SwitchAccount() = 0;
    virtual void SubmitRoleData(const std::string& data) = 0;
    virtual void ReportChat(const std::string& content, const std::string& type, const std::string& accountId,
                            const std::string& accountName, int level, const std::string& serverId,
                            const std::string& serverName) = 0;
    virtual void OnLogOut(const std::string& data) = 0; // the host has logged the player out
    virtual std::string GetGameName() = 0;
    virtual void JavaToVexel(const std::string& data) = 0; // a typed message for the scripts, as JSON
    virtual int GetUseMemory() = 0;                        // -1 when the host fails
    virtual std::string GetBirthdayFromSDK() = 0;
    virtual Rect GetSafeArea() = 0; // of the screen, in pixels

    // Puts a picture of the screen into the device's album. The callback comes when it is there.
    virtual void OnSaveImageToAlbum(const std::string& fileName, const ScriptFunction& callback) = 0;
    virtual void VexelToPlatform(const std::string& type, const std::string& data) = 0; // a typed message
};

class IPlatformUpdate {
public:
    virtual ~IPlatformUpdate() = default;
    // Offers the player a newer package.
    virtual void GoUpdatePackage(const std::string& downloadUrl, const std::string& title,
                                 const std::string& updateTip) = 0;
};

} // namespace Orvan
