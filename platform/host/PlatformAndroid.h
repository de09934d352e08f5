#pragma once

#include "engine/Routine.h"
#include "platform/host/PlatformNoSDK.h"

namespace Orvan {

// Hands everything on to the host activity. Its methods' names and the order of their values are fixed.
class PlatformAndroid : public PlatformNoSDK, public IPlatformUpdate {
public:
    void Install(const std::string& path) override;
    void Restart(int miliSeconds) override;
    void Login(const std::string& data) override;
    void Pay(const std::string& data) override;
    void PayResult(const std::string& data) override;
    void Logout(const std::string& data) override;
    void CheckPay() override;
    void Quit(const std::string& data) override;
    void SendNotification(const std::string& title, const std::string& content, int time, bool isLoop, int id,
                          int schedule) override;
    void ClearNotification() override;
    int GetNetSpeed() override;
    std::string GetChannelId() override;
    void SwitchAccount() override;
    void SubmitRoleData(const std::string& data) override;
    void ReportChat(const std::string& content, const std::string& type, const std::string& accountId,
                    const std::string& accountName, int level, const std::string& serverId,
                    const std::string& serverName) override;
    std::string GetGameName() override;
    int GetUseMemory() override;
    std::string GetBirthdayFromSDK() override;
    void OnSaveImageToAlbum(const std::string& fileName, const ScriptFunction& callback) override;
    void GoUpdatePackage(const std::string& downloadUrl, const std::string& title,
                         const std::string& updateTip) override;

protected:
    void CallVexelToPlatform(const std::string& json) override;

private:
    static Routine CutImage(std::string name, ScriptFunction callback);

    std::string serverId, roleId, amount, productId; // of the last payment, until it is reported
};

} // namespace Orvan
